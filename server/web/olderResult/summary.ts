/** The summary of the older page. Its blocks have the sums of every other view, so each holds its own adjustments. */
import type {
  LabelledAmount,
  SummaryRecord,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/summary/records.ts'
import { isOptional } from '../../calculation/adjustments.ts'
import type { Adjustment, CostLine, SumName } from '../../calculation/costs.ts'
import { judgementOf } from '../../results/evaluation.ts'
import { cents, sum, sumOfHours } from '../../calculation/money.ts'
import { adjustmentNameOf, claimRows, reportTexts, sumNames } from '../../calculation/reportTables.ts'
import { tradeOf } from '../../calculation/result/rows.ts'
import { suppliesOf, wageGroupsOf } from '../../calculation/result/summary.ts'
import { calcTypeIds } from '../../calculation/resultTypes.ts'
import { lacquerRatesOf } from './protocol/rates.ts'
import type { ResultView } from './view.ts'
import { textIn } from '../../language.ts'

const adjustmentsOn = ({ costs }: ResultView, name: SumName): Adjustment[] =>
  costs.adjustments.filter((adjustment) => adjustment.sum === name)
const amountOf = (adjustments: Adjustment[]): number => sum(adjustments.map(({ amount }) => amount))
/**
 * The name is also the field that is read from each line, which is why the type keeps the total
 * out.
 */
const sumOfLines = (lines: CostLine[], name: Exclude<SumName, 'total'>): number => sum(lines.map((line) => line[name]))

/**
 * The sign is dropped and a space leads, so that the text can follow a name directly: a percent of
 * -10 gives " 10 %". An adjustment without a percent adds nothing, but one of 0 does write its 0.
 */
const shareOf = ({ percent }: Adjustment, { number }: ResultView): string =>
  percent === undefined ? '' : ` ${number(Math.abs(percent))} %`
const labelOf = (adjustment: Adjustment, view: ResultView): string =>
  textIn(view.language, adjustmentNameOf(adjustment)) + shareOf(adjustment, view)
/**
 * The amount keeps its sign here, since the label has lost that of the percent.
 */
const entriesOf = (view: ResultView, name: SumName): LabelledAmount[] =>
  adjustmentsOn(view, name).map((own) => ({ key: labelOf(own, view), value: view.money(own.amount) }))

function parts(view: ResultView): SummaryRecord {
  const { costs, money } = view
  // The listed sum is that of the lines before any adjustment; the total further down is taken
  // from the costs as it stands and is not added up again.
  const [listed, adjustments] = [sumOfLines(costs.lines, 'parts'), adjustmentsOn(view, 'parts')]
  // Either sum is enough to show the block, so an adjustment of 15 on lines that come to 0 is
  // still seen.
  return {
    hasSummaryMaterialCosts: listed !== 0 || costs.parts !== 0,
    summarySpareParts: money(listed),
    summaryPartsInDecreaseAddedText: adjustments.map((own) => labelOf(own, view)).join(', '),
    summaryPartsInDecreaseAdded: money(amountOf(adjustments)),
    summaryMaterialTotal: money(costs.parts),
  }
}

/**
 * Goodwill lines are split off first, since they have a total of their own. The paid lines give
 * the wage groups, and the adjustments on labour are divided by whether they stand before or after
 * the subtotal.
 */
function wages(view: ResultView): SummaryRecord {
  const { costs, money, number, say, timeSystem, unitsPerHour } = view
  const useTimeUnits = timeSystem === 'Units'
  // The result has the key for hours even where its value is undefined. The filter on the wage
  // rows below relies on that key to tell times from mere amounts.
  function times(hours: number) {
    const { timeHours, timeUnits } = view.time(hours)
    return { hours: timeHours, timeUnits: useTimeUnits ? timeUnits : undefined }
  }
  // Every block other than goodwill counts as paid here, so maintenance and hail work share the
  // wage groups with the common lines.
  const { goodwill = [], paid = [] } = Object.groupBy(costs.lines, ({ block }) =>
    block === 'goodwill' ? block : 'paid',
  )
  // The four values are name, hours, wage and pay. Supplies are taken out of the pay because they
  // get a row of their own: labour of 120 with supplies of 20 gives 100 in the group and 20 below
  // it.
  const groups = wageGroupsOf(paid, (line) => [
    tradeOf(line, view),
    line.hours,
    line.wage,
    line.labor - suppliesOf(line),
  ])
  const supplies = sum(paid.map(suppliesOf))
  // The page calls a discount whatever follows the subtotal.
  const {
    discounts = [],
    others = [],
    lumpSums = [],
  } = Object.groupBy(adjustmentsOn(view, 'labor'), (own) => {
    // Lump sums must be picked out before the next test, which would otherwise put them among the
    // discounts or the others.
    if (own.kind === 'lumpSum') return 'lumpSums'
    // What is not charged stays above the subtotal, even when it is optional.
    return isOptional(own) && own.kind !== 'notCharged' ? 'discounts' : 'others'
  })
  // Times cover the paid lines alone; those of the goodwill lines are written separately at the
  // end.
  const all = times(sumOfHours(paid.map(({ hours }) => hours)))
  // The labour of the costs includes the goodwill lines, so their share is taken off wherever the
  // wage total is written.
  const forGoodwill = sumOfLines(goodwill, 'labor')
  // The subtotal holds everything but the discounts. With 500 of paid labour, 20 of other
  // adjustments and a discount of -52 it reads 520, and the wage total is 468. Supplies are still
  // part of the 500, as the subtotal adds the full labour of the lines and not the pay of the
  // groups.
  return {
    hasSummaryWageCosts: groups.length + discounts.length + others.length > 0 || supplies !== 0,
    useTimeUnits,
    timeUnitName: useTimeUnits && say('Units', 'AW'),
    workTimeUnitInfo: useTimeUnits && `${number(unitsPerHour)} ${say('units make an hour.', 'AW sind eine Stunde.')}`,
    summaryWages: [
      ...groups.map(({ name, hours, wage, pay }) => ({
        title: hours ? name : say('Flat amounts', 'Pauschalen'),
        ...times(hours),
        pricePerHour: hours ? money(wage) : undefined,
        totalPrice: money(pay),
      })),
      ...(supplies
        ? [{ title: say('Supplies for pressing dents', 'Material zum Dellendrücken'), totalPrice: money(supplies) }]
        : []),
      ...others.map((own) => ({ title: labelOf(own, view), totalPrice: money(own.amount) })),
      // Beside a lump sum the page shows no amounts, only times.
    ].filter((entry) => lumpSums.length === 0 || 'hours' in entry),
    summaryWageTimeUnitsTotal: all.timeUnits,
    summaryWageHoursTotal: all.hours,
    hasSummaryWageDiscount: discounts.length > 0,
    summaryWageTotalBefore: money(sum([sumOfLines(paid, 'labor'), amountOf(others), amountOf(lumpSums)])),
    discountInProcent: discounts
      .map((own) => (own.kind === 'discount' ? shareOf(own, view) : `, ${labelOf(own, view)}`))
      .join(''),
    wageDiscount: money(amountOf(discounts)),
    summaryWageTotal: money(cents(costs.labor - forGoodwill)),
    ...(lumpSums.length > 0 && {
      hasSummaryLabourLumpSum: true,
      summaryWorkLumpSum: money(cents(costs.labor - forGoodwill)),
      summaryWorkLumpSumTotal: money(cents(costs.labor - forGoodwill)),
    }),
    ...(goodwill[0] && {
      hasSummaryGoodwillSystemTotal: true,
      summaryGoodwillSystemHoursTotal: times(sumOfHours(goodwill.map(({ hours }) => hours))).hours,
      summaryGoodwillSystemWagePerHour: money(goodwill[0].wage),
      summaryGoodwillSystemTotal: money(forGoodwill),
    }),
  }
}

function lacquer(view: ResultView): SummaryRecord {
  const { costs, language, money, say } = view
  const labels = { paintLabor: say('Labour', 'Lohn'), paintMaterial: textIn(language, sumNames.paintMaterial) }
  // Each sum is followed by its own adjustments. A listed sum of 0 is left out but its adjustments
  // stay, so labour of 300 and an adjustment of 40 on the material alone give two entries.
  const lacquerValues = (['paintLabor', 'paintMaterial'] as const).flatMap((name) => {
    const listed = sumOfLines(costs.lines, name)
    return [...(listed ? [{ key: labels[name], value: money(listed) }] : []), ...entriesOf(view, name)]
  })
  // An adjustment alone is enough to show the block.
  return { hasSummaryLacquerCosts: lacquerValues.length > 0, lacquerValues, summaryLacquerTotal: money(costs.paint) }
}

/** What the repair costs without the wear of the replaced parts. */
function wearTotals({ costs, money }: ResultView): SummaryRecord {
  const wear = costs.deductions?.find(({ kind }) => kind === 'wear')
  // The empty record adds no keys when it is spread into the totals.
  if (!wear) return {}
  // The VAT below is the difference of these two rounded amounts, so that the three figures always
  // fit together. Net 1000 and gross 1190 with wear of 100 and 119 give 900 and 1071, hence 171 of
  // VAT.
  const [net, gross] = [cents(costs.net - wear.net), cents(costs.gross - wear.gross)]
  return { wearTotalNet: money(net), wearTotalVat: money(cents(gross - net)), wearTotalGross: money(gross) }
}

function totals(view: ResultView): SummaryRecord {
  const { costs, language, money, number } = view
  // These adjustments apply to the total itself; those on parts, labour and paint are written in
  // their own blocks.
  const onAll = entriesOf(view, 'total')
  // There is one row for all that stands between the repair cost and the claim.
  const steps = claimRows(
    costs,
    (name, amount) => (costs.deductions ? `${textIn(language, name)} ${money(-amount)}` : money(-amount)),
    (name) => textIn(language, name),
  )
  // The last step becomes the label and the steps before it go into brackets: A, B and C are
  // written as "C (A; B)". Without steps the row is missing.
  return {
    hasSummaryAdditionalCosts: costs.additional !== 0,
    summaryAdditionalCostsTotal: money(costs.additional),
    hasSummarySurchargesDiscounts: onAll.length > 0,
    surchargeDiscountsValues: onAll,
    summarySurchargesDiscountsTotal: money(costs.totalDiscount),
    summaryTotalNet: money(costs.net),
    summaryVatLabel: `${textIn(language, reportTexts.tax)} ${number(costs.vat)} %`,
    summaryTotalVat: money(costs.tax),
    summaryTotalGross: money(costs.gross),
    ...(steps.length > 0 && {
      franchiseLabelTotalGross: `${steps.at(-1)} (${steps.slice(0, -1).join('; ')})`,
      franchiseTotalGross: money(costs.claim.gross),
    }),
    ...wearTotals(view),
    currencyInformation: `${textIn(language, reportTexts.currency)} ${costs.currency}`,
  }
}

/** It judges the whole repair, also while only the glass is shown. */
function evaluation(view: ResultView): SummaryRecord {
  // The standard result comes first in the list, which must not be empty while the glass is shown.
  const { costs } = view.calcType === calcTypeIds.glass ? view.results[0]! : view
  const judgement = judgementOf(view.call.store, view, costs)
  if (!judgement) return {}
  // An error takes the place of the figures, but the block is still shown.
  if ('error' in judgement) return { hasSummaryEvalBlock: true, summaryEvalError: judgement.error }
  const { shown, level, desc } = judgement
  return {
    hasSummaryEvalBlock: true,
    summaryEvalValueText: shown.value.name,
    summaryEvalValue: view.money(shown.value.amount),
    summaryEvalDifference: view.money(shown.difference.amount),
    summaryEvalWarnLevel: { level, desc },
  }
}

/**
 * Blocks are spread one after another, so a key that two of them write keeps the later value.
 */
export const summaryOf = (view: ResultView): SummaryRecord => ({
  hasPrintResult: true,
  ...parts(view),
  ...wages(view),
  ...lacquer(view),
  ...lacquerRatesOf(view),
  ...totals(view),
  ...evaluation(view),
})
