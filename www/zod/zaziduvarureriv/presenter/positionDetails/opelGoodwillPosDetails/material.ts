/** The maker pays paint material by one of two rates, which then holds for the whole calculation. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { isRateInForce } from '../../../controller/goodwillMaterial.ts'
import type { DropdownEntry } from '../../../model/fields.ts'

export interface RateData {
  ruleKeys: string[]
  /** Names the paint that the rates are for. */
  manufOpelLabelLevelInfo: string
  [ruleKey: string]: unknown
}

export const rulesetId = 'zidAdGoodwillRuleset'

/** Of ruleset 1 or 2. */
export const rateOf = (rateData: RateData, ruleset: number): number => Number(rateData[rateData.ruleKeys[ruleset - 1]!])

export function createRulesets(rateData: RateData): Markup {
  const { formatFloat, formatMessage } = use('zod.util.formattingHelper')
  const entries = [1, 2].map((ruleset): DropdownEntry => {
    // The texts have their rate at {8} and at {9}.
    const values = [...Array<string>(7 + ruleset).fill(''), formatFloat(rateOf(rateData, ruleset), 3)]
    return [ruleset, formatMessage(`vehicleRepair.lbl.guaranteeGoodwillSystemRuleset${ruleset}`, values)]
  })
  const chosen = isRateInForce(rateOf(rateData, 2)) ? 2 : 1
  const heading = `${message('vehicleRepair.lbl.guaranteeGoodwillSystem.materialPrice')} ${rateData.manufOpelLabelLevelInfo}`
  return markup`<div class="zidAdGoodwillMaterial"><label for="${rulesetId}" class="zidAdExtSelTitle">${heading}</label>${use(
    'zod.util.inputHelper',
  ).createDropdown(rulesetId, { cssClass: 'zidAdInputDesc', value: chosen, entries, mandatory: true })}</div>`
}
