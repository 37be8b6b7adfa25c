import { CASE_LOCK_SOURCE, type LockData } from '../../case/caseService/types.ts'
import type { CaseRow } from '../../dashboard/overviewRows.ts'
import type { MediaServices } from '../../media/services.ts'
import { onlineOf } from '../../shell/offlineRouting.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { makeAvailableOffline } from './download.ts'
import { syncAndRemove } from './upload.ts'

const locked = 'anywhere.case.error.lockedBy'

async function confirmRevoked({ messageService }: MediaServices, row: CaseRow): Promise<boolean> {
  row.dorozodu_order_state = 'REVOKED'
  const buttons = { ok: { text: `${locked}.btn.upload.text` }, cancel: { text: 'common.Cancel' } }
  const answer = await messageService.confirm(`${locked}.title`, `${locked}.textNoUpload_revoked`, { buttons })
  if (answer !== 'USER_OK') row.__isDeletable = true
  return answer === 'USER_OK'
}

/** Whether the lock of the case lets it move; the user is told why not. */
async function mayMove(services: MediaServices, row: CaseRow, lock: LockData): Promise<boolean> {
  const { caseAnywhere, caseOffline, i18nService, messageService, userService } = services
  async function refuse(text: string, values?: Record<string, unknown>): Promise<false> {
    await messageService.error(`${locked}.title`, i18nService.translate(`${locked}.${text}`, values))
    return false
  }
  const userId = userService.getUser()?.id
  const stored = caseOffline.getCaseById(row.id)

  if (!lock.is_locked) return true
  if (lock.lock_user_id && lock.lock_user_id !== userId) {
    if (!stored?.uploaded?.takenAway) return refuse('textNoDownload', { user_name: lock.lock_user_name })
    // It can't be sent once it is free again, either.
    const names = { name: lock.lock_user_name, number: stored.admin_data?.case_no }
    await messageService.error('anywhere.takenAway.Title', i18nService.translate('anywhere.takenAway.Text', names))
    return false
  }
  // The row may be older than the mark.
  const isMarkOfThisDevice = lock.case_offline_user_id === userId && caseAnywhere.offlineMarks.has(row.id)
  if (!stored && lock.case_offline && !isMarkOfThisDevice)
    return refuse('textNoDownload_offline', { user_name: lock.case_offline_user_name })
  // The state that locks a written case may be the very one that came with it.
  if (!lock.state_locked || stored?.uploaded?.written) return true
  if (lock.state_lock_source === CASE_LOCK_SOURCE.CASE_STATE)
    return refuse('textNoDownload_state', { caseState: lock.state_lock_value })
  if (lock.state_lock_source !== CASE_LOCK_SOURCE.DOROZODU_ORDER_REVOKED) return refuse('textNoDownload_default')
  return caseAnywhere.isAvailableForUpload(row.id) ? confirmRevoked(services, row) : refuse('textNoDownload_revoked')
}

/** Makes `toggleOfflineState`. One case moves at a time, since there is one record of the progress. */
export function offlineToggle(services: MediaServices) {
  const { caseOffline, caseService, events, messageService, navigation, state } = services
  let moving: string | undefined

  async function move(row: CaseRow): Promise<boolean | undefined> {
    await caseOffline.resume()
    const { lockdata = {} } = await waitFor(state, () => onlineOf(caseService).getLockData(row.id))
    if (!(await mayMove(services, row, lockdata))) return false
    return caseOffline.isOfflineId(row.id) ? syncAndRemove(services, row) : makeAvailableOffline(services, row)
  }

  return async function toggleOfflineState(row: CaseRow, reload: boolean): Promise<void> {
    if (moving === row.id) return
    if (moving) return messageService.error('anywhere.busy.title', 'anywhere.busy.text')
    moving = row.id
    const hasMoved = await move(row).finally(() => (moving = undefined))
    // Also an upload that was cut off changes its row.
    events.broadcast('dashboard.widgets.caseOverview.getOfflineCases', { widgetId: false })
    if (hasMoved && reload) await navigation.reload()
  }
}
