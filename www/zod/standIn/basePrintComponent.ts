/** The base of the print dialogs: asks the server what can be printed, lets the user choose, and hands the document over. */
import { postAction } from '../global/postAction.ts'
import { deliverReport } from '../global/print.ts'
import type { RequestData } from '../global/requests.ts'
import { message } from '../global/zavInstance.ts'

/** The layout that is chosen in a row may stand for another product than the row's own. */
function productOf(box: HTMLInputElement): string {
  const named = box.parentElement!.querySelector<HTMLElement>(':is(input, option:checked)[data-print-product]')
  return named?.dataset.printProduct ?? box.value
}

/** The ticked products, with the fields of their rows. */
function choicesIn(body: HTMLElement): RequestData & { selectedPP: string[] } {
  const ticked = [...body.querySelectorAll<HTMLInputElement>('[name="selectedPP"]:checked')]
  const fields = ticked.flatMap((box) => [
    ...box.parentElement!.querySelectorAll<HTMLSelectElement | HTMLInputElement>('select:enabled, [type="hidden"]'),
  ])
  return { ...Object.fromEntries(fields.map(({ name, value }) => [name, value])), selectedPP: ticked.map(productOf) }
}

/** The server is asked first, so that a product without content is told in the dialog and not in an empty window. */
async function print(request: RequestData): Promise<void> {
  const { filename } = await postAction<{ filename: string }>({ ...request, action: 'checkChoices' })
  const address = `${zavInstance.serverBasePath}dispatcher--/_${encodeURIComponent(filename)}`
  await deliverReport(address, { ...request, action: 'print', cid: zavInstance.cid })
}

const dialogId = 'dlgPrintComponent'

function showDialog(body: HTMLElement, request: RequestData): void {
  // A second tap may have come while the dialog's code was fetched.
  if (document.getElementById(dialogId)) return
  zavInstance.createDlg(dialogId, body, () => ({
    title: message('common.btn.print'),
    width: 720,
    resizable: false,
    buttons: {
      Cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
      Ok: {
        id: 'dlgBtnOk',
        cssClass: 'btn_ok',
        text: message('common.btn.print'),
        click: (dialog) => print({ ...request, ...choicesIn(body) }).then(() => dialog.close()),
      },
    },
    open(_content, { frame }) {
      const ok = frame.querySelector<HTMLButtonElement>('#dlgBtnOk')!
      const update = (): void => void (ok.disabled = choicesIn(body).selectedPP.length === 0)
      body.addEventListener('change', update)
      update()
    },
  }))
}

export abstract class BasePrintComponentClass<Reply> {
  abstract isHasToOpenDialog(reply: Reply): boolean
  abstract createDialogBodyHtml(reply: Reply): HTMLElement

  /** Settles when the dialog is open, or none is needed. */
  async printPrint(request: RequestData): Promise<void> {
    const reply = await postAction<Reply>(request)
    if (this.isHasToOpenDialog(reply)) showDialog(this.createDialogBodyHtml(reply), request)
  }
}
