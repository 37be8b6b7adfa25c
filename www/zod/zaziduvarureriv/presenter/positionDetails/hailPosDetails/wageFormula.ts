/** From dents to a time, and from a time to money. Times are hours; null stands for what can't be worked out. */
import { discountIn, wageModes } from '../../../../global/wageModesFormula.ts'
import type { FactorValue, LabourCostFactor, LacquerFactor } from '../../../model/activityRelatedData.ts'
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, Maybe } from '../../../model/records.ts'

export interface HailRates {
  labour: Maybe<LabourCostFactor>
  /** For a wage by the time unit. */
  unitsPerHour: Maybe<number>
  /** Of the lacquer method in force. */
  lacquer: Maybe<LacquerFactor>
  currencyDecimals: number
}

/** What pressing comes to by a method whose amount includes small material. */
export interface PressWork {
  /** With the supplements; 0 beside a flat price. */
  hours: number
  /** Before the discount on labour. */
  wage: number
  amount: number
  /** Costs in it that are no labour. */
  undiscounted?: number
}

/** Rates and constants may be texts, and empty. */
export function numberOf(value: unknown): number | null {
  const isEmpty = value === null || value === undefined || value === ''
  return isEmpty || !Number.isFinite(Number(value)) ? null : Number(value)
}

/** Halves go up, also where a binary fraction is a little less than what people write. */
export const round = (value: number, decimals: number): number =>
  Math.round(Number((value * 10 ** decimals).toPrecision(12))) / 10 ** decimals

/** A row from this count on stands for all that the others don't cover. */
const openEnd = 9999

/** The value of the first row that covers the count, else that of the last row. */
export function findByCount(rows: Maybe<Lookup<number>>, dentsCount: Maybe<number>): number | null {
  if (dentsCount === 0 || dentsCount === null || dentsCount === undefined) return 0
  if (!(dentsCount > 0)) return null
  const counts = Object.keys(rows ?? {}).toSorted((a, b) => Number(a) - Number(b))
  const count = counts.find((own) => Number(own) >= dentsCount && Number(own) < openEnd) ?? counts.at(-1)
  return count === undefined ? null : numberOf(rows![count])
}

export const findWorkTime = (
  tables: Lookup<HailWorkTimes>,
  tableKey: Maybe<string | number>,
  dentsSize: Maybe<number>,
  dentsCount: Maybe<number>,
): number | null => findByCount(tables[tableKey ?? '']?.[dentsSize ?? ''], dentsCount)

/** A rate of no known mode counts once, whatever the time. */
export function getTimeInUnits(time: number, { mode }: FactorValue, unitsPerHour: Maybe<number>): number {
  const units: Record<number, number> = {
    [wageModes.perHour]: 1,
    [wageModes.perUnit]: unitsPerHour || 1,
    [wageModes.perTenth]: 10,
  }
  const perHour = units[Number(mode)]
  return perHour === undefined ? 1 : time * perHour
}

function payFor(time: Maybe<number>, rate: Maybe<FactorValue>, unitsPerHour: Maybe<number>): number | null {
  const [hours, value] = [numberOf(time), numberOf(rate?.value)]
  return hours === null || value === null ? null : getTimeInUnits(hours, rate!, unitsPerHour) * value
}

/** By the dent wage, else the first body wage; neither discounted nor rounded. */
export const wageOfTime = (time: Maybe<number>, { labour, unitsPerHour }: HailRates): number | null =>
  payFor(time, numberOf(labour?.dentWage?.value) ? labour?.dentWage : labour?.bodyWage1, unitsPerHour)

const inPercent = 1

/** A fixed amount belongs to the whole calculation, and would distort the comparison for one part. */
const percentOf = (discount: Maybe<FactorValue>): number =>
  discount?.mode === inPercent ? (numberOf(discount.value) ?? 0) : 0

/**
 * An Italian result pays pressed dents as bodywork, whose own discount is taken off before the one on all work. Painting has no surcharges
 * there, and its material goes by the hour.
 */
export function italianRates({ labour, lacquer, ...others }: HailRates, bodyDiscount: Maybe<FactorValue>): HailRates {
  const left = ((100 - percentOf(bodyDiscount)) * (100 - percentOf(labour?.discount))) / 100
  return {
    ...others,
    labour: labour && { ...labour, dentWage: null, discount: { value: 100 - left, mode: inPercent } },
    lacquer: lacquer && {
      ...lacquer,
      ...Object.fromEntries(Object.keys(paintWorkSurcharges).map((name) => [name, false])),
      ...(lacquer.materialMode === 1 && { materialMode: 0 }),
    },
  }
}

/** Less or more by a percentage. Rounded before and after, as the calculation does it. */
export function withShare(amount: number, percent: number, { currencyDecimals }: HailRates): number {
  const full = round(amount, currencyDecimals)
  const share = round((full * Math.abs(percent)) / 100, currencyDecimals)
  return round(full + Math.sign(percent) * share, currencyDecimals)
}

function discounted(amount: number | null, discount: unknown, rates: HailRates): number | null {
  return amount === null ? null : withShare(amount, -percentOf(discount as FactorValue), rates)
}

/** For an amount that has more in it than the wage. */
export const afterLabourDiscount = (amount: number, rates: HailRates): number =>
  discounted(amount, rates.labour?.discount, rates)!

export const calculatePressWage = (time: Maybe<number>, rates: HailRates): number | null =>
  discounted(wageOfTime(time, rates), rates.labour?.discount, rates)

export const includesMaterial = (lacquer: LacquerFactor): boolean => lacquer.calculationType === 1

/** One wage for all painting says nothing about one part. */
export const isLacquerFlat = ({ lacquer }: HailRates): boolean =>
  !lacquer || (includesMaterial(lacquer) ? lacquer.wageInclMaterialMode : lacquer.wageMode) !== 0

export const isMaterialFlat = ({ lacquer }: HailRates): boolean =>
  lacquer?.calculationType === 0 && lacquer.materialMode === 2

/** Boxes in the rates of the paint. In percent of the work, each with those before it. */
export const paintWorkSurcharges = {
  /** For masking and spraying once more. */
  isSurchargeForSecondColor: 15,
  isSurchargeForMatt: 10,
} as const

/** Some methods have one discount on wage and material beside those on each. */
function afterPaintDiscounts(amount: number, name: string, rates: HailRates): number {
  const { lacquer } = rates
  const combined = lacquer?.isDiscountCombined && !includesMaterial(lacquer) && lacquer.discountWageInclMaterial
  return discounted(discounted(amount, lacquer && discountIn(lacquer, name), rates), combined || null, rates)!
}

function payForPaint(time: Maybe<number>, rates: HailRates, surcharges: Record<string, number>): number | null {
  const { lacquer } = rates
  if (!lacquer || numberOf(lacquer.calculationType) === null || isLacquerFlat(rates)) return null
  const [wage, discount] = includesMaterial(lacquer)
    ? [lacquer.wageInclMaterial, 'discountWageInclMaterial']
    : [lacquer.wage, 'discountWage']
  const rate = wage?.mode === 0 ? { ...wage, mode: wageModes.perUnit } : wage
  const pay = payFor(time, rate, lacquer.timeUnitsPerHour)
  if (pay === null) return null
  const ticked = Object.entries(surcharges).filter(([name]) => lacquer[name] === true)
  const full = ticked.reduce((amount, [, percent]) => withShare(amount, percent, rates), pay)
  return afterPaintDiscounts(full, discount, rates)
}

/** What painting comes to. */
export const calculatePaintingWage = (time: Maybe<number>, rates: HailRates): number | null =>
  payForPaint(time, rates, paintWorkSurcharges)

/** Of other work too, which is paid like painting but has none of its surcharges. */
export const calculateLacquerWage = (time: Maybe<number>, rates: HailRates): number | null =>
  payForPaint(time, rates, {})

export const afterMaterialDiscount = (material: number, rates: HailRates): number =>
  afterPaintDiscounts(material, 'discountMaterial', rates)

/** `calculated` is the material by surface, as the server gives it. */
export function calculateLacquerMaterial(
  wage: Maybe<number>,
  calculated: Maybe<number>,
  rates: HailRates,
): number | null {
  const { lacquer } = rates
  if (!lacquer || numberOf(lacquer.calculationType) === null || includesMaterial(lacquer)) return null
  if (lacquer.materialMode === 0) return calculated ?? null
  const percent = numberOf(lacquer.materialFlatRatePercent)
  if (lacquer.materialMode !== 1 || percent === null) return null
  return afterMaterialDiscount(((wage ?? 0) * percent) / 100, rates)
}
