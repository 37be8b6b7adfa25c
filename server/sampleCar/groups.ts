import type {
  EntriesOfGroup,
  GroupKey,
  LocationsOfGroup,
  SelectablePart,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import { drawingOf, pageMarkup, type Drawing, type DrawnPart } from './drawing/page.ts'
import { viewOf } from './drawing/view.ts'
import { bonnet } from './groups/bonnet.ts'
import { frontDoor, rearDoor } from './groups/doors.ts'
import { frontBumper } from './groups/frontBumper.ts'
import { frontEnd } from './groups/frontEnd.ts'
import { glass } from './groups/glass.ts'
import { rearBumper } from './groups/rearBumper.ts'
import { roof } from './groups/roof.ts'
import { sidePanel } from './groups/sidePanel.ts'
import { tailgate } from './groups/tailgate.ts'
import { wheelsAndAxle } from './groups/wheels.ts'
import { wing } from './groups/wing.ts'
import type { CarGroup, CarPart, Placed } from './parts.ts'
import { workOn, type PartWork } from './partWork.ts'
import {
  dvnsOf,
  locate,
  nameOf,
  polygonOf,
  repairCodes,
  selectablePart,
  textNumberOf,
  type Language,
} from './records.ts'

/** One construction group as the device stores it. */
export interface GroupData {
  entries: EntriesOfGroup
  positions: LocationsOfGroup
  parts: SelectablePart[]
  graphics: string
}
export type GroupsData = Record<GroupKey, GroupData>

export const carGroups: readonly CarGroup[] = [
  frontBumper,
  frontEnd,
  bonnet,
  wing,
  frontDoor,
  rearDoor,
  sidePanel,
  roof,
  glass,
  tailgate,
  rearBumper,
  wheelsAndAxle,
]

export const carParts: ReadonlyMap<number, CarPart> = new Map(
  carGroups.flatMap((group) => group.parts.map((part) => [part.dvn, part])),
)
export const partAt = (dvn: number): CarPart => {
  const part = carParts.get(dvn)
  if (!part) throw new Error(`The sample car has no part ${dvn}`)
  return part
}

/** Prices, work times and paint work of all parts, by process number. */
export const carWork: ReadonlyMap<number, PartWork> = new Map(
  carGroups.flatMap((group) =>
    group.parts.flatMap((part) => workOn(part, group.key)).map((work) => [work.dvn, work] as const),
  ),
)

export const pageSize = { width: 260, height: 170 }

/** Drawing takes most of the time and is the same in every language. */
const drawn = new Map<string, (Drawing | undefined)[]>()
export function drawingsOf(name: string, placed: readonly Placed[], view: CarGroup['view']): (Drawing | undefined)[] {
  const known = drawn.get(name)
  if (known) return known
  const seen = viewOf(view)
  const drawings = placed.map(([, shape]) => shape && drawingOf(shape(seen), name))
  drawn.set(name, drawings)
  return drawings
}

export function drawnParts(
  name: string,
  placed: readonly Placed[],
  view: CarGroup['view'],
  language: Language,
  numbered = polygonOf,
): DrawnPart[] {
  const drawings = drawingsOf(name, placed, view)
  return placed.map(([dvn, , caption], index) => {
    const part = partAt(dvn)
    return {
      id: `001${numbered(dvn)}`,
      dvns: dvnsOf(part),
      codes: repairCodes(part),
      drawing: drawings[index],
      caption: caption && {
        at: caption,
        textNumber: textNumberOf(part),
        drawn: part.german,
        ...(language !== 'de' && { translated: nameOf(part, language) }),
      },
    }
  })
}

/** The group's own parts, and those of its neighbours that its drawing shows as well. */
const partsOf = (group: CarGroup): CarPart[] => [
  ...new Set([...group.parts, ...group.drawn.map(([dvn]) => partAt(dvn))]),
]
/** Groups that show a part, its own one first. */
export const groupsByPart = new Map(carGroups.flatMap(({ key, parts }) => parts.map((part) => [part, [key]])))
for (const group of carGroups)
  for (const part of partsOf(group)) if (!group.parts.includes(part)) groupsByPart.get(part)!.push(group.key)

export function groupData(group: CarGroup, language: Language): GroupData {
  const name = `g${group.key}`
  const parts = partsOf(group)
  return {
    ...locate(group, parts, language),
    parts: parts.map((part) => selectablePart(part, groupsByPart.get(part)!, language, partAt)),
    graphics: pageMarkup({ name, ...pageSize, parts: drawnParts(name, group.drawn, group.view, language) }),
  }
}
