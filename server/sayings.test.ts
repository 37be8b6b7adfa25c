/*
 * Checks that a listed name which already ends in a full stop, such as "MwSt.", leaves only one at
 * the sentence's end.
 */
import { expect, test } from 'vitest'
import { asTyped, saidIn } from './sayings.ts'

test.each([
  ['Reparaturkosten ohne MwSt.', 'Nicht mehr aktuell: Reparaturkosten ohne MwSt.'],
  ['Restwert', 'Nicht mehr aktuell: Restwert.'],
])('a sentence that lists "%s" ends in one full stop', (name, sentence) => {
  const text = { en: 'Out of date: {0}.', de: 'Nicht mehr aktuell: {0}.' }
  expect(saidIn('de', { text, lists: [[asTyped(name)]] })).toBe(sentence)
})
