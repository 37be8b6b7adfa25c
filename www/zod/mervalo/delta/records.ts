/** Only types stand here, which page and server share. */

export interface ProtocolRow {
  deltaHerstell?: string
  deltaPreisdatum?: string
  deltaVersion?: string
  deltaStatus?: string
  deltaDatabaseVersion?: string
}

export interface TaskSettings {
  /** "A" is the automatic import, "M" the price check. */
  taskType: '' | 'A' | 'M' | 'AM'
  /** "HH:mm" */
  taskTime: string
  /** Minutes. */
  taskInterval: number
}

export interface DeltaUpdateData extends TaskSettings {
  pageComponentDef: string
  filesUpdates: ProtocolRow[]
  executingUpdateTask?: boolean
}

export interface DeltaReply {
  data: DeltaUpdateData
  executeDupOK?: string
  executeDupError?: string
  totalPendingUpdates?: number
}
