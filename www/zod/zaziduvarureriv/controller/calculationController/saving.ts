/** One call at a time. Who asks while a call runs waits, and all who wait are served by one call. */
import { RequestFailure } from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { equipmentController } from '../equipmentController.ts'
import { saveInHost } from '../hostWidget.ts'
import { eventCoordinator, mainLayout, tellUser } from '../neighbours.ts'
import { applyAnswer } from './answer.ts'
import { controller, RETRY_AFTER } from './controller.ts'
import { askFirst } from './handling.ts'
import { beginCall, endCall, wakeDialog } from './pendingSave.ts'
import { isPortalWanted, openPortal } from './portal.ts'
import { catchUp, isAnswerMissing, noteUnanswered } from './reload.ts'
import { buildParameters, hasEquipment, takeForSending, type SaveRequest, type Sent } from './request.ts'
import type { CalculationController, SaveAnswer, SaveCallback, SaveOutcome } from './types.ts'

/**
 * One merged request, the callbacks of everyone in the order of asking, and a single outcome whose
 * promise all of them hold.
 */
interface Waiting {
  request: SaveRequest
  callbacks: SaveCallback[]
  outcome: PromiseWithResolvers<SaveOutcome>
}
/**
 * Goes together with controller.timer: defer sets both, while joinWaiting and retry clear both.
 */
let waiting: Waiting | null = null
/** Absent when nobody waited. */
type Joined = { outcome: Waiting['outcome'] | undefined }

/** What any of the callers wants; the later one says where the user goes. */
const combine = (earlier: SaveRequest | undefined, later: SaveRequest): SaveRequest => ({
  save: later.save || Boolean(earlier?.save),
  recalculate: later.recalculate || Boolean(earlier?.recalculate),
  enforceSubmit: later.enforceSubmit || earlier?.enforceSubmit,
  trigger: later.trigger ?? earlier?.trigger,
  fullCalculation: later.fullCalculation || earlier?.fullCalculation,
  forPageSubmit: later.forPageSubmit || earlier?.forPageSubmit,
})

/** Takes those who wait out of the queue, to serve them together with the given request. */
function joinWaiting(request: SaveRequest, callbacks: SaveCallback[]): Omit<Waiting, 'outcome'> & Joined {
  const earlier = waiting
  // A timer left running would call retry on an empty queue, where reading the request fails.
  if (controller.timer) clearTimeout(controller.timer)
  controller.timer = null
  waiting = null
  return {
    request: combine(earlier?.request, request),
    callbacks: [...(earlier?.callbacks ?? []), ...callbacks],
    outcome: earlier?.outcome,
  }
}

/**
 * The queue is emptied before run, which may find a call still active and defer again. The old
 * outcome then follows the promise of the new one, so nobody who waited is lost.
 */
function retry(): void {
  const { request, callbacks, outcome } = waiting!
  waiting = null
  controller.timer = null
  outcome.resolve(run(request, callbacks))
  // Without a call there is no answer that would do it.
  if (!controller.activeBackendCall) wakeDialog()
}

/**
 * Each further request starts the wait anew. An outcome that exists already is kept, since earlier
 * callers hold its promise.
 */
function defer(request: SaveRequest, callbacks: SaveCallback[]): Promise<SaveOutcome> {
  const joined = joinWaiting(request, callbacks)
  waiting = { ...joined, outcome: joined.outcome ?? Promise.withResolvers() }
  controller.timer = setTimeout(retry, RETRY_AFTER)
  return waiting.outcome.promise
}

/**
 * Equipment counts whatever the request wants. Otherwise an edit counts only for its own wish:
 * with unsaved but fully calculated positions, a mere recalculation is not needed.
 */
function isNeeded({ save, recalculate, enforceSubmit }: SaveRequest): boolean {
  return (
    Boolean(enforceSubmit) ||
    controller.enforceSubmit ||
    (recalculate && controller.uncalculatedModifications) ||
    (save && controller.unsavedModifications) ||
    equipmentController.hasModifications() ||
    equipmentController.getWasModified()
  )
}

/**
 * The need is checked before the running call, so a request with nothing to do calls back at once
 * instead of waiting. One that can be sent takes along those who still wait for their timer.
 */
function run(request: SaveRequest, callbacks: SaveCallback[]): Promise<SaveOutcome> {
  if (!isNeeded(request)) {
    for (const callback of callbacks) callback()
    return Promise.resolve('notNeeded')
  }
  if (controller.activeBackendCall) return defer(request, callbacks)
  const joined = joinWaiting(request, callbacks)
  const outcome = send(joined.request, joined.callbacks)
  // Those who waited get the promise of the call that serves them, so they settle together with
  // it.
  joined.outcome?.resolve(outcome)
  return outcome
}

/** Starts the call and everything that shows it. */
function begin(request: SaveRequest): Sent {
  const { save, recalculate, fullCalculation, forPageSubmit } = request
  beginCall()
  if (forPageSubmit) controller.inPageSubmit = true
  controller.submitTimestamp = Date.now()
  if (controller.shuldUpdateButtons) eventCoordinator().updateButtons()
  // Where isSolvenra() holds, saving alone calculates too. The result is shown as busy only if
  // something is uncalculated or a full calculation is wanted.
  const isCalculating = recalculate || (configurationData.isSolvenra() && save)
  const isResultBusy = isCalculating && (controller.uncalculatedModifications || Boolean(fullCalculation))
  if (isResultBusy) eventCoordinator().updateCalcResultRecalculating()
  zavInstance.zavodidudezAllPosition = positionsData.currentPositions
  return takeForSending(request, isResultBusy)
}

/** Takes away what the page said about the last call that failed. */
let removeFailureNotice = (): void => {}

/** Null when there is no answer. The page has shown why; what else went wrong is told here. */
async function exchange(sent: Sent): Promise<SaveAnswer | null> {
  try {
    const answer = await zavInstance.ajaxCall<SaveAnswer>(buildParameters(sent), {
      type: 'POST',
      dataType: 'json',
      cache: false,
      global: false,
    })
    // An empty answer and one with an error both end as null, so the caller gives everything back
    // in either case.
    if (answer && !answer.error) return answer
    tellUser(answer?.error ? `*${answer.error}` : 'common.message.saveError')
  } catch (error) {
    console.warn('The changes were not saved', error)
    // The server may have stored the positions although no answer came. This note makes the next
    // send catch up before it sends anything as new.
    noteUnanswered(sent.positions)
    // Fetched right now, while the notice of this failure is on the page, so that a later success
    // leaves newer notices alone.
    if (error instanceof RequestFailure) removeFailureNotice = noticeRemover()
    else tellUser('common.message.saveError')
  }
  return null
}

/** Everything is as before the call, and the next occasion sends it again. */
function giveBack({ demands, isResultBusy }: Sent): void {
  // Only adds to the flags: a demand raised while the call ran stays, even if the call itself had
  // none.
  controller.shouldLoadCostrates ||= demands.shouldLoadCostrates
  controller.modifiedCostrates ||= demands.modifiedCostrates
  if (demands.wasModified) equipmentController.setWasModified(true)
  controller.modificationsDuringBackendCall = false
  if (isResultBusy) eventCoordinator().updateResult()
  if (controller.shuldUpdateButtons) eventCoordinator().updateButtons()
}

/**
 * Unless an answer is missing, this reaches the request to the server without awaiting, so the
 * call is under way before the caller has its promise.
 */
async function send(request: SaveRequest, callbacks: SaveCallback[]): Promise<SaveOutcome> {
  // When catching up fails, begin has not run, so there is nothing to give back. Only the signs of
  // waiting are removed, and no callback is called.
  if (isAnswerMissing() && !(await catchUp())) {
    removeFailureNotice = noticeRemover()
    controller.inPageSubmit = false
    mainLayout().hideWaitScreen()
    wakeDialog()
    openPortal(null)
    return 'failed'
  }
  // A wish that comes while this call runs goes with the next one.
  const asksPortal = isPortalWanted()
  const sent = begin(request)
  if (hasEquipment(sent.equipment)) mainLayout().showWaitScreen()
  const answer = await exchange(sent)
  // Comes before the answer is applied, since a request made from there would otherwise find a
  // call running and have to wait.
  endCall()
  // An answer that does not confirm the positions is a refusal only if unsaved ones were to be
  // saved. The same answer to a mere calculation is fine.
  const isRefused = Boolean(answer) && sent.request.save && sent.wasUnsaved && !answer!.positionsSaved
  const isDone = Boolean(answer) && !isRefused
  // The page was not left, or it belongs to a host that saves without leaving it.
  if (!isDone || configurationData.zelkora) controller.inPageSubmit = false
  if (!isDone || hasEquipment(sent.equipment)) mainLayout().hideWaitScreen()
  if (isRefused) tellUser('common.message.saveError')

  if (answer) applyAnswer(answer, sent, isRefused)
  else giveBack(sent)
  wakeDialog()
  if (asksPortal) openPortal(isDone ? answer!.zavodiDudezEasySearchUrl : null)
  if (!isDone) return answer ? 'refused' : 'failed'
  // After a calculation alone the unsaved edits are still unsaved, so the notice about their
  // failure has to stay.
  if (request.save || !sent.wasUnsaved) removeFailureNotice()
  saveInHost()
  // Reached only when all went well. After a refusal or failure the callbacks are dropped, and
  // callers learn of it from the outcome.
  for (const callback of callbacks) callback(answer!)
  return 'done'
}

export const invokeSaveAndRecalculate: CalculationController['invokeSaveAndRecalculate'] = (
  save,
  recalculate,
  callback,
  options,
) => run({ save, recalculate, ...options }, callback ? [callback] : [])

export function save(finishedCallback?: SaveCallback): Promise<SaveOutcome> {
  // Checked here as well as in run, because this callback receives false, and because equipment
  // changes alone do not make save send.
  if (!controller.unsavedModifications) {
    finishedCallback?.(false)
    return Promise.resolve('notNeeded')
  }
  // The callback travels with the repeated save. The promise of this first attempt ends as refused
  // at once, whatever comes of the repetition.
  if (askFirst(() => void save(finishedCallback))) return Promise.resolve('refused')
  const { calcResultVisible, calcResultPossible, calcResultSummaryOverlay } = layoutData
  const isResultShown = calcResultVisible || calcResultPossible || calcResultSummaryOverlay
  // A result that is or can be on show has to match the positions, so it is calculated along even
  // when calculateImmediately is off.
  const withCalculation = configurationData.calculateImmediately || Boolean(isResultShown)
  return controller.invokeSaveAndRecalculate(true, withCalculation, finishedCallback)
}

export function recalculate(fullCalculation?: boolean, finishedCallback?: SaveCallback): Promise<SaveOutcome> {
  if (askFirst(() => void recalculate(fullCalculation, finishedCallback))) return Promise.resolve('refused')
  // Still goes through run, which sends if equipment has changed and otherwise just calls back.
  if (!controller.uncalculatedModifications && !fullCalculation) {
    return controller.invokeSaveAndRecalculate(false, true, finishedCallback)
  }
  // Makes isNeeded true without any edits: recalculate(true) on an unchanged page still sends,
  // with saving and calculation both requested.
  if (fullCalculation) controller.enforceSubmit = true
  const withSaving = configurationData.saveImmediately || Boolean(fullCalculation)
  return controller.invokeSaveAndRecalculate(withSaving, true, finishedCallback, { fullCalculation })
}

/** Sends in any case, since the page is about to be left. */
export const submit: CalculationController['submit'] = (...wish) => {
  if (askFirst(() => void submit(...wish))) {
    // The page is not being left for now, so the user must be able to use it.
    mainLayout().hideWaitScreen()
    return Promise.resolve('refused')
  }
  const [callback, saveToDb, withCalculation, trigger, fullCalculation] = wish
  return controller.invokeSaveAndRecalculate(saveToDb, Boolean(withCalculation), callback, {
    enforceSubmit: true,
    trigger,
    fullCalculation,
    forPageSubmit: true,
  })
}
