/*
 * Gathers in one record what the contract page needs to start. contractOpeningDataOf has showForm
 * write all fields as texts and remember them, then hands these same texts to the functions that
 * build the contract, vehicle and insurance parts. What the page shows is thus what its posted
 * form is later compared with. Addresses, insurers and flags are derived from the contract itself.
 * Building the record is no mere reading, since each call remembers another form for the
 * conversation.
 */
import { vatOf } from '../../costRates/rates.ts'
import type {
  ContractOpeningData,
  ContractRecord,
  InsuranceRecord,
  VehicleRecord,
} from '../../../www/zod/mervalo/contractOpening/records.ts'
import { isDeepStrictEqual } from 'node:util'
import { contactsFor } from '../../company.ts'
import type { Language } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { startOfContract } from '../../contracts/startOfContract.ts'
import { caseOfContract } from '../../contracts/toCase.ts'
import {
  addressCountries,
  damageTypes,
  economicRegions,
  flagsOf,
  isVinRequiredIn,
} from '../../samples/dataCountries.ts'
import { countries, profileOf, type Country } from '../../samples/profiles.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { contractOf, type WebCall } from '../call.ts'
import { dayText } from '../contactRecords.ts'
import { vehicleName } from '../pages/contractListPage.ts'
import { addressRecordOf, furtherRoles, prefixes, type Prefix } from './addresses.ts'
import { defaultNameOf } from './fields.ts'
import { priceCurrencyOf } from '../../contracts/priceCurrency.ts'
import { isVehicleIdentified, showForm } from './form.ts'
import { insurerOptions } from './insurers.ts'
import type { Form } from './kinds.ts'
import { validationMessagesIn, validationRules } from './rules.ts'

/**
 * Besides naming the page in its data, it is the component that the address of the vehicle files
 * calls.
 */
export const pageComponentDef = 'vehicleRepair.contractOpeningPage'

/**
 * The keys are the iso codes inside the entries, whatever keys the list of countries itself uses.
 */
const byCountry = <Value>(valueOf: (country: Country) => Value): Record<string, Value> =>
  Object.fromEntries(Object.values(countries).map((country) => [country.iso, valueOf(country)]))

/**
 * It depends on no contract, so it is built once when the module loads.
 */
export const countryCurrencies = byCountry(({ currency }) => currency)

/**
 * Returns two quoted arguments in one text, the address and the window's name, so it is no address
 * that could be requested as it stands. URLSearchParams writes a quote as %27, so no value can end
 * the quoted text early. The cid ties the request to this conversation.
 */
export function vehicleFilesUrlOf({ conversation: { cid } }: WebCall, country: string): string {
  const query = new URLSearchParams({ componentName: pageComponentDef, action: 'vehicleFiles', country, cid })
  return `'${serverBasePath}dispatcher--/call?${query}', '_blank'`
}

/**
 * Keys are compared as texts. If the chosen one is undefined or not among them, no option is
 * selected.
 */
const optionsOf = (entries: string[][], chosen: string | undefined) =>
  entries.map(([key = '', value = '']) => ({ key, value, selected: key === chosen }))

function contractRecordOf(call: WebCall, contract: Contract, form: Form): ContractRecord {
  const say = sayIn(call.language)
  const names = new Intl.DisplayNames(call.language, { type: 'region' })
  // The ids become texts because the form holds the chosen contact as a text, and a number would
  // never equal it. Trimming removes the space that is left when a contact lacks one of its names.
  const contacts = contactsFor(call.store, contract).map(({ id, vorname, name }) => [
    String(id),
    `${vorname} ${name}`.trim(),
  ])
  // Whatever is a field comes from the form's texts and not from the contract, so the page shows
  // it exactly as it was remembered. A text written differently here would come back as a change
  // made by the user.
  return {
    cafiName: form.cafiName,
    defaultName: defaultNameOf(contract),
    cafiJobNumber: form.cafiJobNumber,
    dataCountry: optionsOf(Object.entries(byCountry(({ iso }) => names.of(iso)!)), form.cboDataCountry),
    clientContacts: optionsOf(contacts, form.cboContactPerson),
    cafiZpErst: dayText(contract.created),
    cafiRechNr: form.cafiBillNumber,
    RUEconomicRegions: optionsOf(
      economicRegions.map(([key, en, de]) => [key, say(en, de)]),
      form.cboEconomicRegionsRU,
    ),
    cafiKzVersFa: form.rbInsuredEvent,
    isWearCalc: form.rbWearCalculation,
    isSerialCalc: form.rbSerialCalculation,
    priceCurrency: priceCurrencyOf(contract, 'RO'),
    priceCurrencyCH: priceCurrencyOf(contract, 'CH'),
    priceCountry: form.rdCountryGroup,
    idleFields: ['cboEconomicRegionsRU', 'rbSerialCalculation', 'rdCurrencyGroup', 'rdCountryGroup'],
  }
}

/** The rows that only some countries have. */
const ownRows: Record<string, (keyof VehicleRecord)[]> = {
  AT: ['txtKilometerMiles', 'txtKilometerGesch', 'txtKilometerAng', 'txtKilometerBem'],
  PL: ['regDateLatest'],
}

/**
 * The names must be fields of the form. For another one the value would be undefined, which the
 * type does not reveal.
 */
const picked = (form: Form, names: string[]): Form => Object.fromEntries(names.map((name) => [name, form[name]!]))

/**
 * The rows at the end depend on the contract's country: an Austrian contract gets four more, a
 * Polish one gets regDateLatest, and a German one gets none. Rows of other countries are left out
 * altogether, not sent empty.
 */
const vehicleRecordOf = (contract: Contract, form: Form): VehicleRecord => ({
  cafhAmtlKz: form.txtRegistrationNumber,
  cafhErstzul: form.regDate,
  cafiGeneralInsp: form.gInspectionDate,
  vehicleBulidYear: form.vehicleBulidYear,
  cafiLastKFM: form.lastMFK,
  cafiVehicleCondition: form.cafiVehicleCondition,
  cafhFzIdent: form.txtVin,
  cafhChecksum: form.txtCheckSum,
  cafhVehicleType: vehicleName(contract),
  cafiKmTacho: form.txtKilometer,
  cafiMilesTacho: form.txtMiles,
  cafiOpHours: form.txtOperatingHours,
  cafiNoteOnPerf: form.noteOnPerformance,
  ...picked(form, ownRows[form.cboDataCountry!] ?? []),
})

/**
 * Takes the whole remembered form and not just its texts, because the deductibles for the other
 * kinds of cover are kept beside them. The page needs these as soon as another cover is chosen,
 * and storeForm then compares with the same texts.
 */
function insuranceRecordOf(
  contract: Contract,
  { form, otherDeductibles }: ReturnType<typeof showForm>,
  language: Language,
): InsuranceRecord {
  const say = sayIn(language)
  // Grouped by kind of cover, with each label already in the user's language.
  const types = Object.entries(damageTypes).map(([cover, list]) => [
    cover,
    list.map(([value, en, de]) => ({ text: say(en, de), value })),
  ])
  // Two entries depend on other fields. The cover from before the wear is sent only while wear is
  // calculated, and the insurant only for a German contract.
  return {
    ...picked(form, [
      'txtInsuranceSelb',
      'txtInsuranceSelfFlat',
      'txtInsuranceSelfPercent',
      'damageDate',
      'txtInsuranceNumber',
      'txtLossNumber',
      'txtCommitmentToPay',
      'txtReplacementCarPerDay',
      'txtFlatRateAgreementInclVat',
      'txtFlatRateAgreementExclVat',
    ]),
    insuranceItems: insurerOptions(contract, language),
    rbsFranchise: form.rbsFranchise,
    rbsDeductibleInvoice: form.rbsDeductibleInvoice,
    otherDeductibles,
    coverBeforeWear: form.rbWearCalculation === '1' ? contract.insurance.coverBeforeWear : undefined,
    cavdKzAbtret: form.rbsTransferDeclarationExisting,
    cavdKzVersUm: form.rbsCoverType,
    replacementCar: form.rbsReplacementCar,
    selectedDamageType: form.cboDamageType,
    damageTypesJSON: Object.fromEntries(types),
    opponent: addressRecordOf(contract, 'opponent', language),
    insurant: form.cboDataCountry === 'DE' ? addressRecordOf(contract, 'insurant', language) : undefined,
    address: addressRecordOf(contract, 'insurance', language),
  }
}

/**
 * Compares with the factors that a contract of the same client and profile would start with now.
 * That start is worked out anew on each call and not kept with the contract. The factors are
 * compared by content, as the two are separate objects.
 */
function hasOwnRates({ store }: WebCall, contract: Contract): boolean {
  const { clientId, profile, costRateFactors } = contract
  return !isDeepStrictEqual(costRateFactors, startOfContract(store, { clientId, profile }).costRateFactors)
}

export function contractOpeningDataOf(call: WebCall): ContractOpeningData {
  const { language } = call
  const say = sayIn(language)
  const contract = contractOf(call)
  const { iso } = profileOf(contract).country
  // Called once, and its result is passed on: each call draws a new key and takes one of the ten
  // places that a conversation has for its forms. The key sent must belong to the texts sent, or
  // storeForm would compare with another form.
  const shown = showForm(call, contract)
  const { formKey, form } = shown
  // A contract without a case has no vehicle here, and both locks below then become false.
  const vehicle = caseOfContract(call.store, contract)?.vehicle_data
  const address = (prefix: Prefix) => addressRecordOf(contract, prefix, language)
  // Order matters in countryVat: the contract's own rate comes last and replaces the general one
  // of its country, while the other countries keep theirs. The list of contacts names owner and
  // opponent even if the contract lacks them, but a further role only if it has a party.
  // allContacts holds all further roles, used or not.
  return {
    pageComponentDef,
    formKey,
    contract: contractRecordOf(call, contract, form),
    holder: address('owner'),
    vehicle: vehicleRecordOf(contract, form),
    comment: { cafiComment: form.txtOrderComment },
    insurance: insuranceRecordOf(contract, shown, language),
    ...Object.fromEntries(furtherRoles.map((role) => [role, address(role)])),
    ...Object.fromEntries(prefixes.map((prefix) => [`${prefix}CpanAdrLkz`, form[`${prefix}cboCountryClient`]])),
    contacts: ['owner', 'opponent', ...furtherRoles.filter((role) => contract.parties[role])],
    allContacts: [...furtherRoles],

    isoDataLkz: iso,
    activeCountry: iso,
    countryDependantConfig: byCountry((country) => flagsOf(country.iso)),
    countryCurrencies,
    countryVat: { ...byCountry(({ vat }) => vat), [iso]: vatOf(contract) },
    countriesIsoMap: addressCountries,

    validationRules,
    validationMessages: validationMessagesIn(language),
    dateMaskF: 'dd.MM.yyyy',
    dateMaskT: say('DD.MM.YYYY', 'TT.MM.JJJJ'),
    dateMaskOnlyMonthYearF: 'MM/yyyy',
    dateMaskOnlyMonthYearT: say('MM/YYYY', 'MM/JJJJ'),

    isVinRequired: isVinRequiredIn(iso),
    vehicleFilesUrl: vehicleFilesUrlOf(call, iso),
    isOfflineInstallation: Boolean(profileOf(contract).initialData?.isOfflineInstallation),
    isClientContactsEmpty: contactsFor(call.store, contract).length === 0,
    isVehicleIdentified: isVehicleIdentified(contract),
    hasOwnRates: hasOwnRates(call, contract),
    isPhantomCalculation: Boolean(vehicle?.vehicle_locked_phantom),
    isUniversalSubTypeVarABCalculation: Boolean(vehicle?.vehicle_locked_uvt),
  }
}
