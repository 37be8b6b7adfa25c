/** The part search, as the toolbars see it. */
import { isAvailable, loadIfAvailable } from '../../modules.ts'

export interface PartSearch {
  searchText: string
  /** Opens the panel as it was left, or searches for its text at once. */
  open(state?: 'search'): void
  close(): void
  resize(): void
}

const id = 'zod.presenter.partSearch'

export const isSearchAvailable = (): boolean => isAvailable(id)

export const loadPartSearch = (): Promise<PartSearch | null> => loadIfAvailable(id)
