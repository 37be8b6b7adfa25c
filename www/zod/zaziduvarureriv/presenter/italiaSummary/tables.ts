/** The markup of the four tables. Fields and computed cells have ids of table, column and row. */
import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { common } from '../../util/inputHelper/commonFields.ts'
import { rowIds, type Discount } from './summaryFormula.ts'

/**
 * A block that is undefined gives no table; tableMarkup leaves it out with its heading.
 */
export type Blocks = Record<'base' | 'lacquer' | 'work' | 'totals', ResultBlock | undefined>

/**
 * The order of the keys is the order of the tables on the page, since summaryMarkup walks them.
 * Each value is the id of a table and also the start of the ids in its cells.
 */
export const tableIds = {
  totals: 'sumTotalsTable',
  base: 'sumBaseTable',
  lacquer: 'sumLacquerTable',
  work: 'sumWorkTable',
} as const

/** By the member of the row: the member of the block that holds its title. */
const columns: Record<keyof Blocks, Record<string, string>> = {
  totals: {
    description: 'lblDescription',
    net: 'lblNet',
    discount: 'lblDiscount',
    netCorrected: 'lblNetCorrected',
    vat: 'lblVat',
    gross: 'lblGross',
  },
  base: {
    dismountTime: 'lblDismount',
    repairTime: 'lblRepair',
    lacquerTime: 'lblLacquer',
    mechanicalTime: 'lblMechanical',
    parts: 'lblParts',
  },
  lacquer: { description: 'lblDescription', percentage: 'lblPercentage', hours: 'lblHours' },
  work: {
    description: 'lblDescription',
    hours: 'lblHours',
    wagePerHour: 'lblWagePerHour',
    discount: 'lblDiscount',
    total: 'lblTotalCorrected',
  },
}

type FieldKind = 'percentage' | 'wage' | 'discount'

/**
 * By the member of the row. The kind, not the member, goes into the id of the field: the wage in
 * the first row of the work table is `sumWorkTable_wage_0`. A member that is not listed here stays
 * plain text in all tables.
 */
const inputs: Record<string, [kind: FieldKind, className: string] | undefined> = {
  percentage: ['percentage', 'zidAdInputItaliaSumLacquerSupply'],
  wagePerHour: ['wage', 'zidAdInputItaliaWage'],
  discount: ['discount', 'zidAdInputItaliaSumDiscount'],
}

/**
 * Null and undefined become an empty text, while 0 stays "0".
 */
export const textOf = (value: unknown): string => String(value ?? '')

/** A text without a sign is an amount. */
export function splitDiscount(value: unknown): { text: string; type: Discount['type'] } {
  // Only one sign at the very end is cut off: "10 %" gives "10" and "%", "25,00 €" gives "25,00"
  // and "€", and a bare "25,00" counts as "€". An empty value starts as a percentage.
  const text = textOf(value)
  return { text: text.replace(/[%€]\s*$/, '').trim(), type: text === '' || text.includes('%') ? '%' : '€' }
}

/** Nothing comes of a wage where an amount is agreed. */
const isAgreed = (member: string, row: ResultRow): boolean => member === 'wagePerHour' && row.flat !== undefined

/**
 * The work total is a mere sum in the work table, but in the totals table the row with the same
 * identifier takes a discount of its own. That is why the table has to be asked too.
 */
const onlyAddsUp = (table: keyof Blocks, { identifier }: ResultRow): boolean =>
  !identifier || identifier === rowIds.subtotal || (table === 'work' && identifier === rowIds.work)

function cell(table: keyof Blocks, row: ResultRow, index: number, member: string, title: string): Markup {
  const isEditable = configurationData.activityRelatedDataWageEditable && !configurationData.readOnly
  // The chain ends in the lookup, so `input` is the pair of kind and class only if every condition
  // holds. Otherwise it is false or undefined, and the cell becomes text with the member in its
  // id.
  const input = isEditable && !onlyAddsUp(table, row) && !isAgreed(member, row) && inputs[member]
  if (!input)
    return markup`<div id="${tableIds[table]}_${member}_${index}" class="zidAdTableText">${textOf(row[member])}</div>`
  const [kind, className] = input
  const id = `${tableIds[table]}_${kind}_${index}`
  // The sign leaves the text of the field. For a discount it moves to the button beside the field,
  // whose value tells whether the number is a percentage or an amount.
  const { text, type } = splitDiscount(row[member])
  return markup`<div class="zidAdItaliaSumField"><input type="text"${common.controls.keyboard('decimal')} autocomplete="off" id="${id}"
    class="zidAdInputRight ${className}" data-kind="${kind}" data-identifier="${textOf(row.identifier)}"
    aria-label="${row.description}${colon()} ${title}" value="${text}">${
      kind === 'discount' &&
      markup`<button type="button" id="${id}Type" class="zidAdInputItaliaSumDiscountType" value="${type}"
        title="${message('solvenra.lbl.switchDiscountType')}">${type}</button>`
    }</div>`
}

function tableMarkup(table: keyof Blocks, block: ResultBlock | undefined): Markup | undefined {
  // The base block is itself the only row of its table; the others keep their rows in `listData`.
  const rows = table === 'base' ? block && [block as ResultRow] : block?.listData
  if (!block || !rows?.length) return undefined
  // Titles and cells both follow this list, so a column can't get out of step with its heading. A
  // label that the block lacks gives an empty title.
  const titles = Object.entries(columns[table]).map(([member, label]) => [member, textOf(block[label])] as const)
  // The comparison as text accepts `row_bold` both as a boolean and as the word "true".
  const rowMarkup = (row: ResultRow, index: number): Markup =>
    markup`<tr${attribute('class', String(row.row_bold) === 'true' && 'zidAdItaliaSumLine')}>${titles.map(
      ([member, title]) =>
        markup`<td data-field="${member}" data-label="${title}">${cell(table, row, index, member, title)}</td>`,
    )}</tr>`
  return markup`<section><h2>${block.lblSubBlockTitle}</h2><table id="${tableIds[table]}">
    <thead><tr>${titles.map(([member, title]) => markup`<th scope="col" data-field="${member}">${title}</th>`)}</tr></thead>
    <tbody>${rows.map(rowMarkup)}</tbody>
  </table></section>`
}

export const summaryMarkup = (blocks: Blocks): Markup =>
  markup`<div class="zidAdItaliaSummary"><div>${(Object.keys(tableIds) as (keyof Blocks)[]).map((table) =>
    tableMarkup(table, blocks[table]),
  )}</div></div>`

/** Stays in sight, wherever the user types. */
export const totalMarkup = (gross: unknown): Markup =>
  markup`<div class="zidAdItaliaTotal">
    <span>${message('solvenra.lbl.totalGross')}<small>${message('solvenra.lbl.totalWithoutEdits')}</small></span>
    <strong><span id="zidAdItaliaGross">${textOf(gross)}</span> ${localizationData.currency}</strong>
  </div>`
