/*
 * Brings the user's changes from the selected tab into the calculation or, on the phone, into the
 * store on the device. In most paths the tab first hands over its typed input through
 * submitModifications, and only then does a save start. Changed cost rates are saved ahead of the
 * calculation, which follows from their callback. What comes next, such as closing the phone's
 * view, travels along as a callback, so it waits for the save. In a read-only calculation save,
 * submit and backMobile skip all this and go straight to that next step.
 */
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import type { SaveCallback, SaveOutcome } from '../calculationController/types.ts'
import { tellUser } from '../neighbours.ts'
import { confirmDiscard } from './queries.ts'
import { mainEventController, type MainEventController } from './types.ts'

const calculation = () => use('zod.controller.calculationController')
const offlineStore = () => use('zod.controller.mobileController')

/**
 * The phone is tested first, so there even an open result tab leads to the device's store. On the
 * web an open result tab gets a recalculation in place of a plain save.
 */
function saveCalculation(callback?: SaveCallback): void {
  if (browserData.mobileMode) mainEventController.saveMobile(callback)
  else if (layoutData.selectedTab === 'calcResult') void calculation().recalculate(true, callback)
  else void calculation().save(callback)
}

/** Saves what the tabs have handed over; the cost rates go first. */
function saveAll(callback?: SaveCallback): void {
  // False on another tab and empty while the presenter isn't loaded; both lead to the plain save
  // below.
  const costRates = layoutData.selectedTab === 'activityRelatedData' && loaded('zod.presenter.activityRelatedData')
  if (!costRates || !costRates.hasModifications()) return saveCalculation(callback)
  // Has to be set before the cost rates start saving, because the calculation is saved from this
  // callback alone.
  costRates.afterSaveCallback = () => saveCalculation(callback)
  if (browserData.mobileMode) costRates.saveModificationsMobile()
  else costRates.saveModifications()
}

/**
 * Runs the callback only after everything was stored. A failure or refused cost rates end it
 * early, so a view that was to close stays open.
 */
async function storeOnDevice(callback?: () => void): Promise<void> {
  const { contractId, saveModificationsForOffline } = offlineStore()
  mainEventController.showWaitScreen()
  try {
    // Picked up before the first await, so it is the storing that was under way when this save
    // began.
    const rates = activityRelatedController.storing
    await saveModificationsForOffline(`process_${contractId}`)
    // The user has to see what became of them.
    if (rates && !(await rates)) return
  } catch (error) {
    console.warn('The changes were not stored on the device', error)
    tellUser('common.message.saveError')
    // The finally block still runs on this return and takes the wait screen away; the callback
    // below is not reached.
    return
  } finally {
    mainEventController.hideWaitScreen()
  }
  callback?.()
}

export const saving = {
  save(callback) {
    if (configurationData.readOnly) {
      callback?.()
      return undefined
    }
    // False means that the tab kept input with errors. Nothing is saved then, yet the callback
    // still runs, and the caller learns the difference from the answer.
    const isTakenOver = mainEventController.submitModifications()
    if (isTakenOver) saveAll(callback)
    else callback?.()
    return isTakenOver
  },

  saveMobile: (callback) => void storeOnDevice(callback),

  backMobile() {
    const close = (): void => void offlineStore().close(!layoutData.customForCH)
    if (configurationData.readOnly) return close()
    // Input that the tab refuses stays on the screen, with its errors.
    if (mainEventController.submitModifications()) saveAll(close)
  },

  backMobileNoSave() {
    const rates = loaded('zod.presenter.activityRelatedData')
    function close(): void {
      // Typed rates go before the view closes, so they don't outlive the user's decision to drop
      // them.
      rates?.discardTypedInput()
      void offlineStore().close(false)
    }
    // The button stands beside the one that saves.
    if (offlineStore().hasNewWork() || mainEventController.hasModifications())
      confirmDiscard(close, { rates: rates?.hasSentRates, equipment: offlineStore().hasSentEquipment })
    else close()
  },

  submit(callback, { recalculate, trigger, fullCalculation, onStopped } = {}) {
    if (configurationData.readOnly) return callback?.()
    // Calls onStopped for the outcomes "failed" and "refused" only. The callback itself is handed
    // to the calculation, not run here.
    async function watch(request: Promise<SaveOutcome>): Promise<void> {
      const outcome = await request
      if (outcome === 'failed' || outcome === 'refused') onStopped?.()
    }
    if (configurationData.zelkora) {
      // The host saves now and then while the user goes on typing, so nothing is asked.
      if (mainEventController.submitModifications()) void watch(calculation().submit(callback, true, recalculate))
      else onStopped?.()
      return
    }
    const { showWaitScreen, hideWaitScreen } = use('zod.view.mainLayout')
    function stop(): void {
      hideWaitScreen()
      onStopped?.()
    }
    // Runs once the guard lets the user go on. The wait screen is up before the input is handed
    // over, so stop() has to take it down when errors turn up.
    const submitAll = (): void => {
      showWaitScreen(message('common.lbl.pleaseWait'))
      if (mainEventController.submitModifications())
        void watch(calculation().submit(callback, true, recalculate, trigger, fullCalculation))
      else stop()
    }
    mainEventController.checkForUnsavedModifications('submit', submitAll, stop)
  },

  recalculate: () => void calculation().recalculate(),

  reload(recalculate) {
    mainEventController.showWaitScreen()
    void calculation().reload(recalculate)
  },
} satisfies Partial<MainEventController>
