/** Whether a vehicle is a total loss, and what spoke for it when somebody decided. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import { isRepairDearer } from './amounts.ts'

/** Remembers what spoke for a total loss, or against it, when somebody decided on it. */
export function noteDecision(record: CaseRecord, before: CaseRecord): void {
  const [now, then] = [record.result.vehicle, before.result.vehicle]
  if (now.total_loss_code === then.total_loss_code && now.repair_approval === then.repair_approval) return
  record.looked_up = { ...record.looked_up, decided_as_dearer: isRepairDearer(record) ?? false }
}

/** Of a repair that costs more than the vehicle is worth only since it was decided on, or no longer does. */
export function outdatedDecision(record: CaseRecord): string[] {
  const then = record.looked_up?.decided_as_dearer
  const now = isRepairDearer(record)
  const speaksFor = { NONE: false, ECONOMIC: true }[String(record.result.vehicle.total_loss_code)]
  return then !== undefined && then === speaksFor && now === !then ? ['total_loss'] : []
}
