/** What the calculator, both result pages and the server know of a depreciation. */
export const depreciationMethods = ['MFM', 'BVSK', 'HW', 'RS'] as const
export type DepreciationMethod = (typeof depreciationMethods)[number]

export const isDepreciationMethod = (code: unknown): code is DepreciationMethod =>
  depreciationMethods.includes(code as DepreciationMethod)

/** Texts and descriptions are the ends of message keys. */
export interface DepreciationFactor {
  /** With options, the id of its selection in the dialog. */
  id: string
  algorithm?: string
  selected?: string | number
  options?: { value: string | number; text?: string | null }[]
  descriptions?: { description?: string | null }[]
}

export interface DepreciationConstants {
  faktors?: DepreciationFactor[]
  /** The age factor of the MFM method, by the age in months. */
  correlation?: Record<string, number>
  /** A rule reads "(NP, VW) => expression". It gives 0 where its method applies, else a code. */
  exclusions?: { algorithm: string; exclusionFunc: string }[]
  /** They are made up, and the user is told so. */
  isSample?: boolean
}

/** By its field in the save request, the name under which a value is kept. The three ages are one. */
export const savedNames = {
  np: 'npFaktor',
  vw: 'vwFaktor',
  rk: 'rkFaktor',
  su: 'suFaktor',
  ak: 'akFaktor',
  fm: 'fmFaktor',
  fv: 'fvFaktor',
  vbw: 'vbwFaktor',
  pwert: 'pwertFaktor',
  mwert: 'mwertFaktor',
  kfactor: 'kFaktor',
  hw_np: 'hw_npFaktor',
  hw_vw: 'hw_vwFaktor',
  hw_rk: 'hw_rkFaktor',
  hw_lk: 'hw_lkFaktor',
  hw_mk: 'hw_mkFaktor',
  rs_np: 'rs_npFaktor',
  rs_vw: 'rs_vwFaktor',
  rs_rk: 'rs_rkFaktor',
} as const

export type SavedName = (typeof savedNames)[keyof typeof savedNames]
export type DepreciationInputs<Value = number | string> = Partial<Record<SavedName, Value | null>>

export interface SavedDepreciation<Value = number | string> extends DepreciationInputs<Value> {
  result?: number | null
  /** Empty when no result was saved. */
  selectedAlgorithm?: string | null
  /** In the answer to a save: that it goes by an earlier repair cost or vehicle's value. */
  changedSince?: string
}

/** As the result pages show it. */
export interface DepreciationData extends DepreciationInputs {
  /** Missing, null or "undefined" while nothing was calculated. */
  method?: string | null
  /** The constants as JSON. */
  jsonFaktors?: string | null
  result?: number | null
  /** Percent. */
  mwst?: number | null
  /** Says that the repair cost or the vehicle's value has changed since. */
  changedSince?: string
}

/** What a first depreciation begins with. */
export interface DepreciationFigures {
  ageInMonths?: number | null
  totalGross?: number | null
  labourCost?: number | null
  materialCost?: number | null
  salePrice?: number | null
  evaluationResultGross?: number | null
  dealerSalesPriceNet?: number | null
  originalPrice?: number | null
}

export interface ConstantsAnswer extends DepreciationFigures {
  /** JSON: the constants, or an empty text when the server has none. */
  jsonFaktors: string
  /** JSON: what was saved, or null. */
  depreciationValues: string | null
  currencyMsg?: string
  changedSince?: string
  /** The case has a diminution in value of its own, which stays. */
  isOfCase?: boolean
}

/** Null for none, and for what can't be read. */
export function parseConstants(json: string | null | undefined): DepreciationConstants | null {
  try {
    const constants: unknown = JSON.parse(json ?? '')
    return typeof constants === 'object' ? constants : null
  } catch {
    return null
  }
}

/** The place of an SU value among its descriptions; the first for a value that is no step. */
export const getSUFaktorDescription = (value: number | string): number =>
  Math.max(0, [20, 40, 60, 80, 100].indexOf(Math.round(Number(value) * 100)))

const damageClasses = [
  [0, 0.5],
  [0.6, 1.5],
  [1.6, 2.5],
  [2.6, 3.5],
  [3.6, 4.5],
  [4.6, 6],
  [6.1, 8],
] as const

/** The damage class of a P-value; none between two classes. */
export function getklasseDescIndex(value: number | string): number | undefined {
  const index = damageClasses.findIndex(([least, most]) => least <= Number(value) && Number(value) <= most)
  return index < 0 ? undefined : index
}

/** The factors that are set by a slider, and which of their descriptions belongs to a value. */
export const descriptionIndexes = { MFM_SUFAKTOR: getSUFaktorDescription, BVSK_SCHADEN: getklasseDescIndex }
