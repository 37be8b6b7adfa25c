/*
 * Asks about equipment in a table with checkboxes, sends the answer and then lets the caller or
 * the calculation go on. Each opening makes a `Question`, whose `ticked` follows the checkboxes;
 * `accept` sends either the changes or just the numbers that were shown. The variable `question`
 * tells which opening still counts. `closeDialog` clears it before closing, so a late answer or a
 * close handler that finds another value there does nothing more.
 */
import '../css/processInfo.css'
import { dialogOf } from '../../global/dialog.ts'
import { attribute, createElement, markup } from '../../global/markup.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { EquipmentAnswer, EquipmentEntry } from '../controller/neighbours.ts'
import { browserData } from '../model/browserData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { showListTable, type ListColumn } from '../util/dataTableHelper/listTable.ts'
import { renderers } from '../util/dataTableHelper/renderers.ts'
import { equipmentResultInfo } from './equipmentResultInfo.ts'
import { submitDisplayedEquipment, submitEquipmentChanges } from './equipmentSelection/storing.ts'
import { componentName } from './processInfo/asking.ts'

/** Hears whether the equipment was changed. Who gives one sees to saving and calculating. */
type Callback = (modified: boolean) => void

/** One opening of the dialog. */
interface Question {
  content: HTMLElement
  equipments: EquipmentEntry[]
  /** Kept here, since a search takes rows out of the page. */
  ticked: Set<number>
  callback: Callback | undefined
  waitForClose: boolean
  /** A change was sent and not answered, so the server may no longer have what `equipments` say. */
  isInDoubt: boolean
}

let question: Question | null = null

function showTable({ content, equipments, ticked }: Question): void {
  const tickColumn: ListColumn<EquipmentEntry> = {
    title: message('zozavarudu.lbl.equipment.selected'),
    data: 'selected',
    className: 'dt-center',
    searchable: false,
    // On display the tick comes from `ticked` and not from the row, so that it survives when the
    // table draws the row again. For other purposes, such as sorting, the state from the opening
    // counts.
    render: (selected, purpose, { av }) =>
      purpose === 'display'
        ? markup`<input type="checkbox" name="avs" id="av${av}" value="${av}"${attribute('checked', ticked.has(av) && '')}>`
        : selected,
  }
  const vinColumn: ListColumn<EquipmentEntry> = {
    title: message('zozavarudu.lbl.equipment.isVin'),
    data: 'fromVin',
    className: 'dt-center',
    render: (fromVin) => (fromVin ? '<span class="equipmentVin">VIN</span>' : ' '),
  }
  const nameColumn: ListColumn<EquipmentEntry> = {
    title: message('zozavarudu.lbl.equipment.name'),
    data: 'name',
    width: '100%',
    render: (name, purpose, { av }) =>
      purpose === 'display' ? markup`<label for="av${av}">${name}</label>` : renderers.renderString(name, purpose),
  }
  const numberColumn = { title: '#', data: 'av', className: 'dt-center', render: renderers.renderString } as const
  showListTable(content.querySelector('div')!, 'zidAdEquipmentTable', equipments, {
    order: [],
    columns: [tickColumn, ...(vehicleDependentData.identifiedByVin ? [vinColumn] : []), numberColumn, nameColumn],
  })
}

function setWaiting(asked: Question, isWaiting: boolean): void {
  const { content } = asked
  asked.waitForClose = isWaiting
  // Covers Cancel as well as OK; `mayClose` looks at `waitForClose` for the same time.
  for (const button of content.closest('dialog')!.querySelectorAll('button')) button.disabled = isWaiting
  // The table is hidden and not removed, so that it is back with its ticks when sending fails and
  // the user may try again.
  content.querySelector('div')!.hidden = isWaiting
  if (isWaiting) content.append(createElement(use('zod.util.dialogHelper').createWaitHtml()))
  else content.querySelector('.zidAdWaitingDialogPanel')?.remove()
}

async function accept(asked: Question): Promise<void> {
  const { equipments, ticked, callback } = asked
  if (asked.waitForClose) return
  const numbers = equipments.map(({ av }) => av)
  // Compares the ticks with the state at the opening: equipment that came as selected and is no
  // longer ticked gives false !== true, a change. `Boolean` makes an absent `selected` equal to an
  // unticked box. After a failed change even restored ticks are sent, because the server may have
  // taken the first attempt.
  const wasModified = asked.isInDoubt || equipments.some(({ av, selected }) => ticked.has(av) !== Boolean(selected))
  const ticks = {
    selected: numbers.filter((av) => ticked.has(av)),
    deselected: numbers.filter((av) => !ticked.has(av)),
  }
  setWaiting(asked, true)
  let result
  try {
    result = await (wasModified ? submitEquipmentChanges(ticks) : submitDisplayedEquipment(numbers))
  } catch (error) {
    console.warn('The equipment was not stored', error)
    if (question !== asked) return
    // Becomes true after a failed change only. If just the shown numbers failed to arrive, the
    // selection on the server is not in question.
    asked.isInDoubt = wasModified
    setWaiting(asked, false)
    use('zod.util.dialogHelper').showMessage(
      'vehicleRepair.message.equipmentNotStored',
      'vehicleRepair.message.errorTitle',
    )
    return
  }
  // The dialog may have been closed or replaced by code during the wait. The answer is then
  // dropped, and neither the callback nor the calculation hears of it.
  if (question !== asked) return
  equipmentSelection.closeDialog()
  function goOn(): void {
    // On the web a callback hears of each stored answer, with false if nothing was changed. In the
    // app it is called for a change alone; an unchanged answer goes to the calculation controller,
    // as does any answer without a callback.
    if (callback && (wasModified || !browserData.mobileMode)) callback(wasModified)
    else use('zod.controller.calculationController').handleModificationsAfterEquipment()
  }
  // What follows in the app may close the part selection, and would take the result away unread.
  if (result && browserData.mobileMode) return equipmentResultInfo.showEquipmentResult(result, goOn)
  // On the web the result stays open while the work goes on behind it; in the app `goOn` is handed
  // over to run after it.
  if (result) equipmentResultInfo.showEquipmentResult(result)
  goOn()
}

function afterClosing(asked: Question): void {
  // After Cancel `question` is still this one, so the callback gets false. After `closeDialog`,
  // which `accept` also uses, it is null, and the callback is not told a second time or wrongly.
  if (question !== asked) return
  question = null
  asked.callback?.(false)
}

/** Asks whether the vehicle has the equipment on which a repair depends. */
export const equipmentSelection = {
  showEquipmentSelection(equipments: EquipmentEntry[], callback?: Callback): void {
    equipmentSelection.closeDialog()
    const hint = message('zozavarudu.lbl.equipment.question')
    const content = createElement(markup`<div class="equipmentSelectionDialog"><p>${hint}</p><div></div></div>`)
    const ticked = new Set(equipments.filter(({ selected }) => selected).map(({ av }) => av))
    const asked = (question = { content, equipments, ticked, callback, waitForClose: false, isInDoubt: false })
    // One listener on the content also serves rows that the table draws later, since `change`
    // bubbles. The name keeps out other inputs, and the text value becomes a number because
    // `ticked` holds numbers.
    content.addEventListener('change', ({ target }) => {
      const { name, value, checked } = target as HTMLInputElement
      if (name === 'avs') ticked[checked ? 'add' : 'delete'](Number(value))
    })
    use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('vehicleSelection.lbl.equipment'),
        class: 'zidadMobileDialog',
        buttons: [
          { id: 'btnEqCancel', class: 'btn_cancel btn32px', click: (dialog) => dialog.close() },
          { id: 'btnEqOK', class: 'btn_ok btn32px', click: () => void accept(asked).catch(reportFailure) },
        ],
        mayClose: () => !asked.waitForClose,
        close: () => afterClosing(asked),
      },
      [600, 350, 700, 400],
    )
    showTable(asked)
  },

  /** At the user's wish, on the web: also about what was asked before. A process is a DVN with its repair code. */
  async offerFor(processes: string[], callback?: Callback): Promise<void> {
    const request = { componentName, action: 'checkEquipmentForProcesses', processes, ignoreShownEquipment: true }
    const entries = (await postAction<EquipmentAnswer>(request)).equipmentSelection
    // Without entries there is a message instead, and `callback` is not called, not even with
    // false.
    if (entries?.length) equipmentSelection.showEquipmentSelection(entries, callback)
    else use('zod.util.dialogHelper').showMessage('vehicleRepair.lbl.noEquipmentDependencies', 'common.lbl.comment')
  },

  /** Nobody is called back. */
  closeDialog(): void {
    // Taken before `question` is cleared, since the dialog is found through its content.
    const content = question?.content
    question = null
    if (content) dialogOf(content)?.close()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.equipmentSelection': typeof equipmentSelection
  }
}
