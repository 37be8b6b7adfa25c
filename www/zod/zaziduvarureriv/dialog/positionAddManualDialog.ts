/*
 * Shows a dialog in which one position without a part is entered, and adds it on OK. All state
 * lies in the exported object itself: showDialog fills it, each change of the repair code puts
 * another draft and detail panel into it, and closeDialog resets it. On OK, saveChanges has the
 * input checked by submitDetailPanel, hands over the paint work if there is any, and then adds the
 * position. The methods are passed on as bare callbacks, so they reach the state by the object's
 * name and not through this.
 */
import '../css/selection.css'
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { Copies } from '../controller/positionsController/workingCopies.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Lookup, Maybe, RepairCode, RepairPosition } from '../model/records.ts'
import type { DetailPanel } from '../presenter/positionDetails/detailPanel.ts'
import { findPanel, withPanels } from './detailPanels.ts'
import { keepPaintShopNumber, rememberPaintShopNumber, restorePaintShopNumber } from './paintShopNumber.ts'
import { offerPartNumbers } from './positionAddManualDialog/partNumbers.ts'

/** Part number to price. */
export type PartPrices = Lookup<number | string>

/**
 * A function, so that each closing brings new objects. Shared ones would carry the drafts of one
 * dialog into the next.
 */
const closedState = () => ({
  /** The content; null while the dialog is closed. */
  $dialog: null as HTMLElement | null,
  position: null as RepairPosition | null,
  /** By repair code: what was entered for one work is there again when the user comes back to it, and counts for no other. */
  drafts: {} as Record<RepairCode, { position: RepairPosition; others: Copies } | undefined>,
  /** The calculator for parking dents puts its paint here. */
  others: {} as Copies,
  description: '',
  partPrices: null as PartPrices | null,
  detailPanel: null as DetailPanel | null,
})

/**
 * Searches only inside the dialog's content, so it may be called only while the dialog is open.
 * The result is null for a missing field, whatever the type says.
 */
const find = <E extends HTMLElement = HTMLInputElement>(id: string): E =>
  positionAddManualDialog.$dialog!.querySelector<E>(`#${id}`)!

function problemOf({ processName, repairCode }: RepairPosition): string | null {
  if (!processName) return 'zozavarudu.lbl.msgErrorMandatoryFieldMissing'
  const other = positionsData.getManPositionsByDesc(processName)?.[repairCode!]
  // A position that is marked as removed does not block its description and work from being used
  // again.
  return other && other.internalState !== positionsData.STATE_REMOVED ? 'vehicleRepair.lbl.positions.exists' : null
}

/** Adds one position without part, under a description that the search for parts has found. */
export const positionAddManualDialog = {
  ...closedState(),

  showDialog(description: string, partPrices?: Maybe<PartPrices>): void {
    // An earlier dialog is closed first, so that its restorePaintShopNumber runs before the number
    // is remembered anew below.
    positionAddManualDialog.closeDialog()
    const { createRepairCodeSelection, createTextInput, manRcs } = use('zod.util.inputHelper')
    const content =
      createElement(markup`<div class="zidAdPosAddManDialog">${createRepairCodeSelection('manRc', 'vehicleRepair.lbl.repairCode', { value: 'E', rcs: manRcs.filter((code) => code !== 'hail') })}${createTextInput('manDesc', 'vehicleRepair.lbl.description', { value: description })}
      <div id="zidAdPosAddManDetail"></div></div>`)
    // Has to be set before the dialog opens, because open and find read $dialog.
    Object.assign(positionAddManualDialog, {
      $dialog: content,
      description,
      partPrices: partPrices ?? null,
    })
    // Starts a sequence: saveChanges calls keepPaintShopNumber after a successful check, and
    // closeDialog calls restorePaintShopNumber in either case.
    rememberPaintShopNumber()
    use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('zozavarudu.lbl.addManualRepairProcess'),
        closeOnEscape: false,
        buttons: [
          { id: 'btnExtSelCancel', class: 'btn_cancel btn32px', click: positionAddManualDialog.closeDialog },
          {
            id: 'btnExtSelOK',
            class: 'btn_ok btn32px',
            click: () => {
              if (positionAddManualDialog.saveChanges()) positionAddManualDialog.closeDialog()
            },
          },
        ],
        open: positionAddManualDialog.open,
        close: positionAddManualDialog.closeDialog,
        resize: positionAddManualDialog.resize,
      },
      [500, 680, 500, 680],
      positionAddManualDialog,
    )
  },

  open(): void {
    // The panels may arrive late. Comparing the content shows whether this very dialog is still
    // open; one that was closed or opened anew meanwhile is left alone.
    const content = positionAddManualDialog.$dialog
    find('manRc').addEventListener('change', positionAddManualDialog.onChangeManRc)
    withPanels(
      ['commonPosDetails'],
      () => {
        if (!content || positionAddManualDialog.$dialog !== content) return
        // Nobody has changed the code yet, but this call builds the first panel, for the preset E.
        positionAddManualDialog.onChangeManRc()
      },
      () => {},
    )
  },

  onChangeManRc(): void {
    const { drafts, partPrices, detailPanel } = positionAddManualDialog
    const code = find('manRc').value
    // The old panel writes its input into its own draft before its fields are replaced. Its
    // messages are dropped, as input is checked only on OK.
    detailPanel?.submitRcData()
    const { createNewManualPosition } = use('zod.controller.positionsController')
    // Changing from E to A and back to E creates two drafts, and the third step finds the first
    // one again with its input.
    const { position, others } = (drafts[code] ??= { position: createNewManualPosition(code), others: {} })
    Object.assign(positionAddManualDialog, { position, others })
    const { getInstance } = findPanel('commonPosDetails')!
    const detail = find('zidAdPosAddManDetail')
    positionAddManualDialog.detailPanel = getInstance(detail, position, others, null, 'addMan', false, null)
    const field = detail.querySelector<HTMLInputElement>('#addManpartNumber')
    // Not every kind of work has a field for the part number, and without prices there is nothing
    // to offer.
    if (!partPrices || !field) return
    offerPartNumbers(field, Object.keys(partPrices).toSorted(), positionAddManualDialog.onChangeManPartNo)
  },

  onChangeManPartNo(): void {
    const { $dialog: content, partPrices } = positionAddManualDialog
    // The input loses the cursor when the dialog closes.
    if (!content) return
    const [number, price] = [find('addManpartNumber'), find('addManprice')]
    // Looks at own members only, so that a typed text such as "constructor" does not find
    // something inherited by the object.
    const known = Object.hasOwn(partPrices ?? {}, number.value) ? partPrices![number.value] : null
    // An unknown number, or one without a price, leaves the entered price alone. The field for the
    // price may be missing as well.
    if ((known ?? null) === null || !price) return
    price.value = use('zod.util.formattingHelper').formatCurrency(known)
    // Setting value by script fires no event, so listeners for a change of the price would not
    // learn of it.
    price.dispatchEvent(new Event('change', { bubbles: true }))
  },

  submitDetailPanel(): boolean {
    const { detailPanel, position } = positionAddManualDialog
    // The panel has not been built yet, so there is nothing to store and OK leaves the dialog
    // open.
    if (!detailPanel) return false
    // Has to come before problemOf, which reads the name from the position. A description of
    // spaces becomes empty and is refused.
    position!.processName = find('manDesc').value.trim()
    const problem = problemOf(position!)
    // submitRcData also writes the fields into the position. It runs even if the description is
    // refused, so that all problems are shown together.
    const errors = [
      ...(problem ? [`${message('vehicleRepair.lbl.description')}${colon()} ${message(problem)}`] : []),
      ...detailPanel.submitRcData(),
    ]
    if (errors.length > 0) use('zod.util.dialogHelper').showValidationErrors(errors)
    return errors.length === 0
  },

  /** False when the dialog has to stay open. */
  saveChanges(): boolean {
    // True lets the dialog close, but nothing is checked or added.
    if (configurationData.readOnly) return true
    if (!positionAddManualDialog.submitDetailPanel()) return false
    // Must run before the dialog closes, since closeDialog calls restorePaintShopNumber.
    keepPaintShopNumber()
    const { position, others } = positionAddManualDialog
    const { addPosition, handlePosition } = use('zod.controller.positionsController')
    // Paint from the calculator becomes a position of its own if it has a level. It gets the name
    // here, because the description may have been edited after the paint was entered.
    if (others.L?.lacquerLevel) handlePosition({ ...others.L, processName: position!.processName })
    addPosition(position!)
    return true
  },

  resize(): void {
    positionAddManualDialog.detailPanel?.resize()
  },

  /** Closes without adding anything. */
  closeDialog(): void {
    // The state is reset before close, whose handler calls this method again. That second call
    // finds $dialog null and returns, so the restore happens only once.
    const content = positionAddManualDialog.$dialog
    if (!content) return
    Object.assign(positionAddManualDialog, closedState())
    restorePaintShopNumber()
    dialogOf(content)?.close()
  },
}

/**
 * Tells the type checker what use returns for this name; it has no effect at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.positionAddManualDialog': typeof positionAddManualDialog
  }
}
