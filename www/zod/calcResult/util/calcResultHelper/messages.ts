/** What the calculation has to say, above its blocks. */
import { cleanMarkup } from '../../../global/cleanMarkup.ts'
import { attribute, createElement, markup } from '../../../global/markup.ts'
import type { ResultData, ResultMessages, ResultTree } from '../../model/records.ts'
import { treeOf } from './blocks.ts'
import { renderer } from './state.ts'
import { renderNoValidPositions, renderResult, renderTotals } from './walk.ts'

/**
 * The warn level is the index: 0 is green, 1 yellow and 2 red.
 */
const lightClasses = ['calcResultEvalGreen', 'calcResultEvalYellow', 'calcResultEvalRed']

/**
 * Hints and targets are keyed by the message text itself, so two messages of the same wording
 * share them.
 */
const messagesOf = ({ messages, messageHints, messageTargets }: ResultMessages = {}) =>
  (messages ?? []).map((text) => ({ text, hint: messageHints?.[text], target: messageTargets?.[text] }))

/**
 * A div is neither focusable nor a link by itself, so role, tabIndex and the Enter key are added
 * by hand. The hook is read when the user follows the link, not when the line is made.
 */
function linkToTarget(line: HTMLElement, target: string): void {
  const follow = (): void => renderer.messageTargetFunction?.(target)
  Object.assign(line, { role: 'link', tabIndex: 0 })
  line.addEventListener('click', follow)
  line.addEventListener('keydown', (event) => event.key === 'Enter' && follow())
}

function lightOf({ evalWarnLevel, evalWarnDesc }: ResultTree = {}): HTMLElement[] {
  // A missing level becomes -1, which has no class. Without a class or a description no light is
  // drawn.
  const className = lightClasses[evalWarnLevel ?? -1]
  return className && evalWarnDesc ? [createElement(markup`<div class="${className}">${evalWarnDesc}</div>`)] : []
}

/**
 * Replaces the area that an earlier call left in the element. The messages of the whole result
 * come before those of its current tree, and the light comes last.
 */
export function renderMessages(element: Element, prefix: string, data: ResultData): void {
  if (renderer.mobileMode) return
  element.querySelector(`#${prefix}Messages`)?.remove()
  // The index runs on over both lists, so the ids stay distinct. They start at 2: the first line
  // is Message2.
  const lines = [...messagesOf(data), ...messagesOf(treeOf(data))].map(({ text, hint, target }, index) => {
    const line = createElement(
      markup`<div id="${prefix}Message${index + 2}" class="calcResultWarning"${attribute('title', hint)}>${cleanMarkup(text)}</div>`,
    )
    if (target && renderer.messageTargetFunction) linkToTarget(line, target)
    return line
  })
  const area = createElement(markup`<div id="${prefix}Messages"></div>`)
  area.append(...lines, ...lightOf(treeOf(data)))
  if (area.hasChildNodes()) element.append(area)
}

export function appendCalculation(element: Element, prefix: string, data: ResultData): void {
  // Counted before anything is added here, so totals that already stand above do not pass for a
  // result.
  const before = element.childElementCount
  renderMessages(element, prefix, data)
  renderResult(element, data)
  // Messages that explain a missing result are not shown in the app.
  if (element.childElementCount === before) renderNoValidPositions(element)
}

export function renderCalculationResultData(element: Element, prefix: string, data: ResultData): void {
  element.replaceChildren()
  // Under the filter "sum" these extra totals are left out.
  if (renderer.hasTotalsFirst && renderer.currentFilter !== 'sum') renderTotals(element, data)
  appendCalculation(element, prefix, data)
}
