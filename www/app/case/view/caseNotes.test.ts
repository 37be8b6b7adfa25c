import { afterAll, beforeAll, expect, test } from 'vitest'
import { createTestPages } from '../testing/testCasePages.ts'
import { openCaseId, startTestOffice } from '../testing/testCases.ts'
import { useCaseNotes } from './useCaseNotes.ts'

let office: Awaited<ReturnType<typeof startTestOffice>>
beforeAll(async () => void (office = await startTestOffice()))
afterAll(() => office.close())

async function openNotes(email?: string) {
  const needs = await createTestPages(office, email)
  const dialog = useCaseNotes(needs, openCaseId)
  await dialog.load()
  const texts = () => dialog.state.notes.map(({ note }) => note)
  return { ...needs, dialog, texts }
}

test('notes are added on top, and only their author can change them', async () => {
  const { dialog, texts, casePermissionDenied } = await openNotes()
  const [sensor] = texts()
  dialog.enterEditMode()
  dialog.state.editted_note!.note = 'Call the owner'
  office.control.disturb('vehicleNotes', { kind: 'fail', status: 500 })
  await dialog.addOrEditNote()
  expect(casePermissionDenied).toHaveBeenCalledOnce()
  expect(dialog.state.editted_note).toMatchObject({ note: 'Call the owner' })
  await dialog.addOrEditNote()
  expect(dialog.state.editted_note).toBeUndefined()
  expect(texts()).toEqual(['Call the owner', sensor])

  dialog.enterEditMode(dialog.state.notes[0])
  dialog.state.editted_note!.note = 'Called'
  expect(texts()[0]).toBe('Call the owner')
  await dialog.addOrEditNote()
  expect(texts()[0]).toBe('Called')

  const ben = await openNotes('ben@example.org')
  expect(ben.texts()).toEqual(['Called', sensor])
  expect(ben.dialog.state.notes.map(ben.dialog.canEditNote)).toEqual([false, false])

  for (const note of [...dialog.state.notes]) await dialog.deleteCaseNote(note)
  expect(dialog.result()).toEqual({ has_vehicle_notes: false })
})

test('notes that could not be read do not count as none', async () => {
  office.control.disturb('vehicleNotes', { kind: 'fail', status: 500 })
  const { dialog } = await openNotes()
  expect(dialog.state.hasFailed).toBe(true)
  expect(dialog.result()).toBeUndefined()
  await dialog.load()
  expect(dialog.result()).toBeDefined()
})

test.each([
  ['the answer is lost', 1],
  ['the browser has repeated the request', 2],
])('a new note shows as the server has it when %s', async (note, times) => {
  const { dialog, texts, caseService, casePermissionDenied } = await openNotes()
  const { addVehicleNote } = caseService
  office.control.disturb('vehicleNotes', { kind: 'break', after: true })
  if (times === 2)
    caseService.addVehicleNote = (...sent) => addVehicleNote(...sent).catch(() => addVehicleNote(...sent))
  dialog.enterEditMode({ note })
  await dialog.addOrEditNote()
  expect(texts().filter((text) => text === note)).toHaveLength(times)
  expect(dialog.state.editted_note).toBeUndefined()
  expect(casePermissionDenied).not.toHaveBeenCalled()
})
