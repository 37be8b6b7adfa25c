import type { inputTypes as ofPartSelection } from '../www/zod/zaziduvarureriv/enum/inputTypes.ts'

/** The kinds of positions that the server tells apart by name. The compiler holds their numbers to those of the part selection. */
export const inputTypes = {
  GRAPHICAL: 1,
  MANUAL: 2,
  ADDITIONAL: 3,
  REMOVED: 4,
  AUTOMATIC: 5,
  MAINTENANCE: 6,
  HAIL_DAMAGE: 7,
  PM_NOTALLOWED: 8,
  ITALIA_POST_CALC: 10,
  EXTERNAL: 11,
  EXTERNAL_PAINT: 12,
  IFL: 13,
  TREATMENT: 14,
  MANUAL_ZELKORA: 15,
  OPEL_GOODWILL: 17,
} as const satisfies Partial<typeof ofPartSelection>
