import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { workIdOf } from '../../model/commonFieldData/workNumbers.ts'
import { addedTime, hardship, subtractedTime, totalTime } from '../../model/commonFieldData/workTimeKinds.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'

/** A manual position has no side but in its name. A pair's name holds both sides, the left one before the "@". */
export function nameWithSide({ processName, zodInfo }: Pick<RepairPosition, 'processName' | 'zodInfo'>): string {
  const name = processName || message('vehicleRepair.lbl.unknown')
  const [side, , otherDvn, ...more] = (zodInfo ?? '').split('|')
  if (!side) return name.replace('@', ' / ')
  const middle = name.indexOf('@')
  if (middle >= 0) return (side === 'L' ? name.slice(0, middle) : name.slice(middle + 1)).trim()
  if (!otherDvn || more.length === 0) return name
  return `${name} ${message(side === 'L' ? 'zozavarudu.lbl.left' : 'zozavarudu.lbl.right')}`
}

type Work = Pick<RepairPosition, 'manualWorkTime' | 'time' | 'supplementDifficulty'>

/** Work that goes by the catalogue's time, as a time of its own. A manual position has no catalogue. Paint is reckoned by its level. */
function ownWorkOf(position: RepairPosition, part: Maybe<SelectablePart>): Work {
  const units = part?.workTimes?.[workIdOf(position, part)]
  const listed = formattingHelper.convertTimeToHours(units)
  if (listed === null || ['L', 'M'].includes(position.repairCode ?? '')) return {}
  const { manualWorkTime, time, supplementDifficulty } = position
  const changes: Record<number, number> = {
    0: 0,
    [addedTime]: Number(time ?? 0),
    [subtractedTime]: -Number(time ?? 0),
    [hardship]: Number(supplementDifficulty ?? 0),
  }
  const change = changes[manualWorkTime ?? 0]
  if (change === undefined) return {}
  const own = formattingHelper.roundFloat(Math.max(0, listed + change), 2)
  return { manualWorkTime: totalTime, time: own, supplementDifficulty: null }
}

/** A new position with the same values, that depends on no part of the catalogue. */
export function manualCopyOf(position: RepairPosition, part?: Maybe<SelectablePart>): RepairPosition {
  const copy: RepairPosition = {
    ...structuredClone(position),
    ...ownWorkOf(position, part),
    type: inputTypes.MANUAL,
    internalState: positionsData.STATE_NEW,
    processName: positionsData.checkManualDescription(nameWithSide(position), position.repairCode),
  }
  // With `zodInfo` the lists would name the side a second time.
  for (const name of ['lnr', 'internalId', 'processNumber', 'processNameTextNumber', 'zodInfo'] as const)
    delete copy[name]
  return copy
}
