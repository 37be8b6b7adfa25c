/*
 * Drives the viewer of repair manuals in a real browser, with answeringPage giving the server's
 * answers. Each test hands open a table of answers by action, lets the viewer build itself in a
 * new panel, and then checks what is visible and which requests were sent. The group and the
 * manufacturer are state shared between the tests: open sets the one, and afterEach puts the other
 * back.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../styles/theme.css'
import '../../styles/web/controls.css'
import { provide } from '../modules.ts'
import { answeringPage, outOfOrder, type Fields } from '../testing/answeringPage.ts'
import { layoutData } from '../zaziduvarureriv/model/layoutData.ts'
import { vehicleDependentData } from '../zaziduvarureriv/model/vehicleDependentData.ts'
import { repairManuals } from './repairManuals.ts'
import type { ManualNode, RepairManualOptions } from './repairManuals/records.ts'

/**
 * The text serves as identifier too, so a test needs only one name for a manual.
 */
const file = (text: string): ManualNode => ({ text, type: 'FILE', identifier: text })
const folder = (text: string, ...children: ManualNode[]): ManualNode => ({ text, type: 'FOLDER', children })
/**
 * The nodes hang under a root without a name, and the tree travels as JSON text inside the reply.
 */
const tree = (...nodes: ManualNode[]) => ({ fileTree: JSON.stringify(folder('', ...nodes)) })
/**
 * Fields in more win over the defaults, or add to them, as previousReferences does below.
 */
const html = (data: string, more = {}) => ({ data, dataType: 'TEXT', contentType: 'HTML', identifier: 'doc', ...more })

/**
 * Gives null when nothing matches, in spite of its type. That is why polls use "?." and some
 * checks expect null.
 */
const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
/**
 * Elements that are not rendered are left out, so nodes in closed folders do not count.
 */
const shownTexts = (selector: string) =>
  [...document.querySelectorAll(selector)].filter((one) => one.checkVisibility()).map((one) => one.textContent.trim())
const nodes = () => shownTexts('.webTree button')
const clickNode = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('.webTree button')].find((one) => one.textContent === text)!.click()

/**
 * An action without an answer in the table yields undefined. The function sent filters the
 * requests when it is called, so it also finds those made after opening.
 */
function open(answers: Record<string, (fields: Fields) => unknown>, options: Partial<RepairManualOptions> = {}) {
  const requests = answeringPage((fields) => answers[fields.action!]?.(fields))
  const panel = document.body.appendChild(document.createElement('div'))
  panel.style.cssText = 'width: 900px; height: 600px'
  // Set before the viewer is created, and reset to 0 without a search, so that no group is left
  // over from an earlier test.
  layoutData.currentGroup = options.search?.constructionGroupId ?? 0
  const opened = repairManuals.on(panel, { showPreviewPanel: true, ...options }).showRepairManuals()
  return { opened, sent: (action: string) => requests.filter((fields) => fields.action === action) }
}

afterEach(() => {
  vehicleDependentData.manufacturer = 1
  vi.restoreAllMocks()
})

// Accepting fails first, and the dialog must survive that with a message. Only the second answer,
// declining, gets through.
test('the disclaimer stays until the server has the answer; declining leads back to the drawing', async () => {
  const switchToTab = vi.fn()
  provide('zod.controller.mainEventController', { switchToTab })
  const { opened, sent } = open({
    showDisclaimer: () => ({ show: true, title: 'Terms', content: '<b onclick="a()">Take care</b>' }),
    registerAgreement: ({ accepted }) => (accepted === 'true' ? outOfOrder() : null),
  })
  // The markup of the server is shown, but without its onclick attribute.
  await expect.poll(() => find('#repairManuals-disclamer')?.innerHTML).toBe('<b>Take care</b>')
  find('.btn_ok').click()
  await expect.poll(() => find('dialog #summaryValidation')?.textContent).toContain('Out of order')
  find('.zidAdDialogClose').click()
  await opened
  // After declining, the dialog is gone, the viewer was never built and no manuals were asked for.
  expect([find('dialog'), find('#repairManualsContainer'), sent('readManuals')]).toEqual([null, null, []])
  expect(switchToTab).toHaveBeenCalledWith('group')
})

test('without a group the initial page is shown, and a folder opens its chain of single children', async () => {
  vehicleDependentData.manufacturer = 570
  await open({
    readManuals: () => ({ ...tree(folder('Body', folder('Doors', file('Hinge'), file('Lock')))), initialPage: 'x' }),
    getManual: () => html('<h1>Welcome</h1>'),
  }).opened
  expect(shownTexts('#repairManualsFilter label, h1')).toEqual(['This vehicle', 'Welcome'])
  expect(find('#repairManualsTreeViewer').offsetWidth).toBe(300)
  // One click opens Body and, as its only child, Doors too. Doors has two children, so the chain
  // ends there.
  clickNode('Body')
  expect(nodes()).toEqual(['Body', 'Doors', 'Hinge', 'Lock'])

  // Case does not matter, and the folders above a match stay visible.
  await userEvent.fill(find('#rmFreeTextFilter'), 'loc')
  await expect.poll(nodes).toEqual(['Body', 'Doors', 'Lock'])
  // The name of a folder is no match: only the message appears.
  await userEvent.fill(find('#rmFreeTextFilter'), 'Doors')
  await expect.poll(() => shownTexts('#rmSearchMessage')).toHaveLength(1)
  // Three letters were enough to filter, but these two, which match nothing, bring back all four
  // nodes.
  await userEvent.fill(find('#rmFreeTextFilter'), 'zz')
  await expect.poll(nodes).toHaveLength(4)
})

test('parts without a manual widen the search to their group, and only the newest search counts', async () => {
  // Lets the test decide when this search is answered, namely after a newer one.
  const late = Promise.withResolvers<unknown>()
  const replies: Record<string, unknown> = { constructionGroup: tree(file('Door')), all: late.promise }
  const { sent } = open(
    { readManuals: ({ filter }) => replies[filter!] ?? { fileTree: 'null' } },
    { search: { constructionGroupId: 5, dvns: [5010], keyword: 'Seal' } },
  )
  // The search by parts gets a tree that is null, so the viewer asks again for the whole group
  // without being told to.
  await expect.poll(nodes).toEqual(['Door'])
  expect(sent('readManuals')).toMatchObject([
    { filter: 'dvns', 'dvns[]': '5010', keyword: 'Seal', allVariants: 'false' },
    { filter: 'constructionGroup', constructionGroupId: '5', dvns: '' },
  ])
  // The late answer must change nothing visible, so there is nothing in the page to wait for.
  // Counting ended requests shows that it has arrived; the spy is set before both clicks to catch
  // both.
  const requestEnded = vi.spyOn(zavInstance, 'sessionTimeoutInit')
  find('#rmFilterAll').click()
  // The second click overtakes the first, whose request is still open. It has no answer in
  // replies, so it gets an empty tree and the message.
  find('#rmFilterAllVin').click()
  await expect.poll(() => shownTexts('#rmSearchMessage')).toHaveLength(1)
  late.resolve(tree(file('Late')))
  await expect.poll(() => requestEnded.mock.calls).toHaveLength(2)
  // Index 2 is the request of the first click, after the two made on opening. Its file does not
  // appear.
  expect([nodes(), sent('readManuals')[2]!.allVariants]).toEqual([[], 'true'])
})

test('an HTML manual is cleaned, and its links and crumbs lead to other manuals', async () => {
  const previousReferences = { K1: ['s1', 'One'], K2: ['s2', 'Two'] }
  const { opened, sent } = open({
    readManuals: () => tree(file('Door')),
    getManual: () => html('<a href="#a.b">Up</a><p id="a__b" onclick="a()">Here</p><a href="../next.htm">Next</a>'),
    getManualAsReference: ({ ref_identifier }) => (ref_identifier === 'K2' ? {} : html('Next', { previousReferences })),
  })
  await opened
  clickNode('Door')
  // The link to "#a.b" now points to "#a__b", the id of the paragraph, which is marked as a target
  // and has lost its onclick attribute.
  await expect.poll(() => find('#a__b')?.outerHTML).toBe('<p id="a__b" class="target">Here</p>')
  expect(find('[href="#a__b"]')).not.toBeNull()
  find('[href="../next.htm"]').click()
  // The crumbs stand in the reverse order of previousReferences.
  await expect.poll(() => shownTexts('.breadcrumb_mercedes__title, #btnPrintHtml')).toEqual(['Two', 'One', 'Print'])

  // Gives the viewer a document of its own to print from, so no window opens and the print call
  // can be counted.
  const sheet = { document: document.implementation.createHTMLDocument(), print: vi.fn() }
  vi.spyOn(window, 'open').mockReturnValue(sheet as unknown as Window)
  find('#btnPrintHtml').click()
  await expect.poll(() => sheet.print.mock.calls).toHaveLength(1)
  expect(sheet.document.body.textContent).toContain('Next')

  // The first crumb is "Two", so the request below carries s2 and K2. Its answer is empty, and the
  // viewer closes.
  find('.breadcrumb_mercedes > a').click()
  await expect.poll(() => shownTexts('.repairManViewer')).toEqual([])
  expect(sent('getManualAsReference')).toMatchObject([
    { src_identifier: 'doc', ref_identifier: '../next.htm' },
    { src_identifier: 's2', ref_identifier: 'K2' },
  ])
  // Three manuals were requested, but the last answer had no content, so only two are reported as
  // received.
  expect(sent('documentContentReceived')).toHaveLength(2)
})

test('links count only from the own PDF frame, and only web addresses open', async () => {
  const { opened, sent } = open({
    readManuals: () => ({ ...tree(file('Glass')), initialPage: 'x' }),
    getManual: () => ({ data: 'a.pdf', dataType: 'URL', contentType: 'PDF', identifier: '5701' }),
  })
  await opened
  // Returning null keeps real windows from opening while the addresses are still recorded.
  const windows = vi.spyOn(window, 'open').mockReturnValue(null)
  const frame = document.querySelector('iframe')!.contentWindow
  // Sends a message as if it came from the given window, by default the frame with the PDF.
  const report = (data: unknown, source = frame) => dispatchEvent(new MessageEvent('message', { data, source }))
  // This one has the wrong source and the next is no text, so neither may open anything.
  report('https://example.org/other', window)
  report({ address: 'https://example.org/object' })
  report('https://example.org/tools')
  // This address goes to the server as a reference instead. That action has no answer here, hence
  // the message about the missing document.
  report('https://manuals.invalid/gone')
  await expect.poll(() => find('#summaryValidation')?.textContent).toContain('There is no document')
  report('javascript:a()')
  // Of the five messages, one opened a window. The script address came from the right frame and
  // was still refused.
  expect(windows.mock.calls.map(([address]) => address)).toEqual(['https://example.org/tools'])
  expect(sent('getManualAsReference')).toMatchObject([{ src_identifier: '5701' }])
  expect(find('.container_renault')).toBeNull()
})

test('as a dialog the viewer takes 85 % of the window', async () => {
  await open({ readManuals: () => tree(file('Door')) }, { inDialog: true }).opened
  const { offsetWidth, offsetHeight } = find('dialog #repairManualsContainer')
  expect([offsetWidth, offsetHeight]).toEqual([Math.floor(innerWidth * 0.85), Math.floor(innerHeight * 0.85)])
  // In a window 1000 wide the viewer takes 850, and the tree 377 of them, since 850 / 2.25 is
  // rounded down.
  expect(find('#repairManualsTreeViewer').offsetWidth).toBe(Math.floor(offsetWidth / 2.25))
})
