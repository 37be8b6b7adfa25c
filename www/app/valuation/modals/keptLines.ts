/*
 * Notes copies of the lines, so later edits of the dialog's own objects do not change the draft.
 */
import type { KeptDraft } from '../../fields/keptDraft.ts'
import type { DetailLine } from './types.ts'

export function keepLines(kept: KeptDraft<DetailLine[]>, lines: readonly DetailLine[]): void {
  // A gross amount of 0 is still quoted; a line without text or amounts adds nothing.
  const quote = lines.flatMap(({ description, net, gross }) => description || (gross ?? net ?? [])).join(', ')
  kept.note(
    lines.map((line) => ({ ...line })),
    quote,
  )
}
