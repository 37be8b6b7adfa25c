/** Amounts that are entered in the price type of the results. The valuation keeps them without tax. */
import { preciseNet, taxedFrom } from '../../../shared/taxFormula.ts'
import { savedAfterOthers, savedUnder } from '../../fields/useEdit.ts'
import { numberIn, valueRate } from '../../results/taxationFormula.ts'
import type { CaseValuation } from '../caseValuation.ts'
import type { PriceType } from '../constants.ts'
import { pricesEntered } from '../priceBlocksFormula.ts'
import { isGiven } from './storing.ts'

/** In percent; nothing while the case has no tax rate. */
function rateOf(valuation: CaseValuation, name: string): number | undefined {
  const standard = numberIn(valuation.getCase()?.getProperty('result.vehicle.tax_percentage'))
  return pricesEntered.includes(name) ? valueRate(valuation.getProperty('valuation.tax_type_doc'), standard) : standard
}

/** Without a rate, all that can be shown is what is stored. */
export const priceTypeOf = (valuation: CaseValuation, name: string): PriceType =>
  rateOf(valuation, name) === undefined ? 'net' : valuation.getResultsPriceType()

/** Of an amount that is taxed like the entry of this name. */
export function shownAmount(
  valuation: CaseValuation,
  name: string,
  stored: unknown = valuation.getProperty(`valuation.${name}`),
): number | undefined {
  const net = numberIn(stored)
  return net === undefined
    ? undefined
    : taxedFrom('net', net, rateOf(valuation, name) ?? 0)[priceTypeOf(valuation, name)]
}

/** How an amount that is shown now will be stored, also when that happens later. */
function storedAs(valuation: CaseValuation, name: string): (shown: unknown) => unknown {
  const [priceType, rate] = [priceTypeOf(valuation, name), rateOf(valuation, name)]
  return (shown) => (typeof shown === 'number' && priceType === 'gross' ? preciseNet(shown, rate!) : shown)
}

interface Binding {
  modelValue?: unknown
  'onUpdate:modelValue': (value: unknown) => void
  save: (value: unknown) => unknown
}

/**
 * What a field binds, around the binding of the stored amount, which may also be that of a body. An entry that is kept on the device
 * belongs to the price type.
 */
export function inPriceType(valuation: CaseValuation, name: string, { modelValue, save, ...stored }: Binding) {
  const withoutTax = storedAs(valuation, name)
  const path = `valuation/${name}/${priceTypeOf(valuation, name)}`
  return {
    modelValue: shownAmount(valuation, name, modelValue ?? null),
    'onUpdate:modelValue': (shown: unknown) => stored['onUpdate:modelValue'](withoutTax(shown)),
    save: savedAfterOthers(savedUnder(path, (shown: unknown) => save(withoutTax(shown)))),
  }
}

/**
 * Own prices that are shown with tax: they stay what they are under another taxation, and so are stored anew. One that is shown without is
 * left to the server, which knows whether it was typed with tax.
 */
export const pricesWithTax = (valuation: CaseValuation): string[] =>
  pricesEntered.filter(
    (name) => priceTypeOf(valuation, name) === 'gross' && isGiven(valuation.getProperty(`valuation.${name}`)),
  )

export function changeTaxation(valuation: CaseValuation, taxation: string | undefined): void {
  const shown = pricesWithTax(valuation).map((name) => [name, shownAmount(valuation, name)] as const)
  valuation.setProperty('valuation.tax_type_doc', taxation)
  for (const [name, amount] of shown) valuation.setProperty(`valuation.${name}`, storedAs(valuation, name)(amount))
}
