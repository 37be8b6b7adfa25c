/*
 * Reads the bids of one case into the held salvage record and builds the menu of steps for one
 * market's request. What `readBids` reads goes through `held.initBids`, and callers get the
 * collection that the salvage record then holds. The search terms are shared state: a reading
 * without a filter of its own uses them. A refusal surfaces through `accepted`, which each reading
 * calls on the service's answer.
 */
import { computed, ref } from 'vue'
import { waitFor } from '../../shell/waitFor.ts'
import type { SalvageMarket } from '../entities/salvageMarket.ts'
import type { SalvageMarketBidsCollection } from '../entities/salvageMarketBid.ts'
import type { Withdrawing } from '../request/withdrawing.ts'
import { accepted } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'
import type { HeldSalvage } from '../tab/salvageRecord.ts'

/** Reading and searching the bids, and what can be done about the request to one market. */
export function createBids(services: SalvageServices, held: HeldSalvage, steps: Withdrawing) {
  const { caseErrorHandler, i18nService, luvanActionSheet, salvageService, state } = services
  const { caseId, salvage, salvageData } = held
  const searchTerms = ref<{ text: string }[]>([])
  // Joined by spaces, so "Osei" and "4250" become "Osei 4250". No terms join to an empty text,
  // which is turned into undefined and so means no filter.
  const searchFilter = computed(() => searchTerms.value.map(({ text }) => text).join(' ') || undefined)

  /** Without the wait panel, for readings that the user has not asked for. */
  async function readBids(filter = searchFilter.value): Promise<SalvageMarketBidsCollection | undefined> {
    // The second argument is true just when there is no filter. An answer without records leaves
    // the held bids as they were, and these are returned.
    const records = accepted(await salvageService.getSalvageBids(caseId, !filter, filter))
    if (records) held.initBids(records)
    return salvage.getBids()
  }

  // Passing undefined on makes the default of `readBids` apply, so the current search terms count.
  // An empty text does not trigger the default and reads without a filter.
  const getBids = (filter?: string) => waitFor(state, () => readBids(filter))

  /** The bids themselves are announced by a push. */
  async function getBidsForMarket(market: SalvageMarket): Promise<void> {
    // Both values are taken before the next line changes them, since the failure branch puts them
    // back.
    const { state: before, message } = market.data
    market.removeProperty('message').setProperty('state', 'SCHEDULED')
    try {
      accepted(await salvageService.getSalvageBidsByMarket(caseId, market.data.id))
      market.setProperty('state', 'READY')
    } catch (failure) {
      market.setProperties({ state: before, message })
      // The failure ends here, so the promise resolves and the market is as it was before the try.
      caseErrorHandler(failure)
    }
  }

  /** Rejects with a refusal, after the bids have been read all the same. */
  const getBidsManual = (marketId: string): Promise<void> =>
    waitFor(state, async () => {
      // The answer is judged last, so a refusal does not keep the bids from being read. If the
      // call itself rejects, nothing is read.
      const answer = await salvageService.getSalvageBidsByMarket(caseId, marketId)
      await readBids()
      accepted(answer)
    })

  // Built anew at each call from the market's present state. `hasContextMenu` and
  // `openMarketContextMenu` both use it, so a market without an offered step has no menu.
  const menuOf = (market: SalvageMarket) =>
    [
      { key: 'GetBids', isOffered: market.hasState('ERROR_TRANSFERRING_BIDS'), run: () => getBidsForMarket(market) },
      { key: 'Reset', isOffered: market.hasError() && market.hasExternalId(), run: steps.resetRequest },
      { key: 'CancelRequest', isOffered: market.isCancellationPossible(), run: steps.cancelRequest },
    ].flatMap(({ key, isOffered, run }) =>
      isOffered
        ? {
            text: i18nService.translate(`case.edit.salvage.btn.${key}`),
            callback: () => void run(market.data.id).catch(caseErrorHandler),
          }
        : [],
    )

  return {
    searchTerms,
    searchFilter,
    failedBidsTransfers: computed(() => salvageService.lookupFailedBidsTransfers(salvageData).length > 0),
    readBids,
    getBids,
    getBidsForMarket,
    getBidsManual,
    getBidsSuggestions: (search: string) => salvageService.getSalvageBidsSuggestions({ id: caseId, search }),
    hasContextMenu: (market: SalvageMarket): boolean => menuOf(market).length > 0,
    openMarketContextMenu: (market: SalvageMarket): void =>
      luvanActionSheet.setup(menuOf(market), i18nService.translate('common.Close')),
  }
}
