/** Whether a calculation still has the rates of a body shop that its case no longer has. */
import { isDeepStrictEqual } from 'node:util'
import {
  chargePerPoint,
  exchangeRates,
  materialIndex,
  shopOptions,
  valueAt,
} from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'

/** The address of the calculation's shop, with its rates. */
export function shopOf({ participants }: CaseRecord, calculation: Calculation) {
  const party = participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  return party?.bodyshop_details.find(({ id }) => id === calculation.bodyshop_detail_id)
}

/** Many paint by the same method. Who has typed the prices of the new shop has seen to that, too. */
const isOwnPrice = (path: string): boolean =>
  path.startsWith('repair_wages/') || [...Object.keys(shopOptions), materialIndex, chargePerPoint].includes(path)

/** The case has another body shop by now, whose rates nobody has taken over. */
export function hasRatesOfFormerShop(record: CaseRecord, calculation: Calculation): boolean {
  const present = record.participants.participants.filter(({ type, name1 }) => type?.includes('BS') && name1)
  const isPresent = present.some(({ id }) => id === calculation.bodyshop_id) && shopOf(record, calculation)
  if (present.length === 0 || isPresent) return false
  return exchangeRates(calculation, {}).some(
    ([path, before]) => isOwnPrice(path) && !isDeepStrictEqual(valueAt(calculation, path), before),
  )
}
