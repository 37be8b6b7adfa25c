/*
 * Checks the renderer through what it puts on a real page: element strings, choice of blocks,
 * tables, links, combined positions, checkboxes and column widths. Each test draws into a fresh
 * host element and reads the texts, classes or sizes back from it. Some tests set hooks or the
 * filter on the shared helper, so its members are put back after each one. Visibility and widths
 * are measured, which needs a browser that does layout.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '../../testing/englishPage.ts'
import type { BlockLayout, ResultBlock, ResultData, ResultRow } from '../model/records.ts'
import { calcResultHelper as helper } from './calcResultHelper.ts'

let host: HTMLElement
/**
 * A shallow copy taken before any test runs. Object.assign later writes back just the members that
 * stand in it.
 */
const hooks = { ...helper }

beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'))
  // The fixed width leaves the columns room to be dragged in the last test.
  host.style.width = '1000px'
})
afterEach(() => {
  host.remove()
  Object.assign(helper, hooks)
})

/**
 * Texts come in document order, so the expected lists also check the order of drawing.
 */
const textsOf = (selector: string): string[] => [...host.querySelectorAll(selector)].map((own) => own.textContent)
const list = (...listData: ResultRow[]): ResultBlock => ({ lblDescription: 'Description', listData })
/**
 * It has no shown process number, only the internal one. Together with the repair code that makes
 * "5010E", the key of its combinations in result().
 */
const door: ResultRow = { processNoInternal: 5010, repairCodeInternal: 'E', description: 'Door', partNo: '505 101' }
/**
 * Built anew at each call, so a test may change or draw one result and compare it with an
 * untouched one.
 */
const result = (): ResultData => ({
  defaultCalculationResult: 'common',
  common: {
    Parts: { lblBlockTitle: 'Parts', Common: list(door, { processNo: '0', description: 'Clip' }) },
    Work: {
      lblBlockTitle: 'Labour',
      Common: { Hours: list(door) },
      Maintenance: { _show: 'false', Hours: list(door) },
    },
    Summary: { Work: { lblSubBlockTitle: 'Wages', Hours: list({ description: 'Sum', row_bold: 'true' }) } },
    partCombinations: { '5010E': { listData: [{ description: 'Hinge' }] } },
  },
})

// A missing value gives null, while an empty one counts as data and gives "Name: ". Markup signs
// inside a value stay text: "*{v_name}<" keeps its star and braces, and only the "<" is escaped.
// The "$" reads from the root block instead of the current one.
test.each<[string, ResultBlock, string | null]>([
  ['{l_name}: {v_name}', { lblName: 'Name' }, null],
  ['{l_name}: {v_name}', { lblName: 'Name', name: '' }, 'Name: '],
  ['*{l_name}*', {}, null],
  ['Text{Missing.v_name}{x_name}{v_n}', {}, 'Text'],
  ['{v_name} {Sub.c_name} {$v_name}', { name: '*{v_name}<', Sub: { condName: 'a\nb' } }, '*{v_name}&lt; a<br>b root'],
  ['/a/ _b_ *{v_my_name}', { my_name: 'c' }, '<i>a</i> <u>b</u> <b>c</b>'],
  ['*a*>>b', {}, '<b>a</b><span class="calcResultRightEdge">b</span>'],
  [
    '{v_name}',
    { name: 'a', name_b: 1, name_i: 'true', name_tc: 'FF0000' },
    '<span style="color:#FF0000"><b>a</b></span>',
  ],
  ['{v_name}', { name: 'a', name_tc: '000"><img src=x>' }, 'a'],
  ['a {open', {}, 'a {open'],
  ['', {}, '&nbsp;'],
])('the element string "%s" over %j', (text, block, html) => {
  // The optional call lets null through, so "nothing to draw" stays distinct from an empty text.
  expect(helper.formatText(text, { name: 'root' }, block, helper.STYLE_PARAGRAPH)?.toString() ?? null).toBe(html)
})

test('the filter chooses the blocks, and hidden or missing ones are left out without a note', () => {
  const note = vi.spyOn(console, 'log')
  helper.renderResult(host, result())
  expect(textsOf('.calcResultBlockTitle')).toEqual(['Parts', 'Labour'])
  // Work holds two Hours lists. One table means that the hidden Maintenance block was skipped
  // along with its children.
  expect(host.querySelectorAll('#tblWork')).toHaveLength(1)

  // Without this the tables of the first draw would be counted again.
  host.replaceChildren()
  // The filter drops Parts but keeps Summary for its Work block. The last argument, false, leaves
  // out the block title "Labour", while the subtitle "Wages" remains.
  helper.currentFilter = 'work'
  helper.renderResult(host, result(), null, null, false)
  expect(textsOf('.calcResultBlockTitle, .calcResultSubTitle, td.description')).toEqual(['Door', 'Wages', 'Sum'])
  expect(textsOf('.calcResultBold.description')).toEqual(['Sum'])
  expect(note).not.toHaveBeenCalled()
})

// No result, or a chosen type without a tree, gives one warning. If the result has messages of its
// own, that warning is left out.
test.each([
  [{ hasCalcResult: false }, 1],
  [{ currentCalculationResult: 'glass' }, 1],
  [{ hasCalcResult: false, messages: ['No positions'] }, 0],
])('with %j there are %i warnings and no result', (changes, warnings) => {
  helper.renderResult(host, { ...result(), ...changes })
  expect([...host.children].map(({ className }) => className)).toEqual(Array(warnings).fill('calcResultWarning'))
})

// The data has CommonList and no Common, yet the child "[Common:…]" finds it. The middle block is
// hidden, so its door must not appear.
test('a list of like blocks stands in for the single one', () => {
  const blocks = [list({ description: 'One' }), { _show: 'false', ...list(door) }, list({ description: 'Two' })]
  helper.renderSubBlock(
    host,
    '[Common:Parts.List]',
    { name: 'Parts', layoutReference: 'Parts' },
    {},
    { CommonList: blocks },
  )
  expect(textsOf('td.description')).toEqual(['One', 'Two'])
})

// The column "unknown" falls away with its text, which leaves "Net10". The tax row has neither
// label nor value and goes, but the row with an empty string stays as two blank cells. Door is
// absent because tableRows replace listData.
test('predefined rows take the place of the list, and those without data are dropped', () => {
  const layout: BlockLayout = {
    table: ['label', 'unknown', 'value'],
    tableType: 'info',
    tableRows: [
      ['Net', 'no column', '{v_net}'],
      ['{l_tax}', null, '{v_tax}'],
      [{ bold: true }, ''],
    ],
  }
  helper.renderTable(host, { name: 'Summary.Totals', layout, columnsLayout: layout }, {}, { net: '10', ...list(door) })
  expect(textsOf('#tblSummaryTotals tr')).toEqual(['Net10', '\u00A0\u00A0'])
  expect(textsOf('th')).toEqual(['Net', '\u00A0'])
})

test('numbers are links where the host can follow them', () => {
  helper.dvnLinkFunction = vi.fn()
  helper.partNoLinkFunction = vi.fn()
  // A check that answers false keeps the part number plain text. The clip's process number "0"
  // gets no link either, so 5010 is the only one.
  helper.partNoLinkCheckFunction = () => false
  helper.renderResult(host, result(), 'Parts')
  expect(textsOf('.calcResultLink')).toEqual(['5010'])
  // The click goes to the cell and not to the link inside it, since the whole cell has to react.
  host.querySelector<HTMLElement>('td.processNo')!.click()
  expect(helper.dvnLinkFunction).toHaveBeenCalledExactlyOnceWith(5010)
})

test('combined positions unfold under their part, and the host gets the same rows at every draw', () => {
  const [data, rows] = [result(), new Set<ResultRow>()]
  // The set compares rows by identity. Were rows copied anew at each draw, two draws would leave
  // six entries instead of three. The void makes the hook return undefined after a row is added.
  helper.posSelRenderer = (_cell, kind, row) => kind === 'parts' && void rows.add(row)
  helper.renderResult(document.createElement('div'), data)
  helper.renderResult(host, data)
  expect([...rows].map(({ description }) => description)).toEqual(['Door', 'Hinge', 'Clip'])
  // The marks that the renderer sets, such as isCombi, must not end up in the host's data.
  expect(data).toEqual(result())

  const [button, hinge] = [host.querySelector('button')!, host.querySelector('.calcResultForCombi')!]
  // Visibility is read before each click: folded at first, open after one click, folded again
  // after two.
  const shown = [0, 1, 2].map(() => {
    const isShown = hinge.checkVisibility()
    button.click()
    return isShown
  })
  expect(shown).toEqual([false, true, false])
  // The door under Work has no button, as the combination belongs to the part.
  expect(host.querySelectorAll('button')).toHaveLength(1)
})

// State has to hang on the element and not on its id: a click on the second box leaves the first
// at "1".
test('two boxes with one id keep their own states', () => {
  const onToggle = vi.fn()
  const [first, second] = [true, true].map((isChecked) => helper.createSelCheckbox(host, 'box', isChecked, onToggle))
  second!.click()
  expect([first!.dataset.checked, second!.dataset.checked]).toEqual(['1', '0'])
  expect(onToggle).toHaveBeenCalledExactlyOnceWith(0, 'box')
})

test('a dragged column border leaves both columns 20 pixels', () => {
  helper.renderResult(host, result(), 'Parts')
  const [left, right] = host.querySelectorAll('th')
  // Moves and the release are sent to the body, as the pointer soon leaves the narrow handle.
  const point = (type: string, clientX: number, target: Element = document.body) =>
    target.dispatchEvent(new PointerEvent(type, { clientX, bubbles: true }))
  // Dragging only shifts width between the two neighbours, so this sum must hold throughout.
  const together = left!.offsetWidth + right!.offsetWidth
  point('pointerdown', 500, right!.querySelector('.calcResultResizableCol')!)
  point('pointermove', 0)
  expect([left!.offsetWidth, right!.offsetWidth]).toEqual([20, together - 20])
  point('pointermove', 1000)
  point('pointerup', 1000)
  // After the release a further move must change nothing.
  point('pointermove', 500)
  expect([left!.offsetWidth, right!.offsetWidth]).toEqual([together - 20, 20])
  expect(host.querySelector('td')!.offsetWidth).toBe(together - 20)
  expect(document.getElementById('resizeFiller')).toBeNull()
})
