/*
 * Offers the paint methods as radio buttons in a page dialog and sends the chosen one to the
 * server. The choice lives in one variable that the change listener writes and that both the OK
 * button and the returned getter read. Once the save has succeeded, a panel event passes the
 * choice on.
 */
import './paintSelectionWidget.css'
import type { Dialog } from '../../../global/dialog.ts'
import { attribute, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { openPageDialog } from '../../../global/pageDialogs.ts'
import { message } from '../../../global/zavInstance.ts'
import { ajaxBridge } from '../model/ajaxBridge.ts'
import { raise, type PaintMethod } from '../model/panelEvents.ts'

/** The method in force can always be chosen again. */
const option = ({ methodName, methodDescription, enabled }: PaintMethod, inForce: string): Markup =>
  markup`<label><input type="radio" name="paintGroup" value="${methodName}"${attribute(
    'checked',
    methodName === inForce && '',
  )}${attribute('disabled', !enabled && methodName !== inForce && '')}>${methodDescription}</label>`

/** The page shows the method only when the server has it. */
async function save(dialog: Dialog, paintSelected: string): Promise<void> {
  // A rejected save ends the function here: the dialog stays open with its choice, and no event is
  // raised.
  await ajaxBridge.savePaintingMethod(null, { paintSelected })
  dialog.close()
  raise('setSelectedPaintMethod', { paintSelected })
}

export const paintSelectionWidget = {
  /** Opens the dialog of the methods. */
  open(methods: readonly PaintMethod[], inForce: string): { getPaintSelected(): string } {
    let paintSelected = inForce
    const title = message('zozavarudu.lbl.methodSelectionTitle')
    const content = document.createElement('div')
    setMarkup(
      content,
      markup`<div id="paintSelectDiv"><div role="radiogroup" aria-label="${title}">${methods.map((method) =>
        option(method, inForce),
      )}</div><p role="status"></p></div>`,
    )
    // The change event bubbles, so one listener serves every radio button.
    content.addEventListener('change', ({ target }) => {
      paintSelected = (target as HTMLInputElement).value
      // With CZ in force, choosing AZT brings the notice, and going back to CZ clears it.
      const notice = paintSelected === inForce ? '' : message('zozavarudu.lbl.methodSelectionNoticeInfo')
      content.querySelector('p')!.textContent = notice
    })
    // A window 1000 pixels wide gives 340; at 800 the share would be 272, so 320 holds.
    openPageDialog(content, {
      title,
      width: Math.max(320, 0.34 * innerWidth),
      resizable: false,
      buttons: { ok: { id: 'btnPaintSelectOk', cssClass: 'btn_ok', click: (dialog) => save(dialog, paintSelected) } },
    })
    return { getPaintSelected: () => paintSelected }
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.components.paintSelectionWidget': typeof paintSelectionWidget
  }
}
