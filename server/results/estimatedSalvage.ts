/**
 * A salvage value that is no bid was told by a buyer, or estimated as a share of what the vehicle is worth. It is named once it is for another
 * vehicle than the one that was known then, or the share of another value.
 */
import { isSameOrRounded, percentOf } from '../calculation/money.ts'
import type { SalvageRecord } from '../../www/app/salvage/records.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { isWorthOther, vehicleOf } from '../valuation/valuedVehicle.ts'
import { numberIn } from './amounts.ts'

const salvageIn = ({ result }: CaseRecord): number | undefined => numberIn(result.vehicle.price_salvage_gross)
const valueIn = ({ result }: CaseRecord): number | undefined => numberIn(result.valuation.replacement_value_gross)

/** To be called when somebody chooses a bid or none, or enters a salvage value. Higher ones that there are he has passed over. */
export function notePassedBids(record: CaseRecord, chosen = 0): void {
  const { bids = [] } = record.salvage as Partial<SalvageRecord>
  const higher = bids.filter(({ amount }) => Number(amount) > chosen)
  record.looked_up = { ...record.looked_up, passed_bids: higher.map(({ id }) => id).join(' ') }
}

/** Their ids. Nothing in a case whose salvage value is older than this note. */
export const passedBidsIn = ({ looked_up }: CaseRecord): string[] | undefined =>
  looked_up?.passed_bids === undefined ? undefined : String(looked_up.passed_bids).split(' ')

/** To be called for a case that was on a device: nobody has passed over bids that came meanwhile. `salvage` is what was known there. */
export function forgetUnseenBids(record: CaseRecord, before: CaseRecord, salvage: Partial<SalvageRecord> = {}): void {
  const passed = passedBidsIn(record)
  if (!passed || record.looked_up?.passed_bids === before.looked_up?.passed_bids) return
  const seen = passed.filter((id) => salvage.bids?.some((bid) => bid.id === id))
  record.looked_up = { ...record.looked_up, passed_bids: seen.join(' ') }
}

/** To be called after an edit of the results. */
export function noteEstimatedSalvage(record: CaseRecord, before: CaseRecord): void {
  const gross = salvageIn(record)
  if (gross === salvageIn(before)) return
  const price_salvage = gross ? { gross, vehicle: vehicleOf(record), value: valueIn(record) } : undefined
  record.typed_values = { ...record.typed_values, price_salvage }
  notePassedBids(record, gross)
}

/** In percent. What a buyer offers is seldom just one of them. */
const usualShares = [10, 15, 20, 25, 30, 35, 40, 50]

/** For a twentieth nobody estimates it anew. */
const isShareOfOther = (salvage: number, then: number, now: number): boolean =>
  Math.abs(now - then) > percentOf(then, 5) &&
  usualShares.some((share) => isSameOrRounded(salvage, percentOf(then, share), 10))

export function isEstimateOutdated(record: CaseRecord): boolean {
  const typed = record.typed_values?.price_salvage
  if (!typed || typed.gross !== salvageIn(record)) return false
  const { gross, vehicle, value: then } = typed
  const now = valueIn(record)
  return isWorthOther(record, vehicle) || (then !== undefined && now !== undefined && isShareOfOther(gross, then, now))
}
