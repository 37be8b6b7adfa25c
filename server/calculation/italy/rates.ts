/** The rates of an Italian calculation. They count with two decimals, as the summary shows them. */
import {
  discountPlaces,
  includesMaterial,
  percentagePlaces,
  wagePlaces,
  type RatePlace,
} from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/ratesFormula.ts'
import { rowIds, type Discount } from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import {
  discountIn,
  discountModes,
  lacquerFactorName,
  modeOf,
  perHour,
  valueOf,
  type CostRates,
} from '../../costRates/rates.ts'
import { coatsOf } from '../../samples/paintMethods.ts'
import type { Adjustment } from '../costs.ts'
import { cents } from '../money.ts'
import { materialModes, paintRatesOf } from '../paint.ts'

/**
 * Keyed by the number of coats. Two coats have no entry here, and italianRatesOf falls back to
 * layerDouble for every count that is missing.
 */
const layerPrices: Record<number, string> = { 1: 'layerMono', 3: 'layerTriple', 4: 'layerQuad' }

/**
 * A rate that is not named becomes null and stays apart from a typed 0, so the summary can leave
 * the one blank and print the other.
 */
const rounded = (value: number | undefined): number | null => (value === undefined ? null : cents(value))

function combinedOf(rates: CostRates): Discount | undefined {
  const rate = paintRatesOf(rates).combinedDiscount
  const disc = rounded(valueOf(rate))
  // A missing rate and one that rounds to 0, such as 0.004, both give undefined, so there is no
  // combined discount. A negative one is kept, as a surcharge.
  return disc ? { disc, type: modeOf(rate) === discountModes.amount ? '€' : '%' } : undefined
}

/** Each by the identifier of its row. */
export function italianRatesOf(rates: CostRates) {
  const lacquer = rates[lacquerFactorName(rates)]
  const hasMaterial = includesMaterial(lacquer)
  const paintWage = wagePlaces(lacquer)[rowIds.paint]![1]!
  // The name of the wage field is the stem of two more: with "Mode" it tells whether the wage is
  // flat, with "FlatRate" it holds the amount that flatPaintWage returns.
  const isWageFlat = lacquer?.[`${paintWage}Mode`] === 1
  const isMaterialFlat = paintRatesOf(rates).materialMode === materialModes.flat
  const flatMaterial = cents(valueOf(lacquer?.materialFlatRateAbsolute) ?? 0)
  // The name "lacquer" in a place is no key of the rates. It stands for the factor that
  // lacquerFactorName has picked, so wages, discounts and percentages all read the same one.
  const factorAt = ([name]: RatePlace) => (name === 'lacquer' ? lacquer : rates[name])
  const rateAt = (place: RatePlace): unknown => discountIn(factorAt(place) ?? {}, place[1]!)
  const layerPrice = rates.VevavCalculationFactor?.[layerPrices[coatsOf(lacquer?.type)] ?? 'layerDouble']
  return {
    /** None for painting at a flat wage. */
    wage(identifier: string): number | null {
      // The amount is in flatPaintWage then, and an hourly wage beside it would contradict it.
      if (identifier === rowIds.paint && isWageFlat) return null
      const place = wagePlaces(lacquer)[identifier]!
      return rounded(perHour(factorAt(place), place[1]!))
    },
    discount(identifier: string): Discount {
      const rate = rateAt(discountPlaces(lacquer)[identifier]!)
      // Without a rate, disc is null but the type is still set. Callers must test disc, not the
      // type.
      return { disc: rounded(valueOf(rate)), type: modeOf(rate) === discountModes.amount ? '€' : '%' }
    },
    percentage: (identifier: string): number | null => rounded(valueOf(rateAt(percentagePlaces[identifier]!))),
    /** One discount on paint wage and material. */
    combined: combinedOf(rates),
    /** Those that are added to the painting time. */
    surcharges: coatsOf(lacquer?.type) === 1 ? [rowIds.allLayers] : [rowIds.multiLayer, rowIds.allLayers],
    flatPaintWage: isWageFlat ? cents(valueOf(lacquer?.[`${paintWage}FlatRate`]) ?? 0) : undefined,
    /** For an hour of painting. */
    material: hasMaterial || isMaterialFlat ? 0 : (valueOf(layerPrice) ?? 0),
    flatMaterial: (isMaterialFlat
      ? [{ kind: 'flatRate', sum: 'paintMaterial', amount: flatMaterial }]
      : []) satisfies Adjustment[],
  }
}

export type ItalianRates = ReturnType<typeof italianRatesOf>
