import { expect, test } from 'vitest'
import { adviceOn, isOutdated, type Standing } from './standing.ts'

const current: Standing = {
  hasResult: true,
  identificationRequired: false,
  isResultOutdated: false,
  isUnsent: false,
  haveRatesChanged: false,
  unsavedParts: 0,
}

test.each<[Partial<Standing>, string | undefined, boolean]>([
  [{}, undefined, false],
  [{ isResultOutdated: true }, 'outdated', true],
  [{ haveRatesChanged: true, isResultOutdated: true }, 'ratesChanged', true],
  [{ isUnsent: true, haveRatesChanged: true }, undefined, true],
  [{ hasResult: false }, 'notCalculated.Text', false],
  [{ hasResult: false, isResultOutdated: true }, 'notCalculated.Marked', true],
  [{ hasResult: false, isResultOutdated: true, unsavedParts: 1 }, 'notCalculated.Text', true],
  [{ hasResult: false, identificationRequired: true }, 'notIdentified', false],
])('amounts of which is known %o: the advice is %s, and they count as outdated: %s', (known, advice, isOld) => {
  const standing = { ...current, ...known }
  expect([adviceOn(standing), isOutdated(standing)]).toEqual([advice && `calculation.${advice}`, isOld])
})
