/** What dents take, by the methods of each country. The figures are made up; they rise with the count and the size. */
import type { HailWorkTimes } from '../../www/zod/zaziduvarureriv/model/configurationData.ts'
import type { Lookup } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { round } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import {
  CIVD_DENT_SIZES,
  CIVD_SURFACE_SIZES,
} from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/civdFormula.ts'
import { hukSizes } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/hukFormula.ts'

/** Members of the part selection's configuration. */
interface HailTables {
  hailDamageWorkTimes: Lookup<HailWorkTimes>
}

/** Single dents at first, then ever wider steps. */
const counts = [1, 2, 3, 4, 5, 7, 10, 15, 20, 25, 30, 40, 50, 60, 80, 100, 125, 150, 200, 250, 300, 400, 500, 600]

const tableOf = <Value>(keys: readonly number[], valueOf: (key: number) => Value): Record<string, Value> =>
  Object.fromEntries(keys.map((key) => [key, valueOf(key)]))

/** Each further dent takes a little less. */
const hoursByCount = (perDent: number) => tableOf(counts, (count) => round(0.2 + perDent * count ** 0.8, 1))

export const bvatSizes = [10, 20, 30, 40, 50, 60, 70, 80]

/** Dents on a square metre. Fewer are not worth painting. */
const civdDensities = [5, 10, 15, 20, 30, 40, 50, 60, 80, 100, 120]
const civdReferences = Array.from({ length: 20 }, (_, index) => index + 1)

/** Keyed by row "#" column. */
const gridOf = <Value>(rows: number[], columns: number[], valueOf: (row: number, column: number) => Value) =>
  Object.fromEntries(rows.flatMap((row) => columns.map((column) => [`${row}#${column}`, valueOf(row, column)])))

export const germanHailTables = {
  hailDamageWorkTimes: {
    W: tableOf(bvatSizes, (size) => hoursByCount(0.06 + size * 0.003)),
    S: tableOf(bvatSizes, (size) => hoursByCount(0.08 + size * 0.004)),
    A: { 0: hoursByCount(0.14) },
    V: { 999: hoursByCount(0.09) },
  },
  maxDentsBvatW: tableOf(bvatSizes, (size) => Math.min(600, round(8000 / size, -1))),
  maxDentsBvatS: tableOf(bvatSizes, (size) => Math.round(1100 / size)),
  maxDentsKommission: 300,

  isHailHUKAvailable: true,
  hailHUKWages: tableOf(hukSizes, (size) => tableOf(counts, (count) => round(25 + (8 + size * 0.4) * count ** 0.8, 0))),
  labelRustzeit: 1,
  labelFinish: 0.5,
  labelFehleruausles: 25,

  hailDamageCivdRefNumbers: gridOf(civdDensities, CIVD_DENT_SIZES, (dents, size) =>
    Math.round(Math.sqrt(dents * size) / 4),
  ),
  hailDamageCivdEffort: gridOf(civdReferences, CIVD_SURFACE_SIZES, (reference, surface) => ({
    time: round(0.8 + surface * (0.9 + reference * 0.25), 1),
    material: 20 + surface * (40 + reference * 2),
  })),
}

const austrian = {
  hailDamageWorkTimes: { W: tableOf([20, 30, 45], (size) => hoursByCount(0.05 + size * 0.004)) },
}

export const swissTables = {
  pressMethodsSwitzerland: { 11: 'VFFS / ASEAI', 12: 'OWN', 13: 'FCR' },
  /** Hours of the four set-up classes; light metal in percent; hours of finishing; unused; adhesive in percent. */
  dentDataSwitzerland: {
    11: '0.25;0.5;0.75;1;10;0;0;15',
    12: '0.3;0.6;0.9;1.2;20;0.3;0;0',
    13: '0.2;0.4;0.6;0.8;15;0;0;0',
  },
  hailDamageWorkTimes: {
    B: tableOf([25, 50], (size) => hoursByCount(0.06 + size * 0.003)),
    12: tableOf([10, 20, 30, 40, 50], (size) => hoursByCount(0.07 + size * 0.003)),
    13: tableOf([20, 40, 60], (size) => hoursByCount(0.05 + size * 0.004)),
  },
}

/** By the code of the country. All others have the German ones. */
const ownTables: Lookup<HailTables> = { A: austrian, CH: swissTables }

export const hailTablesOf = (countryCode: string): HailTables => ownTables[countryCode] ?? germanHailTables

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
