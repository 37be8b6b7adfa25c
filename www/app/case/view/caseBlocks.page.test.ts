/*
 * Mounts the blocks of the case view, and the page that holds them, in a test page and checks what
 * a user reads there and what his taps and chosen files set off. `show` serves the tests that need
 * a single canned server reply; the last two tests call `showPage` themselves, because one needs
 * routes of its own and the other needs replies that differ by resource. Spies are set in
 * `prepare` or on the returned `services`, and the tests then act on `root`. Where a result comes
 * only after a request or a render, the test waits or polls for it.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h, nextTick, ref, type Component } from 'vue'
import { entryKey, writeEntry } from '../../fields/keptEntries.ts'
import PhotoPicker from '../../media/store/PhotoPicker.vue'
import { showPage } from '../../testing/showPage.ts'
import CalculationList from './CalculationList.vue'
import CaseNotesDialog from './CaseNotesDialog.vue'
import CaseViewPage from './CaseViewPage.vue'
import KeptPages from './KeptPages.vue'
import PartyList from './PartyList.vue'
import PhotoStrip from './PhotoStrip.vue'
import SalvageList from './SalvageList.vue'

/**
 * Whatever the block requests gets the same `answer`, an empty object by default, because
 * `server.send` itself is stubbed. Closing is registered with `onTestFinished`, so it also happens
 * when an expectation throws.
 */
async function show(block: Component, props: object, answer: object = {}) {
  const page = await showPage(block, {
    props: { ...props },
    stored: { user: { id: 'anna' }, selectedApiDomain: location.host },
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue(answer),
  })
  onTestFinished(page.close)
  return page
}

test('a calculation shows what the claim comes to, or for a lost vehicle its repair cost, and each entry of its menu does what it says', async () => {
  const actions = { copyCalculation: vi.fn(), deleteCalculation: vi.fn(), setSelectedCalculation: vi.fn() }
  // The first claim (900) differs from its repair cost (1200), the second does not (700 and 700).
  // So only the first has a further label between currency and tax note, and only while the claim
  // is shown; with `costs_repair_gross` it reads 1200 and loses that label.
  const calculations = [
    { id: '1', displayname: 'First', result_claims_amount_gross: 900, result_costs_repair_gross: 1200 },
    { id: '2', displayname: 'Second', result_claims_amount_gross: 700, result_costs_repair_gross: 700 },
  ]
  const props = {
    calculations,
    selected: calculations[0],
    actions,
    canOpen: true,
    readOnly: false,
    isStored: false,
    caseId: 'case',
    currency: 'EUR',
    shownRepair: 'claims_amount_gross',
  }
  const { root, services } = await show(CalculationList, props)
  // Runs of white space, non-breaking spaces included, become one plain space, so the patterns
  // need not know how the amount is laid out. They also accept a point or a comma, as the locale
  // decides which one appears.
  const amountsIn = (list: HTMLElement): string[] =>
    [...list.querySelectorAll<HTMLElement>('.calculations__amount')].map(({ innerText }) =>
      innerText.replaceAll(/\s+/g, ' '),
    )
  const second = expect.stringMatching(/^700[.,]00 EUR Including tax$/)
  expect(amountsIn(root)).toEqual([expect.stringMatching(/^900[.,]00 EUR \D+ · Including tax$/), second])
  const ofLost = await show(CalculationList, { ...props, shownRepair: 'costs_repair_gross' })
  expect(amountsIn(ofLost.root)).toEqual([expect.stringMatching(/^1[.,]?200[.,]00 EUR Including tax$/), second])

  const sheet = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue()
  // Index 1 is the menu of the second calculation. Running each callback of the sheet must call
  // each action exactly once with nothing but the id '2'; a swapped or doubled entry would show in
  // `mock.calls`.
  root.querySelectorAll<HTMLElement>('[aria-label^="More about"]')[1]!.click()
  for (const { callback } of sheet.mock.lastCall![0]) callback?.()
  expect(sheet.mock.lastCall![0].map(({ text }) => text)).toEqual(['Use for the case', 'Copy', 'Delete'])
  for (const action of Object.values(actions)) expect(action.mock.calls).toEqual([['2']])
})

test('one tap calls a party on its mobile, another one writes to it', async () => {
  const contacts = [
    { name: 'phone', value: '040 1' },
    { name: 'mobile', value: '0171 2' },
    { name: 'email', value: 'jo@example.org' },
  ]
  const { root } = await show(PartyList, { parties: [{ id: '1', type_label: 'Owner', address: { contacts } }] })
  // The list is compared whole and in order: mail first, then the mobile. The landline is missing
  // from it, because a mobile number is there.
  expect([...root.querySelectorAll('a')].map(({ href }) => href)).toEqual(['mailto:jo@example.org', 'tel:0171 2'])
})

test('who has no page of the photos sees the tapped one large; chosen photos are handed on before the field is emptied', async () => {
  const PHOTO = ['1', '2', '3'].map((id) => ({
    envelope: { id, description: `Photo ${id}`, link: `/${id}` },
    isLoaded: true,
  }))
  const added: string[] = []
  const view = { mediaFiles: { PHOTO }, mediaFilesPreloaders: {}, caseSummary: {} }
  // The names are copied during the call. If the field were emptied before the list was handed on,
  // `added` would stay empty.
  const onAdd = (files: FileList) => added.push(...[...files].map(({ name }) => name))
  const { root, services } = await show(PhotoStrip, { view, readOnly: false, onAdd })
  const large = vi.spyOn(services.imageSlider, 'slideHasChanged')
  // The second photo is tapped, and the slider is told its zero-based index, 1.
  root.querySelector<HTMLElement>('[alt="Photo 2"]')!.click()
  expect(large.mock.lastCall).toEqual([1])

  const input = root.querySelector('input')!
  // A script can fill `input.files` only with a `FileList`, which `DataTransfer` provides. The
  // assignment fires no event, so `change` is dispatched by hand.
  const chosen = new DataTransfer()
  chosen.items.add(new File(['1'], 'door.jpg'))
  input.files = chosen.files
  input.dispatchEvent(new Event('change'))
  expect([added, input.value]).toEqual([['door.jpg'], ''])
})

test.each<[string, Component, string]>([
  ['the overview', PhotoStrip, 'onAdd'],
  ['a page of photos', PhotoPicker, 'onFiles'],
])('a photo is not lost when %s is built anew while it is taken', async (_, component, handler) => {
  const [isShown, take] = [ref(true), vi.fn()]
  const view = { mediaFiles: {}, mediaFilesPreloaders: {}, caseSummary: {} }
  // The wrapper reads `isShown` while rendering, so switching it removes the block but leaves the
  // page mounted. The handler's name comes from the table, since the two components call it
  // differently.
  const { root } = await show(
    () => (isShown.value ? h(component, { view, readOnly: false, [handler]: take }) : null),
    {},
  )
  const input = root.querySelector('input')!
  // After `nextTick` the block is gone, yet `input` still refers to its old field. That is the
  // state when a camera returns a photo to a block that was replaced meanwhile; the file must
  // reach `take` all the same, possibly a little later, hence `waitFor`.
  isShown.value = false
  await nextTick()
  const chosen = new DataTransfer()
  chosen.items.add(new File(['1'], 'door.jpg'))
  input.files = chosen.files
  input.dispatchEvent(new Event('change'))
  await vi.waitFor(() => expect(take).toHaveBeenCalledOnce())
})

test('a note goes only after a yes', async () => {
  // The index serves as id, so the notes are 0 and 1.
  const notes = ['Call the owner', 'Key is with the porter'].map((note, id) => ({ id, note, created_by_id: 'anna' }))
  const props = { caseId: 'case', caseNo: 'HH-1', close: vi.fn() }
  const { root, services, dialogs } = await show(CaseNotesDialog, props, { status: 'SUCCESS', data: notes })
  const remove = vi.spyOn(services.caseService, 'deleteVehicleNote')
  // Yields the list of buttons once both notes are rendered; until then the condition is false and
  // is tried again.
  const bins = await vi.waitUntil(() => {
    const found = root.querySelectorAll<HTMLElement>('[aria-label="Delete the note"]')
    return found.length === 2 && found
  })
  // The first bin is answered with a cancel, the second with a yes. The final check on `remove`
  // therefore allows one call, for note 1, and none for note 0.
  bins[0]!.click()
  await dialogs.answer('USER_CANCEL')
  bins[1]!.click()
  expect((await dialogs.answer('USER_OK')).text).toBe('Key is with the porter')
  await expect.poll(() => root.textContent).not.toContain('porter')
  expect(remove.mock.calls).toEqual([['case', 1]])
})

test('an offer that failed at a market does not look like one with bids', async () => {
  // One market for each state: `ct` has an answer, `cc` was only sent, and `wom` carries an error.
  // The error outweighs `wom_sent` and `wom_received`, so it reads 'Not sent'.
  const salvage = {
    ct_sent: true,
    ct_received: true,
    cc_sent: true,
    wom_sent: true,
    wom_received: true,
    wom_error: 'DOWN',
  }
  const { root } = await show(SalvageList, { salvage, currency: 'EUR' })
  const states = [...root.querySelectorAll('li span:last-child')].map(({ textContent }) => textContent.trim())
  expect(states).toEqual(['Bids received', 'Sent', 'Not sent'])
})

test('what no bidder knew is said once above the bids, and what one did not know beside his', async () => {
  // Both bids carry `other_repair_cost`, which therefore moves above the list as one remark. Only
  // the second has `other_earlier_damage`, so that stays beside it.
  const [first, second] = [900, 800].map((amount) => ({ amount, other_repair_cost: true }))
  const bids = [first, { ...second, other_earlier_damage: true }]
  const { root } = await show(SalvageList, { salvage: { bids }, currency: 'EUR' })
  const remarks = root.querySelectorAll('.salvage__common, .salvage small')
  expect([...remarks].map(({ textContent }) => textContent.trim())).toEqual([
    'All bids: For another repair cost',
    'For other earlier damage',
  ])
})

test('the overview names and opens the pages whose entries wait on the device, until they are sent', async () => {
  const typed = { value: '98', text: '98', replaces: '', at: 1 }
  const { root, services } = await showPage(KeptPages, {
    stored: { user: { id: 'anna' } },
    // Only the calculation page is permitted here. The routes must exist before the push, which
    // makes c1 the current case.
    async prepare({ caseService, navigation: { router } }) {
      vi.spyOn(caseService, 'showPageButton').mockImplementation((casePage) => casePage === 'calculation')
      for (const casePage of ['calculation', 'salvage'])
        router.addRoute({
          path: `/${casePage}/:caseId/:id?`,
          meta: { casePage, title: 'case.vehicle' },
          component: KeptPages,
        })
      await router.push('/salvage/c1')
    },
  })
  const stored = services.storage.getStorage()
  // `entry` is spread last, so it can replace `unanswered` or add `typed`. Writing `{}` leaves an
  // entry with nothing typed.
  const write = (page: string, entry: object) =>
    writeEntry(stored, entryKey(stored, page, '|field'), { label: 'Wage', unanswered: [], ...entry })
  // With the `g` flag `match` gives one item per mention, but null rather than an empty list when
  // there is none.
  const told = async () => {
    await nextTick()
    return root.textContent.match(/Wage: “98”/g)
  }
  // None of these three may be named: the first belongs to case c2, the second to a page that
  // `showPageButton` refuses, and the third has an unanswered value but nothing typed.
  write('/calculation/c2/1', { typed })
  write('/salvage/c1', { typed })
  write('/calculation/c1/1', { unanswered: [{ value: '98', at: 1 }] })
  expect(await told()).toBeNull()
  write('/calculation/c1/1', { typed })
  expect(await told()).toHaveLength(1)
  root.querySelector('button')!.click()
  await vi.waitFor(() => expect(services.navigation.router.currentRoute.value.path).toBe('/calculation/c1/1'))
  write('/calculation/c1/1', {})
  expect(await told()).toBeNull()
})

test.each([
  ['a new case', {}, 'vehicle', { steps: ['Identify the vehicle'], charts: 0 }],
  ['a new case for who has no page of the vehicle', {}, 'results', { steps: [], charts: 0 }],
  ['a valued vehicle', { vehicle_model: 'Alva' }, 'vehicle', { steps: [], charts: 1 }],
])('the overview of %s names the next step while there is one, and has no empty chart', async (...row) => {
  // `page` is the single page that `showPageButton` allows. That is why the second row, with the
  // same empty vehicle, offers no step.
  const [, vehicle_data, page, shown] = row
  const result = { valuation: { replacement_value_gross: shown.charts ? 9000 : null } }
  const casedata = { id: 'C', admin_data: {}, calculations: {}, vehicle_data, result }
  const { root, close } = await showPage(CaseViewPage, {
    stored: { user: { id: 'anna' }, selectedApiDomain: location.host },
    prepare({ caseService, navigation, server }) {
      vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
      vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true)
      vi.spyOn(caseService, 'showPageButton').mockImplementation((casePage) => casePage === page)
      // The file list is expected as an array; all other resources share one object that holds the
      // fields of several replies.
      vi.spyOn(server, 'send').mockImplementation(async (_, resource) =>
        resource === 'contentStoreVehicleFiles'
          ? []
          : ({ responseStatus: 200, settingsDataList: [], casedata } as object),
      )
    },
  })
  onTestFinished(close)
  // Waits for loaded content first, since a page still loading would also have no steps and no
  // charts.
  await expect.poll(() => root.textContent).toContain('Calculations')
  const steps = [...root.querySelectorAll('.button--main')].map(({ textContent }) => textContent.trim())
  expect({ steps, charts: root.querySelectorAll('.chart-container').length }).toEqual(shown)
})
