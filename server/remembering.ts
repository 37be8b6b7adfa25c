import { createHash } from 'node:crypto'

/**
 * For what takes long to find out and is asked often, such as by every page that shows an amount. The latest answer about each record is
 * kept with a mark of what it was worked out from.
 */
export function remembering<Input extends { id: string }, Answer>(
  work: (input: Input) => Answer,
): (input: Input) => Answer {
  const answers = new Map<string, { basis: string; answer: Answer }>()
  return (input) => {
    const basis = createHash('sha256').update(JSON.stringify(input)).digest('base64')
    const known = answers.get(input.id)
    if (known?.basis === basis) return known.answer
    const answer = work(input)
    answers.set(input.id, { basis, answer })
    return answer
  }
}
