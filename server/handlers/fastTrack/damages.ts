/** Damage on the sketch is kept as nothing but repair positions of the contract; each names its kind of damage in `fastTrack`. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { partsHolding, partsWithin } from '../../calculation/catalogue.ts'
import { onScaleOf } from '../../calculation/paintLevels.ts'
import { otherVersionOf, placeOf } from '../../calculation/versions.ts'
import type { Contract } from '../../contracts/contract.ts'
import { existingContract } from '../../contracts/toCase.ts'
import { plainRoof, repairToAskFor, roofOf } from '../../sampleCar/fittedParts.ts'
import { carParts, carWork, partAt } from '../../sampleCar/groups.ts'
import type { Calculation } from '../../samples/caseRecord.ts'
import { drawn } from '../../samples/repairs.ts'
import type { Store } from '../../store.ts'

const repaired = (hours: number, paintLevel: number) => (dvn: number) => [
  drawn([dvn, 'I', hours]),
  drawn([dvn, 'L', paintLevel]),
]
const replaced = (dvn: number): RepairPosition[] => [drawn([dvn, 'E'])]
const renewed = (dvn: number): RepairPosition[] => [...replaced(dvn), drawn([dvn, 'L', 4])]
const twoReplaced = (dvn: number): RepairPosition[] => [{ ...drawn([dvn, 'E']), amount: 2, manualAmount: true }]

/** Parts that are painted and come with this one, which is not, such as the cap of a mirror. */
const paintedWithin = (dvn: number): number[] =>
  carWork.get(dvn)?.lacquer ? [] : partsWithin(dvn).filter((number) => carWork.get(number)?.lacquer)

/** What each kind of damage makes necessary. */
const work = {
  SCRATCH: (dvn) => [drawn([dvn, 'L', 1])],
  DENT: repaired(1.5, 2),
  LARGE_DENT: repaired(4, 3),
  CRACK: repaired(1, 2),
  DESTROYED: renewed,
  DESTROYED_ARCH: (dvn) => renewed(otherVersionOf(dvn)!),
  BROKEN: replaced,
  BROKEN_PLAIN_CAP: replaced,
  BROKEN_PAINTED_CAP: (dvn) => [...replaced(dvn), ...paintedWithin(dvn).map((cap) => drawn([cap, 'L', 4]))],
  BROKEN_LED: replaced,
  BROKEN_HALOGEN: (dvn) => replaced(otherVersionOf(dvn)!),
  ONE_RIM: replaced,
  BOTH_RIMS: twoReplaced,
  ONE_STEEL_WHEEL: (dvn) => replaced(otherVersionOf(dvn)!),
  BOTH_STEEL_WHEELS: (dvn) => twoReplaced(otherVersionOf(dvn)!),
} satisfies Record<string, (dvn: number) => RepairPosition[]>

type DamageType = keyof typeof work

export function damageTypesOf(dvn: number): DamageType[] {
  const { paint, material, family } = carParts.get(dvn) ?? partAt(dvn - 1)
  // The catalogue has one wheel for each side.
  if (family === 'wheel') return ['ONE_RIM', 'BOTH_RIMS', 'ONE_STEEL_WHEEL', 'BOTH_STEEL_WHEELS']
  if (family === 'headlamp') return ['BROKEN_LED', 'BROKEN_HALOGEN']
  if (paintedWithin(dvn).length > 0) return ['BROKEN_PLAIN_CAP', 'BROKEN_PAINTED_CAP']
  if (!paint) return ['BROKEN']
  if (material === 'plastic') return ['SCRATCH', 'CRACK', 'DESTROYED']
  // Which roof a car has is no question of the damage.
  const hasArch = dvn !== plainRoof && otherVersionOf(dvn) !== undefined
  return ['SCRATCH', 'DENT', 'LARGE_DENT', 'DESTROYED', ...(hasArch ? (['DESTROYED_ARCH'] as const) : [])]
}

interface Damage {
  dvn: number
  type: DamageType
  comment: string
}

/** A part that was made a line of its own keeps the mark, and is none of the sketch any more. */
const isMarked = ({ fastTrack, processNumber }: RepairPosition): boolean =>
  Boolean(fastTrack) && carWork.has(Number(processNumber))

/** The part of the sketch with which this one is marked. */
const markedWith = (number: unknown): number => placeOf(partsHolding(number)[0] ?? Number(number))

export function damagesOf({ positions, comments }: Contract): Damage[] {
  const marks = Map.groupBy(positions.filter(isMarked), ({ processNumber }) => markedWith(processNumber))
  return [...marks].map(([dvn, [first]]) => {
    const offered = damageTypesOf(dvn)
    // The sketch once had a single headlamp and mirror, those that are offered first.
    const type = offered.find((own) => own === first!.fastTrack) ?? offered[0]!
    return { dvn, type, comment: comments[first!.processNumber!] ?? '' }
  })
}

export function removeDamage(contract: Contract, dvn: number): void {
  const isOther = ({ processNumber }: { processNumber?: unknown }): boolean => markedWith(processNumber) !== dvn
  contract.positions = contract.positions.filter(isOther)
  contract.italiaOverwrites = contract.italiaOverwrites.filter(isOther)
  for (const number of Object.keys(contract.comments)) if (markedWith(number) === dvn) delete contract.comments[number]
  contract.unaskedRepairs &&= contract.unaskedRepairs.filter((process) => process !== repairToAskFor(dvn))
}

export function storeDamage(contract: Contract, dvn: number, type: DamageType, comment: string): void {
  // A new comment alone must not undo what was refined in the part selection.
  if (!damagesOf(contract).some((damage) => damage.dvn === dvn && damage.type === type)) {
    removeDamage(contract, dvn)
    const positions = work[type](dvn === plainRoof ? roofOf(contract.equipment) : dvn)
    for (const position of positions)
      contract.positions.push({ ...onScaleOf(contract, position), fastTrack: type, lnr: (contract.lastNumber += 1) })
    const process = repairToAskFor(positions[0]!.processNumber!)
    if (process) contract.unaskedRepairs = [...(contract.unaskedRepairs ?? []), process]
  }
  // Not always the one that a new mark would have: the equipment can name another since.
  const marked = contract.positions.find((own) => isMarked(own) && markedWith(own.processNumber) === dvn)
  const number = marked!.processNumber!
  if (comment) contract.comments[number] = comment
  else delete contract.comments[number]
}

/** The sketch can't show such positions, and would count their parts a second time. */
export const hasOtherPositions = (contract: Contract | undefined): boolean =>
  contract?.positions.some((position) => !isMarked(position)) ?? false

/**
 * A calculation with positions from the part selection is that tool's, and one whose damage was all removed there is nobody's, whatever
 * the app has noted before.
 */
export function withCaptureTool(store: Store, calculation: Calculation): Calculation {
  const contract = existingContract(store, calculation)
  if (hasOtherPositions(contract)) return { ...calculation, capture_tool: 'ZIDAD' }
  return contract?.positions.length === 0 ? { ...calculation, capture_tool: undefined } : calculation
}
