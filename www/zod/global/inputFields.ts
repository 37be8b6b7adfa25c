import { controlsOf } from './inputFields/controls.ts'
import { dropdownsOf } from './inputFields/dropdowns.ts'
import type { FieldHost } from './inputFields/host.ts'
import { inputsOf } from './inputFields/inputs.ts'
import { marksOf } from './inputFields/marks.ts'
import { problemsOf } from './inputFields/problems.ts'
import { gettersOf } from './inputFields/reading.ts'
import { rowsOf, rowWriterOf } from './inputFields/rows.ts'
import { submitStepsOf, submittersOf } from './inputFields/submitting.ts'

/** Labelled inputs, drawn, marked, read and checked, for the input helpers of the part selection and of the results. */
export const inputFieldsOf = (host: FieldHost) => ({
  rows: rowsOf(host),
  row: rowWriterOf(host),
  marks: marksOf(host),
  controls: controlsOf(host),
  inputs: inputsOf(host),
  dropdowns: dropdownsOf(host),
  getters: gettersOf(host),
  problems: problemsOf(host),
  submitSteps: submitStepsOf(host),
  submitters: submittersOf(host),
})
