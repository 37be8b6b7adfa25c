/*
 * Shows a warning about one subject in a dialog whose id is built from that subject, so that
 * opening and closing find the same element. The OK button passes the subject to an action, which
 * leads back to closeWarning.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { dialogOf } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { byId } from '../elements.ts'
import { page } from '../page.ts'

type Subject = 'Insurance' | 'Country'

export function closeWarning(subject: Subject): void {
  const content = byId(`pnl${subject}Warning`)
  if (content) dialogOf(content)?.close()
}

defineActions({ 'contractOpening.closeWarning': ([subject]) => closeWarning(subject as Subject) })

export function showWarning(subject: Subject, text: string): void {
  const ok = message('common.btn.ok')
  const content = markup`<p id="${subject.toLowerCase()}MsgTxt">${text}</p>
    <div id="pnlButtons" class="pnlButtonsRight">
      <button type="button" id="btn${subject}Ok" class="btnFooter32 btn_ok webButton webButtonMain" title="${ok}"${action('contractOpening.closeWarning', subject)}>${ok}</button>
    </div>`
  // A warning on the same subject that is still open goes first, as the new one takes the same id.
  closeWarning(subject)
  page().createDlg(`pnl${subject}Warning`, content, () => ({
    title: message('vehicleRepair.lbl.contractOpening.warning'),
    dialogClass: 'filterDlg contractWarning',
    resizable: false,
  }))
}
