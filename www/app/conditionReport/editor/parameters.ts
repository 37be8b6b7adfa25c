import type { Calculation } from '../../case/calculationsService.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { Translations } from '../../entities/translatableEntity.ts'
import type { NoticeWith } from '../../shell/events.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { ProcessDefinitionsCollection } from '../entities/definitions.ts'
import type { ReportPage } from '../tab/reportPage.ts'
import type { PositionRecord } from '../types.ts'

/** Where the editor stands. */
export interface OpenedCheckPosition {
  processDefinitionId: string | number
  positionIndex: number
  slideIndex: number
}

/** The description, and the calculation with the photos. */
export type EditorTab = 'tab1' | 'tab2'

/** What the editor's notices bring. */
export interface EditorAnswer {
  data: PositionRecord
  returnData?: unknown
}

/** The entities are the tab's own, so it shows at once what the editor changes. */
export interface EditorParameters extends OpenedCheckPosition {
  checkPositionId: string
  position: PositionRecord
  positions: CheckPosition[]
  processDefinitions: ProcessDefinitionsCollection
  caseData: CaseRecord
  calculationData: Calculation | null
  relative_vehicle_value: ReportPage['masterData']['relative_vehicle_value']
  commentGreen: Translations
  scope: Pick<ReportPage, 'slider' | 'caseData' | 'scheme'>
  activeTab?: EditorTab
  events: { ok: NoticeWith<EditorAnswer>; cancel?: NoticeWith<EditorAnswer> }
  /** Comes back with the events. */
  returnData?: unknown
  /** Which closing button the footer offers; OK unless said otherwise. */
  okButton?: boolean
  continueButton?: boolean
  continueButtonTranslationKey?: string
  cancelButtonTranslationKey?: string
}
