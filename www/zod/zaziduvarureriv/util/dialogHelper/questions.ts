import { openDialog } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { formattingHelper } from '../formattingHelper.ts'
import { adjustStyles } from './styles.ts'

/** Asks before something is lost for good. All texts are message strings; the last two name the buttons in place of "OK" and "Cancel". */
export function confirmLoss(title: string, text: string, proceed: () => void, action?: string, stay?: string): void {
  const dialog = openDialog({
    content: markup`<div class="delConfDialog">${formattingHelper.formatMessage(text)}</div>`,
    title: message(title),
    resizable: false,
    buttons: [
      {
        id: 'btnDelConfCancel',
        class: 'btn_cancel btn32px',
        label: stay && message(stay),
        click: (query) => query.close(),
      },
      {
        id: 'btnDelConfOk',
        class: 'btn_ok btn32px',
        label: action && message(action),
        danger: true,
        click(query) {
          query.close()
          proceed()
        },
      },
    ],
  })
  adjustStyles(dialog.content)
  // In the app other dialogs fill the screen.
  dialog.setSize('auto', 'auto')
}

/** The contents of dialogs in which the user has entered something. */
const entered = new WeakSet<Element>()

/** Remembers what is entered in a dialog. Work that is ticked without a field tells it by an input event of its own. */
export function watchEntries(content: HTMLElement): void {
  content.addEventListener('input', ({ target }) => {
    if (!(target as Element).matches('[type="search"]')) entered.add(content)
  })
}

/** What was entered in the dialog is saved, though it stays open. */
export const forgetEntries = (content: Element): void => void entered.delete(content)

/** For a choice that changes only what a dialog shows: nothing is lost with it. */
export const ignoreChoice = (choice: Element | null | undefined): void =>
  choice?.addEventListener('input', (event) => event.stopPropagation())

/** Leaves a dialog without saving: at once when nothing was entered there, else when the user agrees to lose it. */
export function leaveEntries(content: Element, leave: () => void): void {
  if (!entered.has(content)) return leave()
  const text = 'zozavarudu.lbl.dropEntries'
  confirmLoss(`${text}.title`, `${text}.text`, leave, 'zozavarudu.lbl.toolbar.discard', 'zozavarudu.lbl.menu.back')
}
