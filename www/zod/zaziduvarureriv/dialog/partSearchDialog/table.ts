import DataTable, { type Api, type Options } from 'datatables.net'
import { message } from '../../../global/zavInstance.ts'
import type { GroupKey, Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { dialog, type PartSearchDialog } from './types.ts'

const { renderString } = dataTableHelper

export const nameOfGroup = (key: Maybe<GroupKey>): string => {
  const name = key ? vehicleDependentData.groupNamesById[key] : null
  return name ? formattingHelper.getNameWithConstructionTime(name) : '-'
}

export const cells = {
  formatDvns: (_dvn, purpose, { dvnLeft, dvnRight }) =>
    renderString([dvnLeft, dvnRight].filter(Boolean).join(' / ') || '-', purpose),
  formatConstGrp: (group, purpose) => renderString(nameOfGroup(group as Maybe<GroupKey>), purpose),
  /** Parts of the drawings come first, then those of the catalogue, then what can only be ordered. */
  renderInternalSort(_hit, _purpose, { group, dvnLeft, dvnRight, etn }) {
    if (group !== 0) return 'A'
    if ((dvnLeft ?? dvnRight ?? null) !== null) return 'B'
    return (etn ?? null) === null ? 'D' : 'C'
  },
} satisfies Partial<PartSearchDialog>

/** A pair has both names in one text. */
const renderNames = (names: Maybe<string>, purpose: string) => renderString(names?.replace('@', ' / '), purpose)

/** Whichever column the hits are sorted by, their rank comes first. */
export const hitColumns = (
  renderers: Record<'formatDvns' | 'formatNames' | 'formatConstGrp' | 'formatPartNos', unknown>,
) =>
  [
    {
      title: message('vehicleRepair.lbl.processNumber'),
      data: 'dvnLeft',
      width: '60px',
      className: 'dt-center',
      render: renderers.formatDvns,
      orderData: [4, 0],
    },
    {
      title: message('vehicleRepair.lbl.processName'),
      data: 'desc',
      render: renderers.formatNames,
      orderData: [4, 1, 0],
    },
    {
      title: message('vehicleRepair.lbl.constructionGroup'),
      data: 'group',
      width: '100px',
      render: renderers.formatConstGrp,
      orderData: [4, 2, 1, 0],
    },
    {
      title: message('vehicleRepair.lbl.sparePartNumber'),
      data: 'partNos',
      width: '100px',
      render: renderers.formatPartNos,
      orderData: [4, 3, 1, 0],
    },
    { data: null, visible: false, render: cells.renderInternalSort },
  ].map((column) => ({ defaultContent: '', ...column }))

/** The arrow keys go through the hits, so that the buttons below stay one step of the tabulator away; Enter and space select. */
function followKeys(element: HTMLElement, table: Api): void {
  table.on('draw', () => {
    for (const [index, row] of table.rows().nodes().toArray().entries()) {
      row.tabIndex = index === 0 ? 0 : -1
      row.classList.add('zidAdHandleReturn')
    }
  })
  element.addEventListener('keydown', (event) => {
    const row = event.target as HTMLElement
    if (row.dataset.rowid === undefined) return
    const neighbours: Record<string, Element | null> = {
      ArrowDown: row.nextElementSibling,
      ArrowUp: row.previousElementSibling,
    }
    const next = neighbours[event.key]
    if (next instanceof HTMLElement) next.focus()
    else if (event.key === 'Enter' || event.key === ' ') table.row(row).select()
    else return
    event.preventDefault()
  })
}

export function createTable(element: HTMLElement): Api {
  const defaults = dataTableHelper.getDefaultOptions()
  const table = new DataTable(element, {
    ...defaults,
    searching: false,
    select: { style: 'single', toggleable: false },
    columns: hitColumns({ ...cells, formatNames: renderNames, formatPartNos: renderString }),
    order: [[1, 'asc']],
    language: { ...defaults.language, emptyTable: message('zozavarudu.lbl.partSearch.nothingFound') },
  } as Options)
  followKeys(element, table)
  table.on('select', dialog.selectExtEntry).on('deselect', dialog.deselectExtEntry)
  dataTableHelper.addDblClick(table, (event) => dialog.doubleclick(event))
  return table
}
