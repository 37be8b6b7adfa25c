import { provide, watch, type ComputedRef } from 'vue'
import { dialogsClosed } from '../dialogs/dialogsClosed.ts'
import { endOfTyping, endTyping, isTyping } from '../dialogs/endOfTyping.ts'
import { entriesToRepeat, entriesToSend, hasUnanswered } from '../fields/keptEntries.ts'
import type { PageEdits } from '../fields/pageEdits.ts'
import { isOvertaken, isUntouched } from '../fields/untouched.ts'
import { mayGoKey } from '../fields/useEdit.ts'
import { usePageData } from '../shell/navigation.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { createTurns } from '../shell/turns.ts'
import { useServices } from '../useServices.ts'
import { useAbsence } from './useAbsence.ts'
import { useChangesElsewhere } from './useChangesElsewhere.ts'

/** The page and since when it is open. */
interface Visit {
  page: string
  since: number
  isBuiltAnew?: true
}
/** A page that was built anew under the user is still the same to him. */
let rebuilt: Visit | undefined

function startVisit(page: string): Visit {
  const visit = rebuilt?.page === page ? { ...rebuilt, isBuiltAnew: true as const } : { page, since: steadyTime() }
  rebuilt = undefined
  return visit
}

interface ReturnNeeds {
  caseId: string
  readOnly: ComputedRef<boolean>
  edits: PageEdits
  /** Sends what was entered on the page, also beside its fields. */
  save(): Promise<unknown>
  /** The page is giving its case free. */
  isReleased(): boolean
}

interface ConnectionReturn {
  visit: Visit
  /** For who wants to leave: entries that got no answer are sent, if that goes over nobody's work. */
  sendUnanswered(): Promise<unknown>
}

const inTurn = createTurns()

/**
 * What a case page does when the connection returns, or its user after a while. Somebody else, or he himself on another device, may have
 * worked on the case meanwhile. If the server still has what the page knows, it stays as it is, and its entries are sent. Else it is built
 * anew, and asks before it overwrites.
 */
export function useConnectionReturn({ caseId, readOnly, edits, save, isReleased }: ReturnNeeds): ConnectionReturn {
  const { caseAnywhere, caseService, caseErrorHandler, dialogs, events, navigation, state, storage } = useServices()
  const visit = startVisit(navigation.router.currentRoute.value.path)
  const shown = usePageData<object>()
  const changesElsewhere = useChangesElsewhere()
  /** Its user was away, and the case was changed meanwhile, or nobody has looked yet. */
  let mayBeOld = false
  /** It should have been built anew, but its user was in a dialog, typed, or waited for something. */
  let isOutdated = false

  async function isAsLeft(): Promise<boolean> {
    if (isOutdated || !mayBeOld) return !isOutdated
    // The line may break before the page is built anew, and then this is asked again.
    mayBeOld = await changesElsewhere.areThere()
    return !mayBeOld
  }

  /** Whether the page still shows what the server has, but for what was typed here. */
  async function isUpToDate(): Promise<boolean> {
    if (isOutdated) return false
    // A case on the device needs none; what failed was another's.
    if (caseService.lockFailed && readOnly.value) {
      // The line broke before the case was locked, and others may have worked on it since.
      await caseService.enterCase(caseId)
      return readOnly.value
    }
    if (!(await caseService.isStillHeld(caseId))) return false
    if (!(await isAsLeft())) return false
    const entries = () => entriesToSend(storage.getStorage(), visit.page)
    const repeated = () => entriesToRepeat(storage.getStorage(), visit.page)
    if (readOnly.value || entries().length + repeated().length === 0) return true
    const fresh = await navigation.fetchAnew()
    return isUntouched(entries(), shown, fresh) && !isOvertaken(repeated(), shown, fresh)
  }

  let looking: Promise<boolean> | undefined
  const startLooking = (look = isUpToDate): Promise<boolean> => (looking = look())
  provide(mayGoKey, (repeated) => {
    // The page has looked before it was left, and can't any more.
    if (repeated === 'confirmed' && isReleased()) return Promise.resolve(false)
    // The connection may have been gone without anybody noticing, or a dialog has brought its text to an outdated page.
    if ((repeated || isOutdated) && !looking && !isReleased()) {
      const look = startLooking()
      void inTurn(caseId, () => comeBack(look, true)).catch(console.warn)
    }
    return looking?.catch(() => true)
  })

  /** What is chosen or written in a dialog goes to the page that has opened it, so that one stays until then, with a lock of its own. */
  function mayRebuild(isIdle: boolean): boolean {
    isOutdated = dialogs.openCount > 0 || isTyping() || !isIdle
    if (isOutdated)
      void caseService
        .enterCase(caseId)
        .then(() => dialogsClosed({ dialogs, state }))
        .then(comeBackInTurn)
    else rebuilt = visit
    return !isOutdated
  }

  /** `isAsked`: a field waits for the look, and then saves by itself. Nothing is taken from under a user who waits for it. */
  async function comeBack(look = startLooking(), isAsked = false, isIdle = () => true): Promise<void> {
    const end = (): void => {
      if (looking === look && !isReleased()) looking = undefined
    }
    try {
      if (await look) {
        if (!isAsked && !readOnly.value) await edits.saveRefusedAgain()
        return
      }
      await endOfTyping()
      // He may be on another page by now, with the cursor in a field.
      if (isReleased()) return
      const isInDialog = dialogs.openCount > 0
      // Only what the device doesn't keep goes now. It would take the cursor out of a dialog, for which the page stays anyway.
      if (!isInDialog) {
        await save()
        await edits.saveRefusedAgain()
      }
      if (!isReleased()) await navigation.reload(() => mayRebuild(!isInDialog && isIdle()))
    } finally {
      // A page that is still there after all goes on as before.
      setTimeout(end)
    }
  }

  /** Both notices below may come, one soon after the other. */
  const comeBackInTurn = (): void =>
    void inTurn(caseId, async () => (isReleased() ? undefined : comeBack())).catch(caseErrorHandler)
  events.on('socket:connect', comeBackInTurn)
  // The socket outlives a short loss of the connection, but what was typed meanwhile was not saved.
  watch(
    () => state.online,
    (isOnline) => isOnline && comeBackInTurn(),
  )

  useAbsence({
    onLeave: changesElsewhere.follow,
    onReturn() {
      if (isReleased() || readOnly.value || state.isPartSelectionOpen || caseAnywhere.toOffline(caseId)) return
      mayBeOld = true
      endTyping()
      // A device that wakes up may have no connection yet. The page looks when that returns.
      if (!state.online) return
      const look = async (): Promise<void> =>
        isReleased() ? undefined : comeBack(startLooking(isAsLeft), true, () => !state.loading)
      void inTurn(caseId, look).catch(console.warn)
    },
  })

  const hasEntries = (): boolean => entriesToSend(storage.getStorage(), visit.page).length > 0
  const hasUnsent = (): boolean => !readOnly.value && hasUnanswered(storage.getStorage(), visit.page)
  return {
    visit,
    // The page may be looking whether its entries can go. Who has none needn't wait for that.
    async sendUnanswered() {
      if (hasEntries()) await inTurn(caseId, async () => (hasUnsent() ? comeBack() : undefined)).catch(console.warn)
    },
  }
}
