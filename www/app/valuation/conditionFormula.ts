/** The general condition that was noted at the inspection. A valuation has a choice of its own, and its value lacks what nobody has chosen there. */
interface ValuedBy {
  isManual: boolean
  /** Whether the assessor gives the correction for the condition, or the whole value, himself. */
  isOwn: (choice: 'condition_correction_sel' | 'values_source') => boolean
}

export const lacksCondition = (inspected: unknown, chosen: unknown, { isManual, isOwn }: ValuedBy): boolean =>
  Boolean(inspected) && !chosen && !isManual && !isOwn('condition_correction_sel') && !isOwn('values_source')
