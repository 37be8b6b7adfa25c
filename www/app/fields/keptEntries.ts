import type { DeviceStorage } from '../shell/storageService.ts'

/** What the user has put into a field and the server has not confirmed. */
export interface Typed<Value> {
  value: Value
  /** The value as the user reads it. */
  text: string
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
}

/** Each entry has a key of its own, so that two tabs never write over each other's. A page's address names its case. */
const keyStart = (stored: DeviceStorage, page?: string): string =>
  ['keptEntry', stored.user?.id, ...(page === undefined ? [] : [page]), ''].join('|')

export const entryKey = (stored: DeviceStorage, page: string, field: string): string => keyStart(stored, page) + field

export const readEntry = <Value>(stored: DeviceStorage, key: string): KeptEntry<Value> | undefined =>
  stored[key] as KeptEntry<Value> | undefined

/** An entry with nothing left to remember is taken off the device. */
export function writeEntry(stored: DeviceStorage, key: string, entry: KeptEntry): void {
  if (entry.typed || entry.draft || entry.unanswered.length > 0) stored[key] = entry
  else delete stored[key]
}

const longestQuote = 120
const shortened = (text: string): string => (text.length > longestQuote ? `${text.slice(0, longestQuote)}…` : text)

/** Names what the user has typed and the server lacks, one entry in a line; empty when there is none. */
export function listUnsaved(
  stored: DeviceStorage,
  translate: (key: string, parameters?: Record<string, unknown>) => string,
  { page, since = 0 }: { page?: string; since?: number } = {},
): string {
  const keys = Object.keys(stored).filter((key) => key.startsWith(keyStart(stored, page)))
  return keys
    .flatMap((key) => {
      const entry = readEntry(stored, key)
      const typed = entry?.draft ?? entry?.typed
      if (!entry || !typed || typed.at < since) return []
      const parameters = { label: translate(entry.label), text: shortened(typed.text) }
      return translate(typed.text ? 'fields.kept.entry' : 'fields.kept.emptied', parameters)
    })
    .join('\n')
}
