/** The table of the steps. No read-back sees it, so it writes every change into the record itself. */
import '../../../global/cellFormatters.css'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { eventManager, ratePage, type FactorTab } from '../costratesBase.ts'
import { formatStep, showStepEditorDialog, stepTitles, type Step, type StepEditing } from './stepEditor.ts'
import './steps.css'

/**
 * Anything that is not an array, such as null from an empty record, becomes an empty list.
 * toSorted makes a new outer array in ascending order of the first number, so [[10, 5], [2, 3]]
 * becomes [[2, 3], [10, 5]] and the array passed in keeps its order.
 */
const sorted = (steps: unknown): Step[] => (Array.isArray(steps) ? (steps as Step[]) : []).toSorted(([a], [b]) => a - b)

const button = (mode: string, classes: string, titleKey: string, index?: number): Markup =>
  markup`<button type="button" class="btnIcon16 ${classes}" title="${message(titleKey)}" data-mode="${mode}" data-row="${index}"></button>`

/**
 * Replaces the whole content of the table. The index on each row's buttons is the place in the
 * sorted list, so it holds only until the next draw.
 */
function draw(table: HTMLElement, steps: Step[], isBlocked: boolean): void {
  const row = (step: Step, index: number): Markup =>
    markup`<tr>${step.map((number) => markup`<td>${formatStep(number)}</td>`)}<td>${
      !isBlocked && [
        button('edit', 'modifyEntity editEntity', 'vehicleRepair.lbl.spoDiscountEdit', index),
        button('delete', 'deleteEntity', 'vehicleRepair.lbl.spoDiscountDelete', index),
      ]
    }</td></tr>`
  const none = markup`<tr><td colspan="3" class="noSteps">${message('vehicleRepair.lbl.costrates.noSteps')}</td></tr>`
  setMarkup(
    table,
    markup`<thead><tr>${stepTitles().map((title) => markup`<th>${title}</th>`)}<th>${
      !isBlocked && button('new', 'new newEntity', 'vehicleRepair.lbl.spoDiscountNew')
    }</th></tr></thead><tbody>${steps.length > 0 ? steps.map(row) : none}</tbody>`,
  )
}

export function addDataTable(tab: FactorTab): void {
  const label = tab.field<HTMLElement>('discountMap')
  if (!label) return
  const table = createElement(
    markup`<table id="${label.id}" class="discountRuleFactor display compact dataTable"></table>`,
  )
  // The table has taken over this id, and two elements with one id would make a lookup find
  // whichever comes first.
  label.removeAttribute('id')
  tab.row('discountMap')!.querySelector('.rateInput')!.append(table)

  let steps = sorted(tab.factor.discountMap)
  const show = (): void => draw(table, steps, tab.isBlocked('discountMap'))
  // Sorts again, since an edit can move a step, and redraws so that the row numbers fit the new
  // order. The record gets a deep copy, so later changes to it can't reach the steps held here.
  function store(changed: unknown): void {
    steps = sorted(changed)
    ratePage().data.costRateFactors.DiscountRuleFactor!.discountMap = structuredClone(steps)
    show()
  }
  const editing: StepEditing = {
    tableId: table.id,
    // A function and not the array, because each store puts a new array into the variable.
    steps: () => steps,
    store(changed) {
      // This calls the outer function, not the method itself. The change event comes after it
      // because the listener reads the new steps.length, and the focus comes last because the
      // redraw has removed the button that had it.
      store(changed)
      table.dispatchEvent(new Event('change'))
      table.querySelector('button')?.focus()
    },
  }

  function btnClickDiscountRule({ dataset: { mode, row } }: HTMLElement): void {
    showStepEditorDialog(
      mode === 'delete' ? 'delGridRow' : 'editGridRow',
      mode === 'new' ? 'new' : Number(row),
      editing,
    )
  }
  // One listener on the table outlives every redraw of its buttons.
  table.addEventListener('click', ({ target }) => target instanceof HTMLButtonElement && btnClickDiscountRule(target))
  // Inherited rows are stored without a change event, so they don't count as the user's own edit.
  table.addEventListener('inheritedRows', (event) => store((event as CustomEvent).detail))
  table.addEventListener('change', () => {
    if (tab.hierarchyLevel) eventManager.handleHierchyFactorValueChange(table, undefined, steps.length > 0)
    eventManager.notifyChangeToPartsSelection()
  })
  show()
}
