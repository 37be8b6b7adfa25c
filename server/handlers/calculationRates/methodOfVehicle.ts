import { codeOf, valueAt, type TakenRate } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { methodPath } from '../../costRates/caseBindings.ts'
import { allowedCaseRates } from '../../costRates/caseLocks.ts'
import { correctFurther, methodOf } from '../../costRates/furtherRates.ts'
import { paintMethods, withRates } from '../../costRates/rates.ts'
import { losesPaint } from '../../costRates/sharedPaint.ts'
import type { Call } from '../../handler.ts'
import type { Calculation, CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { applyEdits, replacing } from '../cases/edits.ts'
import { contractBehind, keepToLocks, paintMethodOfNew, settleWages } from './rates.ts'

/** Who chooses the method in the calculation is asked about that. */
export function losesByMethod(call: Call, calculation: Calculation, method: unknown): boolean {
  const contract = contractBehind(call, calculation)
  if (!contract) return false
  const rates = allowedCaseRates(contract, calculation)
  const selectedLacquerMethod = paintMethods.findIndex((name) => name === method) + 1
  const wanted = withRates(rates, { CalculationFactor: { selectedLacquerMethod } })
  return losesPaint(contract, rates, wanted)
}

/** What the shop of the calculation paints by is agreed with its wage. */
const isOfShop = ({ bodyshop_taken: taken }: Calculation, method: unknown): boolean =>
  ((taken ?? []) as TakenRate[]).some(({ path, given }) => path === methodPath && codeOf(given) === method)

/** Calculations that paint by the `former` method go with the other one, unless they would lose something by it. */
function changeMethod(
  call: Call,
  record: CaseRecord,
  calculations: Calculation[],
  former: unknown,
  method: string,
): void {
  for (const calculation of calculations) {
    if (methodOf(calculation) !== former || isOfShop(calculation, former)) continue
    if (losesByMethod(call, calculation, method)) continue
    const old = structuredClone(calculation)
    applyEdits(calculation, [replacing([methodPath, { code: method }])])
    settleWages(call, record, old, calculation)
    keepToLocks(call, record, calculation)
    followMethodOfFormer(call, record, old, calculation)
  }
}

/** Further calculations of the same car have begun with the method of this one, if the vehicle has none of its own. */
function followMethodOfFormer(
  call: Call,
  record: CaseRecord,
  before: Calculation,
  { id, bodyshop_detail_id, ...now }: Calculation,
): void {
  const [former, method] = [methodOf(before), paintMethods.find((name) => name === methodOf(now))]
  if (!method || method === former || bodyshop_detail_id || record.vehicle_data.vehicle_paint_method_code) return
  const further = record.calculations.calculations.filter(({ begun_with }) => begun_with === id)
  changeMethod(call, record, further, former, method)
}

/** With another paint method alone, which comes first: what was entered together with it is for that. */
function withMethodOf(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): Calculation {
  if (methodOf(before) === methodOf(calculation) || calculation.bodyshop_detail_id) return before
  const painted = structuredClone(before)
  applyEdits(painted, [replacing([methodPath, valueAt(calculation, methodPath)])])
  settleWages(call, record, before, painted)
  return painted
}

/** Calculations that have begun with this one go with what is entered there. */
export function followFormer(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  const painted = withMethodOf(call, record, before, calculation)
  followMethodOfFormer(call, record, before, painted)
  correctFurther(record, painted, calculation, contractBehind(call, calculation))
}

/**
 * The page of the vehicle names a paint method, or none any more. Calculations that have it go with it; one that was chosen for a calculation
 * stays.
 */
export function followMethodOfVehicle(call: Call, record: CaseRecord, before: VehicleData): void {
  const [now, former] = [record, { ...record, vehicle_data: before }].map((own) => paintMethodOfNew(call, own))
  const method = paintMethods.find((name) => name === now)
  if (!method || method === former) return
  changeMethod(call, record, record.calculations.calculations, former, method)
}
