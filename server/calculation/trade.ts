/** Who does the work of a position, and on which level. Everything that pays or shows it asks here. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { trades } from '../sampleCar/parts.ts'
import { listedWorkOf, partOf } from './catalogue.ts'
import { inputTypes } from '../inputTypes.ts'

export interface PaidAs {
  workType: number
  workLevel: number
}

const bodywork: PaidAs = { workType: trades.body, workLevel: 1 }
const service: PaidAs = { workType: trades.mechanic, workLevel: 1 }

/** The damage decides how these take place, so the catalogue lists no work for them. */
const freeWork = new Set(['I', '/', 'N'])

function listedFor(position: RepairPosition): PaidAs {
  const part = freeWork.has(position.repairCode ?? '') ? undefined : partOf(position)
  return part ?? listedWorkOf(position) ?? (position.type === inputTypes.MAINTENANCE ? service : bodywork)
}

/** What was not chosen is null or -1. */
const chosen = (value: unknown): number | undefined => (Number(value ?? -1) < 0 ? undefined : Number(value))

/** A level belongs to its trade: who chooses another one starts at its first level. */
export function paidAs(position: RepairPosition): PaidAs {
  // Goodwill knows no other wage.
  if (position.type === inputTypes.OPEL_GOODWILL) return bodywork
  const [workType, workLevel] = [chosen(position.workType), chosen(position.workLevel)]
  const listed = listedFor(position)
  const isListedTrade = workType === undefined || workType === listed.workType
  return {
    workType: workType ?? listed.workType,
    workLevel: workLevel ?? (isListedTrade ? listed.workLevel : 1),
  }
}
