import type { RepairPosition } from '../../../model/records.ts'

/** The ways to repair a part after hail, with the `costComparision` of their positions. */
export const variants = { press: 1, replace: 2, prepress: 3 } as const
export type Variant = keyof typeof variants

/** Some stored pre-press positions carry the key of their method instead. */
const byArea = 15

export const isPrePress = ({ costComparision }: RepairPosition): boolean =>
  costComparision === variants.prepress || costComparision === byArea
