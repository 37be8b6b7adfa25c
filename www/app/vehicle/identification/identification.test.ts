/*
 * Plays through the identification of a vehicle with a simulated case, server and dialogs, all
 * opened by `openIdentification`. A test typically makes choices, answers the dialogs that come
 * up, waits with `settled` and then compares the screen with the stored case. Failures are
 * arranged beforehand through `control.disturb`. Work that waits for a dialog is either started
 * with `runDetached` or awaited together with the answer, since awaiting it alone would leave
 * nobody to answer.
 */
import { expect, test, vi } from 'vitest'
import { march2022, openIdentification, settled } from './testing/openIdentification.ts'

/**
 * Four choices that lead to one vehicle. Their padded codes 01, 005, 012 and 003 make up the
 * e-code expected below.
 */
const farid = { type: 1, manufacturer: 5, model: 12, submodel: 3 }

test('only options are taken by themselves, and the construction time locks the vehicle', async () => {
  const { main, vehicle, choose, dialogs, shown, stored } = await openIdentification()
  await choose(farid)
  const dialog = await dialogs.answer(march2022)
  await settled(main)

  expect(dialog.parameters.options).toMatchObject({ canClose: false })
  // The first four texts belong to the choices made above; the last three were filled in without a
  // choice.
  expect(Object.values(shown())).toEqual([
    ...['Car', 'Lindqvor', 'Farid Touring', '2.0 D Business, 140 kW'],
    ...['2.0 l diesel, 140 kW', 'Estate, 5 doors', 'Automatic'],
  ])
  // The market field is kept outside the list of fields, so it has to be checked separately.
  expect([...main.fields.getFields(), main.marketIndex].every((field) => field.isDisabled())).toBe(true)
  expect([main.isLocked(), vehicle.isCalculatable(), vehicle.isValuatable()]).toEqual([true, true, true])
  expect(main.generateECodeFromSearchTree()).toBe('01005012003')
  expect(stored()).toMatchObject({ vehicle_power: 140, vehicle_marketindex_code: 'DE00' })
  expect(stored().vehicle_axle?.serial[0]?.dimension).toBe('225/45 R17 94W')
})

test('another manufacturer empties all that was chosen after it', async () => {
  const { main, choose, stored, shown } = await openIdentification()
  // A first vehicle is completed as far as its engine, so that there is something for the change
  // of manufacturer to empty.
  await choose({ type: 1, manufacturer: 910, model: 42, submodel: 3 })
  await settled(main)
  expect(stored().vehicle_engine_code).toBe(1001)

  await choose({ manufacturer: 5, model: 12 })
  await settled(main)
  // Filtering by truthiness accepts undefined and null alike as emptied.
  expect([stored().vehicle_submodel, stored().vehicle_engine_code].filter(Boolean)).toEqual([])
  expect(Object.values(shown())).toEqual(['Car', 'Lindqvor', 'Farid Touring', undefined])
  // The missing submodel is filled with three spaces, so the code keeps its eleven characters: 01,
  // 005, 012 and the blanks.
  expect(main.generateECodeFromSearchTree()).toBe('01005012   ')
})

test('only the user’s own word gives the vehicle up', async () => {
  const { main, choose, dialogs, shown, stored } = await openIdentification()
  await choose(farid)
  // Closing the dialog without an answer leaves the vehicle unlocked but keeps the choices.
  await dialogs.answer(undefined)
  await settled(main)
  expect([main.isLocked(), shown().vehicle_model]).toEqual([false, 'Farid Touring'])

  // The same question is brought up again, this time to be answered with the explicit reset.
  main.runDetached(main.completeSearchTree())
  await dialogs.answer('USER_CANCEL_AND_RESET')
  await settled(main)
  expect(Object.values(shown())).toEqual([undefined, undefined, undefined, undefined])
  expect(stored().vehicle_model).toBeUndefined()
})

test('a reload that is answered late does not bring a removed vehicle back', async () => {
  const { main, services } = await openIdentification({ sample: 1 })
  // Read while the vehicle is still there, so this answer is out of date once the removal is done.
  const older = await services.caseService.get(main.getCaseId())
  const late = Promise.withResolvers<typeof older>()
  // Only the next `get` receives the held promise; later ones reach the real service. The refresh
  // must therefore start before the removal, or the removal would be the one to wait.
  vi.spyOn(services.caseService, 'get').mockReturnValueOnce(late.promise)
  const refreshing = main.refreshIdentification()
  await main.removeAndRefreshVehicle()
  // Released only after the removal has finished, which makes the older answer the last to arrive.
  late.resolve(older)
  await refreshing
  expect(main.isLocked()).toBe(false)
})

test('several markets are asked for, and the field carries on after a cancelled question', async () => {
  const { main, choose, dialogs, stored } = await openIdentification()
  await choose({ type: 1, manufacturer: 910, model: 40 })
  const question = await dialogs.answer(undefined)
  await settled(main)
  expect(question.parameters.options).toHaveLength(2)
  // No dialog is left open, and the market field now offers what the cancelled question asked.
  expect([dialogs.shown.length, main.marketIndex.isShown()]).toEqual([0, true])

  // The second option is taken, so that the stored code DE01 can be told from a default to the
  // first.
  main.marketIndex.setSelected(main.marketIndex.options[1])
  main.runDetached(main.handleMarketIndexSelected())
  await dialogs.answer(march2022)
  await settled(main)
  expect(stored()).toMatchObject({ vehicle_locked: true, vehicle_marketindex_code: 'DE01' })
})

test('a motorhome has typed names, and is locked once it is classified', async () => {
  const { main, vehicle, choose, dialogs, stored, shown } = await openIdentification()
  await choose({ type: 1, manufacturer: 910 })
  await choose({ type: 8, construction: 7002 })
  await settled(main)
  // Type and construction alone don't suffice; the tonnage chosen further down completes the
  // classification.
  expect(main.canLock()).toBe(false)
  await main.saveSpecialVehicleField(main.fields.getField('vehicle_manufacturer')!.setValue('Self-built'))
  // Reloading shows that the typed name comes from the case and not merely from the field on the
  // screen.
  await main.refreshIdentification()
  expect(shown()).toMatchObject({ vehicle_manufacturer: 'Self-built', vehicle_construction: 'Over-cab' })

  await choose({ tonnage: 6002 })
  await settled(main)
  // Locking has become possible, yet no dialog has opened by itself, so the test has to call
  // `lock`.
  expect([main.canLock(), dialogs.shown.length]).toEqual([true, 0])
  // `lock` waits for the construction time, so both promises must run together.
  await Promise.all([main.lock(), dialogs.answer(march2022)])
  expect([main.isLocked(), vehicle.isCalculatable()]).toEqual([true, false])
  expect(stored().vehicle_manufacturer).toBe('Self-built')
})

test('a vehicle that is entered by hand is locked when all four fields are filled', async () => {
  const { main, vehicle, panel, choose, shown } = await openIdentification()
  await panel.setManual(true)
  await choose({ type: 1 })
  await settled(main)
  // The first field is skipped because the type was chosen from options. The other three are
  // typed.
  for (const field of main.fields.getFields().slice(1)) {
    // A blank does not count as filled. The check is repeated for each field, so the last one is
    // shown to matter too.
    field.setValue(' ')
    expect(main.canLock()).toBe(false)
    await main.saveSpecialVehicleField(field.setValue('Rare'))
  }
  // No dialog is answered here: a vehicle entered by hand is locked without asking for a
  // construction time.
  await main.lock()
  expect(Object.values(shown())).toEqual(['Car', 'Rare', 'Rare', 'Rare'])
  expect([main.isLocked(), vehicle.isCalculatable(), vehicle.isUVTPossible()]).toEqual([true, false, true])
})

// In the first row storing fails, so no type is shown. In the second the type is stored and only
// loading the manufacturers fails, so 'Car' remains.
test.each([
  ['casePatch', 'Error saving identification field. Try again later.', undefined],
  ['vehicleIdentification.vehicle_manufacturer', 'The request failed', 'Car'],
])('a failure of %s is told', async (operation, text, type) => {
  const { main, choose, control, dialogs, shown } = await openIdentification()
  control.disturb(operation, { kind: 'fail', status: 500 })
  await choose({ type: 1 })
  await settled(main)
  expect((await dialogs.answer()).text).toContain(text)
  expect(shown().vehicle_type).toBe(type)
})

test('a tree that a failed request has stopped goes on from the last choice', async () => {
  const { main, choose, control, dialogs, stored } = await openIdentification()
  // The engine is requested after the four choices, so the tree stops when these are already
  // stored.
  control.disturb('vehicleIdentification.vehicle_engine', { kind: 'break' })
  await choose(farid)
  expect((await dialogs.answer()).title).toBe('No connection')
  await settled(main)

  // Resuming needs no new choice: the construction time is asked for next, and `stoppedAt` is
  // cleared.
  main.runDetached(main.resume())
  await dialogs.answer(march2022)
  await settled(main)
  expect([stored().vehicle_locked, main.stoppedAt]).toEqual([true, undefined])
})

// `after` says whether the connection breaks once the server has done the removal or before it
// gets the request.
test.each([
  ['answer', true],
  ['request', false],
])('after a removal whose %s was lost, the screen shows what the case holds', async (_, after) => {
  const { main, control, dialogs, stored } = await openIdentification({ sample: 1 })
  control.disturb('removeVehicle', { kind: 'break', after })
  main.runDetached(main.removeAndRefreshVehicle())
  await settled(main)
  // All three values are the opposite of `after`. If only the answer was lost, the vehicle is gone
  // and nothing is reported; if the request was lost, it stays locked and a dialog is open.
  expect([main.isLocked(), Boolean(stored().vehicle_locked), dialogs.shown.length > 0]).toEqual([
    !after,
    !after,
    !after,
  ])
})

test('an e-code that can’t be compiled stops the story with the server’s words', async () => {
  const { main, dialogs } = await openIdentification()
  // The story is entered at the compile step with nothing chosen, which provokes the refusal.
  main.runDetached(main.stories().SINGLE_DOSSIER('COMPILE_E_CODE'))
  await settled(main)
  expect(dialogs.shown.map(({ text }) => text)).toEqual(['The vehicle is not completely chosen yet.'])
})

test('the construction time is corrected afterwards, and a refusal is told and loses nothing', async () => {
  const { main, dialogs, control, services } = await openIdentification({ sample: 1 })
  control.disturb('casePatch', { kind: 'fail', status: 500 })
  await Promise.all([main.editConstructionTime(), dialogs.answer(march2022)])
  // The first answer went to the construction time dialog; this one goes to the message about the
  // failed store.
  expect((await dialogs.answer()).title).toBe('That did not work')
  expect(services.state.loading).toBe(false)

  // The second result is the dialog that was answered, and its parameters show what it was opened
  // with.
  const [, next] = await Promise.all([main.editConstructionTime(), dialogs.answer(march2022)])
  // What was refused need not be entered again, unless the user gives it up.
  expect(next.parameters.values).toMatchObject({ vehicle_construction_time_by: 'manual', current: '2022-03-01' })
  expect(main.getConstructionTime()).toBe('2022-03-01')

  control.disturb('casePatch', { kind: 'fail', status: 500 })
  const april = { ...march2022, repair: '2022-04-01' }
  await Promise.all([main.editConstructionTime(), dialogs.answer(april)])
  await dialogs.answer()
  // Answering without a value gives the refused April date up, so the next dialog starts from
  // March again.
  await Promise.all([main.editConstructionTime(), dialogs.answer()])
  const [, last] = await Promise.all([main.editConstructionTime(), dialogs.answer()])
  expect(last.parameters.values).toMatchObject({ current: '2022-03-01' })
})

test('a catalogue that could not be loaded is there after another try', async () => {
  const { main, control } = await openIdentification()
  control.disturb('zavClassificationGroups', { kind: 'fail', status: 500 })
  // The failure must reach the caller as well as set the flag, and the assertion has to be awaited
  // to count.
  await expect(main.refreshIdentification()).rejects.toMatchObject({ status: 500 })
  expect(main.hasFailedToLoad).toBe(true)
  // The disturbance affected one request only, so the same call now succeeds and clears the flag.
  await main.refreshIdentification()
  expect([main.hasFailedToLoad, main.fields.getFields()[0]?.hasOptions()]).toEqual([false, true])
})

test('the kind of reference vehicle is stored as one of two flags', async () => {
  const { vehicle } = await openIdentification({ vehicle: { vehicle_uvt: true, vehicle_locked_uvt: true } })
  expect([vehicle.getUVTOverPhantom(), vehicle.hasIdentifiedReferenceVehicle()]).toEqual([true, true])
  // Called without an argument on a UVT vehicle, it turns the vehicle into a phantom: one flag is
  // cleared as the other is set.
  await vehicle.storeUVTOverPhantom()
  expect([vehicle.isUVT(), vehicle.isPhantom()]).toEqual([false, true])
})
