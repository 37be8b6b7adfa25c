/** Rounding of money, and the one place where an amount is turned into the same with or without tax. */

/** What people write, where the binary fraction is a little less or more. */
const exact = (value: number): number => Number(value.toPrecision(12))

/** Half a cent counts as a whole one. */
export const cents = (value: number): number => (Math.sign(value) * Math.round(exact(Math.abs(value) * 100))) / 100 || 0

export interface Taxed {
  net: number
  tax: number
  gross: number
}

/** The amount with all that belongs to it. `rate` is in percent. */
export function taxedFrom(side: 'net' | 'gross', amount: number, rate: number): Taxed {
  const factor = 1 + rate / 100
  const net = cents(side === 'net' ? amount : amount / factor)
  const gross = cents(side === 'net' ? amount * factor : amount)
  return { net, tax: cents(gross - net), gross }
}

/** Without tax, and exact enough to lead back to the same cent with tax. */
export const preciseNet = (gross: number, rate: number): number => Number((gross / (1 + rate / 100)).toFixed(4))
