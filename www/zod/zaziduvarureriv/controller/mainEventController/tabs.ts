/*
 * Opens the tabs and decides what each of them shows first. Most commands end in switchToTab,
 * which passes the guard for unsaved input before it changes anything; only then are the tab's
 * module called, a group chosen, the layout redrawn and the choice saved. The state lives in
 * layoutData and calculationResultData, so the order of writing and redrawing matters. Commands
 * call each other through mainEventController, and presenters that aren't loaded yet are either
 * skipped or loaded on demand.
 */
import { loaded, use, withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData, type Tab } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { tellUser } from '../neighbours.ts'
import { isItalianTableRefused, updateItalianPanels } from './italianResult.ts'
import { calculatePreview } from './preview.ts'
import { mainEventController, type MainEventController } from './types.ts'

const layout = () => use('zod.view.mainLayout')
const calculation = () => use('zod.controller.calculationController')

function showFirstGroup(): void {
  // The answer 0 means that no group can be shown, and then nothing is selected.
  const group = mainEventController.selectFirstGroup()
  if (group) mainEventController.constructionGroupSelected(group)
}

/** A drawing tab without a group would be empty. */
function chooseGroup(tab: Tab): void {
  // The negated comparisons also catch null, undefined and negative numbers, not just 0.
  const { currentGroup, currentHailGroup } = layoutData
  if (tab === 'group' && !(currentGroup > 0)) showFirstGroup()
  if (tab === 'hail' && !(currentHailGroup > 0)) {
    const { hailGroupIds } = vehicleDependentData
    // The remembered hail group counts only while this vehicle lists it; otherwise the first one
    // is taken.
    const recent = hailGroupIds.find((group) => group === configurationData.recentHailGroup)
    mainEventController.constructionGroupSelected(recent ?? hailGroupIds[0])
  }
}

function setFocus(tab: Tab): void {
  if (tab === 'group' || tab === 'hail') loaded('zod.presenter.constructionGroups')?.updateSelection()
  // Only a presenter that is already loaded gets the focus; nothing is loaded for its sake.
  if (tab === 'damageScope' || tab === 'maintenance') loaded(`zod.presenter.${tab}`)?.setFocus()
}

/**
 * The controller's member is looked up when the command runs. While this module is evaluated, the
 * shared object may still be without it.
 */
const show = (tab: Tab) => (): void => mainEventController.switchToTab(tab)

const firstTab = (): Tab => {
  if (vehicleDependentData.isDisengaged) return 'manualTable'
  return graphicsData.zone ? 'zone' : 'group'
}

/** The Italian result of a kind is named like the maker's: "common" and "italyCommon". */
function showResult(isItalian: boolean): void {
  // Strips the prefix and puts it on again as needed. From "italyCommon" remains "Common", which
  // becomes "common" for the maker's result. From "common" comes "Common" and then "italyCommon".
  // A kind without an Italian result of its own falls back to "italyCommon".
  const { currentCalculationResult, defaultCalculationResult } = calculationResultData
  const kind = (currentCalculationResult || defaultCalculationResult || 'common').replace(/^italy/, '')
  const change = isItalian ? 'toUpperCase' : 'toLowerCase'
  const name = kind.charAt(0)[change]() + kind.slice(1)
  const hasItalian = Boolean(calculationResultData[`italy${name}` as 'italyCommon'])
  calculationResultData.currentCalculationResult = isItalian ? `italy${hasItalian ? name : 'Common'}` : name
  // Each of the two has a panel of its own on the result tab.
  if (layoutData.selectedTab === 'calcResult') layout().resizePanels()
  mainEventController.updateResult()
  if (!browserData.mobileMode) return
  loaded('zod.presenter.calcResult')?.updateCalcPreview()
  updateItalianPanels()
  // On the phone the panels may show amounts from before the last changes, so a pending change
  // starts a new calculation.
  if (calculation().uncalculatedModifications) mainEventController.showCalcResultMobile()
}

export const tabs = {
  switchToTab(tab, moduleData) {
    // Everything happens inside the callback, so a user who goes back to input with errors stays
    // on the old tab with its state unchanged.
    mainEventController.checkForUnsavedModifications(tab, () => {
      // Runs while selectedTab still names the tab that is being left.
      mainEventController.callModuleIfDefined(moduleData)
      layoutData.selectedTab = tab
      // The next layout pass decides.
      if (tab === 'group' || tab === 'hail') layoutData.sideBySideEnabled = null
      // Comes before the layout calls, because selectConstructionGroup below reads currentGroup
      // afresh.
      chooseGroup(tab)
      layout().hideImagePreview()
      layout().resizePanels()
      layout().selectConstructionGroup(layoutData.currentGroup)
      setFocus(tab)
      layoutData.save()
      mainEventController.updateButtons()
    })
  },

  callModuleIfDefined: (moduleData) => moduleData?.callModule?.(moduleData),

  showFirstPage() {
    mainEventController.showAllConstructionGroups()
    // On the web the start opens the tab that is configured.
    if (browserData.mobileMode) mainEventController.switchToTab(firstTab())
  },

  showGroupGraphic: show('group'),
  showZoneGraphics: show('zone'),
  showHailGraphics: show('hail'),
  showDamageScope: show('damageScope'),
  showManualTable: show('manualTable'),
  showInvalidProcesses: show('invalidProcesses'),
  showMaintenance: show('maintenance'),
  showCalcResult: show('calcResult'),

  // The connection is checked before the switch, so without one the user stays on the present tab.
  // With force the result is calculated even when nothing has changed.
  showCalcResultMobile(force) {
    if (use('zod.controller.mobileController').isOffline) return tellUser('tamberil.noConnection')
    mainEventController.switchToTab('calcResult', {
      // By now the tab that is left has handed over its input.
      callModule: () => {
        // Skips only the calculation; the switch to the result tab goes on.
        if (isItalianTableRefused()) return
        if (calculation().uncalculatedModifications || force) calculatePreview()
      },
    })
  },

  showRepairManualsPanel(dvns, keyword) {
    mainEventController.switchToTab('repairManuals', {
      callModule: () =>
        withModule('zod.presenter.repairManualsPresenter', (manuals) => manuals.loadRepairManualsPanel(dvns, keyword)),
    })
  },

  showActivityRelatedData(moduleData) {
    // Sets the function on the caller's own object and replaces one that was there.
    // callModuleIfDefined later passes that same object in as data.
    moduleData.callModule = (data) =>
      withModule('zod.presenter.activityRelatedData', (costRates) =>
        browserData.mobileMode ? costRates.onActivationMobile() : costRates.onActivation(data),
      )
    mainEventController.switchToTab('activityRelatedData', moduleData)
  },

  openActivityRelatedData() {
    // Sets the tab itself instead of going through switchToTab, so neither a group nor the focus
    // is touched and the layout isn't saved.
    mainEventController.checkForUnsavedModifications('activityRelatedData', () => {
      if (browserData.mobileMode)
        withModule('zod.presenter.activityRelatedData', (costRates) => costRates.onActivationMobile())
      layoutData.selectedTab = 'activityRelatedData'
      layout().resizePanels()
      mainEventController.updateButtons()
    })
  },

  switchResultToItalia: () => showResult(true),
  switchResultToZAV: () => showResult(false),

  showSideBySide() {
    layout().validateSideBySideType()
    // The hail tab keeps a flag of its own beside the one for the other tabs, while
    // sideBySideEnabled holds what applies right now.
    if (layoutData.selectedTab === 'hail') {
      layoutData.sideBySideEnabledHail = true
      if (layoutData.currentGroup === 0) showFirstGroup()
    } else layoutData.sideBySideEnabledZone = true
    layoutData.sideBySideEnabled = true
    layoutData.save()
    mainEventController.updateButtons()
    layout().resizePanels()
  },

  showLeftPanel: () => mainEventController.showSideBySide(),

  toggleLeftPanel() {
    // Opening goes through showSideBySide, so the type of the side view is validated there too.
    if (!layoutData.sideBySideEnabled) return mainEventController.showSideBySide()
    layoutData[layoutData.selectedTab === 'hail' ? 'sideBySideEnabledHail' : 'sideBySideEnabledZone'] = false
    layoutData.sideBySideEnabled = false
    layoutData.save()
    mainEventController.updateButtons()
    layout().resizePanels()
  },
} satisfies Partial<MainEventController>
