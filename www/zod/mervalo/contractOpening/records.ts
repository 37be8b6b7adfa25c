/** What the server tells the contract page. Only types stand here, which both share. All texts are plain. */
import type { OptionRecord } from '../../global/templates.ts'
import type { FormMessages, FormRules } from '../../global/validation.ts'
import type { ContactRecord } from '../templates/records.ts'

type Text = string | null
/** Names a radio button: the end of its id. */
type Choice = string | number | null

export interface AddressRecord extends ContactRecord {
  /** The beginning of every id and name in its panel. */
  idPrefix: string
}

export interface ContractRecord {
  cafiName?: Text
  /** What the contract is called while it has no description. */
  defaultName?: string
  cafiJobNumber?: Text
  dataCountry: OptionRecord[]
  clientContactsMsgKey?: Text
  clientContacts?: OptionRecord[]
  cafiZpErst?: Text
  cafiRechNr?: Text
  RUEconomicRegions?: OptionRecord[]
  /** 1 is an insured event. */
  cafiKzVersFa?: Choice
  aztEuroInHour?: boolean
  isWearCalc?: Choice
  /** 1 is no, 0 is yes. */
  isSerialCalc?: Choice
  priceCurrency?: Text
  priceCurrencyCH?: Text
  /** 0 is Romania, 1 Germany. */
  priceCountry?: Choice
  blockPriceCountry?: boolean | number
  /** The names of those that change no amount. */
  idleFields?: string[]
}

/** `regDateLatest` and those that begin with "txt" have a row only when they are there. */
export interface VehicleRecord {
  cafhAmtlKz?: Text
  cafhErstzul?: Text
  regDateLatest?: Text
  cafiGeneralInsp?: Text
  vehicleBulidYear?: Text
  cafiLastKFM?: Text
  cafiVehicleCondition?: Text
  cafhFzIdent?: Text
  cafhChecksum?: Text
  cafhVehicleType?: Text
  cafiKmTacho?: Text
  txtKilometerMiles?: Text
  txtKilometerGesch?: Text
  txtKilometerAng?: Text
  txtKilometerBem?: Text
  cafiMilesTacho?: Text
  cafiOpHours?: Text
  cafiNoteOnPerf?: Text
}

export interface InsurerOption {
  name: string
  value: string
  selected?: boolean
  /** "N" for an insurer that the page warns of. */
  kzversag?: string
  /** Of "insurance", "insuranceInactive" and "notHaveGdv". */
  class?: string
  /** What the insurer's panel shows once it is chosen. */
  address?: AddressRow
}

export interface DamageType {
  text: string
  value: string
}

/** The text fields of the insurance chapter, whose values go by the same names. */
export type InsuranceField =
  | 'txtInsuranceSelb'
  | 'txtInsuranceSelfFlat'
  | 'txtInsuranceSelfPercent'
  | 'damageDate'
  | 'txtInsuranceNumber'
  | 'txtLossNumber'
  | 'txtCommitmentToPay'
  | 'txtReplacementCarPerDay'
  | 'txtFlatRateAgreementInclVat'
  | 'txtFlatRateAgreementExclVat'

export interface InsuranceRecord extends Partial<Record<InsuranceField, Text>> {
  insuranceItems: InsurerOption[]
  rbsFranchise?: Choice
  rbsDeductibleInvoice?: Choice
  /** By the kind of cover that it is for, and the names of its fields. One for "" counts again with any but liability. */
  otherDeductibles?: Record<string, Record<string, string>>
  /** The cover type that counts again without the wear calculation. */
  coverBeforeWear?: string
  /** The declaration of assignment. */
  cavdKzAbtret?: Choice
  /** The cover type; 0 is liability. */
  cavdKzVersUm?: Choice
  replacementCar?: Choice
  selectedDamageType?: Text
  /** By cover type. */
  damageTypesJSON: Record<string, DamageType[] | undefined>
  opponent: AddressRecord
  /** The policyholder, in Germany. */
  insurant?: AddressRecord
  /** The insurer's. */
  address?: AddressRecord
}

export type CountryFlag =
  | 'showDeclarationOfAssignment'
  | 'requireDeclarationOfAssignment'
  | 'showInsurance'
  | 'requireInsurance'
  | 'showCheckSum'
  | 'showInsuranceCosts'
  | 'hideInsuranceTitles'
  | 'insuranceFieldsOptional'
  | 'showAdditionalAddressesForInsurance'
  | 'showDeductibleValueInInvoiceSelector'
  | 'deductibleEnabledOnLiabilitySelected'

/** The parties that have a chapter of their own. */
export type AddressKey =
  | 'holder'
  | 'driver'
  | 'garage'
  | 'expert'
  | 'opponent'
  | 'insured'
  | 'bodybuilder'
  | 'painter'
  | 'inspection'
  | 'opponentCH'

type ByCountry<Value> = Record<string, Value | undefined>

export interface ContractOpeningData extends Partial<Record<AddressKey, AddressRecord>> {
  pageComponentDef: string
  /** Goes back with the form, and tells the server which values this window was shown. */
  formKey?: string
  contract: ContractRecord
  vehicle: VehicleRecord
  comment: { cafiComment?: Text }
  insurance: InsuranceRecord
  /** The prefixes of the address panels that are in use. */
  contacts: string[]
  /** Those whose chapters show in Switzerland, and elsewhere only when they are in use. */
  allContacts: string[]

  /** The contract's data country. */
  isoDataLkz: string
  activeCountry?: string
  countryDependantConfig: ByCountry<Partial<Record<CountryFlag, boolean>>>
  countryCurrencies: ByCountry<string>
  countryVat: ByCountry<number>
  /** Data country to address country. */
  countriesIsoMap: ByCountry<string>
  /** The address country of each panel. */
  [prefix: `${string}CpanAdrLkz`]: string | undefined

  validationRules: FormRules
  validationMessages: FormMessages
  dateMaskF: string
  dateMaskT: string
  dateMaskOnlyMonthYearF: string
  dateMaskOnlyMonthYearT: string

  isVinRequired?: boolean
  /** The arguments of a call that opens a window, as a text: the address comes first, in quotes. */
  vehicleFilesUrl?: string
  /** The question of input tax is asked by selects. */
  isVvdEvent?: boolean
  isPhantomCalculation?: boolean
  isAlternativeType?: boolean
  isUniversalSubTypeVarCCalculation?: boolean
  isUniversalSubTypeVarABCalculation?: boolean
  isClientContactsEmpty?: boolean
  isHasVirtualKeyboard?: boolean
  isHideVirtualKeyboardIcons?: boolean
  isOfflineInstallation?: boolean
  /** The data country can no longer be changed. */
  isVehicleIdentified?: boolean
  /** The contract has other cost rates than a new one, and loses them with its data country. */
  hasOwnRates?: boolean
}

/** What changes with the data country. */
export interface CountryAnswer extends Pick<
  ContractOpeningData,
  'vehicleFilesUrl' | 'isVinRequired' | 'countryCurrencies'
> {
  options: InsurerOption[]
  /** For Germany. */
  insurant?: AddressRecord
}

export interface PolicyAnswer {
  policyNumber: string
}

/** A found address: texts by the ends of the panel's ids, and `cboCountry` and `txtZipPOBox`. */
export type AddressRow = Record<string, Text | undefined>
