/** What follows from edits of the results as far as it needs no server, so that the amounts beside an edited one are true on the way, too. */
import { readPath, type DataRecord } from '../../entities/paths.ts'
import { withAmountsOf, withoutLook, withOwnAmounts } from '../../results/repairAmountsFormula.ts'
import type { ResultPart } from '../../results/resultsFormula.ts'
import { followTaxes, type TaxedCase } from '../../results/taxationFormula.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import type { OfflineCase } from '../store/types.ts'
import { caseOf } from './contract.ts'

const resultsIn = ({ result }: OfflineCase): Record<ResultPart, DataRecord> => ({
  ...{ calculation: {}, valuation: {}, vehicle: {} },
  ...(result as object | undefined),
})

/** After a choice of the repair amounts that count, or of the calculation that they come from. */
function chooseRepair(store: CaseOffline, record: OfflineCase, isOtherCalculation: boolean): DataRecord {
  const { calculations, selected } = record.calculations ?? {}
  const stored = resultsIn(record).calculation
  const calculation = calculations?.find(({ id }) => id === selected)
  const amounts = isOtherCalculation ? withAmountsOf(calculation, stored) : stored
  const counting = record.calculation_values_source === 'ZAV' ? withoutLook(amounts) : withOwnAmounts(amounts)
  store.replaceCaseProperty(record.id, 'result.calculation', counting)
  return { calculation: counting }
}

/** `before` is the case without the edits. Gives the results that have changed by them. */
export function followResults(store: CaseOffline, before: OfflineCase, edits: DataRecord): DataRecord | undefined {
  const isOtherCalculation = readPath(edits, 'calculations.selected') !== undefined
  if (isOtherCalculation || edits.calculation_values_source !== undefined)
    return chooseRepair(store, caseOf(store, before.id), isOtherCalculation)
  if (!edits.result) return undefined
  const record = caseOf(store, before.id)
  const edited: TaxedCase = {
    ...record,
    result: resultsIn(record),
    valuation: { ...(record.valuation as DataRecord | undefined) },
  }
  // Repair cost and claim hang on each other by more than the tax. The server settles them when the case is back.
  const { calculation: _, ...result } = followTaxes(edited, { ...before, result: resultsIn(before) })
  store.updateCase(before.id, { result, entered_amounts: edited.entered_amounts, valuation: edited.valuation })
  return result
}
