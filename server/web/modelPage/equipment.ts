/** What a contract's vehicle can be equipped with, and the user's choice of it. */
import type { EquipmentGroup, EquipmentItem } from '../../../www/zod/standIn/records.ts'
import type { Language } from '../../handler.ts'
import { sayIn, textIn } from '../../language.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { passEquipmentToCase } from '../../offlineService/followVehicle.ts'
import { windscreens } from '../../sampleCar/windscreens.ts'
import { equipmentOf, type EquipmentRecord } from '../../vehicleCatalogue/equipment.ts'
import { catalogueVehicleOf } from '../../vehicleCatalogue/ofContract.ts'
import { changeOpenContract, contractOf, type WebCall } from '../call.ts'
import { rimOf, rimsIn } from '../../vehicleCatalogue/rims.ts'
import { refusal } from '../../refusals.ts'
import { changedFieldsIn } from './changedFields.ts'

/** It has no number of its own. */
const plainWindscreen = 0

/** The choices of the drawn car. */
function carGroups(contract: Contract, language: Language): EquipmentGroup[] {
  const glass = [
    { id: plainWindscreen, name: sayIn(language)('Standard windscreen', 'Serien-Windschutzscheibe') },
    ...windscreens.map(({ av, name }) => ({ id: av, name: textIn(language, name) })),
  ]
  // The plain windscreen is never stored in the equipment, so it counts as fitted exactly when no
  // other windscreen is found there.
  const fittedGlass = windscreens.find(({ av }) => contract.equipment.includes(av))?.av ?? plainWindscreen
  const oneOf = (id: string, items: EquipmentItem[], fitted: number): EquipmentGroup => ({
    id,
    choice: 'one',
    items: items.map((item) => ({ ...item, isFitted: item.id === fitted })),
  })
  return [oneOf('rims', rimsIn(language), rimOf(contract)), oneOf('windscreen', glass, fittedGlass)]
}

/** Only what matters for a repair can be chosen. Of a vehicle that is not one of the catalogue, that is what it has of a drawn car. */
export function equipmentGroupsOf(contract: Contract, language: Language): EquipmentGroup[] {
  const vehicle = catalogueVehicleOf(contract)
  const ofDrawings = hasDrawings(contract) ? carGroups(contract, language) : []
  if (!vehicle) return ofDrawings
  // Serial equipment and rims are taken out of the extras: the first gets a group of its own that
  // cannot be changed, and rims are offered by the group of the drawn car.
  const { serial = [], optionalRim: _rims, ...extras } = equipmentOf(vehicle, { caseId: '', language, byVin: false })
  const itemOf = (record: Pick<EquipmentRecord, 'zav_id' | 'description' | 'included_equipment'>): EquipmentItem => ({
    id: record.zav_id,
    name: record.description,
    isFitted: contract.equipment.includes(record.zav_id),
    holds: record.included_equipment?.map(itemOf),
  })
  const forRepair = Object.values(extras)
    .flat()
    .filter((record) => record.restriction_repair)
  // storeEquipment finds the extras by the choice "any", and looks up groups by id only if their
  // choice is "one". The group "standard" is neither, so a posted field cannot change it.
  return [
    { id: 'extras', choice: 'any', items: forRepair.map(itemOf) },
    ...ofDrawings,
    { id: 'standard', choice: 'none', items: serial.map(itemOf) },
  ]
}

/**
 * The groups are worked out inside the change, from the contract as it is then, not as it was when
 * the page was shown.
 */
export function storeEquipment(call: WebCall): void {
  const changed = changedFieldsIn(call)
  if (Object.keys(changed).length === 0) return
  const before = contractOf(call)
  const after = changeOpenContract(call, (contract) => {
    const fitted = new Set(contract.equipment)
    const groups = equipmentGroupsOf(contract, call.language)
    const extras = groups.find(({ choice }) => choice === 'any')?.items ?? []
    for (const [name, value] of Object.entries(changed)) {
      // A field is named after a group, such as "rims", or after a single extra, such as "av402".
      // For any other name the list is empty, so a value is refused and an empty field does
      // nothing.
      const items =
        groups.find((group) => group.id === name && group.choice === 'one')?.items ??
        extras.filter((item) => `av${item.id}` === name)
      const chosen = items.find((item) => String(item.id) === value)
      // The contract may have got another vehicle meanwhile.
      if (value && !chosen) throw refusal('unknownItem', call.language)
      // Clearing all items of the field first makes a choice of one exclusive: "rims" with 502
      // removes 501, then adds 502. An unticked "av101" removes 101 and adds nothing. Numbers that
      // belong to no posted field stay.
      for (const item of items) fitted.delete(item.id)
      if (chosen && chosen.id !== plainWindscreen) fitted.add(chosen.id)
    }
    contract.equipment = [...fitted]
  })
  // Needs the contract from before the change as well, which is why that was read first.
  passEquipmentToCase(call.store, before, after)
  if (after.isResultObsolete) recalculateContract(call.store, after.id)
}
