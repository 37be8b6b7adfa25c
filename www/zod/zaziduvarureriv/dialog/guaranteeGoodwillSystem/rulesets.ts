/** The four rates by which the maker pays paint material: two for two coats of paint, two for three. */
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'

export type RulesetId = '2L' | '3L'

/**
 * `id` is what tells rulesets apart: the rate 2.184 occurs in both groups.
 */
interface Ruleset {
  id: string
  group: RulesetId
  /** Within its group. */
  number: 1 | 2
  rate: number
}

const rulesets: Ruleset[] = [
  { id: 'zidAdGoodwillRulesets1', group: '2L', number: 1, rate: 2.184 },
  { id: 'zidAdGoodwillRulesets2', group: '2L', number: 2, rate: 1.82 },
  { id: 'zidAdGoodwillRulesets3_1', group: '3L', number: 1, rate: 2.621 },
  { id: 'zidAdGoodwillRulesets3_2', group: '3L', number: 2, rate: 2.184 },
]

const threeCoats = 32

/**
 * `Number` lets '32' count like 32. Null becomes 0 and so gives 2L, as does any other type.
 */
export const groupOfLayers = (layers: unknown): RulesetId => (Number(layers) === threeCoats ? '3L' : '2L')

/** A rate of the other group stays chosen. One that is none of the four gives way to the group's first. */
export function preselect(rate: Maybe<number | string>, group: RulesetId): Ruleset {
  // Compared as numbers, so '1.820' finds 1.82. Null becomes 0 and undefined NaN, and neither
  // matches a rate.
  const withRate = rulesets.filter((ruleset) => ruleset.rate === Number(rate))
  const inGroup = (ruleset: Ruleset): boolean => ruleset.group === group
  // 2.184 with 3L finds the second rate of 3L; 1.82 with 3L falls back to its only match, in 2L; 7
  // with 3L ends at 2.621. The last step can't fail, as both groups have entries.
  return withRate.find(inGroup) ?? withRate[0] ?? rulesets.find(inGroup)!
}

const text = (name: string): string => message(`vehicleRepair.lbl.guaranteeGoodwillSystem.${name}`)

/**
 * Three decimal places keep the rates alike in length, so that 1.82 is written with a closing
 * zero.
 */
function labelOf({ number, rate }: Ruleset): string {
  const written = zavInstance.formatNumber(rate, null, { decimalPlaces: 3, withGrouping: true })
  return `${text(`ruleset${number}`)} ( ${written} ${text('rulesetDesc')} ${text(`ruleset${number}Desc`)} )`
}

/**
 * `chosen` is compared by identity and has to be an object from `rulesets`, not a copy. It may lie
 * in the disabled group, where it is checked and disabled at once.
 */
export function createRulesets(chosen: Ruleset, enabled: RulesetId): Markup {
  const option = (ruleset: Ruleset): Markup =>
    markup`<label><input type="radio" name="rulesets" id="${ruleset.id}" value="${ruleset.rate}"${attribute(
      'checked',
      ruleset === chosen && '',
    )}${attribute('disabled', ruleset.group !== enabled && '')}>${labelOf(ruleset)}</label>`
  const fieldset = (id: RulesetId, title: string): Markup =>
    markup`<fieldset id="zidAdGoodwillRulesets${id}"><legend>${text(title)}</legend>${rulesets
      .filter(({ group }) => group === id)
      .map(option)}</fieldset>`
  return markup`<div id="zidAdGoodwillRulesets">${fieldset('2L', '2layer')}${fieldset('3L', '3layer')}</div>`
}

/**
 * Searches by id, because the value 2.184 would fit two radio buttons. `:checked` also matches a
 * disabled one, so a preselected rate of the other group is found.
 */
export const chosenRuleset = (form: ParentNode): Ruleset =>
  rulesets.find(({ id }) => form.querySelector(`#${id}:checked`))!
