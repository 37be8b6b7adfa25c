/*
 * Builds the table of sums below the lists of what is at risk. riskTotals puts the rows in reading
 * order: parts, paint, labour, then net, VAT and gross. Helpers for optional rows give false when
 * there is nothing to show, and such entries leave no row. Nothing is added up here, since the
 * amounts arrive as texts. The labels take the currency from the page's result data, which
 * therefore has to be set beforehand.
 */
import type { Markup } from '../../../../../global/markup.ts'
import { message } from '../../../../../global/zavInstance.ts'
import { resultData } from '../../page.ts'
import type { Row } from '../plainTable.ts'
import { totalRow, totalsTable } from '../totalsTable.ts'
import type { RiskExtensionRecord } from './records.ts'

/**
 * Gives for example Parts/EUR. Without a currency the label ends with the slash.
 */
const inCurrency = (key: string): string => `${message(key)}/${resultData().currency ?? ''}`

const row = (label: string, value: string | undefined, look = 'summaryTotal'): Row =>
  totalRow(label, look, value, 'summaryTotal summaryValue')

/**
 * Like row, but with the classes that draw a line, for sums that close a group.
 */
const rowWithLine = (label: string, value: string | undefined, look = 'summaryTotalWithLine'): Row =>
  totalRow(label, look, value, 'summaryTotalWithLine summaryValue')

const subItem = (key: string, value: string | undefined): Row => row(message(key), value, 'summaryLevel1')

/**
 * Tests the text and not its number: a missing amount drops the row, but the text 0 keeps it.
 */
const sumIfSet = (key: string, value: string | undefined): Row => !!value && row(inCurrency(key), value)

const manualPrice = ({ lacquerManualPriceRisk: price }: RiskExtensionRecord): Row =>
  !!price && subItem('vehicleRepair.lbl.calculationResultPageSummaryBlockFlatLacquerManualPriceForRiskTitel', price)

/**
 * The heading is a single cell without a value. Labour, material and the closing sum keep their
 * rows even without an amount; only the entered price can drop out.
 */
const lacquerApart = (risk: RiskExtensionRecord): Row[] => [
  [{ html: inCurrency('vehicleRepair.lbl.calculationResultPageRiskLacquerSum'), class: 'summaryTotal' }],
  subItem('vehicleRepair.lbl.calculationResultPageRiskLacquerWageSum', risk.lacquerWorkRisk),
  risk.hasLacquerMaterialRiskPercentage
    ? row(risk.summaryLacquerMaterialRiskPercentLabel ?? '', risk.summaryLacquerMaterialRiskFlatAmount, 'summaryLevel1')
    : subItem('vehicleRepair.lbl.calculationResultPageRiskLacquerMaterialSum', risk.lacquerMaterialRisk),
  manualPrice(risk),
  rowWithLine(' ', risk.lacquerCostsTotalRisk),
]

/**
 * The closing sum appears only with an entered price: 3 for paint with material and 4 entered are
 * followed by 7. Without one, the first row already says it all. The two messages are joined
 * without a space, so any gap has to come from the texts.
 */
function lacquerTogether(risk: RiskExtensionRecord): Row[] {
  const withPrices =
    message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerSum') +
    message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerWithPrice')
  return [
    sumIfSet('vehicleRepair.lbl.calculationResultPageRiskLacquerWageMaterialSum', risk.lacquerWorkMaterialRisk),
    manualPrice(risk),
    !!risk.lacquerManualPriceRisk &&
      rowWithLine(withPrices, risk.lacquerCostsTotalRisk, 'summaryTotalWithLine summaryLevel1'),
  ]
}

/**
 * The two paint blocks hang on different members and do not exclude each other; with both set, the
 * entered price and the paint total are shown twice.
 */
export function riskTotals(risk: RiskExtensionRecord): Markup {
  // Only a parts sum gives the net row its line. With labour or paint alone it stays plain.
  const netRow = risk.summaryRiskParts ? rowWithLine : row
  return totalsTable('riskExtensionTotalsTable', [
    sumIfSet('vehicleRepair.lbl.calculationResultPageRiskPartSum', risk.summaryRiskParts),
    ...(risk.wageAndMaterialSeparately ? lacquerApart(risk) : []),
    ...(risk.lacquerWorkMaterialRisk ? lacquerTogether(risk) : []),
    sumIfSet('vehicleRepair.lbl.calculationResultPageRiskWorkSum', risk.summaryRiskWork),
    netRow(inCurrency('vehicleRepair.lbl.calculationResultPageRiskTotalNet'), risk.riskTotalNet),
    row(inCurrency('vehicleRepair.lbl.calculationResultPageRiskTotalVat'), risk.riskTotalVat, 'summaryPosition'),
    rowWithLine(inCurrency('vehicleRepair.lbl.calculationResultPageRiskTotalGross'), risk.riskTotalGross),
  ])
}
