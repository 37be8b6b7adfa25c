import './invalidProcesses/invalidProcesses.css'
import type { Api, Options } from 'datatables.net'
import { defineActions, type ActionCall } from '../../global/actions.ts'
import { SECOND_TAP } from '../../global/doubleTap.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { load, use, withModule } from '../../modules.ts'
import { positionsController } from '../controller/positionsController.ts'
import { removeAsKnown } from '../controller/positionsController/store.ts'
import { defaultCopies } from '../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn, PartPositions, RepairCode, RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { loadMissingParts } from './damageScope/missingParts.ts'
import { nameOf } from './damageScope/rows.ts'
import { columns } from './invalidProcesses/columns.ts'
import { manualCopyOf } from './invalidProcesses/conversion.ts'
import { learnWork } from './positionDetails/commonPosDetails/lookUps.ts'

const coordinator = () => use('zod.controller.mainEventController')

const find = (dvn: Dvn | string, repairCode: RepairCode): RepairPosition | null =>
  positionsData.findPosition(inputTypes.GRAPHICAL, dvn, null, repairCode)

/** The server reports both ways of lacquering as L. */
function positionOf(entry: string): RepairPosition | null {
  const [dvn, repairCode] = [entry.slice(0, -1), entry.slice(-1)]
  return find(dvn, repairCode) ?? (repairCode === 'L' ? find(dvn, 'M') : null)
}

const withName = (position: RepairPosition): RepairPosition => ({ ...position, ...nameOf(position) })

/** Looks the position up anew, since every answer of the server brings other ids. */
const remove = (dvn: Dvn, repairCode: RepairCode): boolean =>
  Boolean(positionsController.removePosition(find(dvn, repairCode)?.internalId, true))

function leaveWhenDone(): void {
  if (layoutData.selectedTab !== 'invalidProcesses' || calculationResultData.invalidProcesses?.length) return
  const part = selectablePartsData.partsByDvn[tab.recentDvn ?? 0]
  const group = part && vehicleDependentData.getFirstGroupForPart(part)
  if (group) coordinator().constructionGroupSelected(group)
  else coordinator().switchToTab('damageScope')
}

let table: Api<RepairPosition> | null = null
/** When a row was last removed. The next one moves up under the finger, and nothing asks before it goes too. */
let removedAt = -Infinity

/** The positions that the server could not calculate, each with its ways out. */
export const invalidProcesses = {
  element: null! as HTMLElement,
  displayed: false,
  /** The part that was dealt with last: its drawing follows when the list is done. */
  recentDvn: null as Dvn | null,
  /** What the open process information works on. */
  tempPositions: null as PartPositions | null,

  /** The content comes when the layout shows the panel, which for most calculations is never. */
  initialize(element: HTMLElement): void {
    Object.assign(tab, { element, recentDvn: null, tempPositions: null })
    removedAt = -Infinity
    tab.hide()
  },

  display(): void {
    tab.displayed = true
    withModule('zod.util.dataTableHelper', ({ createTable }) => {
      if (!tab.displayed || table) return
      setMarkup(
        tab.element,
        markup`<p id="zidAdNoInvalidProcesses" class="zidAdWarning">${message('vehicleRepair.lbl.noInvalidProcesses')}</p>
          <div><p class="zidAdInvalidAdvice">${message('vehicleRepair.lbl.invalidProcessesAdvice')}</p>
          <table id="zidAdInvalidProcessesTable" class="dataTable stripe" style="width: 100%"></table></div>`,
      )
      const options = { paging: false, info: false, searching: false, order: [[1, 'asc']], columns: columns() }
      table = createTable(tab.element.querySelector('table')!, options as Options)
      tab.updateResult()
      // Only a part that is known leads to its drawing.
      loadMissingParts().then(tab.updateResult).catch(reportFailure)
    })
  },

  resize(): void {
    if (!tab.displayed) tab.display()
  },

  hide(): void {
    tab.displayed = false
    table?.destroy()
    table = null
    tab.element.replaceChildren()
  },

  updateResult(): void {
    if (!table) return
    const positions = (calculationResultData.invalidProcesses ?? []).flatMap((entry) => positionOf(entry) ?? [])
    const [note, list] = tab.element.children
    note!.toggleAttribute('hidden', positions.length > 0)
    list!.toggleAttribute('hidden', positions.length === 0)
    table
      .clear()
      .rows.add([...new Set(positions)].map(withName))
      .draw()
    // A layout pass may be under way, which has to end before another tab is laid out.
    queueMicrotask(leaveWhenDone)
  },

  showProcessInfo(dvn: Dvn): void {
    withModule('zod.dialog.processInfo', (dialog) => {
      tab.tempPositions = {}
      const copies = defaultCopies(positionsController.createTemporaryPartPosition(tab.tempPositions, dvn))
      dialog.showCurrentProcessInfo(dvn, tab.handleProcessInfoResult, copies)
    })
  },

  handleProcessInfoResult(): void {
    if (tab.tempPositions && positionsController.handleTemporaryPartPositions(tab.tempPositions))
      coordinator().positionsModified(true)
    tab.tempPositions = null
  },

  async showEquipmentSelection(dvn: Dvn, repairCode: RepairCode): Promise<void> {
    if (tab.element.ariaBusy) return
    tab.recentDvn = dvn
    tab.element.ariaBusy = 'true'
    await load('zod.dialog.equipmentSelection')
      .then((dialog) => dialog.offerFor([`${dvn}${repairCode}`]))
      .catch(reportFailure)
    tab.element.ariaBusy = null
  },

  convertToManual(dvn: Dvn, repairCode: RepairCode): void {
    tab.recentDvn = dvn
    withModule('zod.dialog.positionEditDialog', (dialog) => {
      const part = selectablePartsData.partsByDvn[dvn]
      const open = (): void => {
        const position = find(dvn, repairCode)
        // The part keeps its paint and protection, since its work stays under another name.
        const removeConverted = () => removeAsKnown(find(dvn, repairCode)?.internalId)
        if (position) dialog.showDialog(manualCopyOf(withName(position), part), null, removeConverted)
      }
      const stored = find(dvn, repairCode)
      // The app has no server to ask.
      if (stored && part && !browserData.mobileMode) learnWork(stored, part).then(open).catch(reportFailure)
      else open()
    })
  },

  removePosition(dvn: Dvn, repairCode: RepairCode): void {
    tab.recentDvn = dvn
    if (remove(dvn, repairCode)) coordinator().positionsModified(true)
  },
}
const tab = invalidProcesses

defineActions(
  Object.fromEntries(
    (['showProcessInfo', 'showEquipmentSelection', 'convertToManual', 'removePosition'] as const).map((operation) => [
      `invalidProcesses.${operation}`,
      ([dvn, repairCode]: unknown[], { event }: ActionCall) => {
        if (event.timeStamp - removedAt < SECOND_TAP.milliseconds) return
        if (operation === 'removePosition') removedAt = event.timeStamp
        return tab[operation](dvn as Dvn, repairCode as RepairCode)
      },
    ]),
  ),
)

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.invalidProcesses': typeof invalidProcesses
  }
}
