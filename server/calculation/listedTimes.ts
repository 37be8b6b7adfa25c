/** The sample car's times are in hours. A maker who counts in other units lists none between them. */
import { exact } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { profileOf } from '../samples/profiles.ts'

type OfProfile = Pick<Contract, 'profile'>

/** In the units that the user reads. */
export function listedUnits(hours: number, contract: OfProfile): number {
  const { timeUnitsPerHour, timeUnitsDecimals = 1 } = profileOf(contract)
  if (timeUnitsPerHour === 1 || !hours) return hours
  const steps = 10 ** timeUnitsDecimals
  const rounded = Math.round(exact(hours * timeUnitsPerHour * steps))
  // No work is listed without a time for being short.
  return (hours > 0 ? Math.max(1, rounded) : rounded) / steps
}

export const listedHours = (hours: number | undefined, contract: OfProfile): number | undefined =>
  hours === undefined ? undefined : exact(listedUnits(hours, contract) / profileOf(contract).timeUnitsPerHour)
