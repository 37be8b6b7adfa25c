/** A position keeps the name that its part had in the language of whoever marked it. Others read it in theirs. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { carPartOf, nameOf } from '../calculation/catalogue.ts'
import { inputTypes } from '../inputTypes.ts'
import { languages, type Language } from '../handler.ts'
import { description } from '../sampleCar/records.ts'
import { textIn } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'

type NameIn = (language: Language) => string

/** What the catalogue calls it: with both sides, as the drawings do, or with its own. */
function listedNamesOf(position: RepairPosition): NameIn[] {
  const part = carPartOf(position)
  const known = nameOf({ ...position, isManualName: null })
  const own: NameIn = (language) => textIn(language, known)
  return part ? [(language) => description(part, language), own] : [own]
}

/** Also work without a number, which the lists of the part selection know by its name. */
function namedIn(language: Language, position: RepairPosition): RepairPosition {
  const { type, processName, isManualName } = position
  // The work of an outside firm is marked so to keep its own name beside that of the part.
  if (!processName || (isManualName && type !== inputTypes.EXTERNAL)) return position
  const nameIn = listedNamesOf(position).find((name) => languages.some((known) => name(known) === processName))
  return nameIn ? { ...position, processName: nameIn(language) } : position
}

export const positionsIn = (language: Language, positions: readonly RepairPosition[]): RepairPosition[] =>
  positions.map((position) => namedIn(language, position))

/** All that was entered, as the part selection starts with it. */
export const positionsOf = ({ positions, italiaOverwrites }: Contract, language: Language) => ({
  allPositions: positionsIn(language, positions),
  italiaOverwrites,
})
