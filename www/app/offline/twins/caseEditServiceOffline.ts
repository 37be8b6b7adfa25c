/*
 * Answers for a case's equipment and damage metadata from the copy on the device. Equipment is
 * kept in lists by kind under vehicle_data.vehicle_equipment; adding and removing write a whole
 * new list, while a patch writes single values by their path. Lookups that need the server answer
 * with an empty list.
 */
import type { HelperService } from '../../shell/helperService.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { EquipmentAddress, EquipmentByKind, EquipmentRecord } from '../../vehicle/caseEditService.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { caseOf, ok, success } from './contract.ts'

const placeOf = (kind: string): string => `vehicle_data.vehicle_equipment[${kind}]`
/** Only the server has pictures, market indexes and the tyre catalogue. */
const nothing = (): never[] => []

export function CaseEditServiceOffline(store: CaseOffline, helper: Pick<HelperService, 'hashCode'>) {
  const equipmentOf = (caseId: string) =>
    caseOf(store, caseId).vehicle_data?.vehicle_equipment as EquipmentByKind | undefined
  const listOf = (caseId: string, kind: string): EquipmentRecord[] => equipmentOf(caseId)?.[kind] ?? []

  return {
    getCaseEquipment: ({ id }: { id: string }) => ({ content: equipmentOf(id) }),
    getCaseEquipmentManual: () => ({ ...success({}), content: {} }),

    equipmentPatch({ id, kind, zav_id }: EquipmentAddress, operations: PatchOperation[]) {
      // The entry is looked for under its own kind first and then among the optional rims; the
      // first list that has it takes the edits, and with no match the call still answers ok.
      for (const holder of [kind, 'optionalRim']) {
        const position = listOf(id, holder).findIndex((entry) => entry.zav_id === zav_id)
        if (position < 0) continue
        // For position 2, the path /selected ends up as
        // vehicle_data.vehicle_equipment[kind][2].selected; an edit without a value writes an
        // empty text.
        for (const { path = '', value = '' } of operations)
          store.replaceCaseProperty(
            id,
            [`${placeOf(holder)}[${position}]`, ...path.split('/').filter(Boolean)].join('.'),
            value,
          )
        break
      }
      return ok()
    },

    equipmentAdd({ id, kind }: EquipmentAddress, { description = '', selected }: EquipmentRecord) {
      const own = { user_input: true, restriction_repair: true, restriction_appraisal: true }
      // The same text may stand there twice, or may have become another since.
      let zav_id = helper.hashCode(description)
      // If the hash gives 500 and an entry has 500 or "500", the new one gets 501, so that a
      // removal by zav_id takes out just this entry.
      while (listOf(id, kind).some((entry) => String(entry.zav_id) === String(zav_id))) zav_id += 1
      const content = { zav_id, vehicle_id: id, kind, description, selected, ...own }
      store.replaceCaseProperty(id, placeOf(kind), [...listOf(id, kind), content])
      return ok({ content })
    },

    equipmentRemove({ id, kind, zav_id }: EquipmentAddress) {
      const others = listOf(id, kind).filter((entry) => String(entry.zav_id) !== String(zav_id))
      store.replaceCaseProperty(id, placeOf(kind), others)
      return success()
    },

    getZavImages: nothing,
    getMarketIndexes: nothing,
    getMarketIndexesPhantom: nothing,
    getLipkoTires: nothing,
    getLipkoTireManufacturers: nothing,
    getLipkoTireDimensions: nothing,
    getDamageAreaMetadata: (caseId: string) =>
      success(store.getCaseMinion(caseId, 'available-damage-metadata') ?? undefined),
  }
}
