import { furtherWork, type FurtherWork } from './furtherWork.ts'
import { carGroups, groupData, type GroupsData } from './groups.ts'
import { hailMarkup, hailParts, type HailParts } from './hailData.ts'
import { largeGroups } from './largeCar.ts'
import type { Language } from './records.ts'
import { vehicleData } from './vehicle.ts'
import { zoneMarkup } from './zones.ts'

export { carGroups, carParts, carWork, type GroupData } from './groups.ts'
export type { PartWork } from './partWork.ts'
export type { Language } from './records.ts'
export { carNames, carVersion, largeCarKey } from './vehicle.ts'

/** All that the part selection shows of the sample car. The names are those of the records that it fills. */
export interface SampleCar {
  zone: string
  /** One drawing for each hail group from 10000 on. */
  hail: string[]
  selectablePartsDataHail: HailParts
  groups: GroupsData
  vehicleDependentData: Record<string, unknown>
  addDialogData: FurtherWork
}

let zone: string | undefined

/** The large one has 3,000 parts, and 2,000 shapes in the drawing of its first group. */
export function sampleCar(language: Language, kind: 'standard' | 'large' = 'standard'): SampleCar {
  return {
    zone: (zone ??= zoneMarkup()),
    hail: [hailMarkup(language)],
    selectablePartsDataHail: hailParts(language),
    groups:
      kind === 'large'
        ? largeGroups(language)
        : Object.fromEntries(carGroups.map((group) => [group.key, groupData(group, language)])),
    vehicleDependentData: vehicleData(carGroups, language),
    addDialogData: furtherWork(language),
  }
}
