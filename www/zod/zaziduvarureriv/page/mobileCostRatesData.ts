/** The cost-rate tab in the app: shows the rates that came with the contract in a frame, and hands edited ones to the store. */
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { message, type ServerPageSettings } from '../../global/zavInstance.ts'
import type { RatePageData } from '../../mervalo/costrates/base/page/types.ts'
import type { PhoneRatePage } from '../../mervalo/mobileCostRatesPage.ts'
import { activityRelatedController } from '../controller/activityRelatedController.ts'
import { dropPreview } from '../controller/calculationController/handling.ts'
import {
  findTypedRates,
  keepTypedRates,
  typedRatesIn,
  withTypedRates,
} from '../controller/mobileController/typedRates.ts'
import { offlineStore, tellUser } from '../controller/neighbours.ts'
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'

function settingsOfHost(): Partial<ServerPageSettings> {
  const { messages, decimalSeparator, thousandsSeparator } = zavInstance
  // The documents of the lacquer methods lie on that server.
  const { serviceURL: serverBasePath, locale } = offlineStore()
  return { messages, decimalSeparator, thousandsSeparator, serverBasePath, langID: locale.language }
}

function createFrame(): HTMLIFrameElement {
  const src = `${import.meta.env.BASE_URL}costRatesMobile${layoutData.customForCH ? 'CH' : ''}.html`
  const title = message('vehicleRepair.lbl.activityRelatedData')
  return createElement(markup`<iframe id="costRatesIframe" src="${src}" title="${title}"></iframe>`)
}

/** The tabs raise some of their events without letting them bubble, and go on working after them. */
function keepWhatIsTyped(frame: HTMLIFrameElement, page: PhoneRatePage): void {
  const { contractId } = offlineStore()
  let kept: string | undefined
  function keep(): void {
    if (!frame.isConnected) return
    const typed = typedRatesIn(
      page.fulfillFactors(true),
      JSON.parse(page.savedFactors!) as RatePageData['costRateFactors'],
    )
    const text = page.savedFactors + JSON.stringify(typed)
    if (text !== kept) void keepTypedRates(contractId, typed)
    kept = text
  }
  for (const name of ['input', 'change', 'click'])
    frame.contentDocument?.addEventListener(name, () => setTimeout(keep), { capture: true })
}

let loadings = 0

export const mobileCostRatesData = {
  $iFrame: null as HTMLIFrameElement | null,

  /** Settles when the rates are shown, or their frame is gone; rejects when the page can't be loaded. */
  async loadCostRatesData(container: HTMLElement): Promise<void> {
    const own = (loadings += 1)
    await activityRelatedController.storing
    const record = await offlineStore()
      .getGlobalData<RatePageData | null>('costRatesData')
      .catch(() => null)
    const typed = await findTypedRates(offlineStore().contractId)
    if (own !== loadings) return
    mobileCostRatesData.$iFrame?.remove()
    if (!record) {
      console.log('No cost rates.')
      return setMarkup(container, markup`<p class="zidAdLoadFailed">${message('zozavarudu.message.noCostRates')}</p>`)
    }
    const frame = (mobileCostRatesData.$iFrame = createFrame())
    container.prepend(frame)
    await new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }))
    const show = frame.contentWindow?.showCostRates
    if (!show) throw new Error('The page of the cost rates was not loaded')
    use('zod.controller.calculationController').uncalculatedModifications = true
    const isReadOnly = record.isReadOnly || configurationData.readOnly
    const restored = isReadOnly ? undefined : withTypedRates(record.costRateFactors, typed)
    const costRateFactors = restored ?? record.costRateFactors
    const page = await show(settingsOfHost(), { ...record, costRateFactors, isReadOnly, isUnsaved: Boolean(restored) })
    if (isReadOnly) return
    keepWhatIsTyped(frame, page)
    if (restored) {
      page.savedFactors = JSON.stringify(record.costRateFactors)
      tellUser('zozavarudu.message.costRatesRestored')
    } else if (typed) await keepTypedRates(offlineStore().contractId, null)
  },

  /** Resolves when the server has the rates and the device too. */
  async saveCostRatesData(record: RatePageData): Promise<void> {
    // Also when only the answer gets lost, the total in sight is no longer sure.
    dropPreview()
    await offlineStore().saveCostRates({ ...record })
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.page.mobileCostRatesData': typeof mobileCostRatesData
  }
}
