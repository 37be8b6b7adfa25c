/** The tab of the Euro lacquer method. */
import { markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { checkbox, lacquerTab, paintAllowance, type FactorTab, type LacquerModel } from './costratesBase.ts'
import { perPointRows } from './euroLacquerFactor/perPoint.ts'
import { wirePriceCategory } from './euroLacquerFactor/priceCategory.ts'
import {
  additionCount,
  additionRow,
  chargeAccordion,
  conditionRows,
  countRows,
  flatMaterialRows,
  getColorList,
  materialHeading,
  pearlSurcharge,
  preparationRows,
  surchargesHeading,
  takeBounds,
  typeRows,
  wageInclMaterialRows,
  wageRows,
  wireSupplements,
  wireTypeWithPearl,
} from './lacquerCommon.ts'

/**
 * Used both for showing the number of sheets and for its default, so the two can't drift apart.
 */
const bySample = paintAllowance.paintToneAdaptSample

/**
 * Builds the rows from top to bottom in the order of the page. The bounds are taken first, before
 * the number fields that they limit are described.
 */
function describe(tab: FactorTab, model: LacquerModel): void {
  takeBounds(tab, 'materialIndex')
  takeBounds(tab, 'pearlEffectSurchargePercent')
  // Only the maximum is taken here; a minimum in the factor does not limit this field.
  takeBounds(tab, 'disposalCostPercent', ['Max'])
  // These rows and those of together are the two ways of charging, and the accordion gets both, so
  // the values of the way that is not chosen stay in the form.
  const separately = [
    ...wageRows(tab, 'wageModePerHour', { withoutInheritance: true }),
    tab.number('discountWage', { msgKey: 'discount' }),
    materialHeading(),
    ...perPointRows(tab, model),
    ...flatMaterialRows(tab),
    tab.number('materialSpecialLacquer'),
    tab.number('discountMaterial', { msgKey: 'discount' }),
  ]
  const together = [...wageInclMaterialRows(tab), tab.number('discountWageInclMaterial', { msgKey: 'discounts' })]
  tab.tabData = [
    ...typeRows(tab, model, { appendices: [pearlSurcharge(tab)] }),
    additionRow(tab, model, {
      appendices: [additionCount(tab, 'exemplarySheets', bySample)],
      includeChanges: [{ id: 'exemplarySheets', active_val: bySample.active_val, defaultValue: 1 }],
    }),
    ...getColorList(tab, model),
    chargeAccordion(tab, separately, together),
    surchargesHeading(),
    ...preparationRows(tab, { rules: undefined }),
    checkbox('isReducedPreparationTime'),
    checkbox('isFrameworkUse'),
    checkbox('isSurchargeForSecondColor'),
    tab.number('disposalCostPercent'),
    ...countRows(tab, model),
    ...conditionRows(tab),
  ]
}

/**
 * The hint may be one text or a list of them; wrapping and flattening makes both a list, and empty
 * texts drop out. Without the flag, or with no text left, no dialog opens.
 */
function showHint({ hasHintDefaultLacquerMethod, hintDefaultLacquerMethod }: LacquerModel): void {
  const lines = [hintDefaultLacquerMethod ?? []].flat().filter(Boolean)
  if (!hasHintDefaultLacquerMethod || lines.length === 0) return
  zavInstance.createDlg(null, markup`${lines.map((line) => markup`<p>${line}</p>`)}`, () => ({
    title: message('common.lbl.info'),
    minWidth: 200,
    buttons: { ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() } },
  }))
}

/**
 * Runs on a page that already has its fields, since the price category looks them up at once and
 * keeps hold of them.
 */
function wire(tab: FactorTab, model: LacquerModel): void {
  wireTypeWithPearl(tab, model)
  wireSupplements(tab)
  wirePriceCategory(tab, model)
  showHint(model)
}

/**
 * The describing part supplies the rows and the wiring part their behaviour.
 */
export const euroLacquerFactor = lacquerTab('EuroLacquerFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.euroLacquerFactor': typeof euroLacquerFactor
  }
}
