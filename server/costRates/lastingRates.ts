/** What of the rates of one repair holds for a further repair of the same vehicle: all but what is named here. */
import { noAgreements } from './agreements.ts'
import { discountModes, lacquerFactorNames, modeOf, valueOf, type CostRates, type Factor } from './rates.ts'

const names = (text: string): string[] => text.trim().split(/\s+/)

/** Lump sums, how much there is to paint, and how it is matched. */
const ofPaintedParts = names(`wageFlatRate wageInclMaterialFlatRate materialFlatRateAbsolute exemplarySheets
  colourMixCounter maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount isFrameworkUse
  materialSpecialLacquer`)

/** Amounts for one repair, and what is said of its parts. A discount or new for old as an amount comes to these. */
const once: Record<string, string[]> = {
  CalculationFactor:
    names(`processingPrice additionalCostsFlatAmount additionalCostsPercent vehicleTransferCost newForOld
    appreciationUse isGlassCalculation isGlassCalculationWithoutWork`),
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

/** The choices by which a lump sum is paid go with it. */
function choicesOfLumpSums(factor: Factor): string[] {
  const isChosen = (choice: string, code: number): boolean => valueOf(factor[choice]) === code
  const wageMode = isChosen('calculationType', 1) ? 'wageInclMaterialMode' : 'wageMode'
  return [
    ...(isChosen('smallSparePartCalculationModel', 0)
      ? ['smallSparePartCalculationModel', 'smallSparePartPercentOfPart']
      : []),
    ...(isChosen(wageMode, 1) ? ['calculationType', 'wageMode', 'wageInclMaterialMode'] : []),
    ...(isChosen('materialMode', 2) ? ['materialMode', 'materialFlatRatePercent'] : []),
  ]
}

const isAmountOff = (rate: string, entry: unknown): boolean =>
  /^(discount|newForOld|fixedPriceDiscount|rrpIncreaseDecrease)/.test(rate) && modeOf(entry) === discountModes.amount

/** Better paint. All other additions are for the parts that are painted. */
const lastingAddition = 'P'

/** In place of what is for one repair stands what the rate set has. */
export function lastingRates(rates: CostRates, set: CostRates): CostRates {
  function lastingOf(name: string, factor: Factor): Factor {
    const usual = set[name] ?? {}
    const gone = new Set([
      ...(once[name] ?? []),
      ...Object.keys(noAgreements[name] ?? {}),
      ...choicesOfLumpSums(factor),
    ])
    const entries = Object.entries(factor).flatMap(([rate, value]) => {
      if (rate === 'addition') return [[rate, [value ?? []].flat().filter((code) => code === lastingAddition)]]
      if (!gone.has(rate) && !isAmountOff(rate, value)) return [[rate, value]]
      return rate in usual ? [[rate, usual[rate]]] : []
    })
    return Object.fromEntries(entries) as Factor
  }
  return Object.fromEntries(Object.entries(rates).map(([name, factor = {}]) => [name, lastingOf(name, factor)]))
}
