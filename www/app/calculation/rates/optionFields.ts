/** Which options, surcharges and deductions a calculation shows. */
import type { Calculation } from '../../case/calculationsService.ts'
import { labelKey } from '../../parties/bodyShops/rateFields.ts'
import { exchangeRates, takenIn } from '../bodyShopOptionsFormula.ts'
import { choice, codeAt, number, repair, select, text, toggle, valueAt, when, type Field } from './fields.ts'
import type { ListName } from './optionLists.ts'
import { hasOwnMaterialPrices, materialPathOf, paintMaterialPath, type Painting } from './paintFields.ts'

export function generalFields(calculation: Calculation): Field[] {
  const glass = repair('indicatorIsGlassCalculation')
  return [
    toggle('separateGlassCalculation', glass),
    toggle('glassCalcWithoutLabor', repair('indicatorGlassCalculationWithoutWork'), !valueAt(calculation, glass)),
    toggle('printETN', choice('printETN')),
    toggle('equipment.print_all_equipment', choice('printAllEquipment')),
    {
      kind: 'radio',
      label: text('equipment'),
      path: choice('equipmentPrintOption'),
      list: 'equipmentPrintOption',
      unset: 'HIDE',
    },
  ]
}

const partsCorrection = number('surchargeDiscount', repair('partsCorrection'), 'percent', {
  min: -100,
  hint: 'calculation.options.minus',
})

function sparePartRows(calculation: Calculation): Field[][] {
  const type = codeAt(calculation, repair('consumablesType'))
  return [
    [partsCorrection],
    [
      select('smallSpareParts', repair('consumablesType'), 'consumablesType'),
      ...when(type === 1, number('smallSparePartsShare', repair('consumablesPercentage'), 'percent', { max: 100 })),
      ...when(type === 2, number('smallSparePartsShare', repair('consumablesWagePercentage'), 'percent', { max: 100 })),
      ...when(
        type === 0,
        number('smallSparePartsAmount', repair('consumablesFlatAmount'), 'amount', {
          hint: 'calculation.rates.shareOfParts',
        }),
      ),
    ],
  ]
}

const procurementFields = [
  number('procurementCostSpareParts', repair('procurementCosts'), 'amount', { hint: 'calculation.rates.forNewPart' }),
  number('procurementCostBodyInWhite', repair('procurementCostsBodyInWhite'), 'amount', {
    hint: 'calculation.rates.forNewShell',
  }),
  number('procurementCostStraighteningBracket', repair('procurementCostsAlignmentBrackets'), 'amount', {
    hint: 'calculation.rates.forShellWork',
  }),
  number('procurementCostStraighteningBracketSetRental', repair('rentingCostsAlignmentBrackets'), 'amount', {
    hint: 'calculation.rates.forShellWork',
  }),
  number('vehicleTransferCosts', 'vehicle_transfer_costs', 'amount', { hint: 'calculation.rates.forPainting' }),
]

/** Something that is taken off: how it is given, which also names it, and the fields of its percentage and its amount. */
type Reduction = [label: string, list: ListName, type: string, percent: string, amount: string]

const [inPercent, asAmount] = [0, 1]
const [singleItems, oneTotal] = [1, 2]

const newForOldScope = select('NfOScope', choice('selNFOSingleTotal'), 'selNFOSingleTotal')
const discountScope = select('DiscountScope', choice('selDiscountSingleTotal'), 'selDiscountSingleTotal')

/** Who enters a lump sum can have taken the same off single parts, or a colleague has. */
const addedIf = (isAdded: boolean | undefined) => (isAdded ? { hint: 'calculation.deduction.added' } : {})

function reductionFields(calculation: Calculation, own: Reduction, unchosen?: number): Field[] {
  const [label, list, type, percent, amount] = own
  const code = codeAt(calculation, choice(type)) ?? unchosen
  const details = addedIf(isTakenOff(calculation, own) && isBesideParts(calculation, own))
  return [
    select(label, choice(type), list, unchosen),
    ...when(code === inPercent, number('choices.Percentage', repair(percent), 'percent', { max: 100, ...details })),
    ...when(code === asAmount, number('amountWithoutTax', repair(amount), 'amount', details)),
  ]
}

const totalNewForOld: Reduction = ['NfO', 'appreciationType', 'selTotalNFO', 'totalNFOPercent', 'totalNFOAmount']
const singleNewForOld: Reduction[] = [
  ['NfOPaint', 'selLacquerNFO', 'selLacquerNFO', 'lacquerNFOPercent', 'lacquerNFOAmount'],
  ['NfOSpareParts', 'selPartsNFO', 'selPartsNFO', 'partsNFOPercent', 'partsNFOAmount'],
]

/** Of new for old: single parts have some of their own, or all parts or the painting as well as the total. */
const isBesideParts = (calculation: Calculation, own: Reduction): boolean =>
  own === totalNewForOld
    ? Boolean(calculation.has_worn_parts) || singleNewForOld.some((item) => isTakenOff(calculation, item))
    : singleNewForOld.includes(own) && Boolean(calculation.has_worn_parts)

const discount = (label: string, list: ListName, type: string, field: string): Reduction => [
  label,
  list,
  `selAppreciation${type}`,
  `${field}DiscountPercentage`,
  `${field}DiscountAmount`,
]
const totalDiscount: Reduction = [
  'DiscountTotal',
  'discountType',
  'selDiscount',
  'discountPercentage',
  'discountAmount',
]
/** By paint material: separate, included. */
const paintDiscounts: Reduction[][] = [
  [
    discount('Discountpaintmaterial', 'appreciationTypePaintMaterial', 'LacquerMaterial', 'lacquerMaterial'),
    discount('DiscountPaintRate', 'appreciationTypePaint', 'LacquerWages', 'lacquerWage'),
  ],
  [
    [
      'DiscountPaintIncludingMaterial',
      'appreciationTypePaintRateInclMaterial',
      'selAppreciationLacquerComplete',
      'lacquerPaintWorkDiscountPercentage',
      'lacquerCompleteDiscountAmount',
    ],
  ],
]
const otherDiscounts = [
  discount('DiscountSpareParts', 'appreciationTypeSpareParts', 'Parts', 'parts'),
  discount('DiscountLaborRates', 'appreciationTypeLabour', 'Wages', 'repairWage'),
]

const discountsOf = (calculation: Calculation): Reduction[] => [
  ...(paintDiscounts[codeAt(calculation, paintMaterialPath) ?? -1] ?? []),
  ...otherDiscounts,
]

/** What was entered for the other side of the choice between one total and single items waits there. */
function isSetAside(calculation: Calculation, own: Reduction): boolean {
  const isNewForOld = own === totalNewForOld || singleNewForOld.includes(own)
  const code = codeAt(calculation, (isNewForOld ? newForOldScope : discountScope).path)
  return code !== undefined && code !== (own === totalNewForOld || own === totalDiscount ? oneTotal : singleItems)
}

function isTakenOff(calculation: Calculation, own: Reduction): boolean {
  const [, , type, percent, amount] = own
  const name = codeAt(calculation, choice(type)) === asAmount ? amount : percent
  return Boolean(Number(valueAt(calculation, repair(name)))) && !isSetAside(calculation, own)
}

/** Those by which something is taken off, by their names. */
export const reductionsIn = (calculation: Calculation): string[] =>
  [totalNewForOld, ...singleNewForOld, totalDiscount, ...discountsOf(calculation)]
    .filter((own) => isTakenOff(calculation, own))
    .map(([, , type]) => type)

/**
 * Discounts on paint that count only while its material is charged in the other way, by their labels. Under the paint methods of some
 * countries one can hold for labour and material.
 */
export function discountsLeftOut({ calculation, method }: Pick<Painting, 'calculation' | 'method'>): string[] {
  if (!materialPathOf(method)) return []
  const material = codeAt(calculation, paintMaterialPath) ?? 0
  return paintDiscounts
    .flatMap((discounts, code) => (code === material ? [] : discounts))
    .filter((own) => isTakenOff(calculation, own))
    .map(([label]) => text(label))
}

/** Discounts on single parts are known by their sum alone, to which a discount in place of the surcharge on parts belongs. */
const hasDiscountOnParts = (calculation: Calculation): boolean =>
  Number(calculation.result_discount_net) > 0 && !(Number(valueAt(calculation, partsCorrection.path)) < 0)

/**
 * What was entered beside the rates of a body shop, or over them, by its labels. It stays when another shop is chosen, although it may have been agreed on with
 * the former one. So do prices for paint material, also when the first shop is chosen.
 */
export function enteredBesideShop(calculation: Calculation): string[] {
  const taken = takenIn(calculation)
  const material = hasOwnMaterialPrices(calculation) ? [text('PaintMaterial')] : []
  if (taken.length === 0) return material
  const ofShop = new Set(exchangeRates({ ...calculation }, {}).map(([path]) => path))
  const isOwn = ({ path }: Field): boolean => Boolean(Number(valueAt(calculation, path))) && !ofShop.has(path)
  const hasWages = taken.some(({ path }) => path.startsWith('repair_wages/') && !ofShop.has(path))
  const wages = hasWages ? ['calculation.rates.wages'] : []
  const hasDiscount =
    hasDiscountOnParts(calculation) ||
    [totalDiscount, ...discountsOf(calculation)].some((own) => isTakenOff(calculation, own))
  const discounts = hasDiscount ? [text('Discounts')] : []
  const surcharge = isOwn(partsCorrection) ? [labelKey('SurchargeDiscount')] : []
  return [
    ...wages,
    ...material,
    ...surcharge,
    ...discounts,
    ...procurementFields.filter(isOwn).map(({ label }) => label),
  ]
}

/** Without a choice, as when both were entered on the web, those show that are `entered`. */
function reductionRows(
  calculation: Calculation,
  scope: Field,
  [total, ...items]: [Reduction, ...Reduction[]],
  entered: ReadonlySet<string>,
  unchosenItem?: number,
): Field[][] {
  const isChosen = codeAt(calculation, scope.path) !== undefined
  const isShown = (own: Reduction): boolean => (isChosen ? !isSetAside(calculation, own) : entered.has(own[2]))
  const rowOf = (own: Reduction) => reductionFields(calculation, own, own === total ? inPercent : unchosenItem)
  return [[scope], ...[total, ...items].filter(isShown).map(rowOf)]
}

const bettermentUse = select('AppreciationNet', choice('selValueImprovement'), 'valueImrovementType')
const onlyStated = 1
export const isBettermentDeducted = (calculation: Calculation): boolean =>
  codeAt(calculation, bettermentUse.path) !== onlyStated

function lumpSum(calculation: Calculation, label: string, name: string, isInParts: boolean | undefined): Field {
  const path = repair(name)
  return number(label, path, 'amount', addedIf(isInParts && Boolean(Number(valueAt(calculation, path)))))
}
const bettermentOf = (calculation: Calculation): Field => {
  const isInParts = calculation.has_worn_parts && isBettermentDeducted(calculation)
  return lumpSum(calculation, 'AppreciationAmount', 'totalValueImprovementAmount', isInParts)
}
const earlierDamageOf = (calculation: Calculation): Field =>
  lumpSum(calculation, 'preExistingDamageAmount', 'totalPredamageAmount', calculation.has_damaged_parts)

/** By their titles. The fields of a row stand side by side. */
export const optionSections = (
  calculation: Calculation,
  entered: ReadonlySet<string> = new Set(reductionsIn(calculation)),
): Record<string, Field[][]> => ({
  [text('sparePartFactors')]: sparePartRows(calculation),
  [text('procurementCost')]: procurementFields.map((field) => [field]),
  [text('NewForOld')]: reductionRows(
    calculation,
    newForOldScope,
    [totalNewForOld, ...singleNewForOld],
    entered,
    inPercent,
  ),
  [text('Discounts')]: reductionRows(calculation, discountScope, [totalDiscount, ...discountsOf(calculation)], entered),
  [text('Appreciations')]: [[bettermentUse, bettermentOf(calculation)]],
  [text('preExistingDamage')]: [[earlierDamageOf(calculation)]],
})

/** The switches of the options menu. */
export const calcMenu = ['longWorkDescriptions', 'allIncludedWork'].map((name) => ({
  name: text(name),
  modelName: repair(name),
}))

/**
 * The options that a user likes the same in every calculation. What depends on the damage is not among them, nor is an empty field. In
 * place of a body shop's surcharges stands what was there before.
 */
export function defaultOptionsOf(calculation: Calculation) {
  const withoutShop = new Map(exchangeRates({ ...calculation }, {}))
  const valueOf = (path: string) => (withoutShop.has(path) ? withoutShop.get(path) : valueAt(calculation, path)) ?? ''
  const pick = (pathOf: (name: string) => string, names: string[]) =>
    Object.fromEntries(names.map((name) => [name, valueOf(pathOf(name))]).filter(([, value]) => value !== ''))
  const switches = calcMenu.map(({ modelName }) => [modelName.split('/')[1], valueAt(calculation, modelName) === true])
  return {
    zav_contract_number: calculation.zav_contract_number,
    additional_parameters: pick(choice, ['printETN', 'printAllEquipment', 'equipmentPrintOption']),
    repair_parameters: {
      ...Object.fromEntries(switches),
      ...pick(repair, [
        ...['partsCorrection', 'consumablesType'],
        ...['consumablesPercentage', 'consumablesWagePercentage', 'consumablesFlatAmount'],
      ]),
    },
  }
}
