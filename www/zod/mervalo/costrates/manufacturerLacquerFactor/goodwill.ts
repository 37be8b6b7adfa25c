/** In guarantee and goodwill work the manufacturer pays the material by one of two rates, which depend on the number of coats. */
import { selectMenuOf } from '../../../global/widgets/selectMenu.ts'
import { emptyField, isBlocked } from '../base/events/fieldState.ts'
import { isRestoring } from '../base/events/restoring.ts'
import {
  addMandatory,
  labelText,
  mode,
  msg,
  ratePage,
  select,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
  type SelectItem,
  type StandardRates,
} from '../costratesBase.ts'
import { getLacquerType, isChosen, listFor, modeOption, withoutLabel, type Option } from '../lacquerCommon.ts'

const guaranteeGoodwillSystem = 'materialOpelStandardRate'
const radioId = 'repairWageLacquerMaterialGuaranteeGoodwillSystem'
const goodwill: Option = ['materialMode', mode.mode4]

/** 0 for a type without a level. */
const findLacuerLevel = (tab: FactorTab, model: LacquerModel, type: string): number =>
  Number(listFor(tab, model.lacquerTypes).find(({ key }) => String(key) === type)?.level ?? 0)

const coatsOf = (level: number): 2 | 3 => (level < 3 ? 2 : 3)

const findFitStandareRate = (model: LacquerModel, level: number): StandardRates | undefined =>
  model.opelStandardRateData?.[coatsOf(level)]

const getOpelManufLabelLacquerLevelInfo = (level: number): string =>
  level ? `( ${labelText(`guaranteeGoodwillSystem.${coatsOf(level)}layer`)} )` : ''

/** Gives the two choices. The level and its rates reach their texts, and that of the radio, as placeholders of the page. */
function takeLevel(model: LacquerModel, level: number): SelectItem[] {
  const rates = findFitStandareRate(model, level)
  if (!rates) return []
  const page = ratePage()
  const [first, second] = rates.ruleKeys
  page.manufOpelLabelLevelInfo = getOpelManufLabelLacquerLevelInfo(level)
  page.manufOpelStandartRate1 = Number(rates[first])
  page.manufOpelStandartRate2 = Number(rates[second])
  return [
    { key: first, value: msg(rates.msgKey1) },
    { key: second, value: msg(rates.msgKey2) },
  ]
}

/** One row, or none where the page does not allow the system. */
export function getGuaranteeGoodwillSystemProperty(tab: FactorTab, model: LacquerModel): Descriptor[] {
  if (!ratePage().canUseGoodwillSystemRuleset) return []
  tab.offer(guaranteeGoodwillSystem, takeLevel(model, findLacuerLevel(tab, model, getLacquerType(tab, model))))
  const isGoodwill = isChosen(tab, goodwill)
  const rate = select(guaranteeGoodwillSystem, {
    ...withoutLabel(guaranteeGoodwillSystem),
    classE: addMandatory(isGoodwill),
    disabled: !isGoodwill,
  })
  return [modeOption(tab, radioId, goodwill, { appendices: [rate] })]
}

/** Another level has other rates, so the user chooses anew; unless a rate set has made the choice. */
function showLevel(radio: HTMLInputElement, rate: HTMLSelectElement, choices: SelectItem[]): void {
  const chosen = rate.value
  radio.labels?.[0]?.firstChild?.replaceWith(labelText(radioId))
  rate.replaceChildren(
    rate.options[0]!,
    ...choices.map(({ key, value }) => new window.Option(String(value), String(key))),
  )
  emptyField(rate)
  if (!isBlocked(rate)) return
  rate.value = chosen
  selectMenuOf(rate)?.refresh()
}

export function wireGoodwill(tab: FactorTab, model: LacquerModel): void {
  const [type, radio] = [tab.field('type'), tab.field(radioId)]
  const rate = tab.field<HTMLSelectElement>(guaranteeGoodwillSystem)
  if (!type || !radio || !rate) return
  let oldLevel = findLacuerLevel(tab, model, type.value)
  const handleGuaranteeGoodwillSystem = (): void => {
    const level = findLacuerLevel(tab, model, type.value)
    if (level && level !== oldLevel) showLevel(radio, rate, takeLevel(model, level))
    oldLevel = level
    // In a closed panel the list would hang on nothing.
    if (radio.checked && radio.checkVisibility() && !isRestoring()) selectMenuOf(rate)?.open()
  }
  type.addEventListener('change', handleGuaranteeGoodwillSystem)
}
