/*
 * Checks the notes dialog of a case against a test office that can be told to fail or to lose
 * answers. `openNotes` signs a user in and loads a dialog; its `openAgain` loads a further one for
 * the same sign-in, which shows what the server holds and which draft was kept. A draft lives in
 * `state.editted_note`, is saved by `addOrEditNote` and disappears only once it has been stored or
 * given up.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openOffice } from '../../testing/office.ts'
import { openCaseId } from '../testing/testCases.ts'
import { useCaseNotes } from './useCaseNotes.ts'

let office: Awaited<ReturnType<typeof openOffice>>
// Each test gets an office of its own, so notes and disturbances do not carry over. `void` keeps
// the office from becoming the hook's return value, where vitest would take a function for a
// clean-up.
beforeEach(async () => void (office = await openOffice()))

async function openNotes(email?: string) {
  const { services, run } = await office.signIn(email)
  const needs = { ...services, casePermissionDenied: vi.fn() }
  async function open() {
    const dialog = run(() => useCaseNotes(needs, openCaseId))
    await dialog.load()
    return dialog
  }
  const dialog = await open()
  const texts = () => dialog.state.notes.map(({ note }) => note)
  return { ...needs, dialog, texts, openAgain: open }
}

test('notes are added on top, and only their author can change them', async () => {
  const { dialog, texts, casePermissionDenied } = await openNotes()
  const [sensor] = texts()
  dialog.enterEditMode()
  dialog.state.editted_note!.note = 'Call the owner'
  // The fault hits the first save only. The draft survives it, so the same call repeated stores
  // the note.
  office.control.disturb('vehicleNotes', { kind: 'fail', status: 500 })
  await dialog.addOrEditNote()
  expect(casePermissionDenied).toHaveBeenCalledOnce()
  expect(dialog.state.editted_note).toMatchObject({ note: 'Call the owner' })
  await dialog.addOrEditNote()
  expect(dialog.state.editted_note).toBeUndefined()
  expect(texts()).toEqual(['Call the owner', sensor])

  // Editing works on a copy: the list keeps the old text until the save succeeds.
  dialog.enterEditMode(dialog.state.notes[0])
  dialog.state.editted_note!.note = 'Called'
  expect(texts()[0]).toBe('Call the owner')
  await dialog.addOrEditNote()
  expect(texts()[0]).toBe('Called')

  const ben = await openNotes('ben@example.org')
  expect(ben.texts()).toEqual(['Called', sensor])
  expect(ben.dialog.state.notes.map(ben.dialog.canEditNote)).toEqual([false, false])

  casePermissionDenied.mockClear()
  // Loops over a copy, because deleting shortens the list. With `after: true` the server carries
  // out the deletion but its answer is lost, so the second call meets a note that is already gone.
  for (const note of [...dialog.state.notes]) {
    office.control.disturb('vehicleNotes', { kind: 'break', after: true })
    await dialog.deleteCaseNote(note)
    await dialog.deleteCaseNote(note)
  }
  // Each time only the lost answer is told, not that the server no longer knows the note.
  expect(casePermissionDenied).toHaveBeenCalledTimes(2)
  expect(dialog.result()).toEqual({ has_vehicle_notes: false })
})

test('what was typed for a note that was deleted on another device becomes a new note', async () => {
  const tablet = await openNotes()
  tablet.dialog.enterEditMode()
  tablet.dialog.state.editted_note!.note = 'Call the owner'
  await tablet.dialog.addOrEditNote()
  const { dialog, texts, casePermissionDenied } = await openNotes()
  // This dialog still holds the note that the tablet deletes next. Its first save fails and
  // reports that; the second adds the text as a new note.
  dialog.enterEditMode(dialog.state.notes[0])
  dialog.state.editted_note!.note = 'Owner called, comes on Monday'
  await tablet.dialog.deleteCaseNote(tablet.dialog.state.notes[0]!)
  await dialog.addOrEditNote()
  expect(casePermissionDenied).toHaveBeenCalledOnce()
  expect(texts()).not.toContain('Call the owner')
  await dialog.addOrEditNote()
  expect([texts()[0], dialog.state.editted_note]).toEqual(['Owner called, comes on Monday', undefined])
})

test('notes that could not be read do not count as none', async () => {
  // The fault strikes the load inside `openNotes`. `result()` stays undefined, since false would
  // claim that the case has no notes.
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
])('a new note is there once when %s', async (note, times) => {
  const { dialog, texts, caseService, casePermissionDenied, openAgain } = await openNotes()
  const { addVehicleNote } = caseService
  office.control.disturb('vehicleNotes', { kind: 'break', after: true })
  // Sends the same arguments again after a lost answer, although the first request was already
  // stored. The original method is taken out beforehand, otherwise the replacement would call
  // itself.
  if (times === 2)
    caseService.addVehicleNote = (...sent) => addVehicleNote(...sent).catch(() => addVehicleNote(...sent))
  dialog.enterEditMode({ note })
  await dialog.addOrEditNote()
  expect(texts().filter((text) => text === note)).toHaveLength(1)
  expect((await openAgain()).state.notes).toEqual(dialog.state.notes)
  expect(dialog.state.editted_note).toBeUndefined()
  expect(casePermissionDenied).not.toHaveBeenCalled()
})

test('a note that was being written comes back, unless it has arrived or was given up', async () => {
  const { dialog, openAgain, caseService } = await openNotes()
  const resumed = async () => (await openAgain()).state.editted_note
  dialog.enterEditMode()
  dialog.state.editted_note!.note = 'Call the owner'
  expect(await resumed()).toEqual({ note: 'Call the owner' })
  dialog.exitEditMode()
  expect(await resumed()).toBeUndefined()

  dialog.enterEditMode({ note: 'Tow it' })
  // Stores the text past the dialog, so the draft is still kept when the server already has the
  // note, as after a lost answer.
  const { data: arrived } = await caseService.addVehicleNote(openCaseId, { note: 'Tow it' })
  expect(await resumed()).toBeUndefined()

  dialog.enterEditMode({ ...arrived, note: 'Towed' })
  expect(await resumed()).toMatchObject({ id: arrived!.id, note: 'Towed' })
  // With its note deleted, the draft returns without an id and would be saved as a new note.
  await caseService.deleteVehicleNote(openCaseId, arrived!.id!)
  expect(await resumed()).toEqual({ note: 'Towed' })
})
