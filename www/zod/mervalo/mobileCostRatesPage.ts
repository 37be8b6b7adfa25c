/** The cost rates inside the app: the chapters alone, in a frame that reaches no server. The part selection stores them. */
import { setMarkup } from '../global/markup.ts'
import type { ChapterRecord } from '../global/pageRecord.ts'
import { chapterList } from '../global/templates.ts'
import { framePageClass } from '../global/zavClass.ts'
import { load } from '../modules.ts'
import { MvlCostrateClass } from './costrates/base/mvlCostrateClass.ts'
import { shownChapters } from './costrates/base/page/chapterLoading.ts'
import { contractHooks } from './costrates/base/page/contractHooks.ts'
import { ratePage, type CostRatePage, type RatePageData } from './costrates/base/page/types.ts'

type Draw = (data: RatePageData, container: HTMLElement) => void

interface PhoneMembers {
  /** The form as it was when it was loaded or saved last. */
  savedFactors?: string
  renderDust(data: RatePageData, renderSpecific: Draw, container: HTMLElement): void
  renderDustSpecific: Draw
  getCallbackContentLoaded(): void
  _changesForMobile(): void
  _addClasses(): void
  toggleChapter(button: Element): void
  /** Gives the page's data with what the form holds. Rejects without a reason while a rate is wrong; the user sees which. */
  doSaveCostRates(): Promise<RatePageData>
}

export type PhoneRatePage = Omit<CostRatePage, keyof PhoneMembers> & PhoneMembers

const page = (): PhoneRatePage => zavInstance as unknown as PhoneRatePage

/** Open, the chapters are fifteen screens of a phone; rates that came back unsaved must be in sight. */
const startsOpen = ({ isUnsaved }: RatePageData, { open = true }: ChapterRecord): boolean =>
  Boolean(isUnsaved) || (open && !matchMedia('(width < 640px)').matches)

const members: PhoneMembers = {
  renderDust: (data, renderSpecific, container) => renderSpecific(data, container),

  renderDustSpecific(data, container) {
    data.chapters &&= data.chapters.filter(({ id }) => id !== 'VevavCalculationFactorChapter')
    const chapters = shownChapters(data.chapters).map((one) => ({ ...one, open: startsOpen(data, one) }))
    setMarkup(container, chapterList(chapters))
  },

  getCallbackContentLoaded() {
    page()._changesForMobile()
    page().savedFactors = JSON.stringify(page().fulfillFactors(true))
  },

  /** The tabs themselves leave out what needs the server: the choice of a set, and that of the time system. */
  _changesForMobile() {
    page()._addClasses()
    // A lacquer method draws its fields when it is first opened.
    const lacquer = document.getElementById('LacquerCostFactorChapter')
    if (lacquer) new MutationObserver(() => page()._addClasses()).observe(lacquer, { childList: true, subtree: true })
  },

  _addClasses() {
    for (const element of document.querySelectorAll('[type="checkbox"], [type="checkbox"] + label'))
      element.classList.add('zidAdExtSelCheckbox')
  },

  toggleChapter(button) {
    const header = button.closest('.chapterHeader')!
    const isClosed = header.classList.toggle('chapterHidden')
    button.ariaExpanded = String(!isClosed)
    header.nextElementSibling?.toggleAttribute('hidden', isClosed)
  },

  async doSaveCostRates() {
    const validator = await load('vehicleRepair.costRates.validator')
    const { data, fulfillFactors, hideValidationPanel } = ratePage()
    fulfillFactors()
    hideValidationPanel()
    return validator.validate(data, false, false, true) ? data : Promise.reject()
  },
}

const { ajaxCall } = framePageClass((text) => zavInstance.showExceptions(text)).members

export const mobileCostRatesPage = {
  CostRatePageClass: MvlCostrateClass.extend({ ...contractHooks, ...members, ajaxCall, isAppFrame: true }),
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.mobileCostRatesPage': typeof mobileCostRatesPage
  }
}
