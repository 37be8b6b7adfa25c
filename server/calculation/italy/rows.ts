/** The rows of an Italian calculation: one for each part or typed line, with four times and a price, and what the user wrote over them. */
import { deduction } from '../../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import type { ItaliaOverwrite, RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { rowIds } from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import { valueOf } from '../../costRates/rates.ts'
import { entryOf } from '../../joinTables.ts'
import { italianCodeOf, italianTimesOf } from '../../sampleCar/italianTimes.ts'
import { asTyped, carPartOf } from '../catalogue.ts'
import type { CostLine } from '../costs.ts'
import { isHailRepair } from '../hail/dentWork.ts'
import { inputTypes } from '../../inputTypes.ts'
import { cents, sum } from '../money.ts'
import { isPainting } from '../paint.ts'
import { paidAs } from '../trade.ts'
import { entered, isFlatWithMaterial } from '../work.ts'

/** Removal and refitting, panel work, painting, mechanic's work. */
export const trades = ['SR', 'LA', 'VE', 'ME'] as const
export type Trade = (typeof trades)[number]

export interface ItalianRow {
  /** A part or typed line, a comment, a correction, or a further line, which only its own dialog changes. */
  kind: 'E' | '/' | 'C' | '+'
  /** Those that it was made of; at least one. */
  positions: RepairPosition[]
  dvn?: number
  partNoItalia?: string
  name: CostLine['name']
  partNo?: string
  quantity: number
  /** Hours. */
  times: Record<Trade, number>
  /** "#" marks what the user has typed. */
  levels: Partial<Record<Trade | 'PartPrice', string>>
  /** Of one piece. */
  price: number
  discount: number
  discountType: string
  discountAsterisk: string
  /** The line of the totals to which its price goes. */
  countsAs: string
  /** Paint that the user has priced; any other is paid by the hour. */
  ownMaterial?: number
  /** The dents of hail damage. */
  remark?: CostLine['remark']
}

const { GRAPHICAL, MANUAL, ADDITIONAL, AUTOMATIC, ITALIA_POST_CALC } = inputTypes
const typesOfParts = new Set<number>([GRAPHICAL, ADDITIONAL, AUTOMATIC])
const mechanicsAndElectrics = new Set([1, 3])

/** Nothing for a line that has a row to itself. */
function keyOf({ position }: Pick<CostLine, 'position'>): string | undefined {
  const { type, processNumber, processName, repairCode } = position
  if (processNumber) return typesOfParts.has(type) ? `part ${processNumber}` : undefined
  const isTyped = type === MANUAL && processName && ['E', 'I', 'A', 'L', '/'].includes(repairCode ?? '')
  return isTyped ? `line ${processName.toUpperCase()}` : undefined
}

export function tradeOf({ position, paintHours }: Pick<CostLine, 'position' | 'paintHours'>): Trade {
  if (paintHours || isPainting(position)) return 'VE'
  const isMechanics = mechanicsAndElectrics.has(paidAs(position).workType)
  // Refitting a part is the body shop's, servicing the vehicle is not.
  if (position.repairCode === 'A' && (keyOf({ position }) || !isMechanics)) return 'SR'
  return isMechanics ? 'ME' : 'LA'
}

const chosenTime = ({ position }: CostLine): number | undefined =>
  position.type === ITALIA_POST_CALC ? undefined : valueOf(position.italiaTime)

/**
 * The maker's time for a new part has its removal and fitting in it. Where that is paid by the insurers' table, as after a repair that was given up,
 * the part has only the rest.
 */
function listedTime({ position, hours, paintHours }: CostLine, lines: readonly CostLine[]): number {
  const part = position.repairCode === 'E' && position.manualWorkTime !== entered.totalTime && carPartOf(position)
  const isRemovedApart = lines.some((own) => own.position.repairCode === 'A' && chosenTime(own) !== undefined)
  return part && isRemovedApart ? Math.max(0, cents(hours - italianTimesOf(part).removal)) : hours + paintHours
}

/** A "0" in front tells that the time was typed over that of the level. */
const levelOf = ({ italiaWorkLevel: level }: RepairPosition): string | undefined =>
  level?.startsWith('0') ? '#' : (level ?? undefined)

const hasOwnMaterial = ({ position }: CostLine): boolean =>
  isPainting(position) &&
  ((valueOf(position.price) ?? valueOf(position.lacquerMaterial)) !== undefined || isFlatWithMaterial(position))

const emptyRow = ({ position, name, remark }: CostLine): ItalianRow => ({
  kind: '+',
  positions: [position],
  name,
  ...(isHailRepair(position) && { remark }),
  quantity: 1,
  times: { SR: 0, LA: 0, VE: 0, ME: 0 },
  levels: {},
  price: 0,
  discount: 0,
  discountType: '',
  discountAsterisk: '',
  countsAs: rowIds.consumables,
})

function goodsOf({ position, partNumber, quantity, unitPrice }: CostLine): Partial<ItalianRow> {
  const discount = valueOf(position.discountPercentage) ?? 0
  return {
    partNo: partNumber,
    quantity,
    price: cents(unitPrice),
    discount,
    discountType: discount ? String(position.discountType || 'S') : '',
    discountAsterisk: position.discountAsterisk === '*' ? '*' : '',
  }
}

const pricesOfCorrections: Record<string, string> = {
  99999: rowIds.bench,
  '9999A': rowIds.bench,
  '9999B': rowIds.bench,
  WASTE: rowIds.waste,
}

/** The line of the totals to which the price of a correction goes. */
export const totalOfCorrection = (partNumber: RepairPosition['partNumber']): string =>
  entryOf(pricesOfCorrections, partNumber ?? '') ?? rowIds.consumables

function identityOf(lines: CostLine[]): Partial<ItalianRow> {
  const { position, partNumber = '', additional, adhesive = 0 } = lines[0]!
  if (position.type === ITALIA_POST_CALC) {
    return { kind: 'C', partNoItalia: partNumber, partNo: undefined, countsAs: totalOfCorrection(partNumber) }
  }
  if (!keyOf(lines[0]!)) {
    // The work of an outside firm is in its amount. The adhesive for dents is paid beside their hours.
    const price = sum([additional, adhesive])
    return price ? { price, quantity: 1, discount: 0, discountType: '' } : { countsAs: rowIds.parts }
  }
  return {
    kind: lines.every((line) => line.position.repairCode === '/') && !position.processNumber ? '/' : 'E',
    dvn: Number(position.processNumber) || undefined,
    partNoItalia: italianCodeOf(carPartOf(position))?.toString(),
    countsAs: rowIds.parts,
  }
}

/** The row of the lines, and one for each amount that has no place in it, such as a flat wage. */
function rowsOf(lines: CostLine[]): ItalianRow[] {
  const isAlone = !keyOf(lines[0]!)
  const goods = isAlone
    ? lines[0]
    : (lines.find(({ position }) => position.repairCode === 'E') ??
      lines.find(({ position, parts }) => parts || position.repairCode === '/'))
  const named = lines.find(({ position }) => position.isManualName) ?? goods ?? lines[0]!
  const row = { ...emptyRow(named), ...(goods && goodsOf(goods)), ...identityOf(lines) }
  row.positions = lines.map(({ position }) => position)
  const further: ItalianRow[] = []
  for (const line of lines) {
    const [trade, chosen] = [tradeOf(line), chosenTime(line)]
    const hours = chosen ?? listedTime(line, lines)
    row.times[trade] = sum([row.times[trade], hours])
    row.levels[trade] ??= levelOf(line.position)
    if (hasOwnMaterial(line)) row.ownMaterial = sum([row.ownMaterial ?? 0, line.paintMaterial])

    const isFlat = chosen === undefined && !line.hours && !line.paintHours
    const flatWage = isFlat ? line.labor + line.paintLabor : 0
    const price = sum([flatWage, line === goods ? 0 : line.parts + line.additional])
    const name = { ...line.name, en: `${line.name.en}, flat amount`, de: `${line.name.de}, Pauschale` }
    // Nobody owes new for old for the work.
    const position = price === line.labor ? { ...line.position, nfaPercentage: null } : line.position
    if (price) further.push({ ...emptyRow({ ...line, position }), name, price })
  }
  const saysNothing = isAlone && !row.price && !row.ownMaterial && trades.every((trade) => !row.times[trade])
  return saysNothing && further.length > 0 ? further : [row, ...further]
}

function isFor({ kind, dvn, partNoItalia, name }: ItalianRow, overwrite: ItaliaOverwrite): boolean {
  if (kind === '+') return false
  if (dvn || overwrite.processNumber) return Number(overwrite.processNumber) === dvn
  return partNoItalia ? overwrite.partNoItalia === partNoItalia : overwrite.description === name.en.trim()
}

const textIn = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined)

function overwritten(row: ItalianRow, overwrite: ItaliaOverwrite): ItalianRow {
  const [times, levels] = [{ ...row.times }, { ...row.levels }]
  for (const trade of trades) {
    const typed = valueOf(overwrite[`time${trade}`])
    if (typed === undefined) continue
    // A deduction stays one, with or without its sign.
    const hours = row.partNoItalia === deduction ? -Math.abs(typed) : typed
    ;[times[trade], levels[trade]] = [cents(hours), '#']
  }
  const [price, description] = [valueOf(overwrite.partPrice), textIn(overwrite.description)]
  return {
    ...row,
    times,
    levels: { ...levels, ...(price !== undefined && { PartPrice: '#' }) },
    name: description ? asTyped(description) : row.name,
    partNo: textIn(overwrite.partNumber) ?? row.partNo,
    price: cents(price ?? row.price),
    discount: valueOf(overwrite.discount) ?? row.discount,
    discountType: textIn(overwrite.discountType) ?? row.discountType,
    discountAsterisk: textIn(overwrite.discountAsterisk) ?? row.discountAsterisk,
  }
}

/** From the lines of the standard calculation. Corrections stand last. */
export function italianRowsOf(lines: readonly CostLine[], overwrites: readonly ItaliaOverwrite[]): ItalianRow[] {
  return [...Map.groupBy(lines, (line) => keyOf(line) ?? line).values()]
    .flatMap(rowsOf)
    .toSorted((a, b) => Number(a.kind === 'C') - Number(b.kind === 'C'))
    .map((row) => overwrites.filter((overwrite) => isFor(row, overwrite)).reduce(overwritten, row))
}
