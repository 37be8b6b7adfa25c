/** Nothing that was changed is left behind without a question. */
import type { Dialog } from '../../../global/dialog.ts'
import { navigation, type MenuParameters } from '../../../global/navigation.ts'
import { message } from '../../../global/zavInstance.ts'
import { giveUpInput } from '../../keptInput.ts'
import { componentName, page } from './state.ts'

type MenuClick = (parameters: MenuParameters) => void

/** The user has been asked, and the browser need not ask again. */
let isDiscarding = false

export const leaveWithoutQuestion = (): void => void (isDiscarding = true)

export function showMsgBoxSaveChanges(leave: MenuClick, parameters: MenuParameters): void {
  function discard(dialog: Dialog): void {
    leaveWithoutQuestion()
    giveUpInput()
    dialog.close()
    leave(parameters)
  }
  async function save(dialog: Dialog): Promise<void> {
    const isSaved = await page().doSave(document.getElementById('saveButton'), null, leave, parameters, componentName)
    dialog.close()
    // What was wrong has gone with the dialog, and its fields lay behind it.
    if (!isSaved) await page().isFormValid('settingsForm')
  }
  zavInstance.createDlg('msgBoxSaveChanges', message('vehicleRepair.lbl.settings.msgSaveChanges'), () => ({
    title: message('vehicleRepair.lbl.settings.msgSaveChangesTitle'),
    dialogClass: 'msgBoxSaveChanges',
    closeOnEscape: false,
    resizable: false,
    buttons: {
      Cancel: {
        id: 'dlgBtnCancel',
        cssClass: 'btn_cancel',
        title: message('common.lbl.no'),
        text: message('vehicleRepair.lbl.settings.discard'),
        click: discard,
      },
      Ok: {
        id: 'dlgBtnOk',
        cssClass: 'btn_ok',
        title: message('common.lbl.yes'),
        text: message('common.btn.save'),
        click: save,
      },
    },
  }))
}

export function menuClick(given: MenuParameters): void {
  // The step stores nothing of this page, so a wrong entry must not hold the user who gives it up.
  const parameters = { ...given, validate: false }
  if (page().formChanged) showMsgBoxSaveChanges(navigation.menuClick, parameters)
  else navigation.menuClick(parameters)
}

export function trackChanges(form: HTMLElement): void {
  function note({ target }: Event): void {
    isDiscarding = false
    // An editor tells of its own changes.
    if (!(target as Element).closest('.rich-text')) page().formChanged = true
  }
  // A tap on the menu doesn't always take the cursor out of a field.
  for (const name of ['input', 'change']) form.addEventListener(name, note)
  addEventListener('beforeunload', (event) => {
    if (form.isConnected && page().formChanged && !isDiscarding) event.preventDefault()
  })
}
