import type { BidRecord } from './records.ts'

/** Why a bid may not be had for the vehicle as the case has it now, each with the text that says so. */
const flaws = {
  other_vehicle: 'salvage.bid.otherVehicle',
  other_mileage: 'salvage.bid.otherMileage',
  withdrawn: 'salvage.bid.withdrawn',
} as const

export const flawsOf = (bid: Pick<BidRecord, keyof typeof flaws>): string[] =>
  (Object.keys(flaws) as (keyof typeof flaws)[]).flatMap((name) => (bid[name] ? flaws[name] : []))
