/**
 * Stand-in for the embedded component of the older page: one group's drawing with its flags, and a table of the positions.
 * It also stands for the page's start view, search, damage scope and tips, and opens the Italian editors.
 */
import './zirOvOduv.css'
import { action, defineActions } from '../global/actions.ts'
import { markup, setMarkup, type Markup } from '../global/markup.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { message } from '../global/zavInstance.ts'
import { provide, use, withModule } from '../modules.ts'
import { eventCoordinator } from '../zaziduvarureriv/controller/neighbours.ts'
import type { GoodwillChoice } from '../zaziduvarureriv/controller/guaranteeGoodwillSystemController.ts'
import { printing } from '../zaziduvarureriv/main/printing.ts'
import { positionsData } from '../zaziduvarureriv/model/positionsData.ts'
import { vehicleDependentData } from '../zaziduvarureriv/model/vehicleDependentData.ts'
import type { DialogController } from '../zaziduvarureriv/older/controller/initialDataController/moduleFactory.ts'
import { askForVisualInfo } from '../zaziduvarureriv/older/controller/initialDataController/visualInformation.ts'
import { listen } from '../zaziduvarureriv/older/model/panelEvents.ts'
import { zodInstance } from '../zaziduvarureriv/older/model/zodClass.ts'
import { componentElements } from '../zaziduvarureriv/page/mixin/component.ts'
import type { EmbeddedComponent } from '../zaziduvarureriv/page/mixin/types.ts'
import { olderPage as page } from '../zaziduvarureriv/page/zaziduvarureriv.ts'
import { setDent, setGoodwill, type DentResult } from './zirOvOduv/changes.ts'
import { drawFlags, fitDrawing, markAreas, polygonAt, zoomBy } from './zirOvOduv/drawing.ts'
import { fillTextInputValue, serveFields } from './zirOvOduv/fields.ts'
import { choosePolygon, loadGroup, showGroup, showPart } from './zirOvOduv/groups.ts'
import { noteCodesClosed, updateTicks } from './zirOvOduv/partCards.ts'
import { drawPositions, serveRows } from './zirOvOduv/positionTable.ts'
import type { GroupRecord } from './zirOvOduv/records.ts'
import { loadContract, recalculate, reload, showResult, update } from './zirOvOduv/saving.ts'
import { element, sideOf, text } from './zirOvOduv/state.ts'

/**
 * One button multiplies by this and the other by its reciprocal, so a click on each cancels out,
 * as from 1 to 1.5 and back, unless a zoom limit cut one of them short.
 */
const zoomStep = 1.5

// This connects the zoom buttons of the frame by the action's name, which has to be the same in
// `zoomButton`.
defineActions({ 'component.zoom': ([factor]) => zoomBy(Number(factor)) })

const zoomButton = (key: string, factor: number, sign: string): Markup =>
  markup`<button type="button" class="webButton" title="${text(key)}" aria-label="${text(key)}"${action('component.zoom', factor)}>${sign}</button>`

/**
 * What follows `component` in an id is the name by which `element` is asked for it, as in
 * `element('Drawing')`. Whoever renames an id here has to change those calls too.
 */
function frame(): Markup {
  // Without construction groups the selection stays empty. Groups for hail are not offered.
  const groups = (vehicleDependentData.constructionGroups ?? []).filter(({ isHail }) => !isHail)
  return markup`<div id="ZirOvOduv"><div id="ZirOvOduvEmbed" class="webFields">
    <div id="componentTools">
      <select id="componentGroup" aria-label="${text('group')}">${groups.map(({ key, name }) => markup`<option value="${key}">${name}</option>`)}</select>
      <select id="componentPart" aria-label="${text('part')}"></select>
      ${zoomButton('zoomOut', 1 / zoomStep, '−')}${zoomButton('zoomIn', zoomStep, '+')}
    </div>
    <div id="componentDrawing"><div id="componentSheet"><div id="componentFlags"></div></div></div>
    <div id="componentSide">
      <div id="componentCards"></div>
      <header><h3>${text('positions')}</h3><input id="componentSearch" type="search" placeholder="${text('search')}" aria-label="${text('search')}"></header>
      <table>
        <thead><tr><th>${message('mervalo.lbl.widget.description')}</th><th>${message('mervalo.lbl.widget.hours')}</th><td></td></tr></thead>
        <tbody id="componentRows"></tbody>
      </table>
      <p id="componentEmpty"></p>
    </div>
    <p id="componentSum">${text('total')} <output id="componentTotal"></output></p>
  </div></div>`
}

/**
 * The page passes on wheel and right click without saying where they happened, so the pointer's
 * place decides whether they concern the drawing.
 */
const isPointedAt = (): boolean => element('Drawing').matches(':hover')

/**
 * `Required` makes the compiler insist on each operation of the component, even those that the
 * page treats as optional. `joinPage` copies them all onto the component's elements.
 */
const operations: Omit<Required<EmbeddedComponent>, keyof HTMLElement> = {
  // There is no other place to keep the work than the contract.
  updateVehicle: update,
  updateVehicleWithSave: update,
  recalculate,
  // The caller gets no promise back, so a failure has to be reported here or nobody would handle
  // it. The same goes for the other operations that end in `reportFailure`.
  reloadVehicle: (doRecalc) => void reload(doRecalc).catch(reportFailure),
  switchCalculation: () => void showResult().catch(reportFailure),

  // The JSON holds two lists of equipment numbers. The change is reported only after the
  // controller has taken both over.
  updateEquipment(json) {
    const { toAdd, toRemove } = JSON.parse(json) as Record<string, number[]>
    use('zod.controller.equipmentController').updateEquipment(toAdd, toRemove)
    eventCoordinator().positionsModified(false)
  },
  // The result names its part by DVN. When no side is found for that, it is dropped without a
  // message.
  updateBulgeTime(json) {
    const result = JSON.parse(json) as DentResult
    const side = sideOf(result.side)
    if (side) setDent(side, result)
  },
  updateOpelSelection: (json) => setGoodwill(JSON.parse(json) as GoodwillChoice),
  addManualPosition: () => eventCoordinator().showAddDialog('man'),
  addIFLPosition: () => eventCoordinator().showAddDialog('ifl'),

  fillTextInputValue,
  resetBaugruppenCodesDialogCalled: noteCodesClosed,
  highlightDvn: (dvn) => void showPart(dvn).catch(reportFailure),
  openVisualEditor: (dvn) => askForVisualInfo(String(dvn)),
  showZoneGraphic: (drawing) => showGroup(drawing, null),
  // Each unit of `delta` counts 5 percent: 2 gives a factor of 1.1025, and -2 takes it back. A
  // power, unlike a sum, makes opposite turns of the wheel cancel out.
  handleWheel: ({ delta }) => void (isPointedAt() && zoomBy(1.05 ** delta)),
  rightClick: () => void (isPointedAt() && fitDrawing()),
}

/**
 * Each entry names its dialog's module only when it is called, so nothing of these dialogs is
 * asked for at the start.
 */
const italianEditors = {
  openAdditionalWorktimeEditor: () =>
    withModule('zod.dialog.italia.additionalWorkDialog', (dialog) => dialog.showAdditionalWorkDialog()),
  openRepairBenchEditor: () =>
    withModule('zod.dialog.italia.workbenchDialog', (dialog) => dialog.showWorkbenchDialog()),
  openWorkLogicEditor: () => withModule('zod.dialog.italia.workLogicDialog', (dialog) => dialog.showWorkLogicDialog()),
}

/**
 * The listeners are attached to elements of the frame, so its markup has to be in the page before
 * this runs.
 */
function serveControls(): void {
  const [groups, parts] = [element<HTMLSelectElement>('Group'), element<HTMLSelectElement>('Part')]
  groups.addEventListener('change', () => void loadGroup({ group: groups.value }).catch(reportFailure))
  // The entry with an empty value takes the choice back, where any other leads to its part.
  parts.addEventListener('change', () => (parts.value ? operations.highlightDvn(parts.value) : choosePolygon(null)))
  element('Drawing').addEventListener('click', ({ target }) => {
    // The flags lie inside the drawing's element, so their clicks arrive here too. `polygonAt`
    // would find no area for them and the chosen polygon would be lost.
    if (!element('Flags').contains(target as Node)) choosePolygon(polygonAt(target))
  })
  // The page hands both on to the component.
  for (const name of ['mousewheel', 'DOMMouseScroll', 'contextmenu'])
    element('Drawing').addEventListener(name, (event) => event.preventDefault())
  serveFields(document.getElementById('ZirOvOduv')!)
  serveRows(showPart)
}

function joinPage(loadDVN: string): void {
  // The operations are copied once. An element of the component that is created later would not
  // have them, so this has to follow the frame.
  for (const own of componentElements()) Object.assign(own, operations)
  Object.assign(page(), printing, italianEditors)
  // The event brings only the drawing. The record of its group is read from `zodInstance` at the
  // moment of the event, so it must be set by then.
  listen('renderConstructionGroupSvg', ({ decodedData }) =>
    showGroup(decodedData, zodInstance.graphicData as GroupRecord),
  )
  listen('ajaxBridge:readPartsOfAllGroups', () => operations.highlightDvn(loadDVN))
  listen('ajaxBridge:onReadVisualInfoFlagComplete', drawFlags)
  // Another paint method changes what the paint costs, so the contract is loaded again with a
  // recalculation.
  listen('setSelectedPaintMethod', () => operations.reloadVehicle(true))
  // One object answers for all four controllers, since search, maintenance, damage scope and tips
  // all lead to the table here. With `nearest` the page does not scroll if the search field is
  // already in sight.
  const table: DialogController = { initLoad: () => element('Search').scrollIntoView({ block: 'nearest' }) }
  for (const name of ['partSearch', 'maintenance', 'damageScope', 'zkfTips'] as const)
    provide(`zod.controller.${name}Controller`, table)
}

/**
 * `loadContract` receives this function as well, so table, ticks and coloured areas are brought up
 * to date together. `repairProcesses` refers to the same array as the model and is no copy.
 */
function showPositions(): void {
  drawPositions()
  updateTicks()
  markAreas()
  zodInstance.repairProcesses = positionsData.currentPositions
}

/** The first drawing comes with the page's start data. Who could work before them would lose sight of his part. */
export async function startComponent(
  panel: HTMLElement,
  parameters: URLSearchParams,
  startData: Promise<unknown>,
): Promise<void> {
  // Both loads run side by side. If either fails, the promise rejects before the panel is touched.
  const [askForEquipment] = await Promise.all([loadContract(showPositions), startData])
  // The order matters from here on: the controls and the positions look for elements of the frame,
  // and the page may call the operations as soon as it is joined.
  setMarkup(panel, frame())
  serveControls()
  joinPage(parameters.get('loadDVN') ?? '')
  showPositions()
  // This is not awaited: the positions can be worked on before the result is there, and a failure
  // to show it does not count as a failed start.
  showResult().catch(reportFailure)
  askForEquipment()
}

/**
 * With these entries `provide` and `use` know the four names and the type that belongs to each.
 */
declare module '../modules.ts' {
  interface Modules {
    'zod.controller.partSearchController': DialogController
    'zod.controller.maintenanceController': DialogController
    'zod.controller.damageScopeController': DialogController
    'zod.controller.zkfTipsController': DialogController
  }
}
