/** The table of a part's actions. A tap on a row chooses it; an action without a time has a field for one. */
import { readTypedHours } from '../../../../shared/typedNumber.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { notationOf } from '../../../global/numbers.ts'
import { createGrid } from '../../../global/widgets/grid.ts'
import type { Grid, GridColumn } from '../../../global/widgets/gridTypes.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import type { GoodwillRow } from '../../controller/guaranteeGoodwillSystemController.ts'
import type { Maybe } from '../../model/records.ts'

/**
 * This class is the only record of which fields can't be read. Both the report to `onChecked` and
 * `read()` look for it in the page.
 */
const invalid = 'zidAdInputInvalid'

/**
 * Both codes have to match, since neither alone tells two actions apart here.
 */
export const isSameAction = (a: GoodwillRow, b: GoodwillRow): boolean => a.APN === b.APN && a.AMK === b.AMK

const createEditableDiv = ({ time, desc }: GoodwillRow): Markup =>
  markup`<input type="text" class="zidAdTableText" inputmode="decimal" autocomplete="off"
    aria-label="${message('vehicleRepair.lbl.time')}${colon()} ${desc}" value="${zavInstance.formatNumber(time)}">`

const columns = (): GridColumn<GoodwillRow>[] => [
  {
    data: 'APN',
    title: message('vehicleRepair.lbl.guaranteeGoodwillSystem.part'),
    width: '80px',
    // The label around the checkbox lets the browser itself toggle it on a tap on the number.
    render: (_, __, { APN, desc }) => markup`<label><input type="checkbox" aria-label="${desc}">${String(APN)}</label>`,
  },
  { data: 'desc', title: message('common.lbl.description') },
  {
    data: 'time',
    title: message('vehicleRepair.lbl.time'),
    className: 'dt-right goodwillTime',
    // A time of 0 counts as missing and gets a field, just as an undefined one does; 0.5 is shown
    // as plain text.
    render: (_, __, row) => (row.time ? zavInstance.formatNumber(row.time) : createEditableDiv(row)),
  },
  { data: 'comment', title: message('common.lbl.comment'), width: '150px' },
]

/**
 * Null stands for anything that isn't one clear time of zero or more. With a decimal comma '2,5'
 * gives 2.5, while '-1' gives null, and so does '1,255', where the comma could also separate
 * thousands.
 */
function hoursIn({ value }: HTMLInputElement): number | null {
  const hours = readTypedHours(value, notationOf(), { decimals: 2 })
  return typeof hours === 'number' && hours >= 0 ? hours : null
}

/**
 * Keeps the typed times in the row objects and the ticks in the page. `read()` brings the two
 * together.
 */
export class ActionTable {
  readonly #table: HTMLTableElement
  readonly #grid: Grid<GoodwillRow>

  /** `onChecked` learns whether every time can be read. */
  constructor(table: HTMLTableElement, rows: GoodwillRow[], onChecked: (isValid: boolean) => void) {
    this.#table = table
    // Columns count from 0 here, so the rows are sorted by description.
    this.#grid = createGrid(table, { rows, columns: columns(), order: [[1, 'asc']] })
    table.addEventListener('click', ({ target }) => {
      // The time column is left out, so that a tap into a field to type doesn't toggle the row.
      const cell = (target as Element).closest('tbody td:not(.goodwillTime)')
      // A tap inside the label has already toggled the checkbox, and a second click would undo it.
      // The click made here bubbles up to this listener too, and stops at the same condition.
      if (cell && !(target as Element).closest('label')) cell.parentElement!.querySelector('input')?.click()
    })
    const check = ({ target, type }: Event): void => {
      const field = target as HTMLInputElement
      // While typing only to take the mark away: a disabled OK can't take the cursor out of the field.
      if (!field.matches(type === 'input' ? `.${invalid}` : '.zidAdTableText')) return
      // The time is taken over in both cases, but the field is rewritten only on leaving it: '3'
      // becomes '3,00' then, not under the cursor.
      if (this.#takeTime(field) && type !== 'input') field.value = zavInstance.formatNumber(hoursIn(field))
      // Looks at the whole table, because another field may still be marked when this one is fine.
      onChecked(!table.querySelector(`.${invalid}`))
    }
    // `focusout` bubbles, unlike `blur`, so one listener on the table serves the fields of all
    // rows.
    for (const name of ['input', 'focusout']) table.addEventListener(name, check)
  }

  #rowAt(element: Element): GoodwillRow {
    return this.#grid.rows()[this.#grid.indexOf(element)]!
  }

  /**
   * An unreadable value leaves the row's previous time in place. That old time can't be handed on,
   * because `read()` gives null as long as the mark is there.
   */
  #takeTime(field: HTMLInputElement): boolean {
    const time = hoursIn(field)
    field.classList.toggle(invalid, time === null)
    if (time !== null) Object.assign(this.#rowAt(field), { time, manual: true })
    return time !== null
  }

  #ticks(): HTMLInputElement[] {
    return [...this.#table.querySelectorAll<HTMLInputElement>('[type="checkbox"]')]
  }

  /**
   * Ticks the rows that are in the earlier selection and puts their times back. Has to run after
   * the grid has drawn its rows.
   */
  showPreviousSelection(selection: Maybe<readonly GoodwillRow[]>): void {
    for (const tick of this.#ticks()) {
      const row = this.#rowAt(tick)
      const earlier = selection?.find((other) => isSameAction(other, row))
      if (!earlier) continue
      tick.checked = true
      const field = tick.closest('tr')!.querySelector<HTMLInputElement>('.zidAdTableText')
      // A row with a fixed time has no field. It is ticked, but keeps its own time whatever the
      // earlier choice says.
      if (!field) continue
      // Row and field are set together, since setting `value` from a script fires no `input` event
      // that would update the row.
      Object.assign(row, { time: earlier.time, manual: true })
      field.value = zavInstance.formatNumber(earlier.time)
    }
  }

  /** In the order shown; null while a time can't be read. */
  read(): GoodwillRow[] | null {
    // A tap on a button doesn't end the typing on every device.
    this.#table.querySelector<HTMLInputElement>('.zidAdTableText:focus')?.blur()
    // The `blur()` above fires `focusout` at once, so the field just left has been checked by now.
    if (this.#table.querySelector(`.${invalid}`)) return null
    return this.#ticks()
      .filter(({ checked }) => checked)
      .map((tick) => this.#rowAt(tick))
  }
}
