import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openVehiclePage } from '../testing/openVehiclePage.ts'
import { useFindings } from './findings.ts'
import { createFirstInspection, inspectionsOf } from './inspections.ts'

const three = { vehicle_inspection: ['a', 'b', 'c'].map((id) => ({ id })) }

test('a case without inspections gets exactly one', async () => {
  const { page, stored } = await openVehiclePage({ vehicle: { vehicle_inspection: [] } })
  await createFirstInspection(page)
  await page.getCase()
  await createFirstInspection(page)
  expect(stored().vehicle_inspection).toHaveLength(1)
  expect(inspectionsOf(page).tabaccInspections).toEqual({ tabs: ['Inspection'], active: 0 })
})

test('who may not edit the case neither adds nor removes one', async () => {
  const { page, control } = await openVehiclePage({ isHeld: true })
  await inspectionsOf(page).addVehicleState()
  await inspectionsOf(page).removeVehicleState(0)
  expect([...control.received('caseInspection'), ...control.received('caseRemoveInspection')]).toEqual([])
})

test('date and time are stored as one local time, which an emptied date removes', async () => {
  const vehicle = { vehicle_inspection: [{ id: 'a', date: new Date(2024, 2, 5, 9, 15, 33).toISOString() }] }
  const { page, lastSent } = await openVehiclePage({ vehicle })
  const { list, saveInspection } = inspectionsOf(page)
  expect(list()[0]).toMatchObject({ date: '2024-03-05', time: '09:15' })

  await saveInspection('time', '14:30', 'a')
  const value = `2024-03-05T14:30:00${dayjs('2024-03-05').format('Z')}`
  expect(lastSent('casePatchInspection')).toEqual([{ op: 'replace', path: '/date', value }])
  await page.getCase()
  expect(list()[0]).toMatchObject({ date: '2024-03-05', time: '14:30' })

  await saveInspection('date', '', 'a')
  expect(lastSent('casePatchInspection')).toEqual([{ op: 'remove', path: '/date' }])
  await saveInspection('time', '08:00', 'a')
  expect(dayjs(list()[0]!.date).diff(dayjs(), 'day')).toBe(0)
})

test('other fields are stored under their names', async () => {
  const { page, lastSent, stored } = await openVehiclePage({ vehicle: three })
  const { saveInspection } = inspectionsOf(page)
  await saveInspection('attendees', { code: 'DRIVER', value: 'Driver' }, 'b')
  expect(stored().vehicle_inspection[1]).toMatchObject({ attendees: 'Driver' })
  await saveInspection('comment', '', 'b')
  expect(lastSent('casePatchInspection')).toMatchObject([{ op: 'remove', path: '/comment' }])
})

test('two quick removals take the inspections that were meant; a refused one is told and keeps its tab', async () => {
  const { page, control, dialogs } = await openVehiclePage({ vehicle: three })
  const { list, removeVehicleState, tabaccInspections } = inspectionsOf(page)
  tabaccInspections.active = 2
  await Promise.all([removeVehicleState(0), removeVehicleState(1)])
  control.disturb('caseRemoveInspection', { kind: 'fail', status: 500 })
  await removeVehicleState(0)
  await dialogs.answer()
  expect(list().map(({ id }) => id)).toEqual(['c'])
  expect(tabaccInspections).toEqual({ tabs: ['Inspection'], active: 0 })
})

test('a recorded state leaves the choices, and returns to its place when it is cleared', async () => {
  const field = 'vehicle_state_inspection'
  const { page, stored } = await openVehiclePage({ vehicle: { [field]: { DISMANTLED: 'Bumper off' } } })
  const { selectable, add, clear, save } = useFindings(page, field)
  add(selectable.value[0]!)
  expect(selectable.value.map(({ code }) => code)).toEqual(['REPAIRED', 'ON_LIFT'])
  clear('DISMANTLED')
  await save()
  expect(selectable.value.map(({ code }) => code)).toEqual(['DISMANTLED', 'REPAIRED', 'ON_LIFT'])
  expect([stored()[field], page.vehicleData[field]]).toEqual([{ ASSEMBLED: 'Assembled' }, { ASSEMBLED: 'Assembled' }])
})
