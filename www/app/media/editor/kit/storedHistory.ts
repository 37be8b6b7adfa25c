import type { FabricObject } from 'fabric'
import { History } from './history.ts'
import { revived } from './marks.ts'
import type { Edits } from './photoCanvas.ts'

/** One mark goes through many steps, so each is stored once, and the steps name it by its position. */
interface StoredHistory {
  marks: object[]
  steps: (Omit<Edits, 'marks'> & { marks: { mark: number; pose: object }[] })[]
}

/** The steps up to the current one as a text. */
export function storeHistory(history: History<Edits>): string {
  const known: FabricObject[] = []
  const numberOf = (mark: FabricObject): number => {
    if (!known.includes(mark)) known.push(mark)
    return known.indexOf(mark)
  }
  const steps = history.past.map((edits) => ({
    ...edits,
    marks: edits.marks.map(({ mark, pose }) => ({ mark: numberOf(mark), pose })),
  }))
  const marks = known.map((mark) => mark.toObject(['selectable']) as object)
  return JSON.stringify({ marks, steps } satisfies StoredHistory)
}

export async function readHistory(text: string): Promise<History<Edits>> {
  const { marks, steps } = JSON.parse(text) as StoredHistory
  const known = await revived(marks)
  const [first, ...later] = steps.map((edits) => ({
    ...edits,
    marks: edits.marks.map(({ mark, pose }) => ({ mark: known[mark]!, pose })),
  }))
  return new History(first!, ...later)
}
