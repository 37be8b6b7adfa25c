/** Turns the edits of the table into changes of the store: all of them, or none. */
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { keepTyped } from '../../controller/mobileController/typedResult.ts'
import { browserData } from '../../model/browserData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { calcResultPositions, emptyTable } from '../calcResultPositions/types.ts'
import { mark, validateItaliaPosition } from './checks.ts'
import { dvnOf, kindOf } from './columns.ts'
import { editsOf } from './edits.ts'
import { typedText } from './inputs.ts'
import { removeItaliaPosition } from './rowRemoval.ts'
import { saveItaliaPosition, storedPositionsOf } from './rowWriting.ts'

/** A typed line is known by its description. The first row with one keeps it. */
function repeatedLines(staying: number[]): number[] {
  const { rows } = calcResultPositions.table
  const lines = staying.filter((index) => ['E', '/'].includes(kindOf(rows[index]!)) && !dvnOf(rows[index]!))
  const names = lines.map((index) =>
    typedText('description', index)
      .replace(/^[\s#]+/, '')
      .toUpperCase(),
  )
  return lines.filter((_, at) => names[at] && names.indexOf(names[at]) < at)
}

/** Shows the errors, if there are any. */
function mayBeSaved(staying: number[], edited: number[]): boolean {
  const { withErrors, body } = calcResultPositions.table
  if (withErrors.some((index) => staying.includes(index))) {
    body!.querySelector('.zidAdInputInvalid')?.scrollIntoView({ block: 'center' })
    dialogHelper.showMessage('vehicleRepair.lbl.positions.errors', 'vehicleRepair.message.errorTitle')
    return false
  }
  const repeated = edited.length > 0 ? repeatedLines(staying) : []
  const errors = staying.flatMap((index) => {
    const own = edited.includes(index) ? validateItaliaPosition(index) : []
    if (!repeated.includes(index)) return own
    mark('description', index, 'E')
    return [...own, message('vehicleRepair.message.doubleManualPosition')]
  })
  if (errors.length > 0) dialogHelper.showValidationErrors(errors)
  return errors.length === 0
}

function write(removed: number[]): boolean {
  const { rows, delivered, modified, waiting } = calcResultPositions.table
  const staying = [...rows.keys()].filter((index) => !removed.includes(index))
  const added = staying.filter((index) => index >= delivered.length)
  const edited = [...new Set([...modified, ...added])].filter((index) => staying.includes(index))
  if (!mayBeSaved(staying, edited)) return false

  // Looked up before anything is written: one line may take the name that another gives up.
  const stored = edited.map((index) => storedPositionsOf(rows[index]!))
  for (const index of removed) removeItaliaPosition(rows[index]!)
  for (const [at, index] of edited.entries()) saveItaliaPosition(rows[index]!, index, editsOf(index), stored[at]!)
  // The rows no longer match the store, and must not be written a second time.
  calcResultPositions.table = { ...emptyTable(), waiting }
  void keepTyped('rows', waiting)
  calcResultPositions.showThrobber()
  // The app calculates only when it is asked to, and shows that it has to be.
  if (browserData.mobileMode) calcResultPositions.currentContent = ''
  return true
}

export function saveItaliaPositions(): boolean {
  if (!calcResultPositions.isUndoPossible()) return true
  if (!write([])) return false
  use('zod.controller.mainEventController').positionsModified(true)
  return true
}

export function removeItaliaPositions(): boolean {
  const { selected } = calcResultPositions.table
  if (selected.length === 0 || !write(selected)) return false
  const calculation = use('zod.controller.calculationController')
  calculation.startSaveBatch()
  loaded('zod.presenter.calcResultSummary')?.saveModifications()
  calculation.endSaveBatch()
  use('zod.controller.mainEventController').positionsModified(true)
  return true
}
