/*
 * Checks, with a fixed clock, when an age counts hours and when it counts calendar days.
 */
import { expect, test, vi } from 'vitest'
import { agoOf } from './dates.ts'

// The second row lies 36 hours 45 minutes back, yet only one calendar day.
test.each([
  [27, 8, '13 hours ago'],
  [26, 8, 'a day ago'],
  [25, 22, '2 days ago'],
])('day %i, %i:00 was %s', (day, hour, text) => {
  vi.useFakeTimers({ now: new Date(2026, 11, 27, 20, 45) })
  expect(agoOf(new Date(2026, 11, day, hour))).toBe(text)
  vi.useRealTimers()
})
