/*
 * Mounts single panels of the vehicle tab with `showPanels`, works them as a user would by
 * clicking, typing and answering dialogs, and checks what is shown, sent or stored. The second
 * argument of `showPanels` is the stored vehicle, which accepted saves change, and the third is a
 * function that works on the opened page. Most effects arrive some time after the click, so the
 * tests poll for them instead of reading at once. Where a test is only about the choice a panel
 * makes, the service behind it is replaced by a mock.
 */
import { expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import { listUnsaved } from '../../fields/keptEntries.ts'
import { finishEditing, saveRefusedAgain } from '../../fields/useSaving.ts'
import { choose, entriesIn, fillFields, write } from '../../testing/fillFields.ts'
import DamageAreasPanel from '../damageAreas/DamageAreasPanel.vue'
import DamageDescriptionsPanel from '../damageAreas/DamageDescriptionsPanel.vue'
import BodiesPanel from '../bodies/panel/BodiesPanel.vue'
import { bodiesOf } from '../bodies/panel/bodiesPanel.ts'
import { identificationPanelOf } from '../identification/panel/identificationPanel.ts'
import VehicleCodes from '../identification/panel/VehicleCodes.vue'
import LastRegistrationPanel from '../mileage/tab/LastRegistrationPanel.vue'
import MileagePanel from '../mileage/tab/MileagePanel.vue'
import { setMileage } from '../mileage/tab/oneReading.ts'
import ReferencePanel from '../reference/ReferencePanel.vue'
import { referencePanelOf } from '../reference/referencePanel.ts'
import ConditionPanel from './inspections/ConditionPanel.vue'
import FindingsList from './inspections/FindingsList.vue'
import InspectionsPanel from './inspections/InspectionsPanel.vue'
import TechnicalDataPanel from './technical/TechnicalDataPanel.vue'
import { type } from '../../testing/showPage.ts'
import { showPanels } from './testing/showPanels.ts'

test.each<[string, Component, Record<string, unknown>?]>([
  ['technical data', TechnicalDataPanel],
  ['condition', ConditionPanel],
  ['mileage', MileagePanel],
  ['several readings', MileagePanel, { vehicle_mileage_read: 100, vehicle_mileage_specified: 200 }],
  ['damage', DamageDescriptionsPanel],
])(
  'each field of the panel "%s" shows its own entry when the page is opened again',
  async (_name, panel, stored = {}) => {
    // The same `stored` object serves both openings, so what the first page saves is all that the
    // second one has to show. A row without a third element gets a fresh empty object.
    const { root, close } = await showPanels([panel], stored, setMileage)
    await fillFields(root)
    const entered = entriesIn(root)
    // Closing comes before the second opening, so that the entries compared below come from the
    // stored vehicle and not from fields still on the screen.
    close()
    expect(entriesIn((await showPanels([panel], stored, setMileage)).root)).toEqual(entered)
  },
)

// Only the label and the HSN/TSN hint depend on the country. DE and CH share a label, so the last
// column is what tells them apart.
test.each([
  ['DE', 'Type-approval number', true],
  ['AT', 'National code', false],
  ['CH', 'Type-approval number', false],
  ['IT', 'Type-approval number', false],
])('the number of the type is named as in the papers of %s', async (country, label, isGerman) => {
  const { field, root } = await showPanels([VehicleCodes], {}, ({ services }) => {
    Object.assign(services.storage.getStorage(), { client: { locale: { country } } })
    vi.spyOn(services.userService, 'getUserServices').mockReturnValue({ VEHICLE_IDENTIFICATION: ['KBA'] })
  })
  // The wording changes with the country, but the field behind it has to stay the same, or a
  // number would be stored under another member.
  expect(field(label).id).toBe('vehicle_kba_numbers')
  expect(root.innerText.includes('HSN/TSN')).toBe(isGerman)
})

test('the other cases of a plate are shown, not those of the VIN', async () => {
  const stored = { vehicle_vin: 'WNVAL15C3P2111821', vehicle_plate_number: 'HH-AB 1' }
  // Both notices are switched on by hand, so the test needs no search for other cases to find
  // something first.
  const { root, page } = await showPanels([VehicleCodes], stored, (opened) =>
    Object.assign(identificationPanelOf(opened), { showVinNotification: true, showPlateNumberNotification: true }),
  )
  const showModal = vi.spyOn(page.services.caseCommissionedVehiclesService, 'showModal').mockResolvedValue(undefined)
  for (const button of root.querySelectorAll<HTMLElement>('.identification__known')) button.click()
  // The buttons are clicked in document order, so the VIN comes first and the plate second. Each
  // call must pair its kind with its own value; a plate button that passed the VIN would fail
  // here.
  expect(showModal.mock.calls).toEqual([
    ['C', 'vin', stored.vehicle_vin],
    ['C', 'plate_number', stored.vehicle_plate_number],
  ])
})

test('of several bodies the one in sight is deleted, after a yes', async () => {
  const { root, page, dialogs } = await showPanels([BodiesPanel])
  const { caseVehicleBodies, state, selectBody } = bodiesOf(page)
  // Two bodies are needed, and the second is selected, so that a delete that simply took the first
  // one would be noticed.
  await caseVehicleBodies.init([{ id: '1' }, { id: '2' }])
  Object.assign(state, { loadingBodies: false })
  vi.spyOn(page.services.caseService, 'getCanIEditTheCase').mockReturnValue(true)
  const remove = vi.spyOn(caseVehicleBodies, 'deleteBody').mockResolvedValue({ status: 'SUCCESS' })
  selectBody(caseVehicleBodies.getBody('2'))
  // Vue renders the command only after the state above has changed, so the button has to be waited
  // for.
  const button = await vi.waitUntil(() => root.querySelector<HTMLElement>('.bodies__commands .button--danger'))
  button.click()
  await dialogs.answer('USER_OK')
  // `deleteBody` is mocked and takes nothing out of the list itself, so body 2 can still be looked
  // up for the comparison.
  await expect.poll(() => remove.mock.calls).toEqual([[bodiesOf(page).caseVehicleBodies.getBody('2')]])
})

test('who needs no reference vehicle gives up the one that he has begun to choose', async () => {
  // Both ways out are mocks, so the test sees which one the button takes: with `vehicle_locked`
  // and `vehicle_phantom` both set it has to be `discard`, not `lock`.
  const [discard, lock] = [vi.fn(async () => {}), vi.fn(async () => {})]
  const { root } = await showPanels([ReferencePanel], { vehicle_locked: true, vehicle_phantom: true }, (page) =>
    Object.assign(referencePanelOf(page), { discard, lock }),
  )
  // Gives undefined while the button is absent or disabled, which keeps `waitUntil` waiting until
  // it can be clicked.
  const button = () =>
    [...root.querySelectorAll('button')].find((one) => one.innerText === 'No reference vehicle' && !one.disabled)
  ;(await vi.waitUntil(button)).click()
  await expect.poll(() => [discard.mock.calls.length, lock.mock.calls.length]).toEqual([1, 0])
})

test('a finding is chosen from its list, and stored as it is reworded', async () => {
  // `FindingsList` takes props, while `showPanels` is given bare components, so a small function
  // component passes them on.
  const { root, sent } = await showPanels([
    () => h(FindingsList, { field: 'vehicle_state_inspection', label: 'vehicle.findings.state' }),
  ])
  await choose(root.querySelector('select')!, 3)
  await write(root.querySelector('input')!, 'muddy')
  // The value maps the code of a finding to its text. Choosing sends `{ 3: 'Third' }`; rewording
  // keeps code 3 and replaces only the text, so no second finding appears.
  expect(sent.map(([operation]) => operation!.value)).toEqual([{ 3: 'Third' }, { 3: 'muddy' }])
})

test('the damage that an area switch shows is what its tap changes', async () => {
  const { root, sent } = await showPanels([DamageAreasPanel])
  const boxes = [...root.querySelectorAll<HTMLInputElement>('.damage-areas__switch input')]
  for (const isOn of [true, false]) {
    // Only the first switch may follow the tap: after the first round the boxes read true, false,
    // false and so on, after the second all are false.
    boxes[0]!.click()
    await finishEditing()
    await expect.poll(() => boxes.map(({ checked }) => checked)).toEqual(boxes.map((box) => isOn && box === boxes[0]))
  }
  expect(sent.map(([operation]) => operation!.value)).toEqual([true, false])
})

test('the inspection that is shown is the one that goes, after a yes', async () => {
  const { root, services, dialogs } = await showPanels([InspectionsPanel], {
    vehicle_inspection: ['A', 'B', 'C'].map((id) => ({ id })),
  })
  vi.spyOn(services.caseService, 'getCanIEditTheCase').mockReturnValue(true)
  const remove = vi.spyOn(services.caseService, 'removeInspection')
  const button = (text: string) => [...root.querySelectorAll('button')].find((one) => one.innerText.trim() === text)!
  button('Inspection 2').click()
  // The cancelled round comes first. If it deleted anything, the list of calls at the end would
  // hold two entries instead of one.
  for (const answer of ['USER_CANCEL', 'USER_OK']) {
    await vi.waitUntil(() => !button('Delete inspection').disabled)
    button('Delete inspection').click()
    await dialogs.answer(answer)
  }
  // The leading 'C' is the case, not the inspection of the same id; 'B' is the second inspection,
  // the one shown.
  await expect.poll(() => remove.mock.calls).toEqual([['C', 'B']])
})

test('the first registration takes the place of a last one that the server has refused', async () => {
  const stored: Record<string, unknown> = {
    vehicle_first_registration: '2020-01-31',
    vehicle_last_registration: '2020-01-31',
  }
  const { root, services, field } = await showPanels([LastRegistrationPanel], stored)
  // Refuses the next request only, so the typed date fails and the copy made later can go through.
  vi.mocked(services.server.send).mockResolvedValueOnce({ resultCode: 'FAIL', responseStatus: 200 })
  await write(field('Last registration'), '02/03/2021')
  // After the refusal the store keeps the old date while the field keeps what was typed, so the
  // user's entry is not lost.
  expect([stored.vehicle_last_registration, field('Last registration').value]).toEqual(['2020-01-31', '02/03/2021'])
  root.querySelector<HTMLElement>('.last-registration__copy')!.click()
  const unsaved = () => listUnsaved(services.storage.getStorage(), (name) => name)
  // Read directly after the click: the refused entry must stay listed as unsaved until the server
  // has accepted its replacement.
  expect(unsaved()).not.toBe('')
  await expect.poll(() => field('Last registration').value).toContain('2020')
  await vi.waitUntil(() => !services.state.loading)
  // It is the same day as before, but `2020-01-31` has become `01/31/2020`. The changed form shows
  // that the copy was really sent and not just left as it was.
  expect([stored.vehicle_last_registration, unsaved()]).toEqual(['01/31/2020', ''])
})

test('the one reading stays in sight until the server has it', async () => {
  const { root, services, field } = await showPanels([MileagePanel], {}, setMileage)
  const send = vi.mocked(services.server.send)
  // Kept because `mockResolvedValue` below replaces the accepting behaviour, which the end of the
  // test needs again.
  const accept = send.getMockImplementation()!
  const several = [...root.querySelectorAll('button')].find(({ innerText }) => innerText.includes('More readings'))!
  send.mockResolvedValue({ resultCode: 'FAIL', responseStatus: 200 })
  await type(field('Mileage'), '82000')
  several.click()
  await vi.waitUntil(() => send.mock.calls.some(([, resource]) => resource === 'casePatch'))
  await saveRefusedAgain()
  // With each request refused, the switch to several readings must not happen, as it would take
  // the unsaved 82000 out of sight. The field shows it grouped, as "82,000".
  expect(root.querySelector<HTMLInputElement>('#vehicle_mileage')?.value).toBe('82,000')
  send.mockImplementation(accept)
  several.click()
  await expect.poll(() => root.querySelector('.mileage-block')).toBeTruthy()
})
