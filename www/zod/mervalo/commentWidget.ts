/** The comment on the whole order and those on single parts. In the app they stay on the device until the next upload. */
import { dialogOf, type Dialog } from '../global/dialog.ts'
import { createElement, markup, type Markup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { noticeRemover } from '../global/statusPanel.ts'
import { guardTyped } from '../global/typedInDialog.ts'
import { message } from '../global/zavInstance.ts'
import { load, loaded } from '../modules.ts'
import type { Dvn, Lookup, Maybe } from '../zaziduvarureriv/model/records.ts'
import './commentWidget.css'
import { keepTexts } from './keptInput.ts'

/** Gets the page's own field of the order comment, where it has one. */
type AfterSave = (field: HTMLTextAreaElement | null) => void

const orderRequest = { componentName: 'vehicleRepair.calculationEventRemoteHelper', action: 'ajaxCall' }

const field = (id: string) => document.querySelector<HTMLTextAreaElement>(`#${id}`)

function dialogWith(id: string): Dialog | undefined {
  const content = document.getElementById(id)
  return content ? dialogOf(content) : undefined
}

/** A template's content loads and runs nothing. */
function textIn(html: string): string {
  const template = document.createElement('template')
  template.innerHTML = html
  return template.content.textContent
}

const isReadOnly = async (): Promise<boolean> =>
  commentWidget.mobileMode
    ? (await load('zod.model.configurationData')).readOnly
    : zavInstance.data?.isReadOnly === true

interface CommentForm {
  id: string
  areaId: string
  /** Of which part, if any. */
  dvn?: Dvn
  text: string
  heading?: Markup
  save(): Promise<void>
}

async function openForm({ id, areaId, dvn, text, heading, save }: CommentForm): Promise<void> {
  const title = message('common.lbl.commentButton')
  const readOnly = await isReadOnly()
  const area = createElement<HTMLTextAreaElement>(
    markup`<textarea id="${areaId}" name="${areaId}" class="virtualKeyboard" cols="100" rows="5" maxlength="3900" aria-label="${title}"></textarea>`,
  )
  Object.assign(area, { value: text, readOnly })
  const cancel = { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog: Dialog) => dialog.close() }
  dialogWith(id)?.close()
  zavInstance.createDlg(id, area, () => ({
    title,
    width: 500,
    height: 300,
    buttons: {
      Cancel: { ...cancel, text: readOnly ? message('common.btn.close') : undefined },
      ...(!readOnly && { Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: save } }),
    },
    open(content, dialog) {
      guardTyped(dialog)
      content.classList.add('commentDialog')
      content.classList.toggle('processComment', heading !== undefined)
      if (heading) content.prepend(createElement(heading))
      const dialogHelper = loaded('zod.util.dialogHelper')
      dialogHelper?.adjustStyles(content)
      dialogHelper?.adjustDialogSizeOnWindowResize(content, null, 500, 300, 500, 300)
      content.dispatchEvent(new CustomEvent('panelResize'))
      if (readOnly) return
      if (zavInstance.data?.isHasVirtualKeyboard) zavInstance.prepareVirtualKeyboards()
      keepTexts(dialog, `${id}${dvn ?? ''}`)
      area.focus()
    },
  }))
}

/** So that the work is kept when the app is killed, and not left behind without a question. */
async function deviceComments() {
  const [comments, calculation] = await Promise.all([
    load('zod.model.mobileCommentData'),
    load('zod.controller.calculationController'),
  ])
  calculation.unsavedModifications = true
  return comments
}

/** A dialog stays open until its text is stored; a save that fails rejects, and the user has been told. */
export const commentWidget = {
  get mobileMode(): boolean {
    return zavInstance.isAppFrame === true
  },

  async showOrderCommentDialog(callback?: AfterSave): Promise<void> {
    if (commentWidget.mobileMode) {
      const comments = await load('zod.model.mobileCommentData')
      return commentWidget._showOrderCommentDialog({ orderComment: comments.getOrderComment() })
    }
    const { orderComment } = await postAction<{ orderComment?: string }>({ ...orderRequest, mode: 'getOrderComments' })
    // Only the server sends markup: what the user typed must come back as it was typed.
    return commentWidget._showOrderCommentDialog({ orderComment: textIn(orderComment ?? '') }, callback)
  },

  /** The page's own field holds over the record. */
  _showOrderCommentDialog({ orderComment }: { orderComment: Maybe<string> }, callback?: AfterSave): Promise<void> {
    return openForm({
      id: 'saveOrderCommentDialog',
      areaId: 'txtOrderCommentDlg',
      text: field('txtOrderComment')?.value ?? orderComment ?? '',
      save: () => commentWidget.saveOrderComments(callback),
    })
  },

  async saveOrderComments(callback?: AfterSave): Promise<void> {
    const dialog = dialogWith('saveOrderCommentDialog')
    if (!dialog) return
    const text = field('txtOrderCommentDlg')!.value
    if (commentWidget.mobileMode) {
      ;(await deviceComments()).saveOrderComment(text, true)
      return dialog.close()
    }
    const removeOldFailure = noticeRemover()
    await postAction({ ...orderRequest, mode: 'saveOrderComments', txtOrderComment: text })
    removeOldFailure()
    dialog.close()
    const own = field('txtOrderComment')
    if (own) own.value = text
    callback?.(own)
  },

  async showProcessComment(dvn: Dvn, textNumber: Maybe<number>, positionText: Maybe<string>): Promise<void> {
    const stored = await load('zod.model.processCommentData')
    return openForm({
      id: 'saveProcessCommentDialog',
      areaId: 'txtProcessCommentDlg',
      dvn,
      heading: markup`<h3>${dvn} : ${positionText}</h3>`,
      text: stored.getByDvn(dvn),
      save: () => commentWidget.saveProcessComment(dvn, textNumber, positionText),
    })
  },

  /** Without a comment, that of the open dialog is taken. */
  async saveProcessComment(
    dvn: Dvn,
    textNumber: Maybe<number>,
    positionText: Maybe<string>,
    comment = field('txtProcessCommentDlg')?.value,
  ): Promise<void> {
    if (comment === undefined) return
    const dialog = dialogWith('saveProcessCommentDialog')
    if (commentWidget.mobileMode) {
      ;(await deviceComments()).addProcessComment(dvn, comment, textNumber, positionText)
      return dialog?.close()
    }
    const removeOldFailure = noticeRemover()
    // The server's names cross over: `dvnTxt` is the comment, `commentText` the position's text.
    const request = { mode: 'saveProcessComments', dvn, dvnTxt: comment, textNumber, commentText: positionText }
    const [{ comments }, stored, configuration] = await Promise.all([
      postAction<{ comments: { comments: Lookup<string> } }>({
        componentName: 'comment.RemoteHelper',
        action: 'saveComment',
        ...request,
      }),
      load('zod.model.processCommentData'),
      load('zod.model.configurationData'),
    ])
    stored.initializeData(comments)
    removeOldFailure()
    dialog?.close()
    if (!configuration.isZelkora()) zavInstance.showInfo('common.lbl.comment.success')
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.commentWidget': typeof commentWidget
  }
}
