import { steadyTime } from '../shell/steadyTime.ts'
import { homeOf, userHere, type DeviceStorage } from '../shell/storageService.ts'

/** What the user has put into a field and the server has not confirmed. */
export interface Typed<Value> {
  value: Value
  /** The value as the user reads it. */
  text: string
  /** The text can't be a value of the field. */
  isUnreadable?: boolean
  /** What the field needs beside the value to save it. */
  detail?: unknown
  /** What the server had before. */
  replaces: Value
  /** It is sent only when the user says so. */
  mustAsk?: boolean
  at: number
}

/** What the device remembers of one field. */
export interface KeptEntry<Value = unknown> {
  /** Message key or finished text. */
  label: string
  typed?: Typed<Value>
  /** Still being worked on, outside of the value: in the larger window, or as the text of a date. */
  draft?: Typed<Value>
  /** Saves without an answer; they may still arrive, also after a later one. */
  unanswered: { value: Value; at: number }[]
  /** The last save that the server took; remembered while an unanswered one could undo it. */
  confirmed?: { value: Value; detail?: unknown }
  /** Server and client under which it was typed; to all others its case is unknown. */
  home?: string
}

/** Each entry has a key of its own, so that two tabs never write over each other's. A page's address names its case. */
const keyStart = (stored: DeviceStorage, page?: string): string =>
  ['keptEntry', userHere(stored), ...(page === undefined ? [] : [page]), ''].join('|')

const keysOf = (stored: DeviceStorage, page?: string): string[] =>
  Object.keys(stored).filter((key) => key.startsWith(keyStart(stored, page)))

/** In milliseconds. A save that has got no answer for so long counts as lost. */
export const longestWay = 120_000

/**
 * To be called at the start. Where the clock was set back since the last run, its entries would come from the future: they would pass for
 * newer than those of today, and a save without an answer for still on its way. So they move back together, and no save is on its way.
 */
export function settleTimes(stored: DeviceStorage): void {
  const entries = Object.keys(stored).flatMap((key) => (key.startsWith('keptEntry|') ? readEntry(stored, key)! : []))
  const timed = entries.flatMap(({ typed, draft, unanswered }) => [typed ?? [], draft ?? [], unanswered].flat())
  const newest = Math.max(0, ...timed.map(({ at }) => at))
  const now = steadyTime()
  if (newest > now) for (const each of timed) each.at -= newest - now + longestWay
}

/** What another window of the browser has typed or sent. */
export function followOtherWindows(stored: DeviceStorage): void {
  addEventListener('storage', ({ key, newValue }) => {
    // The preferences of the browser have this before their names.
    const name = key?.replace(/^CapacitorStorage\./, '')
    if (!name?.startsWith('keptEntry|')) return
    if (newValue === null) delete stored[name]
    else stored[name] = JSON.parse(newValue)
  })
}

export const entryKey = (stored: DeviceStorage, page: string, field: string): string => keyStart(stored, page) + field

export const readEntry = <Value>(stored: DeviceStorage, key: string): KeptEntry<Value> | undefined =>
  stored[key] as KeptEntry<Value> | undefined

/** An entry with nothing left to remember is taken off the device. */
export function writeEntry(stored: DeviceStorage, key: string, entry: KeptEntry): void {
  if (entry.typed || entry.draft || entry.unanswered.length > 0) stored[key] = { home: homeOf(stored), ...entry }
  else delete stored[key]
}

/** Those that belong to the chosen server and client. */
const keysHere = (stored: DeviceStorage): string[] =>
  keysOf(stored).filter((key) => readEntry(stored, key)!.home === homeOf(stored))

/** Where the user has left entries: each the address of a page, a "|" and the target of fields there. */
export const placesWithEntries = (stored: DeviceStorage): string[] => [
  ...new Set(keysHere(stored).map((key) => key.slice(keyStart(stored).length, key.lastIndexOf('|')))),
]

const isWaiting = ({ typed, draft }: KeptEntry): boolean => Boolean(typed ?? draft)
const goesByItself = ({ typed, draft }: KeptEntry): boolean => [typed, draft].some((kept) => kept && !kept.mustAsk)

/** The addresses of the pages with something that the server lacks; on request only where it may go without a question. */
export function pagesWithEntries(stored: DeviceStorage, { toSend = false } = {}): string[] {
  const keys = keysHere(stored).filter((key) => (toSend ? goesByItself : isWaiting)(readEntry(stored, key)!))
  return [...new Set(keys.map((key) => key.slice(keyStart(stored).length).split('|')[0]!))]
}

export const countToSend = (stored: DeviceStorage, page: string): number =>
  keysOf(stored, page).filter((key) => goesByItself(readEntry(stored, key)!)).length

/** Whether the user has left an entry for this field of a record, whatever its page. */
export const hasEntry = (stored: DeviceStorage, target: string, name: string): boolean =>
  keysOf(stored).some((key) => key.endsWith(`|${target}|${name}`))

export function forgetEntries(stored: DeviceStorage, place: string): void {
  for (const key of keysOf(stored, place)) delete stored[key]
}

/** The fields of a page for which the user has left entries, each as "target|name". */
export const fieldsWithEntries = (stored: DeviceStorage, page: string): string[] =>
  keysOf(stored, page)
    .filter((key) => readEntry(stored, key)?.typed ?? readEntry(stored, key)?.draft)
    .map((key) => key.slice(keyStart(stored, page).length))

/** What was typed on a page and is to be sent without a question. */
export const entriesToSend = (stored: DeviceStorage, page: string): Typed<unknown>[] =>
  keysOf(stored, page).flatMap((key) => {
    const typed = readEntry(stored, key)?.typed
    return typed && !typed.mustAsk ? typed : []
  })

/** What the server has taken, while an older save may still arrive and undo it. */
export interface Repeated {
  value: unknown
  older: unknown[]
}

export const isRepeated = ({ typed, confirmed, unanswered }: KeptEntry): boolean =>
  !typed && confirmed !== undefined && unanswered.length > 0

export const entriesToRepeat = (stored: DeviceStorage, page: string): Repeated[] =>
  keysOf(stored, page).flatMap((key) => {
    const entry = readEntry(stored, key)!
    return isRepeated(entry) ? { value: entry.confirmed!.value, older: entry.unanswered.map(({ value }) => value) } : []
  })

/** An attempt to send what is typed got no answer; only those `since` then count. */
export const isUnanswered = ({ typed, unanswered }: KeptEntry, since = 0): boolean =>
  typed !== undefined && !typed.mustAsk && unanswered.some(({ at }) => at >= Math.max(typed.at, since))

export const hasUnanswered = (stored: DeviceStorage, page: string, since?: number): boolean =>
  keysOf(stored, page).some((key) => isUnanswered(readEntry(stored, key)!, since))

/** Gives up the entries of a deleted record: those whose page and target together name all these ids. */
export function forgetEntriesOf(stored: DeviceStorage, ...ids: string[]): void {
  for (const key of keysOf(stored)) {
    const names = key.slice(keyStart(stored).length).split(/[|/]/)
    if (ids.every((id) => names.includes(id))) delete stored[key]
  }
}

/** A record that goes by its place has got another: its entries follow it there. Targets are those of a case's pages. */
export function moveEntries(stored: DeviceStorage, caseId: string, from: string, to: string): void {
  const [old, next] = [from, to].map((target) => `/${caseId}|${target}|`) as [string, string]
  for (const key of keysOf(stored).filter((each) => each.includes(old))) {
    stored[key.replace(old, () => next)] = stored[key]
    delete stored[key]
  }
}

const longestQuote = 120
const shortened = (text: string): string => (text.length > longestQuote ? `${text.slice(0, longestQuote)}…` : text)

/** Names what the user has typed and the server lacks, one entry in a line; empty when there is none. */
export function listUnsaved(
  stored: DeviceStorage,
  translate: (key: string, parameters?: Record<string, unknown>) => string,
  { page, since = 0 }: { page?: string; since?: number } = {},
): string {
  return keysOf(stored, page)
    .flatMap((key) => {
      const entry = readEntry(stored, key)
      const typed = entry?.draft ?? entry?.typed
      if (!entry || !typed || typed.at < since) return []
      const parameters = { label: translate(entry.label), text: shortened(typed.text) }
      return translate(typed.text ? 'fields.kept.entry' : 'fields.kept.emptied', parameters)
    })
    .join('\n')
}
