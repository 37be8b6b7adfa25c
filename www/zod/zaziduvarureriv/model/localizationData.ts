import { dataHelper } from './dataHelper.ts'

/** Language, currency and formats. */
export const localizationData = dataHelper.addInitializeData({
  /** In the maker's own code. */
  languageZav: 'D',
  /** Language and country, such as "de_DE". */
  languageIso: 'de_DE',
  currency: 'EUR',
  /** From the currency of the data to `currency`. */
  currencyConversionFactor: 1,
  currencyDecimals: 2,
  decimalSeparator: ',',
  thousandsSeparator: '.',
  /** Percent. */
  vat: 19,
  dateFormat: 'mm/dd/yy',
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.localizationData': typeof localizationData
  }
}
