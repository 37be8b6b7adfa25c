/** What the results page and the printed report must see alike. */

/** The amounts that the server keeps twice: as entered by hand, and with "_zav" as the calculation gave them. */
export const twinFields = [
  'costs_parts',
  'costs_labor',
  'costs_paint',
  'costs_additional',
  'costs_repair_net',
  'costs_repair_tax',
  'costs_repair_gross',
  'costs_appreciation',
  'appreciation_net',
  'costs_previous_damage',
  'claims_amount_net',
  'claims_amount_tax',
  'claims_amount_gross',
  'replacement_parts_tax',
]

/** Kept twice, too, but told beside them: what of the repair cost is no repair, such as towing, and the excess that is off the claim. */
const besideThem = ['beside_repair_net', 'beside_repair_gross', 'deductible']

/** The amounts of the calculation under their plain names; undefined for what it has not given. */
export const calculatedAmounts = <Value>(block: Record<string, Value>): Record<string, Value | undefined> =>
  Object.fromEntries([...twinFields, ...besideThem].map((field) => [field, block[`${field}_zav`]]))

/** Such a vehicle isn't repaired, but paid by its value. Up to a limit its owner may have it repaired all the same, once that is approved. */
export const isLost = (vehicle: Record<string, unknown>): boolean =>
  ['ECONOMIC', 'TECHNICAL'].includes(String(vehicle.total_loss_code)) && vehicle.repair_approval !== true

/** The claim has no tax though the repair has: it is then lower without any deduction. */
export function isClaimUntaxed(amounts: Record<string, unknown> = {}): boolean {
  const [tax, claim, taxOfRepair] = ['claims_amount_tax', 'claims_amount_gross', 'costs_repair_tax'].map((name) =>
    Number.parseFloat(String(amounts[name])),
  )
  return tax === 0 && claim! > 0 && taxOfRepair! > 0
}

/** The amounts that come as net, tax and gross, of which the server can complete one from another. */
export const resultBlocks = {
  ACTUAL_CASH_VALUE: 'actual_cash_value',
  CLAIM_AMOUNTS: 'claims_amount',
  COSTS_CONVERSION: 'costs_conversion',
  COSTS_DISPOSAL: 'costs_disposal',
  COSTS_TEMPORARY_REPAIR: 'costs_temporary_repair',
  PRICE_MARKET: 'price_market',
  PRICE_ORIGINAL: 'price_original',
  PRICE_SALVAGE: 'price_salvage',
  PURCHASE_PRICE: 'purchase_price',
  REPAIR_COSTS: 'costs_repair',
  REPLACEMENT_VALUE: 'replacement_value',
  SELLING_PRICE: 'selling_price',
} as const
export type ResultBlock = (typeof resultBlocks)[keyof typeof resultBlocks]
export type TaxType = 'net' | 'gross' | 'tax'
export type ResultPart = 'calculation' | 'valuation' | 'vehicle'

const CALCULATION_CALC_PROPS: ResultBlock[] = ['costs_repair', 'claims_amount']
const VALUATION_CALC_PROPS: ResultBlock[] = [
  'actual_cash_value',
  'purchase_price',
  'replacement_value',
  'selling_price',
]

export function partOf(block: ResultBlock): ResultPart {
  if (CALCULATION_CALC_PROPS.includes(block)) return 'calculation'
  return VALUATION_CALC_PROPS.includes(block) ? 'valuation' : 'vehicle'
}

/** The net market value is stored under a name of its own. */
export const memberOf = (block: ResultBlock, taxType: TaxType): string =>
  block === 'price_market' && taxType === 'net' ? 'price_market_nett' : `${block}_${taxType}`

const netTaxGross = (block: ResultBlock): string[] => ['net', 'tax', 'gross'].map((end) => `print_${block}_${end}`)

/** The first flag of a group stands for all of it. */
export const printGroups = {
  overview: [
    'print_all_general',
    'print_total_loss',
    'print_duration_repair',
    'print_duration_replacement',
    'print_deductible_fullcoverage',
    'print_deductible_partialcoverage',
    'print_deductible_percentage',
    'print_repair_approval',
    'print_tax_deduction',
    'print_notice_of_assignment',
  ],
  repair: [
    'print_all_calculation',
    'print_costs_parts',
    'print_costs_labor',
    'print_costs_paint',
    'print_costs_additional',
    'print_costs_repair_net',
    'print_costs_repair_tax',
    'print_replacement_parts_tax',
    'print_costs_repair_gross',
    'print_costs_appreciation',
    'print_costs_previous_damage',
    ...netTaxGross('claims_amount'),
    'print_reduced_market_value',
  ],
  valuation: [
    'print_all_valuation',
    'print_replacement_value_tax_type',
    ...netTaxGross('replacement_value'),
    'print_replacement_value_text',
    ...netTaxGross('actual_cash_value'),
    ...netTaxGross('purchase_price'),
    ...netTaxGross('selling_price'),
  ],
  further: [
    'print_all_further',
    ...netTaxGross('price_salvage'),
    'print_price_salvage_text',
    ...netTaxGross('price_original'),
    'print_ctc_market_value',
    ...netTaxGross('price_market'),
    ...netTaxGross('costs_conversion'),
    'print_costs_conversion_text',
    ...netTaxGross('costs_temporary_repair'),
    ...netTaxGross('costs_disposal'),
    'print_rental_car_group',
    'print_costs_rental_car',
    'print_costs_contingency',
    'print_downtime_group',
    'print_downtime_group_excluding_age',
    'print_costs_downtime',
  ],
}
export type PrintGroup = keyof typeof printGroups
export const printFlags = Object.values(printGroups).flat()

const flagsOfOthers: Record<string, string> = {
  price_market_nett: 'print_price_market_net',
  appreciation_net: 'print_costs_appreciation',
  repair_approval_date: 'print_repair_approval',
}

/** The flag that says whether this member of the results is printed. */
export const flagOf = (member: string): string => flagsOfOthers[member] ?? `print_${member}`
