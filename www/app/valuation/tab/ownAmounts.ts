/** Amounts of the assessor that a run would count once more, although the vehicle has proved to be another since he has entered them. */
import type { CaseValuation } from '../caseValuation.ts'
import { shownAmount } from '../components/entered.ts'
import type { ValuationServices } from '../services.ts'
import type { OvertakenAmount } from '../types.ts'
import { accidentDamage } from './earlierDamage.ts'
import type { MissingEntry, SlideName } from './valuationPage.ts'

type Asking = Pick<ValuationServices, 'currencyLabelService' | 'i18nService' | 'messageService'>

const places: Record<string, { label: string; slide: SlideName }> = {
  sales_price_other: { label: 'case.edit.valuation.mandatory.field.sales_price_other', slide: 'results' },
  margin_assessor: { label: 'valuation.margin.own', slide: 'results' },
  repair_costs: { label: 'valuation.repairCosts', slide: 'results' },
  base_price: { label: 'case.edit.valuation.mandatory.field.valuation_base_price', slide: 'vehicle' },
  decrease_in_value: { label: 'case.edit.valuation.changeInValue.modal.DecreaseTitle', slide: 'vehicle' },
}
/**
 * Names without an entry fall back to a label built from the name and to the vehicle slide, so
 * `condition_correction` gives `valuation.correction.condition_correction` there.
 */
const placeOf = (name: string) => places[name] ?? { label: `valuation.correction.${name}`, slide: 'vehicle' as const }

/** Without a correction of his own, the assessor has chosen whether earlier damage counts. */
const isChoice = (valuation: CaseValuation, name: string): boolean =>
  name === 'condition_correction' && valuation.getProperty('valuation.condition_correction_sel') !== 'ASSESSOR'

/**
 * A valuation without this property counts as having no such amounts, which lets the run go on
 * unasked.
 */
const overtakenIn = (valuation: CaseValuation): OvertakenAmount[] =>
  valuation.getProperty<OvertakenAmount[]>('valuation.overtaken_amounts') ?? []

/** Where the first of them is entered. */
export function entryOfOwnAmounts(valuation: CaseValuation): Pick<MissingEntry, 'key' | 'slide'> {
  // Call this only while the list has an entry: the `!` merely satisfies the compiler, and
  // destructuring the first element of an empty list throws.
  const { name } = overtakenIn(valuation)[0]!
  // A choice has no amount to correct, so the key leads to the accident damage instead. The slide
  // still comes from the name, which here means `vehicle`.
  return { key: isChoice(valuation, name) ? accidentDamage : `valuation.${name}`, slide: placeOf(name).slide }
}

/** Gives whether they still hold, or there are none. Where the page has no fields for them, `refusal` says what it does instead. */
export async function askForOwnAmounts(
  valuation: CaseValuation,
  { currencyLabelService, i18nService, messageService }: Asking,
  refusal = 'valuation.ownAmounts.change',
): Promise<boolean> {
  const overtaken = overtakenIn(valuation)
  if (overtaken.length === 0) return true
  const currency = currencyLabelService.getCaseCurrencyValue({ currency: valuation.getCase()?.getProperty('currency') })
  const money = (amount: number | undefined): string => i18nService.qvLocaleCurrency(amount, currency)
  const isNet = valuation.getResultsPriceType() === 'net'
  // Gives label and amount, or for a choice the stored accident damage, since there is no amount
  // to show.
  const own = (name: string): string => {
    if (!isChoice(valuation, name))
      return `${i18nService.translate(placeOf(name).label)} ${money(shownAmount(valuation, name))}`
    const label = i18nService.translate('valuation.accidentDamage') + i18nService.translate('common.colon')
    return `${label} ${valuation.getProperty<string>('valuation.accident_damage')}`
  }
  const amounts = overtaken.map((amount) => {
    // Both figures follow the price type of the results, so that net is not set against gross.
    const [former, latest] = isNet
      ? [amount.found_then, amount.found_now]
      : [amount.found_then_gross, amount.found_now_gross]
    // Only `undefined` counts as no present figure, so a 0 is still shown against the former one.
    // Without a figure, a general text stands in: `vehicle` for `base_price`, `damage` for other
    // names.
    const reason =
      latest === undefined
        ? i18nService.translate(`valuation.ownAmounts.${amount.name === 'base_price' ? 'vehicle' : 'damage'}`)
        : i18nService.translate('valuation.ownAmounts.catalogue', { former: money(former), latest: money(latest) })
    return `${own(amount.name)} (${reason})`
  })
  const text = i18nService.translate('valuation.ownAmounts.Text', { amounts: amounts.join('; ') })
  const buttons = { ok: { text: 'valuation.ownAmounts.keep' }, cancel: { text: refusal } }
  // Any answer but `USER_OK` counts as a refusal. Nothing is stored here, so the caller has to act
  // on the result.
  return (await messageService.confirm('valuation.ownAmounts.Title', text, { buttons })) === 'USER_OK'
}
