/** Switzerland: VFFS counts smaller and larger dents apart, the other methods take one count and one size. */
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import {
  afterLabourDiscount,
  findWorkTime,
  numberOf,
  round,
  wageOfTime,
  type HailRates,
  type PressWork,
} from '../hailPosDetails/wageFormula.ts'

/** Positions, the user's default and the server's tables use these numbers. */
export const swissMethods = { VFFS_ASEAI: 11, OWN: 12, FCR: 13 } as const
export type SwissMethod = (typeof swissMethods)[keyof typeof swissMethods]

export const checkHailMethodCountry = (method: unknown): method is SwissMethod =>
  Object.values(swissMethods).some((key) => key === method)

/** What the supplements of a method are worth. */
interface MethodData {
  /** By the set-up class, from 1 on. */
  setupHours: number[]
  lightMetalPercent: number
  finishingHours: number
  adhesivePercent: number
}

/** From the server's record of numbers between semicolons. What it lacks counts as 0. */
export function methodDataOf(record: Maybe<string>): MethodData {
  const fields = record?.split(';') ?? []
  const field = (index: number): number => numberOf(fields[index]) ?? 0
  return {
    setupHours: [0, 1, 2, 3].map(field),
    lightMetalPercent: field(4),
    finishingHours: field(5),
    adhesivePercent: field(7),
  }
}

export const supplementHours = (worktime: number, percent: number): number => round((worktime * percent) / 100, 2)

const microDentsRebate = 0.2
/** Of the time for the size that has fewer dents. */
const minorShare = 0.7

type Entries = Partial<RepairPosition>

/** Null where the table lacks a size that has dents. */
export function vffsTime(
  { dentNumberLess, dentNumberMore, containMicroDents }: Entries,
  tables: Lookup<HailWorkTimes>,
): number | null {
  const smaller = round((dentNumberLess ?? 0) * (containMicroDents ? 1 - microDentsRebate : 1), 1)
  const larger = dentNumberMore ?? 0
  const [ofSmaller, ofLarger] = [findWorkTime(tables, 'B', 25, smaller), findWorkTime(tables, 'B', 50, larger)]
  if (ofSmaller === null || ofLarger === null) return null
  return round(smaller > larger ? ofSmaller + minorShare * ofLarger : ofLarger + minorShare * ofSmaller, 2)
}

/** Each of the other methods has a table under its own key. */
export const tableTimeOf = (entries: Entries, tables: Lookup<HailWorkTimes>): number | null =>
  entries.method === swissMethods.VFFS_ASEAI
    ? vffsTime(entries, tables)
    : findWorkTime(tables, entries.method, entries.dentsSize, entries.dentsCount)

function totalTimeOf(worktime: number, entries: Entries, data: MethodData): number {
  const withSetup = worktime + (data.setupHours[Number(entries.setupTime) - 1] ?? 0)
  if (entries.method === swissMethods.VFFS_ASEAI) {
    const lightMetal = entries.alloyLM ? supplementHours(worktime, data.lightMetalPercent) : 0
    const adhesive = entries.adhesiveTechnologyScale ? supplementHours(worktime, data.adhesivePercent) : 0
    return round(withSetup + lightMetal + adhesive, 6)
  }
  const lightMetal = entries.additionLM ? (worktime * data.lightMetalPercent) / 100 : 0
  const finishing = entries.finishing && entries.method === swissMethods.OWN ? data.finishingHours : 0
  return round(withSetup + lightMetal + finishing, 2)
}

interface SwissData {
  dentDataSwitzerland: Lookup<string>
  /** A cost rate. */
  smallSparePartPercentOfWage?: unknown
}

const usualSmallPartsPercent = 5

export const calculateSwitzerlandPresswage = (wage: number, { smallSparePartPercentOfWage }: SwissData): number =>
  wage + (wage * (numberOf(smallSparePartPercentOfWage) ?? usualSmallPartsPercent)) / 100

/** A flat price, also one of 0, stands in place of the time and its supplements. Null where neither gives an amount. */
export function swissWork(entries: Entries, data: SwissData, rates: HailRates): PressWork | null {
  const work = (hours: number, wage: number | null): PressWork | null =>
    wage === null || !(wage >= 0)
      ? null
      : {
          hours,
          wage: round(wage, rates.currencyDecimals),
          amount: afterLabourDiscount(calculateSwitzerlandPresswage(wage, data), rates),
        }
  const { blockWageFlatPrice = null, worktime, method } = entries
  if (blockWageFlatPrice !== null) return work(0, blockWageFlatPrice)
  if (!worktime || !(worktime > 0)) return null
  const hours = totalTimeOf(worktime, entries, methodDataOf(data.dentDataSwitzerland[method ?? '']))
  return work(hours, wageOfTime(hours, rates))
}
