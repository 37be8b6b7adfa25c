/** Exactly so many decimals behind a point; halves go away from zero, and zero has no sign. */
export const fixedDecimals = (value: number, decimals: number): string =>
  value.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')

/** Puts a separator between groups of three digits of a whole number, counted from the right; a sign stays as it is. */
export const groupDigits = (digits: string, separator: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => separator)

/** Whether the whole text is a number with a point before the decimals. */
export const isNumber = (text: string): boolean => text.trim() !== '' && !Number.isNaN(Number(text))

/**
 * Whether the only mark in a typed number is the thousands separator, where it can't part thousands. It was meant as the decimal
 * sign: dropped like any other, it would turn "0.5" into 5.
 */
export function hasMistakenPoint(text: string, thousandsSeparator: string): boolean {
  const [, whole, mark, fraction] = /^-?(\d*)([.,])(\d+)$/.exec(text) ?? []
  return mark === thousandsSeparator && (fraction?.length !== 3 || Number(whole) === 0)
}
