import type { PushFrame } from '../shell/pushSocket.ts'
import type { KeptFile } from './grid/keptFiles.ts'
import type { FileRecord, TransferFailure, TransferSuccess, UploadMetadata } from './store/types.ts'

declare module '../shell/events.ts' {
  interface Notices {
    'files:loaded': undefined
    /** In per cent, with two decimals. */
    'file-transfer:progress': { percentage: string; fileMeta?: UploadMetadata }
    'file-transfer:success': TransferSuccess
    /** Whoever has begun the transfer gets the same failure. */
    'file-transfer:error': TransferFailure
    /** It came with the start of the app, and is kept on the device. */
    'photo:restored': KeptFile
    'socket:media_service.processed': PushFrame<FileRecord | FileRecord[]>
  }
}
