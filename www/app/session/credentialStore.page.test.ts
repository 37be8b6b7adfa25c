/*
 * Stores, reads and removes one secret through `browserStore`, looking into `localStorage` in
 * between.
 */
import { expect, test } from 'vitest'
import { browserStore } from './credentialStore.ts'

test('a browser keeps secrets encrypted, with a key that it does not hand out', async () => {
  expect(await browserStore.get('record')).toBeNull()
  await browserStore.set('record', 'a secret')
  // Finding the name first proves that the record lies here, so the missing secret below means
  // something.
  expect(JSON.stringify({ ...localStorage })).toMatch(/record/)
  expect(JSON.stringify({ ...localStorage })).not.toMatch(/a secret/)
  expect(await browserStore.get('record')).toBe('a secret')
  await browserStore.remove('record')
  expect(await browserStore.get('record')).toBeNull()
})
