/*
 * Turns the kind of damage of a sample into the area flags and the description that a case record
 * holds, and writes them into stored sample cases that have none. Both flags and description come
 * from one table, so they can't contradict each other.
 */
import type { Store } from '../store.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Damage } from '../samples/photos.ts'

/** What the photos of each sample damage show: the flags, and their names. */
const areas: Record<Damage, Record<string, string>> = {
  frontLeft: { area_front_left: 'Front left' },
  rear: { area_rear: 'Rear centre', area_rear_right: 'Rear right' },
  side: { area_side_front_right: 'Right side front', area_side_rear_right: 'Right side rear' },
  hail: { area_front: 'Front centre', area_roof: 'Roof' },
  scratch: { area_side_front_left: 'Left side front', area_side_rear_left: 'Left side rear' },
  heavy: { area_front_left: 'Front left', area_front: 'Front centre', area_front_right: 'Front right' },
  none: {},
}

export const damageAreasOf = (damage: Damage): CaseRecord['vehicle_damage'] => ({
  ...Object.fromEntries(Object.keys(areas[damage]).map((member) => [member, true])),
  area_description: Object.values(areas[damage]).join(', '),
})

/** Sample cases that were stored before they had damage areas get them. */
export function addDamageAreas(store: Store, samples: CaseRecord[]): void {
  const cases = store.collection<CaseRecord>('case')
  for (const { id, vehicle_damage } of samples) {
    const record = cases.get(id)
    // Keys count here, not values: flags that were set to false stay, and even the result for the
    // damage "none" has a description and is not written again.
    if (record && Object.keys(record.vehicle_damage ?? {}).length === 0) cases.set(id, { ...record, vehicle_damage })
  }
}
