import type { Api } from 'datatables.net'
import type { Markup } from '../../../global/markup.ts'
import type { FoundPart } from '../../controller/mobileController/types.ts'
import type { Dvn, GroupKey, Maybe } from '../../model/records.ts'

/** What the three buttons are for: the hit that was selected last, or else what the user has typed. */
interface Remembered {
  selDvn: Maybe<Dvn>
  selGroup: Maybe<GroupKey>
  selGroups: Maybe<GroupKey[]>
  selDesc: Maybe<string>
  selPartNos: Maybe<string>
}

interface State extends Remembered {
  /** The content; null while the dialog is closed. */
  $dialog: HTMLElement | null
  table: Api | null
  /** The hits of the last search. Rows of the table are numbered by their place here. */
  extSearchData: FoundPart[]
  /** Searches begun since the dialog was opened; only the answer to the last one is shown. */
  searchCount: number
}

interface Operations {
  openSearchDialog(): void
  closeDialog(): void
  resize(): void
  executeExtSearch(): void
  updateExtSearchResult(hits: FoundPart[]): void
  /** The table tells of a row by its index. */
  selectExtEntry(event: unknown, table: unknown, type: string, indexes: readonly number[]): void
  deselectExtEntry(): void
  doubleclick(event: MouseEvent): void
  showPartGroup(): void
  openExtendedSelection(): void
  openManualInput(): void
}

type Renderer = (value: unknown, purpose: string, hit: FoundPart) => Markup | string | null | undefined

/** Draw the cells of the result for the purpose "display", and else give what to sort by. */
interface CellRenderers {
  formatDvns: Renderer
  formatConstGrp: Renderer
  renderInternalSort: Renderer
}

export interface PartSearchDialog extends State, Operations, CellRenderers {}

export const nothingRemembered: Remembered = {
  selDvn: null,
  selGroup: null,
  selGroups: null,
  selDesc: null,
  selPartNos: null,
}

/** What was remembered stays: it is needed when the dialog has given way to the part. */
export const closedState = (): Omit<State, keyof Remembered> => ({
  $dialog: null,
  table: null,
  extSearchData: [],
  searchCount: 0,
})

/** The one shared object. Its members call each other through it. */
export const dialog = { ...nothingRemembered, ...closedState() } as PartSearchDialog

/** An element of the open dialog; other dialogs may have the same ids. */
export const find = <E extends HTMLElement>(id: string): E | null =>
  dialog.$dialog?.closest('dialog')?.querySelector<E>(`#${id}`) ?? null
