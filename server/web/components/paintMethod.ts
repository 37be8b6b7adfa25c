/** The older page's choice of the paint method. It is the one of the contract's cost rates. */
import type { PaintMethod } from '../../../www/zod/zaziduvarureriv/older/model/panelEvents.ts'
import { methodsIn } from '../../costRates/additionalData.ts'
import { saveFormRates } from '../../offlineService/contractRates.ts'
import { breaksLimits } from '../../costRates/limits.ts'
import { lacquerFactorNames, withRates } from '../../costRates/rates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, writableContractOf, type Component } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { textIn } from '../../language.ts'

/** `key` is the number in `selectedLacquerMethod`. */
const methods = [
  { key: 1, code: 'EURO_LACQUER', en: 'Eurolack', de: 'Eurolack' },
  { key: 2, code: 'MANUFACTURER_SPECIFIC', en: 'Manufacturer', de: 'Hersteller' },
  { key: 3, code: 'CZ', en: 'Centro Zaragoza', de: 'Centro Zaragoza' },
  { key: 4, code: 'CESVIMAP', en: 'Cesvimap', de: 'Cesvimap' },
  { key: 5, code: 'AZT', en: 'AZT', de: 'AZT' },
  { key: 6, code: 'FULLY_MANUAL', en: 'Entered by hand', de: 'Manuell' },
]

/**
 * A contract with no stored number, or one that isn't in the table, counts as EURO_LACQUER, the
 * first entry.
 */
const methodOf = ({ costRateFactors }: Contract) =>
  methods.find(({ key }) => key === Number(costRateFactors.CalculationFactor?.selectedLacquerMethod)) ?? methods[0]!

export const paintMethodOf = (contract: Contract): string => methodOf(contract).code

/**
 * A method is offered if it is usual in the contract's country and the cost rates have an entry
 * for its factor. The present method goes into the question too, and the result keeps the order of
 * the table.
 */
function offeredIn(contract: Contract) {
  const usual = methodsIn(profileOf(contract).country.iso, methodOf(contract).key)
  return methods.filter(({ key }) => usual.includes(key) && contract.costRateFactors[lacquerFactorNames[key]!])
}

/**
 * Only the choice itself is set. The same small change serves for trying a method out and for
 * saving it, and the other rates stay as they are.
 */
const choosing = (selectedLacquerMethod: number) => ({ CalculationFactor: { selectedLacquerMethod } })

export const paintMethodActions: Component = {
  openPaintSelection(call) {
    const contract = contractOf(call)
    // Each method is tried on the contract's rates without storing anything. One that would break
    // the limits is still listed, but not enabled.
    const paintMethods = offeredIn(contract).map((method): PaintMethod => ({
      methodName: method.code,
      methodDescription: textIn(call.language, method),
      enabled: !breaksLimits(contract, withRates(contract.costRateFactors, choosing(method.key))),
    }))
    return { paintInfo: { paintMethods } }
  },

  savePaintingMethod(call) {
    const contract = writableContractOf(call)
    // The code is looked up among the offered methods only, so one that exists in the table but
    // isn't offered here is refused like an unknown one.
    const method = offeredIn(contract).find(({ code }) => code === call.parameters.get('data'))
    if (!method) throw refusal('unknownItem', call.language)
    saveFormRates(call.store, contract.id, JSON.stringify(choosing(method.key)), call.language)
    return {}
  },
}
