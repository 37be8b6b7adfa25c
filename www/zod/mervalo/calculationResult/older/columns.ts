/** The columns that the chapters make their tables of. */
import { message } from '../../../global/zavInstance.ts'
import { formatters, type FormatOptions, type Formatter } from './formatters.ts'
import { resultData } from './page.ts'

/** Pixels, with the cell's spacing. */
export const widths = {
  WIDTH_COL_SELECT: 44,
  WIDTH_COL_REPAIRCODE: 68,
  WIDTH_COL_PROCESSNUMBER: 116,
  WIDTH_COL_PARTNUMBER: 148,
  WIDTH_COL_FIND_PROCESS_NUMBER: 44,
  WIDTH_COL_COUNT: 72,
  WIDTH_COL_WORK_TYPE: 104,
  WIDTH_COL_WORK_LEVEL: 64,
  WIDTH_COL_PER_UNIT: 108,
  WIDTH_COL_WORK_TIME: 104,
  WIDTH_COL_DISCOUNT: 96,
  WIDTH_COL_TOTAL: 120,
  WIDTH_COL_LACQUER_LEVEL: 72,
  WIDTH_COL_LACQUER_MATERIAL_PRICE: 104,
  WIDTH_COL_LACQUERPOINTS: 88,
  WIDTH_COL_LACQUER_PER_UNIT: 104,
  WIDTH_COL_LACQUER_WAGE: 104,
  WIDTH_COL_DENTS_COUNT: 76,
  WIDTH_COL_DENTS_SIZE: 76,
}

/**
 * What a grid is told about one of its columns. The chapters make these through `column` and
 * `columns` and rarely by hand.
 */
export interface ResultColumn {
  /** The member of the row. */
  data: string | null
  /**
   * Finished text, not a key. `column` translates its titleKey, but a title passed in `more` is
   * taken as it is.
   */
  title?: string
  /** Pixels. A column without one takes the rest. */
  width?: number
  align?: 'left' | 'center' | 'right'
  /**
   * Goes to the column as a whole; an explicit undefined in a later spread removes a default, as
   * the hail totals do.
   */
  className?: string
  /**
   * False keeps the column in the list but hides it, as hideEtn does with the working position
   * number.
   */
  visible?: boolean
  render?: Formatter<never>
  formatoptions?: FormatOptions
}

/**
 * Overrides for a column. They are spread last, so they win over the defaults, but one level deep:
 * own formatoptions replace the default object and are not merged with it.
 */
type More = Partial<ResultColumn>

/** `titleKey` is a message key. */
export const column = (
  data: string,
  titleKey: string,
  width: number | undefined,
  align: ResultColumn['align'],
  more?: More,
): ResultColumn => ({ data, title: message(titleKey), width, align, ...more })

/** Makes a column show its value as a number in the page's notation. */
export const asNumber = (render: Formatter = formatters.numberFormatter, options?: FormatOptions): More => ({
  render,
  formatoptions: { decimalPlaces: 2, decimalSeparator: zavInstance.decimalSeparator, ...options },
})

/**
 * Functions and not constants, because titles, currency and the read-only state are looked up at
 * each call and belong to the result that is shown then.
 */
export const columns = {
  /** The boxes of every chapter's grid with a column of this member count for a recalculation. */
  select: (more?: More) =>
    column('deselect', '', widths.WIDTH_COL_SELECT, 'center', {
      render: formatters.checkboxFormatter,
      formatoptions: { disabledFlag: 'isInCadv' },
      ...more,
    }),
  repairCode: (more?: More) =>
    column('cakpRc', 'vehicleRepair.lbl.repairCodeAbbr', widths.WIDTH_COL_REPAIRCODE, 'center', more),
  // A caller with formatoptions of its own has to repeat isLink and isReadonly if it wants to keep
  // them.
  processNumber: (more?: More) =>
    column('cakpDvn', 'vehicleRepair.lbl.processNumber', widths.WIDTH_COL_PROCESSNUMBER, 'center', {
      className: 'dvn',
      render: formatters.dvnFormatter,
      formatoptions: { isLink: 'isInCadv', isReadonly: resultData().isReadonly },
      ...more,
    }),
  partNumber: (more?: More) =>
    column('capmEt', 'vehicleRepair.lbl.sparePartNumber', widths.WIDTH_COL_PARTNUMBER, 'center', {
      className: 'partNumber',
      ...more,
    }),
  // Has no width, so it takes the space that the other columns leave.
  name: (more?: More) => column('cakpBenn', 'vehicleRepair.lbl.processName', undefined, 'left', more),
  count: (more?: More) =>
    column('cakpAnz', 'vehicleRepair.lbl.processCount', widths.WIDTH_COL_COUNT, 'center', {
      className: 'amount',
      ...more,
    }),
  pricePerUnit: (more?: More) =>
    column('cakpBetrEinh', 'vehicleRepair.lbl.processPricePerUnit', widths.WIDTH_COL_PER_UNIT, 'right', {
      className: 'pricePerUnit',
      ...more,
    }),
  // The caller names the member that holds the amount. The currency is part of the title, as in
  // "Sum/EUR"; without one the title ends in the slash. Values get no number format here: pass
  // asNumber() for that.
  total: (data: string, more?: More): ResultColumn => ({
    data,
    title: `${message('vehicleRepair.lbl.processPriceSum')}/${resultData().currency ?? ''}`,
    width: widths.WIDTH_COL_TOTAL,
    align: 'right',
    className: 'totalAmount',
    ...more,
  }),
}
