import { expect, test } from 'vitest'
import { firstStage, isUnsent, nextStage, type StageEvent } from './entryStage.ts'

const typed = 'mounted typed'
const waiting = `${typed} left queued`
const offered = 'found mounted'

/** What has happened to a field since its page was built, what it shows now, and how its newest save fares. */
test.each([
  // An entry without trouble.
  [typed, 'typed', 'idle'],
  [`${typed} left`, 'settled', 'idle'],
  [waiting, 'settled', 'waits'],
  [`${waiting} sent`, 'settled', 'sent'],
  [`${waiting} sent saved`, 'settled', 'saved'],
  [`${waiting} sent idle`, 'settled', 'idle'],

  // What is typed while a save runs, and how that save ends, leave each other alone.
  [`${waiting} typed`, 'typed', 'waits'],
  [`${waiting} sent typed saved`, 'typed', 'saved'],
  [`${waiting} sent typed refused`, 'typed', 'refused'],
  [`${waiting} typed left queued sent saved`, 'settled', 'saved'],

  // Another value in the field takes the end of the last save away, but no save that is under way.
  [`${waiting} replaced`, 'settled', 'waits'],
  [`${waiting} sent replaced saved`, 'settled', 'saved'],
  [`${waiting} sent refused replaced`, 'settled', 'idle'],
  [`${waiting} heldBack replaced`, 'settled', 'idle'],
  [`${waiting} sent forgotten`, 'settled', 'sent'],
  [`${waiting} sent refused forgotten`, 'settled', 'idle'],

  // Nobody reads "Saved" beside a text that can't be saved; that the value before was refused still holds.
  [`${typed} misread`, 'unreadable', 'idle'],
  [`${typed} misread left`, 'unreadable', 'idle'],
  [`${typed} misread typed`, 'typed', 'idle'],
  [`${waiting} sent saved misread`, 'unreadable', 'idle'],
  [`${waiting} sent refused misread`, 'unreadable', 'refused'],

  // An entry of an earlier visit is found while the page is built. It goes by itself only once that is known to be right.
  ['replaced', 'unseen', 'idle'],
  [offered, 'offered', 'idle'],
  [`${offered} left`, 'offered', 'idle'],
  [`${offered} mayReturn`, 'returning', 'idle'],
  [`${offered} mayReturn found`, 'returning', 'idle'],
  [`${offered} mayReturn mustAsk`, 'offered', 'idle'],
  [`${offered} mayReturn arrived`, 'settled', 'idle'],
  [`${offered} typed mayReturn`, 'typed', 'idle'],
  [`${offered} replaced mayReturn`, 'settled', 'idle'],

  // The last save of a field that has gone still ends.
  [`${waiting} gone sent refused`, 'gone', 'refused'],
  [`${offered} gone mayReturn`, 'gone', 'idle'],
  [`${typed} gone replaced`, 'gone', 'idle'],
])('%s: %s, %s', (events, shows, save) => {
  expect(after(events)).toMatchObject({ shows, save })
})

const after = (events: string) => (events.split(' ') as StageEvent[]).reduce(nextStage, firstStage)

/** No answer to another entry may take the place of what only the field holds. */
test.each([
  [typed, true],
  [waiting, true],
  [`${waiting} heldBack`, true],
  [`${waiting} sent`, false],
  [`${waiting} sent refused`, false],
  [`${waiting} sent refused queued`, true],
  [`${typed} misread`, false],
  [offered, false],
])('%s: is unsent: %s', (events, isIt) => expect(isUnsent(after(events))).toBe(isIt))

test.each([
  [`${waiting} overwritten`, true],
  [`${waiting} overwritten sent`, true],
  [`${waiting} overwritten restored`, false],
  [`${waiting} overwritten typed`, false],
  [`${waiting} overwritten replaced`, false],
])('%s: the record lacks the value: %s', (events, isIt) => expect(after(events).isOverwritten).toBe(isIt))
