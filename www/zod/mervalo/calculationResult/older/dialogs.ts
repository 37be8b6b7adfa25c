/** The members that open a dialog. Each is fetched when it is first needed; they settle when it is open, or the user knows why not. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { load } from '../../../modules.ts'
import { redrawDepreciation } from './chapters/depreciation.ts'

export const dialogs = {
  /** `tableId` names the grid in which the row has that index. */
  searchPart: (
    searchValue: string | null,
    rc: string,
    dvn: number | string,
    rowIndex: string,
    tableId = 'tblSparePartMain',
  ): Promise<void> =>
    import('./partSearch/dialog.ts')
      .then(({ openPartSearch }) => openPartSearch(searchValue, { rc, dvn, rowIndex, tableId }))
      .catch(reportFailure),

  openEditEvalRelevantData: (): Promise<void> =>
    import('./evalDialog.ts').then(({ openEvalDialog }) => openEvalDialog()).catch(reportFailure),

  /** With an address it is a request to the support. A draft is saved as a file, without a dialog. */
  sendEmailFiles: (supportAddress?: string | null, asDraft = false): Promise<void> =>
    load('calcResult.dialog.sendMailDialog')
      .then((dialog) => dialog.sendEmailFiles(supportAddress, asDraft, undefined, dialog.looks.older))
      .catch(reportFailure),

  showDepreciationDialog: (): Promise<void> =>
    load('calcResult.dialog.depreciationCalculationWidget')
      .then((widget) => {
        widget.renderDepreciationChapter = redrawDepreciation
        return widget.showDepreciationCalculationDialog()
      })
      .catch(reportFailure),
}
