/*
 * Checks what becomes of work that the server lacks when a report is reset, visited again or
 * turned into documents. Most tests start from a position with a failed photo and uncalculated
 * damage; the one about texts works through an open editor instead. Dialogs are answered while the
 * operation that raised them is still running, so the two are awaited together.
 */
import { expect, test, vi } from 'vitest'
import type { ZavMobilePartSelection } from '../../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { entryKey, fieldsWithEntries, writeEntry } from '../../fields/keptEntries.ts'
import { testPhoto } from '../../media/testing/testPhoto.ts'
import { openEditor } from '../testing/openEditor.ts'
import { openReport } from '../testing/openReport.ts'

/**
 * Photos reach the case in the background, so polling for them gets up to 15 seconds.
 */
const patiently = { timeout: 15_000 }

/** On the left side a photo is not sent, and damage is marked but not calculated. */
async function withUnsentWork() {
  // The upload is made to fail with status 500 before it starts, which leaves the photo among the
  // failed ones. The damage is only marked, without any calculation.
  const report = await openReport()
  const { control, dialogs, services, storedCase } = report
  const left = report.position('Left side')
  control.disturb('caseStateAssessmentItemImage', { kind: 'fail', status: 500 })
  await services.positionUploads.upload(left, await testPhoto('door.jpg'))
  await dialogs.answer()
  services.outdatedAmounts.add(left.data)
  return {
    ...report,
    left,
    outgoing: services.positionUploads.outgoingOf(left),
    photosInCase: () => storedCase().media.files.filter(({ filename }) => filename === 'door.jpg'),
  }
}

test('a reset, also one whose answer is lost, gives unsent photos to the case and leaves nothing else behind', async () => {
  const { control, dialogs, left, outgoing, page, photosInCase, services, tab } = await withUnsentWork()
  const [stored, address] = [services.storage.getStorage(), services.navigation.router.currentRoute.value.path]
  const typed = { value: 'x', text: 'x', replaces: '', at: 1 }
  // One entry each for a position, the report itself and the rates. A reset forgets the first two;
  // the rates belong to neither and keep theirs.
  for (const target of [left.data.id, page.scheme!.id, 'rates'])
    writeEntry(stored, entryKey(stored, address, `${target}|field`), { label: 'Field', typed, unanswered: [] })
  left.data.zav_contract_number = 77
  const purgeContracts = vi.fn()
  vi.spyOn(services.zavZidadInstance, 'getStored').mockResolvedValue({
    purgeContracts,
  } as unknown as ZavMobilePartSelection)
  // The reset waits for the user's confirmation, so awaiting it before the answer would never end.
  const reset = () => Promise.all([tab.resetScheme(), dialogs.answer({ answer: 'USER_OK' })])

  // A reset that the server refuses must cost nothing: all three entries and the failed photo are
  // still there.
  control.disturb('caseStateAssessment', { kind: 'fail', status: 500 })
  await reset()
  await dialogs.answer()
  expect([fieldsWithEntries(stored, address).length, outgoing.failed.length]).toEqual([3, 1])

  // Here the server carries out the reset and only the answer is lost. The page still has to end
  // up without a report and clear the device.
  control.disturb('caseStateAssessment', { kind: 'break', after: true })
  await reset()
  expect([page.slider.hasData, fieldsWithEntries(stored, address)]).toEqual([false, ['rates|field']])
  // One call, whose single argument is the list with contract 77.
  expect([purgeContracts.mock.calls, services.outdatedAmounts.has(left.data)]).toEqual([[[[77]]], false])
  await expect.poll(photosInCase, patiently).toHaveLength(1)
  expect(outgoing.files).toEqual([])
})

test('an unsent photo stays with its position, until a colleague has reset the report', async () => {
  const { caseId, outgoing, photosInCase, service, visit } = await withUnsentWork()
  await visit()
  expect(outgoing.failed).toHaveLength(1)
  // The deletion goes past the page, as a colleague's would. Only the next visit finds the report
  // gone and passes the photo on to the case.
  await service.deleteCaseStateAssessment(caseId)
  await visit()
  await expect.poll(photosInCase, patiently).toHaveLength(1)
})

test('a text that was added to in one language only is named before the documents are made, until somebody has compared', async () => {
  const { dialogs, tab, ...editor } = await openEditor()
  const { data, findings, page, position, service } = editor
  await tab.patch('locales', [
    { key: 'en_GB', selected: true },
    { key: 'de_DE', selected: true, locale_default: true },
  ])
  const write = (text: string, language: string) => {
    position.setProperty('comment', text, language)
    return findings.saveText('comment')
  }
  await write('verkratzt', 'de_DE')
  await write('scratched', 'en_GB')
  // Filling in the second language for the first time makes neither outdated. Changing the German
  // text afterwards marks the English one.
  expect(data.outdated_texts).toEqual([])
  await write('verkratzt, 12 cm', 'de_DE')
  expect(data.outdated_texts).toEqual(['en_GB'])
  // Closing the editor reads the report. That answer comes last, and knows nothing of the comparison.
  const [compared, { getCaseStateAssessment }] = [Promise.withResolvers<void>(), service]
  // The record is fetched at once but handed over only after the comparison, so it still carries
  // the old mark. If the page took it over blindly, the mark would come back.
  vi.spyOn(service, 'getCaseStateAssessment').mockImplementationOnce(async (caseId) => {
    const record = await getCaseStateAssessment(caseId)
    await compared.promise
    return record
  })
  editor.editor.cancelButton()
  const [, question] = await Promise.all([tab.startDocumentGeneration(), dialogs.answer('USER_CANCEL')])
  expect(question.text).toContain('Left side: The text is older in one language')
  // Accepting has to come before the held answer is released; the other way round, the late answer
  // would not be tested.
  await findings.acceptTexts()
  compared.resolve()
  await tab.startDocumentGeneration()
  expect([data.outdated_texts, Object.keys(page.caseStateAssessment.documents!)]).toEqual([[], ['de_DE', 'en_GB']])
})

test.each([
  ['USER_CANCEL', 0],
  ['USER_OK', 1],
])('what the documents would lack is named first: %s makes %i', async (answer, count) => {
  // Cancelling leaves no documents; confirming makes one in spite of what is lacking.
  const { dialogs, stored, tab } = await withUnsentWork()
  const [, question] = await Promise.all([tab.startDocumentGeneration(), dialogs.answer(answer)])
  expect(question.text).toContain('Left side: A photo is not sent\nLeft side: Marked damage is not calculated')
  expect(stored()!.documents).toHaveLength(count)
})
