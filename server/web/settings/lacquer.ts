/** The paint method that new contracts begin with. Where a country has a default rate set, it is that set's. */
import type { LacquerMethodRow } from '../../../www/zod/mervalo/settings/records.ts'
import { methodKeyOf, methodsIn } from '../../costRates/additionalData.ts'
import { changeSetRates } from '../../costRates/keepingSets.ts'
import { defaultSetOf, ratesOfSet } from '../../costRates/rateSets.ts'
import { customerSettingsOf, type CustomerSettings } from '../../customerSettings.ts'
import { sayIn } from '../../language.ts'
import type { WebCall } from '../call.ts'
import { allCountries, codeOf, countryRow, invalid, textIn, type CustomerChapter } from './form.ts'

/**
 * The number of the paint method by the country's iso code.
 */
type Methods = CustomerSettings['lacquerMethods']

/**
 * Gives nothing for a country without a default rate set; the callers test for that.
 */
const setOf = ({ store, conversation }: WebCall, iso: string) => defaultSetOf(store, conversation.clientId, iso)

/**
 * Asks the default set first and the company's own settings only where there is no set. The result
 * has an entry for each country, on which lacquerRows and read() rely.
 */
export function presentMethods(call: WebCall): Methods {
  const { lacquerMethods } = customerSettingsOf(call.store, call.conversation.clientId)
  function methodOf(iso: string): number {
    const set = setOf(call, iso)
    // A missing method becomes NaN through Number, which is falsy like 0, so method 1 steps in.
    return Number(set ? ratesOfSet(call.store, set).CalculationFactor?.selectedLacquerMethod : lacquerMethods[iso]) || 1
  }
  return Object.fromEntries(allCountries.map(({ iso }) => [iso, methodOf(iso)]))
}

/**
 * A change to one country arrives here with the methods of all countries, because read() returns
 * the whole map. The other sets are then given their present method again.
 */
export function passMethodsToSets(call: WebCall, methods: Methods): void {
  for (const [iso, selectedLacquerMethod] of Object.entries(methods)) {
    const set = setOf(call, iso)
    if (set) changeSetRates(call, set, { CalculationFactor: { selectedLacquerMethod } })
  }
}

export const lacquerRows = (call: WebCall, { lacquerMethods }: CustomerSettings): LacquerMethodRow[] =>
  allCountries.map((country) => {
    // Holds for settings from presentSettings, whose map covers all countries.
    const lacquerMethod = lacquerMethods[country.iso]!
    const names = methodsIn(country.iso, lacquerMethod).map((key) => [key, methodKeyOf(key)])
    return { ...countryRow(call, country), lacquerMethod, lacquerMethods: Object.fromEntries(names) }
  })

const numberId = 'inpOutsidePaintNumber'
/** That of its field in the part selection. */
const longestNumber = 30

export const lacquer: CustomerChapter = {
  title: 'vehicleRepair.lbl.settingsLacquerChapter',

  rows: ({ language }, { outsidePaintNumber }) => [
    {
      label: sayIn(language)('Work number of the outside paint shop', 'Arbeitsnummer des externen Lackierers'),
      input: [{ id: numberId, name: numberId, value: outsidePaintNumber, maxlength: longestNumber }],
    },
  ],

  read(call, present) {
    const lacquerMethods = { ...present.lacquerMethods }
    for (const country of allCountries) {
      const sent = call.parameters.get(`selLacquerMethod_${codeOf(country)}`)
      if (sent === null) continue
      // Checks against the list that lacquerRows offers for the same present method, so a choice
      // that the page did not show is refused.
      if (!methodsIn(country.iso, lacquerMethods[country.iso]!).includes(Number(sent))) throw invalid(call, sent)
      lacquerMethods[country.iso] = Number(sent)
    }
    // The blanks at the ends still count towards the 30 signs, as the length is checked before
    // trimming.
    const outsidePaintNumber = textIn(call, numberId, longestNumber, present.outsidePaintNumber).trim()
    return { lacquerMethods, outsidePaintNumber }
  },
}
