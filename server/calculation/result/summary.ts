/** The blocks that add up. Read from top to bottom, the rows of each give its last one. */
import type { ResultBlock, ResultRow, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import { isOptional } from '../adjustments.ts'
import type { CostLine, Costs, SumName } from '../costs.ts'
import { depreciationBlock } from '../depreciation.ts'
import { sum } from '../money.ts'
import { adjustmentNameOf, claimRows, deductionNames, deductionsFrom, reportTexts, sumNames } from '../reportTables.ts'
import { isTyre } from '../tyres.ts'
import { sumDeducted } from '../lineDeductions.ts'
import { tradeOf } from './rows.ts'
import { dayOf, group, type Writer } from './writer.ts'
import { colonIn, textIn } from '../../language.ts'

/**
 * Lays out calculated costs as tables whose rows lead up to each sum. The sums come ready from
 * `costs` and are not added up again here, so the rows made from lines and adjustments must
 * account for them completely. `wageGroupsOf` pools the labour of the lines by wage, and a
 * function of this type tells it which labour to look at, so that one grouping serves both repair
 * and painting. `summaryBlocks` builds all rows first and assembles the blocks at the end.
 */
type WorkOf = (line: CostLine) => [name: string, hours: number, wage: number, pay: number]

/** One for each wage; what is paid by a flat amount has one of its own, without hours. */
export function wageGroupsOf(lines: CostLine[], workOf: WorkOf) {
  const work = lines.map(workOf).filter(([, hours, , pay]) => hours || pay)
  // Flat amounts share the key '' whatever their name and wage. Two lines of 'Bodywork' with 2 and
  // 1 hours at 90 become one group of 3 hours and 270; flat amounts of 50 and 30 become one of 80.
  // Name and wage are read from the first member, so for the flat group they say nothing about the
  // rest.
  const alike = Map.groupBy(work, ([name, hours, wage]) => (hours ? `${name} ${wage}` : ''))
  return [...alike.values()].map((own) => {
    const [name, , wage] = own[0]!
    return { name, wage, hours: own.reduce((all, [, more]) => all + more, 0), pay: sum(own.map(([, , , pay]) => pay)) }
  })
}

/** What the labour of a line has beyond its hours times its wage. */
export const suppliesOf = ({ supplies = 0, adhesive = 0 }: CostLine): number => supplies + adhesive

/** `heading` tells the total from that of another calculation; the currency follows it. */
export function summaryBlocks(costs: Costs, writer: Writer, heading?: string): ResultTree {
  const { language, money, number, say, table, time, timeSystem } = writer
  const { lines, adjustments } = costs

  const row = (description: string, amount: number): ResultRow => ({ description, total: money(amount) })
  // Returns a list to be spread, empty for an amount of 0. Negative amounts, such as discounts,
  // keep their row.
  const rowIfAny = (description: string, amount: number): ResultRow[] => (amount ? [row(description, amount)] : [])
  const total = (description: string, amount: number): ResultRow => ({
    ...row(description, amount),
    row_bold: 'true',
    row_overline: 'true',
  })
  // The sign is dropped, so −10 reads '10 %'. Without a value it gives '', which callers trim away
  // or turn into undefined.
  const percent = (value: number | undefined): string => (value === undefined ? '' : `${number(Math.abs(value))} %`)
  const ofLines = (name: Exclude<SumName, 'total'>): number => sum(lines.map((line) => line[name]))
  const adjustmentRows = (name: SumName): ResultRow[] =>
    adjustments
      .filter((adjustment) => adjustment.sum === name)
      .map((own) => row(`${textIn(language, adjustmentNameOf(own))} ${percent(own.percent)}`.trim(), own.amount))
  // The sum is added only below other rows; by itself it would make `table` show a block with
  // nothing to add up.
  const closed = (rows: ResultRow[], amount: number, members?: ResultBlock): ResultBlock | undefined =>
    table(rows.length > 0 ? [...rows, total(say('Sum', 'Summe'), amount)] : [], members)
  const listed = say('As listed', 'Laut Aufstellung')
  const { priceDate } = writer.contract.costRateFactors.SparePartFactor ?? {}
  const listedParts = priceDate
    ? `${listed}, ${say('at the prices of', 'Preise vom')} ${dayOf(String(priceDate))}`
    : listed

  // `wageGroupsOf` returns 0 hours for flat amounts. `time` then gives no members and the wage is
  // left out, as one wage would not hold for all of them.
  const wageRows = (workOf: WorkOf): ResultRow[] =>
    wageGroupsOf(lines, workOf).map(({ name, hours, wage, pay }) => ({
      ...row(hours ? name : say('Flat amounts', 'Pauschalen'), pay),
      ...time(hours),
      wagePerHour: hours ? money(wage) : undefined,
    }))

  const names = {
    parts: say('Parts', 'Ersatzteile'),
    additional: say('Additional costs', 'Nebenkosten'),
    labor: say('Labour', 'Arbeitslohn'),
    paint: say('Painting', 'Lackierung'),
    onAll: say('Surcharges and discounts', 'Zu- und Abschläge'),
  }
  const goods = (name: 'parts' | 'additional'): ResultBlock | undefined =>
    closed(
      [...rowIfAny(name === 'parts' ? listedParts : listed, ofLines(name)), ...adjustmentRows(name)],
      costs[name],
      {
        lblSubBlockTitle: names[name],
      },
    )
  // `line.labor` includes the supplies, which get a row of their own, so they are taken out of the
  // pay first or they would appear twice. With labour of 200, supplies of 15 and adhesive of 5,
  // the wage row has 180 and the supplies 20.
  const work = [
    ...wageRows((line) => [tradeOf(line, writer), line.hours, line.wage, line.labor - suppliesOf(line)]),
    ...rowIfAny(say('Supplies for pressing dents', 'Material zum Dellendrücken'), sum(lines.map(suppliesOf))),
    ...adjustmentRows('labor'),
  ]
  const paintWork = [
    ...wageRows((line) => [say('Labour', 'Lohn'), line.paintHours, line.paintWage, line.paintLabor]),
    ...adjustmentRows('paintLabor'),
  ]
  const material = [
    ...rowIfAny(textIn(language, sumNames.paintMaterial), ofLines('paintMaterial')),
    ...adjustmentRows('paintMaterial'),
  ]
  // The sum of the painting is a table of its own below labour and material, so it can't rely on
  // `closed` and has to know whether either of them has rows.
  const hasPaint = paintWork.length + material.length > 0

  // Net, tax and gross are shown even at 0, unlike the parts above them. `claimRows` gets both
  // kinds of row as functions, so its rows look like the others.
  const totals = [
    ...(['parts', 'additional', 'labor', 'paint'] as const).flatMap((name) => rowIfAny(names[name], costs[name])),
    ...rowIfAny(names.onAll, costs.totalDiscount),
    total(textIn(language, reportTexts.net), costs.net),
    row(`${textIn(language, reportTexts.tax)} ${percent(costs.vat)}`, costs.tax),
    total(textIn(language, reportTexts.gross), costs.gross),
    ...claimRows(
      costs,
      (name, amount) => row(textIn(language, name), amount),
      (name, amount) => total(textIn(language, name), amount),
    ),
  ]

  // `Object.groupBy` creates no key for a group without members, hence the empty lists as
  // defaults.
  const { tyres = [], others = [] } = Object.groupBy(lines, ({ position }) => (isTyre(position) ? 'tyres' : 'others'))
  const wear = [
    ...rowIfAny(say('Tyres', 'Reifen'), sumDeducted(tyres, 'wear')),
    ...rowIfAny(say('Other parts', 'Übrige Bauteile'), sumDeducted(others, 'wear')),
  ]

  // Wear has a table of its own.
  const fromClaim = costs.deductions?.filter(({ kind }) => kind !== 'wear') ?? []
  // Gets a copy of the costs without wear, so `costs` itself is unchanged. The total below this
  // table is summed from the same `fromClaim`; both must use the same list to agree.
  const deductions = deductionsFrom({ ...costs, deductions: fromClaim }).map(
    ({ kind, name, line, of, percent: share, amount }): ResultRow => ({
      repairCode: line?.position.repairCode ?? undefined,
      processNo: line?.position.processNumber ? String(line.position.processNumber) : undefined,
      description: textIn(language, name),
      discountType: textIn(language, deductionNames[kind]),
      total: money(of),
      percent: percent(share),
      totalCorrected: money(amount),
    }),
  )

  // These adjustments are already among the rows of their sums and are only listed again here. An
  // empty percentage has to become undefined, because `table` leaves out undefined members but
  // keeps empty strings.
  const corrections = adjustments.filter(isOptional).map((own) => {
    const of = own.sum === 'total' ? say('Total', 'Gesamtbetrag') : textIn(language, sumNames[own.sum])
    return {
      ...row(`${of}${colonIn(language)}${textIn(language, adjustmentNameOf(own))}`, own.amount),
      percent: percent(own.percent) || undefined,
    }
  })
  const conversion = `${number(writer.unitsPerHour)} ${textIn(language, reportTexts.timeUnitsPerHour)}`

  // `timeSystem` is part of the keys: work is held under `Hours` or `Units`, painting under
  // `WorkHours` or `WorkUnits`. The conversion is given only for units.
  return {
    Common:
      timeSystem === 'Units'
        ? { condUnitConversionWork: conversion, condUnitConversionLacquer: conversion }
        : undefined,
    SurchargesAndDiscounts: table(corrections, {
      lblBlockTitle: names.onAll,
      condNote: say('The summary includes them.', 'In der Zusammenfassung enthalten.'),
    }),
    ...depreciationBlock(writer),
    DiscountsQuinto: table(deductions, {
      lblBlockTitle: say('Deductions from the claim', 'Abzüge vom Anspruch'),
      lblTotalNet: say('Sum', 'Summe'),
      totalNet: money(sum(fromClaim.map(({ net }) => net))),
    }),
    Summary: group(
      {
        Parts: goods('parts'),
        AdditionalCosts: goods('additional'),
        Work: group({ [timeSystem]: closed(work, costs.labor) }, { lblSubBlockTitle: names.labor }),
        Lacquer: group(
          {
            [`Work${timeSystem}`]: table(paintWork),
            Material: table(material),
            Totals: table(hasPaint ? [total(say('Sum', 'Summe'), costs.paint)] : []),
          },
          { lblSubBlockTitle: names.paint },
        ),
        SurchargesDiscounts: table(adjustmentRows('total'), { lblSubBlockTitle: names.onAll }),
        Wear: table(wear, {
          lblSubBlockTitle: say('Wear, deducted after the total', 'Abnutzung, nach der Endsumme abgezogen'),
        }),
        Totals: table(totals, { lblSubBlockTitle: `${heading ?? say('Total in', 'Gesamt in')} ${costs.currency}` }),
      },
      { lblBlockTitle: say('Summary', 'Zusammenfassung') },
    ),
  }
}
