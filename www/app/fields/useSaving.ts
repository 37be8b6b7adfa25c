import { computed, inject, nextTick, onScopeDispose, shallowRef, type InjectionKey, type Ref } from 'vue'
import { useServices } from '../useServices.ts'
import { isAnswerLost, refusalIn } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'
import { firstStage, isRefused, nextStage, type Stage, type StageEvent } from './entryStage.ts'
import { openEdits, type PageEdits, type Turn } from './pageEdits.ts'

export type SavingState = 'idle' | 'saving' | 'saved' | 'refused'

/** Gets every save that failed, and tells the user why; `caseErrorHandler` unless a page says otherwise. */
export const saveFailureKey: InjectionKey<(error: unknown) => void> = Symbol('save failures')

// Of the page that is open; `pageEdits.ts` says what each does.
export const finishEditing = (): Promise<void> => openEdits().finish()
/** To be awaited by what goes over the value of a field: the last entry there may still wait for the one before. */
export const entriesSent = (): Promise<unknown> => openEdits().sent()
export const saveRefusedAgain = (): Promise<boolean> => openEdits().saveRefusedAgain()
export const hasInvalidEntries = (): boolean => openEdits().hasInvalid()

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

/** What a save gives when there was nothing to send. */
export const nothingToSave = Symbol('nothing to save')
const heldBack = Symbol('held back')

interface SaveOptions {
  turn?: Turn
  /** Asked when the save has its turn. What is held back counts as refused. */
  mayGo?: () => boolean | Promise<boolean>
  /** Takes a failure that the user is not to be told. */
  report?: (error: unknown) => void
  entryNumber?: number
}

type SaveEnd = Exclude<Stage['save'], 'waits' | 'sent'>

const shownAs: Record<Stage['save'], SavingState> = {
  idle: 'idle',
  waits: 'saving',
  sent: 'saving',
  saved: 'saved',
  refused: 'refused',
  heldBack: 'refused',
}

interface Saving {
  state: Readonly<Ref<SavingState>>
  /** Resolves with how it ended. */
  run(save: () => unknown, options?: SaveOptions): Promise<SavingState>
  /** The field holds another value now; how the last one fared is no longer of interest. */
  forget(): void
  stage: Readonly<Ref<Stage>>
  /** To be told what happens to the field. */
  note(event: StageEvent): void
  edits: PageEdits
}

/** Saves of one field go to the server one after the other, so that the last edit is also the last to arrive. */
export function useSaving(): Saving {
  const { caseErrorHandler, messageService, state } = useServices()
  const reportFailure = inject(saveFailureKey, caseErrorHandler)
  const edits = openEdits()
  const { known } = edits
  const own = { taken: 0 }
  const stage = shallowRef(firstStage)
  const note = (event: StageEvent): void => void (stage.value = nextStage(stage.value, event))

  let newest = 0
  /** While it is on its way. */
  let last: Promise<unknown> | undefined
  let saveAgain: (() => Promise<unknown>) | undefined
  let entryNumber: number | undefined
  edits.join({
    isRefused: () => isRefused(stage.value),
    saveAgain: () => saveAgain?.(),
    entryNumber: () => entryNumber ?? 0,
  })
  onScopeDispose(() => {
    note('gone')
    const left = last
    // The other fields of the page hand in their last edits first. Those of the next page wait for nothing here.
    void nextTick(() => edits.letPass(left))
  })

  function tell(failure: unknown): void {
    const isBreak = isAnswerLost(failure)
    // The page says above that there is no connection, and the entry goes by itself.
    if (isBreak && !state.online) return
    // In a dead spot one message is enough: each field says by itself that it is not saved.
    const isOneOfMany = isBreak && stage.value.shows !== 'gone'
    const isKnown = isOneOfMany && known.isBreakTold
    known.isBreakTold = isBreak
    if (isKnown) return
    // While the message waits, another save may show that the line is back, or the user may correct what was refused.
    const saves = isOneOfMany ? known : own
    const { taken } = saves
    // He may have read and closed it before he has ended typing.
    const isReadingOfIt = messageService.isBreakShown
    edits.tellAfterTyping(() => {
      const isOver = saves.taken > taken || (isOneOfMany && (isReadingOfIt || messageService.isBreakShown))
      if (!isOver) reportFailure(failure)
    })
  }

  async function attempt(
    save: () => unknown,
    { mayGo = () => true, report = tell }: SaveOptions,
    ahead: Promise<unknown>[],
  ): Promise<SaveEnd> {
    if (ahead.length > 0) await Promise.all(ahead)
    try {
      // The browser gives a page that it closes no time to wait.
      const isAllowed = mayGo()
      const answer = isAllowed === true || (await isAllowed) ? await save() : heldBack
      if (answer === nothingToSave) return 'idle'
      known.isBreakTold = false
      if (answer === heldBack) return 'heldBack'
      if (hasFailureCode(answer)) report(refusalIn(answer))
      if (isRefusal(answer)) return 'refused'
      for (const saves of [known, own]) saves.taken += 1
      return 'saved'
    } catch (error) {
      report(error)
      return 'refused'
    }
  }

  function run(save: () => unknown, options: SaveOptions = {}): Promise<SavingState> {
    const number = ++newest
    const noteNewest = (event: StageEvent): void => void (number === newest && note(event))
    note('queued')
    entryNumber = options.entryNumber
    saveAgain = () => run(save, { ...options, report: (error) => console.warn('Refused again', error) })
    function send(): unknown {
      noteNewest('sent')
      return save()
    }
    const attempted = attempt(send, options, [...(last ? [last] : []), ...edits.ahead(options.turn)])
    last = attempted
    edits.follow(attempted, options.turn)
    return attempted.then((end) => {
      if (last === attempted) last = undefined
      noteNewest(end)
      return shownAs[end]
    })
  }

  return { state: computed(() => shownAs[stage.value.save]), run, forget: () => note('forgotten'), stage, note, edits }
}
