/** The discounts of the CZ, CESVIMAP and fully manual tabs: each is asked for only while its check box is ticked. */
import { checkbox, getPlainText, isNumeric, ratePage, type Descriptor, type FactorTab } from './costratesBase.ts'

const discount = (tab: FactorTab, id: string, msgKey = id): Descriptor =>
  tab.number(id, {
    msgKey,
    isMandatoryL: true,
    classL: 'increaseIndentGlas',
    classE: 'mandatory virtualKeyboard float',
  })

const getDiscountWageIncMaterial = (tab: FactorTab) => discount(tab, 'discountWageInclMaterial')
const getDiscountWage = (tab: FactorTab) => discount(tab, 'discountWage', 'discountWagePercent')
const getDiscountMaterial = (tab: FactorTab) => discount(tab, 'discountMaterial', 'discountMaterialPercent')

const discountsByBox = (tab: FactorTab): [box: string, discounts: Descriptor[]][] => [
  ['isDiscountCombined', [getDiscountWageIncMaterial(tab)]],
  ['isDiscountSparePart', [getDiscountWage(tab), getDiscountMaterial(tab)]],
]

export const discountRows = (tab: FactorTab): Descriptor[] =>
  discountsByBox(tab).flatMap(([box, discounts]) => [checkbox(box), ...(tab.factor[box] ? discounts : [])])

/** The record may have been saved since the tab was drawn. */
const recordOf = ({ prefix }: FactorTab) => ratePage().data.costRateFactors[prefix] ?? {}

function show(tab: FactorTab, box: string, discounts: Descriptor[]): void {
  const record = recordOf(tab)
  for (const { id } of discounts) if (id in record) tab.factor[id] = record[id]
  tab.addRows(tab.row(box)!, discounts)
}

function hide(tab: FactorTab, ids: string[]): void {
  tab.removeRows(ids)
  const record = recordOf(tab)
  // What a refused save has left there could no longer be seen, and would have every later save refused.
  for (const id of ids)
    if (!isNumeric(getPlainText(record[id]) ?? 0)) record[id] = { ...(record[id] as object), value: null }
}

export function wireDiscounts(tab: FactorTab): void {
  for (const [box, discounts] of discountsByBox(tab)) {
    const field = tab.field(box)
    const ids = discounts.map(({ id }) => id)
    field?.addEventListener('change', () => (field.checked ? show(tab, box, discounts) : hide(tab, ids)))
  }
}
