/** Flat amounts that the user sets against the calculation. They change neither its total nor the case. */
import type { BlanketCalculation } from '../../www/zod/calcResult/model/records.ts'
import type { Costs } from './costs.ts'
import { percentOf, sum } from './money.ts'

export const blanketNames = ['sparePartsCosts', 'labourCosts', 'lacquerCosts'] as const
export type BlanketAmounts = Record<(typeof blanketNames)[number], number | null>

const nothingEntered: BlanketAmounts = { sparePartsCosts: null, labourCosts: null, lacquerCosts: null }

export function blanketOf(
  { blanket = nothingEntered }: { blanket?: BlanketAmounts },
  costs: Costs,
): BlanketCalculation {
  // A null drops out here while an entered 0 stays, so 500, null and 0 leave two entries.
  const entered = blanketNames.flatMap((name) => blanket[name] ?? [])
  // Without entries the totals stay null, which differs from a sum of 0; 500 at 19 percent VAT
  // makes 595 gross.
  const net = entered.length > 0 ? sum(entered) : null
  // The spread keeps the three entered amounts as they are, null included.
  return {
    ...blanket,
    totalNet: net,
    totalGross: net === null ? null : sum([net, percentOf(net, costs.vat)]),
    sparePartsCostsCalc: costs.parts,
    labourCostsCalc: costs.labor,
    lacquerCostsCalc: costs.paint,
    totalNetCalc: costs.net,
    totalGrossCalc: costs.gross,
    vat: costs.vat,
  }
}
