/*
 * Drives the decline dialog on a test page, from what is stored for the client to the answer
 * handed to the close callback. The stored application decides whether a list of reasons is asked
 * for, so the tests differ mainly in that value. The page is shared through one variable, which
 * lets the cleanup close whatever page was opened last. A test that opens several pages has to
 * close the earlier ones itself.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { showPage, type as typeInto, type TestPage } from '../testing/showPage.ts'
import DeclineCaseDialog from './DeclineCaseDialog.vue'

let page: TestPage
afterEach(() => {
  page.close()
  vi.unstubAllGlobals()
})

/**
 * Members of the second argument win over the defaults, so a test can pass the storage of an
 * earlier page and reopen the dialog on it.
 */
async function openDialog(application: string, stored = {}) {
  const close = vi.fn()
  page = await showPage(
    defineComponent(() => () => h(DeclineCaseDialog, { title: 'Decline', orderId: '7', close })),
    { stored: { client: { application }, selectedApiDomain: location.host, ...stored } },
  )
  return { close, decline: page.root.querySelector<HTMLButtonElement>('.button--main')! }
}

test('some companies must name a reason to decline an order', async () => {
  const reasons = Response.json({ data: [{ code: '2', value: 'Too far away' }] })
  // Each call gets the same Response, whose body can be read only once; that is enough for one
  // loading of the reasons.
  const fetchMock = vi.fn<(address: string) => Promise<Response>>(async () => reasons)
  vi.stubGlobal('fetch', fetchMock)
  const { close, decline } = await openDialog('QM3ep')
  // The answer holds one reason, so two options mean that it has arrived beside an entry the
  // server did not send.
  await vi.waitUntil(() => page.root.querySelectorAll('option').length === 2)
  expect(fetchMock.mock.lastCall![0]).toContain('provider_id=nvubiduf4A&receipt_type=rejection&locale=en')
  expect(decline.disabled).toBe(true)

  const reason = page.field('Reason')
  reason.value = '2'
  // Setting a value from a script fires no event, so the dialog learns of the choice only through
  // this one.
  reason.dispatchEvent(new Event('change'))
  await vi.waitUntil(() => !decline.disabled)
  decline.click()
  expect(close).toHaveBeenCalledWith({ comment: '', reason_code: '2', reason_value: 'Too far away' })
})

test('others decline with a comment, or without', async () => {
  const { close, decline } = await openDialog('QZ')
  decline.click()
  expect([page.root.querySelector('select'), close.mock.lastCall]).toEqual([null, [{ comment: '' }]])
})

test('what was entered is there again until the server has taken it or the user has closed the dialog', async () => {
  const { decline } = await openDialog('QZ')
  await typeInto(page.field('Comment'), 'Workshop is full')
  decline.click()
  // Copied before the page closes, so that later assignments to its storage don't change what the
  // next page starts with.
  const left = { ...page.services.storage.getStorage() }
  page.close()

  await openDialog('QZ', left)
  expect(page.field('Comment').value).toBe('Workshop is full')
  // The button that is not the main one closes the dialog without declining, which is what
  // discards the entry.
  page.root.querySelector<HTMLButtonElement>('.button:not(.button--main)')!.click()
  const closed = { ...page.services.storage.getStorage() }
  page.close()
  await openDialog('QZ', closed)
  expect(page.field('Comment').value).toBe('')
})
