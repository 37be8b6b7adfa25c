/*
 * Opens the dialogs of the test app one by one and has axe look for violations while each is on
 * screen. The two tables hold functions that open a dialog, and their entries become the cases of
 * a single test; they differ in whether Escape must close the dialog and return the focus. The
 * cases share one page, so the hook clears away what a test leaves open.
 */
import { run } from 'axe-core'
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { startTestApp } from '../testing/startTestApp.ts'

const { messageService: messages, addressBookService, caseService, dialogs } = startTestApp()
vi.spyOn(caseService, 'getClientAssignees').mockResolvedValue({ resultCode: 'OK', settingsDataList: [] })
/**
 * Has the focus before each dialog opens, so there is a known element to which it must return.
 */
const opener = document.body.appendChild(Object.assign(document.createElement('button'), { textContent: 'Open' }))

const parameters = { title: 'Inspection', text: 'When?', format: 'DD.MM.YYYY' }
const options = [{ value: 'Alpine', selected: true }]
const closedByEscape: Record<string, () => Promise<unknown>> = {
  message: () => messages.error('Inspection', 'Failed', { status: 500, data: { message: 'Why' } }),
  links: () => messages.errorWithLinks('Inspection', 'See', [{ title: 'Manual', url: 'x' }]),
  question: () => messages.prompt('Inspection', 'Today?'),
  'first registration': () => messages.firstRegistrationDateDialog('Inspection', 'When?'),
  confirmation: () => messages.confirm('Inspection', 'Today?'),
  deletion: () => messages.confirmDelete(parameters),
  time: () => messages.selectDateTime(parameters),
  text: () => messages.openSimpleInputModal('Inspection', 'Name'),
  contacts: () => messages.participantContactsDialog({ title: 'Inspection', contactTypes: [] }),
}
/**
 * Escape is pressed here too, but nothing is expected of it; the hook dismisses the dialog if it
 * is still there.
 */
const toBeAnswered: Record<string, () => Promise<unknown>> = {
  list: () => messages.openCheckboxedOptionsDialog('Inspection', 'Who?', options, 'value', true),
  forwarding: () => messages.forwardCase('Inspection', '1'),
  refusal: () => messages.declineCase('Inspection', '1'),
  notes: () => messages.caseNotes({ caseId: '1', caseNo: 'HH-1' }),
  'address book': () => addressBookService.openSelectAddressModal().catch(() => {}),
}

const shown = () => document.querySelector<HTMLIonModalElement>('ion-modal.show-modal')

afterEach(async () => {
  await shown()?.dismiss()
  // The next test looks for its dialog by the same selector and could otherwise find this one.
  await vi.waitFor(() => expect(document.querySelector('ion-modal')).toBeNull())
})

test.each([...Object.entries(closedByEscape), ...Object.entries(toBeAnswered)])(
  'the dialog "%s" has a name, labels and readable texts, and gives the cursor back',
  async (name, open) => {
    opener.focus()
    open().catch(() => {})
    // The focus must be inside before the key is pressed, since keys go to the focused element.
    await vi.waitFor(() => expect(shown()?.contains(document.activeElement)).toBe(true))
    const { violations } = await run(document)
    // Turned into texts of rule and markup, so that a failure names the elements concerned.
    expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))).toEqual([])
    await userEvent.keyboard('{Escape}')
    if (name in toBeAnswered) return
    // Both are compared in one retried step, as the dialog may vanish and the focus return at
    // different moments.
    await vi.waitFor(() => expect([shown(), document.activeElement]).toEqual([null, opener]))
  },
)

test('a dialog that goes on to another record has the name of that one', async () => {
  const title = ref('Bonnet')
  void dialogs.open({ render: () => h('h2', title.value) })
  // The name is read from the element with the dialog role inside the modal's shadow root, where a
  // selector on the document does not reach.
  const name = () => shown()?.shadowRoot!.querySelector('[role="dialog"]')!.ariaLabel
  await expect.poll(name).toBe('Bonnet')
  title.value = 'Left side'
  await expect.poll(name).toBe('Left side')
})

test('a dialog above another darkens it', async () => {
  void toBeAnswered.refusal!()
  await vi.waitUntil(shown)
  void messages.error('Inspection', 'Failed')
  // Index 1 is undefined until the second modal is shown, and `waitUntil` goes on until it gets a
  // value.
  const upper = await vi.waitUntil(() => document.querySelectorAll<HTMLIonModalElement>('ion-modal.show-modal')[1])
  const backdrop = upper.shadowRoot!.querySelector('ion-backdrop')!
  await vi.waitFor(() => expect(Number(getComputedStyle(backdrop).opacity)).toBeGreaterThan(0.2))
  // The hook dismisses just one dialog, so the upper one has to go here.
  await upper.dismiss()
})
