import type { I18nService } from '../shell/i18nService.ts'
import { numberIn } from './taxationFormula.ts'

/** A claim is what the excess leaves. `amounts` are those of a calculation or of a case; a server that doesn't tell the excess may have none. */
export function claimName(
  { translate, qvLocaleCurrency }: Pick<I18nService, 'translate' | 'qvLocaleCurrency'>,
  amounts: Record<string, unknown>,
  currency: string,
): string {
  const excess = numberIn(amounts.deductible ?? amounts.result_deductible)
  return excess
    ? translate('results.claimAfterExcess', { amount: qvLocaleCurrency(excess, currency) })
    : translate('results.group.claims_amount')
}
