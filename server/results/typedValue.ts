/**
 * A replacement value that somebody has found elsewhere, such as in a list or among offers, is that of the vehicle as the case knew it then. It
 * is named once that proves to be another model, or so much older or further driven that it is worth another amount.
 */
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { sourceOf } from '../valuation/caseResults.ts'
import { ageOf, dayIn } from '../valuation/entries.ts'
import { mileageShare, shareAt } from '../valuation/tables.ts'
import { kilometresOf } from '../valuation/valuate.ts'
import { forgetFigures } from './lookedUp.ts'

const valueIn = ({ result }: CaseRecord): number | undefined => numberIn(result.valuation.replacement_value_gross)

/** Empty where the case does not know. */
const factsOf = (record: CaseRecord) => ({
  model_of_value: String(record.vehicle_data.vehicle_zav_e_code ?? ''),
  kilometres_of_value: kilometresOf(record),
  registered_of_value: dayIn(record.vehicle_data.vehicle_first_registration)?.format('YYYY-MM') ?? '',
})

/** To be called after an edit of the results. Whoever sets a value against one that was found here has agreed on it. */
export function noteTypedValue(record: CaseRecord, before: CaseRecord): void {
  const own = valueIn(record)
  if (own === valueIn(before)) return
  forgetFigures(record, ['typed_value', ...Object.keys(factsOf(record))])
  if (own && !sourceOf(record)) record.looked_up = { ...record.looked_up, typed_value: own, ...factsOf(record) }
}

/** For less nobody looks for offers again. */
const most = 0.03

export function isTypedValueOutdated(record: CaseRecord): boolean {
  const then = record.looked_up
  if (!then?.typed_value || then.typed_value !== valueIn(record)) return false
  const now = factsOf(record)
  // What was not known then, or is not by now, is no change.
  const isOther = (name: keyof typeof now): boolean => Boolean(then[name] && now[name]) && then[name] !== now[name]
  if (isOther('model_of_value')) return true
  /** Of the price when new, by today. */
  function shareLeft(facts: Record<string, unknown>): number {
    const years = ageOf(record, isOther('registered_of_value') ? facts.registered_of_value : undefined)
    const kilometres = isOther('kilometres_of_value') ? Number(facts.kilometres_of_value) : now.kilometres_of_value
    return shareAt(years) * (1 + mileageShare(kilometres, years, record.vehicle_data.vehicle_type_code))
  }
  return Math.abs(shareLeft(now) / shareLeft(then) - 1) > most
}
