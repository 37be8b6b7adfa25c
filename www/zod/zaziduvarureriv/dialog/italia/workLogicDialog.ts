/*
 * Runs the dialog for the Italian work logic. Opening it first saves the calculation, then asks
 * the server for its lists, and draws the form from those lists and the stored corrections. The
 * form changes the same choices object that the dialog holds, so OK reads the boxes from memory
 * and takes just the indirect time from its input. OK then writes positions and cost rate flags,
 * and reports a change once for both.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { activityRelatedController } from '../../controller/activityRelatedController.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import { asItCounts } from '../../controller/positionsController/italiaOverwrites.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { ResultTabDialog } from './resultTabDialog.ts'
import { drawForm, indirectId, indirectLabel, revealIndirectTime, serveForm } from './workLogicDialog/form.ts'
import { readCurrentPositionsData, type Choices, type WorkLogicData } from './workLogicDialog/rules.ts'
import { corrections, savePositions, updateCostRates } from './workLogicDialog/storing.ts'

/** Null when the user has been told of a failure. */
async function fetchData(): Promise<WorkLogicData | null> {
  // The server makes its lists from the positions that it has.
  const outcome = await use('zod.controller.calculationController').save()
  // Null makes open() close the dialog instead of drawing it. A failed request below ends in null
  // too.
  if (outcome === 'failed' || outcome === 'refused') return null
  const calcType = calculationResultData.defaultCalculationResult
  return zavInstance
    .ajaxCall<WorkLogicData>(
      { componentName: REMOTE_HELPER, action: 'getItaliaWorkLogicData', calcType },
      { type: 'POST', dataType: 'json', global: false },
    )
    .catch(() => null)
}

/** Which surcharges and deductions of the Italian work logic apply, and to which parts. */
class WorkLogicDialog extends ResultTabDialog {
  workLogicData: WorkLogicData = {}
  #choices!: Choices

  showWorkLogicDialog(): void {
    const title = message('solvenra.lbl.worklogic.title')
    this.show({ title, cancelId: 'btnWlCancel', okId: 'btnWlOK', width: 700, height: 680 })
  }

  open(): void {
    fetchData()
      .then(this.whileOpen((data) => (data ? this.openWithData(data) : this.closeDialog())))
      .catch(reportFailure)
  }

  openWithData(data: WorkLogicData): void {
    this.workLogicData = data
    // The choices must be read before the form is drawn, since drawing, the form's listeners and
    // saveChanges() all work on this one object.
    this.#choices = readCurrentPositionsData(corrections().map(asItCounts), data)
    serveForm(this.fill(drawForm(this.#choices, data)), this.#choices, data)
  }

  saveChanges(): boolean {
    // The copy takes the typed indirect time, so a refused OK leaves the held choices as they
    // were. It is shallow: `isOn` and `selected` are still the objects that the form changes.
    const choices = { ...this.#choices }
    const error = inputHelper.submitTimeInput(choices, indirectId, 'commonTimesIndirect', indirectLabel)
    inputHelper.setInvalid(indirectId, error !== null)
    if (error) revealIndirectTime(this.$dialog!)
    if (this.refuses(error ? [error] : [])) return false

    // Both calls stand in one array, so the flags are written also when no position has changed.
    const [hasNewPositions, hasNewFlags] = [savePositions(choices, this.workLogicData), updateCostRates(choices)]
    // Rates that are sent without need would undo what others have changed since.
    if (hasNewFlags) activityRelatedController.setModified()
    if (hasNewPositions || hasNewFlags) use('zod.controller.mainEventController').positionsModified(true)
    return true
  }
}

export const workLogicDialog = new WorkLogicDialog()

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.workLogicDialog': typeof workLogicDialog
  }
}
