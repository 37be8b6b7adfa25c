/** By what a case is painted, as the page of its vehicle says. */
import { losesPaint } from '../../calculation/paintLevels.ts'
import { codeOf, takenIn, valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { methodPath } from '../../costRates/caseBindings.ts'
import { allowedCaseRates, takeBackLockedRates } from '../../costRates/caseLocks.ts'
import { followMethod, setValue, type CaseRates } from '../../costRates/caseRates.ts'
import { paintMethodOf, paintMethods, withRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import type { Call } from '../../handler.ts'
import { editShown, ratesBehind } from '../../contracts/ratesOfCalculation.ts'
import { startOfContract } from '../../contracts/startOfContract.ts'
import { existingContract } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'

export const methodOf = (calculation: CaseRates): unknown => codeOf(valueAt({ ...calculation }, methodPath))

/** Who chooses the method in the calculation is asked about that. */
export function losesByMethod(store: Store, calculation: Calculation, method: unknown): boolean {
  const contract = existingContract(store, calculation)
  if (!contract) return false
  const rates = allowedCaseRates(contract, calculation)
  const selectedLacquerMethod = paintMethods.findIndex((name) => name === method) + 1
  const wanted = withRates(rates, { CalculationFactor: { selectedLacquerMethod } })
  return losesPaint(contract, rates, wanted)
}

/** Unless the page of the vehicle names one. */
export const usualPaintMethod = ({ world }: Call, { id, client_id }: CaseRecord): string =>
  paintMethodOf(startOfContract(world.store, { clientId: client_id, caseId: id }).costRateFactors)

/** What the shop of the calculation paints by is agreed with its wage. */
const isOfShop = (calculation: Calculation, method: unknown): boolean =>
  takenIn(calculation).some(({ path, given }) => path === methodPath && codeOf(given) === method)

/**
 * The vehicle has another method now. Calculations that had the one before go with it, unless they would lose something by that; one that was
 * chosen for a calculation stays.
 */
export function followMethodOfVehicle(call: Call, record: CaseRecord, before: VehicleData): void {
  const { store } = call.world
  const [former, method] = [before, record.vehicle_data].map(
    (vehicle) => vehicle.vehicle_paint_method_code || usualPaintMethod(call, record),
  )
  if (method === former) return
  for (const calculation of record.calculations.calculations)
    editShown(store, record, calculation, (shown) => {
      if (methodOf(shown) !== former || isOfShop(shown, former) || losesByMethod(store, shown, method)) return
      const painted = structuredClone(shown)
      setValue(shown, methodPath, method)
      const behind = ratesBehind(store, record, shown)
      followMethod(painted, shown, ratesOfSetBehind(store, behind), usualVatOf(behind))
      takeBackLockedRates(behind, shown)
    })
}
