import { watch } from 'vue'
import { countToSend, hasUnanswered, pagesWithEntries } from '../fields/keptEntries.ts'
import { entriesSent } from '../fields/useSaving.ts'
import { sendLeftFiles } from '../media/grid/leftFiles.ts'
import type { Services } from '../services.ts'
import { holdPage, unlessShown } from '../shell/openPages.ts'
import { isGone } from '../shell/serverRequests.ts'
import { caseSession } from '../shell/storageService.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { createTurns } from '../shell/turns.ts'
import { waitFor } from '../shell/waitFor.ts'
import { showNewAmounts } from './showNewAmounts.ts'

/** In milliseconds. What a page has not sent after so long waits for its user. */
const patience = 30_000
/** After this it is tried again: a case that somebody had may be free by now. */
const pause = 60_000
/** Nobody waits longer for a page. */
const longestWait = 10_000

const inTime = (milliseconds: number): Promise<unknown> => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Photos, entries and marked damage that a dead spot or a restart has left on the device go to the server as soon as they can, whichever page
 * is open. A page that is shown sends its own. Each other one is opened for that where nobody sees it.
 */
export function sendWaitingWork(services: Services): void {
  const { caseAnywhere, navigation, state, storage } = services
  const { router } = navigation
  const stored = storage.getStorage()
  const inTurn = createTurns()
  /** The page that the user sees, or is about to. */
  let shown = ''
  /** The page that is open out of sight. */
  let unseen: { path: string; ended: Promise<unknown> } | undefined
  /** Since the connection has last come or gone. What the server has refused there waits for its user. */
  let opened = new Set<string>()
  let openUnseen: ReturnType<typeof import('./unseenPages.ts').unseenPages> | undefined

  const caseOf = (path: string) => router.resolve(path).params.caseId as string | undefined
  /** The part selection is one for all pages. */
  const session = () => state.online && !state.isPartSelectionOpen && caseSession(stored)
  const waiting = (): string[] =>
    pagesWithEntries(stored, { toSend: true }).filter(
      (path) => path !== shown && !opened.has(path) && !caseAnywhere.toOffline(caseOf(path)),
    )

  async function untilSent(path: string): Promise<void> {
    const begun = opened
    const isWanted = (): boolean => path !== shown && opened === begun
    let [left, since] = [countToSend(stored, path), Date.now()]
    while (left > 0 && isWanted() && Date.now() - since < patience) {
      await inTime(200)
      const now = countToSend(stored, path)
      if (now < left) since = Date.now()
      left = now
    }
  }

  async function send(): Promise<void> {
    await router.isReady()
    // A page that was just left still sends its own.
    await entriesSent()
    for (const path of waiting()) {
      if (!session()) return
      openUnseen ??= (await import('./unseenPages.ts')).unseenPages(services)
      const [open, begun, since] = [openUnseen, opened, steadyTime()]
      // The line may have been dead without anybody noticing. An entry that its page no longer has a field for was not sent now.
      const visit = async () => (await open(path, () => untilSent(path))) && !hasUnanswered(stored, path, since)
      const ended = unlessShown(path, visit).catch((error: unknown) => {
        console.warn('A page with entries did not open', error)
        return isGone(error)
      })
      unseen = { path, ended }
      if (await ended) begun.add(path)
      unseen = undefined
      void showNewAmounts(services, caseOf(path) ?? '')
    }
  }
  function start(): void {
    inTurn('send', send).catch((error: unknown) => console.warn('Something on the device was not sent', error))
  }

  let release = (): void => {}
  router.beforeEach(async ({ path }) => {
    shown = path
    // Its user would meet himself there.
    if (path === unseen?.path) await waitFor(state, () => Promise.race([unseen?.ended, inTime(longestWait)]))
  })
  router.afterEach((_, from) => {
    shown = router.currentRoute.value.path
    release()
    release = holdPage(shown)
    opened.delete(from.path)
  })
  watch(
    session,
    (isThere) => {
      opened = new Set()
      if (!isThere) return
      sendLeftFiles(services).catch((error: unknown) => console.warn('Files left on the device were not sent', error))
      start()
    },
    { immediate: true },
  )
  setInterval(start, pause)
}
