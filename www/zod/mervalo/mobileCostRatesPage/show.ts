import { listenForActions } from '../../global/actions.ts'
// Brings the action of the chapters' headers.
import '../../global/pageFrame.ts'
import { startPage } from '../../global/zavClass.ts'
import type { ServerPageSettings } from '../../global/zavInstance.ts'
import type { RatePageData } from '../costrates/base/page/types.ts'
import { mobileCostRatesPage, type PhoneRatePage } from '../mobileCostRatesPage.ts'

/** iOS keeps its keyboard open for as long as a field has the cursor. */
function closeKeyboard({ target }: Event): void {
  const field = document.activeElement
  if (field instanceof HTMLInputElement && !(target as Element).closest('input, label, button, select')) field.blur()
}

/** The frame has a page object of its own: members that it lent to the part selection would die with it. */
export async function showCostRates(
  settings: Partial<ServerPageSettings>,
  record: RatePageData,
): Promise<PhoneRatePage> {
  const data = { ...structuredClone(record), mobileMode: true }
  const page = startPage(mobileCostRatesPage.CostRatePageClass, { ...settings, data }) as unknown as PhoneRatePage
  const container = document.getElementById('costRates_container')!
  container.addEventListener('click', closeKeyboard)
  listenForActions()
  page.renderDust(data, page.renderDustSpecific, container)
  await page.renderChapterWithContent(null, data, page.getCallbackContentLoaded)
  return page
}
