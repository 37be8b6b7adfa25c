import type { CaseRow } from '../../dashboard/overviewRows.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { FileRecord } from '../../media/store/types.ts'

/** A queued edit, in the form of the call that would have made it on the server. */
export interface OfflineChange {
  service: string
  method: string
  params: unknown[]
}

/** A file of a stored case. The `link` of a photo that lies on the device comes from `fileSystem`. */
export interface StoredFile extends FileRecord {
  isLoaded?: boolean
  /** It was picked on this device. */
  local?: boolean
}
/** By category: "PHOTO", "VIDEO", "AUDIO", "MISC". */
export type StoredFiles = Partial<Record<string, StoredFile[]>>

/** A case on the device: the record as the server sent it, with what was entered since and the device's own members. */
export interface OfflineCase extends DataRecord {
  id: string
  client_id?: string
  admin_data?: DataRecord
  vehicle_data?: DataRecord
  participants?: DataRecord & { participants?: DataRecord[] }
  calculations?: DataRecord & {
    selected?: string | null
    calculations?: DataRecord[]
    selectedCalculation?: DataRecord
  }
  notes?: DataRecord[]
  dorozodu?: DataRecord | null
  dashboardRow?: CaseRow
  /** Names this copy of the case to the server. */
  transferId?: string
  mediaFiles?: StoredFiles
  /** Deleted here, and still to be deleted on the server. */
  mediaTrash?: StoredFiles
  changes?: Record<string, OfflineChange>
  /** It is being removed, or its upload was refused and the user kept it. */
  deletable?: boolean
  /**
   * How far the case has got on its way back. Once it is `written` the server's case counts, and no page works on this record.
   * `takenAway`: the user knows that somebody works on it elsewhere.
   */
  uploaded?: { begun?: boolean; written?: boolean; photos?: boolean; contract?: boolean; takenAway?: boolean }
}

/** An answer that was fetched with a case. */
export interface CaseMinion {
  caseId: string
  type: string
  data: unknown
}

/** An answer that holds for all cases, fetched at the sign-in. */
export interface GeneralEntry {
  key: string
  data: unknown
}
