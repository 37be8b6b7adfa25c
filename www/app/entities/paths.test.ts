/*
 * Pins down the rules that documents rely on when they are read, written, merged and copied by
 * path. Absent and null must stay distinguishable, lists go by position, and names that lead to a
 * prototype must not get in. Two tests use Vue's reactive documents, because reads have to be
 * tracked and copies have to come out plain.
 */
import { describe, expect, it } from 'vitest'
import { computed, reactive } from 'vue'
import { clone, deepMerge, hasPath, readPath, removePath, writePath } from './paths.ts'

describe('reading a path', () => {
  const document = { empty: null, car: { doors: [{ side: 'left' }, null], price: 0 } }

  // Each row gives the path, the value read and whether it exists. Position 1 holds null and
  // exists, position 2 is past the end; `toString` and `constructor` are inherited, so they count
  // as absent.
  it.each([
    ['car.doors.0.side', 'left', true],
    ['car.doors[0].side', 'left', true],
    ['car.doors.1', null, true],
    ['car.price', 0, true],
    ['car.doors.2', undefined, false],
    ['car.price.net', undefined, false],
    ['empty', null, true],
    ['empty.deeper.still', undefined, false],
    ['car.toString', undefined, false],
    ['constructor.name', undefined, false],
  ])('%s', (path, value, exists) => {
    expect(readPath(document, path)).toBe(value)
    expect(hasPath(document, path)).toBe(exists)
  })

  it('tells a reactive document which missing member somebody waits for', () => {
    const shared = reactive<Record<string, unknown>>({ car: {} })
    const price = computed(() => readPath(shared, 'car.price'))
    const priced = computed(() => hasPath(shared, 'car.price'))
    // This read must come before the write: computed values are lazy, and only an evaluation on
    // the missing member shows that its later arrival is noticed.
    expect([price.value, priced.value]).toEqual([undefined, false])
    writePath(shared, 'car.price', 5)
    expect([price.value, priced.value]).toEqual([5, true])
  })
})

describe('writing a path', () => {
  // The level after a missing one decides what is made: `0` gives a list, `net` a record. A number
  // or null in the way is replaced. `01` is no position, so it becomes a named member of the list.
  // A forbidden name stops the write before `car` is made.
  it.each([
    [{}, 'axles.0.tread', { axles: [{ tread: 7 }] }],
    [{}, 'axles[1]', { axles: [undefined, 7] }],
    [{ price: 3 }, 'price.net', { price: { net: 7 } }],
    [{ price: null }, 'price.net', { price: { net: 7 } }],
    [{ list: [1] }, 'list.01', { list: Object.assign([1], { '01': 7 }) }],
    [{}, '__proto__.polluted', {}],
    [{}, 'car.constructor.prototype.polluted', {}],
  ])('%j at %s', (document, path, expected) => {
    writePath(document, path, 7)
    expect(document).toEqual(expected)
    // A fresh object would inherit the member if the write had reached Object.prototype.
    expect({}).not.toHaveProperty('polluted')
  })

  // Order matters for the list: removing position 0 leaves two entries, so position 9 is past the
  // end and removes nothing. `car.vin.deeper` ends at a text, which has no members.
  it('removes members, and leaves everything else alone', () => {
    const document = { car: { price: 3, vin: 'X' }, list: [1, 2, 3] }
    for (const path of ['car.price', 'nothing.here', 'car.vin.deeper', 'list.0', 'list.9']) removePath(document, path)
    removePath(undefined, 'car')
    expect(document).toEqual({ car: { vin: 'X' }, list: [2, 3] })
  })
})

describe('deep merge', () => {
  it('merges lists by position, overwrites with null and keeps what the source does not name', () => {
    const target = { list: [{ a: 1, b: 1 }, { a: 2 }, { a: 3 }], kept: true, gone: { deep: 1 } }
    const held = target.list[0]
    deepMerge(target, { list: [{ a: 10 }, { c: 5 }], gone: null, added: { deep: [1] } })
    expect(target).toEqual({
      list: [{ a: 10, b: 1 }, { a: 2, c: 5 }, { a: 3 }],
      kept: true,
      gone: null,
      added: { deep: [1] },
    })
    // The entry is changed in place, so whoever holds it sees the merged values.
    expect(target.list[0]).toBe(held)
  })

  // The source is changed after the merge, the date by its own setter; the target must still show
  // 5 and Ulm.
  it('copies what it takes over, dates too, and never shares it', () => {
    const source = { when: new Date(5), place: { town: 'Ulm' } }
    const target = deepMerge({ when: 'never' } as Record<string, unknown>, source)
    source.when.setTime(9)
    source.place.town = 'Bonn'
    expect(target).toEqual({ when: new Date(5), place: { town: 'Ulm' } })
  })

  it.each([null, undefined, 'text', 5])('changes nothing for the source %j', (source) => {
    expect(deepMerge({ a: 1 }, source)).toEqual({ a: 1 })
  })

  // JSON.parse makes `__proto__` an ordinary own member, which an object literal would not. The
  // merge skips it at the top, while `a` is new to the target and is therefore filtered by clone.
  it('keeps names that reach beyond the document out of it', () => {
    const answer: unknown = JSON.parse('{"__proto__":{"polluted":1},"a":{"constructor":{"prototype":{"polluted":1}}}}')
    expect(deepMerge({}, answer)).toEqual({ a: {} })
    expect(Object.keys(clone(answer) as object)).toEqual(['a'])
    expect({}).not.toHaveProperty('polluted')
  })
})

// structuredClone throws on a proxy, so passing it shows that the copied list is plain at every
// depth. It gets the list alone because it would throw on the function as well.
it('copies a reactive document into a plain one and shares what is not data', () => {
  const read = (): number => 1
  const source = reactive({ list: [{ a: 1 }], read })
  const copy = clone(source)
  source.list[0]!.a = 2
  expect(copy).toEqual({ list: [{ a: 1 }], read })
  expect(() => structuredClone(copy.list)).not.toThrow()
})
