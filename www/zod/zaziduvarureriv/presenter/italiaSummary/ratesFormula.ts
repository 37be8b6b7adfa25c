/** Where the cost rates keep what the Italian summary shows: the summary writes there, and the server reads there. */
import type { Factor } from '../../model/activityRelatedData.ts'
import { rowIds } from './summaryFormula.ts'

/** "lacquer" stands for the factor of the chosen method. A value is written to all members, and read from the first. */
export type RatePlace = readonly [factor: string, ...members: string[]]

const vevav = 'VevavCalculationFactor'

export const includesMaterial = (lacquer: Factor | null | undefined): boolean =>
  Boolean(lacquer?.wageInclMaterial) && (!lacquer!.wage || lacquer!.calculationType === 1)

/** The misspelt names are the server's. */
export const discountPlaces = (
  lacquer: Factor | null | undefined,
): Readonly<Record<string, RatePlace | undefined>> => ({
  [rowIds.body]: [vevav, 'discountTotalAmountBody'],
  [rowIds.paint]: includesMaterial(lacquer)
    ? ['lacquer', 'discountWageInclMaterial', 'discountWage']
    : ['lacquer', 'discountWage', 'discountWageInclMaterial'],
  [rowIds.mechanic]: [vevav, 'discountTotalAmountMechanic'],
  [rowIds.work]: ['LabourCostFactor', 'discount'],
  [rowIds.parts]: ['SparePartFactor', 'discount'],
  [rowIds.material]: ['lacquer', 'discountMaterial'],
  [rowIds.consumables]: [vevav, 'discountTotalAmountConsumbles'],
  [rowIds.total]: ['CalculationFactor', 'discount'],
  [rowIds.bench]: [vevav, 'discountTotalAmountWrokbench'],
  [rowIds.waste]: [vevav, 'discountTotalAmountDisposal'],
})

/** These are bare numbers. */
export const percentagePlaces: Readonly<Record<string, RatePlace | undefined>> = {
  [rowIds.multiLayer]: [vevav, 'extraChargeOnlyMultiLayerPercent'],
  [rowIds.allLayers]: [vevav, 'extraChargeAllLayersPercent'],
}

export const wagePlaces = (lacquer: Factor | null | undefined): Readonly<Record<string, RatePlace | undefined>> => ({
  [rowIds.body]: ['LabourCostFactor', 'bodyWage1'],
  [rowIds.paint]: ['lacquer', includesMaterial(lacquer) ? 'wageInclMaterial' : 'wage'],
  [rowIds.mechanic]: ['LabourCostFactor', 'mechanicWage1'],
})
