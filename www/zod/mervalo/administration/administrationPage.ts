/** The sets of cost rates that a company keeps: their list, and below it the rates of the chosen one. */
import { setMarkup } from '../../global/markup.ts'
import { markMenuBar } from '../../global/pageFrame.ts'
import type { PageData } from '../../global/pageRecord.ts'
import { activateTab } from '../../global/tabs.ts'
import { chapterList, main, showInArticle } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { load } from '../../modules.ts'
import { addChapterLinks } from '../chapterLinks.ts'
import { COSTRATEPAGE } from '../costrates/base/constants.ts'
import { MvlCostrateClass } from '../costrates/base/mvlCostrateClass.ts'
import { chapterLoading } from '../costrates/base/page/chapterLoading.ts'
import { postToPage } from '../costrates/base/page/setActions.ts'
import { ratePage, type ChapterLoading, type PageHooks } from '../costrates/base/page/types.ts'
import { context } from '../costrates/context.ts'
import { savedInput } from '../unsavedInput.ts'
import { ownRates, unlinkedFields } from './ownRates.ts'
import type { SavedSet } from './records.ts'
import { noteSaved, NotSaved, savingPage, watchForm } from './savingPage.ts'

/**
 * These replace the hooks of the rate page's base class, since pageClass spreads them into its
 * members.
 */
const hooks: PageHooks = {
  shouldEmptyChapter: ({ id }) => id !== 'costRatesContextChapter',
  // A ticked box gives true. One that is unticked or absent gives false when the set has a
  // hierarchyLevel other than 0, and otherwise null.
  getCheckBoxVal: (input) => input?.checked || (ratePage().currentAdditionalData.hierarchyLevel ? false : null),
  getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }),
}

/** What is drawn anew counts as saved. */
const loading: Pick<ChapterLoading, 'refreshChapters' | 'removeFactorChapters'> = {
  // The redraw must have ended before noteSaved, or the state noted would be that of the old
  // fields.
  async refreshChapters(reply) {
    await chapterLoading.refreshChapters(reply)
    noteSaved()
    addChapterLinks()
    // Until now there was one chapter, and nothing to sort.
    ratePage().chapterSort()
  },
  removeFactorChapters() {
    chapterLoading.removeFactorChapters()
    noteSaved()
    addChapterLinks()
  },
}

/**
 * The order of the pair matters, because isMethodMeant takes the first entry of the saved text as
 * the saved factors. The second entry makes a box "inherit" count as a change even when no rate
 * differs.
 */
const formAsText = (): string => JSON.stringify([ratePage().fulfillFactors(true), unlinkedFields()])

/**
 * Does nothing when no tab is marked, as findIndex then gives -1, or when the tabs are no longer
 * in the document.
 */
function showLacquerMethodInForce(): void {
  const tabs = ratePage().costrateTabsUI
  const headers = [...(tabs?.querySelectorAll('[role="tab"]') ?? [])]
  const index = headers.findIndex((header) => header.matches('.selectedLacquerMethod'))
  if (tabs?.isConnected && index >= 0) activateTab(tabs, index)
}

/**
 * Set only while the question is open. It is cleared after an answer and after a failure alike, so
 * the next save asks afresh.
 */
let answer: Promise<boolean> | undefined

/** Who has only looked at the tab of another paint method must not change all contracts to come. */
function isMethodMeant(): Promise<boolean> | true {
  // With nothing saved yet the list is empty, and savedFactors is undefined.
  const [savedFactors] = JSON.parse(savedInput() || '[]') as unknown[]
  const change = ratePage().methodChange(JSON.stringify(savedFactors))
  if (!change) return true
  // The second half of a double tap gets the same answer.
  return (answer ??= import('../methodQuestion.ts')
    .then(({ askForMethod }) => askForMethod(change))
    .finally(() => (answer = undefined)))
}

/**
 * Every way to end without saving throws NotSaved after a check, or passes on the error of the
 * request. submit relies on this, as it leaves the page once the promise resolves.
 */
async function doSave(): Promise<void> {
  const page = ratePage()
  const validator = await load('vehicleRepair.costRates.validator')
  const contextLnr = page.data.currentCRSelection?.contexts?.[0]?.lnr
  if (!contextLnr) {
    page.showInfo('vehicleRepair.message.chooseGarageRule')
    throw new NotSaved()
  }
  // Comes before the question and before fulfillFactors, so both run with the marked method's tab
  // in front.
  showLacquerMethodInForce()
  if (!(await isMethodMeant())) throw new NotSaved()
  page.fulfillFactors()
  if (!validator.validate(page.data, false, false, true)) throw new NotSaved()
  // Both are kept from before the request: the text to note later what was really sent, the record
  // to recognise by identity whether the same set is still shown.
  const [form, record] = [formAsText(), page.data.costRateFactors]
  // ownRates takes out the values that merely repeat the parent's, so that they go on following
  // it.
  const factors = JSON.stringify(ownRates(page.applyHiearchyToBlockedPositions()))
  const { ratesVersion } = page.data
  const reply = await postToPage<SavedSet>('onSaveFactors', { contextLnr, factors, ratesVersion })
  // Another set may have been chosen meanwhile.
  const isShown = record === page.data.costRateFactors
  // Happens before isOutdated is looked at. After the message about a change made meanwhile, a
  // further save therefore sends the version from this reply.
  if (isShown) page.data.ratesVersion = reply.ratesVersion
  if (reply.isOutdated) {
    page.showExceptions(message('vehicleRepair.lbl.costrates.changedMeanwhile'))
    throw new NotSaved()
  }
  page.showSavePostInfo()
  // The rates were saved, but the fields now belong to another set. Noting the old text would make
  // that set look changed.
  if (!isShown) return
  noteSaved(form)
  if (reply.costRateContexts) context.showRows(reply.costRateContexts)
}

/**
 * Later spreads win over earlier ones, and all of them over the members of MvlCostrateClass.
 */
export const pageClass = MvlCostrateClass.extend({
  ...savingPage,
  ...hooks,
  ...loading,
  vMap: {},
  blockTypeRestriction: 2,
  formAsText,
  doSave,

  renderDust(data: PageData, renderChapters: (data: PageData) => unknown): unknown {
    showInArticle(main({ title: data.title }))
    markMenuBar()
    return renderChapters(data)
  },

  // The chapter frames must stand in the page before their content is drawn, and watchForm waits
  // until the fields are there.
  async renderDustSpecific({ chapters }: PageData): Promise<void> {
    setMarkup(document.getElementById('content')!, chapterList(chapters))
    await ratePage().renderChapterWithContent(null, ratePage().data)
    watchForm()
  },
})
