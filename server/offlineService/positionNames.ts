/** A position keeps the name that its part had in the language of whoever marked it. Others read it in theirs. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { carPartOf, nameOf } from '../calculation/catalogue.ts'
import type { Language } from '../handler.ts'
import { description } from '../sampleCar/records.ts'
import { type WrittenLanguage, textIn } from '../language.ts'

const languages: Language[] = ['en', 'de']

/** What the catalogue calls it: with both sides, as the drawings do, or with its own. */
function listedNamesOf(position: RepairPosition): Record<WrittenLanguage, string>[] {
  const part = carPartOf(position)
  const known = nameOf({ ...position, isManualName: null })
  return part ? [{ en: description(part, 'en'), de: description(part, 'de') }, known] : [known]
}

function namedIn(language: Language, position: RepairPosition): RepairPosition {
  const { processNumber, processName, isManualName } = position
  // Work without a number is known by its name.
  if (!processNumber || !processName || isManualName) return position
  const listed = listedNamesOf(position).find((names) =>
    languages.some((known) => textIn(known, names) === processName),
  )
  return listed ? { ...position, processName: textIn(language, listed) } : position
}

export const positionsIn = (language: Language, positions: readonly RepairPosition[]): RepairPosition[] =>
  positions.map((position) => namedIn(language, position))
