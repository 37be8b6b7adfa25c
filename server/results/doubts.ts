/** What speaks against amounts that were worked out. Whatever shows such an amount, on a page or on paper, asks here. */
import { isDeepStrictEqual } from 'node:util'
import type { Doubt, Source } from '../../www/app/calculation/doubts.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import type { Contract } from '../offlineService/contract.ts'
import { otherModelOf } from '../offlineService/followVehicle.ts'
import { calculationIn } from '../offlineService/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

/** What is known of a repair, whichever record has its amounts. */
export interface RepairFacts {
  /** What has changed since the amounts were worked out, so that they would be others by now. Nothing while they hold. */
  changes?: { changed?: Source[] }
  lacksAmounts: boolean
  isPaintEstimated: boolean
}

export function doubtsAboutRepair(record: CaseRecord, contract: Contract, facts: RepairFacts): Doubt[] {
  const model = otherModelOf(record, contract)
  return [
    ...(model ? [{ kind: 'otherModel' as const, model }] : []),
    ...(facts.changes ? [{ kind: 'outdated' as const, ...facts.changes }] : []),
    ...(facts.lacksAmounts ? [{ kind: 'lacksAmounts' as const }] : []),
    ...(facts.isPaintEstimated ? [{ kind: 'noPaintType' as const }] : []),
  ]
}

/** Rates that were typed into the case reach its contract only with the next calculation. */
function changesSinceResult(calculation: Calculation, contract: Contract): RepairFacts['changes'] {
  if (!contract.result) return undefined
  if (contract.isResultObsolete) return {}
  const rates = allowedCaseRates(contract, calculation)
  return isDeepStrictEqual(rates, contract.costRateFactors) ? undefined : { changed: ['rates'] }
}

/** Of the calculation that the contract holds the positions of. */
export function doubtsAboutCalculation(record: CaseRecord, contract: Contract | undefined): Doubt[] {
  const calculation = contract && calculationIn(record, contract)
  if (!calculation) return []
  return doubtsAboutRepair(record, contract, {
    changes: changesSinceResult(calculation, contract),
    lacksAmounts: calculation.lacks_amounts === true,
    isPaintEstimated: Boolean(calculation.result_costs_paint) && !calculation.repair_parameters.lacquerType,
  })
}

/** So that everybody is warned of amounts that do not hold, also a colleague on another device. */
export function withDoubts(store: Store, record: CaseRecord, calculation: Calculation): Calculation {
  const contract = store.collection<Contract>('contract').get(String(calculation.zav_contract_number))
  const doubts = doubtsAboutCalculation(record, contract)
  const outdated = doubts.find(({ kind }) => kind === 'outdated')
  const outdated_by = outdated && (outdated.changed?.includes('rates') ? 'RATES' : 'CONTRACT')
  return { ...calculation, doubts, outdated_by, other_model: doubts.find(({ model }) => model)?.model }
}
