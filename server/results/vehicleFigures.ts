/** What follows from the vehicle of a case. The tables and rates are made up. */
import dayjs from 'dayjs'
import { isBesideRepair } from '../calculation/accidentCosts.ts'
import { ageAtLoss } from '../calculation/age.ts'
import type { CostLine, Costs } from '../calculation/costs.ts'
import { damagedPartIn } from '../calculation/lineDeductions.ts'
import { cents, sum, sumOfHours } from '../calculation/money.ts'
import { repairWages } from '../costRates/caseWages.ts'
import type { CostRates } from '../costRates/rates.ts'
import { dayOf } from '../contracts/fromCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { vehicleIn } from '../vehicleCatalogue/searchTree.ts'
import { selectedContract } from './amounts.ts'
import { isEntered } from './entries.ts'

/** By rental class, from 1: what a day without the car is worth, and a day with a rented one costs. */
const classes = [
  { group: 'A', downtime: 23, rent: 39 },
  { group: 'B', downtime: 29, rent: 46 },
  { group: 'C', downtime: 35, rent: 53 },
  { group: 'D', downtime: 38, rent: 61 },
  { group: 'E', downtime: 43, rent: 69 },
  { group: 'F', downtime: 50, rent: 79 },
  { group: 'G', downtime: 59, rent: 92 },
  { group: 'H', downtime: 65, rent: 108 },
  { group: 'J', downtime: 79, rent: 129 },
  { group: 'K', downtime: 119, rent: 164 },
  { group: 'L', downtime: 175, rent: 219 },
]

const catalogued = ({ vehicle_data }: CaseRecord) => (vehicle_data.vehicle_locked ? vehicleIn(vehicle_data) : undefined)

/** In years. Without a day of the loss that of the case counts, so that its loss of use does not change by waiting. */
function ageOf({ admin_data, vehicle_data }: CaseRecord): number | undefined {
  const registered = dayjs(dayOf(vehicle_data.vehicle_first_registration) ?? null)
  const [loss, opened] = [admin_data.claim_date, admin_data.creation_date].map(dayOf)
  return registered.isValid() ? ageAtLoss(registered, loss, 'year', opened) : undefined
}

const known = (rentalClass: number | undefined): number | undefined =>
  rentalClass && classes[rentalClass - 1] ? rentalClass : undefined

const enteredClassOf = (record: CaseRecord): number | undefined =>
  isEntered(record, 'rental_car_group') ? known(Number(record.result.vehicle.rental_car_group)) : undefined

/** That of the vehicle itself: the catalogue's, or the one that the user has entered for a vehicle that has none there. */
export const rentalClassOf = (record: CaseRecord): number | undefined =>
  known(catalogued(record)?.rentalClass) ?? enteredClassOf(record)

/** That of the car to rent. Many take a smaller one than their own. */
export const wantedClassOf = (record: CaseRecord): number | undefined => enteredClassOf(record) ?? rentalClassOf(record)

/** For one day. A vehicle goes down a group after five years, and another after ten. */
export function downtimeOf(record: CaseRecord) {
  const [rentalClass, age] = [rentalClassOf(record), ageOf(record)]
  if (!rentalClass || age === undefined) return undefined
  const asNew = classes[rentalClass - 1]!
  const today = classes[Math.max(0, rentalClass - 1 - Math.min(2, Math.floor(age / 5)))]!
  return {
    costs_contingency: standbyIn(asNew.group)!,
    downtime_group: today.group,
    downtime_group_excluding_age: asNew.group,
    costs_downtime: today.downtime,
  }
}

/** Per day, by a loss-of-use class. */
export const lossOfUseIn = (wanted: unknown): number | undefined =>
  classes.find(({ group }) => group === String(wanted).trim().toUpperCase())?.downtime

/** Per day, by the class regardless of age: what it costs to keep another vehicle ready. */
export function standbyIn(wanted: unknown): number | undefined {
  const loss = lossOfUseIn(wanted)
  return loss && cents(loss * 0.38)
}

const rentalFirms = [
  { name: 'Stadtmobil Mietwagen', distance: 2, level: 1.08 },
  { name: 'Autovermietung Petersen', distance: 4, level: 0.94 },
  { name: 'Rent & Roll', distance: 8, level: 1.21 },
  { name: 'Mietpark am Ring', distance: 17, level: 0.87 },
  { name: 'Flughafen-Mietwagen', distance: 24, level: 1.38 },
  { name: 'Landauto Verleih', distance: 43, level: 0.79 },
]

export interface RentalOffer {
  name: string
  distance: number
  /** For one day. */
  price: number
}

/** The cheapest first. */
export function rentalOffersFor(rentalClass: number, zip: string, radius: number): RentalOffer[] {
  const rent = classes[rentalClass - 1]!.rent * (0.96 + Number(zip[0]) / 100)
  return rentalFirms
    .filter(({ distance }) => distance <= radius)
    .map(({ name, distance, level }) => ({ name, distance, price: cents(rent * level) }))
    .toSorted((a, b) => a.price - b.price)
}

const minutesPerDay = 8 * 60

const isPainted = ({ paintHours, paintLabor, paintMaterial }: CostLine): boolean =>
  paintHours + paintLabor + paintMaterial > 0

/** What was typed belongs to no part that is known. */
const partOf = (line: CostLine): unknown => Number(line.position.processNumber) || line

/**
 * What is paid by an amount, such as dents at a price each, takes the hours that it would pay for. Paint takes a day to dry. By whole
 * minutes, since a sum of twelfths of an hour can be a trace more than full days. Rent and loss of use are owed for these days, and so none for
 * a part that was damaged wholly before, nor for towing.
 */
export function workingDaysOf(
  costs: Pick<Costs, 'hours' | 'paintHours' | 'paint' | 'lines'>,
  rates: CostRates,
): number {
  const { hours, paintHours, paint, lines } = costs
  const { carBody1, dents } = repairWages(rates)
  const wage = carBody1 || dents
  const ofAccident = new Set(lines.filter((line) => damagedPartIn(line) < 1 && !isBesideRepair(line)).map(partOf))
  const owed = lines.filter((line) => ofAccident.has(partOf(line)))
  const damaged = lines.filter((line) => !owed.includes(line))
  const amounts = owed.flatMap((line) => [line.hours ? 0 : line.labor, line.paintHours ? 0 : line.paintLabor])
  const hoursOfAmounts = wage ? sum(amounts) / wage : 0
  const hoursOfDamaged = sumOfHours(damaged.map((line) => line.hours + line.paintHours))
  const minutes = Math.round((hours + paintHours + hoursOfAmounts - hoursOfDamaged) * 60)
  const dries = damaged.some(isPainted) ? owed.some(isPainted) : paintHours > 0 || paint > 0
  return Math.max(1, Math.ceil(minutes / minutesPerDay)) + (dries ? 1 : 0)
}

/** By the calculation as it is now. */
export function workingDaysIn(store: Store, record: CaseRecord): number | undefined {
  const contract = selectedContract(store, record)
  return contract?.result?.lines.length ? workingDaysOf(contract.result, contract.costRateFactors) : undefined
}

/** Whether the days of the case were worked out, and the whole work takes more because of earlier damage. */
export function areDaysWithoutDamage(store: Store, record: CaseRecord): boolean {
  const contract = selectedContract(store, record)
  if (isEntered(record, 'duration_repair') || !record.result.vehicle.duration_repair || !contract?.result) return false
  const { result, costRateFactors: rates } = contract
  const lines = result.lines.map((line) => ({ ...line, deductions: undefined }))
  return workingDaysOf(result, rates) < workingDaysOf({ ...result, lines }, rates)
}
