/** What the administration pages and the server tell each other. Only types stand here. */
import type { CostRateData, SavedRates, SelectItem } from '../costrates/base/records.ts'

export interface RateSetRecord {
  lnr?: number
  benn?: string
  /** 1 for the default of its country. */
  kzDefault?: number
}

/** For what a set holds. */
export interface SetContext {
  lnr?: number
  benn?: string
  kzAktiv?: number
  lkz?: string
  set?: RateSetRecord
  /** By position: 890 is the vehicle type, 891 the manufacturer, 983 the insurance. */
  positionValues?: Record<string, string | undefined>
  positionSortNumbers?: Record<string, number | undefined>
  /** What the user reads for the values. */
  positionNames?: Record<string, string | undefined>
}

export interface SetRow {
  lnr: number
  set: Required<RateSetRecord>
  /** The set whose rates it inherits. */
  parent?: { lnr: number; name: string }
  contexts: SetContext[]
}

/** What a set can be restricted to. */
export type ContextChoices = Partial<Record<'vehicleTypes' | 'manufacturers' | 'insurances', SelectItem[]>>

export interface RateSetsData {
  /** Those of the first country. */
  costRateContexts: SetRow[]
  licensedCountries: SelectItem[]
  isSwitzerland: boolean
}

export interface SavedSet extends SavedRates {
  /** The name of the set is among its rates. */
  costRateContexts?: SetRow[]
}

export interface InsuranceRow {
  lnr: number
  vuNr: string
  name: string
  isoLkz: string
  /** Its claims are sent to the GDV unless the user says otherwise. */
  kzGdv: boolean
  kzGdvStr?: string
}

export interface CompanyContact {
  id: number
  /** "hide" takes the row's button away. */
  edit?: string
  delete?: string
  anrede?: string
  vorname: string
  name: string
  telGesch: string
  EMail: string
}

export type CompanyFieldId = `txt${
  | `Name${'Short' | 'Long'}`
  | `Street${'' | 'Number'}`
  | ('Zip' | 'City' | 'Phone' | 'Fax' | 'Email')
  | ('AccountNumber' | 'BankCodeNumber' | 'Bank' | 'Iban' | 'Bic')
  | ('SalesTaxIdentificationNumber' | 'TaxNumber')}`

export type CompanyFields = Record<CompanyFieldId, string>

/** The rates are the calculation settings of the company's default set. */
export interface CompanyData extends CompanyFields, CostRateData {
  contacts: CompanyContact[]
}
