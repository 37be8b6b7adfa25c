/*
 * Builds the paper that shows where the prices for a rental car come from: the facts of the case,
 * what was asked for, the offers found, and the lowest, average and highest price. It only lays
 * out a finished search; neither the order of the offers nor the average is worked out here.
 */
import type { WrittenLanguage } from '../language.ts'
import type { World } from '../handler.ts'
import { facts, sums, table } from '../pdf/blocks.ts'
import type { PdfDocument } from '../pdf/document.ts'
import type { RentalOffer } from '../results/vehicleFigures.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { claimFacts } from './caseFacts.ts'
import { wordingOf } from './wording.ts'

/**
 * The radius is in kilometres, as the document prints it. The average is taken as given and not
 * checked against the offers.
 */
export interface RentalSearch {
  zip: string
  radius: number
  rentalClass: number
  /** The cheapest first; at least one. */
  offers: RentalOffer[]
  average: number
  date: string
  language: WrittenLanguage
}

/** The offers behind the three prices that the user chooses from. */
export function rentalPricesDocument(world: World, record: CaseRecord, search: RentalSearch): PdfDocument {
  const { language, offers } = search
  const { say, day, money, measure, company } = wordingOf({ world, record, language })
  // Lowest and highest are simply the first and the last offer, so an unsorted list would print
  // wrong prices without any error. An empty list would throw at offers[0]!.price, since the
  // exclamation mark only quiets the type checker.
  const content = [
    claimFacts({ world, record, language }),
    facts([
      [say('Rental car class', 'Mietwagenklasse'), String(search.rentalClass)],
      [say('Area', 'Gebiet'), `${measure(search.radius, 'km')} ${say('around', 'um')} ${search.zip}`],
      [say('Asked on', 'Abgefragt am'), day(search.date)],
    ]),
    table(
      [
        { title: say('Rental firm', 'Vermieter'), isWide: true },
        { title: say('Distance', 'Entfernung'), isNumber: true },
        { title: say('Price per day with tax', 'Preis je Tag mit MwSt.'), isNumber: true },
      ],
      offers.map(({ name, distance, price }) => [name, measure(distance, 'km'), money(price)]),
    ),
    sums([
      { name: say('Lowest', 'Niedrigster Preis'), amount: money(offers[0]!.price) },
      { name: say('Average', 'Durchschnitt'), amount: money(search.average), isTotal: true },
      { name: say('Highest', 'Höchster Preis'), amount: money(offers.at(-1)!.price) },
    ]),
  ]
  const title = say('Rental car prices', 'Mietwagenpreise')
  return { language, sender: company, reference: record.admin_data.case_no, sections: [{ title, content }] }
}
