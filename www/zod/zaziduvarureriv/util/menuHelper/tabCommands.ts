/*
 * Routes the commands for input to the panel of the selected tab, or to the panels of the
 * calculation result when no such tab is selected and the result is in view. Panels are looked up
 * among the loaded modules at each call, so the answers follow the current tab. Without a loaded
 * panel, questions yield false and commands do nothing.
 */
import { loaded, type Modules, type PresenterName } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { TabPanel } from '../../model/records.ts'
import type { TabCommands } from './types.ts'

/** A panel that nobody has opened yet holds no input, so none is loaded here. */
const panel = <Name extends PresenterName>(name: Name): Modules[`zod.presenter.${Name}`] | undefined =>
  loaded(`zod.presenter.${name}`)

const tabsWithInput = ['damageScope', 'manualTable', 'maintenance', 'activityRelatedData'] as const
const tabWithInput = (): (typeof tabsWithInput)[number] | undefined =>
  tabsWithInput.find((tab) => tab === layoutData.selectedTab)

const tabsWithRows = ['damageScope', 'manualTable'] as const
function tabWithRows(): TabPanel | undefined {
  // find narrows the selected tab to one of the listed names, which panel needs for its type.
  const tab = tabsWithRows.find((name) => name === layoutData.selectedTab)
  return tab && panel(tab)
}
const manualTable = (): Modules['zod.presenter.manualTable'] | undefined =>
  layoutData.selectedTab === 'manualTable' ? panel('manualTable') : undefined

/** The panels of the calculation result take the input, on their own tab or beside a drawing. */
export function isResultInView(): boolean {
  const { selectedTab, calcResultVisible, calcResultPossible } = layoutData
  // On a tab that is not fullscreen it is enough that the result is visible or possible. Its own
  // tab counts regardless of both.
  return selectedTab === 'calcResult' || (!layoutData.isFullscreenTab() && (calcResultVisible || calcResultPossible))
}

/** The parts of the result that take input. */
function resultPanels(): TabPanel[] {
  const [positions, summary] = [panel('calcResultPositions'), panel('calcResultSummary')]
  // Both parts or none: while one of them is not loaded, the other is not asked or undone either.
  return positions && summary ? [positions, summary] : []
}

function ask(question: 'hasModifications' | 'hasInputErrors' | 'isUndoPossible'): boolean {
  const tab = tabWithInput()
  // The cost rates check their input themselves when they are left.
  if (tab === 'activityRelatedData' && question === 'hasInputErrors') return false
  // Boolean turns the undefined of a panel that is not loaded into false.
  if (tab) return Boolean(panel(tab)?.[question]())
  if (!isResultInView()) return false
  // The main result panel is asked for modifications even when the question is whether undo is
  // possible. It has no say about input errors.
  const isResultEdited = question !== 'hasInputErrors' && panel('calcResult')?.hasModifications()
  return Boolean(isResultEdited) || resultPanels().some((part) => part[question]())
}

export const tabCommands: TabCommands = {
  hasModifications: () => ask('hasModifications'),
  hasInputErrors: () => ask('hasInputErrors'),

  isCreateNewPositionPossible: () => Boolean(manualTable()?.isNewPositionPossible()),
  createNewPosition: () => manualTable()?.createNewPosition(),
  isDeletePossible: () => Boolean(tabWithRows()?.isDeletePossible?.()),
  delete: () => tabWithRows()?.deleteSelected?.(),

  isUndoPossible: () => ask('isUndoPossible'),
  undo() {
    const tab = tabWithInput()
    // A tab with input of its own ends the search here, loaded or not, so a result is never undone
    // from it.
    if (tab) return panel(tab)?.undoModifications()
    if (!isResultInView()) return
    if (browserData.mobileMode) panel('calcResult')?.updateCalcPreview()
    else panel('calcResult')?.undoModifications()
    for (const part of resultPanels()) part.undoModifications()
  },
}
