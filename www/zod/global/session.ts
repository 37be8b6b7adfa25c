import { signInLink } from './dispatcher.ts'
import { encodeForm } from './requests.ts'
import { message } from './zavInstance.ts'

type Timer = ReturnType<typeof setTimeout>
/** Milliseconds, or what tells them. */
type Duration = number | (() => number)

interface SessionTimers {
  /** The keep-alive, while it runs. */
  pingInt?: Timer
  pingTm?: Timer
  /** The largest answer to the keep-alive so far. */
  sessionTimeoutStart?: string
  /** A page's own timer, which activity restarts in place of the time-out: it calls `fn` after `ms`. */
  tm?: Timer
  fn?: () => void
  ms?: number
}

/** Keeps the server's session while the page is open, and ends it when the user has been idle for long or asks for it. */
export interface PageSession {
  sessionTimeout: SessionTimers
  doPing: { maxPingTm?: Duration }
  /** Hears of the time-out before the user is signed out. */
  pingTimeoutHook?(): void
  /** Starts keep-alive and time-out. The lengths that the server has named hold over the arguments. */
  ping(maxPingTm: number, pingInt: number): void
  pingTimeout(maxPingTm: Duration): void
  /** The user has done something. */
  sessionTimeoutInit(opt?: SessionTimers): void
  /** With "true" the page goes back to the site that opened it, and the session stays. */
  logoutAndClose(strExternal?: unknown, externalBackUrl?: string): void
  logoutAndDashboard(dashboardUrl: string): void
  navigateToLoginPage(): void
  /** The outermost window around this one that shows one of our pages. */
  topmostOwnWindow(): typeof window
  msgListener(event: MessageEvent): void
  /** The origin of the site around the page, once it has asked to hear of the logout. */
  sendMessageOnLogout?: string
}

declare global {
  /** Seconds. */
  var __sessionLength: number | undefined
  /** Minutes. */
  var __totalSessionLength: number | undefined
}

const attemptsPerPing = 6

/** Nothing when every attempt fails. */
async function askServer(): Promise<string | undefined> {
  const request = encodeForm({ action: 'ping', dataType: 'text', cid: -1 })
  for (let attempt = 0; attempt < attemptsPerPing; attempt += 1) {
    const reply = await zavInstance
      .ajaxCall<string>(request, { dataType: 'text', global: false, complete() {}, fail() {} })
      .catch(() => undefined)
    if (reply !== undefined) return reply
  }
  return undefined
}

function isLater(reply: string, stored: string): boolean {
  const difference = Number(reply) - Number(stored)
  return Number.isNaN(difference) ? reply > stored : difference > 0
}

/** The answer grows when the user works in another window of the session. */
async function keepAlive(total: number): Promise<void> {
  const reply = await askServer()
  if (reply === undefined) return
  const stored = zavInstance.sessionTimeout.sessionTimeoutStart
  if (stored !== undefined && !isLater(reply, stored)) return
  note({ sessionTimeoutStart: reply })
  if (stored !== undefined) zavInstance.pingTimeout(total)
}

/** Into a new record: the empty one is shared by all page objects. */
function note(timers: SessionTimers | undefined): SessionTimers {
  return (zavInstance.sessionTimeout = { ...zavInstance.sessionTimeout, ...timers })
}

function timeOut(): void {
  console.log('ending pinging interval')
  clearInterval(zavInstance.sessionTimeout.pingInt)
  // Else the logout, like every call, would set the next time-out.
  note({ pingInt: undefined })
  zavInstance.pingTimeoutHook?.()
  zavInstance.logoutAndClose()
}

const logOut = (then: () => void): void =>
  void zavInstance
    .ajaxCall({ componentName: 'authenticator', action: 'logout', cid: -1 }, { type: 'POST', dataType: 'text' })
    .always(then)

/** Time to read a failure of the logout. */
const leaveAfter = 1100

/** Asks the page what browsers ask before they leave it. Those of tablets and phones don't. */
export const mayLeave = (): boolean => dispatchEvent(new Event('beforeunload', { cancelable: true }))

function leave(): void {
  const { sendMessageOnLogout } = zavInstance
  if (sendMessageOnLogout) return parent.postMessage('logout', sendMessageOnLogout)
  if (!mayLeave()) return zavInstance.showExceptions(signInLink(), message('mervalo.lbl.signedOutUnsaved'))
  setTimeout(() => window.close(), 1000)
  setTimeout(() => zavInstance.navigateToLoginPage(), leaveAfter)
}

function ownParentOf(inner: typeof window): typeof window | undefined {
  try {
    const outer = inner.parent as typeof window
    return outer.document.baseURI !== inner.document.baseURI && outer.zavInstance ? outer : undefined
  } catch {
    // It has another origin.
    return undefined
  }
}

export const session: PageSession = {
  sessionTimeout: {},
  doPing: {},

  ping(maxPingTm, pingInt) {
    const beforeItEnds = ((globalThis.__sessionLength ?? 0) - 60) * 1000
    const total = (globalThis.__totalSessionLength ?? 0) * 60_000 || maxPingTm
    zavInstance.doPing = { maxPingTm: zavInstance.doPing.maxPingTm ?? total }
    clearInterval(zavInstance.sessionTimeout.pingInt)
    note({ pingInt: setInterval(() => void keepAlive(total), beforeItEnds > 0 ? beforeItEnds : pingInt) })
    zavInstance.pingTimeout(total)
  },

  pingTimeout(maxPingTm) {
    const { pingInt, pingTm } = zavInstance.sessionTimeout
    if (pingInt === undefined) return
    clearTimeout(pingTm)
    note({ pingTm: setTimeout(timeOut, typeof maxPingTm === 'function' ? maxPingTm() : maxPingTm) })
  },

  sessionTimeoutInit(opt) {
    const { tm, fn, ms } = note(opt)
    const { maxPingTm } = zavInstance.doPing
    if (tm !== undefined) {
      clearTimeout(tm)
      note({ tm: setTimeout(() => fn?.(), ms) })
    } else if (maxPingTm !== undefined) {
      zavInstance.pingTimeout(maxPingTm)
    }
  },

  logoutAndClose(strExternal, externalBackUrl = '') {
    if (strExternal !== 'true') return logOut(leave)
    zavInstance.ajaxStart()
    zavInstance.relocate(externalBackUrl)
  },

  logoutAndDashboard: (dashboardUrl) => logOut(() => setTimeout(() => zavInstance.relocate(dashboardUrl), leaveAfter)),

  // Every page asks for the sign-in when there is none, and then goes on where the user was.
  navigateToLoginPage: () => location.reload(),

  topmostOwnWindow() {
    let current = window
    for (let outer = ownParentOf(current); outer; outer = ownParentOf(current)) current = outer
    return current
  },

  msgListener({ data, origin, source }) {
    if (typeof data !== 'string' || source !== parent) return
    const [command, named] = data.split(';')
    if (command === 'setLogout' && named === origin) zavInstance.sendMessageOnLogout ??= origin
    if (command !== 'doLogout') return
    if (origin === zavInstance.sendMessageOnLogout || origin === location.origin) zavInstance.logoutAndClose()
  },
}

/** For the start of a page. Typing counts as activity, so that nobody is signed out in the middle of a long form. */
export function startSession(sessionLength: number, totalSessionLength: number): void {
  globalThis.__sessionLength = sessionLength
  globalThis.__totalSessionLength = totalSessionLength
  zavInstance.ping(totalSessionLength * 60_000, (sessionLength * 1000) / 2)
  addEventListener('message', (event) => zavInstance.msgListener(event))
  addEventListener('input', () => zavInstance.sessionTimeoutInit(), { capture: true })
}
