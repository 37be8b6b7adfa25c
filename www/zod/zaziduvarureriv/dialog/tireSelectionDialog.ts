/*
 * Lets a tyre be found by filters and picked from a table. One list of column records drives
 * everything: the filter controls, the matching, and the table's titles, cells and sorting. The
 * table stays hidden until the apply button is pressed; each press reads the form, refills the
 * table from the full list of tyres and then takes the selection anew, on which the OK button
 * depends. The picked tyre reaches the caller's callback after the dialog has closed. The open
 * dialog is kept at module level, so that showing a new one closes the former.
 */
import '../css/tires.css'
import type { Api } from 'datatables.net'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { followRowKeys } from '../../global/widgets/rowKeys.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { addDialogData, safetyOf, type Tire } from '../model/addDialogData.ts'
import { dataTableHelper } from '../util/dataTableHelper.ts'
import { inputHelper } from '../util/inputHelper.ts'
import { pressByEnter } from './positionAddDialog/controls.ts'

const { renderString, renderInteger, renderCurrency } = dataTableHelper

interface Column {
  label: string
  /**
   * May give null or undefined; `textOf` turns these into an empty text, which the filter lists
   * leave out.
   */
  read(tire: Tire): string | number | null | undefined
  className: string
  /** The id of its filter; that of the size is a text, the others are lists. */
  filter?: string
  /**
   * Sorts both the filter list and the table column by number instead of by text.
   */
  isNumeric?: boolean
  render?: typeof renderInteger
}

/**
 * Doubles as the mark of the size column: a filter with this id is free text and matches parts,
 * the others match whole values.
 */
const sizeFilter = 'tireSearchSize'
const number = { className: 'dt-right', isNumeric: true }
const code = { className: 'dt-center' }

/**
 * The order is that of the filters and of the table. `createTable` sorts by index 0, so the size
 * has to stay first.
 */
const columns: Column[] = [
  { label: 'tireSize', read: ({ size }) => size, filter: sizeFilter, className: 'dt-left' },
  {
    label: 'tireLoadCapacityIndex',
    read: ({ loadRate }) => loadRate,
    filter: 'tireSearchLoad',
    ...number,
    render: renderInteger,
  },
  {
    label: 'tireLoadCapacityIndex2',
    read: ({ loadRate2 }) => loadRate2,
    filter: 'tireSearchLoad2',
    ...number,
    render: renderInteger,
  },
  { label: 'tireSpeedIndex', read: ({ speed }) => speed, filter: 'tireSearchSpeed', ...code },
  { label: 'tireSafetySystem', read: safetyOf, filter: 'tireSearchSafety', ...code },
  { label: 'tireType', read: ({ type }) => type, filter: 'tireSearchType', ...code },
  { label: 'tireTreadDepth', read: ({ profile }) => profile, filter: 'tireSearchProfile', ...number },
  { label: 'exFactoryPrice', read: ({ price }) => price, ...number, render: renderCurrency },
]

const titleOf = ({ label }: Column): string => message(`vehicleSelection.lbl.${label}`)
/**
 * With `??` a value of 0 stays as "0"; only null and undefined become empty.
 */
const textOf = (tire: Tire, { read }: Column): string => String(read(tire) ?? '')
/**
 * As texts, "100" would come before "91".
 */
const sortNumeric = (first: string, second: string): number => Number(first) - Number(second)

/**
 * Gives false for a column that gets no control: one without a filter id, or a list that would
 * have no entries. The size field is made even when there are no tyres.
 */
function createFilter(column: Column, tires: Tire[]): Markup | false {
  const { filter, isNumeric } = column
  // Duplicates and empty texts go: H, V, H and null leave H and V.
  const values = [...new Set(tires.map((tire) => textOf(tire, column)))].filter(Boolean)
  if (!filter || (filter !== sizeFilter && values.length === 0)) return false
  const control =
    filter === sizeFilter
      ? markup`<input type="text" id="${filter}" class="zidAdDialogInput" autocomplete="off" autocapitalize="characters">`
      : inputHelper.createTextDropdown(filter, { entries: values.toSorted(isNumeric ? sortNumeric : undefined) })
  return markup`<label><span>${titleOf(column)}</span>${control}</label>`
}

const createLayout = (tires: Tire[]): Markup => markup`<div class="tireSelectionDialog">
  <h3>${message('zozavarudu.lbl.extendDamage.PositionSelectionFilter')}</h3>
  <div id="zidAdTiresFilterTable">${columns.map((column) => createFilter(column, tires))}<button type="button"
    id="tireApplyFilter" class="zidAdExtSelBtn zidAdMainBtn">${message('zozavarudu.tires.applyFilter')}</button></div>
  <p id="zidAdTiresHint" class="zidAdInputHint">${message('zozavarudu.tires.pleaseApplyFilter')}</p>
  <div class="zidAdTiresResult" hidden><table id="zidAdTiresTable"></table></div></div>`

/** "205/55R16" is often written without the blank. */
const withoutBlanks = (size: string): string => size.replaceAll(/\s/g, '')

/**
 * A column without a filter, without a control in the form or with nothing entered lets each tyre
 * pass. A size matches by a part of it, blanks aside: "55R" finds "205/55 R16". The lists compare
 * the whole text, so that 91 does not find 191.
 */
function passes(tire: Tire, column: Column, form: HTMLElement): boolean {
  const wanted = column.filter && form.querySelector<HTMLInputElement>(`#${column.filter}`)?.value
  if (!wanted) return true
  const text = textOf(tire, column)
  return column.filter === sizeFilter ? withoutBlanks(text).includes(withoutBlanks(wanted)) : text === wanted
}

/**
 * Finds its table by id, so the layout must be in the document already. It starts without rows;
 * `filter` fills it.
 */
const createTable = (): Api<Tire> =>
  dataTableHelper.createTable<Tire>('zidAdTiresTable', {
    searching: false,
    paging: true,
    pageLength: 20,
    select: { style: 'single', info: false },
    order: [[0, 'asc']],
    columns: columns.map((column) => ({
      title: titleOf(column),
      data: null,
      className: column.className,
      // Else sizes might be taken for numbers or dates.
      type: column.isNumeric ? 'num' : 'string',
      // The column's `data` is null, so the cell's value comes from the row's tyre, the third
      // argument. DataTables asks once per purpose, such as display or sorting.
      render: (_: unknown, purpose: string, tire: Tire) =>
        (column.render ?? renderString)(column.read(tire) as number, purpose) ?? '',
    })),
  })

/**
 * Not reset on closing, so `closeDialog` may call `close` on a dialog that is closed already.
 */
let shown: Dialog | null = null

/** Lets the user pick one of the vehicle's tyre sizes. It stores nothing; the caller has loaded `tireData`. */
export const tireSelectionDialog = {
  /** Closing it by its title bar calls neither. */
  showTireSelection(okCallback?: (tire: Tire) => void, cancelCallback?: () => void): void {
    // Comes first, because the new dialog brings elements with the same ids.
    tireSelectionDialog.closeDialog()
    const tires = addDialogData.tireData?.tires ?? []
    const content = createElement(createLayout(tires))
    const result = content.querySelector<HTMLElement>('.zidAdTiresResult')!
    let selected: Tire | undefined
    // Reads `table`, as the dialog's `close` does, although that constant is set only after the
    // dialog has opened. Neither may run before `createTable` has returned.
    const resize = (): void => dataTableHelper.resizePagingArea(table as Api, 'zidAdTiresTable', result.clientHeight)
    // Closes first and tells the caller afterwards, so a callback can open the next dialog.
    // `selected` is read at the click, not when the buttons are made.
    const leave = (tell: () => void) => (dialog: Dialog) => {
      dialog.close()
      tell()
    }
    const { frame } = (shown = use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('vehicleSelection.lbl.tireSelection'),
        closeOnEscape: false,
        minWidth: 600,
        buttons: [
          { id: 'btnTiresCancel', class: 'btn_cancel btn32px', click: leave(() => cancelCallback?.()) },
          { id: 'btnTiresOK', class: 'btn_ok btn32px', disabled: true, click: leave(() => okCallback?.(selected!)) },
        ],
        close: () => table.destroy(true),
        resize,
      },
      [640, null, 640, null],
      { resize },
    ))
    const table = createTable()
    followRowKeys(table as Api)

    // At most one row can be selected, so the first one is the choice. Without a row OK is
    // disabled, which is why its handler can rely on `selected`.
    function takeSelection(): void {
      selected = table.rows({ selected: true }).data().toArray()[0] as Tire | undefined
      frame.querySelector<HTMLButtonElement>('#btnTiresOK')!.disabled = !selected
    }
    // A tyre has to pass all columns. The search starts from the full list each time, so a second
    // press replaces the former result and does not narrow it.
    function filter(): void {
      const found = tires.filter((tire) => columns.every((column) => passes(tire, column, content)))
      // Shown before `resize` measures it, as a hidden element has a height of 0.
      result.hidden = false
      table.clear().rows.add(found).draw()
      // The old rows are gone, so the former choice must not stay behind in `selected` or keep OK
      // enabled.
      takeSelection()
      resize()
    }

    table.on('select deselect', takeSelection)
    const apply = content.querySelector<HTMLButtonElement>('#tireApplyFilter')!
    apply.addEventListener('click', filter)
    for (const control of content.querySelectorAll<HTMLElement>('label > :is(input, select)'))
      pressByEnter(control, apply)
  },

  closeDialog: (): void => shown?.close(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.tireSelectionDialog': typeof tireSelectionDialog
  }
}
