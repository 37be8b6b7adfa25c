import { codeOf, takenIn } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { methodPath } from '../../costRates/caseBindings.ts'
import { allowedCaseRates } from '../../costRates/caseLocks.ts'
import { shopOf } from '../../costRates/formerShop.ts'
import { correctFurther, furtherByMethod, haveSameShop, methodOf } from '../../costRates/furtherRates.ts'
import { paintMethods, withRates } from '../../costRates/rates.ts'
import { losesPaint } from '../../costRates/sharedPaint.ts'
import { haveSameRates } from '../../costRates/typedRates.ts'
import type { Call } from '../../handler.ts'
import { existingContract } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { applyEdits, replacing } from '../cases/edits.ts'
import { keepToLocks, paintMethodOfNew, settleWages, takeMethodOf, takeShopOf } from './rates.ts'

/** Who chooses the method in the calculation is asked about that. */
export function losesByMethod(call: Call, calculation: Calculation, method: unknown): boolean {
  const contract = existingContract(call.world.store, calculation)
  if (!contract) return false
  const rates = allowedCaseRates(contract, calculation)
  const selectedLacquerMethod = paintMethods.findIndex((name) => name === method) + 1
  const wanted = withRates(rates, { CalculationFactor: { selectedLacquerMethod } })
  return losesPaint(contract, rates, wanted)
}

/** What the shop of the calculation paints by is agreed with its wage. */
const isOfShop = (calculation: Calculation, method: unknown): boolean =>
  takenIn(calculation).some(({ path, given }) => path === methodPath && codeOf(given) === method)

/** But for those that would lose something by it. */
function changeMethod(call: Call, record: CaseRecord, calculations: Calculation[], method: string): void {
  for (const calculation of calculations) {
    if (losesByMethod(call, calculation, method)) continue
    const old = structuredClone(calculation)
    applyEdits(calculation, [replacing([methodPath, { code: method }])])
    settleWages(call, record, old, calculation)
    keepToLocks(call, record, calculation)
    followMethodOfFormer(call, record, old, calculation)
  }
}

function followMethodOfFormer(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  const [former, method] = [methodOf(before), paintMethods.find((name) => name === methodOf(calculation))]
  if (method && method !== former) changeMethod(call, record, furtherByMethod(record, calculation, former), method)
}

/** With another paint method alone, which comes first: what was entered together with it is for that. */
function withMethodOf(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): Calculation {
  if (!haveSameShop(before, calculation)) return before
  const painted = structuredClone(before)
  takeMethodOf(call, record, calculation, painted)
  return painted
}

/** The same car is repaired in the same place. One without wages is offered those of the shop, and one with rates of its own keeps them. */
function followShopOfFormer(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  // One that was chosen on a device may have been deleted there since.
  if (!shopOf(record, calculation) || haveSameShop(before, calculation)) return
  for (const further of record.calculations.calculations) {
    const hasRatesOfFormer = haveSameShop(further, before) && haveSameRates(further, before)
    if (further.begun_with !== calculation.id || !hasRatesOfFormer) continue
    const old = structuredClone(further)
    takeShopOf(call, record, calculation, further)
    followFormer(call, record, old, further)
  }
}

/** Calculations that have begun with this one go with what is entered there. */
export function followFormer(call: Call, record: CaseRecord, before: Calculation, calculation: Calculation): void {
  followShopOfFormer(call, record, before, calculation)
  const painted = withMethodOf(call, record, before, calculation)
  followMethodOfFormer(call, record, before, painted)
  const contractOf = (own: Calculation) => existingContract(call.world.store, own)
  correctFurther(record, painted, calculation, contractOf(calculation), contractOf)
}

/**
 * The page of the vehicle names a paint method, or none any more. Calculations that have it go with it; one that was chosen for a calculation
 * stays.
 */
export function followMethodOfVehicle(call: Call, record: CaseRecord, before: VehicleData): void {
  const [now, former] = [record, { ...record, vehicle_data: before }].map((own) => paintMethodOfNew(call, own))
  const method = paintMethods.find((name) => name === now)
  if (!method || method === former) return
  const painted = record.calculations.calculations.filter(
    (calculation) => methodOf(calculation) === former && !isOfShop(calculation, former),
  )
  changeMethod(call, record, painted, method)
}
