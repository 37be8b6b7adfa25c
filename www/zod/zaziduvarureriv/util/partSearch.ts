/** The part search, as the toolbars see it. */
import { isAvailable, loadIfAvailable, type Modules } from '../../modules.ts'

const id = 'zod.presenter.partSearch'

export type PartSearch = Modules[typeof id]

export const isSearchAvailable = (): boolean => isAvailable(id)

export const loadPartSearch = (): Promise<PartSearch | null> => loadIfAvailable(id)
