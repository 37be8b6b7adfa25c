/*
 * Mounts the contact list and the wage rates on a test page and uses them as a user would: typing,
 * leaving fields, pressing Enter and clicking buttons. What counts is what reaches the callbacks
 * and the model, and what the fields show afterwards. The contact tests also follow entries that
 * could not be stored, through the device storage and into a second page. The wage tests follow
 * the switch between one rate for a group and a rate for each level.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, provide, reactive, ref, shallowRef } from 'vue'
import type { ContactSlot } from '../entities/contacts.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { DeviceStorage } from '../shell/storageService.ts'
import ContactList from './ContactList.vue'
import QvCalculationWages from './QvCalculationWages.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'
import { entryKey } from './keptEntries.ts'
import { readOnlyKey } from './useEdit.ts'
import { finishEditing } from './useSaving.ts'

let page: TestPage
// Closes whichever page was opened last; a test that opens two has to close the first one itself.
afterEach(() => page.close())

test('contacts are edited in their list, which is stored after each change', async () => {
  const contacts = reactive([
    { name: 'Telefon', value: '089 1' },
    { name: 'Fax', value: '' },
  ])
  // Returns a copy of the list as it is at each call, because the list goes on changing. The
  // spread takes every contact out of its reactive proxy, which `structuredClone` would refuse.
  const patchFn = vi.fn(() => structuredClone(contacts.map((contact) => ({ ...contact }))))
  page = await showPage(defineComponent(() => () => h(ContactList, { contacts, type: 'ADDRESS', patchFn })))
  await type(page.field('Phone'), '089 2')
  await leave(page.field('Phone'))
  page.root.querySelector<HTMLButtonElement>('[aria-label="Remove Fax"]')!.click()

  const name = page.field('Add a contact')
  // A known kind, a name of the user's own, an address and a number. The address becomes the value
  // of the empty E-Mail row, while the number opens a new phone row, so four entries make three
  // rows.
  for (const text of ['E-mail', 'Secretary', 'jo@example.org', '0171 555-123']) {
    await type(name, text)
    name.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
    await nextTick()
    await nextTick()
    expect(name.value).toBe('')
  }
  // One call for the changed number, one for the removed fax and four for the entries.
  await vi.waitUntil(() => patchFn.mock.calls.length === 6)
  expect(patchFn.mock.results.at(-1)!.value).toEqual([
    { name: 'Telefon', value: '089 2' },
    { name: 'E-Mail', value: 'jo@example.org' },
    { name: 'Secretary', value: '' },
    { name: 'Telefon', value: '0171 555-123' },
  ])
})

test.each(['while the line is dead', 'when a colleague takes the case over'])(
  'a number that is typed where a contact is added %s comes back after a reload',
  async (when) => {
    // Both cases start with a dead line; only the second also locks the page while the user is
    // typing.
    const isLocked = ref(false)
    const sent: unknown[] = []
    let isDown = true
    const open = async (stored: DeviceStorage) => {
      const contacts = reactive<ContactSlot[]>([])
      // Fails as a request without an answer does, and otherwise notes a copy of the contacts that
      // were sent.
      async function patchFn(): Promise<void> {
        if (isDown) throw new FailedRequest(0, '')
        sent.push(contacts.map((contact) => ({ ...contact })))
      }
      const List = defineComponent(() => {
        // Handed over as a function, so that the list sees the lock change while it is open.
        provide(readOnlyKey, () => isLocked.value)
        return () => h(ContactList, { contacts, type: 'ADDRESS', idPrefix: 'party', patchFn })
      })
      page = await showPage(List, { stored })
    }
    await open({ user: { id: 'anna' } })
    const field = page.field('Add a contact')
    field.focus()
    await type(field, '0171 55')
    // Falls between two steps of typing, so the lock meets a field that has the focus and holds
    // half a number.
    isLocked.value = when.includes('colleague')
    await nextTick()
    await type(field, '0171 555-123')
    await finishEditing()
    expect(page.root.querySelector('.field--refused')?.textContent).toContain('Not saved')

    // The way through JSON leaves only what could really be stored, and cuts the ties to the
    // objects of the first page.
    const device = JSON.parse(JSON.stringify(page.services.storage.getStorage())) as DeviceStorage
    page.close()
    // The second page finds the line working and the case unlocked.
    isDown = isLocked.value = false
    await open(device)
    // Nothing is typed after the reload: the kept entry has to be sent by the page itself, at some
    // later moment.
    await expect.poll(() => sent.at(-1)).toEqual([{ name: 'Telefon', value: '0171 555-123' }])
  },
)

test('a number that still waits for the user’s decision keeps its row when another is added', async () => {
  // An entry from an earlier visit that must not be stored before the user has decided, since
  // `mustAsk` is set.
  const typed = { value: '0171 1', text: '0171 1', replaces: '089 1', at: Date.now(), mustAsk: true }
  const stored = { user: { id: 'anna' } }
  const key = entryKey(stored, '/', '|partyTelefon')
  const contacts = reactive<ContactSlot[]>([])
  const list = () => h(ContactList, { contacts, type: 'ADDRESS', idPrefix: 'party', patchFn: () => {} })
  page = await showPage(list, { stored: { ...stored, [key]: { label: 'Phone', typed, unanswered: [] } } })
  expect(page.field('Phone').value).toBe('0171 1')
  await type(page.field('Add a contact'), '040 555-123')
  await leave(page.field('Add a contact'))
  await finishEditing()
  // The first row exists but stays empty in the data, and the waiting number is shown only in its
  // field. The new number must therefore get a second row and not fill the first.
  expect(contacts.map(({ value }) => value)).toEqual(['', '040 555-123'])
  expect(page.field('Phone').value).toBe('0171 1')
})

// The rates 90 and 100 differ, so the groups open: three groups with three levels each and one
// field for dents make ten.
test('wage rates open with all levels when these differ, and are handed over one by one', async () => {
  const model = reactive<Record<string, unknown>>({ mechanic1: 90, mechanic2: 100, dents: 80 })
  const blur = vi.fn()
  page = await showPage(
    defineComponent(
      () => () => h(QvCalculationWages, { model, handlers: { blur }, metaData: 'case', autoExpand: true }),
    ),
  )
  const inputs = (): HTMLInputElement[] => [...page.root.querySelectorAll('input')]
  expect(inputs().map((input) => input.value)).toEqual(['90.00', '100.00', '', '', '', '', '', '', '', '80.00'])
  // The negative wage is refused and never reaches the handler; only 105 does.
  for (const wage of ['-5', '105']) {
    await type(inputs()[1]!, wage)
    await leave(inputs()[1]!)
  }
  expect([model.mechanic2, blur.mock.calls]).toEqual([105, [['mechanic2', 105, 'case']]])
  // Closes the levels, which leaves one field for each of the four groups.
  page.root.querySelector('button')!.click()
  await nextTick()
  expect(inputs()).toHaveLength(4)
  // The one rate that is shown holds for the whole group.
  await type(inputs()[0]!, '95')
  // The rate now goes out under the group's name, "mechanic", without the number of a level.
  await leave(inputs()[0]!)
  expect(blur).toHaveBeenLastCalledWith('mechanic', 95, 'case')
})

test('levels that the first calculation brings are shown, unless the user has chosen one rate for each group', async () => {
  // A shallow ref reacts only when its value is replaced, so each new calculation below is a new
  // object.
  const calculation = shallowRef({})
  page = await showPage(
    defineComponent(() => () => h(QvCalculationWages, { model: calculation.value, autoExpand: true })),
  )
  const inputs = () => page.root.querySelectorAll('input')
  expect(inputs()).toHaveLength(4)
  calculation.value = { carBody1: 124, carBody2: 132 }
  await nextTick()
  expect(inputs()).toHaveLength(10)
  // The click is the user's own choice. The next calculation differs in its levels again, but must
  // not open them.
  page.root.querySelector('button')!.click()
  calculation.value = { carBody1: 124, carBody2: 133 }
  await nextTick()
  expect(inputs()).toHaveLength(4)
})

test('a wage that was typed as one stays one when the others come in levels, so that its correction holds for all work', async () => {
  // Three equal rates are shown as one field.
  const calculation = shallowRef<Record<string, unknown>>({ carBody1: 117, carBody2: 117, carBody3: 117 })
  const blur = vi.fn()
  page = await showPage(
    defineComponent(
      () => () => h(QvCalculationWages, { model: calculation.value, handlers: { blur }, autoExpand: true }),
    ),
  )
  // Mechanic work now comes in two different rates. Its levels open, but body work keeps its
  // single field.
  calculation.value = { ...calculation.value, mechanic1: 118, mechanic2: 126 }
  await nextTick()
  const [first, ...others] = page.root.querySelectorAll<HTMLInputElement>('[aria-label^="Body work"]')
  expect(others).toEqual([])
  await type(first!, '')
  await leave(first!)
  // An emptied field is handed over as undefined, for the group and not just for its first level.
  expect(blur.mock.calls).toEqual([['carBody', undefined, undefined]])
  // The first click closes every group, so body work still has one field; the second opens them
  // and shows its three levels.
  for (const shown of [1, 3]) {
    page.root.querySelector('button')!.click()
    await nextTick()
    expect(page.root.querySelectorAll('[aria-label^="Body work"]')).toHaveLength(shown)
  }
})

test.each([
  ['stored', true],
  ['still to be added', false],
])('of a body shop that is %s no former rate stays behind the one that is shown', async (_, isStored) => {
  const shop = reactive<Record<string, unknown>>({ first: 80, second: 80, third: null })
  const blur = vi.fn(async () => {})
  // Names the members of the shop that hold the levels of each group. The other groups have none,
  // so the first field on the page belongs to mechanic work.
  const rates = { mechanic: ['first', 'second', 'third'], carbody: [], electric: [], dents: [] }
  page = await showPage(
    defineComponent(
      () => () => h(QvCalculationWages, { model: shop, rates, handlers: isStored ? { blur } : {}, autoExpand: true }),
    ),
  )
  const shown = page.root.querySelector('input')!
  await type(shown, '100')
  await leave(shown)
  // The handler is asynchronous, so the second rate may follow later than the first.
  await vi.waitUntil(() => shop.second === 100)
  // The rate without a value stays null; only levels that had a rate take the new one. A shop
  // still to be added changes in the same way, but without calls to a handler.
  expect(shop).toEqual({ first: 100, second: 100, third: null })
  expect(blur.mock.calls.map(([rate, value]: unknown[]) => [rate, value])).toEqual(
    isStored
      ? [
          ['first', 100],
          ['second', 100],
        ]
      : [],
  )
})
