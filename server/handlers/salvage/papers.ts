/** The documents of a salvage request. */
import { isDeepStrictEqual } from 'node:util'
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import type { WrittenLanguage } from '../../language.ts'
import type { MarketId } from '../../../www/app/salvage/marketsFormula.ts'
import { photoToPrint } from '../../documents/casePhotos.ts'
import { earlierDamageOf, mileageOf } from '../../documents/findings.ts'
import { bidderOf } from '../../documents/results.ts'
import type { DocumentTemplate } from '../../documents/template.ts'
import { wordingOf, type AboutCase } from '../../documents/wording.ts'
import { joined } from '../../joined.ts'
import { localTime } from '../../localTime.ts'
import { facts, passages, table } from '../../pdf/blocks.ts'
import type { PdfDocument, PdfSection } from '../../pdf/document.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { blankParticipant } from '../../samples/parties.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import { offerOf, offerPhotosOf } from './offer.ts'
import { bidsIn, entriesOf, held, marketNames, offeredTo } from '../../results/bids.ts'

const onPaper = (about: AboutCase, sections: PdfSection[]): PdfDocument => ({
  language: about.language,
  sender: wordingOf(about).company,
  reference: about.record.admin_data.case_no,
  sections,
})

/**
 * Gearbox and taxation codes share one map, since no code occurs in both. The keys are `unknown`
 * so that a stored value can be looked up as it is; a code that isn't listed gives undefined.
 */
const carValueWords = new Map<unknown, Record<WrittenLanguage, string>>([
  ['MANUAL', { en: 'Manual', de: 'Schaltgetriebe' }],
  ['AUTOMATIC', { en: 'Automatic', de: 'Automatik' }],
  ['REGULAR', { en: 'VAT can be shown', de: 'MwSt. ausweisbar' }],
  ['MARGIN', { en: 'Margin scheme', de: 'Differenzbesteuert' }],
  ['NONE', { en: 'Private sale', de: 'Privatverkauf' }],
])

/** What only CarValue asks for. By the taxation its bidders know what a gross bid costs them. */
function carValueFacts(about: AboutCase): [label: string, value: string | undefined][] {
  const { say, day, measure } = wordingOf(about)
  const entries = entriesOf(about.record)
  const word = (code: unknown): string | undefined => carValueWords.get(code)?.[about.language]
  // The rate is printed for REGULAR only. One that was entered before the taxation changed to
  // MARGIN or NONE thus stays off the paper, in line with `missingFor`, which asks for no rate
  // there.
  return [
    [say('Insurer', 'Versicherung'), entries.insurance?.value],
    [say('Gearbox', 'Getriebe'), word(entries.cv_gear_type_value)],
    [say('Taxation', 'Besteuerung'), word(entries.cv_vat_type)],
    [say('VAT rate', 'MwSt.-Satz'), entries.cv_vat_type === 'REGULAR' ? measure(entries.cv_vat_rate, '%') : ''],
    [say('Registration valid until', 'Zulassung gültig bis'), day(entries.cv_registration_expire_date)],
    [say('Registered abroad on', 'Im Ausland zugelassen am'), day(entries.cv_foreign_registration_date)],
  ]
}

/**
 * Writes what one market receives, from the record as it is at the call. `transfer` keeps the
 * finished PDF as the proof of what was sent, so later edits of the case don't show in it.
 */
export async function offerDocument(about: AboutCase, id: MarketId): Promise<PdfDocument> {
  const { record, language } = about
  const { say, day, money } = wordingOf(about)
  const offer = offerOf(about)
  // Taken from what `schedule` stored for this market, not from `offer.valid_until`. If the case
  // has a number of hours, the latter would be counted anew from now and differ from the promised
  // end.
  const until = held(record, id, 'valid_until')
  // Turns a code into a name in the language of the paper: DE becomes "Germany" or "Deutschland".
  // The guard skips a missing country, for which there is nothing to look up.
  const country =
    offer.location_country && new Intl.DisplayNames(language, { type: 'region' }).of(offer.location_country)
  // `Promise.all` keeps the photos in order though they are prepared side by side. If one fails,
  // the whole document fails, and `transfer` records that as ERROR_TRANSFERRING.
  const photos = await Promise.all(offerPhotosOf(record).map((file) => photoToPrint(about, file, file.description)))
  const { photoPages } = await import('../../pdf/photos.ts')
  const content = [
    facts([
      [say('Sent to', 'Gesendet an'), marketNames[id][language]],
      [say('Sent on', 'Gesendet am'), day(new Date().toISOString())],
      [say('Bids until', 'Gebote bis'), until && `${day(until)} ${localTime(until)}`],
      // As such a bid becomes the salvage value.
      [say('Your bid', 'Ihr Gebot'), say('Gross, please', 'Bitte brutto')],
      [say('Vehicle', 'Fahrzeug'), offer.vehicle],
      [say('Bodies', 'Aufbauten'), offer.bodies],
      [say('VIN', 'FIN'), offer.vin],
      [say('First registration', 'Erstzulassung'), day(offer.first_registration)],
      ...mileageOf(about),
      [say('Location', 'Standort'), joined([offer.location_postalcode, country], ', ')],
      [say('Replacement value, gross', 'Wiederbeschaffungswert, brutto'), money(offer.replacement_value)],
      [say('Repair cost, gross', 'Reparaturkosten, brutto'), money(offer.repair_cost)],
      [
        say('Seller deducts input tax', 'Verkäufer ist vorsteuerabzugsberechtigt'),
        offer.deducts_tax && say('Yes', 'Ja'),
      ],
      ...(id === 'carvalue' ? carValueFacts(about) : []),
    ]),
    ...passages([
      [say('Description of the damage', 'Schadenbeschreibung'), offer.damage_description],
      ...earlierDamageOf(about),
      [say('Comment', 'Bemerkung'), offer.comment],
    ]),
    ...(await photoPages(photos)),
  ]
  return onPaper(about, [{ title: say('Request for bids', 'Restwertanfrage'), content }])
}

/**
 * Made afresh at each download, unlike the stored proof of sending, so it shows the bids as they
 * stand now, withdrawn ones included.
 */
export function bidsDocument(about: AboutCase, id: MarketId): PdfDocument {
  const { record, language } = about
  const { say, day, money, measure } = wordingOf(about)
  // What this market was offered is the yardstick: a row below mentions vehicle, mileage or repair
  // cost only where its bid rests on something else.
  const { vehicle: offered, mileage: offeredMileage, repair_cost: offeredCost } = offeredTo(record, id)
  // Highest bid first. A bid without a value of its own takes over the offered one, compares as
  // equal and gets no remark. With 8000 offered as repair cost, a bid made at 9500 gets an extra
  // line, one without a figure gets none. Mileage is an object, so `!==` would tell even equal
  // copies apart; hence the deep comparison.
  const rows = bidsIn(record)
    .filter(({ provider }) => provider === id)
    .toSorted((a, b) => Number(b.amount) - Number(a.amount))
    .map(({ vehicle = offered, mileage = offeredMileage, repair_cost = offeredCost, ...bid }) => [
      joined(
        [
          bidderOf(bid),
          vehicle !== offered && say(`For ${vehicle}`, `Für ${vehicle}`),
          !isDeepStrictEqual(mileage, offeredMileage) &&
            joined([say('At', 'Bei'), measure(mileage?.value, mileage?.unit)]),
          repair_cost !== offeredCost && joined([say('Repair cost', 'Reparaturkosten'), money(repair_cost)]),
          bid.withdrawn && say('Request cancelled', 'Anfrage storniert'),
        ],
        '\n',
      ),
      day(bid.date_of_bid),
      day(bid.date_valid_until),
      money(bid.amount),
    ])
  const content = [
    facts([
      [say('Market', 'Börse'), marketNames[id][language]],
      [say('Number of the request', 'Nummer der Anfrage'), held(record, id, 'id_external')],
      [say('Vehicle', 'Fahrzeug'), offered],
      [say('Mileage', 'Laufleistung'), measure(offeredMileage?.value, offeredMileage?.unit)],
      [say('Repair cost, gross', 'Reparaturkosten, brutto'), money(offeredCost)],
    ]),
    table(
      [
        { title: say('Bidder', 'Bieter'), isWide: true },
        { title: say('Date', 'Datum') },
        { title: say('Valid until', 'Gültig bis') },
        { title: say('Bid, gross', 'Gebot, brutto'), isNumber: true },
      ],
      rows,
    ),
  ]
  return onPaper(about, [{ title: say('Bids', 'Gebote'), content }])
}

/** What strangers may read of a case: neither its parties nor what leads to them. */
export function forStrangers(record: CaseRecord): CaseRecord {
  // Of `admin_data` only the five members named here get through. `vehicle_data` works the other
  // way round: all but the two plates pass, as does the rest of the record, so a new member there
  // reaches the buyers unless it is taken out here.
  const { creation_date, case_last_modification_date, case_no, assessor, office } = record.admin_data
  const { vehicle_plate_number: _, vehicle_plate_number_opponent: __, ...vehicle_data } = record.vehicle_data
  // The copy is shallow: the case itself keeps its parties and plates, but nested objects are
  // shared with it, so the result is for reading only.
  return {
    ...record,
    admin_data: { creation_date, case_last_modification_date, case_no, assessor, office },
    vehicle_data,
    participants: { participants: [] },
  }
}

/** A letter to all buyers at once. It belongs to no job, so it has none of a job's options. */
export async function letterDocument(
  about: AboutCase,
  template: DocumentTemplate,
  userId: string,
): Promise<PdfDocument> {
  const { record, language } = about
  // `caseField` gets a path and a language but no record, so this holds the fields as a text names
  // them, not this case's values. It replaces the plate's field below, because `forStrangers` has
  // removed the plate.
  const name = ['vehicle/manufacturer', 'vehicle/model'].map((path) => caseField(path, language)).join(' ')
  // The stripped record must come after the spread, or the template would see the full one. As one
  // letter goes to all buyers, the addressee is a blank participant that bears the market's name.
  // A template without free text gets an empty string.
  const sections = await template.sections({
    ...about,
    record: forStrangers(record),
    userId,
    participant: { ...blankParticipant(record.id, '', []), name1: marketNames.regional[language] },
    job: {},
    document: { document_date: new Date().toISOString() } as JobDocumentRecord,
    freeText: template.freeText?.[language].replaceAll(caseField('vehicle/plate', language), name) ?? '',
  })
  return onPaper(about, sections)
}
