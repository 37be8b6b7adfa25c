/** Works out what a vehicle is worth less after its repair, by one of four methods, and saves that with the calculation. */
import { startAccordion } from '../../global/accordion.ts'
import {
  depreciationMethods,
  getklasseDescIndex,
  getSUFaktorDescription,
  isDepreciationMethod,
  parseConstants,
  type ConstantsAnswer,
  type DepreciationConstants,
  type DepreciationMethod,
  type SavedDepreciation,
} from '../../global/depreciationFormula.ts'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { isSet } from '../../global/values.ts'
import { findMessage, message } from '../../global/zavInstance.ts'
import { createCombos, createHtml, keyOf, textOf, type Combos } from './depreciationCalculationWidget/content.ts'
import { evaluateRule } from './depreciationCalculationWidget/exclusionRule.ts'
import {
  classField,
  extentField,
  fields,
  startValues,
  type CalculatorValues,
  type MemberValues,
} from './depreciationCalculationWidget/fields.ts'
import { CalculatorForm, type SharedAmount } from './depreciationCalculationWidget/form.ts'
import { methods, type Operands } from './depreciationCalculationWidget/methodsFormula.ts'
import { formatInput, formatNumber, formatOutput, stringToNumber } from './depreciationCalculationWidget/notation.ts'
import { askConstants, sendDepreciation } from './depreciationCalculationWidget/requests.ts'

/**
 * What it returns is awaited by the save, so a promise that rejects here makes the save reject
 * too, though the dialog has closed by then.
 */
type OnSaved = (answer: SavedDepreciation) => unknown

/**
 * The values stay split by method, as pages see them through the exported widget, while most code
 * here works on the flat form that `heldValues` gives.
 */
interface CalculatorState extends CalculatorValues {
  /** The answer to the last save that had no callback. */
  jsonResult: SavedDepreciation | null
  /** Set by a page that wants to hear of such a save. */
  renderDepreciationChapter: (() => void) | null
}

interface Shown {
  dialog: Dialog
  form: CalculatorForm
  correlation: Record<string, number>
  /** The entries that the shown result comes from, as `entriesOfResult` gives them. */
  computedFrom: string
}

/**
 * The exported widget is this same object, so a page that sets `renderDepreciationChapter` on the
 * widget changes what the save reads here.
 */
const state: CalculatorState = {
  oMFM: {},
  oBVSK: {},
  oHW: {},
  oRS: {},
  jsonResult: null,
  renderDepreciationChapter: null,
}

/**
 * Keyed by method. When two rules name the same method, the later one counts.
 */
const exclusionRules = new Map<string, string>()
/**
 * Undefined while no dialog is open. Each function that needs the dialog checks this first and
 * otherwise does nothing.
 */
let shown: Shown | undefined

/**
 * Member names differ between the methods, as in `vw`, `hw_vw` and `rs_vw`, so flattening the four
 * objects overwrites nothing.
 */
const heldValues = (): MemberValues => ({ ...state.oMFM, ...state.oBVSK, ...state.oHW, ...state.oRS })

/**
 * Takes over just the members that `values` has, so the entries of one method can be held without
 * touching those of the other three.
 */
function hold(values: MemberValues): void {
  for (const method of depreciationMethods) {
    const held: MemberValues = state[`o${method}`]
    // The test is for presence, not for a value: a field that was emptied overwrites what was
    // held, while a member that is absent keeps it.
    for (const { member } of fields[method]) if (member in values) held[member] = values[member]
  }
}

/**
 * Takes the ending of the key: `noResult` becomes
 * `vehicleRepair.lbl.depreciationCalculation.error.noResult`.
 */
const showError = (name: string): void => zavInstance.showExceptions(textOf(`error.${name}`))

/** Tells the user when the method does not suit the case. That blocks nothing. */
function isExcluded(method: DepreciationMethod, values: number[] | undefined): boolean {
  // Zero means that the method suits the case, and so do a missing rule and a formula that gave no
  // values for one. A code of 2 for HW looks for the message `exclusion.HW.2` and falls back to
  // `exclusion.other`. A rule that can't be read is reported too, but the result is not marked as
  // excluded.
  const rule = exclusionRules.get(method)
  const code = rule && values ? evaluateRule(rule, values) : 0
  if (code === 0) return false
  const isUnread = Number.isNaN(code)
  const key = keyOf(isUnread ? 'exclusion.unread' : `exclusion.${method}.${code}`)
  zavInstance.showInfo(findMessage(key) ? key : keyOf('exclusion.other'), true)
  return !isUnread
}

/**
 * Gives the entries as text, so that two readings can be compared by content. Without a result
 * there is no method, and the text is empty.
 */
function entriesOfResult(form: CalculatorForm): string {
  const { selectedAlgorithm: method } = form.result
  return isDepreciationMethod(method) ? JSON.stringify(form.read(method)) : ''
}

function getDepreciationResult(method: DepreciationMethod): void {
  if (!shown) return
  const { form, correlation } = shown
  if (!form.check(method)) return showError('noNumericValues')
  const values = form.read(method)
  // Held before the formula runs, so the entries are kept even when it ends in an error.
  hold(values)
  // Selections are read as the text of their option, and the formulas need numbers. `check` has
  // already turned away blank text, which `Number` would make 0.
  const operands = Object.fromEntries(Object.entries(values).map(([member, value]) => [member, Number(value)]))
  const outcome = methods[method](operands as Operands, correlation)
  if ('error' in outcome) return showError(outcome.error)
  zavInstance.hideValidationPanel()
  form.showResult(outcome.result, method, isExcluded(method, outcome.ruleValues))
  // Must follow `showResult`, because `entriesOfResult` takes the method from what the form shows.
  // After an early return the old text stays, and `isResultCurrent` relies on that.
  shown.computedFrom = entriesOfResult(form)
  if (!Number.isFinite(outcome.result)) showError('noResult')
}

/**
 * A report names the entries beside the result, so one that they no longer give is worked out anew. Tells whether what the
 * user has seen still holds; if not, the user knows why.
 */
function isResultCurrent({ form, computedFrom }: Shown): boolean {
  // Taken before the new calculation, which overwrites the field; `form.result` reads the fields
  // afresh at each use.
  const { result, selectedAlgorithm: method } = form.result
  if (!isDepreciationMethod(method) || entriesOfResult(form) === computedFrom) return true
  getDepreciationResult(method)
  // Still different means that the calculation stopped at a wrong entry or an error, which it has
  // already shown.
  if (entriesOfResult(form) !== shown?.computedFrom) return false
  // Both numbers are read from the result field, so a change too small to alter what is shown
  // there does not hold up the save.
  if (form.result.result === result) return true
  if (!Number.isNaN(form.result.result)) zavInstance.showInfo(keyOf('result.outdated'), true)
  return false
}

/** The dialog stays, with all that was typed, until the server has it. Rejects after telling the user of a failure. */
async function saveDepreciationCalculation(onSaved?: OnSaved | null): Promise<void> {
  if (!shown) return
  const { dialog, form } = shown
  // The entries of all four methods are saved, not just those of the method that gave the result.
  for (const method of depreciationMethods) hold(form.read(method))
  if (Number.isNaN(form.result.result)) return showError('noNumericValues')
  if (!isResultCurrent(shown)) return
  // The server takes one age, under the name `ak`. Any of the three would do, since the age
  // sliders move together.
  const { mfm_m: ak, ...values } = heldValues()
  const answer = await sendDepreciation({ ...values, ak, ...form.result })
  zavInstance.hideValidationPanel()
  dialog.close()
  zavInstance.showInfo('common.lbl.depreciationCalculationButton.savedData')
  if (onSaved) return void (await onSaved(answer))
  // Stored before the page is called, so that the page can read the answer from the widget. With a
  // callback neither step happens.
  state.jsonResult = answer
  state.renderDepreciationChapter?.()
}

function displayLegend(legend: HTMLElement): void {
  // `toggleAttribute` tells whether the attribute is there afterwards, so this is the new state,
  // and `aria-expanded` is its opposite.
  const isHidden = legend.toggleAttribute('hidden')
  legend.parentElement?.querySelector('.depreciationLegendButton')?.setAttribute('aria-expanded', String(!isHidden))
}

function servePanels(content: HTMLElement, firstMethod: unknown): void {
  // Gives -1 when no method was saved. The index fits the accordion because `createHtml` builds
  // its sections in the same order.
  const first = depreciationMethods.findIndex((method) => method === firstMethod)
  startAccordion(content.querySelector('#pnlDepreciationDialog')!, first)
  for (const method of depreciationMethods) {
    // Starts from the method's own panel, since the class names are the same in all four.
    const find = (selector: string) => content.querySelector<HTMLElement>(`#div${method} ${selector}`)!
    find('.depreciationCompute').addEventListener('click', () => getDepreciationResult(method))
    find('.depreciationLegendButton').addEventListener('click', () => displayLegend(find('.legend')))
  }
}

function openDialog(
  combos: Combos,
  currency: string | undefined,
  isSample?: boolean,
  onSaved?: OnSaved | null,
): Dialog {
  // What the status panel says of the entries ends with them.
  const mayClose = (): boolean => {
    // Cancel calls this itself before it closes the dialog.
    zavInstance.hideValidationPanel()
    return true
  }
  return zavInstance.createDlg('depreciationCalculationDialog', createHtml(combos, currency, isSample), () => ({
    title: message('common.lbl.depreciationCalculation.title'),
    width: 970,
    buttons: {
      cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => mayClose() && dialog.close() },
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: () => saveDepreciationCalculation(onSaved) },
    },
    mayClose,
    // From here on, calls from the page find no dialog, and `open` may show a new one. The held
    // values stay in `state`.
    closed: () => (shown = undefined),
  }))!
}

function show(answer: ConstantsAnswer, constants: DepreciationConstants, onSaved?: OnSaved | null): void {
  // An empty or missing text is read as `null`, which means that nothing was saved.
  const saved = JSON.parse(answer.depreciationValues || 'null') as SavedDepreciation | null
  const combos = createCombos(constants)
  const dialog = openDialog(combos, answer.currencyMsg, constants.isSample, onSaved)
  const notes = dialog.content.querySelector('.depreciationMethods')!
  const warnings = [answer.changedSince, answer.isOfCase && textOf('ofCase')].filter((warning) => warning)
  notes.prepend(...warnings.map((warning) => createElement(markup`<p class="calcResultWarning">${warning}</p>`)))
  const form = new CalculatorForm(dialog.content, combos.descriptions)
  // The fields are still empty here, so `computedFrom` gets its real text only at the end, once
  // they are filled.
  shown = { dialog, form, correlation: constants.correlation ?? {}, computedFrom: '' }
  guardTyped(dialog)
  servePanels(dialog.content, saved?.selectedAlgorithm)
  // Goes over what an earlier opening left in `state`; members without a start value keep what
  // they had.
  hold(startValues(saved, answer))
  form.show(heldValues())
  if (isSet(saved?.result)) form.showResult(Number(saved.result), saved.selectedAlgorithm ?? '')
  // Taken from the filled form rather than from the saved values, because later comparisons read
  // the form too. A saved result therefore counts as current until an entry changes.
  shown.computedFrom = entriesOfResult(form)
  for (const { algorithm, exclusionFunc } of constants.exclusions ?? []) exclusionRules.set(algorithm, exclusionFunc)
}

async function open(onSaved?: OnSaved | null): Promise<void> {
  const answer = await askConstants()
  // A second click has asked a second time.
  if (!answer || shown?.dialog.frame.isConnected) return
  // Without usable constants no dialog opens, and the user sees an error instead.
  const constants = parseConstants(answer.jsonFaktors)
  if (constants) show(answer, constants, onSaved)
  else showError('configValuesMissing')
}

/** One for the page. Its values outlive the dialog. */
export const depreciationCalculationWidget = Object.assign(state, {
  /** Resolves when the dialog is open, or the user has been told why not. */
  showDepreciationCalculationDialog: (onSaved?: OnSaved | null): Promise<void> => open(onSaved).catch(reportFailure),
  getDepreciationResult,
  saveDepreciationCalculation,
  // This and the two below do nothing while no dialog is open.
  cloneValues: (method: DepreciationMethod, amount: SharedAmount): void => shown?.form.cloneValues(method, amount),
  updateKlasseDescription: (value: number | string): void => shown?.form.describe(classField, value),
  updateSUFaktorDescription: (value: number | string): void => shown?.form.describe(extentField, value),
  getklasseDescIndex,
  getSUFaktorDescription,
  displayLegend,
  createCombos,
  createHtml,
  formatInput,
  formatOutput,
  formatNumber,
  stringToNumber,
})

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.depreciationCalculationWidget': typeof depreciationCalculationWidget
  }
}
