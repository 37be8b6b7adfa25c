import { use } from '../../../modules.ts'
import { isEditable } from '../../controller/positionsController/copies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { commonFieldData } from '../../model/commonFieldData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { isOnPage } from '../damageScope/editing.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { fieldsInRow, fieldsInRows } from './columns.ts'
import { endSearch, showRows } from './filtering.ts'
import { codeId, createHtmlForRow, prefixOf, rowId } from './rowCells.ts'
import { manualTable, type ManualTable } from './types.ts'

const controller = () => use('zod.controller.positionsController')

/** The store doesn't know the position yet. */
export const isNewRow = (position: RepairPosition): boolean =>
  manualTable.modifiedPositions[position.internalId!] === position && !isEditable(position)

/** Nothing is lost with a new row in which nobody has typed, such as the one that Tab began after the last. */
export function isBlank(internalId: number): boolean {
  if (!isNewRow(manualTable.getPosById(internalId))) return false
  const inputs = document.getElementById(rowId(internalId))?.querySelectorAll('input') ?? []
  return [...inputs].every(({ id, value }) => id.endsWith('_workNumber') || !value.trim())
}

/** Where the store will go on, as long as nothing else is added. */
export const findNextId = (): number =>
  Math.max(positionsData.allPositions.length, ...Object.keys(manualTable.modifiedPositions).map((id) => Number(id) + 1))

/** What is missing in new work is pointed out once the user wants to save it. */
export const pointOutMissing = (isWanted: boolean): void =>
  void manualTable.element!.classList.toggle('minimalRefused', isWanted)

/** Deductions that only the details of some work have. Previous damage that is deducted in full is shown beside a repair, too. */
const ownDeductions = ['preDamagePercentage', 'preDamageFlatValue', 'wearAdditional', 'wearAge', 'wearMileage'] as const

const focusName = (position: RepairPosition): void =>
  document.getElementById(`${prefixOf(position)}processNameDamageScope`)?.focus()

export function askForName(position: RepairPosition): void {
  pointOutMissing(true)
  focusName(position)
}

export const newRows = {
  addToModifiedPosition(position) {
    const { modifiedPositions } = manualTable
    const id = position.internalId!
    return (modifiedPositions[id] ??= controller().getPositionForModification(id) ?? position)
  },

  isNewPositionPossible: () => manualTable.errorPositions.length === 0 && !configurationData.readOnly,

  createNewPosition() {
    if (!manualTable.isNewPositionPossible()) return
    const internalId = findNextId()
    const workPositionNumber = manualTable.getNextWorkNumber(internalId)
    const position = { ...controller().createNewManualPosition('E'), internalId, workPositionNumber }
    manualTable.modifiedPositions[internalId] = position
    manualTable.fieldStates[internalId] = { repairCode: 'M', workPositionNumber: 'M' }
    manualTable.addRowToTable(position)
    // Nobody could fill in a row that a filter hides.
    endSearch()
    if (!manualTable.selectedTypes.includes(inputTypes.MANUAL)) manualTable.selectedTypes = []
    showRows()
    pointOutMissing(false)
    manualTable.updatePositionState(internalId)
    manualTable.updateFilterButtons()
    focusName(position)
  },

  changedRc(internalId) {
    const position = manualTable.getPosById(internalId)
    const code = (document.getElementById(codeId(internalId)) as HTMLSelectElement).value
    const changed = manualTable.addToModifiedPosition(position)
    changed.repairCode = code
    changed.workPositionNumber ??= position.workPositionNumber ?? manualTable.getNextWorkNumber(internalId)
    manualTable.fieldStates[internalId] = { repairCode: 'M' }

    // Of the former work only its name and number hold for the new one.
    const { processName, workPositionNumber } = changed
    const fresh: RepairPosition = controller().createNewManualPosition(code)
    const empty: RepairPosition = { ...fresh, type: changed.type, internalId, processName, workPositionNumber }
    document.getElementById(rowId(internalId))!.replaceWith(createHtmlForRow(empty))
    // What the new work has no field for would count unseen: a quantity, too, that only the details of the former work show.
    for (const member of [...fieldsInRows().map((name) => commonFieldData[name].field), ...ownDeductions])
      if (member) changed[member] = empty[member] ?? null
    pointOutMissing(false)
    for (const field of fieldsInRow(changed))
      if (isOnPage(prefixOf(changed) + field)) inputHelper.submitField(field, prefixOf(changed), changed)
    manualTable.initRow(changed)

    const select = document.getElementById(codeId(internalId))!
    select.classList.add(modifiedClass)
    select.focus()
    manualTable.checkNamesakes(changed)
  },
} satisfies Partial<ManualTable>
