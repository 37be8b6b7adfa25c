/*
 * Declares which data each notice about offline transfers carries, and holds types alone, so
 * nothing of it runs. A step begins with `start`, may report progress, and ends with `done`,
 * `cancel` or, for media, `incomplete`. `undefined` marks a notice that carries no data.
 */
import type { ZavMobilePartSelection } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { OfflineCase } from './store/types.ts'
import type { TransferHandle } from './transferStatus.ts'
import type { Credentials } from './velmoraZidadOffline.ts'

interface StartedStep {
  /** What a cancel has to stop. */
  transfers: TransferHandle[]
  all: number
}

/**
 * One shape serves both directions: a finished download carries it, and so may the progress of a
 * media transfer.
 */
interface StoredPhoto {
  localPath: string
  idx: number
}

/**
 * This merges into the `Notices` interface of the events module, so the path has to keep pointing
 * there, and an added name becomes known wherever that interface is used.
 */
declare module '../shell/events.ts' {
  interface Notices {
    'transfer-minions:start': StartedStep
    'download-minions:progress': undefined
    'transfer-minions:done': undefined
    'transfer-minions:cancel': undefined

    'transfer-casedata:start': StartedStep
    'transfer-casedata:done': OfflineCase
    'transfer-casedata:cancel': undefined

    'transfer-zidad:start': { api: ZavMobilePartSelection; total: string }
    'transfer-zidad:done': ZavMobilePartSelection
    'transfer-zidad:cancel': undefined

    'transfer-media:start': StartedStep
    /** Without data the photo has reached the server. */
    'transfer-media:progress': StoredPhoto | undefined
    'transfer-media:done': undefined
    'transfer-media:incomplete': object
    'transfer-media:cancel': undefined
    'uploading-images:incomplete': object
    'downloading-image:done': StoredPhoto

    'download-case:done': undefined
    'download-case:failed': { error: unknown }
    'upload-case:done': undefined
    'upload-case:failed': undefined
    'drop-case:done': undefined
    'confirm-offline-delete:ok': ModalDialogData
    'confirm-offline-delete:cancel': ModalDialogData

    'zav-credentials:available': Credentials
    'zav-credentials:error': unknown
    'zav-fetch:success': unknown
    'zav-fetch:error': unknown
  }
}
