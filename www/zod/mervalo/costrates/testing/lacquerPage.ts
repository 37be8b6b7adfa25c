/*
 * Helps tests to draw the lacquer chapter by itself. `showLacquer` adds an empty
 * `CalculationFactor` if there is none, derives the offered methods from the record with
 * `methodsOf`, and hands both to `showRates`. What the caller passes in `options` wins over these
 * defaults.
 */
import { unCapitalize } from '../base/names.ts'
import { ratePage } from '../base/page/types.ts'
import { validator } from '../validator.ts'
import type { AdditionalData, CostRateFactors, LacquerFactorName } from '../base/records.ts'
import { setOf, showRates, type RatesPage } from './ratesPage.ts'

/** In the order of their keys. */
const names: LacquerFactorName[] = [
  'EuroLacquerFactor',
  'ManufacturerLacquerFactor',
  'CzLacquerFactor',
  'CesvimapLacquerFactor',
  'AztLacquerFactor',
  'FullyManualLacquerFactor',
]

/** Offers the methods whose factors the record holds. */
export function methodsOf(factors: CostRateFactors, flagged?: number): AdditionalData['lacquerMethods'] {
  const offered = names.filter((name) => name in factors)
  return Object.fromEntries(
    offered.map((name, activeIndex) => {
      // The key counts from 1 in the full list, `activeIndex` from 0 among the offered. With only
      // the Euro and AZT factors in the record, AZT gets key 5 and index 1.
      const intKey = names.indexOf(name) + 1
      return [intKey, { intKey, activeIndex, msgKey: name, jsFactor: unCapitalize(name), selected: intKey === flagged }]
    }),
  )
}

/** The page with the lacquer chapter alone. Without a `CalculationFactor` the first method is open. */
export function showLacquer(factors: CostRateFactors, options: RatesPage = {}) {
  const record = { CalculationFactor: {}, ...factors }
  // `setOf` folds all lacquer factors into one chapter, and the filter drops that of
  // `CalculationFactor`.
  const chapters = setOf(record).chapters.filter(({ jsFactor }) => jsFactor === 'lacquerCostFactor')
  return showRates(record, {
    ...options,
    data: { chapters, ...options.data },
    additionalData: { lacquerMethods: methodsOf(record), ...options.additionalData },
  })
}

/**
 * Reads the form back first, then checks silently, so asking leaves no marks on the page.
 */
export const isValid = (): boolean => validator.validate({ costRateFactors: ratePage().fulfillFactors() }, false, true)
