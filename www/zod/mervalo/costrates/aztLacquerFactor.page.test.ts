/*
 * Tests the tab of the AZT lacquer method on a drawn page. Each case shows the tab with a few
 * rates laid over the standard ones, changes fields as a user would, and compares the state of the
 * fields, the verdict of the validation or the rates that fulfillFactors gives for saving. The
 * cases cover the additions, inheritance between sets, the modes for three and four layers, data
 * sets, the material index and boxes that depend on one another.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { standardRates } from '../../../../server/costRates/standardRates.ts'
import { COSTRATEPAGE, ratePage, type AdditionalData, type Factor } from './costratesBase.ts'
import { isValid, showLacquer } from './testing/lacquerPage.ts'
import { enter, field, type RatesPage } from './testing/ratesPage.ts'

const items = (...keys: (string | number)[]) => ({ AztLacquerFactor: keys.map((key) => ({ key, value: key })) })
/**
 * Type 2 is in neither list of layer modes, 3 and 4 are in one each, and 33 is in both. Numbers
 * and strings are mixed, so the comparison must not depend on the kind.
 */
const lists: AdditionalData = {
  lacquerTypes: items('2', '3', '33', '4'),
  addition: items('A', 'B'),
  hasAztDatasetCounts: 1,
  aztDatasetCounts: items(1, 2),
  threeLayerLacquerMode: [3, 33],
  fourLayerLacquerMode: ['4', '33'],
}

const standard = standardRates().AztLacquerFactor!
/**
 * The standard rates are cloned because all cases share them and compare against them. Own
 * additional data replace single lists and leave the others.
 */
const show = (more: Factor = {}, page: RatesPage = {}) =>
  showLacquer(
    { AztLacquerFactor: { ...structuredClone(standard), ...more } },
    { ...page, additionalData: { ...lists, ...page.additionalData } },
  )
const own = (property: string) => field(`AztLacquerFactor_${property}`)
const type = (property: string, value: string) => enter(`AztLacquerFactor_${property}`, value)
const saved = () => ratePage().fulfillFactors().AztLacquerFactor!
const layers = () => [...document.querySelectorAll<HTMLInputElement>('[name$="LayerLacquerMode"]')]
const ticks = () => layers().map(({ checked }) => checked)

test.each(['2', '3', '4'])(
  'looking at the tab of type %s changes nothing, and every label has a text',
  async (code) => {
    await show({ type: code })
    // Equality with the untouched rates shows that drawing the tab writes no default into them.
    expect(saved()).toEqual({ ...standard, type: code })
    expect(isValid()).toBe(true)
    // Message keys begin with this prefix, so a label without a text would show up by its key.
    expect(field('aztLacquerFactor').innerHTML).not.toContain('vehicleRepair.')
  },
)

test('each addition opens its own count, and has it again when it is chosen anew', async () => {
  // Each pair is the value of a count and whether it is locked. B has no stored count and starts
  // with 1; the 2 of A is emptied while B is chosen and comes back with A.
  await show({ addition: ['A'], colourMixCounter: 2 })
  const counts = () => ['colourMixCounter', 'exemplarySheets'].flatMap((id) => [own(id).value, own(id).readOnly])
  expect(counts()).toEqual(['2', false, '', true])
  type('addition', 'B')
  expect(counts()).toEqual(['', true, '1', false])
  type('addition', 'A')
  expect(counts()).toEqual(['2', false, '', true])
  type('addition', 'B')
  type('exemplarySheets', '7')
  expect(isValid()).toBe(false)
})

/** A set of the administration, below one with these rates. */
const showBelow = (AztLacquerFactor: Factor, overridden: string[] = []) =>
  show(
    {},
    {
      additionalData: {
        hierarchyLevel: 'MIDDLE',
        inheritedCostRates: { AztLacquerFactor },
        overriddenPositions: { AztLacquerFactor: overridden },
      },
      members: { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) },
    },
  )

test('the additions are inherited together with both counts', async () => {
  const inherited = { addition: ['A', 'B'], colourMixCounter: 2, exemplarySheets: 3 }
  await showBelow(inherited, ['addition'])
  // The additions start as overridden; the one box for inheriting them must bring both counts
  // along.
  own('addition_hie_inherit').click()
  expect(saved()).toMatchObject(inherited)
})

test('choosing a flat wage does not unlink the wage by time', async () => {
  await showBelow(standard)
  own('wageModeLumpSum').click()
  // The mode is now the set's own, while the wage is still inherited.
  expect(['wageMode', 'wage'].map((id) => own(`${id}_hie_inherit`).checked)).toEqual([false, true])
})

test('the ways of building up the coats follow the type, and each change is told', async () => {
  await show(
    { type: '3', threeLayerLacquerMode: null, fourLayerLacquerMode: 2 },
    { members: { isZidAdActivity: () => true } },
  )
  const modified = vi.fn()
  parent.document.body.addEventListener('activityRelatedDataModified', modified)
  // The listener sits on the parent's body, which drawing another page does not clear, so it is
  // removed even when the case fails.
  onTestFinished(() => parent.document.body.removeEventListener('activityRelatedDataModified', modified))
  expect(ticks()).toEqual([true, false])
  type('type', '33')
  expect([ticks(), modified.mock.calls.length]).toEqual([[false, false], 1])
  type('type', '4')
  expect(ticks()).toEqual([false, false, true])

  // Forgets the events from the changes of type, so that only the click can satisfy the next
  // expectation.
  modified.mockClear()
  // With type 4 the stored mode 2 has ticked the third box; the second one stands for 1, which is
  // then saved.
  layers()[1]!.click()
  expect(modified).toHaveBeenCalled()
  expect(layers()[1]!.closest('li')!.textContent).not.toContain('*')
  expect(saved()).toMatchObject({ threeLayerLacquerMode: null, fourLayerLacquerMode: 1 })
  type('type', '2')
  expect(ticks()).toEqual([])
})

// The flag 1 offers the choice of a data set, and an empty one becomes 1. Without the flag there
// is no such choice, and null stays null.
test.each<[number | undefined, number | null]>([
  [1, 1],
  [undefined, null],
])('with the flag %s for data sets an empty one is saved as %s', async (hasAztDatasetCounts, aztDataset) => {
  await show({ aztDataset: null }, { additionalData: { hasAztDatasetCounts } })
  expect(saved().aztDataset).toBe(aztDataset)
})

test('the index is asked for only while it counts, within the bounds of the set', async () => {
  await show({ materialMode: 1, materialFlatRatePercent: 40, materialIndex: null, materialIndexMax: 120 })
  expect([own('materialIndex').readOnly, isValid()]).toEqual([true, true])
  own('repairWageLacquerMaterialPerPointAZT').click()
  // The comma runs the entry first and gives the verdict on it. Empty fails because the index is
  // now required, 130 is above the maximum of 120, and 120 itself still passes.
  const passes = (text: string) => (type('materialIndex', text), isValid())
  expect(['', '130', '120'].map(passes)).toEqual([false, false, true])
  // Switching the mode keeps the flat rate of 40, though it no longer counts.
  expect(saved()).toMatchObject({ materialMode: 0, materialFlatRatePercent: 40 })
})

test('painting attached parts when removed decides two other boxes', async () => {
  await show({ isApplyUndercoatLacquerWhenRemoved: true })
  const boxes = [own('automaticEDismounted'), own('isApplyUndercoatLacquerWhenRemoved')]
  own('isLacquerAssemblyWhenRemoved').click()
  // The first box ends up ticked and locked, the second one cleared and locked.
  expect(boxes.flatMap(({ checked, disabled }) => [checked, disabled])).toEqual([true, true, false, true])
})
