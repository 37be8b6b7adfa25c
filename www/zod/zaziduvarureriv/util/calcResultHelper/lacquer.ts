/** The tables of each lacquer method. */
import type { ResultBlock } from '../../../calcResult/model/records.ts'
import type { Maybe } from '../../model/records.ts'
import { addBlockTable, addBlockTitle, childOf, shown } from './blocks.ts'

/** Without a sub-block the method holds its rows itself. */
type Table = readonly [subBlock: string | null, suffix: string, fields: string[]]

/** A result has each of these in hours or in units. */
const timed = (subBlock: string, suffix: string, fields: (time: string, system: string) => string[]): Table[] =>
  ['Hours', 'Units'].map((system) => [subBlock + system, suffix + system, fields(`time${system}`, system)])

/**
 * Makes six tables: for each way of charging the material one in hours and one in units. With the
 * suffix Euro the first reads SeparateMaterialHours, is named EuroSepHours and has the column
 * timeHours.
 */
const byMaterial = (suffix: string, start: string[]): Table[] => [
  ...timed('SeparateMaterial', `${suffix}Sep`, (time) => [
    ...start,
    'materialAmount',
    'materialCosts',
    time,
    'wageCosts',
    'total',
  ]),
  ...timed('IncludedMaterial', `${suffix}Inc`, (time) => [...start, time, 'wageLacquerAndMaterialHours', 'total']),
  ...timed('SeparateMatPercent', `${suffix}SepPerc`, (time) => [...start, time, 'wageCosts', 'materialCosts', 'total']),
]

const part = ['processNo', 'lacquerLevelDesc', 'description']

/**
 * The keys are members of the block that holds the result, and their order is the order of
 * drawing.
 */
const methods: Record<string, Table[]> = {
  EuroLacquer: byMaterial('Euro', ['lacquerLevel', ...part]),
  ManufacturerSpecific: byMaterial('Manuf', ['lacquerLevel', 'processNo', 'jobNo', 'description', 'lacquerLevelDesc']),
  AZT: timed('', 'Azt', (time, system) => {
    // The wage has to match the unit of the time column beside it. The sub-blocks are called just
    // Hours and Units here, as the name before them is empty.
    const wage = system === 'Hours' ? 'wagePerHour' : 'wagePerUnit'
    return ['lacquerLevel', ...part, 'materialCosts', time, wage, 'wageCosts', 'total']
  }),
  CentroZaragoza: [['Common', 'CzCommon', ['lacquerLevel', ...part, 'finish', 'area', 'scratches']]],
  Cesvimap: timed('', 'Cesvi', (time) => [...part, 'finish', 'materialCosts', time]),
  LacquerFlat: [[null, 'Flat', ['description', 'total']]],
}

const lacquerTables =
  (leftOut: readonly string[]) =>
  (element: Element, prefix: string, block: Maybe<ResultBlock>, mainTitle?: Maybe<boolean>): void => {
    // A missing or hidden method is passed over with its title and tables. A shown one gets its
    // title even where none of its tables has rows.
    for (const [name, tables] of Object.entries(methods)) {
      const method = shown(childOf(block, name))
      if (!method) continue
      addBlockTitle(element, method.lblSubBlockTitle, false)
      for (const [subBlock, suffix, fields] of tables) {
        // With wageCosts and total left out, AZT in hours ends at wagePerHour. Only the tables of
        // sub-blocks use this list, so the flat one keeps its total.
        const kept = fields.filter((field) => !leftOut.includes(field))
        // Without mainTitle the sub-blocks get no titles at all, while false gives them subtitles.
        if (subBlock) addBlockTable(element, prefix + suffix, childOf(method, subBlock), kept, { mainTitle })
        // A flat rate is nothing but its amount, and has got its title already.
        else addBlockTable(element, prefix + suffix, method, fields)
      }
    }
  }

export const addLacquerPositions = lacquerTables([])
export const addLacquerPositionsForOffline = lacquerTables(['wageCosts', 'total'])
