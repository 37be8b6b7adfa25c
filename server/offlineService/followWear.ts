/** What was typed of the wear of parts after the vehicle's own age or mileage, when these are corrected. */
import { ageAtLoss } from '../calculation/age.ts'
import { kilometresOf } from '../calculation/mileage.ts'
import { valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'

function ageOf({ vehicleDetails: { firstRegistration }, insurance, created }: Contract): number | undefined {
  if (!firstRegistration) return undefined
  return Math.floor(ageAtLoss(firstRegistration, insurance.dateOfLoss, 'year', created))
}

/** Whoever enters another figure speaks of a part that was replaced before. */
export function followWear(before: Contract, contract: Contract): void {
  const factor = contract.costRateFactors.WearoutCalculationFactor
  const factorBefore = before.costRateFactors.WearoutCalculationFactor
  const figures = [
    [ageOf(before), ageOf(contract), 'componentsAge', 'wearAge'],
    [kilometresOf(before.vehicleDetails), kilometresOf(contract.vehicleDetails), 'componentsMilage', 'wearMileage'],
  ] as const
  for (const [then, now, rate, member] of figures) {
    if (then === now || !then || typeof now !== 'number') continue
    if (factor && [factor, factorBefore].every((own) => valueOf(own?.[rate]) === then)) factor[rate] = now
    for (const position of contract.positions) {
      const stored = before.positions.find(({ lnr }) => lnr === position.lnr)
      if (stored?.[member] === then && position[member] === then) position[member] = now
    }
  }
}
