/** A painter agrees on a lump sum for certain parts. It stays when others are painted, but is named. */
import { valueOf } from '../costRates/rates.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { calculate } from './calculate.ts'
import { nameOf } from './catalogue.ts'
import type { Costs } from './costs.ts'
import { inputTypes } from '../inputTypes.ts'
import { materialModes, paintRatesOf } from './paint.ts'

/** For the work, and for the material where it has one of its own. */
function lumpSumsIn({ costRateFactors }: Contract): string | undefined {
  const { factor, flatWage, materialMode } = paintRatesOf(costRateFactors)
  const material = materialMode === materialModes.flat ? valueOf(factor.materialFlatRateAbsolute) : undefined
  return flatWage || material ? `${flatWage ?? 0} ${material ?? 0}` : undefined
}

const paintedIn = ({ lines }: Pick<Costs, 'lines'>): number[] => [
  ...new Set(lines.flatMap(({ paintHours, position }) => (paintHours > 0 && Number(position.processNumber)) || [])),
]

/** Keeps for which parts it was entered. One that comes with a rate set, or from the case to a defect of its condition report, holds for any. */
export function followLumpSum(before: Contract, contract: Contract): void {
  const sums = lumpSumsIn(contract)
  if (sums === lumpSumsIn(before)) return
  const isEnteredHere = !contract.paidElsewhere && contract.rateSetId === before.rateSetId
  const parts = sums && isEnteredHere ? paintedIn(calculate(contract)) : []
  if (parts.length > 0) contract.lumpSumFor = parts
  else delete contract.lumpSumFor
}

const without = (parts: number[], others: number[]): number[] => parts.filter((dvn) => !others.includes(dvn))

function onOtherSide(dvn: number): number {
  const side = carWork.get(dvn)?.side
  return side ? dvn + (side === 'L' ? 1 : -1) : dvn
}

/** The parts that are painted since, and those that no longer are. */
export function paintedOtherwise(costs: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] {
  const { lumpSumFor: agreed } = contract
  const painted = paintedIn(costs)
  // Without painting, as in the result for glass, it is not charged.
  if (!agreed || painted.length === 0) return []
  const [added, gone] = [without(painted, agreed), without(agreed, painted)]
  // Whoever corrects the side of a part has the same to paint.
  const others = [...without(added, gone.map(onOtherSide)), ...without(gone, added.map(onOtherSide))]
  return others.map((processNumber) =>
    textIn(language, nameOf({ type: inputTypes.GRAPHICAL, processNumber, repairCode: 'L' })),
  )
}
