/*
 * Follows a letter from opening to saving, with a recorded dialog in place of the real one. The
 * tests play the dialog's part: they take the parameters it was shown with, call `store` and
 * `kept` themselves and then give the answer.
 */
import { expect, test, vi } from 'vitest'
import type { DocumentIds } from '../distribution/documentsService.ts'
import { openJobs, until } from '../distribution/testing/openJobs.ts'
import { listUnsaved } from '../fields/keptEntries.ts'
import { withEditor } from './services.ts'
import type { TextEditParameters } from './useTextEditing.ts'

async function openLetters() {
  const office = await openJobs()
  const services = withEditor(office.services)
  const { record } = await office.openJob('EMail', ['alpha'])
  const { data } = await services.caseDocumentsService.getDistribution(office.caseId, office.participantId, record.id)
  // Has the order that `openTextBlockEditModal` expects, so it can be spread; the document id at
  // index 3 also names the kept text.
  const ids: DocumentIds = [office.caseId, office.participantId, record.id, data!.documents[0]!.id]
  return { ...office, services, ids }
}

test('a letter opens with blocks, fields and photos; the save button sends its text, OK the whole record', async () => {
  const { services, dialogs, ids } = await openLetters()
  const { textEditModalService, documentsService } = services
  const save = vi.fn((block) => documentsService.saveDistributionTextBlocks(...ids, block))
  // Not awaited here, since the promise settles only after the dialog is answered further down.
  const result = textEditModalService.openTextBlockEditModal(...ids, save)
  await until(() => dialogs.shown[0])
  const { text, editorOptions, store, kept } = dialogs.shown[0]!.parameters as unknown as TextEditParameters
  expect(text).toBe('unedited')
  expect(editorOptions.spellCheckAtStart).toBeUndefined()
  expect(editorOptions.pluginSettings).toMatchObject({
    'qv-case-data-var-widget': { xpaths: { 'vehicle_Number plate': 'vehicle/plate' } },
    'qv-case-distribution-text-blocks-combo': { groups: expect.arrayContaining([['Assessment']]) },
    'qv-case-image-widget': { fullsize: expect.arrayContaining([expect.stringMatching(/\/files\/[\w-]+$/)]) },
  })

  kept.note({ value: '<p>Fish &amp; chips</p>', replaces: text })
  // Without a name the question is about the page's plain text, which has no draft.
  expect([textEditModalService.hasKeptText(ids[3]), textEditModalService.hasKeptText()]).toEqual([true, false])
  // The list shows readable text: the tags are gone and `&amp;` is an ampersand again.
  expect(listUnsaved(services.storage.getStorage(), services.i18nService.translate)).toBe('Letter: “Fish & chips”')

  await store('first', false)
  await store('last', true)
  await dialogs.answer('last')
  const whole = { document_id: ids[3], content: 'last' }
  expect(await result).toEqual(whole)
  // The save button sends the content alone, OK the whole record. Two calls also show that the
  // answer to the dialog stores nothing a third time.
  expect(save.mock.calls).toEqual([[{ content: 'first' }], [whole]])
  expect((await documentsService.getDistributionTextBlocks(...ids)).data).toEqual(whole)
})

test('a letter that cannot be loaded opens nothing and leaves no overlay', async () => {
  const { services, dialogs, ids } = await openLetters()
  ids[3] = 'gone'
  await expect(services.textEditModalService.openTextBlockEditModal(...ids, vi.fn())).rejects.toMatchObject({
    status: 404,
  })
  // The failed load must still reset `loading`, or the page would stay covered.
  expect([dialogs.openCount, services.state.loading]).toEqual([0, false])
})
