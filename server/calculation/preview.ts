import { exact } from '../costRates/rates.ts'
import type { Language } from '../handler.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { calculate, type Costs } from './calculate.ts'
import { paintRatesOf } from './paint.ts'
import { resultTypesOf } from './result.ts'

/** The sums of a result that stay in sight while parts are selected. */
export function sumsInSight(contract: Contract, costs: Costs) {
  const { timeUnitsPerHour } = profileOf(contract)
  const paint = { wage: costs.paintLabor, time: exact(costs.paintHours * timeUnitsPerHour) }
  const noPaint = { wage: 0, time: 0 }
  const includesMaterial = paintRatesOf(contract.costRateFactors).materialMode === undefined
  const [apart, inclusive] = includesMaterial ? [noPaint, paint] : [paint, noPaint]
  // Discounts are in the totals already; a second pair would only repeat them.
  const hasDeductions = costs.claim.gross !== costs.gross
  return {
    stickyParts: costs.parts,
    stickyAdditional: costs.additional,
    stickyWorkWage: costs.labor,
    stickyWorkTime: exact(costs.hours * timeUnitsPerHour),
    stickyLacquerWage: apart.wage,
    stickyLacquerTime: apart.time,
    stickyLacquerWageInclMat: inclusive.wage,
    // This time alone is read as hours.
    stickyLacquerTimeInclMat: includesMaterial ? costs.paintHours : 0,
    stickyLacquerMaterial: costs.paintMaterial,
    stickyLacquerTotal: costs.paint,
    stickyTotalNet: costs.net,
    stickyTotalGross: costs.gross,
    stickyTotalNetCorr: hasDeductions ? costs.claim.net : 0,
    stickyTotalGrossCorr: hasDeductions ? costs.claim.gross : 0,
    stickyTimeUnitsPerHour: timeUnitsPerHour,
    stickyTimeUnitsPerHourLacquer: timeUnitsPerHour,
    dataCurrency: costs.currency,
  }
}

/** The result record of the part selection, for the contract as it is now. */
export function previewOf(contract: Contract, language: Language = 'en') {
  const costs = calculate(contract)
  return {
    ...resultTypesOf(contract, costs, language),
    calcResultObsolete: false,
    ...sumsInSight(contract, costs),
  }
}
