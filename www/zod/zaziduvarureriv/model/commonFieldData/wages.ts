/*
 * Works out what labour costs and whether a position still needs a time or an amount. getWageCosts
 * reads the inputs through the field context and, for a total time, multiplies the hours by the
 * result of getSelectedWagePerHour, which picks a wage by type and level and converts it to an
 * hourly one. Null means that no amount can be worked out, while 0 is a real result, so the two
 * must be kept apart.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import type { activityRelatedData, FactorValue, LabourCostFactor } from '../activityRelatedData.ts'
import type { FieldContext } from '../fields.ts'
import type { Maybe } from '../records.ts'
import { hasPart, hasValue, numberIn, repairTypeOf } from './form.ts'
import { flatWage, flatWithMaterial, totalTime } from './workTimeKinds.ts'

const bodywork = 2
const dentRemoval = 60
const wagesByLevel: Record<number, 'mechanicWage' | 'bodyWage' | 'electricWage'> = {
  1: 'mechanicWage',
  [bodywork]: 'bodyWage',
  3: 'electricWage',
  [dentRemoval]: 'bodyWage',
}
/**
 * Type and level can hold this instead of null. Each falls back on its own, the type to body work
 * and the level to 1.
 */
const unset = -1

/** The wage of a level that has none of its own is that of the next lower one. */
function findWage(wages: LabourCostFactor, workType: number, workLevel: number): Maybe<FactorValue> {
  // Comes before the search by level, so a dent wage holds on whatever level. Without one, dent
  // removal is paid as body work.
  if (workType === dentRemoval && wages.dentWage) return wages.dentWage
  const name = wagesByLevel[workType]
  if (!name) return null
  // With wages for levels 1 and 2 alone, level 3 finds nothing of its own and takes that of level
  // 2.
  for (let level = workLevel; level > 0; level--) {
    const wage = wages[`${name}${level}`]
    if (wage) return wage
  }
  return null
}

export function getSelectedWagePerHour(
  activityData: typeof activityRelatedData,
  workType: Maybe<number>,
  workLevel: Maybe<number>,
): number | null {
  const level = (workLevel ?? unset) === unset ? 1 : Number(workLevel)
  // Level 0 costs nothing even where there are no wages at all, so this has to come before the
  // lookup.
  if (level === 0) return 0
  const wages = activityData.LabourCostFactor
  const wage = wages && findWage(wages, (workType ?? unset) === unset ? bodywork : Number(workType), level)
  // Wages are per hour, per time unit, or per tenth of an hour; an absolute amount has no hours.
  const unitsPerHour = { 1: 1, 2: wages?.timeUnitsPerHour, 3: 10 }[wage?.mode as number]
  // A wage of 8 per time unit at 10 units per hour gives 80. A mode other than 1, 2 or 3 finds no
  // factor and gives null.
  return hasValue(wage?.value) && hasValue(unitsPerHour) ? wage.value * unitsPerHour : null
}

export function getWageCosts(context: FieldContext): number | null {
  switch (context.getFieldValue('workTimeType') ?? totalTime) {
    case totalTime: {
      const time = numberIn(context, 'workTime')
      const [workType, workLevel] = [numberIn(context, 'workType'), numberIn(context, 'workLevel')]
      const wage = getSelectedWagePerHour(context.activityRelatedData, workType, workLevel)
      return time === null || wage === null ? null : time * wage
    }
    case flatWage:
      return numberIn(context, 'workFlat')
    case flatWithMaterial:
      return numberIn(context, 'workFlatWithMaterial')
    default:
      return null
  }
}

/** A new part without a number, and plastic work, need a price or a time. */
export function missingPriceOrTime(context: FieldContext): string | null {
  // An additional position gets no such text, whatever its repair code.
  const { pos } = context
  const isEnough =
    pos.type !== inputTypes.ADDITIONAL &&
    (pos.repairCode === '/' ? repairTypeOf(context) === 'plastic' : pos.repairCode === 'E' && !hasPart(pos))
  return isEnough ? message('vehicleRepair.lbl.italia.errorNoTimeOrPrice') : null
}

/**
 * Codes without an answer of their own, and E unless a price stands in for a missing part, go on
 * to the last line. There a part is enough, except in an additional position.
 */
export function isTimeOrFlatRequired(context: FieldContext): boolean {
  const { pos } = context
  const hasPrice = () => numberIn(context, 'price') !== null
  switch (pos.repairCode) {
    case 'E':
      if (!hasPart(pos) && hasPrice()) return false
      break
    case 'I':
      return true
    case 'N':
      return false
    case '/':
      return !(repairTypeOf(context) === 'plastic' && hasPrice())
    case 'R':
      return !context.getFieldValue('withPart')
  }
  return !hasPart(pos) || pos.type === inputTypes.ADDITIONAL
}
