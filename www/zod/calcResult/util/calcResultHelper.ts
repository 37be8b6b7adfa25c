/*
 * Gathers the functions of the renderer's parts into the one object that hosts use. Object.assign
 * extends renderer itself and returns it, so both names mean the same object: a hook set on
 * calcResultHelper is the one that cells.ts reads from renderer. If two parts export the same
 * name, the later spread wins.
 */
import * as blanket from './calcResultHelper/blanket.ts'
import { createRadioButton } from './calcResultHelper/choices.ts'
import { addColumnResize, columnResize } from './calcResultHelper/columnResize.ts'
import { addCombinationsToListData } from './calcResultHelper/combinations.ts'
import * as depreciation from './calcResultHelper/depreciation.ts'
import * as equipment from './calcResultHelper/equipment.ts'
import * as messages from './calcResultHelper/messages.ts'
import * as navigation from './calcResultHelper/navigation.ts'
import { renderer } from './calcResultHelper/state.ts'
import * as table from './calcResultHelper/table.ts'
import './calcResultHelper/tables.css'
import * as text from './calcResultHelper/text.ts'
import * as toggles from './calcResultHelper/toggles.ts'
import * as views from './calcResultHelper/views.ts'
import * as walk from './calcResultHelper/walk.ts'

/** Draws a calculation result, for the part selection and for the web's result page. Its hooks are its own members. */
export const calcResultHelper = Object.assign(renderer, {
  ...text,
  ...walk,
  ...table,
  ...toggles,
  ...views,
  ...navigation,
  ...messages,
  ...equipment,
  ...blanket,
  ...depreciation,
  createRadioButton,
  addCombinationsToListData,
  addColumnResize,
  columnResize,
  // The grid module is loaded at the first call and not with the renderer, so callers have to
  // await the options.
  getDefaultDataTablesOptions: async () => (await import('../../global/widgets/grid.ts')).gridDefaults(),
})

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.util.calcResultHelper': typeof calcResultHelper
  }
}
