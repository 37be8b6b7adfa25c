import { toRaw } from 'vue'
import type { PatchOperation } from './types.ts'

const lacking = new WeakSet<object>()

/** Lists number their members in a way of their own, so below one nothing is known. */
function lacksMember(record: unknown, path: string): boolean {
  let held = record
  for (const level of path.split('/').filter(Boolean)) {
    if (held === null || typeof held !== 'object' || Array.isArray(held)) return false
    if (!Object.hasOwn(held, level)) return true
    held = (held as Record<string, unknown>)[level]
  }
  return false
}

/**
 * For servers that answer an edit with the members that it has changed. `record` holds these. When none of the edited ones is among them,
 * the server does not know them, and has stored nothing. Their values are not compared: servers round and tidy.
 */
export function noteUnstored<Answer extends object>(answer: Answer, record: unknown, edits: PatchOperation[]): Answer {
  const isFilled = ({ op, value }: PatchOperation): boolean => op === 'replace' && value !== null && value !== ''
  const filled = edits.filter(isFilled)
  if (record === null || typeof record !== 'object' || filled.length === 0) return answer
  // Some pages hand on the record alone.
  if (filled.every(({ path }) => lacksMember(record, path ?? '')))
    for (const part of [answer, record]) lacking.add(toRaw(part))
  return answer
}

/** The same for answers that have these members as their content. */
export async function notingUnstored<Answer extends { content?: unknown } | undefined>(
  request: Promise<Answer>,
  edits: PatchOperation[],
): Promise<Answer> {
  const answer = await request
  return answer && noteUnstored(answer, answer.content, edits)
}

export const isUnstored = (answer: unknown): boolean =>
  answer !== null && typeof answer === 'object' && lacking.has(toRaw(answer))
