/*
 * Turns the catalogue's facts about a part into the records that the client selects from. Numbers,
 * names and repair codes are worked out by small helpers, which both the full record of a part and
 * the lookup by polygon use, so the two agree. A part's number is the root of it all: its polygon,
 * text number, part number and right-hand partner are calculated from it. Nothing is stored
 * between calls.
 */
import type {
  EntriesOfGroup,
  GraphicEntry,
  LocationsOfGroup,
  PartOccurrence,
  RepairCode,
  SelectablePart,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Language } from '../handler.ts'
import { paintedOnRequest } from '../../www/zod/zaziduvarureriv/controller/positionsController/automaticPaintFormula.ts'
import { italianFacts } from './italianTimes.ts'
import type { CarGroup, CarPart, Material } from './parts.ts'
import { sayIn } from '../language.ts'

export type { Language }

/**
 * Part 1010 has polygon 010. The thousands are dropped, so a polygon is only distinct among
 * numbers of the same thousand.
 */
export const polygonOf = (dvn: number): string => String(dvn % 1000).padStart(3, '0')
export const textNumberOf = (part: CarPart): number => 100_000 + part.dvn
/**
 * A part for the right only also takes two numbers; its record then hides the left one.
 */
export const isPair = (part: CarPart): boolean => part.pair || part.rightOnly
export const nameOf = (part: Pick<CarPart, 'english' | 'german'>, language: Language): string =>
  sayIn(language)(part.english, part.german)

/** A pair carries both names. */
export function description(part: CarPart, language: Language): string {
  const name = nameOf(part, language)
  const say = sayIn(language)
  // The @ parts the left name from the right one.
  return isPair(part) ? `${name} ${say('left', 'links')}@${name} ${say('right', 'rechts')}` : name
}

/**
 * Number 1010 gives 501 101 00 and 1011 gives 501 101 01, so the last digit of the number stays
 * the last digit here.
 */
export function partNumber(dvn: number): string {
  const [group, place] = [Math.floor(dvn / 1000), dvn % 1000]
  return `${500 + group} ${String(Math.floor(place / 10) + 100)} 0${place % 10}`
}

/** The lacquer levels with which paint goes with a replacement and with a repair. */
export const paintLevels = { E: 4, I: 2 }

/** What can be ordered for a part: replace, repair, paint, remove and refit, cavity and underbody protection, risk. */
export function repairCodes(part: CarPart): RepairCode[] {
  // Replacement is offered for every part; the other codes each need their own fact.
  const codes: RepairCode[] = ['E']
  if (part.paint) codes.push('I', 'L')
  if (part.refit) codes.push('A')
  if (part.welded) codes.push('O', 'B')
  if (part.risk) codes.push('R')
  if (part.finished) codes.push(paintedOnRequest)
  return codes
}

const painted: Partial<Record<Material, string>> = { steel: '1', hardSteel: '1', aluminium: '3', plastic: 'E' }
const attributes: Partial<Record<Material, Partial<SelectablePart>>> = {
  hardSteel: { materialAttr: '8005' },
  aluminium: { materialAttr: '8007' },
  trim: { materialAttr: '8010' },
  highVoltage: { materialAttr: '8011' },
  glass: { glasAttr: 'J' },
  brakeLight: { glasAttr: 'R' },
}

function lacquerFacts(part: CarPart): Partial<SelectablePart> {
  const plastic = part.material === 'plastic'
  // Unpainted plastic has a type of its own. Materials without an entry, such as glass, get no
  // type at all.
  const type = plastic && !part.paint ? '0' : painted[part.material]
  const facts = { lacquerMethods: 'eh', ...(type && { lacquerPartType: type }) }
  if (!part.paint) return facts
  // The limit is 10 square decimetres: a plastic part with 8 gets `noLacquerK3` and no overhaul,
  // one with exactly 10 the reverse.
  return {
    ...facts,
    lacquerE: paintLevels.E,
    lacquerI: paintLevels.I,
    ...(plastic && part.paint < 10 && { noLacquerK3: true }),
    czType: plastic ? 'P' : 'E',
    czReplace: true,
    czOverhaul: part.paint >= 10,
    cesviType: plastic ? 'P' : 'M',
    ...(plastic && { cesviPlastic: 'P' }),
  }
}

/** Numbers under which a part is known: left or only, and right. */
export const dvnsOf = (part: CarPart): [left: number, ...right: number[]] =>
  isPair(part) ? [part.dvn, part.dvn + 1] : [part.dvn]

/**
 * Both sides offer the same codes; a part without sides has only the left list.
 */
const sidesOf = (part: CarPart): Pick<GraphicEntry, 'rcsLeft' | 'rcsRight'> => ({
  rcsLeft: repairCodes(part),
  ...(isPair(part) && { rcsRight: repairCodes(part) }),
})

/** Where a part is seen: its own picture, or that of the part which it resembles. */
const shownAs = (part: CarPart, polygon = polygonOf): string => polygon(part.like ?? part.dvn)

/**
 * The polygon may be that of another part, while number and codes remain the part's own.
 */
function occurrence(part: CarPart, group: number, language: Language): PartOccurrence {
  return {
    group,
    side: 'B',
    dvn: part.dvn,
    rcs: repairCodes(part),
    ...(isPair(part) && { otherDvn: part.dvn + 1, otherRcs: repairCodes(part) }),
    desc: description(part, language),
    descId: textNumberOf(part),
    poly: Number(shownAs(part)),
  }
}

/**
 * The first of `groups` becomes the main group. `find` is needed to learn whether an included part
 * is a pair, which then adds both its numbers.
 */
export function selectablePart(
  part: CarPart,
  groups: readonly number[],
  language: Language,
  find: (dvn: number) => CarPart,
): SelectablePart {
  const [left, right] = dvnsOf(part)
  return {
    dvnLeft: left,
    ...(right && { dvnRight: right }),
    ...sidesOf(part),
    desc: description(part, language),
    descId: textNumberOf(part),
    constGrps: [...groups],
    constGrp: groups[0],
    occ: groups.map((group) => occurrence(part, group, language)),
    ...lacquerFacts(part),
    ...italianFacts(part, language),
    ...attributes[part.material],
    partNo: partNumber(left),
    partNoLeft: partNumber(left),
    ...(right && { partNoRight: partNumber(right) }),
    noInt: partNumber(left).replaceAll(' ', ''),
    ...(part.noPrice
      ? { noDefPrice: true }
      : { price: part.price, priceLeft: part.price, ...(right && { priceRight: part.price }), noDefPrice: false }),
    ...(part.otherSeries && { otherSeries: true }),
    ...(part.set && { repairSet: true }),
    // Asks for their number.
    ...(part.several && { unitAttr: 'TEIL' }),
    ...(part.option && { optPos: true }),
    ...(part.rightOnly && { hideLeft: true }),
    ...(part.includes.length && { includedDvns: part.includes.flatMap((dvn) => dvnsOf(find(dvn))) }),
  }
}

/** What a touch on each polygon of the group offers, and where each part is seen. */
export function locate(
  group: Pick<CarGroup, 'key'>,
  parts: readonly CarPart[],
  language: Language,
  numbered = polygonOf,
): { entries: EntriesOfGroup; positions: LocationsOfGroup } {
  const entries: EntriesOfGroup = {}
  const positions: LocationsOfGroup = {}
  // The place in this list becomes part of the family's key, so it depends on the order of the
  // parts.
  const families = [...new Set(parts.flatMap((part) => part.family ?? []))]
  for (const part of parts) {
    const polygon = shownAs(part, numbered)
    const [left, right] = dvnsOf(part)
    const entry: GraphicEntry = {
      dvn: left,
      ...(right && { dvn2: right }),
      ...sidesOf(part),
      desc: description(part, language),
      descId: textNumberOf(part),
      polygon: Number(polygon),
    }
    // Both sides lead to the same polygon.
    for (const dvn of dvnsOf(part)) positions[dvn] = [polygon]
    // Parts that share a picture collect under one polygon, in the order of the catalogue.
    const here = (entries[polygon] ??= [])
    if (!part.family) {
      here.push(entry)
      continue
    }
    // The first family of group 1 is g11. The letter keeps such keys apart from polygons, which
    // are all digits.
    const family = `g${group.key}${families.indexOf(part.family) + 1}`
    // The polygon gets a single reference to the family, even if several members are seen there.
    if (!here.some((other) => other.dvnGr === family)) here.push({ dvnGr: family, polygon: Number(polygon) })
    const members = (entries[family] ??= [])
    // Members are listed under the family's key, so each needs `pos` to tell where it is seen.
    members.push({ ...entry, pos: polygon })
  }
  return { entries, positions }
}
