import { use } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { flatWage, flatWithMaterial, totalTime } from '../../model/commonFieldData/workTimeKinds.ts'
import { localizationData } from '../../model/localizationData.ts'
import { isListed } from '../../model/modelSeries.ts'
import type { Dvn, Maybe, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { formatting, isSet } from './elements.ts'

/**
 * Warnings that never keep the user from saving. Each check is given the text so far and returns it with its own warnings, each a
 * paragraph.
 */
type Warnings = Maybe<string>

const warn = (warnings: Warnings, key: string, parameters: (string | number)[]): string => {
  const warning = formatting().formatMessage(key, parameters) ?? ''
  return warnings ? `${warnings}\n\n${warning}` : warning
}

const money = (value: number): string => formatting().formatCurrency(value)
const moneyWithCurrency = (value: number): string => `${money(value)} ${localizationData.currency}`

const partOf = ({ processNumber }: RepairPosition) =>
  isSet(processNumber) ? selectablePartsData.partsByDvn[processNumber] : undefined

/** What the labour costs; null when that isn't known. */
export function calculateWageCosts(checkPos: RepairPosition): number | null {
  switch (checkPos.manualWorkTime) {
    case totalTime: {
      const { workType, workLevel, time } = checkPos
      const wage = use('zod.model.commonFieldData').getSelectedWagePerHour(activityRelatedData, workType, workLevel)
      return isSet(time) && isSet(wage) ? time * wage : null
    }
    case flatWage:
      return checkPos.workFlatRate ?? null
    case flatWithMaterial:
      return checkPos.price ?? null
    default:
      return null
  }
}

/** A new part without a price, where the data have none either. */
export function checkPartPrice(checkPos: RepairPosition, message?: Warnings): Warnings {
  const part = partOf(checkPos)
  if (isSet(checkPos.price) || part?.repairSet) return message
  const reason = !isListed(part, checkPos.crossSeries)
    ? 'zozavarudu.lbl.otherSeriesOnly.withDVN'
    : part?.noDefPrice && 'vehicleRepair.lbl.sparePartsPriceOEM.msg'
  return reason ? warn(message, reason, [checkPos.processNumber!]) : message
}

/** A repair that costs as much as the new part. */
export function checkRepairCosts(checkPos: RepairPosition, message?: Warnings): Warnings {
  const part = partOf(checkPos)
  const price = isListed(part) ? part?.price : null
  const costs = calculateWageCosts(checkPos)
  if (!isSet(price) || !isSet(costs) || costs < price) return message
  return warn(message, 'zozavarudu.lbl.warnReplaceCheaperRepair.withDVN', [
    checkPos.processNumber!,
    moneyWithCurrency(price),
    moneyWithCurrency(costs),
  ])
}

/** Milliseconds. The user waits for this warning before his work is saved, and it isn't worth more on a bad line. */
const patience = 8000

interface ReplacementCosts {
  parts?: Maybe<number>
  work?: Maybe<number>
}

/** Repairs that cost as much as new parts and their fitting. Without the server's answer there is no warning. */
export async function checkRepairCostsMulti(
  positions: Maybe<readonly RepairPosition[]>,
  message?: Warnings,
): Promise<Warnings> {
  if (browserData.mobileMode || !positions?.length) return message
  const costsByDvn = await requestReplacementCosts(positions)
  return positions.reduce((warnings: Warnings, position) => {
    const costs = calculateWageCosts(position)
    const replacement = isSet(position.processNumber) ? costsByDvn?.[position.processNumber] : null
    if (!isSet(costs) || !replacement) return warnings
    const parts = replacement.parts ?? 0
    const work = replacement.work ?? 0
    if (costs < parts + work) return warnings
    return warn(warnings, 'zozavarudu.lbl.warnReplaceCheaperRepairWithWork.withDVN', [
      position.processNumber!,
      money(parts),
      money(work),
      moneyWithCurrency(parts + work),
      moneyWithCurrency(costs),
    ])
  }, message)
}

async function requestReplacementCosts(
  positions: readonly RepairPosition[],
): Promise<Record<Dvn, Maybe<ReplacementCosts>> | null> {
  const request = {
    componentName: 'zaziduvarureriv.ZidAdRemoteHelper',
    action: 'costCompareMulti',
    positions: JSON.stringify(
      positions.map(({ processNumber }) => ({ type: 1, processNumber: Number(processNumber), repairCode: 'E' })),
    ),
  }
  try {
    return await zavInstance.ajaxCall<Record<Dvn, Maybe<ReplacementCosts>>>(request, {
      type: 'POST',
      dataType: 'json',
      global: false,
      signal: AbortSignal.timeout(patience),
      // The positions are saved all the same, and the save tells when the server is out of reach. A notice here would ask for another try.
      fail() {},
    })
  } catch {
    return null
  }
}
