import type { PageData } from '../../../global/pageRecord.ts'

/** What the server has decided about the older page. */
export interface OlderPageConditions {
  isBrisklane: boolean
  hasFillQuantintyPermission: boolean
  hasTireSelection: boolean
  isCountryGermany: boolean
  withRecalculateBtn: boolean
  displayRecalculateBtn: boolean
  showItalyButtons: boolean
  showAddManual: boolean
  calcType: number
  /** The start parameters of the component, as a query. A contract without drawings has no component. */
  componentParameters?: string
}

export type OlderPageData = PageData & OlderPageConditions

export const panelId = 'pnlGraphicalPartSelection'
