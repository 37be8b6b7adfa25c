/** Values that somebody has entered in the case himself. A run puts its own in their place, from where they reach chart and reports. */
import { readPath } from '../entities/paths.ts'
import { memberOf, partOf } from '../results/resultsFormula.ts'
import { waitFor } from '../shell/waitFor.ts'
import { prices } from './components/prices.ts'
import { priceOfBlock } from './priceBlocksFormula.ts'
import type { ValuationServices } from './services.ts'
import type { ValuationRecord } from './types.ts'

type Block = keyof typeof priceOfBlock

const labels: Record<Block, string> = {
  replacement_value: prices.replacement.label,
  selling_price: prices.selling.label,
  purchase_price: prices.purchase.label,
  actual_cash_value: prices.actual.label,
  price_market: prices.market.label,
}

/** Asks only for what is known not to be from the last run, or from the estimate before the first one. `known` is the valuation, where the page has it. */
export async function mayReplaceEntered(
  services: Omit<ValuationServices, 'requirementsService'>,
  caseId: string,
  known?: ValuationRecord,
): Promise<boolean> {
  const { caseService, currencyLabelService, i18nService, messageService, state, valuationService } = services
  const { casedata } = await waitFor(state, () => caseService.get(caseId))
  const record = known ?? (await waitFor(state, () => valuationService.getValuation(caseId))).content
  const { valuated, results } = record?.valuation ?? {}
  const last = results ?? readPath<typeof results>(casedata, 'valuation.estimate.results')
  const isOther = (amount: number, found: number | undefined): boolean =>
    found === undefined ? !valuated : found !== amount
  const currency = currencyLabelService.getCaseCurrencyValue({ currency: readPath(casedata, 'currency') })
  const entered = (Object.keys(labels) as Block[]).flatMap((block) => {
    const amountOf = (side: 'gross' | 'net') =>
      readPath<number | null>(casedata, `result.${partOf(block)}.${memberOf(block, side)}`)
    const [gross, net, price] = [amountOf('gross'), amountOf('net'), priceOfBlock[block]]
    const isOwn = gross ? isOther(gross, last?.[`${price}_gross`]) : net && isOther(net, last?.[price])
    return isOwn
      ? `${i18nService.translate(labels[block])} ${i18nService.qvLocaleCurrency(gross || net!, currency)}`
      : []
  })
  if (entered.length === 0) return true
  const text = i18nService.translate('valuation.replacesEntered', { amounts: entered.join('; ') })
  const buttons = { ok: { text: 'results.replace' }, cancel: { text: 'common.Cancel' } }
  return (await messageService.confirm('results.replace.Title', text, { buttons })) === 'USER_OK'
}
