import { calculate } from '../calculation.ts'
import type { Contract } from '../offlineService/contract.ts'

/** The sums that the part selection shows while the user works. */
export function previewOf(contract: Contract) {
  const costs = calculate(contract.positions, contract.costRateFactors)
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
