/*
 * Checks which advice `adviceOn` gives for a calculation, and which fact wins when several hold.
 * Each row names only what differs from `current`, a calculated one that needs no advice.
 */
import { expect, test } from 'vitest'
import { adviceOn, type Standing } from './standing.ts'

const current: Standing = {
  hasResult: true,
  identificationRequired: false,
  isMarked: false,
  isUnsent: false,
  unsavedParts: 0,
}

// A result silences the mark, and an unsent calculation gets no advice even without a result. One
// unsaved part turns "Marked" back into "Text", since that message would say that the damage is
// saved.
test.each<[Partial<Standing>, string | undefined]>([
  [{}, undefined],
  [{ isMarked: true }, undefined],
  [{ hasResult: false, isMarked: true, isUnsent: true }, undefined],
  [{ hasResult: false }, 'notCalculated.Text'],
  [{ hasResult: false, isMarked: true }, 'notCalculated.Marked'],
  [{ hasResult: false, isMarked: true, unsavedParts: 1 }, 'notCalculated.Text'],
  [{ hasResult: false, identificationRequired: true }, 'notIdentified'],
])('for a calculation of which is known %o the advice is %s', (known, advice) => {
  // The `&&` keeps undefined as it is; without it the rows that expect no advice would ask for
  // "calculation.undefined".
  expect(adviceOn({ ...current, ...known })).toBe(advice && `calculation.${advice}`)
})
