/** How a page writes a number, where it differs from the page's own format. */
export interface NumberOptions {
  /** 2 unless given. */
  decimalPlaces?: number
  decimalSeparator?: string
  groupingSeparator?: string
  withGrouping?: boolean
}

export interface PageNumbers {
  /** The number as the page writes it, also put into the element; empty for what is no number. */
  formatNumber(value: number | string | null | undefined, element?: Element | null, options?: NumberOptions): string
}
