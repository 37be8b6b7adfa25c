/*
 * Checks adding, removing and saving inspections against a simulated server. Each test opens a
 * page, acts through `inspectionsOf`, and compares the page's list with what was sent or stored.
 * Some tests make a request fail or lose its answer, to show that page and server still agree
 * afterwards.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openVehiclePage } from '../testing/openVehiclePage.ts'
import { createFirstInspection, inspectionsOf } from './inspections.ts'

const three = { vehicle_inspection: ['a', 'b', 'c'].map((id) => ({ id })) }

test('a case without inspections gets exactly one', async () => {
  const { page, stored } = await openVehiclePage({ vehicle: { vehicle_inspection: [] } })
  await createFirstInspection(page)
  await page.getCase()
  // The case was read again in between, so this call meets a new list that already holds the
  // stored inspection.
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
  // Built from local parts, so 09:15 is expected in whatever time zone the test runs. Month 2 is
  // March.
  const vehicle = { vehicle_inspection: [{ id: 'a', date: new Date(2024, 2, 5, 9, 15, 33).toISOString() }] }
  const { page, lastSent } = await openVehiclePage({ vehicle })
  const { list, saveInspection } = inspectionsOf(page)
  expect(list()[0]).toMatchObject({ date: '2024-03-05', time: '09:15' })

  await saveInspection('time', '14:30', 'a')
  // The offset is that of the stored day, not of today, which may differ by daylight saving time.
  // The seconds are reset from 33 to 00.
  const value = `2024-03-05T14:30:00${dayjs('2024-03-05').format('Z')}`
  expect(lastSent('casePatchInspection')).toEqual([{ op: 'replace', path: '/date', value }])
  await page.getCase()
  expect(list()[0]).toMatchObject({ date: '2024-03-05', time: '14:30' })

  await saveInspection('date', '', 'a')
  expect(lastSent('casePatchInspection')).toEqual([{ op: 'remove', path: '/date' }])
  await saveInspection('time', '08:00', 'a')
  // With the date removed, a time alone is joined to today. The difference from midnight to now is
  // under one day, so it is cut to 0.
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
  // Both calls look up their inspection before either request is answered, so the indexes 0 and 1
  // mean a and b. Looked up after the first removal, index 1 would be c.
  await Promise.all([removeVehicleState(0), removeVehicleState(1)])
  control.disturb('caseRemoveInspection', { kind: 'fail', status: 500 })
  await removeVehicleState(0)
  await dialogs.answer()
  expect(list().map(({ id }) => id)).toEqual(['c'])
  // The active tab moved from 2 to 1 to 0 with the two removals, and the refused third changed
  // nothing.
  expect(tabaccInspections).toEqual({ tabs: ['Inspection'], active: 0 })
})

test('an emptied time leaves the day, and makes none up', async () => {
  const vehicle = { vehicle_inspection: [{ id: 'a', date: new Date(2024, 2, 5, 9, 15).toISOString() }, { id: 'b' }] }
  const { page, stored } = await openVehiclePage({ vehicle })
  for (const id of ['a', 'b']) await inspectionsOf(page).saveInspection('time', '', id)
  // The first keeps its day at local midnight. The second had no date, and an empty time does not
  // bring in today.
  expect(stored().vehicle_inspection.map(({ date }) => date)).toEqual([dayjs('2024-03-05').format(), null])
})

test('after a lost answer, the second try neither adds twice nor fails to remove', async () => {
  const { page, control, dialogs, stored } = await openVehiclePage({ vehicle: three })
  const { list, addVehicleState, removeVehicleState } = inspectionsOf(page)
  const steps = { caseInspection: addVehicleState, caseRemoveInspection: () => removeVehicleState(0) }
  for (const [operation, step] of Object.entries(steps)) {
    // The server carries out the request, but the page never gets the answer.
    control.disturb(operation, { kind: 'break', after: true })
    await step()
    await dialogs.answer()
    // The second add finds the inspection that the server already has and lists it; the second
    // removal counts one that is already gone as removed.
    await step()
  }
  // Only a is missing and exactly one is new, though each step ran twice.
  expect(list().map(({ id }) => id)).toEqual(['b', 'c', expect.any(String)])
  expect(stored().vehicle_inspection.map(({ id }) => id)).toEqual(list().map(({ id }) => id))
})
