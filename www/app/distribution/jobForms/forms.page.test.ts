/*
 * Drives the forms for mail, order network and signing on a real page, with a server whose send
 * method is replaced. Each test shows a form through showForm, clicks and types as a user would,
 * and then compares the open section and the list of what was sent. The page reacts with a delay,
 * so most checks poll until the expected state is there.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, type Component } from 'vue'
import { Document } from '../../entities/document.ts'
import { choose } from '../../testing/fillFields.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { useServices } from '../../useServices.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { JobRecord } from '../records.ts'
import { withDistribution } from '../services.ts'
import InSignJobForm from '../signing/InSignJobForm.vue'
import DorozoduJobForm from './DorozoduJobForm.vue'
import EmailJobForm from './EmailJobForm.vue'

const place = { participant_id: 'P', job_id: 'J', template_category: 'CORRESPONDENCE', state: 'INITIAL' } as const
const letters = ['alpha', 'beta'].map((name) => ({
  ...place,
  id: name,
  key: name,
  name,
  display_name: name,
  file_extension: 'pdf',
}))
const record: JobRecord = {
  id: 'J',
  vehicle_id: 'C',
  participant_id: 'P',
  channel: 'EMail',
  state: 'INITIAL',
  documents: letters,
  merge_pdf: true,
  email_to: 'a@x.example',
}

/**
 * Shows the form with the base record, overlaid with the changes, and returns the page together
 * with the job, the list of what was sent and some finders. The job is set while the page is being
 * mounted, so it can be used only after showPage has been awaited.
 */
async function showForm(form: Component = EmailJobForm, changes: Partial<JobRecord> = {}, props: object = {}) {
  const sent: [what: string, body?: unknown][] = []
  let job!: DistributionJob
  const Page = defineComponent(() => {
    const distribution = withDistribution(useServices()).caseDistributionJobFactory.getNewDistributionJob({
      ...record,
      ...changes,
    })!
    // Not awaited, since the setup has to return its render function at once. The form must cope
    // with a job that is still being initialised.
    void distribution.init({ ...record, ...changes })
    job = distribution
    return () => h(form, { case2: { getLocale: () => undefined }, distribution, ...props })
  })
  const page = await showPage(Page, {
    prepare: ({ server }) =>
      vi.spyOn(server, 'send').mockImplementation(async (method, resource, _parameters, body) => {
        // Reads are answered but not noted, so an empty list means that nothing was written. The
        // common prefix is cut off: 'caseDistributionPrepare' is noted as 'Prepare'.
        if (method !== 'GET') sent.push([resource.replace('caseDistribution', ''), body])
        // A PATCH gets no data back. Other requests get the base record without the changes of the
        // test.
        return { status: 'SUCCESS', data: method === 'PATCH' ? undefined : record }
      }),
  })
  // Registered here so that the page is closed even when the test fails.
  onTestFinished(page.close)
  const all = <Found extends HTMLElement>(selector: string) => [...page.root.querySelectorAll<Found>(selector)]
  return {
    ...page,
    sent,
    job,
    all,
    // Compares just the beginning, because a count may follow, as in 'Attachments (2)'. An
    // aria-label goes before the text. Until the button is there the result is undefined, which
    // the tests use to wait for it.
    button: (text: string) => all('button').find((one) => (one.ariaLabel ?? one.textContent).trim().startsWith(text))!,
    openSection: () => all('[aria-expanded=true]').map((section) => section.innerText.trim()),
  }
}

test('a mail waits for an address that is only half typed, and shows it', async () => {
  const { field, button, sent, openSection, services } = await showForm()
  button('Attachments').click()
  await expect.poll(openSection).toEqual(['Attachments (2)'])
  // Half an address. The click on the step must lead back to General, where the field is, and send
  // nothing.
  await type(field('To'), 'b@x')
  await leave(field('To'))
  button('Generate documents').click()
  await expect.poll(openSection).toEqual(['General'])
  expect(sent).toEqual([])

  // With the field emptied the step goes through. The list then holds Prepare alone, so no empty
  // address was stored on the way.
  await type(field('To'), '')
  await leave(field('To'))
  // The next click has to wait until the page has stopped loading.
  await expect.poll(() => services.state.loading).toBe(false)
  button('Generate documents').click()
  await expect.poll(openSection).toEqual(['Attachments (2)'])
  await expect.poll(() => sent).toEqual([['Prepare', undefined]])
})

// A doubt about the mail itself comes before one about a letter: with both, General stays open;
// with the letter alone, the attachments open.
test.each<[string, Partial<JobRecord>, string]>([
  ['whose letter names an old amount', {}, 'Attachments (1)'],
  [
    'that quotes an old amount itself, too',
    { doubts: [{ kind: 'oldFigure', amounts: ['reduced_market_value'] }] },
    'General',
  ],
])('whoever comes back to send a mail %s reads that first', async (_, changes, open) => {
  const state = 'PREPARING'
  const letter = { ...letters[0]!, state: 'READY' } as const
  const { openSection, all, job } = await showForm(EmailJobForm, { state, documents: [letter], ...changes })
  await expect.poll(openSection).toEqual(['General'])
  // The letter is generated anew, since the case has changed.
  const documents = [{ ...letter, state_description: 'The salvage value is another by now.' }]
  // The job on the page is initialised a second time, so the remark reaches a form that is already
  // shown.
  await job.init({ ...record, state, documents, ...changes })
  // Wait for the warning first. General is open from the start, so in the second row the check
  // below would pass before the remark had any effect.
  await expect.poll(() => all('[aria-label="Please check the documents"]')).toHaveLength(1)
  await expect.poll(openSection).toEqual([open])
})

test('documents are merged and put in order as they are marked, and the picker opens as often as it is wanted', async () => {
  const { all, button, sent, dialogs } = await showForm()
  button('Attachments').click()
  // The box of the second letter, which exists only once the section has opened.
  const merge = await vi.waitUntil(() => all<HTMLInputElement>('.job-document__merge input')[1])
  merge.click()
  await expect.poll(() => merge.checked).toBe(true)
  // Clicked again only after the first change shows. Both values have to be sent, in this order,
  // and the last one counts.
  merge.click()
  await expect.poll(() => merge.checked).toBe(false)
  // Moves the second letter up by one, from place 1 to place 0, which is the sort_order expected
  // below.
  all('.sortable__grip')[1]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp' }))
  await expect
    .poll(() => sent.map(([, body]) => body))
    .toEqual([
      [{ op: 'replace', path: 'merge', value: true }],
      [{ op: 'replace', path: 'merge', value: false }],
      [{ op: 'replace', path: 'sort_order', value: 0 }],
    ])

  button('Add attachments').click()
  await dialogs.answer('USER_CANCEL')
  // After the cancel the picker must open again. The click is repeated until a dialog is shown,
  // because a single one might come too early.
  await vi.waitUntil(() => {
    button('Add attachments').click()
    return dialogs.shown.length > 0
  })
  // The picker answers with the chosen templates grouped by category.
  await dialogs.answer({ CORRESPONDENCE: [new Document({ key: 'gamma' }, { type: 'CORRESPONDENCE' })] })
  await expect.poll(() => sent.at(-1)?.[0]).toBe('JobDocsAdd')
})

test('a report is marked as a copy, and merged or not as before', async () => {
  const report = { ...letters[0]!, template_category: 'ASSESSMENT' } as const
  const { button, sent } = await showForm(EmailJobForm, { documents: [report] })
  button('Attachments').click()
  await vi.waitUntil(() => button('As a copy'))
  button('As a copy').click()
  // Exactly one change is sent, for 'copy'; an entry for 'merge' would make this fail.
  await expect.poll(() => sent.map(([, body]) => body)).toEqual([[{ op: 'replace', path: 'copy', value: true }]])
  expect(button('As a copy').ariaPressed).toBe('true')
})

test('the order network gets nothing before a recipient is chosen', async () => {
  const availableRecipients = [{ code: 'hafenstern', value: 'Hafenstern' }]
  const { field, button, sent, openSection, services } = await showForm(
    DorozoduJobForm,
    { channel: 'DorozOdu' },
    { availableRecipients },
  )
  button('Attachments').click()
  await expect.poll(openSection).toEqual(['Attachments (2)'])
  // Still without a recipient, so this click leads back to General.
  button('Generate documents').click()
  await expect.poll(openSection).toEqual(['General'])
  await choose(field('Recipient') as unknown as HTMLSelectElement, 1)
  await vi.waitUntil(() => !services.state.loading)
  button('Generate documents').click()
  // Had the first click sent anything, the list would begin with Prepare. The choice of the
  // recipient is stored before the documents are made.
  await expect.poll(() => sent.map(([what]) => what)).toEqual(['JobOptions', 'Prepare'])
})

test.each<[JobRecord['state'], string, string]>([
  ['INITIAL', 'Start signing', 'Prepare'],
  ['PREPARING', 'Go on to signing', 'Process'],
])('a job to sign that is %s goes on with "%s"', async (state, text, step) => {
  // The documents are READY in both rows, so the state of the job alone decides the text of the
  // button and the step.
  const documents = letters.map((letter) => ({ ...letter, state: 'READY' }) as const)
  const { button, sent } = await showForm(InSignJobForm, { channel: 'inSign', insign_send_now: true, state, documents })
  button(text).click()
  await expect.poll(() => sent.map(([what]) => what)).toEqual([step])
})
