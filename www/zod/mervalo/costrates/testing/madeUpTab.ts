/*
 * Lets a test draw fields of its own choice on a real page, by putting a made-up chapter in the
 * place of the calculation's, and offers short ways to name, fill and read these fields.
 */
import { provide, type ModuleId } from '../../../modules.ts'
import { factorChapter, ratePage, type Descriptor, type Factor, type FactorTab } from '../costratesBase.ts'
import { showRates, type RatesPage } from './ratesPage.ts'

/** Draws a made-up tab in the place of the calculation's. */
export async function show(factor: Factor, fields: (tab: FactorTab) => Descriptor[], options?: RatesPage) {
  let drawn!: FactorTab
  const chapter = factorChapter('CalculationFactor', (tab) => void ((drawn = tab).tabData = fields(tab)))
  // Must come before `showRates`, which looks the chapter up while drawing. Only then does the
  // callback run and set `drawn`.
  provide('vehicleRepair.costRates.calculationFactor' as ModuleId, chapter)
  await showRates({ CalculationFactor: factor }, options)
  return drawn
}

export const id = (property: string): string => `CalculationFactor_${property}`
export const readBack = (): Factor => ratePage().fulfillFactors(true).CalculationFactor!
export const items = (...keys: (string | number)[]) => keys.map((key) => ({ key, value: `Item ${key}` }))
export const radio = (id: string, mode: number, more?: Partial<Descriptor>): Descriptor => ({
  id,
  type: 'radio',
  name: 'wageMode',
  mode,
  ...more,
})
