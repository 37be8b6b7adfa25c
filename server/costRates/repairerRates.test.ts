import { expect, test } from 'vitest'
import { mergedRates } from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import { blockTypes } from './inheritance.ts'
import { perHour } from './rates.ts'
import { mergeRulesFor, withRepairerRates } from './repairerRates.ts'
import { hourly, standardRates } from './standardRates.ts'
import { inTimeSystem } from './timeUnits.ts'

test('the repairer gives the rates, the painter his own, and the present ones fill the gaps', () => {
  const rates = {
    BODYSHOP: { rateCarr1: 1, rateElek1: 1 },
    REPAIRER: { rateCarr1: 110, rateMech1: null, rateLack: 120, matIndexLackPCT: 130 },
    PAINTER: { rateCarr1: 2, rateLack: 140 },
  }
  const merged = mergedRates({ garages: {}, rates }, mergeRulesFor(standardRates()))
  expect(merged).toMatchObject({ rateCarr1: 110, rateMech1: 118, rateLack: 140, matIndexLackPCT: 100 })
  expect(merged).not.toHaveProperty('rateElek1')
})

test('taken wages are written in the unit of the form, and a locked one stays', () => {
  const typed = inTimeSystem(standardRates(), 'M', 10)
  const rateLimits = { LabourCostFactor: { bodyWage1: hourly(124), blockedPositions: { bodyWage1: blockTypes.MIN } } }
  const taken = { rateMech1: 100, rateCarr1: 100, discParts: 5 }
  const { LabourCostFactor: wages, SparePartFactor } = withRepairerRates(
    { costRateFactors: typed, rateLimits },
    typed,
    taken,
  )
  expect([wages!.mechanicWage1, perHour(wages, 'bodyWage1')]).toEqual([{ value: 10, mode: 2 }, 124])
  expect(SparePartFactor!.discount).toEqual({ value: 5, mode: 1 })
})
