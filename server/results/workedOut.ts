/**
 * From each figure of a case that somebody has had worked out to what it was worked out from. When one of these has changed since, the
 * figure follows; or it is named as out of date, in the app and on paper, until it is worked out again.
 */
import { figuresSinceEntry } from '../calculation/depreciationData.ts'
import { isOfBid, isSalvageValueOutdated } from './bids.ts'
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { claimFollows, repairOfOthers, typedSalvage } from '../../www/app/results/resultsFormula.ts'
import { memberNamesOf } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { outdatedValuesIn, valuesFoundIn, valuesLessRepairIn } from '../valuation/caseResults.ts'
import { decreasesByOldLosses, deductsOldLosses, deductsOldRepair, findingsOf } from '../valuation/deductedCosts.ts'
import { depreciationTaken, isClaimTold, numberIn, selectedWithDepreciation } from './amounts.ts'
import { isEstimateOutdated } from './estimatedSalvage.ts'
import { followsOthers, isRepairOfOthers, outdatedByHand } from './outdatedByHand.ts'
import { isPriceOfOtherVehicle } from './priceWhenNew.ts'
import { isOfFormerReport } from './reportedCost.ts'
import { outdatedTypedValues } from './typedValue.ts'
import { downtimeOf, rentalClassOf, wantedClassOf, workingDaysIn } from './vehicleFigures.ts'

/** What users correct. */
export type Origin =
  | 'vehicle'
  | 'registration'
  | 'mileage'
  | 'owners'
  | 'previousOwners'
  | 'inspectedCondition'
  | 'lossDate'
  | 'calculation'
  | 'conditionReport'
  | 'relativeValue'
  | 'damage'
  | 'earlierDamage'

export type ResultDoubt = Extract<Doubt['kind'], 'oldValue' | 'oldLoss' | 'oldRepair' | 'oldFigure'>

export interface WorkedOut {
  from: readonly Origin[]
  /**
   * Those members of the case's results that would come out differently by now. One that somebody has changed himself is his. Entries of a
   * valuation have none: they follow.
   */
  outdatedIn?(record: CaseRecord, store: Store): string[]
  /** Says what can be done about them. Most are worked out again where they stand. */
  doubt?: ResultDoubt
}

type Figures = Record<string, string | number>
type LookUp = (record: CaseRecord, store: Store) => Figures | undefined

/** Figures that the server finds in its tables; `keepFigures` remembers what it has found. */
const lookedUp = (names: readonly string[], from: readonly Origin[], now: LookUp) => ({
  from,
  now,
  outdatedIn(record: CaseRecord, store: Store): string[] {
    const found = record.looked_up ?? {}
    const left = names.filter((name) => found[name] !== undefined && record.result.vehicle[name] === found[name])
    const figures = left.length > 0 ? now(record, store) : undefined
    return left.filter((name) => figures?.[name] !== found[name])
  },
})

export const workedOut = {
  repairCostsCalculated: { from: ['calculation'] },
  repairCostsReported: { from: ['conditionReport'] },
  decreaseReported: { from: ['conditionReport'] },
  decreaseCalculated: { from: ['calculation'] },
  numberOfOwners: { from: ['previousOwners'] },
  condition: { from: ['inspectedCondition'] },
  valuationDate: { from: ['lossDate'] },
  catalogueCorrection: { from: ['mileage'] },
  marginInPercent: { from: ['mileage'] },
  values: { from: ['vehicle', 'registration', 'mileage', 'owners'], outdatedIn: outdatedValuesIn, doubt: 'oldValue' },
  valuesLessLosses: {
    from: ['mileage', 'relativeValue'],
    outdatedIn(record, store) {
      const findings = findingsOf(record, store)
      if (decreasesByOldLosses(record, store, findings)) return valuesFoundIn(record)
      return deductsOldLosses(record, store, findings) ? valuesLessRepairIn(record) : []
    },
    doubt: 'oldLoss',
  },
  valuesLessRepair: {
    from: ['damage'],
    outdatedIn: (record, store) => (deductsOldRepair(record, store) ? valuesLessRepairIn(record) : []),
    doubt: 'oldRepair',
  },
  /** Also what was typed beside a calculation: whoever reads both must know that one is older. */
  repairByHand: {
    from: ['calculation'],
    outdatedIn(record, store) {
      const outdated = outdatedByHand(record, store)
      return [
        ...outdated,
        ...(outdated.includes('costs_repair_gross') && isRepairOfOthers(record) ? [repairOfOthers] : []),
        ...(followsOthers(record, outdated) ? [claimFollows] : []),
      ]
    },
  },
  repairOfReport: { from: ['conditionReport'], outdatedIn: outdatedByHand },
  diminutionOfReport: {
    from: ['conditionReport'],
    outdatedIn(record, store) {
      const isOld = isOfFormerReport(store, record, 'reduced_market_value', record.reported_diminution)
      return isOld && isClaimTold(record, 'reduced_market_value') ? ['reduced_market_value'] : []
    },
  },
  /** The web works it out, and somebody enters it in the results. */
  diminution: {
    from: ['calculation'],
    outdatedIn(record, store) {
      if (!isClaimTold(record, 'reduced_market_value')) return []
      const contract = selectedWithDepreciation(store, record)
      const own = numberIn(record.result.calculation.reduced_market_value)
      const worked = contract?.depreciation?.result
      const taken = depreciationTaken(record, worked)
      if (typeof worked === 'number' && [own, taken].includes(worked))
        return figuresSinceEntry(store, contract!, 'en', own) ? ['reduced_market_value'] : []
      // It was corrected on the web since.
      return taken === undefined ? [] : ['reduced_market_value']
    },
  },
  repairDuration: lookedUp(['duration_repair'], ['calculation'], (record, store) => {
    const days = workingDaysIn(store, record)
    return days ? { duration_repair: days + Number(record.looked_up?.added_days ?? 0) } : undefined
  }),
  rentalClass: lookedUp(['rental_car_group'], ['vehicle'], (record) => {
    const rentalClass = rentalClassOf(record)
    return rentalClass ? { rental_car_group: String(rentalClass) } : undefined
  }),
  downtime: lookedUp(
    ['costs_contingency', 'downtime_group', 'downtime_group_excluding_age', 'costs_downtime'],
    ['vehicle', 'registration'],
    downtimeOf,
  ),
  /** What another class costs, also one that somebody has entered, is only known when somebody looks for offers again. */
  rent: lookedUp(['costs_rental_car'], ['vehicle'], (record) => {
    const { costs_rental_car, class_of_rent } = record.looked_up ?? {}
    return wantedClassOf(record) === class_of_rent ? { costs_rental_car: Number(costs_rental_car) } : undefined
  }),
  salvageValue: {
    from: ['vehicle', 'mileage'],
    outdatedIn(record) {
      const amounts = memberNamesOf('price_salvage')
      if (isSalvageValueOutdated(record)) return amounts
      return !isOfBid(record) && isEstimateOutdated(record) ? [...amounts, typedSalvage] : []
    },
  },
  priceWhenNew: {
    from: ['vehicle'],
    outdatedIn: (record) => (isPriceOfOtherVehicle(record) ? memberNamesOf('price_original') : []),
  },
  typedValue: { from: ['vehicle', 'registration', 'mileage', 'earlierDamage'], outdatedIn: outdatedTypedValues },
} satisfies Record<string, WorkedOut>
