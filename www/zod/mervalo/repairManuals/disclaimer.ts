import { cleanMarkup } from '../../global/cleanMarkup.ts'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { openPageDialog } from '../../global/pageDialogs.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { Disclaimer, RepairManualOptions } from './records.ts'
import { ask } from './requests.ts'

type Position = RepairManualOptions['dialogPosition']

/** The dialog stays until the server has the answer. */
const askUser = ({ title, content }: Partial<Disclaimer>, position: Position): Promise<boolean> =>
  new Promise((resolve, reject) => {
    let isSending = false
    async function answer(accepted: boolean): Promise<void> {
      if (isSending) return
      isSending = true
      const reply = await ask('registerAgreement', { accepted }).finally(() => (isSending = false))
      if (reply === null) return
      dialog.close()
      resolve(accepted)
    }
    const button = (cssClass: string, label: string, accepted: boolean) => ({
      cssClass,
      title: message(label),
      click: () => answer(accepted),
    })
    const text = createElement(markup`<div id="repairManuals-disclamer">${cleanMarkup(content ?? '')}</div>`)
    // The page must stay where it is.
    for (const link of text.querySelectorAll('a')) Object.assign(link, { target: '_blank', rel: 'noopener' })
    const dialog: Dialog = openPageDialog(text, {
      title,
      width: 600,
      position: position ?? 'center',
      buttons: {
        reject: button('btn_cancel', 'vehicleRepair.lbl.repairManuals.disclaimer.btn.reject', false),
        confirm: button('btn_ok', 'vehicleRepair.lbl.repairManuals.disclaimer.btn.confirm', true),
      },
      mayClose() {
        answer(false).catch(reject)
        return false
      },
    })
    dialog.setLimits(undefined, 600)
  })

/** Whether the manuals may be shown. If not, the user is led back to the drawing: the tab would be empty. */
export async function passDisclaimer(position: Position): Promise<boolean> {
  const disclaimer = await ask<Disclaimer>('showDisclaimer')
  // A page of the server in place of the answer arrives as a text.
  const isAnswer = disclaimer !== null && typeof disclaimer === 'object'
  const hasPassed = isAnswer && (!disclaimer.show || (await askUser(disclaimer, position)))
  if (!hasPassed) use('zod.controller.mainEventController').switchToTab('group')
  return hasPassed
}
