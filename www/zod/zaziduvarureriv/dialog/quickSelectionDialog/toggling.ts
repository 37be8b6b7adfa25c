/*
 * Ticks parts and takes ticks away, either in the working copies in dialog.positions or, in the
 * image modes, in dialog.imageDvns. A click runs through toggle, which changes the data first,
 * then redraws every box of the part, and finally brings the select-all buttons up to date and may
 * save. A select-all takes the same path without an event and stops after the redrawing.
 * toggleSingleEntry changes a part without any table and hands the working copies over at once.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { use } from '../../../modules.ts'
import { addPaintWith } from '../../controller/positionsController/paintInDialogs.ts'
import { changeWork } from '../../controller/positionsController/workingCopies.ts'
import { firstWorkLevel, isAustriaWindshield } from '../../model/commonFieldData/parts.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, RepairCode } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { forgetError, inputOf } from './inputs.ts'
import { partOf } from './offer.ts'
import { updateSide } from './sideCells.ts'
import { getCurrentPosition, isChecked, isLocked } from './states.ts'
import { updateMarks } from './table.ts'
import { dialog, isImageMode, sideGroups, type QuickSelectionDialog } from './types.ts'

const controller = () => use('zod.controller.positionsController')

/** The Italian insurers' replacement is three positions, in the order of the part's times. */
const italianReplacement: readonly RepairCode[] = ['E', 'A', 'L']
const isItalianReplacement = (dvn: Dvn): boolean =>
  configurationData.isSolvenra() && dialog.selectedRc === 'E' && Boolean(partOf(dvn)?.etCodeItalia)

/**
 * A tick for E on a part with Italian times switches E, A and L together; otherwise it is the
 * selected code alone. Both directions use this list, so that unticking removes what the tick
 * added.
 */
const codesToSwitch = (dvn: Dvn): readonly RepairCode[] =>
  isItalianReplacement(dvn) ? italianReplacement : [dialog.selectedRc]

/**
 * Needs the working copies of the part, which togglePosition creates beforehand.
 */
function activate(dvn: Dvn, row: number): void {
  const { positions, group, shownEntries, selectedRc } = dialog
  const part = partOf(dvn)
  for (const [index, code] of codesToSwitch(dvn).entries()) {
    // In an Italian replacement only E can count as wear; A and L are added without it.
    const isWear = code === selectedRc && configurationData.wearCalculation
    controller().activateTemporaryPosition(positions, dvn, code, isWear)
    const position = getCurrentPosition(dvn, code)!
    controller().updatePartNameAndZodInfo(position, group, shownEntries, row, part)
    const context = { pos: position, vehicleDependentData }
    // A work level that is not set counts as -1 and is replaced by the first one, while 0 or more
    // stays.
    if (isAustriaWindshield(context) && Number(position.workLevel ?? -1) < 0)
      position.workLevel = firstWorkLevel(context)
    // The index ties code and time together: E takes the first time, A the second and L the third.
    // Another order of the codes would mix up the times.
    if (isItalianReplacement(dvn))
      Object.assign(position, { italiaWorkLevel: 'S', italiaTime: part!.timesItaliaReplace?.[index] })
  }
}

function deactivate(dvn: Dvn): void {
  for (const code of codesToSwitch(dvn)) {
    // Paint may lie among the positions of a hail damage, which the controller leaves alone.
    const position = getCurrentPosition(dvn, code)
    // The lookup finds such paint because positionsOf adds the selected copies of the hail group.
    if (position) position.internalState = positionsData.STATE_REMOVED
    controller().deactivateTemporaryPosition(dialog.positions, dvn, code)
  }
}

function updateModifiedPositions(dvn: Dvn, selected: boolean): void {
  // A part that had the code before doesn't count as new, however often its box is switched.
  if (positionsData.doesCommonPositionExist(dvn, dialog.selectedRc)) return
  const dvns = (dialog.newDvns[dialog.selectedRc] ??= new Set())
  if (selected) dvns.add(dvn)
  else dvns.delete(dvn)
}

function togglePosition(dvn: Dvn, row: number): void {
  // Must be read before the copies change, because isChecked looks at those very copies.
  const selected = !isChecked(dvn)
  const copies = controller().createTemporaryPartPosition(dialog.positions, dvn)
  changeWork(copies, () => (selected ? activate(dvn, row) : deactivate(dvn)))
  // Paint that comes along with the code is not among the codes of activate, so it gets its name
  // and details here.
  const paint = selected && addPaintWith(dialog.positions, dvn, dialog.selectedRc)
  if (paint) controller().updatePartNameAndZodInfo(paint, dialog.group, dialog.shownEntries, row, partOf(dvn))
  updateModifiedPositions(dvn, selected)
}

/** A part may stand in several rows. */
function showChange(dvn: Dvn, row: number): void {
  const boxes = dialog.boxes.filter((box) => box.dvn === dvn)
  for (const box of boxes) {
    updateSide(box)
    updateMarks(box.row)
  }
  forgetError(dvn)
  // The row must be one with a box for this part. Only its input is passed to handleInput, and
  // only after a tick; other rows of the part are merely redrawn.
  const input = inputOf(boxes.find((box) => box.row === row)!)
  if (input && isChecked(dvn)) dialog.handleInput(input)
}

export const toggling = {
  toggle(event, dvn, row) {
    if (dialog.isSaving || isLocked(dvn)) return
    // A hail damage can't do without its dents, which only the extended selection takes.
    if (dialog.selectedRc === 'hail') return void dialog.showDetail(row, dvn, 'hail').catch(reportFailure)
    // Set.delete tells whether the part was there, so one expression removes a ticked part or adds
    // an unticked one.
    if (!isImageMode()) togglePosition(dvn, row)
    else if (!dialog.imageDvns.delete(dvn)) dialog.imageDvns.add(dvn)
    showChange(dvn, row)
    // A select-all step ends here, or the first part would already save and close the dialog.
    if (!event) return
    for (const side of sideGroups) dialog.updateSelectAllState(side)
    // With Ctrl or Cmd the dialog stays open for more ticks.
    if (event.ctrlKey || event.metaKey) dialog.stopAutoClose()
    else if (dialog.autoClose) dialog.saveAndClose()
  },

  toggleSingleEntry(dvn) {
    if (isLocked(dvn)) return
    // activate looks into shownEntries at row 0, and no table has filled that list here.
    dialog.shownEntries = dialog.entries
    togglePosition(dvn, 0)
    if (controller().handleTemporaryPartPositions(dialog.positions))
      use('zod.controller.mainEventController').positionsModified(false)
  },
} satisfies Partial<QuickSelectionDialog>
