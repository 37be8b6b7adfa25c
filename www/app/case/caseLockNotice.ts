import type { CaseService } from './caseService/types.ts'

interface LockNotice {
  /** Message key, and what it names. */
  text: string
  name?: string
  /** What the user can do about it. */
  action?: { text: string; run: () => Promise<unknown> }
}

/** Says why the open case can't be edited; nothing when it can. */
export function lockNotice(service: CaseService, caseId: string, reload: () => Promise<void>): LockNotice | undefined {
  if (service.getCanIEditTheCase()) return undefined
  if (service.isUploadRefused()) return { text: 'case.lock.uploadRefused' }
  const { lock_user_name, case_offline_user_name, state_lock_value } = service.caseLockData
  const mayOpen = service.getCanIEditTheCaseState()
  /** Only the holder can open a closed case again, so the others are offered to take it over first. */
  const isHeldByOther = service.isUserLockedForUser()

  if (service.lockFailed) {
    const tryAgain = async (): Promise<void> => {
      await service.enterCase(caseId)
      if (service.getCanIEditTheCase()) await reload()
    }
    return { text: 'case.lock.failed', action: { text: 'common.retry', run: tryAgain } }
  }
  if (service.getIsCaseOffline())
    return {
      text: 'case.lock.offline',
      name: case_offline_user_name ?? undefined,
      action: { text: 'case.forceCaseProcessing.confirm', run: () => service.forceCaseProcessing(caseId) },
    }
  if (service.hasDorozoduOrderStateLock() && !isHeldByOther) {
    const run = () => service.openUnlockDorozoduOrderStateModal(caseId)
    return { text: 'case.lock.orderRevoked', action: mayOpen ? { text: 'case.lock.openAgain', run } : undefined }
  }
  if (service.hasCaseStateLock() && !isHeldByOther) {
    const run = () => service.removeHighestRankingLock(caseId)
    return {
      text: 'case.lock.closedByState',
      name: state_lock_value ?? '',
      action: mayOpen ? { text: 'case.lock.openAgain', run } : undefined,
    }
  }
  const takeOver = async (): Promise<void> => {
    await service.takeOwnership(caseId)
    // The other user may have changed the case since this page was opened.
    if (!service.isUserLockedForUser()) await reload()
  }
  return {
    text: 'case.lock.heldBy',
    name: lock_user_name ?? undefined,
    action: { text: 'case.lock.takeOver', run: takeOver },
  }
}
