/*
 * Describes the columns of the three hit tables for DataTables. tableOptions holds functions,
 * which HitTable calls when it makes a table, so titles are translated at that moment. Most cells
 * come from renderer, which gets the whole row and returns markup for display and folded plain
 * text for sorting. Names in the table of the shown group depend on partSearch.currentGroup at the
 * time of drawing.
 */
import type { Options } from 'datatables.net'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { FoundPart } from '../../controller/mobileController/types.ts'
import { hitColumns, nameOfGroup } from '../../dialog/partSearchDialog/columns.ts'
import type { ConstructionGroup, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { renderers } from '../../util/dataTableHelper/renderers.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { foldText, formatDvns, namesInGroup, nameText } from './matching.ts'
import { partSearch, type TableName } from './types.ts'

const { renderString } = renderers

/** Draws a cell from its whole row, and sorts it by a text, in which umlauts stand with their letters. */
const renderer =
  <Row>(draw: (row: Row) => Markup, text: (row: Row) => string) =>
  (_value: unknown, purpose: string, row: Row): Markup | string =>
    purpose === 'display' ? draw(row) : foldText(text(row))

/**
 * Sorting compares texts, so the number is padded to six digits: "000950" comes before "001200",
 * whereas "950" would come after "1200". The left number counts before the right one, and a part
 * with neither sorts as "000000".
 */
const renderDvns = renderer<FoundPart>(
  (part) => markup`${formatDvns(part)}`,
  ({ dvnLeft, dvnRight }) => String(dvnLeft ?? dvnRight ?? '').padStart(6, '0'),
)

/**
 * Replaces the first @, so "A@B" reads "A / B". A hit without a description gives an empty text.
 */
const nameOfHit = ({ desc }: FoundPart): string => desc?.replace('@', ' / ') ?? ''
const formatNames = renderer((hit: FoundPart) => markup`${nameOfHit(hit)}`, nameOfHit)

function drawGroup({ name, diversions }: ConstructionGroup): Markup {
  // An empty array is truthy, so arrays are judged by their length and other values by Boolean.
  const isDivergent = Array.isArray(diversions) ? diversions.length > 0 : Boolean(diversions)
  const title = 'zozavarudu.lbl.divergentVehicles'
  const warning =
    isDivergent && formattingHelper.getSvgImage('buttons', 'btnZidadInvalid', { title, cssClass: 'zidAdHitWarning' })
  return markup`${warning}${formattingHelper.getNameWithConstructionTime(name)}`
}

/** An occurrence on both sides has neither of them greyed. */
const drawNames = (part: SelectablePart): Markup =>
  markup`${namesInGroup(part, partSearch.currentGroup).map(
    ({ desc, side }) => markup`<p>${formattingHelper.formatPartName(desc, side === 'B' ? null : side)}</p>`,
  )}`

/** The list only lets the user see all of them. */
const drawChoice = (texts: string[], label: string): Markup =>
  texts.length > 1
    ? markup`<select class="zidAdInputTableCell" tabindex="-1" aria-label="${message(label)}">${texts.map(
        (text) => markup`<option>${text}</option>`,
      )}</select>`
    : markup`${texts[0]}`

/**
 * Keys without a known name are dropped. The single group steps in when the hit has no list at
 * all, not when its list turns out empty.
 */
const groupNamesOf = ({ group, groups }: FoundPart): string[] =>
  groups?.filter((key) => vehicleDependentData.groupNamesById[key]).map(nameOfGroup) ?? [nameOfGroup(group)]

const formatConstGrp = renderer<FoundPart>(
  (hit) => drawChoice(groupNamesOf(hit), 'vehicleRepair.lbl.constructionGroup'),
  (hit) => groupNamesOf(hit).join(', '),
)

/**
 * "A1, B2" becomes a list of two options, while sorting uses the text as it came.
 */
const formatPartNos = renderer<FoundPart>(
  ({ partNos }) =>
    drawChoice(partNos?.split(',').map((number) => number.trim()) ?? [], 'vehicleRepair.lbl.sparePartNumber'),
  ({ partNos }) => partNos ?? '',
)

/**
 * With data set to null the library hands over the whole row instead of one value. The further
 * options are spread last, so a column can name its own field, as the one for partNo does.
 */
const column = (title: string, render: unknown, more: object = {}) => ({
  title: message(title),
  data: null,
  defaultContent: '',
  render,
  ...more,
})

export const tableOptions = {
  constGroups: () => ({
    columns: [
      column(
        'vehicleRepair.lbl.constructionGroup',
        renderer(drawGroup, ({ name }) => name),
      ),
    ],
    order: [[0, 'asc']],
  }),
  // The order counts columns from zero, so the rows start sorted by name, not by number.
  inGroup: () => ({
    columns: [
      column('vehicleRepair.lbl.processNumber', renderDvns, { width: '80px', className: 'dt-center' }),
      column(
        'vehicleRepair.lbl.processName',
        renderer(drawNames, (part) => nameText(part, partSearch.currentGroup)),
      ),
      column('vehicleRepair.lbl.sparePartNumber', renderString, { data: 'partNo', width: '80px' }),
    ],
    order: [[1, 'asc']],
  }),
  // The columns themselves come from the search dialog, and just the four formatters are supplied
  // here.
  allGroups: () => ({
    columns: hitColumns({ formatDvns: renderDvns, formatNames, formatConstGrp, formatPartNos }),
    order: [[1, 'asc']],
  }),
} as Record<TableName, () => Options>
