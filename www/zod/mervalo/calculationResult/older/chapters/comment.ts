/*
 * Fills the comment chapter with the order's comment and, below it, a table of the comments on
 * single processes. Either part is left out when the result has nothing for it.
 */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter, toColValue, toHdr } from '../cells.ts'
import { resultData } from '../page.ts'

const headings = [
  ['vehicleRepair.lbl.processNumber', '10%'],
  ['vehicleRepair.lbl.processName', '40%'],
  ['vehicleRepair.lbl.fiComment', '50%'],
] as const

export function renderCommentChapter(): void {
  const { orderComment, processComments = [] } = resultData().comment ?? {}
  // Just the heading cells carry widths; the rows below hold plain values in the same order of
  // columns.
  const table = cellTable([
    headings.map(([key, width]) => ({ ...toHdr(message(key)), width })),
    ...processComments.map(({ dvn, dvnText, comment }) => [dvn, dvnText, comment].map(toColValue)),
  ])
  // The line break is a separator, so it is added only when both parts are there.
  fillChapter(
    'pnlComment',
    markup`${orderComment && markup`<div id="pnlCalculationResultComment">${orderComment}</div>`}${
      processComments.length > 0 && markup`${orderComment && markup`<br>`}<div id="tblProcessComments">${table}</div>`
    }`,
  )
}
