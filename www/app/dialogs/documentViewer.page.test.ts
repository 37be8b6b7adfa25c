/*
 * Checks which address reaches `window.open`, and which links open nothing at all. A spy takes the
 * place of `window.open`, so no real window appears, and what it returns decides between an opened
 * and a held back window. Domain and token are put into the storage before each test, because the
 * expected addresses are built from them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { startTestApp } from '../testing/startTestApp.ts'

const { documentViewer, messageService, storage } = startTestApp()
/**
 * Compared by identity: the viewer hands back the window it was given.
 */
const opened = { close: vi.fn() } as unknown as Window
const open = vi.spyOn(window, 'open')

beforeEach(() => {
  // Drops the calls and return values of the test before, such as the null of a held back window;
  // the counts below rely on it.
  open.mockReset().mockReturnValue(opened)
  Object.assign(storage.getStorage(), { selectedApiDomain: 'claims.example.org', token: 'secret' })
})

// Columns are link, type, extension and expected address. The extension may come with or without
// its dot and is not added twice: "7.pdf" with "pdf" stays as it is. The last host merely begins
// with the server's name, so the whole host has to match before the token is added.
test.each([
  ['https://claims.example.org/f/7', 'pdf', '', 'https://claims.example.org/f/7?type=pdf&access-token=secret'],
  ['https://claims.example.org/f/a b', undefined, '.pdf', 'https://claims.example.org/f/a%20b.pdf?access-token=secret'],
  ['https://claims.example.org/f/7.pdf', undefined, 'pdf', 'https://claims.example.org/f/7.pdf?access-token=secret'],
  // Only the parameters themselves change, not others whose names end alike, nor what follows.
  [
    'https://claims.example.org/f?doctype=ab&access-token=old&id=7',
    'pdf',
    '',
    'https://claims.example.org/f?doctype=ab&access-token=secret&id=7&type=pdf',
  ],
  // The token goes to nobody else.
  ['https://rental.example.com/offer?id=7', undefined, '', 'https://rental.example.com/offer?id=7'],
  ['https://claims.example.org.evil.example/f', undefined, '', 'https://claims.example.org.evil.example/f'],
])('opens %s', (link, type, extension, address) => {
  expect(documentViewer.openFileByUrl(link, type, undefined, extension)).toBe(opened)
  expect(open).toHaveBeenCalledExactlyOnceWith(address, '_blank', expect.stringMatching(/^closebuttoncaption=Close,/))
})

test('an opened page has no handle on the app', () => {
  open.mockReturnValue({ opener: window } as Window)
  // The viewer sets `opener` to null on the returned window itself.
  expect(documentViewer.openInAppBrowser('https://example.org/a')).toEqual({ opener: null })
})

test.each([undefined, '', 'javascript:alert(1)', 'http://['])('opens nothing for the link %j', (link) => {
  expect(documentViewer.openFileByUrl(link)).toBe(false)
  expect(documentViewer.openInAppBrowser(link)).toBe(false)
  expect(open).not.toHaveBeenCalled()
})

test('a window that the browser holds back is offered as a link', async () => {
  // With null the browser says that it opened no window.
  open.mockReturnValue(null)
  expect(documentViewer.openInAppBrowser('https://example.org/a', undefined, 'report')).toBe(false)
  await vi.waitFor(() => expect(document.querySelector('ion-modal a')).not.toBeNull())
  // Forgets the first attempt but keeps the null, so the click below must account for exactly one
  // call.
  open.mockClear()
  document.querySelector<HTMLElement>('ion-modal a')!.click()
  expect(open).toHaveBeenCalledExactlyOnceWith('https://example.org/a', '_blank', expect.anything())
  messageService.closeModal()
})

test('a link in markup from outside opens outside the app', async () => {
  const links = '<a href="https://example.org/sign-in"><b>Sign in</b></a> <a href="#top">Top</a>'
  await messageService.error('Mail', links, undefined, { bindHtml: true })
  await vi.waitFor(() => expect(document.querySelector('ion-modal b')).not.toBeNull())
  const stayed: boolean[] = []
  // Sits on the window, where a bubbling click arrives last, and so sees whether the app has
  // already stopped the browser from following the link. It then stops it in any case, or the test
  // page itself would be left.
  const note = (event: Event) => {
    stayed.push(event.defaultPrevented)
    event.preventDefault()
  }
  window.addEventListener('click', note)
  // The first click hits the bold text inside the link, so the app has to find the link around it.
  for (const link of document.querySelectorAll<HTMLElement>('ion-modal a > b, ion-modal a[href="#top"]')) link.click()
  window.removeEventListener('click', note)
  expect(stayed).toEqual([true, true])
  // "#top" was stopped as well but opens no window.
  expect(open).toHaveBeenCalledExactlyOnceWith('https://example.org/sign-in', '_blank', expect.anything())
  messageService.closeModal()
})
