/*
 * Checks that `recordOf` gives today's date to a generated document of an `INITIAL` job only, and
 * not if a date was typed.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { recordOf, type Job } from './jobs.ts'

afterEach(() => void vi.useRealTimers())

test.each<[Job['state'], dates: string[]]>([
  ['INITIAL', ['2027-01-02', '2026-12-30', '2026-12-30']],
  ['READY', ['2026-12-30', '2026-12-30', '2026-12-30']],
])(
  'a job in the state %s shows the dates that its documents bear: days later, a date typed, a photo',
  (state, dates) => {
    // The clock stands three days after the date stored in the documents, so today's date and the
    // stored one can be told apart.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-02T09:00:00Z') })
    const documents = ['ASSESSMENT', 'CORRESPONDENCE', 'PHOTO'].map((template_category, index) => ({
      id: String(index),
      template_category,
      document_date: '2026-12-30',
    }))
    const job = { state, documents, dates: { 1: '2026-12-30' } } as unknown as Job
    expect(recordOf(job).documents.map((document) => document.document_date)).toEqual(dates)
  },
)
