/*
 * Declares the buttons around the title of the main panel as lists of entries, from stepping
 * between groups, zooming and selecting to the commands of a tab. An entry keeps no state: its
 * functions read the shared layout, browser, configuration and result data when they are called,
 * so the answers have to be asked for again after such data changes. Clicks are passed on to the
 * event controller, the menu helper, the calculation or the save command. On the phone, showing
 * and saving follow rules of their own, which are tested before those of the desktop.
 */
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData, type Tab } from '../../model/layoutData.ts'
import { menuHelper } from '../../util/menuHelper.ts'
import { hasUnsavedWork, saveWork } from '../saveCommand.ts'
import { canSkipGroups, groupList, isGroupShown } from './groupList.ts'

/**
 * Looked up on each call, so nothing is asked of the controller while this module is still
 * loading.
 */
const coordinator = () => use('zod.controller.mainEventController')
const layout = () => use('zod.view.mainLayout')

interface TitleButton {
  id: string
  isShown(): boolean
  click(): void
}
interface IconButton extends TitleButton {
  icon: string
  /** Message keys. */
  title: string
}
export interface TextButton extends TitleButton {
  text: string
  /**
   * Either true or absent; in the list below only the save button carries it.
   */
  isSave?: true
  /** It is drawn grey while the answer is no, which stops no click. */
  isPossible?(): boolean
}

/**
 * True if the selected tab is among those given. Without arguments the answer is false.
 */
export const isTab = (...tabs: Tab[]): boolean => tabs.some((tab) => tab === layoutData.selectedTab)

/**
 * A step of -1 asks for the group before, 1 for the one after. If the group list is not loaded or
 * names no group that way, the click does nothing.
 */
function skip(places: -1 | 1): void {
  const group = groupList()?.getSkipGroup(places)
  if (group) coordinator().constructionGroupSelected(group.key)
}

/**
 * Both arrows share this test, so they come and go together. A direction without a group is only
 * noticed in skip.
 */
const canSkip = (): boolean => isGroupShown() && canSkipGroups()

/** In front of the title. */
export const skipButtons: IconButton[] = [
  {
    id: 'zidAdTitlePrevGroup',
    icon: 'btnMoveLeft',
    title: 'zozavarudu.lbl.prevConstGroup',
    isShown: canSkip,
    click: () => skip(-1),
  },
  {
    id: 'zidAdTitleNextGroup',
    icon: 'btnMoveRight',
    title: 'zozavarudu.lbl.nextConstGroup',
    isShown: canSkip,
    click: () => skip(1),
  },
]

/**
 * The zoom buttons set no condition of their own, while the selection buttons after them need a
 * construction group. On the hail tab without the side-by-side view, zooming is therefore offered
 * and selecting is not.
 */
const always = (): boolean => true

/** Seen while a drawing is there that can be zoomed. */
export const drawingButtons: IconButton[] = [
  {
    id: 'zidAdTitleZoomScreen',
    icon: 'btnZoomScreen',
    title: 'imageeditor.view.toolbar.tooltip.fitToScreen',
    isShown: always,
    click: () => coordinator().graphicsFitToScreen(),
  },
  {
    id: 'zidAdTitleZoomIn',
    icon: 'btnZoomIn',
    title: 'zozavarudu.lbl.zoomIn',
    isShown: always,
    click: () => coordinator().graphicsZoomIn(),
  },
  {
    id: 'zidAdTitleZoomOut',
    icon: 'btnZoomOut',
    title: 'zozavarudu.lbl.zoomOut',
    isShown: always,
    click: () => coordinator().graphicsZoomOut(),
  },
  {
    id: 'btnMultiSel',
    icon: 'btnSelectQuickMulti',
    title: 'imageeditor.toolbox.tooltip.btnSelectQuickMulti',
    isShown: isGroupShown,
    click: () => coordinator().toggleMultipleSelection(),
  },
  {
    id: 'btnRectSel',
    icon: 'btnSelectSquare',
    title: 'imageeditor.toolbox.tooltip.btnSelectSquare',
    isShown: isGroupShown,
    click: () => coordinator().toggleSquareSelection(),
  },
  {
    id: 'btnPolySel',
    icon: 'btnSelectPolygon',
    title: 'imageeditor.toolbox.tooltip.btnSelectPolygon',
    isShown: isGroupShown,
    click: () => coordinator().togglePolygonSelection(),
  },
]

/**
 * The hail tab counts even with no group chosen, but the group tab only once currentGroup is above
 * 0.
 */
export const isDrawingShown = (): boolean => isTab('hail') || (isTab('group') && layoutData.currentGroup > 0)

/** Between the two results of the Italian edition. What was typed or ticked in the one that goes is taken over first. */
export const resultSwitches: IconButton[] = [
  {
    id: 'btnItaliaCalcInsurance',
    icon: 'btnZidadManualTable',
    title: 'solvenra.lbl.calcType.switchToItalia',
    // Without a current result the optional call gives undefined, which equals neither false here
    // nor true in the other entry, so both switches stay hidden. With a result exactly one of them
    // shows.
    isShown: () => isTab('calcResult') && calculationResultData.currentCalculationResult?.startsWith('italy') === false,
    // The switch is passed as a callback, so the check for unsaved input comes before it and
    // decides when it runs. Calling it directly would bypass that check.
    click: () => coordinator().checkForUnsavedModifications(null, () => coordinator().switchResultToItalia()),
  },
  {
    id: 'btnItaliaCalcZAV',
    icon: 'btnZidadResult',
    title: 'solvenra.lbl.calcType.switchToQuillmark',
    isShown: () => isTab('calcResult') && calculationResultData.currentCalculationResult?.startsWith('italy') === true,
    click: () => coordinator().checkForUnsavedModifications('standardResult', () => coordinator().switchResultToZAV()),
  },
]

/** The tab shows a table of positions. */
const isTable = (...tabs: Tab[]): boolean => tabs.some((tab) => isTab(tab))

/**
 * On the phone, undo and save are shown on these two tabs alone.
 */
const tabsWithOwnPhoneButtons: Tab[] = ['activityRelatedData', 'calcResult']

/** Ticks in the result beside a drawing wait for the user's word, also where everything else is saved at once. */
const isResultBarEdited = (): boolean => layoutData.calcResultDisplayed && menuHelper.hasModifications()

/**
 * The order of the tests matters: the phone is decided first, whatever the configuration says.
 * Next, isSolvenra hides the button altogether and isZelkora hides it outside full screen. What
 * remains shows it on every tab unless work is saved immediately; then it takes an edited result
 * bar or one of the five tabs. With saveImmediately on, the group tab without such edits has no
 * save button.
 */
function isSaveShown(): boolean {
  if (browserData.mobileMode) return isTab(...tabsWithOwnPhoneButtons)
  if (configurationData.isSolvenra() || (configurationData.isZelkora() && !layout().isFullscreen)) return false
  return (
    !configurationData.saveImmediately ||
    isResultBarEdited() ||
    isTab('damageScope', 'maintenance', 'calcResult', 'activityRelatedData', 'manualTable')
  )
}

/** On the phone these tabs are left by saving them, and the work as a whole by the check mark. */
export function saveOnPhone(): void {
  // On any other tab this does nothing, so it can be called without testing the tab first.
  if (isTab('activityRelatedData')) coordinator().showZoneGraphics()
  else if (isTab('calcResult')) coordinator().showCalcResultMobile(true)
}

/** The result is done with once it is calculated, though the check mark has yet to store the work. */
const isSavePossible = (): boolean =>
  browserData.mobileMode && isTab('calcResult')
    ? menuHelper.hasModifications() || use('zod.controller.calculationController').uncalculatedModifications
    : hasUnsavedWork()

/**
 * A grey button still takes clicks, so the condition is tested again here, as in the two functions
 * below. Without that, a click could start a command that is not possible at the moment.
 */
function createNewPosition(): void {
  if (menuHelper.isCreateNewPositionPossible()) menuHelper.createNewPosition()
}
function deleteSelected(): void {
  if (menuHelper.isDeletePossible()) menuHelper.delete()
}
function undo(): void {
  if (menuHelper.isUndoPossible()) menuHelper.undo()
}

/** The commands of the tab. */
export const textButtons: TextButton[] = [
  {
    id: 'btnRecalculate',
    text: 'vehicleRepair.lbl.execCalculation',
    isShown: () => isTab('calcResult') && configurationData.isDeveloper,
    click: () => void use('zod.controller.calculationController').recalculate(true),
  },
  {
    id: 'btnCreateNewPosition',
    text: 'vehicleRepair.lbl.createNewPosition',
    // The function for isPossible is handed over bare, so it is not called on menuHelper and has
    // to work without it as its this. The same goes for delete and undo.
    isShown: () => isTable('manualTable'),
    isPossible: menuHelper.isCreateNewPositionPossible,
    click: createNewPosition,
  },
  {
    id: 'btnDelete',
    text: 'vehicleRepair.lbl.positions.delete',
    isShown: () => isTable('damageScope', 'manualTable'),
    isPossible: menuHelper.isDeletePossible,
    click: deleteSelected,
  },
  {
    id: 'btnUndo',
    text: 'common.tt.chapterActionUndo',
    // Unlike saving, undo asks neither for saveImmediately nor for the edition. On the desktop the
    // five tabs have it in any case, and other tabs only while the result bar holds edits.
    isShown: () =>
      browserData.mobileMode
        ? isTab(...tabsWithOwnPhoneButtons)
        : isTab('damageScope', 'manualTable', 'maintenance', 'calcResult', 'activityRelatedData') ||
          isResultBarEdited(),
    isPossible: menuHelper.isUndoPossible,
    click: undo,
  },
  {
    id: 'btnSave',
    text: 'common.tt.chapterActionSave',
    isSave: true,
    isShown: isSaveShown,
    isPossible: isSavePossible,
    // On the phone this leaves the tab, and only the desktop calls saveWork here.
    click: () => (browserData.mobileMode ? saveOnPhone() : saveWork()),
  },
]
