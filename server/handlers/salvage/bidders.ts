/** Made-up bids, near to what a dealer would pay. */
import { createHash, randomUUID } from 'node:crypto'
import dayjs from 'dayjs'
import type { MarketId } from '../../../www/app/salvage/marketsFormula.ts'
import type { BidRecord } from '../../../www/app/salvage/records.ts'
import { numberIn, resultsIn } from '../../results/amounts.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { held, offeredTo } from '../../results/bids.ts'

/**
 * The columns are name, street, number, postcode and city, and bidsFrom takes them apart by
 * position. The index of a row also goes into the phone number, so a new order of rows changes the
 * numbers.
 */
const bidders = [
  ['Autohandel Brandner', 'Am Güterbahnhof', '12', '21079', 'Hamburg'],
  ['Kfz-Recycling Weserland', 'Hafenstraße', '88', '28217', 'Bremen'],
  ['Unfallwagen Petrovic', 'Industriering', '4', '30165', 'Hannover'],
  ['Nordkar Export', 'Zum Ostkai', '31', '23569', 'Lübeck'],
  ['Teilehof Sandmann', 'Gewerbepark', '7', '24539', 'Neumünster'],
  ['Fahrzeugankauf Yildiz', 'Lange Reihe', '150', '38112', 'Braunschweig'],
  ['Ostsee Automobile', 'Werftallee', '9', '18109', 'Rostock'],
  ['Karosserie Wendland', 'Mühlenweg', '23', '21337', 'Lüneburg'],
] as const

/** Of a vehicle that nobody has valued. */
const guessedValue = 8000

/** A dealer repairs for less than the calculation says and wants a margin; even a wreck is worth its parts. */
function worthOf(record: CaseRecord): number {
  const value = numberIn(record.result.valuation.replacement_value_gross) ?? guessedValue
  // Without a calculated repair, half the value stands in for its cost.
  const repair = numberIn(resultsIn(record, 'calculation').costs_repair_gross) ?? value / 2
  // A value of 8000 with a repair of 4000 gives 6400 - 2400 = 4000. With a repair of 10000 it
  // would be 400, so the floor of 0.12 * 8000 = 960 applies.
  return Math.max(0.12 * value, 0.8 * value - 0.6 * repair)
}

/** Three to five, from different bidders. */
export function bidsFrom(record: CaseRecord, id: MarketId): BidRecord[] {
  const request = held(record, id, 'id_external') ?? id
  // The hash stands in for chance: the same request gets the same number of bids, the same bidders
  // and the same shares each time. Ids and dates are still new on each call.
  const dice = createHash('sha256').update(request).digest()
  return Array.from({ length: 3 + (dice[0]! % 3) }, (_, index) => {
    // Bidders are neighbours in the list, wrapping at its end: a byte of 14 starts at 14 % 8 = 6
    // and goes on with 7 and 0. With at most five bids and eight rows, none comes twice.
    const place = (dice[1]! + index) % bidders.length
    const [name, street, number, postalcode, city] = bidders[place]!
    // A byte of 0 gives 0.75 and one of 255 gives 1.05, so a worth of 4000 leads to bids from 3000
    // to 4200. The amount is rounded to tens and is at least 10.
    const share = 0.75 + (0.3 * dice[2 + index]!) / 255
    return {
      id: randomUUID(),
      vehicle_id: record.id,
      client_id: record.client_id,
      provider: id,
      ...offeredTo(record, id),
      id_external: `${request}-${index + 1}`,
      amount: Math.max(10, Math.round((worthOf(record) * share) / 10) * 10),
      local_bid: false,
      bidder_name: name,
      bidder_street: street,
      bidder_number: number,
      bidder_postalcode: postalcode,
      bidder_city: city,
      bidder_phone: `040 66969 ${310 + place}`,
      bidder_email: `ankauf@${name.toLowerCase().replaceAll(' ', '-')}.example`,
      date_of_bid: new Date().toISOString(),
      date_valid_until: dayjs().add(21, 'day').toISOString(),
    }
  })
}
