/** Has the server mail a calculation, to somebody or to the support, or fetches a draft for the user's own mail program. */
import type { EditorConfig } from '../../../richText/config.ts'
import type { Dialog } from '../../global/dialog.ts'
import { saveFile } from '../../global/download.ts'
import { createElement, markup } from '../../global/markup.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { reportedFailure, RequestFailure, type RequestData } from '../../global/requests.ts'
import { bringNoticeInto } from '../../global/statusPanel.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { openSized } from '../util/dialogHelper/opening.ts'
import { initValidation, isReadyToSend, prepareValidData } from './sendMailDialog/checks.ts'
import './sendMailDialog/dialog.css'
import { mailLooks, renderDlgSendEmailFiles, type MailLook } from './sendMailDialog/form.ts'
import type { MailStart } from './sendMailDialog/records.ts'

type Maybe<Value> = Value | null | undefined

const componentName = 'vehicleRepair.calculationResultRemoteHelper'

const editorConfig = (): EditorConfig => ({
  language: zavInstance.languageIso?.slice(0, 2) ?? 'en',
  toolbarGroups: [
    { name: 'styles', groups: ['styles', 'colors'] },
    { name: 'basicstyles', groups: ['basicstyles', 'cleanup'] },
    { name: 'paragraph', groups: ['list', 'indent', 'align', 'bidi'] },
    { name: 'insert' },
  ],
  removedButtons: 'Format,Table',
})

let shown: Dialog | undefined

/** Without one the server takes the type that the older page shows. */
const typeField = (calculationType: Maybe<string>): RequestData => (calculationType ? { calculationType } : {})

function fieldsOf(form: HTMLFormElement): RequestData {
  // The editor has inputs of its own, without names.
  const fields = [...form.querySelectorAll<HTMLInputElement>('input[name], textarea[name], output[name]')]
  return Object.fromEntries(
    fields.map(({ name, type, checked, value }) => [name, type === 'checkbox' ? checked : value]),
  )
}

/** Rejects when the server refuses, in whichever way; the user has been told by then. */
async function handleDownload(request: RequestData, isDraft: boolean): Promise<void> {
  const { emailFile } = await postAction<{ emailFile?: string }>({ componentName, ...request })
  if (!isDraft) return zavInstance.showInfo('vehicleRepair.lbl.email.success', true)
  if (!emailFile) return zavInstance.showExceptions(message('vehicleRepair.message.noDraft'))
  dialogHelper.showMessage('vehicleRepair.noteInformative.text', 'vehicleRepair.noteInformative.title')
  saveFile(new File([emailFile], 'draft.eml', { type: 'message/rfc822' }))
}

/** What the dialog has named is what may go out. Where that has changed, it names the present one for the next try. */
function followResult(form: HTMLFormElement, failure: unknown): void {
  const { resultNote } = ((failure instanceof RequestFailure && failure.reply) || {}) as MailStart
  const output = form.querySelector('output')
  if (output && resultNote) output.value = resultNote
}

/** The dialog stays until the mail is on its way. */
async function handleOk(dialog: Dialog, request: RequestData): Promise<void> {
  const form = dialog.content.querySelector('form')!
  const button = dialog.frame.querySelector<HTMLButtonElement>('#dlgBtnOk')!
  button.disabled = true
  try {
    if (!(await isReadyToSend(form))) return
    await handleDownload({ action: 'sendFilesByEmail', ...request, ...fieldsOf(form) }, false)
    dialog.close()
  } catch (failure) {
    followResult(form, failure)
    throw failure
  } finally {
    button.disabled = false
    if (dialog.isOpen) bringNoticeInto(dialog.content)
  }
}

async function openForm(
  start: MailStart,
  support: Maybe<string>,
  calculationType: Maybe<string>,
  look: MailLook,
): Promise<void> {
  zavInstance.ajaxStart(true)
  const { createEditor } = await import('../../../richText/editor.ts').finally(() => zavInstance.ajaxStop())
  if (shown?.isOpen) return
  // That an earlier mail was sent stays in sight until it is closed, and would cover the new one.
  zavInstance.hideValidationPanel()
  const content = createElement(
    markup`<div id="sendFilesByEmail">${renderDlgSendEmailFiles(start, support, look)}</div>`,
  )
  const area = content.querySelector('textarea')!
  async function send(dialog: Dialog): Promise<void> {
    dialog.frame.querySelector<HTMLButtonElement>('#dlgBtnOk')!.disabled = true
    await editor.pasted()
    if (!dialog.isOpen) return
    area.value = editor.getData()
    await handleOk(dialog, { emailsupport: Boolean(support), ...typeField(calculationType) })
  }
  shown = openSized(
    {
      content,
      modal: false,
      title: message(support ? 'vehicleRepair.lbl.sendSupport' : 'vehicleRepair.lbl.sendEmail'),
      buttons: [
        { id: 'dlgBtnCancel', class: 'btn_cancel btnFooter32', click: (dialog) => dialog.close() },
        {
          id: 'dlgBtnOk',
          class: 'btn_ok btnFooter32',
          label: message('vehicleRepair.btn.result.send'),
          click: (dialog) => void send(dialog).catch(reportFailure),
        },
      ],
      close: () => editor.destroy(),
    },
    800,
  )
  guardTyped(shown)
  prepareValidData(content.querySelector('form')!)
  const editor = createEditor(area, editorConfig())
  // Return begins a new paragraph there, and must not send the mail.
  content.querySelector('[role="textbox"]')!.classList.add('calcResultHandleReturn')
  if (!support) content.querySelector<HTMLInputElement>('#txtEmail')!.focus()
}

export const sendMailDialog = {
  looks: mailLooks,
  renderDlgSendEmailFiles,
  initValidation,
  prepareValidData,
  handleOk,
  handleDownload,

  /** The older result page names its own look. */
  async sendEmailFiles(
    emailSupport: Maybe<string>,
    downloadDraft: boolean,
    calculationType?: Maybe<string>,
    look = mailLooks.newer,
  ): Promise<void> {
    // The page stays usable behind the dialog, and a second one would take the place of what is typed.
    if (shown?.isOpen && !downloadDraft) return shown.content.focus()
    const request = {
      componentName: 'vehicleRepair.calculationResultPage',
      action: 'startSendEmailFiles',
      ...typeField(calculationType),
    }
    const start = await zavInstance.ajaxCall<MailStart>(request)
    const failure = reportedFailure(start)
    if (failure) return zavInstance.showExceptions(failure.text, failure.title)
    if (!downloadDraft) return openForm(start, emailSupport, calculationType, look)
    return handleDownload(
      { action: 'createEmailDraft', emailsupport: false, txtSubject: start.dossierName, ...typeField(calculationType) },
      true,
    )
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.sendMailDialog': typeof sendMailDialog
  }
}
