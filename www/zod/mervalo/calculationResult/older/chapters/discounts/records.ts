import type { Closable, PositionRow } from '../../records.ts'

export interface DiscountRow extends PositionRow {
  /** The kind of deduction. */
  cakpKzArt?: string
  /** Part number. */
  capmEt?: string
  /** The price, the percentage that is taken off it, and what that comes to. */
  cakpBetrGes?: number
  cakpKorrPr?: number
  /** For a body in white it is ready to be shown. */
  cakpBetrGesK?: number | string
}

/** Ready to be shown. */
type Totals<Name extends string> = Partial<Record<`${Name}Total${'Net' | 'Vat' | 'Gross'}`, string>>

export interface DiscountListRecord extends Closable, Totals<'discountList'> {
  discountListPartData?: DiscountRow[]
}

export interface DeductibleBIWRecord extends Closable, Totals<'deductibleBIW'> {
  deductibleBIWData?: DiscountRow[]
}

export interface DiscountSumRow extends PositionRow {
  /** Net, tax and gross. */
  cakpBetrEinh?: number
  cakpBetrGes?: number
  cakpBetrGesK?: number
}

export interface DiscountSumRecord extends Closable {
  discountSumData?: DiscountSumRow[]
}
