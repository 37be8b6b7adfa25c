/** Finds an address of the company's address book for a panel. It brings the grid, and is fetched when it is first opened. */
import { setCursorPos } from '../../../global/caret.ts'
import type { Dialog } from '../../../global/dialog.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { askUnlessRefused } from '../../../global/tools/askAction.ts'
import { createGrid } from '../../../global/widgets/grid.ts'
import type { Grid } from '../../../global/widgets/gridTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import { all, byId } from '../elements.ts'
import { page } from '../page.ts'
import type { AddressRow } from '../records.ts'
import { columnsOf, criteriaOf, type Criterion } from './columns.ts'
import './dialog.css'
import { fillAddressPanelData } from './fillPanel.ts'

const shortestCriterion = 3
const isPhone = (): boolean => innerWidth < 600

/**
 * `noticeRemover()` is called at once, after the notice is shown; only the function it returns
 * waits the 3.5 seconds.
 */
function tellBriefly(text: string, title?: string): void {
  page().showExceptions(text, title)
  setTimeout(noticeRemover(), 3500)
}

function draw(prefix: string, criteria: Criterion[]): Markup {
  const fields = all(`#pnl${prefix}ColLeft :is(input, select)`)
  // Cutting off the prefix turns `opponenttxtZip` into `txtZip`, the name a found row uses, so
  // `textOf` can read the panel like a row.
  const panel = Object.fromEntries(fields.map(({ id, value }) => [id.slice(prefix.length), value]))
  return markup`<div id="searchCriteria" class="webFields" role="search">
    ${criteria.map(
      ({ id, label, textOf }) =>
        markup`<label><span>${label}</span><input type="text" id="${id}" class="virtualKeyboard" value="${textOf(panel)}" enterkeyhint="search" autocomplete="off"></label>`,
    )}
    <div class="searchButtons">
      <button type="button" id="btnSearchEtn" class="webButton">${message('common.lbl.search')}</button>
      <button type="button" id="clearSearchFields" class="webButton">${message('vehicleRepair.lbl.addressSearchClear')}</button>
    </div>
  </div>
  <div id="searchResult"><table id="tblSearchAddress" class="display compact cell-border tableRows"></table></div>`
}

/**
 * One opened dialog, for one panel. A search fills the grid, a click or key selects a row, and
 * `#take` copies that row's address into the panel and closes the dialog.
 */
class AddressSearch {
  readonly #prefix: string
  readonly #isInsurance: boolean
  readonly #criteria: Criterion[]
  readonly #dialog: Dialog
  readonly #inputs: HTMLInputElement[]
  readonly #grid: Grid<AddressRow>
  /**
   * Changed only through `#select`, which keeps the OK button enabled exactly while this is not
   * null.
   */
  #selected: Element | null = null
  /**
   * Number of the newest search sent; answers to older ones are dropped.
   */
  #latestSearch = 0

  constructor(prefix: string) {
    const { style } = document.documentElement
    this.#prefix = prefix
    this.#isInsurance = prefix === 'insurance'
    this.#criteria = criteriaOf(this.#isInsurance)
    // Has to come before the inputs and the grid, which are looked up in its frame. The OK handler
    // reads `#selected` at the click, not now.
    this.#dialog = page().createDlg('searchAddressD', draw(prefix, this.#criteria), () => ({
      title: message('vehicleRepair.lbl.addressSearchTitle'),
      width: Math.round(innerWidth * 0.9),
      height: isPhone() ? innerHeight - 16 : 570,
      position: 'top',
      buttons: {
        cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
        ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', disabled: true, click: () => this.#take(this.#selected) },
      },
      // Keeps the page beneath from scrolling until `closed` takes the style away again.
      create: () => (style.overflow = 'hidden'),
      closed: () => style.removeProperty('overflow'),
    }))!
    this.#inputs = this.#criteria.map(({ id }) => this.#find(`#${id}`))
    this.#grid = this.buildAddresssGrid()
    this.#listenToCriteria()
    const first = this.#inputs[0]!
    setCursorPos(first, first.value.length, first.value.length)
  }

  #find<Found extends HTMLElement>(selector: string): Found {
    return this.#dialog.frame.querySelector<Found>(selector)!
  }

  #listenToCriteria(): void {
    // Nobody awaits a search started by a click or key, so its failure is reported here.
    const search = (): void => void this.refreshSearchAddressGrid().catch(reportFailure)
    this.#find('#btnSearchEtn').addEventListener('click', search)
    this.#find('#clearSearchFields').addEventListener('click', () => this.clearAddressSearchInputFields())
    for (const input of this.#inputs) input.addEventListener('keydown', ({ key }) => key === 'Enter' && search())
  }

  buildAddresssGrid(): Grid<AddressRow> {
    const table = this.#find<HTMLTableElement>('#tblSearchAddress')
    // Null for the header or anything else outside a result row, in which case the click handlers
    // do nothing.
    const rowOf = ({ target }: Event) => (target as Element).closest('tbody > [tabindex]')
    const toggle = (row: Element | null) => row && this.#select(row === this.#selected ? null : row)
    table.addEventListener('click', (event) => toggle(rowOf(event)))
    // Takes the row of the event, not `#selected`: the two clicks that precede a double click have
    // selected the row and released it again.
    table.addEventListener('dblclick', (event) => this.#take(rowOf(event)))
    const keys: Record<string, (row: Element) => unknown> = {
      ' ': toggle,
      // As a double click: the second one takes the address.
      Enter: (row) => (row === this.#selected ? this.#take(row) : toggle(row)),
      ArrowDown: (row) => (row.nextElementSibling as HTMLElement | null)?.focus(),
      ArrowUp: (row) => (row.previousElementSibling as HTMLElement | null)?.focus(),
    }
    table.addEventListener('keydown', (event) => {
      const row = rowOf(event)
      // Other keys, such as Tab, keep what the browser does with them.
      if (!row || !Object.hasOwn(keys, event.key)) return
      event.preventDefault()
      keys[event.key]!(row)
    })
    return createGrid(table, {
      columns: columnsOf(this.#isInsurance),
      order: [[0, 'asc']],
      maxHeight: isPhone() ? undefined : 350,
      emptyText: message('vehicleRepair.lbl.addressSearchEmpty'),
      // Makes the row reachable by keys and also marks it as a result: `rowOf` and the focus after
      // a search look for the `tabindex`.
      createdRow: (row) => void ((row as HTMLElement).tabIndex = 0),
    })
  }

  /**
   * Visits the former row and the new one, so that at most one stays marked. Null clears the
   * selection and disables OK.
   */
  #select(row: Element | null): void {
    for (const one of [this.#selected, row]) {
      one?.classList.toggle('selected', one === row)
      one?.setAttribute('aria-current', String(one === row))
    }
    this.#selected = row
    this.#find<HTMLButtonElement>('#dlgBtnOk').disabled = !row
  }

  #take(row: Element | null): void {
    // The grid finds the data for the row, because sorting may have put it at another place than
    // in the answer.
    const address = row && this.#grid.rows()[this.#grid.indexOf(row)]
    if (!address) return
    fillAddressPanelData(this.#prefix, address)
    this.#dialog.close()
  }

  clearAddressSearchInputFields(): void {
    for (const input of this.#inputs) input.value = ''
    this.#inputs[0]!.focus()
  }

  /**
   * On opening, too short criteria are passed over in silence, and notices and focus are left
   * alone.
   */
  async refreshSearchAddressGrid(isOpening = false): Promise<void> {
    const texts = this.#inputs.map(({ value }) => value.trim())
    // One criterion of three characters is enough: 'Bern' searches, while 'Jo', 'Li' and 'Au'
    // together do not. Blanks around a text do not count.
    if (texts.every(({ length }) => length < shortestCriterion)) {
      if (isOpening) return
      return tellBriefly(
        message('vehicleRepair.lbl.addressSearchNoFilters'),
        message('vehicleRepair.lbl.addressSearchErrTitle'),
      )
    }
    // `insuranceName` is sent empty for persons. For an insurer the spread below replaces it, so
    // it must stand before that.
    const request = {
      componentName: 'vehicleRepair.ContractOpening',
      action: 'searchAddress',
      isInsurance: this.#isInsurance,
      insuranceName: '',
      ...Object.fromEntries(this.#criteria.map(({ parameter }, index) => [parameter, texts[index]])),
    }
    // Taken before the wait. If search 1 is answered after search 2 was sent, 1 no longer equals 2
    // and its rows are dropped.
    const own = (this.#latestSearch += 1)
    // Names have no place in an address that servers log.
    const rows = await askUnlessRefused<AddressRow[]>(request, 'POST', tellBriefly)
    // Without rows the former result and its selection stay usable. A dialog closed meanwhile is
    // not touched.
    if (!rows || own !== this.#latestSearch || !this.#dialog.isOpen) return
    if (!isOpening) page().hideValidationPanel()
    // Comes before the new rows, as the selected element belongs to the old ones.
    this.#select(null)
    this.#grid.setRows(rows)
    // Focus moves to the first result only from a search field, so that the arrow keys go on from
    // there. After a click on the button it stays where it is.
    const isTyping = this.#inputs.includes(document.activeElement as HTMLInputElement)
    if (!isOpening && isTyping) this.#find('#tblSearchAddress tbody > [tabindex]')?.focus()
  }
}

/**
 * A dialog that is already open stays as it is, also for another prefix. Otherwise this waits for
 * the opening search, whose failure rejects to the caller; later searches report their own.
 */
export async function openAddressSearch(prefix: string): Promise<void> {
  // A second tap may have come while this file was fetched.
  if (!byId('searchAddressD')) await new AddressSearch(prefix).refreshSearchAddressGrid(true)
}
