/*
 * Checks that typed result values survive a reload per contract, with a fresh in-memory map as the
 * device's files for each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { controller } from './controller.ts'
import { findTypedResult, keepTyped, leaveTypedResult, takeTyped } from './typedResult.ts'

const wage = { identifier: 'wage', value: 50 }

beforeEach(async () => {
  const stored = new Map<string, string>()
  const files = {
    read: async (folder: string, name: string) => stored.get(`${folder}/${name}`) ?? null,
    write: async (folder: string, name: string, text: string) => void stored.set(`${folder}/${name}`, text),
  }
  Object.assign(controller, { device: { files } })
  await findTypedResult('1')
  // Must precede keepTyped, which ignores a panel that has not been taken.
  takeTyped('rates')
  await keepTyped('rates', [wage])
})

test('what was typed comes back once, and only in its own contract', async () => {
  // Contract 1 is looked up last, so takeTyped below reads its values.
  expect([await findTypedResult('2'), await findTypedResult('1')]).toEqual([false, true])
  expect([takeTyped('rates'), takeTyped('rates')]).toEqual([[wage], []])
})

test.each([
  ['goes when the user has seen it', true],
  ['stays when no panel has shown it', false],
])('on leaving without saving it %s', async (_, isSeen) => {
  await findTypedResult('1')
  // Leaving empties only panels that were taken, so an untaken wage stays stored.
  if (isSeen) takeTyped('rates')
  await leaveTypedResult(true)
  expect(await findTypedResult('1')).toBe(!isSeen)
})
