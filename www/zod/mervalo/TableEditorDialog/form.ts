/** The fields of the row editor, and the parameters that they give. */
import { format } from '../../global/format.ts'
import { attribute, markup, type Markup } from '../../global/markup.ts'
import type { RequestData, RequestValue } from '../../global/requests.ts'
import { fieldProblem } from '../../global/validation/rules.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'

export type Row = Record<string, unknown>
type Column = GridColumn<Row>
type Field = HTMLInputElement | HTMLSelectElement

export interface RowForm {
  gridId: string
  dialogId: string
  columns: readonly Column[]
  /** Absent for a new one. */
  row: Row | undefined
}

/**
 * Columns with these names are shown with the page's decimal separator, checked as numbers and
 * parsed before sending. A new number column has to be added here, or its text is sent as typed.
 */
const numberColumns = new Set<unknown>(['price', 'quantity', 'time', 'material', 'lacquerLevel'])

/**
 * Decides which columns get a field, and drawing, checking and reading all rely on it. A hidden
 * column gets none, except parentLnr of the manual positions. A column that does not say whether
 * it is visible counts as visible.
 */
const isField = ({ gridId }: RowForm, { data, editable, visible = true }: Column): boolean =>
  Boolean(data && editable) && (visible || (gridId === 'tblManualPositions' && data === 'parentLnr'))

const fieldColumns = (form: RowForm): Column[] => form.columns.filter((column) => isField(form, column))

const fieldOf = ({ dialogId }: RowForm, { data }: Column) =>
  document.getElementById(`${dialogId}_${data}`) as Field | null

/**
 * `current` is compared as text, so a stored 2 matches an offered "2". When the entries are a
 * function, it draws the options itself and has to mark the current one.
 */
function drawOptions({ editoptions }: Column, current: string): Markup {
  const entries = editoptions?.value ?? []
  if (typeof entries === 'function') return entries(current)
  const option = (value: string | number, text: string) =>
    markup`<option value="${value}"${String(value) === current && markup` selected`}>${text}</option>`
  // A stored value that is no longer offered must not turn into the first entry unseen.
  const isUnknown = current !== '' && !entries.some(([value]) => String(value) === current)
  // With D as the one choice and X stored, the list shows X, selected, followed by Germany.
  return markup`${isUnknown && option(current, current)}${entries.map(([value, text]) => option(value, text))}`
}

function drawField({ dialogId, row }: RowForm, column: Column): Markup {
  const { data, title, edittype, editoptions = {} } = column
  const id = `${dialogId}_${data}`
  // `??` replaces null and undefined alone, so a stored 0 or false is still shown.
  const value = row?.[data!] ?? ''
  const isNumber = numberColumns.has(data)
  // Only a plain decimal is rewritten: with a comma as separator 12.5 becomes 12,5, while 3 stays
  // as it is.
  const text =
    isNumber && /^-?\d+\.\d+$/.test(String(value))
      ? String(value).replace('.', zavInstance.decimalSeparator || '.')
      : String(value)
  const controls = {
    // Both true and 1 tick the box; another value, or none, leaves it empty.
    checkbox: () => markup`<input type="checkbox" id="${id}"${['true', '1'].includes(text) && markup` checked`}>`,
    select: () => markup`<select id="${id}">${drawOptions(column, String(value))}</select>`,
    text: () =>
      markup`<input type="text" id="${id}" value="${text}" autocomplete="off"${attribute('maxlength', editoptions.maxlength)}${isNumber && markup` inputmode="decimal"`}>`,
  }
  return markup`<dt><label for="${id}"${attribute('class', editoptions.required ? 'requiredLabel' : null)}>${title}</label></dt><dd>${controls[edittype ?? 'text']()}</dd>`
}

export const drawFields = (form: RowForm): Markup =>
  markup`<dl class="chapterRows">${fieldColumns(form).map((column) => drawField(form, column))}</dl>`

export function bindFieldEvents(form: RowForm): void {
  for (const column of fieldColumns(form)) {
    for (const { type, fn } of column.editoptions?.dataEvents ?? []) fieldOf(form, column)?.addEventListener(type, fn)
  }
}

/**
 * Gives the message for one field, or null if it can be sent. Spaces alone count as empty, and
 * empty is a problem just for a required column. The label's text fills the message, so it depends
 * on the label drawn with the field.
 */
function problemOf({ data, editoptions }: Column, field: Field): string | null {
  if (field.type === 'checkbox' || field.disabled) return null
  if (!field.value.trim())
    return editoptions?.required
      ? format(message('vehicleRepair.lbl.rowEditor.required'), field.labels?.[0]?.textContent ?? '')
      : null
  return numberColumns.has(data) && field.type === 'text' ? fieldProblem(field) : null
}

/** Marks the fields that can't be sent, and says what is wrong with them. */
export const checkFields = (form: RowForm): string[] =>
  fieldColumns(form).flatMap((column) => {
    const field = fieldOf(form, column)
    const problem = field && problemOf(column, field)
    // Toggling also takes the mark off a field that has been corrected since the last attempt.
    field?.classList.toggle('error', Boolean(problem))
    return problem ? [problem] : []
  })

/**
 * A tick box gives a boolean and a filled number field its parsed value. Other text is sent
 * untrimmed, as typed.
 */
function valueOf({ data }: Column, field: Field): RequestValue {
  if (field.type === 'checkbox') return (field as HTMLInputElement).checked
  const text = field.value.trim()
  return numberColumns.has(data) && text ? zavInstance.parseNumber(text, field) : field.value
}

/** With `fromFields`, the editable columns as the dialog has them; all else as the grid has it. */
export function readRow(form: RowForm, fromFields: boolean): RequestData {
  const parameters: RequestData = {}
  for (const column of form.columns) {
    const { data } = column
    if (!data) continue
    // Columns without a field still go along with the row's value, or as an empty string for a new
    // row. The hidden lnr, for example, is sent with an edit in this way.
    if (!fromFields || !isField(form, column)) {
      parameters[data] = (form.row?.[data] ?? '') as RequestValue
      continue
    }
    const field = fieldOf(form, column)
    // If the field is not in the document, the parameter is left out rather than sent empty.
    if (field) parameters[data] = valueOf(column, field)
    if (field && data === 'country') parameters.zavCountry = parameters[data]
  }
  return parameters
}
