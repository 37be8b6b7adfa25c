/*
 * Turns the figures of the calculation result into the rows of the floating window and its
 * tooltip. existingRows reads the result, converts times to hours and drops rows that have nothing
 * to tell; drawRow then makes the markup of one row. The choice of the user plays no part here, so
 * a caller can compare the existing rows with the chosen ones.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { isSet } from '../../../global/values.ts'
import { message } from '../../../global/zavInstance.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { stickyLabels, type StickyRowId } from '../../model/layoutData/stickyRows.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'

/**
 * Window and tooltip heights are multiples of this number, so the drawn rows have to be just as
 * high.
 */
export const rowHeight = 22

interface StickyRow {
  id: StickyRowId
  amount: Maybe<number>
  /**
   * Present only on rows for work. It stays present when the hours are null, and the row then
   * shows a dash for the time.
   */
  time?: { hours: Maybe<number>; isLacquer: boolean }
  /** Unless given, the row is left out without an amount and with 0. */
  isShown?: boolean
}

/**
 * 15 units at 10 per hour are 1.5 hours. A rate that is missing or 0 counts as 1, which avoids a
 * division by zero. Units of 0 give 0 hours, not null.
 */
const timeOf = (units: Maybe<number>, perHour: Maybe<number>, isLacquer: boolean): StickyRow['time'] => ({
  hours: isSet(units) ? units / (perHour || 1) : null,
  isLacquer,
})

/** The totals that the result has. */
export function existingRows(): StickyRow[] {
  const result = calculationResultData
  // The order here is the order on the screen, in the window as in the tooltip.
  const rows: StickyRow[] = [
    { id: 'parts', amount: result.stickyParts },
    { id: 'addCosts', amount: result.stickyAdditional },
    {
      id: 'work',
      amount: result.stickyWorkWage,
      time: timeOf(result.stickyWorkTime, result.stickyTimeUnitsPerHour, false),
    },
    {
      id: 'lacquerWork',
      amount: result.stickyLacquerWage,
      time: timeOf(result.stickyLacquerTime, result.stickyTimeUnitsPerHourLacquer, true),
    },
    // This time alone arrives in hours.
    {
      id: 'lacquerWorkInclMat',
      amount: result.stickyLacquerWageInclMat,
      time: timeOf(result.stickyLacquerTimeInclMat, 1, true),
    },
    { id: 'lacquerMaterial', amount: result.stickyLacquerMaterial },
    { id: 'totalNet', amount: result.stickyTotalNet, isShown: true },
    { id: 'totalGross', amount: result.stickyTotalGross, isShown: true },
    { id: 'totalNetDisc', amount: result.stickyTotalNetCorr },
    { id: 'totalGrossDisc', amount: result.stickyTotalGrossCorr },
    { id: 'evalValueNet', amount: result.stickyEvalNet, isShown: isSet(result.stickyEvalNet) },
    { id: 'evalValueGross', amount: result.stickyEvalGross, isShown: isSet(result.stickyEvalGross) },
  ]
  // An explicit isShown decides, even when it is false; otherwise the amount must be there and not
  // 0. Parts of 0 are dropped, a valuation of 0 stays, and the two main totals stay even without
  // an amount.
  return rows.filter(({ amount, isShown }) => isShown ?? Boolean(amount))
}

/**
 * A dash stands for an amount that is not set. 0 is a value and is written with its currency.
 */
const amountText = (amount: Maybe<number>): string =>
  isSet(amount) ? `${formattingHelper.formatCurrency(amount)} ${calculationResultData.dataCurrency}` : '-'

/**
 * Formatter and unit label get the same isLacquer, so that the number and its unit belong
 * together.
 */
const timeText = ({ hours, isLacquer }: NonNullable<StickyRow['time']>): string =>
  isSet(hours)
    ? `${formattingHelper.formatCalculationTime(hours, isLacquer)} ${formattingHelper.getCalculationTimeUnitsLabel(isLacquer)}`
    : '-'

/**
 * The label class ends in 2 for rows with a time and in 1 for the others. data-row carries the id
 * by which a drawn row can be found again.
 */
export const drawRow = ({ id, amount, time }: StickyRow): Markup =>
  markup`<div class="zidAdStickyResultElement" data-row="${id}">
    <span class="zidAdStickyResultLabel${time ? 2 : 1} zidAdDotLeader">${message(stickyLabels[id])}</span>
    ${time && markup`<span class="zidAdStickyResultTime">${timeText(time)}</span>`}
    <span class="zidAdStickyResultValue">${amountText(amount)}</span>
  </div>`
