/** Building the table, its new rows, selection and undo. */
import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import { createElement } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import { takeTyped } from '../../controller/mobileController/typedResult.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { hooks } from '../calcResult/hooks.ts'
import { redraw } from '../calcResult/sidePanel.ts'
import { invalidProcessesWarning } from '../calcResultPositions/panel.ts'
import { calcResultPositions, emptyTable, isTableShown, type TypedRow } from '../calcResultPositions/types.ts'
import { rowMarkup, tableMarkup } from './cells.ts'
import { checkModifications, enterTexts, listed, updateItaliaButtons } from './checks.ts'
import { dvnOf, type Field } from './columns.ts'
import { isSelectable } from './editRules.ts'
import { inputOf } from './inputs.ts'
import { identityOf, typedRows } from './typedRows.ts'

/** That of the table that was built last. */
let shownBlock: ResultBlock = {}

function select(selected: number[]): void {
  const { table } = calcResultPositions
  // Rows that may not be selected drop out here, so callers can pass whole ranges. The order is
  // kept, because the first entry is the anchor for the next shift-click.
  table.selected = selected.filter((index) => isSelectable(table.rows[index]!))
  for (const [index, row] of [...table.body!.rows].entries()) {
    row.classList.toggle('selected', table.selected.includes(index))
    const box = row.querySelector<HTMLInputElement>('.zidAdItaliaSelect')
    // Setting the box from code fires no input event, so this doesn't call select again.
    if (box) box.checked = table.selected.includes(index)
  }
  updateItaliaButtons()
}

function selectByClick(index: number, { ctrlKey, metaKey, shiftKey }: MouseEvent): void {
  const { selected } = calcResultPositions.table
  const [from = index] = selected
  // Counts from the anchor towards the clicked row, in either direction: from 5 to 3 gives 5, 4,
  // 3. Without a selection the clicked row is its own anchor.
  const range = Array.from({ length: Math.abs(index - from) + 1 }, (_, step) => from + step * Math.sign(index - from))
  if (shiftKey) select(range)
  else if (ctrlKey || metaKey) select(listed(selected, index, !selected.includes(index)))
  else select(selected.length === 1 && from === index ? [] : [index])
}

const indexOf = (target: Element): number => Number(target.closest('tr')!.dataset.row)

function onClick(event: MouseEvent): void {
  const target = event.target as Element
  if (!target.closest('tr')) return
  const index = indexOf(target)
  const row = calcResultPositions.table.rows[index]!
  // The link and the info button come first, so that using them doesn't select the row. Clicks on
  // inputs are left to onInput.
  if (target.closest('.showGroup24')) hooks.dvnLinkFunction(dvnOf(row))
  else if (target.closest('.btnCalculationInfo'))
    use('zod.controller.mainEventController').showItaliaCalcInfo(dvnOf(row))
  else if (!target.closest('input, select, label') && isSelectable(row)) selectByClick(index, event)
}

function onInput(event: Event): void {
  const input = event.target as HTMLInputElement
  const [index, { field }] = [indexOf(input), input.closest('td')!.dataset]
  if (field === 'selection') select(listed(calcResultPositions.table.selected, index, input.checked))
  else checkModifications(field as Field, index)
}

function build(block: ResultBlock): void {
  const { element } = calcResultPositions
  const delivered = block.listData ?? []
  const container = createElement(tableMarkup(block, delivered))
  const body = container.querySelector('tbody')!
  // Listening on the body also covers rows that addRow appends later.
  body.addEventListener('click', onClick)
  body.addEventListener('input', onInput)
  // Kept for addRow, which needs the block for its markup, and for undo, which builds from it
  // again.
  shownBlock = block
  // The rows are a copy, so that added ones don't lengthen the delivered list. Saving recognises
  // added rows by an index from the delivered length upwards.
  calcResultPositions.table = { ...emptyTable(), delivered, rows: [...delivered], body }
  redraw(element, () => {
    if (calculationResultData.invalidProcesses?.length) element.append(invalidProcessesWarning('zidAdItInvalidPos'))
    element.append(container)
  })
}

function addRow(): number {
  const { table } = calcResultPositions
  // Without a process number the row counts as a typed line, in which the edit rules for "E" leave
  // all fields open.
  const row: ResultRow = {
    aggregateComponentType: 'E',
    amount: 1,
    partNo: '',
    description: '',
    discountType: '',
    ...Object.fromEntries(['SR', 'LA', 'VE', 'ME'].map((trade) => [`level${trade}`, '#'])),
  }
  // Push returns the new length, so the index is one less. The markup is appended at the end too,
  // which keeps index and place in the body equal.
  const index = table.rows.push(row) - 1
  table.body!.append(createElement(rowMarkup(shownBlock, row, index)))
  table.hasAddedRows = true
  checkModifications('description', index)
  return index
}

/** Also those that a killed app has left on the device. */
const unsavedRows = (): TypedRow[] => [...(configurationData.readOnly ? [] : takeTyped('rows')), ...typedRows()]

function enter({ identity, texts }: TypedRow): void {
  // A null identity stands for an added row, which is added again. A delivered row is searched in
  // the new result; if it is gone, its typed texts are dropped.
  const index =
    identity === null ? addRow() : calcResultPositions.table.delivered.findIndex((row) => identityOf(row) === identity)
  if (index >= 0) enterTexts(texts, index)
}

/** A result may come while edits wait, as when a part is marked in the drawing beside the table. They go on waiting. */
export function showItaly(block: ResultBlock | undefined): void {
  // Has to come before build, which replaces the table and the inputs that hold the edits.
  const unsaved = unsavedRows()
  build(block ?? {})
  for (const row of unsaved) enter(row)
  updateItaliaButtons()
}

export function createNewItaliaPosition(): void {
  if (!isTableShown() || calcResultPositions.table.rows.length === 0) {
    // Without the Italian table, or with an empty one, there is nowhere to enter these edits. They
    // are collected first and put into the new table after build, which starts from an empty one.
    const waiting = unsavedRows()
    calcResultPositions.currentContent = 'italy'
    build(calculationResultData.italiaPositionsHeader ?? {})
    calcResultPositions.table.waiting = waiting
  }
  const input = inputOf('description', addRow())
  input.focus()
  input.closest('tr')!.scrollIntoView({ block: 'nearest' })
}

export function undoItaliaInput(): void {
  // The edits live only in the inputs, so building from the same block again discards them,
  // together with the added rows.
  build(shownBlock)
  updateItaliaButtons()
}
