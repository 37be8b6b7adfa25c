/*
 * Decides whether the user may leave a tab while it holds input that has not been taken over. The
 * check goes straight on when nothing was changed, asks when there are errors that may not stay,
 * and otherwise submits the input first. What is submitted comes from the selected tab if it has
 * input of its own, else from the result panels in view. Cost rates take a separate way, in which
 * callbacks tell how the save ended.
 */
import { loaded, use, withModule, type ModuleId } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Maybe, TabPanel } from '../../model/records.ts'
import { isResultInView } from '../../util/menuHelper/tabCommands.ts'
import { askAboutErrors } from './queries.ts'
import { mainEventController, type GuardTarget, type MainEventController } from './types.ts'

/**
 * For a selected tab that is not listed here the lookup gives undefined, and the result panels are
 * considered instead.
 */
const tabsWithInput = {
  damageScope: 'zod.presenter.damageScope',
  manualTable: 'zod.presenter.manualTable',
  maintenance: 'zod.presenter.maintenance',
} as const satisfies Partial<Record<GuardTarget, ModuleId>>

const tabWithInput = (): (typeof tabsWithInput)[keyof typeof tabsWithInput] | undefined =>
  tabsWithInput[layoutData.selectedTab as keyof typeof tabsWithInput]

/**
 * The list is empty if the tab has no input of its own, is not loaded or cannot list errors;
 * errors in result panels are not listed.
 */
function listErrors(): string[] {
  const tab = tabWithInput()
  const panel: TabPanel | undefined = tab && loaded(tab)
  return panel?.listErrors?.() ?? []
}

const resultPanels = () => [
  loaded('zod.presenter.calcResult'),
  loaded('zod.presenter.calcResultPositions'),
  loaded('zod.presenter.calcResultSummary'),
]

/** The cost rates are saved by a page of their own, which keeps the user there while they are wrong. */
function saveCostRates(proceed: () => void, stay?: () => void): void {
  const costRates = loaded('zod.presenter.activityRelatedData')
  // No save will start here, so no callback could go on later.
  if (!costRates || configurationData.readOnly) return proceed()
  // Both callbacks must be in place before the save starts. Null clears what an earlier call may
  // have left.
  costRates.notSavedCallback = stay ?? null
  costRates.afterSaveCallback = () => {
    if (!browserData.mobileMode) mainEventController.recalculate()
    proceed()
  }
  if (browserData.mobileMode) costRates.saveModificationsMobile()
  else costRates.saveModifications()
}

/** The panels of the result stay in view on their own tab, and so does what is wrong in them. */
const mayBeLeftWithErrors = (target: Maybe<GuardTarget>): boolean =>
  !tabWithInput() && (!target || target === 'calcResult')

export const guard = {
  hasModifications() {
    // Typed cost rates count whichever tab is selected.
    if (loaded('zod.presenter.activityRelatedData')?.hasTypedInput()) return true
    const tab = tabWithInput()
    if (tab) return Boolean(loaded(tab)?.hasModifications())
    if (!isResultInView()) return false
    return resultPanels().some((panel) => panel?.hasModifications())
  },

  checkForUnsavedModifications(target, onSuccess, onCancel, trigger) {
    if (layoutData.selectedTab === 'activityRelatedData')
      return saveCostRates(() => onSuccess(false, trigger), onCancel)
    withModule('zod.util.menuHelper', (selectedTab) => {
      const [hasModifications, hasErrors] = [selectedTab.hasModifications(), selectedTab.hasInputErrors()]
      if (!hasModifications && !hasErrors) return onSuccess(false, trigger)
      const dismiss = (): void => {
        selectedTab.undo()
        onSuccess(false)
      }
      // Errors that may stay fall through to the lines below, where even a refused submit ends in
      // onSuccess.
      if (hasErrors && !mayBeLeftWithErrors(target))
        return askAboutErrors(listErrors(), selectedTab.isUndoPossible() ? dismiss : null, onCancel)
      if (hasModifications) {
        const isTakenOver = mainEventController.submitModifications()
        use('zod.controller.calculationController').handleModifications()
        // The tab says itself what is wrong.
        if (!isTakenOver && !mayBeLeftWithErrors(target)) return onCancel?.()
      }
      onSuccess(false)
    })
  },

  submitModifications() {
    const calculation = use('zod.controller.calculationController')
    const tab = tabWithInput()
    // The finally block closes the batch on every return and also when a panel throws.
    calculation.startSaveBatch()
    try {
      // A tab that is not loaded has nothing to refuse and counts as taken over.
      if (tab) return loaded(tab)?.saveModifications() ?? true
      if (!isResultInView()) return true
      // What another panel took over would bring a new result, in place of the entries with errors.
      const faulty = resultPanels().find((panel) => panel && 'hasInputErrors' in panel && panel.hasInputErrors())
      if (faulty) return faulty.saveModifications()
      // This stops at the first panel that returns false, so the panels after it are not asked to
      // save.
      return resultPanels().every((panel) => panel?.saveModifications() ?? true)
    } finally {
      calculation.endSaveBatch()
    }
  },
} satisfies Partial<MainEventController>
