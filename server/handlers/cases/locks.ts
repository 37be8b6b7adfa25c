import { colonIn, sayIn } from '../../language.ts'
import {
  languageOf,
  ok,
  Refusal,
  success,
  type Call,
  type Handlers,
  type Language,
  type Session,
} from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseStateActions, caseStateOf, caseStatesIn } from '../../samples/caseStates.ts'
import { caseOf, nameOf } from './access.ts'
import { deviceCopyOf } from './deviceCopies.ts'

type LockSource = 'DOROZODU_ORDER_REVOKED' | 'CASE_STATE'

interface StoredLock {
  userId?: string
  since?: string
  /** The sessions in which that user has the case open: he may work at several devices. */
  sessions?: string[]
  /** Who has taken the case onto a device. */
  offlineUserId?: string
  /** Locks of the case's state that somebody has lifted. */
  lifted?: LockSource[]
}

const locks = ({ world }: Pick<Call, 'world'>) => world.store.collection<StoredLock>('caseLock')

/** The highest-ranking lock that the case's order or state puts on it. */
function stateLock(
  record: CaseRecord,
  { lifted = [] }: StoredLock,
  language: Language = 'en',
): { source: LockSource; name: string } | undefined {
  const isRevoked = record.dorozodu.order_state === 'REVOKED'
  if (isRevoked && !lifted.includes('DOROZODU_ORDER_REVOKED'))
    return { source: 'DOROZODU_ORDER_REVOKED', name: sayIn(language)('Order revoked', 'Auftrag zurückgezogen') }
  const state = caseStateOf(record.case_state, language)
  return state?.action_code === 'LOCK_CASE' && !lifted.includes('CASE_STATE')
    ? { source: 'CASE_STATE', name: state.state_value }
    : undefined
}

export function lockDataOf(call: Pick<Call, 'world' | 'headers'>, record: CaseRecord) {
  const lock = locks(call).get(record.id) ?? {}
  const state = stateLock(record, lock, languageOf(call))
  const { userId, since, offlineUserId } = lock
  return {
    id: record.id,
    is_locked: Boolean(userId || state || offlineUserId),
    lock_user_id: userId ?? null,
    lock_user_name: userId ? nameOf(call, userId) : null,
    lock_datetime: since ?? null,
    overtaking_allowed: true,
    state_locked: state !== undefined,
    state_lock_source: state?.source ?? '',
    state_lock_value: state?.name ?? '',
    case_offline: offlineUserId !== undefined,
    case_offline_user_id: offlineUserId ?? null,
    case_offline_user_name: offlineUserId ? nameOf(call, offlineUserId) : null,
  }
}

const lockAnswer = (call: Call) => ok({ lockdata: lockDataOf(call, caseOf(call)) })

function changeLock(call: Call, caseId: string, change: (lock: StoredLock) => void): void {
  const lock = locks(call).get(caseId) ?? {}
  change(lock)
  locks(call).set(caseId, lock)
}

/** Milliseconds without a request after which a device no longer counts: its app may have been ended while the case was open. */
const longestSilence = 60 * 60_000

/** Where the holder has the case open beside this session. */
function otherSessions({ world, session }: Call, { userId, sessions = [] }: StoredLock): string[] {
  const known = world.store.collection<Session>('session')
  return sessions.filter((token) => {
    const other = token === session.token ? undefined : known.get(token)
    return other?.userId === userId && Date.now() - (other?.usedAt ?? 0) < longestSilence
  })
}

const take = (call: Call, caseId: string): void =>
  changeLock(call, caseId, (lock) => {
    const { userId, token } = call.session
    const sessions = [...(lock.userId === userId ? otherSessions(call, lock) : []), token]
    Object.assign(lock, { userId, since: new Date().toISOString(), sessions })
  })

/** A page that finds the lock of its own user goes on with that one, and gives it up when it is left. */
function joinLock(call: Call, caseId: string): void {
  const lock = locks(call).get(caseId)
  const isOwn = lock?.userId === call.session.userId && !lock.offlineUserId
  if (!isOwn || lock.sessions?.includes(call.session.token)) return
  changeLock(call, caseId, (held) => (held.sessions = [...otherSessions(call, held), call.session.token]))
}

/** The case is free, unless its user has it open on another device. */
function letGo(call: Call, caseId: string): void {
  if (locks(call).get(caseId)?.userId !== call.session.userId) return
  changeLock(call, caseId, (lock) => {
    lock.sessions = otherSessions(call, lock)
    if (lock.sessions.length > 0) return
    delete lock.userId
    delete lock.since
  })
}

/** Lifts the lock that ranks highest. */
export function liftStateLock(call: Call, record: CaseRecord): void {
  changeLock(call, record.id, (lock) => {
    const state = stateLock(record, lock)
    if (state) lock.lifted = [...(lock.lifted ?? []), state.source]
  })
}

/** A newly chosen state locks the case again. */
export const renewStateLock = (call: Call, caseId: string): void =>
  changeLock(call, caseId, (lock) => (lock.lifted = lock.lifted?.filter((source) => source !== 'CASE_STATE')))

const stateFields = new Set(['case_state', 'case_state_value'])
/** What the device that has a case keeps on the server all the same: neither is a part of the record. */
const besideTheRecord = new Set(['checklist', 'contract'])

/**
 * Refuses edits of a case that somebody else holds, that lies on a device, or whose state allows none. Another state can be chosen while somebody works on
 * the case, and by who holds it also when it is closed.
 */
export function checkLock(call: Call, record: CaseRecord, paths: string[]): void {
  const lock = lockDataOf(call, record)
  const isStateChange = paths.every((path) => stateFields.has(path))
  const isHeld = lock.lock_user_id !== null && lock.lock_user_id !== call.session.userId
  if (isHeld && (lock.state_locked || !isStateChange))
    throw new Refusal(423, { message: 'cases.business.savecase.case-locked-by-another-user', lockdata: lock })
  // The photos follow their case, also one that was closed on the device or revoked meanwhile.
  if (paths.join() === 'media' && deviceCopyOf(call, record.id).get()?.isWritten) return
  const isDevicesOwn = lock.case_offline_user_id === call.session.userId && besideTheRecord.has(paths.join())
  const isAboutState = paths.every((path) => stateFields.has(path) || path === 'state_locked')
  // The device would go on with a calculation or a vehicle that the server no longer has.
  if (lock.case_offline && !isDevicesOwn && !isAboutState) {
    const message = sayIn(languageOf(call))(
      'This is possible again when the case has been sent back from the device.',
      'Das geht erst wieder, wenn der Fall vom Gerät zurückgesendet ist.',
    )
    throw new Refusal(423, { resultCode: 'CaseOffline', message })
  }
  const closed = sayIn(languageOf(call))('The case is closed', 'Der Fall ist geschlossen')
  if (lock.state_locked && !isAboutState)
    throw new Refusal(423, {
      resultCode: 'CaseStateLocked',
      message: `${closed}${colonIn(languageOf(call))}${lock.state_lock_value}`,
    })
}

/** The user takes the case onto a device; nobody else may have it on one. */
export function markOffline(call: Call, record: CaseRecord): void {
  const lockdata = lockDataOf(call, record)
  if (lockdata.case_offline && lockdata.case_offline_user_id !== call.session.userId)
    throw new Refusal(423, { resultCode: 'CaseLocked', lockdata })
  // The device has asked about the lock before, as a page does that opens the case.
  letGo(call, record.id)
  changeLock(call, record.id, (lock) => (lock.offlineUserId = call.session.userId))
  deviceCopyOf(call, record.id).set({ transferId: call.query.transferId, base: record })
}

/** Ends the user's own mark, and no other. */
export const endOffline = (call: Call, caseId: string): void =>
  changeLock(call, caseId, (lock) => lock.offlineUserId === call.session.userId && delete lock.offlineUserId)

const tellTakeOver = (call: Call, id: string, holder: string): void =>
  call.world.push('caseLockTakeOver', { message: nameOf(call, call.session.userId), data: { id } }, holder)

/** A device that names its transfer lets go of that copy only. Without a name the case is taken from whoever has it. */
function releaseFromDevice(call: Call, caseId: string): void {
  const { transferId } = call.query
  const holder = transferId ? call.session.userId : locks(call).get(caseId)?.offlineUserId
  const copy = deviceCopyOf(call, caseId, holder)
  if (!holder || (transferId && copy.get()?.transferId !== transferId)) return
  copy.delete()
  changeLock(call, caseId, (lock) => lock.offlineUserId === holder && delete lock.offlineUserId)
  if (holder !== call.session.userId) tellTakeOver(call, caseId, holder)
}

export const lockHandlers: Handlers = {
  caseLock: {
    GET: (call) => {
      joinLock(call, caseOf(call).id)
      return lockAnswer(call)
    },
    PUT: (call) => {
      const { id } = caseOf(call)
      const holder = locks(call).get(id)?.userId
      if (holder && holder !== call.session.userId)
        throw new Refusal(423, { resultCode: 'CaseLocked', lockdata: lockDataOf(call, caseOf(call)) })
      take(call, id)
      return lockAnswer(call)
    },
  },
  caseLockForced: {
    PUT: (call) => {
      const { id } = caseOf(call)
      const holder = locks(call).get(id)?.userId
      take(call, id)
      if (holder && holder !== call.session.userId) tellTakeOver(call, id, holder)
      return lockAnswer(call)
    },
  },
  caseUnlock: {
    PUT: (call) => {
      letGo(call, caseOf(call).id)
      return lockAnswer(call)
    },
  },
  caseForceProcessing: {
    DELETE: (call) => {
      releaseFromDevice(call, caseOf(call).id)
      return lockAnswer(call)
    },
  },
  caseStates: {
    GET: (call) => success({ states: caseStatesIn(languageOf(call)), available_actions: caseStateActions }),
  },
}
