/** What the contracts of a case learn of its vehicle after they were made. */
import { isDeepStrictEqual } from 'node:util'
import { glassOfVin } from '../sampleCar/windscreens.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { chosenRimSize, type EquipmentRecord } from '../vehicleCatalogue/equipment.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import type { Contract, ContractVehicle } from '../contracts/contract.ts'
import { isForAnotherModel, isIdentified, otherModelOf } from '../contracts/otherModel.ts'
import { changeContract } from './contracts.ts'
import { contractsOfCase } from '../contracts/startOfContract.ts'
import { tyresAfter } from './followTyres.ts'
import { vehicleOf } from '../contracts/fromCase.ts'
import { caseOfContract } from '../contracts/toCase.ts'

/** Only what has changed goes over: construction time, equipment and tyres can be set in the contract too. */
function takeChanges(contract: Contract, old: ContractVehicle, now: ContractVehicle): void {
  const removed = old.equipment.filter((number) => !now.equipment.includes(number))
  const added = now.equipment.filter((number) => !old.equipment.includes(number))
  Object.assign(contract, changesBetween(old, now), {
    equipment: [...new Set([...contract.equipment, ...added])].filter((number) => !removed.includes(number)),
    tires: tyresAfter(contract.tires, old.tires, now.tires),
  })
}

/** While the case has no identified vehicle, its contracts stay as they are. */
export function followVehicle(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (!isIdentified(record)) return
  const [old, now] = [isIdentified(before) ? vehicleOf(before) : undefined, vehicleOf(record)]
  if (isDeepStrictEqual(old, now)) return
  for (const { id } of contractsOfCase(store, record)) {
    changeContract(store, id, (contract) => {
      // Whichever model it turns out to be, it is the same damaged vehicle, and what was typed of it holds.
      const vehicleDetails = {
        ...contract.vehicleDetails,
        ...changesBetween(old?.vehicleDetails ?? {}, now.vehicleDetails),
      }
      const known = old ?? { ...contract, equipment: glassOfVin(contract.vin), tires: {} }
      if (contract.eCode === now.eCode) takeChanges(contract, known, now)
      else if (!isForAnotherModel(contract, now)) Object.assign(contract, now)
      contract.vehicleDetails = vehicleDetails
    })
  }
}

/**
 * Whoever replaces an alloy wheel is asked for the rims of the car, and its extras can be ticked in a calculation on the web. Its value has
 * their price, too.
 */
export function passEquipmentToCase(store: Store, before: Contract, after: Contract): void {
  if (isDeepStrictEqual(before.equipment, after.equipment)) return
  const record = caseOfContract(store, after)
  if (!record || otherModelOf(record, after)) return
  const { equipment } = after
  const hasOtherRims = chosenRimSize(before.equipment) !== chosenRimSize(equipment)
  // It has only one kind of rims.
  const isTold = ({ kind, zav_id }: EquipmentRecord): boolean =>
    kind === 'optionalRim' ? hasOtherRims : before.equipment.includes(zav_id) !== equipment.includes(zav_id)
  const items = Object.values(record.vehicle_data.vehicle_equipment ?? {}).flat()
  const other = items.filter((item) => isTold(item) && item.selected !== equipment.includes(item.zav_id))
  if (other.length === 0) return
  const former = structuredClone(record)
  for (const item of other) item.selected = !item.selected
  record.vehicle_data.vehicle_last_modification_date = new Date().toISOString()
  followVehicle(store, former, store.collection<CaseRecord>('case').set(record.id, record))
}

/** A calculation from which all damage was taken out again starts anew, for the vehicle that the case has by now. */
export function takeVehicleWhenEmpty(store: Store, record: CaseRecord, contract: Contract): Contract {
  if (contract.positions.length > 0 || !isIdentified(record)) return contract
  const now = vehicleOf(record)
  if (contract.eCode === now.eCode) return contract
  // Plate, age and mileage have followed the case all the time.
  return changeContract(
    store,
    contract.id,
    (stored) => void Object.assign(stored, now, { vehicleDetails: stored.vehicleDetails }),
  )
}
