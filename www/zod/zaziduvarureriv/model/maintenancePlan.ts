/** The maintenance plans of a vehicle, and what the positions that come of them are. */
import type { Maybe, RepairCode } from './records.ts'

interface Item {
  dvn?: Maybe<number>
  rc?: Maybe<RepairCode>
}

export interface PlanMaterial extends Item {
  desc: string
  /** Text number of the description. */
  stnr?: Maybe<number>
  /** Proposed when its activity is checked, with `price` and `processName`. */
  amount?: Maybe<number>
  price?: Maybe<number>
  processName?: Maybe<string>
  processNameTextNumber?: Maybe<number>
  /** Proposed when the material itself is checked. */
  quantity?: Maybe<number>
  /** It takes a price. */
  priceAll?: boolean
  priceReq?: boolean
}

export interface PlanActivity extends Item {
  /** X is included, R costs extra, Z is free, G is a heading; any other is a note. */
  type: string
  /** May hold markup. */
  desc: string
  footnote?: Maybe<string>
  stnr?: Maybe<number>
  materials?: Maybe<PlanMaterial[]>
}

export interface MaintenancePlan extends Item {
  desc: string
  /** May hold markup. */
  footnotes?: Maybe<string>
  activities: PlanActivity[]
}

/** The `location` of a maintenance position. */
export const roles = { TYPE_MAIN: 1, TYPE_MATERIAL: 2, TYPE_ADD_EXTRA: 3, TYPE_ADD_FREE: 4, TYPE_INCLUDED: 5 } as const

/** Plans, activities, materials and positions are known by their process number and repair code. */
export const keyOf = ({ dvn, rc }: Item): string => `${dvn ?? ''}${rc ?? ''}`
