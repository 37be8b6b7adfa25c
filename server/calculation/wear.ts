/** What a new part is worth more than the worn one that it replaces. Only contracts with a wear calculation have it. */
import { valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { ageAtLoss } from './age.ts'
import { carPartOf, listedWorkOf } from './catalogue.ts'
import type { CostLine } from './costs.ts'
import { kilometresOf } from './mileage.ts'
import { isTyre } from './tyres.ts'

/** By the group of a position: percent for each year and for each 10,000 km. Group 1 does not wear. */
const wearOfGroups: Record<string, [perYear: number, perDistance: number]> = { 1: [0, 0], 3: [2, 1], 6: [4, 2] }
const mostByUse = 50

/** In percent, by the key of the tyres' age in the rates. */
const wearOfAge: Record<number, number> = { 1: 0, 2: 5, 3: 15, 4: 25 }

/**
 * By the tread that is left above the legal depth: the one that was entered for the calculation, or else measured at this wheel. Undefined while
 * nobody has said anything about the tyres.
 */
function tyreWear({ position }: CostLine, { costRateFactors, treads }: Contract): number | undefined {
  const factor = costRateFactors.WearoutCalculationFactor ?? {}
  const depth = (name: string): number | undefined => valueOf(factor[`tyresTreadDepth${name}`])
  const [fresh = 8, legal = 1.6, entered] = [depth('New'), depth('Legislation'), depth('Current')]
  const measured = treads?.[Number(position.processNumber)]
  // A share that was typed for this tyre has taken that off already.
  const current = entered ?? (measured !== undefined && position.nfaPercentage ? fresh : measured)
  if (current === undefined && !Number(factor.tyresAge)) return undefined
  const used = fresh - (current ?? fresh)
  return (fresh > legal ? (100 * used) / (fresh - legal) : 0) + (wearOfAge[Number(factor.tyresAge)] ?? 0)
}

/** A position's own age and mileage hold over those of the rates, and these over the vehicle's. */
function partWear({ position }: CostLine, contract: Contract): number {
  const { costRateFactors, created, insurance, vehicleDetails } = contract
  const { componentsAge, componentsMilage } = costRateFactors.WearoutCalculationFactor ?? {}
  const { firstRegistration } = vehicleDetails
  const years =
    valueOf(position.wearAge) ??
    valueOf(componentsAge) ??
    (firstRegistration ? Math.floor(ageAtLoss(firstRegistration, insurance.dateOfLoss, 'year', created)) : 0)
  const distance = valueOf(position.wearMileage) ?? valueOf(componentsMilage) ?? kilometresOf(vehicleDetails) ?? 0
  const [perYear, perDistance] = wearOfGroups[position.wearGroup ?? 6] ?? wearOfGroups[6]!
  return Math.min(mostByUse, years * perYear + (distance / 10_000) * perDistance)
}

/** Adhesive, refrigerant and the like: the old ones can't be used again, however new they are. */
function isUsedUp({ position }: CostLine): boolean {
  const part = carPartOf(position)
  return part ? part.set && part.hours === 0 : listedWorkOf(position) !== undefined
}

/** What the user has typed for a position holds for any part. */
function wearByUse(line: CostLine, contract: Contract): number {
  const { signUsedPart, wearAge, wearMileage } = line.position
  if ((valueOf(wearAge) ?? valueOf(wearMileage)) !== undefined) return partWear(line, contract)
  // It is worth no more than the one that it replaces.
  if (signUsedPart || isUsedUp(line)) return 0
  return (isTyre(line.position) ? tyreWear(line, contract) : undefined) ?? partWear(line, contract)
}

/** By which a new part takes the place of a worn one. All other work only needs supplies, such as filler, wax, oil or refrigerant. */
const replacing = new Set(['E', 'K'])

/** In percent. */
export function wearOf(line: CostLine, contract: Contract): number {
  const { repairCode, wearAdditional, wearGroup } = line.position
  if (!contract.order?.hasWearCalculation || wearGroup === '1' || !replacing.has(repairCode!)) return 0
  return Math.round(Math.min(100, Math.max(0, wearByUse(line, contract)) + (valueOf(wearAdditional) ?? 0)))
}
