/** The figures of a report. */
import type { Content } from 'pdfmake'
import type { PrintOrder } from '../handlers/distribution/templates.ts'
import { passages, table } from '../pdf/blocks.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { textOf, wordingOf, type Wording } from './wording.ts'

type Block = keyof CaseRecord['result']
/** Without a kind it is money. */
type Figure = [block: Block, member: string, english: string, german: string, kind?: 'days' | 'text']

const netTaxGross = (block: Block, name: string, english: string, german: string): Figure[] => [
  [block, `${name}_net`, `${english} without tax`, `${german} ohne Steuer`],
  [block, `${name}_tax`, `${english}, tax`, `${german}, Steuer`],
  [block, `${name}_gross`, `${english} with tax`, `${german} mit Steuer`],
]

const figures = {
  repair: [
    ['calculation', 'costs_parts', 'Spare parts', 'Ersatzteile'],
    ['calculation', 'costs_labor', 'Labour', 'Arbeitslohn'],
    ['calculation', 'costs_paint', 'Paintwork', 'Lackierung'],
    ['calculation', 'costs_additional', 'Additional costs', 'Nebenkosten'],
    ...netTaxGross('calculation', 'costs_repair', 'Repair cost', 'Reparaturkosten'),
    ['calculation', 'replacement_parts_tax', 'Tax on exchange parts', 'Altteilsteuer'],
    ['calculation', 'costs_appreciation', 'Betterment', 'Wertverbesserung'],
    ['calculation', 'costs_previous_damage', 'Deduction for earlier damage', 'Abzug für Vorschäden'],
    ...netTaxGross('calculation', 'claims_amount', 'Claim amount', 'Schadenbetrag'),
    ['calculation', 'reduced_market_value', 'Loss in value', 'Wertminderung'],
    ['vehicle', 'duration_repair', 'Duration of the repair', 'Reparaturdauer', 'days'],
  ],
  valuation: [
    ...netTaxGross('valuation', 'replacement_value', 'Replacement value', 'Wiederbeschaffungswert'),
    ['valuation', 'replacement_value_tax_type', 'Taxation', 'Besteuerung', 'text'],
    ['valuation', 'replacement_value_text', 'On the replacement value', 'Zum Wiederbeschaffungswert', 'text'],
    ...netTaxGross('valuation', 'actual_cash_value', 'Actual cash value', 'Zeitwert'),
    ...netTaxGross('valuation', 'purchase_price', 'Dealer’s purchase price', 'Händlereinkaufspreis'),
    ...netTaxGross('valuation', 'selling_price', 'Dealer’s selling price', 'Händlerverkaufspreis'),
    ['vehicle', 'duration_replacement', 'Time to find a replacement', 'Wiederbeschaffungsdauer', 'days'],
    ...netTaxGross('vehicle', 'price_original', 'Price when new', 'Neupreis'),
    ...netTaxGross('vehicle', 'price_market', 'Market price', 'Marktpreis'),
    ...netTaxGross('vehicle', 'price_salvage', 'Salvage value', 'Restwert'),
    ['vehicle', 'price_salvage_text', 'On the salvage value', 'Zum Restwert', 'text'],
  ],
  further: [
    ...netTaxGross('vehicle', 'costs_conversion', 'Conversion', 'Umbaukosten'),
    ['vehicle', 'costs_conversion_text', 'On the conversion', 'Zum Umbau', 'text'],
    ...netTaxGross('vehicle', 'costs_temporary_repair', 'Temporary repair', 'Notreparatur'),
    ...netTaxGross('vehicle', 'costs_disposal', 'Disposal', 'Entsorgung'),
    ['vehicle', 'rental_car_group', 'Rental car class', 'Mietwagenklasse', 'text'],
    ['vehicle', 'costs_rental_car', 'Rental car', 'Mietwagenkosten'],
    ['vehicle', 'costs_contingency', 'Standby costs', 'Vorhaltekosten'],
    ['vehicle', 'downtime_group', 'Loss-of-use class', 'Nutzungsausfallgruppe', 'text'],
    ['vehicle', 'costs_downtime', 'Loss of use', 'Nutzungsausfall'],
  ],
} satisfies Record<string, Figure[]>

const taxTypes = new Map<unknown, [english: string, german: string]>([
  ['differential', ['Margin scheme', 'Differenzbesteuert']],
  ['differential24', ['Margin scheme, 2.4 %', 'Differenzbesteuert, 2,4 %']],
  ['neutral', ['Tax-neutral', 'Steuerneutral']],
  ['regular', ['Standard taxation', 'Regelbesteuert']],
])

/** These stand on the first sheet. */
const headlines = new Set([
  'costs_repair_net',
  'costs_repair_gross',
  'reduced_market_value',
  'duration_repair',
  'replacement_value_gross',
  'duration_replacement',
  'price_salvage_gross',
])

/** A flag that was never set leaves its figure in; false and null take it out. */
export function isPrinted({ result }: CaseRecord, member: string): boolean {
  const flag = (result as Record<string, unknown>)[`print_${member}`]
  return flag === undefined || flag === true
}

function valueOf(record: CaseRecord, [block, member, , , kind]: Figure, { say, money, measure }: Wording): string {
  const values = record.result[block] ?? {}
  const calculated = record.calculation_values_source === 'ZAV' ? values[`${member}_zav`] : undefined
  // The net market price is stored under a name of its own.
  const value = calculated ?? values[member === 'price_market_net' ? 'price_market_nett' : member]
  if (kind === 'days') return measure(value, Number(value) === 1 ? say('day', 'Tag') : say('days', 'Tage'))
  if (kind !== 'text') return money(value)
  if (!member.endsWith('_tax_type')) return textOf(value)
  const [english, german] = taxTypes.get(value) ?? ['', '']
  return say(english, german)
}

function tableOf(order: PrintOrder, title: string, wanted: Figure[]): Content[] {
  const wording = wordingOf(order)
  const rowsOf = (some: Figure[]) =>
    some
      .filter(([, member]) => isPrinted(order.record, member))
      .map((figure): [string, string] => [wording.say(figure[2], figure[3]), valueOf(order.record, figure, wording)])
      .filter(([, value]) => value)
  // Among the amounts, sentences would squeeze the names into a narrow strip.
  const isRemark = ([, member]: Figure): boolean => member.endsWith('_text')
  const rows = rowsOf(wanted.filter((figure) => !isRemark(figure)))
  const columns = [
    { title, isWide: true },
    { title: '', isNumber: true },
  ]
  return [...(rows.length > 0 ? [table(columns, rows)] : []), ...passages(rowsOf(wanted.filter(isRemark)))]
}

export const summaryOf = (order: PrintOrder): Content[] =>
  tableOf(
    order,
    wordingOf(order).say('Main figures', 'Wichtigste Beträge'),
    Object.values<Figure[]>(figures)
      .flat()
      .filter(([, member]) => headlines.has(member)),
  )

export function resultsOf(order: PrintOrder): Content[] {
  const { say } = wordingOf(order)
  return [
    ...tableOf(order, say('Repair', 'Reparatur'), figures.repair),
    ...tableOf(order, say('Value of the vehicle', 'Fahrzeugwert'), figures.valuation),
    ...tableOf(order, say('Further costs', 'Weitere Kosten'), figures.further),
  ]
}

/** The highest first. They would give the salvage value away, so they go with it. */
export function bidsOf(order: PrintOrder): Content[] {
  const { record } = order
  const { say, day, money } = wordingOf(order)
  const bids = (record.salvage.bids ?? []) as Record<string, unknown>[]
  if (bids.length === 0 || !['price_salvage_gross', 'price_salvage_net'].some((member) => isPrinted(record, member)))
    return []
  const rows = bids
    .toSorted((a, b) => Number(b.amount) - Number(a.amount))
    .map(({ bidder_name, date_of_bid, amount }) => [textOf(bidder_name), day(date_of_bid), money(amount)])
  return [
    table(
      [
        { title: say('Bidder', 'Bieter'), isWide: true },
        { title: say('Date', 'Datum') },
        { title: say('Bid', 'Gebot'), isNumber: true },
      ],
      rows,
    ),
  ]
}
