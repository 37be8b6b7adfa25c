/*
 * Checks the ordered list of entities: exact lookup, changes by position or id, and export as an
 * array or a keyed object. The helpers build a list from small entities and read its ids back, so
 * each expectation shows the order too.
 */
import { expect, it } from 'vitest'
import { EntityCollection } from './entityCollection.ts'
import { EntitySkeleton } from './entitySkeleton.ts'

const item = (id: unknown, code?: string): EntitySkeleton => new EntitySkeleton({ id, code })

function collection(...items: EntitySkeleton[]): EntityCollection<EntitySkeleton> {
  const list = new EntityCollection<EntitySkeleton>()
  for (const entity of items) list.appendItem(entity)
  return list
}
const ids = (list: EntityCollection<EntitySkeleton>): unknown[] => list.getList().map((entity) => entity.getId())

it('finds items by exact values only', () => {
  const list = collection(item(5, 'a'), item(6, 'b'), item(7, 'b'))
  // The text "5" does not match the number 5; the index is -1, and reading there gives undefined.
  expect([list.getItemIndexById('5'), list.getItemById('5')]).toEqual([-1, undefined])
  expect(list.getItemIndexById(5)).toBe(0)
  expect([list.getItemByPropertyValue('code', 'b')?.getId(), list.getItemsCountByPropertyValue('code', 'b')]).toEqual([
    6, 2,
  ])
})

it('touches no other item when the one meant is not there', () => {
  const list = collection(item(1), item(2))
  // An unknown id becomes position -1, which must not reach the last item. `replaceItem` returns
  // nothing, so it ends the chain.
  list.deleteItemById(9).setItem(-1, item(8)).setItem(5, item(8)).replaceItem(item(9))
  expect(ids(list)).toEqual([1, 2])
  list.replaceItem(item(2, 'new'))
  // Position 2 equals the length, so the item is appended: 1, 2, 3, then 0 in front, then 1
  // removed.
  list.setItem(2, item(3)).prependItem(item(0)).deleteItemById(1)
  expect(ids(list)).toEqual([0, 2, 3])
  expect(list.getItem(1)?.getProperty('code')).toBe('new')
})

it('gives out its documents as copies', () => {
  const list = collection(item(1))
  // Writing to the exported record must not change the entity's id.
  list.getListAsArray()[0]!.id = 9
  expect(ids(list)).toEqual([1])
})

it('lists documents by a key, else by the id; the later of two wins', () => {
  const other = new EntitySkeleton({ id: 3, zav: 'z', code: '' }, { indexProperty: 'zav' })
  const list = collection(item(1, 'a'), item(2, 'a'), other)
  // Items 1 and 2 share the key "a", so 2 replaces 1. The third has an empty code and falls back
  // to the property its settings name, giving "z" rather than 3.
  expect(list.getListAsObject('code')).toEqual({ a: { id: 2, code: 'a' }, z: other.getJSON() })
  expect(Object.keys(list.getListAsObject())).toEqual(['1', '2', 'z'])
})
