/** The newer result page at work: its state, the hooks of the renderer, and its commands. */
import { calcResultHelper } from '../calcResult/util/calcResultHelper.ts'
import { inputHelper } from '../calcResult/util/inputHelper.ts'
import type { PageData } from '../global/pageRecord.ts'
import { chapterBody } from '../global/templates.ts'
import * as area from './calcResultMain/area.ts'
import { keepTypedBlanket, saveBlanketCalculation } from './calcResultMain/blanket.ts'
import { addButtonMethods } from './calcResultMain/commands.ts'
import * as dialogs from './calcResultMain/dialogs.ts'
import * as links from './calcResultMain/links.ts'
import { recalculate, renderContents, renderExecuteCalculation } from './calcResultMain/recalculation.ts'
import type { ResultPageData } from './calcResultMain/records.ts'
import { ajaxErrorHandler } from './calcResultMain/requests.ts'
import {
  clearSelections,
  hasSelections,
  posSelRenderer,
  updateRecalculationButton,
} from './calcResultMain/selections.ts'
import { hasUnstoredOverwrite, state, takeReply } from './calcResultMain/state.ts'

/**
 * The renderer draws links and boxes through these hooks, so they must be in place before
 * `renderContents`. A read-only page is simply not given them.
 */
function addHelperMethods(): void {
  Object.assign(calcResultHelper, { isReadOnly: state.data.isReadOnly, hasTotalsFirst: true })
  if (!state.data.isReadOnly) Object.assign(calcResultHelper, { ...links, posSelRenderer, saveBlanketCalculation })
}

/**
 * Ticks, part changes that no answer has confirmed and typed blanket amounts exist in this page
 * alone. Cancelling the event makes the browser ask; with none of them the page closes silently.
 */
function askBeforeLeaving(event: BeforeUnloadEvent): void {
  if (hasSelections() || hasUnstoredOverwrite() || state.typedBlanket) event.preventDefault()
}

/**
 * The order matters: area and data come first because the later steps read them, the reply is
 * taken before anything is drawn, and the hooks are set before `renderContents` uses them.
 */
function initialize(data: PageData & ResultPageData): void {
  state.area = chapterBody('calculationResultChapter')!
  // A shallow copy, so that later assignments such as `printData = null` don't change the caller's
  // record. Nested objects are still shared with it.
  state.data = { ...data }
  clearSelections()
  const { currency, currencyDecimals, thousandsSeparator, decimalSeparator } = data
  Object.assign(inputHelper, { currency, currencyDecimals, thousandsSeparator, decimalSeparator })
  takeReply(data)
  addHelperMethods()
  addButtonMethods()
  updateRecalculationButton()
  renderContents()
  area.followWindow()
  state.area.addEventListener('input', keepTypedBlanket)
  addEventListener('beforeunload', askBeforeLeaving)
}

export const calcResultMain = {
  ...area,
  ...dialogs,
  ...links,
  initialize,
  addHelperMethods,
  addButtonMethods,
  posSelRenderer,
  saveBlanketCalculation,
  renderContents,
  renderExecuteCalculation,
  recalculate,
  updateRecalculationButton,
  ajaxErrorHandler,
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.calcResultMain': typeof calcResultMain
  }
}
