import { computed, onBeforeUnmount, provide, watch, type ComputedRef } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { listUnsaved } from '../fields/keptEntries.ts'
import { startEdits } from '../fields/pageEdits.ts'
import { readOnlyKey } from '../fields/useEdit.ts'
import { pageEnteredKey } from '../fields/useOffer.ts'
import { saveFailureKey } from '../fields/useSaving.ts'
import { useServices } from '../useServices.ts'
import { useConnectionReturn } from './useConnectionReturn.ts'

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
  /** The user had the page open, and was asked what there is to ask. */
  isBuiltAnew?: boolean
}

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
  const { caseService, caseErrorHandler, events, messageService, navigation, state, userService } = useServices()
  const { i18nService, storage } = useServices()
  const caseId = navigation.caseId as string
  const edits = startEdits()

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
      await edits.finish()
      await savePending?.()
      return true
    } catch (failure) {
      tell(failure)
      return false
    }
  }
  let released: Promise<void> | undefined
  const release = (): Promise<void> => (released ??= caseService.leaveCase(caseId, save()))

  const isReleased = (): boolean => released !== undefined
  const { visit, sendUnanswered } = useConnectionReturn({ caseId, readOnly, edits, save, isReleased })

  /** The user knows what was not saved, or need not know. */
  let isWarned = false
  /** What the server has refused shows on this page only, so the user may want to stay with it. */
  async function askToLeave(): Promise<boolean> {
    // All that he has entered goes by itself when the connection is back.
    if (!state.online && !storage.isFull) return (isWarned = true)
    const told: unknown[] = (failures = [])
    state.loading = true
    await patiently(sendUnanswered())
    const isRestSaved = (await patiently(save())) !== false
    const isPastSaving = (): boolean => readOnly.value || !userService.isLoggedIn()
    const isSafe =
      isPastSaving() || (isRestSaved && (await patiently(edits.saveRefusedAgain())) === true) || isPastSaving()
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
    if (!entries || isWarned || !userService.isLoggedIn() || navigation.router.currentRoute.value.path === visit.page)
      return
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
    edits.end()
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

  events.on('socket:caseLockTakeOver', ({ message }) => void caseService.tellTakeOver(caseId, message))
  const entered = caseService.enterCase(caseId)
  provide(pageEnteredKey, entered)
  return { caseId, readOnly, entered, isBuiltAnew: visit.isBuiltAnew }
}
