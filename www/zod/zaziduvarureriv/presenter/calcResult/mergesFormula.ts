/** How work that was only possible becomes part of a position. Each gives the members to change, or null where no rule fits. */
import { isSet } from '../../../global/values.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'

type Change = Partial<RepairPosition>

const [CATALOGUE, TOTAL, FLAT_WAGE, ADDED, SUBTRACTED, HARDSHIP, FLAT_WITH_MATERIAL] = [0, 1, 2, 3, 4, 5, 6]

export const isFlat = ({ manualWorkTime }: RepairPosition): boolean =>
  manualWorkTime === FLAT_WAGE || manualWorkTime === FLAT_WITH_MATERIAL

/** Without the crumbs of binary fractions. */
const plus = (one: Maybe<number>, other: Maybe<number>): number =>
  Math.round((Number(one ?? 0) + Number(other ?? 0)) * 1e6) / 1e6

function againstSubtracted(subtracted: Maybe<number>, hours: Maybe<number>): Change {
  const rest = plus(subtracted, -(hours ?? 0))
  if (Math.round(rest * 100) === 0) return { manualWorkTime: CATALOGUE, time: null }
  return rest > 0 ? { time: rest } : { manualWorkTime: ADDED, time: -rest }
}

/** For a position whose time the user has entered. */
function withHours(
  { manualWorkTime, time, supplementDifficulty }: RepairPosition,
  hours: Maybe<number>,
): Change | null {
  if (manualWorkTime === TOTAL || manualWorkTime === ADDED) return { time: plus(time, hours) }
  // Forms and calculation know a hardship by a member of its own.
  if (manualWorkTime === HARDSHIP) return { supplementDifficulty: plus(supplementDifficulty, hours) }
  return manualWorkTime === SUBTRACTED ? againstSubtracted(time, hours) : null
}

function withExtensionTime(position: RepairPosition, hours: number): Change | null {
  const { manualWorkTime, time } = position
  const startsAnew = manualWorkTime === CATALOGUE || manualWorkTime === TOTAL
  if (startsAnew && !isSet(time)) return { manualWorkTime: ADDED, time: hours }
  return manualWorkTime === CATALOGUE ? { time: plus(time, hours) } : withHours(position, hours)
}

/** What is taken over is no longer an extension, or it could be taken again. */
export function extensionMerge(position: RepairPosition): Change | null {
  const { extensionTime, extensionPrice } = position
  if (isFlat(position)) {
    // Beside a flat wage the price is that of the part, and an empty one stands for the catalogue's.
    const amount = position.manualWorkTime === FLAT_WAGE ? 'workFlatRate' : 'price'
    return isSet(extensionPrice) ? { [amount]: plus(position[amount], extensionPrice), extensionPrice: null } : null
  }
  const change = isSet(extensionTime) ? withExtensionTime(position, extensionTime) : null
  return change && { ...change, extensionTime: null }
}

export function riskMerge(existing: RepairPosition, risk: RepairPosition): Change | null {
  if (risk.manualWorkTime !== FLAT_WAGE)
    return existing.manualWorkTime ? withHours(existing, risk.time) : { manualWorkTime: ADDED, time: risk.time }
  if (existing.manualWorkTime === FLAT_WAGE) return { workFlatRate: plus(existing.workFlatRate, risk.workFlatRate) }
  return existing.manualWorkTime === FLAT_WITH_MATERIAL ? { price: plus(existing.price, risk.workFlatRate) } : null
}

/** Its place in the drawing is among them: only the position knows that while the drawing is not loaded. */
const keptForPart = [
  ...(['constructionGroupKey', 'polygon', 'partNumber', 'price', 'amount', 'crossSeries'] as const),
  ...(['manualWorkTime', 'time', 'workFlatRate', 'workType', 'workLevel'] as const),
]

/** A risk part that is replaced after all costs what it would have cost. */
export const replacementOf = (risk: RepairPosition): Change =>
  Object.fromEntries(keptForPart.filter((name) => isSet(risk[name])).map((name) => [name, risk[name]]))
