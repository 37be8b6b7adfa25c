/** For which model a calculation was made: another one has other parts. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Contract, ContractVehicle } from './contract.ts'
import { vehicleOf } from './fromCase.ts'

export const hasDrawings = ({ vehicleKey }: Contract): boolean => vehicleKey !== ''

export const isIdentified = ({ vehicle_data: data }: CaseRecord): boolean =>
  Boolean(data.vehicle_locked || data.vehicle_locked_phantom || data.vehicle_locked_uvt)

/** Parts that were marked on the drawings of one model are not those of another. */
export const isForAnotherModel = (contract: Contract, { eCode }: ContractVehicle): boolean =>
  contract.eCode !== eCode && hasDrawings(contract) && contract.positions.length > 0

const modelName = ({ vehicle }: ContractVehicle): string =>
  [vehicle.manufacturer, vehicle.mainType].filter(Boolean).join(' ')

/**
 * The name of the model that a calculation is for, where the case has another by now. Its amounts are not those of the case's vehicle.
 * Another reference vehicle is no other vehicle.
 */
export function otherModelOf(record: CaseRecord, contract: Contract | undefined): string | undefined {
  if (!contract || !isIdentified(record)) return undefined
  const now = vehicleOf(record)
  return isForAnotherModel(contract, now) && modelName(contract) !== modelName(now) ? modelName(contract) : undefined
}
