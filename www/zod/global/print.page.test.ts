/*
 * Takes the print through its whole course in a browser, from collecting the products to the
 * opened window or the saved file. The server is played by a table of answers by action, in which
 * a test replaces the ones it needs. Downloads and new windows are caught and recorded instead of
 * carried out. A print runs on after the call returns, so the tests wait until the busy overlay is
 * gone before they look at the outcome.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder } from '../testing/answeringPage.ts'
import { download } from './download.ts'

// The spies sit on the window and on a shared prototype, and would otherwise reach into the next
// test.
afterEach(() => void vi.restoreAllMocks())

/**
 * The disabled box is ticked but can't be chosen, the hidden field has the same name as the choice
 * to be sent, and the note holds characters that would split a badly encoded form.
 */
const manager = `<div class="printSrvDialog" style="display: none">
  <input type="checkbox" name="box" value="7" printProduct checked>
  <input type="checkbox" value="8" printProduct checked disabled>
  <input type="hidden" name="selectedPP" value="9"><input type="hidden" name="note" value="a&amp;b=c">
  <select name="layout"><option>plain</option><option selected>wide</option></select></div>`

/** Prints, with a server that has so many products. */
function setUp(products: number, answers: Record<string, () => unknown> = {}) {
  const usual: typeof answers = {
    collectReportInformation: () => ({
      cid: 'new',
      filename: 'report.pdf',
      printProductsJsonString: JSON.stringify(Array.from({ length: products }, (_, lnr) => ({ lnr }))),
    }),
    renderDlgPrintManager: () => new Response(manager),
    printFeedback: () => [],
    // The name is percent-encoded UTF-8, in which "T%C3%BCr.csv" stands for "Tür.csv".
    print: () => new Response('a;b', { headers: { 'Content-Disposition': "inline; filename*=UTF-8''T%C3%BCr.csv" } }),
  }
  // Looked up at each request, so an entry in answers takes the place of the usual one with the
  // same name.
  const requests = answeringPage(({ action }) => ({ ...usual, ...answers })[action!]?.())
  const saved: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
  // An object in place of the window counts as opened. A test that returns null plays a browser
  // that blocks it.
  return { requests, saved, opened: vi.spyOn(window, 'open').mockReturnValue({} as Window) }
}

const ended = () => expect.poll(() => document.querySelector('.busyOverlay')).toBeNull()
const panel = () => document.getElementById('summaryValidation')
const button = (id: string) => vi.waitUntil(() => document.querySelector<HTMLButtonElement>(`#${id}`))

test('a single PDF opens in a new window, in spite of remarks', async () => {
  const { opened, requests } = setUp(1, { printFeedback: () => [{ messages: ['No photos'] }] })
  // Between two of its requests, too, the page takes no second tap.
  const freed = vi.spyOn(zavInstance, 'ajaxStop')
  zavInstance.print('Act')
  await ended()
  // One call means that the page was freed once, at the very end, and not after each request.
  expect(freed).toHaveBeenCalledOnce()
  // The value of r isn't known beforehand. It is taken from the first request, and the address of
  // the report must carry the same one.
  const { r, uiPrintParams } = requests[0]!
  expect(uiPrintParams).toBe('{}')
  expect(opened).toHaveBeenCalledExactlyOnceWith(
    `/dispatcher--/_report.pdf?nested=true&cid=new&componentName=printSrv.PrintService&action=print&printActName=Act&r=${r}&inline=true`,
    '_blank',
  )
  expect(panel()!.textContent).toContain('No photos')
})

test('a window that the browser refuses becomes a link', async () => {
  setUp(1).opened.mockReturnValue(null)
  zavInstance.print('Act')
  await ended()
  expect(panel()!.querySelector('a')!.href).toContain('/_report.pdf?')
})

test('products that the caller names are saved as a file', async () => {
  const { opened, requests, saved } = setUp(3)
  zavInstance.print('Act', [12, 34], 'csv')
  await ended()
  // Named products skip the choice even though there are three, and their numbers are joined by an
  // underscore.
  expect(requests.at(-1)).toMatchObject({ action: 'print', printProductLnrArr: '12_34', exportFormatSelect: 'csv' })
  expect([saved, opened.mock.calls]).toEqual([['Tür.csv'], []])
  expect(await download('/file')).toBe(false)
})

test('of several products the user chooses at least one, or cancels', async () => {
  const { opened, requests } = setUp(3)
  zavInstance.print('Act')
  ;(await button('dlgBtnCancel')).click()
  await ended()
  // After cancelling, no further request may follow the one that fetched the dialog.
  expect(requests.at(-1)!.action).toBe('renderDlgPrintManager')

  zavInstance.print('Act')
  const ok = await button('dlgBtnOk')
  const box = document.querySelector<HTMLInputElement>('#dlgPrintManager_Act [name="box"]')!
  box.click()
  // The disabled box is still ticked, but it doesn't count as a choice.
  expect(ok.disabled).toBe(true)
  box.click()
  ok.click()
  await ended()
  // One more request follows the submitted choice, so it is the last but one. The ticked 7 has
  // taken the place of the hidden 9.
  expect(requests.at(-2)).toMatchObject({
    action: 'dlgPrintManagerSubmit',
    selectedPP: '7',
    note: 'a&b=c',
    layout: 'wide',
  })
  expect(opened).toHaveBeenCalledOnce()
})

// Apart from the first, each name is the action whose answer is replaced by a failure. "no
// product" matches no action, so there the count of 0 alone ends the print.
test.each([
  ['no product', 0, undefined, 'nothing to print'],
  ['collectReportInformation', 1, undefined, 'Out of order'],
  ['renderDlgPrintManager', 2, undefined, 'Out of order'],
  ['printFeedback', 1, undefined, 'Out of order'],
  ['print', 1, [1], 'Out of order'],
])('a print that ends at %s says so and frees the page', async (action, count, products, text) => {
  // The failures are intended, so their output is kept out of the test's log.
  vi.spyOn(console, 'error').mockReturnValue()
  const { opened, saved } = setUp(count, { [action]: outOfOrder })
  zavInstance.print('Act', products)
  await ended()
  expect(panel()!.textContent).toContain(text)
  expect([saved, opened.mock.calls]).toEqual([[], []])
})
