/*
 * Checks that paidWithin picks the additions whose total lies nearest the agreed amount: 950 is
 * 3.54 from 946.46 but 17.54 from 932.46.
 */
import { expect, test } from 'vitest'
import { paidWithin } from './paidWithin.ts'

const untaxed = (amount: number) => ({ net: amount, gross: amount })

test.each([
  [950, 'diminution'],
  [930, 'lossOfUse'],
  [1030, 'diminution lossOfUse'],
  [850, ''],
])('of the amounts that %d can have been rounded from, the nearest says what is in it', (agreed, within) => {
  const beside = { diminution: untaxed(100), lossOfUse: untaxed(86) }
  expect(paidWithin(agreed, { taxed: [846.46], untaxed: [711.31] }, beside).join(' ')).toBe(within)
})
