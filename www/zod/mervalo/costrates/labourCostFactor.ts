/** The wages by kind of work and level, and what else changes the cost of labour. */
import {
  checkbox,
  factorChapter,
  getTimeSystem,
  getWageProXxxx,
  handleOptimisationBodyInWhiteSuppress,
  labelText,
  ratePage,
  workKind,
  type Descriptor,
  type Factor,
  type FactorTab,
} from './costratesBase.ts'

/**
 * The order of the wage rows on the tab.
 */
const kinds = [workKind.mechanic, workKind.body, workKind.electric]

/** The first is always there: each row begins with it. */
const getLevels = (factor: Factor): number[] =>
  [1, 2, 3, 4].filter((level) => level === 1 || kinds.some((kind) => kind + level in factor))

/**
 * Gives the text for both the column heading and the caption of a wage field, so the two agree.
 */
const levelName = (level: number): string => `${labelText('lacquerLevel')} ${level}`
const pricePer = (unit: string): string => `${ratePage().dataCurrency}/${unit}`

/** A cell stays under its level also where one before it is missing. */
const inColumn = (place: number): Partial<Descriptor> => ({ inputSpan: `wageCell wageColumn${place + 1}` })

/**
 * The wage converted to the other unit goes into the span beside the field. Since `more` is spread
 * last, a caller can override any of these defaults.
 */
const wage = (tab: FactorTab, id: string, more: Partial<Descriptor>): Descriptor =>
  tab.number(id, { spanText: getWageProXxxx(tab, id), spanTextField: true, timeSystem: getTimeSystem(), ...more })

/**
 * One row for a kind of work: level 1 is the row itself, and the higher levels hang on it as
 * appendices without labels of their own.
 */
function wageRow(tab: FactorTab, kind: string, levels: number[]): Descriptor {
  // The column follows the place in the list, not the level: with levels 1, 2 and 4, level 4 has
  // place 2 and stands in wageColumn3. All levels share the rules of their kind.
  const [first, ...appendices] = levels.map((level, place) =>
    wage(tab, kind + level, {
      ...inColumn(place),
      rules: tab.rules[kind],
      inputOnly: level > 1,
      caption: `${labelText(`${kind}1`)}, ${levelName(level)}`,
    }),
  )
  // The assertion holds because getLevels keeps level 1 even for an empty factor. These keys come
  // after the spread and apply to the first field alone.
  return {
    ...first!,
    isMandatoryL: true,
    classE: 'mandatory virtualKeyboard float',
    calculationUnit: pricePer(ratePage().dataTimeUnitName),
    appendices,
  }
}

/**
 * Writes the level names into the factor under the ids of the title cells, so the factor gains
 * entries that are no wages. The columns match those of wageRow because both get the same levels.
 */
function getTitle({ factor }: FactorTab, levels: number[]): Descriptor {
  const { hasVehicleManufTimeUnit, workTimeUnitName } = ratePage()
  const spanText = hasVehicleManufTimeUnit ? pricePer(workTimeUnitName) : undefined
  const [first, ...appendices] = levels.map((level, place): Descriptor => {
    const id = workKind.title + level
    factor[id] = levelName(level)
    return { id, type: 'title', inputOnly: true, noId: true, spanText, ...inColumn(place) }
  })
  return { ...first!, appendices }
}

/**
 * Missing data and an empty object both mean no heading row.
 */
const hasTitle = ({ additionalData }: FactorTab): boolean =>
  Object.keys(additionalData.typeSpecificCdData ?? {}).length > 0

function describe(tab: FactorTab): void {
  const { dataCurrency, dataTimeUnitName } = ratePage()
  // Worked out once over all kinds, so that the heading and every wage row have the same columns.
  const levels = getLevels(tab.factor)
  tab.tabData = [
    ...(hasTitle(tab) ? [getTitle(tab, levels)] : []),
    ...kinds.map((kind) => wageRow(tab, kind, levels)),
    wage(tab, 'dentWage', { calculationUnit: pricePer(dataTimeUnitName) }),
    tab.number('wageSvs1', { isMandatoryL: true }),
    tab.number('wageSvs2'),
    tab.number('wageSvs3'),
    checkbox('dentsCountInProtocol'),
    checkbox('isSuppressCavityProtection'),
    tab.number('preparationAndSetupTimePercent'),
    checkbox('caravanFrameworkUsed'),
    tab.number('discount'),
    tab.number('discountBiw'),
    tab.number('labourLumpSum', { calculationUnit: dataCurrency }),
  ]
}

/**
 * Works on the rendered rows, so it can only run once they exist. Optional chaining skips a row
 * that is not there.
 */
function wire(tab: FactorTab): void {
  handleOptimisationBodyInWhiteSuppress(tab.prefix)
  // A phone has no headings over the converted wages.
  const rows = tab.row('mechanicWage1')?.parentElement
  // JSON.stringify adds the quotes that a CSS string needs, as in " EUR/WU". Set on the parent of
  // the row, the property is inherited by the rows beside it.
  rows?.style.setProperty('--converted-wage-unit', JSON.stringify(` ${pricePer(ratePage().workTimeUnitName)}`))
  const { canShowPreparationAndSetupTimePercent } = tab.additionalData
  // Only the row is hidden; the value in its field stays and is still gathered.
  tab.row('preparationAndSetupTimePercent')?.toggleAttribute('hidden', !canShowPreparationAndSetupTimePercent)
}

export const labourCostFactor = factorChapter('LabourCostFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.labourCostFactor': typeof labourCostFactor
  }
}
