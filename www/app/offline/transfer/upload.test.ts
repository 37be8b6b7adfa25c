/*
 * Tests that run a case's whole round trip against a server and a device that `travelling` sets up
 * afresh for each test: the case goes onto the device, is worked on there and comes back. Calls to
 * `trip.attempt()` alternate in direction, so the first one usually takes the case along and the
 * next one sends it; what it resolves to is the failure told to the user, or undefined. The tests
 * compare what the server holds with what was done on the device, also after requests were cut,
 * cancelled or answered too late. Much of this rests on the steps noted under `uploaded` in the
 * stored record, which let a second attempt skip what is done. The last test calls
 * `withRimsInTheirLists` directly and needs no trip.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { listRateSets } from '../../../../server/costRates/rateSets.ts'
import { filesIn } from '../../../../server/media/caseFiles.ts'
import {
  changeContract,
  chooseRateSet,
  findContract,
  recalculateContract,
} from '../../../../server/offlineService/contracts.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import type { EquipmentEntry } from '../../../zod/zaziduvarureriv/controller/neighbours.ts'
import { withCalculation } from '../../calculation/services.ts'
import { BodyShop } from '../../entities/bodyShop.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { testPhoto } from '../../media/testing/testPhoto.ts'
import { twinFields } from '../../results/resultsFormula.ts'
import { ownerDeductsTax } from '../../results/taxationFormula.ts'
import { withSalvage } from '../../salvage/services.ts'
import { confirmSignOut } from '../../session/confirmSignOut.ts'
import { travelling, until, type Trip } from '../testing/travelling.ts'
import { withRimsInTheirLists } from './rims.ts'

let trip: Trip
beforeEach(async () => {
  trip = await travelling()
  // Several tests provoke failures on purpose, so warnings and errors on the console are muted
  // here and prove nothing about a test.
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
})

/**
 * Null once the case has left the device, which the tests use as the sign of a finished upload.
 */
const stored = () => trip.services.caseOffline.getCaseById(trip.caseId)
/**
 * Throws when the case is not on the device, so call it between the two attempts.
 */
const photos = () => stored()!.mediaFiles!.PHOTO!
const photosOnServer = () => filesIn(trip.onServer(), 'PHOTO')
const descriptions = (files: { description?: string }[]) => files.map(({ description }) => description)
const setClaimNumber = (value: string) =>
  trip.services.caseService.patch(trip.caseId, [{ op: 'replace', path: 'admin_data/claim_number', value }])
/**
 * `more` is spread last, so it can add tags and would also replace the description.
 */
async function addPhoto(description: string, more = {}) {
  const { caseMediaService } = trip.services
  return (await caseMediaService.uploadFile(trip.caseId, await testPhoto(), { description, ...more })).data
}

/** A day's work on the device. Gives the check that the server has all of it, once, and the device nothing. */
async function workOffline(day: string): Promise<() => void> {
  // This must be the attempt that takes the case along. Called with the case already on the
  // device, it would send it instead.
  expect(await trip.attempt()).toBeUndefined()
  const { caseId, services } = trip
  // Counted before any work, because the check compares differences. That lets it hold in later
  // rounds on the same case, where the totals have grown.
  const [parties, positions] = [trip.onServer().participants.participants.length, trip.positions().length]
  await setClaimNumber(day)
  await services.caseParticipantsService.createParticipant(caseId, { type: ['LE'], name1: day })
  // This photo came from the server, so its deletion has to be carried there. The next one is
  // added and deleted on the device and must leave no trace in the final list.
  await services.caseMediaService.deleteFile(caseId, photos()[0]!.id)
  await services.caseMediaService.deleteFile(caseId, (await addPhoto('blurred')).id)
  // The ampersand and the hash have a meaning of their own in a URL, so a description that is
  // passed on unescaped would arrive cut or changed.
  const added = await addPhoto(`sill & door #${day}`)
  // Moves the new photo from the end to second place, so the check covers the order as well as the
  // set of photos.
  await services.caseMediaService.updateFileMetadata(caseId, added.id, { ...added, order: 2 }, true)
  await trip.markDamage(5010)
  // Read after the last change to the photos: the device's own list is what the server must end up
  // with.
  const wanted = descriptions(photos())

  // To be called when the case is back. It reads the server anew, while the counts and the wanted
  // descriptions stay those of the time of the work.
  return () => {
    const { admin_data, participants } = trip.onServer()
    // One comparison of everything shows all differences at once. A party or position that a
    // repeated step had sent twice would give 2 instead of 1.
    expect({
      claim: admin_data.claim_number,
      parties: participants.participants.length - parties,
      positions: trip.positions().length - positions,
      photos: photosOnServer().map(({ description, order }) => [description, order]),
      left: trip.traces(),
      isOffline: trip.isMarkedOffline(),
    }).toEqual({
      claim: day,
      parties: 1,
      positions: 1,
      photos: wanted.map((description, index) => [description, index + 1]),
      left: [],
      isOffline: false,
    })
  }
}

test('the server gets all that was done, and nothing that is the device’s own', async () => {
  // The names of the record's members and whether `selectedCalculation` is among its calculations.
  // Fields that exist for the device's sake would show up as a difference after the upload.
  const members = (record = trip.onServer()) => [
    Object.keys(record).sort(),
    'selectedCalculation' in record.calculations,
  ]
  // Taken before the case leaves, as the state to which the server's record must return.
  const [before, rims] = [members(), trip.onServer().vehicle_data.vehicle_equipment!.optionalRim]
  const check = await workOffline('1')
  await trip.services.caseService.patch(trip.caseId, [{ op: 'remove', path: 'vehicle_data/vehicle_power' }])
  expect(await trip.attempt()).toBeUndefined()
  check()
  // A field that was removed on the device arrives as null; it does not keep its old value.
  expect(trip.onServer().vehicle_data.vehicle_power).toBeNull()
  expect(members()).toEqual(before)
  // The upload moves the rims into other lists of the body that it sends, yet the server's own
  // list of them must come out unchanged.
  expect(trip.onServer().vehicle_data.vehicle_equipment!.optionalRim).toEqual(rims)
  // The work deleted the first photo, so the vehicle's picture has to be the one that is first
  // now.
  expect(trip.onServer().vehicle_data.vehicle_foto).toBe(photosOnServer()[0]!.link)
  expect(trip.services.outdatedAmounts.has(trip.onServer().calculations.calculations[0]!)).toBe(true)
})

test('a case comes back with the question on which the price of a part marked outside depends', async () => {
  expect(await trip.attempt()).toBeUndefined()
  await trip.markDamage(44_910)
  // Not awaited yet: the toggle ends after the question is answered, so waiting for it here would
  // never finish.
  const sending = trip.toggle()
  const question = await until(() => trip.dialogs.shown.find(({ parameters }) => parameters.list))
  const list = question.parameters.list as EquipmentEntry[]
  // Selects the one entry whose `av` is 250 and leaves the others unselected, so the contract
  // shows that the answer itself was taken over.
  question.close(list.map((item) => ({ ...item, selected: item.av === 250 })))
  await sending
  expect(findContract(trip.world.store, trip.contractId()).equipment).toContain(250)
})

test.each([
  ['before the server has it', false],
  ['so that the answer is lost', true],
])(
  'an upload cut at each request in turn, %s, is finished after a restart',
  { timeout: 600_000 },
  async (_, isLost) => {
    const contracts = trip.world.store.collection('contract')
    // Put back at the start of each round, so that a round does not begin with the contract that
    // the one before left behind.
    const contract = contracts.get(String(trip.contractId()))!
    let cuts = 0
    // Has no condition, since the number of requests is not known beforehand. The loop ends with
    // the first round in which the upload finished before its request number `cuts` came up.
    for (; ; cuts++) {
      contracts.set(String(trip.contractId()), contract)
      const check = await workOffline(`cut at ${cuts}`)
      const mend = trip.cutAt(cuts, isLost)
      const told = await trip.attempt()
      // Lifts the cut and tells whether it struck. This has to happen before the second attempt,
      // which would otherwise run into it as well.
      const wasCut = mend()
      // A failure is told exactly when the case is still on the device: none is hidden, and none
      // is reported for a case that did arrive.
      expect(told === undefined, `request ${cuts}`).toBe(stored() === null)
      if (stored()) {
        // After a restart the second attempt can build only on what was saved, so this also shows
        // that each finished step was noted in storage.
        await trip.restart()
        expect(await trip.attempt(), `request ${cuts}`).toBeUndefined()
      }
      check()
      if (!wasCut) break
    }
    // Guards against a loop that ends early and proves little. A value of 16 means that the
    // requests 0 to 15 were each cut once.
    expect(cuts).toBeGreaterThan(15)
  },
)

test('after a lost answer both go on working, and a second write keeps the work of both', async () => {
  await trip.attempt()
  await setClaimNumber('first')
  // The server has written the case, but the device never learns of it. The step `written` is not
  // noted, so the next attempt writes again.
  const mend = trip.cutAt(1, true)
  await trip.attempt()
  mend()
  const ben = (await trip.signIn('ben@example.org')).services.caseService
  await ben.patch(trip.caseId, [{ op: 'replace', path: 'admin_data/claim_number', value: 'by Ben' }])
  await ben.addVehicleNote(trip.caseId, { note: 'Ben’s' })
  await trip.services.caseService.addVehicleNote(trip.caseId, { note: 'Anna’s' })

  expect(await trip.attempt()).toBeUndefined()
  const { admin_data, notes } = trip.onServer()
  // Anna's number had arrived with the first write and was not touched since, so the second write
  // must not put "first" over Ben's later change. Her note is new and joins his.
  expect(admin_data.claim_number).toBe('by Ben')
  expect(notes.map(({ note }) => note)).toEqual(expect.arrayContaining(['Ben’s', 'Anna’s']))
})

test.each([
  ['repair_wages/mechanic1', { mechanic1: 149 }, ['Some rates were not taken over']],
  ['repair_wages/dents', { mechanic1: 149, dents: 99 }, []],
])('%s is typed where the set fixes the mechanic’s wage, and the first answer is lost', async (path, wages, told) => {
  const { store } = trip.world
  const set = listRateSets(store, 'nordlicht').find(({ name }) => name === 'Markenwerkstatt')!
  // Chosen before the case leaves, so the set's wages already bind while the device is offline.
  chooseRateSet(store, trip.contractId(), set.id)
  const calculation = () => trip.onServer().calculations.calculations[0]!
  await trip.attempt()
  const operations = [{ op: 'replace' as const, path, value: 99 }]
  await trip.services.caseCalculationsService.patchCalculation(trip.caseId, calculation().id, operations, true)
  // The notice about locked rates travels in the answer to the write. With the first answer lost,
  // the second has to carry it again, or the user would never hear that a rate was dropped.
  const mend = trip.cutAt(1, true)
  await trip.attempt()
  mend()
  await trip.toggle()
  // With the mechanic's wage typed as 99, the set's 149 stays and the user is told. A 99 for dents
  // is not fixed by the set, so it is kept and no dialog appears.
  expect(calculation().repair_wages).toMatchObject(wages)
  expect(trip.dialogs.shown.map(({ title }) => title)).toEqual(told)
})

test('where a wage was emptied on the device, the usual one counts, also after another had been calculated', async () => {
  const { caseId, services } = trip
  const { caseCalculationsService: calculations, caseService } = services
  const calculation = () => trip.onServer().calculations.calculations[0]!
  // Without a value the operation becomes a removal, which is how an emptied field is sent. A
  // value of 0 would take the same way.
  const enter = (value?: number) =>
    calculations.patchCalculation(
      caseId,
      calculation().id,
      [{ op: value ? 'replace' : 'remove', path: 'repair_wages/mechanic1', value }],
      true,
    )
  await caseService.lockCase(caseId)
  // The 150 is entered and calculated while the case is still at the server, so there is an
  // earlier result that could wrongly survive the emptying.
  await enter(150)
  await calculations.calculationCalculate(caseId, calculation().id, true)
  await trip.attempt()
  await enter()
  await trip.attempt()
  // 118 is the usual wage. A 150 here would mean that the removal on the device was lost.
  expect(calculation().repair_wages.mechanic1).toBe(118)
})

test.each([
  ['the usual paint wage', undefined, 141],
  ['a typed paint wage', 115, 115],
])('%s is that of a paint method which was chosen on the device', async (_, typed, expected) => {
  const { caseId, services } = trip
  const calculation = () => trip.onServer().calculations.calculations[0]!
  const enter = (path: string, value: unknown) =>
    services.caseCalculationsService.patchCalculation(caseId, calculation().id, [{ op: 'replace', path, value }], true)
  // The typed wage is calculated before the trip, so the method chosen later meets a value that
  // belongs to the user. Without one, the wage follows the new method and becomes 141.
  if (typed) {
    await services.caseService.lockCase(caseId)
    await enter('repair_wages/lacquer', typed)
    await services.caseCalculationsService.calculationCalculate(caseId, calculation().id, true)
  }
  await trip.attempt()
  await enter('repair_parameters/lacquerMethod', { code: 'azt' })
  await trip.attempt()
  expect(calculation().repair_wages.lacquer).toBe(expected)
})

test('a preparation time that is typed on the device counts under the paint method that is chosen after it, too', async () => {
  const calculation = () => trip.onServer().calculations.calculations[0]!
  await trip.attempt()
  // The order matters: the time is typed under the old method, and the change of method comes
  // after it. The 20 must then turn up in the field that counts under the new method.
  for (const [path, value] of [
    ['repair_parameters/lacquerLeadTimeMetal', 20],
    ['repair_parameters/lacquerMethod', { code: 'manufacturer' }],
  ])
    await trip.services.caseCalculationsService.patchCalculation(trip.caseId, calculation().id, [
      { op: 'replace', path: path as string, value },
    ])
  await trip.attempt()
  expect(calculation().repair_parameters.lacquerLeadTimePercentage).toBe(20)
})

test.each<[string, [string, unknown][], object]>([
  [
    'add up',
    [['result/calculation/costs_parts', 1000]],
    {
      ...{ costs_parts: 1000, costs_labor: 646, costs_paint: 839.98, costs_additional: 28.8 },
      ...{ costs_repair_net: 2514.78, costs_repair_gross: 2992.59, claims_amount_gross: 2992.59 },
    },
  ],
  [
    'do so also if those of the calculation count again by then',
    [
      ['result/calculation/costs_repair_net', 2000],
      ['calculation_values_source', 'ZAV'],
    ],
    { costs_repair_net: 2000, costs_repair_tax: 380, costs_repair_gross: 2380, claims_amount_gross: 2380 },
  ],
  [
    'have a claim without tax',
    [
      ['result/calculation/costs_repair_net', 2000],
      ['result/calculation/claims_amount_tax', 0],
    ],
    { costs_repair_gross: 2380, claims_amount_net: 2000, claims_amount_tax: 0, claims_amount_gross: 2000 },
  ],
])('repair amounts entered by hand on the device %s, as they would have here', async (_, entries, expected) => {
  await trip.attempt()
  const patch = (path: string, value: unknown) =>
    trip.services.caseService.patch(trip.caseId, [{ op: 'replace', path, value }])
  // Comes before the entries, so that they are made while the amounts by hand count. The second
  // row switches back to `ZAV` afterwards and still expects its 2000 to stand.
  await patch('calculation_values_source', 'MANUAL')
  for (const [path, value] of entries) await patch(path, value)
  await trip.attempt()
  expect(trip.onServer().result.calculation).toMatchObject(expected)
})

test('a device that copies the calculated amounts into those by hand has entered none', async () => {
  const entries = () => Object.keys(trip.onServer().entered!)
  const before = entries()
  await trip.attempt()
  const { calculation } = stored()!.result as CaseRecord['result']
  // Each field gets the calculated amount of its `_zav` twin, so the device sends values that look
  // typed but are copies.
  await trip.services.caseService.patch(trip.caseId, [
    replaceOperation('calculation_values_source', 'MANUAL'),
    ...twinFields.map((name) => replaceOperation(`result/calculation/${name}`, calculation[`${name}_zav`])),
  ])
  // The contract loses all but its first position while the case is away, so the copies on the
  // device are out of date when they come back.
  changeContract(trip.world.store, trip.contractId(), ({ positions }) => void positions.splice(1))
  recalculateContract(trip.world.store, trip.contractId())
  await trip.attempt()
  const { result } = trip.onServer()
  // No new entry may be recorded, and the gross amount must follow the new calculation.
  expect([entries(), result.calculation.costs_repair_gross]).toEqual([
    before,
    result.calculation.costs_repair_gross_zav,
  ])
  // Shows that the amount really fell. Without this the comparison above would also pass if the
  // recalculation had changed nothing.
  expect(result.calculation.costs_repair_gross).toBeLessThan(Number(calculation.costs_repair_gross_zav))
})

test('what is typed while the case is on its way goes too', async () => {
  await trip.attempt()
  const put = trip.services.server.put.bind(trip.services.server)
  // The number changes after the server has answered but before the upload sees the answer. The
  // stored record then differs from the one that was sent, which makes the upload write a second
  // time.
  vi.spyOn(trip.services.server, 'put').mockImplementationOnce((...request) =>
    put(...request).finally(() => setClaimNumber('late')),
  )
  await trip.attempt()
  expect(trip.onServer().admin_data.claim_number).toBe('late')
})

test.each([
  ['a cancel', () => trip.cancel(true)],
  ['half a minute of silence', undefined],
])('%s ends the upload where it stands, and the rest follows without a second write', async (_, stop) => {
  const check = await workOffline('1')
  const count = photosOnServer().length
  // These uploads never settle, so the attempt can end only by the cancel or the timer.
  const hanging = vi.spyOn(trip.services.server, 'upload').mockReturnValue(new Promise(() => {}))
  const timers = vi.spyOn(globalThis, 'setTimeout')
  const attempt = trip.attempt()
  // Waits until three uploads are open. In the case of silence, the callback of the latest
  // 30-second timer is then called by hand, which spares the test the real wait.
  await until(() => hanging.mock.calls.length === 3)
  ;(stop ?? timers.mock.calls.findLast(([, time]) => time === 30_000)![0])()
  // A cancel is the user's own wish and is not reported as a failure; silence is.
  expect(await attempt).toBe(stop ? undefined : 'anywhere.failure.upload.noConnection')
  for (const spy of [hanging, timers]) spy.mockRestore()

  // Only the one that the user deleted is gone.
  expect(photosOnServer()).toHaveLength(count - 1)
  expect(trip.services.caseAnywhere.toOffline(trip.caseId)).toBe(false)
  // The case itself has been written and that is noted, so the next attempt goes straight on to
  // the photos and the damage.
  expect(trip.services.caseOffline.find()).toMatchObject([{ uploaded: { written: true } }])
  await trip.attempt()
  check()
  // Counts both attempts together: a second write would make it 2.
  expect(trip.control.received('case', 'PUT')).toHaveLength(1)
})

test('a photo that the browser sends twice is there once, with its tags', async () => {
  await trip.attempt()
  const properties = { stateassessment_item_id: 'roof' }
  await addPhoto('new', { salvage: true, state_assessment: true, properties })
  const wanted = descriptions(photos())
  const upload = trip.services.server.upload.bind(trip.services.server)
  // Sends the same request again once the first has been answered, as a browser may do when it
  // repeats a request by itself.
  vi.spyOn(trip.services.server, 'upload').mockImplementation((...sent) => upload(...sent).then(() => upload(...sent)))
  await trip.attempt()
  expect(descriptions(photosOnServer())).toEqual(wanted)
  expect(photosOnServer().at(-1)).toMatchObject({ salvage: true, order_salvage: 1, state_assessment: true, properties })
  // The tags belong to the new photo alone and must not spill over to the others.
  expect(photosOnServer()[0]).not.toHaveProperty('properties')
})

test('a photo that never came to the device stays on the server and gets its new description', async () => {
  // One download fails while the case is taken along, so the device knows the first photo but has
  // no file for it.
  vi.spyOn(trip.services.server, 'getFile').mockRejectedValueOnce(new Error('No answer'))
  await trip.attempt()
  const [missing] = photos()
  await trip.services.caseMediaService.updateFileMetadata(trip.caseId, missing!.id, { ...missing!, description: 'new' })
  const wanted = descriptions(photos())
  expect(await trip.attempt()).toBeUndefined()
  // The same id proves that the photo was kept and changed in place, not deleted or uploaded anew.
  expect([photosOnServer()[0]!.id, descriptions(photosOnServer())]).toEqual([missing!.id, wanted])
})

test('a new photo that cannot be read keeps the case on the device, but not the damage', async () => {
  await trip.attempt()
  const count = trip.positions().length
  // Deletes the file but not its entry, so the upload finds a photo listed that it cannot read.
  await trip.services.fileSystem.deleteFile((await addPhoto('lost')).link)
  await trip.markDamage(5010)
  expect(await trip.attempt()).toBe('anywhere.failure.photoUnreadable')
  // The photos are the one step not noted. The damage was sent in spite of their failure, which is
  // raised only after both steps have been tried, and the case stays for another attempt.
  expect([stored()?.uploaded, trip.positions().length]).toEqual([
    { begun: true, written: true, contract: true },
    count + 1,
  ])
})

test('the work on a revoked order is sent when the user says so, and the order stays revoked', async () => {
  const check = await workOffline('1')
  trip.changeOnServer(({ dorozodu }) => void (dorozodu.order_state = 'REVOKED'))
  // Both run together because the toggle waits for the dialog's answer; awaiting one before
  // starting the other could block.
  await Promise.all([trip.toggle(), trip.dialogs.answer('USER_CANCEL')])
  expect(trip.control.received('case', 'PUT')).toEqual([])
  await Promise.all([trip.toggle(), trip.dialogs.answer('USER_OK')])
  check()
  expect(trip.onServer().dorozodu.order_state).toBe('REVOKED')
  // While the case is marked as offline, a change may be refused with 423 as well. Waiting for the
  // mark to go ties the refusal below to the revoked order.
  await until(() => !trip.services.caseAnywhere.offlineMarks.has(trip.caseId))
  await expect(addPhoto('too late')).rejects.toMatchObject({ status: 423 })
})

test.each([
  ['USER_OK', undefined],
  ['USER_CANCEL', true],
])('a case that was taken away from the device is refused; the answer is %s', async (answer, deletable) => {
  await workOffline('1')
  await (await trip.signIn('ben@example.org')).services.caseService.forceProcessThisCase(trip.caseId)
  // Taken after Ben took the case over, so it already holds his claim and the final comparison
  // shows that the refused upload changed nothing.
  const before = trip.onServer()
  const toggling = trip.toggle()
  const question = await until(() => trip.dialogs.shown.find(({ text }) => text.includes('no longer accepts')))
  question.close({ answer })
  await toggling
  // With `USER_OK` the case is gone and nothing is left of it. With `USER_CANCEL` it stays, marked
  // as deletable, and its traces remain.
  expect([stored()?.deletable, trip.traces().length > 0]).toEqual([deletable, Boolean(deletable)])
  expect(trip.services.caseAnywhere.isAvailableForUpload(trip.caseId)).toBe(false)
  expect(trip.onServer()).toEqual(before)
})

test('what only the server can do is refused while the case is on the device, also to its user', async () => {
  await trip.attempt()
  const { caseId, services } = trip
  const before = trip.onServer()
  const calculationId = before.calculations.selected!
  const ben = (await trip.signIn('ben@example.org')).services
  // Functions and not promises, so that each piece of work starts in its turn. The first three are
  // tried by the user who has the case on the device, the last by a colleague.
  for (const work of [
    () => services.caseCalculationsService.deleteCalculation(caseId, calculationId),
    () => services.caseCalculationsService.calculationCalculate(caseId, calculationId),
    () => services.caseService.deleteAxle(caseId, 'mounted', 1),
    () => ben.caseService.patch(caseId, [{ op: 'replace', path: 'admin_data/claim_number', value: 'by Ben' }]),
  ])
    await expect(work()).rejects.toMatchObject({ status: 423, data: { resultCode: 'CaseOffline' } })
  expect(trip.onServer()).toEqual(before)
})

// The shop's rates are per time unit, and 12 units make an hour: 9.8 × 12 = 117.6 and 9 × 12 =
// 108. The typed 111 is per hour, which gives 111 / 12 = 9.25 per unit.
test.each([
  ['the hour', false, { carBody1: 117.6, mechanic1: 111, mechanic2: 108 }],
  ['time unit', true, { carBody1: 9.8, mechanic1: 9.25, mechanic2: 9 }],
])(
  'rates by %s of a body shop from the way come when the case is back, but for what was typed since',
  async (_, isInUnits, repair_wages) => {
    const { caseId, services } = trip
    const { caseCalculationSharedService: shared, caseCalculationsService, navigation } = withCalculation(services)
    const calculation = () => trip.onServer().calculations.calculations[0]!
    trip.changeOnServer(({ calculations }) => {
      calculations.calculations[0]!.repair_parameters.timeUnitsPerHour = 12
    })
    await trip.attempt()
    const party = trip.onServer().participants.participants.find(({ type }) => type.includes('BS'))!
    const rates = { repair_wage_carbody: 9.8, repair_wage_mecanic: 9, time_system: 'manufacturer' }
    const { data } = await services.caseParticipantsService.addBodyShop(caseId, party.id, rates)
    await navigation.go('inner.case-edit-calculation', { caseId, calculationId: calculation().id })
    const page = { calculation: (await caseCalculationsService.getCalculation(caseId, calculation().id)).content! }
    // This rate and the emptied one below are entered before the shop's rates are loaded, so the
    // shop's values replace them.
    await shared.saveField(page, 'repair_wages/carBody1', 99)
    await shared.saveField(page, 'repair_wages/mechanic2', '')
    await shared.loadBodyShopInformation(new BodyShop({ ...data, participant_id: party.id }), page)
    expect(trip.dialogs.shown.map(({ title }) => title)).toEqual(['The rates come later'])
    // Typed after the shop was loaded, so it wins over the shop's 9 per unit, which would give
    // 108.
    await shared.saveField(page, 'repair_wages/mechanic1', 111)
    const timeSystem = { op: 'replace', path: 'repair_parameters/timeUnitsOfManufacturer', value: isInUnits } as const
    await caseCalculationsService.patchCalculation(caseId, calculation().id, [timeSystem])

    await trip.attempt()
    expect(calculation()).toMatchObject({ bodyshop_detail_id: data!.id, repair_wages })
    // The marker for rates still to come must go once they have arrived, or they could be applied
    // again.
    expect(calculation()).not.toHaveProperty('bodyshop_rates_awaited')
  },
)

test('the construction time follows a first registration that was corrected on the device', async () => {
  await trip.attempt()
  const edit = { op: 'replace', path: 'vehicle_data/vehicle_first_registration', value: '2021-03-15' } as const
  await trip.services.caseService.patch(trip.caseId, [edit])
  await trip.attempt()
  // The day is dropped: a registration on the 15th gives the first of the same month.
  expect(trip.onServer().vehicle_data.vehicle_construction_time).toBe('2021-03-01')
})

test('whether the owner deducts input tax is what was answered last, also beside his name on the device', async () => {
  // Gives the server an older answer that contradicts the one entered beside the owner's name.
  trip.changeOnServer(({ result }) => void (result.vehicle.tax_deduction = false))
  await trip.attempt()
  const owner = trip.onServer().participants.participants.find(({ type }) => type.includes('VO'))!
  const answer = { op: 'replace', path: 'tax_deduction', value: true } as const
  await trip.services.caseParticipantsService.updateParticipant(trip.caseId, owner.id, [answer])
  await trip.attempt()
  expect(ownerDeductsTax(trip.onServer())).toBe(true)
})

test.each([
  ['the bid that was chosen on the device is the salvage value', [], 900],
  ['a salvage value that was entered there, too, is the user’s', [['result/vehicle/price_salvage_gross', 950]], 950],
])('once the case is back, %s', async (_, entries, value) => {
  const bids = [800, 900].map((amount) => ({ id: String(amount), amount, bidder_name: 'Osei', provider: 'cartv' }))
  // The starting values agree with the bid of 800: 800 / 1.19 = 672.27 net, and 127.73 tax. A
  // value that had not followed the new bid would therefore be noticed.
  trip.changeOnServer(({ salvage, result }) => {
    Object.assign(salvage, { bids, bids_selected: '800' })
    Object.assign(result.vehicle, { price_salvage_gross: 800, price_salvage_net: 672.27, price_salvage_tax: 127.73 })
  })
  await trip.attempt()
  const { caseService, salvageService } = withSalvage(trip.services)
  await salvageService.patch(trip.caseId, [{ op: 'replace', path: 'bids_selected', value: '900' }])
  // The first row has no entries and sends an empty list, so the bid alone decides there.
  await caseService.patch(
    trip.caseId,
    entries.map(([path, entered]) => ({ op: 'replace', path: String(path), value: entered })),
  )
  await trip.attempt()
  // For the bid of 900 this gives 756.30, for the typed 950 it gives 798.32.
  const net = Math.round((value / 1.19) * 100) / 100
  expect(trip.onServer().result.vehicle).toMatchObject({ price_salvage_gross: value, price_salvage_net: net })
})

test('the sign-out names no case of another user for the damage that waits with it', async () => {
  await workOffline('1')
  const { storage, zavZidadInstance } = trip.services
  // Makes sure that damage is in fact waiting; otherwise the missing question below would prove
  // nothing.
  expect(await zavZidadInstance.findUnsentContracts()).toHaveLength(1)
  const confirm = vi.spyOn(trip.services.messageService, 'confirm').mockResolvedValue('USER_CANCEL')
  // From here on the device belongs to another user, while the unsent contract is still that of
  // the first.
  storage.getStorage().user!.id = 'somebody-else'
  expect(await confirmSignOut(trip.services)).toBe(true)
  expect(confirm).not.toHaveBeenCalled()
})

test('rims go into the lists that they name, with only what the server takes', () => {
  // The first rim names a list that already has an entry, the second one a list that does not
  // exist yet.
  const optionalRim = [
    { zav_id: 1, kind: 'optional', selected: true, new_price: 720 },
    { zav_id: 2, kind: 'serial' },
  ]
  const record = { id: '1', vehicle_data: { vehicle_equipment: { optional: [{ zav_id: 9 }], optionalRim } } }
  // The rim is added behind the existing entry, its price is left out, and the missing list is
  // created. `optionalRim` itself is no longer part of the result.
  expect(withRimsInTheirLists(record).vehicle_data!.vehicle_equipment).toEqual({
    optional: [{ zav_id: 9 }, { zav_id: 1, kind: 'optional', selected: true }],
    serial: [{ zav_id: 2, kind: 'serial' }],
  })
  // A record without vehicle data passes through without gaining an empty one.
  expect(withRimsInTheirLists({ id: '1' })).toEqual({ id: '1' })
})
