import type { ResultBlock } from '../../calcResult/model/records.ts'
import { createElement } from '../../global/markup.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { redraw } from './calcResult/sidePanel.ts'
import { updateCostRates } from './italiaSummary/costRates.ts'
import { modify, noteDrawnValue, showType, switchType } from './italiaSummary/fields.ts'
import { editing } from './italiaSummary/state.ts'
import './italiaSummary/summary.css'
import { summaryMarkup, totalMarkup, type Blocks } from './italiaSummary/tables.ts'

function forgetEdits(): void {
  editing.isSaved = false
  editing.italiaModifWages = new Map()
  editing.italiaModifDiscounts = new Map()
  editing.italiaInvalidInput = new Set()
}

/** Changes that were not saved outlast a result that comes meanwhile. */
function showItaliaResult(element: HTMLElement, blocks: Blocks): void {
  if (editing.isSaved) forgetEdits()
  const { italiaModifWages: wages, italiaModifDiscounts: discounts } = editing
  forgetEdits()
  Object.assign(editing, { blocks, italiaOriWages: new Map(), italiaOriDiscounts: new Map() })

  const tables = createElement(summaryMarkup(blocks))
  tables.addEventListener('input', ({ target }) => modify(target as HTMLInputElement))
  tables.addEventListener('click', ({ target }) => {
    if (target instanceof HTMLButtonElement) switchType(target.previousElementSibling as HTMLInputElement)
  })
  const total: ResultBlock | undefined = blocks.totals?.listData?.at(-1)
  redraw(element, () => element.append(tables, total ? createElement(totalMarkup(total.gross)) : ''))

  const inputs = [...tables.querySelectorAll('input')]
  for (const input of inputs) noteDrawnValue(input)
  for (const input of inputs) {
    const { kind, identifier = '' } = input.dataset
    const discount = kind === 'wage' ? undefined : discounts.get(identifier)
    const value = kind === 'wage' ? wages.get(identifier) : discount?.disc
    if (value === undefined) continue
    input.value = formattingHelper.formatFloat(value, 2)
    if (discount) showType(input, discount.type)
    modify(input)
  }
}

/** The summary of the Italian edition, with wages and discounts to edit. */
export const italiaSummary = {
  showItaliaResult,
  forgetEdits,
  updateCostRates,
  hasModifications: (): boolean => editing.italiaModifWages.size + editing.italiaModifDiscounts.size > 0,
  hasInputErrors: (): boolean => editing.italiaInvalidInput.size > 0,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.italiaSummary': typeof italiaSummary
  }
}
