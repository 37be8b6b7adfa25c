/*
 * Opens the large text window from its field, types into it and closes it in three ways, to see
 * what becomes of the text. Field and window are mounted as two separate pages; the parameters and
 * the close function recorded by the first connect them.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type } from '../testing/showPage.ts'
import DialogedTextarea from './DialogedTextarea.vue'
import TextDialog from './TextDialog.vue'

test.each([
  ['OK', ['mine'], false],
  ['Cancel', [], false],
  ['the back key', [], true],
])('a text from the large window that is closed by %s is saved: %o, or offered: %s', async (way, saved, isOffered) => {
  const save = vi.fn<(text: string) => Promise<void>>(async () => {})
  const page = await showPage(DialogedTextarea, {
    props: { label: 'Remark', modelValue: 'old', save },
    stored: { user: { id: 'anna' } as never },
  })
  onTestFinished(page.close)
  page.root.querySelector<HTMLElement>('[title="Edit in a larger window"]')!.click()
  // The dialog is only recorded, not shown, so the test mounts its content itself.
  const { parameters, close } = await vi.waitUntil(() => page.dialogs.shown[0])
  const large = await showPage(TextDialog, { props: { ...parameters, close } })
  onTestFinished(large.close)
  await type(large.root.querySelector('textarea') as unknown as HTMLInputElement, 'mine')
  const button = [...large.root.querySelectorAll('button')].find(({ innerText }) => innerText === way)
  // No button is called "the back key", so that row closes the window without a result. Its text
  // is then offered, whereas Cancel drops it.
  if (button) button.click()
  else close()
  await expect
    .poll(() => [save.mock.calls.flat(), page.root.innerText.includes('Save my entry')])
    .toEqual([saved, isOffered])
})
