/*
 * Tests of the check that the rates must pass before a save. Values are typed into a drawn page,
 * `fulfillFactors` reads them into the record, and the validator judges that record with the help
 * of the fields. The tests compare the listed messages, the ids of the marked fields and what is
 * left in the record. Labour rates serve for bounds and locks, a made-up tab for forbidden words,
 * and two lacquer tabs for the rule that only the method in use is checked.
 */
import { afterEach, expect, test } from 'vitest'
import { markup, setMarkup } from '../../global/markup.ts'
import { activeTab, startTabs } from '../../global/tabs.ts'
import { forgetModules } from '../../modules.ts'
import { FactorTab, fiTabs, plainText, ratePage, select, type Factor } from './costratesBase.ts'
import { id, items, show } from './testing/madeUpTab.ts'
import { enter, field, showRates, startRates } from './testing/ratesPage.ts'
import { validator } from './validator.ts'

// A tab provided by one test would otherwise still stand in for the real one in the next.
afterEach(forgetModules)

const labour = (property: string): string => `LabourCostFactor_${property}`
const marks = (): string[] => [...document.querySelectorAll('.error')].map((element) => element.id)

/** The messages of a save. */
function check(): string[] {
  // The validator reads the record, so without this step it would judge the values from before the
  // typing.
  ratePage().fulfillFactors()
  if (validator.validate(ratePage().data, false, false, true)) return []
  return [...document.querySelectorAll('#sumValidMessageBox li')].map(({ textContent }) => textContent)
}

function showLabour(parentLocks = {}) {
  // 149 / 12 has endless decimals. Inherited as an upper bound, it must still admit itself, so it
  // may not be rounded before it is compared.
  const wages = { mechanicWage1: { value: 60 }, bodyWage1: { value: 149 / 12 }, discount: { value: 10, mode: 1 } }
  const inheritedCostRates = { LabourCostFactor: { ...wages, blockedPositions: parentLocks } }
  // A clone, so that reading the form back does not change the inherited rates, which are the
  // bounds.
  const LabourCostFactor = { ...structuredClone(wages), wageSvs2: null, labourLumpSum: null }
  return showRates({ LabourCostFactor }, { additionalData: { inheritedCostRates } })
}

// Lock 1 closes a field, 3 makes the inherited value the least and 4 the most. In the second row
// only the missing wage is reported, as the ranges are looked at once nothing is missing. An
// emptied discount counts as 0, which fails a least value of 10 but not a highest one of 10.
test.each<[Record<string, string>, object, string[]]>([
  [{ mechanicWage1: '0' }, {}, []],
  [{ mechanicWage1: '', discount: '150' }, {}, ['Mechanic, Level 1: Please enter a number from 0 to 99999999,99.']],
  [{ discount: '150' }, {}, ['Discount: Please enter a number from 0 to 100.']],
  [{ labourLumpSum: '-1' }, {}, ['Lump sum for labour, net (EUR): Please enter a number from 0 to 99999,99.']],
  [{ wageSvs2: '0.125' }, {}, ['Assessor’s labour rate 2: Please enter at most 2 decimals.']],
  [{ wageSvs2: '1o0' }, {}, ['Assessor’s labour rate 2: Please enter a number such as 1234,5.']],
  [{ mechanicWage1: '' }, { mechanicWage1: 1 }, []],
  [{ mechanicWage1: '50' }, { mechanicWage1: 3 }, ['Mechanic, Level 1: The rate set asks for at least 60.']],
  [{ mechanicWage1: '1500' }, { mechanicWage1: 3, bodyWage1: 4 }, []],
  [{ discount: '' }, { discount: 3 }, ['Discount: The rate set asks for at least 10.']],
  [{ discount: '' }, { discount: 4 }, []],
  [{ discount: '11' }, { discount: 4 }, ['Discount: The rate set allows at most 10.']],
])('%j under the locks %j', async (typed, locks, messages) => {
  await showLabour(locks)
  for (const [property, text] of Object.entries(typed)) enter(labour(property), text)
  expect(check()).toEqual(messages)
})

test('a bounded discount keeps its mode, and its value while it is not offered', async () => {
  const discountBiw = { value: 10, mode: 1 }
  const inheritedCostRates = { LabourCostFactor: { discountBiw, blockedPositions: { discountBiw: 3 } } }
  const factors = { CalculationFactor: { biwOptimizationMode: 1 }, LabourCostFactor: { discountBiw } }
  await showRates(factors, { additionalData: { inheritedCostRates } })
  // The inherited bound is a percentage, so this click must not take effect: the read-back still
  // has mode 1.
  field(labour('discountBiwMode0')).click()
  enter('CalculationFactor_biwOptimizationMode', '0')
  expect(ratePage().fulfillFactors(true).LabourCostFactor!.discountBiw).toEqual({ value: 10, mode: 1 })
})

test('the field is marked and in sight until a run passes; a silent run changes nothing', async () => {
  await showLabour()
  // The tall block and the click on the chapter's toggle put the field out of sight, so the check
  // has to bring it back for the measurements below to hold.
  document.body.insertAdjacentHTML('afterbegin', '<div style="height: 3000px"></div>')
  enter(labour('discount'), '150')
  document.querySelector<HTMLElement>('.chapterToggle')!.click()
  scrollTo(0, 0)
  // Passes in spite of the 150, because it asks only for mandatory values. It rejects at the end
  // of the test, when the wage is empty.
  await ratePage().checkForMandatoryFields()
  ratePage().fulfillFactors()
  expect([validator.validate(ratePage().data, false, true), marks()]).toEqual([false, []])

  check()
  const { top, height } = field(labour('discount')).getBoundingClientRect()
  expect([marks(), height > 0 && top >= 0 && top < innerHeight]).toEqual([[labour('discount')], true])
  // As an amount 150 is allowed, though not as a percentage. The run that passes also clears the
  // mark.
  field(labour('discountMode0')).click()
  expect([check(), marks()]).toEqual([[], []])

  enter(labour('mechanicWage1'), '')
  await expect(ratePage().checkForMandatoryFields()).rejects.toThrow()
})

test('a forbidden word fails once with the field’s own message, unless the field is read-only', async () => {
  // Each text contains the empty word, so it has to be skipped or nothing could be entered. The
  // text of `a` holds two of the words and still gives one error, and case does not matter.
  const rules = { keywords: ['', 'gold', 'silver'] }
  await show({ a: 'GOLD silver', b: 'gold' }, () => [
    plainText('a', { rules }),
    plainText('b', { rules, readOnly: true }),
  ])
  // The tags must show up in the text of the message, which proves that it is put in as text and
  // not as markup.
  zavInstance.messages = { ...zavInstance.messages, 'vehicleRepair.lbl.aVm': '<b>Name</b> in {0}' }
  expect([check(), marks()]).toEqual([['<b>Name</b> in EUR'], [id('a')]])
})

test('an emptied record is never valid', async () => {
  await showLabour()
  // The drawn page knows descriptors but the record has no factors, which counts as a technical
  // error and not as nothing to complain about.
  expect(validator.validate({ costRateFactors: {} })).toBe(false)
})

/** Euro is in use, but the AZT tab is open. */
function showLacquer(euro: Factor): void {
  // The AZT wage of -1 is below the least value of 0, so it would be reported if that method were
  // checked.
  const factors = {
    EuroLacquerFactor: { type: '2', wage: 1, materialIndex: null, ...euro },
    AztLacquerFactor: { wage: -1 },
  }
  const method = (intKey: number, jsFactor: string) => ({
    intKey,
    jsFactor,
    msgKey: '',
    selected: false,
    activeIndex: 0,
  })
  const lacquerMethods = { 1: method(1, 'euroLacquerFactor'), 5: method(5, 'aztLacquerFactor') }
  startRates({ CalculationFactor: { selectedLacquerMethod: 1 }, ...factors }, { additionalData: { lacquerMethods } })
  ratePage().vMap = {}
  const tabs = (['EuroLacquerFactor', 'AztLacquerFactor'] as const).map((name, index) => {
    const tab = new FactorTab(name, factors[name])
    tab.offer('type', items('00', '2'))
    tab.tabData = [select('type', { classE: 'mandatory' }), { id: 'accordion', type: 'accordion' }]
    tab.accordion1VData = [tab.number('wage')]
    tab.accordion2VData = [tab.number('materialIndex', { classE: 'mandatory' })]
    tab.factor.accordion = tab.getAccordionContents1('discount', 'discountBiw')
    // The index pairs each tab with its method. That works because integer keys are listed in
    // ascending order, 1 before 5, as are the names above.
    return { tab, id: Object.values(lacquerMethods)[index]!.jsFactor, desc: name, rows: tab.getContent() }
  })
  setMarkup(document.body, markup`${fiTabs({ id: '', tabId: 'methods', tabs })}`)
  startTabs(field('methods'), 1)
  for (const { tab, id } of tabs) {
    tab.initialize()
    ratePage().getViewData(tab, id)
  }
}

// An empty `materialIndex` is missing only while its panel is open, as in the third row. The 10 in
// the last row breaks a rule, and rules hold in closed panels too. The type '00' takes the whole
// factor out of the check.
test.each<[Factor, string[]]>([
  [{}, []],
  [{ type: null }, ['type']],
  [{ calculationType: 1 }, ['materialIndex']],
  [{ calculationType: 1, type: '00' }, []],
  [{ calculationType: 0, materialIndex: 10 }, ['materialIndex']],
])('of the lacquer methods only that in use is checked: %j', (euro, faulty) => {
  showLacquer(euro)
  validator.validate(ratePage().data)
  expect(marks()).toEqual(faulty.map((property) => `EuroLacquerFactor_${property}`))
  // A fault switches from the open AZT tab to the Euro tab at 0. Without one the open tab stays.
  expect(activeTab(field('methods'))).toBe(faulty.length > 0 ? 0 : 1)
  expect(marks().every((marked) => field(marked).checkVisibility())).toBe(true)
  // In the last row the panel of the faulty field is opened to show the mark. That must not change
  // the stored choice, which is still 0.
  expect(ratePage().fulfillFactors().EuroLacquerFactor!.calculationType).toBe(euro.calculationType)
})

test('a text that is no number does not leave a method that is not in use, whose wage stays', () => {
  showLacquer({})
  enter('AztLacquerFactor_wage', 'abc')
  // Leaving the tab must not carry 'abc' into the record. The wage stays -1, and neither is
  // reported, since method 1 is in use.
  field('euroLacquerFactorTab').click()
  expect([check(), ratePage().data.costRateFactors.AztLacquerFactor]).toEqual([[], { wage: { value: -1, mode: 1 } }])
})
