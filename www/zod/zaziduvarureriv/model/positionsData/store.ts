import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import type { GroupKey, ItaliaOverwrite, Lookup, Maybe, RepairCode, RepairPosition } from '../records.ts'
import { emptyPosition } from './emptyPosition.ts'

export type PositionsByCode = Record<RepairCode, RepairPosition | undefined>
/** Values of a predefined position, such as a tyre. */
type PredefinedPosition = Pick<
  RepairPosition,
  'manufacturer' | 'amount' | 'dimension' | 'processName' | 'partNumber' | 'price'
>

/** The state of a repair position. A dialog compares with the number of the removed state; the others are free. */
const states = { STATE_ORIGINAL: 0, STATE_REMOVED: 1, STATE_NEW: 2, STATE_MODIFIED: 3 } as const

/** A removed copy or position is not selected. */
export const isSelected = (position: Maybe<RepairPosition>): position is RepairPosition =>
  Boolean(position) && position!.internalState !== states.STATE_REMOVED

/** What the position store holds. */
export const store = {
  /** Each at the index of its `internalId`. Removed positions stay here, and only here. */
  allPositions: [] as RepairPosition[],
  currentPositions: [] as RepairPosition[],

  /** Changes since the last filling. A position that was added and removed again is in none of them. */
  newPositions: [] as RepairPosition[],
  modifiedPositions: [] as RepairPosition[],
  removedPositions: [] as RepairPosition[],

  /** Group 0 holds the hail positions. */
  positionsByGroup: {} as Record<GroupKey, RepairPosition[] | undefined>,
  positionsByInputType: {} as Record<number, RepairPosition[] | undefined>,
  positionsByProcessNumber: {} as Lookup<PositionsByCode>,
  /** By description in upper case. */
  manPositionsByName: {} as Lookup<PositionsByCode>,
  goodwillPositionsByProcessNumber: {} as Lookup<RepairPosition[]>,
  /** Hail positions that are pressed, and the method that they share. */
  pressPositions: [] as RepairPosition[],
  pressMethod: null as string | number | null | undefined,

  italiaOverwrites: null as ItaliaOverwrite[] | null | undefined,
  /** By part. */
  predefinedPositions: null as Lookup<PredefinedPosition> | null | undefined,
  /** Of the maintenance plan in use: each part followed by the repair code. */
  maintenancePlanPositions: null as string[] | null | undefined,

  emptyPosition,
  /** Kinds that are identified by part and repair code. */
  typesWithDvn: [
    inputTypes.GRAPHICAL,
    inputTypes.ADDITIONAL,
    inputTypes.HAIL_DAMAGE,
    inputTypes.EXTERNAL,
  ] as readonly InputType[],
  /** Kinds that, without a part, are identified by description and repair code. */
  typesWithManualPos: [
    inputTypes.MANUAL,
    inputTypes.ADDITIONAL,
    inputTypes.HAIL_DAMAGE,
    inputTypes.EXTERNAL,
  ] as readonly InputType[],
  ...states,
}
