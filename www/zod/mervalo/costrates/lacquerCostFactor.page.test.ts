/*
 * Draws the lacquer chapter in a browser page, clicks through its tabs, and reads back what the
 * form would save. `show` and `wagesOf` build a record with a Euro and a CZ factor, so there are
 * two tabs to change between. `open` clicks a tab header, and `method` then reads the chosen
 * method from the form: 1 for Euro, 3 for CZ. The options of a test turn the page into a set of
 * rates, a level of a hierarchy or one with other additional data. The first two tests need no
 * page and ask `createLacquerCostFactor` directly.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { COSTRATEPAGE, createLacquerCostFactor, ratePage, type CostRateFactors, type Factor } from './costratesBase.ts'
import { isValid, methodsOf, showLacquer } from './testing/lacquerPage.ts'
import { enter, field, type RatesPage } from './testing/ratesPage.ts'

const percent = (value: number | null) => ({ value, mode: 1 })

/**
 * `cz` is spread last, so a test can replace the wage or the type as well as add rates. The Euro
 * factor has no wage here.
 */
function show(calculation: Factor, cz: Factor = {}, options?: RatesPage) {
  return showLacquer(
    {
      CalculationFactor: calculation,
      EuroLacquerFactor: { type: '2', materialIndex: 100 },
      CzLacquerFactor: { type: '2', wage: percent(90), ...cz },
    },
    options,
  )
}

const method = () => ratePage().fulfillFactors().CalculationFactor!.selectedLacquerMethod
const open = (jsFactor: string) => field(`${jsFactor}Tab`).click()
/**
 * Searches the whole document, so an empty list means that the link is nowhere, not just outside
 * the open tab.
 */
const infoLinks = () => [...document.querySelectorAll<HTMLElement>('a:has(> .LacquerInfoBtn)')]
const administration = { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) }

const all: CostRateFactors = { EuroLacquerFactor: { a: 1 }, CzLacquerFactor: { a: 1 }, AztLacquerFactor: { a: 1 } }
const { EuroLacquerFactor: _euro, ...withoutEuro } = all

// `intKey` is the number of the method, `active` the index of its tab among those offered. With
// all three factors the numbers are 1, 3 and 5, so method 5 is at index 2. Without Euro the CZ tab
// moves up to index 0 and keeps its number 3.
test.each<
  [string, CostRateFactors, stored: number | null, flagged: number | undefined, intKey: number, active: number]
>([
  ['the flagged one', all, null, 5, 5, 2],
  ['the stored one, when the flags are older', all, 3, 5, 3, 1],
  ['Euro lacquer, when the stored one is not offered', all, 6, undefined, 1, 0],
  ['the first, without Euro lacquer', withoutEuro, null, undefined, 3, 0],
])('the method that opens is %s', (_, factors, selectedLacquerMethod, flagged, intKey, active) => {
  const record = { ...factors, CalculationFactor: { selectedLacquerMethod } }
  const model = createLacquerCostFactor(record, { additionalData: { lacquerMethods: methodsOf(factors, flagged) } })
  expect(model).toMatchObject({ selectLacquerMethod: { intKey }, active })
})

test('a record without a lacquer factor gives no model', () => {
  expect(() => createLacquerCostFactor({ EuroLacquerFactor: {} }, {})).toThrow('data failure')
})

test('opening a tab chooses its method and tells the part selection; what was typed stays', async () => {
  await show({ selectedLacquerMethod: 3 }, {}, { members: { isZidAdActivity: () => true } })
  const modified = vi.fn()
  // The event goes to the body of the parent document, which outlives the test, so the listener is
  // taken off when the test ends.
  parent.document.body.addEventListener('activityRelatedDataModified', modified)
  onTestFinished(() => parent.document.body.removeEventListener('activityRelatedDataModified', modified))
  // A panel is filled when its tab is first opened, so the Euro panel is still empty while CZ is
  // shown.
  expect(field('euroLacquerFactor').childElementCount).toBe(0)
  // The hidden input for the method is added only in a hierarchy.
  expect(field('CalculationFactor_selectedLacquerMethod')).toBeNull()

  open('euroLacquerFactor')
  expect([method(), modified.mock.calls.length]).toEqual([1, 1])
  enter('EuroLacquerFactor_materialIndex', '151')
  expect(isValid()).toBe(false)

  // The 151 makes the form invalid only while Euro is the chosen method. With CZ open the form
  // passes, and the refused number is still there on the way back.
  open('czLacquerFactor')
  expect(method()).toBe(3)
  expect(isValid()).toBe(true)
  open('euroLacquerFactor')
  expect(field('EuroLacquerFactor_materialIndex').value).toBe('151,00')
})

/**
 * The wages differ from the start, and `materialIndex` and `disposalCostPercent` are in the Euro
 * factor alone. That shows which rates may pass to the other tab and which must stay.
 */
const wagesOf = (euro: number, cz: number, options?: RatesPage) =>
  showLacquer(
    {
      CalculationFactor: { selectedLacquerMethod: 1 },
      EuroLacquerFactor: { type: '2', wage: percent(euro), materialIndex: 110, disposalCostPercent: 3 },
      CzLacquerFactor: { type: '2', wage: percent(cz) },
    },
    options,
  )

test('what is typed for one method stands in the tabs of the others, which say what they lack', async () => {
  await wagesOf(138, 90)
  // Taken while Euro is still the method, so that `methodChange` has the earlier state to compare
  // with.
  const saved = JSON.stringify(ratePage().fulfillFactors(true))
  open('czLacquerFactor')
  // Nothing has been typed yet. `SharedRates` passes on what has changed since its last note, not
  // what differs, so 138 does not replace 90.
  expect(field('CzLacquerFactor_wage').value).toBe('90,00')
  expect(ratePage().methodChange(saved)!.missingRates).toHaveLength(2)
  open('euroLacquerFactor')
  enter('EuroLacquerFactor_wage', '115')
  // Leaving the tab is what passes the wage on: 138 has become 115, so CZ gets 115 in place of 90.
  // The 120 typed there goes back the same way, and Euro keeps its own index of 110.
  open('czLacquerFactor')
  expect(field('CzLacquerFactor_wage').value).toBe('115,00')
  enter('CzLacquerFactor_wage', '120')
  open('euroLacquerFactor')
  expect(ratePage().fulfillFactors().EuroLacquerFactor).toMatchObject({ wage: { value: 120 }, materialIndex: 110 })
})

test('a set of rates keeps the wages of its methods apart', async () => {
  // On the administration page `changesFrom` gives an empty map, so the 115 stays in the Euro tab.
  await wagesOf(138, 90, { members: administration })
  enter('EuroLacquerFactor_wage', '115')
  open('czLacquerFactor')
  expect(field('CzLacquerFactor_wage').value).toBe('90,00')
})

test('a locked method stays', async () => {
  // The lock disables the headers of the other tabs, so the click on Euro neither changes the
  // method nor shows its panel. The class marks the header of the locked method.
  await show({ selectedLacquerMethod: 3, blockedPositions: { selectedLacquerMethod: 1 } })
  open('euroLacquerFactor')
  expect(method()).toBe(3)
  expect(ratePage().costrateTabsUI!.querySelector('.selectedLacquerMethod')!.id).toBe('czLacquerFactorTab')
  expect(field('czLacquerFactor').checkVisibility()).toBe(true)
})

test('in a hierarchy another tab ends the inheritance of the method, and inheriting brings the parent’s back', async () => {
  const inheritedCostRates = { CalculationFactor: { selectedLacquerMethod: 3 } }
  const additionalData = { hierarchyLevel: 'MIDDLE', inheritedCostRates }
  await show({ selectedLacquerMethod: 3 }, {}, { additionalData, members: administration })
  const inherit = field('CalculationFactor_selectedLacquerMethod_hie_inherit')
  expect(inherit.checked).toBe(true)
  // The method leaves the parent's 3, which ends the inheritance. The chapter remembers that it
  // was inherited until then.
  open('euroLacquerFactor')
  expect([inherit.checked, method()]).toEqual([false, 1])
  inherit.click()
  expect([inherit.checked, method()]).toEqual([true, 3])
  // A look at Euro and back to CZ ends at the parent's method again, so the inheritance that was
  // cut off on the way is restored.
  for (const tab of ['euroLacquerFactor', 'czLacquerFactor']) open(tab)
  expect([inherit.checked, method()]).toEqual([true, 3])
  // Now the user has ended the inheritance by hand. The same round trip also ends at 3, but must
  // not switch it on again.
  inherit.click()
  for (const tab of ['euroLacquerFactor', 'czLacquerFactor']) open(tab)
  expect([inherit.checked, method()]).toEqual([false, 3])
})

test('the link to the document comes and goes with the method', async () => {
  // The replaced `open` keeps the click from opening a window and records the address.
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  onTestFinished(() => opened.mockRestore())
  await show({ selectedLacquerMethod: 3 }, {}, { additionalData: { lacquerInfoBasepath: 'https://documents.test/' } })
  // Set before the Euro tab creates the link, since the file name contains the language.
  zavInstance.localeLanguage = 'de'
  expect(infoLinks()).toEqual([])
  open('euroLacquerFactor')
  infoLinks()[0]!.click()
  expect(opened).toHaveBeenCalledExactlyOnceWith('https://documents.test/LIF_00-EUL_DE_DE.pdf', '_blank')
  open('czLacquerFactor')
  expect(infoLinks()).toEqual([])
})

// With either value the link is still drawn for Euro, but the click gives a message instead of
// opening an address.
test.each([undefined, 'javascript:alert(1)//'])(
  'with the base address %s the link tells that there is no document',
  async (path) => {
    await show({ selectedLacquerMethod: 1 }, {}, { additionalData: { lacquerInfoBasepath: path } })
    const told = (zavInstance.showExceptions = vi.fn())
    infoLinks()[0]!.click()
    expect(told).toHaveBeenCalledExactlyOnceWith('There is no document for this.', 'Note')
  },
)

// Method 1 has the link on other pages, so its absence here is due to the country or to the set of
// rates.
test.each<RatesPage>([{ additionalData: { lkz: 'PL' } }, { members: administration }])(
  'no link on page %#',
  async (page) => {
    await show({ selectedLacquerMethod: 1 }, {}, page)
    expect(infoLinks()).toEqual([])
  },
)

test('discounts come and go with their check box; one that is gone is not checked', async () => {
  // Both discounts are stored although the box is not ticked, so ticking it has values to show.
  const discounts = { discountWage: percent(5), discountMaterial: { value: 20, mode: 0 } }
  await show({ selectedLacquerMethod: 3 }, { isDiscountSparePart: false, ...discounts })
  const box = field('CzLacquerFactor_isDiscountSparePart')
  // The match is case-sensitive: `discountWage` is found, while the check box
  // `isDiscountSparePart` is not.
  const shown = () =>
    [...document.querySelectorAll<HTMLInputElement>('.mandatory[id*="discount"]')].map(({ value }) => value)
  expect(shown()).toEqual([])
  box.click()
  expect(shown()).toEqual(['5,00', '20,00'])
  enter('CzLacquerFactor_discountWage', '150')
  field('CzLacquerFactor_discountMaterial').value = 'much'
  expect(isValid()).toBe(false)

  box.click()
  expect([shown(), isValid()]).toEqual([[], true])
  // `hide` clears only what is not a number. The 150 was refused too, but it is numeric and stays;
  // "much" becomes null, and the mode beside it is kept.
  expect(ratePage().data.costRateFactors.CzLacquerFactor).toMatchObject({
    isDiscountSparePart: false,
    discountWage: percent(150),
    discountMaterial: { value: null, mode: 0 },
  })
})
