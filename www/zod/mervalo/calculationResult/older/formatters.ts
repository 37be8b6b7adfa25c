/** What the cells of the result's grids show. Texts are plain; the grid escapes them. */
import { action } from '../../../global/actions.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { attrs } from '../../../global/templates.ts'
import { isAbsent } from '../../../global/values.ts'
import { message } from '../../../global/zavInstance.ts'
import type { PositionRow } from './records.ts'

/**
 * Set once for a column and handed to its formatter with each cell. Where a member holds a name,
 * the formatter looks that name up in the row, so one formatter serves columns with different
 * flags.
 */
export interface FormatOptions {
  /**
   * Absent or null means two places; 0 is kept as 0.
   */
  decimalPlaces?: number | null
  decimalSeparator?: string | null
  /**
   * Turns a process number into plain text and leaves out the search button, whatever the row's
   * flags say.
   */
  isReadonly?: boolean
  /** These four name flags of the row. */
  isVisible?: string
  isLink?: string
  /**
   * Read in two ways: both checkbox formatters leave the cell empty where the flag is set, while
   * the search button is drawn only where it is set.
   */
  disabledFlag?: string
  checkedFlag?: string
  titleMsg?: string
  cssClass?: string
  /** The member of the page that a button calls. */
  click?: 'searchPart'
  /** These three name the members of the row that it is called with. */
  valueColname?: string
  valueColname2?: string
  /**
   * Has to lead to the process number: without a truthy value there, no button is drawn.
   */
  valueColname3?: string
  /** The column shows a quantity. */
  amount?: boolean
  /** The column may show the mark of the dent help. */
  withBulge?: boolean
}

export type CellValue = string | number | null | undefined

interface Cell {
  /** Index of the row. */
  row: number
  formatoptions?: FormatOptions
}

/**
 * A string result is text for the grid to escape; a formatter that wants elements in its cell has
 * to return Markup.
 */
export type Formatter<Row = PositionRow> = (value: CellValue, kind: string, row: Row, cell: Cell) => Markup | CellValue

const memberOf = (row: PositionRow, name = ''): unknown => (row as Record<string, unknown>)[name]
/**
 * Asked anew for each cell, since the page's data can be replaced. A page without data counts as
 * editable.
 */
const isReadonlyPage = (): boolean => Boolean(zavInstance.data?.isReadonly)

/** The empty text for a value that does not begin with a number. */
function numberFormatterOutTable(
  value: CellValue,
  decimalPlaces?: number | null,
  decimalSeparator?: string | null,
  thousandsSeparator?: string | null,
): string {
  // Reads as far as the text looks like a number: '12,5' gives 12, and null or 'none' gives NaN,
  // which ends as the empty text.
  const number = Number.parseFloat(String(value))
  if (!Number.isFinite(number)) return ''
  // Puts the separator behind a digit that has a multiple of three digits after it, so 1234567
  // becomes 1.234.567. An empty separator falls back to the dot as well.
  const grouped = (digits: string): string => digits.replace(/\d(?=(\d{3})+$)/g, `$&${thousandsSeparator || '.'}`)
  // `toFixed` writes a dot as decimal point. The split there must come before the grouping, which
  // may itself insert dots: 1234.5 goes through '1234.50' and ['1.234', '50'] to '1.234,50'.
  return number
    .toFixed(decimalPlaces ?? 2)
    .split('.')
    .map(grouped)
    .join(decimalSeparator ?? ',')
}

/**
 * The decimal separator comes from the column and falls back to a comma; the thousands separator
 * comes from the page.
 */
const inColumn = (value: CellValue, { decimalPlaces, decimalSeparator }: FormatOptions = {}): string =>
  numberFormatterOutTable(value, decimalPlaces, decimalSeparator, zavInstance.thousandsSeparator)

/**
 * For columns whose formatter ignores its options: two places, with both separators taken from the
 * page.
 */
const asAmount = (value: CellValue): string => inColumn(value, { decimalSeparator: zavInstance.decimalSeparator })

/**
 * The first entry of `prices` wins over the cell's own value, so 5 with prices [9.99, 12] shows
 * 9,99. Without options the value passes unformatted.
 */
const numberFormatter = (value: CellValue, _kind: string, row: PositionRow, { formatoptions }: Cell): CellValue =>
  formatoptions ? inColumn(row.prices ? row.prices[0] : value, formatoptions) : value

/** By `caprType`: flat value, more time, less time, hardship, flat with material. */
const workMarks: Record<number, string> = { 2: '⚒', 3: '▲', 4: '▼', 5: '⊕', 6: '∑' }

const workInputFormatter: Formatter = (value, kind, row, cell) => {
  const text = numberFormatter(value, kind, row, cell)
  // Type 1 and a missing type get no mark. A type without an entry, such as 0, shows '?' instead
  // of being passed over.
  return isAbsent(row.caprType) || row.caprType === 1 ? text : `${workMarks[row.caprType] ?? '?'} ${text ?? ''}`
}

/**
 * Only an explicit false hides the value; a row that lacks the flag still shows it. `??` keeps a 0
 * visible.
 */
const rcFormatter: Formatter = (value, _kind, row, { formatoptions }) =>
  memberOf(row, formatoptions?.isVisible) === false ? '' : (value ?? '')

const dvnFormatter: Formatter = (value, kind, row, cell) => {
  const { isReadonly, isLink } = cell.formatoptions ?? {}
  const plain = rcFormatter(value, kind, row, cell)
  // A link needs a truthy value, a visible cell, a column that is not read-only and the row's link
  // flag. If one is missing, the text from `rcFormatter` stands.
  if (!value || plain === '' || isReadonly || !memberOf(row, isLink)) return plain
  const title = message('mervalo.lbl.jumptoConstructionGroup')
  // The click is answered by 'olderResult.jump' in `pageLife.ts`, which gets the value as its
  // argument.
  return markup`<a href="#" class="dvn_${value}" title="${title}"${action('olderResult.jump', value)}>${value}</a>`
}

const btnSearchFormatter: Formatter = (_value, _kind, row, { row: index, formatoptions: options = {} }) => {
  const [text, code, dvn] = [options.valueColname, options.valueColname2, options.valueColname3].map(
    (name) => memberOf(row, name) as CellValue,
  )
  if (!memberOf(row, options.disabledFlag) || options.isReadonly || !dvn || !options.click) return ''
  // The order is that of the parameters of `searchPart`: number text, code, process number, row
  // index. The index later finds the row again in the grid.
  const args = [String(text ?? ''), String(code ?? ''), dvn, String(index)]
  return zavInstance.getChangeBtn(options.titleMsg, options.cssClass ?? '', [`olderResult.${options.click}`, ...args])
}

const checkboxTristateFormatter: Formatter = (_value, _kind, row, { formatoptions }) => {
  if (memberOf(row, formatoptions?.disabledFlag)) return ''
  const [checked, isLocked] = [Boolean(memberOf(row, formatoptions?.checkedFlag)), isReadonlyPage()]
  const box = { checked, disabled: isLocked, readonly: isLocked, 'aria-label': row.cakpBenn }
  return markup`<label class="cellBox"><input type="checkbox"${attrs(box)}></label>`
}

/**
 * The title names what the next click does, not the present state: an optional row not yet
 * selected offers "select", and other rows with the flag offer "deselect".
 */
function purposeOf({ isOptional, isOptionalSel }: PositionRow): { title?: string; class?: string } {
  if (isAbsent(isOptional)) return { class: 'ui-checkbox' }
  if (isOptional && !isOptionalSel) return { title: message('vehicleRepair.lbl.select') }
  return { title: message('vehicleRepair.lbl.deselect'), class: 'excludedFromCalc' }
}

/** The empty label covers the cell, so that a finger finds the box. */
const checkboxFormatter: Formatter = (_value, _kind, row, { formatoptions }) => {
  if (memberOf(row, formatoptions?.disabledFlag) || isReadonlyPage()) return ''
  // Rows without an id of their own are known by number and code, such as 4711_E. The label's
  // `for` must carry the same id, or a tap beside the box misses it.
  const id = row.id ?? `${row.cakpDvn}_${row.cakpRc}`
  const box = { id, ...purposeOf(row), 'aria-label': row.cakpBenn, click: ['olderResult.toggleActualize'] }
  return markup`<input type="checkbox"${attrs(box)}><label for="${id}"></label>`
}

/**
 * The blank after '@' adds to the one set before the number, so derived 2 gives '@  7,00' with two
 * blanks.
 */
const derivedMarks: Record<number, string> = { 1: '!', 2: '@ ', 5: '@ ' }

const numberWithManualFlagFormatter: Formatter = (value, _kind, row, { formatoptions: options = {} }) => {
  // Text that is no number is shown as it stands, so 'flat' keeps its place and can still get a
  // mark.
  const number = inColumn(value, options) || value
  if (isAbsent(number) || number === '') return ''
  const { derived = 0, manValue } = row
  // A manual amount counts only in a column that shows quantities; the other two conditions hold
  // in whichever column uses this formatter.
  const isManual = manValue === 1 || (row.manAmount && options.amount) || row.manHailPrice
  const isSwiss = row.countryZavCode === 'CH'
  // The order here is the order on screen. With derived 1 and manValue 1, 12.5 becomes '* !
  // 12,50'; for a Swiss row the star moves to the end: '! 12,50 *'.
  const pieces = [
    manValue === 3 && 'd',
    options.withBulge && row.withFlattingHelp && 'A ',
    isManual && !isSwiss && '* ',
    derivedMarks[derived],
    (derived || manValue) && ' ',
    String(number),
    isManual && isSwiss && ' *',
  ]
  // Pieces that do not apply are false, undefined or 0 and must go before the join, which would
  // write out false and 0.
  return pieces.filter(Boolean).join('')
}

const manualPriceMarks: Record<number, string> = { 1: '*', 2: 'd' }

const numberWithManualPriceFormatter: Formatter = (value, _kind, { manPrice = 0, pricePrefix }) => {
  // A manual price's mark takes precedence over the row's prefix: manPrice 2 with prefix 'x' gives
  // 'd 7,00'. The prefix shows when manPrice has no mark.
  const [number, mark] = [asAmount(value), manualPriceMarks[manPrice] ?? pricePrefix]
  return number && mark ? `${mark} ${number}` : number
}

const numberWithManualPriceInclusiveFlagFormatter: Formatter = (value, _kind, row) => {
  const number = asAmount(value)
  // An empty number stays empty, so no star stands alone in a cell.
  return number && row.manPriceInclusiveMaterial === 1 ? `*${number}` : number
}

/** A discount of nothing is shown too. */
const percentageWithZeroFormatter: Formatter = (value) => `${asAmount(value) || asAmount(0)} %`

/**
 * `ResultPageMembers` takes over the type of this object, so a key renamed here changes what the
 * page object is expected to have.
 */
export const formatters = {
  numberFormatter,
  numberFormatterOutTable,
  workInputFormatter,
  rcFormatter,
  dvnFormatter,
  btnSearchFormatter,
  checkboxTristateFormatter,
  checkboxFormatter,
  numberWithManualFlagFormatter,
  numberWithManualPriceFormatter,
  numberWithManualPriceInclusiveFlagFormatter,
  percentageWithZeroFormatter,
}
