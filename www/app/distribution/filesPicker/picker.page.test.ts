/*
 * Runs the picker dialog as a page, with the server's answer replaced, and checks its boxes, its
 * OK button and what it closes with.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { Document, DocumentsList } from '../../entities/document.ts'
import { showPage } from '../../testing/showPage.ts'
import CaseFilesPickerDialog from './CaseFilesPickerDialog.vue'

const letters = ['alpha', 'beta', 'gamma'].map((key) => ({ key, display_name: key }))

test('what is ticked is picked; a letter that the job has already stays ticked and out of it', async () => {
  const close = vi.fn<(answer: Record<string, Document[]>) => void>()
  // A new object with the key `gamma`, so the picker has to recognise it by key.
  const selectedList = new DocumentsList().setList([new Document(letters[2]!, { type: 'CORRESPONDENCE' })])
  const { root, close: leave } = await showPage(CaseFilesPickerDialog, {
    props: { close, options: { caseId: 'C', selectedList, disableDuplicates: true, openLonelyFolder: true } },
    prepare: ({ server }) =>
      vi.spyOn(server, 'send').mockResolvedValue({ templates: [{ name: 'CORRESPONDENCE', entries: letters }] }),
  })
  onTestFinished(leave)
  // Rows appear only after loading; CORRESPONDENCE is the single folder and opens by itself.
  const boxes = await vi.waitUntil(() => {
    const found = [...root.querySelectorAll<HTMLInputElement>('.files-picker__row input')]
    return found.length > 0 && found
  })
  const ok = [...root.querySelectorAll('button')].find(({ innerText }) => innerText === 'OK')!
  expect([boxes.map(({ checked }) => checked), ok.disabled]).toEqual([[false, false, true], true])
  // Alpha is marked and unmarked again, beta is marked, and gamma is locked, which leaves beta
  // alone.
  for (const index of [0, 1, 0, 2]) boxes[index]!.click()
  await expect.poll(() => ok.disabled).toBe(false)
  const cancel = [...root.querySelectorAll('button')].find(({ innerText }) => innerText === 'Cancel')!
  // `close` is a mock that leaves the dialog standing, so both buttons can be tried in turn.
  for (const button of [cancel, ok]) button.click()
  expect(close.mock.calls[0]).toEqual(['USER_CANCEL'])
  expect(close.mock.calls[1]![0].CORRESPONDENCE!.map((letter) => letter.getProperty('key'))).toEqual(['beta'])
})
