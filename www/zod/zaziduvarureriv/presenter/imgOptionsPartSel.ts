/*
 * Supplies an option panel with a checkbox for sending the image to the insurer and, where parts
 * can be assigned, a button that opens a dialog for them. `showAssignment` gathers the selectable
 * parts and opens the dialog, which calls `assign` at its end. That updates groups, counts and
 * options in `imageData` and saves through the controller.
 */
import { markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use, withModule } from '../../modules.ts'
import { withImageEntries } from '../controller/mainEventController/images.ts'
import { imageData, type ImageOptionPanel } from '../model/imageData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn } from '../model/records.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { dvnsOfImage, sidedPartLabel } from '../util/imageParts.ts'
import { imgOptionPanelTemplate } from './imgOptionPanelTemplate.ts'
import { imgToolbox } from './imgToolbox.ts'

/**
 * Decides both the button and the panel's height, which have to agree.
 */
const canAssign = (): boolean =>
  imageData.isSaveAllowed && Object.keys(positionsData.positionsByProcessNumber).length > 0

function assign(assigned: Dvn[] = [], unassigned: Dvn[] = []): void {
  const { currentImgId, groups, groupImageCount } = imageData
  const before = dvnsOfImage(currentImgId!)
  // A part in both lists ends up unassigned, since the filter runs after the union; the Set drops
  // parts that the image had already.
  const after = [...new Set([...before, ...assigned])].filter((dvn) => !unassigned.includes(dvn))
  // From parts 1 and 2, assigning 3 and unassigning 1 leaves 2 and 3: the count of 1 falls by one,
  // that of 2 stays, and that of 3 rises by one.
  for (const dvn of new Set([...before, ...after]))
    groupImageCount[dvn] = (groupImageCount[dvn] ?? 0) + Number(after.includes(dvn)) - Number(before.includes(dvn))
  // A part without images so far may lack a group; an existing description is kept, and no group
  // is listed twice.
  for (const dvn of assigned) {
    ;(imageData.groupDescriptions ??= {})[dvn] ??= sidedPartLabel(dvn)
    if (!groups.includes(String(dvn))) groups.push(String(dvn))
  }
  imageData.currentImgGroups = after.map(String)
  // The options take only the difference, while `currentImgGroups` holds the full result. Both are
  // set before `save` is called.
  Object.assign(imageData.currentOptions, { groupsAssigned: assigned, groupsUnassigned: unassigned })
  imgToolbox.setOptionsModified()
  use('zod.controller.imgEventController').save()
}

function showAssignment(): void {
  const { currentImgId: id, currentImgGroups, groups } = imageData
  if (id === null || !imageData.isSaveAllowed) return
  // The boxes are ticked from the case images, which are read anew only when the image management closes.
  if (currentImgGroups) zodImageData.dvnsById[id] = currentImgGroups.map(Number)
  // The image's own parts are added to the groups, so that they can be offered even if no group
  // lists them.
  withImageEntries(id, [...groups, ...dvnsOfImage(id).map(String)], (entries) =>
    withModule('zod.dialog.quickSelectionDialog', (dialog) => {
      // The parts may have had to be fetched, and another image be shown by now.
      if (imageData.currentImgId === id && use('zod.view.imagesLayout').initialized)
        dialog.showQuickSelection(null, entries, 'imgMgmt', { endCallback: assign, rc: id })
    }),
  )
}

/** The options of an image in the part selection: whether the insurer gets it, and which parts it shows. */
export const imgOptionsPartSel = {
  ...imgOptionPanelTemplate,
  getHeight: () => (canAssign() ? 90 : 45),

  getHtml: () =>
    markup`${[
      imgToolbox.startInputRow('imageeditor.view.toolbar.tooltip.sendToInsurance'),
      imgToolbox.createCheckbox('imgOptSendToInsurance', imageData.currentOptions.sendToInsurance),
      imgToolbox.endInputRow(),
      canAssign() &&
        markup`<button type="button" id="imgAssignParts">${message('zozavarudu.lbl.assignPartsToImage')}</button>`,
    ]}`,

  initElements() {
    imgToolbox.assignCheckboxToOption('imgOptSendToInsurance', 'sendToInsurance')
    // Runs once the markup is in the page; the button is missing where `canAssign` was false.
    document.getElementById('imgAssignParts')?.addEventListener('click', showAssignment)
  },

  showAssignment,
} satisfies ImageOptionPanel & { showAssignment(): void }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgOptionsPartSel': typeof imgOptionsPartSel
  }
}
