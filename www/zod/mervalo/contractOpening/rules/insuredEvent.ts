/** Whether the contract is an insured event, and the wear calculation that Russia has for one. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { validatorOf } from '../../../global/validation.ts'
import { msg } from '../chapters/addresses.ts'
import { requiresInsuranceFields } from '../checks.ts'
import { all, byId, check, checkedOf, markValid, radiosOf, selectById, setValue, show } from '../elements.ts'
import { contractData, formId, page } from '../page.ts'
import { addressCountryOf } from './addressPanels.ts'
import { bringClaimBack, setClaimAside, setDeductibleAside } from './claimAside.ts'
import { nameOpponent } from './coverType.ts'
import { followInsurerAddress } from './insurerAddress.ts'

/**
 * Shown and hidden together by switchInsuredEvent. The region row is left out, as it depends on
 * the wear answer too.
 */
const russianRows = '.trWearCalculation, .trOwnerPassport, .trOwnerPts, .trCauserPassport, .trCauserPts, .trCauserPolis'

const claimFields = ['damageDate', 'cboInsurance', 'txtInsuranceNumber', 'txtLossNumber', 'txtInsuranceSelb']

/** All that is typed: a plate or a phone number alone would still be printed as the other party. */
const opponentFields = (): string[] =>
  all('#pnlInsuranceOpponent :is(input, select)')
    .filter(({ id, type }) => type === 'text' || id === 'opponentcboTitle')
    .map(({ id }) => id)

/**
 * The VIN label gets or loses its class first, since the later call for .requiredLabel finds it by
 * that. Its old mark is removed in between, or it would stay on a label that has lost the class.
 */
function markRequiredFields(): void {
  const isVinRequired = Boolean(page().isVinRequired)
  byId('txtVinLabel')?.classList.toggle('requiredLabel', isVinRequired)
  page().initAsterix(false, '#txtVinLabel, .requiredLabelWear')
  page().initAsterix(requiresInsuranceFields(), '.requiredLabel')
  page().initAsterix(page().checkRequired(selectById('cboInsurance')), '#cboInsuranceLabel')
}

/**
 * The radio to click when wear is taken back. It is set when wear ends another cover or a saved
 * contract names one, and cleared once wear is off.
 */
let coverBeforeWear: HTMLInputElement | undefined

/** That of a wear calculation which was saved. */
export const startWithCoverBeforeWear = (type: string | undefined): void =>
  void (coverBeforeWear = radiosOf('rbsCoverType').find(({ value }) => value === type))

function showWear(): void {
  const hasWear = page().isInsEvent() && page().hasWearCalculation()
  show('.trEconomicRegionsRU', hasWear)
  if (hasWear) page().initAsterix(true, '.requiredLabelWear')
  else if (!page().isInsEvent()) page().initAsterix(false, '.requiredLabelWear')
}

/** Once, so that it keeps what was typed. */
function drawPolicyholder(): void {
  const { insurance, isHasVirtualKeyboard, isReadOnly } = contractData()
  const { insurant } = insurance
  // The element tells whether the panel has been drawn already. Drawing again on each switch would
  // lose the entries.
  if (!page().isGermany() || !insurant || byId('pnlinsurantTopColLeft')) return
  const { idPrefix } = insurant
  page().renderContactTemplate(insurant, msg, idPrefix, 'pnlInsuranceInsurant', {
    showRegistrationNumber: true,
    title: 'vehicleRepair.lbl.policyholder',
  })
  page().initAddressCountry(idPrefix, byId(`${idPrefix}cboCountryClient`)?.value)
  if (!checkedOf(`${idPrefix}rbsPreTaxAuthorized`)) check(`${idPrefix}rbsPreTaxAuthorized`, 2)
  if (isHasVirtualKeyboard && !isReadOnly) page().prepareVirtualKeyboards()
}

function emptyClaim(): void {
  // Has to come first: everything below empties or resets what bringClaimBack is to restore.
  setClaimAside()
  check('rbWearCalculation', 0)
  const emptied = [...claimFields, ...opponentFields()]
  for (const id of emptied) setValue(id, '')
  // Plate, VIN and registration date lose their error marks but keep their values, as they are not
  // part of the claim.
  const formerlyRequired = ['txtRegistrationNumber', 'txtVin', 'regDate', ...emptied].map((id) => `#${id}`)
  markValid(`${formerlyRequired.join()}, .rbsCoverType, .rbsTransferDeclarationExisting`)
  // This and the next call follow the insurer, so they come after cboInsurance has been emptied.
  page().updateInsuranceQuery()
  followInsurerAddress()

  const country = addressCountryOf(page().getSelectedCountry())
  // A select cannot be left blank like the text fields, so the other party gets the data country's
  // address country, and the address fields follow it.
  setValue('opponentcboCountryClient', country)
  page().onChangeAddressCountry('opponent', country)
  page().onChangeTitle('opponent', '', false)
  const box = byId('opponentcbPOBox')
  if (box) box.checked = false
  page().onClickPOBox('opponent')
  check('opponentrbsPreTaxAuthorized', 2)
  nameOpponent('opponent')
  page().initAsterix(false, '.required3')

  page().disableFranchise()
  for (const radio of ['rbsCoverType', 'rbsTransferDeclarationExisting'].flatMap(radiosOf)) radio.checked = false
  page().emptyDamageType()
  // What the status panel has asked of the claim no longer holds.
  validatorOf(formId)?.form().catch(reportFailure)
}

function proposeCover(): void {
  const isOptional = page().isCountryDependantFieldEnabled('insuranceFieldsOptional')
  // A click, so that the rules of the cover run as if the user had chosen it.
  if (isOptional && !checkedOf('rbsCoverType') && !page().isPoland()) byId('rbsCoverType0')?.click()
}

export const insuredEvent = {
  initInsuredEventPanel: (): void => show('#pnlInsurance', page().isInsEvent()),

  /** Entries are emptied or proposed only when the user has switched: else opening a contract and going on would change it. */
  switchInsuredEvent(isUsersChoice = false): void {
    const isInsured = page().isInsEvent()
    markRequiredFields()
    page().initInsuredEventPanel()
    show(russianRows, isInsured && page().getSelectedCountry() === 'RU')
    if (isInsured) {
      // Comes before the checked cover is read below, or a switch back on would find none. The
      // cover's rules then run with onLoad, so that they keep what was brought back.
      if (isUsersChoice) bringClaimBack()
      markValid('#cboInsurance')
      page().onChangeInsuranceCoverType(checkedOf('rbsCoverType'), true)
      drawPolicyholder()
      if (isUsersChoice) proposeCover()
    } else if (isUsersChoice) emptyClaim()
    showWear()
    if (page().isCountryDependantFieldEnabled('showAdditionalAddressesForInsurance'))
      show('#pnlOpponentCH, #pnlInsured', !isInsured)
    if (page().isSwitzerland()) page().updateNavigationMenu()
    // On opening a stored answer is kept even if the row is hidden. After the user's switch it
    // falls to 0.
    page().renderDeductibleInvoiceOption(!isUsersChoice)
  },

  /** Wear is deducted under liability cover, which has no deductible. Who takes it back finds the former cover again. */
  onChangeWearCalculation(): void {
    showWear()
    const cover = checkedOf('rbsCoverType')
    if (!page().hasWearCalculation()) {
      // Another cover chosen in the meantime is left alone. Without a remembered one liability
      // stays.
      if (cover?.value === '0') coverBeforeWear?.click()
      coverBeforeWear = undefined
      return
    }
    check('rbsTransferDeclarationExisting', 0)
    // Liability chosen by the user is not remembered, so that taking wear back does not change it.
    if (cover?.value === '0') return
    coverBeforeWear = cover
    check('rbsCoverType', 0)
    // Before disableFranchise, which empties the amounts. Cover 2 with 300,00 thus becomes 0
    // without a deductible, and finds both again later.
    setDeductibleAside('0')
    page().disableFranchise()
  },

  setupWearCalculation(country: string): void {
    // Russia keeps its rows and its answer. Elsewhere a wear answer is reset, since its question
    // is hidden.
    if (country === 'RU') return
    show('.trWearCalculation, .trEconomicRegionsRU', false)
    check('rbWearCalculation', 0)
  },
}
