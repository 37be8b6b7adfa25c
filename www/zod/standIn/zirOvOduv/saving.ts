/** The component works on the data and the save coordinator of the part selection, in place of its panels. */
import { reportFailure } from '../../global/reportFailure.ts'
import { provide, use } from '../../modules.ts'
import { activityRelatedController } from '../../zaziduvarureriv/controller/activityRelatedController.ts'
import { REMOTE_HELPER } from '../../zaziduvarureriv/controller/calculationController/controller.ts'
import { askFirst } from '../../zaziduvarureriv/controller/calculationController/handling.ts'
import { eventCoordinator } from '../../zaziduvarureriv/controller/neighbours.ts'
import { takeCostRates } from '../../zaziduvarureriv/controller/paintMethod.ts'
import { loadWithoutPanels, main } from '../../zaziduvarureriv/main.ts'
import { askForMarkedElsewhere } from '../../zaziduvarureriv/main/filling.ts'
import { activityRelatedData } from '../../zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../../zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import type { InitialData, SelectablePart } from '../../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../zaziduvarureriv/model/selectablePartsData.ts'
import { followUpdate } from '../../zaziduvarureriv/page/mixin/followUp.ts'
import { olderPage as page } from '../../zaziduvarureriv/page/zaziduvarureriv.ts'
import { forgetPaintLevels } from './changes.ts'
import { checkTimes, lacksTimes } from './positionTable.ts'
import type { ComponentResult } from './records.ts'
import { ask, element, text } from './state.ts'

const calculation = () => use('zod.controller.calculationController')

const nothing = (): void => {}

/** A position need not carry the name of its part. */
async function loadMarkedParts(): Promise<void> {
  const dvns = positionsData.getSelectedProcessNumbers().filter((dvn) => !selectablePartsData.partsByDvn[dvn])
  if (dvns.length === 0) return
  const request = { componentName: REMOTE_HELPER, action: 'getFullPartDataForDvns', dvns }
  const { parts } = await page().ajaxCall<{ parts: SelectablePart[] }>(request, { type: 'POST' })
  selectablePartsData.addParts(parts)
}

/** `redraw` shows the positions anew. Gives what the page does once it shows the contract. */
export async function loadContract(redraw: () => void): Promise<() => void> {
  provide('zod.view.mainLayout', {
    showWaitScreen: () => page().ajaxStart(true),
    hideWaitScreen: () => page().ajaxStop(),
    resizeStickyCalcResult: nothing,
    addTooltipEvents: nothing,
    hideTooltip: nothing,
    leaveFullscreenMode: nothing,
  })
  const [record] = await Promise.all([
    page().ajaxCall<InitialData>({ componentName: REMOTE_HELPER, action: 'getInitialData' }, { type: 'POST' }),
    loadWithoutPanels(),
  ])
  // The component fetches its drawings itself.
  await main.gotInitialData({ ...record, graphicsData: null })
  await loadMarkedParts()
  // Every change is stored at once; when to calculate is up to the page.
  configurationData.calculateImmediately = false
  const coordinator = eventCoordinator()
  const { positionsModified } = coordinator
  coordinator.positionsUpdated = redraw
  coordinator.positionsModified = (...args) => {
    positionsModified(...args)
    reportChange()
  }
  return () => askForMarkedElsewhere(record, () => calculation().uncalculatedModifications && reportChange())
}

/** Only the answer to the last question counts, and none that was asked before a change. */
let question = 0

function reportChange(): void {
  question += 1
  element('Total').textContent = text('notCalculated')
  page().enableCalculation(positionsData.currentPositions.length > 0)
}

export async function showResult(): Promise<void> {
  const own = (question += 1)
  const result = await ask<ComponentResult>('getResult', { calcType: page().calcType }, false).catch(
    (failure: unknown) => {
      if (own === question) reportFailedCalculation()
      throw failure
    },
  )
  if (own !== question) return
  const total = `${page().formatNumber(result.net, null, { withGrouping: true })} ${result.currency}`
  element('Total').textContent = lacksTimes() ? text('notCalculated') : total
  page().afterRecalculation(JSON.stringify(result))
}

/** Answers whether all is on the server; the user knows when it isn't. After equipment that he has left open he is asked `again`. */
async function send(isCalculationForced: boolean, again: () => void): Promise<boolean> {
  if (askFirst(again)) return false
  const outcome = await calculation().invokeSaveAndRecalculate(true, true, undefined, {
    enforceSubmit: true,
    fullCalculation: isCalculationForced,
  })
  return outcome !== 'failed' && outcome !== 'refused'
}

const hasButton = (): boolean => document.getElementById('btnActualize')?.hidden === false

async function calculate(): Promise<void> {
  if (hasButton() && !checkTimes()) return reportFailedCalculation()
  if (!(await send(true, page().recalculate))) return reportFailedCalculation()
  if (!calculation().uncalculatedModifications) await showResult()
}

/** For another try by the user; a page without the button would try again without end. */
function reportFailedCalculation(): void {
  element('Total').textContent = text('notCalculated')
  if (hasButton()) reportChange()
}

export function recalculate(): void {
  calculate().catch(reportFailure).finally(page().onCalculationFinished)
}

/** It calculates, too, or the case would keep a total without the last changes. */
async function store(again: () => void): Promise<boolean> {
  if (configurationData.readOnly) return true
  if (!checkTimes()) return false
  const wasOutdated = calculation().uncalculatedModifications
  page().ajaxStart(true)
  const isStored = await send(false, again).finally(page().ajaxStop)
  if (isStored && wasOutdated && !calculation().uncalculatedModifications) {
    page().disableCalculationButton()
    await showResult().catch(reportFailure)
  }
  return isStored
}

/** What the page wants to do after it, such as to go on to the next page, also follows when the user is asked for equipment first. */
export function update(): void {
  const { menuCallback, targetAfterUpdate } = page()
  function again(): void {
    Object.assign(page(), { menuCallback, targetAfterUpdate })
    update()
  }
  followUpdate(store(again))
}

/** After a dialog of the page has changed the contract. */
export async function reload(doRecalc?: boolean): Promise<void> {
  if ((await calculation().reload(false)) === 'failed') return
  await loadMarkedParts()
  eventCoordinator().positionsUpdated()
  const method = activityRelatedData.getLacquerMethod()
  const rates = await ask<object>('getRates')
  if (!activityRelatedController.hasModifications()) takeCostRates(rates)
  if (activityRelatedData.getLacquerMethod() !== method) {
    forgetPaintLevels()
    page().showLacquerMethodSwitchInfo()
  }
  if (configurationData.readOnly) return
  if (doRecalc) page().recalculate()
  else reportChange()
}
