/*
 * Supplies the rental car figures of a case: the class, the downtime, a postcode to start from,
 * offers nearby and a PDF of them. A search is stored as the newest of its case. When the rent is
 * edited, noteRent copies that search to a second collection if the rent is one of its prices. The
 * document prefers this chosen search, so that a later search does not replace the one the rent
 * came from.
 */
import { writtenIn } from '../../language.ts'
import { cents, sum } from '../../calculation/money.ts'
import { partyIn } from '../../contracts/fromCase.ts'
import { rentalPricesDocument, type RentalSearch } from '../../documents/rentalPrices.ts'
import { textOf } from '../../joined.ts'
import { fail, languageOf, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { pdfAnswer } from '../../pdf/document.ts'
import { downtimeOf, rentalOffersFor, wantedClassOf } from '../../results/vehicleFigures.ts'
import { lookUp } from '../../results/workedOut.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf } from '../cases/access.ts'
import { changeResults, lacking } from './access.ts'

const filename = 'rental-prices.pdf'
const linkOf = ({ id }: CaseRecord): string => `/api/cases/${id}/result/rental-car-document/${filename}`
/** The newest search of each case. */
const searches = ({ world }: Pick<Call, 'world'>) => world.store.collection<RentalSearch>('rentalSearch')
/** The one that the rent of the case comes from. */
const chosenSearches = ({ world }: Pick<Call, 'world'>) => world.store.collection<RentalSearch>('chosenRentalSearch')

/**
 * Only undefined is refused; a 0 or an empty text passes.
 */
function required<Value>(value: Value | undefined): Value {
  if (value === undefined) throw new Refusal(422, fail('rental.prices.validation.error'))
  return value
}

/**
 * The figures that go into the record and those in the answer are the same object, so the two
 * can't differ.
 */
const keep = (call: Call, figures: (record: CaseRecord) => Record<string, string | number>) =>
  changeResults(call, (record) => {
    const found = figures(record)
    lookUp(record, found)
    return success(found)
  })

/** Until somebody has searched elsewhere, a car is wanted where the driver lives: a leased one can belong to a company far away. */
function zipOf(record: CaseRecord): string {
  // The first postcode that isn't empty wins: the one entered for the search, then those of DR, VO
  // and CU in turn. If there is none, the result is an empty text.
  const homes = ['DR', 'VO', 'CU'].map((type) => textOf(partyIn(record, type)?.address?.postalcode))
  return [textOf(record.result.vehicle.rental_car_zip), ...homes].find(Boolean) ?? ''
}

function searchOffers(call: Call, record: CaseRecord) {
  const [zip, radius] = [textOf(record.result.vehicle.rental_car_zip), Number(record.result.vehicle.rental_car_radius)]
  // Written as a negation because a missing radius becomes NaN, and NaN > 0 is false, as it is for
  // 0 and for negative numbers.
  if (!(radius > 0)) throw new Refusal(422, { status: 'FAIL', message: 'validation-error: radius missing' })
  // The pattern covers the whole text: "8010" and "21079" pass, "210791" and "21 079" don't.
  if (!/^\d{4,5}$/.test(zip))
    throw lacking(call, 'A postcode has four or five digits.', 'Eine Postleitzahl hat vier oder fünf Ziffern.')
  const rentalClass = required(wantedClassOf(record))
  const offers = rentalOffersFor(rentalClass, zip, radius)
  if (offers.length === 0)
    throw lacking(
      call,
      'Nobody rents out cars that near. Widen the search.',
      'So nah vermietet niemand. Suchen Sie in größerem Umkreis.',
    )
  const prices = offers.map(({ price }) => price)
  // The refusal above leaves at least one price, so this never divides by zero. Prices of 60, 75
  // and 90 give 225 / 3 = 75.
  const average = cents(sum(prices) / prices.length)
  const date = new Date().toISOString()
  // The key is the id of the case, so each search takes the place of the one before.
  searches(call).set(record.id, {
    zip,
    radius,
    rentalClass,
    offers,
    average,
    date,
    language: writtenIn(languageOf(call)),
  })
  // The first and last price are the lowest and highest only if rentalOffersFor returns its offers
  // in ascending order of price; nothing is sorted here.
  return success({ offer_min: prices[0], offer_average: average, offer_max: prices.at(-1), link: linkOf(record) })
}

/** To be called after an edit of these results: the document is that of the search from which the rent comes. */
export function noteRent(call: Pick<Call, 'world'>, record: CaseRecord, before: CaseRecord): void {
  const rent = record.result.vehicle.costs_rental_car
  // An edit of some other result must leave the chosen search alone, even if a newer search no
  // longer has this rent.
  if (rent === before.result.vehicle.costs_rental_car) return
  const search = searches(call).get(record.id)
  // The average counts as offered too. The rent is turned into a number because includes compares
  // strictly: "75" would not match 75. A rent that fits no price drops the chosen search.
  const isOffered = search && [search.average, ...search.offers.map(({ price }) => price)].includes(Number(rent))
  if (isOffered) chosenSearches(call).set(record.id, search)
  else chosenSearches(call).delete(record.id)
}

function getDocument(call: Call) {
  const record = caseOf(call)
  const search = chosenSearches(call).get(record.id) ?? searches(call).get(record.id)
  // Without a file name the caller only asks whether a document exists, and an empty object says
  // no. With one, the PDF itself is the answer.
  if (!call.parameters.filename) return search ? { filename, link: linkOf(record) } : {}
  if (!search) throw new Refusal(404, { resultCode: 'DocumentNotAvailable' })
  return pdfAnswer(rentalPricesDocument(call.world, record, search))
}

export const rentalHandlers: Handlers = {
  rentalCarCosts: {
    GET: (call) =>
      changeResults(call, (record) => {
        const wanted = required(wantedClassOf(record))
        const rental_car_group = String(wanted)
        // One that the user has entered himself, also as "04", was not looked up.
        if (Number(record.result.vehicle.rental_car_group) !== wanted) lookUp(record, { rental_car_group })
        return success({ rental_car_group })
      }),
  },
  downtimeCosts: { GET: (call) => keep(call, (record) => required(downtimeOf(record))) },
  rentalPrices: { GET: (call) => success({ rental_car_zip: zipOf(caseOf(call)) }) },
  rentalPricesOffers: { GET: (call) => changeResults(call, (record) => searchOffers(call, record)) },
  rentalCarDocumentMeta: { GET: getDocument },
}
