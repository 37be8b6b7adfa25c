/*
 * Draws made-up tabs on a rates page and checks what ends up in the document, in the record and in
 * the list for the validator. A test hands show a factor record and a function that returns the
 * tab's descriptors, then reads the drawn fields, or types and clicks in them first. readBack
 * gives the rates as the fields now say, while ratePage().data keeps the old record until
 * fulfillFactors writes to it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { forgetModules } from '../../../../modules.ts'
import { checkbox, eventManager, heading, plainText, ratePage, select } from '../../costratesBase.ts'
import type { Descriptor, FactorTab } from '../../costratesBase.ts'
import { id, items, radio, readBack, show } from '../../testing/madeUpTab.ts'
import { enter, field, type RatesPage } from '../../testing/ratesPage.ts'

afterEach(forgetModules)

/**
 * These are values that a drawing could spoil: ratio has more decimals than its field shows, name
 * holds markup and a placeholder, and neither the price date nor brand 9 is among what everyKind
 * offers. Tests draw from a clone, since the constant also serves as the expected result.
 */
const stored = {
  ratio: 1.2345,
  wage: { value: 60, mode: 1 },
  discount: { value: 5, mode: 0 },
  price: { value: 3, mode: 2 },
  crossSeries: 0,
  name: '007 {0} <b>',
  rule: '2024',
  share: 0,
  priceDate: '2019-01-01',
  type: '30',
  brands: [1, 9],
  wageMode: 0,
  calculationType: 2,
  discountMap: [[10, 2]],
}

/**
 * The two panels get the values 0 and 2 from createBefore. The stored calculationType 2 therefore
 * means the second panel, and a click on header0 turns it into 0.
 */
const everyKind = (tab: FactorTab): Descriptor[] => {
  tab.offer('share', items(0, 0.5))
  tab.offer('priceDate', [{ id: 'HISTORY', group: 'Earlier', options: items('2025-01-01') }])
  tab.offer('type', items('2', '30'))
  tab.offer('brands', items(1, 2))
  tab.accordions = [{ discount: [tab.number('ratio')], discountBiw: [] }]
  tab.createBefore = (factor) => (factor.accordion = tab.getAccordions().map((item, i) => ({ ...item, value: 2 * i })))
  return [
    ...['wage', 'discount', 'price'].map((name) => tab.number(name)),
    checkbox('crossSeries'),
    plainText('name'),
    heading('rule'),
    select('share'),
    select('priceDate', { wihtOptionGroup: true, withoutNoValOption: true }),
    select('type'),
    { id: 'brands', type: 'multipleSelect' },
    radio('perHour', 0),
    radio('lumpSum', 1),
    { id: 'accordion', type: 'accordion', inputOnly: true },
    { id: 'discountMap', type: 'custom' },
  ]
}

test('looking at a tab changes no rate', async () => {
  await show(structuredClone(stored), everyKind)
  // The field shows two decimals, but reading it back must give the stored 1.2345 as long as
  // nobody has typed in it.
  expect(field(id('ratio')).value).toBe('1,23')
  expect(readBack()).toEqual(stored)
})

test('every kind of field is read back, into a copy or into the record', async () => {
  await show(structuredClone(stored), everyKind)
  // Grouping and decimal comma are understood, so 1.200,5 becomes 1200.5. An emptied wage becomes
  // null and keeps its mode. The share is a number again, while type and name stay strings
  // although they look like numbers.
  const typed = { ratio: '1.200,5', wage: '', discount: '12,5', price: '4', share: '0.5', type: '2', name: '12' }
  for (const [property, text] of Object.entries(typed)) enter(id(property), text)
  for (const property of ['discountMode1', 'crossSeries', 'lumpSum', 'calculationType-header0'])
    field(id(property)).click()
  // Brand 9 is stored but not offered, and still has an option here. Without one the stored brand
  // would be lost on reading back.
  field<HTMLSelectElement>(id('brands')).querySelector<HTMLOptionElement>('[value="9"]')!.selected = false
  const changed = {
    ...stored,
    ratio: 1200.5,
    wage: { value: null, mode: 1 },
    discount: { value: 12.5, mode: 1 },
    price: { value: 4, mode: 2 },
    share: 0.5,
    type: '2',
    name: '12',
    crossSeries: 1,
    brands: [1],
    wageMode: 1,
    calculationType: 0,
  }
  expect(readBack()).toEqual(changed)
  // readBack has worked on a copy, so the page's record is still the old one; fulfillFactors is
  // the step that changes it.
  expect(ratePage().data.costRateFactors.CalculationFactor).toEqual(stored)
  ratePage().fulfillFactors()
  expect(ratePage().data.costRateFactors.CalculationFactor).toEqual(changed)

  // The text that the field was drawn with is an entry like any other now.
  enter(id('ratio'), '1,23')
  expect(readBack().ratio).toBe(1.23)
})

test('a field is drawn when the factor holds it and its descriptor does not hide it', async () => {
  // The null of a does not hide it, because createRows asks whether the property is in the factor
  // and not what it holds. The factor lacks c and e, and b has a show of false.
  await show({ a: null, b: 1, d: 1 }, (tab) => [
    tab.number('a', { appendices: [tab.number('c'), tab.number('d')] }),
    tab.number('b', { show: false }),
    tab.number('e'),
  ])
  expect([...document.querySelectorAll('input')].map((input) => input.id)).toEqual([id('a'), id('d')])
})

/**
 * The parent's rate of 20 for a is where the minimum in the validator test comes from.
 */
const inherited = (blockedPositions: object) => ({
  inheritedCostRates: { CalculationFactor: { a: 20, blockedPositions } },
})

// A row holds its title, the factor's own locks, the options of the page and the ids expected to
// be locked, in document order. In the first one, first stays open because it stands before b in
// the row of a.
test.each<[string, object, RatesPage, string]>([
  ['its own lock', { b: 1 }, {}, 'a b c'],
  ['a lock that must not spread', { b: 1 }, { additionalData: { dontBlockRelatedPositions: true } }, 'b'],
  ['its own lock in the administration', { b: 1 }, { members: { blockTypeRestriction: 2 } }, ''],
  ['a lock of the parent alone', {}, { additionalData: inherited({ d: '1' }) }, 'd'],
  ['a bound', { a: 3 }, { additionalData: inherited({ a: 3 }) }, ''],
  ['a locked radio', { perHour: 1 }, {}, 'perHour lumpSum flat d'],
  ['a page for viewing', {}, { data: { isReadOnly: true } }, 'a first b c perHour lumpSum flat d'],
])('what is locked by %s', async (_, blockedPositions, options, locked) => {
  const factor = { a: 1, first: 1, b: 1, c: 1, d: 1, flat: 1, blockedPositions }
  await show(
    factor,
    (tab) => [
      tab.number('a', { appendices: ['first', 'b', 'c'].map((name) => tab.number(name)) }),
      radio('perHour', 0, { includeChanges: [{ id: 'd' }] }),
      radio('lumpSum', 1, { appendices: [tab.number('flat')] }),
      tab.number('d'),
    ],
    options,
  )
  // Both states are looked for because readonly has no effect on a radio, which can only be locked
  // by disabling it.
  const fields = [...document.querySelectorAll('input:is([readonly], :disabled)')]
  expect(fields.map((input) => input.id.replace(id(''), '')).join(' ')).toBe(locked)
})

test('the validator gets the fields with their own rules, then inherited bounds, also of rows that join later', async () => {
  const additionalData = { ...inherited({ a: 3 }), decimalPlaces: 3 }
  const tab = await show({ a: 30, processingPrice: 1 }, (tab) => [tab.number('a')], { additionalData })
  tab.addRows(tab.row('a')!, [tab.number('processingPrice')])
  // The order is part of the check: the drawn field, the row that joined later, and the inherited
  // bound at the end. So a appears twice, without rules of its own and then with the parent's 20
  // as its minimum.
  expect(ratePage().vMap.calculationFactor!.map(({ id, rules }) => [id, rules])).toEqual([
    ['a', undefined],
    ['processingPrice', { interval: { min: 0, max: 999_999.99 }, decimalPlaces: 3, maxlength: 9 }],
    ['a', { interval: { min: 20 }, customMinMax: true }],
  ])

  // This page doesn't ask for three decimals and must show two again. It would fail if the first
  // tab had changed the shared crules instead of its own copy.
  await show({ processingPrice: 1 }, (next) => [next.number('processingPrice')])
  expect(field(id('processingPrice')).value).toBe('1,00')
})

test('the part selection hears of a change of any field', async () => {
  // The spy must be in place before the tab is drawn, because bindEvents hands the function itself
  // to the listeners and later replacements would go unnoticed.
  const notify = vi.spyOn(eventManager, 'notifyChangeToPartsSelection')
  await show(structuredClone(stored), everyKind)
  const changes = [
    () => enter(id('name'), 'a'),
    () => enter(id('share'), '0.5'),
    ...['discountMode1', 'crossSeries', 'calculationType-header0'].map((name) => () => field(id(name)).click()),
  ]
  for (const change of changes) {
    // Without clearing, the call from the first change would satisfy the check for all that
    // follow.
    notify.mockClear()
    change()
    expect(notify).toHaveBeenCalled()
  }
  notify.mockRestore()
})

test('an icon of an option is a plain file name', async () => {
  const typeWith = (key: string, datastyle: string) => ({
    key,
    value: key,
    optData: JSON.stringify({ typeVin: 'J', datastyle }),
  })
  await show({ type: '1' }, (tab) => {
    tab.offer('type', [typeWith('1', 'vin.svg'), typeWith('2', 'x);position:fixed;(')])
    return [{ id: 'type', type: 'imgselectmenu' }]
  })
  // The second datastyle has characters that would close a bracket and begin further style rules,
  // so its option is expected to carry no icon at all.
  expect([...document.querySelectorAll('option[datastyle]')].map(({ textContent }) => textContent)).toEqual(['1'])
  expect(document.querySelector<HTMLElement>('button .rateIcon')!.style.backgroundImage).toContain('img/16/vin.svg')
})

test('the controls of a hierarchy show what is inherited, overridden and locked', async () => {
  const additionalData = {
    ...inherited({ a: 3 }),
    hierarchyLevel: 'MIDDLE',
    overriddenPositions: { CalculationFactor: ['b'] },
  }
  const factor = { a: 20, b: 1, c: 1, d: null, blockedPositions: { b: 4 } }
  const marked = (tab: FactorTab, name: string) =>
    tab.number(name, { hierarchyLevel: 'MIDDLE', blockType: tab.blockedPositions[name] })
  await show(factor, (tab) => ['a', 'b', 'c', 'd'].map((name) => marked(tab, name)), { additionalData })
  const stateOf = (name: string) => {
    const [allow, inherit] = [field(id(`${name}_hie_allow`)), field(id(`${name}_hie_inherit`))]
    return [allow.value, allow.disabled, inherit.checked, inherit.disabled]
  }
  // The values are those of stateOf: the allowed change, whether it is disabled, then whether
  // inheriting is checked and disabled. Only b is listed as overridden, so it alone has inheriting
  // unchecked and its own lock type 4 open to change.
  expect(['a', 'b', 'c'].map(stateOf)).toEqual([
    ['', true, true, false],
    ['4', false, false, false],
    ['', true, true, false],
  ])
  expect(field(id('d_hie_inherit')).checkVisibility()).toBe(false)
})
