/*
 * Mounts the dialog for preparing a case with stubbed lists, fills it in as a user would and
 * checks what it passes to `close`. Each field gets an entry of its own, so two fields that were
 * mixed up would show in the result.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { choose, fillFields, write } from '../testing/fillFields.ts'
import { showPage } from '../testing/showPage.ts'
import PrepareCaseDialog from './PrepareCaseDialog.vue'

test('a new case gets each entry where it was made', async () => {
  const close = vi.fn()
  const page = await showPage(PrepareCaseDialog, {
    props: { mode: 'create', close },
    prepare({ officeService, settingsService }) {
      const { ASSESSORS, CLAIM_TYPES } = settingsService
      // Gives entries such as `Assessor 1` and `Assessor 2`, whose text names the list they come
      // from.
      const listOf = (name: string) => ['1', '2'].map((code) => ({ code, value: `${name} ${code}` }))
      const settingsDataMap = { [ASSESSORS]: listOf('Assessor'), [CLAIM_TYPES]: listOf('Claim') }
      vi.spyOn(settingsService, 'comboList').mockResolvedValue({ settingsDataMap } as never)
      const offices = ['1', '2'].map((id) => ({ id, officeName: `Office ${id}` }))
      vi.spyOn(officeService, 'list').mockResolvedValue({ offices } as never)
    },
  })
  onTestFinished(page.close)
  // The selects aren't there at once, so filling has to wait for the first of them.
  await vi.waitUntil(() => page.root.querySelector('select'))
  await fillFields(page.root)
  const selects = [...page.root.querySelectorAll('select')]
  // Even positions take the last option and odd ones the last but one: Office 2, Assessor 1, Claim
  // 2.
  for (const [index, select] of selects.entries()) await choose(select, select.options.length - 1 - (index % 2))
  const texts = [...page.root.querySelectorAll<HTMLInputElement>('input[maxlength]')]
  for (const [index, input] of texts.entries()) await write(input, `Free ${index + 1}`)
  page.root.querySelector<HTMLElement>('.button--main')!.click()
  await expect.poll(() => close.mock.calls.length).toBe(1)
  expect(close.mock.lastCall![0]).toMatchObject({
    office: { value: 'Office 2' },
    assessor: { value: 'Assessor 1' },
    claim_type: { value: 'Claim 2' },
    case_free1: 'Free 1',
    case_free2: 'Free 2',
  })
})
