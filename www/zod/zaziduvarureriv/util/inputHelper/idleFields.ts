import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { RepairPosition } from '../../model/records.ts'

/** What to say beside a field that changes no amount; nothing for all others. */
export function idleHint(
  fieldName: string,
  { repairCode, processNumber }: Partial<RepairPosition> = {},
): string | undefined {
  const isIdle = configurationData.idleFields.some(
    ({ field, repairCodes, isWithoutPart }) =>
      field === fieldName && (repairCodes?.includes(repairCode ?? '-') ?? true) && !(isWithoutPart && processNumber),
  )
  return isIdle ? message('vehicleRepair.lbl.costrates.idle') : undefined
}
