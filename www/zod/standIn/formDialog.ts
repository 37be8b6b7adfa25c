import { openDialog, type Dialog } from '../global/dialog.ts'
import { createElement, markup, type Markup } from '../global/markup.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { loaded } from '../modules.ts'
import './formDialog.css'

interface FormDialogOptions {
  title: string
  fields: Markup
  /** Stores what the form holds. The dialog stays open, with what was typed, when that fails. */
  confirm(form: HTMLFormElement): unknown
  /** Belongs to the dialog, and is removed with it. */
  container?: HTMLElement
  position?: 'center' | 'top'
  onClose?(): void
}

/** A dialog around a form that the browser checks. */
export function openFormDialog({ title, fields, confirm, container, position, onClose }: FormDialogOptions): Dialog {
  const form = createElement<HTMLFormElement>(markup`<form class="webFields standInForm">${fields}</form>`)
  let isStoring = false
  async function store(): Promise<void> {
    if (isStoring || !form.reportValidity()) return
    isStoring = true
    try {
      await confirm(form)
      dialog.close()
    } finally {
      isStoring = false
    }
  }
  const dialog = openDialog({
    content: form,
    title,
    container,
    class: position === 'top' ? 'atTop' : undefined,
    minWidth: 360,
    resizable: false,
    buttons: [
      { id: 'dlgBtnCancel', class: 'btn_cancel btn32px', click: (self) => self.close() },
      { id: 'dlgBtnOk', class: 'btn_ok btn32px', click: () => void store().catch(reportFailure) },
    ],
    close() {
      container?.remove()
      onClose?.()
    },
  })
  form.addEventListener('submit', (event) => event.preventDefault())
  loaded('zod.util.dialogHelper')?.adjustStyles(form)
  return dialog
}
