/*
 * Runs storeSelectedRim against in-memory rims whose selection lives in one shared set that starts
 * with A. Each case switches a rim as a tap would, then compares the promise's outcome, the values
 * stored in order and the selection that is left.
 */
import { expect, test } from 'vitest'
import { storeSelectedRim, type Rim } from './rims.ts'

test.each([
  { name: 'another rim', tapped: 'B', stores: ['A false', 'B true'], selected: ['B'] },
  { name: 'the chosen rim', tapped: 'A', stores: ['A false'], selected: [] },
  { name: 'another rim, while the first cannot be stored', tapped: 'B', failing: 'A', stores: [], selected: ['A'] },
  { name: 'a rim that cannot be stored', tapped: 'B', failing: 'B', stores: ['A false'], selected: [] },
])('a tap on $name', async ({ tapped, failing, stores, selected }) => {
  const chosen = new Set(['A'])
  const sent: string[] = []
  const rims = ['A', 'B', 'C'].map((id): Rim => ({
    getId: () => id,
    getDescription: () => id,
    isSelected: () => chosen.has(id),
    setSelected: (isSelected) => (isSelected ? chosen.add(id) : chosen.delete(id)),
    async storeProperty(_path, value) {
      // A refusal arrives as a normal answer, not a rejection, so this covers the check of the
      // result code.
      if (id === failing) return { resultCode: 'Refused' }
      sent.push(`${id} ${String(value)}`)
      return { resultCode: 'OK' }
    },
  }))
  const rim = rims.find((entry) => entry.getId() === tapped)!
  rim.setSelected(!rim.isSelected())
  const [{ status }] = await Promise.allSettled([storeSelectedRim(rim, rims)])
  expect([status, sent, [...chosen]]).toEqual([failing ? 'rejected' : 'fulfilled', stores, selected])
})
