/** A discount or a surcharge that goes in steps with a quantity of the calculation. */
import { selectMenuOf } from '../../global/widgets/selectMenu.ts'
import { message } from '../../global/zavInstance.ts'
import { factorChapter, ratePage, select, type FactorTab, type SelectItem } from './costratesBase.ts'
import { addDataTable } from './discountRuleFactor/steps.ts'

/** From key 1 on: the label of each quantity, and the results that it can't act on. */
const inputs: [msgKey: string, excluded: number[]][] = [
  ['vehicleRepair.lbl.workTimeSum', [2, 3, 4]],
  ['vehicleRepair.lbl.workTotalSum', [2, 3, 4]],
  ['vehicleRepair.lbl.partsTotalSum', [2, 4]],
  ['vehicleRepair.lbl.vehicleAge', []],
  ['vehicleRepair.lbl.vehicleUsageTime', []],
]
/**
 * The place plus one is the key that is stored, and the one that the exclusions in `inputs` refer
 * to.
 */
const results = [
  'mervalo.lbl.discountOnTotal',
  'mervalo.lbl.discountOnParts',
  'mervalo.lbl.discountOnLabour',
  'mervalo.lbl.increaseOnParts',
]

/**
 * Keys count from 1, so moving an entry in either list would change the meaning of numbers already
 * stored.
 */
const numbered = (msgKeys: string[]): SelectItem[] =>
  msgKeys.map((msgKey, index) => ({ key: index + 1, value: message(msgKey) }))

function describe(tab: FactorTab): void {
  const offers = { discountInputFieldName: inputs.map(([msgKey]) => msgKey), discontResultFieldName: results }
  // Options are offered only for properties that the factor has.
  for (const [id, msgKeys] of Object.entries(offers)) if (id in tab.factor) tab.offer(id, numbered(msgKeys))
  tab.tabData = [...Object.keys(offers).map((id) => select(id)), { id: 'discountMap', type: 'custom' }]
}

/**
 * '3' leads to the third entry and gives [2, 4]. With nothing chosen the index is -1, which finds
 * no entry, so nothing is excluded.
 */
const excludedBy = (inputKey: string): number[] => inputs[Number(inputKey) - 1]?.[1] ?? []

/** A locked result can't give way, so the quantity has to. */
function keepLockedResult(input: HTMLSelectElement, result: HTMLSelectElement): void {
  // Disabling an option doesn't deselect it, so a stored quantity that conflicts with the result
  // stays until the user picks another.
  for (const option of input.options) option.disabled = excludedBy(option.value).includes(Number(result.value))
  selectMenuOf(input)?.refresh()
}

/**
 * Here the result gives way. If the quantity changes to 3 while the result is 2, the result is
 * emptied and the options 2 and 4 are disabled; an empty option counts as 0 and stays available.
 */
function enforceInputOutputCompatibility(input: HTMLSelectElement, result: HTMLSelectElement): void {
  const excluded = excludedBy(input.value)
  if (excluded.includes(Number(result.value))) result.value = ''
  for (const option of result.options) option.disabled = excluded.includes(Number(option.value))
  // The options were changed from code, so the menu that stands for the select has to be brought
  // up to date.
  selectMenuOf(result)?.refresh()
}

function wire(tab: FactorTab): void {
  const input = tab.field<HTMLSelectElement>('discountInputFieldName')
  const result = tab.field<HTMLSelectElement>('discontResultFieldName')
  // The lock on the result decides which side is restricted. In this case no listener is needed,
  // because the result can't change.
  if (input && result?.hasAttribute('blocked')) keepLockedResult(input, result)
  else if (input && result) {
    input.addEventListener('change', () => enforceInputOutputCompatibility(input, result))
    // Also runs once at the start, so a stored pair that doesn't go together loses its result on
    // loading.
    enforceInputOutputCompatibility(input, result)
  }
  addDataTable(tab)
  // Both conditions must hold. The attribute is set or removed explicitly, so a chapter hidden
  // before is shown again when they don't.
  const isHidden = tab.additionalData.lkz === 'PL' && ratePage().callerViewId === 'activityRelatedDataPage'
  document.getElementById('DiscountRuleFactorChapter')?.toggleAttribute('hidden', isHidden)
}

export const discountRuleFactor = factorChapter('DiscountRuleFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.discountRuleFactor': typeof discountRuleFactor
  }
}
