import { onBeforeUnmount, ref, shallowRef, type Ref, type ShallowRef } from 'vue'

interface SuggestionNeeds<Entry> {
  /** Gets what is typed; may ask the server. */
  find: (text: string) => readonly Entry[] | Promise<readonly Entry[]>
  choose: (entry: Entry) => void
  /** Pause in typing before anything is looked for, in milliseconds. */
  pause?: () => number | undefined
  /** Fewest characters to look for. */
  minLength?: () => number | undefined
  marksFirst?: () => boolean | undefined
}

export interface Suggestions<Entry> {
  list: Readonly<ShallowRef<readonly Entry[]>>
  /** Position of the entry that Enter takes; -1 for none. */
  marked: Readonly<Ref<number>>
  lookFor(text: string, isAtOnce?: boolean): void
  choose(entry: Entry): void
  close(): void
  /** Moves in the list, takes an entry or closes it. True when the key was meant for the list. */
  press(event: KeyboardEvent): boolean
}

const most = 100

/** Entries offered while somebody types. As a rule none is marked until the user goes to it, so that Enter never takes an unwanted one. */
export function useSuggestions<Entry>(needs: SuggestionNeeds<Entry>): Suggestions<Entry> {
  const list = shallowRef<readonly Entry[]>([])
  const marked = ref(-1)
  let newest = 0
  let waiting: ReturnType<typeof setTimeout> | undefined

  function close(): void {
    newest += 1
    clearTimeout(waiting)
    list.value = []
    marked.value = -1
  }

  async function find(text: string): Promise<void> {
    const number = newest
    const found = await needs.find(text)
    if (number !== newest) return
    list.value = found.slice(0, most)
    marked.value = needs.marksFirst?.() && found.length > 0 ? 0 : -1
  }

  function lookFor(text: string, isAtOnce = false): void {
    newest += 1
    clearTimeout(waiting)
    if (text.length < (needs.minLength?.() ?? 0)) return close()
    // Without suggestions the field works as before, so a failed request is no matter for the user.
    const start = (): void =>
      void find(text).catch((error: unknown) => (close(), console.warn('No suggestions', error)))
    waiting = setTimeout(start, isAtOnce ? 0 : (needs.pause?.() ?? 500))
  }

  function choose(entry: Entry): void {
    close()
    needs.choose(entry)
  }

  function press(event: KeyboardEvent): boolean {
    const count = list.value.length
    if (count === 0) return false
    const entry = list.value[marked.value]
    if (event.key === 'ArrowDown') marked.value = (marked.value + 1) % count
    else if (event.key === 'ArrowUp') marked.value = (Math.max(marked.value, 0) - 1 + count) % count
    else if (event.key === 'Escape') close()
    else if ((event.key === 'Enter' || event.key === 'Tab') && entry !== undefined) choose(entry)
    else return false
    event.preventDefault()
    return true
  }

  onBeforeUnmount(close)
  return { list, marked, lookFor, choose, close, press }
}
