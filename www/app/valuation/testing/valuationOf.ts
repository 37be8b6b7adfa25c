import type { Case } from '../../entities/case.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { CaseValuation, type ValuationNeeds } from '../caseValuation.ts'

/** A valuation over a record, without a server. */
export const valuationOf = (valuation: DataRecord = {}, vehicle: DataRecord = {}): CaseValuation =>
  CaseValuation.create({} as ValuationNeeds, { getId: () => 'case', getProperty: () => undefined } as unknown as Case, {
    valuation,
    vehicle,
  })
