/*
 * Runs the shared calculation over the given positions and rates and hands its sums on under the
 * names that the part selection uses, without storing anything here.
 */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate, type CostRates } from '../calculation.ts'

/** The sums that the part selection shows while the user works. */
export function previewOf(positions: readonly RepairPosition[], costRates: CostRates) {
  const costs = calculate(positions, costRates)
  // Both `Corr` totals repeat the plain net and gross, and the currency is EUR whatever the rates
  // are.
  return {
    hasCalcResult: true,
    calcResultObsolete: false,
    stickyParts: costs.parts,
    stickyAdditional: costs.smallParts,
    stickyWorkWage: costs.labor,
    stickyWorkTime: costs.hours,
    stickyLacquerWage: costs.paintLabor,
    stickyLacquerTime: costs.paintHours,
    stickyLacquerMaterial: costs.paintMaterial,
    stickyLacquerTotal: costs.paint,
    stickyTotalNet: costs.net,
    stickyTotalGross: costs.gross,
    stickyTotalNetCorr: costs.net,
    stickyTotalGrossCorr: costs.gross,
    dataCurrency: 'EUR',
  }
}
