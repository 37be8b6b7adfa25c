import { reactive, ref } from 'vue'
import { CaseSalvage } from '../entities/caseSalvage.ts'
import { SalvageMarket } from '../entities/salvageMarket.ts'
import { SalvageMarketBid, SalvageMarketBidsCollection } from '../entities/salvageMarketBid.ts'
import { SalvageMarketsCollection } from '../entities/salvageMarketsCollection.ts'
import type { BidRecord, MarketRecord, SalvageRecord } from '../records.ts'
import type { SalvageServices } from '../services.ts'

export const SALVAGE_VALID_UNTIL_OPTIONS = {
  TIME_SPAN: { code: 'TIME_SPAN' },
  CONCRETE_DATE: { code: 'CONCRETE_DATE' },
} as const

export type HeldSalvage = ReturnType<typeof holdSalvage>

/**
 * The salvage record as the page holds it. `salvage` and `salvageData` are one record, and they stay the same objects through every
 * reading, as do the markets and bids: fields, open panels and edits under way hold on to them.
 */
export function holdSalvage({ salvageService }: SalvageServices, caseId: string, first: SalvageRecord) {
  const salvage = reactive(new CaseSalvage(salvageService, caseId, first)) as CaseSalvage
  const salvageData = salvage.data
  const salvageValidUntilOptionType = ref<string>(SALVAGE_VALID_UNTIL_OPTIONS.TIME_SPAN.code)
  /** Members that hold an entry which the server has not taken yet. A reading must not wipe it from its field. */
  const unsaved = new Set<string>()

  function initMarkets(records: MarketRecord[]): void {
    const [before, markets] = [salvage.getMarkets(), new SalvageMarketsCollection()]
    for (const record of records)
      markets.addMarket(
        before?.getMarket(record.id)?.refresh(record) ?? new SalvageMarket(salvageService, record, caseId),
      )
    salvage.setAttachment('markets', markets)
  }

  function initBids(records: BidRecord[]): void {
    const [before, bids] = [salvage.getBids(), new SalvageMarketBidsCollection()]
    for (const record of records)
      bids.addBid(before?.getBid(record.id ?? '')?.refresh(record) ?? new SalvageMarketBid(salvageService, record))
    salvage.setAttachment('bids', bids)
  }

  /** While the user searches, the list of bids is that of the search. */
  function take(fresh: SalvageRecord, withBids = true): void {
    salvage.refresh({ ...fresh, ...Object.fromEntries([...unsaved].map((name) => [name, salvageData[name]])) })
    const { valid_until, valid_for_hours, markets, bids } = salvageData
    // With neither, the user may just have switched, and is about to enter one.
    if (valid_until || valid_for_hours)
      salvageValidUntilOptionType.value =
        SALVAGE_VALID_UNTIL_OPTIONS[valid_for_hours ? 'TIME_SPAN' : 'CONCRETE_DATE'].code
    if (markets) initMarkets(markets)
    if (bids && withBids) initBids(bids)
  }
  take(first)

  return { caseId, salvage, salvageData, salvageValidUntilOptionType, unsaved, take, initBids }
}
