/** A body shop that joins a case after this was calculated with other rates. */
import { hasOtherRates, hasRatesOfFormerShop, offeredRatesIn } from '../../costRates/bodyShops.ts'
import { existingContract, selectedCalculation } from '../../contracts/toCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import type { Store } from '../../store.ts'

/** The one that counts in the case, if somebody may want to take over the rates of a new body shop for it. */
export function calculationWithOtherRates(store: Store, record: CaseRecord, before: CaseRecord): string | undefined {
  const [offered, calculation] = [offeredRatesIn(record), selectedCalculation(record)]
  const known = new Set(offeredRatesIn(before).map(({ shop }) => shop.id))
  if (offered.length === 0 || offered.some(({ shop }) => known.has(shop.id))) return undefined
  // While it has no wages, the app offers it these by itself.
  if (!calculation || !Object.values(calculation.repair_wages).some(Boolean)) return undefined
  if (calculation.not_velmora_calculation || calculation.calculation_source) return undefined
  const isChosenOnWeb = existingContract(store, calculation)?.repDbData?.taken !== undefined
  const isNamedAnyway = hasRatesOfFormerShop(record, calculation)
  const isOther = offered.every(({ shop }) => hasOtherRates(calculation, shop))
  return isOther && !isChosenOnWeb && !isNamedAnyway ? calculation.id : undefined
}
