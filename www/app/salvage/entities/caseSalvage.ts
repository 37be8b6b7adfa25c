/*
 * Holds the salvage record of a case and answers questions about its favourite bid and its failed
 * markets. Changes go through the inherited patching, which uses `send` to reach the service.
 * Markets and bids are attachments, so until they are attached the lookups give undefined and the
 * lists of failures are empty.
 */
import type { PatchOperation } from '../../shell/types.ts'
import type { SalvageRecord } from '../records.ts'
import type { SalvageService } from '../salvageService.ts'
import { PatchedEntity } from './patchedEntity.ts'
import type { SalvageMarket } from './salvageMarket.ts'
import type { SalvageMarketBidsCollection } from './salvageMarketBid.ts'
import type { MarketError, SalvageMarketsCollection } from './salvageMarketsCollection.ts'

/** The salvage record of a case. Its page attaches "markets" and "bids". */
export class CaseSalvage extends PatchedEntity<SalvageRecord> {
  /**
   * False when the constructor got no case id or an empty one; `send` then addresses the record by
   * its own id.
   */
  readonly caseId: string | false

  constructor(service: SalvageService, caseId: string | undefined, record: SalvageRecord) {
    super(service, record)
    this.caseId = caseId || false
  }

  send(operations: PatchOperation[]) {
    return this.service.patch(this.caseId || this.data.id, operations)
  }

  getMarkets(): SalvageMarketsCollection | undefined {
    return this.getAttachment('markets')
  }

  getBids(): SalvageMarketBidsCollection | undefined {
    return this.getAttachment('bids')
  }

  hasFavouriteBid(): boolean {
    return Boolean(this.data.bids_selected)
  }

  isBidFavourite(bidId: string | undefined): boolean {
    // Without the first check, a record with no favourite would match a bid that has no id, since
    // undefined equals undefined.
    return this.hasFavouriteBid() && this.data.bids_selected === bidId
  }

  /** The empty text leaves the case without one. */
  storeFavouriteBid(bidId: string): Promise<this> {
    return this.patchProperty('bids_selected', bidId)
  }

  toggleFavouriteBid(bidId: string): Promise<this> {
    // Toggling the favourite "3" stores the empty text; toggling "2" while "3" is chosen replaces
    // it in one step.
    return this.storeFavouriteBid(this.isBidFavourite(bidId) ? '' : bidId)
  }

  hasFailedBids(): boolean {
    return this.getBidsErrors().length > 0
  }

  getBidsErrors(): MarketError[] {
    return this.getMarkets()?.getErrors('ERROR_TRANSFERRING_BIDS') ?? []
  }

  /** Those that have no bids because the request never reached them. */
  getMarketsWithFailedBids(): SalvageMarket[] {
    return this.getMarkets()?.getFailed() ?? []
  }
}
