/** The dialog that edits, adds or deletes one row of a grid, by what the grid's columns say. */
import './TableEditorDialog/editor.css'
import { dialogOf, type Dialog } from '../global/dialog.ts'
import { escapeMarkup, markup, trustedMarkup, type Markup } from '../global/markup.ts'
import type { PageDialogButton } from '../global/pageDialogs.ts'
import { reportedFailure, type RequestData, type RequestFailure, type RequestValue } from '../global/requests.ts'
import { guardTyped } from '../global/typedInDialog.ts'
import { gridOf } from '../global/widgets/grid.ts'
import { message } from '../global/zavInstance.ts'
import { bindFieldEvents, checkFields, drawFields, readRow, type Row, type RowForm } from './TableEditorDialog/form.ts'
import type { EditorOptions, RowAction, RowIndex } from './TableEditorDialog/types.ts'

/**
 * Registers the dialog's type under its module name, so that code asking for the module by that
 * name gets it typed.
 */
declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.TableEditorDialog': typeof TableEditorDialog
  }
}

/**
 * For these grids submit adds the row's own `id` to the parameters. The row is otherwise read
 * column by column, so an id without a column would be missing.
 */
const gridsWithIds = ['tblSpoProfile', 'tblSpoDiscounts', 'tblSurchargeDiscount']

/**
 * Builds the key at run time: text('add') asks for vehicleRepair.lbl.rowEditor.add. Renaming such
 * a key therefore means changing the short names used here.
 */
const text = (name: string): string => message(`vehicleRepair.lbl.rowEditor.${name}`)

/** A choice holds a key, which names nothing to the user. */
const firstText = ({ columns, row }: RowForm) =>
  columns
    .map(({ data, visible, edittype }) => visible !== false && edittype !== 'select' && data && row?.[data])
    .find((value): value is string => Boolean(value) && typeof value === 'string')

/**
 * The tick box is drawn for each grid and merely hidden where it does not apply, since
 * parametersOf reads its state at a deletion. Left unticked, it gives delPositions false.
 */
function drawQuestion(form: RowForm, { rowName }: EditorOptions): Markup {
  const { gridId } = form
  // Without a name from the caller, the first visible, non-empty string of the row serves. For a
  // row with a hidden number 1 and the name Wax, the question shows Wax.
  const name = rowName || firstText(form)
  // Only a group of predefined positions has others below it.
  return markup`<p><b>${name}</b></p><p>${text('deleteQuestion')}</p>
    <label${gridId !== 'tblManualPositions' && markup` hidden`}><input type="checkbox" id="withPosition">${text('withPosition')}</label>`
}

/**
 * The later spread wins where names collide: in an edit the row's columns override editData, in a
 * deletion delData overrides the row. A deletion reads the row as the grid holds it, because its
 * dialog has no fields.
 */
function parametersOf(form: RowForm, isDeletion: boolean, options: EditorOptions): RequestData {
  if (!isDeletion) return { ...options.editData, ...readRow(form, true) }
  const delPositions = document.querySelector<HTMLInputElement>('#withPosition')!.checked
  return { ...readRow(form, false), ...options.delData, delPositions }
}

/**
 * Runs in a fixed order: check the fields, collect the parameters, ask the caller, send. A stop at
 * one of the first steps leaves the dialog open with its input. A deletion skips the field check.
 */
async function submit(form: RowForm, isDeletion: boolean, options: EditorOptions): Promise<void> {
  const { gridId, dialogId, row } = form
  const stop = (problems: string[]) =>
    zavInstance.showExceptions(problems, message('common.lbl.statusBarHeaderValidationError'))
  const problems = isDeletion ? [] : checkFields(form)
  if (problems.length > 0) return stop(problems)
  const parameters = parametersOf(form, isDeletion, options)
  // A missing callback and one that returns nothing both count as consent. The callback gets the
  // parameters object that is sent later, so it can still change or add values.
  const [goesOn, objection] = options.beforeSubmit?.(parameters, dialogId) ?? [true]
  if (!goesOn && objection) return stop([objection])
  zavInstance.hideValidationPanel()
  // Set after beforeSubmit, so that callback does not see this id unless a column holds it, and
  // the row's id wins over one set there.
  if (row && gridsWithIds.includes(gridId)) parameters.id = row.id as RequestValue
  // The caller's own request needs both ajaxCall and ajaxParams; with one of them missing, the
  // dialog sends the row itself.
  const sending =
    options.ajaxCall && options.ajaxParams
      ? options.ajaxCall(gridId, parameters, dialogId, options.ajaxParams)
      : TableEditorDialog.doAjaxCall(gridId, parameters, dialogId, options)
  // Runs as soon as the request has been started, before its reply is awaited.
  options.afterShowForm?.(dialogId)
  await sending
}

function showFailure(dialogId: string, failure: RequestFailure): void {
  const area = document.getElementById(`${dialogId}_error`)
  // Only a 406 is shown inside the dialog. Other failures, and a 406 whose dialog is gone by now,
  // go to the page's general error display.
  if (failure.status !== 406 || !area) return zavInstance.ajaxErrorCallback(failure)
  area.textContent = 'Error Status: "Not Acceptable". Error Code: "406"'
  area.hidden = false
}

export const TableEditorDialog = {
  // Opens the dialog for one row. The row is looked up once, here, and the form keeps it until the
  // dialog closes; moving to a neighbour closes this dialog and calls show again with the new
  // index.
  show(action: RowAction, rowIndex: RowIndex, options: EditorOptions, gridId: string): void {
    const grid = gridOf(gridId)
    if (!grid) throw new Error(`No grid ${gridId}`)
    const dialogId = `${gridId}Editor`
    // A second tap came while the first was being served.
    if (document.getElementById(dialogId)) return
    const rows = grid.rows()
    // "new" becomes NaN, which finds no row. An undefined row is what makes the dialog an empty
    // form for adding.
    const index = Number(rowIndex)
    const form: RowForm = { gridId, dialogId, columns: grid.columns, row: rows[index] }
    const isDeletion = action === 'delGridRow'

    // A button is disabled where no neighbour exists: at index 0 the previous one would be -1,
    // which finds nothing.
    const move = (direction: 'prev' | 'next', to: number): PageDialogButton => ({
      id: `${dialogId}-${direction}`,
      cssClass: 'btnRowMove',
      title: text(direction),
      disabled: !rows[to],
      click(dialog) {
        options.afterclickPgButtons?.(direction, dialogId, to)
        // Closing has to come first, because show returns at once while an element with this
        // dialog's id is in the document.
        dialog.close()
        TableEditorDialog.show(action, to, options, gridId)
      },
    })
    const body = isDeletion ? drawQuestion(form, options) : drawFields(form)

    // The body has been drawn by now, so changes that this callback makes to the grid's row do not
    // reach the fields.
    options.beforeShowForm?.(rowIndex)
    zavInstance.createDlg(dialogId, markup`<p id="${dialogId}_error" role="alert" hidden></p>${body}`, () => ({
      title: text(isDeletion ? 'delete' : form.row ? 'edit' : 'add'),
      width: 560,
      buttons: {
        ...(form.row && !isDeletion && { Previous: move('prev', index - 1), Next: move('next', index + 1) }),
        Cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog: Dialog) => dialog.close() },
        Ok: {
          id: 'dlgBtnOk',
          cssClass: 'btn_ok',
          text: isDeletion ? text('deleteButton') : undefined,
          click: () => submit(form, isDeletion, options),
        },
      },
      create: (content) => content.classList.add('rowEditor', 'webFields'),
      open(content, dialog) {
        const { frame } = dialog
        guardTyped(dialog)
        // Possible only now that the dialog is open, since the fields are looked up in the
        // document by id.
        bindFieldEvents(form)
        options.onInitializeForm?.(dialogId)
        // Moving on would drop what was typed, or chosen from a list or a calendar of our own.
        const stay = (): void => {
          // Nothing here enables the buttons again: after the first change, the user leaves the
          // row by OK or Cancel.
          for (const button of frame.querySelectorAll<HTMLButtonElement>('.btnRowMove')) button.disabled = true
        }
        // Added after onInitializeForm, so events that a caller fires there while filling fields
        // do not lock the row buttons.
        content.addEventListener('input', stay)
        content.addEventListener('change', stay)
        content.addEventListener('keydown', ({ key, target, isComposing, defaultPrevented }) => {
          // Enter in an input works like a click on OK. It is left alone while an input method is
          // composing a character, and when a control has already used the key for itself.
          if (key === 'Enter' && target instanceof HTMLInputElement && !isComposing && !defaultPrevented)
            frame.querySelector<HTMLElement>('#dlgBtnOk')!.click()
        })
      },
    }))
  },

  /** Sends the row once. After a failure the dialog and its input stay. */
  async doAjaxCall(gridId: string, parameters: RequestData, dialogId: string, options: EditorOptions): Promise<void> {
    // Hides the message of an earlier attempt, so that it does not stand beside the outcome of
    // this one.
    document.getElementById(`${dialogId}_error`)?.setAttribute('hidden', '')
    const request = zavInstance.ajaxCall(parameters, {
      type: 'POST',
      fail: (failure) => showFailure(dialogId, failure),
    })
    // A failed request becomes null, as its `fail` handler does the reporting. The answer is
    // wrapped in an object so that an empty or null answer is not mistaken for a failure.
    const outcome = await request.then(
      (answer) => ({ answer }),
      () => null,
    )
    if (!outcome) return
    const { answer } = outcome
    const reply: unknown = options.parseResult && typeof answer === 'string' ? JSON.parse(answer) : answer
    const refusal = reportedFailure(reply)
    // A request can succeed and still carry a refusal. Returning here leaves the grid, the dialog
    // and its input as they were.
    if (refusal) return zavInstance.showExceptions(refusal.text, refusal.title)
    if (options.renderTable) options.renderTable(reply)
    else gridOf(gridId)?.setRows(reply as Row[])
    const content = document.getElementById(dialogId)
    // The user may have closed the dialog while the request was running, so it is looked up anew.
    if (content) dialogOf(content)?.close()
    options.afterDoneFn?.(reply)
  },

  /** The options of a select for the repair codes of external work. */
  createFremdLeistungRcDropDown: (
    selected: unknown,
    entries: readonly (readonly [code: string | number, label: string])[],
  ): Markup =>
    markup`${entries.map(
      ([code, label]) =>
        markup`<option class="manPosSelectionEntry" value="${code},${label}"${String(code) === String(selected) && markup` selected`}>${label}</option>`,
    )}`,

  /** A text with its line breaks, as markup. */
  escapeText: (plain: string | null | undefined): Markup =>
    trustedMarkup(
      escapeMarkup(plain ?? '')
        .replaceAll('\n', '<br>')
        .replace(/&#?\w+;/g, '<span>$&</span>'),
    ),
}
