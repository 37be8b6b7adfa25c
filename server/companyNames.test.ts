/*
 * Checks that names match in both directions despite case, umlauts, hyphens and legal forms, while
 * a chance run of letters doesn't.
 */
import { expect, test } from 'vitest'
import { companyNamed, isSameCompany } from './companyNames.ts'

test.each([
  ['Birkental', 'BIRKEN-TAL VVaG', true],
  ['Seeadler Versicherungs-AG', 'Seeadler', true],
  ['Auto Müller', 'AUTO MUELLER', true],
  ['Auto Müller', 'Auto Mu\u0308ller GmbH', true],
  ['Hahn', 'Karosserie Hahn', true],
  ['R+V', 'Basler Versicherung', false],
  ['Ahn', 'Karosserie Hahn', false],
])('%s and %s are one company: %s', (one, other, expected) => {
  expect([isSameCompany(one, other), isSameCompany(other, one)]).toEqual([expected, expected])
})

test('a company goes by its own name before a longer one', () => {
  // The longer name stands first and would match too, so a single search in list order would
  // return the wrong one.
  const companies = [{ name: 'Seeadler Leben' }, { name: 'SEEADLER' }]
  expect(companyNamed('Seeadler', companies)).toBe(companies[1])
})
