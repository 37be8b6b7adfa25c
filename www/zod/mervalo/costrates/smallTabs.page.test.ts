/*
 * Tests of the smaller cost-rate tabs: glass, wear and the Italian paint prices. A record goes
 * into `showRates`, which draws a chapter for its factor. The tests then click and type through
 * `field` and `enter`, and look at what `fulfillFactors` reads back or at the labels and notes on
 * the page. The page object behind `ratePage` is shared, so a test has to draw its own record
 * before it asks for anything.
 */
import { expect, test } from 'vitest'
import '../../testing/englishPage.ts'
import { ratePage } from './costratesBase.ts'
import { enter, field, showRates } from './testing/ratesPage.ts'
import { validator } from './validator.ts'

test('glass: looking changes nothing, and a mode is stored only where the record has one', async () => {
  const GlassFactor = {
    disableCoPayment: 0,
    fixedPriceDiscount: 5,
    coPaymentReduction: { value: 50, mode: 1 },
    wage: null,
    blockedPositions: {},
  }
  // The page gets a clone, because the read-back writes into the record and the constant must stay
  // as the measure for the result.
  await showRates({ GlassFactor: structuredClone(GlassFactor) })
  // Only `coPaymentReduction` came with a mode, so only there does the click show.
  // `fixedPriceDiscount` came as the bare number 5 and must come back as 5.
  for (const name of ['fixedPriceDiscount', 'coPaymentReduction']) field(`GlassFactor_${name}Mode0`).click()
  enter('GlassFactor_wage', '12')
  // The record has no `priceModel`, so this 2 must not turn up in the result.
  enter('GlassFactor_priceModel', '2')
  expect(ratePage().fulfillFactors().GlassFactor).toEqual({
    ...GlassFactor,
    coPaymentReduction: { value: 50, mode: 0 },
    wage: { value: 12, mode: 1 },
  })
})

test('no cost of a glass repair is negative', async () => {
  await showRates({ GlassFactor: { wage: null, towingCosts: null, blockedPositions: {} } })
  enter('GlassFactor_wage', '-5')
  enter('GlassFactor_towingCosts', '-20')
  // The check reads the record and not the fields, so the form is read back first. The errors
  // follow the order of the tab's descriptors, not that of typing.
  const errors = validator.collectErrors({ costRateFactors: ratePage().fulfillFactors() }, [])
  expect(errors).toMatchObject([{ property: 'wage' }, { property: 'towingCosts' }])
})

test('the wage for glass is one by the hour, also among wages by the time unit', async () => {
  await showRates({ GlassFactor: { wage: null } }, { additionalData: { dataTimeUnitName: 'WU' } })
  expect(field('GlassFactor_wage').labels![0]!.textContent).toBe('Labour rate for glass work (EUR/h)')
})

test('beside a rate that changes no amount stands that it does not', async () => {
  await showRates(
    { GlassFactor: { stoneChip1: 5, cuttingWire: 8, blockedPositions: {} } },
    { additionalData: { idleRates: { GlassFactor: ['stoneChip1'] } } },
  )
  const notes = ['stoneChip1', 'cuttingWire'].map((name) => field(`GlassFactor_${name}`).parentElement!.textContent)
  expect(notes).toEqual(['not counted here', ''])
})

test('the fields inside the groups of the wear tab are read back and have their rules', async () => {
  await showRates(
    { WearoutCalculationFactor: { tyresTreadDepthNew: 8, tyresAge: null, componentsAge: null } },
    { additionalData: { allTyresAge: [{ key: 3, value: 'old' }] } },
  )
  enter('WearoutCalculationFactor_tyresAge', '3')
  enter('WearoutCalculationFactor_componentsAge', '4,5')
  expect(ratePage().fulfillFactors().WearoutCalculationFactor).toEqual({
    tyresTreadDepthNew: 8,
    tyresAge: 3,
    componentsAge: 4.5,
  })
  // The validator walks only the flat list in `vMap`. A field drawn inside a group must therefore
  // be found here at the top level, or its bounds would not be checked.
  const rules = ratePage().vMap.wearoutCalculationFactor!.find(({ id }) => id === 'componentsAge')!.rules
  expect(rules!.interval!.max).toBe(100)
})

test('an Italian paint price is locked by its name too', async () => {
  // The lock's name is not that of a field. It must still make `layerMono` read-only and leave
  // `layerDouble` open.
  const blockedPositions = { SOLVARO_DOMUSPAINT_MONOLAYER: 1 }
  await showRates(
    {
      VevavCalculationFactor: {
        layerMono: 19.5,
        layerDouble: 22,
        wasteDisposalCostsPercValue: 1,
        wasteDisposalCostsMaxValue: 9,
        blockedPositions,
      },
    },
    { members: { blockTypeRestriction: undefined } },
  )
  expect(['Mono', 'Double'].map((count) => field(`VevavCalculationFactor_layer${count}`).readOnly)).toEqual([
    true,
    false,
  ])
  expect(field('VevavCalculationFactor_wasteDisposalCostsMaxValue').labels![0]!.textContent).toBe('At most (EUR)')
})
