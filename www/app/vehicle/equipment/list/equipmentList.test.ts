/*
 * Checks what typing into the user's own rows does: when a new empty row appears, when a row is
 * removed, and what reaches the server. `openList` builds a real collection on mocked requests, so
 * the tests see calls and lists together. Several tests start two actions without waiting in
 * between, because the list has to handle them one after the other.
 */
import { expect, test, vi } from 'vitest'
import type { EquipmentRecord } from '../../caseEditService.ts'
import { EquipmentCollection, type EquipmentOptions } from '../equipmentCollection.ts'
import { createEquipmentList, type EquipmentListProps } from './equipmentList.ts'

function openList(props: Partial<EquipmentListProps> = {}) {
  const server = {
    updateFn: vi.fn(async () => ({})),
    createFn: vi.fn(async (_: string, record: EquipmentRecord) => ({
      status: 'SUCCESS',
      data: { ...record, zav_id: 9 },
    })),
    deleteFn: vi.fn(async () => ({ status: 'SUCCESS' })),
  } satisfies EquipmentOptions
  // The id makes this row a stored one.
  const own = { zav_id: 1, kind: 'additional', description: 'Roof box', user_input: true }
  const equipmentCollection = new EquipmentCollection({ additional: [own] }, server)
  // The collection has a create request and so adds an empty row itself: `rows[0]` is the stored
  // item and `rows[1]` the empty one. The list is changed in place, so `rows` stays current.
  const rows = equipmentCollection.getEquipmentKind('additional')!
  const list = createEquipmentList({
    equipmentCollection,
    kind: 'additional',
    canCreate: true,
    createKind: 'additional',
    ...props,
  })
  return { ...server, list, rows, stored: rows[0]!, empty: rows[1]! }
}

// It starts with two rows, and a third means that a new empty one was added. Tab adds none, nor
// does a list that can't create or has no kind to create.
test.each([
  ['a', {}, 3],
  [undefined, {}, 3],
  ['Tab', {}, 2],
  ['a', { canCreate: false }, 2],
  ['a', { createKind: undefined }, 2],
])('key %s in the last row with %j leaves %i rows', async (key, props, count) => {
  const { list, rows, empty } = openList(props)
  // The row is selected in all five cases, as that depends on its text alone.
  await list.appendOrRemoveUserEquipment(key ? { key } : undefined, empty.setDescription('a'), true, false)
  expect([rows.length, empty.isSelected()]).toEqual([count, true])
})

test('an emptied row is deleted once by Backspace, but not by leaving it', async () => {
  const { list, rows, stored, updateFn, deleteFn } = openList()
  // Leaving an emptied row saves nothing, and a key other than Backspace or Delete removes
  // nothing.
  await list.createOrUpdateUserEquipment(stored.setDescription(''), 'additional')
  await list.appendOrRemoveUserEquipment({ key: 'x' }, stored, false, true)
  expect(updateFn).not.toHaveBeenCalled()
  expect(rows).toContain(stored)
  // Both removals are started at once. The second waits for its turn, finds the row no longer
  // listed and sends no request.
  await Promise.all([1, 2].map(() => list.appendOrRemoveUserEquipment({ key: 'Backspace' }, stored, false, true)))
  expect(deleteFn).toHaveBeenCalledOnce()
  expect(rows).not.toContain(stored)
})

test('blanks alone are no equipment', async () => {
  const { list, rows, empty, createFn } = openList()
  // Text is trimmed before it is judged, so two blanks neither select the row nor add another.
  await list.appendOrRemoveUserEquipment({ key: ' ' }, empty.setDescription('  '), true, false)
  await list.createOrUpdateUserEquipment(empty, 'additional')
  expect([createFn.mock.calls, rows.length, empty.isSelected()]).toEqual([[], 2, false])
})

test('a removal that the server does not confirm is a failure', async () => {
  const { list, stored, deleteFn } = openList()
  deleteFn.mockResolvedValue({ status: 'FAIL' })
  // The collection just leaves the item in its list; the rejection comes from the check for it
  // afterwards.
  await expect(list.removeUserEquipment(stored)).rejects.toMatchObject({ status: 200 })
})

test('a row is created once, and text typed meanwhile is kept and stored', async () => {
  const { list, empty, createFn, updateFn } = openList()
  // Each call takes the description at the moment it is made: "Dog" here and "Dog guard" below.
  const first = list.createOrUpdateUserEquipment(empty.setDescription('Dog'), 'additional')
  const second = list.createOrUpdateUserEquipment(empty.setDescription('Dog guard'), 'additional')
  await Promise.all([first, second])
  expect(createFn).toHaveBeenCalledOnce()
  expect(empty.getData()).toMatchObject({ zav_id: 9, description: 'Dog guard', selected: true })
  // By its turn the second call finds the id 9, so it updates the row instead of creating another.
  expect(updateFn).toHaveBeenCalledWith([{ op: 'replace', path: 'description', value: 'Dog guard' }], empty)
})

test('a refused creation keeps the text for another try', async () => {
  const { list, empty, createFn } = openList()
  // The id 0 in the refused answer must not get into the row.
  createFn.mockResolvedValueOnce({ status: 'FAIL', data: { zav_id: 0 } })
  expect(await list.createOrUpdateUserEquipment(empty.setDescription('Dog'), 'additional')).toBe(false)
  // The row still has no id, so the second try creates again, with the same text.
  await list.createOrUpdateUserEquipment(empty, 'additional')
  expect(empty.getData()).toMatchObject({ zav_id: 9, description: 'Dog' })
})
