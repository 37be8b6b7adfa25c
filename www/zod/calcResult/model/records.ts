/** The forms of a calculation result and of the table that says how it is drawn. Only types stand here. */
import type { DepreciationData } from '../../global/depreciationFormula.ts'
type Maybe<Value> = Value | null | undefined

/** A row of a block's table: its shown texts by field name, and what the hosts need to know of its position. */
export interface ResultRow {
  [field: string]: unknown
  processNo?: string
  /** Missing on lines without a process number. */
  processNoInternal?: number | string
  repairCode?: string
  repairCodeInternal?: string
  partNo?: string
  partNoInternal?: string
  pricePerUnit?: string
  description?: string
  /** Names a possible extension that has no process number. */
  desc?: string
  descId?: number | string
  parentProcessNo?: number | string
  jobNo?: string
  /** Missing on risk work for a flat amount. */
  timeHours?: string
  /** 1 for work that counts only once the user has taken it. */
  optional?: number | string
  combiType?: 'parts' | 'work' | 'lacquer'
  row_bold?: string
  row_underline?: string
  row_overline?: string
  /** Set by the renderer, on the row that stands for combined positions. */
  isCombi?: string
  /** Set by the renderer, on each of these. */
  forCombi?: string
}

/** Labels (`lbl…`), values, conditions (`cond…`) and further blocks. Every value is already formatted. */
export interface ResultBlock {
  [member: string]: unknown
  /** Only the text "false" hides it. */
  _show?: string
  lblBlockTitle?: string
  lblSubBlockTitle?: string
  listData?: ResultRow[]
}

export interface ResultMessages {
  /** May hold markup. */
  messages?: Maybe<string[]>
  /** By message: the tab of the part selection that it leads to. */
  messageTargets?: Maybe<Record<string, string | undefined>>
  messageHints?: Maybe<Record<string, string | undefined>>
}

/** The result of one type, or the protocol. */
export interface ResultTree extends ResultBlock, ResultMessages {
  /** 0 green, 1 yellow, 2 red. */
  evalWarnLevel?: Maybe<number>
  evalWarnDesc?: Maybe<string>
  /** By process number and repair code, such as "1234E". */
  partCombinations?: Record<string, { listData: ResultRow[] } | undefined>
  /** Set by the renderer. */
  _equipment?: EquipmentEntry[]
}

export interface EquipmentEntry {
  av: number | string
  desc: string
  /** "*" when the VIN query told of it. */
  vin?: Maybe<string>
  /** Standard, optional, additional, removed. */
  type: 'S' | 'X' | 'Z' | '-'
  manChange?: Maybe<'+' | '-'>
}

type BlanketAmount = 'sparePartsCosts' | 'labourCosts' | 'lacquerCosts' | 'totalNet' | 'totalGross'

/** The entered amounts, and beside them those that were calculated. */
export type BlanketCalculation = Record<BlanketAmount | `${BlanketAmount}Calc`, number | null> & { vat: number }

/** As the user entered them: null for an empty field, missing for one that holds no amount. */
export type BlanketValues = Partial<Record<BlanketAmount, number | null>>

export type { DepreciationData }

export type ResultTypeName = 'common' | 'optimized' | 'glass' | 'extension' | 'spo' | 'protocol'

/** What a host hands to the renderer. A member that is missing counts as null. */
export interface ResultData extends ResultMessages, Partial<Record<ResultTypeName, Maybe<ResultTree>>> {
  /** 0 in tabs, 1 as one long page. */
  displayStyle?: number
  hasCalcResult?: boolean
  /** The type that the user chose. */
  currentCalculationResult?: Maybe<string>
  defaultCalculationResult?: Maybe<string>
  calcResultObsolete?: boolean
  equipment?: Maybe<EquipmentEntry[]>
  blanketCalculation?: Maybe<BlanketCalculation>
  depreciationData?: Maybe<DepreciationData>
}

export type SelectionKind = 'parts' | 'work' | 'lacquer' | 'ext' | 'riskParts' | 'riskWork' | 'none'

export interface RowStyle {
  bold?: boolean
  overline?: boolean
  underline?: boolean
}

/** An element string for each column, after a style where the row has one. */
export type PredefinedRow = readonly (Maybe<string> | RowStyle)[]

export interface BlockLayout {
  /** The class of a division around all that the block draws. */
  style?: string
  /** The renderer's function that draws a part of the block itself. */
  special?: string
  children?: readonly string[]
  /** The fields that are its columns. */
  table?: readonly string[]
  tableType?: string
  tableSelection?: SelectionKind
  tableRowsStart?: readonly PredefinedRow[]
  /** In place of the block's own rows. */
  tableRows?: readonly PredefinedRow[]
  tableRowsEnd?: readonly PredefinedRow[]
}

export interface FieldDefault {
  label?: string
  value?: string
  class?: string
  width?: string
}
