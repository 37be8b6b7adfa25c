/** What the fields of each factor allow. A tab works on a copy, so that no bound of one set reaches the next. */
import { mode } from './constants.ts'
import type { FactorName } from './records.ts'
import type { FieldRule } from './types.ts'

/**
 * Keyed by property. The `undefined` makes callers check, since a property may have no rule.
 */
export type FactorRules = Record<string, FieldRule | undefined>

/** The decimals of the page. */
const page = null

/**
 * A `decimalPlaces` of null stays open until `regulateRules` fills it in, whereas 0 is a real
 * setting for whole numbers. Without a `maxlength` the key is left out altogether.
 */
const between = (min: number, max: number, decimalPlaces: number | null, maxlength?: number): FieldRule => ({
  interval: { min, max },
  decimalPlaces,
  ...(maxlength && { maxlength }),
})
/**
 * The lower bound is 0, so a field that may go negative needs `between`, as `increaseDecrease`
 * does with -999.
 */
const upTo = (max: number, decimalPlaces: number | null, maxlength?: number): FieldRule =>
  between(0, max, decimalPlaces, maxlength)

/** Its message names the bounds. */
const told = (rule: FieldRule, paintMethod?: string): FieldRule => ({
  ...rule,
  replace: true,
  ...(paintMethod && { paintMethod }),
})

/**
 * Splits at any run of white space, so a list of names may go over several lines, but a space at
 * either end would add an empty name. Each name gets its own clone, so that decimals or a bound
 * written to one rule do not reach its neighbours. `structuredClone` throws on functions, so a
 * rule has to be plain data.
 */
const each = (names: string, rule: FieldRule): FactorRules =>
  Object.fromEntries(names.split(/\s+/).map((name) => [name, structuredClone(rule)]))

/**
 * These are the objects of `mode` themselves. Where a table lists `discount` or `appreciation`
 * directly, it holds the same object as the other tables and the constants, so a write without a
 * copy would show in all of them. Those passed through `each` are clones.
 */
const { discount, appreciation } = mode

/**
 * Spreading this into another table copies the keys but not the rules, so the tables built from it
 * share these rule objects.
 */
const lacquer: FactorRules = {
  exemplarySheets: between(1, 6, 0, 1),
  ...each('wage wageInclMaterial', told(upTo(99_999_999.99, page, 9))),
  materialFlatRatePercent: told(upTo(500, page, 6)),
}

/**
 * The paint method goes only to the rules of `materialIndex` and `pearlEffectSurchargePercent`.
 * Each call builds its own rules, apart from those that come from `lacquer`.
 */
const lacquerByIndex = (paintMethod: string): FactorRules => ({
  ...lacquer,
  ...each('wageFlatRate wageInclMaterialFlatRate', told(upTo(99_999.99, page, 13))),
  materialIndex: told(between(50, 150, page, 3), paintMethod),
  materialSpecialLacquer: upTo(99_999_999.99, page, 13),
  disposalCostPercent: told(upTo(99, 1, 3)),
  ...each('preparationTimePercent otherPreparationTimePercent preparationTimePlasticPercent', upTo(100, page, 3)),
  pearlEffectSurchargePercent: told(upTo(20, 0, 2), paintMethod),
})

/**
 * Three factors below refer to this one object, so an edit here changes the rules of all three.
 */
const plainLacquer: FactorRules = {
  wage: upTo(99_999_999.99, page, 9),
  ...each('discountWage discountMaterial', discount),
}

/**
 * A factor without an entry gives undefined, which `regulateRules` accepts. The rules are shared
 * in several places, so take a deep copy before writing to them.
 */
export const crules: Readonly<Partial<Record<FactorName, FactorRules>>> = {
  CalculationFactor: {
    ...each('processingPrice preDamageTotal increaseDecreaseMax', upTo(999_999.99, page, 9)),
    additionalCostsPercent: upTo(100, 1, 3),
    additionalCostsFlatAmount: upTo(100, page, 37),
    discount,
    appreciation,
    vatRate: upTo(99.9, 1, 3),
  },
  SparePartFactor: {
    increaseDecrease: between(-999, 999.99, page, 7),
    ...each('bracketSetRentCost bracketSetProcurementCost', upTo(999_999.99, page, 10)),
    ...each('procurementCost bodyInWhiteProcurementCost', upTo(999_999.99, page, 13)),
    smallSparePartFlatRatePrice: upTo(999_999.99, page, 9),
    ...each('smallSparePartPercentOfPart smallSparePartPercentOfPartBiw', upTo(9.99, page, 4)),
    ...each('smallSparePartPercentOfWage smallSparePartPercentOfWageBiw', upTo(9.99, page, 2)),
    sparePartsDisposalCosts: upTo(99.99, 2, 2),
    smallSparePartPercentMinMax: upTo(9999.99, page, 9),
    ...each('procurementCostProc bodyInWhiteProcurementCostProc', upTo(99.99, 2, 5)),
    ...each('procurementCostMax bodyInWhiteProcurementCostMax sparePartsDisposalCostsMax', upTo(99_999.99, page, 8)),
    discount,
    sparePartLumpSum: upTo(99_999.99, 2, 8),
  },
  LabourCostFactor: {
    ...each('mechanicWage electricWage bodyWage', told(upTo(99_999_999.99, page))),
    dentWage: upTo(99_999_999.99, page),
    discount,
    labourLumpSum: upTo(99_999.99, 2),
    preparationAndSetupTimePercent: upTo(100, 2),
  },
  EuroLacquerFactor: {
    ...lacquerByIndex('Eurolack'),
    materialPerPointCost: upTo(9999.99, page, 8),
    materialSurcharge: upTo(99_999.99, page, 13),
    materialFlatRateAbsolute: told(upTo(99_999.99, page, 9)),
    materialPriceCategoryName: { keywords: [] },
    discount,
  },
  ManufacturerLacquerFactor: {
    ...lacquer,
    ...each('wageFlatRate materialFlatRateAbsolute wageInclMaterialFlatRate', told(upTo(99_999_999.99, page, 13))),
    preparationTimePercent: upTo(100, 0, 3),
    discount,
  },
  AztLacquerFactor: {
    ...lacquerByIndex('AZT'),
    ...each('discountWageInclMaterial discountMaterial discountWage', discount),
    ...each('flatRate materialFlatRateAbsolute', told(upTo(99_999_999.99, page, 13))),
    colourMixCounter: between(1, 6, 0, 1),
  },
  CzLacquerFactor: plainLacquer,
  CesvimapLacquerFactor: plainLacquer,
  FullyManualLacquerFactor: plainLacquer,
  WearoutCalculationFactor: {
    ...each('tyresTreadDepthLegislation tyresTreadDepthCurrent tyresTreadDepthNew', upTo(9999.9, page, 7)),
    componentsAge: upTo(100, page, 3),
    componentsMilage: upTo(1_000_000, page, 8),
  },
  VevavCalculationFactor: {
    ...each('layerMono layerDouble layerTriple layerQuad wasteDisposalCostsMaxValue', upTo(9999.99, 2, 8)),
    wasteDisposalCostsPercValue: upTo(100, 2, 3),
  },
  DiscountRuleFactor: { discountInputFieldName: upTo(999_999.99, page, 9) },
  GlassFactor: {
    discount,
    ...each(
      `wage stoneChip1 stoneChip2 stoneChip3 disposalCosts emissionSticker glassSplinterRemoval cuttingWire freightCosts
      cleaningAgent sunshieldFilm towingCosts rentalVehicleCosts transferCosts mobileServiceVehicle otherPositions`,
      upTo(999_999.99, 2),
    ),
  },
  MetadataFactor: each('vehicleAgeMin vehicleAgeMax', upTo(25, 2, 4)),
}

/** Gives the rules without decimals of their own those of the page. */
export function regulateRules(rules: FactorRules | undefined, values: { decimalPlaces?: number } | undefined): void {
  // A page with 0 decimals passes this test. Without a number the open rules keep their null.
  if (typeof values?.decimalPlaces !== 'number') return
  // Writes into the rules it is given. With 2 decimals on the page, a null becomes 2, while the 0
  // of `exemplarySheets` and the 1 of `disposalCostPercent` stay. A second run with another number
  // changes nothing, because no null is left.
  for (const rule of Object.values(rules ?? {})) if (rule) rule.decimalPlaces ??= values.decimalPlaces
}
