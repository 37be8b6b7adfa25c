/** What the lacquer chapter hands to each of its tabs: the factors of all methods, and the lists that they offer. */
import { unCapitalize } from './names.ts'
import type { AdditionalData, CostRateData, CostRateFactors, LacquerFactorName, LacquerMethodEntry } from './records.ts'
import type { LacquerFactors } from './tab/modules.ts'
import { isNumeric } from './values.ts'

/** `intKey` is what `selectedLacquerMethod` holds. */
export const lacquerMethods = {
  EURO_LACQUER: { intKey: 1 },
  MANUFACTURER_SPECIFIC: { intKey: 2 },
  CZ: { intKey: 3 },
  CESVIMAP: { intKey: 4 },
  AZT: { intKey: 5 },
  FULLY_MANUAL: { intKey: 6 },
} as const

const factorNames: LacquerFactorName[] = [
  'EuroLacquerFactor',
  'ManufacturerLacquerFactor',
  'AztLacquerFactor',
  'CesvimapLacquerFactor',
  'CzLacquerFactor',
  'FullyManualLacquerFactor',
]

export interface LacquerModel extends LacquerFactors, AdditionalData {
  selectLacquerMethod: LacquerMethodEntry
  /** The place of the open tab. */
  active: number
  amountDecimalPlaces?: number
}

const euroLacquer: LacquerMethodEntry = {
  intKey: lacquerMethods.EURO_LACQUER.intKey,
  msgKey: 'vehicleRepair.lbl.lacquerMethodEuroLacquer',
  jsFactor: 'euroLacquerFactor',
  selected: true,
  activeIndex: 0,
}

/** The record comes before the flags: these may be older than it, and merely showing the chapter must not change the method. */
function getSelectLacquerMethod(methods: AdditionalData['lacquerMethods'], stored: unknown): LacquerMethodEntry {
  const entries = Object.values(methods ?? {})
  const withKey = (key: unknown) => entries.find(({ intKey }) => intKey === key)
  return (
    withKey(stored) ??
    entries.find(({ selected }) => selected) ??
    withKey(euroLacquer.intKey) ??
    entries[0] ??
    euroLacquer
  )
}

export function createLacquerCostFactor(
  costRateFactors: CostRateFactors,
  { additionalData = {} }: Pick<CostRateData, 'additionalData'>,
): LacquerModel {
  const held = factorNames.filter((name) => Object.keys(costRateFactors[name] ?? {}).length > 0)
  if (held.length === 0) throw new Error('data failure bei creating lacquer data...........')
  const stored = costRateFactors.CalculationFactor?.selectedLacquerMethod
  const selectLacquerMethod = getSelectLacquerMethod(additionalData.lacquerMethods, stored)
  return {
    ...Object.fromEntries(held.map((name) => [unCapitalize(name), costRateFactors[name]])),
    ...additionalData,
    selectLacquerMethod,
    active: isNumeric(selectLacquerMethod.activeIndex) ? Number(selectLacquerMethod.activeIndex) : 0,
    amountDecimalPlaces: additionalData.decimalPlaces,
  }
}
