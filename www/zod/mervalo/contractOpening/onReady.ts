/** Wires the drawn form, and brings every rule into its first state. The order matters: later rules read what earlier ones set. */
import { isNumber } from '../../global/digits.ts'
import type { Field } from '../../global/validation.ts'
import { selectMenu } from '../../global/widgets/selectMenu.ts'
import { zavEurocodeWidget } from '../../global/zavEurocodeWidget.ts'
import { addChecks, requiresInsuranceFields } from './checks.ts'
import { all, byId, check, checkedOf, isHiddenByRule, onChoice, radiosOf, selectById } from './elements.ts'
import { contractData, formId, page } from './page.ts'

function startCountry(country: string): void {
  page().showHideInsuranceAddressPanel(country)
  page().toggleAddressChapters(country)
  page().setupFranchiseType(country)
  page().setupCommitmentToPayCountry(country)
}

function startValidation(): void {
  const { validationRules, validationMessages } = contractData()
  // What a rule has hidden does not count. What the user has only folded away does.
  const ignore = (field: Field): boolean => field.matches('.ignoreValid') && isHiddenByRule(field)
  // The rules refer to checks by name, so the checks are added before the rules are handed over.
  addChecks()
  page().setValidateOptions(formId, validationRules, validationMessages, { ignore })
  page().initAsterix(requiresInsuranceFields(), '.requiredLabel')
  page().initAsterix(page().isFranchiseYes(), '.required2')
}

function startDeductible(): void {
  // Poland takes the other branch even when no deductible is chosen. Elsewhere the answer is set
  // to 0 and the dependent fields are disabled.
  if (!page().isFranchiseYes() && !page().isPoland()) {
    check('rbsFranchise', 0)
    page().disableFranchise(true)
  } else page().onChangeFranchise(true)
  for (const field of all('.txtInsuranceSelfFormat'))
    if (isNumber(field.value)) field.value = page().numberFormatter(field.value)
  // The index is also the value of the radio button: 0 for the flat amount, 1 for the percentage.
  // Searching from the end lets the percentage win when both are filled, and -1 means that neither
  // is.
  const kind = ['txtInsuranceSelfFlat', 'txtInsuranceSelfPercent'].findLastIndex((id) => byId(id)?.value)
  if (kind < 0) return
  check('rbsInsuranceSelf', kind)
  // Setting a radio button from code raises no event, so its handler is called directly.
  page().onChangeInsuranceSelf(true)
}

function followChoices(): void {
  page().followPlate()
  onChoice('rbsFranchise', () => page().onChangeFranchise())
  onChoice('rbsInsuranceSelf', () => page().onChangeInsuranceSelf())
  onChoice('rdCurrencyGroup', () => page().toggleCurrencyFields())
  onChoice('rbsCoverType', (radio) => page().onChangeInsuranceCoverType(radio))
}

function presetPreTax(): void {
  const { holder, insurance } = contractData()
  for (const [prefix, address] of Object.entries({ owner: holder, opponent: insurance.opponent })) {
    const [name, stored] = [`${prefix}rbsPreTaxAuthorized`, address?.rbsPreTaxAuthorizedFor]
    // The choice is a select for this kind of event and a group of radio buttons otherwise. If the
    // select is not wanted or not there, the stored value goes to the radio button with that id; a
    // select with nothing stored stays as drawn.
    const select = page().isVvdEvent && byId<HTMLSelectElement>(name)
    if (!select) check(name, stored)
    else if (stored) Object.assign(select, { value: stored }).setAttribute('defval', stored)
  }
}

function fixSerialCalculation(): void {
  const data = contractData()
  const isUniversal = data.isUniversalSubTypeVarCCalculation || data.isUniversalSubTypeVarABCalculation
  // For these kinds of calculation a stored answer does not count: the choice goes to 0 and is
  // locked. As disabled radio buttons, the group is then missing from the form data.
  if (!data.isPhantomCalculation && !data.isAlternativeType && !isUniversal) return
  check('rbSerialCalculation', 0)
  for (const radio of radiosOf('rbSerialCalculation')) radio.disabled = true
}

function startAddressCountries(): void {
  page().initCountriesIsoMap(contractData().countriesIsoMap)
  page().setOtherCountryComboBoxes()
  const select = byId<HTMLSelectElement>('ownercboCountryClient')
  if (!select) return
  selectMenu(select, {
    change() {
      // Else the form would send the country that was chosen before.
      page().onChangeAddressCountry('owner', select.value)
      page().onChangeOwnerCountry()
    },
  })
}

export function onReady(): void {
  const data = contractData()
  const { isoDataLkz, countryCurrencies, activeCountry, isVinRequired, isVvdEvent, vehicleFilesUrl } = data
  const { damageTypesJSON } = data.insurance
  // Has to precede the rules below, which read these values from the page and not from the data;
  // presetPreTax, for example, asks page().isVvdEvent.
  Object.assign(page(), {
    damageTypesJSON,
    countryCurrencies,
    activeCountry,
    isVinRequired,
    isVvdEvent,
    vehicleFilesUrl,
  })

  const description = byId('cafiName')!
  if (description.value === '') description.focus()
  page().initNameLabels()
  page().initInsuredEventPanel()
  startCountry(isoDataLkz)
  if (data.isClientContactsEmpty) selectById('cboContactPerson').disabled = true
  page().initDatePicker()
  page().initAddressCountries(data)
  startValidation()
  page().replacePlaceholder('{0}', page().getActiveContextCurrency())
  startDeductible()
  followChoices()
  // The radio button is undefined when no cover type is chosen, so the handler has to cope with
  // that at the start.
  page().onChangeInsuranceCoverType(checkedOf('rbsCoverType'), true)
  presetPreTax()
  fixSerialCalculation()
  page().switchInsuredEvent()
  page().setupWearCalculation(isoDataLkz)
  page().setupETPrices(isoDataLkz)
  startAddressCountries()
  // From here the country is read from the select, as formState does, and no longer taken from the
  // stored data.
  page().toggleCountryDependantFields(page().getSelectedCountry())
  page().toggleSwissFields(page().getSelectedCountry())
  const footer = byId('footerCenter')
  if (footer && data.zavEurocodeValue) zavEurocodeWidget.init(footer, data.zavEurocodeValue, data.tooltips)
}
