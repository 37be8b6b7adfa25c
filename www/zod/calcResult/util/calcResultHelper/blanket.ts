/** Flat amounts that the user sets against the calculated ones. */
import { taxedFrom } from '../../../../shared/taxFormula.ts'
import { createElement, markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { BlanketCalculation, BlanketValues, ResultData } from '../../model/records.ts'
import { inputHelper } from '../inputHelper.ts'
import { renderer } from './state.ts'

type InfoRow = readonly [label: string, value: string | number | null | undefined, hint?: string | null]

/** Labels are message strings. */
export function createInfoTable(rows: readonly InfoRow[] | null | undefined): Markup {
  // Null, undefined and an empty list alike give no table at all, instead of an empty frame.
  if (!rows?.length) return noMarkup
  const { escapeQuotes, formatMessageEscaped } = inputHelper
  return markup`<table class="calcResultInfoTable calcResultNarrowTable">${rows.map(
    ([label, value, hint]) =>
      markup`<tr><th>${formatMessageEscaped(label)}</th><td class="calcResultRight">${escapeQuotes(value)}${
        hint && markup`<br><span class="calcResultHint">${escapeQuotes(hint)}</span>`
      }</td></tr>`,
  )}</table>`
}

/**
 * The ending follows the caller's prefix to make the input's id, so two forms with different
 * prefixes can stand on one page.
 */
type Line = readonly [field: keyof BlanketValues, idEnding: string]

/**
 * These are the fields the user fills in; the totals below are worked out from them.
 */
const amounts: Line[] = [
  ['sparePartsCosts', 'BlanketParts'],
  ['labourCosts', 'BlanketLabour'],
  ['lacquerCosts', 'BlanketLacquer'],
]
const totals: Line[] = [
  ['totalNet', 'BlanketTotalNet'],
  ['totalGross', 'BlanketTotalGross'],
]
/**
 * The tuples are shared and not copied, which rowOf relies on when it looks a line up in totals.
 */
const lines = [...amounts, ...totals]

const labelOf = (field: string): string => `vehicleRepair.lbl.blanketCalculation.${field}`
const inputOf = (id: string) => document.getElementById(id) as HTMLInputElement

/**
 * Runs on input: marks each wrong field and rewrites both totals from the three amounts.
 */
export function recalculateBlanketCalculation(prefix: string, vat: number): void {
  const values = amounts.map(([, ending]) => {
    const typed = inputHelper.getCurrencyInput(prefix + ending)
    // A negative amount becomes NaN, so it takes the same path as a text that is no number. Null,
    // an empty field, stays valid.
    const value = typed !== null && typed < 0 ? Number.NaN : typed
    inputOf(prefix + ending).classList.toggle(`${inputHelper.cssPrefix}InputInvalid`, Number.isNaN(value))
    return value
  })
  // Drops empty fields but keeps NaN, so one wrong field spoils the sum on purpose. With 100,
  // empty and 50 the net is 150; with 100, "x" and 50 it is NaN and both totals go blank.
  const entered = values.filter((value) => value !== null)
  const net = entered.reduce((sum, value) => sum + value, 0)
  // The sum over no entries is 0, so the length check is what keeps an untouched form from showing
  // a total of zero.
  const hasTotal = entered.length > 0 && !Number.isNaN(net)
  inputOf(`${prefix}BlanketTotalNet`).value = hasTotal ? inputHelper.formatCurrency(net) : ''
  inputOf(`${prefix}BlanketTotalGross`).value = hasTotal
    ? inputHelper.formatCurrency(taxedFrom('net', net, vat).gross)
    : ''
}

/** What the fields hold now; null also for a text that is no amount. */
export function typedBlanketValues(prefix: string): BlanketValues {
  // Reads the totals too, and reports nothing. A negative amount is returned as typed, unlike in
  // recalculateBlanketCalculation.
  const values = lines.map(([field, ending]) => [field, inputHelper.getCurrencyInput(prefix + ending)] as const)
  return Object.fromEntries(values.map(([field, value]) => [field, Number.isNaN(value) ? null : value]))
}

/** The values to be saved, and what is wrong with the others. */
export function submitBlanketValues(prefix: string): [values: BlanketValues, errors: string[]] {
  const values: BlanketValues = {}
  // Must come before the first field is submitted: the errors of all five are collected until
  // endBatchValidation hands them over together.
  inputHelper.startBatchValidation()
  // Each call is given values to write its field into. No field is mandatory, and amounts start at
  // 0.
  for (const [field, ending] of lines)
    inputHelper.submitCurrencyInput(values, prefix + ending, field, labelOf(field), { mandatory: false, min: 0 })
  return [values, inputHelper.endBatchValidation() ?? []]
}

function rowOf(line: Line, prefix: string, blanket: BlanketCalculation): Markup {
  const [field, ending] = line
  // Compares by identity, so the line must be one of the tuples above and not an equal copy.
  const isTotal = totals.includes(line)
  const classes = `calcResultTblInputRight${isTotal ? ' calcResultInputForDisplay' : ''}`
  // Totals are locked even where the user may edit, because recalculateBlanketCalculation
  // overwrites them.
  const isFixed = isTotal || renderer.isReadOnly
  // The calculated amount stands under the same name with "Calc" added: labourCosts beside
  // labourCostsCalc. An empty text from the formatter shows as "-".
  const calculated = inputHelper.formatCurrency(blanket[`${field}Calc`])
  return markup`<tr>
    <th><label for="${prefix}${ending}">${message(labelOf(field))}</label></th>
    <td class="calcResultRight">${inputHelper.createCurrencyInput(prefix + ending, null, { value: blanket[field], disabled: isFixed, cssClass: classes })}</td>
    <td class="calcResultRight"><span class="calcResultHint">${calculated ? markup`${calculated} ${inputHelper.currency}` : '-'}</span></td>
  </tr>`
}

export function renderBlanketCalculation(element: Element, prefix: string, data: ResultData): void {
  const blanket = data.blanketCalculation
  // Without blanket data nothing is drawn and element stays as it was.
  if (!blanket) return
  const view = createElement(markup`<div class="calcResultBlanket">
    <table class="calcResultInfoTable calcResultNarrowTable">
      <thead><tr>
        <td></td>
        <th>${message('vehicleRepair.lbl.calculationResultPageSummaryBlockLacquerMaterialSumFlat')}</th>
        <th>${message('vehicleRepair.lbl.calculationResultPage')}</th>
      </tr></thead>
      <tbody>${lines.map((line) => rowOf(line, prefix, blanket))}</tbody>
    </table>
    ${renderer.saveBlanketCalculation && markup`<button type="button" id="${prefix}SaveBlanketCalculation" class="calcResultBtn">${message('common.tt.chapterActionSave')}</button>`}
  </div>`)
  for (const row of view.querySelectorAll(`[id^="${prefix}Blanket"][id$="Row"]`))
    for (const type of ['input', 'change', 'click', 'paste'])
      row.addEventListener(type, () => recalculateBlanketCalculation(prefix, blanket.vat))
  // The button exists only if the save hook was set before drawing, but the hook is looked up
  // again at the click. It receives values and errors together, so the host has to look at the
  // errors before it saves.
  view
    .querySelector(':scope > button')
    ?.addEventListener('click', () => renderer.saveBlanketCalculation?.(...submitBlanketValues(prefix)))
  element.append(view)
}
