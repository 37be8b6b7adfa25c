import type {
  EntriesOfGroup,
  GroupKey,
  LocationsOfGroup,
  SelectablePart,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import { placeCaptions, type Size } from './drawing/captions.ts'
import type { Point } from './drawing/geometry.ts'
import { drawingOf, pageMarkup, type Drawing, type DrawnPart } from './drawing/page.ts'
import { spread } from './drawing/shapes.ts'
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

/** The groups are laid out 170 high, and pulled apart to this size: that gives their names room, and fills more of a phone. */
export const pageSize = { width: 260, height: 260 }
const stretch = pageSize.height / 170

/** What is on a page; both lists follow that of the placed parts. */
export interface Sheet {
  drawings: (Drawing | undefined)[]
  captionsIn: (language: Language) => (Point | undefined)[]
}

/** The drawings are made with German names, which the page replaces by the English ones. Other languages have their own. */
export const captionOf = (
  part: Pick<CarPart, 'english' | 'german'>,
  language: Language,
): { drawn: string; translated?: string } =>
  language === 'de' || language === 'en'
    ? { drawn: part.german, ...(language === 'en' && { translated: part.english }) }
    : { drawn: nameOf(part, language) }

export function drawSheet(name: string, placed: readonly Placed[], view: CarGroup['view'], paper: Size): Sheet {
  const seen = viewOf(view)
  const drawings = placed.map(([, shape]) => shape && drawingOf(shape(seen), name))
  const shapes = drawings.flatMap((drawing) => drawing?.borders ?? [])
  const places = new Map<Language, (Point | undefined)[]>()
  return {
    drawings,
    captionsIn(language) {
      // German names stand where there is room for the English ones, too.
      const laidOutIn = language === 'de' ? 'en' : language
      if (!places.has(laidOutIn)) {
        const wanted = placed.map(([dvn, , near]) => near && { near, ...captionOf(partAt(dvn), laidOutIn) })
        places.set(laidOutIn, placeCaptions(wanted, shapes, paper))
      }
      return places.get(laidOutIn)!
    },
  }
}

/** Drawing takes most of the time, so it is done once. */
const sheets = new Map<GroupKey, Sheet>()
export function sheetOf({ key, drawn, view }: CarGroup): Sheet {
  if (!sheets.has(key)) {
    const apart = drawn.map(([dvn, shape, caption]): Placed => [
      dvn,
      shape && spread(shape, stretch),
      caption && [caption[0], caption[1] * stretch],
    ])
    sheets.set(key, drawSheet(`g${key}`, apart, view, pageSize))
  }
  return sheets.get(key)!
}

export function drawnParts(
  placed: readonly Placed[],
  { drawings, captionsIn }: Sheet,
  language: Language,
  numbered = polygonOf,
): DrawnPart[] {
  const captions = captionsIn(language)
  return placed.map(([dvn], index) => {
    const part = partAt(dvn)
    const at = captions[index]
    return {
      id: `001${numbered(dvn)}`,
      dvns: dvnsOf(part),
      codes: repairCodes(part),
      drawing: drawings[index],
      caption: at && { at, textNumber: textNumberOf(part), ...captionOf(part, language) },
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
    graphics: pageMarkup({ name, ...pageSize, parts: drawnParts(group.drawn, sheetOf(group), language) }),
  }
}
