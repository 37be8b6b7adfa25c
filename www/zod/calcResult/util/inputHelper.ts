import { common } from './inputHelper/commonFields.ts'
import './inputHelper/fields.css'
import * as keyboards from './inputHelper/keyboards.ts'
import * as numbers from './inputHelper/numbers.ts'
import * as reading from './inputHelper/reading.ts'
import { settings } from './inputHelper/settings.ts'
import * as texts from './inputHelper/texts.ts'

/** The texts, numbers and input fields of a result and its dialogs. Its settings are its own members. */
export const inputHelper = Object.assign(settings, {
  ...numbers,
  ...texts,
  ...common.rows,
  ...common.marks,
  ...common.inputs,
  ...common.dropdowns,
  ...common.getters,
  ...common.submitters,
  ...reading,
  ...keyboards,
})

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.util.inputHelper': typeof inputHelper
  }
}
