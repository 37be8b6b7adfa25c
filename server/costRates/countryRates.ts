/** What the tabs of the calculation and of the spare parts offer: the rates that are usual in a country, and the price dates. */
import type { AdditionalData, CountryRates } from '../../www/zod/mervalo/costrates/base/records.ts'
import { priceLists } from '../sampleCar/priceLists.ts'
import type { RateScope } from './additionalData.ts'

/** By the country's ISO code. */
const usualRates: Record<string, CountryRates> = {
  DE: { smallSparePartPercentOfPart: 2 },
  AT: { smallSparePartPercentOfPart: 2, smallSparePartPercentOfPartMax: 120, additionalCostsFlatAmount: 25 },
  CH: { smallSparePartPercentOfWage: 3, sparePartsDisposalCosts: 2, sparePartsDisposalCostsMax: 150 },
}

export const countryRates = ({ profile: { country } }: RateScope): AdditionalData => ({
  countrySpecificCdData: { ...usualRates[country.iso], vatRate: country.vat },
})

const texts = {
  en: { current: 'Current prices', latest: 'Latest price list', history: 'Earlier prices', format: 'DD/MM/YYYY' },
  de: { current: 'Aktuelle Preise', latest: 'Neueste Preisliste', history: 'Frühere Preise', format: 'DD.MM.YYYY' },
}

/** Rates without a date follow the latest list. */
export function priceDates({ language }: RateScope): AdditionalData {
  const { current, latest, history, format } = texts[language]
  const options = priceLists()
    .slice(1)
    .map((day) => ({ key: day.format('YYYY-MM-DD'), value: day.format(format) }))
  return {
    priceDateList: [
      { id: 'CURRENT', group: current, options: [{ key: '', value: latest }] },
      { id: 'HISTORY', group: history, options },
    ],
  }
}
