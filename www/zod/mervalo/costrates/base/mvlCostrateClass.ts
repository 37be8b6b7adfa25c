/*
 * Puts together the class that the cost rate pages extend, by spreading the groups of members from
 * `page/` into one definition and adding constants and helpers to them. The members share their
 * state through `ratePage()`, which the check for mandatory fields below also asks for the current
 * factors.
 */
import { ZavClass } from '../../../global/zavClass.ts'
import { load } from '../../../modules.ts'
import { APP, blockType, COSTRATEPAGE, manufMaterials, msgPrefix } from './constants.ts'
import './costRates.css'
import { chapterLoading } from './page/chapterLoading.ts'
import { applyHiearchyToBlockedPositions } from './page/hierarchySaving.ts'
import { lockTest } from './page/lockTest.ts'
import { methodChange } from './page/methodChange.ts'
import { fulfillFactors } from './page/readBack.ts'
import { setActions } from './page/setActions.ts'
import { settings } from './page/settings.ts'
import { ratePage, type CostRateMembers } from './page/types.ts'
import { getCostratesFactorValue, getformatOptions, getPlainText, getTextValue, renderSpanText } from './values.ts'

/**
 * Reading `parent.document` throws when the outer page has another origin, and that counts as no.
 * Without an outer page `parent` is this window itself.
 */
function isZidAdActivity(): boolean {
  try {
    return parent.document.getElementById('zidadActivityRelatedIframe') !== null
  } catch {
    // The page around it has another origin.
    return false
  }
}

/**
 * Rejects instead of returning false, so a caller that awaits it goes no further.
 */
async function checkForMandatoryFields(): Promise<void> {
  const validator = await load('vehicleRepair.costRates.validator')
  const costRateFactors = ratePage().fulfillFactors(true)
  if (!validator.validate({ costRateFactors }, true, true)) throw new Error('A mandatory rate is missing')
}

/** The base of all pages that edit a set of cost rates. */
export const MvlCostrateClass = ZavClass.extend<CostRateMembers>({
  ...settings,
  ...chapterLoading,
  ...setActions,
  ...lockTest,
  blockType,
  COSTRATEPAGE,
  APP,
  errorCss: 'error',
  calculationWithoutLacquerLogic: '00',
  msgPrefix,
  manufMaterials,
  isZidAdActivity,
  fulfillFactors,
  applyHiearchyToBlockedPositions,
  checkForMandatoryFields,
  methodChange,
  getCostratesFactorValue,
  getPlainText,
  getformatOptions,
  getTextValue,
  renderSpanText,
  getCheckBoxVal: () => false,
  getPageInfo: () => ({}),
  // With this default `removeFactorChaptersContent` empties no frame, though it still resets the
  // factors.
  shouldEmptyChapter: () => false,
})
