import { message } from '../../../global/zavInstance.ts'
import type { CommonFieldData, DropdownEntry, FieldContext } from '../fields.ts'
import type { Maybe } from '../records.ts'
import { hasOtherPosition, hasValue } from './form.ts'

const isPlastic = (lacquerPartType: Maybe<string>): boolean => ['0', 'E', 'H'].includes(lacquerPartType ?? '')

/** Ends of the levels' text keys, from "no paint" to the new part. */
const metal = ['0', '1', '2.metal', '3.metal', '4.metal']
const euroPlastic = ['0', '1', '2.plastic', '3.plastic', '4.plastic', '5.plastic']
const manufacturerPlastic = ['0', '1', '2.manuf.plastic', '3.manuf.plastic', '4.manuf.plastic']

/** Switzerland and Austria count a new part as level 1, and the other levels from there. */
const newPartFirst = (levels: readonly string[], newPart = 4): string[] => [
  levels[0]!,
  levels[newPart]!,
  ...levels.filter((_, level) => level > 0 && level !== newPart),
]
const hasNewPartFirst = ({ vehicleDependentData }: FieldContext): boolean =>
  ['CH', 'A'].includes(vehicleDependentData.dataCountry)

const numbered = (textKeys: readonly string[]): DropdownEntry[] =>
  textKeys.map((textKey, level) => [
    level,
    `${level} / ${message(`zozavarudu.lbl.extentOfDamage.dataGrid.lacquerLevel.${textKey}`)}`,
  ])

type Operations = Pick<
  CommonFieldData,
  | 'getLacquerLevels'
  | 'getLacquerLevelsEuro'
  | 'getLacquerLevelEuroACH'
  | 'getLacquerLevelsEuroDefault'
  | 'getLacquerLevelsAzt'
  | 'getLacquerLevelsManuf'
  | 'getLacquerLevelsCz'
  | 'getLacquerLevelCzMetal'
  | 'getLacquerLevelCzPlastic'
  | 'getLacquerLevelsCesvimap'
  | 'getDefaultLacquerLevel'
  | 'getDefaultLacquerLevelForReplaceAndRepair'
  | 'getDefaultLacquerLevelCH'
  | 'convertDefaultLacquerLevel'
  | 'getVisibleFieldsForCz'
  | 'isManualLacquerSpain'
>

/** The first choice where time and material may be entered instead of a level. */
const manualEntry = (value: string | number): DropdownEntry => [value, message('zozavarudu.lbl.manualPaint')]

/** The lacquer levels of each method, and the level of a new lacquer position. */
export const lacquerLevels: Operations = {
  getLacquerLevels(context) {
    const partKind = context.part ? context.part.lacquerPartType : 'M'
    const method = context.activityRelatedData.getLacquerMethod()
    switch (method) {
      case 'euro':
        return lacquerLevels.getLacquerLevelsEuro(context, partKind)
      case 'azt':
        return lacquerLevels.getLacquerLevelsAzt(context, partKind)
      case 'manufacturer':
        return lacquerLevels.getLacquerLevelsManuf(context, partKind)
      default:
        window.alert(`Unsupported lacquer method ${method}`)
        return null
    }
  },
  getLacquerLevelsEuro: (context, partKind) =>
    hasNewPartFirst(context)
      ? lacquerLevels.getLacquerLevelEuroACH(partKind, context)
      : lacquerLevels.getLacquerLevelsEuroDefault(partKind, context),
  getLacquerLevelEuroACH(partKind, { vehicleDependentData }) {
    if (!isPlastic(partKind)) return numbered(newPartFirst(metal))
    return numbered(newPartFirst(euroPlastic, vehicleDependentData.dataCountry === 'A' ? 5 : 4))
  },
  getLacquerLevelsEuroDefault: (partKind) => numbered(isPlastic(partKind) ? euroPlastic : metal),
  getLacquerLevelsAzt: ({ inputHelper, part }, partKind) => inputHelper.getLacquerLevelsAzt(partKind, part),
  getLacquerLevelsManuf(context, partKind) {
    const levels = isPlastic(partKind) ? manufacturerPlastic : metal
    return numbered(hasNewPartFirst(context) ? newPartFirst(levels) : levels)
  },

  getLacquerLevelsCz(context) {
    const { czType, czReplace, czOverhaul } = context.part ?? {}
    const levels = czType === 'P' ? lacquerLevels.getLacquerLevelCzPlastic : lacquerLevels.getLacquerLevelCzMetal
    return levels(context, czReplace, czOverhaul)
  },
  getLacquerLevelCzMetal: ({ inputHelper }, isReplace, isOverhaul) => [
    manualEntry(''),
    ...inputHelper.getLacquerLevelCzMetal(isReplace, isOverhaul).slice(1),
  ],
  getLacquerLevelCzPlastic: ({ inputHelper }, isReplace, isOverhaul) => [
    manualEntry(''),
    ...inputHelper.getLacquerLevelCzPlastic(isReplace, isOverhaul).slice(1),
  ],
  getLacquerLevelsCesvimap({ inputHelper, part }) {
    const levels = inputHelper.getLacquerLevelsCesviMap(part?.cesviType, part?.cesviPlastic, part?.cesviPos)
    return [manualEntry(0), ...levels.slice(1)]
  },

  getDefaultLacquerLevel: (context) =>
    lacquerLevels.getDefaultLacquerLevelCH(
      lacquerLevels.getDefaultLacquerLevelForReplaceAndRepair(null, context),
      context,
    ),
  getDefaultLacquerLevelForReplaceAndRepair(given, context) {
    const { part, relatedPositions, vehicleDependentData, activityRelatedData } = context
    if (!part || !relatedPositions) return given ?? null
    let level = given
    if (hasOtherPosition(context, 'E')) level = part.lacquerE ?? 4
    else if (hasOtherPosition(context, 'I')) level = part.lacquerI ?? 2
    const method = activityRelatedData.getLacquerMethod()
    return lacquerLevels.convertDefaultLacquerLevel(level, part, vehicleDependentData, method)
  },
  getDefaultLacquerLevelCH(level, { vehicleDependentData, activityRelatedData }) {
    if (hasValue(level) || vehicleDependentData.dataCountry !== 'CH') return level ?? null
    return { azt: 1, euro: 2 }[activityRelatedData.getLacquerMethod() as string] ?? null
  },
  convertDefaultLacquerLevel(given, part, vehicleData, method) {
    if (!hasValue(given)) return null
    const level = Number.parseInt(String(given), 10)
    if (method !== 'azt' && method !== 'euro') return Math.min(level, 4)
    const { lacquerLevelConvPlastic, lacquerLevelConvMetal } = vehicleData
    const conversion = isPlastic(part?.lacquerPartType) ? lacquerLevelConvPlastic : lacquerLevelConvMetal
    return conversion?.[level] ?? level
  },

  getVisibleFieldsForCz({ getFieldValue }) {
    switch (getFieldValue('lacquerLevelCz')) {
      case 'R':
        return ['surface', 'scratchLength']
      case 'SI':
      case 'SN':
        return ['finishReplace']
      case 'RP':
        return ['finishOverhaul', 'surface', 'scratchLength']
      default:
        return []
    }
  },
  isManualLacquerSpain({ part, getFieldValue, activityRelatedData }) {
    switch (activityRelatedData.getLacquerMethod()) {
      case 'cz':
        return !part?.czType || !getFieldValue('lacquerLevelCz')
      case 'cesvimap':
        return !part?.cesviType || !getFieldValue('lacquerLevelCesvi')
      case 'fullyManual':
        return true
      default:
        return false
    }
  },
}
