/** The markup of the table. Each cell carries its title, which shows where a narrow panel makes cards of the rows. */
import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { enumItaliaDiscountType } from '../../enum/italiaDiscountType.ts'
import { browserData } from '../../model/browserData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { common as commonFields } from '../../util/inputHelper/commonFields.ts'
import { hooks } from '../calcResult/hooks.ts'
import { columns, deliveredText, discountText, dvnOf, fields, textOf, type Field } from './columns.ts'
import { isEditAllowed, isEditAllowedForPartOptimized, isSelectable } from './editRules.ts'

/**
 * Field and row index together make the id, such as input_partPrice_0 for the price in the first
 * row.
 */
export const inputId = (field: Field, index: number): string => `input_${field}_${index}`

const titleOf = (block: ResultBlock, field: Field): string => String(block[columns[field].title] ?? '')

/** A field with a colour of its own takes that of the description. */
function coloursOf(row: ResultRow, field: Field): Markup {
  const rules = Object.entries({ tc: 'color', bc: 'background-color' }).flatMap(([suffix, property]) => {
    const digits = textOf(row, `description_${suffix}`)
    // The field's own colour only decides whether it is coloured; the value comes from the
    // description. The pattern is anchored at both ends, so f00 gives a rule and fff;display:none
    // gives none.
    return row[`${field}_${suffix}`] && /^[\da-f]{3,8}$/i.test(digits) ? `${property}:#${digits}` : []
  })
  return attribute('style', rules.length > 0 && rules.join(';'))
}

function control(row: ResultRow, index: number, field: Field, title: string): Markup {
  const { kind, class: names } = columns[field]
  const [id, value, colours] = [inputId(field, index), deliveredText(row, field), coloursOf(row, field)]
  // A locked cell keeps an input with the same id and the delivered text, so code that looks up a
  // field's input finds one in either case.
  if (!isEditAllowed(row, field) || !isEditAllowedForPartOptimized(row, field))
    return markup`<input type="hidden" id="${id}" value="${value}"><div class="zidAdTableText ${names}"${colours}>${value}</div>`

  const common = markup`id="${id}" class="${names}" aria-label="${title}"${colours}`
  // Discount type and asterisk make no sense without a price. Once the user types one, the checks
  // toggle this same attribute.
  const hidden = !row.partPrice && markup` hidden`
  // The attribute sits on the label, which is where the checks look for it when they show or hide
  // the box.
  if (kind === 'checkbox')
    return markup`<label class="${names}"${hidden}><input type="checkbox" value="*" ${common}${value === '*' && markup` checked`}></label>`
  if (field === 'discountType')
    // Its narrow field shows the letter alone.
    return markup`<select ${common}${hidden}>${Object.values(enumItaliaDiscountType).map(
      (type) => markup`<option value="${type}"${type === value && markup` selected`}>${discountText(type)}</option>`,
    )}</select>`
  // Decimal keypads on phones may lack a minus key, so a field with a negative value keeps the
  // full keyboard.
  const keys = kind !== 'string' && !value.startsWith('-') && commonFields.controls.keyboard('decimal')
  // A new line starts without a description, and the title tells what belongs there.
  const hint = attribute('placeholder', field === 'description' && title)
  return markup`<input type="text" autocomplete="off" ${common}${keys}${hint} value="${value}">`
}

function cell(block: ResultBlock, row: ResultRow, index: number, field: Field): Markup {
  const [title, level] = [titleOf(block, field), textOf(row, columns[field].level ?? '')]
  return markup`<td data-field="${field}"><div class="zidAdItaliaCaption"><span>${title}</span>${
    level && markup`<span class="zidAdItaliaLevel" title="${String(block.lblLevel ?? '')}">${level}</span>`
  }</div>${control(row, index, field, title)}</td>`
}

function rowButtons(row: ResultRow): Markup {
  const button = (name: string, icon: string, title: string): Markup =>
    formattingHelper.getSvgImage('buttons', icon, { title, cssClass: `${name} btnFlat24` })
  // The flag may come as a number or as text, so it is compared as a number.
  const hasDetails = Number(row.hasDetails) === 1 && !browserData.mobileMode
  return markup`<div class="zidAdItaliaRowButtons">${
    hooks.dvnLinkCheckFunction(dvnOf(row)) && button('showGroup24', 'btnZidadGroup', 'solvenra.lbl.showInDrawing')
  }${hasDetails && button('btnCalculationInfo', 'btnInfo', 'solvenra.lbl.showDetails')}</div>`
}

export function rowMarkup(block: ResultBlock, row: ResultRow, index: number): Markup {
  // A finger has no control key, and nearly all of a row is fields.
  const box = markup`<label><input type="checkbox" class="zidAdItaliaSelect" aria-label="${message('solvenra.lbl.selectRow')}"></label>`
  // A row that cannot be selected gets no checkbox, so a lookup of the box finds nothing there.
  return markup`<tr data-row="${index}"${attribute('class', !isSelectable(row) && 'readOnly')}>
    <td data-field="selection">${isSelectable(row) && box}</td>
    ${fields.map((field) => cell(block, row, index, field))}
    <td data-field="buttons">${rowButtons(row)}</td>
  </tr>`
}

/**
 * The index of each row goes into its ids and its data-row. It must match the row's place in the
 * table's own list, since the checks use it to find the delivered row. The empty header cells
 * stand over the selection and button columns.
 */
export const tableMarkup = (block: ResultBlock, rows: readonly ResultRow[]): Markup =>
  markup`<div id="italiaPositionsContainer"><table id="italiaPositions">
    <thead><tr><td></td>${fields.map((field) => markup`<th scope="col" data-field="${field}">${titleOf(block, field)}</th>`)}<td></td></tr></thead>
    <tbody>${rows.map((row, index) => rowMarkup(block, row, index))}</tbody>
  </table></div>`
