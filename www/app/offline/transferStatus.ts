import { markRaw } from 'vue'
import type { ZavMobilePartSelection } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { TransferParameters } from '../dialogs/messageService.ts'
import type { AppState } from '../shell/appState.ts'
import type { AppEvents } from '../shell/events.ts'

export interface TransferHandle {
  cancel(): void
}

interface TransferStep<Handle = TransferHandle> {
  done: boolean
  downloaded: number
  /** A number, or "100%" where only the share is known. */
  all: number | string
  /** What a cancelled transfer has to stop. */
  transfers: Handle[]
}

/** A contract that is being downloaded, and the timer that asks how far it has come. */
interface ContractDownload {
  notifier: ReturnType<typeof setInterval>
  api: ZavMobilePartSelection
}

/** How far the latest transfer has come. Each transfer begins a new record. */
export interface TransferStatus {
  caseId?: string
  cancel?: boolean
  /** What went wrong, as a message key or a finished text. */
  failure?: string
  /** Is there while a failed transfer can be started again. */
  retry?: () => void
  minions: TransferStep
  casedata: TransferStep
  zidad: TransferStep<ContractDownload> & { contractId?: number }
  media: TransferStep
}

const pollingTime = 250
/** With the event that tells of each thing that has arrived. */
const countedSteps = [
  ['minions', 'download-minions:progress'],
  ['casedata', undefined],
  ['media', 'transfer-media:progress'],
] as const
const newStep = (): TransferStep<never> => ({ done: false, downloaded: 0, all: 0, transfers: [] })

/** Work that the server lacks stays on the device whatever becomes of a transfer. */
async function purgeSent(api: ZavMobilePartSelection, contractId: number): Promise<void> {
  if (!(await api.hasModifications(contractId).catch(() => true))) await api.purgeContract(contractId)
}

/** Keeps the record of transfers, and ends those that the user cancels. */
export function createTransferNotifier({ state, events }: { state: AppState; events: AppEvents }) {
  const status = (): TransferStatus => state.transferStatus as unknown as TransferStatus
  const stopPolling = (): void => status().zidad.transfers.forEach(({ notifier }) => clearInterval(notifier))

  for (const [name, progress] of countedSteps) {
    events.onAppWide(`transfer-${name}:start`, ({ transfers, all }) => {
      Object.assign(status()[name], { all, downloaded: 0 }).transfers.push(...transfers.map(markRaw))
    })
    if (progress) events.onAppWide(progress, () => (status()[name].downloaded += 1))
    events.onAppWide(`transfer-${name}:done`, () => (status()[name].done = true))
  }

  events.onAppWide('transfer-zidad:start', ({ api, total }) => {
    const { zidad } = status()
    Object.assign(zidad, { all: total, downloaded: 0 })
    const notifier = setInterval(() => (zidad.downloaded = api.getProgressTransfer(zidad.contractId!)), pollingTime)
    zidad.transfers.push(markRaw({ notifier, api }))
  })

  events.onAppWide('transfer-zidad:done', (api) => {
    const { zidad } = status()
    api.resetProgressTransfer(zidad.contractId!, 0)
    stopPolling()
    Object.assign(zidad, { downloaded: 100, done: true })
  })

  events.onAppWide('transfer-zidad:cancel', () => {
    const { caseId, zidad } = status()
    stopPolling()
    for (const { api } of zidad.transfers) {
      api.cancelPendingTasks()
      if (!caseId || !zidad.contractId) continue
      purgeSent(api, zidad.contractId).catch((error: unknown) => console.warn('A contract was left over', error))
    }
    events.raise('transfer-minions:cancel')
  })

  return {
    initTransferNotifier(caseId?: string): void {
      const fresh: TransferStatus = {
        ...(caseId !== undefined && { caseId }),
        minions: newStep(),
        casedata: newStep(),
        zidad: newStep(),
        media: newStep(),
      }
      state.transferStatus = { ...fresh }
    },

    cancelDownload({ zidadOnly }: TransferParameters): void {
      status().cancel = true
      events.raise(zidadOnly ? 'transfer-zidad:cancel' : 'transfer-media:cancel')
    },
  }
}
