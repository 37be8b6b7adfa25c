/*
 * Flattens a result block into one list of rows: its own `listData` first, then, depth first, the
 * rows of each member that `asBlock` accepts. An undefined block gives an empty list.
 */
import type { ResultBlock, ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import { asBlock } from '../../../www/zod/calcResult/util/calcResultHelper/blocks.ts'
import type { ResultPageData } from '../../../www/zod/mervalo/calcResultMain/records.ts'

export type ResultPage = ResultPageData['calculationResult']

/** Of the block and of all within it. */
export function rowsIn(block: ResultBlock | undefined): ResultRow[] {
  const { listData = [], ...members } = block ?? {}
  return [...listData, ...Object.values(members).flatMap((member) => (asBlock(member) ? rowsIn(asBlock(member)) : []))]
}
