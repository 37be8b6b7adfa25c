/*
 * Declares the menus as plain data: what an entry shows, when it is visible or enabled, and what
 * it runs. Entries of the main menu lead to a sub menu through `entries`, a key of the same table,
 * while the others name a module and its method or hold an `action` function. Conditions get their
 * context from the caller and read it at the moment of the call, so nothing here needs an update
 * when a setting changes. The checks for a VIN answer and for the damage report ask the web page
 * instead.
 */
import type { MainEventController } from '../controller/mainEventController/types.ts'
import { hasDamageReport, hasVinAnswer, openDamageReport, showOnLeft } from './menuData/commands.ts'
import type { MenuContext, MenuEntry, MenuId } from './menuData/entry.ts'

export type { MenuContext, MenuEntry, MenuId }

/** A command of the event coordinator. */
const coordinator = (method: keyof MainEventController): Pick<MenuEntry, 'component' | 'method'> => ({
  component: 'zod.controller.mainEventController',
  method,
})

/**
 * Stands first where a condition also asks the web page: `&&` stops here on the phone, so the
 * checks that read `zavInstance` aren't reached. They would throw where that object is absent.
 */
const onWeb = ({ browserData }: MenuContext): boolean => !browserData.mobileMode
/** In the claims-management host the vehicle is settled elsewhere. */
const isVehicleOpen = ({ configurationData }: MenuContext): boolean =>
  !configurationData.readOnly && !configurationData.isZelkora()
/**
 * Two entries of the settings menu depend on this. The toolbar entry doesn't, so that menu is
 * never empty.
 */
const hasSettings = ({ configurationData }: MenuContext): boolean =>
  configurationData.isQuintaro() || configurationData.isDorventa()

/** All menus: the main menu, its sub menus, and the dropdowns of the toolbars. */
export const menuData: Record<MenuId, MenuEntry[]> = {
  mainMenu: [
    { id: 'vehicleData', image: 'btnZidadZone', menuLabel: 'zozavarudu.lbl.menu.vehicleData', entries: 'vehicleData' },
    { id: 'repairInfo', image: 'btnInfo', menuLabel: 'zozavarudu.lbl.menu.repairInfo', entries: 'repairInfo' },
    {
      id: 'additionalDetails',
      image: 'btnComments',
      menuLabel: 'zozavarudu.lbl.menu.additionalDetails',
      entries: 'additionalDetails',
    },
    { separator: true },
    {
      id: 'legend',
      image: 'btnHelp',
      label: 'mervalo.lbl.legendTitle',
      ...coordinator('showMaterialLegend'),
    },
    { id: 'settings', image: 'btnSettings', menuLabel: 'zozavarudu.lbl.menu.settings', entries: 'settings' },
  ],

  vehicleData: [
    {
      id: 'constructionTime',
      option: 'constructionTime',
      image: 'btnZidadConstructionTime',
      label: 'vehicleSelection.lbl.changeConstructionTime',
      // A VIN answer hides the entry, so a choice by hand isn't offered against the time that came
      // with the answer.
      display: (context) =>
        onWeb(context) &&
        isVehicleOpen(context) &&
        !hasVinAnswer() &&
        context.configurationData.showConstructionTimeButton,
      ...coordinator('openConstructionTimeDialog'),
    },
    {
      id: 'tires',
      option: 'tires',
      image: 'btnTires',
      label: 'vehicleRepair.lbl.tyres',
      // Without a `dvnPos`, be it null or 0, the entry is hidden.
      display: (context) => onWeb(context) && context.configurationData.showTires && Boolean(context.tiresData.dvnPos),
      ...coordinator('showTireSelection'),
    },
    {
      id: 'rim',
      option: 'rim',
      image: 'btnRimGraphics',
      label: 'vehicleSelection.lbl.selectRim',
      // There is no test for the web here, so this is the one entry of the menu that the phone can
      // show.
      display: (context) => isVehicleOpen(context) && !context.configurationData.manualMode,
      ...coordinator('openRimDialog'),
    },
    {
      id: 'evaluation',
      option: 'evaluation',
      image: 'btnZidadResult',
      label: 'vehicleRepair.tt.eval',
      // The containers may be missing or empty: undefined and a length of 0 both hide the entry,
      // while a length of 2 shows it if the other three conditions hold.
      display: (context) =>
        onWeb(context) &&
        context.configurationData.evaluationAllowed &&
        context.configurationData.calculateImmediately &&
        Boolean(context.vehicleDependentData.evalContainers?.length),
      // With `evalNotPossible` set the entry keeps its place in the menu and is only disabled;
      // `display` alone decides whether it appears.
      enabled: ({ vehicleDependentData }) => !vehicleDependentData.evalNotPossible,
      ...coordinator('showEvalData'),
    },
  ],

  additionalDetails: [
    {
      id: 'damageReport',
      option: 'damageReport',
      image: 'btnZidadDamageScope',
      label: 'vehicleRepair.lbl.insuranceDamageReport',
      // Without the page's popup function `openDamageReport` would silently do nothing, so the
      // entry is shown only where that function exists.
      display: (context) => onWeb(context) && context.configurationData.showDamageReportSubMenu && hasDamageReport(),
      action: openDamageReport,
    },
    {
      id: 'calcComment',
      option: 'calcComment',
      image: 'btnComments',
      label: 'common.lbl.commentButton',
      component: 'vehicleRepair.commentWidget',
      method: 'showOrderCommentDialog',
    },
    {
      id: 'decisionWizard',
      option: 'decisionWizard',
      image: 'btnCheck',
      label: 'decisionWizard.lbl.decisionWizard',
      display: (context) => onWeb(context) && context.configurationData.isDecisionWizardAvailable,
      component: 'vehicleRepair.decisionWizard',
      method: 'showWizard',
    },
  ],

  repairInfo: [
    {
      id: 'fillingQuantities',
      option: 'fillingQuantities',
      image: 'btnZidadOil',
      label: 'common.btn.fillingQuantitiesInfo',
      display: ({ configurationData }) => configurationData.showFillingQuantities,
      ...coordinator('showFillingQuantities'),
    },
    {
      id: 'aircTips',
      option: 'aircTips',
      image: 'btnZidadZKF',
      label: 'zozavarudu.lbl.zkfTipsTitle',
      display: ({ configurationData }) =>
        !configurationData.isBrisklane() && !configurationData.isSolvenra() && !configurationData.manualMode,
      // Where no tips are available the entry stays visible but disabled; only the edition and the
      // manual mode hide it.
      enabled: ({ aircTipsDialog }) => aircTipsDialog.areTipsAvailable(),
      component: 'zod.dialog.aircTipsDialog',
      method: 'showAircTips',
    },
    {
      id: 'zavodiDudez',
      option: 'zavodiDudez',
      image: 'btnZidadZavodiDudez',
      label: 'zozavarudu.lbl.zavodiDudezTitle',
      // The switch alone isn't enough: without an address there is nothing for the link to open.
      display: (context) =>
        onWeb(context) &&
        context.configurationData.showZavodiDudezDialog &&
        Boolean(context.configurationData.zavodiDudezUrl),
      ...coordinator('zavodiDudezLink'),
    },
    {
      id: 'vazeZavizi',
      option: 'vazeZavizi',
      image: 'btnZidadVazeZavizi',
      label: 'zozavarudu.lbl.vazezaviziTitle',
      // Editions are excluded by name, so one that isn't named here gets the entry as soon as
      // `vazezaviziActivated` is set. The manual mode hides it in any edition: 'pellucor' passes
      // the first three conditions and fails at the fourth.
      display: ({ configurationData }) =>
        !configurationData.isBrisklane() &&
        !configurationData.isRevudade() &&
        !configurationData.isSolvenra() &&
        !configurationData.manualMode &&
        configurationData.vazezaviziActivated,
      // When read-only, the entry can be seen but not used, unlike those for construction time and
      // rims, which `isVehicleOpen` hides.
      enabled: ({ configurationData }) => !configurationData.readOnly,
      ...coordinator('openFgServices'),
    },
  ],

  settings: [
    {
      id: 'zidAdSettings',
      option: 'zidAdSettings',
      image: 'btnSettings',
      label: 'zozavarudu.lbl.menu.selectionSettings',
      display: (context) => onWeb(context) && hasSettings(context),
      ...coordinator('showZidAdSettings'),
    },
    {
      id: 'masterData',
      option: 'masterData',
      image: 'btnZidadCompanyData',
      label: 'vehicleRepair.lbl.masterData',
      // One condition stricter than the entry above: the claims-management host doesn't get it,
      // even in an edition that has settings.
      display: (context) => onWeb(context) && hasSettings(context) && !context.configurationData.isZelkora(),
      ...coordinator('showPredifinedManPosDlg'),
    },
    {
      id: 'toolbarSettings',
      option: 'toolbarSettings',
      image: 'btnEdit',
      label: 'zozavarudu.lbl.editToolbar',
      component: 'zod.dialog.editToolbarDialog',
      method: 'showEditToolbarDialog',
    },
  ],

  sideBySideLeft: [
    {
      id: 'leftZone',
      option: 'zone',
      image: 'btnZidadZone',
      label: 'vehicleRepair.lbl.zoneGraphics',
      display: ({ graphicsData }) => Boolean(graphicsData.zone),
      // Wrapped in a function because an `action` may be passed an event, while `showOnLeft` needs
      // the name of the drawing.
      action: () => showOnLeft('zone'),
    },
    {
      id: 'leftHail',
      option: 'hail',
      image: 'btnZidadHail',
      label: 'vehicleRepair.lbl.hail',
      // The flag is enough by itself; without it at least one hail drawing must be there, so an
      // empty list hides the entry.
      display: ({ graphicsData, vehicleDependentData }) =>
        vehicleDependentData.withHailGraphics || Boolean(graphicsData.hail?.length),
      action: () => showOnLeft('hail'),
    },
  ],

  multiSelect: [
    {
      id: 'selectMulti',
      option: 'multi',
      image: 'btnSelectQuickMulti',
      label: 'imageeditor.toolbox.tooltip.btnSelectQuickMulti',
      ...coordinator('toggleMultipleSelection'),
    },
    {
      id: 'selectSquare',
      option: 'square',
      image: 'btnSelectSquare',
      label: 'imageeditor.toolbox.tooltip.btnSelectSquare',
      ...coordinator('toggleSquareSelection'),
    },
    {
      id: 'selectPolygon',
      option: 'poly',
      image: 'btnSelectPolygon',
      label: 'imageeditor.toolbox.tooltip.btnSelectPolygon',
      ...coordinator('togglePolygonSelection'),
    },
  ],

  zoom: [
    {
      id: 'zoomScreen',
      option: 'screen',
      image: 'btnZoomScreen',
      label: 'imageeditor.view.toolbar.tooltip.fitToScreen',
      ...coordinator('graphicsFitToScreen'),
    },
    {
      id: 'zoomIn',
      option: 'in',
      image: 'btnZoomIn',
      label: 'zozavarudu.lbl.zoomIn',
      ...coordinator('graphicsZoomIn'),
    },
    {
      id: 'zoomOut',
      option: 'out',
      image: 'btnZoomOut',
      label: 'zozavarudu.lbl.zoomOut',
      ...coordinator('graphicsZoomOut'),
    },
  ],
}

/**
 * Adds the table to the shared `Modules` type under its module id. This concerns types only and
 * does nothing at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.model.menuData': typeof menuData
  }
}
