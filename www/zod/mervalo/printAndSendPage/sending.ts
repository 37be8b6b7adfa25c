/** The last step: the case goes to the insurer or to the claims product, or the page is left without that. */
import type { Dialog } from '../../global/dialog.ts'
import { markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { page, type SendingMembers } from './page.ts'
import { serviceProviderDialog } from './serviceProviderDialog.ts'

const goBack = (): void => page().menuClick({ post: false, target: 'globalBack' })

/**
 * The button only closes the dialog. Going on hangs on the closed callback instead, so
 * notSendToGdv runs after the message is gone.
 */
function tellUnreachable(): void {
  const key = 'vehicleRepair.message.printAndSend.insurance.kzVersaG'
  page().createDlg('insuranceUnreachable', markup`<p>${message(`${key}.text`)}</p>`, () => ({
    title: message(`${key}.title`),
    buttons: { ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() } },
    closed: () => page().notSendToGdv(),
  }))
}

/**
 * Closes before it takes the step, because the step may open the next dialog or leave the page.
 */
const closingFor = (step: () => void) => (dialog: Dialog) => {
  dialog.close()
  step()
}

function ask(): void {
  const { insuranceName: name, externalCb } = page()
  const [title, text] = name
    ? ['vehicleRepair.lbl.sendToInsurance', 'vehicleRepair.lbl.sendOrNotsendToGdvMessage']
    : ['offlineClient.eventList.SendZelkora', 'offlineClient.eventList.publishContractSelection']
  // The name is inserted by a function, since in a plain replacement string a '$&' within the name
  // would be read as a pattern.
  page().createDlg('sendOrNotsendToGdv', markup`<p>${message(text).replace('{0}', () => name ?? '')}</p>`, () => ({
    title: message(title),
    buttons: {
      cancel: {
        id: 'dlgBtnCancel',
        cssClass: 'btn_cancel',
        // Here it ends the work, which "Cancel" would not say.
        text: externalCb && message('vehicleRepair.lbl.finishWithoutSending'),
        click: closingFor(externalCb ?? page().notSendToGdv),
      },
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: closingFor(() => page().sendToGdv(name)) },
    },
  }))
}

export const sending: SendingMembers = {
  ...serviceProviderDialog,

  sendOrNotSendToGdv() {
    // The order matters: 'N' wins even when both flags are true, so the user is told and not
    // asked. The question needs both flags; with just one of them the page is left without
    // sending.
    const { cfvuKzVersaG, showGdvSendDialog, isGdvCase } = page()
    if (cfvuKzVersaG === 'N') tellUnreachable()
    else if (showGdvSendDialog && isGdvCase) ask()
    else page().notSendToGdv()
  },

  // The event list takes precedence over externalCb. With neither of them nothing happens.
  notSendToGdv: () => (page().isEventList ? goBack() : page().externalCb?.()),

  sendToGdv(name) {
    // The default stands in only while externalCb is undefined, so a page within another site
    // leaves by its own callback.
    const { isGdvCase, externalCb = goBack } = page()
    if (isGdvCase) page().openSpDialog(name).catch(reportFailure)
    else externalCb()
  },

  lastExternalCall(address) {
    // Must be set before sendOrNotSendToGdv runs, since the question reads externalCb while it is
    // being built, for the text and the action of its cancel button.
    page().externalCb = () => {
      for (const button of document.querySelectorAll('button')) button.disabled = true
      page().relocate(address)
    }
    page().sendOrNotSendToGdv()
  },
}
