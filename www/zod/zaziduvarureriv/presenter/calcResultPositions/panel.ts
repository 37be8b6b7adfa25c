/*
 * Decides what the positions panel shows: a message, the Italian table or the standard blocks.
 * updateResult is the centre: it loads the Italian members if they are needed, picks the content,
 * draws it and then brings the title buttons into line. What is shown is kept in currentContent on
 * the shared object, and the questions about edits, errors and selection depend on it. Standard
 * rows are not drawn while the panel is hidden; resize makes up for that later.
 */
import { calcResultHelper } from '../../../calcResult/util/calcResultHelper.ts'
import { blockAt, treeOf } from '../../../calcResult/util/calcResultHelper/blocks.ts'
import { createElement, escapeMarkup, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use, withModule } from '../../../modules.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { positionsData } from '../../model/positionsData.ts'
import {
  isItalianType,
  isOutOfDate,
  redraw,
  showBusy,
  showMessage,
  shownTree,
  takeUpdate,
} from '../calcResult/sidePanel.ts'
import { prepareTitleButtons, updateTitleButtons } from './titleButtons.ts'
import { calcResultPositions, emptyTable, isTableShown, type CalcResultPositions } from './types.ts'

const standardBlocks = ['Parts', 'Work', 'Lacquer', 'SurchargesAndDiscounts']

/** Hundreds of rows are drawn only once somebody can see them. */
let isDrawingOwed = false

/** The calculation finds nothing valid in manual Italian positions, but their table has to be shown all the same. */
function hasOnlyManualPositions(): boolean {
  // stickyError is compared with the escaped message, so the escaping has to stay: a message with
  // an ampersand, for instance, would otherwise not match.
  const noValidPositions = escapeMarkup(message('vehicleRepair.lbl.calculationResult.warning.noValidPositions'))
  return calculationResultData.stickyError === noValidPositions && positionsData.currentPositions.length > 0
}

/**
 * An outdated result gives 'message' whatever else is there. With a current result but no tree,
 * one manual position together with the "no valid positions" error is still enough for a table.
 */
function contentDue(): 'message' | 'italy' | 'default' {
  if (isOutOfDate() || !(shownTree() || hasOnlyManualPositions())) return 'message'
  return isItalianType() ? 'italy' : 'default'
}

export function invalidProcessesWarning(id: string): HTMLElement {
  const text = message('vehicleRepair.lbl.invalidProcessesExist')
  const line = createElement(markup`<button type="button" id="${id}" class="calcResultWarning">${text}</button>`)
  line.addEventListener('click', () => use('zod.controller.mainEventController').switchToTab('invalidProcesses'))
  return line
}

const isStandardShown = (): boolean => calcResultPositions.currentContent === 'default'

/**
 * An added row counts as an edit even if nothing was typed into it. Outside the Italian table the
 * answer is false, even while edits wait for the next result.
 */
function hasEdits(): boolean {
  const { modified, hasAddedRows } = calcResultPositions.table
  return isTableShown() && (modified.length > 0 || hasAddedRows)
}

/**
 * These members are read through calcResultPositions and not through "this", so that they also
 * reach members which come from other objects.
 */
export const panel = {
  initialize(element) {
    // Starts from a clean state, so ticks and edits of an earlier table are gone after a second
    // call.
    Object.assign(calcResultPositions, { element, currentContent: '', table: emptyTable() })
    prepareTitleButtons()
    calcResultPositions.updateResult()
  },

  updateResult() {
    // The first Italian result leaves without drawing. Once the members are loaded, they are
    // merged into the shared object and the update runs again, this time past this branch.
    if (isItalianType() && !calcResultPositions.showItaly)
      return withModule('zod.presenter.italiaPositions', (members) => {
        Object.assign(calcResultPositions, members)
        // While the throbber is up, the second pass is left out, so the waiting display is not
        // replaced.
        if (calcResultPositions.currentContent !== 'throbber') calcResultPositions.updateResult()
      })
    if (!takeUpdate(calcResultPositions)) return
    const content = contentDue()
    // Set before drawing, since isTableShown and the title buttons read it.
    calcResultPositions.currentContent = content
    if (content === 'message') {
      showMessage(calcResultPositions.element)
      // Edits that wait come back with the next result.
      if (!isOutOfDate()) calcResultPositions.table = emptyTable()
    } else if (content === 'italy')
      calcResultPositions.showItaly!(blockAt(treeOf(calculationResultData), ['ItaliaPositions']))
    else calcResultPositions.showStandard()
    // Comes last because the buttons depend on the new content and on the rows and selection of
    // the table.
    updateTitleButtons()
  },

  showStandard() {
    const { element } = calcResultPositions
    // A hidden panel is emptied and the flag remembers the debt. The next call finds out anew
    // whether the element is visible.
    isDrawingOwed = !element.checkVisibility()
    if (isDrawingOwed) return element.replaceChildren()
    redraw(element, () => {
      if (calculationResultData.invalidProcesses?.length) element.append(invalidProcessesWarning('zidAdZavInvalidPos'))
      calcResultHelper.renderResult(element, calculationResultData, standardBlocks)
    })
  },

  showThrobber: () =>
    showBusy(calcResultPositions, ['zidAdPosCalcPosWaiting', 'zidAdCalcPosThrobberInfo', 'zidAdCalcPosThrobber']),

  resize() {
    // If the panel is still hidden, showStandard sets the flag again and the drawing stays owed.
    if (isStandardShown() && isDrawingOwed) calcResultPositions.showStandard()
  },

  hasModifications: hasEdits,
  hasInputErrors: () => isTableShown() && calcResultPositions.table.withErrors.length > 0,
  isDeletePossible: () => isTableShown() && calcResultPositions.table.selected.length > 0,
  isUndoPossible: (): boolean => hasEdits() || calcResultPositions.hasInputErrors(),
  // True means that nothing stands in the way of going on: no table, no loaded save member, or a
  // successful save. False comes only from a save that showed errors.
  saveModifications: (): boolean => !isTableShown() || (calcResultPositions.saveItaliaPositions?.() ?? true),

  undoModifications() {
    if (isTableShown()) calcResultPositions.undoItaliaInput?.()
    // The result tab has forgotten the ticks, which the boxes here still show.
    else if (isStandardShown()) calcResultPositions.showStandard()
  },
} satisfies Partial<CalcResultPositions>
