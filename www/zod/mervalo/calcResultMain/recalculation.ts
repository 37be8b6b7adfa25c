import { calculationResultData as result } from '../../calcResult/model/calculationResultData.ts'
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { treeOf } from '../../calcResult/util/calcResultHelper/blocks.ts'
import { markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { message } from '../../global/zavInstance.ts'
import { renderCalculationResult, renderNoValidResult, showParagraph, showRunning } from './area.ts'
import type { PartOverwrite, RecalculationReply } from './records.ts'
import { ask } from './requests.ts'
import { clearSelections, selections, updateRecalculationButton } from './selections.ts'
import { hasUnstoredOverwrite, state, takeReply } from './state.ts'

/** Once is enough: a server that keeps calling its result out of date would be asked without end. */
let hasRunByItself = false

export function renderExecuteCalculation(): void {
  showParagraph(
    'vehicleRepair.message.calculation.noFullCalculation',
    markup`<button type="button" id="calcResultExecuteCalculation" class="calcResultBtn webButton webButtonMain">${message('vehicleRepair.lbl.execCalculation')}</button>`,
  )
  state.area.querySelector('button')!.addEventListener('click', () => void recalculate())
}

/** An invalid result opens the protocol, whichever chapter is asked for. */
export function renderContents(chapter?: string | null): void {
  if (result.calcResultObsolete) {
    if (hasRunByItself || state.data.isReadOnly) return renderExecuteCalculation()
    hasRunByItself = true
    return void recalculate()
  }
  hasRunByItself = false
  if (!result.defaultCalculationResult) return renderNoValidResult()
  renderCalculationResult()
  const opened = treeOf(result, result.defaultCalculationResult) ? chapter : 'protocol'
  if (opened) calcResultHelper.goToChapter(opened, result)
}

async function run(extras: RequestData | null | undefined, chapter: string | null | undefined): Promise<void> {
  showRunning()
  state.runningRecalculations += 1
  updateRecalculationButton()
  let sentOverwrite: PartOverwrite[] = []
  const reply = await ask<RecalculationReply>('recalculate', () => {
    const lists = Object.entries({ ...selections, partOverwrite: state.partOverwrite })
    sentOverwrite = state.partOverwrite
    return {
      ...Object.fromEntries(lists.map(([name, list]) => [name, JSON.stringify(list)])),
      // Applied again, it would undo a partner's price that has been taken over since.
      ...(sentOverwrite.length > 0 && !hasUnstoredOverwrite() && { isPartOverwriteStored: true }),
      ...extras,
    }
  }).finally(() => (state.runningRecalculations -= 1))
  state.hasRecalculationFailed = !reply
  if (reply) {
    clearSelections()
    state.storedOverwrite = sentOverwrite
    takeReply(reply)
    if (Number(extras?.variantSpo) === 1 && result.spo) result.currentCalculationResult = 'spo'
  } else hasRunByItself = true
  if (state.runningRecalculations === 0) renderContents(chapter)
  updateRecalculationButton()
}

let lastRuns: Promise<unknown> = Promise.resolve()

/** After a failure the last result is back, with its ticks. Never rejects. */
export function recalculate(extras?: RequestData | null, chapter?: string | null): Promise<void> {
  const own = run(extras, chapter).catch(reportFailure)
  lastRuns = Promise.all([lastRuns, own])
  return own
}

/** Until then the ticks are on their way, and would be sent twice. */
export const recalculated = (): Promise<unknown> => lastRuns
