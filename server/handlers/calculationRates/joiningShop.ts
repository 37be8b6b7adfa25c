/** A body shop that joins a case after this was calculated with other rates. */
import { valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { formerNameIn, isIdlePrice, isOwnPrice, offeredRatesIn } from '../../costRates/formerShop.ts'
import { languageOf, type Call } from '../../handler.ts'
import { existingContract, selectedCalculation } from '../../contracts/toCase.ts'
import { doubtsIn } from '../../results/doubts.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { bodyShopEdits } from './bodyShopRates.ts'
import { allowedOf, setBehind } from './rates.ts'

type Offered = ReturnType<typeof offeredRatesIn>[number]

/** Those of a body shop that is new in the case. Of one that was only corrected or completed, some were there before. */
function newlyOffered(record: CaseRecord, before: CaseRecord): Offered[] {
  const offered = offeredRatesIn(record).filter(({ party, shop }) => formerNameIn(party, shop) === undefined)
  const known = new Set(offeredRatesIn(before).map(({ shop }) => shop.id))
  return offered.some(({ shop }) => known.has(shop.id)) ? [] : offered
}

/** The wage of the level below stands in for one that a calculation does not have. */
function priceIn(calculation: Calculation, path: string): unknown {
  const price = valueAt(calculation, path)
  const level = Number(/^repair_wages\/.*([23])$/.exec(path)?.[1])
  return price === null && level ? priceIn(calculation, path.replace(/\d$/, String(level - 1))) : price
}

/** The one that counts in the case, if somebody may want to take over the rates of a new body shop for it. */
export function calculationWithOtherRates(call: Call, record: CaseRecord, before: CaseRecord): string | undefined {
  const [offered, calculation] = [newlyOffered(record, before), selectedCalculation(record)]
  // While it has no wages, the app offers it these by itself.
  if (offered.length === 0 || !calculation || !Object.values(calculation.repair_wages).some(Boolean)) return undefined
  if (calculation.not_velmora_calculation || calculation.calculation_source) return undefined
  const [contract, set] = [existingContract(call.world.store, calculation), setBehind(call, record, calculation)]
  const isChosenOnWeb = contract?.repDbData?.taken !== undefined
  const hasOthers = ({ party, shop }: Offered): boolean => {
    const edits = bodyShopEdits(record, { ...calculation, bodyshop_id: party.id, bodyshop_detail_id: shop.id })
    const prices = allowedOf(edits, set, calculation).filter(
      ({ path }) => isOwnPrice(path) && !isIdlePrice(path, contract),
    )
    return prices.some(({ path, value }) => (value || null) !== (priceIn(calculation, path) || null))
  }
  if (isChosenOnWeb || !offered.every(hasOthers)) return undefined
  const doubts = doubtsIn(call.world.store, record, calculation, languageOf(call))
  return doubts.some(({ kind }) => kind === 'formerShop') ? undefined : calculation.id
}
