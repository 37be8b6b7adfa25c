import texts from '../lang/texts/failure.ts'
import { floatingHost } from './floating.ts'
import { createElement, markup } from './markup.ts'
import './reportFailure.css'
import { RequestFailure } from './requests.ts'
import { findMessage, message } from './zavInstance.ts'

const key = 'common.message.failed'
const shownFor = 10_000

/** Inside the topmost dialog, since nothing outside it takes a tap; the notice outlives that dialog. */
function place(notice: HTMLElement, signal: AbortSignal): void {
  const host = floatingHost()
  host.append(notice)
  notice.showPopover()
  host.addEventListener('close', () => place(notice, signal), { once: true, signal })
}

let removeNotice = (): void => {}

function showNotice(): void {
  removeNotice()
  // What failed may be the loading of the texts.
  const notice = createElement(markup`
    <div id="failureNotice" popover="manual" role="alert">
      <span>${findMessage(key) ?? texts[key][0]}</span>
      <button type="button" aria-label="${message('common.btn.close')}"></button>
    </div>`)
  const shown = new AbortController()
  const timer = setTimeout(() => removeNotice(), shownFor)
  removeNotice = () => {
    clearTimeout(timer)
    shown.abort()
    notice.remove()
  }
  notice.querySelector('button')!.addEventListener('click', removeNotice)
  place(notice, shown.signal)
}

function tell(error: unknown): void {
  if (globalThis.document && !(error instanceof RequestFailure && error.isShown)) showNotice()
}

/** Ends work that the user started and nobody awaits: `.catch(reportFailure)`. Background work only logs. */
export function reportFailure(error: unknown): void {
  console.error(error)
  tell(error)
}

// An event without an error is a remark of the browser, such as that a size was observed late.
const onError = ({ error }: ErrorEvent): void => void (error && tell(error))
const onRejection = ({ reason }: PromiseRejectionEvent): void => tell(reason)

/** The last resort, for the entry script of a page: tells of what nobody caught. The browser logs it by itself. */
export function reportUncaughtFailures(page: Window = window): void {
  page.addEventListener('error', onError)
  page.addEventListener('unhandledrejection', onRejection)
}
