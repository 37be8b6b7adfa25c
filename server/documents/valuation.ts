/** The documents of a valuation, from the short certificate to the protocol of every step. They arrange what the last run has found. */
import type { Content } from 'pdfmake'
import type { ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { sidesIn } from '../../www/app/results/taxationFormula.ts'
import type { ValuationDocumentRecord, ValuationResults, ValueLine } from '../../www/app/valuation/types.ts'
import type { DocumentTemplate } from './template.ts'
import { partyIn } from '../contracts/fromCase.ts'
import { facts, heading, passages, signature, sums, table, type Fact } from '../pdf/blocks.ts'
import type { PdfDocument } from '../pdf/document.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { bodiesOf, wholeTitleOf } from '../valuation/bodies.ts'
import { leftOutOfValue, lastResultsOf } from '../valuation/caseResults.ts'
import { doubtsAboutDeduction } from '../valuation/deductedCosts.ts'
import {
  areOwnersUnknown,
  changesInValue,
  countedOwners,
  dateOf,
  detailsOf,
  entriesOf,
  isManual,
  remarkOn,
} from '../valuation/entries.ts'
import { valuedItems, worthOf } from '../valuation/equipment.ts'
import { offersFor } from '../valuation/view.ts'
import { wordingIn, type Wording } from '../vehicleCatalogue/types.ts'
import { earlierDamageOf, vehicleOf } from './findings.ts'
import { deductionNotices } from './outdatedNotice.ts'
import { inOwnLanguage, wordingOf, type AboutCase } from './wording.ts'
import { joined, textOf } from '../joined.ts'

/**
 * Chapters share one signature, so a kind of document is just a list of them in print order. A
 * chapter with nothing to tell returns an empty list, as details does without rows.
 */
type Chapter = (about: AboutCase, results: ValuationResults) => Content[]

/**
 * The first word is a field of the results, and with _gross added it names the gross amount. The
 * other two are the English and German names. Replacement and selling read the same field,
 * sales_price, and differ only in what they are called.
 */
const prices = {
  replacement: ['sales_price', 'Replacement value', 'Wiederbeschaffungswert'],
  actual: ['actual_cash_value', 'Actual cash value', 'Zeitwert'],
  purchase: ['purchase_price', 'Dealer’s purchase price', 'Händlereinkaufswert'],
  selling: ['sales_price', 'Dealer’s selling price', 'Händlerverkaufswert'],
  market: ['market_value', 'Market value', 'Marktwert'],
} as const

/**
 * Turns the value asked for in the entries into the prices that are printed. One choice can ask
 * for two prices, which then appear in this order. A choice without a line here falls back to the
 * replacement value in pricesAsked.
 */
const pricesByIndication: Partial<Record<string, (keyof typeof prices)[]>> = {
  ActualCashValue: ['actual'],
  ValuesDealerProcurementPrice: ['purchase'],
  ValuesDealerSalesPrice: ['selling'],
  ValuesDealerProcurementPriceAndDealerSalesPrice: ['purchase', 'selling'],
  ValueAccordingToMarket: ['market'],
}

/**
 * Only the exceptions are listed. For any other tax type the order chapter prints standard
 * taxation, so a new special type needs a line here or it is printed as standard.
 */
const taxTypes: Partial<Record<string, Wording>> = {
  differential: ['Margin scheme', 'Differenzbesteuert'],
  differential24: ['Margin scheme, 2.4 %', 'Differenzbesteuert, 2,4 %'],
  neutral: ['Tax-neutral', 'Steuerneutral'],
}

/**
 * The order of these keys is the order of the steps in the printed calculation, which walks
 * through them with Object.keys. The names also head the single items in details and the passages
 * in changes. The Record type demands a name for each line of the value.
 */
const lineNames: Record<ValueLine, Wording> = {
  base_price: ['Base value', 'Grundwert'],
  initial_registration_correction: ['Month of first registration', 'Monat der Erstzulassung'],
  mileage_correction: ['Mileage', 'Laufleistung'],
  owner_correction: ['Owners', 'Halter'],
  condition_correction: ['Condition', 'Zustand'],
  equipment: ['Extras', 'Sonder- und Zusatzausstattung'],
  tires_correction: ['Tyres', 'Bereifung'],
  bodies_value: ['Bodies', 'Aufbauten'],
  increase_in_value: ['Increase in value', 'Werterhöhung'],
  decrease_in_value: ['Decrease in value', 'Wertminderung'],
}

const order: Chapter = (about, { tax_type }) => {
  const { record, language } = about
  const { say, day } = wordingOf(about)
  // The party CU comes first, and VO stands in only where the case has no CU. With neither, both
  // names are undefined and the fact has no name to show.
  const customer = partyIn(record, 'CU') ?? partyIn(record, 'VO')
  return [
    facts([
      [say('Our reference', 'Unser Zeichen'), record.admin_data.case_no],
      [say('Customer', 'Auftraggeber'), joined([customer?.name1, customer?.name2])],
      [say('Assessor', 'Sachverständiger'), record.admin_data.assessor],
      [say('Valuation date', 'Bewertungsstichtag'), day(dateOf(record))],
      [say('Basis', 'Grundlage'), isManual(record) ? say('Manual', 'Manuell') : say('Catalogue', 'Katalog')],
      [
        say('Taxation', 'Besteuerung'),
        wordingIn(language, taxTypes[tax_type] ?? ['Standard taxation', 'Regelbesteuert']),
      ],
    ]),
  ]
}

/** Whoever buys by the value must know of earlier damage. */
const vehicle: Chapter = (about) => [
  heading(wordingOf(about).say('Vehicle', 'Fahrzeug')),
  ...vehicleOf(about),
  ...passages(earlierDamageOf(about)),
]

const condition: Chapter = (about) => {
  const { valuation, vehicle_data: data } = about.record
  const { say, day, measure } = wordingOf(about)
  // Unknown owners are told in words, because a number would claim a count that nobody has made.
  // Otherwise the counted owners are written in the number format of the document's language.
  const owners = areOwnersUnknown(data) ? say('Not known', 'Unbekannt') : measure(countedOwners(data))
  return [
    heading(say('Condition', 'Zustand')),
    facts([
      [say('Owners', 'Halter'), owners],
      [say('General condition', 'Allgemeinzustand'), textOf(data.vehicle_state_zav_value)],
      [say('Accident damage', 'Unfallschaden'), textOf(valuation.accident_damage)],
      [say('Deregistered on', 'Außer Betrieb seit'), day(data.vehicle_deregistration)],
    ]),
    ...passages([
      [say('On the condition', 'Zum Zustand'), textOf(valuation.condition_comment)],
      [say('On the increase in value', 'Zur Werterhöhung'), textOf(remarkOn(about.record, 'increase'))],
      [say('On the decrease in value', 'Zur Wertminderung'), textOf(remarkOn(about.record, 'decrease'))],
    ]),
  ]
}

/** What stands behind the lines of the calculation. */
const details: Chapter = (about, results) => {
  const { record, language } = about
  const { say, money } = wordingOf(about)
  // Results keep the title that a body had when the vehicle was valued. The full title from the
  // case is preferred, and the kept one is used when no body with that id is in the case now.
  const titles = new Map(bodiesOf(record).map((body) => [body.id, wholeTitleOf(body)]))
  // Rows come from three sources in a fixed order: valued equipment, bodies, then the single
  // reasons for an increase or decrease. Only equipment has a price when new, so the others leave
  // the middle cell empty to stay in step with the columns. Reasons for a decrease are entered as
  // positive amounts and turned negative here: 2500 for damp becomes -2500.
  const rows = [
    ...valuedItems(record.vehicle_data.vehicle_equipment).map((item) => {
      const { price, value } = worthOf(record, item)
      return [item.description, money(price), money(value)]
    }),
    ...results.bodies.map(({ id, title, value_gross }) => [titles.get(id) ?? title, '', money(value_gross)]),
    ...changesInValue.flatMap((change) =>
      detailsOf(record, change).map(({ description, gross }) => [
        `${wordingIn(language, lineNames[`${change}_in_value`])}: ${description}`,
        '',
        money(change === 'decrease' ? -gross : gross),
      ]),
    ),
  ]
  const columns = [
    { title: say('Item', 'Position'), isWide: true },
    { title: say('Price when new, gross', 'Neupreis brutto'), isNumber: true },
    { title: say('Value, gross', 'Wert brutto'), isNumber: true },
  ]
  // Without rows the heading goes as well, so that no empty table is printed.
  return rows.length > 0 ? [heading(say('Items in detail', 'Positionen im Einzelnen')), table(columns, rows)] : []
}

const calculation: Chapter = (about, results) => {
  const { say, money } = wordingOf(about)
  // A step that changed nothing is dropped. The test is made on the net amount while the table
  // prints the gross one, which has the same name with _gross added.
  const lines = (Object.keys(lineNames) as ValueLine[]).filter((line) => results[line] !== 0)
  // This only changes the label of the selling price. The amount is taken from the results in both
  // cases.
  const isOwnPrice = entriesOf(about.record).values_source === 'ASSESSOR'
  const salesPrice = isOwnPrice
    ? say('Selling price, set by the assessor', 'Verkaufswert laut Sachverständigem')
    : say('Selling price, rounded', 'Verkaufswert, gerundet')
  // Negated because it stands among the sums as a deduction. It is built in any case but joins the
  // sums below only when repair costs are above zero.
  const repair = { name: say('Repair costs', 'Reparaturkosten'), amount: money(-results.repair_costs_gross) }
  // The sums lead from the total of the steps to the selling price, then down by trade margin and
  // repair costs to the purchase price. A margin set by the assessor goes before the computed one,
  // even when it is 0, since ?? passes over only null and undefined.
  const stack = [
    heading(say('How the value comes about', 'Wertermittlung')),
    facts([
      [
        say('Price when new, without extras, gross', 'Neupreis ohne Ausstattung, brutto'),
        money(results.original_price_gross),
      ],
    ]),
    table(
      [
        { title: say('Step', 'Schritt'), isWide: true },
        { title: say('Gross', 'Brutto'), isNumber: true },
      ],
      lines.map((line) => [wordingIn(about.language, lineNames[line]), money(results[`${line}_gross`])]),
    ),
    sums([
      { name: say('Sum', 'Summe'), amount: money(results.total_gross) },
      { name: salesPrice, amount: money(results.sales_price_gross), isTotal: true },
      {
        name: say('Trade margin', 'Handelsspanne'),
        amount: money(-(results.margin_assessor_gross ?? results.margin_gross)),
      },
      ...(results.repair_costs > 0 ? [repair] : []),
      { name: say(prices.purchase[1], prices.purchase[2]), amount: money(results.purchase_price_gross), isTotal: true },
    ]),
  ]
  // It is never longer than half a sheet, and is read as one sum.
  return [{ stack, unbreakable: true }]
}

/**
 * Decides which prices the result chapter prints and whether notices about deducted costs are
 * needed, so both must ask here. The product ZAV_BAFA always gets the purchase price, whatever
 * indication is entered. A missing indication becomes the text "undefined", finds no entry and
 * ends as the replacement value.
 */
function pricesAsked(record: CaseRecord): (keyof typeof prices)[] {
  const { product, zav_valueindication } = entriesOf(record)
  const asked = product === 'ZAV_BAFA' ? 'ValuesDealerProcurementPrice' : String(zav_valueindication)
  return pricesByIndication[asked] ?? ['replacement']
}

/** Whoever reads those values would deduct the damage once more. */
export function deductedRepair(about: AboutCase, { repair_costs_gross }: ValuationResults): Fact {
  // With nothing deducted the text is empty. For 1190 it begins with "1.190,00 EUR with tax".
  const { say, money } = wordingOf(about)
  const cost = money(repair_costs_gross)
  const text = say(
    `${cost} with tax are off purchase price, actual cash value and market value.`,
    `${cost} brutto sind von Einkaufswert, Zeitwert und Marktwert abgezogen.`,
  )
  return [say('Repair costs deducted', 'Abgezogene Reparaturkosten'), repair_costs_gross > 0 ? text : '']
}

/**
 * Names the block of the case's own results that belongs to each price. Here replacement and
 * selling are told apart, although both are printed from sales_price. The satisfies clause makes
 * the compiler ask for a block when a price is added.
 */
const resultOf = {
  replacement: 'replacement_value',
  actual: 'actual_cash_value',
  purchase: 'purchase_price',
  selling: 'selling_price',
  market: 'price_market',
} as const satisfies Record<keyof typeof prices, ResultBlock>

/** Who corrects a value in the results leaves the valuation as it was found, and the report tells the corrected one. */
function correctedSince(about: AboutCase, key: keyof typeof prices, found: number): string {
  const { say, money } = wordingOf(about)
  // The case's amount is compared with the one that the valuation found. If the case has none, or
  // the same, there is nothing to tell. Found 12000 and now 11500 gives a sentence that names
  // 11.500,00 EUR.
  const { gross } = sidesIn(about.record.result, resultOf[key])
  if (gross === undefined || gross === found) return ''
  return say(
    `The case goes by another amount: ${money(gross)} gross.`,
    `Für den Fall gilt ein anderer Betrag: ${money(gross)} brutto.`,
  )
}

/**
 * True for actual, purchase and market. Replacement and selling both read sales_price, from which
 * the repair costs have not been taken.
 */
const isLessRepair = (price: keyof typeof prices): boolean => prices[price][0] !== 'sales_price'

const result: Chapter = (about, results) => {
  const { say, money } = wordingOf(about)
  const entries = entriesOf(about.record)
  // Each price gives two rows, net and then gross, with the gross one set as the total. A choice
  // of purchase and selling price therefore prints four rows.
  const rows = pricesAsked(about.record).flatMap((key) => {
    const [name, english, german] = prices[key]
    return [
      { name: say(`${english}, net`, `${german} netto`), amount: money(results[name]) },
      { name: say(`${english}, gross`, `${german} brutto`), amount: money(results[`${name}_gross`]), isTotal: true },
    ]
  })
  const confirmation = entries.sales_price_assessor_confirmation
    ? say('Confirmed by the assessor.', 'Vom Sachverständigen bestätigt.')
    : ''
  // The comment and the confirmation belong to a price that the assessor has set. They may still
  // be stored when the value comes from elsewhere, so the source is checked before they are
  // printed.
  const reason =
    entries.values_source === 'ASSESSOR' ? joined([textOf(entries.sales_price_other_comment), confirmation], '\n') : ''
  // Corrections are told per price, but the deducted repair only once, even if several of the
  // prices are less by it. It is left out when only replacement or selling price is asked for.
  return [
    heading(say('Result', 'Ergebnis')),
    sums(rows),
    ...passages([
      ...pricesAsked(about.record).map((key): Fact => {
        const [name, english, german] = prices[key]
        return [say(english, german), correctedSince(about, key, results[`${name}_gross`])]
      }),
      ...(pricesAsked(about.record).some(isLessRepair) ? [deductedRepair(about, results)] : []),
      [say('Not included in the value', 'Nicht mitbewertet'), leftOutOfValue(about.record, say)],
      [say('On the value', 'Zum Wert'), reason],
    ]),
  ]
}

/** For documents without the single steps: whoever is paid by the value must see what else has raised or lowered it, such as damp in a motorhome. */
const changes: Chapter = ({ world, record, language }, results) => {
  // A price set by the assessor does not come from the steps, so saying that their changes are
  // counted in it would be untrue.
  if (entriesOf(record).values_source === 'ASSESSOR') return []
  const { say, money } = wordingOf({ world, record, language })
  return passages(
    changesInValue.map((change): Fact => {
      // The amount is printed without its sign, because the name already says whether the value
      // rose or fell. Reasons of 2500 and 300 that lower the value appear as one amount of
      // 2.800,00 EUR, followed by their descriptions.
      const [name, amount] = [`${change}_in_value` as const, Math.abs(results[`${change}_in_value_gross`])]
      const reasons = detailsOf(record, change).map(({ description }) => description)
      const text = joined(
        [
          say(`${money(amount)} gross, counted above`, `${money(amount)} brutto, oben berücksichtigt`),
          joined(reasons, ', '),
        ],
        ': ',
      )
      return [wordingIn(language, lineNames[name]), amount > 0 ? text : '']
    }),
  )
}

const closing: Chapter = (about) => {
  const { say, company } = wordingOf(about)
  const assurance = say(
    'This valuation was made impartially and to the best of our knowledge.',
    'Diese Bewertung wurde unparteiisch und nach bestem Wissen und Gewissen erstellt.',
  )
  // The assessor stands above the company, on separate lines under the assurance.
  const signed = joined([about.record.admin_data.assessor, company], '\n')
  return [signature(assurance, signed)]
}

/**
 * The keys are the categories under which the case stores its documents, and their lower-case form
 * becomes part of the template key, so renaming one loses the link to stored documents. Kinds
 * without the calculation chapter carry changes instead, since they would otherwise not show what
 * raised or lowered the value.
 */
export const valuationDocumentKinds: Partial<Record<string, { title: Wording; chapters: Chapter[] }>> = {
  DOCUMENT: {
    title: ['Vehicle valuation', 'Fahrzeugbewertung'],
    chapters: [order, result, changes, vehicle, condition],
  },
  ESTIMATION_CERTIFICATE: {
    title: ['Valuation certificate', 'Schätzungsurkunde'],
    chapters: [order, vehicle, result, changes, closing],
  },
  EXPERTISE: {
    title: ['Valuation report', 'Bewertungsgutachten'],
    chapters: [order, result, vehicle, condition, details, calculation, closing],
  },
  PROTOCOL: {
    title: ['Valuation protocol', 'Bewertungsprotokoll'],
    chapters: [order, vehicle, details, calculation, result],
  },
  BAFA: {
    title: ['Valuation for the purchase grant', 'Bewertung für die Kaufförderung'],
    chapters: [order, vehicle, condition, calculation, result, closing],
  },
}

/**
 * Only a document in the state READY counts. A case without a list of documents has none.
 */
const hasDocument = ({ valuation }: CaseRecord, category: string): boolean =>
  ((valuation.documents ?? []) as ValuationDocumentRecord[]).some(
    (document) => document.category === category && document.state === 'READY',
  )

/** Of what was deducted, where a document names a value that is less by it. */
function noticesFor({ world, record, language }: AboutCase, chapters: Chapter[]): Content[] {
  // The calculation chapter ends with the purchase price, which is less by the repair, so its
  // documents need the notices whichever price was asked for. Chapters are compared by identity,
  // so the list must hold the very same function.
  const isLess = chapters.includes(calculation) || pricesAsked(record).some(isLessRepair)
  return isLess ? deductionNotices(doubtsAboutDeduction(world.store, record), language) : []
}

/** For a case that has been valued. */
export function valuationDocument(ordered: AboutCase, category: string): PdfDocument {
  // From here on a translated copy of the record is used, and the stored case keeps its own words.
  // The chapters must get this copy, not the ordered one.
  const about = inOwnLanguage(ordered)
  const { record, language } = about
  // The category must be a key of valuationDocumentKinds. Any other fails here, as there is
  // nothing to take apart.
  const { title, chapters } = valuationDocumentKinds[category]!
  // Notices go before the first chapter, so the reader meets them ahead of the amounts. The case
  // must have results from a run, because the chapters read them without checking.
  const content = [
    ...noticesFor(about, chapters),
    ...chapters.flatMap((chapter) => chapter(about, lastResultsOf(record)!)),
  ]
  const sections = [{ title: wordingIn(language, title), content }]
  return { language, sender: wordingOf(about).company, reference: record.admin_data.case_no, sections }
}

/** Each document that was made of the valuation can be sent, too. */
export const valuationDocumentsForJobs = Object.entries(valuationDocumentKinds).map(
  ([category, kind]): DocumentTemplate => ({
    key: `valuation-${category.toLowerCase()}`,
    name: { en: kind!.title[0], de: kind!.title[1] },
    category: 'ASSESSMENT',
    // A template is offered only once the case has a finished document of the same category.
    isOfferedFor: (_world, record) => hasDocument(record, category),
    sections(order) {
      const { record, document, world } = order
      const { say } = wordingOf(order)
      // Asked again when the document is made, because the case may have changed since the
      // template was offered. A missing document and an outdated valuation end with the same
      // message.
      if (!hasDocument(record, category) || offersFor(world.store, record).outdated)
        throw new Error(
          say(
            'The valuation has changed since. Value the vehicle again and create this document anew.',
            'Die Bewertung wurde seitdem geändert. Bewerten Sie erneut und erstellen Sie dieses Dokument neu.',
          ),
        )
      const mark = document.copy ? say(' (copy)', ' (Kopie)') : ''
      // Only the sections are passed on, with the mark for a copy added to their titles. Sender
      // and reference of the document are not used here.
      return valuationDocument(order, category).sections.map((section) => ({ ...section, title: section.title + mark }))
    },
  }),
)
