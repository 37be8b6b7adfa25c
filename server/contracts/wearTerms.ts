import type { Contract, OrderDetails } from './contract.ts'

/** Whether the insurer deducts wear, and the region that goes with it. It is said of the claim, which all calculations of a case share. */
export const wearTermsOf = ({
  order,
}: Pick<Contract, 'order'>): Pick<OrderDetails, 'hasWearCalculation' | 'economicRegion'> => ({
  hasWearCalculation: order?.hasWearCalculation,
  economicRegion: order?.economicRegion,
})
