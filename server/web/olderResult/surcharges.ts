/** What the rates add to whole sums or take off them, and the user's choice of which of these count. */
import type { SurchargeRow } from '../../../www/zod/mervalo/calculationResult/older/chapters/records.ts'
import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { adjustmentKey, isOptional, offeredAdjustmentsOf } from '../../calculation/adjustments.ts'
import { isItalian } from '../../calculation/calculate.ts'
import type { Adjustment, SumName } from '../../calculation/costs.ts'
import { atGlassRates } from '../../calculation/glass.ts'
import { adjustmentLabel } from '../../calculation/reportTables.ts'
import { calcTypeIds } from '../../calculation/resultTypes.ts'
import type { ResultView } from './view.ts'

/** Small parts, flat rates and the like, which stand with the rows of their sum. */
export const flatAmountsOn = ({ costs, language, money }: ResultView, ...sums: SumName[]) =>
  costs.adjustments
    .filter((own) => sums.includes(own.sum) && !isOptional(own))
    .map((own) => ({ name: adjustmentLabel(own, language, costs.currency), amount: money(own.amount) }))

/** The discounts of an Italian result are changed in its summary. */
function offersIn({ contract, costs, calcType }: ResultView) {
  if (isItalian(contract)) return []
  const counted = calcType === calcTypeIds.glass ? atGlassRates(contract) : contract
  return offeredAdjustmentsOf(counted, costs.lines).filter(({ adjustment }) => isOptional(adjustment))
}

export function surchargesOf(view: ResultView): ChapterRecords['surchargeDiscount'] {
  const rowOf = (adjustment: Adjustment): SurchargeRow => ({
    isRootNode: false,
    cakpBenn: adjustmentLabel(adjustment, view.language, view.costs.currency),
    cakpBetrGes: adjustment.amount,
  })
  const rows = isItalian(view.contract)
    ? view.costs.adjustments.filter(isOptional).map((own) => ({ ...rowOf(own), hideCheckbox: true, isInCalc: true }))
    : offersIn(view).map(({ rule, adjustment, counts }) => ({ ...rowOf(adjustment), id: rule, isInCalc: counts }))
  return rows.length > 0 ? { surchargeDiscountData: rows } : undefined
}

/** What is left out after the boxes of the request; nothing when they say what holds already. */
export function omittedAfterSwitches(view: ResultView): string[] | undefined {
  const { call, contract } = view
  const isIn = (list: string, rule: number): boolean => call.parameters.getAll(`${list}[]`).includes(String(rule))
  const switched = offersIn(view).filter(
    ({ rule, counts }) => isIn(counts ? 'idxSDUnchecked' : 'idxSDChecked', rule) && !isIn('idxSDUntouched', rule),
  )
  if (switched.length === 0) return undefined
  const omitted = new Set(contract.omittedAdjustments)
  for (const { adjustment, counts } of switched) omitted[counts ? 'add' : 'delete'](adjustmentKey(adjustment))
  return [...omitted]
}
