import { useServices } from '../../useServices.ts'
import type { CaseValuation } from '../caseValuation.ts'
import type { PriceType } from '../constants.ts'

/** Amounts in the currency of the valuation's case. */
export function useMoney(valuation: () => CaseValuation) {
  const { currencyLabelService, i18nService } = useServices()
  const currency = (): string =>
    currencyLabelService.getCaseCurrencyValue({ currency: valuation().getCase()?.getProperty('currency') })
  return {
    /** Nothing for an amount that is missing. */
    money: (amount: number | null | undefined): string => i18nService.qvLocaleCurrency(amount, currency()),
    /** For a field; it says whether the amount includes tax. */
    unit: (priceType: PriceType = valuation().getResultsPriceType()): string =>
      `${currency()}\u00a0${i18nService.translate(`valuation.${priceType}`)}`,
  }
}

export const suffixOf = (priceType: PriceType): string => (priceType === 'net' ? '' : '_gross')
