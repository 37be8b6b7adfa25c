import type { ConditionReportServices } from '../services.ts'
import type { ReportPage } from './reportPage.ts'

export interface TabContext {
  services: ConditionReportServices
  page: ReportPage
  /** Waits for the saves of the fields, and gives whether the server has them all. */
  areEntriesSaved: () => Promise<boolean>
  /** The same under the wait panel, before work that would be wrong without them; the user is told what holds it up. */
  afterSaves: () => Promise<boolean>
}
