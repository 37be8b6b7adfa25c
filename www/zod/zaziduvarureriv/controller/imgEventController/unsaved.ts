/** What the user has changed of the current image, and the way back to what the server has. */
import { openDialog, type DialogButton } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { imageData } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import type { ImageRecord } from './requests.ts'

let stored: ImageRecord = {}

/**
 * The flags are separate because `saveImage` sends the picture only for the first and the options
 * only for the second.
 */
export const hasChanges = (): boolean => imageData.modified || imageData.modifiedOptions

/** The current image without the user's changes. */
export const storedImage = (): ImageRecord['currentImage'] => stored.currentImage

/** The bean is as the server has it. */
export function markAsStored(): void {
  const { currentImage, currentOptions, currentImgGroups, groupImageCount } = imageData
  // A deep copy: `saveImage` deletes members of the options and `countImages` writes into the
  // counts in place, which would otherwise change the snapshot too.
  stored = structuredClone({ currentImage, currentOptions, currentImgGroups, groupImageCount })
  imageData.modified = imageData.modifiedOptions = false
}

export function discardChanges(): void {
  Object.assign(imageData, stored)
  // The bean now holds the snapshot's own objects, so a fresh copy is needed before the next edit;
  // this also clears both flags.
  markAsStored()
}

type Choice<Answer> = Omit<DialogButton, 'click'> & { answer?: Answer }

/** Gives the answer of the button; none when the box is closed in another way. */
function ask<Answer>(title: string, text: string, choices: Choice<Answer>[]): Promise<Answer | undefined> {
  return new Promise((resolve) => {
    const { content } = openDialog({
      title,
      content: markup`<div class="zidAdMsgDlg">${text}</div>`,
      class: 'imgQuestion',
      resizable: false,
      buttons: choices.map((choice) => ({
        ...choice,
        click(dialog) {
          // Comes before closing: a promise settles only once, so the `undefined` from the close
          // handler can't replace this answer.
          resolve(choice.answer)
          dialog.close()
        },
      })),
      close: () => resolve(undefined),
    })
    dialogHelper.adjustStyles(content)
  })
}

/**
 * Cancel carries no answer and so counts like closing the box: `settleChanges` then neither saves
 * nor discards, and the changes stay.
 */
export function askAboutChanges(): Promise<'save' | 'discard' | undefined> {
  const { isSaveAllowed } = imageData
  const discard = message('imageeditor.btn.discard')
  const choices: Choice<'save' | 'discard'>[] = [
    { id: 'btnSaveConfCancel', class: 'btn_cancel btn32px' },
    { id: 'btnSaveConfUndo', class: 'btn_reset btn32px', title: discard, label: discard, answer: 'discard' },
    { id: 'btnSaveConfOk', class: 'btn_ok btn32px', label: message('common.btn.save'), answer: 'save' },
  ]
  // Where saving isn't allowed, the save button drops out and the text asks about discarding
  // instead, which leaves cancel and discard.
  return ask(
    message('imageeditor.waitwindow.btnSaveToFile.label'),
    message(isSaveAllowed ? 'imageeditor.saveChanges' : 'imageeditor.discardChanges'),
    choices.filter(({ answer }) => isSaveAllowed || answer !== 'save'),
  )
}

/**
 * Only the delete button gives true; `deleteImage` takes the `undefined` of every other way out as
 * a no.
 */
export function askToDelete(): Promise<true | undefined> {
  const text = message('imageeditor.menu.lbl.remove')
  return ask<true>(text, `${text}?`, [
    { id: 'btnImgDelCancel', class: 'btn_cancel btn32px' },
    {
      id: 'btnImgDelOK',
      class: 'btn_ok btn32px',
      label: message('imageeditor.btn.delete'),
      danger: true,
      answer: true,
    },
  ])
}
