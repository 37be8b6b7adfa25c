import type { DataRecord } from '../../entities/paths.ts'

/** The whole outside of a vehicle, in the order in which a description names it. */
export const allDamageAreas = [
  'FRONT_LEFT',
  'FRONT',
  'FRONT_RIGHT',
  'SIDE_FRONT_LEFT',
  'SIDE_REAR_LEFT',
  'SIDE_FRONT_RIGHT',
  'SIDE_REAR_RIGHT',
  'REAR_LEFT',
  'REAR',
  'REAR_RIGHT',
  'WINDSCREEN',
  'ROOF',
] as const
export type OuterArea = (typeof allDamageAreas)[number]

/** No picture shows these; they have switches of their own. */
export const specialAreas = ['UNDERBODY', 'INTERIOR'] as const
type SpecialArea = (typeof specialAreas)[number]
export type AreaCode = OuterArea | SpecialArea

const areaCodes: AreaCode[] = [...allDamageAreas, ...specialAreas]

/** The member of the case's `vehicle_damage` that holds the flag of each area. */
export const damageAreaToPathMap = Object.fromEntries(
  areaCodes.map((code) => [code, `area_${code.toLowerCase()}`]),
) as Record<AreaCode, string>
export const damagePathToAreaMap: Record<string, AreaCode> = Object.fromEntries(
  areaCodes.map((code) => [damageAreaToPathMap[code], code]),
)

export const areaTextKey = (code: AreaCode | 'ALL_ROUND'): string => `module.damageAreaSelector.graphicName.${code}`

export const markedAreas = (damage: DataRecord): AreaCode[] =>
  Object.entries(damagePathToAreaMap).flatMap(([member, code]) => (damage[member] === true ? code : []))

export const checkAllAreasSelected = (damage: DataRecord): boolean => markedAreas(damage).length === areaCodes.length

/** The marked areas in words, as reports print them. */
export function getDamageAreaString(damage: DataRecord, translate: (key: string) => string): string {
  const marked = markedAreas(damage)
  const isAllRound = allDamageAreas.every((code) => marked.includes(code))
  const named = isAllRound ? [...specialAreas.filter((code) => marked.includes(code)), 'ALL_ROUND' as const] : marked
  return named.map((code) => translate(areaTextKey(code))).join(', ')
}

/** A field over a picture. The fields fill it row by row; their sizes are in per cent of it. */
export interface GraphicArea {
  code: OuterArea
  width: number
  height: number
}

/** A picture of a kind of vehicle, from above and with its front at the top, as the server offers it. */
export interface DamageGraphic {
  graphic_key: string
  /** The types of the vehicle catalogue that look like it. */
  vehicle_type_codes?: number[]
}

/** Every picture has the same areas, so that another one keeps what is marked. */
const rows: OuterArea[][] = [
  ['FRONT_LEFT', 'FRONT', 'FRONT_RIGHT'],
  ['SIDE_FRONT_LEFT', 'WINDSCREEN', 'SIDE_FRONT_RIGHT'],
  ['SIDE_REAR_LEFT', 'ROOF', 'SIDE_REAR_RIGHT'],
  ['REAR_LEFT', 'REAR', 'REAR_RIGHT'],
]
const widths = [34, 32, 34]
/** They fit the pictures that scripts/damagePictures.mjs draws. */
const rowHeights: Record<string, number[] | undefined> = {
  van: [19, 24, 37, 20],
  lorry: [15, 22, 43, 20],
  motorhome: [17, 23, 40, 20],
}
const heightsOfCar = [27, 22, 28, 23]

export const areasOn = ({ graphic_key }: DamageGraphic): GraphicArea[] =>
  rows.flatMap((codes, row) =>
    codes.map((code, column) => ({
      code,
      width: widths[column]!,
      height: (rowHeights[graphic_key] ?? heightsOfCar)[row]!,
    })),
  )
