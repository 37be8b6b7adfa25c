/** Where a position of the Italian work logic comes from. The numbers travel between server and app. */
export const workLogicPositionTypes = {
  AUTOMATIC: 1,
  /** Entered or changed by the user. */
  MANUAL: 2,
  /** Deselected by the user; it stays stored and is shown as not selected. */
  REMOVED: 3,
} as const

export type WorkLogicPositionType = (typeof workLogicPositionTypes)[keyof typeof workLogicPositionTypes]

declare module '../../modules.ts' {
  interface Modules {
    'zod.enum.workLogicPositionTypes': typeof workLogicPositionTypes
  }
}
