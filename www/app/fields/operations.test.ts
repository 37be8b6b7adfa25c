/*
 * Checks how field values become the edits that are sent: replaced or removed, singly or as a pair
 * of text and key.
 */
import { expect, test } from 'vitest'
import { choiceOperations, choiceRecord, fieldOperation, kbaNumber, typeaheadChoice } from './operations.ts'

// `false` is a value and gets replaced. A removal here still carries the emptied value.
test.each([
  ['a text', 'x', 'replace'],
  ['an emptied text', '', 'remove'],
  ['an empty mask', '__-___-___-___-____', 'remove'],
  ['an empty list', [], 'remove'],
  ['a flag', false, 'replace'],
])('%s', (_, value, op) => expect(fieldOperation('a/b', value)).toEqual({ op, path: 'a/b', value }))

/**
 * Unlike the removal of a single field, these carry no value.
 */
const removed = [
  { op: 'remove', path: 'a/b' },
  { op: 'remove', path: 'a/b_code' },
]
const stored = (value: string, key: string, keyPath = 'a/b_code') => [
  { op: 'replace', path: 'a/b', value },
  { op: 'replace', path: keyPath, value: key },
]
test('a choice is two edits, text first', () => {
  expect(choiceOperations('a/b', { value: 'Red', code: '3' })).toEqual(stored('Red', '3'))
  // `key` goes before `code`, and a third argument takes the place of "a/b_code".
  expect(choiceOperations('a/b', { value: 'Red', key: 'k', code: '3' }, 'c')).toEqual(stored('Red', 'k', 'c'))
  // The key "null" removes both, even though there is a text.
  expect(choiceOperations('a/b', { value: 'None', code: 'null' })).toEqual(removed)
  expect(choiceOperations('a/b', typeaheadChoice('my own'))).toEqual(stored('my own', '-1'))
  expect(choiceOperations('a/b', typeaheadChoice(''))).toEqual(removed)
})

// Cut after four and three more characters, so "000" is dropped; without a second part there is no
// "/".
test.each([
  ['0603bjm000', '0603/BJM'],
  ['0603/bj', '0603/BJ'],
  ['0603', '0603'],
])('type-approval number %s', (typed, sent) => expect(kbaNumber(typed)).toBe(sent))

test('a list of choices is sent as one record', () => {
  expect(choiceRecord([{ code: 'a', value: 'A' }, { code: 'null', value: 'B' }, undefined])).toEqual({ a: 'A' })
})
