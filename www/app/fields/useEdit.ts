/**
 * The life of an entry:
 * 1. Typed: `change` puts it into the page's record and notes it on the device (`useKeptEntry.ts`). What can't be the field's value is
 *    refused: it stays in the field, and the record keeps what it had.
 * 2. Left: `commit` sends it, after the one before. Until the server has answered, the device keeps it.
 * 3. Answered: the record may bring a value of its own, which is shown unless the user has typed on. A refusal stays with the field.
 * 4. Not answered: it is sent again for two minutes, since an older save may still arrive behind it.
 * 5. Found by a later visit to the page: it is sent where nobody else can have written meanwhile, else offered (`useOffer.ts`).
 * `entryStage.ts` says what can follow on what.
 */
import {
  computed,
  getCurrentInstance,
  inject,
  nextTick,
  onBeforeUnmount,
  onMounted,
  ref,
  shallowRef,
  watch,
  type ComputedRef,
  type InjectionKey,
  type Ref,
} from 'vue'
import { fieldInUse } from '../dialogs/endOfTyping.ts'
import { isOffered, isRefused, isUnsent } from './entryStage.ts'
import { isUnstored } from '../shell/unstored.ts'
import type { Turn } from './pageEdits.ts'
import { useKeptEntry, type KeptEntryNeeds, type Repeat } from './useKeptEntry.ts'
import { useOffer } from './useOffer.ts'
import { useSaving, type SavingState } from './useSaving.ts'
import { isBlank } from './values.ts'

/** Whether all fields of a page or group are only to be read. */
export const readOnlyKey: InjectionKey<() => boolean> = Symbol('read-only fields')

/**
 * Whether entries that are kept on the device may go to the server; nothing when they may go at once. Those held back are found by the
 * page when it is built anew. What is sent again may be older by now than what the server has.
 */
export const mayGoKey: InjectionKey<(repeated?: Repeat) => Promise<boolean> | undefined> = Symbol('kept entries may go')

/** What the fields have in common. */
export interface FieldProps {
  /** Message key or finished text. */
  label?: string
  id?: string
  /** The value is shown, but can't be changed. */
  disabled?: boolean
  required?: boolean
  /** Message key or finished text below the field. */
  hint?: string
}

/**
 * Stores the value of a field. Some functions take it each time the field is left, changed or not. What the server has not confirmed is
 * kept on the device under `path`, else under the field's id, else under its label.
 */
export type Save<Value> = ((value: Value) => unknown) & {
  savesUnchanged?: boolean
  path?: string
  /** The value begins a record of its own, so it can't go over anybody's work. */
  startsRecord?: () => boolean
  turn?: Turn
}

export const savedUnder = <Saving extends (value: never) => unknown>(path: string, save: Saving): Saving =>
  Object.assign(save, { path })

export const savedAlways = <Value>(save: (value: Value) => unknown): Save<Value> =>
  Object.assign((value: Value) => save(value), { savesUnchanged: true })

/** Other entries hold for this value only, as a price does for its paint. */
export const savedAfterOthers = <Saving extends (value: never) => unknown>(
  save: Saving,
  turn: Turn = 'choice',
): Saving => Object.assign(save, { turn })

interface EditNeeds<Value> {
  field: FieldProps & KeptEntryNeeds<Value>['field']
  bound: () => Value
  update: (value: Value) => void
  save: () => Save<Value> | undefined
  /** An invalid value stays in the field and is not saved. */
  isValid?: () => boolean
  /** The value as the user reads it. */
  describe?: (value: Value) => string
  /** Whether a value that the server has written in its own form is the kept one. */
  isAlike?: (a: Value, b: Value) => boolean
  /** False while the field lacks what it needs to save a kept value. */
  isSavable?: (value: Value) => boolean
  /** Kept together with the value. */
  detail?: Ref<unknown>
}

export interface Edit<Value> {
  value: Readonly<Ref<Value>>
  state: Readonly<Ref<SavingState>>
  isReadOnly: ComputedRef<boolean>
  change(value: Value): void
  /** Saves what the field holds, unless there is nothing to save and nothing forces it. */
  commit(force?: boolean): void
  /** Drops what was typed; the field then holds this value, else the bound one. */
  reset(value?: Value): void
  /** A text in the field that can't be its value. It stays there, also over a reload, and the stored value stays, too. */
  unreadable: Readonly<Ref<string | undefined>>
  refuse(text: string): void
  draft: Draft<Value>
}

/** What is being typed but is not the field's value yet. It outlives the page, and is never sent unasked. */
interface Draft<Value> {
  note(value: Value): void
  drop(): void
  /** Puts it into the field, to be saved or discarded. */
  offer(): void
}

const isSame = (a: unknown, b: unknown): boolean => Object.is(a, b) || (isBlank(a) && isBlank(b))

/** Whether the user is in the middle of a text while the page is locked: he writes it to the end, and the device keeps it. */
function useLastText(pageIsLocked: () => boolean): Readonly<Ref<boolean>> {
  const isInMiddle = ref(false)
  const { proxy } = getCurrentInstance()!
  function hold(): void {
    const input = fieldInUse()
    const field = proxy?.$el as Element | undefined
    if (!input || !field?.contains(input) || !pageIsLocked()) return
    isInMiddle.value = true
    input.addEventListener('blur', () => (isInMiddle.value = false), { once: true })
  }
  watch(pageIsLocked, hold, { flush: 'sync' })
  return isInMiddle
}

/** In all fields. */
let countOfEntries = 0

/**
 * The value of a field while somebody edits it. An answer of the server is often merged into the record that the page binds here. It
 * replaces what the field holds only if that is what was sent; newer text stays, and is saved next.
 */
export function useEdit<Value>(needs: EditNeeds<Value>): Edit<Value> {
  const own = shallowRef(needs.bound()) as Ref<Value>
  /** What the field held when it was last left. */
  let settled = own.value
  let entryNumber = 0
  const misreadText = ref('')
  const saving = useSaving()
  const { stage, note } = saving
  const isValid = (): boolean => stage.value.shows !== 'unreadable' && needs.isValid?.() !== false
  const pageIsReadOnly = inject(readOnlyKey, () => false)
  const pageAllows = inject(mayGoKey, () => undefined)
  const isLocked = computed(() => needs.field.disabled === true || pageIsReadOnly())
  const isBeingFinished = useLastText(pageIsReadOnly)
  const isReadOnly = computed(() => isLocked.value && !isBeingFinished.value)

  const { field, bound, detail, isAlike = isSame, describe = (value: Value) => String(value ?? '') } = needs
  const memory = useKeptEntry({ field, bound, detail, describe, isSame: isAlike })
  const offer = useOffer({
    memory,
    describe,
    stage,
    note,
    isReadOnly: () => isLocked.value,
    isSavable: (value) => needs.isValid?.() !== false && needs.isSavable?.(value) !== false,
    show(found) {
      own.value = found.value
      if (detail) detail.value = found.detail
    },
    showText: (text) => (misreadText.value = text),
    save() {
      change(own.value)
      commit()
    },
    discard() {
      const stored = memory.onServer()
      if (!isSame(stored, bound())) needs.update(stored)
      reset(stored)
    },
  })

  const holdsNewer = (): boolean =>
    needs.save() !== undefined && (isBeingFinished.value || (!isLocked.value && isUnsent(stage.value)))

  watch(needs.bound, (value) => {
    const { shows, save } = stage.value
    if (isSame(value, own.value)) return isOffered(stage.value) ? offer.open() : undefined
    if (isOffered(stage.value)) return
    if (holdsNewer()) return note('overwritten')
    // A value that comes while the page is being built has replaced nothing that the user saw.
    if (shows !== 'unseen' && save !== 'sent') memory.setAside()
    show(value)
  })

  function reset(value = needs.bound()): void {
    memory.drop()
    show(value)
  }

  function show(value: Value): void {
    own.value = value
    settled = value
    note('replaced')
  }

  function change(value: Value): void {
    note('typed')
    entryNumber = ++countOfEntries
    memory.note(value)
    own.value = value
    needs.update(value)
    // The page may have put another value in its place, or none.
    void nextTick(() => {
      if (!needs.save() && !isSame(needs.bound(), own.value)) reset()
    })
  }

  function refuse(text: string): void {
    // The beginning of the text may have been a value.
    const isHalfTyped = stage.value.shows === 'typed' && !isSame(own.value, settled)
    if (isHalfTyped) {
      own.value = settled
      needs.update(settled)
    }
    misreadText.value = text
    note('misread')
    memory.noteText(text, isHalfTyped)
  }

  function commit(force = false): void {
    const save = needs.save()
    const wasEdited = stage.value.shows === 'typed'
    const isNew = force || wasEdited || isRefused(stage.value)
    note('left')
    if (isOffered(stage.value) || !isValid()) return
    settled = own.value
    // While an entry is on its way, its answer may still replace what stands here unchanged, as a gross amount does with the net one.
    const isSavedUnchanged = save?.savesUnchanged && saving.edits.ahead('last').length === 0
    const isDue = isLocked.value ? wasEdited : isNew || isSavedUnchanged
    if (save && isDue) send(save, isNew)
  }

  /** An answer to another entry has brought the record a value over that of the field. */
  function restoreRecord(value: Value): void {
    if (!stage.value.isOverwritten) return
    note('restored')
    needs.update(value)
  }

  function send(save: Save<Value>, isNew: boolean): void {
    const value = own.value
    restoreRecord(value)
    const isLate = isLocked.value
    /** The server answers with what an edit has changed, and that is nothing when it has the value already. */
    const isChange = isNew && !memory.repeated() && !isAlike(value, memory.onServer())
    async function store(): Promise<unknown> {
      const answer = await save(value)
      return isChange && isUnstored(answer) ? { status: 'FAIL' } : answer
    }
    const attempt = saving.run(
      () => {
        if (stage.value.shows !== 'typed') restoreRecord(value)
        return memory.follow(value, store)
      },
      {
        turn: field.save?.turn,
        entryNumber,
        mayGo() {
          // What came too late must not look as if it had been stored. What was entered before another choice closed the field was in time.
          if (isLate ? isLocked.value : pageIsReadOnly()) return false
          return (memory.isKept() && !save.startsRecord?.() ? pageAllows(memory.repeated()) : undefined) ?? true
        },
        // What the server has already can't be lost, so nobody needs to hear that it was refused.
        report: isNew ? undefined : (error) => console.warn('Not saved again', error),
      },
    )
    void attempt.then((end) => {
      if (end === 'refused' && !isNew) saving.forget()
      planRepeat()
    })
  }

  let repeating: ReturnType<typeof setTimeout> | undefined
  /** An older save that got no answer may still arrive and undo this one, so the value goes out again while that can happen. */
  function planRepeat(): void {
    clearTimeout(repeating)
    const wait = stage.value.shows === 'gone' ? undefined : memory.repeatIn(own.value)
    repeating = wait === undefined ? undefined : setTimeout(repeat, wait)
  }
  function repeat(): void {
    const save = needs.save()
    const isSettled = stage.value.shows !== 'typed' && !isOffered(stage.value) && !isRefused(stage.value)
    if (save && isSettled && !isLocked.value) send(save, false)
  }
  onMounted(() => {
    note('mounted')
    planRepeat()
  })
  saving.edits.join({
    isInvalid: () => !isLocked.value && !isValid(),
    finish() {
      if (memory.repeatIn(own.value) !== undefined) repeat()
    },
  })

  watch(isLocked, () => {
    const save = needs.save()
    if (!isLocked.value || stage.value.shows !== 'typed' || !save || !isValid()) return
    note('left')
    send(save, true)
  })

  // The device may end an app that lies in the background, and a reload ends the page.
  const onScreenChange = (): void => {
    if (document.visibilityState === 'hidden') saveTyped()
  }
  document.addEventListener('visibilitychange', onScreenChange)
  const saveTyped = (): unknown => stage.value.shows === 'typed' && commit()

  // A page can go while its field has the focus; the browser reports no leaving then.
  onBeforeUnmount(() => {
    document.removeEventListener('visibilitychange', onScreenChange)
    clearTimeout(repeating)
    saveTyped()
  })

  const unreadable = computed(() => (stage.value.shows === 'unreadable' ? misreadText.value : undefined))
  const draft = { note: memory.noteDraft, drop: memory.dropDraft, offer: offer.open }
  return { value: own, state: saving.state, isReadOnly, change, commit, reset, unreadable, refuse, draft }
}

type TextProps = FieldProps & { modelValue?: string | number | null; save?: Save<string> }

/** The edit of a field that binds a text and saves it as it is. */
export const useTextEdit = (props: TextProps, emit: (event: 'update:modelValue', text: string) => void): Edit<string> =>
  useEdit<string>({
    bound: () => String(props.modelValue ?? ''),
    update: (text) => emit('update:modelValue', text),
    save: () => props.save,
    field: props,
  })
