/*
 * Pins down how records made by `dataHelper` track changes, export their values, take over a
 * server record and return to their defaults. Each test builds its own record, so their order
 * doesn't matter.
 */
import { expect, test, vi } from 'vitest'
import { dataHelper } from './dataHelper.ts'

test('a tracked copy notices a change of value, not another form of the same value', () => {
  const copy = dataHelper.addModificationCheck({
    price: 5 as unknown,
    name: null as unknown,
    internalId: 0 as number | null,
  })
  // Loose equality holds for "5" and 5 as well as for undefined and null, so the setter returns
  // before it raises the flag.
  copy.price = '5'
  copy.name = undefined
  // Has no setter, so even a real change goes unnoticed.
  copy.internalId = 3
  expect(copy.modified).toBe(false)
  copy.price = 6
  expect(copy.modified).toBe(true)
})

test('a tracked copy exports what has a value', () => {
  const source = {
    a: 1 as number | null,
    b: false,
    c: '',
    d: 0,
    e: null,
    internalId: 0,
    internalState: null,
    modified: true,
  }
  const copy = dataHelper.addModificationCheck(source)
  copy.a = null
  // Only null is left out: false, the empty text and 0 stay.
  expect(copy.toSimpleObject()).toEqual({ b: false, c: '', d: 0, internalId: 0 })
  expect(source.a).toBe(1)
})

test('a bean takes what it declares from a record, and reports the rest', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const refresh = vi.fn()
  const bean = dataHelper.addInitializeData({ size: 1, list: [] as number[], modified: false, refresh }, 'refresh')
  bean.modified = true
  const list = [1]
  // `JSON.parse` makes "__proto__" an own member, which a literal wouldn't; it has to be reported
  // like any undeclared name.
  bean.initializeData(JSON.parse('{"size": 2, "group": 3, "refresh": 4, "__proto__": {"polluted": true}}'))
  // A function in the record is skipped without a warning.
  bean.initializeData({ list, skipped: () => 0 })
  expect(bean).toMatchObject({ size: 2, modified: false })
  expect(bean.list).toBe(list)
  expect(bean).not.toHaveProperty('group')
  expect(bean).not.toHaveProperty('polluted')
  expect(refresh).toHaveBeenCalledTimes(2)
  expect(warn.mock.calls.flat()).toEqual(
    ['group', 'refresh', '__proto__'].map((name) => `Variable ${name} not defined in data bean!`),
  )
})

test('filling a tracked bean is no modification', () => {
  const bean = dataHelper.addInitializeData(dataHelper.addModificationCheck({ width: 300 }))
  bean.width = 200
  // Goes past the setter, and the flag left by the 200 is lowered too.
  bean.initializeData({ width: 100 })
  expect(bean).toMatchObject({ width: 100, modified: false })
})

test('a reset brings back the values at the start, whatever was changed, filled or added', () => {
  const bean = dataHelper.addInitializeData({ names: ['a'], parts: {} as Record<string, number> })
  bean.names.push('b')
  bean.initializeData({ parts: { 1: 1 } })
  Object.assign(bean, { added: 1 })
  bean.resetToDefaults()
  // A second round shows that the first reset handed out a copy: otherwise "c" would have ended up
  // in the defaults.
  bean.names.push('c')
  bean.resetToDefaults()
  expect({ ...bean }).toEqual({
    names: ['a'],
    parts: {},
    initializeData: bean.initializeData,
    resetToDefaults: bean.resetToDefaults,
  })
})
