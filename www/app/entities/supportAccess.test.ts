/*
 * Checks the titles and lengths of periods, the end of a grant made from them, and what a support
 * record tells the user. Translation and date format come in as plain functions, so the expected
 * texts need no language files.
 */
import { expect, it, vi } from 'vitest'
import { SupportAccess } from './supportAccess.ts'
import { Period, ValidityPeriod } from './supportPeriod.ts'

// A part of zero is left out of the title, so no hours and 15 minutes read "15 minutes".
it.each([
  [{ minutes: 45 }, '45 minutes', 2_700_000],
  [{ hours: 1, minutes: 30 }, '1 hours 30 minutes', 5_400_000],
  [{ hours: 0, minutes: 15 }, '15 minutes', 900_000],
  [{}, '', 0],
])('names the period %j', (period, title, milliseconds) => {
  const made = new Period(period, (key) => key.replace('common.abbreviation.', ''))
  expect([made.title, made.milliseconds]).toEqual([title, milliseconds])
})

it('ends a grant one period from now', () => {
  // Ten minutes before February in UTC, a quarter of an hour has to carry over day and month.
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 31, 23, 50) })
  const validity = new ValidityPeriod()
  expect(validity.getValidity()).toBeUndefined()
  // A plain object and a finished duration must lead to the same end.
  const ends = [{ minutes: 15 }, new Period({ minutes: 15 }, String).mDuration].map((period) => {
    validity.setPeriod(period)
    return validity.getValidity()?.toISOString()
  })
  expect(ends).toEqual(['2026-02-01T00:05:00.000Z', '2026-02-01T00:05:00.000Z'])
  vi.useRealTimers()
})

it('shows until when support has access, and whether somebody is using it', () => {
  const access = new SupportAccess({}, (value) => `until ${value}`)
  expect([access.expirationStr, access.isSupportSessionActive()]).toEqual(['', false])
  access.setData({ expiration: '2026-01-01', supporter_id: 's' }).init()
  expect([access.expirationStr, access.isSupportSessionActive()]).toEqual(['until 2026-01-01', true])
})
