import { expect, test } from 'vitest'
import { calculate } from '../../calculation/calculate.ts'
import { contractWith } from '../../calculation/testing/testContract.ts'
import { removeDamage, storeDamage } from './damages.ts'

const door = 5011

test('what was typed over the work of a damage in the Italian result does not count for the next damage of the part', () => {
  const contract = contractWith([], {}, { profile: 'italy' })
  const labourAfter = (change: () => void): number => {
    change()
    return calculate(contract).labor
  }
  const typeTime = () => void contract.italiaOverwrites.push({ lnr: 99, processNumber: door, timeLA: 3 })
  const dent = () => storeDamage(contract, door, 'LARGE_DENT', '')
  expect([labourAfter(dent), labourAfter(typeTime), labourAfter(dent)]).toEqual([496, 372, 372])
  expect(labourAfter(() => storeDamage(contract, door, 'DESTROYED', ''))).toBe(322.4)
  typeTime()
  removeDamage(contract, door)
  expect(labourAfter(dent)).toBe(496)
})
