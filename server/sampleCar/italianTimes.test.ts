/*
 * Checks that work entered under its German name keeps that name in an English list, while the
 * next item is translated.
 */
import { expect, test } from 'vitest'
import { italiaAddWork } from './italianTimes.ts'

test('additional work that a colleague entered in German is found in English, so that it is not paid twice', () => {
  const items = italiaAddWork('en', [{ type: 3, repairCode: 'A', processName: 'Rad ab- und anbauen', amount: 2 }])
  expect(items.slice(0, 2).map(({ desc }) => desc)).toEqual(['Rad ab- und anbauen', 'Aim a headlamp'])
})
