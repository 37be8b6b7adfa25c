import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import type { ImageId } from '../../model/imageData.ts'
import type { Dvn, GraphicEntry, GroupKey, Lookup, Maybe, PartPositions, RepairCode } from '../../model/records.ts'

/** A click on a part, in the hail drawing, a selection of several areas, and the two ways to assign an image. */
export type Mode = 'part' | 'hail' | 'multi' | 'img' | 'imgMgmt'
/** The boxes that one select-all button stands for. */
export type SideGroup = 'Left' | 'Right' | 'Single'
export const sideGroups: readonly SideGroup[] = ['Left', 'Right', 'Single']

/** One side of a row. */
export interface RowSide {
  entry: GraphicEntry
  row: number
  side: SideGroup
  /** 0 where the row has no such side. */
  dvn: Dvn
  codes: readonly RepairCode[]
}

/** Only the image management is told the assignment. */
export type EndCallback = (assignedDvns?: Dvn[], unassignedDvns?: Dvn[]) => void

interface State {
  $dialog: HTMLElement | null
  type: Mode
  group: Maybe<GroupKey>
  entries: GraphicEntry[]
  /** The rows of the table. */
  shownEntries: GraphicEntry[]
  /** The sides that can be ticked, in the order of the table. */
  boxes: RowSide[]
  /** What the boxes stand for; "img" in the image modes. */
  selectedRc: CodeOrGroup
  multiSel: boolean
  /** A tick saves and closes at once. */
  autoClose: boolean
  suppressCheckboxes: boolean
  imgId: ImageId | null
  /** The parts that are ticked for the image. */
  imageDvns: Set<Dvn>
  /** The groups whose select-all button is still to be pressed for the user. */
  preselected: SideGroup[]
  endCallback: EndCallback | null
  positions: PartPositions
  /** For each code the parts that got it in this dialog. */
  newDvns: Lookup<Set<Dvn>>
  /** Keyed so that they sort as their inputs stand in the table. */
  errors: Record<string, string>
  /** A save waits for the server's comparison of costs, and nothing may change meanwhile. */
  isSaving: boolean
}

export const closedState = (): State => ({
  $dialog: null,
  type: 'part',
  group: null,
  entries: [],
  shownEntries: [],
  boxes: [],
  selectedRc: 'E',
  multiSel: false,
  autoClose: false,
  suppressCheckboxes: false,
  imgId: null,
  imageDvns: new Set(),
  preselected: [],
  endCallback: null,
  positions: {},
  newDvns: {},
  errors: {},
  isSaving: false,
})

interface QuickOpening {
  endCallback?: Maybe<EndCallback>
  /** The code to begin with; in the image modes the image. */
  rc?: Maybe<CodeOrGroup | ImageId>
  /** The columns that are ticked at the start. */
  left?: boolean
  right?: boolean
  single?: boolean
}

export interface QuickSelectionDialog extends State {
  isQuickSelectionPossible(entries: readonly GraphicEntry[], multiSelection: boolean): boolean
  hasPartsRequiringAdditionalInput(entries: readonly GraphicEntry[]): boolean
  getAllDvns(entries: readonly GraphicEntry[]): Dvn[]
  countEntriesWithRc(entries: readonly GraphicEntry[], rc: CodeOrGroup): number
  isTiresDvn(dvn: Dvn): boolean

  showQuickSelection(group: Maybe<GroupKey>, entries: GraphicEntry[], type: Mode, opening?: QuickOpening): void
  isAutoToggleSingleEntry(): boolean
  /** Fills the dialog as soon as the positions of its parts are saved. */
  open(): void
  initialize(): void
  initializeWait(): void
  closeDialog(afterSave?: boolean): void

  /** Draws the rows anew. */
  updateTable(): void
  changeRc(newRc: CodeOrGroup): void
  stopAutoClose(): void
  showContextMenu(event: MouseEvent, dvn: Dvn, row: number): void

  /** Without an event it is one step of a select-all. */
  toggle(event: MouseEvent | null, dvn: Dvn, row: number): void
  toggleSingleEntry(dvn: Dvn): void
  handleInput(input: HTMLElement): void
  /** Ends when the user has answered the question that it may ask. A preselection only ticks, and takes no tick away. */
  selectAll(side: SideGroup, isPreselection?: boolean): Promise<void>
  updateSelectAllState(side: SideGroup): void

  /** Whether there are any. */
  showErrors(): boolean
  /** False when input errors stand, or a save is already under way. */
  saveChanges(): Promise<boolean>
  saveAndClose(): void
  /** Saves, and goes on to the extended selection. */
  showDetail(row: number, preselDvn?: Dvn, preselRc?: CodeOrGroup): Promise<void>
}

/** The one shared object. Its members call each other through it. */
export const dialog = {} as QuickSelectionDialog

export const isImageMode = (): boolean => dialog.type === 'img' || dialog.type === 'imgMgmt'

/** Other dialogs may show the same ids. */
export const find = <E extends HTMLElement>(selector: string): E | null =>
  dialog.$dialog?.querySelector<E>(selector) ?? null
