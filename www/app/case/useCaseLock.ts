import { computed, onBeforeUnmount, provide, watch, type ComputedRef } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { dialogsClosed } from '../dialogs/dialogsClosed.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { entriesToSend, hasUnanswered, listUnsaved } from '../fields/keptEntries.ts'
import { isUntouched } from '../fields/untouched.ts'
import { mayGoKey, readOnlyKey } from '../fields/useEdit.ts'
import { pageEnteredKey } from '../fields/useOffer.ts'
import { finishEditing, saveFailureKey, saveRefusedAgain } from '../fields/useSaving.ts'
import { useServices } from '../useServices.ts'
import { usePageData } from '../shell/navigation.ts'
import { createTurns } from '../shell/turns.ts'

interface CaseLockOptions {
  /** Saves what the page keeps beside its fields; these save themselves. */
  savePending?: () => unknown
  /** Tells why a save failed, where the page has words of its own for that. */
  tellFailure?: (failure: unknown) => void
}

export interface PageLock {
  caseId: string
  /** The user may not edit the case. The fields of the page follow it by themselves. */
  readOnly: ComputedRef<boolean>
  /** Resolves when the lock is taken, or it is known why not. */
  entered: Promise<void>
}

const inTurn = createTurns()

/** The page and since when it is open. One that was built anew under the user is still the same to him. */
interface Visit {
  page: string
  since: number
}
let rebuilt: Visit | undefined

/** A page is not held back for longer than this. The case stays locked until the saves have ended. */
const patience = 10_000

/**
 * Holds the lock of the case for as long as its page is open. To be called while the page is set up:
 *
 *   const { caseId, readOnly } = useCaseLock()
 *
 * The fields on the page become read-only by themselves, their failed saves are told, and `AppPage` says who holds the case.
 */
export function useCaseLock({ savePending, tellFailure }: CaseLockOptions = {}): PageLock {
  const { caseService, caseErrorHandler, dialogs, events, messageService, navigation, state, userService } =
    useServices()
  const { i18nService, storage } = useServices()
  const caseId = navigation.caseId as string
  const currentPage = (): string => navigation.router.currentRoute.value.path
  const visit = rebuilt?.page === currentPage() ? rebuilt : { page: currentPage(), since: Date.now() }
  rebuilt = undefined

  /** Without a session nothing can be saved any more. */
  const signedOut = new Promise<void>((resolve) => {
    watch(
      () => userService.isLoggedIn(),
      (isLoggedIn) => isLoggedIn || resolve(),
    )
  })
  const patiently = (work: Promise<unknown>): Promise<unknown> =>
    Promise.race([work, signedOut, new Promise((resolve) => setTimeout(resolve, patience))])

  const readOnly = computed(() => !caseService.getCanIEditTheCase())
  provide(readOnlyKey, () => readOnly.value)
  /** While the user is leaving, one question stands for all that fails. */
  let failures: unknown[] | undefined
  const tellNow = tellFailure ?? caseErrorHandler
  const tell = (failure: unknown): void => void (failures ? failures.push(failure) : tellNow(failure))
  provide(saveFailureKey, tell)

  /** Gives false when something beside the fields was not saved. */
  async function save(): Promise<boolean> {
    try {
      // The fields of a page that is being removed hand in their last edits first.
      await Promise.resolve()
      await finishEditing()
      await savePending?.()
      return true
    } catch (failure) {
      tell(failure)
      return false
    }
  }
  let released: Promise<void> | undefined
  const release = (): Promise<void> => (released ??= caseService.leaveCase(caseId, save()))

  let isWarned = false
  /** What the server has refused shows on this page only, so the user may want to stay with it. */
  async function askToLeave(): Promise<boolean> {
    const told: unknown[] = (failures = [])
    state.loading = true
    // The page may be looking whether its entries can go.
    await patiently(inTurn(caseId, async () => (hasRepeats() ? comeBack() : undefined)).catch(console.warn))
    const isRestSaved = (await patiently(save())) !== false
    const isPastSaving = (): boolean => readOnly.value || !userService.isLoggedIn()
    const isSafe = isPastSaving() || (isRestSaved && (await patiently(saveRefusedAgain())) === true) || isPastSaving()
    state.loading = false
    const [reason] = told
    failures = undefined
    if (isSafe) return true
    const buttons = { ok: { text: 'case.unsaved.leave' }, cancel: { text: 'case.unsaved.stay' } }
    const answer = await messageService.confirm('case.unsaved.Title', 'case.unsaved.Text', { buttons })
    if (answer !== 'USER_OK' && reason) tellNow(reason)
    isWarned = answer === 'USER_OK'
    return isWarned
  }

  let leaving: Promise<boolean> | undefined
  /** A second tap gets the answer of the first. */
  const mayLeave = (): Promise<boolean> => (leaving ??= askToLeave().finally(() => (leaving = undefined)))

  /** Saves may fail after the page has gone, or when staying would not have helped. The end of a sign-in has its own message. */
  async function tellUnsaved(): Promise<void> {
    const entries = listUnsaved(storage.getStorage(), i18nService.translate, visit)
    if (!entries || isWarned || !userService.isLoggedIn() || currentPage() === visit.page) return
    const text = i18nService.translate('fields.kept.Text', { entries })
    // As a plain notice, that of the take-over would replace it.
    await messageService.confirm('case.unsaved.Title', text, { onlyOk: true, staysOnPageChange: true })
  }

  // What was typed waits on the device for the next sign-in.
  onBeforeRouteLeave(() => !userService.isLoggedIn() || mayLeave())
  // Whoever signs out could not give the case free afterwards. Until every part of the page has let him go, it may still stay.
  const stopReleasing = navigation.router.beforeResolve(async (to) => {
    if (userService.isLoggedIn() && !String(to.name).startsWith('inner.')) await patiently(release())
  })
  onBeforeUnmount(() => {
    stopReleasing()
    removeEventListener('pagehide', onPageEnd)
    void release().then(tellUnsaved)
  })

  /**
   * Who closes the window leaves the case, too. After a reload the page takes the lock again; should somebody else be quicker, the
   * user is told as after any other take-over.
   */
  function onPageEnd({ persisted }: PageTransitionEvent): void {
    if (persisted) return
    const giveFree = (): void => void caseService.unlock(caseId).catch(() => {})
    // The fields send their last text when the page is hidden, and that comes after this event.
    if (document.visibilityState === 'hidden') giveFree()
    else document.addEventListener('visibilitychange', giveFree, { once: true })
  }
  addEventListener('pagehide', onPageEnd)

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
    if (readOnly.value || entries().length === 0) return true
    const fresh = await navigation.fetchAnew()
    return isUntouched(entries(), shown, fresh)
  }

  const hasRepeats = (): boolean => !readOnly.value && hasUnanswered(storage.getStorage(), visit.page)

  let looking: Promise<boolean> | undefined
  const startLooking = (): Promise<boolean> => (looking = isUpToDate())
  provide(mayGoKey, (isRepeat) => {
    // The connection may have been gone without anybody noticing, or a dialog has brought its text to an outdated page.
    if ((isRepeat || isOutdated) && !looking && !released) {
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

  /**
   * Somebody else, or the user on another device, may have worked on the case. The page built anew asks before it overwrites that.
   * `isAsked`: a field waits for the look, and then saves by itself.
   */
  async function comeBack(look = startLooking(), isAsked = false): Promise<void> {
    const end = (): void => {
      if (looking === look && !released) looking = undefined
    }
    try {
      if (await look) return void (isAsked || readOnly.value || (await saveRefusedAgain()))
      await endOfTyping()
      // Only what the device doesn't keep goes now.
      await save()
      await saveRefusedAgain()
      if (!released) await navigation.reload(mayRebuild)
    } finally {
      // A page that is still there after all goes on as before.
      setTimeout(end)
    }
  }

  events.on('socket:caseLockTakeOver', ({ message }) => void caseService.tellTakeOver(caseId, message))
  /** Both notices below may come, one soon after the other. */
  const comeBackInTurn = (): void =>
    void inTurn(caseId, async () => (released ? undefined : comeBack())).catch(caseErrorHandler)
  events.on('socket:connect', comeBackInTurn)
  // The socket outlives a short loss of the connection, but what was typed meanwhile was not saved.
  watch(
    () => state.online,
    (isOnline) => isOnline && comeBackInTurn(),
  )

  const entered = caseService.enterCase(caseId)
  provide(pageEnteredKey, entered)
  return { caseId, readOnly, entered }
}
