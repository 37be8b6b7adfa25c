/*
 * Describes the flow's result page with its single chapter; the data comes from one function for
 * the present page and from another for its older form.
 */
import { olderResultDataOf } from '../olderResult/pageData.ts'
import { resultPageDataOf } from '../resultPage/pageData.ts'
import type { WebPage } from '../webPage.ts'

export const calculationResultPage: WebPage = {
  title: 'vehicleRepair.lbl.calculationResultPage',
  component: 'vehicleRepair.calculationResultPage',
  menu: 'flow',
  chapters: () => [{ id: 'calculationResultChapter', title: 'vehicleRepair.lbl.calculationResultPage' }],
  data: resultPageDataOf,
  older: { chapters: undefined, data: olderResultDataOf },
}
