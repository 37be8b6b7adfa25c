/*
 * Fetches the images of a group and shows them in a dialog. showImageManagement asks the server,
 * hands the answer to takeGroup and then lets displayImageManagement build the dialog and its
 * layout, which read the shared imageData. The close button and the dialog's own close request
 * both go through imgEventController.leave, while askBeforeUnload covers the page being left as
 * long as the dialog is open.
 */
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { imgEventController } from '../controller/imgEventController.ts'
import { askGroup, takeGroup, tellLoadFailure } from '../controller/imgEventController/requests.ts'
import { hasChanges } from '../controller/imgEventController/unsaved.ts'
import { browserData } from '../model/browserData.ts'
import { imageData, type ImageGroup, type ImageId } from '../model/imageData.ts'
import { layoutData } from '../model/layoutData.ts'
import type { Maybe } from '../model/records.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { phoneStyles } from '../util/dialogHelper/buttons.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { imageGroupName } from '../util/imgGroups.ts'
import { imagesLayout } from '../view/imagesLayout.ts'

type Callback = Maybe<(data: typeof imageData) => void>

/** Names the group where the user can choose no other. */
export function automaticTitle(): string {
  const { groups, currentGroup, isGroupSelectionVisible } = imageData
  // A lone group leaves no choice only if it is the current one: groups ['5'] with current '5'
  // names the group, with current '7' the general title stays.
  const isOnlyGroup = groups.length === 1 && groups[0] === currentGroup
  return isGroupSelectionVisible && !isOnlyGroup ? message('imageeditor.title') : titleOfGroup()
}

export function titleOfGroup(): string {
  const { currentGroup, groupDescriptions } = imageData
  // The null check comes first, so that the descriptions are looked up with a real group only.
  if (currentGroup === null || groupDescriptions?.[currentGroup] === '<global>')
    return message('imageeditor.title.global')
  return formattingHelper.formatMessage('imageeditor.title.for', [imageGroupName(currentGroup)])!
}

export function askBeforeUnload(event: BeforeUnloadEvent): void {
  // Preventing the default makes the browser ask the user; without changes the page goes
  // unhindered.
  if (hasChanges()) event.preventDefault()
}

function displayImageManagement(onClosed?: Callback, title?: Maybe<string>, imgId?: Maybe<ImageId>): true {
  imageData.modifiedGroups = []
  const content = createElement(markup`<div id="imageManagement"></div>`)
  // The answer false refuses the close request itself. The dialog closes through the callback
  // given to leave, which may run later.
  const askToClose = (): false => {
    imgEventController.leave(() => dialog.close())
    return false
  }
  const dialog: Dialog = dialogHelper.openSized(
    {
      content,
      title: title ?? automaticTitle(),
      // Their title bars have no close button.
      buttons: phoneStyles.includes(browserData.style)
        ? [{ id: 'btnDlgOK', class: 'btn_ok btn32px', label: message('common.btn.close'), click: askToClose }]
        : [],
      minWidth: 400,
      minHeight: 300,
      mayClose: askToClose,
      resize: () => imagesLayout.resize(),
      // The listener has to go with the dialog, or the browser would still ask on a page that no
      // longer shows it. onClosed runs last and gets the live imageData, not a copy.
      close() {
        removeEventListener('beforeunload', askBeforeUnload)
        imagesLayout.close()
        onClosed?.(imageData)
      },
    },
    [null, null, null, null],
  )
  addEventListener('beforeunload', askBeforeUnload)
  imagesLayout
    .createLayout(content)
    .then(() => {
      // The layout is made asynchronously, so the dialog may be closed by now. Comparing as
      // strings makes 7 and '7' the same image, which is then not loaded again.
      if (dialog.isOpen && imgId && String(imgId) !== String(imageData.currentImgId)) imgEventController.load(imgId)
    })
    .catch(reportFailure)
  return true
}

/**
 * True from the request until its answer. In that time no layout is connected yet, so the check of
 * the element alone would let a double click open two dialogs.
 */
let isOpening = false

/** The dialog in which the images of a group are added, drawn on and deleted. */
export const imageManagement = {
  displayImageManagement,

  /** `onClosed` runs once the dialog is closed; `options` hold over what the server says. */
  showImageManagement(
    group: ImageGroup | number,
    onClosed?: Callback,
    title?: Maybe<string>,
    imgId?: Maybe<ImageId>,
    options?: Maybe<Partial<typeof imageData>>,
  ): void {
    if (isOpening || imagesLayout.$element?.isConnected) return
    // A phone has no server to ask. Elsewhere a colleague may have drawn on these images since they were last shown.
    if (layoutData.isMobile && imageData.currentGroup === String(group))
      return void displayImageManagement(onClosed, title, imgId)
    isOpening = true
    // The flag is cleared before the answer is used and after a failure too, so that the dialog
    // can be asked for again. tellLoadFailure hears of a failed request only; errors thrown while
    // the dialog is built go to reportFailure.
    askGroup(group, { imgId }, { global: true })
      .finally(() => (isOpening = false))
      .then((record) => {
        takeGroup({ ...record, ...options })
        displayImageManagement(onClosed, title, imgId)
      }, tellLoadFailure)
      .catch(reportFailure)
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.imageManagement': typeof imageManagement
  }
}
