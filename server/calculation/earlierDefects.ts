/** In a condition report each defect is calculated by itself. What those before it already pay, a later one doesn't pay again. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { exact, valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { planHours } from '../sampleCar/maintenancePlans.ts'
import { sumOf, undiscountedIn, weldedIn, withoutSupplies } from './adjustments/basis.ts'
import { carPartOf, listedWorkOf, partOf, wholeCarWorkOf } from './catalogue.ts'
import type { CostLine, SumName } from './costs.ts'
import { isHailRepair } from './hail/dentWork.ts'
import { inputTypes } from '../inputTypes.ts'
import { cents, sum } from './money.ts'
import { paintLevelOf } from './paint.ts'
import { hasInsurersTime, partsNeeding } from './relatedWork.ts'
import { hoursOf } from './work.ts'

type Sums = Partial<Record<SumName, number>>

export interface EarlierDefects {
  /** As the lines have them. */
  listed: Sums
  /** With surcharges and discounts, as far as small parts are reckoned from them. */
  charged: Sums
  /** What of that belongs to welded parts. */
  welded: Sums
  /** What they pay for the disposal of waste in Italy. */
  disposal: number
  /** Each piece of work by its key. */
  work: string[]
  /** Hours that they pay for painting a part, by its number. Contracts stored by an earlier version lack them. */
  painted?: Record<number, number>
  /** The repairs of dents, which share set-up and the like. */
  dents: RepairPosition[]
}

const paintKey = (level: number, part: unknown): string => `L${level} ${part}`

export const isWasteDisposal = ({ position: { type, partNumber } }: Pick<CostLine, 'position'>): boolean =>
  type === inputTypes.ITALIA_POST_CALC && partNumber === 'WASTE'

/** What an Italian result adds to a repair once: the disposal of waste, and the match of different shades. */
const addedOnce = ['WASTE', 'SHADE']

/** Work that a vehicle needs once, whoever asks for it. Each dent and wheel is a case of its own. Nothing for a line written by hand. */
function keyOf(position: RepairPosition, contract: Contract): string | undefined {
  const { partNumber, processNumber, repairCode, type } = position
  if (type === inputTypes.ITALIA_POST_CALC) return addedOnce.find((code) => code === partNumber)
  const ofWholeCar = wholeCarWorkOf(position)?.en
  if (ofWholeCar || type === inputTypes.IFL || type === inputTypes.TREATMENT) return ofWholeCar
  // Optional work has no number of its own. Without its part it isn't done.
  if (partsNeeding(position, contract.positions)?.length) return `A${listedWorkOf(position)?.dvn}`
  if (!Number(processNumber) || carPartOf(position)?.several) return undefined
  if (repairCode === 'E' || repairCode === 'A') return `${repairCode}${processNumber}`
  return repairCode === 'L' ? paintKey(paintLevelOf(position, contract), processNumber) : undefined
}

function paintedIn(lines: readonly CostLine[]): Record<number, number> {
  const painted: Record<number, number> = {}
  for (const { position, paintHours } of lines) {
    const part = Number(position.processNumber)
    if (part && paintHours) painted[part] = cents((painted[part] ?? 0) + paintHours)
  }
  return painted
}

export function earlierDefectsIn(contracts: readonly Contract[]): EarlierDefects | undefined {
  const calculated = contracts.flatMap((contract) => (contract.result ? { contract, costs: contract.result } : []))
  if (calculated.length === 0) return undefined
  const sumsBy = (amountIn: (name: SumName, costs: NonNullable<Contract['result']>) => number): Sums =>
    Object.fromEntries(
      (['parts', 'labor'] as const).map((name) => [name, sum(calculated.map(({ costs }) => amountIn(name, costs)))]),
    )
  return {
    dents: calculated.flatMap(({ contract }) => contract.positions.filter(isHailRepair)),
    listed: sumsBy((name, { lines }) => sumOf(name, lines, [])),
    charged: sumsBy((name, { lines, adjustments }) =>
      withoutSupplies(name, lines, sumOf(name, lines, adjustments), undiscountedIn(name, lines, adjustments)),
    ),
    welded: sumsBy((name, { lines, adjustments }) => weldedIn(name, lines, adjustments)),
    disposal: sum(
      calculated.flatMap(({ costs }) => costs.lines.filter(isWasteDisposal).map(({ additional }) => additional)),
    ),
    work: [
      ...new Set(
        calculated.flatMap(({ contract, costs }) =>
          // An Italian result has the removal of a part in the line of its repair.
          [...costs.lines.map(({ position }) => position), ...contract.positions.filter(hasInsurersTime)].flatMap(
            (position) => keyOf(position, contract) ?? [],
          ),
        ),
      ),
    ],
    painted: paintedIn(calculated.flatMap(({ costs }) => costs.lines)),
  }
}

/** What the user has entered for the paint counts. */
export const isPaintEntered = (position: RepairPosition): boolean =>
  hoursOf(position, 0) > 0 || [position.price, position.workFlatRate, position.lacquerMaterial].some(valueOf)

export function isDoneBefore(position: RepairPosition, contract: Contract): boolean {
  const key = contract.earlierDefects && keyOf(position, contract)
  return Boolean(key && contract.earlierDefects!.work.includes(key))
}

/** What a service still takes after those before: an inspection has the work of an oil service in it. */
export function planHoursLeft({ processNumber }: RepairPosition, { earlierDefects }: Contract): number | undefined {
  const hours = planHours[Number(processNumber)]
  const before = Object.entries(planHours).map(([number, taken = 0]) =>
    earlierDefects?.work.includes(`A${number}`) ? taken : 0,
  )
  return hours === undefined ? undefined : Math.max(0, exact(hours - Math.max(...before)))
}

/** As the catalogue numbers the levels at which those before paint the part. */
export function levelsPaintedBefore(position: RepairPosition, { earlierDefects }: Contract): number[] {
  if (!earlierDefects || position.repairCode !== 'L' || isPaintEntered(position)) return []
  const levels = Object.keys(partOf(position)?.lacquer ?? {}).map(Number)
  return levels.filter((level) => earlierDefects.work.includes(paintKey(level, position.processNumber)))
}

/** With what those before leave of a time that was chosen from the Italian insurers'. A part that needs more paint pays the difference. */
export function withTimeLeft(line: CostLine, contract: Contract): CostLine {
  const { position } = line
  const chosen = valueOf(position.italiaTime)
  const key = keyOf(position, contract)
  if (!contract.earlierDefects || !chosen || !key) return line
  const painted = contract.earlierDefects.painted?.[Number(position.processNumber)] ?? 0
  const done = position.repairCode === 'L' ? painted : isDoneBefore(position, contract) ? chosen : 0
  return done ? { ...line, position: { ...position, italiaTime: Math.max(0, cents(chosen - done)) } } : line
}
