/*
 * Sets in a hierarchy are tested here from the drawn form to the saved record. `showSet` draws a
 * set whose values are the parent's, overlaid with its own; the tests then type, click or tick
 * "inherit" and look at the controls and at what `saved` returns. What follows the parent is left
 * out of the saved record, and what is the set's own stays in it. Fields in one row, such as `a`
 * and `a2`, share one pair of controls and are inherited or kept together.
 */
import { afterEach, expect, test } from 'vitest'
import { forgetModules } from '../../../../modules.ts'
import { checkbox, heading, ratePage, type AdditionalData, type Descriptor, type Factor } from '../../costratesBase.ts'
import { id, items, radio, readBack, show } from '../../testing/madeUpTab.ts'
import { enter, field } from '../../testing/ratesPage.ts'

afterEach(forgetModules)

/**
 * `empty` has no value to inherit, so it turns up in the saved records even when untouched.
 */
const parent = {
  a: 12.5,
  a2: 13,
  empty: null,
  discount: { value: 5, mode: 0 },
  box: true,
  wageMode: 0,
  calculationType: 0,
  addition: ['A'],
  counter: 3,
}

/** A set in the administration; `own` are its values that differ from the parent's. */
function showSet(own: Factor, more?: AdditionalData, parentLocks = {}) {
  // `overriddenPositions` tells which values are the set's own; a value equal to the parent's
  // could not show that by itself. `more` comes last and can replace any of these.
  const additionalData = {
    hierarchyLevel: 'MIDDLE',
    inheritedCostRates: { CalculationFactor: { ...parent, blockedPositions: parentLocks } },
    overriddenPositions: { CalculationFactor: Object.keys(own) },
    ...more,
  }
  // The clone keeps edits to the set's nested values, such as the discount, from reaching the
  // parent they are compared with.
  return show(
    { ...structuredClone(parent), ...own },
    (tab): Descriptor[] => {
      tab.offer('addition', items('A', 'B'))
      tab.createBefore = (factor) => (factor.accordion = tab.getAccordionContents1('discount', 'discountBiw'))
      const includeChanges = [{ id: 'counter', active_val: 'A', defaultValue: 1 }]
      return [
        tab.number('a', { appendices: [tab.number('a2')] }),
        tab.number('empty'),
        tab.number('discount'),
        checkbox('box'),
        heading('wages', { radioName: 'wageMode' }),
        radio('perHour', 0),
        radio('lumpSum', 1),
        { id: 'addition', type: 'multipleSelect', includeChanges, hierarchyDependendant: 'counter' },
        tab.number('counter', { withoutInheritance: true }),
        { id: 'accordion', type: 'accordion', radioName: 'calculationType' },
      ]
    },
    { additionalData, members: { blockTypeRestriction: 2 } },
  )
}

/**
 * The controls bear the id of the row's main field, so those of `a2` are found under `a`.
 */
const inherit = (property: string) => field(id(`${property}_hie_inherit`))
const allow = (property: string) => field(id(`${property}_hie_allow`))
function saved(): Factor {
  // The form has to be read into the record before the hierarchy is applied to it.
  ratePage().fulfillFactors()
  return ratePage().applyHiearchyToBlockedPositions().CalculationFactor!
}

test('a set saves only what was changed by hand, also the second time', async () => {
  await showSet({})
  expect(saved()).toEqual({ empty: null, blockedPositions: {} })
  enter(id('a2'), '20')
  enter(id('empty'), '7')
  for (const name of ['lumpSum', 'box', 'discountMode1', 'calculationType-header1']) field(id(name)).click()
  // The lock is chosen once and lands on both `a` and `a2`. Likewise `a` is saved with the
  // parent's 12.5, because typing in `a2` unlinked the box they share.
  enter(id('a_hie_allow'), '3')
  expect(saved()).toEqual({
    a: 12.5,
    a2: 20,
    empty: 7,
    discount: { value: 5, mode: 1 },
    box: false,
    wageMode: 1,
    calculationType: 1,
    blockedPositions: { a: 3, a2: 3 },
  })
  // Having a value, `empty` can be locked for the sets below, but there is nothing it could
  // inherit.
  expect([allow('empty').checkVisibility(), inherit('empty').disabled]).toEqual([true, true])
})

test('ticking "inherit" brings back the parent’s value in every kind of field, and lifts the own lock', async () => {
  const own = { a: 1, discount: { value: 9, mode: 1 }, box: false, wageMode: 1, calculationType: 1, addition: ['B'] }
  await showSet({ ...own, a2: 2, counter: null, blockedPositions: { a: 4 } })
  // `a2` and `counter` are not ticked themselves: the first comes back with `a`, the second with
  // `addition`, which names it as its dependant.
  for (const property of Object.keys(own)) inherit(property).click()
  expect(readBack()).toEqual({ ...parent, blockedPositions: {} })
  expect([field(id('a')).value, allow('a').value, allow('a').disabled]).toEqual(['12,50', '', true])
  // Restoring the choice "A" must also open the field that hangs on it, not just fill it.
  expect(field(id('counter')).matches('.mandatory:read-write')).toBe(true)
  expect(saved()).toEqual({ empty: null, blockedPositions: {} })
})

test.each([
  ['free', {}],
  ['bounded', { a: 3 }],
])('emptying all fields of a %s group brings the parent’s values back', async (_, locks) => {
  // The locks are copied because lifting one deletes it from the set's record, and the parent's
  // must stay.
  await showSet({ a: 1, a2: 2, blockedPositions: { ...locks } }, {}, locks)
  enter(id('a'), '')
  // One empty field is not enough: `a2` still holds a value of its own, so `a` stays empty until
  // that is gone too.
  expect([readBack().a, inherit('a').checked]).toEqual([null, false])
  enter(id('a2'), '')
  expect([readBack().a, readBack().a2, inherit('a').checked]).toEqual([12.5, 13, true])
})

test.each([
  ['the parent', { a: 3 }],
  ['the set alone', {}],
])('a value typed under a bound of %s is saved', async (_, parentLocks) => {
  await showSet({ blockedPositions: { a: 3 } }, {}, parentLocks)
  enter(id('a'), '30')
  expect([saved().a, inherit('a').checked]).toEqual([30, false])
})

// Both sets have the same bound and differ only in whether `a` is listed as overridden. That
// decides over the tick, and with it over whether `a` is saved.
test('under a bound of the parent the box tells whether the value is the set’s own', async () => {
  const bound = { a: 3 }
  await showSet({ a: 20 }, {}, bound)
  expect([inherit('a').checked, inherit('a').disabled, saved().a]).toEqual([false, false, 20])
  await showSet({}, {}, bound)
  expect([inherit('a').checked, saved()]).toEqual([true, { empty: null, blockedPositions: {} }])
})

// `a` equals the parent's 12.5 and is saved all the same, since the shared box is off.
test('fields that share their box keep their own values when only one of them has one', async () => {
  await showSet({ a2: 20 })
  expect([inherit('a').checked, saved()]).toMatchObject([false, { a: 12.5, a2: 20 }])
})

// Without a choice by hand the lock is 1. Left out are `discount` and `empty`, which have no
// value, `box`, whose lock is taken off by hand, and `a2`: emptied here, it has no parent's value
// to return to.
test('a new set at the top fixes every rate that has a value, and restores nothing', async () => {
  await showSet({ discount: { value: null, mode: 1 } }, { hierarchyLevel: 'TOP', isNew: true, inheritedCostRates: {} })
  enter(id('box_hie_allow'), '')
  enter(id('a2'), '')
  expect(saved().blockedPositions).toEqual({ a: 1, wageMode: 1, addition: 1, counter: 1, calculationType: 1 })
})
