/**
 * The rates that change no result. A test changes all others, one at a time. What only describes the car or the form needs no word;
 * beside the others the pages say that they don't count, since a user expects more of them.
 */
import { lacquerFactorNames, type CostRates } from './rates.ts'

const rates = (names: string): string[] => names.trim().split(/\s+/)
const lacquers = Object.values(lacquerFactorNames)

type Entry = [factors: string[], rates: string[]]

const describing: Entry[] = [
  // The unit of the wages, which keep their worth in it.
  [['CalculationFactor', 'LabourCostFactor', ...lacquers], rates('timeUnit timeUnitsPerHour')],
  [['CalculationFactor'], rates('showVatRate')],
  // Follows from the price date.
  [['SparePartFactor'], rates('priceSource')],
  [
    lacquers,
    rates(`hintTypeFromVin colorName colorCode lacquerNr color2ndName color2ndCode lacquer2ndNr pearlEffectRestriction
      materialPerPointTooltipInput materialPriceCategory materialPriceCategoryName`),
  ],
  // Which set it is, and for whom. Choosing one takes over its rates.
  [['GarageRulesFactor'], rates('baseGarageRule selectedGarageRule searchGarageRule')],
  [
    ['MetadataFactor'],
    rates(`name insuranceCompanies serviceProviders vehicleTypes brands fleets insuranceTypes identification address
      vehicleAgeOrigin vehicleAgeMin vehicleAgeMax`),
  ],
  // A permission.
  [['VevavCalculationFactor'], rates('isWageEditable')],
]

const idle: Entry[] = [
  // The result and its prints always have the same texts and rows.
  [['CalculationFactor'], rates('showLongWorkStrings showAllIncludedWork')],
  [['LabourCostFactor'], rates('dentsCountInProtocol')],
  [['SparePartFactor'], rates('surchargeInProtocolOly surchargeSeparated')],
  [lacquers, rates('materialDescPrint')],
  // No repair protects cavities by itself; who wants it adds a position.
  [['LabourCostFactor'], rates('isSuppressCavityProtection')],
  // Nobody says which times belong to the state of the painted parts, and to further coats.
  [
    lacquers,
    rates(`isLacquerAssemblyWhenRemoved automaticEDismounted isLaquerWithoutDisassembly isApplyUndercoatLacquerWhenRemoved
      isLacquerPlasticWhenFitted isLacquerAdjustColorTone4Coat threeLayerLacquerMode fourLayerLacquerMode`),
  ],
  // Nor what the boxes of CZ and Cesvimap change, or what constant could be left out.
  [
    lacquers,
    rates(
      'isCalculationWithoutConstant isMultiColoured colourCount isCertifiedMaterials isAntiScratchingCoating isScratchResistant',
    ),
  ],
  // A stone chip costs what is entered for its position, and there is no list of fixed prices.
  [['GlassFactor'], rates('stoneChip1 stoneChip2 stoneChip3 priceModel optional')],
  [['MetadataFactor'], rates('useManufacturerTimeUnits fixedPrice')],
  // Nobody says what they are paid for.
  [['CustomFactor'], rates('rate1 rate2 rate3 rate4 rate5')],
  [['VevavCalculationFactor'], rates('layerAdd15Mono layerAdd15Double layerAdd15Triple layerAdd15Quad')],
]

/** The Italian result pays a trade at one wage and paint by the hour, and has one discount for all parts. */
const idleInItaly: Entry[] = [
  [['CalculationFactor'], rates('biwOptimizationMode')],
  [['LabourCostFactor'], rates('mechanicWage2 bodyWage2 electricWage1 dentWage discountBiw')],
  [['SparePartFactor'], rates('discountBiw')],
  [
    lacquers,
    rates(`addition exemplarySheets colourMixCounter aztDataset isSurchargeForSecondColor isSurchargeForMatt
      isSurchargeForWaterBased pearlEffectSurchargePercent disposalCostPercent materialSpecialLacquer
      preparationTimePercent preparationTimePlasticPercent otherPreparationTimePercent isReducedPreparationTime
      isFrameworkUse maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount
      materialFlatRatePercent materialIndex materialPerPointCost materialPerPointDefaultValue materialManufConstantPrice
      materialManufSt1Price materialManufSt2Price materialManufSt3Price materialManufSt4Price materialManufSt5Price
      discountWageBiw discountMaterialBiw discountWageInclMaterialBiw`),
  ],
]

const isIn = (entries: Entry[], factor: string, rate: string): boolean =>
  entries.some(([factors, names]) => factors.includes(factor) && names.includes(rate))

export const isDescribing = (factor: string, rate: string): boolean => isIn(describing, factor, rate)
export const isIdle = (factor: string, rate: string, isItalian = false): boolean =>
  isIn(isItalian ? [...idle, ...idleInItaly] : idle, factor, rate)

/** By factor, as the forms of the rates need them. Wear counts only in contracts that ask for it. */
export const idleRatesIn = (held: CostRates, isItalian: boolean, isWithoutWear = false): Record<string, string[]> =>
  Object.fromEntries(
    Object.entries(held).flatMap(([factor, own = {}]) => {
      const isAllIdle = isWithoutWear && factor === 'WearoutCalculationFactor'
      const names = Object.keys(own).filter((rate) => isAllIdle || isIdle(factor, rate, isItalian))
      return names.length > 0 ? [[factor, names]] : []
    }),
  )
