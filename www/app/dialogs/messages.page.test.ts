/*
 * Clicks through the real dialog pages in a browser, from the call of the service to the answer it
 * resolves with. One app serves the whole file, so each test leaves the screen without a dialog
 * for the next.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { showPage } from '../testing/showPage.ts'
import { startTestApp } from '../testing/startTestApp.ts'
import MemoDialog from './MemoDialog.vue'

const { messageService, events } = startTestApp()
const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a question is answered by its buttons, which the caller may name', async () => {
  // One label is a message key and appears as "Yes", the other is finished text and appears
  // unchanged.
  const data = { buttons: { ok: { text: 'common.Yes' }, cancel: { text: 'Not now' } } }
  const yes = messageService.confirm('Send the case?', 'It can not be changed afterwards.', data)
  await expect.element(page.getByText('It can not be changed afterwards.')).toBeVisible()
  await button('Yes').click()
  expect(await yes).toBe('USER_OK')

  const no = messageService.confirm('Send the case?', '', data)
  await button('Not now').click()
  expect(await no).toBe('USER_CANCEL')
})

test('a delete question tells its answer to the open pages, too', async () => {
  const heard = vi.fn()
  events.on('confirm-delete-file:ok', heard)
  const answer = messageService.confirmDelete({
    title: 'Delete the photo?',
    events: { ok: 'confirm-delete-file:ok' },
    returnData: { fileIndex: 3 },
  })
  await button('OK').click()
  expect(await answer).toBe('USER_OK')
  // The opener gets its `returnData` back with the notice, so a listener knows which file was
  // meant without keeping it.
  expect(heard).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ returnData: { fileIndex: 3 } }))
})

test('a message on screen takes the text of the next one, and one tap ends it', async () => {
  const closed = vi.fn()
  events.onAppWide('modal:cancel', closed)
  await messageService.error('First', 'The first text')
  // The first message is still open, so its dialog is rewritten; a second dialog would leave one
  // on screen after the single tap below.
  await messageService.error('errors.noConnection.Title', 'The second text')
  await expect.element(page.getByRole('heading', { name: 'No connection' })).toBeVisible()
  await expect.element(page.getByText('The first text')).not.toBeInTheDocument()
  await button('OK').click()
  // The element may outlast the click, so its removal is waited for before the notices are
  // counted.
  await vi.waitFor(() => expect(document.querySelector('ion-modal')).toBeNull())
  expect(closed).toHaveBeenCalledOnce()
})

test('the memo of an order writes its day as the user does, and rings the number that it names', async () => {
  // The page is shown by itself, with the message as its prop. The second of March must come out
  // day first.
  const shown = showPage(MemoDialog, { props: { message: { data: { order_date: '2026-03-02', phone: '0401' } } } })
  const { root, close } = await shown
  // Registered before the checks, so the page is also closed when one of them fails.
  onTestFinished(close)
  expect(root.innerText).toContain('02/03/2026')
  expect(root.querySelector('a')?.href).toBe('tel:0401')
})
