/** The documents that can go with the case. The table always shows the server's last list. */
import { defineActions } from '../../global/actions.ts'
import type { Dialog } from '../../global/dialog.ts'
import { firstTapsOnly } from '../../global/doubleTap.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { encodeForm, withQuery } from '../../global/requests.ts'
import { chapterBody } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { announceAttachments } from '../../standIn/baseAttachmentMgmtComponent.ts'
import { drawAttachmentTable } from './attachmentTable.ts'
import { componentName, page, type AttachmentMembers } from './page.ts'
import type { AttachmentRow } from './records.ts'

/** A server that can't take a change may answer with a text in place of the list. */
export function showAttachments(reply: AttachmentRow[] | string): boolean {
  // What is not an array counts as a failure: a text is shown as it is, anything else as JSON. The
  // table stays as it was, and false tells `upload` to keep its dialog.
  if (!Array.isArray(reply)) {
    page().showExceptions(typeof reply === 'string' ? reply : JSON.stringify(reply))
    return false
  }
  // It may tell of an earlier try.
  page().hideValidationPanel()
  drawAttachmentTable(reply)
  announceAttachments()
  return true
}

export function renderAttachmentsChapter(rows: AttachmentRow[]): void {
  // Made anew with each rendering and shared by all the bins, so a second tap is noticed even if
  // it lands on another row.
  const isFirstTap = firstTapsOnly()
  defineActions({
    'printAndSend.attachment'([mode], { element, event }) {
      // Deleting moves the next row under the finger, so the second of two quick taps would hit
      // the wrong document. Opening the upload dialog does no such harm and is not held back.
      if (mode === 'new') page().btnClickAttachment(element, 'new')
      else if (isFirstTap(event)) page().btnClickAttachment(element, 'delete')
    },
  })
  setMarkup(
    chapterBody('pnlAttachments')!,
    markup`<div id="pnlPrintAndSendAttachments"><table id="tblAttachments" class="dataTable display cell-border compact"></table></div>`,
  )
  // Must follow the markup above, which creates the table that this looks up by id.
  drawAttachmentTable(rows)
}

/** After a failure the dialog keeps the chosen file for another try. */
async function upload(dialog: Dialog): Promise<void> {
  const form = dialog.content.querySelector('form')!
  // OK without a file closes the dialog and sends nothing.
  if (!form.querySelector('input')!.files?.length) return dialog.close()
  const { cid, serverBasePath } = page()
  // These go into the address because the body is taken up by the form with the file.
  const query = encodeForm({ cid, componentName, action: 'editAttachments', mode: 'new' })
  const url = withQuery(`${serverBasePath}dispatcher--/fileUpload`, query)
  const reply = await page().ajaxCall<AttachmentRow[] | string>(null, { url, type: 'POST', files: new FormData(form) })
  // Not reached if the request fails, so the dialog stays open then, just as it does after a text
  // reply.
  if (showAttachments(reply)) dialog.close()
}

export const attachments: AttachmentMembers = {
  WIDTH_COL_DOC_TYPE: 300,

  btnClickAttachment(element, mode) {
    if (mode === 'new') return page().uploadDocument()
    // The id is read from the clicked row and not from its place, so it holds however the table is
    // sorted.
    const { id } = element.closest('tr')!.dataset
    // The reply is the new list, which redraws the table; no row is taken out here before the
    // server has answered.
    page().serverCall('edit', { componentName, action: 'editAttachments', mode, id }, showAttachments)
  },

  uploadDocument() {
    const title = message('vehicleRepair.lbl.docuUploaded')
    const form = markup`<form id="uploadFileForm" class="webFields" method="post" enctype="multipart/form-data">
      <input type="file" name="uploadFile" size="45" aria-label="${title}">
    </form>`
    page().createDlg('uploadFile', form, () => ({
      title,
      width: 430,
      minHeight: 100,
      resizable: false,
      buttons: { ok: { id: 'btnUploadOK', cssClass: 'btn_ok', click: upload } },
    }))
  },
}
