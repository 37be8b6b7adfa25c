/*
 * Builds real tables in a browser page and checks sorting, searching, sizing, double clicks and
 * the cells that the renderers draw. Most tests make a small table with the default options, call
 * one helper on it and read the result from the page. Settings and modules are shared between the
 * tests, so they are reset before each one.
 */
import DataTable, { type Options } from 'datatables.net'
import { beforeEach, expect, test, vi } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import '../../../../styles/theme.css'
import { listenForActions } from '../../../global/actions.ts'
import { Markup, markup, setMarkup } from '../../../global/markup.ts'
import { forgetModules, provide, type ModuleId } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { dataTableHelper } from '../dataTableHelper.ts'

const { renderCurrency, renderString } = dataTableHelper

/**
 * The second name is a piece of markup with a script in it and must appear as text. The missing
 * price shows where null is sorted.
 */
const rows = [
  { name: 'Wing', price: 90 },
  { name: '<img src="missing" onerror="globalThis.isHacked = true">&amp;', price: 1000 },
  { name: 'Bonnet', price: 200 },
  { name: 'Door', price: null },
]

/**
 * Sorted by price, in a box of fixed width so that sizes can be compared. The given options
 * replace the defaults, columns and order included.
 */
function createTable(options: Partial<Options> = {}) {
  setMarkup(document.body, markup`<div style="width: 600px"><table id="t"></table></div>`)
  return new DataTable('#t', {
    ...dataTableHelper.getDefaultOptions(),
    data: rows,
    columns: [
      { title: 'Name', data: 'name', render: renderString },
      { title: 'Price', data: 'price', width: '80px', render: renderCurrency },
    ],
    order: [[1, 'asc']],
    ...options,
  } as Options)
}

const all = <E extends HTMLElement>(selector: string): E[] => [...document.querySelectorAll<E>(selector)]
const find = <E extends HTMLElement>(selector: string): E => document.querySelector<E>(selector)!
/**
 * Data indexes in the order in which the rows stand on the page, so "3" is Door wherever it is
 * shown.
 */
const shownRows = () => all('tbody tr').map((row) => row.dataset.rowid)

beforeEach(() => {
  forgetModules()
  Object.assign(configurationData, { useCalculatorsOnInputFields: false, hideCalculatorIcons: false })
})

test('tables are sorted by value, and say in the header what a click does', async () => {
  createTable()
  dataTableHelper.addHeaderTooltips('t')
  const price = find('th:last-child')
  // Ascending by value: null, 90, 200, 1000. Sorted as text, 1000 would come before 200.
  expect(shownRows()).toEqual(['3', '0', '2', '1'])
  expect(price.dataset.title).toBe('Price: sort descending')
  price.click()
  await expect.poll(shownRows).toEqual(['1', '2', '0', '3'])
  // The hint names what the next click does, so it must be written again at each draw.
  expect(price.dataset.title).toBe('Price: sort ascending')
  price.click()
  await expect.poll(shownRows).toEqual(['3', '0', '2', '1'])
})

test('the search finds what is written and can be cleared', async () => {
  createTable()
  dataTableHelper.addSearchClearButton('t')
  // Called twice on purpose: the second call must not add another button.
  dataTableHelper.addSearchClearButton('t')
  const field = find<HTMLInputElement>('.zidAdSearchInput')
  const [clear, ...more] = all('.zidAdSearchClearBtn')
  expect(more).toEqual([])
  expect(clear!.checkVisibility({ visibilityProperty: true })).toBe(false)
  // This word stands inside the tag-like name. It is found only if the text is escaped before the
  // table strips markup for its search.
  await userEvent.fill(field, 'onerror')
  expect(shownRows()).toEqual(['1'])
  await userEvent.click(clear!)
  expect([field.value, shownRows().length, clear!.style.visibility]).toEqual(['', 4, 'hidden'])
  // Names come from outside; none of them may run as a script.
  await new Promise((resolve) => setTimeout(resolve, 50))
  // The pause gives the missing image time to fail, which would run its handler if the name had
  // become an element.
  expect('isHacked' in globalThis).toBe(false)
})

test('the clear button leaves its place to a calculator', () => {
  configurationData.useCalculatorsOnInputFields = true
  createTable()
  dataTableHelper.addSearchClearButton('t')
  expect(find('.zidAdSearchClearBtn').checkVisibility()).toBe(false)
})

test('a column grows when its header is dragged, and the order stays', async () => {
  createTable()
  const header = find('th:last-child .dt-column-header')
  const { right, bottom } = header.getBoundingClientRect()
  // The mouse events are sent in places of the outer page, while the test runs in a frame that may
  // be scaled. Each place is therefore multiplied by the scale and moved by the frame's corner.
  const frame = window.frameElement!.getBoundingClientRect()
  const scale = frame.width / innerWidth
  const mouse = cdp() as { send(method: string, event: object): Promise<unknown> }
  // Presses three pixels inside the lower right corner, where the browser's own resize handle is.
  // Events dispatched by script wouldn't move that handle.
  const at = (type: string, x: number) =>
    mouse.send('Input.dispatchMouseEvent', {
      type,
      x: frame.left + (right - 3 + x) * scale,
      y: frame.top + (bottom - 3) * scale,
      button: 'left',
      buttons: 1,
      clickCount: 1,
    })
  const before = header.offsetWidth
  await at('mousePressed', 0)
  for (const x of [5, 15, 30]) await at('mouseMoved', x)
  await at('mouseReleased', 30)
  expect(header.offsetWidth).toBeGreaterThan(before + 20)
  // The width differs between press and click, so the click is stopped before it can sort.
  expect(shownRows()).toEqual(['3', '0', '2', '1'])
})

test('the free width goes to one column, again and again', () => {
  createTable()
  const widths = () => all('th').map(({ offsetWidth }) => offsetWidth)
  const [, before] = widths()
  // Price is the one column that may grow, and by no more than 40; the name column takes the rest.
  const resize = () => dataTableHelper.resizeColumns('t', { dynCol: 0, dynMinWidth: 100, dynMaxWidth: 300, maxAdd: 40 })
  resize()
  const first = widths()
  expect(first[0]! + first[1]!).toBe(find('#t').offsetWidth)
  expect(first[1]).toBe(before! + 40)
  // The first call stores the old width of Price as its least width, and the second measures from
  // there. Measured from the grown width, Price would gain another 40 at each call.
  resize()
  expect(widths()).toEqual(first)
})

test('a double click on a row runs its action, but not one into a field', async () => {
  // The same content is returned for each purpose, so all rows are equal in sorting and keep their
  // data order; the third row has index 2.
  const field = (attribute: string) => () => `<input ${attribute}>`
  const table = createTable({
    columns: ['', 'disabled', 'readonly'].map((attribute) => ({ data: 'name', title: 'x', render: field(attribute) })),
    order: [[0, 'asc']],
  } as Partial<Options>)
  // Takes the selection back, so that the last check holds only if the row is selected again after
  // the callback.
  const callback = vi.fn(() => void table.rows().deselect())
  dataTableHelper.addDblClick(table, callback)
  const cells = all('tbody tr:nth-child(3) td')
  const doubleClick = (element: Element) => element.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  doubleClick(cells[0]!.firstElementChild!)
  expect(callback).not.toHaveBeenCalled()
  // The bare cell, a disabled field and a read-only one count as the row, as nothing can be typed
  // there.
  for (const element of [cells[0]!, cells[1]!.firstElementChild!, cells[2]!.firstElementChild!]) doubleClick(element)
  expect(callback.mock.calls.map((call: unknown[]) => call[1])).toEqual(['2', '2', '2'])
  expect(table.rows({ selected: true }).indexes().toArray()).toEqual([2])
})

test('a double click can leave the selection alone', () => {
  const table = createTable()
  dataTableHelper.addDblClick(table, vi.fn(), false)
  find('tbody td').dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  expect(table.rows({ selected: true }).count()).toBe(0)
})

test('a table fits into its place and scrolls there', () => {
  createTable({ info: true })
  dataTableHelper.resizeScrollArea('t', 150)
  // The height covers the whole wrapper with search field and information, and the rows get what
  // these leave.
  expect(find('#t_wrapper').offsetHeight).toBe(150)
  expect(find('.dataTables_zavScroll').scrollHeight).toBeGreaterThan(find('.dataTables_zavScroll').clientHeight)
})

test('a page holds the rows that fit, and never less than three', () => {
  const many = Array.from({ length: 50 }, (_, index) => ({ name: `row ${index}`, price: index }))
  const table = createTable({ data: many, paging: true })
  const rowHeight = find('tbody tr').offsetHeight
  // All that isn't rows: header, search field and paging.
  const around = find('#t_wrapper').offsetHeight - find('tbody').offsetHeight
  // Room for seven and a half rows gives seven, as a row cut in half doesn't count. With no room
  // left the minimum of three applies.
  dataTableHelper.resizePagingArea(table, 't', around + 7.5 * rowHeight)
  expect(shownRows()).toHaveLength(7)
  dataTableHelper.resizePagingArea(table, 't', around)
  expect(shownRows()).toHaveLength(3)
})

/**
 * Also leaves the cell on the page, where a test can look for its link and click it.
 */
const textOf = (cell: unknown): string => {
  expect(cell).toBeInstanceOf(Markup)
  setMarkup(document.body, cell as Markup)
  return document.body.textContent
}

// Zero is a price and is shown, but it isn't a part number. A blank repair code counts as empty
// too.
test.each([
  ['renderString', 'a < b', 'a < b'],
  ['renderString', null, ''],
  ['renderHtmlString', 'a < b', 'a < b'],
  ['renderHtmlString', markup`<b>a</b>`, 'a'],
  ['renderRefurbishString', null, ''],
  ['renderCurrency', 0, '0,00'],
  ['renderCurrency', null, ''],
  ['renderFloat1', 1.25, '1,3'],
  ['renderFloat2', 1234.5, '1.234,50'],
  ['renderInteger', 1234, '1.234'],
  ['renderDvn', 0, ''],
  ['renderDvn', 12, '12'],
  ['renderDvnLinkable', 12, '12'],
  ['renderRepairCode', 'E', 'E'],
  ['renderRepairCode', ' ', ''],
] as const)('%s shows %s as "%s"', (name, value, text) => {
  const render = dataTableHelper[name] as (data: unknown, type: string) => unknown
  expect(textOf(render(value, 'display'))).toBe(text)
  expect(render(value, 'sort')).toBe(value)
})

test('the number of a part of the drawings leads to its group', async () => {
  const constructionGroupSelected = vi.fn()
  provide('zod.controller.mainEventController' as ModuleId, { constructionGroupSelected } as never)
  selectablePartsData.partsByDvn = { 12: { dvnLeft: 0, dvnRight: 12, constGrp: 7 } }
  listenForActions()
  const render = (dvn: number, type: (typeof inputTypes)[keyof typeof inputTypes]) =>
    textOf(dataTableHelper.renderDvnWithLink(dvn, 'display', { type }))
  // Part 12 is known but its row has the wrong type; 13 has the right type but no part. Both stay
  // plain text.
  for (const [dvn, type] of [
    [12, inputTypes.MANUAL],
    [13, inputTypes.GRAPHICAL],
  ] as const) {
    expect(render(dvn, type)).toBe(String(dvn))
    expect(find('.calcResultLink')).toBeNull()
  }
  render(12, inputTypes.HAIL_DAMAGE)
  find('.calcResultLink').click()
  // Waits because the handler loads the controller first. The left number is 0, so the right one,
  // 12, is passed on with group 7.
  await vi.waitFor(() => expect(constructionGroupSelected).toHaveBeenCalledWith(7, 12))
})
