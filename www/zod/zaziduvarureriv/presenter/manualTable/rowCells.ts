/*
 * Builds the table row of one position and defines the ids by which row, inputs and position find
 * each other again. createHtmlForRow walks through the columns and lets fillCell choose between
 * buttons, the dropdown of repair codes, a computed time and inputs. The row it returns is not in
 * the document yet; the caller inserts it and then calls initRow, which looks up elements by id.
 * Clicks on the buttons come back through the actions defined at the end.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { DropdownEntry, FieldName } from '../../model/fields.ts'
import type { RepairCode, RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { completeCell } from '../damageScope/columns.ts'
import { canBeOpened } from '../damageScope/opening.ts'
import { valuesOfRepair } from '../damageScope/hailRows.ts'
import { nameCheckbox } from '../damageScope/rowCells.ts'
import { hailTime } from '../damageScope/textCells.ts'
import { fieldsInCell, fieldsOf, isOfDents, titleOf, type Column, type ColumnName } from './columns.ts'
import { manualTable } from './types.ts'

/** The ids of a row's inputs begin so. */
export const prefixOf = ({ internalId }: RepairPosition): string => `minimal_${internalId}_`
/**
 * Rows hidden by a filter are included, so callers that want the visible ones must sort them out.
 * The result is a copy, which allows removing rows while looping over it.
 */
export const getTableRows = (): HTMLTableRowElement[] => [
  ...manualTable.element!.querySelectorAll<HTMLTableRowElement>('#minimalTable tbody > tr'),
]

/**
 * getIdFromRow reads the number back as the third part between underscores: "row_minimal_7" gives
 * 7. Both must change together.
 */
export const rowId = (internalId: number): string => `row_minimal_${internalId}`
/** The row may be given by anything in it. */
export const getIdFromRow = (element: Element): number => Number(element.closest('tr')!.id.split('_')[2])
/**
 * This id doesn't begin like those of the other inputs, so searches for "minimal_" pass over the
 * dropdown.
 */
export const codeId = (internalId: number): string => `zidAdExtSelRcDropdown_${internalId}`

const manRcs: readonly RepairCode[] = 'E I / A L M N P S T D Z R'.split(' ')
/** With the newer way to enter risks, such work is an extension of another position. */
export const offeredCodes = (): RepairCode[] =>
  manRcs.filter((code) => code !== 'R' || !configurationData.newRiskExtension)
export const describeCode = (code: RepairCode): string => message(`zozavarudu.lbl.repairCodes.info.${code}`)

function createEditButton(position: RepairPosition): Markup {
  const id = position.internalId!
  // The name must be one of the actions defined below, which receive the position's number as
  // their first argument.
  const button = (icon: string, title: string, name: string): Markup =>
    formattingHelper.getSvgImage('buttons', icon, {
      title,
      cssClass: browserData.touch ? 'btnFlat32' : 'btnFlat24',
      click: action(`manualTable.${name}`, id),
    })
  // Moving changes work numbers, so the buttons are left out when the table is read-only or the
  // position has no field for the number.
  const isMovable = !configurationData.readOnly && fieldsOf(position).includes('workNumber')
  return markup`<div class="centerTd">${inputHelper.createCheckboxButton(`zidAdDS_sel_${id}`, null, { inline: true, cssClass: 'zidAdDamageScopeButton' })}${canBeOpened(position) && button('btnEdit', 'vehicleRepair.lbl.positions.edit', 'editPosition')}${
    isMovable &&
    markup`<span class="minimal_moveBtns">${button('btnZidadManualTableUp', 'vehicleRepair.lbl.positions.moveUp', 'moveUp')}${button(
      'btnZidadManualTableDown',
      'vehicleRepair.lbl.positions.moveDown',
      'moveDown',
    )}</span>`
  }</div>`
}

function createRepairCodeSelection({ internalId, repairCode }: RepairPosition): Markup {
  // The filter behind this makes a new array each time, so adding a code below doesn't alter the
  // list for other rows.
  const codes = offeredCodes()
  // What another way of input has given a position stays as it is.
  if (repairCode && !codes.includes(repairCode)) codes.push(repairCode)
  // Value and text are both the bare code here; createHtmlForRow adds the description to the label
  // later.
  const entries = codes.map((code): DropdownEntry => [code, code])
  const { readOnly } = configurationData
  return inputHelper.createDropdown(codeId(internalId!), {
    cssClass: 'minimalSelRepairCode',
    value: repairCode,
    entries,
    disabled: readOnly,
    defaultValue: 'E',
  })
}

/**
 * A column may show its alternative field for some kinds of work. If the position has neither, the
 * result is undefined and the cell stays empty.
 */
const getInputObject = (name: ColumnName, { alternative }: Column, position: RepairPosition): FieldName | undefined =>
  fieldsOf(position).find((field) => field === name || field === alternative)

function createInputs(field: FieldName, { withUnits }: Column, position: RepairPosition): Markup {
  const fields = fieldsInCell(field, position)
  // More than one field in a cell means a kind of time together with its amount. The kind is then
  // mandatory and has no unit, while the other field shows one. A field that stands alone follows
  // the column's own setting.
  const isTime = fields.length > 1
  const inputs = fields.map((each) => {
    const isKind = isTime && each === field
    const hasUnit = isTime ? !isKind : withUnits
    const prefix = prefixOf(position)
    return inputHelper.createFieldHtml(each, prefix, position, {
      mandatory: isKind,
      isInTable: true,
      appendUnits: hasUnit,
    })
  })
  const cover = field === 'processNameDamageScope' && markup`<span class="minimalName" aria-hidden="true"></span>`
  return markup`<div class="${isTime ? 'TimeTypeTd' : 'minimalInput'}">${inputs}${cover}</div>`
}

/** An input has one line, and the side of a part stands at the end of its name. Unless somebody types there, the whole name covers it. */
export function coverName(position: RepairPosition): void {
  const input = document.getElementById(`${prefixOf(position)}processNameDamageScope`) as HTMLInputElement | null
  const cover = input?.closest('td')!.querySelector('.minimalName')
  if (cover) cover.textContent = input!.value
}

/** What is wrong in a row, and whether somebody has typed it so. What a new row merely lacks is told when it is to be saved. */
export type Reasons = Map<string, boolean>

/** Below the name, since most other columns are too narrow for a text. */
export function showReasons(position: RepairPosition, reasons: Reasons): void {
  // The former reasons are removed first, so repeated calls don't pile up, and an empty map just
  // clears them. A row without an input for the name shows none.
  const cell = document.getElementById(`${prefixOf(position)}processNameDamageScope`)?.closest('td')
  cell?.querySelector('.minimalReasons')?.remove()
  if (reasons.size === 0) return
  const lines = [...reasons].map(([text, isTyped]) => markup`<p class="${!isTyped && 'minimalLacking'}">${text}</p>`)
  cell?.append(createElement(markup`<div class="minimalReasons">${lines}</div>`))
}

function fillCell(cell: HTMLElement, name: ColumnName, column: Column, position: RepairPosition): void {
  if (name === 'edit') {
    // This cell is the handle for dragging; initSortable moves the row that it belongs to.
    cell.draggable = !configurationData.readOnly
    return setMarkup(cell, createEditButton(position))
  }
  if (name === 'repairCode') {
    setMarkup(cell, createRepairCodeSelection(position))
    return completeCell(cell, titleOf(name))
  }
  // The time for dents is computed from the repair and shown as text, so this case must come
  // before the search for an input. The title is that of the time, though the column is named
  // after its kind.
  if (name === 'workTimeType' && isOfDents(position)) {
    setMarkup(cell, markup`${hailTime(valuesOfRepair(position))}`)
    return completeCell(cell, titleOf('workTime'))
  }
  const field = getInputObject(name, column, position)
  if (!field) return
  setMarkup(cell, createInputs(field, column, position))
  const fields = fieldsInCell(field, position)
  // In a cell with kind and amount the second field gives the title, otherwise the field itself.
  completeCell(cell, titleOf(fields[1] ?? field))
  // The title of the cell names one field, so the inputs are labelled one by one, each with the
  // title of its own field.
  for (const each of fields)
    for (const input of cell.querySelectorAll(`[id="${prefixOf(position)}${each}Row"] :is(input, select)`))
      input.ariaLabel = titleOf(each)
}

export function createHtmlForRow(position: RepairPosition): HTMLTableRowElement {
  const row = createElement<HTMLTableRowElement>(markup`<tr id="${rowId(position.internalId!)}"></tr>`)
  for (const [name, column] of Object.entries(manualTable.getColumns())) {
    const cell = row.insertCell()
    // The new cell is already counted, so the classes begin with col_1.
    cell.className = `col_${row.cells.length}`
    fillCell(cell, name as ColumnName, column, position)
  }
  // The states must be set before the row is drawn, as createNewPosition and changedRc do;
  // otherwise the row lacks this class.
  if (manualTable.fieldStates[position.internalId!]?.repairCode) row.className = 'minimalNew'
  nameCheckbox(row, { processName: position.processName || message('vehicleRepair.lbl.createNewPosition') })
  // The label changes what the list shows, while the option's value remains the bare code that
  // changedRc reads.
  for (const option of row.querySelectorAll<HTMLOptionElement>('.minimalSelRepairCode > option'))
    option.label = `${option.value}\u2002${describeCode(option.value)}`
  return row
}

defineActions({
  'manualTable.editPosition': ([id]) => manualTable.editPosition(id as number),
  'manualTable.moveUp': ([id]) => manualTable.moveUp(id as number),
  'manualTable.moveDown': ([id]) => manualTable.moveDown(id as number),
})
