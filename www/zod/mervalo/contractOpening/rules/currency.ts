/** The currency beside the amounts, and the choice of it that Romania and Switzerland have. */
import { message } from '../../../global/zavInstance.ts'
import { all, check, checkedOf, enable, show } from '../elements.ts'
import { contractData, page } from '../page.ts'

/** Beside the euro. */
const ownCurrencies: Record<string, string | undefined> = { RO: 'RON', CH: 'CHF' }

function writeUnit(fields: string, unit: string): void {
  // The sibling selector reaches spans that follow the field under the same parent, so a unit
  // elsewhere in the row is not touched.
  for (const span of all(`${fields} ~ .spanColumn`)) span.textContent = unit
}

export const currency = {
  setupETPrices(country: string): void {
    const own = ownCurrencies[country]
    show('.trAltETPricesCountry', country === 'RO')
    show('.trAltETPrices', own !== undefined)
    if (own) {
      // Both codes are visited, so that the other country's choice is closed as well: for CH, CHF
      // is shown and enabled while RON is hidden and disabled.
      for (const code of Object.values(ownCurrencies)) {
        show(`label[for="rdCurrencyGroup${code}"]`, code === own)
        enable(`#rdCurrencyGroup${code}`, code === own)
      }
      // Must come before toggleCurrencyFields, which reads the checked radio to find the unit.
      check('rdCurrencyGroup', country === 'RO' ? page().currencyRO : page().currencyCH)
    }
    page().toggleCurrencyFields()
  },

  getActiveContextCurrency: (): string | undefined => page().countryCurrencies?.[page().activeCountry ?? ''],

  // One visible row of alternative prices is enough for the radio to decide. Otherwise the data
  // country does.
  getSelectedCurrency: (): string | undefined =>
    all('.trAltETPrices').some(({ hidden }) => !hidden)
      ? checkedOf('rdCurrencyGroup')?.value
      : contractData().countryCurrencies[page().getSelectedCountry()],

  toggleCurrencyFields(): void {
    const code = page().getSelectedCurrency()
    if (!code) return
    writeUnit('.currencyField', code)
    writeUnit('.currencyDayField', `${code}/${message('vehicleRepair.lbl.day')}`)
  },

  /** The deductible is in the country's money, whichever currency the parts are priced in. */
  showDeductibleCurrency(addressCountry: string): void {
    const { countriesIsoMap, countryCurrencies } = contractData()
    // The map leads from data country to address country, so it is searched backwards. If two
    // share a value, the first key wins.
    const country = Object.keys(countriesIsoMap).find((iso) => countriesIsoMap[iso] === addressCountry)
    if (country) writeUnit('#txtInsuranceSelb', country === 'RO' ? 'RON' : (countryCurrencies[country] ?? ''))
  },

  replacePlaceholder(placeholder: string, replacement: string | undefined): void {
    if (!replacement) return
    for (const { childNodes } of all('.placeholderLabel')) {
      // Elements have a null nodeValue, so just the label's own text is matched and markup inside
      // it survives.
      const text = [...childNodes].find(({ nodeValue }) => nodeValue?.includes(placeholder))
      // Passed as a function, so that a "$&" in the replacement is taken literally.
      if (text) text.nodeValue = text.nodeValue!.replace(placeholder, () => replacement)
    }
  },
}
