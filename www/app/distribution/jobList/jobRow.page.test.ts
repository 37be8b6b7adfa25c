/*
 * Mounts the row of a single job once for each state of a request to sign, and checks the sentence
 * it shows and whether its state is marked as good.
 */
import { afterEach, expect, test } from 'vitest'
import { h } from 'vue'
import { showPage, type TestPage } from '../../testing/showPage.ts'
import { DistributionJob } from '../job/distributionJob.ts'
import type { JobRecord } from '../records.ts'
import JobRow from './JobRow.vue'

let page: TestPage
afterEach(() => page.close())

test.each<[JobRecord['insign_state'], string]>([
  ['SIGNING', 'Waiting for the signature'],
  ['EXPIRED', 'The link has expired. Nothing was signed.'],
  ['FINISHED', 'Signed'],
])('a request to sign that is %s does not pass for any other', async (insign_state, told) => {
  const record = { channel: 'inSign', state: 'READY', insign_state, distribution_date: '2026-01-05T10:00:00Z' } as const
  const job = new DistributionJob({} as never, record)
  page = await showPage({ render: () => h(JobRow, { job, readOnly: false }) })
  expect(page.root.querySelector('.job-row__signing')?.textContent).toBe(told)
  // The record is READY in all three cases, so a row that went by `state` alone would mark an
  // expired request as good.
  expect(page.root.querySelector('.job-row__state--good') !== null).toBe(insign_state === 'FINISHED')
})
