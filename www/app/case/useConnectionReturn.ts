import { provide, watch, type ComputedRef } from 'vue'
import { dialogsClosed } from '../dialogs/dialogsClosed.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { entriesToRepeat, entriesToSend, hasUnanswered } from '../fields/keptEntries.ts'
import type { PageEdits } from '../fields/pageEdits.ts'
import { isOvertaken, isUntouched } from '../fields/untouched.ts'
import { mayGoKey } from '../fields/useEdit.ts'
import { usePageData } from '../shell/navigation.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { createTurns } from '../shell/turns.ts'
import { useServices } from '../useServices.ts'

/** The page and since when it is open. */
interface Visit {
  page: string
  since: number
}
/** A page that was built anew under the user is still the same to him. */
let rebuilt: Visit | undefined

function startVisit(page: string): Visit {
  const visit = rebuilt?.page === page ? rebuilt : { page, since: steadyTime() }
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
 * What a case page does when the connection returns. Somebody else, or the user on another device, may have worked on the case meanwhile.
 * If the server still has what the entries of the page replaced, they are sent. Else the page is built anew, and asks before it overwrites.
 */
export function useConnectionReturn({ caseId, readOnly, edits, save, isReleased }: ReturnNeeds): ConnectionReturn {
  const { caseService, caseErrorHandler, dialogs, events, navigation, state, storage } = useServices()
  const visit = startVisit(navigation.router.currentRoute.value.path)
  const shown = usePageData<object>()
  /** It should have been built anew, but had opened a dialog. */
  let isOutdated = false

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
    const entries = () => entriesToSend(storage.getStorage(), visit.page)
    const repeated = () => entriesToRepeat(storage.getStorage(), visit.page)
    if (readOnly.value || entries().length + repeated().length === 0) return true
    const fresh = await navigation.fetchAnew()
    return isUntouched(entries(), shown, fresh) && !isOvertaken(repeated(), shown, fresh)
  }

  let looking: Promise<boolean> | undefined
  const startLooking = (): Promise<boolean> => (looking = isUpToDate())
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
  function mayRebuild(): boolean {
    isOutdated = dialogs.openCount > 0
    if (isOutdated)
      void caseService
        .enterCase(caseId)
        .then(() => dialogsClosed({ dialogs, state }))
        .then(comeBackInTurn)
    else rebuilt = visit
    return !isOutdated
  }

  /** `isAsked`: a field waits for the look, and then saves by itself. */
  async function comeBack(look = startLooking(), isAsked = false): Promise<void> {
    const end = (): void => {
      if (looking === look && !isReleased()) looking = undefined
    }
    try {
      if (await look) {
        if (!isAsked && !readOnly.value) await edits.saveRefusedAgain()
        return
      }
      await endOfTyping()
      // Only what the device doesn't keep goes now.
      await save()
      await edits.saveRefusedAgain()
      if (!isReleased()) await navigation.reload(mayRebuild)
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

  const hasUnsent = (): boolean => !readOnly.value && hasUnanswered(storage.getStorage(), visit.page)
  return {
    visit,
    // The page may be looking whether its entries can go.
    sendUnanswered: () => inTurn(caseId, async () => (hasUnsent() ? comeBack() : undefined)).catch(console.warn),
  }
}
