/** Takes the rates of a body shop into a calculation. */
import { ratesOfBodyShop } from '../../../www/app/calculation/bodyShopRatesFormula.ts'
import { makersUnitsIn, unitsPerHourIn } from '../../costRates/caseRates.ts'
import { Refusal } from '../../handler.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import type { Edit } from '../cases/edits.ts'

/** What the shop leaves empty stays as it is in the calculation. */
export function bodyShopEdits({ participants }: CaseRecord, calculation: Calculation): Edit[] {
  const party = participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  const shop = party?.bodyshop_details.find(({ id }) => id === calculation.bodyshop_detail_id)
  if (!shop) throw new Refusal(404, { resultCode: 'BodyShopNotFound' })
  const rates = ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation))
  return rates.map(([path, value]) => ({ op: 'replace', path, value }))
}
