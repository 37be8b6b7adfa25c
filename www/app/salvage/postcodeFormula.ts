/** How many digits the postcodes of a country have, where they consist of nothing else. */
const digits: Record<string, number> = {
  ...{ AT: 4, BE: 4, BG: 4, CH: 4, DE: 5, DK: 4, EE: 5, ES: 5, FI: 5, FR: 5, HR: 5, HU: 4, IT: 5, LI: 4, LT: 5 },
  ...{ LU: 4, NO: 4, RO: 6, RS: 5, RU: 6, SI: 4, TR: 5, UA: 5 },
}

/** Without either nothing speaks against it. */
export function isPostcodeOf(country: string | undefined, postcode: string | undefined): boolean {
  const expected = digits[country ?? '']
  // The country may stand before it, as in "A-1230".
  const own = (postcode ?? '').trim().replace(/^[A-Z]{1,3}[- ]/i, '')
  return !expected || own === '' || new RegExp(`^\\d{${expected}}$`).test(own)
}
