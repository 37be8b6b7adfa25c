import { toRaw, watch } from 'vue'
import { listNames } from '../pageValues.ts'
import { usePageData } from '../shell/navigation.ts'
import { useServices } from '../useServices.ts'
import { isUserHere } from './useAbsence.ts'

/** The age of a case follows the clock, and photos may still be on their way while the user is gone. */
const passing = /^(formatted|dates|media|mediaSummary|\w*last_modification_(date|username))$/

/** The records of a page as a text by which they can be told from others. Entities hold the whole app; of them only their record counts. */
const imprintOf = (values: object): string =>
  JSON.stringify(toRaw(values), (name, given: unknown) => {
    if (passing.test(name) || listNames.has(name)) return undefined
    const value = toRaw(given)
    if (value === null || typeof value !== 'object') return value
    if (Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype) return value
    return 'data' in value ? toRaw(value.data) : undefined
  })

/** The user may go from field to field, and each of them is a change. */
const quiet = 10_000

/** Tells what was changed in another window, or by a colleague, from what the user has changed on this page. */
export function useChangesElsewhere() {
  const { navigation, server, state } = useServices()
  const { changes } = server
  const isChanging = (): boolean => changes.sent !== changes.ended
  const opened = usePageData<object>()
  /** What the server had after the last change of this page. Nothing until that is known, as while a record is slow to come. */
  let known = Object.values(opened).includes(undefined) ? undefined : imprintOf(opened)
  let following: Promise<unknown> | undefined

  async function read(): Promise<string | undefined> {
    const before = changes.sent
    const found = imprintOf(await navigation.fetchAnew(true))
    return before === changes.sent ? found : undefined
  }
  function follow(): void {
    if (known !== undefined || isChanging() || state.isPartSelectionOpen || !state.online) return
    following = read().then(
      (found) => (known = found),
      () => {},
    )
  }
  watch(
    // The part selection has a server of its own.
    [() => changes.sent, () => changes.ended, () => state.isPartSelectionOpen],
    (_, __, onCleanup) => {
      known = undefined
      const timer = setTimeout(follow, isUserHere() ? quiet : 0)
      onCleanup(() => clearTimeout(timer))
    },
  )

  return {
    /** To be called when the user leaves: the device may soon stand still. */
    follow,
    async areThere(): Promise<boolean> {
      await following
      const before = known
      if (before === undefined || isChanging()) return false
      const found = await read()
      return found !== undefined && found !== before
    },
  }
}
