import dayjs from 'dayjs'
import type { BidRecord, MarketRecord } from './records.ts'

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

/** Who did not know all of the damage may not pay what he has bid, and is no reason to leave one who did. */
export function highestBeside(favourite: BidRecord, bids: readonly BidRecord[]): number | undefined {
  const holding = bids.filter((bid) => isOpen(bid) && (isUnaware(favourite) || !isUnaware(bid)))
  const highest = Math.max(0, ...holding.map(({ amount }) => Number(amount)))
  return highest > Number(favourite.amount) ? highest : undefined
}

/**
 * Also what leaves the value of the wreck as it is, but lets the user ask whether somebody will still pay it. Of a bid that is not to be had
 * any more nobody needs to know what else speaks against it. The page has `said` some of it of all bids together.
 */
export function remarksOn(bid: BidRecord, said: readonly string[] = []): string[] {
  const remarks = bid.withdrawn
    ? [flaws.withdrawn]
    : [
        ...flawsOf(bid),
        ...(bid.other_repair_cost ? ['salvage.bid.otherRepairCost'] : []),
        ...(bid.other_earlier_damage ? ['salvage.bid.otherEarlierDamage'] : []),
        ...(hasEnded(bid) ? ['salvage.bid.ended'] : []),
      ]
  return remarks.filter((remark) => !said.includes(remark))
}

/** What the market was told that is another by now. Which vehicle, its name says. */
export const remarksOnRequest = (market: MarketRecord, said?: readonly string[]): string[] =>
  remarksOn({ ...market, other_vehicle: undefined }, said)

/** What speaks against each of them. */
export function remarksShared(bids: readonly BidRecord[]): string[] {
  const [first = [], ...others] = bids.map((bid) => remarksOn(bid))
  return first.filter((remark) => others.every((remarks) => remarks.includes(remark)))
}

/** What speaks against every bid that somebody still stands by, so that it need not be said at each. */
export const remarksOnAll = (bids: readonly BidRecord[]): string[] =>
  remarksShared(bids.filter(({ withdrawn }) => !withdrawn))

/** Those that may be had first, and of these the highest. */
export const inOrder = (one: BidRecord, other: BidRecord): number =>
  Number(isOpen(other)) - Number(isOpen(one)) || Number(other.amount) - Number(one.amount)
