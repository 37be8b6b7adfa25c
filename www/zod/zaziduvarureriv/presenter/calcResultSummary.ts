/*
 * Keeps the side bar's totals in step with the calculation result and shows one of three contents:
 * a message when there is no current result, the Italian summary, or the standard blocks. Control
 * enters through updateResult, which waits for the Italian module where it is needed and then lets
 * draw choose. The choice is recorded in currentContent, and the methods about edits read it to
 * decide whether the Italian module has to be asked.
 */
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { blockAt } from '../../calcResult/util/calcResultHelper/blocks.ts'
import { loaded, use, withModule } from '../../modules.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import type { TabPanel } from '../model/records.ts'
import {
  isItalianType,
  isOutOfDate,
  redraw,
  showBusy,
  showMessage,
  shownTree,
  takeUpdate,
  type SidePanel,
} from './calcResult/sidePanel.ts'

interface CalcResultSummary extends SidePanel, TabPanel {
  updateResult(): void
  showThrobber(): void
  showStandardResult(): void
}

const standardBlocks = [
  'Summary',
  'Discounts',
  'DiscountsQuinto',
  'DeductibleParts',
  'SummaryAdjustments',
  'RiskExtension',
  'Deprecation',
]

/**
 * Goes by what draw last chose, not by the present type of the calculation.
 */
const isItalian = (): boolean => calcResultSummary.currentContent === 'italy'
const italianId = 'zod.presenter.italiaSummary'
const italian = () => use(italianId)

function draw(): void {
  const tree = shownTree()
  // This test comes first, so an outdated Italian result gives the message too.
  if (!tree || isOutOfDate()) {
    calcResultSummary.currentContent = 'message'
    showMessage(calcResultSummary.element)
  } else if (isItalianType()) {
    calcResultSummary.currentContent = 'italy'
    const block = (name: string) => blockAt(tree, ['ItaliaSummary', name])
    const blocks = { base: block('Base'), lacquer: block('Lacquer'), work: block('Work'), totals: block('Totals') }
    italian().showItaliaResult(calcResultSummary.element, blocks)
  } else {
    calcResultSummary.currentContent = 'default'
    calcResultSummary.showStandardResult()
  }
}

/** The totals of the calculation result, in the side bar. */
export const calcResultSummary: CalcResultSummary = {
  element: null!,
  currentContent: '',

  initialize(element) {
    Object.assign(calcResultSummary, { element, currentContent: '' })
    loaded(italianId)?.forgetEdits()
    calcResultSummary.updateResult()
  },

  updateResult() {
    // Italian totals need their module first. Once it is there updateResult starts over, unless
    // currentContent has become 'throbber' in the meantime.
    if (isItalianType() && !loaded(italianId))
      withModule(italianId, () => calcResultSummary.currentContent !== 'throbber' && calcResultSummary.updateResult())
    else if (takeUpdate(calcResultSummary)) draw()
  },

  showThrobber: () =>
    showBusy(calcResultSummary, ['zidAdSumCalcWaiting', 'zidAdCalcSumThrobberInfo', 'zidAdCalcSumThrobber']),

  showStandardResult() {
    const { element } = calcResultSummary
    redraw(element, () => calcResultHelper.renderResult(element, calculationResultData, standardBlocks))
  },

  hasModifications: () => isItalian() && italian().hasModifications(),
  hasInputErrors: () => isItalian() && italian().hasInputErrors(),
  // A refused wage can only be given up so: nobody remembers the one before.
  isUndoPossible: () => calcResultSummary.hasModifications() || calcResultSummary.hasInputErrors(),
  isDeletePossible: () => false,
  deleteSelected() {},

  // In the standard summary the boxes of risk positions may be ticked.
  undoModifications() {
    // Edits are dropped before draw paints again. A module that isn't loaded has none, so it isn't
    // fetched for this.
    loaded(italianId)?.forgetEdits()
    // Calls draw without takeUpdate, because the result itself is not new. A message or a throbber
    // stays as it is.
    if (isItalian() || calcResultSummary.currentContent === 'default') draw()
  },

  // Without Italian content there is nothing to save, and that counts as success.
  saveModifications: () => !isItalian() || italian().saveModifications(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.calcResultSummary': CalcResultSummary
  }
}
