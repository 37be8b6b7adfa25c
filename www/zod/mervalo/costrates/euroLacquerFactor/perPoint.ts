/** The material by points: by an index, and in some countries by a cost per point that a price category may fix. */
import {
  addMandatory,
  addReadOnly,
  checkbox,
  getCountryCode,
  isActivityPage,
  isBlank,
  isNumeric,
  labelText,
  mode,
  plainText,
  ratePage,
  select,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
} from '../costratesBase.ts'
import { isChosen, modeOption, withoutLabel, type Option } from '../lacquerCommon.ts'

const perPoint: Option = ['materialMode', mode.perPoint]

/**
 * Keys are compared as text because the list may hold the number 1 while a select gives '1'. Any
 * chosen category fixes the cost in Slovakia, only a read-only one does in Poland and the Czech
 * Republic, and none does elsewhere. A category missing from the list counts as not read-only.
 */
export function isCostFixedBy(category: unknown, { materialCategoryList = [] }: LacquerModel): boolean {
  if (isBlank(category)) return false
  const country = getCountryCode()
  const entry = materialCategoryList.find(({ key }) => String(key) === String(category))
  return country === 'SK' || (['PL', 'CZ'].includes(country) && Boolean(entry?.readOnly))
}

export const inPageFormat = (cost: number): string => zavInstance.formatNumber(cost, null, ratePage().formatOptions)

function costPerPoint(tab: FactorTab, isFixed: boolean): Descriptor {
  const { materialPerPointDefaultValue: usual, materialPerPointTooltipInput: tooltip } = tab.factor
  const { isCzechSlovakeiProcess } = ratePage()
  const isPerPoint = isChosen(tab, perPoint)
  // A field that can't be typed into must not keep the form from being saved.
  const need = isCzechSlovakeiProcess ? addMandatory(isPerPoint, isFixed) : 'noMandatory'
  // The usual cost is shown beside the field only when it is a number, and its tooltip only along
  // with it.
  return tab.number('materialPerPointCost', {
    ...withoutLabel('materialPerPointCost'),
    classE: `${isActivityPage() ? need : ''} virtualKeyboard float`,
    readOnly: addReadOnly(isPerPoint, isFixed),
    spanTextField: true,
    ...(isNumeric(usual) && {
      spanText: inPageFormat(Number(usual)),
      spanTextTitle: tooltip ? labelText(String(tooltip)) : undefined,
    }),
  })
}

function categoryRows(tab: FactorTab, model: LacquerModel, isFixed: boolean): Descriptor[] {
  const { isCzechSlovakeiProcess, wordsNotAllowed2Overwrite } = ratePage()
  // Older or smaller factors may lack the property, and then no choices are offered for it.
  if ('materialPriceCategory' in tab.factor) tab.offer('materialPriceCategory', model.materialCategoryList)
  return [
    select('materialPriceCategory'),
    plainText('materialPriceCategoryName', {
      readOnly: isFixed,
      rules: { keywords: isCzechSlovakeiProcess ? wordsNotAllowed2Overwrite : [] },
    }),
    checkbox('materialDescPrint'),
  ]
}

/**
 * Returns the radio button for points with the fields that depend on it. A factor with a cost per
 * point shows that cost beside the button and the index in a row of its own; without one, the
 * index takes the place beside the button.
 */
export function perPointRows(tab: FactorTab, model: LacquerModel): Descriptor[] {
  const { factor } = tab
  const isPerPoint = isChosen(tab, perPoint)
  const hasCost = 'materialPerPointCost' in factor
  const isFixed = isCostFixedBy(factor.materialPriceCategory, model)
  // Writes into the factor itself, before the cost field is described. Only null or undefined is
  // replaced: with a default of 4.2 an empty cost becomes 4.2, while a stored 0 stays 0.
  if (hasCost && !isBlank(factor.materialPriceCategory))
    factor.materialPerPointCost ??= factor.materialPerPointDefaultValue

  // Elsewhere a numeric default can stand in for an entry, so the label is not marked as
  // mandatory.
  const needsEntry = ['SK', 'CZ'].includes(getCountryCode()) || !isNumeric(factor.materialPerPointDefaultValue)
  const radio = (more: Partial<Descriptor>): Descriptor =>
    modeOption(tab, 'repairWageLacquerMaterialPerPoint', perPoint, { isMandatoryL: isPerPoint && needsEntry, ...more })
  const index = tab.number('materialIndex', {
    isMandatoryL: isPerPoint,
    classE: `${addMandatory(isPerPoint)} virtualKeyboard float`,
  })
  const category = categoryRows(tab, model, isFixed)
  if (!hasCost)
    return [
      radio({ msgKey: 'materialIndex', appendices: [{ ...index, ...withoutLabel('materialIndex') }] }),
      ...category,
    ]

  // The index becomes mandatory with the choice of points, but the category rows never do.
  const includeChanges = [
    { id: index.id, hasMandatoryLabel: true },
    ...category.map(({ id }) => ({ id, noMandatory: true })),
  ]
  return [radio({ appendices: [costPerPoint(tab, isFixed)], includeChanges }), ...category, index]
}
