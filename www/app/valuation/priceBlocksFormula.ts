import type { ResultBlock } from '../results/resultsFormula.ts'
import type { ValuationResults } from './types.ts'

/** The amounts of the case that follow the values of a valuation. */
export const priceOfBlock = {
  replacement_value: 'sales_price',
  selling_price: 'sales_price',
  purchase_price: 'purchase_price',
  actual_cash_value: 'actual_cash_value',
  price_market: 'market_value',
} as const satisfies Partial<Record<ResultBlock, keyof ValuationResults>>

/** The results of a case that are less by the repair costs which the valuation has deducted. */
export const blocksLessRepair = ['purchase_price', 'actual_cash_value', 'price_market'] as const satisfies ResultBlock[]

/** Entries of a valuation that are taxed like the vehicle's value. All others bear the standard rate. */
export const pricesEntered: readonly string[] = ['sales_price_other', 'margin_assessor']
