import type { CaseRecord } from '../../case/caseRecord.ts'
import type { CaseRow } from '../../dashboard/overviewRows.ts'
import type { AppState } from '../../shell/appState.ts'
import type { AppEvents } from '../../shell/events.ts'
import type { Navigation } from '../../shell/navigation.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { StorageService } from '../../shell/storageService.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import type { OfflineCase } from '../store/types.ts'
import { createTransferNotifier } from '../transferStatus.ts'
import { OfflineMarks } from './offlineMarks.ts'
import { tellOfTakenCases, whenReachable } from './takenCases.ts'

interface Needs {
  state: AppState
  events: AppEvents
  storage: StorageService
  server: ServerRequests
  navigation: Navigation
  caseOffline: CaseOffline
}

export interface CaseAnywhere extends ReturnType<typeof createTransferNotifier> {
  /** Switches that leave the contract, or the photos, out of every transfer. */
  noZidad: boolean
  noMedia: boolean
  offlineMarks: OfflineMarks
  toOffline(caseId?: string): boolean
  getOfflineCases(): OfflineCase[] | undefined
  getOfflineCaseById(caseId: string): CaseRecord | undefined
  isAvailableForDownload(row: CaseRow): boolean
  isAvailableForUpload(caseId: string): boolean
  /** The server takes no more work on the stored case, as far as the user knows: it has refused it, or a colleague has it now. */
  isLost(caseId: string): boolean
  /** An upload was begun and did not come to its end. */
  isSentInPart(caseId: string): boolean
  /** Takes the case onto the device, or brings it back. The user is told of whatever goes wrong. */
  toggleOfflineState(row: CaseRow, reload?: boolean): Promise<void>
  /** Drops a stored case with all that was entered offline. */
  remove(caseId: string): Promise<void>
}

/** Moves cases between the server and the device. The code of the transfers is fetched with the first one. */
export function createCaseAnywhere(needs: Needs): CaseAnywhere {
  const { caseOffline, navigation } = needs
  const offlineMarks = new OfflineMarks(needs)
  const transfers = async () => (await import('./services.ts')).withTransfers(navigation.services!)
  whenReachable(needs, () => void offlineMarks.releaseGivenUp())
  tellOfTakenCases(needs)

  return {
    ...createTransferNotifier(needs),
    noZidad: false,
    noMedia: false,
    offlineMarks,
    toOffline: (caseId) => caseOffline.toOffline(caseId),
    getOfflineCases: () => (caseOffline.isAnywhereUser() ? (caseOffline.find() ?? []) : undefined),
    getOfflineCaseById: (caseId) => (caseOffline.getCaseById(caseId) ?? undefined) as CaseRecord | undefined,
    isAvailableForDownload: (row) => row.case_offline !== 'true' || offlineMarks.has(row.id),
    isAvailableForUpload: (caseId) => caseOffline.find({ id: caseId })?.some(({ deletable }) => !deletable) ?? false,
    isLost: (caseId) =>
      caseOffline.find({ id: caseId })?.some(({ deletable, uploaded }) => deletable || uploaded?.takenAway) ?? false,
    isSentInPart: (caseId) => caseOffline.find({ id: caseId })?.some(({ uploaded }) => uploaded?.begun) ?? false,
    toggleOfflineState: (row, reload = false) =>
      transfers()
        .then(({ toggleOfflineState }) => toggleOfflineState(row, reload))
        .catch(navigation.services!.reportFailure),
    remove: async (caseId) => (await transfers()).remove(caseId),
  }
}
