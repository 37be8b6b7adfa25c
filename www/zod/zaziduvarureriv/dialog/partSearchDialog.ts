/*
 * Builds the window for searching parts in all construction groups and puts together the one
 * object that carries its state and methods. Opening resets what was remembered, stores the new
 * content and then fills it with buttons, table and input handlers. Searching, selecting and cell
 * drawing come from the neighbouring modules, which work on the same object, so only one search
 * can be open at a time.
 */
import '../css/partSearch.css'
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { wrappervirtualkeyboardExtension } from '../../global/virtualKeyboard.ts'
import { message } from '../../global/zavInstance.ts'
import { configurationData } from '../model/configurationData.ts'
import { dataTableHelper } from '../util/dataTableHelper.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { onKeyRelease } from '../util/keyRelease.ts'
import { addButtons } from './partSearchDialog/buttons.ts'
import { hits } from './partSearchDialog/hits.ts'
import { typeNames } from './partSearchDialog/requests.ts'
import { searching, showResultArea } from './partSearchDialog/searching.ts'
import { cells } from './partSearchDialog/columns.ts'
import { createTable } from './partSearchDialog/table.ts'
import { closedState, dialog, find, nothingRemembered, type PartSearchDialog } from './partSearchDialog/types.ts'

/**
 * The checkbox appears only if extended part data are available. Otherwise a plain note says that
 * the search covers just the drawings.
 */
function createContent(): HTMLElement {
  const onlyGraphics = message('zozavarudu.lbl.searchOnlyGraphics')
  return createElement(markup`<div class="zidAdPartSearch">
    <div class="zidAdPartSearchInput">
      <select id="zidAdSearchType" class="zidAdExtSelection" aria-label="${message('zozavarudu.lbl.partSearch.searchBy')}">${Object.entries(
        typeNames,
      ).map(([value, key]) => markup`<option value="${value}">${message(key)}</option>`)}</select>
      <input id="zidAdSearchText" class="zidAdDialogInput zidAdHandleReturn" type="text" autocomplete="off"
        autocapitalize="off" spellcheck="false" enterkeyhint="search" placeholder="${message('vehicleRepair.lbl.search.placeholder')}" aria-label="${message('zozavarudu.lbl.partSearch.text')}">
      ${formattingHelper.getSvgImage('buttons', 'btnSearch', { id: 'zidAdExecuteSearch', title: 'vehicleRepair.lbl.search.execute', cssClass: 'btnFlat48' })}
      ${
        configurationData.isExtendedPartDataAvailable
          ? markup`<label class="zidAdPartSearchNote"><input type="checkbox" id="zidAdSearchOnlyGraphics" checked> ${onlyGraphics}</label>`
          : markup`<span class="zidAdPartSearchNote">(${onlyGraphics})</span>`
      }
    </div>
    <div class="zidAdPartSearchResult">${dialogHelper.createWaitHtml()}<table id="extSearchTable"></table></div>
  </div>`)
}

/**
 * Runs when the window opens and relies on $dialog being set, since the buttons are added to it.
 */
function open(): void {
  addButtons()
  dialog.table = createTable(find('extSearchTable')!)
  showResultArea(null)
  const field = find<HTMLInputElement>('zidAdSearchText')!
  onKeyRelease(field, ({ key }) => key === 'Enter' && dialog.executeExtSearch())
  find('zidAdExecuteSearch')!.addEventListener('click', () => dialog.executeExtSearch())
  if (configurationData.useCalculatorsOnInputFields) {
    const options = zavInstance._getOptionsForWrappervirtualkeyboard(field)
    // The line has no room for a button; a press into the field does.
    wrappervirtualkeyboardExtension(field, { ...options, hideIcons: true })
  }
  field.focus()
}

const opening = {
  openSearchDialog() {
    // State and element ids exist once, so an earlier window has to go first.
    dialog.closeDialog()
    const content = createContent()
    // Has to precede openSized, whose open and resize callbacks work through $dialog. The last
    // selection is dropped here and not on closing, because showPartGroup and openManualInput
    // still read it after they have closed the dialog.
    Object.assign(dialog, nothingRemembered, { $dialog: content })
    dialogHelper.openSized(
      {
        content,
        title: message('vehicleRepair.lbl.search.ext'),
        class: 'zidadMobileDialog zidAdWithHitButtons',
        buttons: [{ id: 'btnPartSearchCancel', class: 'btn_cancel btn32px', click: () => dialog.closeDialog() }],
        open,
        close: () => dialog.closeDialog(),
        resize: () => dialog.resize(),
      },
      [600, 500, 700, null],
      dialog,
    )
    dialog.resize()
  },

  closeDialog() {
    const { $dialog: content } = dialog
    if (!content) return
    // The state is cleared before the window closes. The close callback leads back here, finds no
    // content and returns, so closing does not go round in circles.
    Object.assign(dialog, closedState())
    dialogOf(content)?.close()
  },

  // Does nothing while the dialog is closed.
  resize() {
    const result = dialog.$dialog?.querySelector('.zidAdPartSearchResult')
    if (result) dataTableHelper.resizeScrollArea('extSearchTable', result.clientHeight)
  },
} satisfies Partial<PartSearchDialog>

/** Finds parts of all construction groups, and leads to them. */
export const partSearchDialog: PartSearchDialog = Object.assign(dialog, {
  ...opening,
  ...searching,
  ...hits,
  ...cells,
})

/**
 * Makes the dialog known by type under its name in the module registry.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.partSearchDialog': PartSearchDialog
  }
}
