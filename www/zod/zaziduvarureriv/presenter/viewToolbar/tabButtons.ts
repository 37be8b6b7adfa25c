/*
 * Builds the tab buttons of the main toolbar. A table gives each tab its button id, picture, texts
 * and coordinator operation; addTabButtons chooses among them by configuration, mode and vehicle
 * data, and puts spacers between the groups. Each button is made by add, which also records its id
 * in the shared selectionButtons. buttonOfTab goes the other way and names the button to be drawn
 * as selected for a tab. The scroll area must exist before the buttons are added.
 */
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { toolbarHelper } from '../../util/toolbarHelper.ts'
import { hasInvalidProcesses } from './calculationTotal.ts'
import { viewToolbar } from './types.ts'

interface TabButton {
  id: string
  icon: string
  label: string
  /** Message key of a text that fits below the icon; without it the label does. */
  caption?: string
  /** Operation of the event coordinator. */
  command: string
}

/**
 * Shared by manualTable and damageScope, of which addTabButtons adds at most one.
 */
const damageList = 'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsInCadv'

/**
 * The keys are the names of the tabs, which buttonOfTab relies on. satisfies checks the entries
 * but keeps the exact keys, so add accepts no other name.
 */
const buttons = {
  manualTable: {
    id: 'btnZidadManualTable',
    icon: 'btnZidadManualTable',
    label: damageList,
    caption: 'zozavarudu.lbl.toolbar.damage',
    command: 'showManualTable',
  },
  damageScope: {
    id: 'btnDamageScope',
    icon: 'btnZidadDamageScope',
    label: damageList,
    caption: 'zozavarudu.lbl.toolbar.damage',
    command: 'showDamageScope',
  },
  invalidProcesses: {
    id: 'btnInvalidProcesses',
    icon: 'btnZidadInvalid',
    label: 'vehicleRepair.lbl.invalidProcesses',
    command: 'showInvalidProcesses',
  },
  zone: {
    id: 'btnZoneGraphics',
    icon: 'btnZidadZone',
    label: 'vehicleRepair.lbl.zoneGraphics',
    command: 'showZoneGraphics',
  },
  group: {
    id: 'btnGroupGraphics',
    icon: 'btnZidadGroup',
    label: 'zozavarudu.lbl.constGroupGraphics',
    command: 'showGroupGraphic',
  },
  hail: {
    id: 'btnHailGraphics',
    icon: 'btnZidadHail',
    label: 'vehicleRepair.lbl.hail',
    caption: 'zozavarudu.lbl.toolbar.hail',
    command: 'showHailGraphics',
  },
  maintenance: {
    id: 'btnMaintenance',
    icon: 'btnZidadMaintenance',
    label: 'vehicleRepair.lbl.maintenance',
    command: 'showMaintenance',
  },
  repairManuals: {
    id: 'btnRepairManuals',
    icon: 'btnRepairInstructions',
    label: 'vehicleRepair.lbl.repairManuals',
    caption: 'zozavarudu.lbl.toolbar.manuals',
    command: 'showRepairManualsPanel',
  },
  activityRelatedData: {
    id: 'btnCostRates',
    icon: 'btnCostRates',
    label: 'vehicleRepair.lbl.activityRelatedData',
    command: 'openActivityRelatedData',
  },
  calcResult: {
    id: 'btnCalcResult',
    icon: 'btnZidadResult',
    label: 'vehicleRepair.lbl.calculationResultPage',
    caption: 'zozavarudu.lbl.toolbar.result',
    command: 'showCalcResult',
  },
} satisfies Record<string, TabButton>

/** What is drawn as selected on tabs without a button here. */
const otherIds: Record<string, string> = {
  sideBySide: 'btnSideBySide',
  images: 'btnVisualInfo',
  fillingQuantities: 'btnFillingQuantities',
}

export function buttonOfTab(tab: string | null): string {
  // hasOwn keeps inherited names such as "constructor" from passing as tabs. "hail" gives
  // btnHailGraphics, "images" falls through to btnVisualInfo, and null or an unknown tab ends at
  // btnGroupGraphics.
  const button = tab && Object.hasOwn(buttons, tab) ? buttons[tab as keyof typeof buttons].id : undefined
  return button ?? otherIds[tab ?? ''] ?? buttons.group.id
}

function add(tab: keyof typeof buttons): HTMLElement {
  const { id, icon, label, caption, command }: TabButton = buttons[tab]
  // Only the result has an operation of its own on the phone; the other tabs run the same one
  // everywhere.
  const run = tab === 'calcResult' && browserData.mobileMode ? 'showCalcResultMobile' : command
  // Each call adds an id, so the list has to be emptied before the toolbar is built again, or ids
  // would appear twice.
  viewToolbar.selectionButtons.push(id)
  const area = viewToolbar.scrollArea!
  const component = 'zod.controller.mainEventController'
  const button = toolbarHelper.addComponentMethodButton(area, { id, image: icon, label }, component, run)
  toolbarHelper.showCaption(button, message(caption ?? label))
  return button
}

const hasMaintenancePlan = (): boolean => {
  const { maintenancePlan } = vehicleDependentData
  // An empty array is truthy, so it is ruled out separately; any other truthy plan counts.
  return Boolean(maintenancePlan) && !(Array.isArray(maintenancePlan) && maintenancePlan.length === 0)
}

function addMaintenance(): void {
  const button = add('maintenance')
  // Without a plan the button stays in its place but can't be used.
  button.toggleAttribute('disabled', !hasMaintenancePlan())
}

function hasHailDrawing(): boolean {
  const { withHailGraphics } = vehicleDependentData
  // Hail drawings already at hand or the vehicle's flag are enough, but two configurations go
  // without the tab in either case.
  return (
    (Boolean(graphicsData.hail?.length) || withHailGraphics) &&
    !configurationData.isBrisklane() &&
    !configurationData.isRevudade()
  )
}

/** On the web the hosting product has its own page for the cost rates. */
const areCostRatesOffered = (): boolean =>
  (!configurationData.zelkora || (browserData.mobileMode && !layoutData.customForCH)) &&
  !configurationData.isRevudade() &&
  configurationData.activityRelatedDataBtnActive

export function addTabButtons(): void {
  const area = viewToolbar.scrollArea!
  const { toolbar, calcResultPossible, calcResultVisible } = layoutData
  const { manualMode, useRepairManuals, zelkora, activityRelatedDataBtnActive } = configurationData
  const isRevudade = configurationData.isRevudade()
  const isBrisklane = configurationData.isBrisklane()

  toolbarHelper.addTabsStart(area)
  if (manualMode) add('manualTable')
  else if (!isRevudade) {
    // The button for invalid processes is created even when there are none, because updateResult
    // of the calculation total finds it by its id and shows or hides it later.
    add('damageScope')
    // In the app nobody would take the button away again.
    add('invalidProcesses').toggleAttribute('hidden', browserData.mobileMode || !hasInvalidProcesses())
  }
  toolbarHelper.addTabsSpacer(area)
  if (!manualMode) {
    // The zone drawing is optional, while the group tab is there whenever manual mode is off.
    if (graphicsData.zone) {
      add('zone')
      if (isRevudade) toolbarHelper.addTabsSpacer(area)
    }
    add('group')
    if (hasHailDrawing()) add('hail')
  }

  // Decides on nothing but the spacer. Each button below checks its own conditions, and the result
  // tab brings a spacer of its own.
  const hasMore =
    (!isBrisklane && toolbar.maintenance) ||
    (useRepairManuals && toolbar.repInstr) ||
    (!zelkora && activityRelatedDataBtnActive && toolbar.ard) ||
    calcResultVisible
  if (!isRevudade && hasMore) toolbarHelper.addTabsSpacer(area)
  if (!isBrisklane && !isRevudade && toolbar.maintenance && !manualMode) addMaintenance()
  if (useRepairManuals && toolbar.repInstr && !manualMode && !isRevudade) add('repairManuals')
  // Unlike maintenance and repair manuals, the cost rates are also offered in manual mode.
  if (areCostRatesOffered() && toolbar.ard) add('activityRelatedData')
  // The phone goes by the toolbar setting, other views by whether a result is possible at all.
  if (browserData.mobileMode ? toolbar.calcPreview : calcResultPossible) {
    toolbarHelper.addTabsSpacer(area)
    add('calcResult')
  }
  toolbarHelper.addTabsEnd(area)
}
