/*
 * Checks the flat list and the rounded savings that normalizeSPOParts makes.
 */
import { expect, test } from 'vitest'
import { normalizeSPOParts } from './rows.ts'

// Halves round upwards: 237.5 cents become 238, but -237.5 become -237, hence 2.38 against -2.37.
test.each([
  [12.5, 10.125, 1, 2.38],
  [10.125, 12.5, 1, -2.37],
  [19.99, 15.49, 3, 13.5],
])('%d against %d, %d times, saves %d', (price, unitPrice, amount, savings) => {
  const { parts } = normalizeSPOParts({
    parts: [{ oePart: 'A' }, { oePart: 'B', price, amount, amParts: [{ partID: 1, unitPrice }] }],
  })
  expect(parts).toEqual([
    { oePart: 'A', oe: 1, rid: 0 },
    { oePart: 'B', oe: 1, rid: 1, price, amount },
    { oePart: 'B', rid: 1, partID: 1, unitPrice, amount, savings },
  ])
})
