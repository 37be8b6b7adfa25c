/*
 * Builds the pdfmake content of two papers from costs that are already calculated: the
 * calculation, optionally as a protocol, and the list of its parts. Both open with the same note
 * on currency, price date and reference vehicle, and both pass their lines through toldApart
 * before tabling them. Tables and sums are formatted for the language of the paper and the
 * currency of the costs. Blocks that have nothing to say are left out, not printed empty.
 */
import type { Content } from 'pdfmake'
import { partOf } from '../calculation/catalogue.ts'
import type { CostLine } from '../calculation/costs.ts'
import { sum } from '../calculation/money.ts'
import {
  asArranged,
  deductionNames,
  deductionsFrom,
  describe,
  formatted,
  lineTable,
  localeFor,
  repairCodeKey,
  reportTexts,
  sumRows,
} from '../calculation/reportTables.ts'
import { lackOfPaintRate } from '../calculation/paintRate.ts'
import { partLinesOf } from '../calculation/result/positions.ts'
import { dayOf } from '../calculation/result/writer.ts'
import { toldApart } from '../calculation/sameNames.ts'
import { filled, sayIn } from '../language.ts'
import { heading, notice, paragraph, sums, table } from '../pdf/blocks.ts'
import { saidIn } from '../sayings.ts'
import { referenceModelOf } from '../vehicleCatalogue/ofContract.ts'
import type { PrintJob } from './printProduct.ts'

type Amounts = Pick<PrintJob, 'contract' | 'costs' | 'language' | 'withPartNumbers'>

/** Whoever pays for a van would not find the part numbers of a car among its own. */
function referenceNote({ contract, costs: { lines }, language }: Amounts): string {
  // The model is looked up only if at least one line belongs to a part of the catalogue. Otherwise
  // this is false and the note becomes an empty string, which basisNote can append
  // unconditionally.
  const model = lines.some(({ position }) => partOf(position)) && referenceModelOf(contract, language)
  if (!model) return ''
  const text = sayIn(language)(
    'Parts and working times of the reference vehicle {0}.',
    'Teile und Arbeitszeiten des Referenzfahrzeugs {0}.',
  )
  // The leading space parts this sentence from the one before it in basisNote.
  return ` ${filled(text, model)}`
}

/** What all amounts go by. */
function basisNote(job: Amounts): Content {
  const { costs, language } = job
  const { currency, priceDate } = costs
  // Without a price date the whole sentence is dropped, not just the date.
  const prices = priceDate ? ` ${reportTexts.prices[language]} ${dayOf(priceDate)}.` : ''
  return paragraph(`${reportTexts.currency[language]} ${currency}.${prices}${referenceNote(job)}`)
}

/**
 * The order has to match the cells of each row in deductionsContent. The first title also serves
 * as the heading of the table.
 */
const deductionTitles = {
  en: ['Deductions from the claim, without tax', 'Kind', 'Amount', 'Percent', 'Deducted'],
  de: ['Abzüge vom Anspruch, ohne MwSt.', 'Art', 'Betrag', 'Prozent', 'Abzug'],
}

function deductionsContent({ costs, language }: Amounts): Content[] {
  const number = (value: number): string => formatted(value, language, costs.currency)
  // An undefined percentage leaves its cell empty, whereas a percentage of 0 is printed.
  const rows = deductionsFrom(costs).map(({ name, kind, of, percent, amount }) => [
    name[language],
    deductionNames[kind][language],
    number(of),
    percent === undefined ? '' : percent.toLocaleString(localeFor(language, costs.currency)),
    number(amount),
  ])
  // Name and kind are text; from index 2 on, the amount, the percentage and the deducted sum are
  // numbers.
  const columns = deductionTitles[language].map((title, index) => ({ title, isWide: index === 0, isNumber: index > 1 }))
  // An empty list lets the caller spread the result without printing a table that has titles only.
  return rows.length > 0 ? [table(columns, rows)] : []
}

/** The protocol also tells the hours and wages. */
export function calculationContent(asked: Amounts, isProtocol: boolean): Content[] {
  // Works on copies, so the costs of the caller keep their own lines. Only the lines are told
  // apart here; possibleLines go on as they came.
  const job = { ...asked, costs: { ...asked.costs, lines: toldApart(asked.costs.lines) } }
  const { costs, language } = job
  function linesOf(lines: CostLine[]): Content {
    // Only the lines are exchanged, so the certain and the possible ones get their columns by the
    // same rules.
    const { columns, rows } = lineTable({ ...costs, lines }, language, isProtocol, job.withPartNumbers)
    return table(columns, rows)
  }
  // May be false, undefined or 0 instead of a text; the content below takes it in only if it is
  // truthy.
  const unitsNote =
    isProtocol && costs.timeUnitsPerHour && `${costs.timeUnitsPerHour} ${reportTexts.timeUnitsPerHour[language]}`
  const unpaid = lackOfPaintRate(costs, job.contract)
  // Takes in the possible lines as well, because their table uses repair codes too and has no key
  // of its own.
  const key = repairCodeKey([...costs.lines, ...costs.possibleLines], language)
  return [
    basisNote(job),
    ...(unitsNote ? [paragraph(unitsNote)] : []),
    ...(unpaid ? [notice(saidIn(language, unpaid), unpaid)] : []),
    linesOf(costs.lines),
    sums(sumRows(costs, language), key && `${reportTexts.codes[language]}: ${key}`),
    ...deductionsContent(job),
    ...(costs.possibleLines.length > 0 ? [heading(reportTexts.possible[language]), linesOf(costs.possibleLines)] : []),
  ]
}

const partTexts = {
  en: {
    part: 'Part',
    number: 'Part number',
    quantity: 'Quantity',
    each: 'Unit price',
    price: 'Price',
    sum: 'Parts without tax',
    material: ' (repair material)',
  },
  de: {
    part: 'Teil',
    number: 'Teilenummer',
    quantity: 'Menge',
    each: 'Einzelpreis',
    price: 'Preis',
    sum: 'Teile ohne MwSt.',
    material: ' (Reparaturmaterial)',
  },
}

/** The resin for a stone chip stands under the name of the windscreen. */
const isRepairMaterial = ({ position }: CostLine): boolean =>
  /^[I/]$/.test(position.repairCode ?? '') && partOf(position) !== undefined

export function partListContent(job: PrintJob): Content[] {
  const { costs, language } = job
  const say = partTexts[language]
  // The table and the total below both use this list, so the sum covers exactly the rows that are
  // printed.
  const lines = asArranged(toldApart(partLinesOf(costs)))
  const numbers = [say.quantity, say.each, say.price].map((title) => ({ title, isNumber: true }))
  // Cells follow the order of the columns: part, number, quantity, unit price, price. A price of
  // zero or none leaves its cell blank. Code "I" on a catalogue part adds " (repair material)" to
  // the description, code "E" adds nothing.
  const rows = lines.map((line) => [
    describe(line, language, costs.currency, isRepairMaterial(line) ? say.material : ''),
    line.partNumber ?? '',
    line.quantity.toLocaleString(localeFor(language, costs.currency)),
    ...[line.unitPrice, line.parts].map((amount) => (amount ? formatted(amount, language, costs.currency) : '')),
  ])
  return [
    basisNote(job),
    table([{ title: say.part, isWide: true }, { title: say.number }, ...numbers], rows),
    sums([
      {
        name: say.sum,
        amount: formatted(sum(lines.map(({ parts }) => parts)), language, costs.currency),
        isTotal: true,
      },
    ]),
  ]
}
