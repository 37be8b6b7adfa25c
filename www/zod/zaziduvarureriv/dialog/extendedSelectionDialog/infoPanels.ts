/** Below the fields stand the images of one side, or its comment. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { load, use, withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { processCommentData } from '../../model/processCommentData.ts'
import type { Dvn } from '../../model/records.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { setStatus, toolbarHelper } from '../../util/toolbarHelper.ts'
import { find, sideOf } from './parts.ts'
import { bothSides, dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

/** What the server doesn't have yet. It outlasts the dialog, so that a comment whose save has failed is there for another try. */
const unsaved = new Map<Dvn, string>()
/** Saves take turns, or an older text could arrive last. */
let saves = Promise.resolve()

/**
 * A waiting text wins over the stored one, even when it is empty: `??` goes on to the stored
 * comment if the map holds nothing for the part.
 */
const commentOf = (dvn: Dvn): string => unsaved.get(dvn) ?? processCommentData.getByDvn(dvn)
const textArea = () => find<HTMLTextAreaElement>('zidAdExtSelCommentText')!

/**
 * Text is unsent while a save is queued or has failed, or when the open area differs from what was
 * last handed over. Until something has been handed over, the text as loaded is the measure.
 */
function hasUnsentText(): boolean {
  const area = dialog.showComment && dialog.$dialog && textArea()
  return unsaved.size > 0 || (!!area && area.value !== (dialog.sentComment ?? dialog.comment))
}

const askBeforeUnload = (event: Event): void => void (hasUnsentText() && event.preventDefault())

type Bar = Side | 'Popup'
const bars: readonly Bar[] = [...bothSides, 'Popup']
/**
 * The popup bar has no fixed part, so its number is asked for at each call. Null means that the
 * bar has no part and is passed over.
 */
const dvnOf = (bar: Bar): Dvn | null => (bar === 'Popup' ? dialog.getPopupDvn() : dialog[`dvn${bar}`])

/**
 * `shown` names the field of the dialog that holds the open side, `toggle` the method that changes
 * it. The id is completed by the bar: 'zidAdOpenImgs' becomes 'zidAdOpenImgsLeft'.
 */
const buttons = [
  {
    id: 'zidAdOpenImgs',
    image: 'btnImages',
    title: 'vehicleRepair.lbl.images',
    shown: 'showGallery',
    toggle: 'toggleImageGallery',
    isOffered: () => !browserData.mobileMode && configurationData.showImageGallery,
    hasContent: (dvn: Dvn) => Boolean(zodImageData.idsByDvn[dvn]?.length),
  },
  {
    id: 'zidAdOpenComment',
    image: 'btnEditComment',
    title: 'common.lbl.commentButton',
    shown: 'showComment',
    toggle: 'toggleComment',
    isOffered: () => true,
    hasContent: (dvn: Dvn) => commentOf(dvn).trim() !== '',
  },
] as const

/**
 * An open panel outranks content: its button is active, even if there is nothing in it yet. A
 * closed one is highlighted if the part has images or a comment.
 */
export function updateInfoButtons(): void {
  for (const bar of bars) {
    const dvn = dvnOf(bar)
    if (dvn === null) continue
    for (const { id, shown, hasContent } of buttons)
      setStatus(find(id + bar), dialog[shown] === sideOf(dvn) ? 'active' : hasContent(dvn) ? 'highlight' : null)
  }
}

export function addInfoButtons(): void {
  for (const bar of bars) {
    const place = find(bar === 'Popup' ? 'zidAdExtSelBtnsPopup' : `zidAdExtSelRCBtns${bar}`)
    if (!place || dvnOf(bar) === null) continue
    place.replaceChildren()
    for (const { id, image, title, toggle, isOffered } of buttons) {
      // The part is looked up at the click, because the popup bar may stand for another one by
      // then.
      const click = () => dialog[toggle](sideOf(dvnOf(bar)))
      if (isOffered())
        toolbarHelper.addCallbackButton(place, { id: id + bar, image, label: title, enforceFlat: true }, click)
    }
  }
  updateInfoButtons()
}

/**
 * Drops the state without saving. saveComment has to run before this, as it finds the side and the
 * former text in these fields. The regions themselves disappear with the next resize.
 */
export function closeInfoPanels(): void {
  Object.assign(dialog, { showGallery: null, galleryHelper: null, showComment: null, comment: null, sentComment: null })
  find('zidAdExtSelGallery')?.replaceChildren()
}

/**
 * Opening one panel closes the other, as both use the same place. The order matters: `wasOpen` is
 * read before the state is cleared, the comment is saved while its side is still known, and resize
 * makes the region visible before it is filled. With the comment open on the left, a click on the
 * left images saves the comment, closes it and opens the gallery.
 */
function togglePanel(shown: 'showGallery' | 'showComment', side: Side, open: (dvn: Dvn) => void): void {
  const wasOpen = dialog[shown] === side
  dialog.saveComment()
  closeInfoPanels()
  if (!wasOpen) dialog[shown] = side
  dialog.resize()
  if (!wasOpen) open(dialog[`dvn${side}`]!)
  updateInfoButtons()
}

function openGallery(dvn: Dvn): void {
  withModule('zod.util.zodImgGalleryHelper', ({ getInstance, createAssignmentMenuCallback }) => {
    // The user may have gone on while the module was loaded.
    if (!dialog.showGallery || dvnOf(dialog.showGallery) !== dvn) return
    // Kept on the dialog so that resize can show the gallery again in its new space.
    dialog.galleryHelper = getInstance(find('zidAdExtSelGallery')!, {
      dvns: [dvn],
      clickFunction: createAssignmentMenuCallback(dialog.$dialog!, [dvn]),
      showAssignment: true,
      showEditButton: true,
    })
    dialog.galleryHelper.horizontal = true
    dialog.galleryHelper.showGallery()
  })
}

/**
 * `comment` holds the stored text and `sentComment` the one still waiting, if there is one. With
 * "a" stored and "b" waiting the area shows "b", so closing the panel sends "b" once more.
 */
function openComment(dvn: Dvn): void {
  const area = textArea()
  dialog.comment = processCommentData.getByDvn(dvn)
  dialog.sentComment = unsaved.get(dvn) ?? null
  Object.assign(area, { value: commentOf(dvn), readOnly: configurationData.readOnly })
  const side = sideOf(dvn) === 'Left' ? 'zozavarudu.lbl.left' : 'zozavarudu.lbl.right'
  const name = dialog.partCount === 2 ? `${dvn} ${message(side)}` : dvn
  find('zidAdExtSelCommentLabel')!.textContent = `${message('common.lbl.commentButton')} · ${name}`
  if (configurationData.readOnly) return
  // Adding the same function again has no effect, so opening several comments leaves one listener.
  // It stays after the dialog has closed, because unsaved texts do too.
  if (!browserData.mobileMode) addEventListener('beforeunload', askBeforeUnload)
  if (configurationData.useCalculatorsOnInputFields) {
    area.classList.add('virtualKeyboard')
    use('zod.util.inputHelper').addInputHelpers(find('zidAdExtSelComment')!)
  }
}

export const infoPanels = {
  toggleImageGallery: (side) => togglePanel('showGallery', side, openGallery),
  toggleComment: (side) => togglePanel('showComment', side, openComment),

  saveComment() {
    const { showComment: side, comment, sentComment } = dialog
    if (!side || configurationData.readOnly) return
    const text = textArea().value
    // Nothing is sent if the text equals both the stored and the last sent one. Going back from a
    // sent "b" to the stored "a" still has to be saved, or "b" would remain.
    if (text === comment && text === (sentComment ?? comment)) return
    const dvn = dialog[`dvn${side}`]!
    // Read now and not in the queued function, since the dialog may show another part or be closed
    // when the turn comes.
    const { desc, descId } = dialog.entries[dialog.entryIdx] ?? dialog[`part${side}`] ?? {}
    dialog.sentComment = text
    unsaved.set(dvn, text)
    // The failure is caught within the chain, so one failed save doesn't keep the later ones from
    // running.
    saves = saves
      .then(async () => {
        const widget = await load('vehicleRepair.commentWidget')
        await widget.saveProcessComment(dvn, descId, desc ?? '', text)
        // A newer text may have been queued meanwhile. If "a" arrives while "b" waits, the entry
        // for "b" has to stay.
        if (unsaved.get(dvn) === text) unsaved.delete(dvn)
        if (browserData.mobileMode) use('zod.controller.mainEventController').updateButtons()
      })
      .catch((failure: unknown) => {
        reportFailure(failure)
        // The dialog may be closed by now, and the failure alone doesn't say what it is about.
        zavInstance.formatErrorMessage(formattingHelper.formatMessage('zozavarudu.lbl.commentNotSaved', [dvn])!)
      })
  },

  // A panel open for the other side is moved by toggling it with the new side: togglePanel saves
  // and closes the old one and opens it for the current part.
  checkInfoPanelSide() {
    const side = sideOf(dialog.selDvn ?? dialog.getPopupDvn())
    for (const { shown, toggle } of buttons) if (dialog[shown] && dialog[shown] !== side) dialog[toggle](side)
    updateInfoButtons()
  },
} satisfies Partial<ExtendedSelectionDialog>
