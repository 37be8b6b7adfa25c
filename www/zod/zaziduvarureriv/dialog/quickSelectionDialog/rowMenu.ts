/*
 * Builds the context menu of a table row and carries out what is chosen there. The first entry
 * saves the ticks and then opens the extended selection on the same row, while the others lead to
 * price information and images of the part. The dialog stays open throughout, and its table is
 * redrawn when the extended selection closes.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { Dvn } from '../../model/records.ts'
import { contextMenuHelper, type ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { partOf } from './offer.ts'
import { saveBeforeDetails } from './saving.ts'
import { dialog } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

/** It shows what is ticked here, and the table stays open behind it. */
async function showExtendedSelection(row: number): Promise<void> {
  // Read before the wait, so that the selection opens with the entries the row number belongs to.
  const { $dialog: content, group, shownEntries } = dialog
  if (!(await saveBeforeDetails())) return
  coordinator().showExtendedPartSelectionWithEntries(null, group, shownEntries, {
    selectedIndex: row,
    // Redraws only if the same dialog is still there; by then it may have been closed or replaced.
    onClose: () => dialog.$dialog === content && dialog.updateTable(),
  })
}

/**
 * A part that has numbers for both sides gets a submenu to choose from; any other opens its images
 * directly.
 */
function imagesOf(dvn: Dvn): ContextMenuEntry {
  const entry = (message: string, shown: Dvn): ContextMenuEntry => ({
    message,
    function: () => coordinator().openImageManagement(shown, null),
  })
  const { dvnLeft, dvnRight } = partOf(dvn) ?? {}
  if (!dvnLeft || !dvnRight) return entry('zozavarudu.lbl.imageEditorBtn', dvn)
  return {
    message: 'zozavarudu.lbl.imageEditorBtn',
    submenu: [entry('zozavarudu.lbl.left', dvnLeft), entry('zozavarudu.lbl.right', dvnRight)],
  }
}

/** A click by the keyboard has no place of its own. */
function placeOf({ clientX, clientY, target }: MouseEvent): [x: number, y: number] {
  // Both coordinates are 0 for a keyboard click, so the middle of the element is used: left 100
  // and width 40 give 120.
  if (clientX || clientY) return [clientX, clientY]
  const { left, top, width, height } = (target as Element).getBoundingClientRect()
  return [left + width / 2, top + height / 2]
}

export function showContextMenu(event: MouseEvent, dvn: Dvn, row: number): void {
  const menu: ContextMenuEntry[] = [
    {
      message: 'zozavarudu.lbl.extentOfDamageGraphicalSelection',
      // The menu doesn't wait for the promise, so a failure has to be reported here.
      function: () => void showExtendedSelection(row).catch(reportFailure),
    },
  ]
  // A row without a part number, and any row in mobile mode, offers only the extended selection.
  if (dvn && !browserData.mobileMode) {
    menu.push({
      message: 'zozavarudu.lbl.determinePriceItem',
      function: () => coordinator().showPartInformation(dvn),
    })
    menu.push(imagesOf(dvn))
  }
  contextMenuHelper.createMenu(dialog.$dialog!.closest('dialog')!, ...placeOf(event), menu)
}
