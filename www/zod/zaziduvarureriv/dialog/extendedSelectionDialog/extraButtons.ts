/** The buttons beside Cancel and OK. */
import { use } from '../../../modules.ts'
import { reservePortalWindow } from '../../controller/calculationController/portal.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { forgetEntries, leaveEntries } from '../../util/dialogHelper/questions.ts'
import { countManuals, tellPortal } from '../manualsPortal.ts'
import { dialog } from './types.ts'

interface ExtraButton {
  id: string
  image: string
  title: string
  /** Closes the dialog without saving. */
  leaves?: true
  /**
   * Asked only when the buttons are added; a button that is already there isn't taken away if the
   * answer changes later.
   */
  isOffered(): boolean
  click(): void
}

const coordinator = () => use('zod.controller.mainEventController')
const ownDvns = (): Dvn[] => [dialog.dvnLeft, dialog.dvnRight].filter((dvn) => dvn !== null)

/**
 * With a known group the dialog closes at once. Without one the user first has to choose among the
 * groups of the part, so closing is left to the callback. One of the two parts is there, or the
 * button wouldn't have been offered.
 */
function showInGroup(): void {
  const { group, dvnLeft, dvnRight, partLeft, partRight } = dialog
  if ((group ?? null) !== null) {
    coordinator().constructionGroupSelected(group, dvnLeft ?? dvnRight)
    dialog.closeDialog()
    return
  }
  const frame = dialog.$dialog!.closest('dialog')!
  const { left, bottom } = frame.getBoundingClientRect()
  coordinator().constructionGroupSelectionForPart(
    (partLeft ?? partRight)!,
    frame,
    { x: left + 15, y: bottom - 5 },
    () => dialog.closeDialog(),
  )
}

/** The portal opens with the answer to the save. */
function searchPortal(): void {
  // Set before saving so that it already holds while `saveChanges` runs, and taken back if that
  // returns false and the dialog stays as it was.
  zavInstance.zavodiDudezClickedExtendedSelection = true
  if (!dialog.saveChanges()) {
    zavInstance.zavodiDudezClickedExtendedSelection = false
    return
  }
  forgetEntries(dialog.$dialog!)
  // Otherwise the save has done it.
  if (configurationData.readOnly) tellPortal(dialog.entries)
  reservePortalWindow()
  // The working copies were made from what the store held before.
  dialog.positions = {}
  // Also drops the shown panel and position, which still belong to the discarded copies, and draws
  // the columns and the first tab anew.
  dialog.initializePart()
  void use('zod.controller.calculationController').invokeSaveAndRecalculate(true, true, undefined, {
    enforceSubmit: true,
  })
}

const buttons: readonly ExtraButton[] = [
  {
    id: 'btnShowInGroup',
    image: 'btnZidadGroup',
    title: 'vehicleRepair.lbl.search.show',
    leaves: true,
    isOffered: () => Boolean(dialog.partLeft ?? dialog.partRight),
    click: showInGroup,
  },
  {
    id: 'btnQuickSelZavodiDudez',
    image: 'btnZidadZavodiDudez',
    title: 'zozavarudu.lbl.zavodiDudezTitle',
    isOffered: () => configurationData.showZavodiDudezDialog,
    click: searchPortal,
  },
  {
    id: 'btnSelRepairManuals',
    image: 'btnRepairInstructions',
    title: 'vehicleRepair.lbl.repairManuals',
    isOffered: () => configurationData.useRepairManuals,
    click: () => coordinator().showRepairManualsPanel(ownDvns(), (dialog.partLeft ?? dialog.partRight)?.desc),
  },
  {
    id: 'btnSelItalia',
    image: 'btnItaliaCalcInsurance',
    title: 'zozavarudu.lbl.btn.italia.toInsuranceSelection',
    leaves: true,
    isOffered: () => configurationData.isSolvenra() && Boolean(dialog.partLeft?.etCodeItalia),
    click() {
      // Read before closing, so that the next dialog gets its group, part and callback whatever
      // closing does to the shared state.
      const { group, partLeft, endCallback: onClose } = dialog
      // First, since closing withdraws whatever waits for a save, and the next dialog may have to wait.
      dialog.closeDialog()
      coordinator().showExtendedPartSelectionForPart('italia', group, partLeft!, { onClose })
    },
  },
]

/**
 * The buttons sit in the frame around the content, so the search starts from the enclosing dialog
 * element. Gives null when no dialog is open or the button wasn't offered.
 */
const findButton = (id: string): HTMLElement | null =>
  dialog.$dialog?.closest('dialog')?.querySelector<HTMLElement>(`#${id}`) ?? null

/** Tells how many repair manuals the portal has. */
function askForHits(): void {
  // The count may arrive after this dialog was closed or another one opened. Only if the same
  // content is still shown does the title change.
  const content = dialog.$dialog
  countManuals(dialog.entries[0], (count) => {
    const button = dialog.$dialog === content ? findButton('btnQuickSelZavodiDudez') : null
    if (!button) return
    button.dataset.title = formattingHelper.formatMessage('zozavarudu.lbl.zavodiDudezHits', [count])!
  })
}

/**
 * May run again for the same dialog: a button whose id is found in the frame isn't added twice.
 * Those marked `leaves` go through `leaveEntries`, which gets the click as its follow-up; the
 * others act directly.
 */
export function addExtraButtons(): void {
  const { addButton } = use('zod.util.dialogHelper')
  for (const { id, image, title, leaves, isOffered, click } of buttons)
    if (isOffered() && !findButton(id))
      addButton(dialog.$dialog!, id, image, title, leaves ? () => leaveEntries(dialog.$dialog!, click) : click)
  // Sets the initial state from the positions that exist already; from then on each toggle of a
  // group decides it anew from the working copies.
  const hasHail = ownDvns().some((dvn) => positionsData.doesCommonPositionExist(dvn, 'hail'))
  if (hasHail) showItalianSelection(false)
  if (configurationData.showZavodiDudezDialog) askForHits()
}

/** Hail damage can't be calculated the Italian way. */
export function showItalianSelection(shown: boolean): void {
  // Does nothing where the button wasn't offered, so callers needn't check for it.
  const button = findButton('btnSelItalia')
  if (button) button.hidden = !shown
}
