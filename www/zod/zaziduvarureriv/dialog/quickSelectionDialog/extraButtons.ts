/** The buttons beside Cancel and OK. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { use } from '../../../modules.ts'
import { openPortal, reservePortalWindow } from '../../controller/calculationController/portal.ts'
import { configurationData } from '../../model/configurationData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { countManuals } from '../manualsPortal.ts'
import { getAllDvns } from './offer.ts'
import { dialog, isImageMode } from './types.ts'

/**
 * Covers the rows now shown, not all entries. The description is that of the last row, or
 * undefined when there are no rows.
 */
function showManuals(): void {
  const { shownEntries } = dialog
  use('zod.controller.mainEventController').showRepairManualsPanel(getAllDvns(shownEntries), shownEntries.at(-1)?.desc)
}

/** The portal opens with the answer to the save. */
async function searchPortal(): Promise<void> {
  const content = dialog.$dialog
  if (dialog.showErrors()) return
  // Comes before the first await, while the click still counts as a user action; browsers tend to
  // block windows opened later.
  reservePortalWindow()
  zavInstance.zavodiDudezClickedExtendedSelection = true
  // If the save does not succeed, `openPortal` gets null and no recalculation is requested.
  if (!(await dialog.saveChanges())) return openPortal(null)
  dialog.initializeWait()
  await use('zod.controller.calculationController').invokeSaveAndRecalculate(true, true, undefined, {
    enforceSubmit: true,
  })
  // The wait markup has replaced the contents, so the dialog is opened again, but not if it was
  // closed or rebuilt during the recalculation.
  if (dialog.$dialog === content) dialog.open()
}

/** Both are about work on the parts, which a dialog that assigns an image has not got. */
export function addExtraButtons(content: HTMLElement): void {
  if (isImageMode()) return
  const { addButton } = use('zod.util.dialogHelper')
  if (configurationData.useRepairManuals && !configurationData.isRevudade())
    addButton(
      content,
      'btnQuickSelRepairManuals',
      'btnRepairInstructions',
      'vehicleRepair.lbl.repairManuals',
      showManuals,
    )
  if (!configurationData.showZavodiDudezDialog) return
  const search = (): void => void searchPortal().catch(reportFailure)
  const button = addButton(
    content,
    'btnQuickSelZavodiDudez',
    'btnZidadZavodiDudez',
    'zozavarudu.lbl.zavodiDudezTitle',
    search,
  )
  // The count arrives through a callback, so the button is usable first and gets its title later.
  // Only the first entry is counted.
  countManuals(dialog.entries[0], (count) => {
    button.dataset.title = formattingHelper.formatMessage('zozavarudu.lbl.zavodiDudezAmountOfFound', [count]) ?? ''
  })
}
