/** The choice between the types of result, and what the type with alternative parts saves. */
import { action, defineActions } from '../../../../global/actions.ts'
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { calcTypes } from '../calculationTypes.ts'
import { cellTable, fillChapter, pair, toColValue, toHdr } from '../cells.ts'
import { setChapterShown } from '../frame.ts'
import { resultData, resultPage } from '../page.ts'
import type { CalcType } from '../records.ts'
import type { SpoRecord } from './records.ts'

/**
 * `Exclude` keeps this type out of `labels`, so its radio shows the literal text. Every other
 * member of `CalcType` needs an entry there, or the record no longer compiles.
 */
const SPO = 10

const labels: Record<Exclude<CalcType, typeof SPO>, string> = {
  1: 'vehicleRepair.lbl.calcType.common',
  2: 'vehicleRepair.lbl.calcType.optimization',
  3: 'vehicleRepair.lbl.calcType.glass',
  8: 'vehicleRepair.lbl.calcType.customerRankingPrices',
  9: 'vehicleRepair.lbl.calcType.serialUniversalSubtypeVarC',
}

const choice = (type: CalcType): Markup =>
  markup`<label id="lblCalcType${type}" class="summaryItemTitelLevel0"><input type="radio" id="rbCalcType${type}" name="rbCalcType" value="${type}"${action('olderResult.changeCalcType', type)}>${
    type === SPO ? 'SPO' : message(labels[type])
  }</label>`

/**
 * The radios are drawn without any state. Which of them are available and which is current is
 * handed to `updateCalcTypes` afterwards, once they are in the page.
 */
export function renderCalcTypeChapter(): void {
  const { calcType = {}, calcTypeNum } = resultData()
  const name = message('vehicleRepair.lbl.calcType')
  fillChapter(
    'pnlCalcType',
    markup`<div id="pnlCalculationResultCalcType" role="radiogroup" aria-label="${name}">${calcTypes.map(choice)}</div>`,
  )
  // Gives one entry per type, so 10 is looked up as `hasCalcType_10`. Without a `calcType` record
  // each entry is undefined.
  const available = Object.fromEntries(calcTypes.map((type) => [type, calcType[`hasCalcType_${type}`]]))
  resultPage().updateCalcTypes(available, calcTypeNum)
}

/**
 * With 200 before and '150.00' after, 50.00 is saved, which is 25.00%. `after` is shown as it came
 * and turned into a number just for the subtraction.
 */
function savingsTable({ before, after }: SpoRecord): Markup {
  const saved = before - Number(after)
  // A sum of 0 before would mean dividing by zero, so the percentage is then 0.
  const percent = before ? (saved / before) * 100 : 0
  return cellTable([
    [
      ...pair('vehicleRepair.lbl.spo.sumOeParts', before.toFixed(2)),
      ...pair('vehicleRepair.lbl.spo.sumAlternatives', after),
    ],
    [
      ...pair('vehicleRepair.lbl.spo.savings', saved.toFixed(2)),
      toHdr(`${message('vehicleRepair.lbl.spo.savings')} %`),
      toColValue(`${percent.toFixed(2)}%`),
    ],
  ])
}

export function renderSPOChapter(): void {
  const { spoData } = resultData()
  // The choice is read from the checked radio in the page, not from the result data. The radios
  // must therefore be drawn and set before this runs; with no such radio the chapter is hidden.
  const isChosen = document.querySelector(`#rbCalcType${SPO}:checked`) !== null
  fillChapter('pnlSPO', markup`<div id="pnlSPOContent">${isChosen && spoData && savingsTable(spoData)}</div>`)
  setChapterShown('pnlSPO', isChosen)
}

// `Number` makes sure that `changeCalcType` gets a numeric type, whatever form the argument has in
// the markup.
defineActions({ 'olderResult.changeCalcType': ([type]) => resultPage().changeCalcType(Number(type)) })
