import { inject, nextTick, onScopeDispose, readonly, ref, type InjectionKey, type Ref } from 'vue'
import { endOfTyping, isTyping } from '../dialogs/endOfTyping.ts'
import { useServices } from '../useServices.ts'
import { isAnswerLost, refusalIn } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'

export type SavingState = 'idle' | 'saving' | 'saved' | 'refused'

/** Gets every save that failed, and tells the user why; `caseErrorHandler` unless a page says otherwise. */
export const saveFailureKey: InjectionKey<(error: unknown) => void> = Symbol('save failures')

const running = new Set<Promise<unknown>>()
type Retry = () => Promise<unknown>
/** Saves that the server has refused; only their fields hold what was typed. */
const refused = new Set<Retry>()

/**
 * The turn of a save among those of other fields. A `choice` goes after the entries made before it. Those made since hold for it, and wait
 * for its answer. What goes `last` lets them pass.
 */
export type Turn = 'choice' | 'last'
let latestChoice: Promise<unknown> | undefined

const lastSteps = new Set<() => void>()

/** Lets a field hand in a last save while the page still holds its case. */
export function onFinishEditing(step: () => void): void {
  lastSteps.add(step)
  onScopeDispose(() => lastSteps.delete(step))
}

/** Failures of which the user hears when he has ended typing. */
const untold = new Set<() => void>()

function tellAfterTyping(tell: () => void): void {
  if (!isTyping()) return tell()
  const tellOnce = (): unknown => untold.delete(tellOnce) && tell()
  untold.add(tellOnce)
  void endOfTyping().then(tellOnce)
}

/**
 * Ends the edit under the cursor and waits until all edits have reached the server or were refused. To be awaited before a page
 * gives its case free.
 */
export async function finishEditing(): Promise<void> {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  for (const tell of untold) tell()
  for (const step of lastSteps) step()
  while (running.size > 0) await Promise.allSettled(running)
}

/** To be awaited by what goes over the value of a field: the last entry there may still wait for the one before. */
export const entriesSent = (): Promise<unknown> => Promise.all(running)

/** Tries once more what the server has refused. Gives whether it has everything now; the caller tells the user if not. */
export async function saveRefusedAgain(): Promise<boolean> {
  await Promise.all([...refused].map((retry) => retry()))
  return refused.size === 0
}

const invalidChecks = new Set<() => boolean>()

/** Lets a field say whether it holds an entry that it will not save. */
export function onCheckEntries(isInvalid: () => boolean): void {
  invalidChecks.add(isInvalid)
  onScopeDispose(() => invalidChecks.delete(isInvalid))
}

export const hasInvalidEntries = (): boolean => [...invalidChecks].some((isInvalid) => isInvalid())

/** A case number that is taken is told by those who save one. */
const hasFailureCode = (answer: unknown): answer is ResultCodeEnvelope => {
  const code = (answer as Partial<ResultCodeEnvelope> | null | undefined)?.resultCode
  return typeof code === 'string' && code !== 'OK' && code !== 'CaseNoDuplicated'
}

/** A save has failed when it rejects, gives false, or gives an answer whose status is not "SUCCESS" or whose result code is not "OK". */
export const isRefusal = (answer: unknown): boolean =>
  answer === false ||
  hasFailureCode(answer) ||
  (answer !== null &&
    typeof answer === 'object' &&
    'status' in answer &&
    ['FAIL', 'ERROR', 'INTERNAL_ERROR'].includes(String(answer.status)))

/** Nothing was saved since the user was told that the line is dead, or will be as soon as he has ended typing. */
let isBreakTold = false
/** Counts what the server has taken. */
const allSaves = { taken: 0 }

/** What a save gives when there was nothing to send. */
export const nothingToSave = Symbol('nothing to save')

interface Saving {
  state: Readonly<Ref<SavingState>>
  /** Resolves with how it ended. `report` takes a failure that the user is not to be told. */
  run(save: () => unknown, report?: (error: unknown) => void, turn?: Turn): Promise<SavingState>
  /** The field holds another value now; how the last one fared is no longer of interest. */
  forget(): void
}

/** Saves of one field go to the server one after the other, so that the last edit is also the last to arrive. */
export function useSaving(): Saving {
  const { caseErrorHandler, messageService } = useServices()
  const reportFailure = inject(saveFailureKey, caseErrorHandler)
  const state = ref<SavingState>('idle')
  let last: Promise<unknown> | undefined
  let newest = 0
  let retry: Retry | undefined
  let isGone = false
  const ownSaves = { taken: 0 }
  onScopeDispose(() => {
    isGone = true
    setRetry()
    const own = last
    // The other fields of the page hand in their last edits first. Those of the next page wait for nothing here.
    void nextTick(() => {
      if (latestChoice === own) latestChoice = undefined
    })
  })

  function setRetry(next?: Retry): void {
    if (retry) refused.delete(retry)
    retry = next
    if (retry) refused.add(retry)
  }

  function tell(failure: unknown): void {
    const isBreak = isAnswerLost(failure)
    // In a dead spot one message is enough: each field says by itself that it is not saved.
    const isOneOfMany = isBreak && !isGone
    const isKnown = isOneOfMany && isBreakTold
    isBreakTold = isBreak
    if (isKnown) return
    // While the message waits, another save may show that the line is back, or the user may correct what was refused.
    const saves = isOneOfMany ? allSaves : ownSaves
    const { taken } = saves
    tellAfterTyping(() => {
      const isOver = saves.taken > taken || (isOneOfMany && messageService.isBreakShown)
      if (!isOver) reportFailure(failure)
    })
  }

  async function attempt(
    save: () => unknown,
    before: Promise<unknown> | undefined,
    report: (error: unknown) => void,
  ): Promise<SavingState> {
    if (before) await before
    try {
      const answer = await save()
      if (answer === nothingToSave) return 'idle'
      isBreakTold = false
      if (hasFailureCode(answer)) report(refusalIn(answer))
      if (isRefusal(answer)) return 'refused'
      for (const saves of [allSaves, ownSaves]) saves.taken += 1
      return 'saved'
    } catch (error) {
      report(error)
      return 'refused'
    }
  }

  function run(save: () => unknown, report = tell, turn?: Turn): Promise<SavingState> {
    const number = ++newest
    state.value = 'saving'
    // Tried again by now, the save before would go over this one.
    setRetry()
    const before = turn ? [...running] : [last, latestChoice].filter((each) => each !== undefined)
    const attempted = attempt(save, before.length > 0 ? Promise.all(before) : undefined, report)
    last = attempted
    if (turn === 'choice') latestChoice = attempted
    running.add(attempted)
    return attempted.then((end) => {
      running.delete(attempted)
      if (last === attempted) last = undefined
      if (latestChoice === attempted) latestChoice = undefined
      if (number === newest) {
        state.value = end
        const again = (): Promise<unknown> => run(save, (error) => console.warn('Refused again', error), turn)
        setRetry(end === 'refused' && !isGone ? again : undefined)
      }
      return end
    })
  }

  function forget(): void {
    if (last) return
    state.value = 'idle'
    setRetry()
  }

  return { state: readonly(state), run, forget }
}
