/*
 * Builds a `CaseValuation` from plain records, with an empty object for its services and a
 * two-method stub for its case, so rules can be tested on data alone.
 */
import type { Case } from '../../entities/case.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { CaseValuation, type ValuationNeeds } from '../caseValuation.ts'

/**
 * A tax rate of 19 is the one case property that has a value here; other paths give undefined.
 */
const getProperty = (path: string): unknown => (path === 'result.vehicle.tax_percentage' ? 19 : undefined)

/** A valuation over a record, without a server. */
export const valuationOf = (valuation: DataRecord = {}, vehicle: DataRecord = {}): CaseValuation =>
  CaseValuation.create({} as ValuationNeeds, { getId: () => 'case', getProperty } as unknown as Case, {
    valuation,
    vehicle,
  })
