/*
 * Builds the sample rate sets, a small hierarchy for each client. The client's profile supplies
 * the country, its own rates and the time unit. Rates are layered in a fixed order, standard
 * first, then the profile's, then the dearer ones, and are converted to the profile's unit only at
 * the end. The branch set holds just its few deviations and points to the dearer set by id.
 */
import { profileFor, profiles, type Profile } from '../samples/profiles.ts'
import { clients } from '../samples/users.ts'
import { blockTypes } from './inheritance.ts'
import { withRates, type CostRates } from './rates.ts'
import type { RateSet } from './rateSets.ts'
import { hourly, percent, standardRates } from './standardRates.ts'
import { inTimeSystem, wageIn } from './timeUnits.ts'

/**
 * Must run after the merging: the wages laid over each other are per hour, and converting earlier
 * would mix two units in one set. With one unit per hour the rates come back as the same object.
 */
const inUnitsOf = ({ timeUnitsPerHour }: Profile, rates: CostRates): CostRates =>
  timeUnitsPerHour === 1 ? rates : inTimeSystem(rates, 'M', timeUnitsPerHour)

/** The standard rates as a contract of this profile has them. */
export const ratesFor = (profile: Profile): CostRates =>
  inUnitsOf(profile, withRates(standardRates(), profile.rates ?? {}))

/**
 * Holds only what differs from the standard, such as 149 instead of 118 for mechanicWage1. The
 * blocked bodyWage1 of 156 is the one the branch exceeds with 162, while electricWage1 has no
 * block and may drop from 161 to 155.
 */
const dearer: CostRates = {
  MetadataFactor: { name: 'Markenwerkstatt' },
  LabourCostFactor: {
    mechanicWage1: hourly(149),
    mechanicWage2: hourly(158),
    bodyWage1: hourly(156),
    bodyWage2: hourly(165),
    electricWage1: hourly(161),
    dentWage: hourly(170),
    blockedPositions: { mechanicWage1: blockTypes.ALWAYS, bodyWage1: blockTypes.MIN },
  },
  SparePartFactor: { increaseDecrease: 10 },
  EuroLacquerFactor: { wage: hourly(172), materialIndex: 115 },
  ManufacturerLacquerFactor: { wage: hourly(178) },
  AztLacquerFactor: { wage: hourly(175), materialIndex: 115 },
}

/** Stays above the body wage of its parent, and goes below the electrician's, which is free. */
const branchOf = ({ LabourCostFactor: labour }: CostRates): CostRates => ({
  MetadataFactor: { name: 'Markenwerkstatt, Filiale Innenstadt' },
  LabourCostFactor: { bodyWage1: wageIn(labour, 162), electricWage1: wageIn(labour, 155) },
  SparePartFactor: { discount: percent(5) },
})

/** Each company has the standard set, a dearer one, and one below that. */
export const createRateSets = (): RateSet[] =>
  clients.flatMap((client, index) => {
    const profile = profiles[profileFor(client)]
    // The first client gets 11, 12 and 13, the second 21, 22 and 23. The ids depend on the order
    // of the clients and must stay numeric, since the administration turns them into numbers.
    const id = (number: number): string => String((index + 1) * 10 + number)
    const set = (number: number, factors: CostRates, parentId: string | null = null): RateSet => ({
      id: id(number),
      clientId: client.id,
      country: profile.country.iso,
      name: String(factors.MetadataFactor?.name),
      isDefault: number === 1,
      parentId,
      factors,
    })
    // Kept in a variable because the branch needs it too: its wages are expressed in the unit of
    // these labour rates.
    const brand = inUnitsOf(profile, withRates(withRates(standardRates(), profile.rates ?? {}), dearer))
    return [set(1, ratesFor(profile)), set(2, brand), set(3, branchOf(brand), id(2))]
  })
