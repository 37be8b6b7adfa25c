/** What kinds of contracts there are. Each profile says where it differs from the German standard. */

export interface Country {
  /** As the part selection's data name it, such as "D" or "CH". */
  code: string
  iso: string
  currency: string
  /** Percent. */
  vat: number
}

export const countries = {
  DE: { code: 'D', iso: 'DE', currency: 'EUR', vat: 19 },
  AT: { code: 'A', iso: 'AT', currency: 'EUR', vat: 20 },
  CH: { code: 'CH', iso: 'CH', currency: 'CHF', vat: 8.1 },
  IT: { code: 'I', iso: 'IT', currency: 'EUR', vat: 22 },
  PL: { code: 'PL', iso: 'PL', currency: 'PLN', vat: 23 },
  RO: { code: 'RO', iso: 'RO', currency: 'RON', vat: 21 },
} satisfies Record<string, Country>

export interface Profile {
  /** What a list of contracts says about it. */
  label: { en: string; de: string }
  country: Country
  productVariant: 'pellucor' | 'solvenra' | 'brisklane' | 'revudade'
  /** Of the work times that the user reads and types. */
  timeUnitsPerHour: number
  readOnly?: boolean
  /** A second calculation was asked for on the same damage. */
  isDoubleRequest?: boolean
}

const standard: Profile = {
  label: { en: 'Germany', de: 'Deutschland' },
  country: countries.DE,
  productVariant: 'pellucor',
  timeUnitsPerHour: 1,
}
const profile = (en: string, de: string, differences: Partial<Profile> = {}): Profile => ({
  ...standard,
  label: { en, de },
  ...differences,
})

export const profiles = {
  standard,
  hailLegacy: profile('Hail, older method', 'Hagel, älteres Verfahren'),
  maker: profile('Manufacturer’s paint and goodwill', 'Herstellerlack und Kulanz'),
  readOnly: profile('Read-only', 'Schreibgeschützt', { readOnly: true }),
  austria: profile('Austria', 'Österreich', { country: countries.AT, timeUnitsPerHour: 10 }),
  switzerland: profile('Switzerland', 'Schweiz', { country: countries.CH }),
  italy: profile('Italy (solvenra)', 'Italien (solvenra)', { country: countries.IT, productVariant: 'solvenra' }),
  poland: profile('Poland', 'Polen', { country: countries.PL }),
  romania: profile('Romania', 'Rumänien', { country: countries.RO }),
  brisklane: profile('Edition brisklane', 'Edition brisklane', { productVariant: 'brisklane' }),
  partsInfo: profile('Parts information (revudade)', 'Teileinformation (revudade)', { productVariant: 'revudade' }),
  doubleRequest: profile('Double request', 'Doppelanfrage', { isDoubleRequest: true }),
  allChapters: profile('Every result chapter', 'Alle Ergebniskapitel'),
} satisfies Record<string, Profile>
export type ProfileName = keyof typeof profiles

export const profileOf = (contract: { profile: ProfileName }): Profile => profiles[contract.profile]

const profileByCountry: Record<string, ProfileName> = {
  AT: 'austria',
  CH: 'switzerland',
  IT: 'italy',
  PL: 'poland',
  RO: 'romania',
}

/** The profile of a company's new contracts. */
export const profileFor = (client: { locale?: { country?: string } } | undefined): ProfileName =>
  profileByCountry[client?.locale?.country ?? ''] ?? 'standard'
