import type { AppState } from './appState.ts'
import { FailedRequest, isAnswerLost, type ServerRequests } from './serverRequests.ts'

/** In milliseconds. Who can do without the server does not wait longer for its answer. */
export const patience = 10_000
const pause = 5000

/** What stands before a stopped server says 503, and a network that first wants a sign-in of its own 511. */
const saidByOthers = new Set([503, 511])

/** Also a page that somebody else has sent in the server's place, as the Wi-Fi of a hotel does, is no word from the server. */
export const isUnanswered = (failure: unknown): boolean =>
  !(failure instanceof FailedRequest) || isAnswerLost(failure) || saidByOthers.has(failure.status)

export interface ServerReach {
  /** From now on the app works as without a connection, until the server answers. */
  lose(): void
  /** The same for who only might reach the server: it is asked at once. */
  seek(): void
  /** Asks no more: the device itself knows now whether it is connected. */
  rest(): void
}

/** A device may count as connected where nothing gets through to the server. Nobody tells when that is over, so the server is asked. */
export function createServerReach(state: Pick<AppState, 'online'>, server: Pick<ServerRequests, 'get'>): ServerReach {
  let timer: ReturnType<typeof setTimeout> | undefined
  let newest = 0

  async function ask(): Promise<void> {
    const number = (newest += 1)
    const answer = server.get('userWidgets', {}, { anonymous: true, signal: AbortSignal.timeout(pause) })
    const isThere = await answer.then(
      () => true,
      (refusal) => !isUnanswered(refusal),
    )
    // The connection may have gone since.
    if (number !== newest) return
    if (isThere) state.online = true
    else if (!state.online) wait()
  }
  function wait(): void {
    clearTimeout(timer)
    timer = setTimeout(() => void ask(), pause)
  }
  function rest(): void {
    newest += 1
    clearTimeout(timer)
  }
  return {
    rest,
    lose() {
      state.online = false
      wait()
    },
    seek() {
      state.online = false
      rest()
      void ask()
    },
  }
}
