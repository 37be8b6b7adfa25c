/*
 * Checks which texts about unrepaired damage count as damage and which deny it.
 */
import { expect, test } from 'vitest'
import { earlierDamageIn } from './earlierDamageFormula.ts'

// Texts without a letter never count. "Nonslip" does, because a denial must end where the word
// ends, and "Ohne" denies only together with words such as "Vorschäden".
test.each([
  ['-', false],
  ['./.', false],
  ['0', false],
  ['n/a', false],
  ['k. A.', false],
  ['Nein', false],
  ['Keinerlei Vorschäden', false],
  ['Nicht vorhanden.', false],
  ['Ohne Vorschäden', false],
  ['Non', false],
  ['Неизвестно', false],
  ['2 × Delle', true],
  ['Ohne Lackierung ausgebeult', true],
  ['Nicht fachgerecht repariert', true],
  ['Kotflügel links', true],
  ['Not repaired properly', true],
  ['Nonslip floor torn', true],
])('"%s" describes damage: %s', (text, isDamage) => {
  expect(earlierDamageIn({ vehicle_damage_unrepaired: text })).toEqual(isDamage ? ['UNREPAIRED'] : [])
})
