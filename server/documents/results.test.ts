/*
 * Guards the list of figures: a member whose flag is missing from printFlags could never be
 * switched on.
 */
import { expect, test } from 'vitest'
import { flagOf, printFlags } from '../../www/app/results/resultsFormula.ts'
import { figures } from './results.ts'

test('each figure of a report has a flag, without which it would never be printed', () => {
  const members = Object.values(figures).flatMap((own) => own.map(([, member]) => member))
  // Comparing with an empty list makes a failure name the members concerned.
  expect(members.filter((member) => !printFlags.includes(flagOf(member)))).toEqual([])
})
