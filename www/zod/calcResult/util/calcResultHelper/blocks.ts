/** Finding one's way in a result. */
import type { ResultBlock, ResultData, ResultTree, ResultTypeName } from '../../model/records.ts'

export const asBlock = (value: unknown): ResultBlock | undefined =>
  typeof value === 'object' && value !== null ? (value as ResultBlock) : undefined

export const blockAt = (block: ResultBlock | undefined, path: readonly string[]): ResultBlock | undefined =>
  path.reduce((parent, name) => asBlock(parent?.[name]), block)

export const isShown = (block: ResultBlock | undefined): block is ResultBlock =>
  block !== undefined && block._show !== 'false'

/** The type that the user chose, else the one that the calculation names. */
export const currentTypeOf = (data: ResultData): string | null =>
  data.currentCalculationResult || data.defaultCalculationResult || null

export const treeOf = (data: ResultData, type = currentTypeOf(data)): ResultTree | undefined =>
  type === null ? undefined : (data[type as ResultTypeName] ?? undefined)
