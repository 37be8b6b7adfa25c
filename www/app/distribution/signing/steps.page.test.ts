import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { Document } from '../../entities/document.ts'
import { showPage } from '../../testing/showPage.ts'
import { useServices } from '../../useServices.ts'
import type { InSignDistributionJob } from '../job/inSignDistributionJob.ts'
import type { JobDocumentRecord, JobRecord } from '../records.ts'
import { withDistribution } from '../services.ts'
import ActiveSigningJob from './ActiveSigningJob.vue'

/**
 * Shared by the template and the job's document, so the test can tell at which stages it is shown.
 */
const remark = 'The repair amounts are out of date.'
const letter = {
  id: 'D',
  key: 'power',
  display_name: 'Power of attorney',
  template_category: 'INSIGN',
  state: 'READY',
  state_description: remark,
}

test.each<[Partial<JobRecord>, string, string]>([
  [{ state: 'INITIAL' }, 'Generate documents', 'prepareDistribution'],
  [{ state: 'PREPARING' }, 'Send now', 'finishDistribution'],
  [
    { state: 'READY', insign_state: 'SIGNING', insign_link: 'https://x.example' },
    'Sign the documents',
    'signDistribution',
  ],
  [{ state: 'READY', insign_state: 'EXPIRED' }, 'Expired – remove', 'removeDistribution'],
])('a job to sign that is at %o goes on with "%s"', async (progress, text, step) => {
  const template = new Document({ ...letter }, { type: letter.template_category })
  const steps = ['prepareDistribution', 'finishDistribution', 'signDistribution', 'removeDistribution'] as const
  const tab = {
    page: { state: 'loaded', templates: [template] },
    // Offers the same template whatever job is asked about.
    choicesOf: () => [template],
    deleteDistribution: vi.fn(),
    ...Object.fromEntries(steps.map((name) => [name, vi.fn()])),
  }
  const page = await showPage(
    defineComponent(() => {
      // Fetched during setup, where the services of the surrounding app can be reached.
      const factory = withDistribution(useServices()).caseDistributionJobFactory
      const documents = progress.state === 'INITIAL' ? [] : [letter as JobDocumentRecord]
      const job = factory.getNewDistributionJob({ id: 'J', channel: 'inSign' }) as InSignDistributionJob
      void job.init({ id: 'J', channel: 'inSign', documents, ...progress })
      return () => h(ActiveSigningJob, { job, tab: tab as never, readOnly: false })
    }),
  )
  onTestFinished(page.close)
  // The remark has to be read before sending or signing. At the start and after expiry it is not
  // shown.
  const isToBeSigned = ['finishDistribution', 'signDistribution'].includes(step)
  await expect.poll(() => page.root.innerText.includes(remark)).toBe(isToBeSigned)
  const button = [...page.root.querySelectorAll('button')].find(({ innerText }) => innerText === text)!
  const box = page.root.querySelector('input')
  // Where there is a box, the button stays locked until it is ticked.
  if (box) {
    expect(button.disabled).toBe(true)
    box.click()
    await expect.poll(() => button.disabled).toBe(false)
  }
  button.click()
  // Lists the steps that were called, so a second one would fail the test too.
  expect(
    steps.filter((name) => vi.mocked((tab as Record<string, unknown>)[name] as () => void).mock.calls.length),
  ).toEqual([step])
})
