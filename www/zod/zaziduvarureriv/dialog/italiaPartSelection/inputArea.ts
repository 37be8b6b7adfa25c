/** The inputs of one side: a row for each repair code. */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { idleHint } from '../../util/inputHelper/idleFields.ts'
import { errorText, limitProblem, report } from '../../util/inputHelper/problems.ts'
import type { TargetRecord } from '../../util/inputHelper/submitting.ts'
import { hoursLabel } from '../../util/inputHelper/timeControls.ts'
import type { Code } from './levels.ts'
import { shownCodes } from './selection.ts'

/**
 * Message keys by column. Their order is that of the heading row, and the same keys serve as
 * labels for the inputs and their errors.
 */
const headings = {
  price: 'vehicleRepair.lbl.price',
  time: 'vehicleRepair.lbl.time',
  level: 'vehicleRepair.lbl.workingLevel',
  discount: 'mervalo.lbl.Discount',
  location: 'zozavarudu.lbl.location',
}

/**
 * One input of a row: `column` places it and gives its id, `member` is the property of the
 * position it is drawn from and written to. The two differ where members share a column, as
 * `workLevel` and `lacquerLevel` do.
 */
export interface Field {
  column: keyof typeof headings
  member: string
  draw(id: string, label: string, value: Maybe<number>): Markup
  /** Gives the error text, or null. */
  submit(position: TargetRecord, id: string, member: string, label: string): string | null
}

/** What was entered elsewhere and is left as it is has been accepted there. */
const within =
  (most: number | null, submit: Field['submit']): Field['submit'] =>
  (position, id, member, label) => {
    // Writes into the position first, because the limit is checked on the number stored there, not
    // on the text of the input.
    const error = submit(position, id, member, label)
    const { value, defaultValue } = document.getElementById(id) as HTMLInputElement
    // `defaultValue` is what the input was drawn with. A discount of 120 from elsewhere passes
    // while untouched, but 120 typed over another value is checked against 0 to 100.
    const problem = !error && value !== defaultValue && limitProblem(Number(position[member] ?? 0), 0, most)
    return problem ? report(errorText(label, problem)) : error
  }

const price: Field = {
  column: 'price',
  member: 'price',
  draw: (id, label, value) => inputHelper.createCurrencyInput(id, label, { value }),
  submit: within(null, inputHelper.submitCurrencyInput),
}

/**
 * Kept in hours, while `levels.ts` counts in hundredths: 1.5 here is 150 there. It may be left
 * empty.
 */
const time: Field = {
  column: 'time',
  member: 'italiaTime',
  draw: (id, label, value) =>
    inputHelper.createFloatInput(id, label, { decimals: 2, value, unit: hoursLabel(), cssClass: 'zidAdExtSelTime' }),
  submit: within(null, (...field) =>
    inputHelper.submitTimeInput(...field, { mandatory: false, saveUnits: 'hours', displayUnits: 'hours' }),
  ),
}

const discount: Field = {
  column: 'discount',
  member: 'discountPercentage',
  draw: (id, label, value) => inputHelper.createFloatInput(id, label, { decimals: 2, value, unit: '%' }),
  submit: within(100, (...field) => inputHelper.submitFloatInput(...field, { decimals: 2 })),
}

const location: Field = {
  column: 'location',
  member: 'location',
  // The dropdown is wrapped in a row of its own here, which carries the label.
  draw: (id, label, value) =>
    markup`${inputHelper.startInputRow(id, label)}${inputHelper.createLocationDropdown(id, { value })}${inputHelper.endInputRow()}`,
  submit: inputHelper.submitIntSel,
}

const level = (member: string, entries: readonly DropdownEntry[]): Field => ({
  column: 'level',
  member,
  // A missing value and -1 both mean that nothing is chosen, and add no entry. With levels 1 to 3
  // offered, a stored 5 is appended as a fourth entry. Numbers are compared, since an entry may
  // hold its value as text.
  draw(id, label, value) {
    // The ordinary selection knows further levels, which OK must not take away.
    const isListed = (value ?? -1) === -1 || entries.some(([own]) => Number(own) === Number(value))
    const offered: DropdownEntry[] = isListed ? [...entries] : [...entries, [value!, value!]]
    const hint = idleHint(member)
    return markup`${inputHelper.createDropdownInput(id, label, { entries: offered, defaultValue: -1, value })}${
      hint && markup`<span class="zidAdInputHint">${hint}</span>`
    }`
  },
  submit: inputHelper.submitIntSel,
})

/**
 * Which inputs each code has. Drawing and `submitInputs` need the same fields for a code, since an
 * input is found again by the id made from its column.
 */
export function fieldsOf(part: SelectablePart | undefined): Record<Code, Field[]> {
  const workLevel = level(
    'workLevel',
    vehicleDependentData.workLevelsList.map((own) => [own, own]),
  )
  const lacquerLevels = inputHelper.getLacquerLevels(part?.lacquerPartType, null, part)
  // Without lacquer levels for the part, painting has only its time.
  return {
    E: [price, time, workLevel, discount],
    A: [time, workLevel],
    I: [time, workLevel, location],
    L: lacquerLevels ? [time, level('lacquerLevel', lacquerLevels)] : [time],
  }
}

/**
 * The prefix keeps the two sides apart, which are in the document together: `zidAdItLeft_price_E`
 * against `zidAdItRight_price_E`.
 */
export const inputId = (prefix: string, code: Code, column: Field['column']): string => `${prefix}_${column}_${code}`

/** What the insurers call the work, such as "(SR)". */
const abbreviationOf = (code: Code): string =>
  /\(.*/.exec(message(`zozavarudu.lbl.italia.repairCodes.${code}`))?.[0] ?? ''

/**
 * Draws the headings, then a row for each of `shownCodes`, in that order. `isLocked` disables only
 * the buttons that toggle a code.
 */
export function drawInputArea(
  prefix: string,
  fields: Record<Code, Field[]>,
  positions: Partial<Record<Code, RepairPosition>>,
  isLocked: boolean,
): Markup {
  // Rows have different fields, so each cell names its column, as the headings do. A code without
  // a position gets its inputs without a value.
  const row = (code: Code): Markup => {
    const name = message(`zozavarudu.lbl.repairCodes.info.${code}`)
    return markup`<div class="zidAdItaliaInputRow" role="group" aria-label="${name}"><div class="zidAdItaliaCode"><button
      type="button" id="${prefix}_toggle_${code}" data-toggle="${code}" data-title="${name}" aria-label="${name}"${
        isLocked && markup` disabled`
      }>${message(`zozavarudu.lbl.repairCodes.${code}`)}</button><span>${name}</span> ${abbreviationOf(code)}</div>${fields[
        code
      ].map(
        ({ column, member, draw }) =>
          markup`<div data-column="${column}">${draw(
            inputId(prefix, code, column),
            headings[column],
            positions[code]?.[member] as Maybe<number>,
          )}</div>`,
      )}</div>`
  }
  const info =
    !browserData.mobileMode &&
    formattingHelper.getSvgImage('buttons', 'btnInfo', {
      id: `${prefix}_info`,
      title: 'zozavarudu.lbl.italia.partInformation',
      cssClass: 'btnFlat24',
    })
  return markup`<div class="zidAdItaliaInputRow zidAdItaliaHeadings"><span>${message(
    'vehicleRepair.lbl.repairCodeShortcut',
  )}</span>${Object.entries(headings).map(
    ([column, key]) => markup`<span data-column="${column}">${message(key)}</span>`,
  )}${info}</div>${shownCodes.map(row)}`
}

/** Writes the inputs of a code into a position, and marks those that can't be read. Their errors go to the open batch. */
export function submitInputs(prefix: string, code: Code, fields: readonly Field[], position: TargetRecord): void {
  // Goes on after an error, so that one pass marks each faulty input of the row.
  for (const { column, member, submit } of fields) {
    const id = inputId(prefix, code, column)
    // A null from `submit` means success and passes false, so the mark follows the latest attempt.
    inputHelper.setInvalid(id, submit(position, id, member, headings[column]) !== null)
  }
}
