import { dataHelper } from './dataHelper.ts'

export type LacquerMethod = 'euro' | 'manufacturer' | 'cz' | 'cesvimap' | 'azt' | 'fullyManual' | 'unknown'

/** A wage or discount: the mode tells what the value means. */
export interface FactorValue {
  value?: number | null
  mode?: number | null
}
/** One group of cost rates: property to a plain value or to a value with its mode. */
export type Factor = Record<string, unknown>

export interface CalculationFactor extends Factor {
  selectedLacquerMethod?: number | string | null
  /** 1 when the whole calculation is cross-series. */
  crossSeries?: number | null
  timeUnit?: number | string | null
  timeUnitsPerHour?: number | null
  discount?: FactorValue | null
  additionalCostsFlatAmount?: number | null
  additionalCostsPercent?: number | null
}

type Wage = `${'mechanic' | 'body' | 'electric'}Wage${number}`
export interface LabourCostFactor extends Factor {
  [wage: Wage]: FactorValue | null | undefined
  dentWage?: FactorValue | null
  timeUnitsPerHour?: number | null
  discount?: FactorValue | null
}

export interface SparePartFactor extends Factor {
  discount?: FactorValue | null
  smallSparePartPercentOfWage?: number | null
  surchargeInProtocolOly?: unknown
  surchargeSeparated?: unknown
}

export interface LacquerFactor extends Factor {
  type?: number | string | null
  calculationType?: number | null
  materialMode?: number | null
  wageMode?: number | null
  wageInclMaterialMode?: number | null
  timeUnit?: number | string | null
  timeUnitsPerHour?: number | null
  wage?: FactorValue | null
  wageInclMaterial?: FactorValue | null
  discountWage?: FactorValue | null
  discountWageInclMaterial?: FactorValue | null
  discountMaterial?: FactorValue | null
  materialFlatRatePercent?: number | null
  materialManufSurfacePercent?: number | null
  materialOpelManufStxPrice?: FactorValue | null
  /** How material was charged before the maker paid for some work. */
  beforeGoodwill?: LacquerFactor | null
}

/** Settings of the Italian edition. The names are the server's, letter for letter. */
export type VevavCalculationFactor = Factor &
  Partial<
    Record<
      | 'discountTotalAmount'
      | 'discountTotalAmountBody'
      | 'discountTotalAmountConsumbles'
      | 'discountTotalAmountDisposal'
      | 'discountTotalAmountLacquer'
      | 'discountTotalAmountMechanic'
      | 'discountTotalAmountWork'
      | 'discountTotalAmountWrokbench',
      FactorValue | null
    > &
      Record<'extraChargeAllLayersPercent' | 'extraChargeOnlyMultiLayerPercent', number | null> &
      Record<
        | 'isDeductionCommonWork'
        | 'isDeductionIdenticalParts'
        | 'isDeductionNeighbouringMetalParts'
        | 'isSurchargeDifferingColourShades'
        | 'isSurchargePaintingNeighbouringParts'
        | 'isSurchargeWasteDisposalCosts',
        boolean | null
      >
  >

/** The lacquer methods by their number in the cost rates. */
const lacquerMethods = {
  1: { name: 'euro', factor: 'EuroLacquerFactor' },
  2: { name: 'manufacturer', factor: 'ManufacturerLacquerFactor' },
  3: { name: 'cz', factor: 'CzLacquerFactor' },
  4: { name: 'cesvimap', factor: 'CesvimapLacquerFactor' },
  5: { name: 'azt', factor: 'AztLacquerFactor' },
  6: { name: 'fullyManual', factor: 'FullyManualLacquerFactor' },
} as const
type MethodId = keyof typeof lacquerMethods

/** Without a chosen method the first group of rates that exists decides. */
const order: MethodId[] = [1, 2, 5, 3, 4, 6]

function selectedMethod(): (typeof lacquerMethods)[MethodId] | undefined {
  const id = activityRelatedData.CalculationFactor?.selectedLacquerMethod
  if (id === null || id === undefined) {
    return order.map((method) => lacquerMethods[method]).find(({ factor }) => activityRelatedData[factor])
  }
  const method = lacquerMethods[Number(id) as MethodId] as (typeof lacquerMethods)[MethodId] | undefined
  if (!method) console.warn(`Unknown lacquer method id ${id}`)
  return method
}

/** The cost rates of the open calculation, one member per group. */
export const activityRelatedData = dataHelper.addInitializeData({
  DiscountRuleFactor: null as Factor | null,
  CalculationFactor: null as CalculationFactor | null,
  SparePartFactor: null as SparePartFactor | null,
  LabourCostFactor: null as LabourCostFactor | null,
  EuroLacquerFactor: null as LacquerFactor | null,
  ManufacturerLacquerFactor: null as LacquerFactor | null,
  CzLacquerFactor: null as LacquerFactor | null,
  CesvimapLacquerFactor: null as LacquerFactor | null,
  AztLacquerFactor: null as LacquerFactor | null,
  FullyManualLacquerFactor: null as LacquerFactor | null,
  VevavCalculationFactor: null as VevavCalculationFactor | null,
  WearoutCalculationFactor: null as Factor | null,
  lacquerLayers: null as unknown,

  getLacquerMethod: (): LacquerMethod => selectedMethod()?.name ?? 'unknown',
  /** The rates of the lacquer method in use; a method may be chosen without having any. */
  getSelectedLacquerFactor(): LacquerFactor | null {
    const method = selectedMethod()
    return (method && activityRelatedData[method.factor]) ?? null
  },
})

/** A contract has more groups of rates than the part selection knows. */
export const factorsOfPartSelection = (factors: object): Record<string, unknown> =>
  Object.fromEntries(Object.entries(factors).filter(([name]) => Object.hasOwn(activityRelatedData, name)))

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.activityRelatedData': typeof activityRelatedData
  }
}
