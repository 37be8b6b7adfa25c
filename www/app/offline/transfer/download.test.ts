/*
 * Takes a case onto a simulated device and checks what is left there and on the server after
 * success, cut connections, a restart, a cancel, a full device and refusals. A new trip is made
 * before each test and shared through one variable, so the helpers read it only when called. The
 * tests compare three places again and again: the stored record, the traces of the download, and
 * the server's offline mark. The mark is set before the photos come and taken back by separate
 * requests, so many checks wait for it instead of looking once.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addFile } from '../../../../server/media/caseFiles.ts'
import { nameVehicle } from '../../../../server/vehicleCatalogue/identify.ts'
import { faridBusiness } from '../../../../server/vehicleCatalogue/vehicles.ts'
import { travelling, until, type Trip } from '../testing/travelling.ts'

let trip: Trip
beforeEach(async () => {
  trip = await travelling()
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
})

const stored = () => trip.services.caseOffline.getCaseById(trip.caseId)
/**
 * True stands for a photo whose file was written, as downloadMedia replaces the link only after
 * the write; false means that it kept the server's link. Throws while no case is stored.
 */
const localPhotos = () => stored()!.mediaFiles!.PHOTO!.map(({ link }) => link.startsWith('device-file:'))
/**
 * Polls, because the mark is released by requests that can outlast the attempt itself.
 */
const expectNothingLeft = () =>
  vi.waitFor(() => expect([stored(), trip.traces(), trip.isMarkedOffline()]).toEqual([null, [], false]), 15_000)

/** The photos after the first three never answer. */
function holdBackPhotos(): void {
  // Bound before the spy takes its place; otherwise the first three calls would come back to the
  // spy, or lose their object.
  const { server } = trip.services
  const getFile = server.getFile.bind(server)
  let count = 0
  // Calls 0, 1 and 2 go through. Later ones settle only by the abort, which is how both a cancel
  // and the time limit end them.
  vi.spyOn(server, 'getFile').mockImplementation((link, signal) =>
    count++ < 3 ? getFile(link, signal) : new Promise((_, reject) => signal!.addEventListener('abort', reject)),
  )
}
const untilThreePhotos = () => until(() => trip.status().media?.downloaded === 3)

test('a case comes with its lists, contract and photos, and is there after a restart', async () => {
  // The file is looked up below as the id with ".jpg", so neither the name nor the capitals of the
  // server's filename may reach the device.
  trip.changeOnServer(({ media }) => void (media.files[0]!.filename = 'FRONT.JPG'))
  expect(await trip.attempt()).toBeUndefined()
  // What is checked from here on has to come from storage, not from the memory of the download.
  await trip.restart()
  const { caseAnywhere, caseOffline, fileSystem } = trip.services
  const [first] = trip.onServer().media.files

  expect(stored()).toMatchObject({
    dashboardRow: { case_offline: 'true' },
    calculations: { selectedCalculation: { zav_contract_number: trip.contractId() } },
    mediaFiles: { VIDEO: [], AUDIO: [], MISC: [] },
  })
  expect(stored()!.pages).not.toHaveLength(0)
  expect(localPhotos()).not.toContain(false)
  expect(await (await fileSystem.getFile(`${trip.caseId}/${first!.id}.jpg`)).bytes()).toEqual(
    new Uint8Array(trip.world.store.getFile(first!.id)!.bytes),
  )
  expect(caseOffline.getCaseMinion(trip.caseId, 'wage-levels')).toMatchObject({ MECHANIC: '1-2' })
  expect(trip.traces()).toContain(`process_${trip.contractId()}`)
  expect([trip.isMarkedOffline(), caseAnywhere.isAvailableForUpload(trip.caseId)]).toEqual([true, true])
})

test.each([
  ['before the server has it', false],
  ['so that the answer is lost', true],
])(
  'a download cut at each request in turn, %s, leaves the whole case or nothing',
  { timeout: 300_000 },
  async (_, isLost) => {
    // Round 0 cuts the first request, round 1 the second, and so on. The first round in which
    // nothing was left to cut has run undisturbed and ends the loop, so its case is the one
    // checked at the end.
    let cuts = 0
    for (; ; cuts++) {
      const mend = trip.cutAt(cuts, isLost)
      const told = await trip.attempt()
      const wasCut = mend()
      if (!wasCut) break
      expect(told, `request ${cuts}`).toBeDefined()
      // A cut that hits a photo still leaves a stored case. The dialog must then name as many
      // photos as kept their server link, and the case is removed so that the next round starts
      // from nothing.
      if (stored()) {
        expect(told).toContain(`connection: ${localPhotos().filter((isLocal) => !isLocal).length}.`)
        await trip.services.caseAnywhere.remove(trip.caseId)
      }
      // Stands for the connection coming back: a mark whose release failed in the cut is kept for
      // a later try.
      trip.services.events.broadcast('socket:connect')
      await expectNothingLeft()
      // The server may be free before the device has heard of it, as the own mark is deleted only
      // after the answer.
      await until(() => !trip.services.caseAnywhere.offlineMarks.has(trip.caseId))
    }
    // Keeps the test from passing with a loop that ended after a few requests.
    expect(cuts).toBeGreaterThan(15)
    expect(localPhotos()).not.toContain(false)
  },
)

test('a download in which the app was killed can be made again, although the server counts the case as offline', async () => {
  holdBackPhotos()
  void trip.toggle()
  await untilThreePhotos()
  await trip.restart()
  // The server's mark was made by the read of the record, but the record is stored only after the
  // photos. The device's own mark was saved before that read, and it is what allows another
  // download here.
  expect([trip.isMarkedOffline(), stored()]).toEqual([true, null])
  expect(trip.services.caseAnywhere.isAvailableForDownload({ id: trip.caseId, case_offline: 'true' })).toBe(true)
  expect(await trip.attempt()).toBeUndefined()
  expect(localPhotos()).not.toContain(false)
})

test('a cancel with three photos in leaves nothing, and gives the case free', async () => {
  holdBackPhotos()
  const toggling = trip.toggle()
  await untilThreePhotos()
  expect(trip.isMarkedOffline()).toBe(true)
  trip.cancel()
  await toggling
  await expectNothingLeft()
  // A cancel is the user's wish, so no failure is told.
  expect(trip.dialogs.shown).toEqual([])
})

test('photos that never answer are given up after a second for each and 15 more', async () => {
  holdBackPhotos()
  // Has to be in place before the attempt starts, to record the timer that downloadMedia sets.
  const timers = vi.spyOn(globalThis, 'setTimeout')
  const attempt = trip.attempt()
  await untilThreePhotos()
  const count = trip.onServer().media.files.length
  // The timer is known by its delay, with 10 photos 25,000 ms, and is called by hand to spare the
  // wait. It stops only the fetching, so the case is still stored, with three photos.
  timers.mock.calls.find(([, time]) => time === (count + 15) * 1000)![0]()
  timers.mockRestore()
  expect(await attempt).toContain(`connection: ${count - 3}.`)
  expect(localPhotos().filter(Boolean)).toHaveLength(3)
})

test('an answer that is no picture, and a name that is no file name, stay off the device', async () => {
  trip.changeOnServer((record) => {
    trip.world.store.setFile(addFile(record, 'a.jpg', {}).id, 'text/html', Buffer.from('Please sign in'))
    // After the last dot comes "/x", and fetchPhoto has each part between the dots checked. A
    // refusal costs only this photo: the second one still arrives.
    record.media.files[0]!.filename = 'b./../x'
  })
  await trip.attempt()
  const local = localPhotos()
  expect([local[0], local.at(-1), local[1]]).toEqual([false, false, true])
})

test('a full device is told in the dialog, which offers another try', async () => {
  trip.offlineDevice.photos.isFull = true
  const toggling = trip.toggle()
  await until(() => trip.status().retry)
  expect(trip.status().failure).toBe('anywhere.failure.deviceFull')
  // The dialog is still open and toggling unsettled, yet the failed try must have cleaned up
  // before the next begins.
  await expectNothingLeft()
  trip.offlineDevice.photos.isFull = false
  trip.status().retry!()
  await toggling
  expect([localPhotos().every(Boolean), trip.isMarkedOffline(), trip.dialogs.shown]).toEqual([true, true, []])
})

test('a calculation for another vehicle says so on the device, too', async () => {
  trip.changeOnServer(({ vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'))
  expect(await trip.attempt()).toBeUndefined()
  const { content } = await trip.services.caseCalculationsService.getCaseCalculations(trip.caseId)
  expect(content![0]!.doubts).toEqual([{ kind: 'otherModel', model: 'Norvan Alva' }])
})

test('a case without a calculation needs no contract, and the user is told before he leaves', async () => {
  trip.changeOnServer((record) => void (record.calculations = { selected: null, calculations: [] }))
  // The elements run in order: the first attempt brings the case, the second takes it off the
  // device again, hence the null.
  expect([await trip.attempt(), await trip.attempt(), stored()]).toEqual([
    expect.stringContaining('no calculation'),
    undefined,
    null,
  ])
  expect(trip.control.received('case', 'PUT')).toHaveLength(1)
  // Without a selected calculation, downloadZidadFile returns before it asks for a contract.
  expect(trip.control.received('caseZavCredentials')).toEqual([])
})

const ben = async () => (await trip.signIn('ben@example.org')).services.caseService
test.each<[string, () => unknown, RegExp]>([
  ['a colleague works on it', async () => (await ben()).lock(trip.caseId), /Ben Okafor is working/],
  ['a colleague has taken it', async () => (await ben()).get(trip.caseId, { offline: true }), /Ben Okafor has this/],
  ['it is closed', () => trip.changeOnServer((record) => void (record.case_state = 'CLOSED')), /state “Closed”/],
  [
    'its order is revoked',
    () => trip.changeOnServer(({ dorozodu }) => void (dorozodu.order_state = 'REVOKED')),
    /revoked/,
  ],
  ['it comes from outside', () => trip.changeOnServer((record) => void (record.exchange_format = 'SAXIF')), /Audatex/],
])('a case stays on the server when %s', async (_, prepare, words) => {
  await prepare()
  // Read after the preparation, since a colleague's own download has marked the case by then, and
  // the refused attempt must leave that mark alone.
  const wasMarked = trip.isMarkedOffline()
  expect(await trip.attempt()).toMatch(words)
  expect([stored(), trip.traces(), trip.isMarkedOffline()]).toEqual([null, [], wasMarked])
})

test('dropping an old copy does not take the case from the device that has it now', async () => {
  await trip.attempt()
  const { caseService } = (await trip.signIn()).services
  await caseService.forceProcessThisCase(trip.caseId)
  // The server now knows the offline copy by this id. The release below sends the id of the older
  // copy, so the mark must survive it.
  await caseService.get(trip.caseId, { offline: true, transferId: 'of-the-other-tablet' })
  const { caseAnywhere } = trip.services
  await caseAnywhere.remove(trip.caseId)
  await until(() => !caseAnywhere.offlineMarks.has(trip.caseId))
  expect([trip.traces(), trip.isMarkedOffline()]).toEqual([[], true])
  await expect(caseAnywhere.remove(trip.caseId)).rejects.toThrow('not on this device')
})
