/*
 * Checks how a case state is told apart as shared or client-defined, how it takes over the action
 * its code names, and how a plain keyed list looks up and deletes items. The state looks its
 * action up once, in the constructor, and `setActionProperties` then writes the outcome back into
 * its document.
 */
import { expect, it } from 'vitest'
import { CaseState } from './caseState.ts'
import { SimpleList } from './simpleList.ts'

it.each([
  ['OPEN', true],
  ['', false],
  ['3F2504E0-4f89-41d3-9a0c-0305e82c3301', false],
])('tells the states that everybody has: "%s"', (state_code, expected) => {
  expect(new CaseState({ state_code }).isDefault()).toBe(expected)
})

it('takes the action that its code names', () => {
  const actions = [{ code: 'LOCK_CASE', value: 'Lock' }]
  const record = { action_code: 'LOCK_CASE' }
  const locking = new CaseState(record, actions).setActionProperties()
  expect(locking.getJSON()).toMatchObject({ action_code: 'LOCK_CASE', action_value: 'Lock', state_code: '' })
  // The record is merged into fresh defaults, so writing the action leaves the caller's object as
  // it was.
  expect(record).toEqual({ action_code: 'LOCK_CASE' })
  // No listed action has the code "GONE", so both the code and the value are reset to null, even
  // though the record brought a value.
  const unknown = new CaseState({ action_code: 'GONE', action_value: 'Gone' }, actions).setActionProperties()
  expect([unknown.action, unknown.getJSON()]).toEqual([
    undefined,
    expect.objectContaining({ action_code: null, action_value: null }),
  ])
})

it('finds the items of a simple list by its key and deletes none outside', () => {
  const list = new SimpleList([
    { id: 1, code: 'a' },
    { id: 2, code: 'b' },
  ])
  // Keys are compared exactly, so the text "2" misses the number 2.
  expect([list.getIndexByKey(2), list.getIndexByKey('2'), list.setKey('code').getIndexByKey('a')]).toEqual([1, -1, 0])
  // Positions -1 and 7 must be no-ops; a bare `splice(-1, 1)` would drop the last item.
  expect(list.deleteItem(-1).deleteItem(7).deleteItem(0).getList()).toEqual([{ id: 2, code: 'b' }])
})
