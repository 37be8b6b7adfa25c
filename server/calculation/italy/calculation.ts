/**
 * The Italian calculation: the hours of all rows by trade, times the wage of the trade. No amount depends on a figure that the summary
 * lets the user type, other than by the summary's own formula; so the total shown while typing is the one that is saved.
 */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { correctedPrice } from '../../../www/zod/zaziduvarureriv/presenter/italiaPositions/priceFormula.ts'
import {
  after,
  rowIds,
  summarise,
  type Discount,
  type SummaryFigures,
  type SummaryInput,
} from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import { valueOf, withRates } from '../../costRates/rates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { adjustmentsOf } from '../adjustments.ts'
import { stepOn } from '../adjustments/steps.ts'
import type { Adjustment, CostLine, SumName } from '../costs.ts'
import { withTimeLeft } from '../earlierDefects.ts'
import { lacksTime } from '../invalidProcesses.ts'
import { cents, sum } from '../money.ts'
import { isPainting, paintingOf, takesPaint } from '../paint.ts'
import { missingOf, noAmounts, otherPartRemark, usedPartRemark } from '../pricing.ts'
import { discountOf, entered } from '../work.ts'
import { disposalOf } from './corrections.ts'
import { italianRatesOf, type ItalianRates } from './rates.ts'
import { italianRowsOf, type ItalianRow, type Trade } from './rows.ts'

export interface ItalianCalculation {
  rows: ItalianRow[]
  /** The corrections that add a fixed time to the painting. */
  paintSupplements: ItalianRow[]
  input: SummaryInput
  figures: SummaryFigures
  /** The same amounts in the form of every calculation. */
  lines: CostLine[]
  adjustments: Adjustment[]
  isLabourCharged: boolean
}

export const hoursIn = (rows: readonly ItalianRow[], ...own: Trade[]): number =>
  sum(rows.flatMap(({ times }) => own.map((trade) => times[trade])))

export const priceOf = ({ price, discount, discountType }: ItalianRow): number =>
  correctedPrice(price, discount, discountType)

const amountOf = (row: ItalianRow): number => cents(priceOf(row) * row.quantity)
/** Of the painting, as its position names it. */
const paintDiscountOf = ({ positions }: ItalianRow): number => {
  const painting = positions.find(isPainting)
  return painting ? discountOf(painting) : 0
}

/** A flat wage is for the painter's work alone: the paint is that of the listed time. */
function hoursOfPaint({ kind, positions, times, levels }: ItalianRow, contract: Contract): number {
  // The wage itself has a row of its own.
  if (times.VE || levels.VE || kind === '+') return times.VE
  const flat = positions.filter((own) => isPainting(own) && own.manualWorkTime === entered.flatWage)
  return sum(flat.map((own) => paintingOf({ ...own, manualWorkTime: null, time: null }, contract).paintHours ?? 0))
}
const materialOf = (row: ItalianRow, rates: ItalianRates, contract: Contract): number =>
  row.ownMaterial ?? cents(hoursOfPaint(row, contract) * rates.material * (1 - paintDiscountOf(row) / 100))

/**
 * All painting is paid as one, so the discounts of single positions lower it by their share in its hours. What the rates take off follows
 * them.
 */
function withPaintDiscounts(input: SummaryInput, rows: ItalianRow[]): SummaryInput {
  const [hours, saved] = [hoursIn(rows, 'VE'), rows.reduce((all, row) => all + row.times.VE * paintDiscountOf(row), 0)]
  if (!hours || !saved) return input
  const percent = saved / hours
  function discounted({ further, ...row }: SummaryInput['work'][number]): Discount {
    const disc = further?.disc ?? 0
    if (further?.type !== '€') return { disc: cents(100 - ((100 - percent) * (100 - disc)) / 100), type: '%' }
    const [whole] = summarise({ ...input, work: [row] }).work
    return { disc: cents(disc + ((whole?.total ?? 0) * percent) / 100), type: '€' }
  }
  const work = input.work.map((row) => (row.identifier === rowIds.paint ? { ...row, further: discounted(row) } : row))
  return { ...input, work }
}

/** At its replacement or repair stands what was damaged of a part before. Its removal may have been entered earlier. */
const mainWorkOf = (positions: readonly RepairPosition[]): RepairPosition | undefined =>
  ['E', 'I', '/'].flatMap((code) => positions.find(({ repairCode }) => repairCode === code) ?? [])[0] ??
  positions.find((own) => !isPainting(own))

/** The price with the body work, the mechanic's work and the painting, each where there is any. */
function linesOfRow(row: ItalianRow, rates: ItalianRates, contract: Contract): CostLine[] {
  const { positions, name, partNo, quantity, price, discount: discountPercentage, discountType, times, levels } = row
  const main = mainWorkOf(positions)
  // The insurers list times also where the maker has none for this vehicle.
  const hasOwnTime = (own: RepairPosition, ...typed: Trade[]): boolean =>
    typed.some((trade) => levels[trade] === '#') || (valueOf(own.italiaTime) !== undefined && lacksTime(own, contract))
  const first = main ?? positions[0]!
  // The discount may be typed over that of the position, or be in the price already.
  const position = {
    ...first,
    ...((price || levels.PartPrice) && { price }),
    ...(hasOwnTime(first, 'SR', 'LA', 'ME') && { manualWorkTime: entered.totalTime }),
    discountPercentage,
    discountType,
  }
  // In the table a price or a discount can also be typed over those of the part.
  const asCharged = { ...first, discountPercentage, discountType }
  const ofOtherPart = levels.PartPrice ? undefined : otherPartRemark(asCharged, contract)
  const remark = missingOf(position, contract) ?? ofOtherPart ?? usedPartRemark(first, contract) ?? row.remark
  const line = { ...noAmounts, block: 'common', name, position } as const
  const wageOf = (identifier: string): number => rates.wage(identifier) ?? 0
  const work = (hours: number, wage: number) => hours && { hours, wage, labor: cents(hours * wage) }
  const [paintWage, paintMaterial] = [wageOf(rowIds.paint), materialOf(row, rates, contract)]
  const body: CostLine = {
    ...line,
    ...(partNo && { partNumber: partNo }),
    ...(remark && { remark }),
    quantity,
    unitPrice: price,
    [row.countsAs === rowIds.parts ? 'parts' : 'additional']: amountOf(row),
    ...work(hoursIn([row], 'SR', 'LA'), wageOf(rowIds.body)),
  }
  const byMechanic = { ...position, workType: 1 }
  const mechanicsWork = work(times.ME, wageOf(rowIds.mechanic))
  const asked = positions.find(isPainting)
  const paint = asked ?? { ...position, repairCode: 'L' }
  const painted = {
    ...paint,
    ...(hasOwnTime(paint, 'VE') && { manualWorkTime: entered.totalTime, lacquerMaterial: paintMaterial }),
  }
  const paintRemark = asked && missingOf(painted, contract)
  const painting = {
    ...line,
    position: painted,
    ...(paintRemark && { remark: paintRemark }),
    paintHours: times.VE,
    paintWage,
    paintLabor: cents(times.VE * paintWage),
    paintMaterial,
  }
  const byPainter = times.VE || paintMaterial || paintRemark ? [painting] : []
  const others = [
    ...(times.ME ? [{ ...line, position: { ...byMechanic, price }, ...mechanicsWork }] : []),
    ...byPainter,
  ]
  if (!price && !body.hours && position.repairCode !== 'E' && others.length > 0) return others
  // With its work in a line of its own, a headlamp would pass for two.
  return times.ME && !body.hours
    ? [{ ...body, position: byMechanic, ...mechanicsWork }, ...byPainter]
    : [body, ...others]
}

/** The price adjustment, small parts and extra costs of the standard calculation, on parts and labour before their discounts. */
function surchargesOf(contract: Contract, lines: CostLine[]): Adjustment[] {
  const costRateFactors = withRates(contract.costRateFactors, {
    SparePartFactor: { discount: null, discountBiw: null },
    LabourCostFactor: { discount: null, discountBiw: null },
    DiscountRuleFactor: { discountMap: [] },
  })
  return adjustmentsOf({ ...contract, costRateFactors }, lines).filter(
    (own) => own.sum === 'parts' || own.sum === 'additional',
  )
}

const sumsOfRows: Record<string, SumName> = {
  [rowIds.parts]: 'parts',
  [rowIds.material]: 'paintMaterial',
  [rowIds.consumables]: 'additional',
  [rowIds.bench]: 'additional',
  [rowIds.waste]: 'additional',
  [rowIds.body]: 'labor',
  [rowIds.mechanic]: 'labor',
  [rowIds.paint]: 'paintLabor',
}

interface Difference {
  name: SumName
  discount: Discount
  further?: Discount
  before: number
  after: number
}

/** The row's own discount, and what the rates take off after it. */
function adjustmentsFor(own: Difference): Adjustment[] {
  const middle = own.further ? after(own.before, own.discount) : own.after
  const isStep = own.name !== 'paintLabor' && own.name !== 'paintMaterial'
  const adjustment = (kind: Adjustment['kind'], { type, disc }: Discount, amount: number): Adjustment => ({
    kind,
    sum: own.name,
    ...(type === '%' && { percent: -(disc ?? 0) }),
    amount: cents(amount),
  })
  return [
    adjustment('discount', own.discount, middle - own.before),
    ...(own.further ? [adjustment(isStep ? 'step' : 'discount', own.further, own.after - middle)] : []),
  ]
}

/**
 * Bodywork and mechanic's work, which the summary tells apart, are one sum elsewhere. There a percentage that only one of them gets would
 * pass for one on all labour.
 */
function labourAdjustmentsFor(trades: Difference[]): Adjustment[] {
  const each = trades.filter(({ before }) => before).map(adjustmentsFor)
  return (['discount', 'step'] as const).map((kind) => {
    const found = each.map((adjustments) => adjustments.find((own) => own.kind === kind))
    const [percent, ...others] = new Set(found.map((own) => own?.percent))
    return {
      kind,
      sum: 'labor',
      ...(others.length === 0 && percent !== undefined && { percent }),
      amount: sum(found.map((own) => own?.amount ?? 0)),
    }
  })
}

/** What leads from the sums of the lines to those of the summary. */
function differencesOf(
  input: SummaryInput,
  figures: SummaryFigures,
  lines: CostLine[],
  charged: ChargedLabour,
): Adjustment[] {
  const work = input.work.map(({ identifier, discount, further }, index): Difference => {
    const { undiscounted, total } = figures.work[index]!
    return { name: sumsOfRows[identifier]!, discount, further, before: undiscounted ?? 0, after: total ?? 0 }
  })
  const workIn = (name: SumName, amount: 'before' | 'after'): number =>
    sum(work.filter((own) => own.name === name).map((own) => own[amount]))

  const totals = input.totals.flatMap(({ identifier, discount, further }, index): Difference[] => {
    const { net: before, netCorrected } = figures.totals[index]!
    if (identifier !== rowIds.work)
      return [{ name: sumsOfRows[identifier]!, discount, further, before, after: netCorrected }]
    // The discount on all work is shared between labour and painting.
    const paint = workIn('paintLabor', 'after')
    const paintAfter = before ? cents((paint * netCorrected) / before) : paint
    return [
      { name: 'labor', discount, before: before - paint, after: netCorrected - paintAfter },
      { name: 'paintLabor', discount, before: paint, after: paintAfter },
    ]
  })
  const { net: before, netCorrected } = figures.total
  const { discount, further } = input
  const whole: Difference = { name: 'total', discount, further, before, after: netCorrected }

  const isPaintFlat = input.work.some(({ identifier, flat }) => identifier === rowIds.paint && flat !== undefined)
  const beyondLines = (name: 'labor' | 'paintLabor'): number =>
    sum([workIn(name, 'before'), ...lines.map((line) => -line[name])])
  return [
    { kind: charged.kind, sum: 'labor', amount: beyondLines('labor') },
    { kind: isPaintFlat ? 'flatRate' : 'paintSupplement', sum: 'paintLabor', amount: beyondLines('paintLabor') },
    ...labourAdjustmentsFor(work.filter(({ name }) => name === 'labor')),
    ...[...work.filter(({ name }) => name !== 'labor'), ...totals, whole].flatMap(adjustmentsFor),
  ]
}

interface ChargedLabour {
  kind: 'rounding' | 'lumpSum' | 'notCharged'
  flat?: number
}

/** All work by its hours, an agreed amount for it, or none of it. */
function chargedLabourOf({ costRateFactors: rates }: Contract, rows: ItalianRow[]): ChargedLabour {
  if (rates.CalculationFactor?.calculationWithoutWork === true) return { kind: 'notCharged' }
  const agreed = valueOf(rates.LabourCostFactor?.labourLumpSum)
  return agreed && hoursIn(rows, 'SR', 'LA', 'ME') > 0 ? { kind: 'lumpSum', flat: cents(agreed) } : { kind: 'rounding' }
}

/** By their rows: what the rates take off after the discounts that the summary lets the user type. */
function furtherOf(contract: Contract, lines: CostLine[], combined: Discount | undefined) {
  const step = (name: SumName): Discount | undefined => {
    const percent = stepOn(name, { contract, rates: contract.costRateFactors, lines })
    return percent ? { disc: -Math.max(-100, percent), type: '%' } : undefined
  }
  const [labour, whole] = [step('labor'), step('total')]
  const rows: Record<string, Discount | undefined> = {
    [rowIds.body]: labour,
    [rowIds.mechanic]: labour,
    [rowIds.paint]: combined,
    // An amount is taken off once.
    [rowIds.material]: combined?.type === '%' ? combined : undefined,
    [rowIds.parts]: step('parts'),
  }
  return { rows, whole }
}

/** The disposal follows the prices and discounts that were typed in the rows. */
function withDisposal(rows: ItalianRow[], contract: Contract): ItalianRow[] {
  const price = disposalOf(sum(rows.filter(({ countsAs }) => countsAs === rowIds.parts).map(amountOf)), contract)
  return price === undefined
    ? rows
    : rows.map((row) => (row.countsAs === rowIds.waste && row.price ? { ...row, price } : row))
}

/** `standardLines` are those that count in the standard calculation. */
export function calculateItalian(contract: Contract, standardLines: CostLine[], vat: number): ItalianCalculation {
  const rates = italianRatesOf(contract.costRateFactors)
  const unpaid = standardLines.map((line) => withTimeLeft(line, contract))
  const rows = withDisposal(italianRowsOf(unpaid, contract.italiaOverwrites), contract)
  const lines = rows.flatMap((row) => linesOfRow(row, rates, contract))
  const isPainted = rows.some(({ times }) => times.VE)
  const surcharges = [...surchargesOf(contract, lines), ...(lines.some(takesPaint) ? rates.flatMaterial : [])]
  const paintSupplements = rows.filter(({ kind, times }) => kind === 'C' && times.VE)
  const charged = chargedLabourOf(contract, rows)
  const further = furtherOf(contract, lines, rates.combined)
  const isByHour = charged.kind === 'rounding'
  const flat: Record<string, number | undefined> = { [rowIds.body]: charged.flat, [rowIds.paint]: rates.flatPaintWage }

  const amountsIn = (name?: SumName): number[] =>
    surcharges.filter((own) => own.sum === name).map(({ amount }) => amount)
  const goods = (identifier: string, name?: SumName): number =>
    sum([...rows.filter(({ countsAs }) => countsAs === identifier).map(amountOf), ...amountsIn(name)])
  const hours = {
    // Deductions end where the work does.
    [rowIds.body]: isByHour ? Math.max(0, hoursIn(rows, 'SR', 'LA')) : 0,
    [rowIds.paint]: hoursIn(rows, 'VE'),
    [rowIds.mechanic]: isByHour ? hoursIn(rows, 'ME') : 0,
  }
  const nets = {
    [rowIds.parts]: goods(rowIds.parts, 'parts'),
    [rowIds.work]: 0,
    [rowIds.material]: sum([...lines.map(({ paintMaterial }) => paintMaterial), ...amountsIn('paintMaterial')]),
    [rowIds.consumables]: goods(rowIds.consumables, 'additional'),
    [rowIds.bench]: goods(rowIds.bench),
    [rowIds.waste]: goods(rowIds.waste),
  }
  const fixedTimes = [
    sum([hoursIn(rows, 'VE'), -hoursIn(paintSupplements, 'VE')]),
    ...paintSupplements.map(({ times }) => times.VE),
  ]
  const lacquer = [
    ...fixedTimes.map((own) => ({ hours: own, percentage: null })),
    ...rates.surcharges.map((id) => ({
      identifier: id,
      hours: 0,
      percentage: rates.percentage(id),
    })),
  ]
  const beforeDiscounts: SummaryInput = {
    lacquer: isPainted ? lacquer : [],
    work: Object.entries(hours)
      .filter(([identifier, own]) => own || identifier === rowIds.body)
      .map(([identifier, own]) => ({
        identifier,
        hours: own,
        wage: rates.wage(identifier),
        ...(flat[identifier] !== undefined && { flat: flat[identifier] }),
        discount: rates.discount(identifier),
        further: further.rows[identifier],
      })),
    totals: Object.entries(nets)
      .filter(([identifier, net]) => net || identifier === rowIds.work)
      .map(([identifier, net]) => ({
        identifier,
        net,
        discount: rates.discount(identifier),
        further: further.rows[identifier],
      })),
    discount: rates.discount(rowIds.total),
    further: further.whole,
    vat,
  }
  const input = withPaintDiscounts(beforeDiscounts, rows)
  const figures = summarise(input)
  const adjustments = [...surcharges, ...differencesOf(input, figures, lines, charged)].filter(({ amount }) => amount)
  return {
    rows,
    paintSupplements,
    input,
    figures,
    lines,
    adjustments: rows.length > 0 ? adjustments : [],
    isLabourCharged: charged.kind !== 'notCharged',
  }
}
