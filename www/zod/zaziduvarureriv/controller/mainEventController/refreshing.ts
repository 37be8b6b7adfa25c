/*
 * Passes changes of positions, cost rates and results on to whatever shows them. A change is first
 * flagged at the calculation controller, then drawings and the open table are redrawn, and on the
 * phone the buttons and possibly a new preview follow. Panels are reached through loaded, so those
 * that are not there are skipped. The selected tab and the mobile mode decide how far a change
 * goes.
 */
import { loaded, use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData, type ManualCategory, type ManualPosition } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import { REMOTE_HELPER } from '../calculationController/controller.ts'
import { settleGoodwillRate } from '../goodwillMaterial.ts'
import { findHostElement } from '../hostWidget.ts'
import { fitStoredDents } from '../positionsController/dentsUnderPaint.ts'
import { isItalianShown } from './italianResult.ts'
import { calculatePreview } from './preview.ts'
import { mainEventController, type MainEventController } from './types.ts'

const calculation = () => use('zod.controller.calculationController')

/**
 * The list is built anew for each call, so a panel loaded later is included the next time.
 */
const resultPanels = () =>
  [
    loaded('zod.presenter.calcResult'),
    loaded('zod.presenter.calcResultPositions'),
    loaded('zod.presenter.calcResultSummary'),
    loaded('zod.presenter.calcResultSticky'),
  ].filter((panel) => panel !== undefined)

/** Lets the hosting product offer its own save. */
function reportChangeToHost(): void {
  if (!configurationData.isZelkora()) return
  const { activeBackendCall, unsavedModifications } = calculation()
  // The host hears nothing while a backend call runs. Otherwise a flagged change or input not yet
  // taken over is enough.
  if (!activeBackendCall && (unsavedModifications || mainEventController.hasModifications()))
    findHostElement()?.dispatchEvent(new CustomEvent('change'))
}

/** On the web a new result follows, which has other rows: ticks that wait in the side bar go with the change, or they would be lost. */
function flagPositions(): void {
  if (!browserData.mobileMode) loaded('zod.presenter.calcResult')?.applyTicks()
  calculation().flagModified()
}

export const refreshing = {
  updateButtons() {
    loaded('zod.presenter.mainPanelTitle')?.updateButtons()
    loaded('zod.presenter.titleToolbar')?.updateButtons()
    loaded('zod.presenter.viewToolbar')?.updateButtons()
    reportChangeToHost()
  },

  updateResult() {
    if (browserData.mobileMode) return
    for (const panel of resultPanels()) panel.updateResult()
    const viewToolbar = loaded('zod.presenter.viewToolbar')
    // The view toolbar updates both toolbars, first the title toolbar and then itself. If it is
    // not loaded, neither is updated here.
    viewToolbar?.updateResult(loaded('zod.presenter.titleToolbar'))
    viewToolbar?.updateResult(viewToolbar)
    loaded('zod.presenter.invalidProcesses')?.updateResult()
    use('zod.view.mainLayout').resizeStickyCalcResult()
  },

  updateCalcResultRecalculating() {
    const toolbars = [loaded('zod.presenter.viewToolbar'), loaded('zod.presenter.titleToolbar')]
    // The result panels are already filtered, but either toolbar may be undefined, which is why
    // the call is optional.
    for (const panel of [...resultPanels(), ...toolbars]) panel?.showThrobber()
  },

  positionsUpdated() {
    loaded('zod.presenter.constructionGroups')?.highlightSavedConstructionGroups()
    const groupGraphics = loaded('zod.presenter.groupGraphics')
    groupGraphics?.removeSpotlight()
    groupGraphics?.updateHighlights()
    loaded('zod.presenter.hailGraphics')?.updateHighlights()
    loaded('zod.presenter.zoneGraphics')?.updateHighlights()
    if (configurationData.isRevudade()) loaded('zod.presenter.dorodavaZuzazeru')?.updatePositions()
    // Only the table of the selected tab is refreshed, whereas the drawings above are updated
    // whenever they are loaded.
    const { selectedTab } = layoutData
    if (selectedTab === 'damageScope') loaded('zod.presenter.damageScope')?.updatePositions()
    if (selectedTab === 'manualTable') loaded('zod.presenter.manualTable')?.updatePositions()
    if (selectedTab === 'invalidProcesses') loaded('zod.presenter.invalidProcesses')?.updateResult()
  },

  positionsModified() {
    // The order matters: dents and goodwill rate are dealt with before positionsUpdated, so that
    // the drawings and tables show what those steps leave behind.
    fitStoredDents()
    flagPositions()
    settleGoodwillRate()
    mainEventController.positionsUpdated()
    // On the web the save coordinator does it.
    if (!browserData.mobileMode) return
    mainEventController.updateButtons()
    // The commands of the Italian result change the very table that the user looks at.
    const isInSight = layoutData.selectedTab === 'calcResult' && isItalianShown() && !calculation().inSave
    // A preview starts only with a connection. The condition above also keeps it from starting
    // during a save.
    if (isInSight && !use('zod.controller.mobileController').isOffline) calculatePreview()
  },

  graphicalPositionModified(dvnLeft, dvnRight) {
    // The change is flagged even for unknown parts; only the redrawing depends on the lookup.
    // Dents, goodwill rate, buttons and preview are not touched here, unlike in positionsModified.
    flagPositions()
    // A side that is 0 or null is skipped. With 0 and 1235 the result is true as soon as 1235 is
    // among the loaded parts.
    const isKnown = [dvnLeft, dvnRight].some((dvn) => dvn && selectablePartsData.partsByDvn[dvn])
    if (isKnown) mainEventController.positionsUpdated()
  },

  activityRelatedDataModified() {
    // Two marks are set: one for the cost rates themselves and one for the calculation as a whole.
    activityRelatedController.setModified()
    calculation().flagModified()
  },

  showWaitScreen: () => use('zod.view.mainLayout').showWaitScreen(),
  hideWaitScreen: () => use('zod.view.mainLayout').hideWaitScreen(),

  reloadManualPositions() {
    // Both lists are replaced together and only when an answer arrives, so a failed request leaves
    // the previous ones in use.
    zavInstance
      .ajaxCall<{ manualPositions: ManualPosition[]; manualCategories: ManualCategory[] }>(
        { componentName: REMOTE_HELPER, action: 'reloadManualPositions' },
        { dataType: 'json' },
      )
      .done(({ manualPositions, manualCategories }) =>
        Object.assign(configurationData, { manualPositions, manualCategories }),
      )
  },
} satisfies Partial<MainEventController>
