/** Which fields of a case's calculation are which rates of its contract. The wages are in `caseWages.ts`. */
import { usualPointPrice } from '../samples/paintMethods.ts'
import {
  appreciationModes,
  discountEntry,
  discountIn,
  discountModes,
  hasDiscountsByTrade,
  lacquerFactorName,
  modeOf,
  paintMethodOf,
  paintMethods,
  valueOf,
  withRates,
  type CostRates,
  type Factor,
  netAppreciationIn,
} from './rates.ts'

/** By their paths in the calculation; of a choice its code. */
export type Values = Record<string, unknown>

/** Fields that only make sense together, such as an amount and the choice between percent and amount. */
interface Binding {
  /** The fields that hold with these rates, and what they show. Some show an amount without its tax. `usualVat` is the country's. */
  read(rates: CostRates, usualVat: number): Values
  /** Gives the rates that change. */
  write(values: Values, rates: CostRates): CostRates
  /** The fields say which of these count, so they go with any change of them. */
  chosen?: Binding[]
}

const repair = (name: string): string => `repair_parameters/${name}`
const choice = (name: string): string => `additional_parameters/${name}`

/** Stands for the group of the chosen paint method. */
const paint = 'paint'
const [general, parts, labour] = ['CalculationFactor', 'SparePartFactor', 'LabourCostFactor']
const groupName = (group: string, rates: CostRates): string => (group === paint ? lacquerFactorName(rates) : group)
const groupIn = (group: string, rates: CostRates): Factor => rates[groupName(group, rates)] ?? {}
const numberOf = (value: unknown): number | null => valueOf(value) ?? null

function bind(
  group: string,
  read: (factor: Factor, usualVat: number) => Values,
  write: (values: Values, factor: Factor) => Factor,
): Binding {
  return {
    read: (rates, usualVat) => read(groupIn(group, rates), usualVat),
    write: (values, rates) => ({ [groupName(group, rates)]: write(values, groupIn(group, rates)) }),
  }
}

const plain =
  (convert: (value: unknown) => number | boolean | null) =>
  (path: string, group: string, rate: string): Binding =>
    bind(
      group,
      (factor) => ({ [path]: convert(factor[rate]) }),
      (values) => ({ [rate]: convert(values[path]) }),
    )
const number = plain(numberOf)
const flag = plain((value) => value === true)

export const methodPath = repair('lacquerMethod')

export const isPaint = (path: string): boolean => /lacquer/i.test(path)
export const isWage = (path: string): boolean => path.startsWith('repair_wages/')

export const paintMethod: Binding = {
  read: (rates) => ({ [methodPath]: paintMethodOf(rates) }),
  write(values): CostRates {
    const index = paintMethods.findIndex((name) => name === values[methodPath])
    return index < 0 ? {} : { [general]: { selectedLacquerMethod: index + 1 } }
  },
}

/** A field that another method hides must not count there. */
const under = (wanted: string[], bindings: Binding[]): Binding[] =>
  bindings.map(({ read, write }) => ({
    read: (rates, usualVat) => (wanted.includes(paintMethodOf(rates)) ? read(rates, usualVat) : {}),
    write,
  }))

export const typePath = repair('lacquerType')

/** A case may be without a paint type; its contract then keeps the one it has. */
const paintType = bind(
  paint,
  ({ type }) => ({ [typePath]: type ?? null }),
  (values) => (values[typePath] ? { type: String(values[typePath]) } : {}),
)

const additionsIn = ({ addition }: Factor): unknown[] => [addition ?? []].flat()
function withAddition(factor: Factor, code: string, isChosen: boolean): unknown[] {
  const chosen = additionsIn(factor)
  return isChosen ? [...new Set([...chosen, code])] : chosen.filter((other) => other !== code)
}

const addition = (path: string, code: string): Binding =>
  bind(
    paint,
    (factor) => ({ [path]: additionsIn(factor).includes(code) }),
    (values, factor) => ({ addition: withAddition(factor, code, values[path] === true) }),
  )

/** A case has only the count, and 0 for an addition that is not chosen. */
const countedAddition = (path: string, code: string, rate: string): Binding =>
  bind(
    paint,
    (factor) => ({ [path]: additionsIn(factor).includes(code) ? numberOf(factor[rate]) : null }),
    (values, factor) => {
      const times = numberOf(values[path]) || null
      return { addition: withAddition(factor, code, times !== null), [rate]: times }
    },
  )

const perPoint = repair('lacquerMaterialChargePerPoint')
/** The form of a contract asks for whatever its rates hold, so they get this one only when it is entered. */
const costPerPoint = bind(
  paint,
  (factor) => ({ [perPoint]: numberOf(factor.materialPerPointCost) }),
  (values, factor) => {
    const cost = numberOf(values[perPoint])
    if ('materialPerPointCost' in factor) return { materialPerPointCost: cost }
    return cost === null ? {} : { materialPerPointCost: cost, materialPerPointDefaultValue: usualPointPrice }
  },
)

const mixing = repair('lacquerAdjustmentMixingColours')
/** This method knows only whether the colour is mixed, not how often. */
const mixedOnce = bind(
  paint,
  (factor) => ({ [mixing]: additionsIn(factor).includes('A') ? 1 : null }),
  (values, factor) => ({ addition: withAddition(factor, 'A', Boolean(numberOf(values[mixing]))) }),
)

/** Whether the wage includes the material, and whether it is a lump sum. */
const [includes, labourType] = [choice('selLacquerManufacturer'), choice('selLacquerManufacturerSeparatedLabour')]
const paintCharge = bind(
  paint,
  ({ calculationType, wageMode, wageInclMaterialMode }) => ({
    [includes]: Number(calculationType ?? 0),
    [labourType]: Number((calculationType === 1 ? wageInclMaterialMode : wageMode) ?? 0),
  }),
  (values) => {
    const mode = Number(values[labourType] ?? 0)
    return { calculationType: Number(values[includes] ?? 0), wageMode: mode, wageInclMaterialMode: mode }
  },
)

/** A case has one for each method: whether the material is charged as listed. */
export const materialChoices: Record<string, string | undefined> = {
  manufacturer: choice('selLacquerManufacturerSeparatedMaterial'),
  azt: choice('selLacquerAztSeparated'),
  euro: choice('selLacquerEuroSeparatedMaterial'),
}

/** Fields for one and the same rate, by the paint method that shows them. */
export const fieldsByMethod: Record<string, string | undefined>[] = [
  materialChoices,
  {
    manufacturer: repair('lacquerLeadTimePercentage'),
    azt: repair('lacquerLeadTimeMetal'),
    euro: repair('lacquerLeadTimeMetal'),
  },
]

/** What is charged in place of listed material: 1 an amount, otherwise a share of the wage. */
const lumpSumType = choice('selLacquerManufacturerSeparatedMaterialLumpsum')
/** A contract has one mode for both choices: 0 as listed, 1 a share of the wage, 2 an amount. */
const material = (path: string): Binding =>
  bind(
    paint,
    ({ materialMode }) =>
      materialMode === 1 || materialMode === 2 ? { [path]: 1, [lumpSumType]: materialMode - 1 } : { [path]: 0 },
    (values) => ({ materialMode: values[path] === 1 ? 1 + Number(values[lumpSumType] ?? 0) : 0 }),
  )

interface Reduction extends Binding {
  /** Of its percentage and its amount. */
  paths: string[]
  isSet(rates: CostRates): boolean
}

/** In a case, choice 1 is an amount and every other a percentage. */
function reduction(type: string, percent: string, amount: string, group: string, rate: string): Reduction {
  const pathOf = (isAmount: boolean): string => repair(isAmount ? amount : percent)
  const read = (factor: Factor): Values => {
    const isAmount = modeOf(factor[rate]) === discountModes.amount
    return { [choice(type)]: Number(isAmount), [pathOf(isAmount)]: numberOf(discountIn(factor, rate)) }
  }
  const write = (values: Values, factor: Factor): Factor => {
    const isAmount = values[choice(type)] === 1
    const mode = discountModes[isAmount ? 'amount' : 'percent']
    return discountEntry(factor, rate, { value: numberOf(values[pathOf(isAmount)]), mode })
  }
  const paths = [pathOf(false), pathOf(true)]
  return {
    ...bind(group, read, write),
    paths,
    isSet: (rates) => Boolean(valueOf(discountIn(groupIn(group, rates), rate))),
  }
}

const [singleItems, oneTotal] = [1, 2]

interface Scope {
  /** Of the choice between one total and single items. */
  path: string
  total: Reduction
  items: Reduction[]
}

/** On the web, both can be entered. Then both count, until somebody makes the choice. */
const choiceOf = ({ path, total, items }: Scope): Binding => ({
  read(rates) {
    const [hasTotal, hasItems] = [total.isSet(rates), items.some(({ isSet }) => isSet(rates))]
    return { [path]: hasTotal && hasItems ? null : hasItems ? singleItems : oneTotal }
  },
  write: () => ({}),
  chosen: [total, ...items],
})

const discountOf = (type: string, field: string, group: string, rate: string): Reduction =>
  reduction(`selAppreciation${type}`, `${field}DiscountPercentage`, `${field}DiscountAmount`, group, rate)
const labourDiscount = discountOf('Wages', 'repairWage', labour, 'discount')
const labourDiscountsByTrade = ['discountTotalAmountBody', 'discountTotalAmountMechanic'].map((rate) =>
  discountOf('Wages', 'repairWage', 'VevavCalculationFactor', rate),
)

/**
 * In an Italian contract the discount on labour is one on all work, painting too. So a percentage goes to the trades, unless it corrects
 * one that the rate set or the result has given on all work. An amount can't be shared between them, and is taken off once.
 */
const discountOnLabour: Reduction = {
  paths: labourDiscount.paths,
  isSet: (rates) => [labourDiscount, ...labourDiscountsByTrade].some((own) => own.isSet(rates)),
  read(rates, usualVat) {
    const held = [labourDiscount, ...labourDiscountsByTrade].find((own) => own.isSet(rates))
    return (held ?? labourDiscount).read(rates, usualVat)
  },
  write(values, rates) {
    if (!hasDiscountsByTrade(rates)) return labourDiscount.write(values, rates)
    const isShared = values[choice('selAppreciationWages')] !== 1
    const corrected = labourDiscount.write(values, rates)
    const isOnAllWork = [rates, corrected].every(
      (own) => labourDiscount.isSet(own) && modeOf(own.LabourCostFactor!.discount) === discountModes.percent,
    )
    if (isOnAllWork) return corrected
    const changes = labourDiscountsByTrade.map((own) => own.write(isShared ? values : {}, rates).VevavCalculationFactor)
    return {
      ...labourDiscount.write(isShared ? {} : values, rates),
      VevavCalculationFactor: Object.assign({}, ...changes) as Factor,
    }
  },
}

const discounts: Scope = {
  path: choice('selDiscountSingleTotal'),
  total: reduction('selDiscount', 'discountPercentage', 'discountAmount', general, 'discount'),
  items: [
    reduction(
      'selAppreciationLacquerComplete',
      'lacquerPaintWorkDiscountPercentage',
      'lacquerCompleteDiscountAmount',
      paint,
      'discountWageInclMaterial',
    ),
    discountOf('LacquerMaterial', 'lacquerMaterial', paint, 'discountMaterial'),
    discountOf('LacquerWages', 'lacquerWage', paint, 'discountWage'),
    discountOf('Parts', 'parts', parts, 'discount'),
    discountOnLabour,
  ],
}

const newForOldOf = (type: string, field: string, group: string): Reduction =>
  reduction(`sel${type}NFO`, `${field}NFOPercent`, `${field}NFOAmount`, group, 'newForOld')
const newForOld: Scope = {
  path: choice('selNFOSingleTotal'),
  total: newForOldOf('Total', 'total', general),
  items: [newForOldOf('Lacquer', 'lacquer', paint), newForOldOf('Parts', 'parts', parts)],
}

const scopes = [discounts, newForOld]

/** What is entered for the other side of a choice waits there until that is chosen again. */
export const setAsideBy = (values: Values): string[] =>
  scopes.flatMap(({ path, total, items }) => {
    const others = { [singleItems]: [total], [oneTotal]: items }[Number(values[path])] ?? []
    return others.flatMap(({ paths }) => paths)
  })

const improvement = repair('totalValueImprovementAmount')
const appreciation = bind(
  general,
  (factor, usualVat) => ({
    [improvement]: netAppreciationIn(factor, valueOf(factor.vatRate) ?? usualVat) ?? null,
  }),
  (values) => ({ appreciation: { value: numberOf(values[improvement]), mode: appreciationModes.net } }),
)

/** The paint method comes first: it says which group the other paint fields belong to. */
export const bindings: Binding[] = [
  paintMethod,
  paintType,
  paintCharge,
  number(repair('lacquerWorkFlatrate'), paint, 'wageFlatRate'),
  number(repair('lacquerCompleteFlatrate'), paint, 'wageInclMaterialFlatRate'),
  number(repair('lacquerMaterialPercentage'), paint, 'materialFlatRatePercent'),
  number(repair('lacquerMaterialFlatrate'), paint, 'materialFlatRateAbsolute'),
  flag(repair('lacquerWithForcedDisassembly'), paint, 'isLacquerAssemblyWhenRemoved'),
  ...under(
    ['manufacturer'],
    [
      material(materialChoices.manufacturer!),
      addition(repair('lacquerAquaPremium'), 'P'),
      number(repair('lacquerLeadTimePercentage'), paint, 'preparationTimePercent'),
      number(repair('lacquerMaterialConstant'), paint, 'materialManufConstantPrice'),
      ...[1, 2, 3, 4].map((level) =>
        number(repair(`lacquerLevelPrice${level}`), paint, `materialManufSt${level}Price`),
      ),
    ],
  ),
  ...under(
    ['manufacturer', 'azt', 'euro'],
    [
      countedAddition(repair('lacquerAdjustmentExemplarySheets'), 'B', 'exemplarySheets'),
      flag(repair('lacquerAdditionTwoColor'), paint, 'isSurchargeForSecondColor'),
    ],
  ),
  ...under(['azt'], [material(materialChoices.azt!), countedAddition(mixing, 'A', 'colourMixCounter')]),
  ...under(
    ['euro'],
    [
      material(materialChoices.euro!),
      costPerPoint,
      mixedOnce,
      flag(repair('lacquerReducedLeadTime'), paint, 'isReducedPreparationTime'),
      flag(repair('lacquerWithRack'), paint, 'isFrameworkUse'),
      number(repair('lacquerCoveringPanes'), paint, 'maskingWorkGlassCount'),
      number(repair('lacquerMattBlackWindowFrames'), paint, 'matBlackWindowFrameCount'),
    ],
  ),
  ...under(
    ['azt', 'euro'],
    [
      number(repair('lacquerMaterialIndex'), paint, 'materialIndex'),
      number(repair('specialLacquerAward'), paint, 'materialSpecialLacquer'),
      number(repair('lacquerDisposalCosts'), paint, 'disposalCostPercent'),
      number(repair('lacquerLeadTimeMetal'), paint, 'preparationTimePercent'),
      number(repair('lacquerLeadTimePlastic'), paint, 'preparationTimePlasticPercent'),
      number(repair('lacquerCoveringDismountedPlastic'), paint, 'maskingWorkPlasticCount'),
      flag(repair('lacquerDismountedPrelacquer'), paint, 'isApplyUndercoatLacquerWhenRemoved'),
      flag(repair('lacquerPlasticMounted'), paint, 'isLacquerPlasticWhenFitted'),
    ],
  ),

  flag(repair('indicatorIsGlassCalculation'), general, 'isGlassCalculation'),
  flag(repair('indicatorGlassCalculationWithoutWork'), general, 'isGlassCalculationWithoutWork'),
  flag(repair('longWorkDescriptions'), general, 'showLongWorkStrings'),
  flag(repair('allIncludedWork'), general, 'showAllIncludedWork'),
  number(repair('partsCorrection'), parts, 'increaseDecrease'),
  number(repair('consumablesType'), parts, 'smallSparePartCalculationModel'),
  number(repair('consumablesPercentage'), parts, 'smallSparePartPercentOfPart'),
  number(repair('consumablesWagePercentage'), parts, 'smallSparePartPercentOfWage'),
  number(repair('consumablesFlatAmount'), parts, 'smallSparePartFlatRatePrice'),
  number(repair('procurementCosts'), parts, 'procurementCost'),
  number(repair('procurementCostsBodyInWhite'), parts, 'bodyInWhiteProcurementCost'),
  number(repair('procurementCostsAlignmentBrackets'), parts, 'bracketSetProcurementCost'),
  number(repair('rentingCostsAlignmentBrackets'), parts, 'bracketSetRentCost'),
  number('vehicle_transfer_costs', general, 'vehicleTransferCost'),
  ...scopes.flatMap((scope) => [scope.total, ...scope.items, choiceOf(scope)]),
  appreciation,
  plain((use) => numberOf(use) ?? 0)(choice('selValueImprovement'), general, 'appreciationUse'),
  number(repair('totalPredamageAmount'), general, 'preDamageTotal'),
]

/** What the fields write that a case may also be without. */
const someValues: Values = { [typePath]: '2', [perPoint]: 1 }

/** The rates for which a case has fields, by their factor, beside the wages. */
function ratesInCase(rates: CostRates, usualVat: number): CostRates {
  const isShown = ({ read }: Binding): boolean => Object.keys(read(rates, usualVat)).length > 0
  const written = bindings.filter(isShown).map(({ write }) => write(someValues, rates))
  return written.reduce(withRates, {})
}

/** Those of the paint method. */
export const paintRatesInCase = (rates: CostRates, usualVat: number): string[] =>
  Object.keys(ratesInCase(rates, usualVat)[lacquerFactorName(rates)] ?? {})
