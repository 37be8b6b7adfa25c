import { expect, test } from 'vitest'
import {
  choiceOperations,
  choiceRecord,
  fieldOperation,
  inspectionRecords,
  kbaNumber,
  typeaheadChoice,
} from './operations.ts'

test.each([
  ['a text', 'x', 'replace'],
  ['an emptied text', '', 'remove'],
  ['an empty mask', '__-___-___-___-____', 'remove'],
  ['an empty list', [], 'remove'],
  ['a flag', false, 'replace'],
])('%s', (_, value, op) => expect(fieldOperation('a/b', value)).toEqual({ op, path: 'a/b', value }))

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
  expect(choiceOperations('a/b', { value: 'Red', key: 'k', code: '3' }, 'c')).toEqual(stored('Red', 'k', 'c'))
  expect(choiceOperations('a/b', { value: 'None', code: 'null' })).toEqual(removed)
  expect(choiceOperations('a/b', typeaheadChoice('my own'))).toEqual(stored('my own', '-1'))
  expect(choiceOperations('a/b', typeaheadChoice(''))).toEqual(removed)
})

test.each([
  ['0603bjm000', '0603/BJM'],
  ['0603/bj', '0603/BJ'],
  ['0603', '0603'],
])('type-approval number %s', (typed, sent) => expect(kbaNumber(typed)).toBe(sent))

test('lists of the vehicle page are sent as records', () => {
  const inspections = [
    { date: '2026-01-02', inspector_value: { code: '7', value: 'Ben' }, attendee: 'A' },
    { time: '10:00' },
  ]
  expect(inspectionRecords(inspections)).toMatchObject([
    { date: '2026-01-02 00:00', inspector_code: '7', inspector_value: 'Ben', attendees: 'A' },
    { date: '', inspector_code: '', inspector_value: '' },
  ])
  expect(choiceRecord([{ code: 'a', value: 'A' }, { code: 'null', value: 'B' }, undefined])).toEqual({ a: 'A' })
})
