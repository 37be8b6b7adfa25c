/** Exactly so many decimals behind a point; halves go away from zero, and zero has no sign. */
export const fixedDecimals = (value: number, decimals: number): string =>
  value.toFixed(decimals).replace(/^-(?=[0.]+$)/, '')

/** Puts a separator between groups of three digits of a whole number, counted from the right; a sign stays as it is. */
export const groupDigits = (digits: string, separator: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => separator)

/** Whether the whole text is a number with a point before the decimals. */
export const isNumber = (text: string): boolean => text.trim() !== '' && !Number.isNaN(Number(text))
