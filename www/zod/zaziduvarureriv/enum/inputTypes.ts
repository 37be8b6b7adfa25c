/** The kinds of repair positions. The numbers travel between server and app. */
export const inputTypes = {
  /** Part chosen in the vehicle graphics. */
  GRAPHICAL: 1,
  /** Line with a description and without a part. */
  MANUAL: 2,
  /** Additional repair process of a part. */
  ADDITIONAL: 3,
  /** Suppresses a position that the calculation would add by itself. */
  REMOVED: 4,
  AUTOMATIC: 5,
  MAINTENANCE: 6,
  HAIL_DAMAGE: 7,
  /** Not allowed by the calculation; listed apart as invalid. */
  PM_NOTALLOWED: 8,
  ITALIA_POST_CALC: 10,
  /** Work done by an outside firm. */
  EXTERNAL: 11,
  EXTERNAL_PAINT: 12,
  IFL: 13,
  /** Refurbishing treatment with an operating supply. */
  TREATMENT: 14,
  MANUAL_ZELKORA: 15,
  /** Line of the manufacturer's guarantee and goodwill system. */
  OPEL_GOODWILL: 17,
} as const

export type InputType = (typeof inputTypes)[keyof typeof inputTypes]

declare module '../../modules.ts' {
  interface Modules {
    'zod.enum.inputTypes': typeof inputTypes
  }
}
