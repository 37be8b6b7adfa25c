/** What the chapters make their rows of. */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import {
  chapterBody,
  chapterCol,
  type ColumnRow,
  type InputEntry,
  type OptionRecord,
} from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { byId } from '../elements.ts'

export type Row = ColumnRow | undefined
type RowLook = Pick<ColumnRow, 'labelClass' | 'ddClasses' | 'rowClassPrefix'>

export interface InputRow extends RowLook {
  msgKey: string
  /** Also its name. */
  id: string
  value?: string | null
  show?: boolean
  classT?: string
  maxlength?: number
  virtualKeyboardLayout?: string
  /** Stands after the field, such as its unit. */
  spanText?: string
  attributes?: InputEntry
}

/** A tablet shows the keys that the field takes. */
const inputModes: Record<string, string> = { 'custom-integer': 'numeric', 'custom-float': 'decimal' }

export function toInput(row: InputRow): Row {
  const { msgKey, id, value, show, classT, maxlength, virtualKeyboardLayout, spanText, attributes, ...look } = row
  if (show === false) return undefined
  const keys = { 'data-keyboard-layout': virtualKeyboardLayout, inputmode: inputModes[virtualKeyboardLayout ?? ''] }
  const span = markup`<span id="${id}Span" class="spanColumn">${spanText}</span>`
  return {
    ...look,
    label: message(msgKey),
    input: [
      { id, name: id, class: classT, value, maxlength, ...keys, ...attributes },
      spanText === undefined ? null : { html: span },
    ],
  }
}

const selectRow =
  (emptyKey: string | null) =>
  (msgKey: string, id: string, options: OptionRecord[] = [], classT?: string, labelClass?: string): ColumnRow => {
    const noVal = emptyKey && { key: '', value: message(emptyKey) }
    // Also without entries it is enabled: they may come later.
    const select = { tmpl: 'select', id, name: id, class: classT, options, noVal, disabled: false }
    return { label: message(msgKey), labelClass, input: [select] }
  }

export const toSelectCbo = selectRow('common.lbl.pleaseSelect')
export const toEnterOrSelectCbo = selectRow('vehiclerepair.lbl.pleaseEnterOrSelect')
export const toFilledSelect = selectRow(null)

export type Answer = readonly [value: string, msgKey: string]

export const noOrYes: Answer[] = [
  ['0', 'vehicleRepair.lbl.no'],
  ['1', 'vehicleRepair.lbl.yes'],
]

/** The id of each radio button is the name with its value. */
export const toRadios = (
  msgKey: string,
  name: string,
  answers: Answer[],
  look?: RowLook,
  classT?: string,
): ColumnRow => ({
  ...look,
  label: message(msgKey),
  input: answers.flatMap(([value, key]) => [
    { type: 'radio', id: name + value, name, value, class: classT },
    { tag: 'label', for: name + value, html: message(key) },
  ]),
})

/** The label of a row asks the question; a tap on it must not give the first answer. */
function nameRadioGroups(column: HTMLElement): void {
  for (const label of column.querySelectorAll<HTMLLabelElement>('dt > label')) {
    if (byId(label.htmlFor)?.type !== 'radio') continue
    label.removeAttribute('for')
    const group = label.parentElement!.nextElementSibling!
    group.classList.add('radioAnswers')
    for (const radio of group.querySelectorAll('[type="radio"]')) radio.setAttribute('aria-describedby', label.id)
  }
}

/** Fills the chapter "pnl" + name with two columns, and what stands below them. */
export function drawColumns(name: string, left: Row[], right: Row[], below?: Markup): void {
  const column = (side: string, rows: Row[]): Markup =>
    markup`<div id="pnl${name}Col${side}">${chapterCol({ rows, skipChapterColClass: true })}</div>`
  const body = chapterBody(`pnl${name}`)!
  setMarkup(
    body,
    markup`<div id="pnlContractOpening${name}" class="twoColumns">${column('Left', left)}${column('Right', right)}</div>${below}`,
  )
  nameRadioGroups(body)
}
