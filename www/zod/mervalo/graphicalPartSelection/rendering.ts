/*
 * Draws the page and starts its part selection, either with the modules or with the older embedded
 * component. `renderDust` sets up the article, menu, footer and failure display before it hands
 * over to `renderChapters`; `renderDustSpecific` fills the first chapter and picks the start that
 * fits the page data and the browser. Both starts end by registering the question about unsaved
 * work. Members are called through `page()`, so one laid over the page replaces the one here.
 */
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import type { StatusPanel } from '../../global/statusPanel.ts'
import { chapterBody, main, showInArticle } from '../../global/templates.ts'
import { extendPage } from '../../global/zavClass.ts'
import { zavEurocodeWidget } from '../../global/zavEurocodeWidget.ts'
import { load, loaded } from '../../modules.ts'
import { vorAzUve } from '../../zaziduvarureriv/panel/vorAzUve.ts'
import { page, type Rendering } from './types.ts'

const byId = (id: string): HTMLElement | null => document.getElementById(id)

/**
 * Asks only modules that are already loaded; one that is not loaded counts as having nothing
 * unsaved.
 */
const hasUnsavedWork = (): boolean =>
  Boolean(
    loaded('zod.controller.calculationController')?.unsavedModifications ||
    loaded('zod.controller.mainEventController')?.hasModifications() ||
    loaded('zod.util.menuHelper')?.hasInputErrors(),
  )

/**
 * The state is read when the user leaves, not when the listener is added. `preventDefault` is what
 * makes the browser ask.
 */
const askBeforeUnload = (): void =>
  addEventListener('beforeunload', (event) => hasUnsavedWork() && event.preventDefault())

export async function startModules(container: HTMLElement): Promise<void> {
  container.append(createElement(vorAzUve))
  // The inner `await` gets the module, the outer one waits for its initialization. If either
  // fails, the question before unloading is not registered.
  await (await load('zod.main')).initialize({})
  askBeforeUnload()
}

/**
 * In pixels, for the height calculation in `startOlder`.
 */
const older = { leastHeight: 400, bottomMargin: 10 }

/** Draws the place of the embedded component; the members of the older page then take over. */
async function startOlder(container: HTMLElement, cid: string): Promise<void> {
  setMarkup(
    container,
    markup`<div id="app"></div>
      <form id="graphicalPartSelectionForm"><input type="hidden" name="cid" value="${cid}"><div id="pnlFlex"></div></form>
      <div style="width: 0; height: 0; overflow: hidden">
        <input id="inputResultFlexCalculator" class="numkeyboard" tabindex="-1" aria-hidden="true">
        <input id="inputResultFlexKeyboard" class="keypad" tabindex="-1" aria-hidden="true">
        <input id="inputResultFlexKeyPad" class="keypad" tabindex="-1" aria-hidden="true">
      </div>`,
  )
  const [members, { startOlderPage }] = await Promise.all([
    load('zod.page.zaziduvarureriv'),
    import('../../zaziduvarureriv/older/panel/pnlGraphicalPartSelection.ts'),
  ])
  // The members have to be on the page before `startOlderPage` runs, as it may call them.
  extendPage(members)
  await startOlderPage()
  askBeforeUnload()
  // Now that the footer has its buttons. The component fills this area.
  const top = byId('app')!.getBoundingClientRect().top + scrollY
  // With a window of 900, a footer of 60 and a top of 150, 900 - 60 - 150 - 10 leaves 680. A
  // window of 500 would leave 280, so the least height of 400 is used and the page scrolls.
  const room = innerHeight - (byId('footer')?.offsetHeight ?? 0) - top - older.bottomMargin
  byId('pnlFlex')!.style.height = `${Math.max(older.leastHeight, room)}px`
}

/**
 * Drops texts that begin with 'undefined' and passes on everything else, including errors that are
 * not strings: 'undefined: 5' is dropped, 'Field undefined' is shown.
 */
const skippingUndefined =
  (show: StatusPanel['showExceptions']): StatusPanel['showExceptions'] =>
  (error, title) => {
    if (typeof error !== 'string' || !error.startsWith('undefined')) show(error, title)
  }

export const rendering: Rendering = {
  renderDust(data, renderChapters) {
    document.body.classList.add('fillsWindow', 'partSelectionPage')
    showInArticle(main(data))
    document.querySelector('#menuBarTop ul')?.classList.add('sf-menu')
    for (const label of document.querySelectorAll('#ulMainMenu > li:not(:last-child) > a > span'))
      label.classList.add('menuItemLabel')
    page().loadInitialPageDataReady(data)
    // Before the chapter, which takes the room that the footer leaves.
    const footer = byId('footerCenter')
    if (footer && !page().isZelkora) zavEurocodeWidget.init(footer, data.zavEurocodeValue, data.tooltips)
    // `zodShowExceptions` reads the present display and may wrap it, so it has to run before the
    // assignment replaces that display.
    page().showExceptions = page().zodShowExceptions()
    return renderChapters(data)
  },

  async renderDustSpecific({ chapters: [chapter], isHtml5, lastPage, external, cid }) {
    // Only the first chapter is drawn. `lastPage` and `external` are put on the page before either
    // start, so that code running there can already read them.
    if (chapter) {
      Object.assign(page(), { lastPage, external })
      const container = chapterBody(chapter.id)!
      await (isHtml5 && page().browserSupportsHtml5() ? startModules(container) : startOlder(container, cid))
    }
    page().renderSwitchChapter?.()
  },

  loadInitialPageDataReady() {},

  zodShowExceptions() {
    const { data, showExceptions } = page()
    return data?.productVariant === 'revudade' ? skippingUndefined(showExceptions) : showExceptions
  },

  // 'MSIE 10' gives 10 and so false. A browser without that mark, Internet Explorer 11 included,
  // counts as 11 and passes.
  browserSupportsHtml5: () => Number(/MSIE (\d+)/.exec(navigator.userAgent)?.[1] ?? 11) >= 11,
}
