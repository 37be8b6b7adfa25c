/*
 * Holds the layout against the English translation and the list of print flags, and compares names
 * instead of counts, so that a failure tells which field has no label or no toggle.
 */
import { expect, test } from 'vitest'
import { loadTranslation } from '../../shell/translation.ts'
import { flagOf, printFlags } from '../resultsFormula.ts'
import { allGroups } from './layout.ts'

test('each result has its label, and all but the tax rate a toggle that prints it', async () => {
  const { te } = (await loadTranslation('en')).global
  const fields = allGroups.flatMap((group) => group.fields)
  expect(fields.filter(({ label }) => !te(label)).map(({ name }) => name)).toEqual([])
  expect(fields.filter(({ name }) => !printFlags.includes(flagOf(name))).map(({ name }) => name)).toEqual([
    'tax_percentage',
  ])
})
