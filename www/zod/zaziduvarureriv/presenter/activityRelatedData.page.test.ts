/*
 * Exercises the cost rate tab with a small page object planted in its frame in place of the real
 * editor. The tests act as a typing user by exchanging the form of that object. save() turns the
 * tab's two callbacks into one promise, and the spies and the shared rates show what a save has
 * changed. The last test takes the phone's path, with a device kept in memory.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestFailure } from '../../global/requests.ts'
import '../../testing/englishPage.ts'
import { activityRelatedController } from '../controller/activityRelatedController.ts'
import { controller as device } from '../controller/mobileController/controller.ts'
import { findTypedRates, keepTypedRates } from '../controller/mobileController/typedRates.ts'
import { activityRelatedData as rates } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { closeCoordinator, openCoordinator, spyModule, type Spies } from '../testing/coordinator.ts'
import { memoryDevice } from '../testing/memoryDevice.ts'
import { activityRelatedData as tab } from './activityRelatedData.ts'

const wages = (bodyWage1: number) => ({ LabourCostFactor: { bodyWage1 } })

let host: HTMLElement
let calculation: Spies
/** The page in the frame. */
let editor: ReturnType<typeof openEditor>

const frame = () => host.querySelector('iframe')

/**
 * The tab takes the page as ready once savedFactors is defined, and as holding typed input while
 * the form, as JSON, differs from it. So wages(180) in the form counts as typed against the saved
 * wages(100). It must run after the frame exists.
 */
function openEditor() {
  const page = {
    form: wages(100),
    savedFactors: JSON.stringify(wages(100)),
    data: { isReadOnly: false },
    fulfillFactors: () => page.form,
    // No change of method, so the save goes on without asking a question.
    methodChange: () => null,
    doSave: vi.fn(async () => {}),
    doSaveCostRates: async () => ({ costRateFactors: page.form }),
  }
  Object.assign(frame()!.contentWindow!, { zavInstance: page })
  return page
}

/** Saves, and tells whether who waits for it may go on. */
async function save(): Promise<boolean> {
  // The tab clears both callbacks at the end of a save, so each call has to set them anew before
  // it starts.
  const { promise, resolve } = Promise.withResolvers<boolean>()
  Object.assign(tab, { afterSaveCallback: () => resolve(true), notSavedCallback: () => resolve(false) })
  if (browserData.mobileMode) tab.saveModificationsMobile()
  else tab.saveModifications()
  return promise
}

beforeEach(() => {
  zavInstance.cid = 'c1'
  calculation = openCoordinator().calculation
  spyModule('zod.controller.mainEventController')
  spyModule('zod.util.dialogHelper')
  rates.initializeData(wages(100))
  host = document.body.appendChild(document.createElement('div'))
  tab.initialize(host)
})
afterEach(() => {
  // This flag outlives a test. Left on, it would make the next opening of the web page save the
  // calculation first.
  activityRelatedController.modified = false
  host.remove()
  closeCoordinator()
})

async function openOnWeb(): Promise<void> {
  tab.onActivation({ options: { src: 'about:blank' } })
  await vi.waitFor(() => expect(frame()).not.toBeNull())
  editor = openEditor()
}

test('a rate that a dialog has changed is stored before the page reads the rates', async () => {
  // Held open on purpose: until it resolves, the tab must not have created its frame.
  const stored = Promise.withResolvers<void>()
  calculation.save = vi.fn(() => stored.promise)
  activityRelatedController.setModified()
  tab.onActivation({ options: { src: 'about:blank' } })
  await vi.waitFor(() => expect(calculation.save).toHaveBeenCalledOnce())
  expect(frame()).toBeNull()
  stored.resolve()
  await vi.waitFor(() => expect(frame()).not.toBeNull())
})

test('typed rates are still there when the tab is opened again; without any it reads the rates anew', async () => {
  await openOnWeb()
  const first = frame()
  // Typed input makes hide() keep the editor, and resize() then finds it initialized and creates
  // no second frame. With the form back at 100, hide() drops it.
  editor.form = wages(180)
  tab.hide()
  tab.resize()
  expect(frame()).toBe(first)
  editor.form = wages(100)
  tab.hide()
  expect(frame()).toBeNull()
})

test('saved rates count in the part selection and make the total out of date, refused ones do neither', async () => {
  await openOnWeb()
  editor.form = wages(180)
  // Only the first save is refused. isShown marks the failure as already displayed, so the tab
  // does not report it again.
  editor.doSave.mockRejectedValueOnce(Object.assign(new RequestFailure(500, 'Error'), { isShown: true }))
  // A function as the last value means that the property is still the spy's own. Rates that were
  // taken over would have put true there.
  expect([await save(), rates.LabourCostFactor, calculation.uncalculatedModifications]).toEqual([
    false,
    wages(100).LabourCostFactor,
    expect.any(Function),
  ])
  expect([await save(), rates.LabourCostFactor, calculation.uncalculatedModifications]).toEqual([
    true,
    wages(180).LabourCostFactor,
    true,
  ])
})

test('on the phone typed rates hold the user until the server has them, and what it may have is set right', async () => {
  browserData.mobileMode = true
  const saveCostRatesData = vi.fn<(record: object) => Promise<void>>(async () => {})
  spyModule('zod.page.mobileCostRatesData', {
    saveCostRatesData,
    loadCostRatesData: async (element: HTMLElement) => element.append(document.createElement('iframe')),
  })
  spyModule('zod.controller.mobileController', { contractId: 'C1' })
  device.device = memoryDevice()
  const typed = { timeUnit: null, changed: wages(190) }
  await keepTypedRates('C1', typed)
  tab.resize()
  await vi.waitFor(() => expect(frame()).not.toBeNull())
  editor = openEditor()
  // The form equals what was saved and no send has failed yet, so the user may go on with nothing
  // sent, and the typed rates kept on the device stay.
  expect([await save(), saveCostRatesData.mock.calls.length, tab.hasSentRates]).toEqual([true, 0, false])

  editor.form = wages(180)
  saveCostRatesData.mockRejectedValueOnce(new RequestFailure(0, 'error'))
  // The failed send leaves savedFactors at 100 while the form has 180, so the input still counts
  // as typed and the user is held.
  expect([await save(), tab.hasTypedInput(), rates.LabourCostFactor]).toEqual([
    false,
    true,
    wages(100).LabourCostFactor,
  ])
  expect(await findTypedRates('C1')).toEqual(typed)
  // The answer alone may have been lost.
  editor.form = wages(100)
  // The form matches the saved rates again, yet it is sent: after a failed save the tab no longer
  // relies on the server having the same rates.
  expect(await save()).toBe(true)
  expect(saveCostRatesData).toHaveBeenLastCalledWith({ costRateFactors: wages(100) })

  expect(await findTypedRates('C1')).toBeNull()
  await keepTypedRates('C1', typed)
  editor.form = wages(190)
  // 190 differs from the saved 100, so it is sent and becomes the new saved state. hasSentRates
  // turns true only now, because the send before it carried unchanged rates.
  expect([await save(), tab.hasTypedInput(), tab.hasSentRates]).toEqual([true, false, true])
  expect([rates.LabourCostFactor, await findTypedRates('C1')]).toEqual([wages(190).LabourCostFactor, null])
})
