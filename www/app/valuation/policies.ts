/*
 * Builds rules for the entity validator, keyed by the path they belong to. The mileage and owner
 * rules ask the valuation when they are run, not when they are built.
 */
import type { Policies, PolicyRule } from '../entities/entityValidator.ts'
import type { CaseValuation } from './caseValuation.ts'

export const holds = (validator: PolicyRule['validator']): PolicyRule => ({ validator, valid: true })

/**
 * Two paths give two rules, each carrying its own path.
 */
export const filled = (...paths: string[]): Policies =>
  Object.fromEntries(paths.map((path) => [path, { ...holds('_NOT_EMPTY_'), path }]))

export const mileagePolicy = (valuation: CaseValuation): Policies => ({
  'vehicle.mileage': holds(() => valuation.isMileageSet()),
})

export const ownersPolicy = (valuation: CaseValuation): Policies => ({
  'vehicle.count_owner': holds(() => valuation.isOwnersCountSet()),
})
