import { contractOf, type Component } from '../call.ts'
import { mailActions } from '../resultPage/mail.ts'
import { changeCalcType, recalculateWithTicks } from '../olderResult/actions.ts'
import { editEvalRelevantData } from '../olderResult/evalData.ts'
import { changeSelectionCalcType } from '../pages/olderPartSelection.ts'
import { depreciationActions } from './depreciation.ts'

export const calculationResultRemoteHelper: Component = {
  ...mailActions,
  recalculate: recalculateWithTicks,
  changeCalcType: (call) =>
    call.parameters.get('callerViewId') === 'graphicSelectionPage'
      ? changeSelectionCalcType(call)
      : changeCalcType(call),
  editEvalRelevantData,
  ...depreciationActions,
  /** Tells which type of result the user looks at. Every answer holds all types, so there is nothing to keep. */
  changeCalcTypeByName(call) {
    contractOf(call)
    return {}
  },
}
