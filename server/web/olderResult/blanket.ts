/** The flat amounts of the older page, which sends them as it shows them. */
import { filled } from '../../language.ts'
import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { blanketOf } from '../../calculation/blanket.ts'
import { enterBlanket } from '../../calculation/enteredBlanket.ts'
import { calculate } from '../../calculation/calculate.ts'
import { escape } from '../../escape.ts'
import { profileOf } from '../../samples/profiles.ts'
import { changeOpenContract, contractOf, type Action, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import type { ResultView } from './view.ts'

/**
 * The currency is filled in before escaping, so the finished sentence is escaped as a whole.
 */
export const blanketRecordOf = ({ contract, costs, say }: ResultView): ChapterRecords['blanketCalculation'] => ({
  ...blanketOf(contract, costs),
  currencyInformation: escape(
    filled(
      say(
        'Amounts in {0}. They do not change the total of the calculation.',
        'Beträge in {0}. Sie ändern die Summe der Kalkulation nicht.',
      ),
      costs.currency,
    ),
  ),
})

/**
 * Reads an amount in the notation of the contract's country, null when empty. Thousands separators
 * go before the decimal separator becomes a point, or that point could be removed again: 1.234,50
 * turns into 1234.50. Exactly two decimals are required, so 1234,5 is refused.
 */
function amountIn(call: WebCall, name: string): number | null {
  const { decimalSeparator, thousandsSeparator } = profileOf(contractOf(call)).country.separators
  const shown = call.parameters.get(name) ?? ''
  const text = shown.replaceAll(thousandsSeparator, '').replaceAll(/\s/g, '').replace(decimalSeparator, '.')
  if (!text) return null
  if (!/^-?\d{1,15}\.\d\d$/.test(text)) throw refusal('unreadable', call.language)
  return Number(text)
}

export const executeBlanketCalculation: Action = (call) => {
  // All three amounts are read before the contract is opened for the change, so an unreadable one
  // is refused without touching it.
  const blanket = {
    sparePartsCosts: amountIn(call, 'spareParts'),
    labourCosts: amountIn(call, 'labour'),
    lacquerCosts: amountIn(call, 'paintwork'),
  }
  const contract = changeOpenContract(call, (changed) => enterBlanket(changed, blanket))
  // Calculated from the contract as changed, so the totals include the new amounts.
  return blanketOf(contract, calculate(contract))
}
