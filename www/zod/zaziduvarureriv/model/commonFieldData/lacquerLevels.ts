/*
 * Works out which lacquer levels can be chosen and which one a new position starts with. A list is
 * picked by method and material, then built here from the common scales or by the input helper. A
 * proposal starts from the work on the same part, is converted to the method's scale and ends with
 * a fallback for CH. Nothing is stored: everything comes from the context. The operations call
 * each other through the exported object and not through "this", which lets the field catalogues
 * pass them on as plain functions.
 */
import { message } from '../../../global/zavInstance.ts'
import type { CommonFieldData, DropdownEntry, FieldContext, RelatedPositions } from '../fields.ts'
import { hasOtherPosition, hasValue } from './form.ts'
import { convertLevel, euroLevels, isPlastic, levelForWork, manufacturerLevels } from './lacquerScales.ts'
import { hasNewPartFirst, levelConversion } from './paintScalesFormula.ts'

/**
 * The signatures come from CommonFieldData. Because lacquerLevels is declared with this type,
 * leaving out an operation is a type error.
 */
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

/** Hail damage takes the place of other work, which only goes with OK. Its own work stands in its group, and the paint may lie outside. */
function withWorkThatCounts(context: FieldContext): FieldContext {
  const { group, hail } = context.relatedPositions ?? {}
  // The copy holds nothing but the "E" inside the hail group, so an "E" or "I" outside it can't
  // set the level. For hail there is then no repair level either. Other groups pass through
  // unchanged.
  return group === 'hail' ? { ...context, relatedPositions: { E: (hail as RelatedPositions)?.E } } : context
}

/** The lacquer levels of each method, and the level of a new lacquer position. */
export const lacquerLevels: Operations = {
  getLacquerLevels(context) {
    // A position without a part counts as metal. A part without a lacquerPartType gives undefined,
    // which isPlastic also takes for metal.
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
        // Reached by methods that have levels of their own kind or none, such as cz. Callers
        // should ask hasLevels first if they don't want the user to see this.
        window.alert(`Unsupported lacquer method ${method}`)
        return null
    }
  },
  // Beware of the order of arguments: this one takes the context first, the two it chooses between
  // take the material first.
  getLacquerLevelsEuro: (context, partKind) =>
    hasNewPartFirst(context.vehicleDependentData.dataCountry)
      ? lacquerLevels.getLacquerLevelEuroACH(partKind, context)
      : lacquerLevels.getLacquerLevelsEuroDefault(partKind, context),
  // The country is needed beyond the choice of this function: for plastic the new part is index 5
  // in A and index 4 elsewhere.
  getLacquerLevelEuroACH: (partKind, { vehicleDependentData }) =>
    euroLevels(partKind, vehicleDependentData.dataCountry),
  getLacquerLevelsEuroDefault: (partKind) => euroLevels(partKind),
  getLacquerLevelsAzt: ({ inputHelper, part }, partKind) => inputHelper.getLacquerLevelsAzt(partKind, part),
  getLacquerLevelsManuf: ({ vehicleDependentData }, partKind) =>
    manufacturerLevels(partKind, vehicleDependentData.dataCountry),

  getLacquerLevelsCz(context) {
    // Without a part all three are undefined, which leads to the metal levels with neither
    // replacement nor overhaul.
    const { czType, czReplace, czOverhaul } = context.part ?? {}
    const levels = czType === 'P' ? lacquerLevels.getLacquerLevelCzPlastic : lacquerLevels.getLacquerLevelCzMetal
    return levels(context, czReplace, czOverhaul)
  },
  // The helper's first entry gives way to the manual one. Its value is an empty text because the
  // levels of this method are codes such as "R", and isManualLacquerSpain takes the empty text for
  // no level.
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
    // Here the manual entry is the number 0, since these levels are numbers. It is what
    // isManualLacquerSpain reads as no level.
    return [manualEntry(0), ...levels.slice(1)]
  },

  // The fallback for CH comes last because it fills in just where the work has given no level.
  getDefaultLacquerLevel: (context) =>
    lacquerLevels.getDefaultLacquerLevelCH(
      lacquerLevels.getDefaultLacquerLevelForReplaceAndRepair(null, context),
      context,
    ),
  getDefaultLacquerLevelForReplaceAndRepair(given, context) {
    const { part, relatedPositions, vehicleDependentData, activityRelatedData } = context
    // Without a part or its related positions there is no work to judge by, and the given level
    // goes back without conversion.
    if (!part || !relatedPositions) return given ?? null
    let level = given
    const counting = withWorkThatCounts(context)
    // Replacement goes before repair: with lacquerE 5 and lacquerI 1 and both kinds of work
    // present, the level is 5. With neither, the given level stays.
    if (hasOtherPosition(counting, 'E')) level = levelForWork(part, 'E')
    else if (hasOtherPosition(counting, 'I')) level = levelForWork(part, 'I')
    const method = activityRelatedData.getLacquerMethod()
    return lacquerLevels.convertDefaultLacquerLevel(level, part, vehicleDependentData, method)
  },
  getDefaultLacquerLevelCH(level, { vehicleDependentData, activityRelatedData }) {
    if (hasValue(level) || vehicleDependentData.dataCountry !== 'CH') return level ?? null
    // Methods that aren't listed give undefined, which becomes null: there is no proposal.
    return { azt: 1, euro: 2 }[activityRelatedData.getLacquerMethod() as string] ?? null
  },
  convertDefaultLacquerLevel(given, part, vehicleData, method) {
    if (!hasValue(given)) return null
    const level = Number.parseInt(String(given), 10)
    // These two use the vehicle's own table for the part's material. A table with 4 to 3 turns 4
    // into 3, and levels it doesn't name stay.
    if (method === 'azt' || method === 'euro') return convertLevel(level, part, vehicleData)
    // The manufacturers' scale ends at 4, and the result is used as an index below, so a 5 has to
    // be cut first. In CH the 4 then becomes 1.
    const listed = Math.min(level, 4)
    // Without a method it is on the right scale already.
    if (!method) return listed
    return levelConversion({ method, dataCountry: vehicleData.dataCountry }, isPlastic(part?.lacquerPartType))[listed]!
  },

  // The one place that knows which inputs a level opens. "S", the manual entry and an empty level
  // open none.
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
  // True where time and material have to be typed because no level describes the work. The test is
  // on falsy values on purpose: it covers null, the empty text of cz and the 0 of cesvimap.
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
