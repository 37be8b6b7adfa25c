import * as numbers from './inputHelper/numbers.ts'
import { settings } from './inputHelper/settings.ts'
import * as texts from './inputHelper/texts.ts'

/** The texts, numbers and input fields of a result and its dialogs. Its settings are its own members. */
export const inputHelper = Object.assign(settings, numbers, texts)

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.util.inputHelper': typeof inputHelper
  }
}
