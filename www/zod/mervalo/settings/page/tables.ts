/** The tables with a row for each country: paint methods and VAT rates. */
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { attrs, select, textOf } from '../../../global/templates.ts'
import { createGrid } from '../../../global/widgets/grid.ts'
import type { GridColumn } from '../../../global/widgets/gridTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import type { LacquerMethodRow, VatRow } from '../records.ts'
import { fieldsOf, inputOf, isLocked, page, settings } from './state.ts'

export function lacquerMethodFormatter(_cell: unknown, _purpose: string, row: LacquerMethodRow): Markup {
  const id = `selLacquerMethod_${row.countryCode}`
  // Object keys are strings, so the stored method is turned into one: 5 selects the key "5".
  const options = Object.entries(row.lacquerMethods).map(([key, name]) => ({
    key,
    value: textOf(name),
    selected: key === String(row.lacquerMethod),
  }))
  return select({
    id,
    name: id,
    options,
    'aria-label': `${message('vehicleRepair.lbl.lacquerMethod')}, ${row.countryName}`,
  })
}

/**
 * A list of prices replaces the cell even when it is empty, and then nothing is shown.
 */
export function numberFormatter(cell: unknown, _purpose: string, { prices }: VatRow): string {
  const value = prices ? prices[0] : cell
  return typeof value === 'number' ? zavInstance.formatNumber(value) : ''
}

/** What is no number stays as it came. */
export function numberFormatterCV(value: number | string = ''): string {
  // With a decimal comma "16,5" is read as 16.5 and formatted, while "abc" comes back unchanged.
  // Blank text needs its own test, because Number would make it 0.
  const number = Number(String(value).replace(zavInstance.decimalSeparator || '.', '.'))
  return String(value).trim() === '' || Number.isNaN(number) ? String(value) : zavInstance.formatNumber(number)
}

export function userVatFormatter(_cell: unknown, _purpose: string, row: VatRow): Markup {
  // The validator's message reads the country code from behind the underscore, so the shape of
  // this name must stay.
  const id = `inpVatRateByUser_${row.countryCode}`
  return markup`<input type="text"${attrs({
    id,
    name: id,
    value: numberFormatterCV(row.vatUser),
    maxlength: 5,
    size: 5,
    inputmode: 'decimal',
    class: 'input_txt_car_data virtualKeyboard inpVatRate',
    'data-keyboard-layout': 'custom-float',
    'aria-label': `${message('vehicleRepair.lbl.vatRateSpecifiedByUserTblHeader')}, ${row.countryName}`,
  })}>`
}

const tableBlock = (id: string, note: Markup): HTMLElement =>
  createElement(markup`<div class="settingsTable"><table id="${id}"></table>${note}</div>`)

/**
 * Puts the country column in front of the given ones. The toolbar's id derives from the table's,
 * which must therefore be unique in the page.
 */
function fill<Row>(block: HTMLElement, title: string, rows: Row[], columns: GridColumn<Row>[]): void {
  const table = block.querySelector('table')!
  createGrid(table, {
    rows,
    columns: [{ data: 'countryName', title: message('common.lbl.country') }, ...columns],
    ordering: false,
    // Its rows are high enough for a finger, and all of the sample countries show at once.
    maxHeight: 500,
    toolbar: markup`<div id="${table.id}ToolBar"><b>${title}</b></div>`,
  })
}

export function renderLacquerTable(body: HTMLElement): void {
  const title = message('vehicleRepair.lbl.lacquerMethod')
  const block = tableBlock('lacquerMethodData', markup`<p>${message('vehicleRepair.lbl.settings.lacquerHint')}</p>`)
  body.prepend(block)
  fill(block, title, settings().lacquerMethodData, [
    { data: 'lacquerMethod', title, width: '50%', className: 'dt-left', render: lacquerMethodFormatter },
  ])
}

/**
 * Also false while the choice isn't in the page.
 */
export const isOptVatRateSourceUser = (): boolean => inputOf('optVatRateSourceUser')?.checked ?? false

/**
 * Brings labels, icons and rate fields in line with the choice; it runs once after drawing and
 * again at each change.
 */
export function setVatRateByUserState(): void {
  const isOwn = isOptVatRateSourceUser()
  // Visibility, unlike display, keeps the label's space, so nothing around it moves.
  for (const label of fieldsOf<HTMLElement>('.inpVatRateByUser_label')) label.style.visibility = isOwn ? '' : 'hidden'
  document.getElementById(`imgVatUser_${page().activeCountry}`)?.toggleAttribute('hidden', !isOwn)
  document.getElementById(`imgVatZav_${page().activeCountry}`)?.toggleAttribute('hidden', isOwn)
  for (const input of fieldsOf('.inpVatRate')) {
    // Choosing own rates must not open the fields of a chapter that is locked for this user.
    input.disabled = !isOwn || isLocked('customer_generalPanel')
    if (isOwn) continue
    // A rate that is out of use can't be corrected, so its error mark goes with it.
    input.classList.remove('error')
    input.ariaInvalid = null
  }
}

/** Below the choice whose rates hold. Gives the table's block. */
export function renderVatTable(): HTMLElement {
  // Its class lets setVatRateByUserState hide the hint while own rates are not chosen.
  const hint = markup`<p class="inpVatRateByUser_label">${message('vehicleRepair.lbl.settings.vatHint')}</p>`
  const block = tableBlock('vatData', hint)
  // The rows after the choice go on in a list of their own, below the table.
  const cell = inputOf('optVatRateSourceUser')!.closest('dd')!
  // A shallow copy: the same element and attributes, without the rows.
  const rest = cell.parentElement!.cloneNode() as HTMLElement
  // Appending moves a node out of the first list, so the next sibling is a new one each time,
  // until none is left.
  while (cell.nextSibling) rest.append(cell.nextSibling)
  // The order is now the list up to the choice, the table, then the list with the remaining rows.
  cell.parentElement!.after(block, rest)

  const column = (name: string, key: string) => ({ data: name, title: message(key), className: 'dt-right' })
  fill(block, message('vehicleRepair.lbl.vatRate'), settings().vatData, [
    { ...column('vatCurrent', 'vehicleRepair.lbl.vatRateSpecifiedByZavTblHeader'), render: numberFormatter },
    { ...column('vatUser', 'vehicleRepair.lbl.vatRateSpecifiedByUserTblHeader'), render: userVatFormatter },
  ])
  // A radio button that loses its tick fires no change event, so each option needs the listener.
  for (const option of fieldsOf('[name="optVatRateSource"]')) option.addEventListener('change', setVatRateByUserState)
  // Works on the fields in the page, so it has to follow the filling of the table.
  setVatRateByUserState()
  return block
}
