/**
 * A vehicle's value that somebody has found elsewhere, such as in a list or among offers, is that of the vehicle as the case knew it then. It is
 * named once that proves to be another model, or so much older or further driven that it is worth another amount.
 */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { sidesIn } from '../../www/app/results/taxationFormula.ts'
import { priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { CaseRecord, ValuedVehicle } from '../samples/caseRecord.ts'
import { sourceOf } from '../valuation/caseResults.ts'
import { ageOf, dayIn } from '../valuation/entries.ts'
import { mileageShare, shareAt } from '../valuation/tables.ts'
import { kilometresOf } from '../valuation/valuate.ts'

type Block = keyof typeof priceOfBlock
const blocks = Object.keys(priceOfBlock) as Block[]

const valueIn = ({ result }: CaseRecord, block: Block): number | undefined => sidesIn(result, block).gross

/** Empty where the case does not know. */
const vehicleOf = (record: CaseRecord): ValuedVehicle => ({
  model: String(record.vehicle_data.vehicle_zav_e_code ?? ''),
  kilometres: kilometresOf(record),
  registered: dayIn(record.vehicle_data.vehicle_first_registration)?.format('YYYY-MM') ?? '',
})

/** To be called after an edit of the results. Whoever sets a value against one that was found here has agreed on it. */
export function noteTypedValues(record: CaseRecord, before: CaseRecord): void {
  for (const block of blocks.filter((each) => valueIn(record, each) !== valueIn(before, each))) {
    const gross = valueIn(record, block)
    const typed = gross && !sourceOf(record) ? { gross, vehicle: vehicleOf(record) } : undefined
    record.typed_values = { ...record.typed_values, [block]: typed }
  }
}

/** For less nobody looks for offers again. */
const most = 0.03

function isWorthOther(record: CaseRecord, then: ValuedVehicle): boolean {
  const now = vehicleOf(record)
  // What was not known then, or is not by now, is no change.
  const isOther = (name: keyof ValuedVehicle): boolean => Boolean(then[name] && now[name]) && then[name] !== now[name]
  if (isOther('model')) return true
  /** Of the price when new, by today. */
  function shareLeft({ kilometres, registered }: ValuedVehicle): number {
    const years = ageOf(record, isOther('registered') ? registered : undefined)
    const driven = isOther('kilometres') ? kilometres : now.kilometres
    return shareAt(years) * (1 + mileageShare(driven, years, record.vehicle_data.vehicle_type_code))
  }
  return Math.abs(shareLeft(now) / shareLeft(then) - 1) > most
}

/** The members of the case's results that hold such a value. */
export const outdatedTypedValues = (record: CaseRecord): string[] =>
  blocks.flatMap((block) => {
    const typed = record.typed_values?.[block]
    const isOld = typed !== undefined && typed.gross === valueIn(record, block) && isWorthOther(record, typed.vehicle)
    return isOld ? (['net', 'tax', 'gross'] as const).map((side) => memberOf(block, side)) : []
  })
