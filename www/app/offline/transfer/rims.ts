import type { EquipmentByKind } from '../../vehicle/caseEditService.ts'
import type { OfflineCase } from '../store/types.ts'

const sentMembers = 'zav_id description kind restriction_appraisal restriction_repair equipment_group selected'.split(
  ' ',
)

/** The server lists the rims apart, but takes each back in the list of its kind. One that names no other list stays where it is. */
export function withRimsInTheirLists(record: OfflineCase): OfflineCase {
  const { optionalRim, ...lists } = (record.vehicle_data?.vehicle_equipment ?? {}) as EquipmentByKind
  if (!optionalRim?.length) return record
  for (const rim of optionalRim) {
    const kind = rim.kind || 'optionalRim'
    const members = Object.entries(rim).filter(([name]) => kind === 'optionalRim' || sentMembers.includes(name))
    lists[kind] = [...(lists[kind] ?? []), Object.fromEntries(members)]
  }
  return { ...record, vehicle_data: { ...record.vehicle_data, vehicle_equipment: lists } }
}
