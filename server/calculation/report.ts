/** The calculation as a page that the app shows. */
import { escape } from '../escape.ts'
import type { Language } from '../handler.ts'
import { page } from '../htmlPage.ts'
import type { CostLine, Costs } from './costs.ts'
import { lineTable, reportTexts, sumRows } from './reportTables.ts'

function linesTable(lines: CostLine[], language: Language, isProtocol: boolean): string {
  const { columns, rows } = lineTable(lines, language, isProtocol)
  // Names may have been typed by a user, so the text is escaped here. The index that `map` passes
  // picks the column, which works because `lineTable` builds rows and columns from the same list.
  const cell = (value: string, column: number): string =>
    `<td${columns[column]!.isNumber ? ' class="number"' : ''}>${escape(value)}</td>`
  const head = columns.map(({ title }) => `<th>${title}</th>`).join('')
  const body = rows.map((row) => `<tr>${row.map(cell).join('')}</tr>`).join('')
  return `<div class="wide"><table class="lines"><tr>${head}</tr>${body}</table></div>`
}

function sumsTable(costs: Costs, language: Language): string {
  const rows = sumRows(costs, language).map(({ name, amount, isTotal }) => {
    const tag = isTotal ? 'th' : 'td'
    return `<tr><${tag}>${name}</${tag}><${tag} class="number">${amount}</${tag}></tr>`
  })
  return `<table>${rows.join('')}</table>`
}

export function calculationReport(title: string, costs: Costs, language: Language, isProtocol: boolean): string {
  // Put together in any case, but it reaches the page only when there are possible lines. Their
  // amounts stay out of the sums, since `sumRows` adds up `costs.lines`.
  const possible = `<h2>${reportTexts.possible[language]}</h2>${linesTable(costs.possibleLines, language, isProtocol)}`
  const content = [
    `<p>${reportTexts.currency[language]} ${costs.currency}.</p>`,
    linesTable(costs.lines, language, isProtocol),
    sumsTable(costs, language),
    costs.possibleLines.length > 0 ? possible : '',
  ]
  // The content is finished markup and must not be escaped again, while the title is still plain
  // text.
  return page(escape(title), content.join(''), language)
}
