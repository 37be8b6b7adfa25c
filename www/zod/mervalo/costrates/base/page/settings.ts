/*
 * Turns the context of a loaded set into flat settings on the shared page object, and fills the
 * placeholders of labels from them. updateAddtionalData has the whole group built anew and copied
 * over the page, so a value that the new set lacks mostly returns to its default instead of
 * staying from the set before. What outlasts a change of set is the page's own separators, the
 * type data when none is sent, and the first context that was not empty.
 */
import type { AdditionalData, CostRateData, HierarchyData } from '../records.ts'
import { message } from '../../../../global/zavInstance.ts'
import { APP } from '../constants.ts'
import { ratePage, type RateSettings, type Settings } from './types.ts'

const hour = 'Stunde'

/** Writing and reading must agree on both separators, or 45.50 comes back as 4550. */
function numberFormatOf(given: AdditionalData) {
  const page = ratePage()
  // Taken once, since the update overwrites the page's separators with those of the set. Read
  // afresh, a later set without separators would get those of the set before.
  const own = (page.ownSeparators ??= {
    decimalSeparator: page.decimalSeparator,
    thousandsSeparator: page.thousandsSeparator,
  })
  const decimalSeparator = given.decimalSeparator || own.decimalSeparator || '.'
  // The two must differ. With "." for decimals and "." as the page's own grouping, "," is found;
  // the last two entries differ from each other, so one always fits.
  const groupingSeparator = [given.groupingSeparator, own.thousandsSeparator, ',', '.'].find(
    (separator) => separator && separator !== decimalSeparator,
  )!
  const formatOptions = { decimalPlaces: given.decimalPlaces || 2, decimalSeparator, groupingSeparator }
  return { ...formatOptions, formatOptions, thousandsSeparator: groupingSeparator }
}

function timeUnitsOf(given: AdditionalData, { costRateFactors }: Partial<CostRateData>) {
  const { typeSpecificCdData: type } = given
  const isAETimeUnitSystem = Boolean(given.isAETimeUnitSystem)
  const calculation = isAETimeUnitSystem ? costRateFactors?.CalculationFactor : undefined
  // An AE set with a CalculationFactor but no usable timeUnitsPerHour counts 10 units per hour;
  // without that factor, or outside AE, it is 1.
  return {
    dataTimeUnitName: given.dataTimeUnitName || hour,
    workTimeUnitName: given.workTimeUnitName || hour,
    dataLacquerTimeUnitName: given.dataLacquerTimeUnitName || hour,
    typeSpecificCdData: type ?? ratePage().typeSpecificCdData,
    hasVehicleManufTimeUnit: Boolean(type && (type.workTimeUnitsPerHour !== 1 || isAETimeUnitSystem)),
    manufacturerUnitsPerHour: type?.workTimeUnitsPerHour || 1,
    isManufacturerTimeUnitSystem: Boolean(given.isManufacturerTimeUnitSystem),
    isAETimeUnitSystem,
    AEUnitsPerHour: calculation ? Number(calculation.timeUnitsPerHour) || 10 : 1,
    isAztLacquerInHours: Boolean(given.isAztEuroLacquerInHours),
  }
}

/**
 * Leaves out the keys that were not sent. isNew and newFactors count only together with a level.
 */
const hierarchyOf = ({
  hierarchyLevel,
  isNew,
  newFactors,
  inheritedCostRates,
  overriddenPositions,
}: AdditionalData): HierarchyData => ({
  ...(hierarchyLevel && { hierarchyLevel, isNew, newFactors }),
  ...(inheritedCostRates && { inheritedCostRates }),
  ...(overriddenPositions && { overriddenPositions }),
})

function settingsOf(data: Partial<CostRateData>): RateSettings {
  const page = ratePage()
  const given = data.additionalData ?? {}
  const categories = (given.isCzechSlovakeiProcess && given.materialCategoryList) || []
  return {
    ...numberFormatOf(given),
    ...timeUnitsOf(given, data),
    currentAdditionalData: given,
    dataCurrency: given.dataCurrency || 'EURO',
    productVariante: given.productVariante || APP.dorvex,
    pageInfo: page.getPageInfo(),
    isNetherlandsProcess: Boolean(given.isNetherlandsProcess),
    isCzechSlovakeiProcess: Boolean(given.isCzechSlovakeiProcess),
    wordsNotAllowed2Overwrite: categories.flatMap((category) => page.addWordsNotAllowed2Overwrite(category)),
    isVehicleOpel: Boolean(given.isVehicleOpel),
    canUseGoodwillSystemRuleset: Boolean(given.canUseGoodwillSystemRuleset),
    colorNameSeparator: ' / ',
    hierarchyData: data.additionalData ? hierarchyOf(given) : null,
  }
}

const standardRate = (rate: number | null | undefined): string =>
  rate ? zavInstance.formatNumber(rate, null, { decimalPlaces: 3, withGrouping: true }) : ''

/** The third lacquer tab counts in hours. */
const tabInHours = 2

export const settings: Settings = {
  updateAddtionalData(data = {}) {
    const page = ratePage()
    // settingsOf runs to its end before anything is copied, so it still reads the former values of
    // the page.
    Object.assign(page, settingsOf(data))
    // Only a missing or empty context is filled, so that of the first set stays; the latest is in
    // currentAdditionalData.
    if (Object.keys(page.data.additionalData ?? {}).length === 0) page.data.additionalData = data.additionalData
  },

  addWordsNotAllowed2Overwrite({ valueSep }) {
    // Only a text with ";" lists words: "Aqua;" gives "aqua", "Alone" gives none.
    const pieces = (valueSep ?? '').toLowerCase().split(';')
    return pieces.length > 1 ? [...new Set(pieces.filter(Boolean))] : []
  },

  setupPlaceholder(text, active) {
    const page = ratePage()
    // Before the first update there is no currency, and the text comes back with its placeholders.
    if (!page.dataCurrency || !text.includes('{')) return text
    const names: Record<string, string | undefined> = {
      '{0}': page.dataCurrency,
      '{1}': page.dataTimeUnitName,
      '{2}': page.typeSpecificCdData?.lacquerMaterialUnitName ?? '',
      '{3}': active === tabInHours ? message('vehicleRepair.lbl.hourLong') : page.dataLacquerTimeUnitName,
      '{7}': page.manufOpelLabelLevelInfo ?? '',
      '{8}': standardRate(page.manufOpelStandartRate1),
      '{9}': standardRate(page.manufOpelStandartRate2),
    }
    // A function as replacement keeps "$&" in a value literal, and the single pass leaves braces
    // in a value alone. An empty string removes its placeholder; an unknown one such as {5} stays
    // for others to fill.
    return text.replace(/\{\d\}/g, (placeholder) => names[placeholder] ?? placeholder)
  },
}
