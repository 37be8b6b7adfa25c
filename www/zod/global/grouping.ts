/** Puts a separator between groups of three digits of a whole number, counted from the right; a sign stays as it is. */
export const groupDigits = (digits: string, separator: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => separator)
