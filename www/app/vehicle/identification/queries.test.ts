/*
 * Runs the three look-ups, by VIN, KBA number and E code, against a sample server and checks what
 * ends up in the case and which dialogs appear. `lookUp` starts a query without waiting, so that a
 * test can answer the dialogs before `settled` waits for the rest. Failures and lost answers are
 * produced through `control`.
 */
import { expect, test, vi } from 'vitest'
import type { ServerUser } from '../../../../server/samples/users.ts'
import { KbaDialogController, type KbaDialogParameters } from './dialogs/kbaDialogController.ts'
import { march2022, openIdentification, settled } from './testing/openIdentification.ts'

/**
 * Ties each member that holds a code to the method that looks it up.
 */
const queries = {
  vehicle_vin: 'runVINIdentification',
  vehicle_kba_numbers: 'kbaCodeCheck',
  vehicle_zav_e_code: 'runECodeIdentification',
} as const

async function lookUp(member: keyof typeof queries, code: string, fails?: string) {
  const opened = await openIdentification()
  // The disturbance has to be in place before the query starts, or the request would get through.
  if (fails) opened.control.disturb(fails, { kind: 'fail', status: 500 })
  opened.page.vehicleData[member] = code
  // Detached: awaiting it here would block a test whose query stops at a dialog. The caller has to
  // wait with `settled`.
  opened.main.runDetached(opened.main[queries[member]]())
  return opened
}

test('a VIN identifies the vehicle without a question', async () => {
  const { main, dialogs, stored } = await lookUp('vehicle_vin', 'wnval15c7n2055301')
  await settled(main)
  expect([main.isLocked(), dialogs.shown.length]).toEqual([true, 0])
  // The code was typed in lower case and is stored in capitals.
  expect(stored()).toMatchObject({ vehicle_vin: 'WNVAL15C7N2055301', vehicle_construction_time: '2022-02-01' })
})

test('a VIN that proves to be that of another model names it until the vehicle is looked up anew', async () => {
  const { main, page, world } = await lookUp('vehicle_vin', 'WNVAL15C7N2055301')
  await settled(main)
  // Saves a VIN as the page does and gives the model named for it, with an empty value turned into
  // `undefined`.
  const named = async (vin: string) => {
    page.vehicleData.vehicle_vin = vin
    await page.saveField('vehicle_vin')(vin)
    return main.getMember('vehicle_model_by_vin') || undefined
  }
  // Only the serial digits at the end differ, so it is the same model. The next VIN has just 15
  // signs and is not judged. The third is complete and belongs to another model, which is named.
  expect(await named('WNVAL15C7N2055310')).toBeUndefined()
  expect(await named('WNVAL10S7N20553'), 'incomplete').toBeUndefined()
  expect(await named('WNVAL10S7N2055301')).toBe('Norvan Alva 1.0 Start, 70 kW')
  await main.removeAndRefreshVehicle()
  await main.runVINIdentification()
  // The vehicle has now been identified by the very VIN that stood out before, so there is no
  // other model left to name.
  expect([main.isLocked(), main.getMember('vehicle_model_by_vin') || undefined]).toEqual([true, undefined])
  const onlyKba = ({ record }: ServerUser): void => void (record.services = { VEHICLE_IDENTIFICATION: ['KBA'] })
  world.store.collection<ServerUser>('user').update('user-anna', onlyKba)
  // This VIN differs from the identified vehicle again, yet with only KBA among the user's
  // services no model is named.
  expect(await named('WNVAL15C7N2055301'), 'for whom no VIN is looked up').toBeUndefined()
})

test('a vehicle that the VIN has identified is shown also when the answer was lost', async () => {
  const { main, page, control, dialogs, shown } = await openIdentification()
  // With `after` the server does its work before the answer breaks off, so the lock can be learned
  // only from the case.
  control.disturb('caseVinQuery', { kind: 'break', after: true })
  page.vehicleData.vehicle_vin = 'WNVAL15C7N2055301'
  await main.runVINIdentification()
  expect([main.isLocked(), shown().vehicle_model, dialogs.shown]).toEqual([true, 'Alva', []])
})

// The last column names a request to be made to fail; the other rows get the server's regular
// answer.
test.each([
  ['vehicle_vin', 'XXXXXXXXXXXXXXXXX', 'VIN not found', undefined],
  ['vehicle_vin', 'WNVAL15C7N2055301', 'That did not work', 'caseVinQuery'],
  ['vehicle_kba_numbers', '', 'Number missing', undefined],
  ['vehicle_kba_numbers', '9999/ZZZ', 'Number not found', undefined],
  ['vehicle_zav_e_code', '99', 'That did not work', undefined],
] as const)('%s "%s" is answered by "%s", and stays in the case', async (member, code, title, fails) => {
  const { main, dialogs, stored } = await lookUp(member, code, fails)
  await settled(main)
  expect(dialogs.shown.map((dialog) => dialog.title)).toEqual([title])
  // The code must remain exactly as entered, so that the user can correct it.
  expect([stored()[member], main.isLocked()]).toEqual([code, false])
})

// `undefined` stands for a dialog that is closed without an answer. The number of titles is also
// the number of unlock requests expected: one or none.
test.each([
  ['USER_OK', ['Request sent']],
  [undefined, []],
])('a locked VIN, answered with %s', async (answer, titles) => {
  const { main, dialogs, control } = await lookUp('vehicle_vin', 'WNVGESPE1N2000001')
  expect((await dialogs.answer(answer)).title).toBe('VIN locked')
  await settled(main)
  expect(dialogs.shown.map(({ title }) => title)).toEqual(titles)
  expect(control.received('unlockVIN')).toHaveLength(titles.length)
})

test('what a VIN leaves open is left to the search tree', async () => {
  const { main, dialogs, shown, control } = await lookUp('vehicle_vin', 'LVRFD00X3N1200088')
  await settled(main)
  expect(dialogs.shown[0]?.title).toBe('Not clearly identified')
  // Three levels are filled from the VIN, and the fourth is left for the user to choose.
  expect(Object.values(shown())).toEqual(['Car', 'Lindqvor', 'Farid Touring', undefined])
  // Storing what was found must not reset the construction time.
  expect(control.received('casePatch').at(-1)?.query.resetConstructionTime).toBe('false')
})

test.each([
  ['vehicle_kba_numbers', '0005/bfd', 'Farid Touring'],
  ['vehicle_zav_e_code', '01130025007', 'Lumo E'],
] as const)('%s "%s" leaves only the construction time to ask', async (member, code, vehicle_model) => {
  const { main, dialogs, stored } = await lookUp(member, code)
  await dialogs.answer(march2022)
  await settled(main)
  // No market index is asked for either, yet DE00 is stored.
  expect(stored()).toMatchObject({ vehicle_model, vehicle_locked: true, vehicle_marketindex_code: 'DE00' })
})

test('of several candidates the chosen one is stored, with its market', async () => {
  const { main, dialogs, stored } = await lookUp('vehicle_kba_numbers', '0910/AAB')
  const { parameters, close } = await vi.waitUntil(() => dialogs.shown[0], { timeout: 15_000 })
  const needs = { close, translate: String, broadcast: () => {} }
  // Drives the real controller with the parameters of the dialog shown, so the choice passes
  // through its own logic before `close` hands it back.
  const dialog = new KbaDialogController(parameters.parameters as KbaDialogParameters, needs)
  dialog.selModel = dialog.kbaData.models.find(({ value }) => value === 'Mira')
  dialog.checkSubCount()
  // The second market index is picked on purpose: DE01 in the record below proves that the choice
  // was stored and not simply the first entry.
  dialog.selMarketIndex = dialog.kbaData.marketIndexes?.[1]
  dialog.okButton()

  await dialogs.answer(march2022)
  await settled(main)
  expect(stored()).toMatchObject({
    vehicle_locked: true,
    vehicle_submodel: '1.0 City, 70 kW',
    vehicle_gear_code: 11_001,
    vehicle_marketindex_code: 'DE01',
  })
})
