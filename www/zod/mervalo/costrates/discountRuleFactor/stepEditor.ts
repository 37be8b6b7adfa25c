/** The dialog that adds, changes or deletes one step. */
import type { Dialog } from '../../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { openPageDialog, type PageDialogButton } from '../../../global/pageDialogs.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { eventManager, ratePage } from '../costratesBase.ts'

export type Step = [threshold: number, value: number]

/**
 * `steps` is asked anew each time a dialog opens, and `store` receives the complete list, not just
 * the changed step. `tableId` is the stem of the ids in the dialog.
 */
export interface StepEditing {
  tableId: string
  steps(): readonly Step[]
  store(steps: Step[]): void
}

export const stepTitles = (): string[] => [
  message('vehicleRepair.lbl.startFrom'),
  message('vehicleRepair.lbl.setValue'),
]

/**
 * A new step has no numbers yet and gives empty fields. Otherwise there are two decimals and no
 * grouping, so 1000 appears as 1000,00 where the comma is the decimal sign.
 */
export const formatStep = (number: number | undefined): string =>
  number === undefined
    ? ''
    : zavInstance.formatNumber(number, null, { ...ratePage().formatOptions, decimalPlaces: 2, withGrouping: false })

/**
 * The index in the id is the place in `Step`: `_0` is the threshold and `_1` the value.
 */
const drawFields = (dialogId: string, step: Step | undefined): Markup[] =>
  stepTitles().map(
    (title, index) =>
      markup`<label><span class="dt_text">${title}${colon()}</span><input type="text" inputmode="decimal" autocomplete="off" id="${dialogId}_${index}" class="dt_textInput virtualKeyboard" value="${formatStep(step?.[index])}"></label>`,
  )

const drawQuestion = (step: Step | undefined): Markup =>
  markup`<p>${message('vehicleRepair.lbl.tableEdit.delete')}</p><table class="dt_delTable">
    <tr>${stepTitles().map((title) => markup`<th>${title}</th>`)}</tr>
    <tr>${step?.map((number) => markup`<td>${formatStep(number)}</td>`)}</tr></table>`

/**
 * Text that gives NaN is caught by `isWithin`, since NaN fails both comparisons.
 */
const numberIn = (field: HTMLInputElement): number => Number(zavInstance.parseNumber(field.value, field))

/** In the order of the fields: nobody gets more than all off. */
const highest: Step = [Infinity, 100]
/**
 * Both bounds are included: a value of 0 or 100 passes, 100.5 doesn't. The threshold has no upper
 * limit.
 */
const isWithin = (number: number, index: number): boolean => number >= 0 && number <= highest[index]!

/**
 * Opens the dialog for one step, and again for its neighbour when the user moves on. Nothing is
 * stored until it is confirmed.
 */
export function showStepEditorDialog(
  operation: 'editGridRow' | 'delGridRow',
  rowId: number | 'new',
  editing: StepEditing,
): void {
  const dialogId = `${editing.tableId}Editor`
  // A second tap came while the first was being served.
  if (document.getElementById(dialogId)) return
  const steps = editing.steps()
  // For a new step this is one past the end. `steps[index]` is then undefined and the fields are
  // empty.
  const index = rowId === 'new' ? steps.length : rowId
  const isDeletion = operation === 'delGridRow'
  const content = createElement(
    markup`<div id="${dialogId}" class="stepEditor webFields">${
      isDeletion ? drawQuestion(steps[index]) : drawFields(dialogId, steps[index])
    }<p role="alert" hidden>${message('vehicleRepair.lbl.errorIncorrectNumericValue')}</p></div>`,
  )
  // Empty for a deletion, which shows a question instead. `confirm` then has no numbers to check
  // and goes straight on.
  const fields = [...content.querySelectorAll('input')]

  function confirm(dialog: Dialog): void {
    const step = fields.map(numberIn) as Step
    // Marks each field by itself and also clears the mark from one that has been corrected.
    for (const [index, field] of fields.entries()) field.classList.toggle('error', !isWithin(step[index]!, index))
    const isWrong = !step.every(isWithin)
    content.querySelector<HTMLElement>('[role="alert"]')!.hidden = !isWrong
    if (isWrong) return
    dialog.close()
    // `toSpliced` makes a copy and leaves `steps` alone. With one step, a new one has index 1:
    // nothing is there to remove, and it is appended. The order of the thresholds isn't looked
    // after here.
    editing.store(isDeletion ? steps.toSpliced(index, 1) : steps.toSpliced(index, 1, step))
  }

  // Builds the button that leads to the step at `to`. Before the first step and after the last
  // there is none, so the button is disabled, as it is for a new step or a deletion.
  const move = (name: string, text: string, titleKey: string, to: number): PageDialogButton => ({
    id: dialogId + name,
    cssClass: 'dt_nextPrevBtns',
    css: { minWidth: '48px' },
    text,
    title: message(titleKey),
    disabled: isDeletion || rowId === 'new' || !steps[to],
    click(dialog) {
      // Has to close first: both dialogs share an id, and the check at the top would turn the next
      // one away. Numbers typed but not confirmed are lost.
      dialog.close()
      showStepEditorDialog(operation, to, editing)
    },
  })

  const titleKey = isDeletion ? 'Delete' : rowId === 'new' ? 'New' : 'Edit'
  const dialog = openPageDialog(content, {
    title: message(`vehicleRepair.lbl.spoDiscount${titleKey}`),
    width: 440,
    resizable: false,
    buttons: {
      Previous: move('Prev', '<', 'vehicleRepair.lbl.costrates.previousStep', index - 1),
      Next: move('Next', '>', 'vehicleRepair.lbl.costrates.nextStep', index + 1),
      Cancel: { id: `${dialogId}Cancel`, cssClass: 'btn_cancel', click: (own) => own.close() },
      Ok: { id: `${dialogId}Ok`, cssClass: 'btn_ok', click: confirm },
    },
  })
  for (const field of fields) {
    field.addEventListener('change', () => eventManager.handleTextChange(field))
    field.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter') return
      event.preventDefault()
      // Enter arrives before the field has raised its change event, so the text is handled here
      // before `confirm` reads it.
      eventManager.handleTextChange(field)
      confirm(dialog)
    })
  }
  // Comes last, when the new inputs exist.
  if (ratePage().data.isHasVirtualKeyboard) zavInstance.prepareVirtualKeyboards()
}
