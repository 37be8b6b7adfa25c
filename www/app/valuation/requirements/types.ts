import type { CaseValuation } from '../caseValuation.ts'
import type { ValuationIssue } from '../types.ts'

export interface RequirementsParameters {
  caseValuation: CaseValuation
  missingRequirements: ValuationIssue[]
  target: string
  /** The server is asked again before the user may go on. */
  mandatory: boolean
  /** Message keys. */
  title: string
  text: string
}

/** False: go on. True: go on, but the valuation has become a manual one and must be loaded again. */
export type RequirementsResult = boolean | 'USER_CANCEL'
