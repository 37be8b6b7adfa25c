import type { Api } from 'datatables.net'
import { markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import type { Maybe } from '../model/records.ts'
import { dataTableHelper } from './dataTableHelper.ts'
import { showListTable, type ListColumn } from './dataTableHelper/listTable.ts'
import { formattingHelper } from './formattingHelper.ts'
import { inputHelper } from './inputHelper.ts'
import { errorText, limitProblem, missingValue, timeProblem, type Problem } from './inputHelper/problems.ts'

/** Work on a part that the maker pays for. */
export interface GoodwillAction {
  desc: string
  comment?: Maybe<string>
  /** Hours; without one the user enters it. */
  time?: Maybe<number>
  /** The number of the work, and the code of the action. */
  APN: string
  AMK: string
}

export interface ChosenAction {
  action: GoodwillAction
  hours: number
}

/** An action, and what was chosen for it before. */
interface ActionRow extends GoodwillAction {
  chosen?: Maybe<{ time?: Maybe<number> }>
}

type Row = ActionRow & { index: number }

const tickId = ({ index }: Row): string => `zidAdGoodwillPosSel${index}`
const timeId = ({ index }: Row): string => `zidAdGoodwillTime${index}`

const renderCheckbox = (row: Row) =>
  inputHelper.createCheckboxButton(tickId(row), null, { checked: Boolean(row.chosen), inline: true })

const renderDescription = (row: Row) =>
  markup`<label for="${tickId(row)}">${row.desc}${row.comment && markup`<small>${row.comment}</small>`}</label>`

const renderTime = (row: Row) =>
  row.time
    ? dataTableHelper.renderTime(row.time, 'display')
    : inputHelper.createTimeInputField(timeId(row), { value: row.chosen?.time })

const columns = (): ListColumn<Row>[] => [
  {
    data: null,
    orderable: false,
    searchable: false,
    className: 'dt-center',
    render: (_, purpose, row) => (purpose === 'display' ? renderCheckbox(row) : ''),
  },
  {
    title: message('vehicleRepair.lbl.description'),
    data: 'desc',
    width: '100%',
    render: (_, purpose, row) =>
      purpose === 'display'
        ? renderDescription(row)
        : dataTableHelper.renderString(`${row.desc} ${row.comment ?? ''}`, purpose),
  },
  {
    title: `${message('vehicleRepair.lbl.time')} (${formattingHelper.getDefaultTimeUnitsLabel(false)})`,
    data: 'time',
    searchable: false,
    className: 'dt-right',
    render: (_, purpose, row) => (purpose === 'display' ? renderTime(row) : (row.time ?? 0)),
  },
]

function problemOf(hours: number | null, field: HTMLInputElement | null): Problem | null {
  if (hours === null || hours === 0) return missingValue
  return Number.isNaN(hours) ? timeProblem(field!.id, false, 'hours') : limitProblem(hours, 0, null)
}

interface Line {
  row: Row
  tick: HTMLButtonElement
  /** Absent for an action with a fixed time. */
  field: HTMLInputElement | null
}

const isTicked = ({ tick }: Line): boolean => tick.dataset.checked === '1'

/** The actions for a part, each to be ticked, with a field where its time is open. */
export class GoodwillActionTable {
  readonly #table: Api<Row>
  /** Kept here, since a search takes rows out of the page. */
  readonly #lines: Line[]

  constructor(holder: HTMLElement, id: string, actions: readonly ActionRow[]) {
    const rows = actions.map((action, index) => ({ ...action, index }))
    holder.classList.add('zidAdGoodwillActions')
    this.#table = showListTable(holder, id, rows, { columns: columns(), order: [[1, 'asc']], autoWidth: false })
    dataTableHelper.addHeaderTooltips(id)
    this.#lines = rows.map((row) => ({
      row,
      tick: holder.querySelector<HTMLButtonElement>(`#${tickId(row)}`)!,
      field: holder.querySelector<HTMLInputElement>(`#${timeId(row)}`),
    }))
    for (const line of this.#lines) {
      line.tick.addEventListener('click', () => this.onClickPosSel(line))
      line.field?.setAttribute('aria-label', `${message('vehicleRepair.lbl.time')}${colon()} ${line.row.desc}`)
    }
    this.setEnabled(true)
  }

  onClickPosSel(line: Line): void {
    const ticked = !isTicked(line)
    line.tick.dataset.checked = ticked ? '1' : '0'
    line.tick.ariaChecked = String(ticked)
    this.setEnabled(true)
    if (ticked) line.field?.focus()
  }

  setEnabled(enabled: boolean): void {
    for (const line of this.#lines) {
      const { tick, field } = line
      tick.disabled = !enabled
      if (!field) continue
      field.disabled = !enabled || !isTicked(line)
      if (field.disabled) field.classList.remove('zidAdInputInvalid')
    }
  }

  /** The ticked actions with their times, and what is wrong with those. Ends a search, so that no marked field is out of sight. */
  read(): { chosen: ChosenAction[]; errors: string[] } {
    this.#table.search('').draw()
    const errors = new Set<string>()
    const chosen = this.#lines.filter(isTicked).map(({ row, field }) => {
      const hours = field ? inputHelper.getTimeInput(field.id, false, 'hours') : row.time!
      const problem = problemOf(hours, field)
      field?.classList.toggle('zidAdInputInvalid', problem !== null)
      if (problem) errors.add(errorText('vehicleRepair.lbl.time', problem))
      return { action: row, hours: hours ?? 0 }
    })
    return { chosen, errors: [...errors] }
  }
}
