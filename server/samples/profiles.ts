/** What kinds of contracts there are. Each profile says where it differs from the German standard. */
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates } from '../costRates/rates.ts'
import { usualPointPrice } from './paintMethods.ts'

const percent = (value: number | null) => ({ value, mode: 1 })

export interface Country {
  /** As the part selection's data name it, such as "A" or "CH"; that of Germany is filled up with blanks. */
  code: string
  iso: string
  currency: string
  /** Percent. */
  vat: number
  separators: { decimalSeparator: string; thousandsSeparator: string }
}

const country = (
  code: string,
  iso: string,
  currency: string,
  vat: number,
  [thousandsSeparator, decimalSeparator] = ['.', ','],
): Country => ({
  code,
  iso,
  currency,
  vat,
  separators: { decimalSeparator, thousandsSeparator },
})

export const countries = {
  DE: country('D  ', 'DE', 'EUR', 19),
  AT: country('A', 'AT', 'EUR', 20),
  CH: country('CH', 'CH', 'CHF', 8.1, ["'", '.']),
  IT: country('I', 'IT', 'EUR', 22),
  PL: country('PL', 'PL', 'PLN', 23),
  RO: country('RO', 'RO', 'RON', 21),
  ES: country('E', 'ES', 'EUR', 21),
  RU: country('RUS', 'RU', 'RUB', 22),
}

export interface Profile {
  /** What a list of contracts says about it. */
  label: { en: string; de: string }
  country: Country
  productVariant: 'pellucor' | 'solvenra' | 'brisklane' | 'revudade'
  /** Of the work times that the user reads and types. */
  timeUnitsPerHour: number
  /** With how many decimals these units are written, unless they are hours. */
  timeUnitsDecimals: number
  readOnly?: boolean
  /** On the web its drawings come from a content server. */
  hasDrawingFiles?: boolean
  /** A second calculation was asked for on the same damage. */
  isDoubleRequest?: boolean
  /** The vehicles whose parts the user can look up. */
  vehicles?: { zavEcode: string; model: string; typ: string; constructionYear: number }[]
  /** Laid over the standard rates of a sample contract. */
  rates?: CostRates
  /** Laid over the data that the part selection starts with; configuration and vehicle data member by member. */
  initialData?: Partial<InitialData>
}

const standard: Profile = {
  label: { en: 'Germany', de: 'Deutschland' },
  country: countries.DE,
  productVariant: 'pellucor',
  timeUnitsPerHour: 1,
  timeUnitsDecimals: 1,
}
const profile = (en: string, de: string, differences: Partial<Profile> = {}): Profile => ({
  ...standard,
  label: { en, de },
  ...differences,
})

export const profiles = {
  standard,
  hailLegacy: profile('Hail, older method', 'Hagel, älteres Verfahren'),
  maker: profile('Manufacturer’s paint and goodwill', 'Herstellerlack und Kulanz', {
    hasDrawingFiles: true,
    rates: { CalculationFactor: { selectedLacquerMethod: 2 } },
    initialData: {
      availableDVNs: ',4010,4011,5010,5011,',
      configurationData: { newRiskExtension: true },
      goodwillRulesets: { '2L': [2.184, 1.82], '3L': [2.621, 2.184] },
      hasManufacturerGraphics: true,
      manufacturerGraphics: [],
    },
  }),
  readOnly: profile('Read-only', 'Schreibgeschützt', { readOnly: true }),
  austria: profile('Austria', 'Österreich', { country: countries.AT, timeUnitsPerHour: 10 }),
  wholeUnits: profile('Austria, whole time units', 'Österreich, ganze Zeiteinheiten', {
    country: countries.AT,
    timeUnitsPerHour: 12,
    timeUnitsDecimals: 0,
  }),
  switzerland: profile('Switzerland', 'Schweiz', { country: countries.CH }),
  italy: profile('Italy (solvenra)', 'Italien (solvenra)', {
    country: countries.IT,
    productVariant: 'solvenra',
    rates: {
      VevavCalculationFactor: { discountTotalAmountBody: percent(null), discountTotalAmountMechanic: percent(null) },
    },
    // A tap on a spot with one panel leads straight to its times.
    initialData: { configurationData: { quickSelection: false, isManualOptimizationEnabled: true } },
  }),
  poland: profile('Poland', 'Polen', {
    country: countries.PL,
    rates: {
      EuroLacquerFactor: {
        pearlEffectRestriction: true,
        materialPerPointCost: null,
        materialPerPointDefaultValue: usualPointPrice,
        materialPerPointTooltipInput: 'materialPerPointUsual',
        materialPriceCategory: null,
        materialPriceCategoryName: null,
        materialDescPrint: false,
      },
    },
  }),
  romania: profile('Romania', 'Rumänien', { country: countries.RO }),
  spain: profile('Spain', 'Spanien', { country: countries.ES }),
  russia: profile('Russia (offline installation)', 'Russland (Offline-Installation)', {
    country: countries.RU,
    initialData: { isOfflineInstallation: true },
  }),
  brisklane: profile('Edition brisklane', 'Edition brisklane', { productVariant: 'brisklane' }),
  partsInfo: profile('Parts information (revudade)', 'Teileinformation (revudade)', {
    productVariant: 'revudade',
    vehicles: [
      { zavEcode: '01 910 042', model: 'Alva', typ: '1.5 Comfort, 110 kW', constructionYear: 2022 },
      { zavEcode: '01 910 043', model: 'Alva', typ: '1.0 Basis, 81 kW', constructionYear: 2021 },
      { zavEcode: '01 910 044', model: 'Alva', typ: '2.0 Sport, 140 kW', constructionYear: 2023 },
    ],
  }),
  doubleRequest: profile('Double request', 'Doppelabruf', { isDoubleRequest: true }),
  allChapters: profile('Every result chapter', 'Alle Ergebniskapitel', {
    rates: {
      CalculationFactor: { discount: percent(2), newForOld: percent(1.5), additionalCostsFlatAmount: 30 },
      SparePartFactor: {
        increaseDecrease: 10,
        discount: percent(5),
        discountBiw: percent(8),
        sparePartsDisposalCosts: 2,
      },
      LabourCostFactor: { discount: percent(3) },
      EuroLacquerFactor: { materialIndex: 110, discountMaterial: percent(10), maskingWorkGlassCount: 2 },
    },
  }),
} satisfies Record<string, Profile>
export type ProfileName = keyof typeof profiles

export const profileOf = (contract: { profile: ProfileName }): Profile => profiles[contract.profile]

/** That of the country. The cost rates of the contract can name another. */
export const usualVatOf = (contract: { profile: ProfileName }): number => profileOf(contract).country.vat

const profileByCountry: Record<string, ProfileName> = {
  DE: 'standard',
  AT: 'austria',
  CH: 'switzerland',
  IT: 'italy',
  PL: 'poland',
  RO: 'romania',
  ES: 'spain',
  RU: 'russia',
} satisfies Record<keyof typeof countries, ProfileName>

/** The profile of a company's new contracts. */
export const profileFor = (client?: { locale?: { country?: string } }): ProfileName =>
  profileByCountry[client?.locale?.country ?? ''] ?? 'standard'
