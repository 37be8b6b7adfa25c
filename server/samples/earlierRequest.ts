import dayjs from 'dayjs'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from './profiles.ts'
import { drawn, positionsFor } from './repairs.ts'

/** The same car as it was asked for twelve days before: with the wing repaired instead of replaced, and its arch liner sound. */
export function earlierRequestOf(contract: Contract): Contract | undefined {
  if (!profileOf(contract).isDoubleRequest) return undefined
  const positions = positionsFor('frontLeft', true).filter(
    ({ processNumber, repairCode }) => !(repairCode === 'E' && [4010, 4020].includes(Number(processNumber))),
  )
  return {
    ...contract,
    created: dayjs(contract.created).subtract(12, 'day').toISOString(),
    positions: [...positions, drawn([4010, 'I', 2])],
    equipment: [101, 205],
  }
}
