import { use } from '../../../modules.ts'
import { isSelected } from '../../controller/positionsController/workingCopies.ts'
import { browserData } from '../../model/browserData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn } from '../../model/records.ts'
import { contextMenuHelper, type ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { partOf } from './offer.ts'
import { dialog } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

/** Differs whenever a stored position of the part came, went or was changed. */
const storedWorkOf = (dvn: string): string =>
  Object.values(positionsData.positionsByProcessNumber[dvn] ?? {})
    .filter(isSelected)
    .map(({ repairCode, modTs }) => `${repairCode}${modTs}`)
    .toSorted()
    .join()

/** The table stays open behind it. What the user decides there about a part is newer than the ticks here. */
function showExtendedSelection(row: number): void {
  if (dialog.showErrors()) return
  const { $dialog: content, group, shownEntries, positions } = dialog
  const before = Object.keys(positions).map((dvn) => [dvn, storedWorkOf(dvn)] as const)
  coordinator().showExtendedPartSelectionWithEntries(null, group, shownEntries, {
    selectedIndex: row,
    onClose: () => {
      if (dialog.$dialog !== content) return
      for (const [dvn, work] of before) if (storedWorkOf(dvn) !== work) delete positions[dvn]
      dialog.updateTable()
    },
  })
}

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
  if (clientX || clientY) return [clientX, clientY]
  const { left, top, width, height } = (target as Element).getBoundingClientRect()
  return [left + width / 2, top + height / 2]
}

export function showContextMenu(event: MouseEvent, dvn: Dvn, row: number): void {
  const menu: ContextMenuEntry[] = [
    { message: 'zozavarudu.lbl.extentOfDamageGraphicalSelection', function: () => showExtendedSelection(row) },
  ]
  if (dvn && !browserData.mobileMode) {
    menu.push({
      message: 'zozavarudu.lbl.determinePriceItem',
      function: () => coordinator().showPartInformation(dvn),
    })
    menu.push(imagesOf(dvn))
  }
  contextMenuHelper.createMenu(dialog.$dialog!.closest('dialog')!, ...placeOf(event), menu)
}
