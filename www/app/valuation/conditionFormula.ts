/** What was noted of a vehicle's condition, beside the choices that a valuation has of its own and by which its value goes. */
import { earlierDamageIn } from '../vehicle/damageAreas/earlierDamageFormula.ts'

interface ValuedBy {
  isManual: boolean
  /** Whether the assessor gives the correction for the condition, or the whole value, himself. */
  isOwn: (choice: 'condition_correction_sel' | 'values_source') => boolean
}

const isByChoices = ({ isManual, isOwn }: ValuedBy): boolean =>
  !isManual && !isOwn('condition_correction_sel') && !isOwn('values_source')

/** "Good": by this a vehicle is valued until somebody chooses another condition. */
const usual = '2'

interface Condition {
  inspected: unknown
  chosen: unknown
  /** What the inspection had found when that was chosen. */
  beside: unknown
}

/** As long as no inspection has found one. */
export const notInspected = 'NONE'

/** The value lacks the condition that was found at the inspection while nobody has chosen one, or it was chosen before that was known. */
export function lacksCondition({ inspected, chosen, beside }: Condition, valuedBy: ValuedBy): boolean {
  if (!inspected || inspected === (chosen || usual) || !isByChoices(valuedBy)) return false
  return !chosen || (Boolean(beside) && beside !== inspected)
}

/** A repair costs less for it, also where nobody has described it. */
export const isDeducted = (calculation: Record<string, unknown> = {}): boolean =>
  ['costs_previous_damage', 'costs_previous_damage_zav'].some((name) => Number(calculation[name]) > 0)

/** The case names earlier damage, or its repair has some taken off, and nobody has said whether it counts. */
export function isEarlierDamageOpen(
  { vehicle, calculation }: Partial<Record<'vehicle' | 'calculation', Record<string, unknown>>>,
  valuation: Record<string, unknown>,
  valuedBy: ValuedBy,
): boolean {
  const isKnown = earlierDamageIn(vehicle ?? {}).length > 0 || isDeducted(calculation)
  return isKnown && !valuation.accident_damage_code && isByChoices(valuedBy)
}
