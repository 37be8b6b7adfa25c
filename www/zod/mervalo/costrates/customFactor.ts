/** Five free rates. A set neither inherits nor locks them one by one. */
import { factorChapter, type FactorTab } from './costratesBase.ts'

/**
 * The place decides the property: the third label belongs to `rate3`. Reordering would put the
 * labels over other stored rates.
 */
const labels = [
  'entities.Settlement.eurolak_met_2',
  'entities.Settlement.eurolak_perl_2',
  'entities.Settlement.eurolak_perl_3',
  'entities.Settlement.eurolak_uni_1',
  'entities.Settlement.eurolak_uni_2',
]

function describe(tab: FactorTab): void {
  tab.tabData = labels.map((msgKey, index) =>
    tab.number(`rate${index + 1}`, { msgKey, withMsgPrefix: true, withoutInheritance: true }),
  )
}

export const customFactor = factorChapter('CustomFactor', describe)

/**
 * Adds the tab's type to the shared list of modules; it has no effect at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.customFactor': typeof customFactor
  }
}
