/** Flat amounts are mostly rounded from the calculation that stands beside them, and stay when that changes. */
import type { Contract } from '../contracts/contract.ts'
import type { BlanketAmounts } from './blanket.ts'
import { calculate } from './calculate.ts'

export function enterBlanket(contract: Contract, blanket: BlanketAmounts): void {
  Object.assign(contract, { blanket, netAtBlanket: calculate(contract).net })
}

export const isBlanketOlder = (contract: Contract): boolean =>
  contract.netAtBlanket !== undefined && contract.netAtBlanket !== calculate(contract).net
