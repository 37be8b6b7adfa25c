/*
 * Fills the one shared helper object with its groups of members as soon as this module is loaded,
 * and hands it on; the object must be imported from here to be sure that it is filled.
 */
import { formattingHelper, type FormattingHelper } from './formattingHelper/helper.ts'
import { messages } from './formattingHelper/messages.ts'
import { numbers } from './formattingHelper/numbers.ts'
import { parts } from './formattingHelper/parts.ts'
import { timeUnits } from './formattingHelper/timeUnits.ts'

// The check against the full interface stops compilation when a member is missing from all groups.
Object.assign(formattingHelper, { ...messages, ...numbers, ...timeUnits, ...parts } satisfies FormattingHelper)

export { formattingHelper }
export type { DisplayUnits, FormattingHelper, SaveUnits, TextValue } from './formattingHelper/helper.ts'

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.formattingHelper': FormattingHelper
  }
}
