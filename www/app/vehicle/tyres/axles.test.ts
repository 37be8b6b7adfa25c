import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { entryKey, placesWithEntries, writeEntry } from '../../fields/keptEntries.ts'
import { axleFieldOperations } from './records.ts'
import { openTyres, winterTyre } from './testing/openTyres.ts'

const replace = (path: string, value: unknown) => ({ op: 'replace', path, value })
const remove = (path: string) => ({ op: 'remove', path })
const maker = { code: 2, value: 'Rollano' }

// Each row holds the arguments of one edit and the patch expected from it. An empty string and
// `NaN` become removals, whereas 0 and `false` are real values and are stored. A typed price also
// marks itself as not calculated. A choice is split into code and value: as `maker/code` with the
// number 2, or, with both flags set, as `maker_code` with the string '2'.
test.each<[Parameters<typeof axleFieldOperations>, object[]]>([
  [
    ['price', 80],
    [replace('price', 80), replace('price_calculated', false)],
  ],
  [['price', Number.NaN], [remove('price')]],
  [['dimension', ''], [remove('dimension')]],
  [['tread_depth_left_outer', 0], [replace('tread_depth_left_outer', 0)]],
  [['retread', false], [replace('retread', false)]],
  [
    ['maker', maker, false],
    [replace('maker/code', 2), replace('maker/value', 'Rollano')],
  ],
  [
    ['maker', maker, true, true],
    [replace('maker_code', '2'), replace('maker_value', 'Rollano')],
  ],
])('the edit %j', (edit, operations) => expect(axleFieldOperations(...edit)).toEqual(operations))

test('a typed maker is still there after the next load, where the axle had one by its code', async () => {
  const { tyres, axle } = await openTyres()
  expect(axle().manufacturer).toBe('Nordgrip')
  // `saveAxleField` counts axles from 1, while `axle()` and the lists count from 0. The maker's
  // code has to go with this edit, or the next load would show Nordgrip again.
  await tyres.saveAxleField('mounted', 1, 'manufacturer', 'Own brand')
  await tyres.getAxles()
  expect([axle(0).manufacturer, axle(1).manufacturer]).toEqual(['Own brand', 'Nordgrip'])
})

test('an edit made while the axles are being read stays on the screen', async () => {
  const { tyres, axle } = await openTyres()
  // The load starts first and is not awaited, so its answer may hold the price from before the
  // edit and replace the edited record.
  const loaded = tyres.getAxles()
  axle().price = 77
  await Promise.all([loaded, tyres.saveAxleField('mounted', 1, 'price', 77)])
  expect(axle().price).toBe(77)
})

test('a refused edit is told, one without an answer rejects, and a failed load keeps the lists', async () => {
  const { tyres, axle, control, dialogs } = await openTyres()
  // An answer with HTTP status 200 still counts as refused when `responseStatus` in its body is
  // another number.
  control.disturb('vehicleAxlesPatch', { kind: 'fail', status: 200, body: { responseStatus: 500 } })
  expect(await tyres.saveAxleField('mounted', 1, 'price', 1)).toBe(false)
  expect((await dialogs.answer()).title).toBe('The tyre data were not saved')

  // Without an answer nobody knows whether the edit was stored, so the save rejects. `getAxles`
  // does not reject: it sets `hasLoadFailed` and leaves the former lists, here with the depth 5.
  for (const operation of ['vehicleAxlesPatch', 'vehicleAxles']) control.disturb(operation, { kind: 'break' })
  await expect(tyres.saveAxleField('mounted', 1, 'price', 1)).rejects.toMatchObject({ status: 0 })
  await tyres.getAxles()
  expect([tyres.hasLoadFailed, axle().tread_depth_left_outer]).toEqual([true, 5])
})

test.each([
  [4, true],
  [1, undefined],
])('from the third on, new axles of vehicle type %i get and store twins: %s', async (type, twins) => {
  const { tyres, vehicle, stored } = await openTyres()
  vehicle.vehicle_type_code = type
  // The test starts with two axles. This call adds positions 2 and 3, and the next one adds
  // position 4, which makes three axles that can get twins.
  await tyres.changeAxlesCountTotal(4)
  await tyres.addAxleRow()
  expect([vehicle.vehicle_number_of_axles_total, tyres.activeAxle]).toEqual([5, { type: 'mounted', index: 4 }])
  for (const kind of ['mounted', 'unmounted'] as const)
    for (const axles of [tyres.tiresData[kind]!, await stored(kind)])
      expect(axles.map((axle) => axle.twins)).toEqual([undefined, undefined, twins, twins, twins])
})

test('another number of axles never marks twins on an axle that was there before', async () => {
  const { tyres, vehicle, axle } = await openTyres()
  await tyres.addAxleRow()
  // The third axle was added before the type became 4. The next call starts marking at the former
  // count, 3, so position 2 is not looked at again.
  vehicle.vehicle_type_code = 4
  await tyres.addAxleRow()
  expect([axle(2).twins, axle(3).twins]).toEqual([undefined, true])
})

test('a copy of an axle leaves what was measured and noted on the others', async () => {
  const { tyres, axle, stored } = await openTyres()
  await tyres.addAxleRow()
  await tyres.saveAxleField('mounted', 1, 'price', 420)
  await tyres.saveAxleField('mounted', 1, 'tread_depth_left_outer', 4)
  await tyres.saveAxleField('mounted', 2, 'comment', 'Cut on the left')
  await tyres.saveAxleField('mounted', 3, 'twins', true)
  await tyres.tireCopy('mounted', 0)
  // Axle 2 had its own depth of 6 and keeps it with its comment. Axle 3 had none, so it takes the
  // 4 of axle 1 and keeps its twins.
  const copies = [
    { price: 420, tread_depth_left_outer: 6, comment: 'Cut on the left' },
    { price: 420, tread_depth_left_outer: 4, twins: true },
  ]
  expect([axle(1), axle(2)]).toMatchObject(copies)
  expect((await stored()).slice(1)).toMatchObject(copies)

  // The depth of axle 3 came with a copy, so it follows axle 1 from 4 to 3. After 5 has been saved
  // on it directly, it counts as measured and the next copy leaves it.
  await tyres.saveAxleField('mounted', 1, 'tread_depth_left_outer', 3)
  await tyres.tireCopy('mounted', 0)
  const depths = async () => (await stored()).map((each) => each.tread_depth_left_outer)
  expect(await depths(), 'what only a copy has brought follows').toEqual([3, 6, 3])
  await tyres.saveAxleField('mounted', 3, 'tread_depth_left_outer', 5)
  await tyres.tireCopy('mounted', 0)
  expect(await depths(), 'measured since').toEqual([3, 6, 5])
})

test('a lower number of axles needs consent only where it deletes entries', async () => {
  const { tyres, axle, dialogs } = await openTyres()
  await tyres.addAxleRow()
  // There are three axles now: 2 drops one without entries, 4 drops none, and an empty count
  // deletes nothing.
  for (const count of [2, 4, ''] as const) expect(await tyres.mayChangeAxlesCount(count)).toBe(true)
  // A depth of 0 is an entry too, so the third axle now has something to lose.
  axle(2, 'unmounted').tread_depth_left_outer = 0
  for (const answer of ['USER_CANCEL', 'USER_OK']) {
    const [isAllowed] = await Promise.all([tyres.mayChangeAxlesCount(2), dialogs.answer(answer)])
    expect(isAllowed).toBe(answer === 'USER_OK')
  }
})

test('any number of axles is stored; without one the tyres stay; a refused one loads nothing', async () => {
  const { tyres, stored, control, dialogs } = await openTyres()
  await tyres.changeAxlesCountTotal(51)
  // Without a number the axles remain, so all 51 are still stored afterwards.
  await tyres.changeAxlesCountTotal('')
  expect(await stored()).toHaveLength(51)

  // Counted before the refused change, to show that no read follows it.
  const loads = control.received('vehicleAxles').length
  control.disturb('casePatch', { kind: 'fail', status: 200, body: { responseStatus: 500 } })
  expect(await tyres.changeAxlesCountTotal(2)).toBe(false)
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  expect(control.received('vehicleAxles')).toHaveLength(loads)
})

test('an axle is removed, and a kind cleared, only when the user agrees', async () => {
  const { tyres, vehicle, axle, stored, dialogs } = await openTyres()
  // `dialogs.answer()` without an argument does not consent, so both axles keep their depths of 5
  // and 6.
  await Promise.all([tyres.removeAxleRow('mounted', 0), dialogs.answer()])
  await Promise.all([tyres.resetAxlesData('mounted'), dialogs.answer()])
  expect(await stored()).toMatchObject([{ tread_depth_left_outer: 5 }, { tread_depth_left_outer: 6 }])

  // The first axle goes, so the one with depth 6 moves up and becomes number 1.
  await Promise.all([tyres.removeAxleRow('mounted', 0), dialogs.answer({ answer: 'USER_OK' })])
  expect(tyres.tiresData.mounted).toMatchObject([{ axle_number: 1, tread_depth_left_outer: 6 }])
  expect(vehicle.vehicle_number_of_axles_total).toBe(1)

  await Promise.all([tyres.resetAxlesData('mounted'), dialogs.answer({ answer: 'USER_OK' })])
  // Clearing empties the axle but leaves it in the list, and the serial tyres keep their size.
  expect([axle().dimension, (await stored())[0]!.dimension]).toEqual([undefined, undefined])
  expect(axle(0, 'serial').dimension).toBe('205/55 R16 91V')
})

test('a removal whose answer is lost asks for no second one, which would take the next axle', async () => {
  const { tyres, vehicle, control, dialogs } = await openTyres()
  const remove = () =>
    Promise.all([tyres.removeAxleRow('mounted', 0), dialogs.answer({ answer: 'USER_OK' })]).then(() => 'removed')
  // Here the removal never happens: both axles are still there after the new read, so the failure
  // is passed on.
  control.disturb('vehicleAxles', { kind: 'break' })
  await expect(remove()).rejects.toMatchObject({ status: 0 })
  expect(tyres.tiresData.mounted).toHaveLength(2)

  // With `after: true` the server has removed the axle and only the answer is lost. The new read
  // finds one axle instead of two, which is enough to call it removed.
  control.disturb('vehicleAxles', { kind: 'break', after: true })
  expect(await remove()).toBe('removed')
  expect(tyres.tiresData.mounted).toMatchObject([{ tread_depth_left_outer: 6 }])
  expect(vehicle.vehicle_number_of_axles_total).toBe(1)
})

test('what has not reached the server moves up with its axle, and goes with the removed one', async () => {
  const { tyres, services, dialogs } = await openTyres()
  const stored = services.storage.getStorage()
  const page = `/inner/case/edit-vehicle-data/${sampleCaseId(1)}`
  const left = { label: 'Left', unanswered: [{ value: 2, at: 0 }] }
  // `mounted/1` goes with its axle, the two entries of axle 2 move to number 1, and `spare/1`
  // stays because that kind is not renumbered.
  for (const axle of ['mounted/1', 'mounted/2', 'unmounted/2', 'spare/1'])
    writeEntry(stored, entryKey(stored, page, `axle/${axle}|left`), left)
  await Promise.all([tyres.removeAxleRow('mounted', 0), dialogs.answer({ answer: 'USER_OK' })])
  expect(placesWithEntries(stored).toSorted()).toEqual(
    ['mounted/1', 'spare/1', 'unmounted/1'].map((axle) => `${page}|axle/${axle}`),
  )
})

test('what has not reached the server for an axle is asked about before a lower number drops it, and goes with it', async () => {
  const { tyres, services, dialogs } = await openTyres()
  const stored = services.storage.getStorage()
  const page = `/inner/case/edit-vehicle-data/${sampleCaseId(1)}`
  await tyres.changeAxlesCountTotal(4)
  const typed = { value: 3, text: '3', replaces: null, at: 1 }
  for (const axle of ['mounted/2', 'mounted/3', 'unmounted/4', 'spare/1'])
    writeEntry(stored, entryKey(stored, page, `axle/${axle}|left`), { label: 'Left', typed, unanswered: [] })
  // Nothing lies behind axle 4, so there is no question. A count of 2 would drop `mounted/3` and
  // `unmounted/4`, so it asks, and a refusal keeps all four entries.
  expect(await tyres.mayChangeAxlesCount(4)).toBe(true)
  const [isAllowed] = await Promise.all([tyres.mayChangeAxlesCount(2), dialogs.answer()])
  expect([isAllowed, placesWithEntries(stored)]).toMatchObject([false, { length: 4 }])
  // This call does not ask; consent is the part of `mayChangeAxlesCount`.
  await tyres.changeAxlesCountTotal(2)
  expect(placesWithEntries(stored).toSorted()).toEqual(['mounted/2', 'spare/1'].map((axle) => `${page}|axle/${axle}`))
})

test('a copy of an axle takes the edit just before it, and the details of its tyre', async () => {
  const { tyres, axle, control } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  // The details arrive some time after the tyre itself, and a copy can hand them on only once they
  // are there.
  await vi.waitUntil(() => tyres.lipkoTireDetails.mounted[0], { timeout: 15_000 })
  control.disturb('vehicleAxlesPatch', { kind: 'delay', milliseconds: 50 })
  // The copy is requested while the save is still held back, and must carry the price of 99 all
  // the same.
  await Promise.all([tyres.saveAxleField('mounted', 1, 'price', 99), tyres.tireCopy('mounted', 0)])

  expect(axle(1)).toMatchObject({ axle_number: 2, title: winterTyre.description, price: 99, price_calculated: false })
  expect(tyres.lipkoTireDetails.mounted[1]?.id).toBe(winterTyre.id)
  expect(tyres.tireDetailsShow.mounted[1]?.isOpen()).toBe(true)
})

test('a copy of a kind stores the titles that it shows, and keeps those of the target', async () => {
  const { tyres, axle, stored } = await openTyres()
  for (const [kind, position, title] of [
    ['mounted', 0, 'Front'],
    ['mounted', 1, 'Rear'],
    ['unmounted', 1, 'Own'],
  ] as const) {
    axle(position, kind).title = title
    await tyres.tireSaveTitle(kind, position)
  }
  // The second unmounted axle has a title of its own, so 'Rear' does not replace it.
  await tyres.copyAxleKind('mounted', 'unmounted')
  expect(tyres.tiresData.unmounted).toMatchObject([{ title: 'Front', dimension: '205/55 R16 91V' }, { title: 'Own' }])
  expect(await stored('unmounted')).toMatchObject([{ tire_title: 'Front' }, { tire_title: 'Own' }])
})

test('the detail panel of the active axle follows its saves', async () => {
  const { tyres } = await openTyres()
  // Polled below, because the panel follows a save with a delay.
  const isOpen = () => tyres.tireDetailsShow.mounted[0]?.isOpen()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  await expect.poll(isOpen, { timeout: 15_000 }).toBe(true)
  for (const isRetread of [false, true]) {
    await tyres.saveAxleField('mounted', 1, 'retread', isRetread)
    await expect.poll(isOpen, { timeout: 15_000 }).toBe(isRetread)
  }
})
