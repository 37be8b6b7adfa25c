/*
 * Binds the actions around a calculation's result to the functions that carry them out. What is
 * decided here is how the calculation type changes: by the view that calls, or by a name that is
 * sent.
 */
import type { EvaluationStart } from '../../../www/zod/zaziduvarureriv/page/dialogs/evaluation.ts'
import { contractOf, type Component } from '../call.ts'
import { mailActions } from '../resultPage/mail.ts'
import { changeCalcType, recalculateWithTicks } from '../olderResult/actions.ts'
import { editEvalRelevantData, startEditEvalRelevantData } from '../olderResult/evalData.ts'
import { changeSelectionCalcType } from '../pages/olderPartSelection.ts'
import { billedInSight, showResultNamed } from '../resultPage/shownResult.ts'
import { depreciationActions } from './depreciation.ts'

export const calculationResultRemoteHelper: Component = {
  ...mailActions,
  recalculate: recalculateWithTicks,
  changeCalcType: (call) =>
    call.parameters.get('callerViewId') === 'graphicSelectionPage'
      ? changeSelectionCalcType(call)
      : changeCalcType(call),
  /** The page draws the form that it shares with the result page. */
  startEditEvalRelevantData: (call): EvaluationStart => ({
    ...startEditEvalRelevantData(call),
    html: '<div id="evalForm"></div><div id="evalResult" role="status" hidden></div>',
  }),
  editEvalRelevantData,
  ...depreciationActions,
  // Shows the named result first, so that the answer tells what is billed in the one now in sight.
  // A missing or empty name is passed on as '' and answered with an empty object.
  changeCalcTypeByName(call) {
    contractOf(call)
    const name = call.parameters.get('calcTypeName') ?? ''
    showResultNamed(call, name)
    return name ? billedInSight(call) : {}
  },
}
