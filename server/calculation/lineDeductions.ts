/** What single positions take off the claim: damage that the part had before, its wear, and new for old. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { isWelded, undiscountedIn } from './adjustments/basis.ts'
import { needsTransfer, smallPartsShareIn } from './adjustments/goods.ts'
import type { Adjustment, CostLine, Deduction, LineDeduction, SumName } from './costs.ts'
import { inputTypes } from '../inputTypes.ts'
import { cents, percentOf, sum, sumOfHours } from './money.ts'
import { takesPaint } from './paint.ts'
import { preparationAlong } from './preparationShares.ts'
import { partsNeeding } from './relatedWork.ts'
import { wearOf } from './wear.ts'

const names = ['parts', 'additional', 'labor', 'paintLabor', 'paintMaterial'] as const
type Amounts = Record<(typeof names)[number], number>

/** A sum with what was added to it and taken off, and what of it belongs to welded parts. */
interface Sums {
  total(name: SumName): number
  welded(name: SumName): number
  adjustments: readonly Adjustment[]
}

/** What surcharges and discounts on the whole repair have left of one euro. */
export const wholeLeft = (sumOf: (name: SumName) => number): number => sumOf('total') / (sum(names.map(sumOf)) || 1)

const flatIn = (name: SumName, { adjustments }: Pick<Sums, 'adjustments'>): number =>
  sum(adjustments.filter((own) => own.kind === 'flatRate' && own.sum === name).map(({ amount }) => amount))

/**
 * A flat amount for the painting stands in no line. Each has its share of it by the time that its painting takes; a flat wage stands for
 * the time that it would pay.
 */
export function withFlatPaint(lines: readonly CostLine[], sums: Pick<Sums, 'adjustments'>): readonly CostLine[] {
  const [labor, material] = [flatIn('paintLabor', sums), flatIn('paintMaterial', sums)]
  if (!labor && !material) return lines
  const hours = sumOfHours(lines.map(({ paintHours }) => paintHours))
  const wage = lines.find(({ paintWage }) => paintWage)?.paintWage ?? (labor / (hours || 1) || 1)
  const timeOf = (line: CostLine): number =>
    line.paintHours || (takesPaint(line) ? (line.paintLabor + line.additional) / wage : 0)
  const time = sumOfHours(lines.map(timeOf))
  return lines.map((line) => ({
    ...line,
    paintLabor: line.paintLabor + (labor * line.paintHours) / (hours || 1),
    paintMaterial: line.paintMaterial + (material * timeOf(line)) / (time || 1),
  }))
}

/**
 * What surcharges and discounts have left of one euro in the lines. Additional costs and agreed amounts are only changed with the whole.
 */
function sharesLeft(lines: readonly CostLine[], sums: Sums): (line: CostLine) => Amounts {
  const whole = wholeLeft(sums.total)
  const discountableIn = (name: SumName): number => sums.total(name) - undiscountedIn(name, lines, sums.adjustments)
  const sharesOf = (own: readonly CostLine[], left: (name: SumName) => number): Amounts => {
    const shareOf = (name: keyof Amounts): number => {
      const isFlat = flatIn(name, sums) !== 0
      const counted = isFlat ? lines : own
      const listed = cents(sum(counted.map((line) => line[name])) - undiscountedIn(name, counted, []))
      return name === 'additional' || !listed ? 1 : (isFlat ? discountableIn(name) : left(name)) / listed
    }
    return Object.fromEntries(names.map((name) => [name, shareOf(name) * whole])) as unknown as Amounts
  }
  const welded = sharesOf(lines.filter(isWelded), sums.welded)
  const others = sharesOf(
    lines.filter((line) => !isWelded(line)),
    (name) => discountableIn(name) - sums.welded(name),
  )
  return (line) => ({
    ...(isWelded(line) ? welded : others),
    ...(line.undiscounted && { labor: whole, paintLabor: whole }),
  })
}

type Along = Partial<Amounts> & { transfer?: number }

/** What a euro brings along where that is a share of it: small parts, procurement and disposal, and the preparation of the painting. */
function broughtAlong(contract: Contract, { total, welded, adjustments }: Sums): (line: CostLine) => Along {
  const ofLabor = smallPartsShareIn(contract.costRateFactors.SparePartFactor ?? {})?.[1] === 'labor'
  const alongOf = (only: NonNullable<Adjustment['only']>): Along => {
    const shareOf = (name: 'parts' | 'labor', ...kinds: Adjustment['kind'][]): number => {
      const own = only === 'welded' ? welded(name) : total(name) - welded(name)
      return adjustments
        .filter((one) => one.sum === 'additional' && (one.percents ?? one.percent) && kinds.includes(one.kind))
        .filter((one) => !one.only || one.only === only)
        .map((one) => (one.percents ? one.percents[only] / 100 : one.amount / ((one.only ? own : total(name)) || 1)))
        .reduce((all, share) => all + share, 0)
    }
    return ofLabor
      ? { labor: shareOf('labor', 'smallParts'), parts: shareOf('parts', 'procurement', 'disposal') }
      : { labor: 0, parts: shareOf('parts', 'smallParts', 'procurement', 'disposal') }
  }
  const [ofWelded, ofOthers] = [alongOf('welded'), alongOf('others')]
  return (line) => {
    const { labor: paintLabor, material: paintMaterial } = preparationAlong(line, contract)
    return { ...(isWelded(line) ? ofWelded : ofOthers), paintLabor, paintMaterial }
  }
}

/** One that is not stored yet has no number. */
const keyOf = (position: RepairPosition): unknown => position.lnr ?? position

const isDamaged = ({ preDamage, preDamagePercentage, preDamageFlatValue }: RepairPosition): boolean =>
  Boolean(preDamage || preDamagePercentage || preDamageFlatValue)

const ownShareOf = ({ preDamage, preDamagePercentage }: RepairPosition): number | undefined =>
  preDamage ? 100 : valueOf(preDamagePercentage)

/** Nobody can enter previous damage for any other work, such as balancing a tyre: it goes with the new part that it is for. */
const hasOwnDamage = ({ repairCode }: RepairPosition): boolean => /^[EIRACKLM/]$/.test(repairCode ?? '')

/**
 * Work that comes with a part was needed before to the same share, and so was the part's paint until the user enters another for it.
 * Optional work that several parts need is owed for the least damaged of them.
 */
function damagedShareOf(position: RepairPosition, positions: readonly RepairPosition[]): number | undefined {
  if (isDamaged(position)) return ownShareOf(position)
  const needing = partsNeeding(position, positions)
  if (needing?.length) return Math.min(...needing.map((part) => ownShareOf(part) ?? 0))
  const ofNewPart = { parentProcessNumber: Number(position.processNumber), parentRepairCode: 'E' }
  // What was typed has no number, so that nobody knows whether it belongs together.
  const isOfNewPart = ofNewPart.parentProcessNumber > 0 && !position.parentRepairCode && !hasOwnDamage(position)
  const { parentProcessNumber, parentRepairCode } = isOfNewPart ? ofNewPart : position
  const isAlong = position.type === inputTypes.AUTOMATIC || Number(position.processNumber) === parentProcessNumber
  const isParent = ({ processNumber, repairCode }: RepairPosition): boolean =>
    Number(processNumber) === parentProcessNumber && repairCode === parentRepairCode
  const parent = isAlong && positions.find(isParent)
  return parent ? ownShareOf(parent) : undefined
}

/** Previous damage can be entered in percent or as an amount. */
const damagedPartOf = ({ of, percent, amount }: LineDeduction): number =>
  percent === undefined ? amount / (of || 1) : percent / 100

/** 1 for what was damaged wholly before, so that none of it is of this accident. */
export function damagedPartIn({ deductions = [] }: CostLine): number {
  const deduction = deductions.find(({ kind }) => kind === 'preDamage')
  return deduction ? damagedPartOf(deduction) : 0
}

/**
 * The vehicle is taken to the painter once. That was needed before as far as the least damaged of the parts is for which it is, so it goes
 * with that one.
 */
function transferOf(lines: readonly CostLine[], { positions }: Contract, { total, adjustments }: Sums) {
  const shareOf = ({ position }: CostLine): number => damagedShareOf(position, positions) ?? 0
  const [least] = lines.filter(needsTransfer).toSorted((a, b) => shareOf(a) - shareOf(b))
  const cost = sum(adjustments.filter(({ kind }) => kind === 'transfer').map(({ amount }) => amount)) * wholeLeft(total)
  return (line: CostLine): number => (line === least ? cost : 0)
}

/** `amount` is what the position still has to deduct for previous damage, where it names no share. */
function wantedFrom(
  line: CostLine,
  shares: Amounts,
  along: Along,
  amount: number,
  contract: Contract,
): LineDeduction[] {
  const worth = (own: readonly (keyof Amounts)[], more: Partial<Amounts> = {}): number =>
    cents(own.reduce((all, name) => all + line[name] * shares[name] * (1 + (more[name] ?? 0)), 0))
  const share = (kind: LineDeduction['kind'], of: number, percent: number): LineDeduction => ({
    kind,
    of,
    percent,
    amount: percentOf(of, percent),
  })
  const damaged = damagedShareOf(line.position, contract.positions)
  const whole = worth(names, along)
  const before: LineDeduction = damaged
    ? share('preDamage', cents(whole + (along.transfer ?? 0)), damaged)
    : { kind: 'preDamage', of: whole, amount: Math.min(whole, amount) }
  // Only for the rest of the part does anybody owe the owner a new one.
  const left = 1 - damagedPartOf(before)
  const goods = cents(worth(names.filter((name) => name !== 'labor')) * left)
  return [
    before,
    // Stands beside the price of the whole part.
    share('wear', worth(['parts']), cents(wearOf(line, contract) * left)),
    share('newForOld', goods, valueOf(line.position.nfaPercentage) ?? 0),
  ]
}

/** The part of a line's goods that is not new to the owner: it was damaged before, or has new for old of its own. */
export function settledPartIn(line: CostLine): number {
  const damaged = damagedPartIn(line)
  const own = line.deductions?.find(({ kind }) => kind === 'newForOld')
  return damaged + (own ? ((1 - damaged) * own.amount) / own.of : 0)
}

/** Together they take off no more than the line costs. */
function limited(wanted: LineDeduction[]): LineDeduction[] {
  let left = wanted[0]!.of
  return wanted.flatMap((own) => {
    const amount = Math.min(left, own.amount)
    if (amount <= 0) return []
    left = cents(left - amount)
    return { ...own, amount }
  })
}

/** An amount for a new part is for its paint, too, as far as the part alone costs less, unless the paint has previous damage of its own. */
function partOfPaint({ position }: CostLine, lines: readonly CostLine[]): RepairPosition | undefined {
  const part = Number(position.processNumber)
  if (!part || isDamaged(position) || !/^[LM]$/.test(position.repairCode ?? '')) return undefined
  const isNewPart = (own: RepairPosition): boolean => own.repairCode === 'E' && Number(own.processNumber) === part
  const line = lines.find((own) => isNewPart(own.position))
  return line?.position.preDamageFlatValue && !ownShareOf(line.position) ? line.position : undefined
}

export function withDeductions(contract: Contract, lines: CostLine[], sums: Sums): CostLine[] {
  const deducts = ({ position }: CostLine): boolean => isDamaged(position) || Boolean(position.nfaPercentage)
  if (!contract.order?.hasWearCalculation && !lines.some(deducts)) return lines

  const counted = withFlatPaint(lines, sums)
  const [sharesFor, alongFor] = [sharesLeft(counted, sums), broughtAlong(contract, sums)]
  const transferFor = transferOf(lines, contract, sums)
  // A position may have several lines, but has one amount.
  const amounts = new Map(lines.map(({ position }) => [keyOf(position), valueOf(position.preDamageFlatValue) ?? 0]))
  const deducted = (line: CostLine, index: number, position = line.position): CostLine => {
    const key = keyOf(position)
    const amount = amounts.get(key)!
    const along = { ...alongFor(line), transfer: transferFor(line) }
    const deductions = limited(wantedFrom(counted[index]!, sharesFor(line), along, amount, contract))
    if (deductions.length === 0) return line
    amounts.set(key, cents(amount - sumDeducted([{ ...line, deductions }], 'preDamage')))
    return { ...line, deductions }
  }
  const parts = lines.map((line) => partOfPaint(line, lines))
  const withParts = lines.map((line, index) => (parts[index] ? line : deducted(line, index)))
  // Only now is known what is left for the paint.
  return withParts.map((line, index) => (parts[index] ? deducted(line, index, parts[index]) : line))
}

export const deductedFrom = (lines: readonly CostLine[], ...kinds: Deduction['kind'][]) =>
  lines.flatMap((line) =>
    (line.deductions ?? []).filter(({ kind }) => kinds.includes(kind)).map((deduction) => ({ line, deduction })),
  )

export const sumDeducted = (lines: readonly CostLine[], ...kinds: Deduction['kind'][]): number =>
  sum(deductedFrom(lines, ...kinds).map(({ deduction }) => deduction.amount))
