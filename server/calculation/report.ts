/** The calculation as a page to print: every position with its amounts, and what they add up to. */
import { escape } from '../escape.ts'
import type { Language } from '../handler.ts'
import { page } from '../htmlPage.ts'
import type { Adjustment, CostLine, Costs, SumName } from './costs.ts'
import { sum } from './money.ts'

type Text = Record<Language, string>
const text = (en: string, de: string): Text => ({ en, de })

interface Column {
  title: Text
  value(line: CostLine, language: Language): string | number
  /** How an amount came about; only the protocol tells it. */
  isDetail?: boolean
}

const columns: Column[] = [
  { title: text('Part or work', 'Teil oder Arbeit'), value: ({ name }, language) => name[language] },
  { title: text('Code', 'Code'), value: ({ position }) => position.repairCode ?? '' },
  { title: text('Price', 'Preis'), value: ({ parts, additional }) => parts + additional },
  { title: text('Hours', 'Stunden'), value: ({ hours, paintHours }) => hours + paintHours, isDetail: true },
  { title: text('Per hour', 'Je Stunde'), value: ({ wage, paintWage }) => wage || paintWage, isDetail: true },
  { title: text('Labour', 'Arbeit'), value: ({ labor }) => labor },
  { title: text('Painting', 'Lackierung'), value: ({ paintLabor }) => paintLabor },
  { title: text('Paint', 'Lackmaterial'), value: ({ paintMaterial }) => paintMaterial },
]

const sumNames: Record<Exclude<SumName, 'total'>, Text> = {
  parts: text('Parts', 'Teile'),
  additional: text('Additional costs', 'Nebenkosten'),
  labor: text('Labour', 'Arbeit'),
  paintLabor: text('Painting', 'Lackierung'),
  paintMaterial: text('Paint', 'Lackmaterial'),
}

const adjustmentNames: Record<Adjustment['kind'], Text> = {
  surcharge: text('Price adjustment', 'Auf-/Abschlag'),
  discount: text('Discount', 'Rabatt'),
  step: text('Graduated rate', 'Staffel'),
  smallParts: text('Small parts', 'Kleinteile'),
  flatRate: text('Flat rate', 'Pauschale'),
}

const texts = {
  possible: text('Possible further work, not included', 'Mögliche weitere Arbeiten, nicht enthalten'),
  net: text('Repair cost without tax', 'Reparaturkosten ohne Steuer'),
  tax: text('Tax', 'Steuer'),
  gross: text('Repair cost', 'Reparaturkosten'),
  deductible: text('Deductible', 'Selbstbeteiligung'),
  claim: text('After the deductible', 'Nach Abzug der Selbstbeteiligung'),
  currency: text('All amounts in', 'Alle Beträge in'),
}

const formatted = (amount: number, language: Language): string =>
  amount.toLocaleString(language, { minimumFractionDigits: 2, maximumFractionDigits: 2 })

function linesTable(lines: CostLine[], language: Language, isProtocol: boolean): string {
  const cell = (value: string | number): string => {
    if (typeof value === 'string') return `<td>${escape(value)}</td>`
    return `<td class="number">${value === 0 ? '' : formatted(value, language)}</td>`
  }
  const shown = columns.filter(({ isDetail }) => isProtocol || !isDetail)
  const head = shown.map(({ title }) => `<th>${title[language]}</th>`).join('')
  const rows = lines.map((line) => `<tr>${shown.map(({ value }) => cell(value(line, language))).join('')}</tr>`)
  return `<div class="wide"><table class="lines"><tr>${head}</tr>${rows.join('')}</table></div>`
}

/** Read from top to bottom, the rows add up to each total. */
function sumsTable(costs: Costs, language: Language): string {
  const row = (tag: 'th' | 'td', name: Text, amount: number, percent?: number): string => {
    const share = percent === undefined ? '' : ` ${Math.abs(percent).toLocaleString(language)} %`
    return `<tr><${tag}>${name[language]}${share}</${tag}><${tag} class="number">${formatted(amount, language)}</${tag}></tr>`
  }
  const adjustmentsOf = (name: SumName): string[] =>
    costs.adjustments
      .filter((adjustment) => adjustment.sum === name)
      .map(({ kind, amount, percent }) => {
        const { en, de } = adjustmentNames[kind]
        const of = name === 'total' || name === 'additional' ? undefined : sumNames[name]
        return row('td', of ? text(`${of.en}: ${en}`, `${of.de}: ${de}`) : text(en, de), amount, percent)
      })
  const sums = (Object.keys(sumNames) as (keyof typeof sumNames)[]).flatMap((name) => {
    const ofLines = sum(costs.lines.map((line) => line[name]))
    return [...(ofLines ? [row('td', sumNames[name], ofLines)] : []), ...adjustmentsOf(name)]
  })
  const claim = [row('td', texts.deductible, -costs.deductible), row('th', texts.claim, costs.claim.gross)]
  return `<table>${[
    ...sums,
    ...adjustmentsOf('total'),
    row('th', texts.net, costs.net),
    row('td', texts.tax, costs.tax, costs.vat),
    row('th', texts.gross, costs.gross),
    ...(costs.deductible ? claim : []),
  ].join('')}</table>`
}

export function calculationReport(title: string, costs: Costs, language: Language, isProtocol: boolean): string {
  const possible = `<h2>${texts.possible[language]}</h2>${linesTable(costs.possibleLines, language, isProtocol)}`
  const content = [
    `<p>${texts.currency[language]} ${costs.currency}.</p>`,
    linesTable(costs.lines, language, isProtocol),
    sumsTable(costs, language),
    costs.possibleLines.length > 0 ? possible : '',
  ]
  return page(escape(title), content.join(''), language)
}
