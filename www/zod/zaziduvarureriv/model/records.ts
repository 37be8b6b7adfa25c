/**
 * The records that the part selection's modules share. They come from the server as plain data, so a missing member and null
 * mean the same. Only types stand here.
 */
import type { InputType } from '../enum/inputTypes.ts'
import type { WorkLogicPositionType } from '../enum/workLogicPositionTypes.ts'
import type { FormerPaintLevel } from './commonFieldData/paintScalesFormula.ts'
import type { PartDiscount } from './partDiscountFormula.ts'

export type Maybe<T> = T | null | undefined

/** A map from keys that may be missing. A number may stand for its text form. */
export type Lookup<Value> = Record<string, Value | undefined>

/** Process number of a part; 0 or absent means no part. A number in records, a text as key of a map. */
export type Dvn = number
/**
 * What is done to a part, as one letter:
 *
 * - E replace, I repair, / repair by type of damage (general, plastic, glass), R risk work: what may prove necessary on the way
 * - L paint, M paint by the second method, C spot repair
 * - A remove and refit, N additional costs, K optional part
 * - B underbody coating, O cavity protection, J work on a caravan
 * - Q measure, P check, S adjust, T dismantle, D diagnose, Z additional work
 * - W balance a wheel, on the tyres' tab alone
 *
 * A part's own list may also hold U: painting is not added by itself.
 */
export type RepairCode = string
/** A group of positions that stands where a repair code may stand. */
export type PositionGroup = 'hail' | 'goodwill'
export type GroupKey = number
/** Left or right, seen from the driver's seat. */
export type CarSide = 'L' | 'R'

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
  /** Set when the position stems from the fast-track capture. */
  fastTrack?: Maybe<boolean | number | string>
  /** Side, codes, other part and its codes, each followed by a bar. */
  zodInfo?: Maybe<string>
  paintCapable?: Maybe<boolean>
  rpKzSeite?: Maybe<string>
  length?: Maybe<number>
  width?: Maybe<number>
  amount?: Maybe<number>
  manualAmount?: Maybe<boolean>
  /** The part's quantity unit and kind of component, kept with the measures. */
  unit?: Maybe<string>
  control?: Maybe<string | number>
  manufacturer?: Maybe<string>
  dimension?: Maybe<string>
  predefined?: Maybe<boolean>
  isManualName?: Maybe<boolean>
  isExtensionPos?: Maybe<boolean>
  extensionTime?: Maybe<number>
  extensionPrice?: Maybe<number>
  /** Name of the spare part of a manual line. */
  partName?: Maybe<string>
  preDamage?: Maybe<boolean>
  preDamagePercentage?: Maybe<number>
  preDamageFlatValue?: Maybe<number>
  wearGroup?: Maybe<string>
  wearAdditional?: Maybe<number>
  wearAge?: Maybe<number>
  wearMileage?: Maybe<number>
  optimization?: Maybe<number>
  signUsedPart?: Maybe<boolean>

  partNumber?: Maybe<string>
  /** One of `partOrigins`. */
  partNumberOrigin?: Maybe<number>
  price?: Maybe<number>
  /** Risk work with a spare part. */
  withPart?: Maybe<boolean>
  discountPercentage?: Maybe<number>
  /** That of the maker's part, while another supplier's takes its place. */
  formerDiscount?: Maybe<PartDiscount>
  /** New for old. */
  nfaPercentage?: Maybe<number>
  materialQuantityUnit?: Maybe<string>

  /** Hours. */
  time?: Maybe<number>
  /** 0 catalogue time, 1 total time, 2 flat wage, 3 added time, 4 subtracted time, 5 hardship, 6 flat amount with material. */
  manualWorkTime?: Maybe<number>
  workFlatRate?: Maybe<number>
  /** The price is a flat amount that includes the material. */
  flatRate?: Maybe<boolean | number>
  workTime?: Maybe<number>
  /** -1 means not set. */
  workLevel?: Maybe<number>
  /** -1 means not set. */
  workType?: Maybe<number>
  workPositionNumber?: Maybe<string>
  /** 0 catalogue, 1 entered by hand, 2 number of an outside firm. */
  workPositionNumberOrigin?: Maybe<number>
  supplementDifficulty?: Maybe<number>
  repairType?: Maybe<'general' | 'plastic' | 'glass' | 'flattening' | 'parking dents'>
  /** The dent that is flattened, and how hard that is, from 1 to 3. */
  bulge_area?: Maybe<number>
  bulge_area_difficulty_factor?: Maybe<number>
  parkingDents?: Maybe<ParkingDent[]>
  /** Spots of a spot repair. */
  countSpotRepair?: Maybe<number>
  location?: Maybe<string | number>
  /** Of a maintenance plan. The date is a text as it was typed. */
  nextInspectionMileage?: Maybe<number>
  nextInspectionDate?: Maybe<string>
  crossSeries?: Maybe<boolean | number>

  lacquerLevel?: Maybe<number>
  lacquerMaterial?: Maybe<number>
  /** The number in `lacquerMaterial` is an area, or else an amount. Older positions leave that to the lacquer method. */
  isPaintedArea?: Maybe<boolean>
  /** Level of the method "cz", and its surfaces and scratch lengths. */
  piezasOP?: Maybe<string>
  formerPaintLevel?: Maybe<FormerPaintLevel>
  inputSPD?: Maybe<number>
  inputSDI?: Maybe<number>
  inputSDE?: Maybe<number>
  inputLP?: Maybe<number>
  inputL?: Maybe<number>

  /** Hail positions: 1 press, 2 replace, 3 press before. */
  costComparision?: Maybe<number>
  method?: Maybe<string | number>
  partPosition?: Maybe<string>
  dentsCount?: Maybe<number>
  dentsSize?: Maybe<number>
  dents20Count?: Maybe<number>
  numDents20?: Maybe<number>
  numDents30?: Maybe<number>
  numDents45?: Maybe<number>
  dentNumberLess?: Maybe<number>
  dentNumberMore?: Maybe<number>
  prePressTime?: Maybe<number>
  /** Switzerland: the set-up class from 1 to 4, the hours without supplements, and a price in their place. */
  setupTime?: Maybe<number>
  worktime?: Maybe<number>
  blockWageFlatPrice?: Maybe<number>

  /** Italian edition. */
  italiaTime?: Maybe<number>
  italiaWorkLevel?: Maybe<string>
  italiaWorkLogicPositionType?: Maybe<WorkLogicPositionType>

  parentProcessNumber?: Maybe<Dvn>
  parentRepairCode?: Maybe<RepairCode>

  /** What dialogs and panels write and the store only carries. */
  [member: string]: unknown
}

export interface ParkingDent {
  /** A size class of the vehicle's table. */
  size: number
  /** Ids of the extras that were ticked. */
  options: number[]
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
  /** Lacquer work is entered with length and width. */
  lacquerManSize?: Maybe<boolean>
  noLacquerK2?: Maybe<boolean>
  noLacquerK3?: Maybe<boolean>
  /** "P" plastic, "I" or "E" metal. */
  czType?: Maybe<string>
  czReplace?: Maybe<boolean>
  czOverhaul?: Maybe<boolean>
  /** "P" plastic, "R" rim, everything else metal. */
  cesviType?: Maybe<string>
  cesviPlastic?: Maybe<string>
  cesviPos?: Maybe<string>
  partNo?: Maybe<string>
  partNoLeft?: Maybe<string>
  partNoRight?: Maybe<string>
  noInt?: Maybe<string>
  price?: Maybe<number>
  priceLeft?: Maybe<number>
  priceRight?: Maybe<number>
  orderInfoLeft?: Maybe<string | number>
  orderInfoRight?: Maybe<string | number>
  noDefPrice?: Maybe<boolean>
  /** The catalogue's price and times are those of another model series. */
  otherSeries?: Maybe<boolean>
  repairSet?: Maybe<boolean>
  unitAttr?: Maybe<string>
  componentType?: Maybe<string | number>
  materialAttr?: Maybe<string>
  glasAttr?: Maybe<string>
  optimizationType?: Maybe<string | number>
  includedDvns?: Maybe<Dvn[]>
  hideLeft?: Maybe<boolean>
  hideRight?: Maybe<boolean>

  /** What panels asked the server and keep here, by repair code followed by "L" or "R". */
  workStates?: Maybe<Lookup<string>>
  /** In the vehicle's units. */
  workTimes?: Maybe<Lookup<number>>
  workNumbers?: Maybe<Lookup<string>>
  withUnderbodyProtection?: Maybe<Lookup<boolean>>
  withCavityProtection?: Maybe<Lookup<boolean>>
  /** Prices of a replacement; -1 while they are asked for. */
  replaceParts?: Maybe<number>
  replaceWork?: Maybe<number>

  /** Above 0 for parts of the Italian edition. */
  etCodeItalia?: Maybe<number>
  footnotesItalia?: Maybe<string>
  infoItalia?: Maybe<string>
  /** Hours: repair, removal and lacquering, each least, average and most. */
  timesItaliaEasy?: Maybe<number[]>
  timesItaliaMedium?: Maybe<number[]>
  timesItaliaHard?: Maybe<number[]>
  /** Hours of a replacement: itself, removal, lacquering. */
  timesItaliaReplace?: Maybe<number[]>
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

/** The members of the data object of the same name; what is missing keeps its value. */
type BeanRecord = Record<string, unknown>

/** Parts of some construction groups and where they lie in the drawings. */
export interface PartsRecord {
  /** A list, or the address of a file with texts to translate. */
  allParts?: Maybe<SelectablePart[] | string>
  /** Groups of which all parts are in the list. */
  completeGroups?: Maybe<GroupKey[]>
  entriesByGroup?: Maybe<Lookup<EntriesOfGroup>>
  positionsByGroup?: Maybe<Lookup<LocationsOfGroup>>
  /** Changes to the parts of the file. */
  delta?: Maybe<Lookup<SelectablePart>>
}

/** All that the part selection needs at its start; most members fill the data object of their name. */
export interface InitialData {
  localizationData: BeanRecord
  configurationData: BeanRecord
  layoutData: BeanRecord
  vehicleDependentData: BeanRecord
  activityRelatedData: BeanRecord
  tiresData?: Maybe<BeanRecord>
  imageData?: Maybe<BeanRecord>
  zodImageData?: Maybe<BeanRecord>
  /** The parts with guarantee and goodwill actions, as ",4711,4712,". */
  availableDVNs?: Maybe<string>
  goodwillRulesets?: Maybe<Record<string, unknown>>
  /** JSON. */
  goodwillPreviousSelection?: Maybe<string>
  /** Of the older hail drawings. */
  selectablePartsDataHail?: Maybe<PartsRecord>
  selectablePartsData?: Maybe<PartsRecord>
  positionsData: {
    allPositions: RepairPosition[]
    italiaOverwrites?: Maybe<ItaliaOverwrite[]>
    [member: string]: unknown
  }
  extendedPartInformation?: Maybe<Lookup<SelectablePart>>
  graphicsData?: Maybe<{ zone?: Maybe<string>; hail?: Maybe<(string | string[])[]>; loader?: Maybe<string> }>
  calculationResultData?: Maybe<BeanRecord>
  addDialogData?: Maybe<BeanRecord>
  hasManufacturerGraphics?: Maybe<boolean>
  manufacturerGraphics?: Maybe<unknown[]>
  processCommentData?: Maybe<BeanRecord>
  /** New parts that were marked where nobody is asked for the equipment on which their price depends. */
  unaskedRepairs?: Maybe<string[]>
  isOfflineInstallation?: Maybe<boolean>
  /** On the phone: the order comment that the server has. */
  cafiComment?: Maybe<string>
  vehicleKey?: Maybe<string>
  [member: string]: unknown
}

/** A module that draws one panel, named in the panel's `data-presenter`. */
export interface PanelPresenter {
  initialize(panel: HTMLElement): void
  resize?(): void
  hide?(): void
}

/** A presenter that takes input on a tab. The event coordinator and the menus ask the one of the selected tab. */
export interface TabPanel extends PanelPresenter {
  /** Takes over what was typed; false when input errors keep it from that. */
  saveModifications(): boolean
  undoModifications(): void
  hasModifications(): boolean
  hasInputErrors(): boolean
  /** A text for each position with errors: its name, and below it what is wrong. */
  listErrors?(): string[]
  isUndoPossible(): boolean
  /** Tabs with rows that can be chosen. */
  isDeletePossible?(): boolean
  deleteSelected?(): void
}
