import type { EquipmentEntry } from '../../../www/zod/calcResult/model/records.ts'
import { glassOfVin, windscreens } from '../../sampleCar/windscreens.ts'
import { equipmentOf } from '../../vehicleCatalogue/equipment.ts'
import { catalogueVehicleOf } from '../../vehicleCatalogue/ofContract.ts'
import type { Writer } from './writer.ts'
import { textIn } from '../../language.ts'

/**
 * What the vehicle has in any case, and the extras of the contract. Those that its VIN doesn't tell were added by hand. Of one that was named freely,
 * such as a motorcycle, nobody knows any.
 */
export function equipmentListOf({ contract, language }: Writer): EquipmentEntry[] {
  const vehicle = catalogueVehicleOf(contract)
  const owner = { caseId: '', language, byVin: contract.vin !== '' }
  const { serial = [], ...extras } = vehicle ? equipmentOf(vehicle, owner) : {}
  const byVin = glassOfVin(contract.vin)
  const offered = [
    ...Object.values(extras).flat(),
    ...windscreens.map(({ av, name }) => ({
      zav_id: av,
      description: textIn(language, name),
      selected: byVin.includes(av),
    })),
  ]
  return [
    ...serial.map(({ zav_id: av, description: desc }): EquipmentEntry => ({ av, desc, type: 'S' })),
    ...offered
      .filter(({ zav_id }) => contract.equipment.includes(zav_id))
      .map(({ zav_id: av, description: desc, selected }): EquipmentEntry => ({
        av,
        desc,
        type: 'X',
        ...(selected ? { vin: '*' } : { manChange: '+' }),
      })),
  ]
}
