/** Makes the older page of the chapter that the web page has prepared. */
import './pnlGraphicalPartSelection.css'
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { pageData } from '../../../global/pageFrame.ts'
import type { RequestFailure } from '../../../global/requests.ts'
import { textOf } from '../../../global/templates.ts'
import { originOf } from '../../../global/webAddress.ts'
import { message } from '../../../global/zavInstance.ts'
import { showCalcType } from '../../page/mixin/calculation.ts'
import type { EmbeddedComponent } from '../../page/mixin/types.ts'
import { olderPage as page } from '../../page/zaziduvarureriv.ts'
import { initialDataController } from '../controller/initialDataController.ts'
import { ajaxBridge } from '../model/ajaxBridge.ts'
import { raise } from '../model/panelEvents.ts'
import { chapterButtons, pnlButtonsLeft } from './buttons.ts'
import { panelId, type OlderPageConditions, type OlderPageData } from './records.ts'

/**
 * Looked up anew on each use, because the component is placed after the listeners are set. Until
 * then the result is null and the forwarded events do nothing.
 */
const embedded = () => document.getElementById('ZirOvOduvEmbed') as EmbeddedComponent | null

const wheelStep = 40
const rightButton = 2

/**
 * Handles both wheel events that `listenToWindow` registers. A `wheelDelta` of 120 becomes 120 /
 * 40 = 3, while an event without one passes its `detail` unchanged.
 */
function forwardWheel(event: Event): void {
  const { detail, wheelDelta } = event as UIEvent & { wheelDelta?: number }
  embedded()?.handleWheel?.({ delta: wheelDelta ? wheelDelta / wheelStep : detail })
}

function forwardRightClick(event: Event): void {
  if ((event as MouseEvent).button === rightButton) embedded()?.rightClick?.()
}

const fitToWindow = (): void => page().setSizeDivScrollContent()

/** For a request whose sender says nothing. One that was cut off by leaving the page has the status 0. */
function showUntoldFailure(failure: RequestFailure): void {
  // The check waits for a later task, so code that handles the same failure in the meantime can
  // still set `isShown` and prevent a second message.
  setTimeout(() => {
    if (failure.status !== 0 && !failure.isShown) page().showExceptions(`${failure.statusText}. (${failure.status})`)
  })
}

/**
 * The handlers are module-level functions, so calling this twice would not register any of them
 * twice.
 */
function listenToWindow(): void {
  for (const name of ['DOMMouseScroll', 'mousewheel']) addEventListener(name, forwardWheel)
  for (const name of ['click', 'mouseclick', 'auxclick']) addEventListener(name, forwardRightClick)
  addEventListener('resize', fitToWindow)
  page().ajaxError = showUntoldFailure
}

function drawButtons(data: OlderPageData): void {
  const header = document.querySelector(`#${panelId} .chapterHeader`)
  if (header)
    setMarkup(
      header,
      markup`<h2 class="chapterLeftButtons">${textOf('vehicleRepair.lbl.graphicPartSelection')}</h2>
        <div class="chapterRightButtons">${chapterButtons(data)}</div>`,
    )
  // Both groups of buttons are placed before `btnActualize` is looked up by its id in the
  // document.
  document.getElementById('footer')?.prepend(createElement(pnlButtonsLeft(data)))
  document.getElementById('btnActualize')?.toggleAttribute('hidden', !data.displayRecalculateBtn)
  page().disableCalculationButton()
  // `showCalcType` gets no argument, so the type is stored in the page object before the call.
  page().calcType = data.calcType
  showCalcType()
}

/**
 * Without parameters a notice takes the component's place and the promise resolves without waiting
 * for `start`. Otherwise the component receives the pending `start`, the same request that
 * `startOlderPage` awaits.
 */
async function placeComponent(
  panel: HTMLElement,
  parameters: string | undefined,
  start: Promise<unknown>,
): Promise<void> {
  if (parameters === undefined)
    return setMarkup(
      panel,
      markup`<p class="withoutComponent">${message('zozavarudu.message.olderPageWithoutDrawings')}</p>`,
    )
  // Loaded on demand, so a contract without drawings never fetches the component's module.
  const { startComponent } = await import('../../../standIn/zirOvOduv.ts')
  await startComponent(panel, new URLSearchParams(parameters), start)
}

/** The members of the older page are in the page object by now, and `pnlFlex` is in the page. */
export async function startOlderPage(): Promise<void> {
  const data = pageData<OlderPageConditions>()
  const panel = createElement(markup`<div id="zidAdMainPanel" class="olderPanel"></div>`)
  // The panel must be in the page before `closest` is called, as a detached panel has no form
  // above it.
  document.getElementById('pnlFlex')!.replaceChildren(panel)
  // Enter in a field of the component would send the form around it.
  panel.closest('form')?.addEventListener('submit', (event) => event.preventDefault())
  listenToWindow()
  ajaxBridge.start()
  initialDataController.start()
  const start = ajaxBridge.getAllDataForStart()
  // The request and the component's start run side by side. If either fails, the buttons are not
  // drawn and the parent window gets no `pageLoaded`.
  const [result] = await Promise.all([start, placeComponent(panel, data.componentParameters, start)])
  // Not earlier: most of them call the component.
  drawButtons(data)
  raise('ajaxBridge:onGetAllDataForStartComplete', { result })
  ajaxBridge.readVisualInfoFlag()
  const host = page().lastCallData?.clientLocation ?? location.href
  // The browser delivers the message only if the parent window has this origin. The client's
  // location decides it where known, otherwise the page's own address.
  parent.postMessage({ type: 'pageLoaded', message: page().callerViewId }, originOf(host))
}
