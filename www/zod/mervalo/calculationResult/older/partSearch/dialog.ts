/** Looks parts up by their number, and gives a position another part or another price. */
import { setCursorPos } from '../../../../global/caret.ts'
import type { Dialog } from '../../../../global/dialog.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { colon, message } from '../../../../global/zavInstance.ts'
import { asNumber, column, widths } from '../columns.ts'
import { recalculateStored } from '../recalculation.ts'
import { resultGrid, resultGridOf } from '../resultGrid.ts'
import { offerKeyboards, readAmount } from '../typing.ts'
import { stillPage } from '../stillPage.ts'
import { changeSparePartPrice, componentName, withoutBlanks, type PartPlace } from './change.ts'
import './dialog.css'
import { isPrice } from './price.ts'
import type { FoundPart } from './records.ts'

const tableId = 'tblSearchParts'

/**
 * Null and undefined become an empty text, so `text.length` in the constructor has something to
 * count.
 */
const searchTextOf = (value: string | null | undefined): string => (value ?? '').replace(/[()]+/, '').trim()

/**
 * Without a `dvn` the key is left out of the request altogether. `openPartSearch` passes the one
 * of the position, while a search from within the dialog passes none.
 */
const findParts = (etn: string, dvn?: PartPlace['dvn']): Promise<FoundPart[]> =>
  postAction({ componentName, action: 'searchPart', etn, ...(dvn !== undefined && { dvn }) })

/**
 * The order of the columns matters: `#toggleRow` reads the part number from the first cell of a
 * row and the price from the last.
 */
function buildPartsGrid(rows: FoundPart[]): void {
  const columns = [
    column('etn', 'vehicleRepair.lbl.sparePartNumber', widths.WIDTH_COL_PARTNUMBER, 'center'),
    column('desc', 'vehicleRepair.lbl.sparePartsDesc', undefined, 'center'),
    column('price', 'vehicleRepair.lbl.sparePartsPrice', widths.WIDTH_COL_PER_UNIT, 'right', asNumber()),
  ]
  resultGrid(tableId, columns, rows)
  // A row must be focusable, or the table's keydown listener would get no Enter or Space from it.
  for (const row of document.querySelectorAll<HTMLElement>(`#${tableId} [data-rowid]`)) row.tabIndex = 0
}

function searchBar(text: string): HTMLElement {
  const label = message('vehicleRepair.lbl.sparePartsSearchLabel')
  return createElement(markup`<div class="partSearchBar webFields">
    <label for="txtSearchText">${label}${colon()} </label>
    <span><input type="text" id="txtSearchText" class="virtualKeyboard" value="${text}" enterkeyhint="search" autocomplete="off" spellcheck="false"><button type="button" id="btnSearchEtn" class="btnIcon16 viewEntity btnSearch" title="${label}"></button></span>
    <label for="txtManualPrice">${message('vehicleRepair.lbl.sparePartsPrice')}${colon()} </label>
    <span><input type="text" id="txtManualPrice" class="numberFormat virtualKeyboard" data-keyboard-layout="custom-float" inputmode="decimal" autocomplete="off" aria-describedby="manualPriceError"></span>
    <p id="manualPriceError" role="alert" hidden>${message('vehicleRepair.message.partSearch.badPrice')}</p>
  </div>`)
}

/**
 * The selection lives in the class `selected` of a row; the fields here add where the price came
 * from and which search is the newest. OK depends on both the price and the last result, so what
 * changes the price calls `#allowOk` afterwards.
 */
class PartSearch {
  readonly #place: PartPlace
  readonly #dialog: Dialog
  readonly #search: HTMLInputElement
  readonly #price: HTMLInputElement
  /** The price field holds what a row has put there. */
  #isListPrice = false
  /**
   * Goes up by one with each search from the dialog, so that a late answer can be told from the
   * current one.
   */
  #latestSearch = 0

  /**
   * The order counts: the dialog must exist before `#find` can look into it, the search bar must
   * be in place before its two fields are looked up, and the table must be there before the grid
   * is built on it.
   */
  constructor(place: PartPlace, text: string, found: FoundPart[]) {
    const table = markup`<table id="${tableId}" class="display compact cell-border tableRows"></table>`
    this.#place = place
    this.#dialog = zavInstance.createDlg('searchPartD', table, () => ({
      title: message('vehicleRepair.lbl.sparePartsSearchTitle'),
      height: 500,
      minWidth: 720,
      resizable: false,
      dialogClass: 'filterDlg partSearchDialog',
      buttons: {
        cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
        ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', disabled: true, click: () => this.#apply() },
      },
      ...stillPage,
    }))!
    this.#find('.ui-dialog-buttonpane').prepend(searchBar(text))
    this.#search = this.#find('#txtSearchText')
    this.#price = this.#find('#txtManualPrice')
    buildPartsGrid(found)
    offerKeyboards()
    this.#listen()
    setCursorPos(this.#search, text.length, text.length)
  }

  /**
   * A selector that matches nothing would give null in spite of the type, so ask just for elements
   * that surely exist. It looks in the frame, which also holds the button pane with the search
   * bar.
   */
  #find<Found extends HTMLElement>(selector: string): Found {
    return this.#dialog.frame.querySelector<Found>(selector)!
  }

  #listen(): void {
    // The field is read when the event comes, not when the listener is set. Nobody awaits the
    // search, so its failure has to be reported here.
    const searchAgain = (): void => void this.refreshSearchPartGrid(this.#search.value).catch(reportFailure)
    this.#find('#btnSearchEtn').addEventListener('click', searchAgain)
    this.#search.addEventListener('keydown', ({ key }) => key === 'Enter' && searchAgain())
    this.#price.addEventListener('input', () => {
      // From now on the price is the user's own: neither another search nor a changed number
      // clears it.
      this.#isListPrice = false
      this.#allowOk()
    })
    this.#search.addEventListener('input', () => this.#dropRow())
    const table = this.#find(`#${tableId}`)
    table.addEventListener('click', ({ target }) => this.#toggleRow(target as Element))
    table.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      // Otherwise Space would scroll the page as well as choose the row.
      event.preventDefault()
      this.#toggleRow(event.target as Element)
    })
  }

  /** A price allows it, and a text that is none forbids it; `withoutPrice` decides while the field is empty. */
  #allowOk(withoutPrice = false): void {
    const text = this.#price.value.trim()
    const isWrong = text !== '' && !isPrice(text)
    this.#price.classList.toggle('error', isWrong)
    this.#find('#manualPriceError').hidden = !isWrong
    // An empty field leaves the decision to `withoutPrice`: after a search with a single hit OK is
    // enabled, and after one with three it is not. As soon as there is text, just `isPrice`
    // counts.
    this.#find<HTMLButtonElement>('#dlgBtnOk').disabled = !(text ? isPrice(text) : withoutPrice)
  }

  /**
   * An empty text also takes the mark away, so a price that is typed next is not mistaken for one
   * from a row.
   */
  #setListPrice(text: string): void {
    this.#price.value = text
    this.#isListPrice = text !== ''
  }

  /**
   * Selects the row, or takes the selection back if it had it. Taking it back leaves the number
   * and the price in their fields.
   */
  #toggleRow(target: Element): void {
    const row = target.closest<HTMLTableRowElement>('tr[data-rowid]')
    if (!row) return
    // Must be read before the loop, which changes this very class.
    const wasSelected = row.classList.contains('selected')
    for (const other of row.parentElement!.children) {
      // Going through all the rows keeps at most one of them selected.
      other.classList.toggle('selected', other === row && !wasSelected)
      other.ariaCurrent = String(other === row && !wasSelected)
    }
    if (wasSelected) return
    // Setting a value from code fires no input event, so `#dropRow` does not undo the selection
    // that was just made.
    this.#search.value = row.firstElementChild!.textContent
    const price = row.lastElementChild!.textContent
    // A part without a price keeps the one that was typed for it.
    if (price || this.#isListPrice) this.#setListPrice(price)
    this.#allowOk()
  }

  /** Who types another number no longer means the chosen row, nor its price. */
  #dropRow(): void {
    const row = this.#dialog.content.querySelector('.selected')
    row?.classList.remove('selected')
    if (row) row.ariaCurrent = 'false'
    // A price that was typed by hand stays, and OK stays as it is with it.
    if (!this.#isListPrice) return
    this.#setListPrice('')
    this.#allowOk()
  }

  /**
   * Replaces the rows with those found for the text. The selection and a price from a row belong
   * to the old rows, a typed price does not.
   */
  async refreshSearchPartGrid(text: string): Promise<void> {
    const own = (this.#latestSearch += 1)
    const found = await findParts(searchTextOf(text))
    // If search 1 is answered after search 2 has started, 1 is not 2 and the answer is dropped.
    // The same goes for an answer that comes after the dialog was closed.
    if (own !== this.#latestSearch || !this.#dialog.isOpen) return
    zavInstance.hideValidationPanel()
    buildPartsGrid(found)
    // The price of a part that is no longer listed must not go to another one.
    if (this.#isListPrice) this.#setListPrice('')
    // A single hit may be taken without a price, though a wrong text in the price field still
    // forbids it.
    this.#allowOk(found.length === 1)
    // The highlight is no selection: `#chosenPart` looks for `selected`, and otherwise goes by the
    // number in the search field.
    if (found.length === 1) this.#find('[data-rowid]').classList.add('ui-state-highlight')
  }

  /** The selected one, else that of which the search field holds the whole number: the price beside it may be its own. */
  #chosenPart(): Partial<FoundPart> {
    const grid = resultGridOf<FoundPart>(tableId)!
    const selected = this.#dialog.content.querySelector('.selected')
    if (selected) return grid.rowAt(selected)!
    const number = withoutBlanks(this.#search.value)
    const named = number && grid.rows.find(({ etn }) => withoutBlanks(etn) === number)
    // Just the number is handed on, without the price of the record. If no row matches, the empty
    // object leaves the change with the typed price and the place.
    return named ? { etn: named.etn } : {}
  }

  /** The dialog stays until the server has the change. */
  async #apply(): Promise<void> {
    // If the change fails with an exception, the lines below don't run, and the dialog stays open
    // with what was entered.
    const isChanged = await changeSparePartPrice(this.#chosenPart(), this.#place, readAmount(this.#price.value))
    zavInstance.hideValidationPanel()
    this.#dialog.close()
    if (isChanged) await recalculateStored()
    else zavInstance.showInfo('vehicleRepair.message.partSearch.unchanged')
  }
}

/**
 * Asks first and opens the dialog with the answer, so the grid is filled from the start. This
 * search does not count in `#latestSearch`, as the dialog does not exist yet.
 */
export async function openPartSearch(searchValue: string | null | undefined, place: PartPlace): Promise<void> {
  const text = searchTextOf(searchValue)
  const found = await findParts(text, place.dvn)
  // A second tap has asked a second time.
  if (!document.getElementById('searchPartD')) void new PartSearch(place, text, found)
}
