import type { Dvn, Maybe, RepairCode, RepairPosition, SelectablePart } from '../../model/records.ts'

export interface SparePartEntry {
  no: string
  /** By which the server is asked about it. */
  noInt: string
  desc: string
  price?: Maybe<number>
  /** The entry that holds the answer's `partHua2` is the vehicle's own. */
  huas?: Maybe<(string | number)[]>
  history?: boolean
}

export interface WorkEntry {
  posNo?: Maybe<string>
  /** In the manufacturer's units. */
  workTime?: Maybe<number>
  specific?: boolean
  /** There are no data for this work. */
  error?: unknown
}

/** "Specific" data are those of this very vehicle; the others come from another model series. */
export interface ProcessInfoAnswer {
  partHua2?: Maybe<string | number>
  partSpecific?: boolean
  parts?: Maybe<SparePartEntry[]>
  work?: Maybe<Record<RepairCode, WorkEntry>>
  lacquerHua?: Maybe<string | number>
  lacquerSpecific?: boolean
}

/** The caller's working copy. Keys of more than one character are groups of positions. */
export type PositionsByCode = Record<string, unknown>

/** What an open dialog is about. */
export interface Subject {
  dvn: Dvn
  part: Maybe<SelectablePart>
  /** Null where the dialog only informs. */
  positions: PositionsByCode | null
  /** The repair codes, and whether only specific data count for each. */
  rcsSpecific: Record<RepairCode, boolean>
  lacquerLevel: number | null
}

export interface ProcessInfo extends Subject {
  $dialog: HTMLElement | null
  data: ProcessInfoAnswer
  callback: Maybe<() => void>
  equipmentModified: boolean
  /** The position whose values each row shows. Some are made for the display only. */
  displayedPositions: Record<RepairCode, RepairPosition>
  /** What each input held when it was drawn, by its id. */
  initialTexts: Record<string, string>

  showCurrentProcessInfo(dvn: Maybe<Dvn>, callback: () => void, positions: Maybe<PositionsByCode>): void
  showPartProcessInfo(dvn: Dvn, callback?: () => void): void
  /** Closes without taking anything over. */
  closeDialog(): void
  /** False when an input is wrong; the user knows then, and the positions are as they were. */
  submit(): boolean

  /** Asks the server and draws the whole content anew. What the user has entered stays. */
  loadContent(): void
  showRows(area: HTMLElement): void
  loadParts(): void
  showParts(): void
  usePart(index: number): void
  validateSelectedPart(): void
  showConditions(index: number): void
  showPriceHistory(index: number): void
  onClickEquipmentButton(): Promise<void>
  handleEquipmentChange(modified: boolean): void
}

export const dialog = {} as ProcessInfo

export const inputOf = (id: string): HTMLInputElement | null => dialog.$dialog?.querySelector(`#${id}`) ?? null

export const isChanged = (id: string): boolean => inputOf(id) !== null && inputOf(id)!.value !== dialog.initialTexts[id]
