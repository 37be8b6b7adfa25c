import {
  computed,
  inject,
  onBeforeUnmount,
  shallowRef,
  watch,
  type ComputedRef,
  type InjectionKey,
  type Ref,
} from 'vue'
import { useSaving, type SavingState } from './useSaving.ts'

/** Whether all fields of a page or group are only to be read. */
export const readOnlyKey: InjectionKey<() => boolean> = Symbol('read-only fields')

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

/** Stores the value of a field. Some functions take it each time the field is left, changed or not. */
export type Save<Value> = ((value: Value) => unknown) & { savesUnchanged?: boolean }

export interface EditNeeds<Value> {
  bound: () => Value
  update: (value: Value) => void
  save: () => Save<Value> | undefined
  disabled: () => boolean | undefined
  /** An invalid value stays in the field and is not saved. */
  isValid?: () => boolean
}

export interface Edit<Value> {
  value: Readonly<Ref<Value>>
  state: Readonly<Ref<SavingState>>
  isReadOnly: ComputedRef<boolean>
  change(value: Value): void
  /** Saves what the field holds; nothing happens when there is nothing to save. */
  commit(): void
  /** Drops an edit that was not saved. */
  reset(): void
}

const isEmpty = (value: unknown): boolean => value === undefined || value === null || value === ''
const isSame = (a: unknown, b: unknown): boolean => Object.is(a, b) || (isEmpty(a) && isEmpty(b))

/**
 * The value of a field while somebody edits it. An answer of the server is often merged into the record that the page binds here. It
 * replaces what the field holds only if that is what was sent; newer text stays, goes back into the record, and is saved next.
 */
export function useEdit<Value>(needs: EditNeeds<Value>): Edit<Value> {
  const own = shallowRef(needs.bound()) as Ref<Value>
  const saving = useSaving()
  const pageIsReadOnly = inject(readOnlyKey, () => false)
  const isReadOnly = computed(() => needs.disabled() === true || pageIsReadOnly())
  let unsaved = false
  let sent: { value: Value } | undefined
  let lastTry: { value: Value } | undefined

  const holdsNewer = (): boolean =>
    unsaved && needs.save() !== undefined && !isReadOnly.value && !(sent && isSame(sent.value, own.value))

  watch(needs.bound, (value) => {
    if (isSame(value, own.value)) return
    if (holdsNewer()) needs.update(own.value)
    else takeBound()
  })

  function takeBound(): void {
    own.value = needs.bound()
    unsaved = false
  }

  function change(value: Value): void {
    own.value = value
    unsaved = true
    needs.update(value)
  }

  function commit(): void {
    const save = needs.save()
    const isDue = unsaved || saving.state.value === 'refused' || save?.savesUnchanged
    if (!save || isReadOnly.value || !isDue || needs.isValid?.() === false) return
    const edit = { value: own.value }
    lastTry = edit
    const attempt = saving.run(() => {
      sent = edit
      return save(edit.value)
    })
    void attempt.then((end) => {
      if (sent === edit) sent = undefined
      if (end !== 'refused' && isSame(own.value, edit.value)) unsaved = false
    })
  }

  // A page can go while its field has the focus; the browser reports no leaving then.
  onBeforeUnmount(() => {
    if (unsaved && !(lastTry && isSame(lastTry.value, own.value))) commit()
  })

  return { value: own, state: saving.state, isReadOnly, change, commit, reset: takeBound }
}
