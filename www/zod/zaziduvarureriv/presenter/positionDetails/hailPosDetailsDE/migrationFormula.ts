/** Brings the hail positions of a calculation that mixes two methods to one. */
import type { RepairPosition } from '../../../model/records.ts'
import { isPrePress, variants } from '../hailPosDetails/variantFormula.ts'
import { numberOf } from '../hailPosDetails/wageFormula.ts'
import { timeTypes } from './enteredFormula.ts'
import { methodKeys, methodOf, type MethodChoice } from './methodFormula.ts'

const { BVAT, GERMAN_COMMISION, HUK } = methodKeys

export type MigrationTarget = typeof BVAT | typeof GERMAN_COMMISION | typeof HUK
export type SetupFlags = Pick<MethodChoice, 'bvatWithSetup' | 'hukWithSetup'>
type Change = Partial<RepairPosition>

/** The German Commission keeps the count of a pre-press position in a member of its own. */
function movedCount(position: RepairPosition, target: MigrationTarget): Change {
  const { dentsCount = null, dents20Count = null } = position
  const [isFrom, isTo] = [methodOf(position) === GERMAN_COMMISION, target === GERMAN_COMMISION]
  if (!isPrePress(position) || isFrom === isTo) return {}
  return isTo
    ? { dents20Count: dentsCount ?? dents20Count, dentsCount: null }
    : { dentsCount: dents20Count ?? dentsCount, dents20Count: null }
}

/** What the target asks of a repair, and the earlier method may not have known. */
const repairDefaults: Record<MigrationTarget, (flags: SetupFlags, repair: RepairPosition) => Change> = {
  [BVAT]: ({ bvatWithSetup }) => ({
    isSetupTime: bvatWithSetup,
    partPosition: 'W',
    dentsSize: 20,
    finishing: true,
    hasAluminium: 0,
    readError: null,
  }),
  [GERMAN_COMMISION]: () => ({}),
  // HUK has a member of its own for light metal.
  [HUK]: ({ hukWithSetup }, { isAdditionLM }) => ({
    isSetupTime: hukWithSetup,
    dentsSize: 20,
    ...(isAdditionLM ? { hasAluminium: 1 } : {}),
  }),
}

/** Null for a position that stays as it is. */
export function migrationOf(position: RepairPosition, target: MigrationTarget, flags: SetupFlags): Change | null {
  if (position.costComparision === variants.replace || Number(position.method) === target) return null
  const leavesHuk = target === GERMAN_COMMISION && methodOf(position) === HUK
  return {
    ...movedCount(position, target),
    ...(leavesHuk && { hasAluminium: 0, readError: null, finishing: null }),
    method: target,
    // Older positions don't tell a time that was typed from one that was filled in.
    time: null,
    manualWorkTime: numberOf(position.price) === null ? timeTypes.computed : timeTypes.flat,
    ...(position.repairCode === 'I' && repairDefaults[target](flags, position)),
  }
}
