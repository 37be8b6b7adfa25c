/*
 * Gives the lacquer levels, difficulties and finishes that can be offered for a part, as entries
 * for dropdowns, and proposes a level for a new position. For the methods with numbered levels,
 * getLacquerLevels picks the list by method, material and country; the Czech and CESVIMAP lists
 * have functions of their own with other criteria. A result of null means that there is nothing to
 * offer, while a list with only an empty entry still makes a field. The default level starts from
 * the kind of work and is then converted to the current method's terms.
 */
import { message } from '../../../global/zavInstance.ts'
import { activityRelatedData, type LacquerMethod } from '../../model/activityRelatedData.ts'
import {
  convertLevel,
  euroLevels,
  isPlastic,
  levelForWork,
  levelText,
  manufacturerLevels,
} from '../../model/commonFieldData/lacquerScales.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import { isSelected } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { textEntries } from './entries.ts'

/** Levels in the order in which they are offered, each with the end of its text key. */
type Levels = readonly [level: number, textKey: string][]

/**
 * The order is the one shown to the user and isn't numeric: 4 stands directly after 0. Sorting by
 * number would change the offer.
 */
const aztMetal: Levels = [
  [0, '0'],
  [4, 'azt.metal.4'],
  [1, 'azt.metal.1'],
  [2, 'azt.metal.2'],
  [3, 'azt.metal.3'],
]
/**
 * The order differs from the one for metal, and there is a level 5, so a number can't be carried
 * over from one material to the other.
 */
const aztPlastic: Levels = [
  [0, '0'],
  [3, 'azt.plastic.3'],
  [5, 'azt.plastic.5'],
  [4, 'azt.plastic.4'],
  [1, 'azt.plastic.1'],
  [2, 'azt.plastic.2'],
]

/**
 * The tables hold keys, and the texts are looked up at each call, so this module can be loaded
 * before the messages are there.
 */
const named = (levels: Levels): DropdownEntry[] => levels.map(([level, textKey]) => [level, levelText(textKey)])

/**
 * The country is read at each call, so a change of vehicle takes effect in the next list.
 */
export const getLacquerLevelsEuro = (lacquerPartType: Maybe<string>): DropdownEntry[] =>
  euroLevels(lacquerPartType, vehicleDependentData.dataCountry)

/** Some plastic parts don't take levels 1 and 2. */
export function getLacquerLevelsAzt(lacquerPartType: Maybe<string>, part?: Maybe<SelectablePart>): DropdownEntry[] {
  // The exclusions below don't apply to metal, even if the part has the flags.
  if (!isPlastic(lacquerPartType)) return named(aztMetal)
  // Each flag excludes the level one below its own number: noLacquerK3 gives [undefined, 2] and
  // leaves 0, 3, 5, 4, 1. An unset flag matches no level.
  const excluded = [part?.noLacquerK2 && 1, part?.noLacquerK3 && 2]
  return named(aztPlastic.filter(([level]) => !excluded.includes(level)))
}

export const getLacquerLevelsManuf = (lacquerPartType: Maybe<string>): DropdownEntry[] =>
  manufacturerLevels(lacquerPartType, vehicleDependentData.dataCountry)

/** The levels of a part's material; null for a method that describes lacquer work in other terms. */
export function getLacquerLevels(
  lacquerPartType: Maybe<string>,
  method?: Maybe<LacquerMethod>,
  part?: Maybe<SelectablePart>,
): DropdownEntry[] | null {
  // Null and undefined both mean the current method.
  const current = method ?? activityRelatedData.getLacquerMethod()
  switch (current) {
    case 'euro':
      return getLacquerLevelsEuro(lacquerPartType)
    case 'azt':
      return getLacquerLevelsAzt(lacquerPartType, part)
    case 'manufacturer':
      return getLacquerLevelsManuf(lacquerPartType)
    case 'cz':
    case 'cesvimap':
    case 'fullyManual':
      return null
    // Reached only by a value outside the declared type. The user is told, and callers then treat
    // it like a method without levels.
    default:
      window.alert(`Unsupported lacquer method ${current}`)
      return null
  }
}

/** The level that the lacquer automatics propose for a new lacquer position, in the terms of the current method. */
export function getDefaultLacquerLevel(
  part: Maybe<SelectablePart>,
  positionsByRc: Maybe<Readonly<Record<string, Maybe<RepairPosition>>>>,
): number | null {
  // Without a part or positions, or when neither position is selected, the default of the country
  // below applies.
  if (part && positionsByRc) {
    // A replacement is asked first, so it decides even when a repair is selected as well.
    if (isSelected(positionsByRc.E)) return convertDefaultLacquerLevelToCurrent(part, levelForWork(part, 'E'))
    if (isSelected(positionsByRc.I)) return convertDefaultLacquerLevelToCurrent(part, levelForWork(part, 'I'))
  }
  if (vehicleDependentData.dataCountry !== 'CH') return null
  // A method that isn't listed here gives undefined, which becomes null: no proposal.
  return { azt: 1, euro: 2 }[activityRelatedData.getLacquerMethod() as string] ?? null
}

/**
 * The conversion tables are in the vehicle's data, which is therefore handed over whole. With a
 * table of 4 to 3 for metal, level 4 of a metal part becomes 3.
 */
export const convertDefaultLacquerLevelToCurrent = (part: SelectablePart, lacquerLevel: number): number =>
  convertLevel(lacquerLevel, part, vehicleDependentData)

const pleaseSelect = (): string => message('common.lbl.pleaseSelect')

/**
 * The third item of each code tells whether it is offered. The empty entry comes first even if no
 * code is possible, so the result has at least one entry.
 */
const czLevels = (codes: readonly (readonly [code: string, textKey: string, possible: unknown])[]): DropdownEntry[] => [
  ['', pleaseSelect()],
  ...codes
    .filter(([, , possible]) => possible)
    .map(([code, textKey]): DropdownEntry => [code, message(`zozavarudu.lbl.czPaint.dataGrid.lackstufe.${textKey}`)]),
]

export const getLacquerLevelCzMetal = (isReplace: Maybe<boolean>, isOverhaul: Maybe<boolean>): DropdownEntry[] =>
  czLevels([
    ['S', 'replaceMetal', isReplace],
    ['R', 'repairMetal', isOverhaul],
  ])

/**
 * Both kinds of work can apply at once: then the list is the empty entry, SI, SN and RP. A
 * replacement alone leaves out RP.
 */
export const getLacquerLevelCzPlastic = (isReplace: Maybe<boolean>, isOverhaul: Maybe<boolean>): DropdownEntry[] =>
  czLevels([
    ['SI', 'replace1Plastic', isReplace],
    ['SN', 'replace2Plastic', isReplace],
    ['RP', 'repairPlastic', isOverhaul],
  ])

export const getFinishtypCzRepair = (): DropdownEntry[] =>
  textEntries(['L', 'L2', 'T', 'T2', 'LT'], 'zozavarudu.lbl.czPaint.dataGrid.finishtyp.')

/** Only repairs have a choice of finishes. */
export const getFinishtypCz = (piezasOP: Maybe<string>): DropdownEntry[] | null =>
  piezasOP === 'R' || piezasOP === 'RP' ? getFinishtypCzRepair() : null

/** Plastics that take every level and finish. */
const isFullPlastic = (grupoPlastico: Maybe<string>): boolean => ['P', 'M', 'G'].includes(grupoPlastico ?? '')

export function getLacquerLevelsCesviMap(
  partTypeCesvimap: Maybe<string>,
  grupoPlastico?: Maybe<string>,
  partPositionCode?: Maybe<string>,
): DropdownEntry[] {
  const levels = {
    R: { kind: 'rim', numbers: [2, 3, 4, 5] },
    P: { kind: 'plastic', numbers: isFullPlastic(grupoPlastico) ? [1, 2, 3, 4, 5] : [1, 2, 3, 4] },
  }[partTypeCesvimap as string] ?? { kind: 'metal', numbers: partPositionCode === 'I' ? [1, 2, 3, 5] : [1, 2, 3, 4, 5] }
  const entries = textEntries(levels.numbers, `zozavarudu.lbl.cvPaint.dataGrid.lacquerLevel.${levels.kind}.`)
  return [[-1, pleaseSelect()], ...entries]
}

export function getLacquerDifficultyLevelsCesvi(partTypeCesvimap: Maybe<string>): DropdownEntry[] | null {
  const empty: DropdownEntry = [-1, pleaseSelect()]
  // These parts have no difficulties but still get a list with the empty entry, so their field is
  // drawn; null for other types leaves it out.
  if (partTypeCesvimap === 'M' || partTypeCesvimap === 'P') return [empty]
  if (partTypeCesvimap !== 'R') return null
  return [empty, ...textEntries([1, 2, 3, 4, 5], 'zozavarudu.lbl.cvPaint.dataGrid.difficulty.')]
}

export function getLacquerFinishTypesCesviMap(
  partTypeCesvimap: Maybe<string>,
  grupoPlastico?: Maybe<string>,
): DropdownEntry[] | null {
  if (partTypeCesvimap !== 'P') return null
  // Plastics outside the three groups have only two finishes.
  const codes = isFullPlastic(grupoPlastico) ? ['CC', 'CP', 'TC', 'TP', '2C'] : ['CC', 'TC']
  // The codes are texts, so the empty entry has an empty text as its value, where the numbered
  // lists use -1.
  return [['', pleaseSelect()], ...textEntries(codes, 'zozavarudu.lbl.cvPaint.dataGrid.finishtyp.plastic.')]
}
