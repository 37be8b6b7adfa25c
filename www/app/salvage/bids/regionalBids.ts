import { clone } from '../../entities/paths.ts'
import { keptDraft } from '../../fields/keptDraft.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { SalvageMarketBid } from '../entities/salvageMarketBid.ts'
import type { BidRecord } from '../records.ts'
import { accepted } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'
import type { AskUntilSaved } from '../tab/dialogEntries.ts'
import type { HeldSalvage } from '../tab/salvageRecord.ts'
import type { BidDialogParameters, BidDraft, EnteredBid, SalvageSteps } from '../tab/steps.ts'

interface Needs extends Pick<SalvageSteps, 'askForBid'>, Pick<BidDialogParameters, 'currency' | 'locale'> {
  askUntilSaved: AskUntilSaved
  /** Shows the bids, and reads what a change of them has changed besides. */
  showBids: () => Promise<void>
}

const holdsAll = (bid: BidRecord, members: BidRecord): boolean =>
  (Object.keys(members) as (keyof BidRecord)[]).every((name) => (bid[name] ?? '') === (members[name] ?? ''))

/** The bids that the user enters for buyers who answered outside the exchanges. */
export function createRegionalBids(services: SalvageServices, held: HeldSalvage, needs: Needs) {
  const { caseErrorHandler, messageService, salvageService, state } = services
  const { caseId, salvage, salvageData } = held
  const { askForBid, askUntilSaved, currency, locale, showBids } = needs

  const keptFor = (bidId = 'new') => keptDraft<BidDraft>(services, `bid/${bidId}`, 'salvage.bid.kept')

  // The page may have ended between a save and its answer. Offered again, the bid would be entered twice.
  for (const bid of salvageData.bids ?? [])
    for (const kept of [keptFor(), keptFor(bid.id)]) {
      const draft = kept.read()
      if (draft && holdsAll(bid, draft.members)) kept.drop()
    }

  /** Asks for a bid until `store` has taken it and given its id. */
  function enter(record: BidRecord, store: (entered: BidRecord) => Promise<string | undefined>): Promise<void> {
    const kept = keptFor(record.id)
    const bid = new SalvageMarketBid(salvageService, record)
    return askUntilSaved<EnteredBid>(
      async (again) => askForBid({ bid, salvage, salvageData, currency, locale, kept, ...again }),
      async ({ bid: entered, favorite }) => {
        const bidId = await store(entered.data)
        kept.drop()
        // The bid is stored by now, so a failure here must not ask for it again. Without the tick another favourite stays the one.
        if (favorite || salvage.isBidFavourite(bidId))
          await salvage.storeFavouriteBid(favorite ? (bidId ?? '') : '').catch(caseErrorHandler)
        await showBids()
      },
    )
  }

  function addRegionalBuyerBid(): Promise<void> {
    const shown = salvage.getBids()?.getBids() ?? []
    const known = new Set([...(salvageData.bids ?? []), ...shown.map(({ data }) => data)].map(({ id }) => id))
    /** Tries without an answer. The user may have corrected the bid since. */
    const inDoubt: BidRecord[] = []

    async function findStored(): Promise<SalvageMarketBid | undefined> {
      if (inDoubt.length === 0) return undefined
      const all = accepted(await salvageService.getSalvageBids(caseId))
      const found = all?.find((bid) => !known.has(bid.id) && inDoubt.some((tried) => holdsAll(bid, tried)))
      return found && new SalvageMarketBid(salvageService, found)
    }
    async function store(record: BidRecord): Promise<SalvageMarketBid> {
      const earlier = await findStored()
      if (earlier) return earlier.patchProperties({ ...record })
      try {
        return new SalvageMarketBid(salvageService, accepted(await salvageService.addSalvageBid(caseId, record)))
      } catch (failure) {
        if (isAnswerLost(failure)) inDoubt.push({ bidder_name: record.bidder_name, amount: record.amount })
        const stored = await findStored()
        if (stored) return stored
        throw failure
      }
    }

    return enter({}, async (entered) => {
      const stored = await store({ ...entered, local_bid: true, provider: 'regional' })
      const [bids, bidId] = [salvage.getBids(), stored.getId()]
      if (bidId && !bids?.getBid(bidId)) bids?.addBid(stored)
      return bidId
    })
  }

  const editRegionalBuyerBid = (bid: SalvageMarketBid): Promise<void> =>
    enter(clone(bid.data), async ({ id: _id, client_id: _client, vehicle_id: _case, ...members }) =>
      (await bid.patchProperties(members)).getId(),
    )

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
      keptFor(bidId).drop()
      salvage.getBids()?.deleteItemById(bidId)
      await showBids()
    })
  }

  return { addRegionalBuyerBid, editRegionalBuyerBid, deleteRegionalBuyerBid }
}
