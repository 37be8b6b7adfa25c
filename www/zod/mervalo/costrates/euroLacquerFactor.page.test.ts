/*
 * Drives the tab of the Euro lacquer method in a real browser and checks what it shows, saves and
 * asks of the server. Each test builds the page through show, which lays a few values over a copy
 * of the standard rates, then types or clicks and reads the fields or the saved factors. The later
 * tests turn to the cost per point, which depends on the country, the price category and replies
 * that may come late or out of order.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { standardRates } from '../../../../server/costRates/standardRates.ts'
import { COSTRATEPAGE, ratePage, type AdditionalData, type Factor } from './costratesBase.ts'
import { isValid, showLacquer } from './testing/lacquerPage.ts'
import { enter, field, type RatesPage } from './testing/ratesPage.ts'
import { validator } from './validator.ts'

const items = (...keys: (string | number)[]) => keys.map((key) => ({ key, value: `Item ${key}` }))
/**
 * The keys carry the cases: type 10 comes from the VIN, type 30 is a pearl lacquer, and of the two
 * price categories only 1 is read-only.
 */
const lists: AdditionalData = {
  lacquerTypes: {
    EuroLacquerFactor: [
      { key: '2', value: 'Metallic', optData: '{' },
      { key: '10', value: 'From the VIN', optData: '{"typeVin":"J"}' },
      { key: '30', value: 'Pearl', isPearl: 'true' },
    ],
  },
  addition: { EuroLacquerFactor: items('B', 'P') },
  maskingWorkGlassCounts: { EuroLacquerFactor: items(0, 1) },
  materialCategoryList: [
    { key: 1, value: 'Fixed', readOnly: true, valueSep: 'Premium;' },
    { key: 2, value: 'Free', readOnly: false },
  ],
}

const standard = standardRates().EuroLacquerFactor!
/**
 * The rates are cloned, so a test that changes its factor can't spoil the next one. The page's own
 * additionalData is merged over the shared lists, so a test names only what differs.
 */
const show = (more: Factor = {}, page: RatesPage = {}) =>
  showLacquer(
    { EuroLacquerFactor: { ...structuredClone(standard), ...more } },
    { ...page, additionalData: { ...lists, ...page.additionalData } },
  )
const own = (property: string) => field(`EuroLacquerFactor_${property}`)
const type = (property: string, value: string) => enter(`EuroLacquerFactor_${property}`, value)
const saved = () => ratePage().fulfillFactors().EuroLacquerFactor!
/**
 * Checked first, disabled second.
 */
const state = (property: string) => [own(property).checked, own(property).disabled]

test('looking at the tab changes nothing, and every label has a text', async () => {
  await show()
  expect(saved()).toEqual(standard)
  expect(isValid()).toBe(true)
  expect(field('euroLacquerFactor').innerHTML).not.toContain('vehicleRepair.')
})

// The lump sum makes the form invalid as long as its amount is missing. Changing to the charge
// that includes the material and typing 200 makes it valid again, although the lump sum is still
// not filled in, and the wage of 138 is saved untouched.
test('only the chosen way of charging must be filled in; the others keep their values', async () => {
  await show()
  expect([own('wage').readOnly, own('wageFlatRate').readOnly]).toEqual([false, true])
  own('wageModeLumpSum').click()
  expect(isValid()).toBe(false)
  own('calculationType-header1').click()
  type('wageInclMaterial', '200')
  expect(isValid()).toBe(true)
  expect(saved()).toMatchObject({ calculationType: 1, wageMode: 1, wage: { value: 138 } })
})

// Three fields share the word discount, so the text before the colon must name the group as well.
// The value 101 is just over a full percentage, and the preparation time is typed last but
// reported first.
test('a message tells the discount on the wage from that on the material', async () => {
  await show()
  const discounts = ['discountWage', 'discountMaterial', 'discountWageInclMaterial']
  for (const property of [...discounts, 'preparationTimePlasticPercent']) type(property, '101')
  // collectErrors looks at the data and not at the fields, so the typed values have to be gathered
  // first.
  ratePage().fulfillFactors()
  const messages = validator.createErrorMessages(validator.collectErrors(ratePage().data, []), { elements: [] })
  expect(messages.map((text) => text.split(':')[0])).toEqual([
    'Surcharges and reductions, Preparation time, plastic (%)',
    'Labour rate, Discount',
    'Material, Discount',
    'Labour including material, Discount',
  ])
})

// A maximum of 0 counts as no limit, so an index of 130 passes with it and fails with 120. The
// disposal cost takes only a maximum, which is why 3 passes in spite of a minimum of 30.
test.each<[Factor, string, string, boolean]>([
  [{ materialIndexMax: 120 }, 'materialIndex', '130', false],
  [{ materialIndexMax: 0 }, 'materialIndex', '130', true],
  [{ materialIndexMin: 90 }, 'materialIndex', '80', false],
  [{ pearlEffectSurchargePercentMax: 30 }, 'pearlEffectSurchargePercent', '25', true],
  [{ disposalCostPercentMax: 30 }, 'disposalCostPercent', '31', false],
  [{ disposalCostPercentMin: 30 }, 'disposalCostPercent', '3', true],
  [{}, 'otherPreparationTimePercent', '500', true],
])('with the bounds %j, %s of %s passes: %s', async (bounds, property, value, passes) => {
  await show(bounds)
  type(property, value)
  expect(isValid()).toBe(passes)
})

// Choosing B fills in one sheet by default. Choosing P empties the number and locks the field, so
// no leftover count is saved.
test('matching by samples asks for the number of sheets', async () => {
  await show()
  type('addition', 'B')
  expect(saved()).toMatchObject({ addition: ['B'], exemplarySheets: 1 })
  type('addition', 'P')
  expect([saved().exemplarySheets, own('exemplarySheets').readOnly]).toEqual([null, true])
})

// Each row lists the visibility at the start, after choosing type 2 and after choosing type 30.
// The value is what is saved while type 2 is chosen; at the other two moments 5 is expected. In
// the first row the surcharge is saved as null while hidden, and the 5 returns with the pearl
// type.
test.each<[string, Factor, lkz: string, shown: boolean[], value: number | null]>([
  ['follows the type', { pearlEffectRestriction: true }, 'D', [true, false, true], null],
  ['stays without the restriction', {}, 'D', [true, true, true], 5],
  ['stays in Switzerland', { pearlEffectRestriction: true }, 'CH', [true, true, true], 5],
  ['is hidden from the start', { pearlEffectRestriction: true, type: '2' }, 'CH', [false, false, false], 5],
])('the pearl surcharge %s', async (_, factor, lkz, shown, value) => {
  // The row's factor is spread last, so the fourth case can start with type 2 instead of 30.
  await show({ type: '30', pearlEffectSurchargePercent: 5, ...factor }, { additionalData: { lkz } })
  const states = [undefined, '2', '30'].map((key) => {
    if (key) type('type', key)
    return [own('pearlEffectSurchargePercent').checkVisibility(), saved().pearlEffectSurchargePercent]
  })
  expect(states).toEqual(shown.map((isShown, place) => [isShown, place === 1 ? value : 5]))
})

// Choosing type 10 while it is already chosen must not add a second hint, and leaving it must
// remove the first, hence 1, 1, 0, 1.
test('the type from the VIN has one hint below it', async () => {
  await show({ type: '10' })
  const hints = () => document.querySelectorAll('.EuroLacquerFactor_type_label + li .hintTypeFromVinWidth').length
  const seen = [undefined, '10', '2', '10'].map((key) => {
    if (key) type('type', key)
    return hints()
  })
  expect(seen).toEqual([1, 1, 0, 1])
})

// The codes keep their leading zeros only as text. The second colour equals the first in name and
// code, so both are saved as null. The first VIN entry is empty and leaves 01 alone, while the
// second brings 002.
test('colours stay text; a second one like the first goes, and the numbers come from the VIN', async () => {
  const colours = { colorName: 'Red', colorCode: '007', color2ndName: 'Red', color2ndCode: '007', lacquerNr: '01' }
  await show(colours, { additionalData: { colorListLFromVin: [{}, { optData: { colorCode: '002' } }] } })
  expect(saved()).toMatchObject({ ...colours, color2ndName: null, color2ndCode: null, lacquer2ndNr: '002' })
})

// The four values are checked and disabled for each of the two boxes. The first click ticks and
// locks one box, and clears and locks the other. The second click only unlocks them: the tick
// stays and the cleared one does not return. The last click shows that the lock also works the
// other way round.
test('painting when removed takes the other two boxes with it', async () => {
  await show({ isApplyUndercoatLacquerWhenRemoved: true })
  const boxes = () => [...state('automaticEDismounted'), ...state('isApplyUndercoatLacquerWhenRemoved')]
  own('isLacquerAssemblyWhenRemoved').click()
  expect(boxes()).toEqual([true, true, false, true])
  own('isLacquerAssemblyWhenRemoved').click()
  expect(boxes()).toEqual([true, false, false, false])
  own('isApplyUndercoatLacquerWhenRemoved').click()
  expect(state('isLacquerAssemblyWhenRemoved')).toEqual([false, true])
})

// Ticking and unticking would normally leave both boxes enabled. Here they must stay unticked and
// disabled, because blockedPositions names them.
test('but not those that the set has locked', async () => {
  await show({ blockedPositions: { automaticEDismounted: 1, isApplyUndercoatLacquerWhenRemoved: 1 } })
  own('isLacquerAssemblyWhenRemoved').click()
  own('isLacquerAssemblyWhenRemoved').click()
  for (const box of ['automaticEDismounted', 'isApplyUndercoatLacquerWhenRemoved'])
    expect(state(box)).toEqual([false, true])
})

const tinted = { is2CoatTintedClear: 1, coat2TintedClearRemotePath: '/documents/' }

// The hint is compared as text, so the literal <b> must arrive as characters and not as an
// element.
test('a contract’s page explains itself', async () => {
  const hint = { hasHintDefaultLacquerMethod: true, hintDefaultLacquerMethod: ['One <b>', 'Two'] }
  await show({}, { additionalData: { ...tinted, ...hint } })
  expect([...document.querySelectorAll('dialog p')].map((line) => line.textContent)).toEqual(['One <b>', 'Two'])
  field('dlgBtnOk').click()
  expect(own('2CoatTintedClear')).not.toBeNull()
  own('otherPreparationTimePercentInfo').click()
  // The second click must not stack another note on the first.
  own('otherPreparationTimePercentInfo').click()
  expect(document.querySelectorAll('.lacquerNote')).toHaveLength(1)
  await userEvent.keyboard('{Escape}')
  // The dialog may leave the document a little after the key press, so its absence is waited for.
  await vi.waitFor(() => expect(own('otherPreparationTimePercentInfoDialog')).toBeNull())
})

test('a rate set has no colours and no buttons, and needs no type', async () => {
  const members = { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) }
  await show({ type: null }, { members, additionalData: tinted })
  expect([own('colorName'), document.querySelector('.btnInfo'), isValid()]).toEqual([null, null, true])
})

// The property is the part of a lock's id after the first underscore. The filter collects locks
// without a matching rate, so a failure lists their names. The last check is needed because an
// empty list of locks would pass the first.
test('every lock of a rate set stands for a rate', async () => {
  const members = { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) }
  await show({}, { members, additionalData: { hierarchyLevel: 'TOP' } })
  const locks = [...field('euroLacquerFactor').querySelectorAll('.hierarchy.allow')].map(({ id }) => id.split('_')[1]!)
  expect(locks.filter((property) => !(property in standard))).toEqual([])
  expect(locks).toContain('wageMode')
})

/**
 * The cost is null and the usual value is 4.2, so a shown 4,20 can only have come from the
 * default.
 */
const byPoints = {
  materialPerPointCost: null,
  materialPerPointDefaultValue: 4.2,
  materialPriceCategory: null,
  materialPriceCategoryName: null,
}
const cost = () => [own('materialPerPointCost').value, own('materialPerPointCost').readOnly]

// In Slovakia a category fixes the cost whatever its entry says, in Poland only a read-only one
// does, and in Germany none does. Germany still shows 4,20, because a chosen category brings in
// the default even when it leaves the field open. Without a category the field stays empty.
test.each([
  ['SK', 2, '4,20', true],
  ['SK', null, '', false],
  ['PL', 1, '4,20', true],
  ['PL', 2, '4,20', false],
  ['D', 1, '4,20', false],
])('in %s category %s shows the cost "%s", read-only: %s', async (lkz, materialPriceCategory, ...shown) => {
  await show({ ...byPoints, materialPriceCategory }, { additionalData: { lkz } })
  expect(cost()).toEqual(shown)
  expect(own('materialPriceCategoryName').readOnly).toBe(shown[1])
})

// With no category there is no default to fill the cost, so the form is invalid until 5 is typed.
// The name then fails because it contains Premium, the word that the list gives for category 1, in
// other letter case.
test('a Czech contract needs a cost, and a name that is not a category’s', async () => {
  await show(byPoints, { additionalData: { lkz: 'CZ', isCzechSlovakeiProcess: true } })
  expect(isValid()).toBe(false)
  type('materialPerPointCost', '5')
  expect(isValid()).toBe(true)
  type('materialPriceCategoryName', 'Our PREMIUM')
  expect(isValid()).toBe(false)
})

// The request for category 2 is held back until the reply for category 1 has been shown. The old
// reply, with a cost of 1, must then be ignored.
test('the cost follows the category that was chosen last', async () => {
  const late = Promise.withResolvers<object>()
  const requests = await show(byPoints, {
    answer: ({ materialPriceCategory }) =>
      materialPriceCategory === '2' ? late.promise : { value: 12.5, readOnlyCost: true, readOnlyName: true },
  })
  type('materialPriceCategory', '2')
  type('materialPriceCategory', '1')
  await vi.waitFor(() => expect(cost()).toEqual(['12,50', true]))
  const parsed = Promise.withResolvers<void>()
  const stale = Response.json({ value: 1, readOnlyCost: false })
  const text = await stale.clone().text()
  // The timer fires only after the pending promise steps that follow the reading of the text, so
  // the check below runs once the page has had its chance to use the stale reply.
  late.resolve(Object.assign(stale, { text: async () => (setTimeout(parsed.resolve), text) }))
  await parsed.promise
  expect([saved().materialPerPointCost, own('materialPerPointCost').readOnly]).toEqual([12.5, true])
  expect(requests[1]).toMatchObject({ lacquerType: '2', materialPriceCategoryNameValue: 'Fixed' })
})

// The reply brings 12.5 after 9 has been typed. An open cost keeps the 9,00, a fixed one is
// overwritten.
test.each([
  [false, '9,00'],
  [true, '12,50'],
])('a cost typed before the reply comes (fixed: %s) ends as %s', async (readOnlyCost, shown) => {
  await show(byPoints, { answer: () => ({ value: 12.5, readOnlyCost, readOnlyName: true }) })
  type('materialPriceCategory', '2')
  type('materialPerPointCost', '9')
  // The name turns read-only with the reply, which marks the moment when the cost can be judged.
  await vi.waitFor(() => expect(own('materialPriceCategoryName').readOnly).toBe(true))
  expect(cost()).toEqual([shown, readOnlyCost])
})

// Runs once with nothing typed and once with 9,00, since an empty field must come back as empty
// and not as the 12,50 of the category. The second round also shows that the remembered cost is
// renewed.
test('the cost of a category goes with it, and the one that was typed before comes back', async () => {
  await show(byPoints, {
    answer: ({ materialPriceCategory }) =>
      materialPriceCategory === '1'
        ? { value: 12.5, readOnlyCost: true, readOnlyName: true }
        : { readOnlyCost: false, readOnlyName: false },
  })
  for (const typed of ['', '9,00']) {
    type('materialPerPointCost', typed)
    type('materialPriceCategory', '1')
    await vi.waitFor(() => expect(cost()).toEqual(['12,50', true]))
    type('materialPriceCategory', '')
    await vi.waitFor(() => expect(cost()).toEqual([typed, false]))
  }
})

// The flat rate clears and disables the category. Going back to points must restore 1 and, with
// it, the locked 4,20.
test('the price category comes back with the choice of points, and goes on fixing the cost', async () => {
  await show({ ...byPoints, materialPriceCategory: 1 }, { additionalData: { lkz: 'PL' } })
  const category = () => [own('materialPriceCategory').value, own('materialPriceCategory').disabled]
  own('repairWageLacquerMaterialFlatRatePercent').click()
  expect(category()).toEqual(['', true])
  own('repairWageLacquerMaterialPerPoint').click()
  expect([...category(), ...cost()]).toEqual(['1', false, '4,20', true])
})

// The change to type 30 happens under the flat rate and sends nothing. The match on the whole
// array also checks its length, so exactly one request, the one for type 10, is allowed.
test('another type sends along what was typed, but only while the material goes by points', async () => {
  const requests = await show({ ...byPoints, materialPerPointCost: 7.25, materialPriceCategoryName: 'Own' })
  own('repairWageLacquerMaterialFlatRatePercent').click()
  type('type', '30')
  own('repairWageLacquerMaterialPerPoint').click()
  type('type', '10')
  await vi.waitFor(() =>
    expect(requests).toMatchObject([
      { lacquerType: '10', materialPerPointCostValue: '7,25', materialPriceCategoryNameValue: 'Own' },
    ]),
  )
})

// The default of 4.2 and the lock of category 1 are both known to the page, so the result is the
// same without a reply.
test('the phone asks no server for the cost', async () => {
  const requests = await show(byPoints, { data: { mobileMode: true }, additionalData: { lkz: 'PL' } })
  type('materialPriceCategory', '1')
  await vi.waitFor(() => expect(cost()).toEqual(['4,20', true]))
  expect(requests).toEqual([])
})
