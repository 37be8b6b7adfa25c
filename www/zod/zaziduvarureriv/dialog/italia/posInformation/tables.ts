/** The work and the painting of one part, as tables to read. They need nothing of the part selection, so every page can show them. */
import './tables.css'
import { createElement, markup } from '../../../../global/markup.ts'
import { createGrid } from '../../../../global/widgets/grid.ts'
import { message } from '../../../../global/zavInstance.ts'

/** Texts, as they are to be shown. */
type DetailRow = Record<string, unknown>
/**
 * A list, its rows or the whole group can be missing or null, so they are read with optional
 * chaining.
 */
type Lists<Name extends string> = Partial<Record<Name, { listData?: DetailRow[] | null } | null>>

/**
 * The order is the order of preference: units are used when there are no hours.
 */
const timeSystems = ['Hours', 'Units'] as const
const makerLists = [
  'SeparateMaterialHours',
  'SeparateMaterialUnits',
  'IncludedMaterialHours',
  'IncludedMaterialUnits',
] as const

export interface PositionDetails {
  work?: (Lists<(typeof timeSystems)[number]> & { _show?: boolean | string }) | null
  lacquer?: {
    EuroLacquer?: Lists<(typeof timeSystems)[number]> | null
    ManufacturerSpecific?: Lists<(typeof makerLists)[number]> | null
  } | null
}

/**
 * The field is the key into the row and also gives the cell its class name; the title is a message
 * key.
 */
export type DetailColumn = [field: string, title: string, width?: number, alignment?: 'center' | 'right']

const processNo: DetailColumn = ['processNo', 'vehicleRepair.lbl.processNumber', 90, 'center']
const description: DetailColumn = ['description', 'vehicleRepair.lbl.processName']
const time: DetailColumn = ['timeHours', 'vehicleRepair.lbl.workingTime', 90, 'right']

const workColumns: DetailColumn[] = [
  ['repairCode', 'vehicleRepair.lbl.repairCodeAbbr', 20, 'center'],
  processNo,
  ['jobNo', 'vehicleRepair.lbl.workingPositionNumber', 100, 'center'],
  description,
  ['workType', 'vehicleRepair.lbl.workingType', 90, 'center'],
  ['workLevel', 'vehicleRepair.lbl.workingLevel', 20, 'center'],
  time,
]

export const lacquerColumns: DetailColumn[] = [
  processNo,
  description,
  ['lacquerLevelDesc', 'vehicleRepair.lbl.lacquerLevel', 160, 'center'],
  time,
]

/**
 * Gives the rows of the first list that has some, and undefined if none has. Lists are not merged:
 * with empty `Hours` and one row in `Units`, the row of `Units` is the result.
 */
const firstFilled = <Name extends string>(lists: Lists<Name> | null | undefined, names: readonly Name[]) =>
  names.map((name) => lists?.[name]?.listData).find((rows) => rows?.length)

/** Adds the tables that have rows to an element of the page. A single one needs no caption. */
export function showPositionDetails(
  holder: HTMLElement,
  { work, lacquer }: PositionDetails,
  paintColumns = lacquerColumns,
  columnsOfWork = workColumns,
): void {
  // The flag may come as a boolean or as text, so it is compared as text. A missing flag becomes
  // 'undefined' and hides the work.
  const workRows = String(work?._show) === 'true' && firstFilled(work, timeSystems)
  // The maker's own lists are used when `EuroLacquer` has no rows. The flag of the work has no say
  // here.
  const paintRows =
    firstFilled(lacquer?.EuroLacquer, timeSystems) ?? firstFilled(lacquer?.ManufacturerSpecific, makerLists)

  // The caption depends on both row sets, so both must be worked out before the first call.
  function show(id: string, caption: string, rows: DetailRow[], columns: DetailColumn[]): void {
    const section = createElement(
      markup`<section class="italiaPositionDetails">${Boolean(workRows && paintRows) && markup`<h3>${message(caption)}</h3>`}<table id="${id}"></table></section>`,
    )
    holder.append(section)
    // Ordering is off, so the rows stay as the server sent them. The column `timeHours` gets a
    // width of 90px and the classes `dt-right ofTimeHours`; `description` has neither width nor
    // alignment and gets `dt-left ofDescription`.
    createGrid(section.querySelector('table')!, {
      rows,
      ordering: false,
      columns: columns.map(([data, title, width, alignment]) => ({
        data,
        title: message(title),
        ...(width && { width: `${width}px` }),
        className: `dt-${alignment ?? 'left'} of${data.charAt(0).toUpperCase()}${data.slice(1)}`,
      })),
    })
  }
  if (workRows) show('tblItInfoWork', 'vehicleRepair.lbl.remuneration', workRows, columnsOfWork)
  if (paintRows) show('tblItInfoLacquer', 'vehicleRepair.lbl.lacquering', paintRows, paintColumns)
}
