/*
 * Plays whole sessions with a contract against a service that is started anew for each test:
 * opening, marking parts, closing, being killed and changing the language. `open` shows the
 * contract, `add` marks a part in the positions in memory, and closing, saving or drafting carries
 * the work on to the device or the server. The outcome is read in three places: `shown` for the
 * memory, `onServer` for the server, and `hasModifications` for what still waits on the device.
 * Faults of the server are queued by the name of a service and used up one by one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { message } from '../../global/zavInstance.ts'
import { forgetModules, loadAll, provide, use } from '../../modules.ts'
import type { CloseCallback } from '../controller/mobileController.ts'
import { saveDraft, stopDrafts } from '../controller/mobileController/draft.ts'
import { endShowing } from '../controller/mobileController/session.ts'
import { graphical, manual } from '../testing/positions.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { mobileCommentData } from '../model/mobileCommentData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { InitialData, RepairPosition } from '../model/records.ts'
import { addTwice, startTestService, type TestService } from '../testing/testService.ts'

let service: TestService
/** What the user was told. */
let messages: string[]
/**
 * The answer of the open tab when it is asked to hand over its input. With false, closing stops
 * before anything is stored.
 */
let acceptsInput: boolean
let rootWindow: Window

/** An app window and a frame without pages; scripts load at once. */
function standInForPages(): Window {
  const element = () => ({
    style: {},
    dataset: {},
    replaceChildren() {},
    remove() {},
    focus() {},
    addEventListener() {},
    removeEventListener() {},
  })
  // The page is an element itself, so listeners can be put on it. A look for an id finds a new
  // element each time, and a query for several finds none.
  const page = {
    ...element(),
    body: element(),
    documentElement: element(),
    head: { append: (script: { onload(): void }) => script.onload() },
    getElementById: element,
    querySelectorAll: () => [],
    createElement: element,
  }
  // The global `document` and that of the app's window are one object, so code that uses either
  // meets the same page.
  vi.stubGlobal('document', page)
  return { document: page } as unknown as Window
}

beforeEach(async () => {
  service = await startTestService()
  messages = []
  acceptsInput = true
  rootWindow = standInForPages()
  browserData.mobileMode = true
  // Many tests bring about failures on purpose, and their reports would fill the output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await loadAll(['zod.controller.positionsController', 'zod.controller.calculationController'])
  // Nobody is there to press a button, so each dialog is noted and closed at once. Code that waits
  // for `close` would hang otherwise.
  vi.spyOn(contract(), 'showMessageDialog').mockImplementation((text, options) => {
    messages.push(String(text))
    options?.close?.()
  })
  provide('zod.controller.mainEventController', {
    showWaitScreen: () => {},
    hideWaitScreen: () => {},
    updateButtons: () => {},
    positionsUpdated: () => {},
    // Unlike its neighbours this one can't be empty: through `flagModified` the calculation
    // controller learns that there is something to save.
    positionsModified: () => {
      use('zod.controller.calculationController').flagModified()
    },
    submitModifications: () => acceptsInput,
  })
  // Reads the contract as the start does, but draws nothing.
  provide('zod.main', {
    // The order counts. What is stored is read first, then the components are reset and filled
    // from it, and the modifications come last, on top of the positions that `initializeData` has
    // just put there.
    initialize: async () => {
      const contract = service.partSelection.mobileController
      await contract.completeContract()
      const record = await contract.getGlobalAndVehicle(contract.getLanguageCode())
      const modifications = await contract.getGlobalData<object>('modifications')
      await contract.resetComponents()
      configurationData.initializeData(record.configurationData)
      positionsData.initializeData(record.positionsData)
      contract.applyModifications(modifications)
      contract.saveOrderComment(record.cafiComment)
      contract.vehicleKey = record.vehicleKey!
    },
  })
  await service.partSelection.saveContract(1)
  // Drops the calls made so far, so that a test sees those of its own.
  service.calls()
})
afterEach(async () => {
  // Drafts end first, so that none is begun while the service is being closed.
  stopDrafts()
  vi.unstubAllGlobals()
  forgetModules()
  await service.close()
})

/**
 * A function and not a constant, because `service` is another one in each test.
 */
const contract = () => service.partSelection.mobileController

/**
 * `closed` is called with three values: whether the contract was closed with saving, whether work
 * still waits on the device, and the numbers of the parts that were left out. `failed` is called
 * instead when the contract can't be opened.
 */
async function open(): Promise<{ closed: ReturnType<typeof vi.fn<CloseCallback>>; failed: ReturnType<typeof vi.fn> }> {
  const [closed, failed] = [vi.fn<CloseCallback>(), vi.fn()]
  await contract().showPartSelection(1, closed, failed, rootWindow)
  return { closed, failed }
}
/**
 * The promise is not waited for: `hasNewWork` already tells of the part right after this call.
 */
const add = (processNumber: number, repairCode = 'E'): void =>
  void use('zod.controller.positionsController').addPosition(graphical(processNumber, repairCode))
const shown = (): unknown[] => positionsData.currentPositions.map(({ processNumber }) => processNumber)
const onServer = (): unknown[] => service.contract(1).positions.map(({ processNumber }) => processNumber)
/**
 * Plays somebody else who works on contract 1. The upload goes straight to the service, past the
 * work that is kept on the device.
 */
async function changeContract(added: RepairPosition[]): Promise<void> {
  const lists = { removed: [], modified: [], italiaOverwritesRemoved: [], italiaOverwritesModified: [] }
  const modifications = { positionsData: { ...lists, added, italiaOverwritesAdded: [] } }
  // Times of changes are told in milliseconds.
  await new Promise((resolve) => setTimeout(resolve, 2))
  await contract().invokeService('saveOfflineModifications', { contractId: 1, modifications })
}
const sentWork = (): { added: RepairPosition[] }[] =>
  service.server.control
    .received('saveOfflineModifications')
    .map(
      ({ body }) =>
        (body as { modifications: { positionsData: { added: RepairPosition[] } } }).modifications.positionsData,
    )

describe('closing with saving', () => {
  it('sends the work once, and the contract shows it when it is opened again', async () => {
    const { closed } = await open()
    add(3010)
    // This closing is still under way when the next one begins. Together they may make one upload
    // and one call of the callback.
    void contract().close(true)
    await contract().close(true)
    expect(closed.mock.calls).toEqual([[true, false, []]])
    expect(sentWork()).toMatchObject([{ added: [{ processNumber: 3010 }] }])
    expect(await service.partSelection.getSavedContracts(true)).toMatchObject([{ status: 'synchronized' }])

    await open()
    expect(shown()).toEqual([3010])
    expect(positionsData.currentPositions[0]).toHaveProperty('lnr', 1)
  })

  it.each([
    ['the server refuses it', 'tamberil.keptAfterFailure', { kind: 'fail', status: 500 }],
    ['the connection breaks', 'tamberil.keptAfterFailure', { kind: 'break' }],
    ['there is no connection', 'tamberil.keptWithoutConnection', null],
  ] as const)('keeps the work and says so when %s', async (_name, key, fault) => {
    const { closed } = await open()
    add(3010)
    if (fault) service.server.control.disturb('saveOfflineModifications', fault)
    else contract().onOfflineMode()
    await contract().close(true)
    expect(messages).toEqual([message(key)])
    expect(closed).toHaveBeenCalledWith(true, true, [])
    expect(await service.partSelection.hasModifications(1)).toBe(true)

    // The fault was used up by the first upload, so this one goes through with the work that was
    // kept. Afterwards nothing may be left waiting.
    contract().onOnlineMode()
    await service.partSelection.syncContract(1)
    expect(onServer()).toEqual([3010])
    expect(await service.partSelection.hasModifications(1)).toBe(false)
  })

  it('stays open while the tab refuses its input, or the device is full', async () => {
    const { closed } = await open()
    add(3010)
    acceptsInput = false
    await contract().close(true)
    acceptsInput = true
    // Work is stored before it is sent. When the device can't take it, the memory holds the only
    // copy, so no upload is tried and the contract stays open. The refusal by the tab before
    // brings no message, this one does.
    service.device.files.isFullFor = 'modifications'
    await contract().close(true)
    expect(messages).toEqual([message('common.message.saveError')])
    expect(closed).not.toHaveBeenCalled()
    expect(sentWork()).toEqual([])
  })

  it('sends what was marked before another paint method was chosen', async () => {
    const { closed } = await open()
    add(3010)
    const CalculationFactor = { selectedLacquerMethod: 5 }
    const status = async () => (await service.partSelection.getSavedContracts()).map((own) => own.status)
    expect(await status()).toEqual(['new'])
    await contract().saveCostRates({ costRateFactors: { CalculationFactor } })
    // By this the app knows that its amounts are older.
    expect(await status()).toEqual(['synchronized'])
    // The part was marked before the cost rates were saved. It still has to count as unsent,
    // although the status already says `synchronized`.
    await contract().close(true)
    expect([closed.mock.calls, onServer()]).toEqual([[[true, false, []]], [3010]])
  })

  it('lets nobody work on while the server looks for equipment', async () => {
    await open()
    add(3010)
    const wait = vi.spyOn(use('zod.controller.mainEventController'), 'showWaitScreen')
    // The delay keeps the check open long enough to look at the wait screen while it runs.
    service.server.control.disturb('checkEquipmentOffline', { kind: 'delay', milliseconds: 300 })
    const closing = contract().close(true)
    await vi.waitFor(() => expect(service.calls()).toContain('checkEquipmentOffline'))
    expect(wait).toHaveBeenCalledOnce()
    // The closing is waited for, or it would run on into the next test.
    await closing
  })

  it('takes over first what was typed into the open tab', async () => {
    const { closed } = await open()
    vi.spyOn(use('zod.controller.mainEventController'), 'submitModifications').mockImplementation(() => {
      // Closing may ask the tab more than once; without this condition the part would be marked
      // again each time.
      if (shown().length === 0) add(3010)
      return true
    })
    await contract().close(true)
    expect(closed).toHaveBeenCalledWith(true, false, [])
    expect(onServer()).toEqual([3010])
  })

  it.each([
    ['refuses to tell', { status: 400 }],
    ['does not tell', { status: 200, body: {} }],
  ])('works also with a service that %s when the contract was changed', async (_name, answer) => {
    await open()
    add(3010)
    // Before the upload this service is asked whether the contract has changed. Without a usable
    // answer the work is sent all the same, not held back.
    service.server.control.disturb('getZidAdOfflineData', { kind: 'fail', ...answer })
    await contract().close(true)
    expect(onServer()).toEqual([3010])
  })

  it('is not held up by a refresh that fails: the server has the work', async () => {
    const { closed } = await open()
    add(3010)
    // The first one asks whether the contract has changed.
    service.server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 0 })
    service.server.control.disturb('getZidAdOfflineData', { kind: 'fail', status: 500 })
    await contract().close(true)
    expect(closed).toHaveBeenCalledWith(true, false, [])

    // The copy on the device was not refreshed after the upload. The part must still be shown
    // once, and the next closing must not add it again.
    await open()
    expect(shown()).toEqual([3010])
    await contract().close(true)
    expect(onServer()).toEqual([3010])
  })
})

it('closing without saving sends nothing, and tells of work that was saved before', async () => {
  const { closed } = await open()
  add(3010)
  await contract().saveModificationsForOffline('process_1')
  await contract().close(false)
  // Closing without saving gives up what came after the last save. The part saved before stays on
  // the device, and the second value tells the app so.
  expect(closed).toHaveBeenCalledWith(false, true, [])
  expect(service.calls()).toEqual([])
  await open()
  expect(shown()).toEqual([3010])
})

it('adds nothing twice when only the answer to an upload was lost', async () => {
  await open()
  add(3010)
  add(4010)
  // With `after` the connection breaks once the server has taken the work. To the device this
  // looks like an upload that never arrived.
  service.server.control.disturb('saveOfflineModifications', { kind: 'break', after: true })
  await contract().close(true)
  expect(onServer()).toEqual([3010, 4010])

  // Meanwhile the user removes one of them, and adds another.
  await open()
  const removed = positionsData.currentPositions.find(({ processNumber }) => processNumber === 4010)!
  use('zod.controller.positionsController').removePosition(removed.internalId)
  add(5010)
  // For the device both parts are unsent, but the server has them. Leaving 4010 out of the next
  // upload would not be enough, it has to disappear there: 3010 and 4010 become 3010 and 5010.
  await contract().close(true)
  expect(onServer()).toEqual([3010, 5010])
})

it('an upload that is so slow that its repetition overtakes it changes nothing any more', async () => {
  const { partSelection, server } = service
  await open()
  await use('zod.controller.positionsController').addPosition(manual('Bracket', 'E'))
  add(3010)
  const fetching = vi.spyOn(globalThis, 'fetch')
  server.control.disturb('saveOfflineModifications', { kind: 'break' })
  await contract().close(true)
  // The upload that broke is the slow one. Its address and body are kept here, to be delivered
  // later.
  const [address, slow] = fetching.mock.calls.findLast(([url]) => String(url).includes('saveOfflineModifications'))!
  fetching.mockRestore()

  await open()
  // 0 is the internal number of the bracket, which was added first.
  use('zod.controller.positionsController').removePosition(0)
  await contract().close(true)
  await partSelection.purgeContract(1)
  expect(onServer()).toEqual([3010])

  // With a token that is good still, as that of the slow one is.
  const invoked = String(address).split('/').at(-1)!
  await contract().invokeService(invoked, JSON.parse(String(slow!.body)) as Record<string, unknown>)
  // The late body holds the bracket and 3010. Were it taken, the bracket would be back although
  // the user has removed it.
  expect(onServer()).toEqual([3010])
})

it('an upload that arrives just before its repetition, after the device has looked for it, gives way to that', async () => {
  await open()
  await use('zod.controller.positionsController').addPosition(manual('Bracket', 'E'))
  add(3010)
  // Taken before the spy is set, since `globalThis.fetch` is the spy from then on.
  const send = globalThis.fetch
  const fetching = vi.spyOn(globalThis, 'fetch')
  service.server.control.disturb('saveOfflineModifications', { kind: 'break' })
  await contract().close(true)
  const isUpload = (url: unknown): boolean => String(url).includes('saveOfflineModifications')
  const [address, slow] = fetching.mock.calls.findLast(([url]) => isUpload(url))!

  await open()
  positionsData.currentPositions.find(({ processNumber }) => processNumber === 3010)!.processName = 'Changed since'
  // The name was changed in the data directly, past the controllers, so the flag that makes
  // closing save it is set by hand.
  use('zod.controller.calculationController').unsavedModifications = true
  fetching.mockImplementation(async (url, request) => {
    if (isUpload(url)) {
      // The real `fetch` has to be back before the slow upload is sent from in here, or that one
      // would land in this branch again, without end.
      fetching.mockImplementation(send)
      const invoked = String(address).split('/').at(-1)!
      await contract().invokeService(invoked, JSON.parse(String(slow!.body)) as Record<string, unknown>)
    }
    return send(url, request)
  })
  await contract().close(true)
  fetching.mockRestore()
  // The slow upload arrived first with the old name of 3010. The repetition replaces it: two
  // positions, not four, and the later name.
  expect(service.contract(1).positions.map(({ processName }) => processName)).toEqual(['Bracket', 'Changed since'])
})

it('removes at the next opening what an upload has doubled by coming after its retry', async () => {
  const { partSelection, server } = service
  await open()
  add(3010)
  server.control.disturb('saveOfflineModifications', { kind: 'break' })
  await contract().close(true)
  await partSelection.syncContract(1)
  // What the device knows of the unclear upload has to outlast the purge, because the doubling
  // comes only after it.
  await partSelection.purgeContract(1)
  await partSelection.saveContract(1)
  const late = sentWork()[0]!.added
  // This server recognises what comes twice; others add it.
  await changeContract(late)
  expect(onServer()).toEqual([3010])
  // Puts the work straight into the store of the server, past its look for repetitions.
  addTwice(server.world.store, 1, late)
  expect(onServer()).toEqual([3010, 3010])

  // Even days later; after that look nothing is on its way any more.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 48 * 3_600_000)
  await partSelection.saveContract(1)
  vi.mocked(Date.now).mockRestore()
  await open()
  // Opening has removed the second 3010 on the server, too, not just from what is shown.
  expect([onServer(), shown()]).toEqual([[3010], [3010]])
  expect(await partSelection.hasLateUploads(1)).toBe(false)
})

it('leaves a contract alone while another tab has it, and takes over its draft when that has died', async () => {
  const { partSelection, device } = service
  await open()
  add(3010)
  await saveDraft()
  expect(device.locks).toContain('process_1')
  // From here on this is the second tab.
  stopDrafts()
  contract().isShown = false
  await endShowing()
  // The first tab ended without closing, so its draft still lies there. Setting the lock by hand
  // makes it look as if that tab were alive.
  device.locks.add('process_1')
  // A copy, because the map of the folder itself would change along, and the comparison below
  // would prove nothing.
  const stored = new Map(device.files.folders.get('process_1'))

  await contract().repairStore()
  // The draft was not turned into stored work, since `repairStore` passes over a contract that is
  // locked elsewhere.
  expect(await partSelection.hasModifications(1)).toBe(false)
  for (const call of ['saveContract', 'syncContract', 'purgeContract'] as const) {
    await expect(partSelection[call](1)).rejects.toBe('tamberil.openElsewhere')
  }
  expect((await open()).failed).toHaveBeenCalledOnce()
  expect(device.files.folders.get('process_1')).toEqual(stored)

  device.locks.clear()
  // With the lock gone, the question itself takes over the draft, without another `repairStore`.
  // It takes the lock for that and gives it back, as the empty set shows.
  expect(await partSelection.hasModifications(1)).toBe(true)
  expect(device.locks.size).toBe(0)
})

it('two uploads at once send the work once', async () => {
  await open()
  add(3010)
  await contract().saveModificationsForOffline('process_1')
  await contract().close(false)
  // The second call starts before the first has ended. Neither may reject, as `Promise.all` would
  // pass that on.
  await Promise.all([service.partSelection.syncContract(1), service.partSelection.syncContract(1)])
  expect(onServer()).toEqual([3010])
})

describe('when somebody else works on the contract meanwhile', () => {
  it('keeps the work for as long as the other one has it', async () => {
    const { closed } = await open()
    add(3010)
    // A refusal by the app is treated like a missing connection: the contract closes and the work
    // is kept, but the message is another one.
    service.device.mayUpload = () => false
    await contract().close(true)
    expect(messages).toEqual([message('tamberil.keptFromOthers')])
    expect(closed).toHaveBeenCalledWith(true, true, [])
    // Nothing is asked of a server that may not answer.
    expect(service.calls()).toEqual([])
    expect(onServer()).toEqual([])
  })

  it('sends the work on all other parts, and tells which were left out', async () => {
    const { closed } = await open()
    add(3010)
    add(4010)
    await changeContract([graphical(3010, 'I', { processName: 'Bonnet' })])
    await contract().close(true)
    // For 3010 the change of the other person stands, and the own one is dropped. 4010 meets no
    // other change and is added. The callback gets the number that was left out as a text.
    expect(service.contract(1).positions).toMatchObject([
      { processNumber: 3010, repairCode: 'I' },
      { processNumber: 4010, repairCode: 'E' },
    ])
    expect(closed).toHaveBeenCalledWith(true, false, ['3010'])
  })
})

describe('comments', () => {
  it('are sent, also when the user has emptied them, and come back with the contract', async () => {
    await open()
    mobileCommentData.saveOrderComment('Call first', true)
    mobileCommentData.addProcessComment(3010, 'Scratched', 1, 'Bonnet')
    // The comments were put straight into the data, so the flag that makes closing save them is
    // set by hand.
    use('zod.controller.calculationController').unsavedModifications = true
    await contract().close(true)
    expect(service.contract(1)).toMatchObject({ orderComment: 'Call first', comments: { 3010: 'Scratched' } })

    await open()
    expect(mobileCommentData.getOrderComment()).toBe('Call first')
    expect(mobileCommentData.isOrderCommentModified()).toBe(false)
    // An empty comment is a change, too. It must not be taken for a missing one when it is saved,
    // read back or sent, or the old text would stay on the server.
    mobileCommentData.saveOrderComment('', true)
    await contract().saveModificationsForOffline('process_1')
    await contract().close(false)
    await open()
    expect(mobileCommentData.getOrderComment()).toBe('')
    await contract().close(true)
    expect(service.contract(1).orderComment).toBe('')
  })
})

it('the work number of an outside paint shop waits on the device, is sent, and can be taken away', async () => {
  await open()
  // The second round starts with a number on the server and takes it away, so an empty text has to
  // travel the same way as a filled one.
  for (const number of ['LA 12', '']) {
    configurationData.lacquerExtWorkNumber = number
    use('zod.controller.calculationController').unsavedModifications = true
    contract().onOfflineMode()
    await contract().close(true)
    expect(await service.partSelection.hasModifications(1)).toBe(true)
    // Opened while still offline, so the number can only come from the device.
    await open()
    expect(configurationData.lacquerExtWorkNumber).toBe(number)
    contract().onOnlineMode()
    await contract().close(true)
    expect(service.contract(1).lacquerExtWorkNumber).toBe(number)
    await open()
    // Both fields are equal once the number comes from the server, so it no longer differs from
    // what is saved.
    expect(configurationData).toMatchObject({ lacquerExtWorkNumber: number, lacquerExtWorkNumberSaved: number })
  }
})

it('knows whether anything was entered since the last save, also when that was in an earlier run', async () => {
  await open()
  const answers = [contract().hasNewWork()]
  add(3010)
  answers.push(contract().hasNewWork())
  await contract().saveModificationsForOffline('process_1')
  answers.push(contract().hasNewWork())
  await contract().close(false)
  await open()
  // 3010 has not been sent yet, but it lies on the device. What is asked for is work that a
  // closing without saving would lose, so the answer is false until 4010 is added.
  answers.push(contract().hasNewWork())
  add(4010)
  answers.push(contract().hasNewWork())
  expect(answers).toEqual([false, true, false, false, true])
})

describe('when the app is killed', () => {
  // Leaves the contract as a killed app does, without `close`: the drafts stop and the showing
  // ends, so that the contract is not held any more. `repairStore` then does what it does at each
  // start of the frame, and turns a draft that was left behind into stored work.
  const killAndStart = async (): Promise<void> => {
    stopDrafts()
    contract().isShown = false
    await endShowing()
    await contract().repairStore()
  }

  // There is no `saveDraft` here: marking the part must have started the writing by itself.
  it('a part counts from the moment at which it was marked', async () => {
    await open()
    add(3010)
    // Long before the next look at what was typed.
    await new Promise(setImmediate)
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(true)
  })

  it('a draft counts that the device took only at the second try', async () => {
    await open()
    service.device.files.isFullFor = 'draft'
    add(3010)
    await expect(saveDraft()).rejects.toThrow('No space left')
    service.device.files.isFullFor = null
    // Nothing has changed since the failed try. If that one were remembered as written, this call
    // would have nothing to do and the part would be lost.
    await saveDraft()
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(true)
  })

  it('right after the upload, the draft does not bring the work a second time', async () => {
    await open()
    add(3010)
    await saveDraft()
    // These are steps of closing, called one by one, so that the app dies right after the upload
    // while the draft from before it could still be taken for new work.
    await contract().saveModificationsForOffline('process_1')
    await contract().uploadModifications(1)
    await contract().finishSynchronization(1)
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(false)
  })

  it('work is kept and can be sent although the rest of its contract is gone', async () => {
    await open()
    add(3010)
    await contract().saveModificationsForOffline('process_1')
    // The modifications lie in a file of their own, so the contract is still listed and can be
    // sent without these two.
    for (const file of ['info.json', 'global.json']) await service.device.files.deleteFile('process_1', file)
    await killAndStart()
    expect(await service.partSelection.getSavedContracts(true)).toMatchObject([{ status: 'modified' }])
    await service.partSelection.syncContract(1)
    expect(onServer()).toEqual([3010])
  })

  it('what was done since the last save counts as saved', async () => {
    await open()
    add(3010)
    await contract().saveModificationsForOffline('process_1')
    add(4010)
    // The saved work holds 3010, the later draft 3010 and 4010. At the next start the draft has to
    // take the place of the saved work.
    await saveDraft()
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(true)
    await open()
    expect(shown()).toEqual([3010, 4010])
    await contract().close(true)
    expect(onServer()).toEqual([3010, 4010])
  })

  it('a later save counts, not what was kept before it', async () => {
    await open()
    add(3010)
    await saveDraft()
    add(4010)
    // Here the draft is the older one: it knows 3010 alone. Taking it over at the start would lose
    // 4010.
    await contract().saveModificationsForOffline('process_1')
    await killAndStart()
    await open()
    expect(shown()).toEqual([3010, 4010])
  })

  // Opens a table with rows that are typed but not handed over yet, by their internal numbers. The
  // rows in `errorPositions` are those whose input is not valid.
  const typeIntoTable = (modifiedPositions: Record<number, RepairPosition>, ...errorPositions: number[]): void => {
    layoutData.selectedTab = 'manualTable'
    provide('zod.presenter.manualTable', { modifiedPositions, errorPositions } as never)
  }
  const line = (processName: string, internalId: number) => ({ ...manual(processName, 'E'), internalId })

  it('what was typed into a table counts, but for rows with errors', async () => {
    await open()
    add(3010)
    await contract().saveModificationsForOffline('process_1')
    const changed = use('zod.controller.positionsController').getPositionForModification(0)!
    changed.price = 480
    // Row 0 changes the price of the part that is there, row 1 is new, and row 2 is new but has an
    // error, so it has to be missing below.
    typeIntoTable({ 0: changed, 1: line('Step', 1), 2: line('Do', 2) }, 2)
    await saveDraft()
    await killAndStart()
    await open()
    // Lines from the table have no process number, so their name stands in its place.
    const lines = positionsData.currentPositions.map(({ processNumber, processName, price }) => [
      processNumber || processName,
      price,
    ])
    expect(lines).toEqual([
      [3010, 480],
      ['Step', undefined],
    ])
  })

  it('what was typed into a table and undone is forgotten', async () => {
    await open()
    typeIntoTable({ 0: line('Step', 0) })
    await saveDraft()
    // The empty table has to replace the draft. If it were passed over as nothing to save, the row
    // would come back at the next start.
    typeIntoTable({})
    await saveDraft()
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(false)
  })

  it('work that was given up before stays away', async () => {
    await open()
    add(3010)
    await saveDraft()
    // Closing without saving has to take the draft away as well, or `repairStore` would bring the
    // work back.
    await contract().close(false)
    await killAndStart()
    expect(await service.partSelection.hasModifications(1)).toBe(false)
  })
})

describe('another language', () => {
  it('opens the contract anew with the work on it, for the same callback', async () => {
    const { closed } = await open()
    add(3010)
    await contract().changeLanguage('de_DE')
    // The change of language closes and opens the contract inside, which is no end of the session
    // for the app. The callback is kept for the real closing below.
    expect(closed).not.toHaveBeenCalled()
    expect(contract().getLanguageCode()).toBe('de_DE')
    expect(shown()).toEqual([3010])
    expect(service.device.files.folders.has('graphics_910042_de_DE')).toBe(true)
    await contract().close(true)
    expect(closed).toHaveBeenCalledWith(true, false, [])
  })

  it('names stored and new parts as its drawings do, and those that the user has named as before', async () => {
    const name = (processName: string, more = {}) => ({ ...graphical(3010, 'E'), processName, ...more })
    addTwice(service.server.world.store, 1, [name('Bonnet')])
    // The copy from the preparation lacks the position that was just added on the server, so the
    // contract is fetched again.
    await service.partSelection.saveContract(1)
    await open()
    const { addPosition } = use('zod.controller.positionsController')
    addPosition({ ...name('Bonnet'), repairCode: 'L' })
    // `isManualName` protects the name even though it equals that of the drawings: after the
    // change it stays `Bonnet` beside two that read `Motorhaube`.
    addPosition({ ...name('Bonnet'), repairCode: 'A', isManualName: true })
    const names = () => positionsData.currentPositions.map(({ processName }) => processName)
    await contract().changeLanguage('de_DE')
    expect(names()).toEqual(['Motorhaube', 'Motorhaube', 'Bonnet'])
    // The way back shows that the translated names are still tied to their part and were not taken
    // for names by the user.
    await contract().changeLanguage('en_GB')
    expect(names()).toEqual(['Bonnet', 'Bonnet', 'Bonnet'])
  })

  it('gives way to that of the stored contract where the device can not fetch it', async () => {
    // The language is chosen before the opening, but the drawings on the device are those of
    // `en_GB`, and without a connection no others can be had.
    contract().setLanguageCode('de_DE')
    service.device.isConnected = () => false
    const { failed } = await open()
    expect(failed).not.toHaveBeenCalled()
    expect(contract().getLanguageCode()).toBe('en_GB')
    // Not just the code of the language has gone back: the search finds the English text again.
    expect(await contract().searchParts(0, 'bonnet hinge')).toHaveLength(1)
  })

  it.each([false, true])('saves no work that the user gives up later (drawings lost: %s)', async (isLost) => {
    await open()
    add(3010)
    await contract().saveModificationsForOffline('process_1')
    add(4010)
    if (isLost) service.server.control.disturb('getZidAdOfflineData', { kind: 'break' })
    await contract().changeLanguage('de_DE')
    // To survive the reopening, 4010 has to be carried over, yet it must not count as saved. That
    // holds also when the change fails because the drawings were lost.
    expect([shown(), contract().hasNewWork()]).toEqual([[3010, 4010], true])
    await contract().close(false)
    await open()
    expect([shown(), contract().hasNewWork()]).toEqual([[3010], false])
  })

  it('leaves the next contract alone when that is opened in place of the first', async () => {
    await service.partSelection.saveContract(2)
    await open()
    add(3010)
    await contract().saveModificationsForOffline('process_1')
    add(4010)
    await contract().changeLanguage('de_DE')
    // What was put aside for the change of language belongs to contract 1. Giving up the work here
    // must not write it into contract 2.
    await contract().showPartSelection(2, undefined, undefined, rootWindow)
    add(5010)
    await contract().close(false)
    expect(await service.partSelection.hasModifications(2)).toBe(false)
  })

  it.each([
    ['closed', (): Promise<void> => contract().close(true), false],
    ['left for another', (): Promise<void> => contract().showPartSelection(2, undefined, undefined, rootWindow), true],
  ])('does not bring back a contract that is %s meanwhile', async (_name, leave, isShown) => {
    await service.partSelection.saveContract(2)
    const { closed } = await open()
    add(3010)
    const changing = contract().changeLanguage('de_DE')
    // The change of language has begun but not ended. When it goes on after this, it has to notice
    // that its contract is no longer the one shown, and must not open it again.
    await leave()
    await changing
    // When the contract is closed, the callback has run once and nothing is shown. When contract 2
    // has taken its place, that one is shown and the callback of the first has not run.
    expect([contract().isShown, closed.mock.calls.length]).toEqual([isShown, isShown ? 0 : 1])
    expect(contract().contractId).toBe(isShown ? 2 : 1)
  })

  it('stays that of the next contract when the drawings for the first one fail late', async () => {
    await open()
    // While the drawings are on their way, the user closes the contract and chooses Italian; then
    // the download fails. The usual answer to a failure, going back to the old language with a
    // message, would now undo the newer choice.
    vi.spyOn(contract(), 'saveVehicleGraphicsForOffline').mockImplementationOnce(async () => {
      await contract().close(true)
      await service.partSelection.setLocale('gb', 'it', 'it')
      throw new Error('Connection lost')
    })
    await contract().changeLanguage('de_DE')
    expect([contract().getLanguageCode(), messages]).toEqual(['it_IT', []])
  })

  it('fetches the vehicle data also when another contract brought the drawings', async () => {
    await service.partSelection.saveContract(2)
    await contract().showPartSelection(2, undefined, undefined, rootWindow)
    // This brings the German drawings, which both contracts share. The vehicle data lies in the
    // folder of each contract, so contract 1 still lacks its German one and has to fetch it at the
    // opening.
    await contract().changeLanguage('de_DE')
    const { failed } = await open()
    expect(failed).not.toHaveBeenCalled()
    expect(service.device.files.json('process_1', 'vehicleDependentData_de_DE')).toHaveProperty('timeUnits', 'Stunden')
  })

  it.each([
    ['the drawings do not arrive', () => service.server.control.disturb('getZidAdOfflineData', { kind: 'break' })],
    ['the work can not be stored', () => void (service.device.files.isFullFor = 'modifications')],
  ])('is not taken when %s', async (_name, disturb) => {
    await open()
    add(3010)
    // Set after the contract is open, so that the fault meets the change of language and nothing
    // before it.
    disturb()
    await contract().changeLanguage('de_DE')
    expect(messages).toEqual([message('tamberil.languageFailed')])
    // The old language, the open contract and the unsaved part are as before, so the user can work
    // on after the message.
    expect(contract().getLanguageCode()).toBe('en_GB')
    expect(shown()).toEqual([3010])
  })
})

it('leaves stored work alone in a contract that can only be viewed by now', async () => {
  await open()
  add(3010)
  await contract().saveModificationsForOffline('process_1')
  await contract().close(false)
  const global = await contract().getGlobalData<InitialData>('global')
  // Changes the stored copy, as if the contract had become view-only since the work was saved.
  global.configurationData.readOnly = true
  await contract().saveDataForOffline('process_1', 'global', global)

  await open()
  expect(shown()).toEqual([])
  await contract().changeLanguage('de_DE')
  // The stored work was not applied, so the list in memory is empty. Neither the change of
  // language nor the closing may write that list over the work on the device.
  await contract().close(true)
  expect(await service.partSelection.hasModifications(1)).toBe(true)
})

it('gives the screen back when a contract can not be read', async () => {
  // The text breaks off in the middle, so it can't be parsed when the contract is opened.
  service.device.files.folders.get('process_1')!.set('global.json', '{"damaged')
  const { closed, failed } = await open()
  // The app hears of the failure once and gets no `closed`, since the contract was never open.
  expect(failed).toHaveBeenCalledOnce()
  expect(closed).not.toHaveBeenCalled()
  expect(contract().isShown).toBe(false)
})
