/** What a page needs beside the rates to show them: the chapters, units and number format, and the lists that the tabs offer. */
import type { AdditionalData, CostRateChapter, RateContext } from '../../www/zod/mervalo/costrates/base/records.ts'
import type { Language } from '../handler.ts'
import type { Profile } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { countryRates, priceDates } from './countryRates.ts'
import { goodwillLists } from './goodwillRates.ts'
import { idleRatesIn } from './idleRates.ts'
import { lacquerLists } from './lacquerLists.ts'
import { criteria } from './criteria.ts'
import { lacquerFactorNames, type CostRates } from './rates.ts'
import { listRateSets } from './rateSets.ts'
import { sayIn } from '../language.ts'

/** Whose rates are shown: those of a contract, or a set in the administration. */
export interface RateScope {
  store: Store
  language: Language
  clientId: string
  profile: Profile
  rates: CostRates
  /** Only a contract has one, be it empty. */
  vin?: string
  /** Of a contract whose result has no deduction for wear. */
  isWithoutWear?: boolean
}

const moduleOf = (factorName: string): string => factorName[0]!.toLowerCase() + factorName.slice(1)

const chapterNames = [
  'GarageRulesFactor',
  'CalculationFactor',
  'LabourCostFactor',
  'SparePartFactor',
  'LacquerCostFactor',
  'DiscountRuleFactor',
  'GlassFactor',
  'WearoutCalculationFactor',
  'CustomFactor',
  'MetadataFactor',
  'VevavCalculationFactor',
]

/** What few repairs need. Its user opens it once, and has it open from then on. */
const rarelyNeeded = ['WearoutCalculationFactor', 'CustomFactor', 'MetadataFactor']

/** One for each factor; the lacquer methods share theirs. Only one edition calculates paint by its layers. */
export function chaptersOf(rates: CostRates, { productVariant }: Profile): CostRateChapter[] {
  const hasLacquer = Object.values(lacquerFactorNames).some((name) => rates[name])
  return chapterNames
    .filter((name) => (name === 'LacquerCostFactor' ? hasLacquer : rates[name]))
    .filter((name) => name !== 'VevavCalculationFactor' || productVariant === 'solvenra')
    .map((name) => ({
      id: `${name}Chapter`,
      jsFactor: moduleOf(name),
      title: `vehicleRepair.lbl.costrates.chapter.${name}`,
      open:
        name === 'GlassFactor' ? rates.CalculationFactor?.isGlassCalculation === true : !rarelyNeeded.includes(name),
    }))
}

function context({ language, profile, rates }: RateScope): RateContext {
  const { country, productVariant, timeUnitsPerHour } = profile
  const say = sayIn(language)
  const names = { hour: say('h', 'Std.'), AW: say('WU', 'AW'), AE: 'AE' }
  const { timeUnit } = rates.CalculationFactor ?? {}
  const isInUnits = timeUnit === 'AW' || timeUnit === 'AE'
  const entered = isInUnits ? names[timeUnit] : names.hour
  return {
    lkz: country.code.trim(),
    dataCurrency: country.currency,
    decimalPlaces: 2,
    decimalSeparator: country.separators.decimalSeparator,
    groupingSeparator: country.separators.thousandsSeparator,
    productVariante: productVariant,
    dataTimeUnitName: entered,
    dataLacquerTimeUnitName: entered,
    workTimeUnitName: isInUnits ? names.hour : names.AW,
    typeSpecificCdData: { workTimeUnitsPerHour: timeUnitsPerHour },
    isManufacturerTimeUnitSystem: timeUnit === 'AW',
    isAETimeUnitSystem: timeUnit === 'AE',
  }
}

const methodNames = ['EuroLacquer', 'ManufacturerLacquer', 'Cz', 'Cesvimap', 'AZT', 'FullyManualLacquer']
const usualMethods = [1, 2, 5]
/** By the country's ISO code. */
const furtherMethods: Record<string, number[]> = { PL: [3, 6], RO: [3, 4, 6], IT: [4, 6], ES: [3, 4] }

export const methodsIn = (iso: string, chosen: number): number[] => [
  ...new Set([...usualMethods, ...(furtherMethods[iso] ?? []), chosen]),
]
export const methodKeyOf = (method: number): string => `vehicleRepair.lbl.lacquerMethod${methodNames[method - 1]}`

function lacquerMethods({ profile, rates }: RateScope): AdditionalData {
  const chosen = Number(rates.CalculationFactor?.selectedLacquerMethod)
  const offered = methodsIn(profile.country.iso, chosen)
  const entries = Object.entries(lacquerFactorNames)
    .filter(([key, name]) => offered.includes(Number(key)) && rates[name])
    .map(([key, name], activeIndex) => {
      const intKey = Number(key)
      const msgKey = methodKeyOf(intKey)
      return [key, { intKey, msgKey, jsFactor: moduleOf(name), selected: intKey === chosen, activeIndex }]
    })
  return { lacquerMethods: Object.fromEntries(entries) }
}

const garageRules = ({ store, clientId, profile }: RateScope): AdditionalData => ({
  garageRules: listRateSets(store, clientId)
    .filter(({ country }) => country === profile.country.iso)
    .map(({ id, name }) => ({ key: Number(id), value: name })),
})

/** Each adds its members; a tab with lists of its own has a row here. */
const sources: ((scope: RateScope) => AdditionalData)[] = [
  context,
  lacquerMethods,
  lacquerLists,
  goodwillLists,
  garageRules,
  criteria,
  countryRates,
  priceDates,
  ({ rates, profile, isWithoutWear }) => ({
    idleRates: idleRatesIn(rates, profile.productVariant === 'solvenra', isWithoutWear),
  }),
]

export const additionalDataOf = (scope: RateScope): AdditionalData =>
  Object.assign({}, ...sources.map((source) => source(scope)))
