import type { ItalianTable } from './calcResultPositions/types.ts'
import { updateDiscounts } from './italiaPositions/checks.ts'
import { removeItaliaPositions, saveItaliaPositions } from './italiaPositions/saving.ts'
import './italiaPositions/table.css'
import { createNewItaliaPosition, showItaly, undoItaliaInput } from './italiaPositions/table.ts'

/** The editable positions of the Italian edition. The positions panel takes these members on with its first Italian result. */
export const italiaPositions: ItalianTable = {
  showItaly,
  createNewItaliaPosition,
  undoItaliaInput,
  updateDiscounts,
  saveItaliaPositions,
  removeItaliaPositions,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.italiaPositions': ItalianTable
  }
}
