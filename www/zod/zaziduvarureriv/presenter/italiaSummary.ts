/*
 * Draws the Italian summary from the blocks of a result, keeps the user's edits across redraws and
 * hands them to the cost rates on saving. The edits live in the shared editing state, which the
 * field handlers fill and the recalculation reads. A new result first collects what is unsaved,
 * then resets that state, draws, notes the drawn values and replays the edits through the same
 * modify that handles typing. Saving is refused as long as one entry is invalid.
 */
import type { ResultBlock } from '../../calcResult/model/records.ts'
import { createElement } from '../../global/markup.ts'
import { keepTyped, takeTyped } from '../controller/mobileController/typedResult.ts'
import { configurationData } from '../model/configurationData.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { redraw } from './calcResult/sidePanel.ts'
import { updateCostRates } from './italiaSummary/costRates.ts'
import { modify, noteDrawnValue, showType, switchType } from './italiaSummary/fields.ts'
import { editing, typedRates } from './italiaSummary/state.ts'
import './italiaSummary/summary.css'
import { summaryMarkup, totalMarkup, type Blocks } from './italiaSummary/tables.ts'

function forgetEdits(): void {
  editing.isSaved = false
  editing.italiaModifWages = new Map()
  editing.italiaModifDiscounts = new Map()
  editing.italiaInvalidInput = new Map()
  void keepTyped('rates', [])
}

/** Changes that were not saved outlast a result that comes meanwhile, and an app that is killed. */
function showItaliaResult(element: HTMLElement, blocks: Blocks): void {
  // Read first, because forgetEdits empties both the maps and the stored copy.
  const unsaved = [...typedRates(), ...(configurationData.readOnly ? [] : takeTyped('rates'))]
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
  // The drawn values are all noted before an edit is put back: modify recalculates the whole
  // summary and looks up the wages and discounts of the other rows too.
  for (const input of inputs) noteDrawnValue(input)
  for (const input of inputs) {
    const { kind, identifier } = input.dataset
    // A wage and a discount can share the identifier of their row; the missing type marks the
    // wage. Refused texts come first in the list, so they win over an accepted value of the same
    // field.
    const typed = unsaved.find((own) => own.identifier === identifier && !own.type === (kind === 'wage'))
    if (!typed) continue
    input.value = typed.refused ?? formattingHelper.formatFloat(typed.value, 2)
    // The button is set first, since modify reads % or € from it.
    if (typed.type) showType(input, typed.type)
    modify(input)
  }
}

/** The summary of the Italian edition, with wages and discounts to edit. */
export const italiaSummary = {
  showItaliaResult,
  forgetEdits,
  /** False when an entry is refused. Then nothing is taken over. */
  saveModifications(): boolean {
    if (editing.italiaInvalidInput.size > 0) {
      document.querySelector('.zidAdItaliaSummary .zidAdInputInvalid')?.scrollIntoView({ block: 'center' })
      dialogHelper.showMessage('vehicleRepair.lbl.positions.errors', 'vehicleRepair.message.errorTitle')
      return false
    }
    updateCostRates()
    return true
  },
  hasModifications: (): boolean => editing.italiaModifWages.size + editing.italiaModifDiscounts.size > 0,
  hasInputErrors: (): boolean => editing.italiaInvalidInput.size > 0,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.italiaSummary': typeof italiaSummary
  }
}
