import { expect, test } from 'vitest'
import { cents } from './money.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { previewOf } from './preview.ts'
import { contractWith, door } from './testing/testContract.ts'

const chosen = { chosenAlternatives: ['RK-50510100'] }

test('a chosen alternative makes a result of its own, and leaves the total alone', () => {
  const { spo, stickyParts } = previewOf(contractWith([door('E')], {}, chosen))
  expect(spo).toMatchObject({ Parts: { Common: { listData: [{ partNo: 'RK-50510100', total: '336,60' }] } } })
  expect(stickyParts).toBe(612)
})

test('nobody pays new for old for a used part', () => {
  const deductedWith = (partNumber: string): number => {
    const contract = contractWith([door('E', { nfaPercentage: 20 })], {}, { chosenAlternatives: [partNumber] })
    const { net, claim } = optimisedCostsOf(contract)!
    return cents(net - claim.net)
  }
  expect([deductedWith('TW-50510100'), deductedWith('RK-50510100')]).toEqual([95.47, 0])
})

test.each([
  ['nothing is chosen', door('E'), {}],
  ['the part is no longer replaced', door('I'), chosen],
  ['the user has set its price', door('E', { price: 500 }), chosen],
  ['the contract is Italian, where the total has it already', door('E'), { ...chosen, profile: 'italy' as const }],
])('there is no such result when %s', (_name, position, known) => {
  expect(optimisedCostsOf(contractWith([position], {}, known))).toBeNull()
})
