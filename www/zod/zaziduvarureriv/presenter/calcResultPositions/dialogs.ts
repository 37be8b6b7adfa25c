/*
 * Opens the dialogs of the positions panel and brings what they change back into it. Functions
 * that work on the Italian table return at once when another content is shown. Dialogs that could
 * cost typed edits are opened inside the coordinator's check for unsaved modifications, which
 * receives the opening as a callback. Other members are called through the shared
 * calcResultPositions object, because those of the Italian table are loaded later and may still be
 * undefined.
 */
import { calcResultHelper } from '../../../calcResult/util/calcResultHelper.ts'
import { asBlock } from '../../../calcResult/util/calcResultHelper/blocks.ts'
import { openDialog } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { use, withModule } from '../../../modules.ts'
import { confirmLoss } from '../../util/dialogHelper/questions.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { calcResultPositions, isTableShown, type CalcResultPositions } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

/**
 * The block is drawn into a detached div, which goes to the dialog as its content. The div has to
 * start without even a space inside, as a text node would count as a child and keep the fallback
 * text below from appearing.
 */
function protocolHints(): HTMLElement {
  const content = createElement(markup`<div id="protocolHintsMessages"></div>`)
  const { protocol } = calculationResultData
  const [block, name] = [asBlock(protocol?.Protocol), 'Protocol.Protocol']
  if (protocol && block)
    calcResultHelper.renderSubBlock(
      content,
      '[HintsCommon:Protocol.Hints]',
      { name, layoutReference: name },
      protocol,
      block,
    )
  // Covers both a result without a protocol block and a block that rendered nothing.
  if (!content.hasChildNodes()) content.textContent = message('solvenra.lbl.noProtocolHints')
  return content
}

/**
 * The panels are switched to waiting before the call starts. A failure that is returned as
 * 'failed' ends the wait here, while a rejected promise goes on to the caller.
 */
async function reloadResult(): Promise<void> {
  coordinator().updateCalcResultRecalculating()
  const outcome = await use('zod.controller.calculationController').reload(false)
  // No result comes that would end the wait.
  if (outcome === 'failed') coordinator().updateResult()
}

export const dialogs = {
  // The rows go only after the question is confirmed. The optional call does nothing as long as
  // the Italian members are not loaded.
  deleteSelected() {
    if (!isTableShown()) return
    confirmLoss('zozavarudu.lbl.removeRepairProcess', 'zozavarudu.lbl.confirmMessage.deleteRepairProcess', () =>
      calcResultPositions.removeItaliaPositions?.(),
    )
  },

  showProtocolHintsDialog() {
    if (!isTableShown()) return
    openDialog({
      content: protocolHints(),
      title: `${message('vehicleRepair.lbl.calculationResultPageProtocolTip')} ${message('vehicleRepair.lbl.calcType.common')}`,
      class: 'protocolHintsDialog',
      width: 600,
      buttons: [{ id: 'btnProtocolHintsOk', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }],
      open: (content) => dialogHelper.adjustStyles(content),
    })
  },

  // Three steps that must keep their order: settle unsaved edits, save, then search. The callback
  // is handed over as a bare function, which works because updateOptimizePositions does not use
  // "this".
  showAltPartsDialog: () =>
    coordinator().checkForUnsavedModifications('altPartsDialog', () => {
      // The server offers alternatives for the parts that it has.
      void use('zod.controller.calculationController').save(() =>
        withModule('zod.dialog.italia.calculationOptimizationDialog', (dialog) =>
          dialog.findAlternatives(calcResultPositions.updateOptimizePositions),
        ),
      )
    }),

  // Returns at once and does not wait for the reload. The catch is needed because nobody else
  // holds the promise.
  updateOptimizePositions: () => void reloadResult().catch(reportFailure),

  showDiscountDialog: () => withModule('zod.dialog.italia.discountDialog', (dialog) => dialog.showDiscountDialog()),

  showWorkbenchDialog: () =>
    coordinator().checkForUnsavedModifications('workbenchDialog', () =>
      withModule('zod.dialog.italia.workbenchDialog', (dialog) => dialog.showWorkbenchDialog()),
    ),

  showWorkLogicDialog: () =>
    coordinator().checkForUnsavedModifications('workLogicDialog', () =>
      withModule('zod.dialog.italia.workLogicDialog', (dialog) => dialog.showWorkLogicDialog()),
    ),
} satisfies Partial<CalcResultPositions>
