/** What the vehicle's data say about the part or the work of a position. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Language } from '../handler.ts'
import { furtherWork } from '../sampleCar/furtherWork.ts'
import { carWork, type PartWork } from '../sampleCar/sampleCar.ts'

/** Work that belongs to no part. */
export interface ListedWork {
  dvn: number
  textNumber: number
  name: Record<Language, string>
  hours?: number
  price?: number
}

const german = furtherWork('de').additionalRepairProcesses
export const listedWork: readonly ListedWork[] = furtherWork('en').additionalRepairProcesses.map((process, index) => ({
  dvn: Number(process.dvn),
  textNumber: Number(process.stnr),
  name: { en: process.desc ?? '', de: german[index]?.desc ?? '' },
  hours: process.time ?? undefined,
  price: process.price ?? undefined,
}))

export const partOf = ({ processNumber }: RepairPosition): PartWork | undefined => carWork.get(Number(processNumber))

/** Optional work that the user has taken has no process number, only that of its text. */
export const listedWorkOf = ({ processNumber, processNameTextNumber }: RepairPosition): ListedWork | undefined =>
  listedWork.find(({ dvn, textNumber }) =>
    processNumber ? dvn === Number(processNumber) : textNumber === processNameTextNumber,
  )

const sides = { L: { en: ' left', de: ' links' }, R: { en: ' right', de: ' rechts' } }

export function nameOf(position: RepairPosition): Record<Language, string> {
  const own = { en: position.processName ?? '', de: position.processName ?? '' }
  if (position.isManualName && position.processName) return own
  const part = partOf(position)
  if (!part) return listedWorkOf(position)?.name ?? own
  const side = part.side && sides[part.side]
  return { en: part.english + (side?.en ?? ''), de: part.german + (side?.de ?? '') }
}
