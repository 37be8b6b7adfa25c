/** The calculation as it is put on paper: every position with its amounts, and what they add up to. */
import type { Language } from '../handler.ts'
import type { PdfColumn, SumRow } from '../pdf/blocks.ts'
import { listedWorkOf } from './catalogue.ts'
import type { Adjustment, CostLine, Costs, Deduction, RateDeduction, SumName } from './costs.ts'
import { exact } from '../costRates/rates.ts'
import { deductedFrom } from './lineDeductions.ts'
import { sum } from './money.ts'
import { discountNote } from './result/positions.ts'
import { colonIn, textIn, type Text } from '../language.ts'

const text = (en: string, de: string): Text => ({ en, de })

/** Calibrating a camera is stored like a new part, and measuring the axles like a refitted one. */
const codeOf = ({ position }: CostLine): string =>
  /^[EA]$/.test(position.repairCode ?? '') && listedWorkOf(position) ? '' : (position.repairCode ?? '')

/**
 * A column of the table of lines. A string from `value` is printed as it is, while `cell` in
 * `lineTable` formats a number and leaves a zero blank, so an amount has to be returned
 * unformatted.
 */
interface Column {
  title: Text
  value(line: CostLine, language: Language, currency: string): string | number
  /** How an amount came about; only the protocol tells it. */
  isDetail?: boolean
  /**
   * Hours, which `lineTable` turns into units, title included, when the costs name a number of
   * units per hour.
   */
  isTime?: boolean
  isText?: boolean
  /**
   * Left out unless the caller of `lineTable` asks for part numbers, which `calculationReport`
   * does not.
   */
  isPartNumber?: boolean
}

/** `pieces` follows the name. */
export function describe(line: CostLine, language: Language, currency: string, pieces = ''): string {
  const { name, remark, parts, additional, paintDiscount } = line
  const number = (value: number): string => value.toLocaleString(localeFor(language, currency))
  // The note is asked for when the line has a price or a paint discount; a line of labour alone
  // goes without.
  const note = parts || additional || paintDiscount ? discountNote(line, { number }) : ''
  const named = textIn(language, name) + pieces + note
  return remark ? `${named}\n${textIn(language, remark)}` : named
}

/** The table has no columns for quantity and unit price, and its price is that of all pieces. */
function describeWithPieces(line: CostLine, language: Language, currency: string): string {
  const { quantity, unitPrice } = line
  // Two pieces at 10 in euros add ", 2 × 10,00" to the name. For one piece that would repeat the
  // price column, and without a unit price it would show a zero.
  const isPlain = quantity === 1 || !unitPrice
  const pieces = `, ${quantity.toLocaleString(localeFor(language, currency))} × ${formatted(unitPrice, language, currency)}`
  return describe(line, language, currency, isPlain ? '' : pieces)
}

/**
 * The order here is the order on paper, and the first column becomes the wide one. A column of
 * text needs `isText`, or else `lineTable` marks it as a number.
 */
const columns: Column[] = [
  { title: text('Part or work', 'Teil oder Arbeit'), value: describeWithPieces, isText: true },
  {
    title: text('Part number', 'Teilenummer'),
    value: ({ partNumber }) => partNumber ?? '',
    isText: true,
    isPartNumber: true,
  },
  { title: text('Code', 'Code'), value: codeOf, isText: true },
  { title: text('Price', 'Preis'), value: ({ parts, additional }) => parts + additional },
  {
    title: text('Hours', 'Stunden'),
    // Work and paint hours share one cell, so 2 and 1.5 give 3.5, although their amounts stand in
    // separate columns further on.
    value: ({ hours, paintHours }) => hours + paintHours,
    isDetail: true,
    isTime: true,
  },
  {
    title: text('Per hour', 'Je Stunde'),
    // A flat amount has none.
    value: ({ hours, paintHours, wage, paintWage }) => (hours || paintHours ? wage || paintWage : 0),
    isDetail: true,
  },
  { title: text('Labour', 'Arbeit'), value: ({ labor }) => labor },
  { title: text('Painting', 'Lackierung'), value: ({ paintLabor }) => paintLabor },
  { title: text('Paint material', 'Lackmaterial'), value: ({ paintMaterial }) => paintMaterial },
]

/**
 * `sumRows` walks these keys in order, so moving one moves its rows in the totals. Each key is
 * also the field of a `CostLine` that is added up there. The total has no entry, since its rows
 * are written separately.
 */
export const sumNames: Record<Exclude<SumName, 'total'>, Text> = {
  parts: text('Parts', 'Teile'),
  additional: text('Additional costs', 'Nebenkosten'),
  labor: text('Labour', 'Arbeit'),
  paintLabor: text('Painting', 'Lackierung'),
  paintMaterial: text('Paint material', 'Lackmaterial'),
}

const adjustmentNames: Record<Adjustment['kind'], Text> = {
  surcharge: text('Price adjustment', 'Auf-/Abschlag'),
  discount: text('Discount', 'Rabatt'),
  step: text('Graduated rate', 'Staffel'),
  lumpSum: text('Difference to the lump sum', 'Differenz zur Pauschale'),
  notCharged: text('Not charged', 'Nicht berechnet'),
  smallParts: text('Small parts', 'Kleinersatzteile'),
  flatRate: text('Flat rate', 'Pauschale'),
  flatCosts: text('Flat additional costs', 'Nebenkostenpauschale'),
  fee: text('Processing fee', 'Bearbeitungsgebühr'),
  secondColour: text('Second colour', 'Zweitfarbe'),
  mattPaint: text('Matt paint', 'Mattlack'),
  waterBased: text('Water-based paint', 'Wasserbasislack'),
  pearl: text('Pearl effect', 'Perleffekt'),
  specialPaint: text('Special paint', 'Sonderlack'),
  paintSupplement: text('Supplements', 'Zuschläge'),
  rounding: text('Adjustment to the sum of hours', 'Ausgleich zur Stundensumme'),
  disposal: text('Disposal', 'Entsorgung'),
  procurement: text('Procurement', 'Beschaffung'),
  jigBrackets: text('Jig brackets', 'Richtwinkelsatz'),
  transfer: text('Vehicle transfer', 'Verbringung'),
}

const weldedDiscount = text('Discount on the body shell', 'Rabatt Rohkarosserie')

/**
 * A discount that is limited to welded parts has a name of its own; for the other kinds `only`
 * makes no difference to the name.
 */
export const adjustmentNameOf = ({ kind, only }: Adjustment): Text =>
  kind === 'discount' && only === 'welded' ? weldedDiscount : adjustmentNames[kind]

/** What the letters of the column "Code" mean. */
export const repairCodeNames: [code: string, name: Text][] = [
  ['E', text('Replace', 'Erneuern')],
  ['I', text('Repair', 'Instandsetzen')],
  ['/', text('Repair by type of damage', 'Instandsetzen nach Schadenart')],
  ['A', text('Remove and refit', 'Aus- und Einbauen')],
  ['L', text('Paint', 'Lackieren')],
  ['M', text('Paint, second method', 'Lackieren, zweites Verfahren')],
  ['C', text('Spot repair', 'Spot-Repair')],
  ['O', text('Cavity protection', 'Hohlraumkonservierung')],
  ['B', text('Underbody coating', 'Unterbodenschutz')],
  ['N', text('Additional costs', 'Nebenkosten')],
  ['R', text('Risk work', 'Risikoarbeit')],
  ['K', text('Optional part', 'Wahlweises Teil')],
  ['J', text('Clean (caravan)', 'Reinigen (Wohnwagen)')],
  ['Q', text('Measure', 'Vermessen')],
  ['P', text('Check', 'Prüfen')],
  ['S', text('Adjust', 'Einstellen')],
  ['T', text('Dismantle', 'Zerlegen')],
  ['D', text('Diagnose', 'Diagnose')],
  ['Z', text('Additional work', 'Zusatzarbeit')],
  ['W', text('Balance a wheel', 'Rad auswuchten')],
]

/** The key to the codes of these lines; empty when they have none. */
export function repairCodeKey(lines: readonly CostLine[], language: Language): string {
  // `codeOf` blanks the code of listed work, so such a line adds nothing to the key. Filtering the
  // fixed list names a code once, in the order of that list, however the lines are sorted.
  const used = new Set(lines.map(codeOf))
  return repairCodeNames
    .filter(([code]) => used.has(code))
    .map(([code, name]) => `${code} = ${textIn(language, name)}`)
    .join(', ')
}

export const reportTexts = {
  codes: text('Codes', 'Codes'),
  possible: text('Possible further work, not included', 'Mögliche weitere Arbeiten, nicht enthalten'),
  net: text('Repair cost without tax', 'Reparaturkosten ohne MwSt.'),
  tax: text('Tax', 'MwSt.'),
  gross: text('Repair cost', 'Reparaturkosten'),
  deductible: text('Excess', 'Selbstbeteiligung'),
  claim: text('After the excess', 'Nach Abzug der Selbstbeteiligung'),
  currency: text('All amounts in', 'Alle Beträge in'),
  prices: text('Parts at the prices of', 'Teilepreise vom'),
  timeUnits: text('Units', 'AW'),
  timeUnitsPerHour: text('units make an hour.', 'AW sind eine Stunde.'),
}

const deductedSums: Record<RateDeduction['of'], Text> = {
  total: text('Whole repair', 'Gesamte Reparatur'),
  parts: text('Parts', 'Ersatzteile'),
  paint: text('Painting', 'Lackierung'),
}

export const deductionNames: Record<Deduction['kind'], Text> = {
  wear: text('Wear', 'Abnutzung'),
  newForOld: text('New-for-old deduction', 'Neu für alt'),
  preDamage: text('Previous damage', 'Vorschaden'),
  appreciation: text('Betterment', 'Wertverbesserung'),
}

/** Of what the claim is lowered, without tax: single positions, and sums that the rates name. Older results lack the latter. */
export const deductionsFrom = ({ lines, deductions = [] }: Costs) =>
  deductions.flatMap(({ kind, byRates = [] }) => [
    ...deductedFrom(lines, kind).map(({ line, deduction }) => ({ ...deduction, name: line.name, line })),
    ...byRates.map(({ of, whole, ...own }) => ({ ...own, kind, of: whole, name: deductedSums[of], line: undefined })),
  ])

const withTax = ({ en, de }: Text): Text => text(`${en}, with tax`, `${de}, mit MwSt.`)

/** From the repair cost to the claim; no rows when both are the same. */
export function claimRows<Row>(
  { deductions = [], deductible, claim }: Costs,
  row: (name: Text, amount: number) => Row,
  total: (name: Text, amount: number) => Row,
): Row[] {
  // A deduction is held as the amount that is taken off, so it is negated here to let the column
  // add up downwards to the claim.
  const rows = deductions.map(({ kind, gross }) => row(withTax(deductionNames[kind]), -gross))
  // An excess of zero, like a missing one, gives no row. Without deductions `rows` then stays
  // empty and the total is dropped, too, because it would repeat the repair cost.
  if (deductible) rows.push(row(reportTexts.deductible, -deductible))
  // With an excess of 500 alone the last row reads "After the excess". As soon as there is a
  // deduction it reads "After deductions", whether or not an excess follows.
  const name = deductions.length > 0 ? text('After deductions', 'Nach Abzügen') : reportTexts.claim
  return rows.length > 0 ? [...rows, total(name, claim.gross)] : []
}

/** How numbers beside amounts of this currency are written: as in its country, whatever the language, like on the screen. */
export const localeFor = (language: Language, currency?: string): string =>
  `${language}-${currency === 'CHF' ? 'CH' : 'DE'}`

/**
 * Writes two decimals, and `signDisplay` drops the minus of what rounds to zero: -0.004 becomes
 * "0,00". Unless the currency is CHF, English amounts have a decimal comma as well, such as
 * "389,00".
 */
export const formatted = (amount: number, language: Language, currency?: string): string =>
  amount.toLocaleString(localeFor(language, currency), {
    minimumFractionDigits: 2,
    maximumFractionDigits: 2,
    signDisplay: 'negative',
  })

/**
 * The text has to be digits from start to end: "12" gives 12, while "12a", an empty text or a
 * missing one gives NaN, which `asArranged` takes as having no number.
 */
const placeOf = ({ position }: CostLine): number =>
  Number(/^\d+$/.exec(position.workPositionNumber ?? '')?.[0] ?? Number.NaN)

/** Who arranges the rows of the damage list gives them numbers by that. Lines without one keep their places. */
export function asArranged(lines: readonly CostLine[]): CostLine[] {
  // NaN has to be filtered out first, since comparing with it gives no order. `toSorted` is
  // stable, so lines with equal numbers keep their order, and its new array can be used up by
  // `shift` without touching the caller's lines.
  const numbered = lines.filter((line) => !Number.isNaN(placeOf(line))).toSorted((a, b) => placeOf(a) - placeOf(b))
  // Numbered lines are dealt out over the places that numbered lines held: 3, none, 1 becomes 1,
  // none, 3. The test is the same as in the filter above, so `shift` finds a line each time.
  return lines.map((line) => (Number.isNaN(placeOf(line)) ? line : numbered.shift()!))
}

/** Work times are written in the units of the screen. */
export function lineTable(
  { lines, currency, timeUnitsPerHour }: Pick<Costs, 'lines' | 'currency' | 'timeUnitsPerHour'>,
  language: Language,
  isProtocol: boolean,
  withPartNumbers = false,
): { columns: PdfColumn[]; rows: string[][] } {
  // Text passes unchanged and zero is left blank. At 10 units an hour, 2.6 hours read "26",
  // without the two fixed decimals that amounts and plain hours get.
  const cell = (value: string | number, isTime?: boolean): string => {
    if (typeof value === 'string') return value
    if (value === 0) return ''
    if (!isTime || !timeUnitsPerHour) return formatted(value, language, currency)
    const units = exact(value * timeUnitsPerHour)
    return units.toLocaleString(localeFor(language, currency), { maximumFractionDigits: 2 })
  }
  // Details need the protocol and part numbers need their flag; a column with neither mark is
  // shown in both kinds of table.
  const shown = columns.filter(
    ({ isDetail, isPartNumber }) => (isProtocol || !isDetail) && (withPartNumbers || !isPartNumber),
  )
  // Titles and cells both come from `shown`, so a cell belongs to the title of the same index.
  // `linesTable` in the report relies on that.
  return {
    columns: shown.map(({ title, isText, isTime }, index) => ({
      title: textIn(language, isTime && timeUnitsPerHour ? reportTexts.timeUnits : title),
      isNumber: !isText,
      isWide: index === 0,
    })),
    rows: asArranged(lines).map((line) =>
      shown.map(({ value, isTime }) => cell(value(line, language, currency), isTime)),
    ),
  }
}

/**
 * The percentage goes without a sign, because the amount beside it carries one. Undefined gives no
 * text at all, but 0 gives " 0 %".
 */
const shareIn = (locale: string, percent: number | undefined): string =>
  percent === undefined ? '' : ` ${Math.abs(percent).toLocaleString(locale)} %`

/** Names the sum that it changes, where that is not plain. */
export function adjustmentLabel(adjustment: Adjustment, language: Language, currency: string | undefined): string {
  const { sum: name, percent } = adjustment
  // A discount on parts reads as "Parts", a colon and "Discount" with its share. Adjustments of
  // the whole and of the additional costs go without the name of their sum.
  const of = name === 'total' || name === 'additional' ? '' : `${textIn(language, sumNames[name])}${colonIn(language)}`
  return of + textIn(language, adjustmentNameOf(adjustment)) + shareIn(localeFor(language, currency), percent)
}

/** Read from top to bottom, the rows add up to each total. */
export function sumRows(costs: Costs, language: Language): SumRow[] {
  const { currency } = costs
  const row = (name: Text, amount: number, percent?: number): SumRow => ({
    name: textIn(language, name) + shareIn(localeFor(language, currency), percent),
    amount: formatted(amount, language, currency),
  })
  const total = (name: Text, amount: number): SumRow => ({ ...row(name, amount), isTotal: true })
  // Adjustments are found by the sum that they change, so they can stand right below the row of
  // that sum, or after the sums when they change the total.
  const adjustmentsOf = (name: SumName): SumRow[] =>
    costs.adjustments
      .filter((adjustment) => adjustment.sum === name)
      .map((own) => ({
        name: adjustmentLabel(own, language, currency),
        amount: formatted(own.amount, language, currency),
      }))
  const sums = (Object.keys(sumNames) as (keyof typeof sumNames)[]).flatMap((name) => {
    // This is the sum of the lines before adjustments, which follow as rows of their own. When it
    // is zero it has no row, yet its adjustments still appear, since a flat amount may be charged
    // where no line has one.
    const ofLines = sum(costs.lines.map((line) => line[name]))
    return [...(ofLines ? [row(sumNames[name], ofLines)] : []), ...adjustmentsOf(name)]
  })
  // The order carries the arithmetic: the sums with their adjustments and those of the whole lead
  // to the net, tax leads to the gross, and deductions and excess lead to the claim. Net, tax and
  // gross are taken from the costs and not added up here, so an adjustment left out above would
  // break the column.
  return [
    ...sums,
    ...adjustmentsOf('total'),
    total(reportTexts.net, costs.net),
    row(reportTexts.tax, costs.tax, costs.vat),
    total(reportTexts.gross, costs.gross),
    ...claimRows(costs, row, total),
  ]
}
