import type { FoundPart } from '../../controller/mobileController/types.ts'
import type { ConstructionGroup, Dvn, GroupKey, Maybe, SelectablePart } from '../../model/records.ts'
import type { HitTable } from './hitTable.ts'

export interface Tables {
  constGroups: HitTable<ConstructionGroup>
  inGroup: HitTable<SelectablePart>
  allGroups: HitTable<FoundPart>
}
export type TableName = keyof Tables

export interface Selection {
  selDvn: Maybe<Dvn>
  selGroup: Maybe<GroupKey>
  selGroups: Maybe<GroupKey[]>
  selDesc: Maybe<string>
  selPartNos: Maybe<string>
}

export interface State extends Selection {
  /** Without blanks at its ends. */
  searchText: string
  state: 'input' | 'result'
  /** The group that was searched in. */
  currentGroup: GroupKey | null
  groupParts: SelectablePart[]
  allGrpsSearching: boolean
  allGrpsSearchExecuted: boolean
  allGrpsSearchData: FoundPart[]
  /** One of `searchTypes`; null for the search in everything that the drawings know. */
  extSearch: number | null
}

interface Operations {
  initialize(element: HTMLElement): void
  /** Without a mode the panel opens as it was left. */
  open(mode?: 'options' | 'input' | 'search' | 'result'): void
  close(): void
  /** Shows what the state calls for; does nothing while the panel is closed. */
  resize(): void

  executeSearch(): void
  executeConstGrpSearch(): void
  executePartSearchInGrp(): void
  executePartSearchAllExt(): void
  updatePartSearchAllExtResult(hits: FoundPart[]): void

  selectConstGroupEntry(group: ConstructionGroup): void
  selectGroupEntry(part: SelectablePart): void
  selectAllGrpsEntry(hit: FoundPart): void
  resetSelectionData(): void
  tableKeyEventHandler(name: TableName, event: KeyboardEvent): void

  /** Without an event for the Enter key. */
  doubleclick(event?: MouseEvent): void
  showPartGroup(): void
  openExtendedSelection(): void
  openManualInput(): void
}

export interface PartSearch extends State, Operations {
  element: HTMLElement
  field: HTMLInputElement
  tables: Tables
}

/** The one shared object. Its members call each other through it. */
export const partSearch = {} as PartSearch

export const find = <E extends HTMLElement>(id: string): E => partSearch.element.querySelector<E>(`#${id}`)!

export const isOpen = (): boolean => partSearch.element?.hidden === false
