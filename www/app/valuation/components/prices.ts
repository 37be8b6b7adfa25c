/*
 * Picks the price of the results that stands for a valuation, together with the key of its label.
 * The product is looked at first, then the stored indication; one that is absent or not in the map
 * gives the replacement value.
 */
import type { CaseValuation } from '../caseValuation.ts'

export interface Price {
  /** Of the result. */
  name: string
  /** Message key. */
  label: string
}

/**
 * `replacement` and `selling` read the same figure, `sales_price`, and differ only in their label,
 * so the name alone does not tell them apart.
 */
export const prices = {
  replacement: { name: 'sales_price', label: 'case.edit.results.ReplacementValue' },
  selling: { name: 'sales_price', label: 'case.edit.valuation.result.sellingPrice' },
  purchase: { name: 'purchase_price', label: 'case.edit.valuation.valueIndication.ValuesDealerProcurementPrice' },
  actual: { name: 'actual_cash_value', label: 'case.edit.valuation.valueIndication.ActualCashValue' },
  market: { name: 'market_value', label: 'case.edit.results.MarketValue' },
} satisfies Record<string, Price>

const byIndication: Partial<Record<string, Price>> = {
  ActualCashValue: prices.actual,
  ValuesDealerProcurementPrice: prices.purchase,
  ValuesDealerSalesPrice: prices.selling,
  ValuesDealerProcurementPriceAndDealerSalesPrice: prices.selling,
  ValueAccordingToMarket: prices.market,
}

/** The figure that the valuation was asked for, as its documents name it. */
export const mainPriceOf = (valuation: CaseValuation): Price =>
  valuation.hasProduct_ZAV_BAFA()
    ? prices.purchase
    : (byIndication[valuation.getProperty<string>('valuation.zav_valueindication') ?? ''] ?? prices.replacement)
