/*
 * Tries the store of offline cases together with the file system of their photos, on a device held
 * in memory. `startApp` stands for one start of the app, so a second call with the same device
 * plays a restart or a second tab. `signIn` changes the `kept` storage and opens that user's
 * store; `withCase` does so too and leaves one saved case with a minion and a photo. The first
 * group is mainly about records and their merging, the second about what the device holds after
 * saves, failures, sign-outs and changes of user, company or server.
 */
import { createHash } from 'node:crypto'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { watch } from 'vue'
import { ownerOf, type DeviceStorage } from '../../shell/storageService.ts'
import { memoryOfflineDevice } from '../testing/memoryDevice.ts'
import { CaseOffline } from './caseOffline.ts'
import { folderOfOwner, photoFolder, type OfflineDevice } from './device.ts'
import { FileSystem } from './fileSystem.ts'
import { parsePathArray } from './merging.ts'
import type { OfflineCase } from './types.ts'

const home = { firstServer: 'one.example', selectedApiDomain: 'one.example', client: { id: 'nord' } }
/**
 * Server, company and user together make the owner, and the owner gives the folder, so the same
 * case id can exist once for each of them.
 */
const folderOf = (userId: string): string => folderOfOwner(ownerOf(home, userId))
const annasFolder = folderOf('anna')

function startApp(device: OfflineDevice = memoryOfflineDevice()) {
  const kept: DeviceStorage = { ...home }
  const loadDevice = async () => device
  const fileSystem = new FileSystem(loadDevice)
  const [warn, ask, noteWrite] = [vi.fn(), vi.fn(), vi.fn()]
  const general = ['offices', 'widgets', 'broken'].map((key) => ({ key, service: '', method: '', dataSource: 'list' }))
  // Spies stand in for the server and the messages to the user. The store and the file system get
  // the same `loadDevice`, so records and photos lie on one device.
  const store = new CaseOffline({
    storage: { getStorage: () => kept },
    navigation: { caseId: 'c1' },
    events: { raise: vi.fn() },
    download: vi.fn(),
    ...{ fileSystem, loadDevice, general, ask, warn, noteWrite },
  })
  onTestFinished(() => store.reset())
  // The user goes into `kept` before the store opens, because the store's answers depend on who is
  // signed in there: `find` gives null when it was opened for somebody else.
  function signIn(id = 'anna'): Promise<void> {
    Object.assign(kept, { token: 't', user: { id, firstName: 'Anna', lastName: 'Lindner', allowOffline: true } })
    return store.initialize(id)
  }
  return { store, fileSystem, kept, warn, ask, noteWrite, signIn }
}

async function withCase(members: Partial<OfflineCase> = {}) {
  const device = memoryOfflineDevice()
  const app = startApp(device)
  await app.signIn()
  app.store.addCase({ id: 'c1', ...members })
  app.store.addCaseMinion('c1', 'wage-levels', { MECHANIC: 1 })
  await app.fileSystem.storeIn('c1', '81.jpg', new Blob(['photo']))
  // Without this explicit save a second app on the same device might start before the case has
  // been written.
  await app.store.save()
  return { ...app, device }
}

describe('records', () => {
  // `undefined` leaves a value as it is, while null replaces it. Lists keep what the change does
  // not reach: `[{ b: 1 }, 2]` with `[{ c: 3 }]` still ends in 2. `notes` are the exception, since
  // merging by position could never remove one: the two notes would become two with the id 2.
  test.each([
    [
      'records merge by name, null wins',
      { a: { b: 1, c: 2 } },
      { a: { c: null, b: undefined } },
      { a: { b: 1, c: null } },
    ],
    ['lists merge by position', { a: [{ b: 1 }, 2] }, { a: [{ c: 3 }] }, { a: [{ b: 1, c: 3 }, 2] }],
    ['whole numbers address a list', { a: [1, 2] }, { a: { 1: 5 } }, { a: [1, 5] }],
    ['a text gives way to a record', { a: '' }, { a: { b: [1] } }, { a: { b: [1] } }],
    ['a date is kept as its text', { a: {} }, { a: new Date(0) }, { a: '1970-01-01T00:00:00.000Z' }],
    ['notes get shorter', { notes: [{ id: 1 }, { id: 2 }] }, { notes: [{ id: 2 }] }, { notes: [{ id: 2 }] }],
  ])('%s', async (_, before, change, after) => {
    const { store } = await withCase(before)
    expect(store.updateCase('c1', change)).toEqual({ id: 'c1', ...after })
  })

  test('a merge stamps the sections that it carries, a replacement none', async () => {
    const { store } = await withCase()
    store.updateCase('c1', { admin_data: { claim_number: 'X' }, valuation: { price: 1 } })
    // The path mixes names and positions: `[mounted]` becomes a member and `[0]` a place in a
    // list, and what is missing on the way is created.
    store.replaceCaseProperty('c1', 'vehicle_data.vehicle_axle[mounted][0]', { price: 2 })
    // Of the merged sections, `admin_data` gets the date and the user's name, while `valuation`
    // stays as given. `dorozodu` appears although neither call names it.
    expect(store.getCaseById('c1')).toEqual({
      id: 'c1',
      admin_data: {
        claim_number: 'X',
        case_last_modification_date: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/),
        case_last_modification_username: 'Anna Lindner',
      },
      valuation: { price: 1 },
      vehicle_data: { vehicle_axle: { mounted: [{ price: 2 }] } },
      dorozodu: { order_state: false },
    })
  })

  test('readers get copies, an id is stored once, and unknown ids change nothing', async () => {
    const { store } = await withCase({ notes: [] })
    // The note is pushed to a copy; were it the stored record, the `notes` read below would no
    // longer be empty.
    store.getCaseById('c1')!.notes!.push({})
    // A second minion of the same case and type is ignored without an error, unlike a second case
    // with the same id, which throws.
    store.addCaseMinion('c1', 'wage-levels', 'later')
    expect(await store.getCaseProperty('c1', 'notes')).toEqual([])
    expect(store.getCaseMinion('c1', 'wage-levels')).toEqual({ MECHANIC: 1 })
    expect(() => store.addCase({ id: 'c1' })).toThrow('Duplicate')
    // The id serves as a name on the device, so one that would lead out of the folder is refused.
    expect(() => store.addCase({ id: '../c2' })).toThrow('cannot be the name')
    expect([store.updateCase('c2', {}), store.getCaseById('c2'), store.find()?.length]).toEqual([false, null, 1])
  })

  // Empty parts of a path are dropped, and a missing value becomes an empty text. Here the 0 stays
  // the name of a member; it is the merge that takes it for a position in a list.
  test.each([
    ['a//b/', 1, { a: { b: {} } }],
    ['/a/b', undefined, { a: { b: '' } }],
    ['a/0', null, { a: { 0: null } }],
  ])('the path %s', (path, value, nested) => expect(parsePathArray(path, value)).toEqual(nested))

  test('queued edits of one target gather under its key', () => {
    const { store } = startApp()
    const record: OfflineCase = { id: 'c1' }
    // The last parameter is what gathers, and those before it name the target. The first two calls
    // share `["c1"]`, so their lists join to `['a', 'b']`; the third has `["c1","x"]` and gets an
    // entry of its own.
    for (const params of [
      ['c1', ['a']],
      ['c1', ['b']],
      ['c1', 'x', ['c']],
    ])
      store.prepareChanges(record, { service: 'ValuationService', method: 'patch', params })
    const keyOf = (text: string) => `ValuationService_patch_${createHash('md5').update(text).digest('hex')}`
    expect(record.changes).toMatchObject({
      [keyOf('["c1"]')]: { params: ['c1', ['a', 'b']] },
      [keyOf('["c1","x"]')]: { params: ['c1', 'x', ['c']] },
    })
  })

  test('general data: the named member or the whole answer, the newest that came', async () => {
    const { store, ask } = await withCase()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // The answers are given out in the order of the calls, so they match `offices`, `widgets` and
    // `broken` in turn. The second has no member `list` and is therefore kept whole; the third
    // fails and leaves an empty record.
    ask
      .mockResolvedValueOnce({ list: [1] })
      .mockResolvedValueOnce([2])
      .mockRejectedValueOnce(new Error('down'))
    await store.upsertGeneralData()
    expect(['offices', 'widgets', 'broken'].map((key) => store.getGeneral(key))).toEqual([[1], [2], {}])
    ask
      .mockResolvedValueOnce({ list: [3] })
      .mockRejectedValueOnce(new Error('down'))
      .mockResolvedValueOnce({ list: [4] })
    await store.upsertGeneralData()
    // An answer with an error code comes without a rejection, but must not replace the lists
    // either: 3 and 4 from the round before remain.
    ask.mockResolvedValue({ resultCode: 'ERROR' })
    await store.upsertGeneralData()
    expect(['offices', 'broken'].map((key) => store.getGeneral(key))).toEqual([[3], [4]])
  })

  test('who shows a stored case sees each change of it', async () => {
    const { store } = await withCase()
    const seen: unknown[] = []
    // With `flush: 'sync'` the watcher runs at each change. By default both changes would fall
    // into one later run, and the true in between would go unseen.
    const stop = watch(
      () => store.find()?.map(({ deletable }) => deletable),
      (flags) => void seen.push(flags),
      { flush: 'sync' },
    )
    store.updateCase('c1', { deletable: true })
    store.replaceCaseProperty('c1', 'deletable', false)
    stop()
    expect(seen).toEqual([[true], [false]])
  })

  test('pages work on the device only for a user who may, and until the upload has written the case', async () => {
    const { store, kept } = await withCase()
    // Without an argument the question is about the case that `navigation` has open, here c1.
    expect([store.toOffline(), store.toOffline('c2')]).toEqual([true, false])
    kept.user!.allowOffline = false
    expect(store.toOffline()).toBe(false)
    kept.user!.allowOffline = true
    // Once the upload has written the case, pages turn to the server, though the case still lies
    // on the device.
    store.updateCase('c1', { uploaded: { written: true } })
    expect([store.toOffline(), store.isOfflineId('c1')]).toEqual([false, true])
  })
})

describe('the device', () => {
  test('an edit is saved unasked, and a restart finds all but what a broken download has left', async () => {
    const { store, fileSystem, device } = await withCase()
    // c2 has a minion and a photo but no record of the case, which is what an interrupted download
    // leaves behind. The next start has to clear both away.
    store.addCaseMinion('c2', 'wage-levels', 1)
    await fileSystem.storeIn('c2', '1.jpg', new Blob(['x']))
    store.updateCase('c1', { typed: 'yes' })
    // Nobody calls `save` here: the store writes by itself after a while, hence the long wait.
    await vi.waitUntil(() => device.records.json(annasFolder, 'cases.c1').typed, { timeout: 15_000 })

    const next = startApp(device)
    await next.signIn()
    expect(next.store.getCaseById('c1')?.typed).toBe('yes')
    expect(['c1', 'c2'].map((id) => next.store.getCaseMinion(id, 'wage-levels'))).toEqual([{ MECHANIC: 1 }, null])
    expect(await next.fileSystem.listFolders()).toEqual(['c1'])
  })

  test("one user neither sees nor clears another's cases and photos", async () => {
    const { store, fileSystem, kept, signIn } = await withCase()
    // The user changes without a new opening, so the store still holds Anna's cases and has to
    // answer null, not show them to Ben.
    kept.user = { id: 'ben' }
    expect(store.find()).toBeNull()
    // Anna's opening ends after Ben's has begun.
    store.reset()
    // Both openings run at once and the later call has to win, whichever ends first.
    await Promise.all([signIn('anna'), signIn('ben')])
    expect([store.find(), store.toOffline(), store.getCaseMinion('c1', 'wage-levels')]).toEqual([[], false, null])
    await expect(fileSystem.getFile('c1/81.jpg')).rejects.toThrow('No file')

    await signIn('anna')
    expect(await (await fileSystem.getFile('/c1/81.jpg')).text()).toBe('photo')
    // Without a token the store does not open: reading gives null, and adding is refused with
    // false instead of an error.
    delete kept.token
    store.reset()
    expect([await store.getCaseProperty('c1', 'id'), store.addCase({ id: 'c3' }), store.isOpen]).toEqual([
      null,
      false,
      false,
    ])
  })

  test('each company and each server has its own cases, photos and lists', async () => {
    const { store, fileSystem, kept, ask, signIn } = await withCase({ typed: 'yes' })
    ask.mockResolvedValue({ list: ['Hamburg'] })
    await store.upsertGeneralData()
    for (const other of [{ client: { id: 'alp' } }, { selectedApiDomain: 'two.example' }]) {
      // `home` is applied first, so that each round differs from it in one point: first the
      // company, then the server.
      Object.assign(kept, home, other)
      expect([store.find(), store.toOffline()]).toEqual([null, false])
      await signIn()
      expect([store.find(), store.getGeneral('offices'), await fileSystem.listFolders()]).toEqual([[], {}, []])
      // The same id is no duplicate here, and the last lines show that it has not touched the case
      // of the first company.
      store.addCase({ id: 'c1' })
    }
    Object.assign(kept, home)
    await signIn()
    expect([store.getCaseById('c1')?.typed, store.getGeneral('offices')]).toEqual(['yes', ['Hamburg']])
    expect(await fileSystem.listFolders()).toEqual(['c1'])
  })

  /** All cases of a user lay together, whatever the company. */
  async function withOlderStore() {
    const device = memoryOfflineDevice()
    const { records, photos } = device
    // Each case carries its own id as the content of its minion and photos, so a mix-up shows. c3
    // names no company, and c4 exists just as a damaged record.
    for (const [caseId, client_id] of Object.entries({ c1: 'nord', c2: 'alp', c3: undefined })) {
      await records.write('offline_anna', `cases.${caseId}.json`, JSON.stringify({ id: caseId, client_id }))
      const minion = { caseId, type: 'wage-levels', data: caseId }
      await records.write('offline_anna', `cases-minions.${caseId}.json`, JSON.stringify([minion]))
      for (const name of ['1.jpg', '2.jpg'])
        await photos.write(`${photoFolder('offline_anna')}/${caseId}/${name}`, new Blob([caseId]))
    }
    await records.write('offline_anna', 'cases.c4.json.damaged-1', '{"id":"c4"')
    await records.write('offline_anna', 'general.all.json', JSON.stringify([{ key: 'offices', data: ['Hamburg'] }]))
    return device
  }

  async function expectSorted(device: OfflineDevice): Promise<void> {
    const { store, fileSystem, kept, signIn } = startApp(device)
    // c1 and c2 go to the companies that they name. c3 names none and is expected with `nord`, the
    // company that signs in first.
    for (const [id, cases] of Object.entries({ nord: ['c1', 'c3'], alp: ['c2'] })) {
      kept.client = { id }
      await signIn()
      expect(store.find()?.map((record) => record.id)).toEqual(cases)
      expect(store.getGeneral('offices')).toEqual(['Hamburg'])
      for (const caseId of cases) {
        expect(store.getCaseMinion(caseId, 'wage-levels')).toBe(caseId)
        for (const name of ['1.jpg', '2.jpg'])
          expect(await (await fileSystem.getFile(`${caseId}/${name}`)).text()).toBe(caseId)
      }
    }
    // The old folder has to be gone in the end, with one folder for each company in its place.
    expect(await device.records.listFolders()).toEqual([annasFolder, expect.stringContaining('alp')])
  }

  test('cases that an earlier version has stored go to their companies, wherever the app is killed meanwhile', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    let changes = 0
    // Each round lets the device make one change more before it fails, until a sign-in gets
    // through. That breaks the move at each of its steps in turn, and the next start has to finish
    // it from there.
    for (let isDone = false; !isDone; changes += 1) {
      const device = await withOlderStore()
      device.records.changesLeft = changes
      const killed = startApp(device)
      // In every second round the broken start happens on another server; the cases must still end
      // up in the folders of the first.
      if (changes % 2) killed.kept.selectedApiDomain = 'two.example'
      isDone = await killed.signIn().then(
        () => true,
        () => false,
      )
      device.records.changesLeft = Infinity
      killed.store.reset()
      await expectSorted(device)
    }
    // This guards the loop itself: if the sign-in succeeded after a few changes, hardly any step
    // of the move would have been broken off.
    expect(changes).toBeGreaterThan(10)
  })

  test('what a full device refuses outlives a sign-out, and is written when there is room', async () => {
    const { store, device, signIn, noteWrite } = await withCase()
    vi.spyOn(console, 'error').mockImplementation(() => {})
    device.records.isFullFor = 'cases'
    store.updateCase('c1', { typed: 'yes' })
    // The refused write is reported by the store's own saving, while an explicit `save` rejects to
    // its caller.
    await vi.waitUntil(() => noteWrite.mock.lastCall?.[0] === false)
    await expect(store.save()).rejects.toThrow('No space')
    // The edit exists only in memory now. Dropping it on the sign-out would lose it, so it has to
    // be there again after the next sign-in.
    store.reset()
    await signIn()
    device.records.isFullFor = null
    await store.save()
    expect(noteWrite.mock.lastCall).toEqual([true])
    expect(device.records.json(annasFolder, 'cases.c1').typed).toBe('yes')
  })

  test('a store that cannot be read is not taken for an empty one', async () => {
    const { device } = await withCase()
    const { store, warn, signIn } = startApp(device)
    // Just the first read fails. The opening must reject, for a store taken as empty could later
    // write over the cases that are there.
    vi.spyOn(device.records, 'read').mockRejectedValueOnce(new Error('busy'))
    await expect(signIn()).rejects.toThrow('busy')
    expect([store.isOpen, warn.mock.calls]).toEqual([false, [['unreadable']]])
    await signIn()
    expect(store.isOfflineId('c1')).toBe(true)
  })

  test('a damaged record is set aside with its photos, and the user is told once', async () => {
    const { device } = await withCase()
    // The text breaks off in the middle, as after an interrupted write, and so cannot be parsed.
    await device.records.write(annasFolder, 'cases.c1.json', '{"id":"c1","typ')
    const { store, fileSystem, warn, signIn } = startApp(device)
    await signIn()
    // The second sign-in finds the damaged record already set aside and gives no further warning.
    store.reset()
    await signIn()
    expect(warn.mock.calls).toEqual([['damaged']])
    expect([...device.records.folders.get(annasFolder)!.values()]).toContain('{"id":"c1","typ')
    // The photos stay although no readable case claims them, unlike the leftovers of a broken
    // download.
    expect(await fileSystem.listFolders()).toEqual(['c1'])
  })

  test('a second tab follows the first, and so does not save over its edits', async () => {
    const { device } = await withCase()
    const hearers: ((file: string) => void)[] = []
    const joinTabs: OfflineDevice['joinTabs'] = (_, hear) => {
      hearers.push(hear)
      // A tab is not told of its own writes, just as a `BroadcastChannel` does not deliver to its
      // sender.
      return { tell: (file) => hearers.forEach((other) => other !== hear && other(file)), close() {} }
    }
    const [one, two] = [startApp({ ...device, joinTabs }), startApp({ ...device, joinTabs })]
    await Promise.all([one.signIn(), two.signIn()])
    one.store.updateCase('c1', { first: 1 })
    await one.store.save()
    // The second tab has nothing of its own to save yet. Had it not taken over the first one's
    // edit, its later save would write c1 without `first`.
    await two.store.save()
    two.store.updateCase('c1', { second: 2 })
    await two.store.save()
    expect(device.records.json(annasFolder, 'cases.c1')).toEqual({ id: 'c1', first: 1, second: 2 })
  })

  test('files: a copy lies beside its source, an address follows the content, a folder goes whole', async () => {
    const { fileSystem } = await withCase()
    // The second argument is a bare name: the copy goes into the folder of the source, here to
    // `c1/82.jpg`.
    const { localURL } = await fileSystem.copyFile('c1/81.jpg', '82.jpg')
    expect(localURL).toMatch(/\/c1\/82\.jpg$/)
    // The address is prepared before the content changes, so the check below fails if it still
    // leads to the old picture.
    await fileSystem.prepareAddress(localURL)
    await fileSystem.writeBlob(localURL, new Blob(['edited']))
    expect(await (await fetch(fileSystem.addressOf(localURL))).text()).toBe('edited')
    expect(await (await fileSystem.getFile('c1/81.jpg')).text()).toBe('photo')
    // These names would stand for the root or the folder above it instead of one case, and a
    // recursive deletion would take everything there.
    for (const name of ['', '/', '..', 'c1/..'])
      await expect(fileSystem.deleteFolder(name, true)).rejects.toThrow('cannot be the name')
    await fileSystem.deleteFolder('c1', true)
    await expect(fileSystem.getFileEntry('c1/81.jpg')).rejects.toThrow('no file')
  })
})
