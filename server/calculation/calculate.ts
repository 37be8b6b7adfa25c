import { calculate as addUp, type Costs } from '../calculation.ts'
import type { Contract } from '../offlineService/contract.ts'

export const calculate = (contract: Contract): Costs => addUp(contract.positions, contract.costRateFactors)
