/*
 * Replays sequences of edits through `followEdit`, beginning with empty texts, and checks which
 * languages are behind at the end. Each step gets the age and the texts that the previous one
 * left.
 */
import { expect, test } from 'vitest'
import { followEdit, type TextAge } from './textAge.ts'

const texts = (en: string, de: string) => ({ en, de })

// In the first row both languages change at once, which leaves none behind; then only `de` grows,
// so `en` is behind.
test.each([
  ['an addition in one language leaves the other behind', [texts('a', 'a'), texts('a', 'a, b')], ['en']],
  ['its translation catches up', [texts('', 'a'), texts('a', 'a')], []],
  ['also when it is typed in two goes', [texts('', 'a'), texts('a', 'a'), texts('a, b', 'a')], []],
  ['a later addition counts again', [texts('', 'a'), texts('a', 'a'), texts('a', 'a, b')], ['en']],
  ['a text block for all languages changes nothing', [texts('', 'a'), texts('b', 'a, b')], ['en']],
])('%s', (_, edits, behind) => {
  let age: TextAge | undefined
  let before = texts('', '')
  for (const edit of edits) {
    age = followEdit(age, before, edit)
    before = edit
  }
  expect(age?.behind).toEqual(behind)
})
