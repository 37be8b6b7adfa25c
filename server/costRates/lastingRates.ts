/** What of the rates that were entered for one repair holds for further repairs of the same vehicle: all but what is named here. */
import { isDeepStrictEqual } from 'node:util'
import { wagesIn } from '../../www/zod/global/wageModesFormula.ts'
import { noAgreements } from './agreements.ts'
import { fieldsWithRates, ratesInCase } from './caseBindings.ts'
import {
  discountModes,
  hasDiscountsByTrade,
  lacquerFactorNames,
  modeOf,
  withRates,
  type CostRates,
  type Factor,
} from './rates.ts'

const names = (text: string): string[] => text.trim().split(/\s+/)

/** Lump sums, how much there is to paint, and how it is matched. */
const ofPaintedParts = names(`wageFlatRate wageInclMaterialFlatRate materialFlatRateAbsolute addition exemplarySheets
  colourMixCounter maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount isFrameworkUse
  materialSpecialLacquer`)

/** Amounts for one repair, and what is said of its parts. A discount or new for old as an amount comes to these. */
const once: Record<string, string[]> = {
  CalculationFactor:
    names(`processingPrice additionalCostsFlatAmount additionalCostsPercent vehicleTransferCost newForOld
    appreciationUse isGlassCalculation isGlassCalculationWithoutWork selectedLacquerMethod`),
  SparePartFactor: names(`procurementCost bodyInWhiteProcurementCost bracketSetProcurementCost bracketSetRentCost
    smallSparePartFlatRatePrice newForOld`),
  ...Object.fromEntries(Object.values(lacquerFactorNames).map((factor) => [factor, ofPaintedParts])),
  GlassFactor:
    names(`optional stoneChip1 stoneChip2 stoneChip3 disposalCosts emissionSticker glassSplinterRemoval cuttingWire
    freightCosts cleaningAgent sunshieldFilm towingCosts rentalVehicleCosts transferCosts mobileServiceVehicle otherPositions
    disableCoPayment reduceCoPayment coPaymentReduction`),
  // Unless it is the vehicle's, which counts anyway, an age is that of parts that were replaced before.
  WearoutCalculationFactor: names('componentsAge componentsMilage'),
  VevavCalculationFactor: names(`isSurchargePaintingNeighbouringParts isSurchargeWasteDisposalCosts
    isSurchargeDifferingColourShades isDeductionNeighbouringMetalParts isDeductionIdenticalParts isDeductionCommonWork`),
}

const isOnce = (name: string, rate: string): boolean =>
  Boolean(once[name]?.includes(rate)) || rate in (noAgreements[name] ?? {})

/** A kind of paint among the additions, which are mostly those of the painted parts. */
const betterPaint = 'repair_parameters/lacquerAquaPremium'

/** The fields of a case for lasting rates under this paint method, beside the wages. */
export const lastingFields = (method: unknown): string[] => [
  ...fieldsWithRates(method, (name, rate) => !isOnce(name, rate)),
  ...(method === 'manufacturer' ? [betterPaint] : []),
]

/** Which set it is, and for whom. */
const ofSet = ['GarageRulesFactor', 'MetadataFactor']

const inEveryFactor = ['blockedPositions', 'timeUnit', 'timeUnitsPerHour']

/** In Italy the field of a case doesn't say on which work the discount is: on one trade, or on all labour, painting too. */
const isDiscountOnWork = (name: string, rate: string): boolean =>
  ['LabourCostFactor', 'VevavCalculationFactor'].includes(name) && rate.startsWith('discount')

/** Under a paint method, the case has fields for that one alone. */
function fieldsInCase(name: string, rates: CostRates, usualVat: number): string[] {
  const method = Object.entries(lacquerFactorNames).find(([, factor]) => factor === name)
  const shown = method ? withRates(rates, { CalculationFactor: { selectedLacquerMethod: Number(method[0]) } }) : rates
  const fields = Object.keys(ratesInCase(shown, usualVat)[name] ?? {})
  return hasDiscountsByTrade(rates) ? fields.filter((rate) => !isDiscountOnWork(name, rate)) : fields
}

const isAmountOff = (rate: string, entry: unknown): boolean =>
  /^(discount|newForOld|fixedPriceDiscount|rrpIncreaseDecrease)/.test(rate) && modeOf(entry) === discountModes.amount

/**
 * `rates` of a further repair, with what has changed in those of the one before, as far as a case has no fields for it. What was entered for the
 * further one stays.
 */
export function withLastingChanges(before: CostRates, after: CostRates, rates: CostRates, usualVat: number): CostRates {
  function changesIn(name: string, factor: Factor): Factor {
    const [old, own] = [before[name] ?? {}, rates[name]!]
    const isSame = (one: Factor, other: Factor, rate: string): boolean =>
      isDeepStrictEqual(one[rate] ?? null, other[rate] ?? null)
    const changed = Object.keys(factor).filter((rate) => !isSame(factor, old, rate) && isSame(own, old, rate))
    if (changed.length === 0) return {}
    // A set may lack wages for the higher levels, which a body shop has.
    const wages = name === 'GlassFactor' ? [] : wagesIn(factor)
    const others = [...inEveryFactor, ...fieldsInCase(name, rates, usualVat), ...wages]
    const lasting = changed.filter(
      (rate) => !others.includes(rate) && !isOnce(name, rate) && !isAmountOff(rate, factor[rate]),
    )
    return Object.fromEntries(lasting.map((rate) => [rate, factor[rate]]))
  }
  const changes = Object.entries(after).flatMap(([name, factor]) =>
    factor && rates[name] && !ofSet.includes(name) ? [[name, changesIn(name, factor)] as const] : [],
  )
  return withRates(rates, Object.fromEntries(changes))
}
