import { computed, inject, nextTick, onMounted, provide, shallowRef, watch, type InjectionKey, type Ref } from 'vue'
import { createTurns } from '../shell/turns.ts'
import { isOffered, type Stage, type StageEvent } from './entryStage.ts'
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
  stage: Readonly<Ref<Stage>>
  note: (event: StageEvent) => void
  describe: (value: Value) => string
  isReadOnly: () => boolean
  isSavable: (value: Value) => boolean
  show(found: Found<Value>): void
  /** For a text that can't be the field's value. */
  showText(text: string): void
  save(): void
  discard(): void
}

const inTurn = createTurns()

/** Entries that may go to the server now, and when each was made. */
let returning: { at: number; send: () => Promise<void> }[] = []

/** In the order in which they were made, since of an amount with tax and the same without it the last one counts. */
async function sendInOrder(at: number, send: () => Promise<void>): Promise<void> {
  returning.push({ at, send })
  if (returning.length > 1) return
  // The other fields of the page come in the same moment.
  await nextTick()
  const entries = returning.toSorted((a, b) => a.at - b.at)
  returning = []
  for (const entry of entries) void inTurn('kept entries', entry.send)
}

/** Brings a kept entry back into its field. It is sent unasked only when the field is first shown, and only if that overwrites nobody's work. */
export function useOffer<Value>(needs: OfferNeeds<Value>) {
  const { memory, stage, note, save, discard } = needs
  const entered = inject(pageEnteredKey, undefined)
  const found = shallowRef<Found<Value>>()
  const canBeSaved = computed(
    () => isOffered(stage.value) && !!found.value && !needs.isReadOnly() && needs.isSavable(found.value.value),
  )

  /** Shows what the device holds, if the server lacks it. */
  function open(): void {
    found.value = memory.find()
    if (!found.value) return isOffered(stage.value) ? note('arrived') : undefined
    const { isUnreadable, text } = found.value
    if (isUnreadable) needs.showText(text)
    else needs.show(found.value)
    note(isUnreadable ? 'misread' : 'found')
  }

  onMounted(async () => {
    open()
    if (!isOffered(stage.value)) return
    await entered
    if (!needs.isReadOnly()) note('mayReturn')
  })
  watch(
    () => stage.value.shows === 'returning' && canBeSaved.value,
    (isReady) => {
      if (!isReady) return
      // Each field must see what the one before has put into the record, as a time of day needs its date.
      void sendInOrder(found.value?.at ?? 0, async () => {
        await nextTick()
        if (stage.value.shows !== 'returning' || !canBeSaved.value) return
        const entry = memory.find()
        if (!entry) discard()
        else if (entry.mustAsk) {
          memory.setAside()
          note('mustAsk')
        } else save()
      })
    },
  )

  provide(
    offerKey,
    computed(() =>
      isOffered(stage.value)
        ? { storedText: needs.describe(memory.onServer()), canBeSaved: canBeSaved.value, save, discard }
        : undefined,
    ),
  )
  return { open }
}
