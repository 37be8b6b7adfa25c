/** How the amounts of a calculation reach the results of its case. */
import { lacksAmounts } from '../calculation/invalidProcesses.ts'
import { caseAmountsOf } from '../calculation/caseAmounts.ts'
import type { Costs } from '../calculation/costs.ts'
import type { Contract } from '../contracts/contract.ts'
import { nameKind } from '../contracts/excess.ts'
import { changeCalculation, coverOfSelected, useCalculation } from '../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { noteKnownSince } from './changedSince.ts'
import { workOut } from './workedOut.ts'

/** The case has the amounts and the kind of claim of the calculation that is selected now, beside what somebody has entered. */
export function takeCalculation(store: Store, record: CaseRecord): Record<string, unknown> {
  useCalculation(record)
  nameKind(record, coverOfSelected(store, record))
  workOut(store, record)
  noteKnownSince(store, record)
  return record.result.calculation
}

export function writeAmounts(
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  contract: Contract & { result: Costs },
): void {
  Object.assign(calculation, caseAmountsOf(contract.result), {
    calculated: new Date().toISOString(),
    lacks_amounts: lacksAmounts(contract),
  })
  if (record.calculations.selected === calculation.id) takeCalculation(store, record)
}

export const passAmountsToCase = (store: Store, contract: Contract & { result: Costs }): void =>
  changeCalculation(store, contract, (calculation, record) => writeAmounts(store, record, calculation, contract))
