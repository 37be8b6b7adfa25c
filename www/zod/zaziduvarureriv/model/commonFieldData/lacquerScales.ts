/** The lacquer levels that the fields of the catalogue and the selections of the input helper have in common. */
import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry } from '../fields.ts'
import type { Maybe, SelectablePart } from '../records.ts'
import type { vehicleDependentData } from '../vehicleDependentData.ts'
import { hasNewPartFirst } from './paintScalesFormula.ts'

export const isPlastic = (partKind: Maybe<string>): boolean => ['0', 'E', 'H'].includes(partKind ?? '')

/** Ends of the levels' text keys, from "no paint" to the new part. */
const metal = ['0', '1', '2.metal', '3.metal', '4.metal']
const euroPlastic = ['0', '1', '2.plastic', '3.plastic', '4.plastic', '5.plastic']
const manufacturerPlastic = ['0', '1', '2.manuf.plastic', '3.manuf.plastic', '4.manuf.plastic']

const newPartFirst = (levels: readonly string[], newPart = 4): string[] => [
  levels[0]!,
  levels[newPart]!,
  ...levels.filter((_, level) => level > 0 && level !== newPart),
]

export const levelText = (textKey: string): string =>
  message(`zozavarudu.lbl.extentOfDamage.dataGrid.lacquerLevel.${textKey}`)
const numbered = (textKeys: readonly string[]): DropdownEntry[] =>
  textKeys.map((textKey, level) => [level, `${level} / ${levelText(textKey)}`])

export function euroLevels(partKind: Maybe<string>, dataCountry?: Maybe<string>): DropdownEntry[] {
  const levels = isPlastic(partKind) ? euroPlastic : metal
  if (!hasNewPartFirst(dataCountry)) return numbered(levels)
  return numbered(newPartFirst(levels, isPlastic(partKind) && dataCountry === 'A' ? 5 : 4))
}

export function manufacturerLevels(partKind: Maybe<string>, dataCountry?: Maybe<string>): DropdownEntry[] {
  const levels = isPlastic(partKind) ? manufacturerPlastic : metal
  return numbered(hasNewPartFirst(dataCountry) ? newPartFirst(levels) : levels)
}

/** The level of the lacquer automatics for a part that is replaced or repaired. */
export const levelForWork = (part: Maybe<SelectablePart>, work: 'E' | 'I'): number =>
  work === 'E' ? (part?.lacquerE ?? 4) : (part?.lacquerI ?? 2)

/** A level of the lacquer automatics on the scale of the part's material. */
export function convertLevel(
  level: number,
  part: Maybe<SelectablePart>,
  vehicleData: Pick<typeof vehicleDependentData, 'lacquerLevelConvPlastic' | 'lacquerLevelConvMetal'>,
): number {
  const { lacquerLevelConvPlastic, lacquerLevelConvMetal } = vehicleData
  const conversion = isPlastic(part?.lacquerPartType) ? lacquerLevelConvPlastic : lacquerLevelConvMetal
  return conversion?.[level] ?? level
}
