/*
 * Mounts the tyres screen with a faked case service and works it as a user would: typing, leaving
 * fields and pressing buttons. The show helper builds axle records, stubs the requests and waits
 * for the first heading. Tests then look at the drawn page, at the calls that reached the stubs,
 * or at both. Since saving and drawing go on after an entry, most results are polled for instead
 * of read once.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import type { AxleKind } from '../../case/caseService/vehicle.ts'
import { choose } from '../../testing/fillFields.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import RimChoice from './RimChoice.vue'
import type { Rim } from './rims.ts'
import { createTiresAPI, type TyreValidator } from './types.ts'
import TyresScreen from './TyresScreen.vue'

/**
 * Replaces Vitest's default of one second for polling, which a whole page drawn in a browser may
 * exceed.
 */
const patiently = { timeout: 15_000 }

async function show({
  axles = 2,
  isHungarian = false,
  ...props
}: Record<string, unknown> & { axles?: number; isHungarian?: boolean }) {
  // Numbers start at 1, while positions elsewhere start at 0. With a length of 0 the list is
  // empty, so a case without axles still gets its one spare wheel below.
  const listOf = (kind: AxleKind, length: number) =>
    Array.from({ length }, (_, index) => ({ kind, axle_number: index + 1 }))
  const content = {
    mounted: listOf('mounted', axles),
    unmounted: listOf('unmounted', axles),
    spare: listOf('spare', 1),
  }
  const case2 = reactive({ getId: () => 'C1', data: { vehicle_data: { vehicle_number_of_axles_total: axles } } })
  const page = await showPage(TyresScreen, {
    props: { case2, manufacturers: [], ...props },
    prepare: ({ caseService, hideForCountryService }) => {
      vi.spyOn(caseService, 'getAxles').mockResolvedValue({ resultCode: 'OK', responseStatus: 200, content })
      vi.spyOn(caseService, 'patchAxles').mockResolvedValue({ resultCode: 'OK', responseStatus: 200 })
      // Gives the same answer for whatever list of countries the screen asks about.
      vi.spyOn(hideForCountryService, 'countryIsPartOfList').mockReturnValue(isHungarian)
    },
  })
  // Registered before the first wait, so the page is closed even when that wait or the test fails.
  onTestFinished(() => page.close())
  await vi.waitUntil(() => page.root.querySelector('h2'), patiently)
  const all = <Found extends HTMLElement>(selector: string) => [...page.root.querySelectorAll<Found>(selector)]
  const buttons = (text: string) =>
    all<HTMLButtonElement>('button').filter((button) => button.textContent.includes(text))
  return { ...page, all, buttons }
}

test('the validator of another page marks set, axle and field, until the entry is made', async () => {
  const tiresAPI = createTiresAPI()
  // Before the screen has put in its own function, the API gives an empty object, hence the
  // optional steps.
  const hasPrice = () => tiresAPI.getTiresData().mounted?.[0]?.price !== undefined
  const validator: TyreValidator = {
    // Without a price, the mounted set and its axle at index 0 are invalid. Index 1 passes at
    // once, and so does every path outside the mounted set, so exactly two headings are expected
    // to be marked.
    isValid: (path, _recheck, options) =>
      !path.startsWith('tabs.tires.mounted') || options?.tireIdx === 1 || hasPrice(),
    isValidAxleTreadDepth: (kind, position, member) =>
      `${kind}/${position}/${member}` !== 'mounted/0/price' || hasPrice(),
  }
  const { all, field } = await show({ tiresAPI, getValidator: () => validator })
  expect(tiresAPI.dataLoaded).toBe(true)
  expect(all('h2:has(.tyres__missing)').map(({ textContent }) => textContent.trim())).toEqual([
    'Mounted tyres',
    'Axle 1',
  ])
  expect(all('.axle__missing')).toEqual([field('Price')])

  await type(field('Price'), '80')
  await leave(field('Price'))
  expect(all('.tyres__missing, .axle__missing')).toEqual([])
})

test('a closed axle shows its price, too, so that one which was not corrected with the others is seen', async () => {
  const { all, field } = await show({})
  // A heading without an axle and a price gives undefined, which join turns into nothing. That
  // makes the empty string below mean that no axle shows a price yet.
  const prices = () => all('h2').map(({ textContent }) => /Axle \d.*\d\.\d\d/.exec(textContent)?.[0])
  expect(prices().join('')).toBe('')
  await type(field('Price'), '310')
  await expect.poll(() => prices().filter(Boolean), patiently).toEqual([expect.stringMatching(/^Axle 1.*310\.00$/)])
})

test('a price that was typed for one size is questioned while another stands there', async () => {
  const { root, field } = await show({})
  const isQuestioned = () => root.textContent.includes('Entered for 205/55 R16')
  const enter = async (label: string, text: string) => {
    await type(field(label), text)
    await leave(field(label))
    return isQuestioned()
  }
  // The price of 79 is entered at the first size. The second adds only 91V and still counts as the
  // same size, 225/45 R17 raises the question, going back to the first size ends it, and the last
  // raises it again.
  const sizes = ['205/55 R16', '205/55 R16 91V', '225/45 R17', '205/55 R16', '225/45 R17']
  const [first, ...others] = sizes
  expect([await enter('Size', first!), await enter('Price', '79')]).toEqual([false, false])
  const found: boolean[] = []
  for (const size of others) found.push(await enter('Size', size))
  expect(found).toEqual([false, true, false, true])
  // Typing 7 first makes the following 79 a real change of the field. The price then belongs to
  // 225/45 R17, so nothing is questioned although the number is the same.
  await type(field('Price'), '7')
  expect(await enter('Price', '79'), 'typed once more').toBe(false)
})

test.each([
  [
    'a price that was corrected goes to the server before the next tyre, which brings its own',
    ['Price 80', 'Price 90', 'Tyre name Winter'],
  ],
  [
    'a price entered for a tyre that still waits goes after it, and stays',
    ['Price 80', 'Tyre name Winter', 'Price 90'],
  ],
])('%s', async (_name, entries) => {
  const { field, services } = await show({})
  const patch = vi.mocked(services.caseService.patchAxles)
  // Holds back the answer to every patch until all three entries are made, so the later ones have
  // to wait behind the first.
  const [answer, done] = [Promise.withResolvers<void>(), { resultCode: 'OK', responseStatus: 200 }]
  // Takes the first value from the operations as text: 80 as a number gives "80", and a title
  // gives its first word.
  const valueIn = (operations: unknown) => JSON.stringify(operations).match(/"value":"?(\w+)/)![1]
  patch.mockImplementation(async (_caseId, kind, axle_number, operations) => {
    await answer.promise
    // Only the answer for the tyre carries a price, 120, which competes with the 90 that the user
    // typed.
    return valueIn(operations) === 'Winter' ? { ...done, content: { kind, axle_number, price: 120 } } : done
  })
  for (const entry of entries) {
    // The first group is greedy, so the split is at the last space: "Tyre name Winter" gives "Tyre
    // name" and "Winter".
    const [, label, text] = entry.match(/(.+) (\w+)/)!
    await type(field(label!), text!)
    await leave(field(label!))
  }
  answer.resolve()
  const sent = () => patch.mock.calls.map(([, , , operations]) => valueIn(operations))
  await expect.poll(sent, patiently).toEqual(entries.map((entry) => entry.split(' ').at(-1)))
  // A price typed after the tyre must survive the 120 in the tyre's answer; one typed before it is
  // replaced.
  const price = entries.at(-1) === 'Price 90' ? '90.00' : '120.00'
  await expect.poll(() => field('Price').value, patiently).toBe(price)
})

test('a tread depth that no tyre has stays in its field with the reason, and is not stored', async () => {
  const { field, root, services } = await show({})
  const left = field('Left')
  await type(left, '65')
  await leave(left)
  expect([left.value, left.getAttribute('aria-invalid')]).toEqual(['65.0', 'true'])
  expect(root.textContent).toContain('At most 30')
  await type(left, '6.5')
  await leave(left)
  const sent = () => vi.mocked(services.caseService.patchAxles).mock.calls.map(([, , , operations]) => operations)
  // One call with one operation is expected, so a 65 that had been sent as well would make this
  // fail.
  await expect.poll(sent, patiently).toEqual([[expect.objectContaining({ value: 6.5 })]])
})

test('a disabled screen locks the mounted tyres only; the last axle has nothing to be copied to', async () => {
  const { all, buttons } = await show({ disabled: true })
  // In page order: two mounted axles, two unmounted ones and the spare wheel.
  expect(all<HTMLInputElement>('.tyre-title input').map(({ readOnly }) => readOnly)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
  // Two axles give one button per set, on the first axle. The mounted one is locked, the unmounted
  // one is not, and the single spare wheel has none.
  expect(buttons('Copy axle').map(({ disabled }) => disabled)).toEqual([true, false])
})

test('sizes are copied from the set that a button names to the one in which it stands', async () => {
  const { buttons, services } = await show({})
  const copy = vi.spyOn(services.caseService, 'copyAxleKind')
  copy.mockResolvedValue({ resultCode: 'OK', responseStatus: 200, content: [] })
  const copied = () => copy.mock.calls.map(([, from, to]) => `${from} > ${to}`)
  for (const [index, button] of [...buttons('Copy series sizes'), ...buttons('Copy mounted tyres')].entries()) {
    // The buttons rest while a copy is under way, and a click on a disabled button does nothing.
    await vi.waitUntil(() => !button.disabled, patiently)
    button.click()
    await expect.poll(copied, patiently).toHaveLength(index + 1)
  }
  expect(copied()).toEqual(['serial > mounted', 'serial > unmounted', 'mounted > unmounted'])
})

test('another kind of spare wheel brings the records that the server keeps for it', async () => {
  const { field, root, services } = await show({})
  const spare = [{ kind: 'spare', axle_number: 1, price: 77 }]
  vi.spyOn(services.server, 'send').mockResolvedValue({ resultCode: 'OK', responseStatus: 200 })
  // Replaced only after the first load, so 77.00 can appear only if the screen asks for the axles
  // again.
  vi.mocked(services.caseService.getAxles).mockResolvedValue({
    resultCode: 'OK',
    responseStatus: 200,
    content: { spare },
  } as never)
  await choose(field('Carried on board') as unknown as HTMLSelectElement, 1)
  await expect.poll(() => [...root.querySelectorAll('input')].map(({ value }) => value), patiently).toContain('77.00')
})

test('without axles nothing can be copied or cleared', async () => {
  const { buttons } = await show({ axles: 0 })
  // Comparing with a list of six also fails when buttons are absent, which a check of each found
  // button would let pass.
  expect([...buttons('Copy'), ...buttons('Clear')].map(({ disabled }) => disabled)).toEqual(Array(6).fill(true))
})

test('Hungary has no further tyres', async () => {
  // With no axles there are no axle headings, so the list holds just the headings of the sections.
  const { all } = await show({ axles: 0, isHungarian: true })
  expect(all('h2').map(({ textContent }) => textContent.trim())).toEqual(['General information', 'Mounted tyres'])
})

test('a rim that cannot be stored is switched off again, and the failure is told', async () => {
  // Reactive, so that the switch is drawn again when the selection is set back.
  const record = reactive({ selected: false })
  const rim: Rim = {
    getId: () => 501,
    getDescription: () => 'Alloy wheels',
    isSelected: () => record.selected,
    setSelected: (selected) => (record.selected = selected),
    // The value is part of the message, which shows below that switching on was what had been
    // tried.
    storeProperty: (_path, value) => Promise.reject(`Not stored: ${String(value)}`),
  }
  const page = await showPage(RimChoice, { props: { rims: [rim] } })
  onTestFinished(() => page.close())
  page.field('Alloy wheels').click()
  await expect.poll(() => page.failures, patiently).toEqual(['Not stored: true'])
  await expect.poll(() => page.field('Alloy wheels').ariaChecked, patiently).toBe('false')
})

test('only an axle with twin tyres has inner treads to be measured', async () => {
  const { all, field } = await show({})
  const labels = () => all('.axle__depths')[0]!.innerText
  // innerText leaves out what is not displayed, so labels that are merely hidden would not count.
  expect(labels()).not.toContain('inner')
  field('Twin tyres').click()
  await expect.poll(labels, patiently).toMatch(/Left, inner[^]*Right, inner/)
})
