import * as batch from './inputHelper/batch.ts'
import * as costChecks from './inputHelper/costChecks.ts'
import * as domainSelections from './inputHelper/domainSelections.ts'
import * as dropdowns from './inputHelper/dropdowns.ts'
import * as fieldContext from './inputHelper/fieldContext.ts'
import * as fieldDrawing from './inputHelper/fieldDrawing.ts'
import * as fieldEvents from './inputHelper/fieldEvents.ts'
import * as fieldSubmission from './inputHelper/fieldSubmission.ts'
import * as focus from './inputHelper/focus.ts'
import * as inputAids from './inputHelper/inputAids.ts'
import * as inputs from './inputHelper/inputs.ts'
import * as lacquerLevels from './inputHelper/lacquerLevels.ts'
import * as lacquerSelections from './inputHelper/lacquerSelections.ts'
import * as marks from './inputHelper/marks.ts'
import * as reading from './inputHelper/reading.ts'
import * as rows from './inputHelper/rows.ts'
import * as submitting from './inputHelper/submitting.ts'
import * as timeInputs from './inputHelper/timeInputs.ts'

/**
 * The inputs of the part selection: drawn, marked, read, checked and stored. A field of the catalogue needs only its name
 * (`createFieldHtml`, `initField`, `submitField`); other inputs are put together from the builders, getters and submitters.
 */
export const inputHelper = {
  ...rows,
  ...marks,
  ...inputs,
  ...timeInputs,
  ...dropdowns,
  ...domainSelections,
  ...lacquerLevels,
  ...lacquerSelections,
  ...reading,
  ...submitting,
  ...fieldContext,
  ...fieldDrawing,
  ...fieldEvents,
  ...fieldSubmission,
  ...focus,
  ...costChecks,
  ...inputAids,
  startBatchValidation: batch.startBatchValidation,
  endBatchValidation: batch.endBatchValidation,
  /** The error texts of the open batch, to which callers may add their own; null without a batch. */
  get errors(): string[] | null {
    return batch.collectedErrors()
  },
  /** The events, separated by blanks, that together tell of every change of an input or select. */
  anyInputModification: 'input change',
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.inputHelper': typeof inputHelper
  }
}
