/** The tab of the AZT lacquer method. */
import { get3or4LayerModeElements, wireLayerMode } from './aztLacquerFactor/layerMode.ts'
import {
  addMandatory,
  checkbox,
  lacquerTab,
  mode,
  paintAllowance,
  select,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
} from './costratesBase.ts'
import {
  additionCount,
  additionRow,
  chargeAccordion,
  conditionRows,
  countRows,
  flatMaterialRows,
  getColorList,
  getLacquerType,
  isChosen,
  listFor,
  materialHeading,
  modeOption,
  pearlSurcharge,
  preparationRows,
  surchargesHeading,
  takeBounds,
  tiedNumber,
  typeRows,
  wageInclMaterialRows,
  wageRows,
  wireSupplements,
  wireTypeWithPearl,
  type Option,
} from './lacquerCommon.ts'

const { paintToneAdaptMixDevice: byMixing, paintToneAdaptSample: bySample } = paintAllowance
const perPoint: Option = ['materialMode', mode.perPoint]

/** The second count has a row to itself, but is inherited and locked with the additions. */
function additionRows(tab: FactorTab, model: LacquerModel): Descriptor[] {
  // Each count is tied to its own addition: the mixes to byMixing, the sheets to bySample. The
  // mixes stand in the row of the additions, the sheets in the title row below. Both are named in
  // includeChanges, each with the default 1, so that inheriting the additions takes them along.
  const mixes = additionCount(tab, 'colourMixCounter', byMixing)
  const sheets = additionCount(tab, 'exemplarySheets', bySample)
  return [
    additionRow(tab, model, {
      appendices: [mixes],
      includeChanges: [
        { id: mixes.id, active_val: byMixing.active_val, defaultValue: 1 },
        { id: sheets.id, active_val: bySample.active_val, defaultValue: 1 },
      ],
      hierarchyDependendant: 'placeHolder_addition',
    }),
    { id: 'placeHolder_addition', type: 'title', inputOnly: true, appendices: [sheets] },
  ]
}

function perPointRow(tab: FactorTab, model: LacquerModel): Descriptor {
  // Decides whether the index and the data set are required. With a flat rate for the material
  // both may stay empty.
  const isPerPoint = isChosen(tab, perPoint)
  const appendices = [tiedNumber(tab, 'materialIndex', isPerPoint, { isMandatoryL: isPerPoint })]
  // Only the number 1 offers the data sets; otherwise aztDataset keeps its value, even null. An
  // unset one is offered as 1, and the select is put in front of the index.
  if (model.hasAztDatasetCounts === 1) {
    tab.offer('aztDataset', listFor(tab, model.aztDatasetCounts), tab.factor.aztDataset ?? 1)
    appendices.unshift(
      select('aztDataset', { withoutNoValOption: true, isMandatoryL: isPerPoint, classE: addMandatory(isPerPoint) }),
    )
  }
  return modeOption(tab, 'repairWageLacquerMaterialPerPointAZT', perPoint, {
    appendices,
    includeChanges: [{ id: 'materialIndex', hasMandatoryLabel: true }],
  })
}

function describe(tab: FactorTab, model: LacquerModel): void {
  // The limits come with the rates: a materialIndexMax of 120 refuses 130. They are taken before
  // the rows for these numbers are described.
  for (const property of ['materialIndex', 'pearlEffectSurchargePercent', 'disposalCostPercent'])
    takeBounds(tab, property)
  // The rows for charging wage and material apart, each with its own discount. The list below has
  // one wage that includes the material, with one discount; the accordion gets both.
  const separately = [
    ...wageRows(tab, 'euroAztWageModePerHour'),
    tab.number('discountWage', { msgKey: 'discount' }),
    materialHeading(),
    perPointRow(tab, model),
    ...flatMaterialRows(tab),
    tab.number('materialSpecialLacquer'),
    tab.number('discountMaterial', { msgKey: 'discount' }),
  ]
  const together = [...wageInclMaterialRows(tab), tab.number('discountWageInclMaterial', { msgKey: 'discount' })]
  // Depends on the current type; the rows go in right behind the first type row. For a type in
  // neither layer list, such as 2 in the tests, the list is empty and nothing is inserted.
  const layers = get3or4LayerModeElements(getLacquerType(tab, model), model)
  tab.tabData = [
    ...typeRows(tab, model, { appendices: [pearlSurcharge(tab)] }).toSpliced(1, 0, ...layers),
    ...additionRows(tab, model),
    ...getColorList(tab, model),
    chargeAccordion(tab, separately, together),
    surchargesHeading(),
    ...preparationRows(tab),
    tab.number('disposalCostPercent'),
    checkbox('isSurchargeForSecondColor'),
    ...countRows(tab, model),
    ...conditionRows(tab),
  ]
}

function wire(tab: FactorTab, model: LacquerModel): void {
  wireTypeWithPearl(tab, model)
  wireLayerMode(tab, model)
  wireSupplements(tab)
}

/**
 * The two functions are handed over, not called here; lacquerTab joins them to the rates kept
 * under this name.
 */
export const aztLacquerFactor = lacquerTab('AztLacquerFactor', describe, wire)

/**
 * Adds the tab to the typed list of modules, under the name it is loaded by. This is a type only
 * and registers nothing at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.aztLacquerFactor': typeof aztLacquerFactor
  }
}
