/** A maker who counts in other units than hours knows no time between two of them. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { exact, valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { inputTypes } from '../inputTypes.ts'

type OfProfile = Pick<Contract, 'profile'>

/** How many of the smallest times that the maker counts make an hour. */
function stepsPerHour(contract: OfProfile): number {
  const { timeUnitsPerHour, timeUnitsDecimals } = profileOf(contract)
  return timeUnitsPerHour * 10 ** timeUnitsDecimals
}

const countsHours = (contract: OfProfile): boolean => profileOf(contract).timeUnitsPerHour === 1

/** The sample car's times are in hours. These are in the units that the user reads. */
export function listedUnits(hours: number, contract: OfProfile): number {
  if (countsHours(contract) || !hours) return hours
  const steps = Math.round(exact(hours * stepsPerHour(contract)))
  // No work is listed without a time for being short.
  return (hours > 0 ? Math.max(1, steps) : steps) / 10 ** profileOf(contract).timeUnitsDecimals
}

export const listedHours = (hours: number | undefined, contract: OfProfile): number | undefined =>
  hours === undefined ? undefined : exact(listedUnits(hours, contract) / profileOf(contract).timeUnitsPerHour)

/** A time typed in hours counts as the units that the field beside it says. */
export function nearestUnit(hours: number, contract: OfProfile): number {
  const steps = stepsPerHour(contract)
  return countsHours(contract) ? hours : exact(Math.round(exact(hours * steps)) / steps)
}

/** These have their times from tables, or for one of several pieces. */
const withOtherTimes: readonly number[] = [inputTypes.HAIL_DAMAGE, inputTypes.IFL, inputTypes.TREATMENT]

export function withTypedUnits(position: RepairPosition, contract: OfProfile): RepairPosition {
  if (countsHours(contract) || withOtherTimes.includes(position.type)) return position
  const typed = (['time', 'supplementDifficulty'] as const).flatMap((name) => {
    const hours = valueOf(position[name])
    return hours === undefined ? [] : [[name, nearestUnit(hours, contract)]]
  })
  return { ...position, ...Object.fromEntries(typed) }
}
