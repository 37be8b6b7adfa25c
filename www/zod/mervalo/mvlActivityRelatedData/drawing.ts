/*
 * Draws the page with the cost rates and fits its menu to the window. renderDust puts up the frame
 * and hands the data to the callback it is given, while renderDustSpecific fills in the chapters
 * and then records the form's text in savedFactors. The warning on leaving and the kept rates both
 * compare with that text, so it must exist before either is started. Opening the repairer database
 * sends the typed rates along with the request.
 */
import { action, defineActions } from '../../global/actions.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { markMenuBar } from '../../global/pageFrame.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { RequestFailure } from '../../global/requests.ts'
import { chapterList, main, showInArticle } from '../../global/templates.ts'
import { zavEurocodeWidget } from '../../global/zavEurocodeWidget.ts'
import { message } from '../../global/zavInstance.ts'
import { load } from '../../modules.ts'
import { addChapterLinks } from '../chapterLinks.ts'
import { shownChapters } from '../costrates/base/page/chapterLoading.ts'
import './page.css'
import { keepRates } from './keptRates.ts'
import { formAsText } from './saving.ts'
import { page, type Drawing } from './types.ts'

defineActions({ 'costRates.openRepDb': () => page().openRepDb().catch(reportFailure) })

const byId = (id: string): HTMLElement | null => document.getElementById(id)

/** The least width of the window for each size of the menu's labels. */
const labelSizes: [width: number, name: string][] = [
  [880, 'spanTextNormally'],
  [790, 'spanText11'],
  [765, 'spanText10'],
  [740, 'spanText9'],
  [700, 'spanText8'],
  [650, 'spanText7'],
  [1, 'spanTextVW'],
]

function offerRepairerDatabase(): void {
  const title = document.querySelector('.pageTitle')!
  const heading = createElement(
    markup`<div class="pageHeading"><button type="button" id="btnRepDb" class="webButton"${action('costRates.openRepDb')}>${message('vehicleRepair.lbl.costrates.repairerDatabase')}</button></div>`,
  )
  // The heading takes the title's place first and takes the title in afterwards. The other way
  // round, the heading would have to be put into itself, which the DOM refuses.
  title.replaceWith(heading)
  heading.prepend(title)
}

function fitMenu(): void {
  markMenuBar()
  page()._resetHeader(innerWidth)
  addEventListener('resize', () => page()._resetHeader(innerWidth))
}

export const drawing: Drawing = {
  renderDust(data, renderChapters) {
    document.body.classList.toggle('bareRates', data.isBare)
    showInArticle(main({ title: data.title }))
    if (!data.isReadOnly) offerRepairerDatabase()
    fitMenu()
    const footer = byId('footerCenter')
    if (footer && data.zavEurocodeValue) zavEurocodeWidget.init(footer, data.zavEurocodeValue, data.tooltips)
    return renderChapters(data)
  },

  async renderDustSpecific(data) {
    setMarkup(byId('content')!, chapterList(shownChapters(data.chapters)))
    byId('chapters')!.classList.add('ArdResponsive')
    await page().renderChapterWithContent(null, data, () => page().getCallbackContentLoaded(data.validateByInit))
    addChapterLinks()
    // Read from the drawn form, so it has to follow the chapters and come before keepRates.
    page().savedFactors = formAsText()
    // Inside the part selection it is that page which asks.
    if (!data.isBare) {
      // Cancelling the event makes the browser ask before it leaves. A save moves savedFactors on,
      // which ends the asking until the next change.
      addEventListener('beforeunload', (event) => formAsText() !== page().savedFactors && event.preventDefault())
      if (!data.isReadOnly) await keepRates()
    }
    page().chapterSort()
  },

  _resetHeader(width) {
    if (width < 0) return
    // The sizes run from wide to narrow, so the first that fits is taken: 800 misses 880 and gets
    // spanText11 from 790. A width of 0 fits none and falls back to the first entry.
    const [, size] = labelSizes.find(([least]) => width >= least) ?? labelSizes[0]!
    for (const { classList } of document.querySelectorAll(':is(#ulMainMenu, #ulRightMenu) > li > a > span'))
      for (const [, name] of labelSizes) classList.toggle(name, name === size)
  },

  async openRepDb() {
    const repDb = await load('vehicleRepair.repDb')
    const { contextLnr, repDbDataJSON } = page().data
    // The answer takes the record's place, so what was typed must go along.
    const factors = page().fulfillFactors()
    // Without an earlier choice this gives null, where parsing undefined would throw.
    const repDbData = JSON.parse(repDbDataJSON || 'null')
    await repDb({ contextLnr, factors, repDbData })
      .open()
      .catch(async (failure: unknown) => {
        // The server can't read a rate such as "abc". The page marks it, which says more than the refusal.
        const isUnread = failure instanceof RequestFailure && failure.status === 400
        // A refusal is swallowed only if the validator finds a fault too. Otherwise it goes on to
        // the action's reportFailure.
        if (!isUnread || page().isValid(await load('vehicleRepair.costRates.validator'), page().data)) throw failure
      })
  },
}
