/*
 * Shows the filling quantities of the vehicle in a dialog and, if the caller passed a callback,
 * lets one amount be ticked and hands it back. Opening shows a waiting display, loads the data,
 * and then replaces the display with the list. Drawing collects the amounts in values, and each
 * box carries its index there. The state lives on the exported object itself and is reset on
 * closing, which also makes late answers recognisable.
 */
import { dialogOf } from '../../global/dialog.ts'
import { attribute, createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { addDialogData, type FillingQuantity } from '../model/addDialogData.ts'
import { browserData } from '../model/browserData.ts'
import type { Maybe } from '../model/records.ts'
import { fillingList, words, type Filling, type FillingRow } from '../util/information/fillingList.ts'

/**
 * The amount is null if no box is ticked. Only accept calls this, so closing in another way gives
 * no answer.
 */
type Callback = (choice: { amount: number | null }) => void

/**
 * A function, so that each reset gets its own empty values array.
 */
const closedState = () => ({
  $dialog: null as HTMLElement | null,
  /** Null for all. */
  types: null as readonly unknown[] | null,
  /** Null when the dialog only informs. */
  callback: null as Callback | null,
  /** The amounts that can be chosen, in the order of their boxes. */
  values: [] as number[],
  selAmount: null as number | null,
})

/** With a caller who wants an amount it is offered, and the first one is chosen. */
function drawAmount(amount: number): Markup {
  const text = markup`<b>${use('zod.util.formattingHelper').formatFloat(amount, 1)}</b>`
  if (!dialog.callback) return text
  // push returns the new length, so the third amount gets index 2 and the id fillAmount_2. As each
  // call adds an entry, an amount must be drawn just once, in display order.
  const index = dialog.values.push(amount) - 1
  if (index === 0) dialog.selAmount = amount
  const isTicked = attribute('checked', index === 0 && '')
  return markup`<label class="zidAdFillAmount"><input type="checkbox" id="fillAmount_${index}" value="${index}"${isTicked}> ${text}</label>`
}

function amountLines({ value, valueMax, valueUnit, valueHint }: FillingQuantity): Markup[] {
  // With both values the line reads as a range and offers two boxes; with only a maximum the word
  // for it comes first. A value of 0 counts as missing.
  const range: (Markup | string)[] = []
  if (value) range.push(drawAmount(value))
  if (valueMax)
    range.push(value ? ' - ' : `${message('vehicleRepair.lbl.costrates.blockType.max')} `, drawAmount(valueMax))
  return [
    ...(range.length > 0 ? [markup`${range}${valueUnit && ` ${valueUnit}`}`] : []),
    ...(valueHint ? [markup`<b>${valueHint}</b>`] : []),
  ]
}

function fillingOf(record: FillingQuantity): Filling {
  const { descType, descCode, valueDesc, usage, intvType, intvDesc, products } = record
  const rows: FillingRow[] = [
    { label: valueDesc, lines: amountLines(record) },
    { label: message('mervalo.lbl.fillQuantitiesDlgUseCase'), lines: usage ? [usage] : [] },
    {
      label: message('mervalo.lbl.fillQuantitiesDlgInterval'),
      lines: intvDesc ? [words(intvType && `${intvType}${colon()}`, intvDesc)] : [],
    },
    { label: message('mervalo.lbl.fillQuantitiesDlgProducts'), lines: products ?? [] },
  ]
  // Rows without lines are dropped, so a record without usage shows no empty label.
  return { title: words(descType, descCode), rows: rows.filter(({ lines }) => lines.length > 0) }
}

/**
 * The boxes behave like a single choice that can be taken back. Ticking box 2 after box 0 clears
 * box 0 and stores values[2]; unticking box 2 stores null.
 */
function choose({ target }: Event): void {
  const box = target as HTMLInputElement
  for (const other of dialog.$dialog!.querySelectorAll('input')) if (other !== box) other.checked = false
  dialog.selAmount = box.checked ? dialog.values[Number(box.value)]! : null
}

function accept(): void {
  // The callback must run before closing, since closing resets both it and the chosen amount.
  dialog.callback?.({ amount: dialog.selAmount })
  dialog.closeDialog()
}

/** What the vehicle is filled with. Opened for an amount field, it hands one of the amounts back. */
export const fillingQuantitiesDialog = {
  ...closedState(),

  showFillingQuantities(types?: Maybe<readonly unknown[]>, callback?: Maybe<Callback>): void {
    // An earlier dialog is closed first, because its close handler resets the state that is set
    // below.
    dialog.closeDialog()
    const { createWaitHtml, openSized } = use('zod.util.dialogHelper')
    const content = createElement(markup`<div>${createWaitHtml()}</div>`)
    // Change events bubble, so listening on the container covers boxes that are drawn only after
    // loading.
    content.addEventListener('change', choose)
    // A menu hands its click on.
    Object.assign(dialog, { $dialog: content, types: Array.isArray(types) ? types : null, callback: callback ?? null })
    openSized(
      {
        content,
        title: message('mervalo.lbl.fillQuantitiesDlgTitel'),
        buttons: [{ id: 'btnFillingQuantitiesOK', class: 'btn_ok btn32px', click: accept }],
        open: dialog.open,
        // Overwrites just the state fields; the methods on the same object remain.
        close: () => Object.assign(dialog, closedState()),
      },
      [600, null, 600, null],
    )
  },

  open(content: HTMLElement): void {
    const { addButton, showMessage } = use('zod.util.dialogHelper')
    if (!browserData.mobileMode) {
      const print = () => zavInstance.print('FillingQuantitiesPrintAct')
      addButton(content, 'btnFillingQuantitiesPrint', 'btnPrint', 'common.lbl.printPage', print)
    }
    addDialogData.loadMissingData(
      ['fillingQuantities'],
      () => dialog.$dialog === content && dialog.openWithData(),
      (_failure, _status, errorText) => {
        // The answer may arrive after closing or after a new opening. Comparing with this
        // opening's own content detects both.
        if (dialog.$dialog !== content) return
        dialog.closeDialog()
        showMessage(`*error retrieving data for filling quantities ${errorText}`, 'vehicleRepair.message.errorTitle')
      },
    )
  },

  openWithData(): void {
    const { types } = dialog
    // Without types every record passes; without loaded data the list is empty and the message
    // appears.
    const records = (addDialogData.fillingQuantities ?? []).filter(({ type }) => !types || types.includes(type))
    // Emptied before drawing, since only the amount at index 0 is preselected.
    dialog.values = []
    const none = markup`${message('mervalo.message.noFillQuantities')}`
    setMarkup(dialog.$dialog!, records.length > 0 ? fillingList(records.map(fillingOf)) : none)
  },

  closeDialog(): void {
    // The state is not reset here but in the close handler given to openSized.
    if (dialog.$dialog) dialogOf(dialog.$dialog)?.close()
  },
}
/**
 * The functions above use this name only when they are called, by which time it is set.
 */
const dialog = fillingQuantitiesDialog

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.fillingQuantitiesDialog': typeof fillingQuantitiesDialog
  }
}
