/*
 * Drives the address book page through a search, a refused replacement and an accepted one. The
 * services are spied on, so the test sees exactly what would be saved. The party already has a
 * name, which is why choosing an entry raises a question.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type } from '../../testing/showPage.ts'
import LoadFromAddressBookPage from './LoadFromAddressBookPage.vue'

test('an entry of the address book takes the place of a named party only after a yes', async () => {
  const update = vi.fn(async (..._call: unknown[]) => ({ resultCode: 'OK', responseStatus: 200 }))
  const page = await showPage(LoadFromAddressBookPage, {
    async prepare({ addressBookService, caseParticipantsService, caseService, navigation, server }) {
      const values = { participant: { id: 'P', name1: 'Weidmann', address: {} } }
      // Must run before the page is shown, since this is how the party gets into the page data.
      await navigation.fetchPageData({ meta: { fetch: async () => values }, params: {} } as never)
      vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
      vi.spyOn(navigation, 'goBack').mockResolvedValue()
      vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true)
      vi.spyOn(server, 'send').mockResolvedValue({ status: 'SUCCESS' })
      vi.spyOn(caseParticipantsService, 'updateParticipant').mockImplementation(update)
      const contacts = [{ contact: { id: '7', name1: 'Osei' } }]
      vi.spyOn(addressBookService, 'getSearchResults').mockResolvedValue({ status: 'SUCCESS', data: { contacts } })
    },
  })
  onTestFinished(page.close)
  await type(page.root.querySelector('input')!, 'Osei')
  const entry = await vi.waitUntil(() => page.root.querySelector<HTMLElement>('.address-book__result'))
  entry.click()
  await page.dialogs.answer('USER_CANCEL')
  // A tap counts again once the answer has been taken.
  await vi.waitUntil(() => (entry.click(), page.dialogs.shown.length > 0))
  // Checked while the second question is still open, so only the cancelled one could have caused a
  // call.
  expect(update).not.toHaveBeenCalled()
  await page.dialogs.answer('USER_OK')
  const link = { op: 'replace', path: 'contact_id', value: '7' }
  // Polled because the save follows the answer asynchronously.
  await expect.poll(() => update.mock.calls).toEqual([['C', 'P', [link]]])
})
