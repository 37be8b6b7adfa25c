import { vatOf } from '../costRates/rates.ts'
import type { Contract, Insurance } from '../contracts/contract.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { profileOf } from '../samples/profiles.ts'
import { adjustmentsOf } from './adjustments.ts'
import { sumOf, weldedIn } from './adjustments/basis.ts'
import { withAlternatives } from './chosenAlternatives.ts'
import type { Adjustment, Block, CostLine, Costs, Deduction, SumName, Totals } from './costs.ts'
import { appreciationOf, deductionsOf } from './deductions.ts'
import { calculateItalian, type ItalianCalculation } from './italy/calculation.ts'
import { withWasteDisposal } from './italy/corrections.ts'
import { withDeductions, withFlatPaint } from './lineDeductions.ts'
import { cents, percentOf, sum, sumOfHours } from './money.ts'
import { paintPreparationOf, withoutPreparation } from './paintPreparation.ts'
import { linesOf, noAmounts } from './pricing.ts'
import { extensionPositions, impliedPositions, optionalPositions, suggestedPositions } from './relatedWork.ts'

export type { Costs } from './costs.ts'

const besideTheTotal = new Set<Block>(['risk', 'extension', 'optional'])

function allLinesOf(contract: Contract): CostLine[] {
  const { positions, costRateFactors } = contract
  const isListedOnly = costRateFactors.CalculationFactor?.withoutValuesOfAdditionallyRequiredPositions === true
  const optional = optionalPositions(positions).flatMap((position) => linesOf(position, contract))
  const implied = impliedPositions(contract).flatMap((position) => linesOf(position, contract))
  const possible = [extensionPositions, suggestedPositions].flatMap((addedTo) => addedTo(positions))
  return [
    ...positions.flatMap((position) => linesOf(position, contract)),
    ...(isListedOnly ? implied.map((line) => ({ ...line, ...noAmounts })) : implied),
    ...possible.flatMap((position) => linesOf(position, contract)),
    ...optional.map((line): CostLine => ({ ...line, block: 'optional' })),
  ]
}

/** It can be higher than what the repair costs. */
export function agreedExcess(deductible: Insurance['deductible'], gross: number): number {
  const { amount = 0, percent = 0 } = deductible ?? {}
  return Math.max(cents(amount), percentOf(gross, percent))
}

export const excessOf = (deductible: Insurance['deductible'], gross: number): number =>
  Math.max(0, Math.min(gross, agreedExcess(deductible, gross)))

export function totalsOf(net: number, vat: number): Totals {
  const tax = percentOf(net, vat)
  return { net, tax, gross: sum([net, tax]) }
}

function after(deductions: Deduction[], totals: Totals): Totals {
  const left = (name: 'net' | 'gross'): number => sum([totals[name], ...deductions.map((own) => -own[name])])
  return { net: left('net'), tax: cents(left('gross') - left('net')), gross: left('gross') }
}

/** The insured pays the same with tax and without. */
export function claimOf(totals: Totals, deductible: number): Totals {
  if (deductible === 0) return totals
  const [net, gross] = [Math.max(0, cents(totals.net - deductible)), cents(totals.gross - deductible)]
  return { net, tax: cents(gross - net), gross }
}

/** For who owes the whole repair, such as the repairer's customer: deductions and excess are between owner and insurer. */
export function withoutClaim(costs: Costs): Costs {
  const { net, tax, gross } = costs
  return { ...costs, deductions: undefined, deductible: 0, claim: { net, tax, gross } }
}

function costsOf(
  contract: Contract,
  counting: CostLine[],
  adjustments: Adjustment[],
  possibleLines: CostLine[],
): Costs {
  const total = (name: SumName): number => sumOf(name, counting, adjustments)
  const welded = (name: SumName): number => weldedIn(name, counting, adjustments)
  const lines = withDeductions(contract, counting, { total, welded, adjustments })
  const vat = vatOf(contract)
  const totals = totalsOf(total('total'), vat)
  const deductions = deductionsOf(contract.costRateFactors, total, withFlatPaint(lines, { adjustments }), vat)
  const appreciation = appreciationOf(contract.costRateFactors, vat)
  const covered = after(deductions, totals)
  const deductible = excessOf(deductibleOf(contract), covered.gross)
  const { country, timeUnitsPerHour } = profileOf(contract)
  const { priceDate } = contract.costRateFactors.SparePartFactor ?? {}
  const costs = {
    currency: country.currency,
    vat,
    ...(priceDate ? { priceDate: String(priceDate) } : {}),
    ...(timeUnitsPerHour !== 1 && { timeUnitsPerHour }),
    lines,
    possibleLines,
    adjustments,
    parts: total('parts'),
    additional: total('additional'),
    labor: total('labor'),
    paintLabor: total('paintLabor'),
    paintMaterial: total('paintMaterial'),
    paint: sum([total('paintLabor'), total('paintMaterial')]),
    totalDiscount: sum(adjustments.filter((own) => own.sum === 'total').map(({ amount }) => amount)),
    hours: sumOfHours(lines.map(({ hours }) => hours)),
    paintHours: sumOfHours(lines.map(({ paintHours }) => paintHours)),
    ...totals,
    ...(deductions.length > 0 && { deductions }),
    ...(appreciation > 0 && { appreciation }),
    deductible,
    claim: claimOf(covered, deductible),
  }
  return contract.insurance.isInsuredEvent === false ? withoutClaim(costs) : costs
}

function sortedLinesOf(contract: Contract): Record<'counting' | 'possible', CostLine[]> {
  const sorted = Object.groupBy(allLinesOf(contract), ({ block }) =>
    besideTheTotal.has(block) ? 'possible' : 'counting',
  )
  const { counting = [], possible = [] } = sorted
  return { counting: withWasteDisposal(counting, contract), possible }
}

/** By the maker's times, with costs that belong to no position. An Italian contract shows this result beside the one that counts. */
export function standardCostsOf(contract: Contract, further: CostLine[] = []): Costs {
  const { counting, possible } = sortedLinesOf(contract)
  const lines = [...counting, ...paintPreparationOf(contract, counting), ...further]
  return costsOf(contract, lines, adjustmentsOf(contract, lines), possible)
}

export const isItalian = (contract: Contract): boolean => profileOf(contract).productVariant === 'solvenra'

/** Chosen alternatives count in it, since it has no result of their own. */
export function italianCalculationOf(contract: Contract): ItalianCalculation {
  const { counting } = sortedLinesOf({ ...contract, positions: withAlternatives(contract) })
  return calculateItalian(contract, counting, vatOf(contract))
}

/**
 * The one function that adds up a contract; every view, print and amount of a case only arranges what it gives. Overlaps of work and
 * supplements are left out, so that everybody can check the sums by hand.
 */
export function calculate(contract: Contract): Costs {
  if (!isItalian(contract)) return standardCostsOf(contract)
  const { lines, adjustments, figures } = italianCalculationOf(contract)
  // An Italian result has no preparation of the painting, so nothing of it can be deducted.
  const charged = { ...contract, costRateFactors: withoutPreparation(contract.costRateFactors) }
  const costs = costsOf(charged, lines, adjustments, sortedLinesOf(contract).possible)
  // The layers of the paint take time, too, which stands in no line.
  return { ...costs, paintHours: figures.lacquerTotal }
}
