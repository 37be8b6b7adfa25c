/** The settings of the calculation as a whole: what it shows, its discounts and additional costs, time system and VAT. */
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import {
  APP,
  checkbox,
  eventManager,
  factorChapter,
  isActivityPage,
  isModeValue,
  labelText,
  manageBiwFields,
  mode,
  radiosOf,
  ratePage,
  renderSpanText,
  select,
  type Descriptor,
  type FactorTab,
} from './costratesBase.ts'

const switches = [
  'isCustomerRankingPricesCalculation',
  'crossSeries',
  'withoutValuesOfAdditionallyRequiredPositions',
  'showLongWorkStrings',
  'showAllIncludedWork',
  'showOpelCatalogNumber',
  'showFordFinisNumber',
  'calculationWithoutWork',
]

/** By their keys. */
const biwModes = ['suppressBIWOptimization', 'automaticBIWOptimization', 'requestBIWOptimization']
const automatic = 1

function biwMode(tab: FactorTab): Descriptor {
  const id = 'biwOptimizationMode'
  const items = biwModes.map((name, key) => ({ key, value: labelText(name) }))
  if (id in tab.factor) tab.offer(id, items, tab.factor[id] ?? automatic)
  return select(id, { withoutNoValOption: true })
}

/** It is no rate: a choice has the server convert the whole record, which the phone can't ask for. */
function timeSystem(tab: FactorTab): Descriptor {
  const { timeUnit } = tab.factor
  const { hasVehicleManufTimeUnit, data } = ratePage()
  const units = [
    { key: 'H', value: message('vehicleSelection.lbl.timeSystem.hours') },
    { key: 'M', value: message('vehicleSelection.lbl.timeSystem.manufacturer') },
  ]
  if (timeUnit === 'AE') tab.offer('cfTimeUnit', [{ key: 'AE', value: labelText('processingFeeUnit') }], 'AE')
  else if ('timeUnit' in tab.factor) tab.offer('cfTimeUnit', units, timeUnit && timeUnit !== 'STD' ? 'M' : 'H')
  return select('cfTimeUnit', {
    msgKey: 'timeSystem',
    withoutNoValOption: true,
    disabled: data.mobileMode,
    show: isActivityPage() && (timeUnit === 'AE' || hasVehicleManufTimeUnit),
  })
}

function appreciation(tab: FactorTab): Descriptor {
  const { factor } = tab
  const entry = isModeValue(factor.appreciation) ? factor.appreciation : {}
  const isEmpty = Object.keys(entry).length === 0
  const hasChoice = !isEmpty || ('appreciation' in factor && ratePage().productVariante === APP.quintaro)
  if (hasChoice && !Object.values(mode.appreciation).some(({ val }) => val === entry.mode))
    factor.appreciation = { ...entry, mode: mode.appreciation.absolute.val }
  return tab.number('appreciation')
}

function describe(tab: FactorTab): void {
  const { isNetherlandsProcess, dataCurrency } = ratePage()
  const country = tab.additionalData.countrySpecificCdData
  tab.tabData = [
    checkbox('isGlassCalculation'),
    checkbox('isGlassCalculationWithoutWork', { classL: 'increaseIndentGlas' }),
    // The lacquer chapter shows it, as its tabs.
    select('selectedLacquerMethod', { show: false }),
    ...switches.map((id) => checkbox(id)),
    biwMode(tab),
    tab.number('preDamageTotal'),
    tab.number('processingPrice', isNetherlandsProcess ? { spanText: labelText('processingFeeUnit') } : {}),
    tab.number('increaseDecreaseMax'),
    tab.number('discount'),
    tab.number('newForOld'),
    appreciation(tab),
    tab.number('vehicleConventionRatio'),
    tab.number('additionalCostsFlatAmount', {
      spanText: renderSpanText(country?.additionalCostsFlatAmount, ` ${dataCurrency}`, `${labelText('usualRate')} `),
      appendices: [tab.number('additionalCostsPercent', { spanText: '(100%)' })],
    }),
    timeSystem(tab),
    tab.number('vatRate', { show: tab.factor.showVatRate !== false, spanText: renderSpanText(country?.vatRate, '%') }),
  ]
}

function wireGlass(tab: FactorTab): void {
  const [glass, withoutWork] = [tab.field('isGlassCalculation'), tab.field('isGlassCalculationWithoutWork')]
  if (!withoutWork || withoutWork.hasAttribute('blocked')) return
  withoutWork.disabled = !glass?.checked
  let wasTicked = false
  glass?.addEventListener('change', () => {
    withoutWork.disabled = !glass.checked
    if (!glass.checked) wasTicked = withoutWork.checked
    // Who takes the choice back has it as it was.
    if (!wasTicked || withoutWork.checked === glass.checked) return
    withoutWork.checked = glass.checked
    withoutWork.dispatchEvent(new Event('change'))
  })
}

/** The contract page of another site, where it has these rates in a frame, shows the same choice as "no" and "yes". */
function setCrossCalculationOfHost(isOn: boolean): void {
  // Null where the page around has another origin.
  const host = frameElement?.ownerDocument
  if (!host?.querySelector('#activityRelatedSelection .quentaPage')) return
  const choices = host.querySelectorAll<HTMLInputElement>(
    '#tab-contractOpening [name="calculationsettings_crossCalculation"]',
  )
  if (choices.length > 1) choices.forEach((choice, place) => (choice.checked = place === Number(isOn)))
}

/** In this variant an appreciation that has been stored is final here: the case changes it, where there is one. */
function fixAppreciation(tab: FactorTab): void {
  const entry = tab.factor.appreciation
  const field = tab.field('appreciation')
  const { data, productVariante } = ratePage()
  if (!field || productVariante !== APP.dorvex) return
  // One that was only typed comes back in the record too, as after a change of the time system.
  field.addEventListener('change', () => (data.isUnsaved = true))
  if (!isModeValue(entry) || typeof entry.value !== 'number') return
  if (data.isUnsaved || tab.additionalData.isAppreciationFinal === false) return
  for (const input of [field, ...radiosOf(tab.prefix, 'appreciation')]) input.disabled = true
  tab.row('appreciation')!.append(createElement(markup`<span class="rateLock">${labelText('changedInCase')}</span>`))
}

function wire(tab: FactorTab): void {
  wireGlass(tab)
  const timeUnit = tab.field<HTMLSelectElement>('cfTimeUnit')
  timeUnit?.addEventListener('change', () => void eventManager.handleTimeUnitChange(timeUnit))
  tab.field('biwOptimizationMode')?.addEventListener('change', manageBiwFields)
  const crossSeries = tab.field('crossSeries')
  crossSeries?.addEventListener('change', () => setCrossCalculationOfHost(crossSeries.checked))
  fixAppreciation(tab)
}

export const calculationFactor = factorChapter('CalculationFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.calculationFactor': typeof calculationFactor
  }
}
