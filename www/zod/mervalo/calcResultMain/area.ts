/** What the result area shows, and its height. */
import { calculationResultData } from '../../calcResult/model/calculationResultData.ts'
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { state, tellHost } from './state.ts'

/**
 * In pixels, like the height below.
 */
const gapAboveFooter = 5
/** In a lower window the page scrolls too. */
const leastHeight = 320

/**
 * Stretches the panels down to the footer. With a window of 900, a footer of 40 and a panel that
 * starts at 200, the bottom is 855 and the height 655. A window of 500 would give 255, so the
 * least height of 320 applies.
 */
export function onResize(): void {
  if (state.hasCalcResult) {
    const bottom = innerHeight - (document.getElementById('footer')?.offsetHeight ?? 0) - gapAboveFooter
    const panels = [...state.area.querySelectorAll<HTMLElement>('.calcResultTabPanel, #calcResultComplete')]
    // A hidden panel measures 0, so the visible one is taken. Adding the scroll offset makes the
    // result the same at every scroll position.
    const top = (panels.find(({ hidden }) => !hidden)?.getBoundingClientRect().top ?? 0) + scrollY
    // Hidden panels get the height too, so changing the tab needs no new measuring.
    for (const panel of panels) panel.style.height = `${Math.max(leastHeight, bottom - top)}px`
  }
  // Dialogs are told even when no result is shown.
  for (const element of document.querySelectorAll('.calcResultDialogAutoResize'))
    element.dispatchEvent(new CustomEvent('panelResize'))
}

/** What stands above and below the result may wrap into more lines. */
export function followWindow(): void {
  addEventListener('resize', onResize)
  const observer = new ResizeObserver(onResize)
  for (const element of document.querySelectorAll('#header, #footer, .chapterHeader')) observer.observe(element)
}

export function renderCalculationResult(): void {
  state.area.replaceChildren()
  calcResultHelper.renderDefault(state.area, 'calcResult', calculationResultData)
  // Must be set before `onResize`, which otherwise leaves the panels alone.
  state.hasCalcResult = true
  onResize()
  tellHost('RecalcReadyEvent', 'doIt ;-)')
}

/** In place of a result. */
export function showParagraph(warningKey: string, more?: Markup): void {
  setMarkup(
    state.area,
    markup`<div class="calcResultParagraph" role="status"><div class="calcResultWarning">${message(warningKey)}</div>${more}</div>`,
  )
  // The panels are gone now, so `onResize` has nothing to stretch.
  state.hasCalcResult = false
}

export const showRunning = (): void =>
  showParagraph(
    'vehicleRepair.lbl.calculationResult.info.calculationExecution',
    markup`<div class="ZAVThrobber"></div>`,
  )

export function renderNoValidResult(): void {
  // Comes first even when messages replace its text, since it also marks that there is no result.
  showParagraph('vehicleRepair.message.calculation.noFullCalculation')
  if (!calculationResultData.messages?.length) return
  state.area.replaceChildren()
  calcResultHelper.renderMessages(state.area, 'calcResult', calculationResultData)
}
