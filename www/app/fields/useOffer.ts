import {
  computed,
  inject,
  nextTick,
  onMounted,
  onScopeDispose,
  provide,
  ref,
  shallowRef,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { createTurns } from '../shell/turns.ts'
import type { FieldMemory, Found } from './useKeptEntry.ts'

/** Resolves when it is known whether the page may be edited. */
export const pageEnteredKey: InjectionKey<Promise<unknown>> = Symbol('page entered')

/** A kept entry that stands in its field, but neither in the page's record nor on the server. */
export interface Offer {
  /** What the server has in its place. */
  storedText: string
  canBeSaved: boolean
  save(): void
  discard(): void
}

/** From a field to its frame. */
export const offerKey: InjectionKey<Readonly<Ref<Offer | undefined>>> = Symbol('offered entry')

interface OfferNeeds<Value> {
  memory: FieldMemory<Value>
  describe: (value: Value) => string
  isReadOnly: () => boolean
  isSavable: (value: Value) => boolean
  show(found: Found<Value>): void
  /** For a text that can't be the field's value. */
  showText(text: string): void
  save(): void
  discard(): void
}

interface Offering {
  isOpen(): boolean
  /** Shows what the device holds, if the server lacks it. */
  open(): void
  close(): void
}

const inTurn = createTurns()

/** Brings a kept entry back into its field. It is sent unasked only when the field is first shown, and only if that overwrites nobody's work. */
export function useOffer<Value>(needs: OfferNeeds<Value>): Offering {
  const entered = inject(pageEnteredKey, undefined)
  const found = shallowRef<Found<Value>>()
  const isDue = ref(false)
  const canBeSaved = computed(() => !!found.value && !needs.isReadOnly() && needs.isSavable(found.value.value))

  function close(): void {
    found.value = undefined
    isDue.value = false
  }
  function open(): void {
    const kept = needs.memory.find()
    found.value = kept?.isUnreadable ? undefined : kept
    if (found.value) needs.show(found.value)
    else if (kept) needs.showText(kept.text)
  }
  onScopeDispose(close)

  onMounted(async () => {
    open()
    if (!found.value) return
    await entered
    isDue.value = found.value !== undefined && !needs.isReadOnly()
  })
  watch(
    () => isDue.value && canBeSaved.value,
    (isReady) => {
      if (!isReady) return
      // Each field must see what the one before has put into the record, as a time of day needs its date.
      void inTurn('kept entries', async () => {
        await nextTick()
        if (!isDue.value || !canBeSaved.value) return
        isDue.value = false
        const entry = needs.memory.find()
        if (!entry) needs.discard()
        else if (!entry.mustAsk) needs.save()
      })
    },
  )

  const { save, discard } = needs
  provide(
    offerKey,
    computed(
      () =>
        found.value && {
          storedText: needs.describe(needs.memory.onServer()),
          canBeSaved: canBeSaved.value,
          save,
          discard,
        },
    ),
  )
  return { isOpen: () => found.value !== undefined, open, close }
}
