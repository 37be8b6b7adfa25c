import { COSTRATEPAGE } from '../constants.ts'
import type { PageHooks } from './types.ts'

/** Of the pages that edit the rates of one contract, on the web and on the phone. */
export const contractHooks: PageHooks = {
  getCheckBoxVal: (input) => input?.checked === true,
  getPageInfo: () => ({ page: COSTRATEPAGE.ACTIVITYRELATEDDATA }),
  shouldEmptyChapter: ({ id }) => id !== 'GarageRulesFactorChapter',
}
