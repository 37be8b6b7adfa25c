/** Which fields of paint rate, material and factors a calculation shows. */
import type { Calculation } from '../../case/calculationsService.ts'
import type { LacquerLevelData } from '../../entities/lacquerLevels.ts'
import { allowanceCodes, type PaintAllowanceCollection } from '../../entities/paintAllowances.ts'
import { choice, codeAt, number, repair, select, slider, toggle, valueAt, when, type Field } from './fields.ts'
import type { ListName } from './optionLists.ts'

/**
 * Code 1 means that the paint rate includes the material. Then the material fields disappear and
 * the surcharge for special paint is disabled.
 */
export const paintMaterialPath = choice('selLacquerManufacturer')
/**
 * Code 1 stands for a lump sum, anything else for labour by time.
 */
const labourTypePath = choice('selLacquerManufacturerSeparatedLabour')
const lumpSumTypePath = choice('selLacquerManufacturerSeparatedMaterialLumpsum')

/** By paint material (separate, included), then by labour (by time, lump sum). */
const paintRates = [
  ['repair_wages/lacquer', repair('lacquerWorkFlatrate')],
  ['repair_wages/lacquerFree', repair('lacquerCompleteFlatrate')],
]

/**
 * Shows one rate field, whose path depends on both choices above it. Each combination has a field
 * of its own, so a rate typed under one is not overwritten under another.
 */
export function paintRateFields(calculation: Calculation): Field[] {
  const [material = 0, labour = 0] = [codeAt(calculation, paintMaterialPath), codeAt(calculation, labourTypePath)]
  // Material 1 with labour 1 leads to lacquerCompleteFlatrate, material 0 with labour 1 to
  // lacquerWorkFlatrate. A code outside the table falls back to the ordinary paint wage.
  const path = paintRates[material]?.[labour] ?? 'repair_wages/lacquer'
  const standard = material === 1 ? 'calculation.rates.standardIfAny' : 'calculation.rates.standard'
  const standsIn = labour === 1 ? 'calculation.rates.noPaintRate' : standard
  // An empty rate tells what counts in its place. Zero is treated as empty here, unlike in
  // levelFields, where only null brings the hint.
  const hint = valueAt(calculation, path) ? undefined : standsIn
  return [
    select('PaintMaterial', paintMaterialPath, 'paintMaterial'),
    select('PaintLabour', labourTypePath, 'paintSeparateLabour'),
    number('PaintRate', path, labour === 1 ? 'amount' : 'wage', { hint }),
  ]
}

/**
 * Each method keeps its choice under its own path and with its own list. A method that is not in
 * here has no material fields at all.
 */
const materialChoices: Record<string, [path: string, list: ListName] | undefined> = {
  manufacturer: [choice('selLacquerManufacturerSeparatedMaterial'), 'paintMaterialManufacturer'],
  azt: [choice('selLacquerAztSeparated'), 'paintMaterialAZT'],
  euro: [choice('selLacquerEuroSeparatedMaterial'), 'paintMaterialEurolack'],
}

/** Where a calculation says how the material is charged under this method. */
export const materialPathOf = (method: string): string | undefined => materialChoices[method]?.[0]

/**
 * The manufacturer's method has a single preparation time; the others have one for sheet metal and
 * one for plastic. Only the one for metal is paired with it when the method changes.
 */
const leadTimeOfMaker = repair('lacquerLeadTimePercentage')
const leadTimeOfMetal = repair('lacquerLeadTimeMetal')

/** The server moves these to another method, which has them under other names. */
export const pathsMovedTo = (method: string): string[] =>
  [materialPathOf(method), method === 'manufacturer' ? leadTimeOfMaker : leadTimeOfMetal].filter(
    (path) => path !== undefined,
  )

/**
 * What the field functions need to know about one method. That method may differ from the one in
 * the calculation, because paintChoice also builds this for a method that is only being
 * considered; so go by `method` and not by the calculation's own.
 */
export interface Painting {
  calculation: Calculation
  /** The code of the paint method. */
  method: string
  /** That of the paint type, or an empty text. */
  type: string
  /**
   * Set for both kinds, the imported one and the Qapter one. Such a calculation gets no choice of
   * the material price.
   */
  isAxCalculation: boolean
  currency: string
  /** Those of the chosen paint type. */
  lacquerLevelData?: LacquerLevelData
  /**
   * Present even when no paint type is chosen, whereas the level data may be missing.
   */
  paintAllowanceCollection: PaintAllowanceCollection
}

/** For each level by itself, and what is added once. No body shop names them. */
const ownMaterialPrices = ['lacquerMaterialConstant', ...[1, 2, 3, 4].map((level) => `lacquerLevelPrice${level}`)]

/** They count only under the method of the manufacturers. */
export const hasOwnMaterialPrices = (calculation: Calculation): boolean =>
  valueAt(calculation, repair('lacquerMethod')) === 'manufacturer' &&
  ownMaterialPrices.some((name) => (valueAt(calculation, repair(name)) ?? '') !== '')

const listed = 'calculation.rates.listedMaterial'

/**
 * Gives the manufacturer's material prices: first the one added once, if the group names a field
 * for it, then one for each level. Without level data, as before a paint type is chosen, there are
 * none.
 */
function levelFields({ type, lacquerLevelData: group, paintAllowanceCollection, currency }: Painting): Field[] {
  if (!group) return []
  // Each field carries the code of its paint, which tells apart fields that share a path between
  // two paints.
  const price = (label: string, name: string, unit: string): Field => ({
    kind: 'number',
    label,
    path: repair(name),
    unit: { text: unit },
    min: 0,
    paint: type,
  })
  const aquaPremium = paintAllowanceCollection.aquaPremiumSelected()
  // The group's price uses its own unit, or the currency if it has none. A level joins both: EUR
  // and a unit of m² give EUR/m². Only a level whose value is null is marked as taken from the
  // list, so a typed 0 shows no hint.
  return [
    ...when(group.data.field_name, price(group.getLabel(), group.data.field_name, group.data.unit || currency)),
    ...group.getLacquerLevels().map((level) => ({
      ...price(level.getLabel(aquaPremium), level.data.field_name, `${currency}/${level.data.unit}`),
      hint: level.data.value === null ? listed : undefined,
    })),
  ]
}

/**
 * Must have an entry for every method in materialChoices, since materialFields calls it without
 * checking.
 */
const listedMaterial: Record<string, (painting: Painting) => Field[]> = {
  manufacturer: levelFields,
  azt: () => [number('MaterialIndexByAZT', repair('lacquerMaterialIndex'), 'none')],
  euro: () => [
    number('MaterialIndexByEurolack', repair('lacquerMaterialIndex'), 'none'),
    number('materialChargePerPoint', repair('lacquerMaterialChargePerPoint'), 'perPoint', {
      hint: 'calculation.rates.usualPoint',
    }),
  ],
}

/**
 * Reads the choice of the painting's own method, so that it can also be asked about a method that
 * is not chosen yet.
 */
export const isMaterialLumpSum = ({ calculation, method }: Painting): boolean =>
  codeAt(calculation, materialPathOf(method) ?? '') === 1

/** Nothing while the paint rate includes the material. */
export function materialFields(painting: Painting, isLumpSum = isMaterialLumpSum(painting)): Field[] {
  const { calculation, method, isAxCalculation } = painting
  // For an unknown method both are undefined, and the next line ends with no fields.
  const [path, list] = materialChoices[method] ?? []
  if (!path || !list || codeAt(calculation, paintMaterialPath) === 1) return []
  // Code 1 asks for an amount, any other for a percentage. They are kept in separate fields, so
  // switching between them overwrites neither.
  const lumpSum = [
    select('LumpSumType', lumpSumTypePath, 'paintLumpSumMaterialType', 0),
    codeAt(calculation, lumpSumTypePath) === 1
      ? number('LumpSumMaterial', repair('lacquerMaterialFlatrate'), 'amount', { hint: listed })
      : number('LumpSumMaterial', repair('lacquerMaterialPercentage'), 'percent', { hint: listed }),
  ]
  // For an Ax calculation only the choice itself is left out; the fields that follow from it are
  // still shown.
  return [
    ...when(!isAxCalculation, select('MaterialPrice', path, list, 0)),
    ...(isLumpSum ? lumpSum : listedMaterial[method]!(painting)),
  ]
}

/**
 * Under azt and euro these two exclude each other. The manufacturer's method offers only the
 * first, without that restriction.
 */
const [removed, undercoat] = [repair('lacquerWithForcedDisassembly'), repair('lacquerDismountedPrelacquer')]
const sampleSheets = slider('PaintToneAdaptSample', 'lacquerAdjustmentExemplarySheets', 6)
const secondColour = toggle('SurchargeForSecondColor', repair('lacquerAdditionTwoColor'))

/** A switch that is on can always be turned off, so that a record with both on is no dead end. */
function dismountingFields(calculation: Calculation): Field[] {
  // With `removed` on and `undercoat` off, the second is excluded, while the first stays free to
  // be turned off.
  const isExcluded = (path: string, other: string): boolean =>
    !valueAt(calculation, path) && Boolean(valueAt(calculation, other))
  return [
    toggle('PaintingAssemblyPartsWhenRemoved', removed, isExcluded(removed, undercoat)),
    toggle('ApplyingUndercoatPaintWhenRemoved', undercoat, isExcluded(undercoat, removed)),
    toggle('PaintingPlasticPartsWhenFitted', repair('lacquerPlasticMounted')),
  ]
}

function preparationFields(calculation: Calculation): Field[] {
  // The surcharge is disabled but stays visible, with a hint that gives the reason.
  const isMaterialIncluded = codeAt(calculation, paintMaterialPath) === 1
  return [
    number('PreparationTimeForSheetMetal', leadTimeOfMetal, 'percent'),
    number('PreparationTimeForPlasticParts', repair('lacquerLeadTimePlastic'), 'percent'),
    number('SurchargeForSpecialPaint', repair('specialLacquerAward'), 'amount', {
      disabled: isMaterialIncluded,
      hint: isMaterialIncluded ? 'case.edit.calculations.choices.MaterialIncluded' : undefined,
    }),
    number('DisposalCost', repair('lacquerDisposalCosts'), 'percent'),
  ]
}

/**
 * Functions and not fixed lists, because some fields depend on the calculation or on the paint
 * type at the time of the call.
 */
const factors: Record<string, ((painting: Painting) => Field[]) | undefined> = {
  // The switches come from the allowances of the paint type, so they change with it. The one for
  // sample sheets is filtered out because it appears as a slider at the end, and would otherwise
  // be offered twice.
  manufacturer: ({ paintAllowanceCollection: allowances }) => [
    number('PreparationTime', leadTimeOfMaker, 'percent'),
    ...allowances
      .getPaintAllowances()
      .filter(({ data }) => data.lacquer_allowance_code !== allowanceCodes.sampleSheets)
      .map(({ data }): Field => ({
        kind: 'switch',
        label: data.lacquer_allowance_value,
        path: repair(data.field_name),
      })),
    toggle('PaintingAssemblyPartsWhenRemoved', removed),
    ...when(allowances.paintToneAdaptSampleAllowance(), sampleSheets),
  ],
  // The slider for mixing colours passes 6 here and 1 under euro, so it cannot be shared as the
  // one for sample sheets is.
  azt: ({ calculation }) => [
    ...preparationFields(calculation),
    ...dismountingFields(calculation),
    secondColour,
    slider('PaintToneAdaptMixDevice', 'lacquerAdjustmentMixingColours', 6),
    sampleSheets,
    slider('MaskingWorkPlasticComponentsRemoved', 'lacquerCoveringDismountedPlastic', 10),
  ],
  // Reduced preparation time, scaffolding, bonded glass and matt black frames are offered here
  // alone. Their values have no field under the other two methods.
  euro: ({ calculation }) => [
    ...preparationFields(calculation),
    ...dismountingFields(calculation),
    toggle('ReducedPrepTime', repair('lacquerReducedLeadTime')),
    toggle('FrameworkUse', repair('lacquerWithRack')),
    secondColour,
    slider('PaintToneAdaptMixDevice', 'lacquerAdjustmentMixingColours', 1),
    sampleSheets,
    slider('MaskingWorkBondedGlass', 'lacquerCoveringPanes', 10, 1),
    slider('MaskingWorkPlasticComponentsRemoved', 'lacquerCoveringDismountedPlastic', 10, 1),
    slider('NumberOfMatBlackWindowFrames', 'lacquerMattBlackWindowFrames', 4, 1),
  ],
}

/**
 * A method without an entry has no factors and gives an empty list.
 */
export const factorFields = (painting: Painting): Field[] => factors[painting.method]?.(painting) ?? []
