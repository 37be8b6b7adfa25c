/** The commands of the menus that belong to no module of their own. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { load, use } from '../../../modules.ts'
import { layoutData } from '../layoutData.ts'

const selectionPage = 'vehicleRepair.graphicalPartSelectionPage'

/** What the web page may bring along for its own tools. */
interface PageTools {
  zavInstance: {
    vinResponse?: unknown
    openDamageReportPopup?(component: string, onOpen: (dialog: HTMLElement) => void): void
  }
}
const page = globalThis as unknown as PageTools

/** The report's own print button gives way to an icon button like those of the part selection's dialogs. */
async function replacePrintButton(dialog: HTMLElement): Promise<void> {
  const dialogHelper = await load('zod.util.dialogHelper')
  const frame = dialog.closest('dialog') ?? dialog.parentElement ?? dialog
  frame.querySelector('#printDmgReport')?.remove()
  dialogHelper.addButton(dialog, 'printDmgReport', 'btnPrint', 'common.lbl.printPage', () =>
    use('vehicleRepair.damageReportPopup').printAndSave(selectionPage).catch(reportFailure),
  )
  dialogHelper.adjustStyles(dialog)
}

export const hasDamageReport = (): boolean => page.zavInstance.openDamageReportPopup !== undefined
/** Then the construction time is the manufacturer's word. */
export const hasVinAnswer = (): boolean => Boolean(page.zavInstance.vinResponse)

export function openDamageReport(): void {
  page.zavInstance.openDamageReportPopup?.(selectionPage, (dialog) => {
    replacePrintButton(dialog).catch(reportFailure)
  })
}

/** Chooses the drawing that stands beside the details. */
export function showOnLeft(graphics: 'zone' | 'hail'): void {
  layoutData.sideBySideLeft = graphics
  layoutData.sideBySideLeftRecent = graphics
  layoutData.save()
  load('zod.view.mainLayout')
    .then((mainLayout) => mainLayout.resizePanels())
    .catch(reportFailure)
}
