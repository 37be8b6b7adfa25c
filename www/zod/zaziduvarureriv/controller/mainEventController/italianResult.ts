/** In the app the two panels of the Italian result stand in the result tab, and follow the previews. */
import { loaded } from '../../../modules.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { mainEventController } from './types.ts'

export function isItalianShown(): boolean {
  const { currentCalculationResult, defaultCalculationResult } = calculationResultData
  return (currentCalculationResult ?? defaultCalculationResult).startsWith('italy')
}

const panels = () =>
  isItalianShown()
    ? [loaded('zod.presenter.calcResultPositions'), loaded('zod.presenter.calcResultSummary')].filter(
        (panel) => panel !== undefined,
      )
    : []

export function showItalianPanelsBusy(): void {
  for (const panel of panels()) panel.showThrobber()
}

export function updateItalianPanels(): void {
  for (const panel of panels()) panel.updateResult()
}

/** After all panels have handed over what was typed. A calculation that is running by then shows its own end. */
export function dropItalianAmounts(): void {
  queueMicrotask(() => {
    for (const panel of panels()) if (panel.currentContent !== 'throbber') panel.updateResult()
  })
}

/** Rows with errors stay on the screen, and the table has said what is wrong. */
export function isItalianTableRefused(): boolean {
  const table = loaded('zod.presenter.calcResultPositions')
  if (!table?.isUndoPossible()) return false
  // The guard has asked it to save only if anything was changed.
  if (!mainEventController.hasModifications()) table.saveModifications()
  return true
}
