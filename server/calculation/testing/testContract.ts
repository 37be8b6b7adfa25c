import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { withRates, type CostRates } from '../../costRates/rates.ts'
import { newContract, type Contract } from '../../offlineService/contracts.ts'

/** The front door costs 612 and takes 2.6 hours; painting it new takes 1.7 hours and 85.16 of paint. */
export const door = (repairCode: string, more: Partial<RepairPosition> = {}): RepairPosition => ({
  type: 1,
  processNumber: 5010,
  repairCode,
  ...more,
})

/** At the standard rates: 612 for parts, 12.24 for small parts, 322.40 for labour, 234.60 for painting and 85.16 for paint. */
export const newDoor = [door('E'), door('L')]

export function contractWith(
  positions: RepairPosition[],
  rates: CostRates = {},
  known: Partial<Contract> = {},
): Contract {
  const contract = newContract('1', { positions, ...known })
  return { ...contract, costRateFactors: withRates(contract.costRateFactors, rates) }
}
