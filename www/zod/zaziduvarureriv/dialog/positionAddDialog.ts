/*
 * Opens the dialog for adding positions and controls it until it closes. It first shows a waiting
 * state, then loads the hail panel and the data of the tab strip, and only then builds the tabs.
 * The state and the methods sit on one shared object, through which the tabs reach them. OK asks
 * the built tabs to submit and closes the dialog if none refuses.
 */
import '../css/addDialog.css'
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { withPanels } from './detailPanels.ts'
import { showConflictingRcs } from './positionAddDialog/conflicts.ts'
import { loadDvnInfo } from './positionAddDialog/dvnLookup.ts'
import { tabStripData } from './positionAddDialog/tabs.ts'
import { headerOf, openWithData, showTab, withData } from './positionAddDialog/tabStrip.ts'
import { closedState, dialog, type PositionAddDialog } from './positionAddDialog/types.ts'

/**
 * The methods are added to the imported object itself, so dialog and positionAddDialog are the
 * same object.
 */
export const positionAddDialog: PositionAddDialog = Object.assign(dialog, {
  ...closedState(),
  loadDvnInfo,
  showConflictingRcs,

  showPositionAddDialog(selectedTab, preselRc) {
    dialog.closeDialog()
    const { createWaitHtml, openSized } = use('zod.util.dialogHelper')
    const content = createElement(markup`<div class="zidAdPosAddDialog">${createWaitHtml()}</div>`)
    // An argument that is left out adds nothing here, so the value that dialog already holds for
    // it stays.
    Object.assign(
      dialog,
      { $dialog: content, dialogState: 'wait' },
      selectedTab && { selectedTab },
      preselRc && { preselRc },
    )
    openSized(
      {
        content,
        title: message('vehicleRepair.lbl.positions.addAndEdit'),
        class: 'zidadMobileDialog',
        minWidth: browserData.mobileMode ? 300 : 470,
        minHeight: 400,
        buttons: [
          { id: 'btnAddPosOK', class: 'btn_ok btn32px', click: () => dialog.saveChanges() && dialog.closeDialog() },
        ],
        close: () => dialog.closeDialog(),
      },
      [800, 600, 1000, 800],
    )
    const build = (): void => {
      // The panel may arrive after the dialog was closed or opened anew; its content element tells
      // which dialog the call belongs to.
      if (dialog.$dialog !== content) return
      withData(tabStripData, () => {
        addDialogData.initialized = true
        openWithData()
      })
    }
    // The hail panel knows whether hail can be offered.
    withPanels(['hailPosDetails'], build, () => {})
  },

  closeDialog() {
    const { $dialog: content, builtTabs } = dialog
    if (!content) return
    // The state is reset before the element closes, because closing calls this method again, which
    // then finds no content and returns.
    Object.assign(dialog, closedState())
    // The next dialog asks for the tyres of then.
    addDialogData.tireData = null
    for (const { table } of builtTabs.values()) table?.destroy(true)
    dialogOf(content)?.close()
  },

  saveChanges() {
    if (configurationData.readOnly) return true
    // A tab without submit does not refuse. The search stops at the first refusal, so the tabs
    // built after it are not asked until the next OK.
    const refused = [...dialog.builtTabs].find(([, built]) => built.submit?.() === false)
    if (refused) showTab(refused[0])
    return !refused
  },

  isTabInitialized: (tab) => dialog.builtTabs.has(tab),

  hideTabHeader(tab) {
    // The arrow keys pass a disabled one over.
    Object.assign(headerOf(tab), { hidden: true, ariaDisabled: 'true' })
  },

  // These use dialog and not this, so they can be handed over as plain callbacks.
  updateCommonPosTables: () => dialog.builtTabs.forEach((built) => built.updateCommonPos?.()),
  updateManPosTables: () => dialog.builtTabs.forEach((built) => built.updateManPos?.()),

  getEditButtonWidth: () => (browserData.touch ? '88px' : '72px'),
} satisfies PositionAddDialog)

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.positionAddDialog': PositionAddDialog
  }
}
