/**
 * The parts of the catalogue as one contract pays for them: in the version for its equipment, at the price of the list that its rates
 * name, and with the tyres of its axles. Whatever shows or adds up a part asks here.
 */
import { isDeepStrictEqual } from 'node:util'
import type { SelectablePart } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../contracts/contract.ts'
import { asFitted, isVersionNumber, versionsOf } from '../sampleCar/fittedParts.ts'
import type { PartWork } from '../sampleCar/partWork.ts'
import { priceOn } from '../sampleCar/priceLists.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { isTyreNumber } from '../sampleCar/tyres.ts'
import { tyreWorkOf } from './tyres.ts'

/** All of a contract that a part's number and price depend on. */
export type PartInputs = Pick<Contract, 'equipment' | 'costRateFactors' | 'created' | 'tires'>

export function partFor(contract: PartInputs, known: PartWork): PartWork {
  const { price, chosen } = tyreWorkOf({ processNumber: known.dvn }, contract) ?? {}
  const partNumber = chosen ? `${known.partNumber} ${chosen.number}` : known.partNumber
  if (price !== undefined) return { ...known, partNumber, price }
  const part = asFitted(known, contract.equipment)
  const day = contract.costRateFactors.SparePartFactor?.priceDate
  return part.price && day ? { ...part, price: priceOn(String(day), part.price, contract.created) } : part
}

/** The part for a car without special equipment, and in each of its versions. */
const versionsFor = (contract: PartInputs, part: PartWork): PartWork[] =>
  [[], ...versionsOf(part).map(({ av }) => [av])].map((equipment) => partFor({ ...contract, equipment }, part))

/** Whoever takes number and price of a part from the list means the one that fits. A typed price stays. */
export function fitListedParts(contract: Pick<Contract, 'positions'> & PartInputs): void {
  for (const position of contract.positions) {
    const part = position.repairCode === 'E' ? carWork.get(Number(position.processNumber)) : undefined
    const isTaken = ({ partNumber, price }: PartWork): boolean =>
      partNumber === position.partNumber && price === position.price
    if (!part || !versionsFor(contract, part).some(isTaken)) continue
    const { partNumber, price } = partFor(contract, part)
    Object.assign(position, { partNumber, price })
  }
}

/** Whether it is the maker's number of the part, in whichever version. */
export const isListedNumber = (part: PartWork, partNumber: string): boolean =>
  partNumber === part.partNumber || isVersionNumber(part, partNumber) || isTyreNumber(part, partNumber)

/** What the part selection is told of numbers and prices. One record stands for both sides. */
function factsFor(contract: PartInputs, { dvnLeft, dvnRight }: SelectablePart): SelectablePart {
  const [left, right] = [dvnLeft, dvnRight].map((dvn) => {
    const part = carWork.get(Number(dvn))
    return part && partFor(contract, part)
  })
  return {
    ...(left && { partNo: left.partNumber, partNoLeft: left.partNumber, noInt: left.partNumber.replaceAll(' ', '') }),
    ...(left?.price !== undefined && { price: left.price, priceLeft: left.price }),
    ...(right && { partNoRight: right.partNumber }),
    ...(right?.price !== undefined && { priceRight: right.price }),
  }
}

export const withFacts = (contract: PartInputs, parts: readonly SelectablePart[]): SelectablePart[] =>
  parts.map((part) => ({ ...part, ...factsFor(contract, part) }))

const asListed: PartInputs = { equipment: [], costRateFactors: {}, created: '', tires: {} }

/** The facts that differ between two states of a contract, by process number; without an earlier one those that the catalogue lacks. */
export function changedFacts(now: PartInputs, before = asListed): Record<number, SelectablePart> {
  const changed = [...carWork.values()].flatMap(({ dvn, side }) => {
    const sides = { dvnLeft: side === 'R' ? dvn - 1 : dvn, dvnRight: side && (side === 'R' ? dvn : dvn + 1) }
    const facts = factsFor(now, sides)
    return isDeepStrictEqual(facts, factsFor(before, sides)) ? [] : [[dvn, facts] as const]
  })
  return Object.fromEntries(changed)
}
