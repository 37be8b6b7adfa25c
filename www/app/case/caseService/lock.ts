/*
 * Works out whether the user may edit a case and keeps the result in the shared service, where
 * populateLockData derives the edit, offline and failure flags from one lock record. enterCase
 * reads the lock and takes it when no user holds it; leaveCase gives it free after a pending save.
 * These operations queue up by case, and the case now open decides whether a late answer still
 * counts. The remaining methods deal with take-overs, with locks that come from the state of the
 * case, and with questions about the stored record.
 */
import { nextTick } from 'vue'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { createTurns } from '../../shell/turns.ts'
import { isOk } from '../../shell/types.ts'
import {
  CASE_LOCK_SOURCE,
  type CaseLock,
  type CaseLockState,
  type CaseService,
  type CaseServiceNeeds,
  type LockData,
} from './types.ts'

/** What holds for a case of which no lock record has come yet. */
export const unknownLock = (): CaseLockState => ({
  caseLockData: {},
  canIEditTheCase: true,
  isCaseOffline: false,
  lockFailed: false,
})

export function caseLock(service: CaseService, needs: CaseServiceNeeds): Omit<CaseLock, keyof CaseLockState> {
  const { events, navigation, i18nService, messageService, userService, userPermissions, caseAnywhere } = needs
  /** The case of the page on screen. */
  let openCase: string | undefined
  /** Its page is built anew next. Giving it free for that moment would let the former holder go on. */
  let takenOver: string | undefined

  /**
   * Lock operations of one case run one after the other. Otherwise the next page of a case could find the lock that the last page
   * is just giving up, and the user would edit without one.
   */
  const inTurn = createTurns()

  /** An answer that comes when another case is open says nothing about that one. */
  const isWanted = (caseId: string): boolean => openCase === undefined || openCase === caseId

  // Expects that the caller already has the turn. Calling refreshLock from inside a turn would
  // wait for the very turn it is part of. A failed request goes on to the caller.
  async function readLock(caseId: string): Promise<void> {
    const { lockdata } = await service.getLockData(caseId)
    if (isWanted(caseId)) service.populateLockData(lockdata ?? {})
  }

  // Resolves with the service once the lock is taken and with undefined when it is refused. A
  // refusal in a normal answer shows a message; one that comes as a FailedRequest only updates the
  // state. Like readLock, it needs a turn that the caller holds.
  async function takeLock(caseId: string): Promise<CaseService | undefined> {
    try {
      const answer = await service.lock(caseId)
      if (isOk(answer)) {
        if (isWanted(caseId)) service.populateLockData(answer.lockdata ?? {})
        return service
      }
      await messageService.error('errors.LockCaseTitle', 'errors.LockCaseText')
    } catch (error) {
      // Anything other than a failed request, such as a programming error, must not pass for a
      // refused lock.
      if (!(error instanceof FailedRequest)) throw error
      const lockdata = error.data?.lockdata as LockData | undefined
      // Has to come before the check for 423 (Locked), because populateLockData works out
      // canIEditTheCase anew and could set it back to true.
      if (lockdata && isWanted(caseId)) service.populateLockData(lockdata)
      if (error.status === 423 && isWanted(caseId)) service.canIEditTheCase = false
    }
    return undefined
  }

  // Without a known lock, editing is blocked. This lasts until a lock record arrives or enterCase
  // resets the state for another case.
  function failLock(caseId: string): void {
    if (!isWanted(caseId)) return
    service.canIEditTheCase = false
    service.lockFailed = true
  }

  // Both flags must be set and the source must match, so a state lock with a different source
  // gives false.
  const holds = (source: string): boolean => {
    const { is_locked, state_locked, state_lock_source } = service.caseLockData
    return Boolean(is_locked && state_locked) && state_lock_source === source
  }
  const isCurrentUser = (userId: string | null | undefined): boolean => userId === userService.getUser()?.id

  return {
    CASE_LOCK_SOURCE,

    populateLockData(lockdata) {
      const isOpenForMe = !lockdata.is_locked || isCurrentUser(lockdata.lock_user_id)
      service.caseLockData = lockdata
      // A lock of the user's own leaves the case editable, but a state lock or an offline case
      // blocks even its holder. An empty record gives true, since nothing in it forbids editing.
      service.canIEditTheCase = isOpenForMe && lockdata.case_offline !== true && lockdata.state_locked !== true
      service.isCaseOffline = lockdata.case_offline === true
      service.lockFailed = false
      return service
    },

    lockCase: (caseId) => inTurn(caseId, () => takeLock(caseId)),

    async takeOwnership(caseId) {
      const refuse = (failure?: unknown) => messageService.error('errors.LockCaseTitle', 'errors.LockCaseText', failure)
      await inTurn(caseId, async () => {
        try {
          const answer = await service.forceLock(caseId)
          // An ok answer without lock data counts as a refusal too, so the case is neither marked
          // as taken over nor announced.
          if (!isOk(answer) || !answer.lockdata) return refuse()
          if (isWanted(caseId)) service.populateLockData(answer.lockdata)
          // leaveCase reads this mark inside its own turn, which starts after this one has ended,
          // so the mark is set by then.
          takenOver = caseId
          events.broadcast('case:owned')
        } catch (error) {
          return refuse(error)
        }
      })
    },

    async forceCaseProcessing(caseId) {
      const answer = await messageService.confirmDelete({
        title: 'case.forceCaseProcessing.pleaseConfirm',
        text: 'case.forceCaseProcessing.text1',
        continueButton: true,
        continueButtonTranslationKey: 'case.forceCaseProcessing.confirm',
        cancelButtonTranslationKey: 'case.forceCaseProcessing.cancel',
      })
      if (answer !== 'USER_OK') return
      try {
        await service.forceProcessThisCase(caseId)
      } catch (error) {
        // The error may be of another kind and lack these fields; message keys then stand in for
        // them.
        const { statusText, data } = error as Partial<FailedRequest>
        // Newer versions of HTTP have no status text.
        await messageService.error(statusText || 'errors.request.Title', data?.message ?? 'errors.request.Text', error)
        return
      }
      // Reached only after success. A failure returns above and leaves the case marked as offline.
      service.isCaseOffline = false
      await navigation.reload()
    },

    async removeHighestRankingLock(caseId) {
      await service.patch(caseId, [{ op: 'replace', path: 'state_locked', value: false }])
      // The lock is read again so that callers judge by the server's new record, in which another
      // state lock may remain.
      await service.refreshLock(caseId)
    },

    async openUnlockDorozoduOrderStateModal(caseId) {
      // The stored record belongs to another case or has not come yet, so the permission check
      // below would judge by the wrong data.
      if (service.caseLockData.id !== caseId) {
        await navigation.reload()
        // The page built anew runs its own lock step first.
        await nextTick()
        await service.refreshLock(caseId)
      }
      if (!service.getCanIEditTheCaseState())
        return messageService.error('case.state.locked.Title', 'case.state.locked.notAllowed')
      const answer = await messageService.confirm(
        'case.state.locked.modal.unlock_dorozodu_order_revoked.title',
        'case.state.locked.modal.unlock_dorozodu_order_revoked.text',
      )
      if (answer !== 'USER_OK') return
      await service.removeHighestRankingLock(caseId)
      // Announced only when the fresh record no longer shows this lock.
      if (!service.hasDorozoduOrderStateLock()) events.broadcast('dorozodu.order.state_lock.removed')
    },

    async enterCase(caseId) {
      if (caseAnywhere.toOffline(caseId)) return
      // Set before waiting for the turn, so that a leaveCase still in the queue can see that the
      // case is open again.
      openCase = caseId
      // Coming back to the same case keeps what is known about it until the new answer arrives.
      if (service.caseLockData.id !== caseId) Object.assign(service, unknownLock())
      await inTurn(caseId, async () => {
        try {
          await readLock(caseId)
          // The page may be gone by now.
          if (openCase !== caseId || service.hasUserLock()) return
          // Nobody can edit it here, and the lock would keep the device from sending it back.
          if (service.isCaseOffline && !service.caseLockData.state_locked) return
          const isTaken = await takeLock(caseId)
          // A lock held by someone else has already cleared canIEditTheCase. If it is still true,
          // the attempt failed for another reason, and the user must not edit without a lock.
          if (!isTaken && service.canIEditTheCase) failLock(caseId)
        } catch (error) {
          console.warn('The lock of the case could not be read', error)
          failLock(caseId)
        }
      })
    },

    async leaveCase(caseId, saved) {
      // The next page may already have entered another case, whose id must stay.
      if (openCase === caseId) openCase = undefined
      await inTurn(caseId, async () => {
        // The lock is kept until the save has settled, even if it failed. Given free sooner,
        // another user could start editing before the changes arrive.
        await saved?.catch(() => {})
        // After a take-over of case A whose new page has entered A, both ids are A and the lock is
        // kept. The mark is then cleared, so the next leave gives A free.
        const isStillOpen = takenOver === caseId && openCase === caseId
        takenOver = undefined
        if (!isStillOpen) await service.unlock(caseId)
      }).catch((error: unknown) => console.warn('The case could not be given free', error))
    },

    refreshLock: (caseId) => inTurn(caseId, () => readLock(caseId)),

    async isStillHeld(caseId) {
      // Noted before refreshLock replaces the record, which may then name another holder.
      const wasMine = openCase === caseId && isCurrentUser(service.caseLockData.lock_user_id)
      if (!wasMine || caseAnywhere.toOffline(caseId)) return true
      try {
        await service.refreshLock(caseId)
      } catch (error) {
        // The connection is gone again; when it comes back, this is asked again.
        console.warn('The lock of the case could not be read', error)
        return true
      }
      if (service.isUserLockedForUser()) await service.tellTakeOver(caseId)
      // False only when this case is still open and no user holds its lock any more.
      return openCase !== caseId || service.hasUserLock()
    },

    async tellTakeOver(caseId, userName) {
      if (caseAnywhere.toOffline(caseId)) return
      // Editing stops at once, without waiting for the server; the fresh record then sets the flag
      // anew.
      service.canIEditTheCase = false
      await service.refreshLock(caseId).catch(() => failLock(caseId))
      // It was another case that the user has open on another device.
      if (isCurrentUser(service.caseLockData.lock_user_id) && !service.lockFailed) return
      const { translate } = i18nService
      const part = (number: 1 | 2): string =>
        translate(`case.pushNotifications.Ownership.caseLockTakeOver.Text.Part${number}`)
      const name = userName ?? service.caseLockData.lock_user_name ?? ''
      await messageService.error(
        'case.pushNotifications.Ownership.caseLockTakeOver.Title',
        `${part(1)} ${name}${part(2)}`,
      )
    },

    isCurrentUserLockingTheCase: isCurrentUser,
    isCurrentUserLockingIt: isCurrentUser,
    hasUserLock: () => Boolean(service.caseLockData.lock_user_id),
    isUserLockedForUser: () =>
      Boolean(service.caseLockData.is_locked) &&
      service.hasUserLock() &&
      !isCurrentUser(service.caseLockData.lock_user_id),
    hasCaseStateLock: () => holds(CASE_LOCK_SOURCE.CASE_STATE),
    hasDorozoduOrderStateLock: () => holds(CASE_LOCK_SOURCE.DOROZODU_ORDER_REVOKED),
    isUploadRefused: () => caseAnywhere.toOffline(navigation.caseId) && caseAnywhere.isLost(navigation.caseId!),
    // For a case on the device the stored server lock is not asked; only a refused upload stops
    // editing.
    getCanIEditTheCase: () =>
      caseAnywhere.toOffline(navigation.caseId) ? !service.isUploadRefused() : service.canIEditTheCase,
    // Concerns the state lock alone: without one it is true even if another user holds the case.
    // With one, the user needs both the user lock and the permission.
    getCanIEditTheCaseState: () =>
      service.caseLockData.state_locked !== true ||
      (isCurrentUser(service.caseLockData.lock_user_id) && userPermissions.hasPermission('case_state_unlock')),
    getIsCaseOffline: () => service.isCaseOffline,
  }
}
