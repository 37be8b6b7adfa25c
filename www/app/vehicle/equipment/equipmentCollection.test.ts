/*
 * Checks how the collection builds, merges, counts, creates and deletes items, and how it relates
 * packages to their parts. Most package cases start from `withPackage`, which builds one package
 * and one part and lets a test override single fields of either. Server requests are replaced by
 * small functions, so a test sees both what was sent and what an answer does to the lists.
 */
import { expect, test, vi } from 'vitest'
import type { EquipmentRecord } from '../caseEditService.ts'
import { EquipmentCollection } from './equipmentCollection.ts'

/**
 * Both items need these two fields to be marked as counted twice.
 */
const valued = { selected: true, restriction_appraisal: true }
/**
 * Item 2 names item 1 as its parent, and their kinds are linked. Without overrides each is
 * therefore a selected relative of the other.
 */
function withPackage(whole: EquipmentRecord = {}, part: EquipmentRecord = {}) {
  const included_equipment = [{ description: 'Seats <b>' }]
  const records: EquipmentRecord[] = [
    { zav_id: 1, kind: 'optional', description: 'Winter & Co', included_equipment, ...valued, ...whole },
    { zav_id: 2, kind: 'optionalPossible', description: 'Seats <b>', parent_ids: [1], ...valued, ...part },
  ]
  const collection = new EquipmentCollection(Object.groupBy(records, ({ kind }) => kind!))
  // The package's record comes first in the grouping as well, so `items[0]` is the package and
  // `items[1]` the part, whatever kinds a test sets.
  const items = collection.getEquipmentMerged(Object.keys(collection.equipment))
  const error = vi.fn<(title: string, text: string) => Promise<void>>()
  // Gives the last section of a key, so that "case.edit.vehicleData.info.equipment_package" shows
  // up as "equipment_package" in the expected rows.
  const translate = (key = '') => (key === 'common.colon' ? ':' : key.split('.').at(-1)!)
  return { collection, items, error, needs: { messageService: { error }, i18nService: { translate } } }
}
/**
 * Takes the content of each div in the dialog's markup, headings included.
 */
const rowsIn = (markup: unknown) => [...String(markup).matchAll(/<div[^>]*>(.*?)<\/div>/g)].map(([, text]) => text)

test('only a collection that can create gets an empty row, after the additional items', () => {
  const createFn = async () => ({})
  const records = (collection: EquipmentCollection) =>
    collection.getEquipmentMerged('additional')?.map((item) => item.getData())
  const empty = { kind: 'additional', description: '', selected: false, user_input: true }
  // Asking for one absent kind gives undefined, not an empty list.
  expect(records(new EquipmentCollection({}))).toBeUndefined()
  expect(records(new EquipmentCollection({}, { createFn }))).toEqual([empty])
  expect(records(new EquipmentCollection({ additional: [{ zav_id: 7 }] }, { createFn }))).toEqual([
    { zav_id: 7 },
    empty,
  ])
})

test('kinds are merged in the order asked for, and absent ones count nothing', () => {
  const { collection } = withPackage({ selected: false })
  const kinds = ['optionalPossible', 'serial', 'optional']
  // The ids 2 and 1 show that the order of the kinds asked for decides, not the order of the
  // records. The absent "serial" adds no gap.
  expect(collection.getEquipmentMerged(kinds).map((item) => item.getId())).toEqual([2, 1])
  expect(collection.getEquipmentCount(kinds, (item) => item.isSelected())).toBe(1)
  expect(collection.getEquipmentCount('serial')).toBe(0)
  // The package is not selected here, but being listed is enough.
  expect(collection.hasValuationEquipments()).toBe(true)
  expect(new EquipmentCollection({ serial: [{}], optionalRim: [{}] }).hasValuationEquipments()).toBe(false)
})

// The last two columns are whether both items get the icon, and how many rows the part's dialog
// has. Two rows are one heading and one relative; the dialog lists relatives that don't count for
// the value too, hence false with 2 in the third case.
test.each<[string, EquipmentRecord, EquipmentRecord, boolean, number]>([
  ['both count for the value', {}, {}, true, 2],
  ['the package is not fitted', { selected: false }, {}, false, 0],
  ['the package does not count for the value', { restriction_appraisal: false }, {}, false, 2],
  ['the ids differ in type', { zav_id: '1' }, {}, false, 0],
  ['the kinds are not linked', { kind: 'serial' }, {}, false, 0],
  ['both are additional', { kind: 'additional' }, { kind: 'additional' }, false, 0],
])('a part of a package: %s', (_, whole, part, isMarked, rowCount) => {
  const { collection, items, error, needs } = withPackage(whole, part)
  expect(items.map((item) => collection.showIsAlreadyIncludedIcon(item))).toEqual([isMarked, isMarked])
  collection.showAlreadyIncludedInPackageInfo(items[1]!, needs)
  expect(rowsIn(error.mock.calls[0]![1])).toHaveLength(rowCount)
})

test('the package dialogs show descriptions as text', () => {
  const { collection, items, error, needs } = withPackage()
  // The package opens two dialogs and the part one, as `showPackageInfo` does nothing for an item
  // that includes no others. That makes the three calls below.
  for (const item of items) {
    item.showPackageInfo(needs)
    collection.showAlreadyIncludedInPackageInfo(item, needs)
  }
  expect(error.mock.calls.map(([title, text]) => [title, ...rowsIn(text)])).toEqual([
    ['Winter & Co', 'equipment_package:', '- Seats &#60;b&#62;'],
    ['Winter & Co', 'packaged_equipment_already_selected:', ' - Seats &#60;b&#62;'],
    ['Seats <b>', 'equipment_contained_in_package:', ' - Winter &#38; Co'],
  ])
})

test('items store through the update function that the collection has now, into the owner’s record', async () => {
  const record = { zav_id: 1, selected: false }
  const collection = new EquipmentCollection({ serial: [record] })
  const updateFn = vi.fn(async () => ({ data: { selected: true } }))
  // The item was built before the function was set, so it must look the function up when it
  // stores.
  const item = collection.setUpdateFn(updateFn).getEquipmentKind('serial')![0]!
  await item.storeProperty('selected', true)
  expect(updateFn).toHaveBeenCalledWith([{ op: 'replace', path: 'selected', value: true }], item)
  // The item works on the record passed in, not on a copy, so the owner sees the change.
  expect(record.selected).toBe(true)
})

// Both answer formats lead to an item. The refused one carries data too, which must not get into
// the list.
test.each([
  [{ status: 'SUCCESS', data: { zav_id: 5 } }, [5]],
  [{ resultCode: 'OK', content: { zav_id: 6 } }, [6]],
  [{ status: 'FAIL', data: { zav_id: 7 } }, []],
])('creation answered by %j', async (answer, ids) => {
  const collection = new EquipmentCollection({}, { createFn: async () => answer })
  await collection.createAndAppendEquipment('optional', {})
  expect(collection.getValuationOptionalEquipments().map((item) => item.getId())).toEqual(ids)
})

// Only the status "SUCCESS" removes the item: the result code "OK" leaves it listed although one
// request was sent. The id 0 counts as not stored, so nothing is sent and the item stays.
test.each([
  [1, { status: 'SUCCESS' }, 1, 0],
  [1, { resultCode: 'OK' }, 1, 1],
  [0, { status: 'SUCCESS' }, 0, 1],
])('deleting id %i, answered by %j', async (zav_id, answer, requests, left) => {
  const deleteFn = vi.fn(async () => answer)
  const collection = new EquipmentCollection({ serial: [{ zav_id, kind: 'serial' }] }, { deleteFn })
  await collection.deleteEquipment(collection.getEquipmentKind('serial')![0]!)
  expect([deleteFn.mock.calls.length, collection.getEquipmentCount('serial')]).toEqual([requests, left])
})
