/*
 * Opens dialogs of a case in a page, works them as a user would, and checks what they show and
 * what they hand back. Stubs put in through `prepare` decide what the services answer and, for the
 * first test, in which order. Because the components react asynchronously, the tests wait for a
 * condition before they go on, and each registers the closing of its page so that it also happens
 * when an expectation fails.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type } from '../testing/showPage.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import AddressBookSelect from './AddressBookSelect.vue'
import ReportDelayDialog from './info/ReportDelayDialog.vue'
import CaseNotesDialog from './view/CaseNotesDialog.vue'
import ParticipantContactsDialog from './view/ParticipantContactsDialog.vue'

test('the address book shows what was typed last, also when an earlier answer comes later', async () => {
  // Keeps the resolve function of each search under its text, so that the test can answer in any
  // order.
  const answers = new Map<string, (answer: object) => void>()
  const onChoose = vi.fn()
  const page = await showPage(AddressBookSelect, {
    props: { onChoose },
    prepare: ({ addressBookService }) =>
      vi
        .spyOn(addressBookService, 'getSearchResults')
        .mockImplementation((text) => new Promise((resolve) => answers.set(text, resolve as never))),
  })
  onTestFinished(page.close)
  const answer = (text: string): void =>
    answers.get(text)!({ status: 'SUCCESS', data: { contacts: [{ contact: { id: text, name1: text } }] } })
  const input = page.root.querySelector('input')!
  // Both searches must be under way before one is answered; without the wait, the second text
  // could replace the first before it was ever asked for.
  for (const text of ['Wei', 'Osei']) {
    await type(input, text)
    await vi.waitUntil(() => answers.has(text))
  }
  answer('Osei')
  await expect.poll(() => page.root.querySelector('li')?.textContent).toBe('Osei')
  answer('Wei')
  // Gives a wrongly accepted late answer one frame to be drawn; otherwise the click could still
  // hit the right entry by luck.
  await new Promise(requestAnimationFrame)
  page.root.querySelector<HTMLElement>('li button')!.click()
  expect(onChoose.mock.calls).toEqual([[{ id: 'Osei', name1: 'Osei' }]])
})

test('a search of the address book that found no connection can be tried again', async () => {
  const page = await showPage(AddressBookSelect, {
    prepare: ({ addressBookService }) =>
      vi
        .spyOn(addressBookService, 'getSearchResults')
        .mockRejectedValueOnce(new FailedRequest(0, ''))
        .mockResolvedValue({ status: 'SUCCESS', data: { contacts: [{ contact: { id: '1', name1: 'Osei' } }] } }),
  })
  onTestFinished(page.close)
  await type(page.root.querySelector('input')!, 'Osei')
  // The failed search left no entry to choose, so the button that appears is the one for trying
  // again.
  await vi.waitUntil(() => page.root.querySelector('button'))
  page.root.querySelector('button')!.click()
  await expect.poll(() => page.root.querySelector('li')?.textContent).toBe('Osei')
})

test('a delay is reported with its reason, its days and the comment', async () => {
  const close = vi.fn()
  const page = await showPage(ReportDelayDialog, {
    props: { parameters: { okButton: true }, close },
    prepare: ({ server }) =>
      vi.spyOn(server, 'send').mockResolvedValue({ data: [{ code: '3', value: 'Parts missing' }] }),
  })
  onTestFinished(page.close)
  const reason = page.field('Reason') as unknown as HTMLSelectElement
  // A select takes only a value that one of its options has, so the reasons must have arrived
  // first.
  await vi.waitUntil(() => [...reason.options].some(({ value }) => value === '3'))
  reason.value = '3'
  // Setting the value from a script fires no event, so the change is announced by hand.
  reason.dispatchEvent(new Event('change', { bubbles: true }))
  await type(page.field('Delay in days'), '4')
  await type(page.field('Comment'), 'Door comes on Monday')
  const send = page.root.querySelector<HTMLButtonElement>('.button--main')!
  // A click on a disabled button does nothing.
  await vi.waitUntil(() => !send.disabled)
  send.click()
  // The typed text '4' has to come back as the number 4.
  await expect
    .poll(() => close.mock.calls)
    .toEqual([[{ delayReason: { code: '3', value: 'Parts missing' }, delay: 4, delayComment: 'Door comes on Monday' }]])
})

test('a note is deleted after a yes, and no other', async () => {
  // Note 2 has the higher `created` and is expected on top, which makes note 1 the last one, whose
  // button is clicked below.
  const data = ['1', '2'].map((id) => ({ id, note: `Note ${id}`, created: id, created_by_id: 'anna' }))
  const remove = vi.fn(async (..._ids: string[]) => ({ status: 'SUCCESS' }) as const)
  const page = await showPage(CaseNotesDialog, {
    props: { caseId: 'C', caseNo: 'HH-1', close: () => {} },
    stored: { user: { id: 'anna' } },
    prepare({ caseService }) {
      vi.spyOn(caseService, 'getVehicleNotes').mockResolvedValue({ status: 'SUCCESS', data })
      vi.spyOn(caseService, 'deleteVehicleNote').mockImplementation(remove)
    },
  })
  onTestFinished(page.close)
  const texts = () => [...page.root.querySelectorAll('.note__text')].map(({ textContent }) => textContent)
  await expect.poll(texts).toEqual(['Note 2', 'Note 1'])
  // The cancelled round comes first: had it deleted anything, `remove` would show more than the
  // one call expected at the end.
  for (const answer of ['USER_CANCEL', 'USER_OK']) {
    page.root.querySelector<HTMLElement>('.note:last-of-type [aria-label="Delete the note"]')!.click()
    await page.dialogs.answer(answer)
  }
  await expect.poll(texts).toEqual(['Note 2'])
  expect(remove.mock.calls).toEqual([['C', '1']])
})

test('each contact of a party opens its own address', async () => {
  const contactTypes = [
    { name: 'Telefon', value: '0401' },
    { name: 'E-Mail', value: 'osei@x.example' },
  ]
  const page = await showPage(ParticipantContactsDialog, { props: { title: 'Osei', contactTypes, close: () => {} } })
  onTestFinished(page.close)
  // innerText breaks lines as the layout does, so its last line is the bare value.
  const links = [...page.root.querySelectorAll('a')].map(({ href, innerText }) => [href, innerText.split('\n').at(-1)])
  expect(links).toEqual([
    ['tel:0401', '0401'],
    ['mailto:osei@x.example', 'osei@x.example'],
  ])
})
