import dayjs from 'dayjs'
import type { BidRecord } from './records.ts'

/** Why a bid may not be had for the vehicle as the case has it now, each with the text that says so. */
const flaws = {
  other_vehicle: 'salvage.bid.otherVehicle',
  other_mileage: 'salvage.bid.otherMileage',
  other_age: 'salvage.bid.otherAge',
  other_bodies: 'salvage.bid.otherBodies',
  withdrawn: 'salvage.bid.withdrawn',
} as const

export const flawsOf = (bid: Pick<BidRecord, keyof typeof flaws>): string[] =>
  (Object.keys(flaws) as (keyof typeof flaws)[]).flatMap((name) => (bid[name] ? flaws[name] : []))

/** Its last day still counts. */
const hasEnded = ({ date_valid_until: until }: Pick<BidRecord, 'date_valid_until'>): boolean =>
  Boolean(until) && dayjs(until).isBefore(dayjs(), 'day')

/** The bidder still stands by it. */
export const isOpen = (bid: BidRecord): boolean => flawsOf(bid).length === 0 && !hasEnded(bid)

/** The bidder may not pay what he has bid, or may pay more, once he knows. */
export const isUnaware = (bid: Pick<BidRecord, 'other_repair_cost' | 'other_earlier_damage'>): boolean =>
  Boolean(bid.other_repair_cost || bid.other_earlier_damage)

/** Also what leaves the value of the wreck as it is, but lets the user ask whether somebody will still pay it. */
export const remarksOn = (bid: BidRecord): string[] => [
  ...flawsOf(bid),
  ...(bid.other_repair_cost ? ['salvage.bid.otherRepairCost'] : []),
  ...(bid.other_earlier_damage ? ['salvage.bid.otherEarlierDamage'] : []),
  ...(hasEnded(bid) ? ['salvage.bid.ended'] : []),
]
