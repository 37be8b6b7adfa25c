/** A result on one scrolling page, from which risk parts can be taken into the calculation. */
import type { ResultRow, ResultTree } from '../../calcResult/model/records.ts'
import { setToggle } from '../../calcResult/util/calcResultHelper/toggles.ts'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { colon, message } from '../../global/zavInstance.ts'
import type { Maybe } from '../model/records.ts'
import { hooks } from '../presenter/calcResult/hooks.ts'
import { calcResultHelper } from '../util/calcResultHelper.ts'
import { childOf } from '../util/calcResultHelper/blocks.ts'
import type { CellRenderer } from '../util/calcResultHelper/columns.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { addResult } from './calcPreviewDialog/content.ts'
import './calcPreviewDialog/dialog.css'
import { canBeTaken, takeRiskParts } from './calcPreviewDialog/riskParts.ts'

/**
 * The trees sit in the same object under names that are not declared here; treeOf() reaches them
 * by a cast.
 */
interface PreviewedResult {
  hasCalcResult?: boolean
  messages?: Maybe<string | string[]>
  defaultCalculationResult?: Maybe<string>
}

/** Rejects once it has told the user why. */
type Recalculate = (processNumbers: string[]) => Promise<unknown>

/**
 * Set on opening and cleared by closeDialog() alone. After the OK button it still holds the closed
 * dialog, and markedBoxes() goes on asking that one's content.
 */
let shown: Dialog | null = null
/**
 * Replaced on each opening, and empty where the result has no risk parts, so takeRiskPositions()
 * matches numbers against the latest result.
 */
let riskRows: ResultRow[] = []

/**
 * A mark is kept in the DOM alone, as data-checked="1". Disabled boxes count too, which keeps
 * parts from a failed attempt in the next one.
 */
const markedBoxes = (): HTMLButtonElement[] => [
  ...(shown?.content.querySelectorAll<HTMLButtonElement>('[data-dvn][data-checked="1"]') ?? []),
]

/**
 * A process number that is missing, 0 or no number gives an empty cell, as does a row whose part
 * cannot be taken.
 */
const renderRiskMark: CellRenderer = (_data, _type, row) =>
  Number(row.processNo) && canBeTaken(row)
    ? markup`<button type="button" role="checkbox" class="zidAdExtSelCheckbox" data-dvn="${row.processNo}" data-checked="0" aria-checked="false" aria-label="${message('vehicleRepair.lbl.select')}${colon()} ${row.description}"></button>`
    : ''

const notice = (text: string): HTMLElement =>
  createElement(markup`<p class="zidAdCalcPreviewError" role="alert">${text}</p>`)

/**
 * The tree named by defaultCalculationResult wins, and "common" steps in where that name leads to
 * none. Without hasCalcResult there is no tree, even if one is present.
 */
function treeOf(result: Maybe<PreviewedResult>): Maybe<ResultTree> {
  const trees = result as Record<string, Maybe<ResultTree>>
  return result?.hasCalcResult ? (trees[result.defaultCalculationResult ?? ''] ?? trees.common) : null
}

/** A number leads to its drawing, where one is known. */
function serveProcessNumbers(content: Element): void {
  // Replaced on each opening. The preview closes first, so that it does not cover the drawing.
  zavInstance.doDVNMobileButtonClick = (dvn) => {
    calcPreviewDialog.closeDialog()
    hooks.dvnLinkFunction(dvn)
  }
  // Runs on the drawn cells: a number without a known drawing loses its link and stays as plain
  // text.
  for (const link of content.querySelectorAll('[data-field="processNo"] > [data-action]'))
    if (!hooks.dvnLinkCheckFunction(Number(link.textContent))) link.replaceWith(link.textContent)
}

/**
 * Wires the boxes to the button and returns the handler for its click. The button is enabled while
 * at least one box is marked and no request is running.
 */
function serveRiskMarks({ content, frame }: Dialog, recalculate: () => Promise<void>): () => void {
  let isRunning = false
  // One element for all attempts: it is taken out when a request starts and appended again if that
  // fails, so notices do not pile up.
  const outdated = notice(message('zozavarudu.message.calcPreview.outdated'))
  function updateButton(): void {
    frame.querySelector<HTMLButtonElement>('#btnCalcPreviewRecalculate')!.disabled =
      isRunning || markedBoxes().length === 0
  }
  for (const box of content.querySelectorAll<HTMLElement>('[data-dvn]')) {
    box.addEventListener('click', () => {
      setToggle(box, box.dataset.checked !== '1')
      updateButton()
    })
  }
  return () => {
    isRunning = true
    updateButton()
    content.ariaBusy = 'true'
    outdated.remove()
    // The parts are in the calculation from now on, whatever becomes of the request.
    for (const box of markedBoxes()) box.disabled = true
    // The callback reads the marks after the boxes are disabled, which does not unmark them. A
    // rejection ends here, because the callback has already told the user.
    recalculate()
      .catch(() => {
        content.dataset.outdated = ''
        content.append(outdated)
      })
      .finally(() => {
        isRunning = false
        content.ariaBusy = null
        updateButton()
      })
  }
}

export const calcPreviewDialog = {
  showCalcPreviewDialog(calculationResult: Maybe<PreviewedResult>, recalculateCallback: Recalculate): void {
    calcPreviewDialog.closeDialog()
    const content = createElement(markup`<div id="zidAdCalcPreview"></div>`)
    const tree = treeOf(calculationResult)
    riskRows = childOf(childOf(tree, 'RiskExtension'), 'Parts')?.listData ?? []
    // Has to be set before addResult() draws the tables, since the boxes are made while the rows
    // are rendered.
    calcResultHelper.renderCheckBox = renderRiskMark
    const messages = [calculationResult?.messages ?? []].flat().join('\n')
    if (tree) addResult(content, tree)
    else content.append(notice(messages || message('vehicleRepair.message.calculation.summaryEmpty')))
    // The page opens at its end, where a total that lacks something must say so.
    for (const text of tree?.messages ?? []) content.append(notice(text))
    serveProcessNumbers(content)

    const dialog = dialogHelper.openSized(
      {
        content,
        title: message('vehicleRepair.lbl.mobile.calcPreview'),
        class: 'zidadMobileDialog',
        minHeight: 400,
        buttons: [
          { id: 'btnCalcPreviewOK', class: 'btn_ok btn32px', click: (opened) => opened.close() },
          {
            id: 'btnCalcPreviewRecalculate',
            class: 'btnRecalculate btn32px',
            title: message('vehicleRepair.lbl.execCalculation'),
            disabled: true,
            // Wrapped in a function because recalculate is assigned further down, once the dialog
            // exists; it is first read on a click.
            click: () => recalculate(),
          },
        ],
      },
      [600, 500, null, null],
    )
    shown = dialog
    // Closes the dialog it was made for, and only on success. After a rejection close() is skipped
    // and the preview stays open with its notice.
    const recalculate = serveRiskMarks(dialog, async () => {
      await recalculateCallback(calcPreviewDialog.getRiskPositions())
      dialog.close()
    })
    // Comes after opening, because content that is not laid out yet has no height to scroll.
    content.scrollTop = content.scrollHeight
  },

  closeDialog(): void {
    shown?.close()
    shown = null
  },

  getRiskPositions: (): string[] => markedBoxes().map(({ dataset }) => dataset.dvn!),

  /** Changes the positions as the marks of these rows of the shown result mean it. */
  takeRiskPositions: (processNumbers: readonly string[]): void =>
    takeRiskParts(riskRows.filter(({ processNo }) => processNumbers.includes(String(processNo)))),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.calcPreviewDialog': typeof calcPreviewDialog
  }
}
