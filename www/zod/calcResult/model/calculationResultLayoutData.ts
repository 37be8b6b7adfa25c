/**
 * How each block of a result is drawn. An element string is one of:
 *
 *     =Title=                 a title
 *     [Name]  [Name:Layout]   a sub-block, with its own layout or the named one
 *     ||  |Layout|            the block's table, with its own columns or those of the named layout
 *     anything else           a paragraph, with ==subtitle==, /italic/, *bold*, _underlined_ and >> for the right edge
 *
 * In braces stand labels (`{l_name}`), values (`{v_name}`), conditions (`{c_name}`) and fields of the row (`{t_name}`).
 */
import { fieldDefaults } from './calculationResultLayoutData/fields.ts'
import { positionLayouts } from './calculationResultLayoutData/positions.ts'
import { protocolLayouts } from './calculationResultLayoutData/protocol.ts'
import { sumLayouts } from './calculationResultLayoutData/sums.ts'
import type { BlockLayout, FieldDefault } from './records.ts'

const wholeResult: BlockLayout = {
  children: [
    '[Parts]',
    '[AdditionalCosts]',
    '[Work]',
    '[Lacquer]',
    '[SurchargesAndDiscounts]',
    '[Summary]',
    '[Discounts]',
    '[DiscountsQuinto]',
    '[DeductibleParts]',
    '[SummaryAdjustments]',
    '[Deprecation]',
    '[RiskExtension]',
    '[PossibleExtension]',
  ],
}

export const calculationResultLayoutData: {
  structure: Readonly<Record<string, BlockLayout | undefined>>
  fieldDefaults: Readonly<Record<string, FieldDefault | undefined>>
} = {
  structure: { CalculationResult: wholeResult, ...positionLayouts, ...sumLayouts, ...protocolLayouts },
  fieldDefaults,
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.model.calculationResultLayoutData': typeof calculationResultLayoutData
  }
}
