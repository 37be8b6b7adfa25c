/** With what a calculation of a case begins. */
import { methodPath } from '../../costRates/caseBindings.ts'
import { takeBackLockedRates } from '../../costRates/caseLocks.ts'
import { setValue, takePaintType, type CaseRates } from '../../costRates/caseRates.ts'
import type { Call } from '../../handler.ts'
import { ratesBehind } from '../../contracts/ratesOfCalculation.ts'
import { selectedCalculation } from '../../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { ownOptions } from './ownOptions.ts'

/** How the calculation is printed, and the unit of its wages. */
function besideRates({ repair_parameters, additional_parameters }: Calculation) {
  const { timeUnitsOfManufacturer, timeUnitsPerHour } = repair_parameters
  const { printETN, printAllEquipment, equipmentPrintOption } = additional_parameters
  return {
    repair_parameters: { timeUnitsOfManufacturer, timeUnitsPerHour },
    additional_parameters: { printETN, printAllEquipment, equipmentPrintOption },
  }
}

/**
 * A further one begins with the calculation that counts. The first has the options that its user likes, and no wages yet, so that the app offers
 * those of the body shop.
 */
export function newCalculation(call: Call, record: CaseRecord): CaseRates {
  const former = selectedCalculation(record)
  if (former && !former.calculation_source) return { ...besideRates(former), repair_wages: {}, begun_with: former.id }
  const { vehicle_paint_method_code: method, vehicle_vin: vin } = record.vehicle_data
  const calculation: CaseRates = { ...ownOptions(call), repair_wages: {} }
  if (method) setValue(calculation, methodPath, method)
  takePaintType(calculation, vin)
  takeBackLockedRates(ratesBehind(call.world.store, record, calculation), calculation)
  return calculation
}
