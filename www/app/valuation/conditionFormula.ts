/** What was noted of a vehicle's condition, beside the choices that a valuation has of its own and by which its value goes. */
import { earlierDamageIn, isAsDescribed } from '../vehicle/damageAreas/earlierDamageFormula.ts'

interface ValuedBy {
  isManual: boolean
  /** Whether the assessor gives the correction for the condition, or the whole value, himself. */
  isOwn: (choice: 'condition_correction_sel' | 'values_source') => boolean
}

const isByChoices = ({ isManual, isOwn }: ValuedBy): boolean =>
  !isManual && !isOwn('condition_correction_sel') && !isOwn('values_source')

/** "Good": by this a vehicle is valued until somebody chooses another condition. */
const usual = '2'

/** The value lacks the condition that was found at the inspection while nobody has chosen one. */
export const lacksCondition = (inspected: unknown, chosen: unknown, valuedBy: ValuedBy): boolean =>
  Boolean(inspected) && inspected !== usual && !chosen && isByChoices(valuedBy)

/** The case names earlier damage, and nobody has said whether it counts; or what was chosen is damage of the other kind. */
export function isEarlierDamageOpen(vehicle: Record<string, unknown>, chosen: unknown, valuedBy: ValuedBy): boolean {
  const damage = earlierDamageIn(vehicle)
  return chosen !== 'NONE' && damage.length > 0 && !isAsDescribed(chosen, damage) && isByChoices(valuedBy)
}
