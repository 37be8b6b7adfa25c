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

/** The blocks that the user would miss, and the start of the message keys that say so. */
export const caseBlocks = {
  calculations: 'case.overview.calculations.error.Retrieve',
  media: 'case.media.error.RetrieveFiles',
  participants: 'case.overview.participants.error.Retrieve',
}
export type CaseBlockName = keyof typeof caseBlocks

/** What the overview of a case shows. Every block is filled by an answer of its own. */
export interface CaseView {
  case: CaseRecord | undefined
  /** The case could not be had. */
  hasFailed: boolean
  /** The blocks that could not be had. */
  missing: Set<CaseBlockName>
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
