/** Characters of a VIN by the number that they stand for. */
const characters = ['OÖ0', 'AJÄ1', 'BKS2', 'CLT3', 'DMUÜ4', 'ENV5', 'FW6', 'GPX7', 'HQY8', 'IRZ9']

export interface VinCheck {
  /** "0" to "9" or "X"; empty for a VIN that is incomplete or holds other signs. */
  generateVinCheckDigit(vin: string | null | undefined): string
}

export const vinCheck: VinCheck = {
  generateVinCheckDigit(vin) {
    if (vin?.length !== 17) return ''
    const values = [...vin.toUpperCase()].map((sign) => characters.findIndex((signs) => signs.includes(sign)))
    if (values.length !== 17 || values.includes(-1)) return ''
    // The weights count up from the last character, from 2 to 10 and again from 2.
    const sum = values.toReversed().reduce((total, value, index) => total + value * (2 + (index % 9)), 0)
    const rest = sum % 11
    return rest === 10 ? 'X' : String(rest)
  },
}
