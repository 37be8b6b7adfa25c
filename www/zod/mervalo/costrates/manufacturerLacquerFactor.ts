/** The tab of the manufacturer's own lacquer method. */
import { createElement, markup } from '../../global/markup.ts'
import {
  checkbox,
  handleOptimisationBodyInWhiteSuppress,
  lacquerTab,
  paintAllowance,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
} from './costratesBase.ts'
import {
  additionCount,
  additionRow,
  addTintedClearButton,
  chargeAccordion,
  conditionHeading,
  getColorList,
  handleLabelOfHintTypeFromVin,
  initAutomaticEDismounted,
  initLaquerWithoutDisassembly,
  listFor,
  surchargesHeading,
  typeRows,
  wageInclMaterialRows,
  wageRows,
} from './lacquerCommon.ts'
import { wireGoodwill } from './manufacturerLacquerFactor/goodwill.ts'
import { materialRows, wireMaterial } from './manufacturerLacquerFactor/material.ts'

const bySample = paintAllowance.paintToneAdaptSample

/** The usual one, and that on a body in white. */
const discountsOn = (tab: FactorTab, what: string): Descriptor[] => [
  tab.number(`discount${what}`, { msgKey: 'discounts' }),
  tab.number(`discount${what}Biw`, { msgKey: 'discountBiw' }),
]

/**
 * Fills tab.tabData in the order in which the rows appear. The type row is left out when the list
 * for this tab has no types, so later code has to expect tab.field('type') to be null.
 */
function describe(tab: FactorTab, model: LacquerModel): void {
  // The count of sheets is asked for only where the sample addition is among those listed for this
  // tab.
  const hasSheets = listFor(tab, model.addition).some(({ key }) => key === bySample.active_val)
  // One half of the accordion, with wage and material apart; the other half has them in one rate.
  // materialRows does more than build rows: it may also change tab.factor.materialMode.
  const separately = [
    ...wageRows(tab),
    ...discountsOn(tab, 'Wage'),
    ...materialRows(tab, model),
    ...discountsOn(tab, 'Material'),
  ]
  tab.tabData = [
    ...(listFor(tab, model.lacquerTypes).length > 0 ? typeRows(tab, model) : []),
    additionRow(tab, model, {
      appendices: hasSheets ? [additionCount(tab, 'exemplarySheets', bySample)] : [],
      includeChanges: [{ id: 'exemplarySheets', active_val: bySample.active_val }],
    }),
    ...getColorList(tab, model),
    chargeAccordion(tab, separately, [...wageInclMaterialRows(tab), ...discountsOn(tab, 'WageInclMaterial')]),
    surchargesHeading(),
    tab.number('preparationTimePercent', { msgKey: 'manufPreparationTimePercent' }),
    checkbox('isSurchargeForSecondColor'),
    checkbox('isSurchargeForMatt'),
    checkbox('isLacquerAdjustColorTone4Coat'),
    conditionHeading(),
    checkbox('isLacquerAssemblyWhenRemoved'),
    checkbox('automaticEDismounted'),
    checkbox('isLaquerWithoutDisassembly'),
  ]
}

function showHint({ hintDefaultLacquerMethod }: LacquerModel): void {
  // The hint may be absent, one text or a list. With undefined the array is empty and the result
  // is '', 'a' stays 'a', and ['a', 'b'] becomes 'a b'.
  const hint = [hintDefaultLacquerMethod ?? []].flat().join(' ').trim()
  const notice = markup`<p class="lacquerWarning" role="note"><span aria-hidden="true">⚠</span>  ${hint}</p>`
  // An empty or blank hint has been trimmed to '', so no empty warning box appears.
  if (hint) document.getElementById('manufacturerLacquerFactor')?.prepend(createElement(notice))
}

/**
 * Needs the fields that the described rows have become. Listeners of one element run in the order
 * in which they were added, so on a change of type the hint label and the prices have their turn
 * before the goodwill list.
 */
function wire(tab: FactorTab, model: LacquerModel): void {
  initAutomaticEDismounted(tab)
  initLaquerWithoutDisassembly(tab)
  showHint(model)
  addTintedClearButton(tab, model)
  tab.field('type')?.addEventListener('change', () => handleLabelOfHintTypeFromVin(tab, model))
  wireMaterial(tab, model)
  // Last, since its list opens where the rows above have left it.
  wireGoodwill(tab, model)
  handleOptimisationBodyInWhiteSuppress(tab.prefix)
}

export const manufacturerLacquerFactor = lacquerTab('ManufacturerLacquerFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.manufacturerLacquerFactor': typeof manufacturerLacquerFactor
  }
}
