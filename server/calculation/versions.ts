/** Parts of which a car has only one, such as the alloy and the steel wheel of a side. One touch on the drawing offers both. */
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { isOfOtherRims } from '../sampleCar/fittedParts.ts'
import { dvnsOf } from '../sampleCar/records.ts'
import { carParts } from '../sampleCar/sampleCar.ts'
import { chargesNewPart, type CostLine, type Costs } from './costs.ts'

/** By the number of a version: that of the part whose place it takes. Of a pair each side has its own. */
const places = new Map(
  [...carParts.values()].flatMap((part) =>
    part.version ? dvnsOf(part).map((dvn) => [dvn, part.like! + dvn - part.dvn] as const) : [],
  ),
)

/** The part itself, or the one whose place it takes. */
export const placeOf = (dvn: number): number => places.get(dvn) ?? dvn

export const otherVersionOf = (dvn: number): number | undefined => [...places].find(([, place]) => place === dvn)?.[0]

const placeIn = ({ position }: CostLine): number => placeOf(Number(position.processNumber))

/** What is charged in several versions, each with the names of them all. */
export const chargedVersionsOf = ({ lines }: Pick<Costs, 'lines'>, language: Language): string[] =>
  [...Map.groupBy(lines.filter(chargesNewPart), placeIn).values()]
    .map((charged) => new Map(charged.map(({ position, name }) => [Number(position.processNumber) || 0, name])))
    .filter(({ size }) => size > 1)
    .map((versions) => [...versions.values()].map((name) => textIn(language, name)).join(' / '))

/** Work that waits for an answer about the equipment, without what was taken out since. */
export const unaskedRepairsOf = ({ unaskedRepairs, positions }: Contract): string[] | undefined =>
  unaskedRepairs?.filter((process) =>
    positions.some(({ processNumber, repairCode }) => process === `${processNumber}${repairCode}`),
  )

/** New parts that come in several versions, while nobody has said which one the car has. */
export const openVersions = (
  { lines }: Pick<Costs, 'lines'>,
  { unaskedRepairs = [] }: Pick<Contract, 'unaskedRepairs'>,
  language: Language,
): string[] =>
  lines
    .filter(chargesNewPart)
    .filter(({ position }) => unaskedRepairs.includes(`${position.processNumber}E`))
    .map(({ name }) => textIn(language, name))

/** New alloy wheels of a car for which steel rims were chosen since. */
export const wheelsOfOtherRims = (
  { lines }: Pick<Costs, 'lines'>,
  { equipment }: Pick<Contract, 'equipment'>,
  language: Language,
): string[] =>
  lines
    .filter(chargesNewPart)
    .filter(({ position }) => isOfOtherRims(Number(position.processNumber), equipment))
    .map(({ name }) => textIn(language, name))
