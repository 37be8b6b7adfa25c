/** The cost per point follows the price category and the lacquer type. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { isBlocked } from '../base/events/fieldState.ts'
import {
  eventManager,
  isBlank,
  postToPage,
  ratePage,
  type CategoryReply,
  type FactorTab,
  type LacquerModel,
} from '../costratesBase.ts'
import { inPageFormat, isCostFixedBy } from './perPoint.ts'

/**
 * Undefined means that the reply says nothing about the field, so it stays as it is. Locking
 * empties the field, so a caller that has a value must set it afterwards.
 */
function setReadOnly(field: HTMLInputElement, isReadOnly: boolean | undefined): void {
  if (isReadOnly === undefined || isReadOnly === field.readOnly) return
  field.readOnly = isReadOnly
  field.classList.toggle('readOnly', isReadOnly)
  if (!isReadOnly) return
  field.value = ''
  field.classList.remove('mandatory')
}

export function wirePriceCategory(tab: FactorTab, model: LacquerModel): void {
  const category = tab.field<HTMLSelectElement>('materialPriceCategory')
  if (!category) return
  // Held from now on, so that a late reply can't reach the fields of another set.
  const [type, perPoint, cost, name] = [
    tab.field('type'),
    tab.field('repairWageLacquerMaterialPerPoint'),
    tab.field('materialPerPointCost'),
    tab.field('materialPriceCategoryName'),
  ]
  // Counts the requests, so that a reply can tell whether a newer one has been sent since.
  let requests = 0
  let isFixed = isCostFixedBy(category.value, model)
  /** The cost that the category has brought, and the one before it. */
  let [ofCategory, before] = [isFixed ? cost?.value : undefined, '']

  // Gets the cost for the current choice. The phone works it out from the category alone and sends
  // nothing.
  const ask = async (isForType: boolean): Promise<CategoryReply | null> => {
    const { mobileMode, currentCRSelection } = ratePage().data
    const isFixed = isCostFixedBy(category.value, model)
    if (mobileMode) return { readOnlyCost: isFixed, readOnlyName: isFixed }
    // Typed values go along only when the type changes and no category is chosen; otherwise an
    // empty text is sent.
    const typed = (field: HTMLInputElement | null): string => (isForType && !category.value && field?.value) || ''
    const context = currentCRSelection?.contexts?.[0]
    return postToPage('onMaterialPriceCategoryChange', {
      lacquerType: type?.value,
      materialPriceCategory: category.value,
      materialPerPointCostValue: typed(cost),
      materialPriceCategoryNameValue: category.value ? category.selectedOptions[0]?.text : typed(name),
      ...(context && { currentContext: JSON.stringify(context) }),
    })
  }

  /** A cost that was typed while the reply was on its way stays, unless the category fixes it. */
  const apply = ({ value, readOnlyCost, readOnlyName }: CategoryReply, isTypedSince: boolean): void => {
    // A field that the set has blocked is left alone, whatever the reply says.
    if (cost && !isBlocked(cost)) {
      if (perPoint?.checked) setReadOnly(cost, readOnlyCost)
      // A category without a price of its own falls back to the default cost. This comes after
      // setReadOnly, which may just have emptied the field.
      const price = isBlank(value) && category.value ? tab.factor.materialPerPointDefaultValue : value
      if (!isBlank(price) && (readOnlyCost || !isTypedSince))
        cost.value = typeof price === 'number' ? inPageFormat(price) : String(price)
    }
    if (name && !isBlocked(name)) setReadOnly(name, readOnlyName)
    eventManager.notifyChangeToPartsSelection()
  }

  // Example: 9,00 is typed and category 1 brings 12,50, so before is 9,00 and ofCategory 12,50.
  // When the category is cleared, the field still shows 12,50, so before is kept and 9,00 comes
  // back.
  const follow = async (isForType: boolean): Promise<void> => {
    const own = (requests += 1)
    for (const field of [cost, name]) field?.classList.remove('error')
    const shown = cost?.value ?? ''
    if (shown !== ofCategory) before = shown
    const reply = await ask(isForType)
    // A newer request makes this reply stale, and an empty reply changes nothing.
    if (own !== requests || Object.keys(reply ?? {}).length === 0) return
    apply(reply!, cost?.value !== shown)
    // Only a cost that still equals the category's is replaced; one typed meanwhile stays.
    if (cost && !category.value && cost.value === ofCategory && !isBlocked(cost)) cost.value = before
    ofCategory = category.value ? cost?.value : undefined
    isFixed = reply!.readOnlyCost === true
  }

  // The choice of points opens its field, and brings the category back.
  perPoint?.addEventListener('click', () => {
    // Locks the field directly, since setReadOnly would empty it.
    if (!cost || !isFixed || !category.value) return
    cost.readOnly = true
    cost.classList.add('readOnly')
  })
  category.addEventListener('change', () => void follow(false).catch(reportFailure))
  // With another choice than points, the type has no say in the cost and no request is sent.
  type?.addEventListener('change', () => perPoint?.checked && void follow(true).catch(reportFailure))
}
