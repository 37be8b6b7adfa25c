/*
 * Runs the whole wizard in a page with scripted server answers, through its buttons and fields
 * alone. Each test opens it with some stored progress, moves on by clicks and waits until the page
 * can be used again before it looks. Together they cover the filling of pages, unsaved input,
 * read-only contracts, going back, starting again and printing.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../testing/answeringPage.ts'
import { decisionWizard } from './decisionWizard.ts'
import type { ProgressAndResult, WizardPage } from './decisionWizard/records.ts'

/**
 * A path of four pages, 1 to 2 to 3 to 99999. The first one's html carries a handler and a data
 * attribute that must not reach the document, and an image address with a placeholder to be
 * filled.
 */
const pages: WizardPage[] = [
  {
    id: 1,
    type: 'formPage',
    html: '<input id="finNumber" onfocus="a()" data-action="x"><img id="own" src="#IMG_URL#/7.jpg">',
    fields: [{ id: 'files', type: 'multipleFileUploader', location: 'top' }],
    actions: [{ id: 'btnNextPage', goToPage: 2 }],
  },
  {
    id: 2,
    type: 'formPage',
    fields: [{ id: 'note', type: 'text', location: 'top' }],
    dataToSave: [{ id: 'note', text: 'Note' }],
    actions: [{ id: 'btnNextPage', goToPage: 3 }],
  },
  { id: 3, type: 'lastPage', actions: [{ id: 'btnShowResult', value: 'Reached', goToPage: 99_999 }] },
  { id: 99_999, type: 'resultPage' },
]
/**
 * One file for each case: an image with markup in its name, a document whose data merely contains
 * 'image/', and an address that is a script. The tests expect one preview and one link from the
 * three, so the last gets neither.
 */
const files = [
  { name: '<b>.png', size: '1 KB', dataUrl: 'data:image/png;base64,' },
  { name: 'b.pdf', size: '2 KB', dataUrl: 'data:application/pdf;base64,image/' },
  { name: 'c.pdf', size: '3 KB', dataUrl: 'javascript:a()' },
]
const progress = [{ page: 1, values: [{ id: 'files', text: ['first', 'second'], value: files }] }]
const finished = { progress, result: [{ id: 1, text: 'Outcome', value: '' }] }

/**
 * May give null in spite of its type, which the polls below make use of.
 */
const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]
/**
 * The container is inert while a page is changing, so a page in one that is not inert can be
 * clicked.
 */
const rested = () => expect.poll(() => find('#dwPageContainer:not([inert]) .dwPage')).not.toBeNull()

/**
 * A request without an action is the one for the template and gets the pages; 'getData' gets the
 * stored state. Every other action goes to `answer`, so a test scripts just those.
 */
async function open(stored: ProgressAndResult, answer: (fields: Fields) => unknown = () => ({}), members = {}) {
  const data = { progressAndResult: JSON.stringify(stored), vinNumber: 'WVW1' }
  const requests = answeringPage(
    (fields) => (fields.action === 'getData' ? data : fields.action ? answer(fields) : pages),
    { serverBasePath: '/web/', ...members },
  )
  await decisionWizard.showWizard()
  await rested()
  return requests
}

// Puts `window.open` back even when the print test fails halfway.
afterEach(() => void vi.restoreAllMocks())

test('a page is cleaned and filled, and selected files can be deleted', async () => {
  await open({ progress, result: [] })
  expect([find('#finNumber').outerHTML, find('#finNumber').value]).toEqual(['<input id="finNumber">', 'WVW1'])
  expect(find('#own').getAttribute('src')).toBe('/web/mervalo/img/7.jpg')
  expect(all('footer button:disabled').map(({ id }) => id)).toEqual(['btnPrevPage', 'btnPrintDW'])
  expect([all('#imgPreview').length, all('.dwFileLink').length]).toEqual([1, 1])

  // The second row is b.pdf. Clicking selects it, and deleting must leave its neighbours in their
  // order.
  all('#filesTable tbody tr')[1]!.click()
  find('#filesDeleteButton').click()
  expect(all('#filesTable tbody td:first-child').map(({ textContent }) => textContent)).toEqual(['<b>.png', 'c.pdf'])
  // The selection went with the deleted row, so there is nothing more to delete.
  expect(find('#filesDeleteButton').disabled).toBe(true)
})

test('the browser asks before a reload takes what was typed, until it is saved', async () => {
  // `dispatchEvent` returns false when a listener has prevented a cancelable event, which is how a
  // page asks the browser to hold the reload.
  const isHeld = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await open({ progress, result: [] })
  expect(isHeld()).toBe(false)
  find('#finNumber').dispatchEvent(new Event('input', { bubbles: true }))
  expect(isHeld()).toBe(true)
  find('#btnSaveAndExit').click()
  await expect.poll(isHeld).toBe(false)
})

/**
 * Waits for the field first: right after the click the old page may still be there and usable.
 */
const step = async (button: string, field: string) => {
  find(button).click()
  await expect.poll(() => find(field)).not.toBeNull()
  await rested()
}

test('a contract that may only be viewed leads to an outcome, which is neither stored nor printed', async () => {
  const requests = await open({ progress: [], result: [] }, undefined, { data: { isReadOnly: true } })
  await step('#btnNextPage', '#note')
  await step('#btnNextPage', '#btnShowResult')
  // Counted just before the last step, so that only requests made on the way to the result matter.
  const earlier = requests.length
  await step('#btnShowResult', '.dwResultPageListItem.dwBorder')
  const disabled = ['btnSaveAndExit', 'btnNextPage', 'btnPrintDW', 'btnRestart']
  expect([requests.length, all('footer button:disabled').map(({ id }) => id)]).toEqual([earlier, disabled])
})

test('a page from which the user went back has its entries again', async () => {
  await open({ progress: [], result: [] })
  await step('#btnNextPage', '#note')
  // No input event is fired, so the text can come back only if it is read from the field when the
  // page is left.
  find('#note').value = 'Dent'
  await step('#btnPrevPage', '#finNumber')
  await step('#btnNextPage', '#note')
  expect(find('#note').value).toBe('Dent')
})

test('starting again asks first, and changes nothing until the server has agreed', async () => {
  // The first restart is refused and the second accepted. Opening takes neither answer, as the
  // template and 'getData' are served apart.
  const answers = [outOfOrder(), {}]
  await open(finished, () => answers.shift())
  expect(all('.dwFieldName > div')).toHaveLength(2)
  // No `b` element may appear: the file name '<b>.png' has to be shown as text.
  expect([all('.dwResultImage').length, all('.dwFileLink').length, all('.dwFieldValue b').length]).toEqual([1, 1, 0])
  // Both clicks come in one go, so the confirmation must be there as soon as the first button was
  // clicked.
  const restart = () => ['#btnRestart', '#btnDelConfOk'].forEach((button) => find(button).click())
  restart()
  // After the refusal the outcome must still be shown.
  await expect.poll(() => find('#summaryValidation')?.textContent).toContain('Out of order')
  await rested()
  expect(find('.dwResultPageListItem.dwBorder').textContent).toContain('Outcome')
  restart()
  // The stored progress had three files, so an empty table shows that it was dropped.
  await expect.poll(() => find('#filesTable .dt-empty')).not.toBeNull()
})

// The last column says whether the opened window gets an address. With two products it is closed
// unused, as after a failure.
test.each([
  ['one product', { cid: 'c', filename: 'a.pdf', printProductsJsonString: '[1]' }, true],
  ['two products', { cid: 'c', filename: 'a.pdf', printProductsJsonString: '[1, 2]' }, false],
  ['a failure', outOfOrder(), false],
])('a print with %s opens its window at the click and frees the page', async (_, information, isPrinted) => {
  await open(finished, ({ action }) => (action === 'collectReportInformation' ? information : []))
  const opened = { close: vi.fn(), location: { replace: vi.fn() } }
  const opening = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window)
  find('#btnPrintDW').click()
  // Checked without waiting, because browsers may block a window that is opened after the click
  // has been handled. The overlay must be there just as early.
  expect([opening.mock.calls.length, all('.busyOverlay').length]).toEqual([1, 1])
  await expect.poll(() => find('.busyOverlay')).toBeNull()
  const address = expect.stringMatching(/_a\.pdf\?.*action=printWithAttachments.*&inline=true$/)
  // Each call is a list of arguments, and `String` turns a list with one address into that
  // address.
  expect(opened.location.replace.mock.calls.map(String)).toEqual(isPrinted ? [address] : [])
  expect(opened.close).toHaveBeenCalledTimes(isPrinted ? 0 : 1)
})
