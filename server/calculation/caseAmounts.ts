import type { Costs } from './costs.ts'
import { sum } from './money.ts'

/** A case's calculation has its amounts under these names. */
export const caseAmountsOf = ({ parts, labor, paint, additional, totalDiscount, net, tax, gross, claim }: Costs) => ({
  result_costs_parts: parts,
  result_costs_labor: labor,
  result_costs_paint: paint,
  // A case has no field for a discount on the whole, and its four amounts must give the net one.
  result_costs_additional: sum([additional, totalDiscount]),
  result_costs_repair_net: net,
  result_costs_repair_tax: tax,
  result_costs_repair_gross: gross,
  result_claims_amount_net: claim.net,
  result_claims_amount_tax: claim.tax,
  result_claims_amount_gross: claim.gross,
})
