/** Painting, by the rates of the chosen lacquer method. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import {
  discountIn,
  exact,
  lacquerFactorName,
  perHour,
  valueOf,
  type CostRates,
  type Factor,
} from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { aquaPremium, aztDatasets, listPricesOf, materialShareOf, usualPointPrice } from '../samples/paintMethods.ts'
import { paintMaterialFor } from '../sampleCar/partWork.ts'
import type { Amounts, CostLine } from './costs.ts'
import { inputTypes } from '../inputTypes.ts'
import { listedHours } from './listedTimes.ts'
import { listedFor } from './modelSeries.ts'
import { cents, percentOf } from './money.ts'
import { catalogueLevelOf, isLeftUnpainted, withShownLevel } from './paintLevels.ts'
import { discountOf, entered, hoursOf, isFlatWithMaterial, payFor } from './work.ts'

export const isPainting = ({ repairCode }: RepairPosition): boolean => ['L', 'M', 'C'].includes(repairCode ?? '')

/** Those of hail damage have their paint in a flat amount, and another firm brings its own. */
const bringPaint = new Set<number>([inputTypes.HAIL_DAMAGE, inputTypes.EXTERNAL_PAINT])

/** A flat wage for a part is for the painter's work alone. An Italian result has it among the additional costs. */
export const takesPaint = ({ additional, paintHours, paintLabor, position }: CostLine): boolean =>
  paintHours > 0 ||
  (isPainting(position) &&
    !bringPaint.has(position.type) &&
    position.manualWorkTime === entered.flatWage &&
    paintLabor + additional > 0)

export const materialModes = { byCatalogue: 0, shareOfWage: 1, flat: 2, goodwill: 4 } as const

/** Which rates of the chosen method hold. */
interface PaintRates {
  factor: Factor
  /** By the hour; 0 where there is one flat wage for all painting. */
  wage: number
  flatWage?: number
  wageDiscount: unknown
  materialDiscount: unknown
  /** Those for the paint on welded parts. */
  weldedWageDiscount: unknown
  weldedMaterialDiscount: unknown
  /** One discount on wage and material that are calculated apart. */
  combinedDiscount: unknown
  /** Absent where the wage includes the material. */
  materialMode?: number
  /** The user enters the material of a part as its surface, not as an amount. */
  isMaterialBySurface: boolean
}

const lumpSums: Record<number, string | undefined> = {
  [materialModes.shareOfWage]: 'materialFlatRatePercent',
  [materialModes.flat]: 'materialFlatRateAbsolute',
}

/** A lump sum that nobody has entered leaves the material as listed. */
function materialModeOf(factor: Factor): number {
  const mode = Number(factor.materialMode ?? materialModes.byCatalogue)
  const lumpSum = lumpSums[mode]
  return lumpSum && valueOf(factor[lumpSum]) === undefined ? materialModes.byCatalogue : mode
}

export function paintRatesOf(rates: CostRates): PaintRates {
  const name = lacquerFactorName(rates)
  const factor = rates[name] ?? {}
  const includesMaterial = factor.calculationType === 1
  const wage = includesMaterial ? 'wageInclMaterial' : 'wage'
  const isFlat = factor[`${wage}Mode`] === 1
  return {
    factor,
    wage: isFlat ? 0 : (perHour(factor, wage) ?? 0),
    flatWage: isFlat ? valueOf(factor[`${wage}FlatRate`]) : undefined,
    wageDiscount: discountIn(factor, includesMaterial ? 'discountWageInclMaterial' : 'discountWage'),
    materialDiscount: includesMaterial ? undefined : discountIn(factor, 'discountMaterial'),
    weldedWageDiscount: includesMaterial ? factor.discountWageInclMaterialBiw : factor.discountWageBiw,
    weldedMaterialDiscount: includesMaterial ? undefined : factor.discountMaterialBiw,
    combinedDiscount: !includesMaterial && factor.isDiscountCombined ? factor.discountWageInclMaterial : undefined,
    materialMode: includesMaterial ? undefined : materialModeOf(factor),
    isMaterialBySurface: name === 'ManufacturerLacquerFactor',
  }
}

/** What the user has entered: an amount, or the surface that the material is for. */
function ownMaterial(
  { repairCode, lacquerMaterial, isPaintedArea }: RepairPosition,
  rates: PaintRates,
): { amount?: number; ofSurface?: number } {
  // A spot repair keeps a kind of material there, not an amount.
  const own = repairCode === 'C' ? undefined : valueOf(lacquerMaterial)
  return own && (isPaintedArea ?? rates.isMaterialBySurface) ? { ofSurface: paintMaterialFor(own) } : { amount: own }
}

/** A dearer type of paint takes more points. What a point costs may be entered; the usual price stands beside that field. */
function dearnessOf({ materialPerPointCost, materialPerPointDefaultValue, type }: Factor): number {
  const usual = valueOf(materialPerPointDefaultValue) || usualPointPrice
  return (materialShareOf(type) * (valueOf(materialPerPointCost) ?? usual)) / usual
}

export const hasAddition = ({ addition }: Factor, code: string): boolean => [addition].flat().includes(code)

/** A price of a level is that of the paint which is used; the catalogue's material is that of the sample car. */
function listedMaterialOf(
  { factor, isMaterialBySurface }: PaintRates,
  level: number,
  hours: number,
  needed = 0,
): number {
  const listPrices = isMaterialBySurface ? listPricesOf(factor.type, hasAddition(factor, 'P')) : undefined
  const levelPrice = valueOf(factor[`materialManufSt${level}Price`]) ?? listPrices?.levels[level - 1]
  if (levelPrice !== undefined) return levelPrice * hours
  const [, share = 1] = aztDatasets[Number(factor.aztDataset) - 1] ?? []
  return needed * dearnessOf(factor) * share + (hasAddition(factor, 'P') ? aquaPremium * hours : 0)
}

/** The index is for listed prices. An amount that somebody has entered costs what it says. */
function materialOf(rates: PaintRates, needed: number, hours: number, labor: number, entered?: number): number {
  const { factor, materialMode } = rates
  switch (materialMode) {
    case materialModes.byCatalogue:
      return entered ?? percentOf(needed, valueOf(factor.materialIndex) ?? 100)
    case materialModes.shareOfWage:
      return percentOf(labor, valueOf(factor.materialFlatRatePercent) ?? 0)
    case materialModes.goodwill:
      return cents(hours * (perHour(factor, 'materialOpelManufStxPrice') ?? 0))
    default:
      return 0
  }
}

/** A spot takes the same on every part, and on a line without one. */
function spotRepairOf({ countSpotRepair }: RepairPosition): { hours: number; material: number } {
  const spots = valueOf(countSpotRepair) ?? 1
  return { hours: exact(spots * 0.5), material: spots * 9 }
}

/** Painting has no price of its own, so the discount of its position lowers what it is made of. */
function withOwnDiscount<Own extends Partial<Amounts>>(position: RepairPosition, amounts: Own): Own {
  const discount = discountOf(position)
  if (!discount) return amounts
  const { paintLabor = 0, paintMaterial = 0 } = amounts
  const [offLabor, offMaterial] = [percentOf(paintLabor, discount), percentOf(paintMaterial, discount)]
  return {
    ...amounts,
    paintLabor: cents(paintLabor - offLabor),
    paintMaterial: cents(paintMaterial - offMaterial),
    paintDiscount: cents(offLabor + offMaterial),
  }
}

/** One amount for painting and paint stays as it was agreed, whatever the rates say of either. */
export function agreedPainting(position: RepairPosition, amount: number): Partial<Amounts> {
  const painting = withOwnDiscount(position, { paintLabor: cents(amount) })
  return { ...painting, undiscounted: { paintLabor: painting.paintLabor } }
}

export const paintLevelOf = (position: RepairPosition, contract: Contract): number =>
  catalogueLevelOf(withShownLevel(position, contract), contract) ?? 4

export function paintingOf(
  position: RepairPosition,
  contract: Contract,
  level = paintLevelOf(position, contract),
): Partial<Amounts> {
  const rates = paintRatesOf(contract.costRateFactors)
  // A time or an amount that was typed before costs nothing then.
  if (isLeftUnpainted(position, contract))
    return { paintHours: 0, paintWage: rates.wage, paintLabor: 0, paintMaterial: 0 }
  if (isFlatWithMaterial(position)) return agreedPainting(position, valueOf(position.price) ?? 0)
  const given = position.repairCode === 'C' ? spotRepairOf(position) : listedFor(position, contract)?.lacquer?.[level]
  const hours = listedHours(given?.hours, contract)
  const paintHours = hoursOf(position, hours)
  // A flat wage is for the painter's work alone: the paint is that of the listed time.
  const hoursOfPaint = position.manualWorkTime === entered.flatWage ? (hours ?? 0) : paintHours
  const paintLabor = payFor(position, paintHours, rates.wage)
  const { amount, ofSurface } = ownMaterial(position, rates)
  // A spot has no level.
  const priceLevel = position.repairCode === 'C' ? 0 : level
  const needed = ofSurface ?? listedMaterialOf(rates, priceLevel, hoursOfPaint, given?.material)
  const paintMaterial = cents(valueOf(position.price) ?? materialOf(rates, needed, hoursOfPaint, paintLabor, amount))
  return withOwnDiscount(position, { paintHours, paintWage: rates.wage, paintLabor, paintMaterial })
}
