/** Prices and times that neither the catalogue has for this vehicle, nor anybody has entered: the total lacks them. */
import { isPressingPriced } from './hail.ts'
import { isHailRepair } from './hail/dentWork.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { listedWorkOf, partOf } from './catalogue.ts'
import type { CostLine, Costs } from './costs.ts'
import { inputTypes } from '../inputTypes.ts'
import { listedFor } from './modelSeries.ts'
import { entered } from './work.ts'

type Rates = Pick<Contract, 'costRateFactors'>

const typed: readonly number[] = [inputTypes.MANUAL, inputTypes.MANUAL_ZELKORA]

/** A new part of which only its user can know the price. Who enters 0 means that it costs nothing. */
export const lacksTypedPrice = (position: RepairPosition): boolean =>
  typed.includes(position.type) &&
  position.repairCode === 'E' &&
  valueOf(position.price) === undefined &&
  !partOf(position) &&
  !listedWorkOf(position)

/** A new part for which neither the maker nor the user has named a price. */
export function lacksPrice(position: RepairPosition, rates: Rates): boolean {
  if (lacksTypedPrice(position)) return true
  const isReplaced = position.repairCode === 'E' || (position.repairCode === 'R' && position.withPart)
  const part = position.type === inputTypes.GRAPHICAL && isReplaced ? listedFor(position, rates) : undefined
  return part !== undefined && part.price === undefined && valueOf(position.price) === undefined
}

const ownWork: unknown[] = [entered.totalTime, entered.flatWage, entered.flatWithMaterial]

function isWorkEntered({ repairCode, manualWorkTime, lacquerMaterial }: RepairPosition): boolean {
  const needsMaterial = repairCode === 'L' || repairCode === 'M'
  const hasMaterial = manualWorkTime === entered.flatWithMaterial || valueOf(lacquerMaterial) !== undefined
  return ownWork.includes(manualWorkTime) && (!needsMaterial || hasMaterial)
}

/** Work or paint that is listed for another model series only. */
export function lacksTime(position: RepairPosition, rates: Rates): boolean {
  const part = partOf(position)
  const code = position.repairCode ?? ''
  const isListed = part && (code === 'L' || code === 'M' ? part.lacquer : part.hours[code] !== undefined)
  return Boolean(isListed) && listedFor(position, rates) !== part && !isWorkEntered(position)
}

export const isInvalid = (position: RepairPosition, rates: Rates): boolean =>
  lacksPrice(position, rates) || lacksTime(position, rates)

/** An Italian part has further lines for its work, which have no part number. */
export const invalidLinesOf = ({ lines }: Costs, rates: Rates): CostLine[] =>
  lines.filter(
    ({ position, partNumber }) =>
      (partNumber !== undefined || position.repairCode !== 'E' || lacksTypedPrice(position)) &&
      isInvalid(position, rates),
  )

/** Those of the catalogue, each as its process number and repair code. */
export const invalidProcessesOf = (costs: Costs, rates: Rates): string[] =>
  invalidLinesOf(costs, rates).flatMap(({ position }) =>
    lacksTypedPrice(position) ? [] : `${position.processNumber}${position.repairCode}`,
  )

/** The total lacks the price or the time of a part. */
export const lacksAmounts = (contract: Contract & { result: Costs }): boolean =>
  invalidLinesOf(contract.result, contract).length > 0 ||
  contract.result.lines.some(({ position }) => isHailRepair(position) && !isPressingPriced(position, contract))
