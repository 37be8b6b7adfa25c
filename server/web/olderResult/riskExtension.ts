/*
 * Turns the possible lines of a result, apart from the optional ones, into the record of one
 * chapter, or into undefined when there are none. The lines are sorted into goods, work and paint,
 * and one line may stand in more than one of these grids, such as a part with its labour. Rows
 * come from the shared row writers, while the summaries and the closing net, VAT and gross are
 * summed over the whole chapter.
 */
import type { RiskExtensionRecord } from '../../../www/zod/mervalo/calculationResult/older/chapters/riskExtension/records.ts'
import { sumOf } from '../../calculation/adjustments/basis.ts'
import { totalsOf } from '../../calculation/calculate.ts'
import type { CostLine, SumName } from '../../calculation/costs.ts'
import { sum } from '../../calculation/money.ts'
import { isPaintWork, isWork } from '../../calculation/result/positions.ts'
import { lacquerLayoutOf, lacquerRowOf } from './lacquering.ts'
import { positionRowOf } from './rows.ts'
import type { ResultView } from './view.ts'
import { workRowOf } from './work.ts'

/**
 * Also serves as a test below: a line whose parts and additional costs come to 0 has no row among
 * the parts. Parts of 100 with 20 of additional costs give 120.
 */
const goodsOf = ({ parts, additional }: CostLine): number => sum([parts, additional])

/** Risks and possible extensions, at the prices of their positions. */
export function riskExtensionOf(view: ResultView): RiskExtensionRecord | undefined {
  const { costs, money } = view
  // Optional lines are left to the work chapter, which lists them beside the ordinary work.
  const lines = costs.possibleLines.filter(({ block }) => block !== 'optional')
  if (lines.length === 0) return undefined
  // Adds up the named sums over every line of the chapter, not just over the rows of one grid.
  const total = (...names: SumName[]): number => sum(names.map((name) => sumOf(name, lines, [])))
  const parts = lines.filter(goodsOf)
  // The second condition takes in what has neither goods nor paint work, so no line of the chapter
  // is left without a row.
  const work = lines.filter((line) => isWork(line) || (!goodsOf(line) && !isPaintWork(line)))
  const paint = lines.filter(isPaintWork)
  const { isWageAndMaterialFlatPerHour, lacquerMethod, isLacquerMaterialFlatPercentRelevant } = lacquerLayoutOf(
    view,
    paint,
  )
  const { net, tax, gross } = totalsOf(total('total'), costs.vat)
  // A group without rows has its summary undefined, and without paint its keys are missing
  // altogether.
  return {
    hasRiskParts: parts.length > 0,
    riscExtensionData: parts.map((line) => ({ ...positionRowOf(line, view, 'riskPart'), cakpBetrGes: goodsOf(line) })),
    summaryRiskParts: parts.length > 0 ? money(total('parts', 'additional')) : undefined,
    hasRiskWork: work.length > 0,
    // The box of a part takes its work along.
    riscExtensionWorkData: work.map((line) => ({ ...workRowOf(line, view), ...(goodsOf(line) && { isInCadv: true }) })),
    summaryRiskWork: work.length > 0 ? money(total('labor')) : undefined,
    ...(paint.length > 0 && {
      hasRiskLacquering: true,
      // These rows have no boxes; their numbers lead into the part selection, where they are taken over.
      riskLacqueringData: paint.map((line) => ({ ...lacquerRowOf(line, lacquerMethod, view), isInCadv: true })),
      lacquerMethod,
      isLacquerMaterialFlatPercentRelevant,
      hasSummaryLacquerWorkAndMaterial: isWageAndMaterialFlatPerHour,
      ...(isWageAndMaterialFlatPerHour
        ? { lacquerWorkMaterialRisk: money(total('paintLabor', 'paintMaterial')) }
        : {
            wageAndMaterialSeparately: true,
            lacquerWorkRisk: money(total('paintLabor')),
            lacquerMaterialRisk: money(total('paintMaterial')),
            lacquerCostsTotalRisk: money(total('paintLabor', 'paintMaterial')),
          }),
    }),
    riskTotalNet: money(net),
    riskTotalVat: money(tax),
    riskTotalGross: money(gross),
  }
}
