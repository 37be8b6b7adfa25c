/*
 * Shows the job list page with a faked server and walks through a failed reading, a second try,
 * opening a dispatch and deleting it. `prepare` sets up page data, routes and spies before the
 * page is shown. The answers of `read` decide what the list contains at each stage.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { blankPage } from '../../testing/platform.ts'
import { showPage } from '../../testing/showPage.ts'
import JobListPage from './JobListPage.vue'

test('dispatches that could not be read are no empty list; on the next try each can be opened and deleted', async () => {
  const values = { caseData: { id: 'C' }, participants: [{ id: 7, type_label: 'Insurer', name1: 'Lind' }] }
  const record = {
    id: 'J',
    participant_id: '7',
    channel: 'EMail',
    state: 'INITIAL',
    email_subject: 'Report',
    documents: [],
  }
  // The first reading fails and later ones give the record, until the answer is replaced further
  // down.
  const read = vi
    .fn()
    .mockRejectedValueOnce(new Error('broken'))
    .mockResolvedValue({ status: 'SUCCESS', data: [record] })
  const deleted: unknown[] = []
  const { root, services, dialogs, close } = await showPage(JobListPage, {
    async prepare({ caseService, navigation, server }) {
      await navigation.fetchPageData({ meta: { fetch: async () => values }, params: {} } as never)
      for (const name of ['inner.case-edit-documents-data-participants', 'inner.case-edit-documents-data'])
        navigation.router.addRoute({ name, path: `/${name}/:caseId`, component: blankPage })
      vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
      vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true)
      vi.spyOn(server, 'send').mockImplementation(async (method, resource, parameters) => {
        // Deletions are recorded before the resource is looked at, so they do not use up an answer
        // of `read`.
        if (method === 'DELETE') deleted.push(parameters)
        else if (resource === 'caseDistributionJobs') return read() as Promise<never>
        return { status: 'SUCCESS' } as never
      })
    },
  })
  onTestFinished(close)
  // Finds the first button whose text contains the words, or undefined.
  const button = (text: string) =>
    [...root.querySelectorAll('button')].find(({ innerText }) => innerText.includes(text))
  button('Insurer')!.click()
  await expect.poll(() => root.innerText).toContain('The dispatches could not be loaded.')
  button('Try again')!.click()
  await expect.poll(() => root.innerText).toContain('Report')
  expect(root.innerText).not.toContain('could not be loaded')

  // Navigation is replaced, so the list stays on screen for the deletion.
  const go = vi.spyOn(services.navigation, 'go').mockResolvedValue()
  button('Open')!.click()
  await expect.poll(() => go.mock.lastCall?.[1]).toMatchObject({ participantId: '7', distributionId: 'J' })

  // Set before the deletion, so that a reading after it finds the list empty.
  read.mockResolvedValue({ status: 'SUCCESS', data: [] })
  root.querySelector<HTMLElement>('[aria-label="Delete"]')!.click()
  await dialogs.answer('USER_OK')
  await expect.poll(() => deleted).toMatchObject([{ jobId: 'J' }])
  await expect.poll(() => root.innerText).not.toContain('Report')
})
