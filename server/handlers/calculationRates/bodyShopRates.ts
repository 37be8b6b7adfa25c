/** Takes the rates of a body shop into a calculation. */
import { isDeepStrictEqual } from 'node:util'
import { exchangeRates, valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { ratesOfBodyShop } from '../../costRates/bodyShopRates.ts'
import { makersUnitsIn, unitsPerHourIn } from '../../costRates/caseRates.ts'
import { Refusal } from '../../handler.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { applyEdits, replacing, type Edit } from '../cases/edits.ts'

function shopOf({ participants }: CaseRecord, calculation: Calculation) {
  const party = participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  return party?.bodyshop_details.find(({ id }) => id === calculation.bodyshop_detail_id)
}

/** What the shop leaves empty stays as it is in the calculation. */
export function bodyShopEdits(record: CaseRecord, calculation: Calculation): Edit[] {
  const shop = shopOf(record, calculation)
  if (!shop) throw new Refusal(404, { resultCode: 'BodyShopNotFound' })
  const rates = ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation))
  return rates.map(replacing)
}

/** With what the shop chosen before takes along when it goes. */
export const withExchangedRates = (calculation: Calculation, edits: Edit[]): Edit[] => [
  ...exchangeRates(calculation, applyEdits({}, edits)).map(replacing),
  ...edits,
]

/** For a shop that was chosen on a device which had no rates of it. What was typed there since stays. */
export function bringAwaitedRates(record: CaseRecord, before: Calculation, calculation: Calculation): void {
  const isAwaited = calculation.bodyshop_rates_awaited === true
  delete calculation.bodyshop_rates_awaited
  if (!isAwaited || !shopOf(record, calculation)) return
  const isTyped = ({ path }: Edit): boolean => !isDeepStrictEqual(valueAt(calculation, path), valueAt(before, path))
  const edits = withExchangedRates(calculation, bodyShopEdits(record, calculation))
  applyEdits(
    calculation,
    edits.filter((edit) => !isTyped(edit)),
  )
}
