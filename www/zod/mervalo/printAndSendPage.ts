/** The last page of the flow: the case is looked over, gets its attachments, and is printed and sent. */
import { defineActions } from '../global/actions.ts'
import { ignoreSecondTaps } from '../global/doubleTap.ts'
import { createElement, markup, setMarkup } from '../global/markup.ts'
import { markMenuBar, pageData } from '../global/pageFrame.ts'
import { chapterBody, main, showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message } from '../global/zavInstance.ts'
import { zavEurocodeWidget } from '../global/zavEurocodeWidget.ts'
import { withModule } from '../modules.ts'
import { AttachmentMgmtComponentMvlClass } from './attachmentMgmtComponentMvl.ts'
import { attachments, renderAttachmentsChapter } from './printAndSendPage/attachments.ts'
import './printAndSendPage/editPicture.ts'
import { renderInsuranceChapter } from './printAndSendPage/insuranceChapter.ts'
import './printAndSendPage/page.css'
import { componentName, page, type PrintAndSendPage } from './printAndSendPage/page.ts'
import type { PrintAndSendData } from './printAndSendPage/records.ts'
import { sending } from './printAndSendPage/sending.ts'
import { templates } from './templates.ts'
import { vehicleChapter } from './vehicleChapter.ts'

/**
 * The frame with its empty chapters goes in first, since the steps after it look up their chapter
 * by id. Parts that need data, such as the insurance or the Eurocode, are left out when there is
 * none.
 */
function render(): void {
  const data = pageData<PrintAndSendData>()
  const msg = page().getHtmlEncodedMessage
  // The sending facts become properties of the page itself, where the methods for sending find
  // them, for example `networkType`.
  Object.assign(page(), data.sending)
  showInArticle(markup`<form id="printAndForm" name="printAndForm" method="post">${main(data)}</form>`)
  markMenuBar()
  ignoreSecondTaps()
  if (data.sendingNote)
    document.getElementById('content')!.before(createElement(markup`<p id="sendingNote">${data.sendingNote}</p>`))
  // The owner's chapter is filled in either case: without an address it says that there is no
  // owner.
  if (data.ownerAddress) templates.renderContactOutputTemplate(data.ownerAddress, msg, 'owner', 'pnlOwner')
  else setMarkup(chapterBody('pnlOwner')!, markup`<p>${message('vehicleRepair.lbl.noOwner')}</p>`)
  vehicleChapter.renderVehiclePanel(data, msg)
  if (data.insurance) renderInsuranceChapter(data.insurance)
  renderAttachmentsChapter(data.attachments)
  // Fills the chapter of attached pictures, which has its own component and its own requests,
  // apart from the table above.
  new AttachmentMgmtComponentMvlClass().showPnlAttachments()
  if (data.zavEurocodeValue)
    zavEurocodeWidget.init(document.getElementById('footerCenter')!, data.zavEurocodeValue, data.tooltips)
}

const members: Pick<PrintAndSendPage, 'serverCall' | 'openDamageReportPopup'> = {
  // With the suffix `edit` the path ends in `dispatcher--/edit`. The result of `ajaxCall` is
  // returned, so a caller can await the request or pass a callback.
  serverCall: (urlSuffix, data, success) =>
    page().ajaxCall(data, { url: `${page().serverBasePath}dispatcher--/${urlSuffix}`, type: 'POST', done: success }),

  // The popup's code is reached through `withModule`, and the call is made from its callback once
  // the module is at hand.
  openDamageReportPopup: (name, openCallback) =>
    withModule('vehicleRepair.damageReportPopup', (popup) => popup.openDamageReportPopup(name, openCallback)),
}

// `page()` is asked for inside each handler, at the click, because no page need exist yet when
// this module is loaded.
defineActions({
  'printAndSend.print': () => page().print('CalculationUnifiedPrintAct'),
  'printAndSend.damageReport': () => page().openDamageReportPopup(componentName),
  'printAndSend.send': () => page().sendOrNotSendToGdv(),
})

/**
 * A later entry replaces an earlier one of the same name, so the order of these spreads matters if
 * two parts ever share a member.
 */
export const PrintAndSendPageClass = ZavClass.extend({
  ...attachments,
  ...sending,
  ...members,
  render,
  // Every change is stored at once.
  doSave() {},
  disableButtons() {},
})

export const pageClass = PrintAndSendPageClass
