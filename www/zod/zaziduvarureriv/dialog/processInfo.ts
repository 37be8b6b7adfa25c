/*
 * Shows the server's data on one part in a dialog and, on OK, takes the input over into the
 * positions if the caller gave any. All members work on one shared object, so there is one such
 * dialog at a time, and opening it closes the former. Its content is loaded on opening and again
 * after each change of equipment, with what was typed entered anew. The recalculation that such a
 * change calls for is put off until the dialog closes.
 */
import '../css/processInfo.css'
import { dialogOf, type DialogButton } from '../../global/dialog.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { load, use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import type { Maybe } from '../model/records.ts'
import { fillFromServer } from './processInfo/asking.ts'
import { parts } from './processInfo/parts.ts'
import { rows } from './processInfo/rows.ts'
import { nameOf, subjectOf } from './processInfo/subject.ts'
import { submitting } from './processInfo/submitting.ts'
import {
  dialog,
  inputOf,
  isChanged,
  type ProcessInfo,
  type ProcessInfoAnswer,
  type Subject,
} from './processInfo/types.ts'

function accept(): void {
  // Until the server has answered there is nothing to take over.
  if (inputOf('procInfoParts') && dialog.positions) {
    // A failed submit keeps the dialog open with its input, and the caller hears nothing.
    if (!dialog.submit()) return
    dialog.callback?.()
  }
  dialog.closeDialog()
}

/**
 * Also called by handleEquipmentChange when the equipment changes after this dialog has gone,
 * since no closing is left that could start the recalculation.
 */
function afterClosing(): void {
  dialog.$dialog = null
  if (dialog.equipmentModified) use('zod.controller.calculationController').handleModificationsAfterEquipment()
}

function open(subject: Subject, callback: Maybe<() => void>, titleKey: string): void {
  // Has to come before the assignment below: after it $dialog is the new content, and the former
  // dialog could no longer be found.
  dialog.closeDialog()
  const content = createElement(markup`<div class="zidAdProcessInfo"></div>`)
  Object.assign(dialog, subject, { $dialog: content, callback, equipmentModified: false, displayedPositions: {} })
  const cancel: DialogButton = { id: 'btnProcInfoCancel', class: 'btn_cancel btn32px', click: dialog.closeDialog }
  const height = 'E' in subject.rcsSpecific ? 800 : 300
  use('zod.util.dialogHelper').openSized(
    {
      content,
      title: [`${message(titleKey)} ${subject.dvn}`, nameOf(subject)].filter(Boolean).join(' - '),
      buttons: [
        ...(subject.positions ? [cancel] : []),
        { id: 'btnProcInfoOK', class: 'btn_ok btn32px', click: accept },
      ],
      open: dialog.loadContent,
      close: afterClosing,
    },
    [1000, height, 1000, height],
  )
}

type Entries = [id: string, text: string][]

const changedEntries = (): Entries =>
  Object.keys(dialog.initialTexts)
    .filter(isChanged)
    .map((id) => [id, inputOf(id)!.value])

function enterAgain(entries: Entries): void {
  for (const [id, text] of entries) {
    const input = inputOf(id)
    // The new answer may have no field for an earlier entry, which is then dropped.
    if (!input) continue
    input.value = text
    // Setting the value fires no event, so the listeners would not learn of the text without this.
    input.dispatchEvent(new Event('change', { bubbles: true }))
  }
}

function showContent(answer: ProcessInfoAnswer): void {
  dialog.data = answer
  const label = message('vehicleRepair.lbl.mobile.selectEquipment')
  setMarkup(
    dialog.$dialog!,
    markup`<div id="procInfoPositions"></div>
      ${!configurationData.readOnly && markup`<button type="button" id="procInfoEquipment" class="zidAdExtSelBtn">${label}</button>`}
      <div id="procInfoParts"></div>`,
  )
  // A read-only calculation has no such button, hence the optional call.
  inputOf('procInfoEquipment')?.addEventListener('click', () => dialog.onClickEquipmentButton().catch(reportFailure))
  dialog.showRows(inputOf('procInfoPositions')!)
  dialog.showParts()
}

/** What the server knows of one part: spare parts, work and paint. With positions the user can take it over into them. */
export const processInfo = Object.assign(dialog, {
  ...rows,
  ...parts,
  ...submitting,
  $dialog: null,
  dvn: 0,
  part: null,
  positions: null,
  rcsSpecific: {},
  lacquerLevel: null,
  data: {},
  callback: null,
  equipmentModified: false,
  displayedPositions: {},
  initialTexts: {},

  // A read-only calculation drops the positions even if the caller gave them, so that accept has
  // nothing to write into.
  showCurrentProcessInfo(dvn, callback, positions) {
    if (configurationData.readOnly || !positions) dialog.showPartProcessInfo(dvn!)
    else open(subjectOf(dvn!, positions), callback, 'zozavarudu.lbl.partDetailInfo')
  },

  showPartProcessInfo: (dvn, callback) => open(subjectOf(dvn, null), callback, 'zozavarudu.lbl.determinePriceItem'),

  loadContent() {
    const request = { action: 'getProcessInfo', dvn: dialog.dvn, rcsSpecific: JSON.stringify(dialog.rcsSpecific) }
    // Must be collected before fillFromServer, which replaces the fields by the waiting display at
    // once.
    const entries = changedEntries()
    fillFromServer<ProcessInfoAnswer>(dialog.$dialog!, request, (answer) => {
      showContent(answer)
      enterAgain(entries)
    })
  },

  async onClickEquipmentButton() {
    // Part number and code are joined as text: 10 and E give "10E".
    const processes = Object.keys(dialog.rcsSpecific).map((code) => dialog.dvn + code)
    const selection = await load('zod.dialog.equipmentSelection')
    await selection.offerFor(processes, dialog.handleEquipmentChange)
  },

  handleEquipmentChange(modified) {
    if (!modified) return
    // Stays set until the dialog is opened again, so several changes lead to one recalculation on
    // closing.
    dialog.equipmentModified = true
    if (dialog.$dialog) dialog.loadContent()
    else afterClosing()
  },

  closeDialog() {
    if (dialog.$dialog) dialogOf(dialog.$dialog)?.close()
  },
} satisfies ProcessInfo) as ProcessInfo

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.processInfo': typeof processInfo
  }
}
