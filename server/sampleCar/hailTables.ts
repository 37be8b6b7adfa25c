/** What dents take, by the methods of each country. The figures are made up; they rise with the count and the size. */
import type { HailWorkTimes } from '../../www/zod/zaziduvarureriv/model/configurationData.ts'
import type { Lookup } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { round } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'

/** Members of the part selection's configuration. */
export interface HailTables {
  hailDamageWorkTimes: Lookup<HailWorkTimes>
}

/** Single dents at first, then ever wider steps. */
const counts = [1, 2, 3, 4, 5, 7, 10, 15, 20, 25, 30, 40, 50, 60, 80, 100, 125, 150, 200, 250, 300, 400, 500, 600]

const tableOf = <Value>(keys: readonly number[], valueOf: (key: number) => Value): Record<string, Value> =>
  Object.fromEntries(keys.map((key) => [key, valueOf(key)]))

/** Each further dent takes a little less. */
const hoursByCount = (perDent: number) => tableOf(counts, (count) => round(0.2 + perDent * count ** 0.8, 1))

const bvatSizes = [10, 20, 30, 40, 50, 60, 70, 80]

const german = {
  hailDamageWorkTimes: {
    W: tableOf(bvatSizes, (size) => hoursByCount(0.06 + size * 0.003)),
    S: tableOf(bvatSizes, (size) => hoursByCount(0.08 + size * 0.004)),
    A: { 0: hoursByCount(0.14) },
    V: { 999: hoursByCount(0.09) },
  },
  maxDentsBvatW: tableOf(bvatSizes, (size) => Math.min(600, round(8000 / size, -1))),
  maxDentsBvatS: tableOf(bvatSizes, (size) => Math.round(1100 / size)),
}

/** By the code of the country. All others have the German ones. */
const ownTables: Lookup<HailTables> = {
  A: { hailDamageWorkTimes: {} },
  CH: { hailDamageWorkTimes: {} },
}

export const hailTablesOf = (countryCode: string): HailTables => ownTables[countryCode] ?? german

/** Of the vehicle: shares of a time or a wage, hours, and an amount. */
export const xlkoConstants = {
  hailSupplementLA: '0.25',
  hailAdhesive: '0.3',
  hailFinishing: '0.5',
  hailSetupTime: '0.8',
  setupTime: '0.3',
  smallParts: '0.02',
  costsFlatAmount: '25',
}
