/** What the two panels of the result's side bar have in common: which face they show, and when they draw it. */
import './sidePanel.css'
import type { ResultTree } from '../../../calcResult/model/records.ts'
import { currentTypeOf, treeOf } from '../../../calcResult/util/calcResultHelper/blocks.ts'
import { cleanMarkup } from '../../../global/cleanMarkup.ts'
import { markup, setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { busyPanel } from './notices.ts'

export type Content = '' | 'message' | 'italy' | 'default' | 'throbber'

export interface SidePanel {
  element: HTMLElement
  currentContent: Content
}

const calculation = () => use('zod.controller.calculationController')

export const isItalianType = (): boolean => currentTypeOf(calculationResultData)?.startsWith('italy') ?? false

export const shownTree = (): ResultTree | undefined =>
  calculationResultData.hasCalcResult ? treeOf(calculationResultData) : undefined

/** The amounts belong to other positions than those that the user sees, as after a failed calculation. */
export const isOutOfDate = (): boolean =>
  calculation().uncalculatedModifications || calculationResultData.calcResultObsolete

/** What each panel was last drawn from. */
const sources = new WeakMap<HTMLElement, unknown[]>()
const scrollPositions = new WeakMap<HTMLElement, number>()

/** Every layout pass on the result tab asks for an update, which must not wipe what was typed. A yes counts as drawn. */
export function takeUpdate({ element, currentContent }: SidePanel): boolean {
  const { messages, invalidProcesses, stickyError } = calculationResultData
  const now = [
    currentTypeOf(calculationResultData),
    shownTree(),
    isOutOfDate(),
    messages,
    invalidProcesses,
    stickyError,
  ]
  const before = sources.get(element)
  const isDue =
    currentContent === 'throbber'
      ? !calculation().activeBackendCall
      : !before || currentContent === '' || now.some((source, index) => source !== before[index])
  if (isDue) sources.set(element, now)
  return isDue
}

export function showBusy(panel: SidePanel, ids: Parameters<typeof busyPanel>[0]): void {
  if (['default', 'italy'].includes(panel.currentContent)) scrollPositions.set(panel.element, panel.element.scrollTop)
  panel.currentContent = 'throbber'
  setMarkup(panel.element, busyPanel(ids))
}

/** Draws the panel anew at the place that the user had scrolled to, also across a calculation. */
export function redraw(element: HTMLElement, draw: () => void): void {
  const scrollTop = scrollPositions.get(element) ?? element.scrollTop
  scrollPositions.delete(element)
  element.replaceChildren()
  draw()
  if (scrollTop > 0) element.scrollTop = scrollTop
}

/** Says why there are no amounts. */
export function showMessage(element: HTMLElement): void {
  const { messages } = calculationResultData
  const lines = messages?.length
    ? messages.map((text) => markup`<p>${cleanMarkup(text)}</p>`)
    : message('vehicleRepair.message.calculation.summaryEmpty')
  const offer = markup`<p>${message('vehicleRepair.message.calculation.noFullCalculation')}</p>
    <button type="button" class="zidAdActionSaveBtn">${message('vehicleRepair.lbl.execCalculation')}</button>`
  setMarkup(element, markup`<div class="zidAdCalcError">${isOutOfDate() ? offer : lines}</div>`)
  element.querySelector('button')?.addEventListener('click', () => {
    if (browserData.mobileMode) use('zod.controller.mainEventController').showCalcResultMobile(true)
    else void calculation().recalculate(true)
  })
}
