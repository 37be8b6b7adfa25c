/*
 * Checks what the download of contracts leaves in the store of the device: whole contracts with
 * their drawings, nothing half done after a failure, a cancellation or a killed app, and no
 * needless requests. Each test gets a service of its own, with a server whose answers can be
 * disturbed and a device whose files can be looked into. The contract's data and the drawings come
 * through the same action, getZidAdOfflineData, the contract first. Disturbances are used up one
 * per request, so a delay of 0 milliseconds lets a request pass and leaves the next entry for the
 * one after it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { carVersion } from '../../../../server/sampleCar/vehicle.ts'
import type { ContractInfo } from '../controller/mobileController.ts'
import { graphical } from '../testing/positions.ts'
import { addTwice, startTestService, type TestService } from '../testing/testService.ts'

let service: TestService
beforeEach(async () => {
  service = await startTestService()
  // What fails here on purpose is noted there.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => service.close())

/**
 * One added position is enough to count as unsent. After it is sent, it has to come back from the
 * server within the contract.
 */
const unsentWork = {
  positionsData: {
    removed: [],
    modified: [],
    added: [{ type: 1, processNumber: 3010, repairCode: 'E' }],
    italiaOverwritesRemoved: [],
    italiaOverwritesModified: [],
    italiaOverwritesAdded: [],
  },
  orderComment: null,
  processComments: null,
}
/**
 * Writes the modifications straight into the store, as if the user had worked on the contract
 * without a connection.
 */
const saveWork = (contractId: number): Promise<void> =>
  service.partSelection.mobileController.saveDataForOffline(`process_${contractId}`, 'modifications', unsentWork)

describe('a download', () => {
  it('stores the contract and the drawings of its vehicle', async () => {
    const { partSelection, device } = service
    await partSelection.saveContract(1)
    // The drawings lie in a folder named after vehicle and language, not after the contract, so
    // that several contracts can share it.
    expect([...device.files.folders.keys()].toSorted()).toEqual(['graphics_910042_en_GB', 'process_1'])
    expect(await partSelection.getSavedContracts(true)).toMatchObject([
      { contractId: 1, status: 'new', equipments: [101, 205, 500] },
    ])
    // The stored contract keeps the equipment as one text, while the list of saved contracts above
    // gives numbers.
    expect(device.files.json('process_1', 'global')).toMatchObject({ equipments: '101,205,500', vehicleKey: '910042' })
    expect(device.files.json('process_1', 'vehicleDependentData_en_GB')).toHaveProperty('constructionGroups')
    expect(device.files.json('graphics_910042_en_GB', 'group_3')).toHaveProperty('graphics')
    expect(partSelection.getGraphicsProgress(1)).toBe(100)
    expect(partSelection.getProgress(2)).toBe(100)
    expect(await partSelection.hasModifications(1)).toBe(false)
  })

  it('fetches the drawings once for all contracts of the vehicle', async () => {
    await service.partSelection.saveContracts([1, 2])
    await service.partSelection.saveContract(1)
    // Requests for the contract's own data arrive under the same action. Only those with the group
    // "all" ask for the drawings.
    const wanted = service.server.control
      .received('getZidAdOfflineData')
      .map(({ body }) => (body as { group: string }).group)
    // Three downloads of two contracts, and still a single request for drawings.
    expect(wanted.filter((group) => group === 'all')).toHaveLength(1)
  })

  // Each row gives a function instead of a value, because the service doesn't exist yet when the
  // table is built. The test calls it twice: once with an empty store and once with a stored copy.
  it.each([
    ['refused', () => service.server.control.disturb('getZidAdOfflineData', { kind: 'fail', status: 500 })],
    ['broken off', () => service.server.control.disturb('getZidAdOfflineData', { kind: 'break', after: true })],
    ['too large for the device', () => void (service.device.files.isFullFor = 'costRatesData')],
  ])('that is %s leaves no trace, and a stored copy as it was', async (_name, disturb) => {
    disturb()
    await expect(service.partSelection.saveContract(1)).rejects.toBeTruthy()
    // Drawings that have come meanwhile may stay.
    expect([...service.device.files.folders.keys()].filter((name) => name.includes('process_'))).toEqual([])

    // The server's disturbance was used up by the first attempt, but the device stays full until
    // it is told otherwise.
    service.device.files.isFullFor = null
    await service.partSelection.saveContract(1)
    // A copy of the map, since the one in the store is live and would be compared with itself
    // below.
    const stored = new Map(service.device.files.folders.get('process_1'))
    disturb()
    await expect(service.partSelection.saveContract(1)).rejects.toBeTruthy()
    expect(service.device.files.folders.get('process_1')).toEqual(stored)
    // The new copy is put together in a folder of its own, which must not stay behind either.
    expect(service.device.files.folders.has('new_process_1')).toBe(false)
  })

  it('asks again for drawings that came as an empty answer', async () => {
    const { control } = service.server
    // Lets the contract's data pass, so that the empty answer meets the request for the drawings.
    control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 0 })
    control.disturb('getZidAdOfflineData', { kind: 'fail', status: 200, body: '' })
    // Status 200 alone is not enough: an empty body has to fail, or the vehicle would count as
    // stored without any drawings.
    await expect(service.partSelection.saveContract(1)).rejects.toThrow('no drawings')
    await service.partSelection.saveContract(1)
    expect(service.device.files.json('graphics_910042_en_GB', 'group_3')).toHaveProperty('graphics')
  })

  it('can be broken off', async () => {
    // Long enough for the request to be still open when it is cancelled.
    service.server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 5000 })
    const download = service.partSelection.saveContract(1)
    // Cancelling any earlier might come before the request and would then test something else.
    await vi.waitFor(() => expect(service.calls()).toEqual(['getZidAdOfflineData']))
    service.partSelection.cancelPendingTasks()
    await expect(download).rejects.toMatchObject({ status: 0, statusText: 'abort' })
    expect(service.device.files.folders.size).toBe(0)
  })

  it('sends unsent work first, and stops when that fails', async () => {
    await service.partSelection.saveContract(1)
    await saveWork(1)
    service.server.control.disturb('saveOfflineModifications', { kind: 'fail', status: 503, body: '' })
    // The rejection is a plain string and no Error, hence toBe instead of toThrow.
    await expect(service.partSelection.saveContract(1)).rejects.toBe(
      'Error invoking service saveOfflineModifications\nStatus:503',
    )
    // The work must outlive the failed sending, as the device holds the only copy of it.
    expect(await service.partSelection.hasModifications(1)).toBe(true)

    await service.partSelection.saveContract(1)
    // The position was sent before the contract was fetched, so the fresh copy contains it, now
    // with the number 1 that it didn't have in the unsent work.
    expect(service.device.files.json('process_1', 'global')).toMatchObject({
      positionsData: { allPositions: [{ processNumber: 3010, lnr: 1 }] },
    })
    expect(await service.partSelection.hasModifications(1)).toBe(false)
  })

  it('does not touch the contract that is open', async () => {
    const { mobileController } = service.partSelection
    await service.partSelection.saveContract(1)
    // Makes contract 1 the open one. The key is made up, so that any write of the second download
    // to the controller would show.
    Object.assign(mobileController, { isShown: true, vehicleKey: 'open' })
    await service.partSelection.saveContract(2)
    expect(mobileController).toMatchObject({ contractId: 1, vehicleKey: 'open' })
    // The open contract itself is refused, as a download would replace the files under it.
    await expect(service.partSelection.saveContract(1)).rejects.toThrow('is open')
  })
})

describe('a contract that is shown next', () => {
  it('comes with its drawings where damage is marked already', async () => {
    // With damage marked on the server, saveContract waits for the drawings although the contract
    // is to be shown next. Without it they come later, as the next test shows.
    addTwice(service.server.world.store, 1, [graphical(3010, 'E')])
    await service.partSelection.saveContract(1, true)
    expect(service.device.files.json('graphics_910042_en_GB', 'group_3')).toHaveProperty('graphics')
  })

  // The last column is the number of requests for drawings in the end: 1 when the slow one is
  // joined, 2 when the lost one has to be repeated.
  it.each([
    ['on their way', { kind: 'delay', milliseconds: 300 }, 1],
    ['lost', { kind: 'break' }, 2],
  ] as const)(
    'does not wait for its drawings; who needs one while they are %s gets it',
    async (_name, line, downloads) => {
      const { partSelection, device, server } = service
      server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 0 })
      server.control.disturb('getZidAdOfflineData', line)
      await partSelection.saveContract(1, true)
      // saveContract has settled, but the folder for the drawings isn't there yet.
      expect([...device.files.folders.keys()]).toEqual(['process_1'])

      const { mobileController } = partSelection
      // Waits until the lost download is over, so that what follows has to start a new one. It
      // settles without throwing although the drawings were lost.
      if (downloads === 2) await mobileController.whenGraphicsCame()
      // Opening a contract assigns this; here nothing is opened, so the test does it.
      mobileController.info = await mobileController.getGlobalData('info')
      expect(await mobileController.getGroupData('graphics_910042_en_GB', 3)).toHaveProperty('graphics')
      expect(await mobileController.searchParts(0, 'door')).not.toEqual([])
      const asked = server.control
        .received('getZidAdOfflineData')
        .filter(({ body }) => (body as { group: string }).group === 'all')
      // The group and the search both needed the download and still caused no additional one.
      expect(asked).toHaveLength(downloads)
    },
  )

  it('is taken along with its drawings also while a download of them is about to fail', async () => {
    const { partSelection, device, server } = service
    const { mobileController } = partSelection
    server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 0 })
    // Holds the drawings back, so that their download is still running when the contract is taken
    // along.
    server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 5000 })
    await partSelection.saveContract(1, true)
    const wanted = vi.spyOn(mobileController, 'saveVehicleGraphicsForOffline')
    const taken = partSelection.saveContracts([1])
    // Only when the second download has asked for the drawings does cancelling the first one hit
    // somebody who depends on it.
    await vi.waitFor(() => expect(wanted).toHaveBeenCalled())
    mobileController.cancelTask('downloadGraphics-1')
    // It must not fail with the cancelled download. The drawings can only be there if they were
    // asked for again.
    await taken
    expect(device.files.json('graphics_910042_en_GB', 'group_3')).toHaveProperty('graphics')
  })

  it('is given up at once while drawings from the visit before are still on their way', async () => {
    const { partSelection, server } = service
    const { control, world } = server
    // In this order: the contract at once, its drawings after five seconds, the contract again at
    // once.
    for (const milliseconds of [0, 5000, 0]) control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds })
    await partSelection.saveContract(1, true)
    // Marked damage makes the second download wait for the drawings, which are still those of the
    // first.
    addTwice(world.store, 1, [graphical(3010, 'E')])
    // Otherwise the 100 left by the first download would end the waiting below immediately.
    partSelection.resetProcessProgress(1, 0)
    const again = partSelection.saveContract(1, true)
    await vi.waitFor(() => expect(partSelection.getProcessProgress(1)).toBe(100))
    partSelection.cancelPendingTasks()
    await expect(again).rejects.toBeTruthy()
    // A fourth request would mean that the second download had asked for the drawings anew instead
    // of joining the running request.
    expect(control.received('getZidAdOfflineData')).toHaveLength(3)
  })

  it('is downloaded again without the progress of drawings that came behind it', async () => {
    const { partSelection, server } = service
    await partSelection.saveContract(1, true)
    await partSelection.mobileController.whenGraphicsCame()
    // Keeps the contract's data on their way while the progress is looked at.
    server.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 200 })
    const again = partSelection.saveContract(1, true)
    // Two requests belong to the first download; the third shows that the second one has begun.
    await vi.waitFor(() => expect(server.control.received('getZidAdOfflineData')).toHaveLength(3))
    // The drawings of the first download had finished, and their 100 must not show up in the new
    // one.
    expect(partSelection.getGraphicsProgress(1)).toBe(0)
    await again
  })

  it('tells all who wait for its drawings of one failure, and mixes none into the next vehicle', async () => {
    const { partSelection, server } = service
    const { mobileController } = partSelection
    // The contract passes, the drawings behind it break, and so does the next attempt. A request
    // after that would succeed.
    for (const line of [{ kind: 'delay', milliseconds: 0 }, { kind: 'break' }, { kind: 'break' }] as const)
      server.control.disturb('getZidAdOfflineData', line)
    await partSelection.saveContract(1, true)
    await mobileController.whenGraphicsCame()
    mobileController.info = await mobileController.getGlobalData('info')
    const group = () => mobileController.getGroupData('graphics_910042_en_GB', 3)
    // All three have to share the one attempt that is still set to break. If each asked for
    // itself, two of them would get their drawings.
    const wanted = await Promise.allSettled([group(), group(), mobileController.searchParts(0, 'door')])
    expect(wanted.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'rejected'])

    const parts = mobileController.retrieveSelectableParts()
    // The vehicle changes while the parts are still being read. The late result must be rejected
    // and not kept, or the next vehicle would offer the parts of this one.
    mobileController.vehicleKey = 'another'
    await expect(parts).rejects.toThrow('Another vehicle')
    expect(mobileController.selectableParts).toBeNull()
  })
})

describe('newer drawings', () => {
  const versionOf = () => service.partSelection.getLastChangeGraphics('910042_en_GB')
  // Stores a contract, raises the version of the drawings on the server by one, and downloads
  // again with the given answer to the question about newer drawings.
  async function offerNewer(answer: boolean): Promise<void> {
    await service.partSelection.saveContract(1)
    service.server.world.store.collection<{ graphicsVersion: number }>('contract').update('1', (contract) => {
      contract.graphicsVersion = carVersion + 1
    })
    // Marks a stored drawing, so that one look at it tells whether it was replaced. The inner
    // quotes make the text valid JSON.
    await service.device.files.write('graphics_910042_en_GB', 'group_3.json', '"old"')
    service.device.askForNewGraphics = async () => answer
    await service.partSelection.saveContract(1)
  }

  it('take the place of the stored ones when the user agrees', async () => {
    await offerNewer(true)
    expect(service.device.files.json('graphics_910042_en_GB', 'group_3')).toHaveProperty('graphics')
    expect(service.device.files.folders.has('new_graphics_910042_en_GB')).toBe(false)
    expect(versionOf()).toBe(carVersion + 1)
  })

  it('are left where they are when not', async () => {
    await offerNewer(false)
    expect(service.device.files.json('graphics_910042_en_GB', 'group_3')).toBe('old')
    // The version has to stay the old one along with the files, or the newer drawings would seem
    // to be stored already.
    expect(versionOf()).toBe(carVersion)
  })
})

it('removes drawings that no stored contract needs', async () => {
  const { partSelection, device } = service
  await partSelection.saveContract(1)
  // Contract 1 still needs them, so the removal is refused with false instead of an error.
  expect(await partSelection.removeGraphics('910042_en_GB')).toBe(false)
  await partSelection.purgeContract(1)
  // Removing the contract leaves the drawings alone; they go only when removeGraphics is called
  // for them.
  expect(await partSelection.getOfflineGraphics()).toEqual(['910042_en_GB'])
  expect(await partSelection.removeGraphics('910042_en_GB')).toBe(true)
  expect(device.files.folders.size).toBe(0)
  expect(partSelection.getLastChangeGraphics('910042_en_GB')).toBeUndefined()
})

it('finds its stored contracts whole after the app was killed at any moment of a second download', async () => {
  const { partSelection, device } = service
  await partSelection.saveContract(1)
  const before = device.files.json<ContractInfo>('process_1', 'info')
  service.server.world.store.collection<{ name: string }>('contract').update('1', (contract) => {
    contract.name = 'Changed'
  })
  const names = new Set<string>()
  // Every round lets the device make one more change to its files before it fails, so the break
  // moves through the whole download: 0 changes, then 1, then 2. It goes on until both names have
  // been seen and at least 24 rounds have run.
  for (let changes = 0; names.size < 2 || changes < 24; changes += 1) {
    device.files.changesLeft = changes
    // Early rounds fail and late ones get through; both are fine here, as only the store
    // afterwards counts.
    await partSelection.saveContract(1).catch(() => {})
    device.files.changesLeft = Infinity
    // Puts the store in order with the device working again, as after a restart.
    await partSelection.mobileController.repairStore()
    const [info, ...others] = await partSelection.getSavedContracts(true)
    expect(others).toEqual([])
    // Both files carry the contract's name. Different names would mean a mixture of the old copy
    // and the new one.
    expect(device.files.json('process_1', 'global').contractName).toBe(info!.contractName)
    expect([...device.files.folders.keys()].toSorted()).toEqual(['graphics_910042_en_GB', 'process_1'])
    names.add(info!.contractName!)
  }
  // A set keeps the order of insertion, so the old name was found first and the changed one later.
  expect([...names]).toEqual([before.contractName, 'Changed'])
})

it('has a whole contract or none after the app was killed at any moment of the first download', async () => {
  const { partSelection, device } = service
  await partSelection.saveContract(1)
  // The file names of an undisturbed download are the measure for a whole contract.
  const whole = [...device.files.folders.get('process_1')!.keys()].toSorted()
  const found = new Set<number>()
  // Ends when both outcomes have occurred: no contract after an early break, one contract when
  // enough changes were allowed.
  for (let changes = 0; found.size < 2; changes += 1) {
    // Without this the stored copy would make it a second download, which the test before covers.
    await partSelection.purgeContract(1)
    device.files.changesLeft = changes
    await partSelection.saveContract(1).catch(() => {})
    device.files.changesLeft = Infinity
    await partSelection.mobileController.repairStore()
    const contracts = await partSelection.getSavedContracts(true)
    // When no contract is listed, no file may be left in its folder; when one is listed, none may
    // be missing.
    expect([...(device.files.folders.get('process_1')?.keys() ?? [])].toSorted()).toEqual(contracts.length ? whole : [])
    found.add(contracts.length)
  }
})

it('forgets a contract that was only half removed', async () => {
  await service.partSelection.saveContract(1)
  // The removal fails after three changes, with part of the contract still in the store.
  service.device.files.changesLeft = 3
  await expect(service.partSelection.purgeContract(1)).rejects.toBe("Couldn't delete directory")
  service.device.files.changesLeft = Infinity
  // What is left must not be taken for a contract, nor be restored to one.
  await service.partSelection.mobileController.repairStore()
  expect(await service.partSelection.getSavedContracts(true)).toEqual([])
})

// The number becomes part of a folder name: "a/b" would give "process_a/b", a folder within
// another one. An empty number has to be refused as well.
it.each(['../1', 'a/b', '..', ''])('refuses the contract number "%s", which would be another path', async (number) => {
  await expect(service.partSelection.saveContract(number)).rejects.toBeTruthy()
  // The refusal has to come before the first write, so not even an empty folder remains.
  expect(service.device.files.folders.size).toBe(0)
})
