import { openDocument } from '../../../../global/download.ts'
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import type { RequestData } from '../../../../global/requests.ts'
import { repeatable } from '../../../../global/statusPanel.ts'
import { isWebAddress } from '../../../../global/webAddress.ts'
import type { CostRateData, CostRateSelection, Versioned } from '../records.ts'
import { ratePage, type SetActions } from './types.ts'

const posts = new Map<string, (parameters: RequestData) => Promise<unknown>>()

/** An action of the page's own component. When it rejects, the user has been told, until the same is asked for again. */
export function postToPage<Reply = unknown>(action: string, parameters: RequestData = {}): Promise<Reply> {
  const post =
    posts.get(action) ??
    repeatable((own: RequestData) => postAction({ componentName: zavInstance.pageComponentName, action, ...own }))
  posts.set(action, post)
  return post(parameters) as Promise<Reply>
}

/** The same for an action that answers a set. Any other reply must not take the place of the record. */
export async function askForSet(action: string, parameters: RequestData): Promise<CostRateData & Versioned> {
  const reply = await postToPage<CostRateData | null>(action, parameters)
  if (!reply?.costRateFactors) throw new Error(`"${action}" was answered without cost rates`)
  return reply
}

let selections = 0

async function loadSet(selection: CostRateSelection, request: RequestData, callback?: () => void) {
  const own = (selections += 1)
  const reply = await askForSet('onSelectCostRate', request)
  if (own !== selections) return reply
  const page = ratePage()
  // Together with the record, or the rates of one set would be saved into another.
  page.data.currentCRSelection = selection
  page.data.contextLnr = selection.contexts?.[0]?.lnr ?? Number.NaN
  page.data.ratesVersion = reply.ratesVersion
  await page.refreshChapters(reply)
  callback?.()
  return reply
}

export const setActions: SetActions = {
  onSelectCostRate(lkz, selection, currency, callback) {
    const costRateId = selection.set.lnr
    return costRateId ? loadSet(selection, { costRateId, currency, lkz }, callback) : undefined
  },

  onDafaultChange(zavCountry, setLnr) {
    if (setLnr) postToPage('onDafaultChange', { setLnr, zavCountry }).catch(reportFailure)
  },

  onOpenLacquerInfo({ costRateFactors, additionalData: { vehicleType, manufacturer } = {} }) {
    const lacquerMethod = Number(costRateFactors.CalculationFactor?.selectedLacquerMethod)
    if (!lacquerMethod) return
    const vehicle = { vehicleType, manufacturer: Array.isArray(manufacturer) ? '' : manufacturer }
    postToPage<{ infoLink?: string }>('getUrlByLacquerMethod', { lacquerMethod, ...vehicle })
      .then(({ infoLink }) => infoLink && isWebAddress(infoLink) && openDocument(infoLink, ''))
      .catch(reportFailure)
  },
}
