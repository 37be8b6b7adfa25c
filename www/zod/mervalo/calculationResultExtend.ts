/** The web page that shows a calculation by the result renderer. */
import { markMenuBar } from '../global/pageFrame.ts'
import type { PageData } from '../global/pageRecord.ts'
import { reportFailure } from '../global/reportFailure.ts'
import type { RequestData } from '../global/requests.ts'
import { main, showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { zavEurocodeWidget } from '../global/zavEurocodeWidget.ts'
import { provide, withModule } from '../modules.ts'
import { calcResultMain } from './calcResultMain.ts'
import { commandButtons } from './calcResultMain/commands.ts'
import { saveBeforeLeaving } from './calcResultMain/leaving.ts'
import './calcResultMain/page.css'
import type { ResultPageData } from './calcResultMain/records.ts'

type Data = PageData & ResultPageData

/**
 * Members that a page may have or lack; they are called only where they exist.
 */
interface OptionalHooks {
  loadInitialPageDataReady?(data: PageData): void
  renderSwitchChapter?(): void
}

const page = () => zavInstance as typeof zavInstance & OptionalHooks & { main: HTMLElement }

export const calculationResultExtend = {
  main: null as HTMLElement | null,

  // Returns what `callback` gave without awaiting it. If that is a promise,
  // `loadInitialPageDataReady` runs before it has settled.
  renderDust(data: Data, callback: (data: Data) => unknown): unknown {
    document.body.classList.add('fillsWindow', 'calculationResultPage')
    // The page is this one chapter, whose header holds the commands.
    const chapters = data.chapters.map((chapter) => ({ ...chapter, open: true, buttons: commandButtons(data) }))
    // The opened chapters with their buttons go to the template alone; `callback` still receives
    // `data` as it came.
    showInArticle(main({ ...data, chapters }))
    markMenuBar()
    // Both order bridge methods create their widget on this element, so they need `renderDust` to
    // have run.
    page().main = document.getElementById('main')!
    // Before the result, which takes the room that the footer leaves.
    const footer = document.getElementById('footerCenter')
    if (footer && !page().isZelkora) zavEurocodeWidget.init(footer, data.zavEurocodeValue, data.tooltips)
    const started = callback(data)
    page().loadInitialPageDataReady?.(data)
    return started
  },

  renderDustSpecific(data: Data): void {
    // Set before `initialize`, so that code running during it already finds these values on the
    // page.
    Object.assign(page(), { lastPage: data.lastPage, external: data.external })
    // The widgets that change the calculation ask for it by its id.
    provide('vehicleRepair.calcResultMain', calcResultMain)
    calcResultMain.initialize(data)
    // Called as soon as `initialize` returns, without waiting for work it may have left running.
    page().renderSwitchChapter?.()
  },

  submit: saveBeforeLeaving,

  // The reply reaches the caller only through `done`, as the promise is dropped. An `ending` of
  // "save" is sent to "dispatcher--/save" below the server's base path.
  serverCall<Reply>(ending: string, parameters: RequestData, done: (reply: Reply) => void): void {
    void zavInstance.ajaxCall(parameters, { url: `${zavInstance.serverBasePath}dispatcher--/${ending}`, done })
  },

  // A failed `create` is reported here, because the caller gets no promise to catch it from.
  showOrderBridge: (mode: number): void =>
    withModule('vehicleRepair.orderBridge', (widget) => widget.create(page().main, { mode }).catch(reportFailure)),

  openOrderBridge: (id: string): void =>
    withModule('vehicleRepair.orderBridge2', (widget) => widget.create(page().main, { id }).catch(reportFailure)),
}

export const pageClass = ZavClass.extend(calculationResultExtend)
