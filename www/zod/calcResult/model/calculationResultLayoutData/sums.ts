/** The blocks that add up. */
import type { BlockLayout, PredefinedRow } from '../records.ts'
import { chapter, section, subTitle } from './shapes.ts'

/**
 * Also used bare, as Summary.Amounts, where the block around it has already drawn the subtitle.
 */
const amounts: BlockLayout = { table: ['description', 'total'], tableType: 'summaryWithoutHeader' }
/**
 * The time columns go between the description and the wage: wages('timeUnits', 'timeHours') gives
 * description, timeUnits, timeHours, wagePerHour, total.
 */
const wages = (...times: string[]): BlockLayout => ({
  table: ['description', ...times, 'wagePerHour', 'total'],
  tableType: 'wages',
})

/**
 * A leading style object takes no column, so the two texts after it still fall under description
 * and total.
 */
const totalRows: PredefinedRow[] = [
  [{ bold: true }, '{l_totalNet}', '{v_totalNet}'],
  ['{l_totalVat}', '{v_totalVat}'],
  [{ bold: true, overline: true }, '{l_totalGross}', '{v_totalGross}'],
]

/**
 * Extra fields stand between the description and the amounts: corrections('discountType') gives
 * repairCode, processNo, description, discountType, total, percent, totalCorrected. The totals
 * that follow have a layout of their own, with two columns.
 */
const corrections = (...fields: string[]): BlockLayout =>
  chapter(['||', '|Summary.TotalRows|'], {
    table: ['repairCode', 'processNo', 'description', ...fields, 'total', 'percent', 'totalCorrected'],
  })

/**
 * Work and Lacquer draw their subtitle once and then several tables, so Hours, Units and Amounts
 * are plain tables without section. In Totals the style is added to a copy, which leaves amounts
 * unchanged for the other blocks.
 */
export const sumLayouts: Record<string, BlockLayout> = {
  Summary: chapter(
    ['Parts', 'AdditionalCosts', 'Work', 'Lacquer', 'SurchargesDiscounts', 'Wear', 'Totals', 'Valuation'].map(
      (name) => `[${name}]`,
    ),
  ),
  'Summary.Parts': section(amounts),
  'Summary.AdditionalCosts': section(amounts),
  'Summary.Work': {
    children: [subTitle, '[Hours:Summary.Hours]', '[Units:Summary.Units]', '/{$Common.c_unitConversionWork}/'],
  },
  'Summary.Lacquer': {
    children: [
      subTitle,
      '[WorkHours:Summary.Hours]',
      '[WorkUnits:Summary.Units]',
      '[Material:Summary.Amounts]',
      '[Totals:Summary.Amounts]',
      '/{$Common.c_unitConversionLacquer}/',
    ],
  },
  'Summary.SurchargesDiscounts': section(amounts),
  'Summary.Wear': section(amounts),
  'Summary.Totals': section({ ...amounts, style: 'calcResultTotals' }),
  'Summary.Valuation': section(amounts),
  'Summary.Hours': wages('timeHours'),
  'Summary.Units': wages('timeUnits', 'timeHours'),
  'Summary.Amounts': amounts,
  'Summary.TotalRows': { ...amounts, tableRows: totalRows },

  Discounts: corrections(),
  DiscountsQuinto: corrections('discountType'),
  DeductibleParts: corrections('partNo', 'discountType'),
  SummaryAdjustments: chapter(['||'], {
    table: ['description', 'totalNet', 'totalVat', 'totalGross'],
    tableType: 'summary',
  }),
  Deprecation: chapter(['||'], amounts),
}
