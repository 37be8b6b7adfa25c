/*
 * Checks the row editor in a real browser page, from opening it on a grid to the parameters that
 * reach the server and the rows that the grid holds afterwards. Each dialog test calls start,
 * which sets up the answering server and a fresh grid, then opens the dialog through zavInstance
 * and works it by its visible labels. The recorded requests and the grid's rows are the evidence.
 * The last test needs no dialog and looks at the two markup helpers alone.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { markup, setMarkup } from '../global/markup.ts'
import { createGrid } from '../global/widgets/grid.ts'
import { selectMenu } from '../global/widgets/selectMenu.ts'
import { answeringPage, outOfOrder, type Fields } from '../testing/answeringPage.ts'
import { TableEditorDialog } from './TableEditorDialog.ts'

/**
 * The second row's country X is not among the choices of the select below, which offers D alone.
 * It checks that a stored value no longer offered is still shown and sent.
 */
const rows = [
  { id: 7, lnr: 1, name: 'Wax', price: 12.5, country: 'D', active: true },
  { id: 8, lnr: 2, name: 'Glue', price: 3, country: 'X', active: false },
]
/**
 * This grid is one of those whose row id is sent along, although no column holds it; hence the id
 * in the expected requests.
 */
const id = 'tblSpoDiscounts'
const options = { editData: { action: 'edit' }, delData: { action: 'delete' } }

/**
 * The comma as decimal separator makes the shown price, 12,5, differ from the stored 12.5, so that
 * both directions of the conversion are tested.
 */
function start(answer: (fields: Fields) => unknown) {
  const requests = answeringPage(answer, { decimalSeparator: ',', thousandsSeparator: '.' })
  setMarkup(document.body, markup`<table id="${id}"></table>`)
  const grid = createGrid(document.querySelector('table')!, {
    rows,
    columns: [
      { data: 'lnr', visible: false, editable: true },
      { data: 'name', title: 'Name', editable: true, editoptions: { required: true } },
      { data: 'price', title: 'Price', editable: true },
      {
        data: 'country',
        title: 'Country',
        editable: true,
        edittype: 'select',
        editoptions: { value: [['D', 'Germany']] },
      },
      { data: 'active', title: 'Active', editable: true, edittype: 'checkbox' },
    ],
  })
  return { requests, grid }
}

const field = (name: string) => page.getByRole('dialog').getByLabelText(name)
const button = (name: string) => page.getByRole('button', { name })
/**
 * Polls, because the dialog closes after the reply has arrived and not at the click.
 */
const closed = () => expect.poll(() => document.querySelector('dialog')).toBeNull()

test('a row is reached from its neighbour, edited and sent, and the grid shows the reply', async () => {
  const { requests, grid } = start(() => [rows[0]])
  const afterclickPgButtons = vi.fn()
  // The caller's false comes with an empty message here, and that does not stop the submit: it
  // takes a message as well.
  await zavInstance.showTableEditorDialog(
    'editGridRow',
    0,
    { ...options, afterclickPgButtons, beforeSubmit: () => [false, ''] },
    id,
  )
  await expect.element(field('Price')).toHaveValue('12,5')
  await button('Next').click()
  expect(afterclickPgButtons).toHaveBeenCalledWith('next', `${id}Editor`, 1)
  // The grid has two rows, so there is no index 2 to move on to.
  await expect.element(button('Next')).toBeDisabled()
  await field('Price').fill('1.234,5')
  await expect.element(button('Previous')).toBeDisabled()
  await button('OK').click()
  await closed()
  // The column lnr is hidden and has no field, so its 2 comes from the grid's row. The typed
  // 1.234,5 arrives as 1234.50, and the country is sent a second time as zavCountry.
  expect(requests).toEqual([
    {
      action: 'edit',
      cid: '',
      id: '8',
      lnr: '2',
      name: 'Glue',
      price: '1234.50',
      country: 'X',
      zavCountry: 'X',
      active: 'false',
    },
  ])
  // The reply replaces all rows of the grid, so a single returned row leaves a single row.
  expect(grid.rows()).toEqual([rows[0]])
})

test('a choice from a drawn list is not dropped by moving to another row', async () => {
  start(() => [])
  // Opens the second row, whose Previous button starts enabled; if it is disabled later, the
  // choice from the list has done it.
  await zavInstance.showTableEditorDialog('editGridRow', 1, options, id)
  selectMenu(document.querySelector('select')!).open()
  await page.getByRole('listbox').getByRole('option', { name: 'Germany' }).click()
  await expect.element(button('Previous')).toBeDisabled()
})

test('what is missing, no number, or stopped by the caller is not sent', async () => {
  const { requests } = start(() => [])
  // "new" is no index, so the dialog finds no row and opens empty.
  await zavInstance.showTableEditorDialog('editGridRow', 'new', { beforeSubmit: () => [false, 'Taken already'] }, id)
  await field('Price').fill('12x5')
  // Both problems are expected after one click, as the check goes through all fields before it
  // stops.
  await button('OK').click()
  await expect.element(page.getByText('Name: Please fill in this field.')).toBeVisible()
  await expect.element(page.getByText('Price: Please enter a number such as 1234,5.')).toBeVisible()
  await field('Name').fill('Wax')
  // An empty price is accepted because that column is not required; now the submit gets as far as
  // the caller's objection.
  await field('Price').fill('')
  await button('OK').click()
  await expect.element(page.getByText('Taken already')).toBeVisible()
  expect(requests).toEqual([])
})

// Three ways to fail: an error status, a 406, which is written into the dialog itself, and an
// ordinary reply that carries an exception.
test.each([
  [outOfOrder, 'Out of order. (500)'],
  [() => new Response('', { status: 406 }), 'Error Status: "Not Acceptable". Error Code: "406"'],
  [() => ({ exception: 'Set locked' }), 'Set locked'],
])('a failure is shown, nothing is sent twice, and the input stays: %#', async (answer, text) => {
  const { requests, grid } = start(answer)
  await zavInstance.showTableEditorDialog('editGridRow', 0, options, id)
  await field('Name').fill('Polish')
  await button('OK').click()
  await expect.element(page.getByText(text)).toBeVisible()
  await expect.element(field('Name')).toHaveValue('Polish')
  expect([requests.length, grid.rows()]).toEqual([1, rows])
})

test('a deletion names its row, and the caller may read the reply itself', async () => {
  // A Response made from a string counts as plain text, so the dialog has to parse it, which
  // parseResult asks for.
  const { requests } = start(() => new Response('{"left":1}'))
  const renderTable = vi.fn()
  await zavInstance.showTableEditorDialog('delGridRow', '0', { ...options, parseResult: true, renderTable }, id)
  await button('Delete').click()
  await closed()
  expect(requests).toMatchObject([{ action: 'delete', id: '7', lnr: '1', delPositions: 'false' }])
  expect(renderTable).toHaveBeenCalledWith({ left: 1 })
})

test('texts never become markup', () => {
  // The input is a text and not markup: its & is escaped once more, which leaves "amp;" standing
  // behind the first span.
  expect(String(TableEditorDialog.escapeText('&amp;<i>\n'))).toBe(
    '<span>&amp;</span>amp;<span>&lt;</span>i<span>&gt;</span><br>',
  )
  setMarkup(
    document.body,
    markup`<select>${TableEditorDialog.createFremdLeistungRcDropDown('2', [
      [1, 'A'],
      [2, '"<B>'],
    ])}</select>`,
  )
  expect(document.querySelector('select')!.value).toBe('2,"<B>')
})
