import { inject, onScopeDispose, useAttrs, type InjectionKey, type Ref } from 'vue'
import { useServices } from '../useServices.ts'
import { usePageData } from '../shell/navigation.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import {
  entryKey,
  isRepeated,
  isUnanswered,
  longestWay,
  readEntry,
  writeEntry,
  type KeptEntry,
  type Typed,
} from './keptEntries.ts'
import type { Turn } from './pageEdits.ts'
import { isRefusal, nothingToSave } from './useSaving.ts'

/** Names the record that fields belong to, where a page has several of a kind. */
export const targetKey: InjectionKey<() => string> = Symbol('target of fields')

/** After a save got no answer, the newer value is sent again at these times, in milliseconds. After the last it counts as lost. */
const repeatsAfter = [10_000, 30_000, 60_000, longestWay]

export interface KeptEntryNeeds<Value> {
  field: {
    id?: string
    label?: string
    save?: ((value: never) => unknown) & { path?: string; turn?: Turn }
  }
  bound: () => Value
  isSame: (a: Value, b: Value) => boolean
  describe: (value: Value) => string
  detail?: Ref<unknown>
}

/** What the device holds of a field that the server lacks. */
export type Found<Value> = Pick<Typed<Value>, 'value' | 'text' | 'isUnreadable' | 'detail' | 'mustAsk'> & {
  /** When it was typed; absent for what the server has had before. */
  at?: number
}

/** An `entry` that has got no answer yet, or a `confirmed` value that is sent again because an older one may arrive behind it. */
export type Repeat = 'entry' | 'confirmed'

export interface FieldMemory<Value> {
  /** Whether the device holds what is typed until the server has it. */
  isKept(): boolean
  /** The page's record does not tell this once an entry has been written into it. */
  onServer(): Value
  /** To be called before the value goes into the page's record. */
  note(value: Value): void
  noteDraft(value: Value): void
  dropDraft(): void
  /** Keeps a text that can't be the field's value. `isHalfTyped`: its beginning was noted as one. */
  noteText(text: string, isHalfTyped: boolean): void
  /** The field shows another value by now; the entry must not be sent behind the user's back. */
  setAside(): void
  /** The user has given the entry up. */
  drop(): void
  /** What may be older by now than what the server has. */
  repeated(): Repeat | undefined
  /** Runs a save, and remembers how it went. */
  follow(value: Value, save: () => unknown): Promise<unknown>
  /** Milliseconds until the value should be sent again, because an older save may arrive after it. */
  repeatIn(value: Value): number | undefined
  find(): Found<Value> | undefined
}

/** How many fields on screen go by each key. */
const fieldCounts = new Map<string, number>()
/** For each opening of a page, the entries that were written into its records; these no longer show what the server has. */
const written = new WeakMap<object, Set<string>>()

/** A gateway that gives up has not stopped the server behind it. */
const isAnswer = (failure: unknown): boolean =>
  failure instanceof FailedRequest && failure.status > 0 && failure.status <= 500

/** Notes on the device what is typed into a field that saves itself, until the server has it. */
export function useKeptEntry<Value>(needs: KeptEntryNeeds<Value>): FieldMemory<Value> {
  const { field, bound, isSame, describe } = needs
  const { storage, navigation } = useServices()
  const stored = storage.getStorage()
  const attributes = useAttrs()
  const label = field.label ?? String(attributes['aria-label'] ?? '')
  const name = field.save?.path ?? field.id ?? label
  const target = inject(targetKey, () => '')()
  const key = entryKey(stored, navigation.router.currentRoute.value.path, `${target}|${name}`)
  const opening = usePageData<object>()
  const inRecords = written.get(opening) ?? new Set()
  written.set(opening, inRecords)

  const isNamed = name !== '' && stored.user !== undefined && attributes.type !== 'password'
  const count = (step: number): void => void fieldCounts.set(key, (fieldCounts.get(key) ?? 0) + step)
  if (field.save && isNamed) {
    count(1)
    onScopeDispose(() => count(-1))
    if (fieldCounts.get(key)! > 1)
      console.warn(`Two fields go by "${name}" and keep no entries; give each an id or a target`)
  }
  const isKept = (): boolean => isNamed && field.save !== undefined && (fieldCounts.get(key) ?? 0) <= 1

  const read = (): KeptEntry<Value> => readEntry<Value>(stored, key) ?? { label, unanswered: [] }
  function write(changes: Partial<KeptEntry<Value>>): void {
    if (isKept()) writeEntry(stored, key, { ...read(), ...changes })
  }
  function onServer(): Value {
    const { typed } = read()
    return typed && inRecords.has(key) && !typed.mustAsk ? typed.replaces : bound()
  }
  function typedNow(value: Value): Typed<Value> {
    return { value, text: describe(value), detail: needs.detail?.value, replaces: onServer(), at: steadyTime() }
  }
  const stillPossible = (now = steadyTime()): KeptEntry<Value>['unanswered'] =>
    read().unanswered.filter(({ at }) => now < at + longestWay)

  function confirm(value: Value, detail: unknown, sentAt: number): void {
    const { typed } = read()
    write({
      typed: typed && !isSame(typed.value, value) ? { ...typed, replaces: value } : undefined,
      confirmed: { value, detail },
      unanswered: stillPossible(sentAt),
    })
  }

  return {
    isKept,
    onServer,
    note(value) {
      write({ typed: typedNow(value), draft: undefined })
      inRecords.add(key)
    },
    noteDraft: (value) => write({ draft: { ...typedNow(value), mustAsk: true } }),
    dropDraft: () => write({ draft: undefined }),
    noteText(text, isHalfTyped) {
      const draft = { ...typedNow(bound()), text, isUnreadable: true, mustAsk: true }
      write({ draft, ...(isHalfTyped && { typed: undefined }) })
    },
    setAside() {
      const { typed } = read()
      if (typed && !isSame(typed.value, bound())) write({ typed: { ...typed, mustAsk: true } })
    },
    drop: () => write({ typed: undefined, draft: undefined, confirmed: undefined }),

    repeated: () => (isUnanswered(read()) ? 'entry' : isRepeated(read()) ? 'confirmed' : undefined),

    async follow(value, save) {
      const [at, detail] = [steadyTime(), needs.detail?.value]
      function noteAnswer(): void {
        const { unanswered } = read()
        const own = unanswered.findLastIndex((sent) => sent.at === at && isSame(sent.value, value))
        write({ unanswered: unanswered.filter((_, index) => index !== own) })
      }
      write({ unanswered: [...read().unanswered, { value, at }] })
      try {
        const answer = await save()
        // A save that gives false does not say whether the server was reached.
        if (answer !== false) noteAnswer()
        if (!isRefusal(answer)) confirm(value, detail, answer === nothingToSave ? 0 : at)
        return answer
      } catch (failure) {
        if (isAnswer(failure)) noteAnswer()
        throw failure
      }
    },

    repeatIn(value) {
      const { typed, confirmed, unanswered } = read()
      const last = unanswered.findLast((sent) => !isSame(sent.value, value))
      if (!isKept() || typed || !confirmed || !last || !isSame(confirmed.value, value)) return undefined
      return repeatsAfter.map((after) => last.at + after - steadyTime()).find((left) => left > 0)
    },

    find() {
      if (!isKept()) return undefined
      const { typed, draft, confirmed, unanswered } = read()
      const isOnServer = (value: Value): boolean => isSame(value, bound())
      const arrived = unanswered.findIndex((sent) => isOnServer(sent.value))
      if (draft && (draft.isUnreadable || !isOnServer(draft.value))) return draft
      if (typed && (inRecords.has(key) || !isOnServer(typed.value))) {
        const isUntouched = arrived >= 0 || isOnServer(typed.replaces) || isOnServer(typed.value)
        return { ...typed, mustAsk: typed.mustAsk || !isUntouched }
      }
      // Long afterwards a colleague may have chosen that older value.
      if (!typed && confirmed && arrived >= 0 && !isOnServer(confirmed.value))
        return { ...confirmed, text: describe(confirmed.value), mustAsk: stillPossible().length === 0 }
      write({ draft: undefined, unanswered: stillPossible() })
      if (typed) {
        write({ unanswered: unanswered.filter((_, index) => index !== arrived) })
        confirm(typed.value, typed.detail, steadyTime())
      }
      return undefined
    },
  }
}
