/*
 * Lets the user tick the rows of the floating calculation result. Opening closes an earlier list
 * and ticks the rows that `layoutData.stickyCalcRows` holds at that moment, leaving out those of
 * the evaluation where it is not allowed. Saving turns the ticks back into that value, then has
 * the layout resize the result and save.
 */
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { choiceOfRows, isRowChosen, stickyLabels, type StickyRowId } from '../model/layoutData/stickyRows.ts'
import { openCheckList, type CheckList } from './checkList.ts'

const labels = { ...stickyLabels, parts: 'vehicleRepair.lbl.calculationResultPageRiskPart' }
const ids = Object.keys(labels) as StickyRowId[]

let list: CheckList<StickyRowId> | null = null

/** Which totals the floating result shows. */
export const editStickyResultDialog = {
  showEditStickyResultDialog(): void {
    editStickyResultDialog.closeDialog()
    list = openCheckList({
      title: 'zozavarudu.lbl.editStickyResult',
      height: 430,
      entries: ids
        .filter((id) => configurationData.evaluationAllowed || !id.startsWith('evalValue'))
        .map((id) => ({ id, label: labels[id], isChecked: isRowChosen(layoutData.stickyCalcRows, id) })),
      save: editStickyResultDialog.saveChanges,
    })
  },

  saveChanges(): boolean {
    const ticks = list!.read()
    // Goes through `ids` and not through the ticks, so the rows are handed over in the order of
    // `labels`.
    layoutData.stickyCalcRows = choiceOfRows(ids.filter((id) => ticks[id]))
    const layout = use('zod.view.mainLayout')
    layout.resizeStickyCalcResult()
    layout.saveLayout()
    return true
  },

  closeDialog: (): void => list?.dialog.close(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.editStickyResultDialog': typeof editStickyResultDialog
  }
}
