/** The table of a block: its kind, its header and its rows. */
import { noMarkup, setMarkup } from '../../../global/markup.ts'
import { calculationResultLayoutData } from '../../model/calculationResultLayoutData.ts'
import type {
  BlockLayout,
  PredefinedRow,
  ResultBlock,
  ResultTree,
  RowStyle,
  SelectionKind,
} from '../../model/records.ts'
import { capitalize } from '../inputHelper/texts.ts'
import { addCell, fillCell, fillListCell, styleCell, type Column } from './cells.ts'
import { addColumnResize } from './columnResize.ts'
import { withCombinations } from './combinations.ts'
import { renderer } from './state.ts'
import { formatField, formatText, STYLE_TABLE_CELL, STYLE_TABLE_HEADER } from './text.ts'

const { fieldDefaults } = calculationResultLayoutData

const tableClasses: Record<string, string | undefined> = {
  summary: 'calcResultSummaryTable',
  summaryWithoutHeader: 'calcResultSummaryTable',
  info: 'calcResultInfoTable',
  wages: 'calcResultWagesTable',
}

/**
 * Fields without defaults are dropped, but each column keeps its position in the full list. Of
 * three fields with an unknown second one, columns 0 and 2 remain, and predefined rows still find
 * their texts.
 */
function columnsOf(fields: readonly string[], result: ResultTree, data: ResultBlock): Column[] {
  return fields.flatMap((field, position) => {
    const defaults = fieldDefaults[field]
    if (!defaults) return []
    const heading = formatText(defaults.label ?? `{l_${field}}`, result, data, STYLE_TABLE_HEADER)
    // A span outside the document turns the heading into plain text, which the column keeps beside
    // the marked-up heading.
    const label = document.createElement('span')
    setMarkup(label, heading ?? noMarkup)
    return { ...defaults, field, position, heading, headingText: label.textContent }
  })
}

function addHeader(table: HTMLTableElement, columns: Column[], name: string | null, selection?: SelectionKind): void {
  const row = table.createTHead().insertRow()
  // The selection column belongs to no field, so its header cell is added by hand, in front of the
  // others as in the rows.
  if (selection) {
    const cell = addCell(row, { width: selection === 'riskParts' || selection === 'ext' ? '70px' : '40px' }, 'th')
    cell.id = `${name}.table.header.selection`
    fillCell(cell, null)
  }
  for (const column of columns) {
    const cell = addCell(row, column, 'th')
    cell.classList.toggle('calcResultIndent', column.field.includes('Indent'))
    fillCell(cell, column.heading)
  }
}

/** Leaves out the rows that have nothing to show, and says whether any is left. */
export function addPredefinedRowsToTable(
  body: HTMLTableSectionElement,
  { rows, fields, tableType }: { rows: readonly PredefinedRow[]; fields: readonly string[]; tableType?: string },
  result: ResultTree,
  data: ResultBlock,
): boolean {
  // The body may hold rows already, so the answer at the end counts only those added here.
  const before = body.rows.length
  const columns = rows.length > 0 ? columnsOf(fields, result, data) : []
  for (const entries of rows) {
    // A row may open with a style object that belongs to no column. It is cut off so that the
    // texts line up with the positions: [style, "A", "B"] gives "A" at 0 and "B" at 1.
    const hasStyle = typeof entries[0] === 'object' && entries[0] !== null
    const texts = entries.slice(hasStyle ? 1 : 0)
    const contents = columns.map(({ position }) => {
      const text = texts[position]
      return typeof text === 'string' ? formatText(text, result, data, STYLE_TABLE_CELL) : null
    })
    // One text is enough to keep a row, and its other cells then stay empty.
    if (!contents.some(Boolean)) continue
    const row = body.insertRow()
    for (const [index, column] of columns.entries()) {
      // In an info table, which has no header row, the first cell of each row is its heading.
      const cell = addCell(row, column, tableType === 'info' && index === 0 ? 'th' : 'td')
      if (hasStyle) styleCell(cell, entries[0] as RowStyle)
      fillCell(cell, contents[index]!)
    }
  }
  return body.rows.length > before
}

function addListRows(
  body: HTMLTableSectionElement,
  columns: Column[],
  result: ResultTree,
  data: ResultBlock,
  { tableType, selection }: { tableType?: string; selection?: SelectionKind },
): void {
  // The index is passed on as rowIndex and counts in the list of this data. For parts that is the
  // list with the contained rows already in it.
  for (const [index, record] of (data.listData ?? []).entries()) {
    const row = body.appendChild(document.createElement('tr'))
    row.classList.toggle('calcResultOptional', Number(record.optional) === 1)
    // Starts folded away. The button of combinationButton finds these rows through data-forcombi,
    // so the key must be the one it was made with.
    if (record.forCombi) {
      row.dataset.forcombi = record.forCombi
      row.classList.add('calcResultForCombi')
      row.hidden = true
    }
    if (selection)
      renderer.posSelRenderer?.(addCell(row, { class: 'calcResultCentered', width: '40px' }), selection, record)
    for (const [position, column] of columns.entries()) {
      const cell = addCell(row, column, tableType === 'info' && position === 0 ? 'th' : 'td')
      // A column with a value of its own is worked out as a text for this row; otherwise the
      // record's field is shown.
      const text = column.value
        ? formatText(column.value, result, data, STYLE_TABLE_CELL, { rowIndex: index })
        : formatField(record, column.field)
      fillListCell(cell, column, record, text)
    }
  }
}

interface TableLayout {
  /** Of the block. */
  name: string | null
  /**
   * Decides the table type where it names one, ahead of columnsLayout.
   */
  layout: BlockLayout
  /** Gives columns and rows. */
  columnsLayout: BlockLayout
}

/** A table without rows is not drawn. */
export function renderTable(element: Element, layouts: TableLayout, result: ResultTree, data: ResultBlock): void {
  const { name, layout, columnsLayout } = layouts
  const { table: fields = [], tableSelection, tableRowsStart, tableRows, tableRowsEnd } = columnsLayout
  // Predefined rows may still turn out empty, so this spares the work only where there is nothing
  // to try. The check on the body further down settles the rest.
  if (!tableRowsStart && !tableRows && !tableRowsEnd && !data.listData?.length) return
  const tableType = layout.tableType ?? columnsLayout.tableType
  // The column exists only while a host fills it, so header and rows both go by this value.
  const selection = renderer.posSelRenderer ? tableSelection : undefined
  const columns = columnsOf(fields, result, data)

  const table = document.createElement('table')
  table.className = tableClasses[tableType ?? ''] ?? 'calcResultTable'
  // A selection kind names the table, otherwise the block does, without its dots: "A.B" gives
  // tblAB.
  const idEnding = tableSelection ? capitalize(tableSelection) : name?.replaceAll('.', '')
  if (idEnding) table.id = `tbl${idEnding}`
  if (tableType !== 'info' && !tableType?.includes('WithoutHeader')) addHeader(table, columns, name, selection)

  const body = table.createTBody()
  const addPredefined = (rows: readonly PredefinedRow[] = []): boolean =>
    addPredefinedRowsToTable(body, { rows, fields, tableType }, result, data)
  addPredefined(tableRowsStart)
  // Predefined rows take the place of the list, so listData is not drawn in such a table, even if
  // each of these rows is left out.
  if (tableRows) addPredefined(tableRows)
  else
    addListRows(body, columns, result, tableSelection === 'parts' ? withCombinations(data, result) : data, {
      tableType,
      selection,
    })
  addPredefined(tableRowsEnd)

  // The table is still outside the document here, so returning leaves no trace of it.
  if (body.rows.length === 0) return
  element.append(table)
  // Tables of the special kinds have other classes and keep fixed columns.
  if (table.className === 'calcResultTable') addColumnResize(table)
}
