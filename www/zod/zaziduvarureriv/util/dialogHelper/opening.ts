import { openDialog, type Dialog, type DialogOptions } from '../../../global/dialog.ts'
import { guardTyped } from '../../../global/typedInDialog.ts'
import { browserData } from '../../model/browserData.ts'
import type { Maybe } from '../../model/records.ts'
import {
  adjustDialogSize,
  adjustDialogSizeOnWindowResize,
  fillingSize,
  type DialogOwner,
  type DialogSizes,
} from './sizes.ts'
import { leaveEntries, watchEntries } from './questions.ts'
import { adjustStyles } from './styles.ts'

/** A dialog that can be confirmed or cancelled holds what the user enters until then, and asks before it is lost. */
const takesInput = ({ buttons = [] }: DialogOptions): boolean =>
  ['btn_ok', 'btn_cancel'].every((kind) => buttons.some((button) => button.class?.includes(kind)))

function askingForEntries(options: DialogOptions): DialogOptions {
  return {
    ...options,
    buttons: options.buttons?.map((button) =>
      button.class?.includes('btn_cancel')
        ? { ...button, click: (dialog) => leaveEntries(dialog.content, () => button.click(dialog)) }
        : button,
    ),
    mayClose(dialog) {
      if (options.mayClose?.(dialog) ?? true) leaveEntries(dialog.content, () => dialog.close())
      return false
    },
  }
}

/**
 * Opens a dialog that has its size and look, and keeps them when the window changes. Buttons beside the dialog's own ones are
 * added in `open`; the owner's `resize` runs whenever the window has changed.
 */
export function openSized(options: DialogOptions, sizes: DialogSizes, owner?: Maybe<DialogOwner>): Dialog {
  const sized = takesInput(options) ? askingForEntries(options) : { ...options }
  adjustDialogSize(sized, ...sizes)
  const size = browserData.mobileMode && options.content instanceof Element && fillingSize(options.content)
  if (size) [sized.width, sized.height] = size
  const dialog = openDialog({
    ...sized,
    open(content, opened) {
      options.open?.(content, opened)
      adjustStyles(content)
    },
  })
  adjustDialogSizeOnWindowResize(dialog.content, owner, ...sizes)
  if (takesInput(options)) {
    watchEntries(dialog.content)
    guardTyped(dialog, true)
  }
  return dialog
}
