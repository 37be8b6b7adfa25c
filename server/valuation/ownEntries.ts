/** What an assessor has entered for a valuation stays. As with the results of the case, a remark says what has changed since. */
import { blocksLessRepair } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { Correction } from '../../www/app/valuation/types.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn } from './amounts.ts'
import { valuesFoundIn } from './caseResults.ts'
import { hasOwnPrice, isManual, isOwnCorrection } from './entries.ts'
import { sourceOfCosts } from './repairCosts.ts'

type Counts = (record: CaseRecord) => boolean
const isOwn =
  (name: Correction): Counts =>
  (record) =>
    isOwnCorrection(record, name)

/** What adds up to the price that the valuation finds, each with whether it counts there. */
const parts: Record<string, Counts> = {
  base_price: (record) => isManual(record),
  initial_registration_correction: isOwn('initial_registration_correction'),
  mileage_correction: isOwn('mileage_correction'),
  owner_correction: isOwn('owner_correction'),
  condition_correction: isOwn('condition_correction'),
  accident_damage_code: (record) => !isOwnCorrection(record, 'condition_correction'),
  decrease_in_value: () => true,
}
const entries: Record<string, Counts> = {
  ...Object.fromEntries(
    Object.entries(parts).map(([name, counts]) => [name, (record) => !hasOwnPrice(record) && counts(record)]),
  ),
  sales_price_other: (record) => hasOwnPrice(record),
  margin_assessor: ({ valuation }) => valuation.margin_sel === 'ASSESSOR' && !valuation.margin_is_percentage,
  repair_costs: (record) => !sourceOfCosts(record),
}
export const ownEntries = Object.keys(entries)
export const isOfValuation = (entry: string): boolean => Object.hasOwn(entries, entry)

/** An amount of 0 goes by nothing. No choice of accident damage is one, too: then nothing is off. */
export const isHeld = ({ valuation }: CaseRecord, entry: string): boolean =>
  entry === 'accident_damage_code' || Boolean(grossIn(valuation, entry, 0))

export const countsInValuation = (record: CaseRecord, entry: string): boolean =>
  isHeld(record, entry) && entries[entry]!(record)

/** The results that the valuation has found by it. */
export const valuesBy = (record: CaseRecord, entry: string): string[] =>
  valuesFoundIn(record, ['repair_costs', 'margin_assessor'].includes(entry) ? blocksLessRepair : undefined)
