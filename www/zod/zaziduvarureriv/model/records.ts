/**
 * The records that the part selection's modules share. They come from the server as plain data, so a missing member and null
 * mean the same. Only types stand here.
 */
import type { InputType } from '../enum/inputTypes.ts'

export type Maybe<T> = T | null | undefined

/** A map from keys that may be missing. A number may stand for its text form. */
export type Lookup<Value> = Record<string, Value | undefined>

/** Process number of a part; 0 or absent means no part. A number in records, a text as key of a map. */
export type Dvn = number
/** One letter, or "/". */
export type RepairCode = string
/** A group of positions that stands where a repair code may stand. */
export type PositionGroup = 'hail' | 'goodwill'
export type GroupKey = number

/** One repair operation on a part or on a manual line. */
export interface RepairPosition {
  type: InputType
  /** Index in the store's list of all positions; valid until the next load. 0 is a valid one. */
  internalId?: Maybe<number>
  internalState?: Maybe<number>
  /** The server's key; absent until the position is stored there. Never copied from one position to another. */
  lnr?: Maybe<number>
  /** Time of the last change, in milliseconds. */
  modTs?: Maybe<number>
  processNumber?: Maybe<Dvn>
  processName?: Maybe<string>
  processNameTextNumber?: Maybe<number>
  repairCode?: Maybe<RepairCode>
  constructionGroupKey?: Maybe<GroupKey>
  polygon?: Maybe<string | number>
  /** Side, codes, other part and its codes, each followed by a bar. */
  zodInfo?: Maybe<string>
  paintCapable?: Maybe<boolean>
  rpKzSeite?: Maybe<string>
  length?: Maybe<number>
  width?: Maybe<number>
  amount?: Maybe<number>
  manualAmount?: Maybe<boolean>
  manufacturer?: Maybe<string>
  dimension?: Maybe<string>
  predefined?: Maybe<boolean>
  isManualName?: Maybe<boolean>
  isExtensionPos?: Maybe<boolean>
  preDamage?: Maybe<boolean>
  preDamagePercentage?: Maybe<number>
  preDamageFlatValue?: Maybe<number>
  wearGroup?: Maybe<string>
  optimization?: Maybe<number>
  signUsedPart?: Maybe<boolean>

  partNumber?: Maybe<string>
  partNumberOrigin?: Maybe<number>
  price?: Maybe<number>
  discountPercentage?: Maybe<number>
  materialQuantityUnit?: Maybe<string>

  /** Hours. */
  time?: Maybe<number>
  manualWorkTime?: Maybe<number>
  workFlatRate?: Maybe<number>
  flatRate?: Maybe<number>
  workTime?: Maybe<number>
  /** -1 means not set. */
  workLevel?: Maybe<number>
  /** -1 means not set. */
  workType?: Maybe<number>
  workPositionNumber?: Maybe<string>
  workPositionNumberOrigin?: Maybe<number>
  supplementDifficulty?: Maybe<number>
  repairType?: Maybe<number>
  location?: Maybe<string | number>
  crossSeries?: Maybe<boolean | number>

  lacquerLevel?: Maybe<number>
  lacquerMaterial?: Maybe<number>

  /** Hail positions: 1 press, 2 replace, 3 press before. */
  costComparision?: Maybe<number>
  method?: Maybe<string | number>

  parentProcessNumber?: Maybe<Dvn>
  parentRepairCode?: Maybe<RepairCode>

  /** What dialogs and panels write and the store only carries. */
  [member: string]: unknown
}

/** A copy that notices its changes; null members are dropped when it is stored. */
export type EditablePosition = RepairPosition & {
  modified: boolean
  oldProcessName?: Maybe<string>
  toSimpleObject(): RepairPosition
}

/** A dialog's working copy of all positions of one part. One-letter members hold the positions outside a group. */
export interface PartPosition {
  group: 'default' | PositionGroup
  groupOri: 'default' | PositionGroup
  hail?: PositionsInGroup
  goodwill?: PositionsInGroup
  [repairCode: RepairCode]: unknown
}
export type PositionsInGroup = { removed?: RepairPosition[] } & {
  [key: string]: RepairPosition | RepairPosition[] | undefined
}
/** Part identifier (the DVN as text, or "*" and the description) to working copy. */
export type PartPositions = Record<string, PartPosition>

/** Overwritten values of one row of the Italian result table. */
export interface ItaliaOverwrite {
  internalId?: Maybe<number>
  internalState?: Maybe<number>
  lnr?: Maybe<number>
  processNumber?: Maybe<Dvn>
  description?: Maybe<string>
  [member: string]: unknown
}

/** The unit of every save. */
export interface ModificationsRecord {
  removed: number[]
  modified: RepairPosition[]
  added: RepairPosition[]
  italiaOverwritesRemoved: number[]
  italiaOverwritesModified: ItaliaOverwrite[]
  italiaOverwritesAdded: ItaliaOverwrite[]
}

/** One part row as the server delivers it. A left and a right half of a text are joined by "@". */
export interface SelectablePart {
  dvnLeft?: Maybe<Dvn>
  dvnRight?: Maybe<Dvn>
  rcsLeft?: Maybe<RepairCode[]>
  rcsRight?: Maybe<RepairCode[]>
  desc?: Maybe<string>
  descLeft?: Maybe<string>
  descRight?: Maybe<string>
  /** Text number of the description; a part without it has only the data of a graphic entry. */
  descId?: Maybe<number>
  constGrps?: Maybe<GroupKey[]>
  constGrp?: Maybe<GroupKey>
  occ?: Maybe<PartOccurrence[]>
  optPos?: Maybe<boolean | number>
  /** "0", "E" and "H" are painted as plastic. */
  lacquerPartType?: Maybe<string>
  lacquerMethods?: Maybe<string>
  lacquerE?: Maybe<number>
  lacquerI?: Maybe<number>
  lacquerManSize?: Maybe<number>
  noLacquerK2?: Maybe<boolean>
  noLacquerK3?: Maybe<boolean>
  partNo?: Maybe<string>
  partNoLeft?: Maybe<string>
  partNoRight?: Maybe<string>
  noInt?: Maybe<string>
  price?: Maybe<number>
  priceLeft?: Maybe<number>
  priceRight?: Maybe<number>
  noDefPrice?: Maybe<boolean>
  repairSet?: Maybe<boolean>
  unitAttr?: Maybe<string>
  componentType?: Maybe<string | number>
  materialAttr?: Maybe<string>
  glasAttr?: Maybe<string>
  optimizationType?: Maybe<string | number>
  includedDvns?: Maybe<Dvn[]>
  hideLeft?: Maybe<boolean>
  hideRight?: Maybe<boolean>
  /** Above 0 for parts of the Italian edition. */
  etCodeItalia?: Maybe<number>
  [member: string]: unknown
}

export interface PartOccurrence {
  group: GroupKey
  /** Both, left or right. */
  side: 'B' | 'L' | 'R'
  dvn: Dvn
  rcs: RepairCode[]
  otherDvn?: Maybe<Dvn>
  otherRcs?: Maybe<RepairCode[]>
  desc: string
  descId?: Maybe<number>
  poly: string | number
}

/** What a click on a polygon of a group drawing offers. */
export interface GraphicEntry {
  /** Left part. */
  dvn?: Maybe<Dvn>
  /** Right part. */
  dvn2?: Maybe<Dvn>
  rcsLeft?: Maybe<RepairCode[]>
  rcsRight?: Maybe<RepairCode[]>
  desc?: Maybe<string>
  descId?: Maybe<number>
  polygon?: Maybe<string | number>
  /** Set on entries that stand for a group of entries: its key in the same map. */
  dvnGr?: Maybe<string | number>
  [member: string]: unknown
}
/** Polygon number, or key of an entry group, to its entries. */
export type EntriesOfGroup = Record<string, GraphicEntry[]>
/** DVN to the polygons that show it. */
export type LocationsOfGroup = Record<string, string[]>

export interface ConstructionGroup {
  key: GroupKey
  name: string
  /** Each "zone-sort number"; absent for groups outside the zone graphic. */
  zones?: Maybe<string[]>
  isHail?: Maybe<boolean>
  /** Present for groups of divergent vehicle variants. */
  diversions?: Maybe<unknown>
}

/** One record for all that the part selection needs at its start; each member fills the data object of its name. */
export interface InitialData {
  localizationData?: Record<string, unknown>
  configurationData?: Record<string, unknown>
  layoutData?: Record<string, unknown>
  vehicleDependentData?: Record<string, unknown>
  activityRelatedData?: Record<string, unknown>
  positionsData?: { allPositions: RepairPosition[]; italiaOverwrites?: ItaliaOverwrite[]; [member: string]: unknown }
  graphicsData?: { zone?: string; hail?: string[]; loader?: string }
  addDialogData?: Record<string, unknown>
  processCommentData?: Record<string, unknown>
  calculationResultData?: Record<string, unknown>
  selectablePartsData?: unknown
  [member: string]: unknown
}

/** A module that draws one panel, named in the panel's `data-presenter`. */
export interface PanelPresenter {
  initialize(panel: HTMLElement): void
  resize?(): void
  hide?(): void
}

/** A presenter that fills a tab: the event coordinator saves through it before the tab is left. */
export interface TabPanel extends PanelPresenter {
  /** Stores what was typed; false when the input is refused. */
  save?(): boolean
  [member: string]: unknown
}
