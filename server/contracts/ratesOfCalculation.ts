/**
 * A calculation begins with the rates of the one before, whole, and goes with them until it is calculated itself. So its case holds only what
 * was entered in it, and everything else is worked out when it is asked for.
 */
import { allowedCaseRates, type ContractRates } from '../costRates/caseLocks.ts'
import {
  fillParameters,
  scaled,
  takeTimeUnits,
  unitsPerHourIn,
  usualWages,
  type CaseRates,
} from '../costRates/caseRates.ts'
import { setOf } from '../costRates/limits.ts'
import { lastingRates } from '../costRates/lastingRates.ts'
import { ratesOfSetBehind } from '../costRates/rateSets.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { usualVatOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { changesBetween } from './changesBetween.ts'
import type { Contract } from './contract.ts'
import { startOfContract } from './startOfContract.ts'
import { existingContract } from './toCase.ts'

/** What a contract begins with. */
type Start = ContractRates & Pick<Contract, 'repDbData'>

/** The calculation whose rates this one still has. */
const formerOf = ({ calculations }: CaseRecord, { begun_with, calculated }: CaseRates): Calculation | undefined =>
  calculated ? undefined : calculations.calculations.find(({ id }) => id === begun_with)

export const isFollowing = (record: CaseRecord, calculation: CaseRates): boolean =>
  formerOf(record, calculation) !== undefined

/** What counts where the calculation has no entries of its own. */
export function ratesBehind(store: Store, record: CaseRecord, calculation: CaseRates): Start {
  const former = formerOf(record, calculation)
  if (!former) {
    const known = { clientId: record.client_id, caseId: record.id }
    return existingContract(store, calculation) ?? startOfContract(store, known)
  }
  const before = ratesOf(store, record, former)
  return { ...before, costRateFactors: lastingRates(before.costRateFactors, ratesOfSetBehind(store, before)) }
}

/** By which the calculation is calculated. */
export function ratesOf(store: Store, record: CaseRecord, calculation: CaseRates): Start {
  const behind = ratesBehind(store, record, calculation)
  const { profile, repDbData } = behind
  const costRateFactors = allowedCaseRates(behind, calculation, ratesOfSetBehind(store, behind))
  return { profile, ...setOf(behind), ...(repDbData && { repDbData }), costRateFactors }
}

const hasWages = ({ repair_wages }: CaseRates): boolean => Object.values(repair_wages).some(Boolean)

/** Fills in what counts where nothing was entered. Wages only once there are some: until then the app offers those of a body shop. */
export function showRates<Shown extends CaseRates>(store: Store, record: CaseRecord, calculation: Shown): Shown {
  const former = formerOf(record, calculation)
  const behind = ratesBehind(store, record, calculation)
  if (!calculation.repair_parameters.timeUnitsPerHour) takeTimeUnits(calculation, behind)
  if (former) {
    const before = showRates(store, record, structuredClone(former))
    const { bodyshop_id, bodyshop_detail_id, bodyshop_taken } = before
    Object.assign(calculation, { bodyshop_id, bodyshop_detail_id, bodyshop_taken, ...calculation })
    calculation.repair_parameters.lacquerType ??= before.repair_parameters.lacquerType
    if (hasWages(before))
      calculation.repair_wages = { ...usualWages(calculation, behind.costRateFactors), ...calculation.repair_wages }
  }
  return fillParameters(calculation, behind.costRateFactors, usualVatOf(behind))
}

/** From now on it has rates of its own. */
export function endFollowing(store: Store, record: CaseRecord, calculation: CaseRates): void {
  if (isFollowing(record, calculation)) showRates(store, record, calculation)
  delete calculation.begun_with
}

export const sections = ['repair_parameters', 'repair_wages', 'additional_parameters'] as const

/** Edits the calculation as its page shows it. Only what changes by that is entered. */
export function editShown<Answer>(
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  edit: (shown: Calculation) => Answer,
): Answer {
  const shown = showRates(store, record, structuredClone(calculation))
  const before = structuredClone(shown)
  const answer = edit(shown)
  // Wages in another unit are the same ones.
  before.repair_wages = scaled(before.repair_wages, unitsPerHourIn(before) / unitsPerHourIn(shown))
  const entered = sections.map((section) => {
    const names = Object.keys({ ...calculation[section], ...changesBetween(before[section], shown[section]) })
    const entries = names.map((name) => [name, shown[section][name]] as const)
    return [section, Object.fromEntries(entries.filter(([, value]) => value !== undefined))]
  })
  Object.assign(calculation, changesBetween(before, shown), Object.fromEntries(entered))
  return answer
}
