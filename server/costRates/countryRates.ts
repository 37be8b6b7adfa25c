/** What the tabs of the calculation and of the spare parts offer: the rates that are usual in a country, and the price dates. */
import type { AdditionalData, CountryRates } from '../../www/zod/mervalo/costrates/base/records.ts'
import { priceLists } from '../sampleCar/priceLists.ts'
import { ownVatOf } from '../customerSettings.ts'
import type { RateScope } from './additionalData.ts'
import { valueOf } from './rates.ts'
import { sayIn } from '../language.ts'

/** By the country's ISO code. */
const usualRates: Record<string, CountryRates> = {
  DE: { smallSparePartPercentOfPart: 2 },
  AT: { smallSparePartPercentOfPart: 2, smallSparePartPercentOfPartMax: 120, additionalCostsFlatAmount: 25 },
  CH: { smallSparePartPercentOfWage: 3, sparePartsDisposalCosts: 2, sparePartsDisposalCostsMax: 150 },
}

/** A contract that was made without a tax rate keeps that of the country. */
const hasCountryVat = ({ rates, vin }: RateScope): boolean =>
  vin !== undefined && valueOf(rates.CalculationFactor?.vatRate) === undefined

export function countryRates(scope: RateScope): AdditionalData {
  const { store, clientId, profile } = scope
  const { country } = profile
  const vatRate = (hasCountryVat(scope) ? undefined : ownVatOf(store, clientId, country)) ?? country.vat
  return { countrySpecificCdData: { ...usualRates[country.iso], vatRate } }
}

/** Rates without a date follow the latest list. */
export function priceDates({ language }: RateScope): AdditionalData {
  const say = sayIn(language)
  const [current, latest] = [say('Current prices', 'Aktuelle Preise'), say('Latest price list', 'Neueste Preisliste')]
  const history = say('Earlier prices', 'Frühere Preise')
  const format = language === 'en' ? 'DD/MM/YYYY' : 'DD.MM.YYYY'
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
