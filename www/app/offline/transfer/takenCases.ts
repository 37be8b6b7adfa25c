import { watch } from 'vue'
import type { LockData } from '../../case/caseService/types.ts'
import { endOfTyping } from '../../dialogs/endOfTyping.ts'
import type { AppState } from '../../shell/appState.ts'
import type { AppEvents } from '../../shell/events.ts'
import type { Navigation } from '../../shell/navigation.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import { serverToken, type StorageService } from '../../shell/storageService.ts'
import type { CaseOffline } from '../store/caseOffline.ts'

interface Needs {
  state: Pick<AppState, 'online'>
  events: AppEvents
  storage: Pick<StorageService, 'getStorage'>
  server: Pick<ServerRequests, 'get'>
  navigation: Pick<Navigation, 'caseId' | 'reload' | 'services'>
  caseOffline: CaseOffline
}

/** Calls back whenever the server can be reached again. Its events outlive a short loss of the connection, and then say nothing. */
export function whenReachable({ state, events }: Pick<Needs, 'state' | 'events'>, act: () => void): void {
  events.onAppWide('socket:connect', act)
  watch(
    () => state.online,
    (isOnline) => isOnline && act(),
  )
}

/** A colleague can take a case back from the device that has it. Its user must not learn that only when he sends his work. */
export function tellOfTakenCases(needs: Needs): void {
  const { caseOffline, events, navigation, server, storage } = needs
  const telling = new Set<string>()

  /** After an upload whose answer was lost, the server no longer counts the case as offline, but still takes it. */
  function isOnlyHere(caseId: string): boolean {
    const record = caseOffline.getCaseById(caseId)
    if (!record || record.deletable || telling.has(caseId)) return false
    return !record.uploaded?.begun && !record.uploaded?.takenAway
  }

  async function look(caseId: string, takenBy?: string): Promise<void> {
    const { lockdata } = await server.get<{ lockdata?: LockData }>('caseLock', { id: caseId })
    const isOwn = lockdata?.case_offline && lockdata.case_offline_user_id === storage.getStorage().user?.id
    if (!lockdata || isOwn || !isOnlyHere(caseId)) return
    const number = caseOffline.getCaseById(caseId)?.admin_data?.case_no
    const { i18nService, messageService } = navigation.services!
    const name = takenBy ?? lockdata.lock_user_name ?? lockdata.case_offline_user_name
    const text = i18nService.translate('anywhere.takenAway.Text', {
      name: name ?? i18nService.translate('case.lock.somebody'),
      number,
    })
    telling.add(caseId)
    try {
      await endOfTyping()
      await messageService.confirm('anywhere.takenAway.Title', text, { onlyOk: true, staysOnPageChange: true })
      caseOffline.replaceCaseProperty(caseId, 'uploaded.takenAway', true)
    } finally {
      telling.delete(caseId)
    }
    // Its pages can only be read from now on.
    if (navigation.caseId === caseId) await navigation.reload()
  }

  function lookAtAll(takenBy?: string): void {
    if (!serverToken(storage.getStorage())) return
    for (const { id } of caseOffline.find() ?? [])
      if (isOnlyHere(id))
        look(id, takenBy).catch((error: unknown) => console.warn('The lock of a stored case could not be read', error))
  }
  whenReachable(needs, () => lookAtAll())
  events.onAppWide('socket:caseLockTakeOver', ({ message }) => lookAtAll(message))
}
