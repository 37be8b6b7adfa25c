import { defineActions } from '../../../global/actions.ts'
import { use } from '../../../modules.ts'
import { addPaintWith } from '../../controller/positionsController/paintInDialogs.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import {
  changeWork,
  defaultCopies,
  groupCopies,
  isSelected,
} from '../../controller/positionsController/workingCopies.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, PositionGroup, RepairCode, RepairPosition } from '../../model/records.ts'
import { findPanel } from '../detailPanels.ts'
import { clearDetail, copiesOf, isCode, noteEntry, partOf, redrawingPaint, showTab } from './parts.ts'
import { statesOf } from './states.ts'
import { markTab } from './tabs.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

const controller = () => use('zod.controller.positionsController')

function select(copy: RepairPosition): void {
  const isStored = (copy.internalId ?? null) !== null
  copy.internalState = isStored ? positionsData.STATE_MODIFIED : positionsData.STATE_NEW
}

/**
 * Takes over the shown input before something is selected. What is wrong with it doesn't matter when its position is about to go, or
 * is the one that was clicked.
 */
function submitBefore(dvn: Dvn, name: CodeOrGroup): boolean {
  const { selDvn, selRc } = dialog
  const extendsRepair = configurationData.newRiskExtension && name === 'E' && (selRc === 'I' || selRc === '/')
  const isReplaced =
    controller()
      .getConflictingRcs(name)
      .includes(selRc ?? '') && !extendsRepair
  const isForgiven = dvn === selDvn && (name === selRc || isReplaced)
  return dialog.submitDetailPanel(!isForgiven)
}

/** With the new extensions, risk work is no position of its own. */
const isHintOnly = (code: RepairCode): boolean => configurationData.newRiskExtension && code === 'R'

/** The position whose fields a tab shows. One that isn't there yet is made, but counts only once it is selected. */
function takePosition(dvn: Dvn, code: RepairCode, selected: boolean): { position: RepairPosition; inGroup: boolean } {
  const copies = copiesOf(dvn)
  const ofGroup = groupCopies(copies, copies.group)?.[code]
  const part = partOf(dvn)
  const position =
    ofGroup ??
    (defaultCopies(copies)[code] ??= {
      ...controller().createNewDefaultPosition(part, dvn, code, copies),
      internalState: positionsData.STATE_REMOVED,
    })
  if (selected && !isSelected(position)) select(position)
  controller().updatePartNameAndZodInfo(position, dialog.group, dialog.entries, dialog.entryIdx, part)
  return { position, inGroup: Boolean(ofGroup) }
}

/** Paint comes with the replacement or repair of a part that is painted. */
function addLacquer(dvn: Dvn, code: RepairCode): void {
  const { positions, group, entries, entryIdx } = dialog
  const paint = addPaintWith(positions, dvn, code)
  if (paint) controller().updatePartNameAndZodInfo(paint, group, entries, entryIdx, partOf(dvn))
}

function changeWorkOf(dvn: Dvn, change: () => void): void {
  const { position, $dialog } = dialog
  const wasExtension = position?.isExtensionPos
  changeWork(copiesOf(dvn), change)
  // Its open fields would make it an extension again.
  if (wasExtension && !position?.isExtensionPos)
    $dialog?.querySelector<HTMLElement>('[id$="isExtensionPos"][data-checked="1"]')?.click()
}

function deselect(dvn: Dvn, code: RepairCode): void {
  // What was just entered for the paint keeps it from going with its work.
  if (dvn === dialog.selDvn && code !== dialog.selRc && 'LM'.includes(dialog.selRc ?? '-'))
    dialog.submitDetailPanel(false)
  const { position, detailPanel } = dialog
  const giveUp = () => controller().deactivateTemporaryPosition(dialog.positions, dvn, code)
  if (redrawingPaint(() => changeWorkOf(dvn, giveUp))) return
  // The shown work may be the paint that has gone with this one.
  if (Number(position?.processNumber) === dvn && !isSelected(position)) detailPanel?.setSelected(false)
}

export const codes = {
  _toggleRcSelection(dvn, code) {
    const copies = copiesOf(dvn)
    // The paint of a hail repair can't be given up, only changed for the other way; work that stands back for hail comes again.
    const { ofHail, replaced } = statesOf(dvn).get(code) ?? {}
    const canGo = copies.group !== 'goodwill' && !ofHail && !replaced
    if (canGo && isSelected(defaultCopies(copies)[code])) {
      deselect(dvn, code)
    } else {
      if (!submitBefore(dvn, code)) return
      if (!isHintOnly(code)) {
        changeWorkOf(dvn, () => controller().activateTemporaryPosition(dialog.positions, dvn, code))
        addLacquer(dvn, code)
      }
      dialog._activateRcTab(dvn, code, !isHintOnly(code))
    }
    dialog.updateRcSelections(dvn)
  },

  _activateRcTab(dvn, code, selected = false) {
    const detail = clearDetail()
    markTab(dvn, code)
    dialog._updatePartInfo(dvn)
    if (isHintOnly(code)) {
      const texts = ['zozavarudu.lbl.repairCodes.info.R', 'zozavarudu.lbl.newExtensionInfo'] as const
      dialog.detailPanel = findPanel('hintDetails')!.getInstance(detail, ...texts)
      return
    }
    const { position, inGroup } = takePosition(dvn, code, selected)
    const copies = copiesOf(dvn)
    dialog.position = position
    dialog.detailPanel = findPanel('commonPosDetails')!.getInstance(
      detail,
      position,
      inGroup ? groupCopies(copies, copies.group) : copies,
      partOf(dvn),
      'extSel',
      true,
      inGroup ? null : dialog,
    )
  },

  updateRcSelection(dvn, code, selected, group) {
    if (!dialog.$dialog) return
    const copies = copiesOf(dvn)
    const copy = (group ? groupCopies(copies, group) : defaultCopies(copies))?.[code]
    if (copy) {
      changeWorkOf(dvn, () => {
        if (!selected) copy.internalState = positionsData.STATE_REMOVED
        else {
          select(copy)
          controller().removeConflictingPositions(copies, dvn, code)
        }
      })
      if (selected && !group) addLacquer(dvn, code)
    }
    dialog.updateRcSelections(dvn)
  },
} satisfies Partial<ExtendedSelectionDialog>

defineActions({
  'extendedSelectionDialog.show'([dvn, name]) {
    if (dvn === dialog.selDvn && name === dialog.selRc) return
    if (!dialog.submitDetailPanel()) return
    showTab(Number(dvn), String(name))
    dialog.checkInfoPanelSide()
  },
  'extendedSelectionDialog.toggle'([dvn, name]) {
    noteEntry()
    if (isCode(String(name))) dialog._toggleRcSelection(Number(dvn), String(name))
    else if (submitBefore(Number(dvn), String(name)))
      dialog._toggleGroupSelection(String(name) as PositionGroup, Number(dvn))
  },
})
