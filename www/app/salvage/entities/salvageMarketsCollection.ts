/*
 * Gathers the markets of a salvage record and answers for them together. Yes-or-no questions are
 * true as soon as one market says so, and document lists are joined market by market in the order
 * of `items`. Failures go through `getFailed`, on which both `hasErrors` and `getErrors` rest.
 */
import { EntityCollection } from '../../entities/entityCollection.ts'
import type { RequestStatus } from '../marketsFormula.ts'
import type { SalvageMarket } from './salvageMarket.ts'
import type { SalvageMarketDocument } from './salvageMarketDocument.ts'

export interface MarketError {
  state: RequestStatus
  error: string
}

export class SalvageMarketsCollection extends EntityCollection<SalvageMarket> {
  getMarkets(): SalvageMarket[] {
    return this.items
  }

  addMarket(market: SalvageMarket): this {
    return this.appendItem(market)
  }

  deleteMarket(index: number): this {
    return this.deleteItem(index)
  }

  getMarket(id: string): SalvageMarket | undefined {
    return this.getItemById(id)
  }

  /**
   * Looks for the market id, `regional`, not for the short key `rr`. The result is undefined if
   * the collection has no such market.
   */
  getRegionalMarket(): SalvageMarket | undefined {
    return this.getMarket('regional')
  }

  getSelectedMarkets(): SalvageMarket[] {
    return this.items.filter((market) => market.isSelected())
  }

  isAnyMarketSelected(): boolean {
    return this.items.some((market) => market.isSelected())
  }

  canPrepare(): boolean {
    return this.items.some((market) => market.canPrepare())
  }

  hasAnyDocument(): boolean {
    return this.items.some((market) => market.hasAnyDocument())
  }

  getDocuments(): SalvageMarketDocument[] {
    return this.items.flatMap((market) => market.getDocuments())
  }

  getProtocolDocuments(): SalvageMarketDocument[] {
    return this.items.flatMap((market) => market.getProtocolDocuments())
  }

  getBidsDocuments(): SalvageMarketDocument[] {
    return this.items.flatMap((market) => market.getBidsDocuments())
  }

  /**
   * Looks at `ERROR_TRANSFERRING` alone. Failed transfers of bids are found by passing
   * `ERROR_TRANSFERRING_BIDS` to `getFailed` or `getErrors`.
   */
  hasErrors(): boolean {
    return this.getFailed().length > 0
  }

  getErrors(state: RequestStatus = 'ERROR_TRANSFERRING'): MarketError[] {
    // The message is there, because `getFailed` leaves out markets without one.
    return this.getFailed(state).map((market) => ({ state, error: market.getMessage()! }))
  }

  /** Only those that say why. */
  getFailed(state: RequestStatus = 'ERROR_TRANSFERRING'): SalvageMarket[] {
    return this.items.filter((market) => market.hasState(state) && market.hasMessage())
  }
}
