import type { ParticipantData } from '../../entities/participant.ts'
import type { FileRecord } from '../../media/store/types.ts'
import type { Option } from '../../shell/types.ts'
import type { Calculation } from '../calculationsService.ts'
import type { CaseRecord } from '../caseRecord.ts'
import type { CaseSummary } from '../caseService/types.ts'
import type { CaseStateList } from '../caseStatesService.ts'

export interface ShownFile {
  envelope: FileRecord
  /** Its picture is there. */
  isLoaded: boolean
}

/** What the overview of a case shows. Every block is filled by an answer of its own. */
export interface CaseView {
  case: CaseRecord | undefined
  /** The case could not be had. */
  hasFailed: boolean
  caseSummary: CaseSummary
  caseParticipants: ParticipantData[] | undefined
  /** In display order. */
  caseCalculations: Calculation[] | undefined
  /** Missing while the case is on the device. */
  caseStates: CaseStateList | undefined
  hasVehicleNotes: boolean
  assessors: Option[]
  claimTypes: Option[]
  /** By category. */
  mediaFiles: Record<string, ShownFile[]>
  /** By category, how many files are on their way to the server. */
  mediaFilesPreloaders: Record<string, number>
}
