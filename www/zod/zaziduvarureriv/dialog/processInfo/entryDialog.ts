/*
 * Builds the small dialogs that open on one part number: a caller hands in its action, texts, size
 * and `showResult`, and gets `open` and `closeDialog`, which share the one `dialog` variable. The
 * window's `open` callback asks the server and passes the answer on to `showResult`.
 */
import '../../css/processInfo.css'
import type { Dialog } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import type { RequestData } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { fillFromServer } from './asking.ts'
import type { SparePartEntry } from './types.ts'

interface Kind<Answer> {
  action: string
  className: string
  titleKey: string
  buttonId: string
  size: [width: number, height: number]
  showResult(content: HTMLElement, answer: Maybe<Answer>): void
}

/** A dialog that shows what the server knows of one part number. Of each kind one is open at most. */
export function entryDialog<Answer>({ action, className, titleKey, buttonId, size, showResult }: Kind<Answer>) {
  let dialog: Dialog | undefined
  const closeDialog = (): void => dialog?.close()

  function open(dvn: Dvn, { no, noInt, desc }: SparePartEntry, more?: RequestData): void {
    // The earlier dialog has to go first: once the variable is overwritten, nothing here could
    // close it any more.
    closeDialog()
    dialog = use('zod.util.dialogHelper').openSized(
      {
        content: createElement(markup`<div class="${className}"></div>`),
        title: `${message(titleKey)} ${no} - ${desc}`,
        buttons: [{ id: buttonId, class: 'btn_ok btn32px', click: closeDialog }],
        // `more` is spread last, so a key in it would replace `action`, `dvn` or `partNumber`.
        open: (content) =>
          fillFromServer<Answer>(content, { action, dvn, partNumber: noInt, ...more }, (answer) =>
            showResult(content, answer),
          ),
      },
      [...size, ...size],
    )
  }

  return { open, closeDialog }
}
