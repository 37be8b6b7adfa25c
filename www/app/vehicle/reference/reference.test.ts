/*
 * Plays through the choice of a reference vehicle, phantom or UVT, on a whole page with the
 * panels, dialogs and stored case. A test starts the page, chooses a kind, picks codes from the
 * lists and answers the dialogs that come up, then compares the fields shown with what was stored.
 * Because a pick sets off further loading, `rest` has to come before expectations about the
 * outcome.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { VehicleIdentification } from '../identification/identification.ts'
import { startIdentification } from '../identification/panel/identificationPanel.ts'
import { march2022, openIdentification, pick, settled } from '../identification/testing/openIdentification.ts'
import { referencePanelOf, startReferenceVehicle } from './referencePanel.ts'

const van = 5
/**
 * Gives undefined for a field that is still open, so the position in the list shows which field it
 * is.
 */
const shown = ({ fields }: VehicleIdentification) => fields.getFields().map((field) => field.getStoredText())

async function openReference(visit: Parameters<typeof openIdentification>[0] = { sample: van }) {
  const opened = await openIdentification(visit)
  const { page, vehicle, run } = opened
  const { main, phantom, uvt } = vehicle.identification
  /** Also waits for what the page's watchers start when a tree has come to rest. */
  const rest = () =>
    vi.waitUntil(() => nextTick().then(() => [main, phantom, uvt].every((one) => !one.isBusy())), { timeout: 15_000 })
  return {
    ...opened,
    phantom,
    uvt,
    rest,
    reference: referencePanelOf(page),
    // Both panels start together, and the promise resolves when all three trees are idle.
    startPage: () => run(() => Promise.all([startIdentification(page), startReferenceVehicle(page)])).then(rest),
    async choosePhantom(codes: Record<string, number>): Promise<void> {
      // The codes go in one by one in the order given, each after the tree has settled, because
      // the next list depends on the choice before.
      for (const [name, code] of Object.entries(codes)) {
        await settled(phantom)
        pick(phantom, `vehicle_${name}_phantom`, code)
      }
    },
  }
}

test('a phantom is locked by its own construction time, and leaves the case’s vehicle as it is', async () => {
  const { phantom, reference, vehicle, startPage, choosePhantom, dialogs, rest, stored } = await openReference()
  await startPage()
  // Taken before the phantom is chosen, to show later that the case's own model and construction
  // time have not moved.
  const { vehicle_model, vehicle_construction_time } = stored()
  expect([reference.isOpen, reference.kind]).toEqual([true, undefined])

  await reference.chooseKind('phantom')
  // The Mira has two markets, for which the case's own vehicle would be asked.
  await choosePhantom({ type: 1, manufacturer: 910, model: 40 })
  const dialog = await dialogs.answer(march2022)
  await rest()
  expect(dialog.parameters.options).toMatchObject({ isPhantom: true, title: expect.stringContaining('.Phantom.') })
  expect(shown(phantom).slice(0, 5)).toEqual(['Car', 'Norvan', 'Mira', '1.0 City, 70 kW', '1.0 l petrol, 70 kW'])
  // Nobody called `lock` here: answering the construction time was enough to have the phantom
  // locked.
  expect([phantom.isLocked(), vehicle.hasReferenceVehicle(), phantom.getConstructionTime()]).toEqual([
    true,
    true,
    '2022-03-01',
  ])
  expect(stored()).toMatchObject({ vehicle_model, vehicle_construction_time })

  // `unlock` waits for the user's confirmation, so the answer must be given alongside it; awaiting
  // `unlock` first would hang.
  await Promise.all([reference.unlock(), dialogs.answer('USER_OK')])
  expect([reference.kind, vehicle.hasReferenceVehicle(), stored().vehicle_model_phantom]).toEqual([
    undefined,
    false,
    undefined,
  ])
  expect(stored()).toMatchObject({ vehicle_locked: true, vehicle_model })
})

// Columns: name, code of the stored phantom type, the first two texts, and how many manufacturers
// are on offer.
test.each([
  ['a listed type', 1, ['Car', undefined], 3],
  ['a type that is not listed', 2, [undefined, undefined], 0],
])('an open phantom with %s', async (_, code, texts, manufacturers) => {
  const { phantom, rest } = await openReference({
    vehicle: {
      ...{ vehicle_type_phantom: 'Car', vehicle_type_phantom_code: code },
      ...{ vehicle_manufacturer_phantom: 'Norvan', vehicle_manufacturer_phantom_code: 910 },
    },
  })
  await rest()
  // The listed type is taken over and its three manufacturers load, but the stored manufacturer is
  // not chosen. Code 2 is not in the list, so the type stays open and no manufacturers load.
  expect(shown(phantom).slice(0, 2)).toEqual(texts)
  expect(phantom.fields.getFields()[1]?.getOptionsCount()).toBe(manufacturers)
})

test('a phantom outlasts a dialog that is left, and goes when the user discards it', async () => {
  const { phantom, reference, startPage, choosePhantom, dialogs, rest, stored } = await openReference()
  await startPage()
  await reference.chooseKind('phantom')
  // Only type and manufacturer are picked; the model 'Lumo E' is then filled in by the tree.
  await choosePhantom({ type: 1, manufacturer: 130 })
  // Answering undefined leaves the dialog without a construction time, so the phantom keeps its
  // fields but stays open.
  await dialogs.answer(undefined)
  await rest()
  expect([phantom.isLocked(), reference.canLock, shown(phantom)[2]]).toEqual([false, true, 'Lumo E'])

  // Not awaited, because `lock` opens the dialog that the next line answers.
  phantom.runDetached(reference.lock())
  await dialogs.answer('USER_CANCEL_AND_RESET')
  await rest()
  expect(shown(phantom)).toEqual([undefined, undefined, undefined, undefined])
  expect(stored().vehicle_model_phantom).toBeUndefined()
})

test('another phantom does not inherit the engine of the one before', async () => {
  const { phantom, choosePhantom, dialogs, rest } = await openReference()
  await choosePhantom({ type: 1, manufacturer: 130 })
  await dialogs.answer(undefined)
  // The type is kept from the first round, and only manufacturer and model change.
  await choosePhantom({ manufacturer: 5, model: 14 })
  await dialogs.answer(march2022)
  await rest()
  // The whole list is compared, with no slice, so a group field left over from the first vehicle
  // would make this fail.
  expect(shown(phantom)).toEqual(['Car', 'Lindqvor', 'Selma', '2.0 D, 140 kW'])
})

test('the phantom of a motorhome is finished by the panel', async () => {
  // This is the case's own vehicle; the phantom picked below is of type 1, a car.
  const motorhome = { vehicle_locked: true, vehicle_type: 'Motorhome', vehicle_type_code: 8 }
  const { phantom, reference, startPage, choosePhantom, dialogs, rest } = await openReference({ vehicle: motorhome })
  await startPage()
  await reference.chooseKind('phantom')
  await choosePhantom({ type: 1, manufacturer: 130 })
  await rest()
  // For a motorhome the tree ends without asking for a construction time, which leaves the locking
  // to the panel.
  expect([dialogs.shown.length, reference.canLock]).toEqual([0, true])

  // Reading the identification again must not lose the finished choice, or the panel could no
  // longer lock it.
  await phantom.refreshIdentification()
  await rest()
  expect(reference.canLock).toBe(true)
  phantom.runDetached(reference.lock())
  // Here the question for the construction time comes with the lock, not with the last pick.
  await dialogs.answer(march2022)
  await rest()
  expect(phantom.isLocked()).toBe(true)
})

test('a UVT shares the construction time of the case, is locked by the user, and goes with the vehicle', async () => {
  const { uvt, reference, panel, startPage, dialogs, rest, stored } = await openReference()
  await startPage()
  await reference.chooseKind('uvt')
  pick(uvt, 'vehicle_model_uvt', 25)
  const dialog = await dialogs.answer(march2022)
  await rest()
  expect(dialog.parameters.options).toMatchObject({ isUVT: true, title: expect.stringContaining('.UVT.') })
  // Unlike a phantom, the UVT writes its construction time to the case's own member and stays open
  // until `lock` is called.
  expect([uvt.isLocked(), reference.canLock, stored().vehicle_construction_time]).toEqual([false, true, '2022-03-01'])

  await reference.lock()
  expect(shown(uvt)).toEqual(['Lumo E', 'Long Range, 150 kW'])
  // The case also records the kind, with one flag true and the other false.
  expect(stored()).toMatchObject({ vehicle_locked_uvt: true, vehicle_uvt: true, vehicle_phantom: false })

  // Unlocking the main vehicle takes the UVT with it, and the panel offers no reference vehicle
  // any more.
  await Promise.all([panel.unlockMain(), dialogs.answer('USER_OK')])
  await rest()
  expect([uvt.isLocked(), uvt.isEnabled(), reference.isOffered, reference.isOpen]).toEqual([false, false, false, false])
})

test('a UVT whose model has no submodels ends without a question', async () => {
  const { uvt, dialogs, rest, control } = await openReference()
  // The tree must be idle first, so that the replaced method below meets the submodel request of
  // the pick and not an earlier one.
  await rest()
  vi.spyOn(uvt.fields.getField('vehicle_submodel_uvt')!, 'retrieveOptions').mockResolvedValue(undefined)
  pick(uvt, 'vehicle_model_uvt', 25)
  await rest()
  expect([dialogs.shown.length, control.received('caseZavCodeCompile').length]).toEqual([0, 1])
})

test('a car needs no reference vehicle, and nobody asks for its UVT', async () => {
  const { uvt, reference, startPage, control } = await openReference({ sample: 1 })
  await startPage()
  // The panel offers a reference vehicle for a car but stays closed, and the UVT is not enabled,
  // so its model list is not requested.
  expect([reference.isOffered, reference.isOpen, uvt.isEnabled()]).toEqual([true, false, false])
  expect(control.received('vehicleIdentification.vehicle_model_uvt')).toEqual([])
})

test('a list that can’t be loaded is marked without a message, and a refused kind is not shown as chosen', async () => {
  const { uvt, reference, control, dialogs, rest } = await openReference()
  // Lets the first loading finish, so that the failure set up next hits the call to
  // `populateFields`.
  await rest()
  control.disturb('vehicleIdentification.vehicle_model_uvt', { kind: 'fail', status: 500 })
  await uvt.populateFields()
  await rest()
  expect([uvt.hasFailedToLoad, dialogs.shown.length]).toEqual([true, 0])

  control.disturb('casePatch', { kind: 'fail', status: 500 })
  // The refused patch reaches the caller as a rejection, and the kind stays undefined, as it was
  // before the choice.
  await expect(reference.chooseKind('uvt')).rejects.toMatchObject({ status: 500 })
  expect(reference.kind).toBeUndefined()
})
