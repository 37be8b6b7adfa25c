/** What the vehicle's data say about the part or the work of a position. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { entryOf } from '../joinTables.ts'
import { additionalWork, outsideWork } from '../sampleCar/furtherWork.ts'
import type { CarPart } from '../sampleCar/parts.ts'
import { carParts, carWork, type PartWork } from '../sampleCar/sampleCar.ts'
import { inputTypes } from './inputTypes.ts'
import { correctionNames } from './italy/correctionNames.ts'
import { type Text, inAllLanguages } from '../language.ts'

/** Work that belongs to no part. */
interface ListedWork {
  dvn: number
  textNumber: number
  name: Text
  hours?: number
  price?: number
  workType: number
  workLevel: number
}

export const listedWork: readonly ListedWork[] = additionalWork

export const partOf = ({ processNumber }: RepairPosition): PartWork | undefined => carWork.get(Number(processNumber))

/** What both sides of a pair have in common. */
export function carPartOf(position: RepairPosition): CarPart | undefined {
  const part = partOf(position)
  return part && carParts.get(part.side === 'R' ? part.dvn - 1 : part.dvn)
}

/** Optional work that the user has taken has no process number, only that of its text. */
export const listedWorkOf = ({ processNumber, processNameTextNumber }: RepairPosition): ListedWork | undefined =>
  listedWork.find(({ dvn, textNumber }) =>
    processNumber ? dvn === Number(processNumber) : textNumber === processNameTextNumber,
  )

const { MAINTENANCE, EXTERNAL, ITALIA_POST_CALC } = inputTypes

/** Without a part it is known by its description, in whichever language it was taken. */
export const outsideWorkOf = ({ type, processNumber, processName, repairCode }: RepairPosition) =>
  outsideWork.find(
    ({ dvn, rc, name }) =>
      type === EXTERNAL &&
      rc === repairCode &&
      (dvn ? dvn === Number(processNumber) : inAllLanguages(name).includes(processName ?? '')),
  )

const sides = { L: { en: ' left', de: ' links' }, R: { en: ' right', de: ' rechts' } }

export const asTyped = (typed: string): Text => ({ en: typed, de: typed, typed })

export function nameOf(position: RepairPosition): Text {
  const stored = position.processName ?? ''
  if (position.isManualName && stored) return asTyped(stored)
  // The oil of a plan has the number of the work that changes it.
  if (position.type === MAINTENANCE && stored) return { en: stored, de: stored }
  const correction = position.type === ITALIA_POST_CALC && entryOf(correctionNames, position.partNumber ?? '')
  if (correction) return correction
  const outside = outsideWorkOf(position)
  if (outside) return outside.name
  const part = partOf(position)
  if (!part) return listedWorkOf(position)?.name ?? asTyped(stored)
  const side = part.side && sides[part.side]
  return { en: part.english + (side?.en ?? ''), de: part.german + (side?.de ?? '') }
}
