/** What the page shows beside the component: the legend, the codes of a part, and that the lacquer method has changed. */
import '../../css/information.css'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { withModule } from '../../../modules.ts'
import { componentElements } from './component.ts'

const codesDialog = { width: 400, height: 240, scrollBar: 20 }

function showNotice(key: string): void {
  zavInstance.showInfo('common.lbl.info', true)
  zavInstance.formatErrorMessage(message(key))
}

export const notices = {
  showLegend: (button: Element | null, chapterId: string): void =>
    withModule('zod.view.legend', (legend) => legend.openDialog(chapterId, button, null, null)),

  /** A plain text is shown as text. */
  displayBaugruppenCodes(codes: Markup | string): void {
    const room = document.getElementById('pnlContent')?.offsetHeight ?? Infinity
    zavInstance.createDlg('dlgBgrCodes', markup`<div id="baugruppenCodesId">${codes}</div>`, () => ({
      width: codesDialog.width,
      height: codesDialog.height,
      position: 'rightTop',
      dialogClass: 'zidAdWithoutTitle',
      modal: false,
      resizable: false,
      buttons: { Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() } },
      open(content, dialog) {
        if (content.offsetHeight <= room) return
        dialog.setSize(codesDialog.width + codesDialog.scrollBar, room)
        scrollTo(0, 0)
      },
      // Also after Escape, or the component would never ask again.
      closed: () => componentElements().forEach((element) => element.resetBaugruppenCodesDialogCalled?.()),
    }))
  },

  showLacquerMethodSwitchInfo: (): void => showNotice('vehicleRepair.message.lacquerTypeChanged'),
  showLacquerMethodSwitchInfoNissan: (): void => showNotice('vehicleRepair.message.lacquerTypeChangedNissan'),
  showLacquerMethodSwitchInfoRepair: (): void => showNotice('vehicleRepair.message.lacquerTypeChangedRepair'),
}
