/** What the contract page asks for in each country, and the lists that it chooses from. */
import type { CountryFlag } from '../../www/zod/mervalo/contractOpening/records.ts'

type Named = readonly [value: string, english: string, german: string]

/**
 * The Record type demands a value for each flag, so a flag newly added to CountryFlag fails the
 * type check until it has a default here.
 */
const usual: Record<CountryFlag, boolean> = {
  showDeclarationOfAssignment: false,
  requireDeclarationOfAssignment: false,
  showInsurance: true,
  requireInsurance: false,
  showCheckSum: false,
  showInsuranceCosts: false,
  hideInsuranceTitles: false,
  insuranceFieldsOptional: false,
  showAdditionalAddressesForInsurance: false,
  showDeductibleValueInInvoiceSelector: false,
  deductibleEnabledOnLiabilitySelected: false,
}

/**
 * Holds only what deviates from the usual flags, keyed by upper-case ISO code.
 */
const differences: Record<string, Partial<typeof usual>> = {
  DE: {
    showDeclarationOfAssignment: true,
    requireInsurance: true,
    showCheckSum: true,
    showInsuranceCosts: true,
    showDeductibleValueInInvoiceSelector: true,
  },
  AT: { showDeclarationOfAssignment: true, requireDeclarationOfAssignment: true, showInsuranceCosts: true },
  CH: { insuranceFieldsOptional: true, showAdditionalAddressesForInsurance: true, hideInsuranceTitles: true },
  PL: { insuranceFieldsOptional: true, deductibleEnabledOnLiabilitySelected: true },
}

/**
 * The country's row is spread last and wins: AT turns showInsuranceCosts on but keeps
 * requireInsurance false. A code without a row, such as FR, spreads undefined, which adds nothing,
 * so it gets the plain defaults.
 */
export const flagsOf = (iso: string): typeof usual => ({ ...usual, ...differences[iso] })

/**
 * Any code other than 'IT' requires a VIN, unknown ones included.
 */
export const isVinRequiredIn = (iso: string): boolean => iso !== 'IT'

/** ISO code to the code in an address. */
export const addressCountries: Record<string, string> = {
  ...Object.fromEntries('AT BE CH CZ DK GB HU LU NL PL RO RU'.split(' ').map((iso) => [iso, iso])),
  DE: 'D',
  ES: 'E',
  FR: 'F',
  IT: 'I',
}

/**
 * Comprehensive cover spreads this list too, so an entry added here appears under types 1 and 2.
 */
const partialCover: Named[] = [
  ['glass', 'Glass', 'Glasbruch'],
  ['hail', 'Hail or storm', 'Hagel oder Sturm'],
  ['animal', 'Collision with an animal', 'Wildunfall'],
  ['fire', 'Fire', 'Brand'],
  ['theft', 'Theft or break-in', 'Diebstahl oder Einbruch'],
]
/**
 * Shared by types 0 and 2. With vandalism and the five partial causes, type 2 comes to eight
 * entries.
 */
const liability: Named[] = [
  ['collision', 'Collision', 'Kollision'],
  ['parking', 'Parking damage', 'Parkschaden'],
]

/** By cover type: liability, partial, comprehensive. */
export const damageTypes: Record<string, Named[]> = {
  0: liability,
  1: partialCover,
  2: [...liability, ['vandalism', 'Vandalism', 'Vandalismus'], ...partialCover],
}

export const economicRegions: Named[] = [
  ['central', 'Central', 'Zentralrussland'],
  ['northWest', 'North-west', 'Nordwesten'],
  ['volga', 'Volga', 'Wolga'],
  ['ural', 'Urals', 'Ural'],
]
