/*
 * Runs the grid in a real browser page and judges it by the cells a user reads, the search field,
 * clicks and keys. Each test sets up the answering page first, then puts a bare table into the
 * body and has `createGrid` fill it. Drawing may lag behind clicks and typing, so the cells are
 * polled after them.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { answeringPage } from '../../testing/answeringPage.ts'
import { markup, setMarkup } from '../markup.ts'
import { createGrid } from './grid.ts'

const rows = [
  { name: '<img src=x> & Sons', price: 1200.5 },
  { name: 'Brandt', price: 90 },
]

const column = (index: number) =>
  [...document.querySelectorAll(`tbody td:nth-child(${index})`)].map((cell) => cell.textContent)

test('cells are text unless they are markup, and are sorted by their data and searched as they read', async () => {
  answeringPage(() => {}, { decimalSeparator: ',', thousandsSeparator: '.' })
  setMarkup(document.body, markup`<table id="t"></table>`)
  const grid = createGrid(document.querySelector('table')!, {
    rows,
    searching: true,
    emptyText: 'Add a <contact>',
    columns: [
      { data: 'name', title: '<Name>' },
      {
        data: 'price',
        title: 'Price',
        render: zavInstance.numberFormatterDT,
        formatoptions: { decimalPlaces: 1, decimalSeparator: ',' },
      },
      { render: (_data, _purpose, { name }) => markup`<button>${name}</button>` },
    ],
  })
  expect([document.querySelector('th')!.textContent, document.querySelector('img')]).toEqual(['<Name>', null])
  // The first click sorts upwards by the number itself: 90 comes before 1200.5, though as text
  // "1.200,5" would stand before "90,0".
  await page.getByText('Price').click()
  await expect.poll(() => column(2)).toEqual(['90,0', '1.200,5'])
  // Brandt is now drawn first but keeps place 1, since places count in the order given.
  expect(grid.indexOf(page.getByRole('button', { name: 'Brandt' }).element())).toBe(1)

  await page.getByRole('searchbox').fill('x> &')
  await expect.poll(() => column(1)).toEqual([rows[0]!.name])
  // The search hides Brandt, yet `rows()` still gives both.
  expect(grid.rows()).toEqual(rows)
  grid.setRows([])
  expect(column(1)).toEqual(['Add a <contact>'])
})

test('a grid is made anew with other columns, and finds the entries of its lists', async () => {
  answeringPage(() => {})
  setMarkup(document.body, markup`<table></table>`)
  const table = document.querySelector('table')!
  createGrid(table, { rows, columns: [{ data: 'name' }, { data: 'price' }] })
  // The second call must clear the old head, or the table would keep two header cells.
  createGrid(table, {
    rows: [{ tags: [{ value: 'Glass' }] }, { tags: [{ value: 'Hail' }] }],
    searching: true,
    columns: [{ data: 'tags', render: zavInstance.renderList }],
  })
  await page.getByRole('searchbox').fill('hail')
  await expect.poll(() => column(1)).toEqual(['Hail'])
  expect(table.querySelectorAll('th')).toHaveLength(1)
})

test('a row that can be selected is reached and selected by keys', async () => {
  answeringPage(() => {})
  setMarkup(document.body, markup`<table></table>`)
  const columns = [{ data: 'name' }]
  const { api, setRows } = createGrid<(typeof rows)[number]>(document.querySelector('table')!, {
    rows: [],
    ordering: false,
    select: { style: 'single' },
    columns,
  })
  setRows(rows)
  // Tab reaches the first row, the arrow moves to the second and Enter selects it, although the
  // rows came after the grid was made.
  await userEvent.keyboard('{Tab}{ArrowDown}{Enter}')
  expect(api.rows({ selected: true }).data().toArray()).toEqual([rows[1]])
})
