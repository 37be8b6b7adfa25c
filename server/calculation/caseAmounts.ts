import { besideRepairIn } from './accidentCosts.ts'
import type { Adjustment, Costs, Deduction } from './costs.ts'
import { sum } from './money.ts'
import { ownDiscountOf } from './pricing.ts'

/** Price adjustments and graduated rates can also add. */
const isDiscount = ({ kind, amount }: Adjustment): boolean =>
  amount < 0 && ['discount', 'surcharge', 'step'].includes(kind)

const deducted = ({ deductions }: Costs, kind: Deduction['kind']): number =>
  deductions?.find((own) => own.kind === kind)?.net ?? 0

/** A case's calculation has its amounts under these names. */
export const caseAmountsOf = (costs: Costs) => ({
  result_costs_parts: costs.parts,
  result_costs_labor: costs.labor,
  result_costs_paint: costs.paint,
  // The results of a case have no field for a discount on the whole, and their four amounts must give the net one.
  result_costs_additional: sum([costs.additional, costs.totalDiscount]),
  total_discount: costs.totalDiscount,
  result_costs_repair_net: costs.net,
  result_costs_repair_tax: costs.tax,
  result_costs_repair_gross: costs.gross,
  result_tax_percentage: costs.vat,
  result_beside_repair_net: besideRepairIn(costs).net,
  result_beside_repair_gross: besideRepairIn(costs).gross,
  // The amounts above are what is left after it.
  result_discount_net: sum([
    ...costs.lines.map((line) => Math.max(ownDiscountOf(line), 0)),
    ...costs.adjustments.filter(isDiscount).map(({ amount }) => -amount),
  ]),
  result_costs_appreciation: sum([deducted(costs, 'newForOld'), deducted(costs, 'wear')]),
  result_costs_previous_damage: deducted(costs, 'preDamage'),
  result_appreciation_net: costs.appreciation ?? 0,
  // It is off the claim.
  result_deductible: costs.deductible,
  result_claims_amount_net: costs.claim.net,
  result_claims_amount_tax: costs.claim.tax,
  result_claims_amount_gross: costs.claim.gross,
})
