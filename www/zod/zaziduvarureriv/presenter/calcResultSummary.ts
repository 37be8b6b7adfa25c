import type { ResultBlock } from '../../calcResult/model/records.ts'
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { blockAt } from '../../calcResult/util/calcResultHelper/blocks.ts'
import { markup, type Markup } from '../../global/markup.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import type { Maybe, TabPanel } from '../model/records.ts'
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

type Block = ResultBlock | undefined

/** The summary of the Italian edition, with wages and discounts to edit. */
interface ItalianSummary {
  /** Empties the editing state. */
  showItaliaResult(base: Block, lacquer: Block, work: Block, totals: Block): void
  /** Writes the recorded changes into the cost rates. */
  updateCostRates(): void
  italiaModifWages: object
  italiaModifDiscounts: object
  italiaInvalidInput: object
}

/** Where a cell stands, as the data table tells it. */
interface CellPosition {
  row: number
  col: number
  settings: { tableId: string; columns: readonly { data?: unknown }[] }
}

/** Members in `Partial` are still to come: without them there is no Italian summary. */
interface CalcResultSummary extends SidePanel, TabPanel, Partial<ItalianSummary> {
  updateResult(): void
  showThrobber(): void
  showStandardResult(): void
  /** A text cell with an id, by which the Italian summary finds it when it computes. */
  renderText<Value extends Maybe<string | number>>(
    value: Value,
    purpose: string,
    row: { row_bold?: unknown },
    position: CellPosition,
  ): Value | Markup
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

const isItalian = (): boolean => calcResultSummary.currentContent === 'italy'
const hasEntries = (entries: object = {}): boolean => isItalian() && Object.keys(entries).length > 0

function draw(): void {
  const tree = shownTree()
  if (!tree || isOutOfDate() || (isItalianType() && !calcResultSummary.showItaliaResult)) {
    calcResultSummary.currentContent = 'message'
    showMessage(calcResultSummary.element)
  } else if (isItalianType()) {
    calcResultSummary.currentContent = 'italy'
    const block = (name: string): Block => blockAt(tree, ['ItaliaSummary', name])
    calcResultSummary.showItaliaResult!(block('Base'), block('Lacquer'), block('Work'), block('Totals'))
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
    calcResultSummary.updateResult()
  },

  updateResult() {
    if (takeUpdate(calcResultSummary)) draw()
  },

  showThrobber: () =>
    showBusy(calcResultSummary, ['zidAdSumCalcWaiting', 'zidAdCalcSumThrobberInfo', 'zidAdCalcSumThrobber']),

  showStandardResult() {
    const { element } = calcResultSummary
    redraw(element, () => calcResultHelper.renderResult(element, calculationResultData, standardBlocks))
  },

  renderText(value, purpose, { row_bold: bold }, { row, col, settings }) {
    if (purpose !== 'display') return value
    const field = settings.columns[col]?.data
    const id = [settings.tableId, typeof field === 'string' ? field : col, row].join('_')
    const isBold = bold === true || bold === 'true'
    return markup`<div id="${id}" class="zidAdTableText">${isBold ? markup`<b>${value}</b>` : value}</div>`
  },

  hasModifications: () =>
    hasEntries(calcResultSummary.italiaModifWages) || hasEntries(calcResultSummary.italiaModifDiscounts),
  hasInputErrors: () => hasEntries(calcResultSummary.italiaInvalidInput),
  isUndoPossible: () => false,
  isDeletePossible: () => false,
  deleteSelected() {},

  // In the standard summary the boxes of risk positions may be ticked.
  undoModifications() {
    if (isItalian() || calcResultSummary.currentContent === 'default') draw()
  },

  saveModifications() {
    if (isItalian()) calcResultSummary.updateCostRates?.()
    return true
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.calcResultSummary': CalcResultSummary
  }
}
