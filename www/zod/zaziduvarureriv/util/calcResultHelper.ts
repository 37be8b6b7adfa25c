import {
  addBlockTable,
  addBlockText,
  addBlockTitle,
  addBlockTitles,
  addTotalSumTable,
} from './calcResultHelper/blocks.ts'
import { createColumnsForFields, renderCalcResultText, slots } from './calcResultHelper/columns.ts'
import * as lacquer from './calcResultHelper/lacquer.ts'

/** Draws the blocks of a result as a plain preview. Unlike the renderer of results it has no layout: callers name the columns. */
export const calcResultHelper = Object.assign(slots, {
  addBlockTitle,
  addBlockText,
  addBlockTitles,
  addBlockTable,
  addTotalSumTable,
  createColumnsForFields,
  renderCalcResultText,
  ...lacquer,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.calcResultHelper': typeof calcResultHelper
  }
}
