/** The three panels of the tab: side by side where there is room, else one at a time under tabs. */
import { markup, type Markup } from '../../../global/markup.ts'
import { createTabs } from '../../../global/tabs.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { MaintenancePlan } from '../../model/maintenancePlan.ts'

/**
 * Has to stay at or above twice leastColumn, here 900, or the limits for the divider would cross.
 */
const leastWidthForColumns = 1000
const leastColumn = 450

/**
 * Mileage and date are not locked here, since showPlan decides on them with each change of plan.
 */
export function drawPanels(plans: readonly MaintenancePlan[]): Markup {
  const locked = configurationData.readOnly && markup` disabled`
  const nextTitle = message('zozavarudu.lbl.maintenanceNextDateTitle')
  const plan = markup`<label class="zidAdMaintenanceField">${message('zozavarudu.lbl.maintenancePlanSelectionTitle')}
    <select id="zidAdMaintenancePlan"${locked}><option value="-1">${message('zozavarudu.lbl.noMaintenance')}</option>${plans.map(
      ({ desc }, index) => markup`<option value="${index}">${desc}</option>`,
    )}</select></label><div id="zidAdMaintenanceActivities"></div>`
  const next = markup`<h3>${nextTitle}</h3>
    <label class="zidAdMaintenanceField">${message('zozavarudu.lbl.maintenanceNextMileage')}
      <input type="text" inputmode="numeric" autocomplete="off" id="zidAdMaintenanceMileage"></label>
    <div class="zidAdMaintenanceField"><label for="zidAdMaintenanceDate">${message('zozavarudu.lbl.maintenanceNextDateLabel')}</label>
      <span><input type="text" id="zidAdMaintenanceDate"></span></div>`
  // The order counts: saveModifications opens the second or third tab by its place to show an
  // invalid field.
  return markup`${createTabs('zidAdMaintenanceTabs', [
    { id: 'zidAdMaintenanceWork', label: message('printSrv.report.printAct.MaintenancePrintAct'), content: plan },
    {
      id: 'zidAdMaintenanceMaterials',
      label: message('zozavarudu.lbl.maintenanceMaterialsLabel'),
      content: markup`<table></table>`,
    },
    { id: 'zidAdMaintenanceNext', label: nextTitle.replace(':', '').trim(), content: next },
  ])}<div id="zidAdMaintenanceDivider"></div>`
}

/**
 * showFailure attaches the retry to the first button it finds in here.
 */
export const drawFailure = (): Markup =>
  markup`<div class="zidAdMaintenanceFailure" role="alert">${message('zozavarudu.lbl.maintenance.notLoaded')}
    <button type="button" class="zidAdActionBtn">${message('zozavarudu.lbl.tryAgain')}</button></div>`

/** Puts the divider back in the middle. */
export function resizePanels(element: HTMLElement): void {
  // At 999 pixels the tabs appear, at 1000 the columns.
  element.classList.toggle('useTabs', element.offsetWidth < leastWidthForColumns)
  element.style.removeProperty('--divider')
}

/**
 * Has to be called after each drawing of the panels, since the divider is a new element then.
 * Without a loaded main layout it cannot be dragged.
 */
export function serveDivider(element: HTMLElement): void {
  const layout = loaded('zod.view.mainLayout')
  layout?.handleDragging(element.querySelector<HTMLElement>('#zidAdMaintenanceDivider')!, null, {
    cursor: 'col-resize',
    start: () => layout.startDragging(),
    drag({ posX, elemOffsetX = 0 }) {
      // Turns the pointer's place into a distance from the left edge of the tab.
      const wanted = (posX ?? 0) - elemOffsetX - element.getBoundingClientRect().left
      // Keeps 450 pixels free on both sides. In a tab 1200 wide, a wanted place of 790 becomes 750
      // and one of 290 becomes 450.
      const place = Math.min(Math.max(wanted, leastColumn), element.offsetWidth - leastColumn)
      element.style.setProperty('--divider', `${place}px`)
    },
    // A layout pass would put the divider back in the middle.
    stop: () => layout.stopDraggingWithoutRedrawWithSave(),
  })
}
