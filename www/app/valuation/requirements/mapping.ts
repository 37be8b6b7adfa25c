/*
 * Translates the server's requirements into sections of the dialog, each with a place in the order
 * and, where the user can fix the matter right there, the checks that must pass. The controller
 * calls entriesFor on each build, runs the checks functions to collect policies for its validator,
 * and sorts the sections by order.
 */
import type { Policies } from '../../entities/entityValidator.ts'
import type { MileageUnitApi } from '../../vehicle/mileage/controls/controls.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { filled, holds, mileagePolicy, ownersPolicy } from '../policies.ts'
import type { ValuationIssue } from '../types.ts'

/**
 * A policy key by which the controller tells the unit problem from other failures, as it alone can
 * be solved by a manual valuation.
 */
export const unitCheck = 'vehicle.mileage_unit'

/** Only a manual valuation takes another unit than kilometres. */
const validateMilageUnits = (valuation: CaseValuation, { getMileageUnit }: MileageUnitApi): boolean =>
  valuation.isManual() || !getMileageUnit || getMileageUnit()?.code === 'km'

/** A section of the dialog. */
export type Template =
  | 'valuation_date'
  | 'vehicle_first_registration'
  | 'mileage'
  | 'count_owner'
  | 'original_price_without_equipment'
  | 'base_price'
  | 'tire_data'
  | 'hgv_data'
  | 'equipment_data'

interface Entry {
  template: Template
  order: number
  /**
   * Without checks, as for AXLE, the section is shown but does not hold Continue back.
   */
  checks?: (valuation: CaseValuation, unitApi: MileageUnitApi) => Policies
}

/** By area; within the valuation's own, by field. */
const mapping: Partial<Record<string, Entry>> = {
  'VALUATION/valuation_date': { template: 'valuation_date', order: 0, checks: () => filled('valuation.date') },
  'VALUATION/vehicle_first_registration': {
    template: 'vehicle_first_registration',
    order: 1,
    checks: () => filled('vehicle.first_registration'),
  },
  'VALUATION/mileage': {
    template: 'mileage',
    order: 2,
    checks: (valuation, unitApi) => ({
      ...mileagePolicy(valuation),
      [unitCheck]: holds(() => validateMilageUnits(valuation, unitApi)),
    }),
  },
  'VALUATION/count_owner': { template: 'count_owner', order: 3, checks: ownersPolicy },
  'VALUATION/valuation_original_price_without_equipment': {
    template: 'original_price_without_equipment',
    order: 4,
    checks: () => filled('valuation.original_price_without_equipment'),
  },
  'VALUATION/valuation_base_price': { template: 'base_price', order: 5, checks: () => filled('valuation.base_price') },
  AXLE: { template: 'tire_data', order: 7 },
  HGV: { template: 'hgv_data', order: 8 },
  EQUIPMENT: { template: 'equipment_data', order: 9 },
}

/** In the order of the list: one for each requirement of the valuation's own, and one for each other area. */
export const entriesFor = (requirements: ValuationIssue[]): (Entry & { requirement: ValuationIssue })[] =>
  requirements.flatMap((requirement, index) => {
    const { location, field } = requirement
    const isOwn = location === 'VALUATION'
    // Keeps the first of an area: in AXLE, mileage, AXLE the third finds index 0 before its own 2
    // and is dropped.
    if (!isOwn && requirements.findIndex((other) => other.location === location) < index) return []
    const name = isOwn ? `${location}/${field}` : location
    // The own-property test keeps a name such as "constructor" from finding something inherited.
    const entry = Object.hasOwn(mapping, name) ? mapping[name] : undefined
    if (!entry) console.warn(`The dialog of missing data has nothing for ${name}`)
    return entry ? { ...entry, requirement } : []
  })
