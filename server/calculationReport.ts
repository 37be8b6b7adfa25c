/*
 * Turns calculated costs into one HTML page in English or German. Two tables of data steer it:
 * `columns` says what a line of the costs shows in each cell, `sums` which totals stand below.
 * `calculationReport` picks the columns, runs each line through them and `cell`, and hands the
 * finished markup to `page`, which puts its texts in as they stand. So text has to be escaped
 * before it gets there: `cell` does it for the lines, and the title is escaped just before the
 * call.
 */
import type { CostLine, Costs } from './calculation.ts'
import { escape } from './escape.ts'
import { furtherWork } from './sampleCar/furtherWork.ts'
import { carWork, type Language } from './sampleCar/sampleCar.ts'

type Text = readonly [english: string, german: string]

interface Column {
  title: Text
  /**
   * The type of the result decides how `cell` prints it: a string is escaped, a number gets two
   * decimals and is aligned to the right.
   */
  value(line: CostLine, language: Language): string | number
  /** How an amount came about; only the protocol tells it. */
  isDetail?: boolean
}

const pick = ([english, german]: Text, language: Language): string => (language === 'de' ? german : english)

/**
 * Looks in the catalogue of parts first, then in the list of further work, and takes the name
 * stored with the position last. A missing process number becomes NaN, which equals no listed
 * number, so such a position goes by its stored name.
 */
function nameOf({ position }: CostLine, language: Language): string {
  const part = carWork.get(Number(position.processNumber))
  if (part) return language === 'de' ? part.german : part.english
  const { additionalRepairProcesses } = furtherWork(language)
  const listed = additionalRepairProcesses.find(({ dvn }) => Number(dvn) === Number(position.processNumber))
  return listed?.desc ?? position.processName ?? ''
}

/**
 * The stylesheet aligns headings to the right from the third on, so the two columns with text must
 * stay in front, and neither may become a detail.
 */
const columns: Column[] = [
  { title: ['Part or work', 'Teil oder Arbeit'], value: nameOf },
  { title: ['Code', 'Code'], value: ({ position }) => position.repairCode ?? '' },
  { title: ['Part', 'Teil'], value: ({ parts }) => parts },
  { title: ['Hours', 'Stunden'], value: ({ hours, paintHours }) => hours + paintHours, isDetail: true },
  { title: ['Per hour', 'Je Stunde'], value: ({ wage, paintWage }) => wage || (paintWage ?? 0), isDetail: true },
  { title: ['Labour', 'Arbeit'], value: ({ labor }) => labor },
  { title: ['Painting', 'Lackierung'], value: ({ paintLabor }) => paintLabor },
  { title: ['Paint', 'Lackmaterial'], value: ({ paintMaterial }) => paintMaterial },
]

const sums: [Text, (costs: Costs) => number][] = [
  [['Parts', 'Teile'], ({ parts }) => parts],
  [['Small parts', 'Kleinteile'], ({ smallParts }) => smallParts],
  [['Labour', 'Arbeit'], ({ labor }) => labor],
  [['Painting and paint', 'Lackierung und Lackmaterial'], ({ paint }) => paint],
  [['Repair cost without tax', 'Reparaturkosten ohne Steuer'], ({ net }) => net],
  [['Tax', 'Steuer'], ({ tax }) => tax],
  [['Repair cost', 'Reparaturkosten'], ({ gross }) => gross],
]

/** A page to read or print, of texts that are markup already. */
export const page = (title: string, content: string, language: Language = 'en'): string => `<!doctype html>
<html lang="${language}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { max-width: 900px; margin: 32px auto; padding: 0 16px; font: 16px/1.4 system-ui, sans-serif }
  table { width: 100%; margin-top: 24px; border-collapse: collapse }
  th, td { padding: 6px 8px; border-bottom: 1px solid #c9d2d8; text-align: left }
  .wide { overflow-x: auto }
  .lines th:nth-child(n + 3), .number { text-align: right; font-variant-numeric: tabular-nums }
</style>
<h1>${title}</h1>
${content}
</html>`

/** A page to print: every position with its amounts, and what they add up to. */
export function calculationReport(title: string, costs: Costs, language: Language, isProtocol: boolean): string {
  const number = new Intl.NumberFormat(language, { minimumFractionDigits: 2, maximumFractionDigits: 2 })
  const cell = (value: string | number): string => {
    if (typeof value === 'string') return `<td>${escape(value)}</td>`
    // A zero stays blank, so that a row shows just the amounts it has. The totals don't pass
    // through here and print 0.00.
    return `<td class="number">${value === 0 ? '' : number.format(value)}</td>`
  }
  const shown = columns.filter(({ isDetail }) => isProtocol || !isDetail)
  const head = shown.map((column) => `<th>${pick(column.title, language)}</th>`).join('')
  const rows = costs.lines.map((line) => `<tr>${shown.map(({ value }) => cell(value(line, language))).join('')}</tr>`)
  const totals = sums.map(
    ([text, amount]) =>
      `<tr><th>${pick(text, language)}</th><td class="number">${number.format(amount(costs))}</td></tr>`,
  )
  const note = pick(['All amounts in euros.', 'Alle Beträge in Euro.'], language)
  const lines = `<div class="wide"><table class="lines"><tr>${head}</tr>${rows.join('')}</table></div>`
  const tables = `${lines}<table>${totals.join('')}</table>`
  return page(escape(title), `<p>${note}</p>${tables}`, language)
}
