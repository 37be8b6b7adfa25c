/** What the rates of the chosen lacquer method change in the sums of the painting. */
import { paintWorkSurcharges } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import { discountModes, modeOf, valueOf } from '../../costRates/rates.ts'
import { isPearl } from '../../samples/paintMethods.ts'
import type { Adjustment, SumName } from '../costs.ts'
import { cents, percentOf } from '../money.ts'
import { materialModes, paintRatesOf, takesPaint } from '../paint.ts'
import { discount, discountable, discounts, share, type Basis, type Rule } from './basis.ts'

const isPainted = ({ lines }: Basis): boolean => lines.some(({ paintHours }) => paintHours > 0)

const flatPaintWage: Rule = (basis) => {
  const { flatWage = 0 } = paintRatesOf(basis.rates)
  return isPainted(basis) ? { kind: 'flatRate', sum: 'paintLabor', amount: cents(flatWage) } : undefined
}

const flatPaintMaterial: Rule = (basis) => {
  const { factor, flatWage = 0, materialMode } = paintRatesOf(basis.rates)
  const chargedWage = isPainted(basis) ? flatWage : 0
  const amounts: Record<number, number> = {
    [materialModes.byCatalogue]: cents(valueOf(factor.materialManufConstantPrice) ?? 0),
    [materialModes.flat]: cents(valueOf(factor.materialFlatRateAbsolute) ?? 0),
    // The lines have the share of their own wages.
    [materialModes.shareOfWage]: percentOf(chargedWage, valueOf(factor.materialFlatRatePercent) ?? 0),
  }
  const amount = materialMode === undefined ? 0 : (amounts[materialMode] ?? 0)
  return basis.lines.some(takesPaint) ? { kind: 'flatRate', sum: 'paintMaterial', amount } : undefined
}

/** Boxes in the rates, in percent of the paint work or of the material. */
const usualShares = {
  ...paintWorkSurcharges,
  isSurchargeForWaterBased: 10,
}

const ticked =
  (rate: keyof typeof usualShares, kind: Adjustment['kind'], name: SumName): Rule =>
  (basis) =>
    paintRatesOf(basis.rates).factor[rate] === true
      ? share(kind, name, usualShares[rate], basis, discountable(name, basis))
      : undefined

const ofMaterial =
  (rate: string, kind: Adjustment['kind']): Rule =>
  (basis) =>
    share(kind, 'paintMaterial', valueOf(paintRatesOf(basis.rates).factor[rate]) ?? 0, basis)

/** Where only pearl paint may cost more, the field is hidden for every other type. */
const pearl: Rule = (basis) => {
  const { pearlEffectRestriction, type } = paintRatesOf(basis.rates).factor
  const isOffered = !pearlEffectRestriction || isPearl(type)
  return isOffered ? ofMaterial('pearlEffectSurchargePercent', 'pearl')(basis) : undefined
}

/** Its field belongs to material that is charged apart from the wage. */
const specialPaint: Rule = (basis) => {
  const { factor, materialMode } = paintRatesOf(basis.rates)
  const amount = cents(valueOf(factor.materialSpecialLacquer) ?? 0)
  return basis.lines.some(takesPaint) && materialMode !== undefined
    ? { kind: 'specialPaint', sum: 'paintMaterial', amount }
    : undefined
}

const combinedOnWage = discount('paintLabor', (rates) => paintRatesOf(rates).combinedDiscount)

/** Of an amount, what the wage can't take. So it comes before the wage's part. */
const combinedOnMaterial: Rule = (basis) => {
  const rate = paintRatesOf(basis.rates).combinedDiscount
  const rest = {
    mode: discountModes.amount,
    value: Math.max(0, (valueOf(rate) ?? 0) - discountable('paintLabor', basis)),
  }
  return discount('paintMaterial', () => (modeOf(rate) === discountModes.amount ? rest : rate))(basis)
}

export const paintRules: Rule[] = [
  flatPaintWage,
  flatPaintMaterial,
  ticked('isSurchargeForSecondColor', 'secondColour', 'paintLabor'),
  ticked('isSurchargeForMatt', 'mattPaint', 'paintLabor'),
  ticked('isSurchargeForWaterBased', 'waterBased', 'paintMaterial'),
  pearl,
  specialPaint,
  ofMaterial('disposalCostPercent', 'disposal'),
  ...discounts(
    'paintLabor',
    (rates) => paintRatesOf(rates).wageDiscount,
    (rates) => paintRatesOf(rates).weldedWageDiscount,
  ),
  ...discounts(
    'paintMaterial',
    (rates) => paintRatesOf(rates).materialDiscount,
    (rates) => paintRatesOf(rates).weldedMaterialDiscount,
  ),
  combinedOnMaterial,
  combinedOnWage,
]
