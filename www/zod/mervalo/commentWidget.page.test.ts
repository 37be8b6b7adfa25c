/*
 * Runs the comment dialogs for an order and for a single part in a real browser, with server
 * answers made up by the tests. `answeringPage` has to come before a dialog is opened: it takes
 * the function that makes each answer and hands back the requests. The widget then draws its
 * dialog into the document, where `area`, `confirm` and `panel` look it up afresh at each call, so
 * they follow a dialog that is closed and opened again. Saving and closing are awaited by polling,
 * as a click returns before they are done.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { PageData } from '../global/pageRecord.ts'
import { answeringPage, outOfOrder } from '../testing/answeringPage.ts'
import { configurationData } from '../zaziduvarureriv/model/configurationData.ts'
import { commentWidget } from './commentWidget.ts'

/**
 * Null without a dialog, so it also tells whether one is open.
 */
const area = () => document.querySelector<HTMLTextAreaElement>('dialog textarea')
const confirm = () => document.querySelector<HTMLElement>('#dlgBtnOk')!.click()
/**
 * Undefined while the panel is missing or hidden.
 */
const panel = () => document.querySelector<HTMLElement>('#summaryValidation:not([hidden])')?.textContent

test("the server's comment is read as markup, the page's own field as it is, also when it is empty", async () => {
  answeringPage(() => ({ orderComment: ' a &lt;b&gt; <i>c</i><img src="x" onerror="throw 1">' }))
  await commentWidget.showOrderCommentDialog()
  // Entities are decoded, so `&lt;b&gt;` is typed text, while the real tags `<i>` and `<img>`
  // vanish. The leading blank stays.
  expect(area()!.value).toBe(' a <b> c')
  const own = document.body.appendChild(Object.assign(document.createElement('textarea'), { id: 'txtOrderComment' }))
  // The empty text matters: a field that is present but empty must still win over the server's
  // comment.
  for (const text of ['', 'a <b> c']) {
    own.value = text
    await commentWidget.showOrderCommentDialog()
    expect([area()!.value, document.querySelectorAll('dialog').length]).toEqual([text, 1])
  }
})

test.each([outOfOrder(), { exception: 'Out of order' }])('the text stays until it is stored: %j', async (failure) => {
  // The opening takes `{}`, the first save the failure. The queue is then empty, and the second
  // save succeeds with undefined.
  const answers = [{}, failure]
  const requests = answeringPage(() => answers.shift())
  const callback = vi.fn()
  await commentWidget.showOrderCommentDialog(callback)
  area()!.value = 'Call first'
  confirm()
  await expect.poll(panel).toContain('Out of order')
  expect([area()!.value, callback.mock.calls]).toEqual(['Call first', []])
  confirm()
  await expect.poll(area).toBeNull()
  expect(requests.at(-1)).toMatchObject({ mode: 'saveOrderComments', txtOrderComment: 'Call first' })
  expect([callback.mock.calls.length, panel()]).toEqual([1, undefined])
})

test('a stray Escape leaves what was typed; a second one closes the dialog', async () => {
  answeringPage(() => ({ orderComment: '' }))
  const isOpen = async (keys: string) => {
    await userEvent.keyboard(keys)
    return area() !== null
  }
  await commentWidget.showOrderCommentDialog()
  expect(await isOpen('{Escape}')).toBe(false)
  await commentWidget.showOrderCommentDialog()
  expect(await isOpen('Call{Escape}')).toBe(true)
  expect(panel()).toContain('Your entries are not saved yet.')
  // Typing on after the warning makes the next Escape a stray one again. Only the Escape that
  // follows without further typing closes.
  expect(await isOpen(' first{Escape}')).toBe(true)
  expect(area()!.value).toBe('Call first')
  expect(await isOpen('{Escape}')).toBe(false)
})

test.each([false, true])(
  'a comment on a part is saved without a dialog too; in the claims product: %s',
  async (zelkora) => {
    configurationData.zelkora = zelkora
    onTestFinished(() => configurationData.resetToDefaults())
    // Echoes the comment under its part, as `{ '5010': 'Dented true' }`. The save puts this answer
    // into the stored comments, from which the dialog opened below reads its text.
    const requests = answeringPage(({ dvn, dvnTxt }) => ({ comments: { comments: { [dvn!]: dvnTxt } } }))
    await commentWidget.saveProcessComment(5010, 12, 'Door', `Dented ${zelkora}`)
    expect(requests).toMatchObject([{ dvn: '5010', textNumber: '12', commentText: 'Door' }])
    expect(panel() !== undefined).toBe(!zelkora)
    await commentWidget.showProcessComment(5010, 12, '<b>Door')
    expect([document.querySelector('dialog h3')!.textContent, area()!.value]).toEqual([
      '5010 : <b>Door',
      `Dented ${zelkora}`,
    ])
  },
)

test('a comment that was being typed comes back after the tab was ended, until the dialog is closed', async () => {
  onTestFinished(() => sessionStorage.clear())
  const data = { openContract: { id: '7', name: 'WEB-7', vehicle: '' } } as PageData
  // Imitates a new start of the tab: the page is emptied without closing the dialog, while
  // `sessionStorage` lives on.
  async function open(): Promise<string> {
    document.body.replaceChildren()
    answeringPage(() => ({ orderComment: 'Stored' }), { data })
    await commentWidget.showOrderCommentDialog()
    return area()!.value
  }
  await open()
  await userEvent.fill(area()!, 'Call first')
  expect(await open()).toBe('Call first')
  document.querySelector<HTMLElement>('#dlgBtnCancel')!.click()
  await expect.poll(() => sessionStorage.length).toBe(0)
  expect(await open()).toBe('Stored')
})

test('a comment that the tab has no room to keep can be typed all the same', async () => {
  onTestFinished(() => void vi.restoreAllMocks())
  // An error thrown in an input listener does not reach the awaiting test, but arrives at the
  // window as an `error` event.
  const failures = vi.fn((event: Event) => event.preventDefault())
  addEventListener('error', failures)
  onTestFinished(() => removeEventListener('error', failures))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  const openContract = { id: '7', name: 'WEB-7', vehicle: '' }
  answeringPage(() => ({ orderComment: '' }), { data: { openContract } as PageData })
  await commentWidget.showOrderCommentDialog()
  await userEvent.fill(area()!, 'Call first')
  // Proves that storing was tried; otherwise the next check would pass without testing anything.
  expect(Storage.prototype.setItem).toHaveBeenCalled()
  expect(failures).not.toHaveBeenCalled()
})

test('a contract that is only viewed shows its comment and offers no save', async () => {
  answeringPage(() => ({ orderComment: 'Old' }), { data: { isReadOnly: true } })
  await commentWidget.showOrderCommentDialog()
  expect([area()!.readOnly, document.querySelector('#dlgBtnOk')]).toEqual([true, null])
})
