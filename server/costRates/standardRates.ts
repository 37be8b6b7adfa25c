/**
 * The complete set: what work and paint cost at an ordinary body shop. A form shows only the rates that a set names, so the empty
 * ones stand here too.
 */
import { discountModes, wageModes, type CostRates, type Factor } from './rates.ts'

/**
 * With null the entry keeps its mode and only the value is empty, so the rate exists as a field
 * without a wage. hourly(118) gives the value 118 with the mode perHour.
 */
export const hourly = (value: number | null) => ({ value, mode: wageModes.perHour })
/**
 * The mode comes from discountModes, not from wageModes, so hourly and percent cannot stand in for
 * each other although their results have the same shape.
 */
export const percent = (value: number | null) => ({ value, mode: discountModes.percent })

/**
 * Gives each name in a list the same starting value. Names are separated by any white space, so a
 * list may run over several lines, and trim keeps an indented start from producing an empty name.
 * At least one name is needed, since an empty list would still yield one entry with an empty key.
 * The value is cloned for every name: objects such as percent(null) or an empty array would
 * otherwise be shared, and a change to one rate would show in the others.
 */
const all = (value: unknown, names: string): Factor =>
  Object.fromEntries(
    names
      .trim()
      .split(/\s+/)
      .map((name) => [name, structuredClone(value)]),
  )
/**
 * The key has to exist even without a value: withSharedPaint, for example, keeps only rates that
 * are in the stored factor.
 */
const empty = (names: string): Factor => all(null, names)
/**
 * Switches start as false, not null, so they have a definite state from the beginning.
 */
const off = (names: string): Factor => all(false, names)
/**
 * Each discount is an object whose mode is already percent, with only the value left open.
 */
const noDiscounts = (names: string): Factor => all(percent(null), names)

/**
 * States the unit of the wages beside them: at one unit per hour, a wage of 118 is the price of an
 * hour. Whoever converts the wages has to change these two fields with them.
 */
const inHours = { timeUnit: 'STD', timeUnitsPerHour: 1 }

/**
 * The common base of the six paint methods built here, differing only in the wage passed in. A
 * field added here turns up in all of them, and thus becomes one that they can have in common.
 */
const lacquer = (wage: number): Factor => ({
  ...inHours,
  type: '2',
  wage: hourly(wage),
  calculationType: 0,
  wageMode: 0,
  materialMode: 0,
  ...noDiscounts('discountWage discountMaterial discountWageInclMaterial'),
})

/** Of the methods that let the user choose how wage and material are calculated. */
const lacquerWithChoices = (wage: number): Factor => ({
  ...lacquer(wage),
  addition: [],
  wageInclMaterialMode: 0,
  wageInclMaterial: hourly(null),
  ...empty(`wageFlatRate wageInclMaterialFlatRate materialFlatRatePercent materialFlatRateAbsolute exemplarySheets
    hintTypeFromVin preparationTimePercent colorName colorCode lacquerNr color2ndName color2ndCode lacquer2ndNr`),
  ...off('isSurchargeForSecondColor isLacquerAssemblyWhenRemoved automaticEDismounted isLaquerWithoutDisassembly'),
})

/**
 * Extends the methods with choices by a material index, starting at 100, and the fields that go
 * with it. EuroLacquerFactor and AztLacquerFactor use it; ManufacturerLacquerFactor takes
 * lacquerWithChoices directly and so has no materialIndex.
 */
const lacquerByIndex = (wage: number): Factor => ({
  ...lacquerWithChoices(wage),
  materialIndex: 100,
  ...all(0, 'maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount'),
  ...empty(`pearlEffectSurchargePercent preparationTimePlasticPercent otherPreparationTimePercent disposalCostPercent
    materialSpecialLacquer`),
  ...off('isApplyUndercoatLacquerWhenRemoved isLacquerPlasticWhenFitted isSurchargeForWaterBased'),
})

/**
 * Builds on lacquer and not on lacquerWithChoices, so these methods have neither addition nor
 * wageInclMaterial. In return, isDiscountCombined exists only here, which is why it can be missing
 * in the other paint methods.
 */
const plainLacquer = (wage: number): Factor => ({
  ...lacquer(wage),
  ...off('isCalculationWithoutConstant isDiscountCombined isDiscountSparePart'),
})

/**
 * The template for every set, not to be handed out itself, as its nested objects exist only once.
 * Within a factor a later spread wins over an earlier one, so a rate named in two lists takes the
 * value of the last. The three methods with choices differ in their wages, 138, 144 and 141, so a
 * wage taken back has to return to a different number for each.
 */
const factors: Record<string, Factor> = {
  CalculationFactor: {
    ...inHours,
    selectedLacquerMethod: 1,
    crossSeries: 0,
    biwOptimizationMode: 1,
    showVatRate: true,
    appreciation: { value: null, mode: 5 },
    ...noDiscounts('discount newForOld'),
    ...empty(
      'vatRate preDamageTotal processingPrice increaseDecreaseMax additionalCostsFlatAmount additionalCostsPercent',
    ),
    ...off(`isGlassCalculation isGlassCalculationWithoutWork withoutValuesOfAdditionallyRequiredPositions
      showLongWorkStrings showAllIncludedWork calculationWithoutWork`),
  },
  LabourCostFactor: {
    ...inHours,
    mechanicWage1: hourly(118),
    mechanicWage2: hourly(126),
    bodyWage1: hourly(124),
    bodyWage2: hourly(132),
    electricWage1: hourly(128),
    dentWage: hourly(136),
    labourLumpSum: null,
    ...noDiscounts('discount discountBiw'),
    ...off('dentsCountInProtocol isSuppressCavityProtection'),
  },
  SparePartFactor: {
    smallSparePartCalculationModel: 1,
    smallSparePartPercentOfPart: 2,
    smallSparePartPercentOfWage: 2,
    priceSource: 0,
    ...noDiscounts('discount discountBiw'),
    ...empty(`priceDate increaseDecrease sparePartsDisposalCosts sparePartsDisposalCostsMax sparePartLumpSum
      bracketSetRentCost bracketSetProcurementCost procurementCost bodyInWhiteProcurementCost procurementCostProc
      procurementCostMax smallSparePartFlatRatePrice smallSparePartPercentOfPartMin smallSparePartPercentOfPartMax
      smallSparePartPercentOfWageMin smallSparePartPercentOfWageMax smallSparePartPercentOfPartBiw
      smallSparePartPercentOfWageBiw bodyInWhiteProcurementCostProc bodyInWhiteProcurementCostMax`),
    ...off('surchargeInProtocolOly surchargeSeparated'),
  },
  EuroLacquerFactor: { ...lacquerByIndex(138), ...off('isReducedPreparationTime isFrameworkUse') },
  ManufacturerLacquerFactor: {
    ...lacquerWithChoices(144),
    ...noDiscounts('discountWageBiw discountMaterialBiw discountWageInclMaterialBiw'),
    ...empty(`materialManufConstantPrice materialManufSt1Price materialManufSt2Price materialManufSt3Price
      materialManufSt4Price materialManufSt5Price`),
    ...off('isSurchargeForMatt isLacquerAdjustColorTone4Coat'),
  },
  AztLacquerFactor: {
    ...lacquerByIndex(141),
    colourMixCounter: null,
    aztDataset: 1,
    ...all(0, 'threeLayerLacquerMode fourLayerLacquerMode'),
  },
  CzLacquerFactor: {
    ...plainLacquer(138),
    colourCount: null,
    ...off('isMultiColoured isCertifiedMaterials isAntiScratchingCoating'),
  },
  CesvimapLacquerFactor: { ...plainLacquer(138), isScratchResistant: false },
  FullyManualLacquerFactor: plainLacquer(138),
  DiscountRuleFactor: { discountInputFieldName: null, discontResultFieldName: null, discountMap: [] },
  WearoutCalculationFactor: {
    tyresTreadDepthLegislation: 1.6,
    tyresTreadDepthNew: 8,
    ...empty('tyresTreadDepthCurrent tyresAge componentsAge componentsMilage'),
  },
  GlassFactor: {
    optional: false,
    ...noDiscounts('fixedPriceDiscount rrpIncreaseDecrease coPaymentReduction'),
    wage: hourly(null),
    ...empty(`priceModel stoneChip1 stoneChip2 stoneChip3 disposalCosts emissionSticker glassSplinterRemoval
      cuttingWire freightCosts cleaningAgent sunshieldFilm towingCosts rentalVehicleCosts transferCosts
      mobileServiceVehicle otherPositions disableCoPayment reduceCoPayment`),
  },
  CustomFactor: empty('rate1 rate2 rate3 rate4 rate5'),
  GarageRulesFactor: empty('baseGarageRule selectedGarageRule searchGarageRule'),
  MetadataFactor: {
    name: 'Standard',
    ...all([], 'insuranceCompanies serviceProviders vehicleTypes brands fleets insuranceTypes'),
    ...empty('identification address vehicleAgeOrigin vehicleAgeMin vehicleAgeMax'),
    ...off('useManufacturerTimeUnits fixedPrice'),
  },
  VevavCalculationFactor: {
    isWageEditable: true,
    layerMono: 19.5,
    layerDouble: 22.4,
    layerTriple: 25.8,
    layerQuad: 29.6,
    extraChargeOnlyMultiLayerPercent: 15,
    extraChargeAllLayersPercent: 10,
    ...empty('layerAdd15Mono layerAdd15Double layerAdd15Triple layerAdd15Quad'),
    ...empty('wasteDisposalCostsPercValue wasteDisposalCostsMaxValue'),
    ...off(`isSurchargePaintingNeighbouringParts isSurchargeWasteDisposalCosts isSurchargeDifferingColourShades
      isDeductionNeighbouringMetalParts isDeductionIdenticalParts isDeductionCommonWork`),
  },
}

/**
 * Every call returns a deep copy, so a caller may change its rates without touching the template
 * or another set. Each factor also gets its own empty blockedPositions: nothing is blocked until a
 * set lays its blocks over it, as the dearer sample set does for mechanicWage1 and bodyWage1.
 */
export const standardRates = (): CostRates =>
  Object.fromEntries(
    Object.entries(factors).map(([name, factor]) => [name, { ...structuredClone(factor), blockedPositions: {} }]),
  )
