import { expect, test, vi } from 'vitest'
import { openFiles } from '../testing/testFiles.ts'
import { History } from './kit/history.ts'
import type { Edits } from './kit/photoCanvas.ts'
import type { EditingContext } from './photoEditing.ts'
import { keptEdits, photosWithEdits } from './keptEdits.ts'
import { usePhotoEditor } from './usePhotoEditor.ts'

/**
 * A history with one step after its start, so the editor counts it as changed. The number of turns
 * tells one history from another: edited(3) is stored as "3" and read back as three turns.
 */
const edited = (turns = 1) => new History({ turns: 0 } as Edits, { turns } as Edits)

async function openEditor(index: number, count = 3, app?: Awaited<ReturnType<typeof openFiles>>) {
  const { services, dialogs, entries, caseId } = app ?? (await openFiles())
  // Must come before usePhotoEditor, which reads the case id once when it is set up and keeps the
  // edits under it.
  vi.spyOn(services.navigation, 'caseId', 'get').mockReturnValue(caseId)
  const imagesList = (await entries()).slice(0, count)
  // Resolves with undefined, which counts as stored: only a rejection or false means that the save
  // has failed.
  const saveFn = vi.fn<EditingContext['saveFn']>(async () => {})
  const kit = {
    load: vi.fn(async (link: string) => link),
    export: (type: string) => `data:${type};base64,AA==`,
    store: ({ current }: History<Edits>) => String(current.turns),
    read: async (turns: string) => edited(JSON.parse(turns) as number),
  }
  const { router } = services.navigation
  // Going back is replaced by a push to another page, so the route does change although the test
  // has no earlier page to return to.
  const back = vi.spyOn(router, 'back').mockImplementation(() => void router.push(`/before/${index}`))
  const editor = usePhotoEditor(services, { imageData: imagesList[index]!, index, imagesList, saveFn }, kit)
  await editor.loadImage()
  return { editor, services, dialogs, kit, saveFn, back, files: imagesList.map(({ envelope }) => envelope) }
}

// Position, length of the list and the buttons for moving on. The ends of the list lack one
// direction, and a single photo has neither.
test.each([
  [0, 3, ['Save, then next photo']],
  [1, 3, ['Save, then previous photo', 'Save, then next photo']],
  [2, 3, ['Save, then previous photo']],
  [0, 1, []],
])('photo %i of %i offers %o', async (index, count, onward) => {
  const { editor, services } = await openEditor(index, count)
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockImplementation(() => {})
  editor.actionSheet()
  const offered = setup.mock.lastCall![0].map(({ text }) => text)
  expect(offered).toEqual([...onward, 'Save as a copy for salvage', 'Save and close'])
})

test('each photo is saved as itself on the way through the list', async () => {
  const { editor, saveFn, back, files } = await openEditor(0)
  editor.history.value = edited()
  await editor.exportImage(false, 'EXPORT_LOAD_NEXT')
  expect(editor.photo.value).toContain(files[1]!.link)
  expect(back).not.toHaveBeenCalled()
  // The second photo is unchanged, so the question about its original is not asked and the save
  // needs no answer.
  await editor.exportImage(true)
  const fileBlob = 'data:image/jpeg;base64,AA=='
  expect(saveFn.mock.calls).toEqual([
    [files[0], { fileBlob, saveToSalvage: false, action: 'EXPORT_LOAD_NEXT', historyChanged: true, index: 0 }],
    [files[1], { fileBlob, saveToSalvage: true, action: 'EXPORT', historyChanged: false, index: 1 }],
  ])
  expect(back).toHaveBeenCalledOnce()
  expect(await editor.mayLeave()).toBe(true)
})

// A cancelled question still saves, but without withdrawsOriginal, hence undefined and not false.
// A closed question saves nothing at all.
test.each([
  ['USER_OK', [[true, true]]],
  ['USER_CANCEL', [[true, undefined]]],
  [undefined, []],
])('asked whether only the copy is for salvage, not its original, %s saves %j', async (answer, expected) => {
  const { editor, dialogs, files, saveFn } = await openEditor(0)
  files[0]!.salvage = true
  editor.history.value = edited()
  // Both must run together: the export waits for the answer, so awaiting it first would never end.
  await Promise.all([editor.exportImage(true), dialogs.answer(answer)])
  const saved = saveFn.mock.calls.map(([, { saveToSalvage, withdrawsOriginal }]) => [saveToSalvage, withdrawsOriginal])
  expect(saved).toEqual(expected)
})

test('edits outlive the app until they are saved or discarded', async () => {
  const app = await openFiles()
  const open = () => openEditor(0, 3, app)
  const { services, caseId } = app
  const kept = () => photosWithEdits(services, caseId)
  const killed = await open()
  // Setting history directly, as other tests do, would keep nothing: only takeStep starts the
  // timer that writes the edits.
  killed.editor.takeStep(edited(3))
  await vi.waitUntil(() => kept().length > 0)
  expect(kept()).toEqual([killed.files[0]!.id])

  // This opening has a new context object, so nothing is left of the progress in memory and the
  // three turns can come only from what was kept.
  const saving = await open()
  expect([saving.editor.fromLastTime.value, saving.editor.history.value?.current.turns]).toEqual(['restored', 3])
  await saving.editor.exportImage()
  expect(saving.saveFn.mock.lastCall![1].historyChanged).toBe(true)
  expect(kept()).toEqual([])

  // Swallows the one error that the editor logs when it meets the damaged text.
  vi.spyOn(console, 'error').mockReturnValueOnce()
  // The text is no JSON, so the kit's read rejects. The editor then reports it as unreadable and
  // drops it, which leaves the list of kept edits empty.
  keptEdits(services, caseId, killed.files[0]!).note('damaged', '')
  const damaged = await open()
  expect([damaged.editor.fromLastTime.value, kept()]).toEqual(['unreadable', []])

  const discarding = await open()
  discarding.editor.takeStep(edited())
  await vi.waitUntil(() => kept().length > 0)
  // Not awaited yet, since it resolves only once the dialog has its answer.
  const leaving = discarding.editor.mayLeave()
  await discarding.dialogs.answer('USER_OK')
  expect([await leaving, kept()]).toEqual([true, []])
})

test('whoever is led to the sign-in finds his edits afterwards', async () => {
  const app = await openFiles()
  const { editor, files } = await openEditor(0, 3, app)
  editor.takeStep(edited())
  app.services.userService.logOut()
  // Without a login no question is asked and nothing is forgotten. The timer that takeStep has
  // started goes on running, and the edits turn up a little later.
  expect(await editor.mayLeave()).toBe(true)
  await vi.waitFor(() => expect(photosWithEdits(app.services, app.caseId)).toEqual([files[0]!.id]))
})

test('a double tap on Cancel goes back one page', async () => {
  const { editor, back } = await openEditor(0)
  editor.close()
  editor.close()
  expect(back).toHaveBeenCalledOnce()
})

// The opener can report a failed save in two ways, and the editor must treat both alike.
test.each([
  ['rejects', () => Promise.reject(new Error('no connection'))],
  ['gives false', () => Promise.resolve(false)],
])('when the save %s, the edits stay for another try and are not left unasked', async (_, fail) => {
  const { editor, saveFn, back, kit, services, dialogs } = await openEditor(0)
  editor.history.value = edited()
  // Two failures for the two exports that follow. The third export, at the end, meets the usual
  // saveFn again and succeeds.
  saveFn.mockImplementationOnce(fail).mockImplementationOnce(fail)
  await editor.exportImage()
  await editor.exportImage(false, 'EXPORT_LOAD_NEXT')
  // The one load is that of openEditor: no other photo was fetched, nobody was sent back, and the
  // wait is over.
  expect([back.mock.calls.length, kit.load.mock.calls.length, services.state.loading]).toEqual([0, 1, false])

  const leaving = editor.mayLeave()
  await dialogs.answer('USER_CANCEL')
  expect(await leaving).toBe(false)
  await editor.exportImage()
  expect(saveFn.mock.lastCall![1]).toMatchObject({ historyChanged: true, index: 0 })
})

// The save succeeds and only the load after it fails. The editor has by then moved on to files[0],
// so loadImage without an argument asks for that photo and not for the one just saved.
test('a photo that did not come can be asked for again', async () => {
  const { editor, kit, files } = await openEditor(1)
  kit.load.mockRejectedValueOnce(new Error('no connection'))
  await editor.exportImage(false, 'EXPORT_LOAD_PREV')
  expect([editor.hasFailed.value, editor.photo.value]).toEqual([true, undefined])
  await editor.loadImage()
  expect([editor.hasFailed.value, editor.photo.value]).toEqual([false, expect.stringContaining(files[0]!.link)])
})
