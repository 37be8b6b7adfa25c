import { clone } from '../../entities/paths.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { SalvageMarketBid } from '../entities/salvageMarketBid.ts'
import type { BidRecord } from '../records.ts'
import { accepted } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'
import type { AskUntilSaved } from '../tab/dialogEntries.ts'
import type { HeldSalvage } from '../tab/salvageRecord.ts'
import type { BidDialogParameters, EnteredBid, SalvageSteps } from '../tab/steps.ts'

interface Needs extends Pick<SalvageSteps, 'askForBid'>, Pick<BidDialogParameters, 'currency' | 'locale'> {
  askUntilSaved: AskUntilSaved
  /** Shows the bids, and reads what a change of them has changed besides. */
  showBids: () => Promise<void>
}

/** The bids that the user enters for buyers who answered outside the exchanges. */
export function createRegionalBids(services: SalvageServices, held: HeldSalvage, needs: Needs) {
  const { caseErrorHandler, messageService, salvageService, state } = services
  const { caseId, salvage, salvageData } = held
  const { askForBid, askUntilSaved, currency, locale, showBids } = needs

  const asking = (record: BidRecord) => async (again?: EnteredBid) =>
    askForBid({ bid: new SalvageMarketBid(salvageService, record), salvage, salvageData, currency, locale, ...again })

  /** The bid is stored by now, so a failure here must not ask for it again. Without the tick no bid is the favourite, whichever was. */
  const storeFavourite = (bidId: string | undefined, favorite: boolean): Promise<unknown> =>
    salvage.storeFavouriteBid(favorite ? (bidId ?? '') : '').catch(caseErrorHandler)

  async function addRegionalBuyerBid(): Promise<void> {
    const known = new Set(salvageData.bids?.map(({ id }) => id))
    let mayHaveArrived = false

    async function findStored({ bidder_name, amount }: BidRecord): Promise<BidRecord | undefined> {
      const all = accepted(await salvageService.getSalvageBids(caseId))
      return all?.find((bid) => !known.has(bid.id) && bid.bidder_name === bidder_name && bid.amount === amount)
    }
    async function store(record: BidRecord): Promise<BidRecord | undefined> {
      try {
        const earlier = mayHaveArrived && (await findStored(record))
        return earlier || accepted(await salvageService.addSalvageBid(caseId, record))
      } catch (failure) {
        mayHaveArrived ||= isAnswerLost(failure)
        const stored = mayHaveArrived && (await findStored(record))
        if (stored) return stored
        throw failure
      }
    }

    await askUntilSaved<EnteredBid>(asking({}), async ({ bid, favorite }) => {
      const stored = await store({ ...bid.data, local_bid: true, provider: 'regional' })
      const bids = salvage.getBids()
      if (stored && !bids?.getBid(stored.id ?? '')) bids?.addBid(new SalvageMarketBid(salvageService, stored))
      await storeFavourite(stored?.id, favorite)
      await showBids()
    })
  }

  const editRegionalBuyerBid = (bid: SalvageMarketBid): Promise<void> =>
    askUntilSaved<EnteredBid>(asking(clone(bid.data)), async ({ bid: copy, favorite }) => {
      const { id: _id, client_id: _client, vehicle_id: _case, ...members } = copy.data
      await bid.patchProperties(members)
      await storeFavourite(bid.getId(), favorite)
    })

  async function deleteRegionalBuyerBid(bidId: string): Promise<void> {
    const answer = await messageService.confirmDelete({
      title: 'case.edit.modal.confirmDeleteBid.Title',
      text: 'case.edit.modal.confirmDeleteBid.Text',
      events: { ok: 'confirm-delete-bid:ok' },
      returnData: { bidId },
    })
    if (answer !== 'USER_OK') return
    await waitFor(state, async () => {
      accepted(await salvageService.deleteSalvageBid(caseId, bidId))
      salvage.getBids()?.deleteItemById(bidId)
      await showBids()
    })
  }

  return { addRegionalBuyerBid, editRegionalBuyerBid, deleteRegionalBuyerBid }
}
