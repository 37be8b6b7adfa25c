/*
 * Types each text one character at a time, with a fixed pause, and checks the entry found after
 * every character.
 */
import { expect, test } from 'vitest'
import { TypeAhead } from './typeAhead.ts'

const entries = ['Audi', ' Ägypten', 'Äthiopien', '(none)', 'Tonga'].map((label) => ({ label }))

test.each([
  ['a second character narrows', 'ät', 999, [' Ägypten', 'Äthiopien']],
  ['a pause begins anew', 'ät', 1000, [' Ägypten', 'Tonga']],
  ['a miss ends the search', 'äxt', 10, [' Ägypten', undefined, 'Tonga']],
  ['signs mean themselves', '.(', 10, [undefined, '(none)']],
])('%s', (_, typed, pause, found) => {
  const search = new TypeAhead()
  // The second character comes at `pause`: at 999 "ät" is sought, at 1000 only "t".
  expect([...typed].map((key, index) => search.find(entries, key, index * pause)?.label)).toEqual(found)
})
