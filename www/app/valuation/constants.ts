/** Who sets the residual value of an item of equipment. */
export const CORRECTION_TYPE = {
  OPTIONAL: { ZAV: 'ZAV', ASSESSOR_TABLE: 'ASSESSOR_TABLE', ASSESSOR: 'ASSESSOR' },
  ADDITIONAL: { ASSESSOR_TABLE: 'ASSESSOR_TABLE', ASSESSOR: 'ASSESSOR' },
} as const

/** The labels are message keys. */
export const PRICE_TYPES = [
  { type: 'net', label: 'case.edit.valuation.pricetype.net' },
  { type: 'gross', label: 'case.edit.valuation.pricetype.gross' },
] as const
/**
 * Taken from the table, so another entry there widens this union. `suffixOf` treats whatever is
 * not 'net' as gross and would have to be looked at then.
 */
export type PriceType = (typeof PRICE_TYPES)[number]['type']

export const VALUATION_SERVICE = {
  ZAV: 'ZAV',
  ZAV_MANUAL: 'ZAV_MANUAL',
  AUDATEX: 'AUDATEX',
  AUDATEX_MANUAL: 'AUDATEX_MANUAL',
  SCHWACKE: 'SCHWACKE',
  SCHWACKE_MANUAL: 'SCHWACKE_MANUAL',
  VELMORA_MANUAL: 'VELMORA_MANUAL',
} as const

/** By product. A type without `selection` is never offered, and always made together with the chosen one. */
export const VALUATION_DOCTYPES = {
  ZAV: [
    { value: 'DOCUMENT', selection: true },
    { value: 'ESTIMATION_CERTIFICATE', selection: true },
    { value: 'EXPERTISE', selection: true },
    { value: 'PROTOCOL', selection: false },
  ],
  ZAV_BAFA: [{ value: 'BAFA', selection: false }],
} as const

/**
 * Key and value must stay equal: `ValuationTab` is made from the keys, while the tabs of the
 * product ZAV are read from the values.
 */
export const VALUATION_TABS = {
  GENERAL: 'GENERAL',
  VEHICLE: 'VEHICLE',
  VEHICLE_MANUAL: 'VEHICLE_MANUAL',
  BODIES: 'BODIES',
  BODIES_MANUAL: 'BODIES_MANUAL',
  RESULTS: 'RESULTS',
} as const
export type ValuationTab = keyof typeof VALUATION_TABS

export interface ValuationProduct {
  code: 'ZAV' | 'ZAV_BAFA'
  /** Message key of its name. */
  value: string
  /**
   * ZAV takes its list from `Object.values`, which keeps the order of declaration, so moving an
   * entry in `VALUATION_TABS` also moves it here.
   */
  tabs: readonly ValuationTab[]
}

/**
 * The record is keyed by the union of codes, so a code that is added to `ValuationProduct` does
 * not compile until it has an entry.
 */
export const VALUATION_PRODUCTS: Record<ValuationProduct['code'], ValuationProduct> = {
  ZAV: { code: 'ZAV', value: 'case.edit.valuation.product.label.zav', tabs: Object.values(VALUATION_TABS) },
  ZAV_BAFA: {
    code: 'ZAV_BAFA',
    value: 'case.edit.valuation.product.label.zav_bafa',
    tabs: ['GENERAL', 'VEHICLE', 'RESULTS'],
  },
}

export interface ProductVariant {
  code: string
  rank: number
}

/**
 * Kept apart from the exported object, so that `getByCode` searches the variants alone and not
 * itself as well.
 */
const variants = {
  PRO: { code: 'corvane.pro', rank: 1 },
  EXPERT: { code: 'corvane.expert', rank: 2 },
  EXPERT_PLUS_PARTNER: { code: 'corvane.expertPlusPartner', rank: 3 },
}

export const VALUATION_ZAV_PRODUCT_VARIANTS = {
  ...variants,
  // Takes any value, since the comparison is strict: undefined, a number or another spelling finds
  // nothing. The code of `EXPERT` gives the entry with rank 2.
  getByCode: (code: unknown): ProductVariant | undefined =>
    Object.values(variants).find((variant) => variant.code === code),
}

/**
 * `USER` and `ASSESSOR` have the same value, so a stored 'ASSESSOR' cannot be traced back to one
 * of the two keys.
 */
export const TRADE_MARGIN_TYPES = { ZAV: 'ZAV', USER: 'ASSESSOR', ASSESSOR: 'ASSESSOR' } as const

export const valuationTypes = () => ({ VALUATION: 'VALUATION', CONDITION_CERT: 'CONDITION_CERT' }) as const

/** All tables, with those whose labels are finished texts. These follow the app's language. */
export function valuationConstants(translate: (key: string) => string) {
  // The `const` type parameter keeps the literal type of the value, such as 'neutral' instead of
  // string. The label is a getter and is translated at each read; spreading an entry into a new
  // object would fix the text in the language of that moment.
  const entry = <const Value>(key: string, value: Value) => ({
    get label() {
      return translate(key)
    },
    value,
  })
  return {
    PRICE_TYPES,
    EQUIPMENT_PRICE_TYPES: [
      entry('case.edit.valuation.equipment.pricetype.net', false),
      entry('case.edit.valuation.equipment.pricetype.gross', true),
    ],
    TAX_TYPES: [
      entry('case.edit.valuation.taxationType.differential', 'differential'),
      entry('case.edit.valuation.taxationType.differentialPercent', 'differential24'),
      entry('case.edit.valuation.taxationType.neutral', 'neutral'),
      entry('case.edit.valuation.taxationType.regular', 'regular'),
    ],
    VALUE_DEFINED_BY_OPTIONS: [
      entry('case.edit.valuation.valueDefinedBy.ZAV', 'ZAV'),
      entry('case.edit.valuation.valueDefinedBy.ASSESSOR', 'ASSESSOR'),
    ],
    VALUATION_SERVICE,
    VALUATION_DOCTYPES,
    VALUATION_TABS,
    VALUATION_PRODUCTS,
    VALUATION_ZAV_PRODUCT_VARIANTS,
    TRADE_MARGIN_TYPES,
  }
}
