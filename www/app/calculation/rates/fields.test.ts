/*
 * Checks which fields, labels and hints the plain functions behind the rates and options give for
 * a record. The tests build a small record, pass it to a function such as optionSections or
 * materialFields, and compare mostly the last parts of the paths, so no page has to be opened. The
 * helpers at the top are shared: record puts choices and entries into their two groups, painting
 * joins a record with a paint method, and numbers keeps the number fields alone.
 */
import { expect, test } from 'vitest'
import { PaintAllowanceCollection } from '../../entities/paintAllowances.ts'
import { text, type Field } from './fields.ts'
import { labelKey } from '../../parties/bodyShops/rateFields.ts'
import { enteredBesideShop, generalFields, optionSections } from './optionFields.ts'
import { factorFields, materialFields, paintRateFields, type Painting } from './paintFields.ts'
import { ratesMissingUnder } from './paintLosses.ts'

type Values = Record<string, unknown>
/**
 * Choices such as selNFOSingleTotal go first and entries such as partsNFOPercent second, as
 * choice() and repair() build paths into these two groups.
 */
const record = (additional_parameters: Values, repair_parameters: Values = {}) => ({
  id: '1',
  additional_parameters,
  repair_parameters,
})
const namesOf = (fields: Field[]) => fields.map(({ path }) => path.split('/').at(-1))
/**
 * Selects, radios and switches drop out, so an expected list holds just the numbers a user is
 * asked for.
 */
const numbers = (fields: Field[]) => namesOf(fields.filter(({ kind }) => kind === 'number'))
const painting = (method: string, calculation = record({}), isAxCalculation = false): Painting => ({
  calculation,
  method,
  type: '',
  isAxCalculation,
  currency: 'EUR',
  paintAllowanceCollection: new PaintAllowanceCollection(),
})

test.each([
  [0, 0, 'lacquer'],
  [0, 1, 'lacquerWorkFlatrate'],
  [1, 0, 'lacquerFree'],
  [1, 1, 'lacquerCompleteFlatrate'],
])('material %i and labour %i ask for %s', (selLacquerManufacturer, selLacquerManufacturerSeparatedLabour, name) => {
  expect(numbers(paintRateFields(record({ selLacquerManufacturer, selLacquerManufacturerSeparatedLabour })))).toEqual([
    name,
  ])
})

// One row gives a choice as an object with a code, the others as a bare number, and both forms
// have to be understood. A choice made for another method has no effect: selLacquerAztSeparated
// leaves the index in place under euro.
test.each([
  ['azt', {}, ['lacquerMaterialIndex']],
  ['azt', { selLacquerManufacturer: 1 }, []],
  ['azt', { selLacquerAztSeparated: 1 }, ['lacquerMaterialPercentage']],
  ['euro', { selLacquerAztSeparated: 1 }, ['lacquerMaterialIndex', 'lacquerMaterialChargePerPoint']],
  [
    'euro',
    { selLacquerEuroSeparatedMaterial: { code: 1 }, selLacquerManufacturerSeparatedMaterialLumpsum: 1 },
    ['lacquerMaterialFlatrate'],
  ],
  ['manufacturer', {}, []],
])('the material under %s with %j', (method, choices, names) => {
  expect(numbers(materialFields(painting(method, record(choices))))).toEqual(names)
})

test('what is entered about the material is lost under another method only where that lacks it', () => {
  const entries = { lacquerMaterialPercentage: 40, lacquerMaterialIndex: 110 }
  const missing = (choices: Values) => {
    // Both paintings below share this one record, so a loss can come from the method alone.
    const calculation = record(choices, entries)
    return ratesMissingUnder(painting('manufacturer', calculation), painting('azt', calculation))
  }
  expect(missing({ selLacquerAztSeparated: 1 })).toEqual([])
  expect(missing({ selLacquerAztSeparated: 0, selLacquerManufacturerSeparatedMaterial: 1 })).toEqual([
    expect.stringContaining('MaterialIndex'),
  ])
})

test('a calculation of the outside system has no choice of material', () => {
  // namesOf keeps fields of every kind, so a select for the material would fail this.
  expect(namesOf(materialFields(painting('azt', record({}), true)))).toEqual(['lacquerMaterialIndex'])
})

// In the first row no glass calculation is chosen, so the switch that leaves out its work is
// disabled. In the last, lacquerDismountedPrelacquer is already on and stays open to change,
// though the rest is as in the second row.
test.each([
  [{}, ['indicatorGlassCalculationWithoutWork']],
  [{ indicatorIsGlassCalculation: true, lacquerWithForcedDisassembly: true }, ['lacquerDismountedPrelacquer']],
  [{ indicatorIsGlassCalculation: true, lacquerWithForcedDisassembly: true, lacquerDismountedPrelacquer: true }, []],
])('%j shuts out %j', (parameters, names) => {
  const calculation = record({}, parameters)
  const fields = [...generalFields(calculation), ...factorFields(painting('euro', calculation))]
  expect(namesOf(fields.filter(({ disabled }) => disabled))).toEqual(names)
})

test.each([
  [0, 'consumablesFlatAmount'],
  [1, 'consumablesPercentage'],
  [2, 'consumablesWagePercentage'],
])('each way %i to charge small parts shows what counts', (consumablesType, name) => {
  // The first row of the section holds the surcharge and is skipped. With type 2 the second holds
  // the select and consumablesWagePercentage, of which numbers keeps the latter.
  const [, smallParts] = optionSections(record({}, { consumablesType }))[text('sparePartFactors')]!
  expect(numbers(smallParts!)).toEqual([name])
})

const paintChosen = { selDiscountSingleTotal: 1, selAppreciationLacquerComplete: 0, selAppreciationLacquerWages: 1 }
// Without selLacquerManufacturer no discount on paint is listed at all. With 0 the paint wages
// count, whose code 1 means an amount; with 1 the complete price counts, whose code 0 means a
// percentage.
test.each([
  ['NewForOld', { selNFOSingleTotal: 2 }, ['totalNFOPercent']],
  ['NewForOld', { selNFOSingleTotal: 1, selPartsNFO: 1 }, ['lacquerNFOPercent', 'partsNFOAmount']],
  ['Discounts', { selDiscountSingleTotal: 2, selDiscount: 1 }, ['discountAmount']],
  ['Discounts', paintChosen, []],
  ['Discounts', { ...paintChosen, selLacquerManufacturer: 0 }, ['lacquerWageDiscountAmount']],
  ['Discounts', { ...paintChosen, selLacquerManufacturer: 1 }, ['lacquerPaintWorkDiscountPercentage']],
])('%s with %j', (section, choices, names) => {
  expect(numbers(optionSections(record(choices))[text(section)]!.flat())).toEqual(names)
})

// In the second row no scope is chosen, so reductionRows shows what reductionsIn finds: 3 on the
// total and 5 on parts. The last row has to give selAppreciationParts, as a single discount
// without a choice shows its select but no number.
test.each([
  ['NewForOld', { selNFOSingleTotal: 2 }, { partsNFOPercent: 5 }, ['totalNFOPercent']],
  ['NewForOld', {}, { totalNFOPercent: 3, partsNFOPercent: 5 }, ['totalNFOPercent', 'partsNFOPercent']],
  ['Discounts', { selDiscountSingleTotal: 1 }, { discountPercentage: 3 }, []],
  [
    'Discounts',
    { selAppreciationParts: 0 },
    { discountPercentage: 3, partsDiscountPercentage: 2 },
    ['discountPercentage', 'partsDiscountPercentage'],
  ],
])(
  'of %s with %j what is entered elsewhere shows only where nothing was chosen: %j',
  (section, choices, entries, names) => {
    expect(numbers(optionSections(record(choices, entries))[text(section)]!.flat())).toEqual(names)
  },
)

const [isWorn, isDamaged] = [{ has_worn_parts: true }, { has_damaged_parts: true }]
test.each([
  ['NewForOld', isWorn, { totalNFOAmount: 300 }, true],
  ['NewForOld', isWorn, {}, false],
  ['NewForOld', {}, { totalNFOAmount: 300 }, false],
  ['Appreciations', isWorn, { totalValueImprovementAmount: 120 }, true],
  ['Appreciations', isDamaged, { totalValueImprovementAmount: 120 }, false],
  ['preExistingDamage', isDamaged, { totalPredamageAmount: 500 }, true],
  ['preExistingDamage', isWorn, { totalPredamageAmount: 500 }, false],
])(
  'a lump sum says that it is added to what is taken off single parts: %s, %j, %j',
  (section, facts, entries, isTold) => {
    // A total given as an amount, so that totalNFOAmount is the field shown for new for old. The
    // other two sections do not look at these choices.
    const choices = { selNFOSingleTotal: 2, selTotalNFO: 1 }
    function hintsWith(more: Values): string[] {
      const sections = optionSections({ ...record({ ...choices, ...more }, entries), ...facts })
      return sections[text(section)]!.flat().flatMap(({ hint }) => hint ?? [])
    }
    expect(hintsWith({})).toEqual(isTold ? ['calculation.deduction.added'] : [])
    // Code 1 states the betterment without deducting it, so nothing is added even when parts are
    // worn.
    if (section === 'Appreciations') expect(hintsWith({ selValueImprovement: 1 }), 'only stated').toEqual([])
  },
)

test('who chooses another body shop is told what was entered beside the rates of the former one', () => {
  // The shop gave 40 and the record still has 40, so this cost is not reported as entered beside
  // the shop.
  const ofShop = { path: 'repair_parameters/procurementCosts', given: 40, before: null }
  const calculation = {
    ...record({ selAppreciationWages: 0 }, { procurementCosts: 40, repairWageDiscountPercentage: 5 }),
    vehicle_transfer_costs: 65,
  }
  expect(enteredBesideShop(calculation), 'without a former shop').toEqual([])
  const stays = (more: object) => enteredBesideShop({ ...calculation, bodyshop_taken: [ofShop], ...more })
  expect(stays({})).toEqual(['Discounts', 'vehicleTransferCosts'].map(text))
  // Replaces the whole group of entries and clears the transfer costs, so that neither the 5
  // percent nor the 65 from above shows up in the cases below.
  const only = (repair_parameters: Values, more?: object) =>
    stays({ vehicle_transfer_costs: null, repair_parameters, ...more })
  expect(only({ repairWageDiscountPercentage: 0 })).toEqual([])
  expect(only({ partsCorrection: 12 })).toEqual([labelKey('SurchargeDiscount')])
  const ofPart = { result_discount_net: 53.2 }
  // No field holds this discount: hasDiscountOnParts concludes it from a sum above 0 while
  // partsCorrection is not negative.
  expect(only({}, ofPart), 'the discount on a marked part').toEqual([text('Discounts')])
  const over = { bodyshop_taken: [{ path: 'repair_parameters/partsCorrection', given: -10, before: null }] }
  // The shop gave -10 and the record has -8, so the value no longer counts as that of the shop.
  expect(only({ partsCorrection: -8 }, over), 'typed over that of the shop').toEqual([labelKey('SurchargeDiscount')])
  const byShop = { bodyshop_taken: [{ path: 'repair_parameters/partsCorrection', given: -10, before: null }] }
  // The negative partsCorrection accounts for the sum of 53.2, and it is still the value of the
  // shop, so neither a discount nor a surcharge is reported.
  expect(only({ partsCorrection: -10 }, { ...ofPart, ...byShop }), 'a discount that goes with the shop').toEqual([])
  const painted = (code: string) => ({ repair_parameters: { lacquerMethod: { code }, lacquerLevelPrice2: 41 } })
  // There is no bodyshop_taken here: prices for paint material are reported even without a former
  // shop.
  expect(enteredBesideShop({ ...calculation, ...painted('manufacturer') })).toEqual([text('PaintMaterial')])
  expect(enteredBesideShop({ ...calculation, ...painted('azt') })).toEqual([])
})
