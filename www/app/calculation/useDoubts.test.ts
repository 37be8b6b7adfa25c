/*
 * Checks with two made-up doubts that `useDoubts` drops the one of kind `workBeside` and hands on
 * the other.
 */
import { expect, test } from 'vitest'
import type { Calculation } from '../case/calculationsService.ts'
import type { Services } from '../services.ts'
import type { Doubt } from './doubts.ts'
import { useDoubts } from './useDoubts.ts'

test('pages around a calculation leave it to that to remind of work that a new windscreen may need', () => {
  const found: Doubt[] = [
    { kind: 'unpainted', parts: ['Bonnet'] },
    { kind: 'workBeside', parts: ['Calibrate camera'] },
  ]
  const doubtsAbout = useDoubts({
    outdatedAmounts: { doubtsAbout: () => found },
    storage: { getStorage: () => ({}) },
  } as unknown as Services)
  // `toEqual` compares the whole list, so a doubt added for kept damage would fail here too.
  expect(doubtsAbout({} as Calculation)).toEqual([found[0]])
})
