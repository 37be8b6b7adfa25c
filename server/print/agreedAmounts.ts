/** What was agreed on with the insurer. Papers name it beside the calculation, and nobody reckons with it. */
import { formatted } from '../calculation/reportTables.ts'
import type { Text } from '../language.ts'
import type { Contract, Insurance } from '../contracts/contract.ts'
import type { SumRow } from '../pdf/blocks.ts'
import { profileOf } from '../samples/profiles.ts'
import { priceCurrencyOf } from '../contracts/priceCurrency.ts'
import type { PrintJob } from './printProduct.ts'

type Agreed = 'commitmentToPay' | 'flatRateNet' | 'flatRateGross' | 'replacementCarPerDay'

const names: Record<Agreed, Text> = {
  commitmentToPay: { en: 'Commitment to pay', de: 'Kostenübernahme' },
  flatRateNet: { en: 'Flat rate without VAT', de: 'Pauschale ohne MwSt.' },
  flatRateGross: { en: 'Flat rate with VAT', de: 'Pauschale mit MwSt.' },
  replacementCarPerDay: { en: 'Replacement car, per day', de: 'Ersatzwagen, je Tag' },
} satisfies Partial<Record<keyof Insurance, Text>>

export const agreedForDamage: Agreed[] = ['commitmentToPay', 'flatRateNet', 'flatRateGross']

/** Beside their fields stands the currency of the part prices, where the country leaves a choice. */
export const agreedCurrencyOf = (contract: Contract): string | undefined =>
  priceCurrencyOf(contract, profileOf(contract).country.iso) || undefined

export function agreedRows({ contract, costs, language }: PrintJob, wanted: Agreed[]): SumRow[] {
  const currency = agreedCurrencyOf(contract) ?? costs.currency
  return wanted.flatMap((name) => {
    const amount = contract.insurance[name]
    return amount
      ? [{ name: names[name][language], amount: `${formatted(amount, language, costs.currency)} ${currency}` }]
      : []
  })
}
