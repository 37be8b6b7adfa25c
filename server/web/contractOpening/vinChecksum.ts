const weights = [8, 7, 6, 5, 4, 3, 2, 10, 0, 9, 8, 7, 6, 5, 4, 3, 2]
/** A character counts as its place in this text, less the tens. */
const places = '0123456789.ABCDEFGH..JKLMN.P.R..STUVWXYZ'

/** The weighted sum modulo 11, with "X" for 10. None for what is no VIN. */
export function checkDigitOf(vin: string): string | undefined {
  if (!/^[A-HJ-NPR-Z\d]{17}$/.test(vin)) return undefined
  const sum = weights.reduce((total, weight, index) => total + weight * (places.indexOf(vin[index]!) % 10), 0)
  return '0123456789X'[sum % 11]
}
