import type {
  EntriesOfGroup,
  GroupKey,
  LocationsOfGroup,
  SelectablePart,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import { drawingOf, pageMarkup, type DrawnPart, type Drawing } from './drawing/page.ts'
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
import { furtherParts, hailGroup, hailPage } from './hail.ts'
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
import { vehicleData } from './vehicle.ts'
import { zoneMarkup } from './zones.ts'

export type { PartWork } from './partWork.ts'
export type { Language } from './records.ts'
export { carKey, carNames, carVersion } from './vehicle.ts'

/** One construction group as the device stores it. */
export interface GroupData {
  entries: EntriesOfGroup
  positions: LocationsOfGroup
  parts: SelectablePart[]
  graphics: string
}

export interface SampleCar {
  zone: string
  /** One drawing for each hail group from 10000 on. */
  hail: string[]
  /** Parts and places of the hail drawings, as the start of the part selection takes them. */
  selectablePartsDataHail: {
    allParts: SelectablePart[]
    entriesByGroup: Record<GroupKey, EntriesOfGroup>
    positionsByGroup: Record<GroupKey, LocationsOfGroup>
  }
  groups: Record<GroupKey, GroupData>
  vehicleDependentData: Record<string, unknown>
}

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
const partAt = (dvn: number): CarPart => {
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

const pageSize = { width: 260, height: 170 }

/** Drawing takes most of the time and is the same in every language. */
const drawn = new Map<string, (Drawing | undefined)[]>()
function drawingsOf(name: string, placed: readonly Placed[], view: CarGroup['view']): (Drawing | undefined)[] {
  const known = drawn.get(name)
  if (known) return known
  const seen = viewOf(view)
  const drawings = placed.map(([, shape]) => shape && drawingOf(shape(seen), name))
  drawn.set(name, drawings)
  return drawings
}

function drawnParts(name: string, placed: readonly Placed[], view: CarGroup['view'], language: Language): DrawnPart[] {
  const drawings = drawingsOf(name, placed, view)
  return placed.map(([dvn, , caption], index) => {
    const part = partAt(dvn)
    return {
      id: `001${polygonOf(dvn)}`,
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

function groupData(group: CarGroup, language: Language): GroupData {
  const name = `g${group.key}`
  return {
    ...locate(group, group.parts, language),
    parts: group.parts.map((part) => selectablePart(part, [group.key], language, partAt)),
    graphics: pageMarkup({ name, ...pageSize, parts: drawnParts(name, group.drawn, group.view, language) }),
  }
}

let zone: string | undefined

export function sampleCar(language: Language): SampleCar {
  const name = 'hail'
  const parts = drawnParts(name, hailPage.drawn, hailPage.view, language)
  const dented = hailPage.drawn.map(([dvn]) => partAt(dvn))
  const places = locate({ key: hailGroup }, dented, language)
  const seen = viewOf(hailPage.view)
  const other = { drawn: furtherParts.german, ...(language !== 'de' && { translated: furtherParts.english }) }
  const further: DrawnPart = {
    id: `001${polygonOf(furtherParts.dvn)}`,
    dvns: [furtherParts.dvn],
    codes: furtherParts.codes,
    caption: { at: furtherParts.caption, textNumber: furtherParts.textNumber, ...other },
  }
  return {
    zone: (zone ??= zoneMarkup()),
    hail: [
      pageMarkup({
        name,
        ...pageSize,
        ghosts: hailPage.ghosts.map((ghost) => ghost(seen)),
        parts: [...parts, further],
      }),
    ],
    selectablePartsDataHail: {
      allParts: dented.map((part) =>
        selectablePart(part, [carGroups.find((group) => group.parts.includes(part))!.key], language, partAt),
      ),
      entriesByGroup: {
        [hailGroup]: {
          ...places.entries,
          [polygonOf(furtherParts.dvn)]: [
            {
              dvn: furtherParts.dvn,
              rcsLeft: furtherParts.codes,
              desc: other.translated ?? other.drawn,
              descId: furtherParts.textNumber,
              polygon: furtherParts.dvn,
            },
          ],
        },
      },
      positionsByGroup: { [hailGroup]: places.positions },
    },
    groups: Object.fromEntries(carGroups.map((group) => [group.key, groupData(group, language)])),
    vehicleDependentData: vehicleData(carGroups, language),
  }
}
