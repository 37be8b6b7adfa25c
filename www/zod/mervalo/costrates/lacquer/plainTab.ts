/** The methods that ask only for a wage, a type, a few switches of their own, and the discounts. */
import {
  checkbox,
  getLacquerTypeMandatoryClass,
  isActivityPage,
  lacquerTab,
  select,
  type Descriptor,
  type FactorTab,
  type LacquerFactorName,
  type LacquerModel,
} from '../costratesBase.ts'
import { discountRows, wireDiscounts } from '../lacquerSpain.ts'
import { timedWage } from './charge.ts'
import { listFor } from './rows.ts'

/**
 * Gives what `lacquerTab` makes of two callbacks: one describes the rows, the other wires them. A
 * method's own rows stand between the type and the discounts, and their wiring runs after that of
 * the discounts.
 */
export function plainLacquerTab(
  prefix: LacquerFactorName,
  ownRows?: (tab: FactorTab, model: LacquerModel) => Descriptor[],
  wireOwnRows?: (tab: FactorTab) => void,
) {
  const describe = (tab: FactorTab, model: LacquerModel): void => {
    // The select below names no list, so its options are offered under the same id.
    tab.offer('type', listFor(tab, model.lacquerTypes))
    // `timedWage` is spread first, so the settings written after it win.
    tab.tabData = [
      checkbox('isCalculationWithoutConstant'),
      tab.number('wage', {
        ...timedWage(tab, 'wage'),
        calculationUnit: '{0}/{1}',
        isMandatoryL: true,
        classE: 'mandatory virtualKeyboard float',
      }),
      select('type', { isMandatoryL: isActivityPage(), classE: getLacquerTypeMandatoryClass() }),
      ...(ownRows?.(tab, model) ?? []),
      ...discountRows(tab),
    ]
  }
  return lacquerTab(prefix, describe, (tab) => {
    wireDiscounts(tab)
    wireOwnRows?.(tab)
  })
}
