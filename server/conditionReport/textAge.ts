/** Whether the texts of a position still say the same in each language: an addition in one leaves the others behind. */
import type { Translations } from '../../www/app/entities/translatableEntity.ts'

export interface TextAge {
  /** Languages whose text was not changed with the newest one. */
  behind: string[]
  /** The language that was edited last; `isFollowing` while that only catches up with the others. */
  last?: string
  isFollowing?: boolean
}

export function followEdit(age: TextAge | undefined, before: Translations, after: Translations): TextAge {
  const { behind, last, isFollowing = false } = age ?? { behind: [] }
  const languages = Object.keys(after)
  const changed = languages.filter((key) => (before[key] ?? '') !== (after[key] ?? ''))
  // A prepared text comes in all languages at once, and leaves them as far apart as they were.
  if (changed.length === 0 || changed.length === languages.length) return { behind }
  const follows = changed.every((key) => behind.includes(key) || (isFollowing && key === last))
  return {
    behind: (follows ? behind : languages).filter((key) => !changed.includes(key)),
    last: changed[0],
    isFollowing: follows,
  }
}
