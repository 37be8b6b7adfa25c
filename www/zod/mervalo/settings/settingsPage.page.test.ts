/*
 * Draws the settings page in a browser from a small set of chapters and checks what it sends and
 * shows. The helper show builds the page afresh, and its answer function decides how each request
 * but a menu step is met. The cases then act through fields and buttons and compare the collected
 * requests, the error panel and the state of the fields. Entries and drawing are partly
 * asynchronous, hence the polling.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { listenForActions } from '../../global/actions.ts'
import { startPage } from '../../global/zavClass.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { componentName } from './page/state.ts'
import type { PageSettingValues } from './records.ts'
import { SettingsPageClass } from './settingsPage.ts'

/**
 * Takes whatever may follow "#" in a selector, so a descendant can be named too. Despite its type
 * it gives null for a missing element, by which one test sees that the dialog has closed.
 */
const field = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)!
const panelText = () => document.getElementById('summaryValidation')?.textContent ?? ''

/**
 * A value set from code fires no event, so one is sent by hand. It must bubble, because the page
 * listens on the form.
 */
function type(id: string, value: string): void {
  field(id).value = value
  field(id).dispatchEvent(new Event('input', { bubbles: true }))
}

const input = (id: string, more: object = {}) => ({ label: id, input: [{ id, name: id, ...more }] })
const box = (id: string, checked = false) => input(id, { type: 'checkbox', checked })
/**
 * Both options share one name, so that ticking one clears the other; id and value tell them apart.
 */
const source = (id: string, checked: boolean) =>
  input(id, { type: 'radio', name: 'optVatRateSource', value: id, checked })
const chapter = (id: string, ...rows: object[]) => ({ id, title: id, body: { chapterCol: { rows } } })

/**
 * Values in own replace single settings of the standard set, and login decides under whom entries
 * are kept.
 */
function show(own: Partial<PageSettingValues> = {}, answer: (fields: Fields) => unknown = () => ({}), login?: string) {
  // A menu step that is answered so leads nowhere.
  const requests = answeringPage((fields) => (fields.action === 'submit' ? outOfOrder() : answer(fields)))
  const general = [
    input('inputReprocurementLowerLimit', { value: '70,00' }),
    input('inputReprocurementHighLimit', { value: '100,00' }),
    source('optVatRateSourceZav', true),
    source('optVatRateSourceUser', false),
  ]
  const user = [
    chapter('user_zidAdPanel', box('chkShowCalculators', true), box('chkTooltipLeft', true)),
    chapter('user_partsPanel', box('chkShowSparePartSurcharge'), box('chkSparePartSurchargeSeparated', true)),
  ]
  const customer = [
    chapter('customer_generalPanel', ...general),
    chapter('customer_lacquerPanel'),
    chapter('customer_offLineClientPanel'),
  ]
  const country = { countryName: 'Germany', countryCode: 'D' }
  const settings = {
    isAdmin: true,
    lacquerMethodData: [{ ...country, lacquerMethod: 5, lacquerMethods: { 1: 'One', 5: 'Five' } }],
    vatData: [{ ...country, vatCurrent: 19, vatUser: 16 }],
    printHeaderContent: '<b>Head</b>',
    printFooterContent: '<p>Foot</p>',
    offLineClientZelkoraUrl: 'https://claims.example',
    optionsOfflineClientPollingTime: [{ key: 5, value: '5' }],
    offlineEventClaimClosed: true,
    ...own,
  }
  const tabs = [
    { id: 'user', desc: 'User', chapters: user },
    { id: 'customer', desc: 'Customer', chapters: customer },
  ]
  // A new body lets one test call show several times, as if the page were opened again.
  document.body.innerHTML = '<div id="main"><article></article></div>'
  const page = startPage(SettingsPageClass, {
    messages: zavInstance.messages,
    decimalSeparator: ',',
    thousandsSeparator: '.',
    licensedCountries: { 'D  ': 'Germany' },
    data: { title: 'Settings', tabs, settings, isCommunicationClientActive: true, infos: { login } },
  })
  listenForActions()
  page.render()
  return { page, requests, save: () => page.doSave(null, null, null, null, componentName) }
}

test('all tabs are saved at once; an emptied text is sent, and one that was not edited as it came', async () => {
  const { page, requests, save } = show()
  field('customerTab').click()
  await expect.poll(() => document.querySelectorAll('.jodit-wysiwyg').length).toBe(2)
  // The editors may tidy the markup they are given, and that alone must not count as a change.
  expect(page.formChanged).toBe(false)
  await userEvent.fill(document.querySelectorAll('.jodit-wysiwyg')[1]!, 'New foot')
  expect(page.formChanged).toBe(true)
  type('inputOffLineClientZelkoraUrl', '')
  await save()
  expect(requests[0]).toMatchObject({
    action: 'saveSettingData',
    isCommunicationClientActive: 'true',
    chkTooltipLeft: 'true',
    selLacquerMethod_D: '5',
    jtePrintHeader: '<b>Head</b>',
    jtePrintFooter: expect.stringContaining('New foot'),
    inputOffLineClientZelkoraUrl: '',
    chkOfflineEventClaimClosed: 'true',
    chkOfflineEventOtherEvents: 'false',
  })
  // Own VAT rates are disabled under the standard choice, so they are not sent. The polling time
  // is absent too, as nothing was chosen for it.
  expect(Object.keys(requests[0]!).filter((name) => /inpVat|Polling/.test(name))).toEqual([])
  expect(page.formChanged).toBe(false)
})

test('the server learns what the user has left alone; after a failed save a change still counts as one', async () => {
  // Only the first request fails; later ones get an empty answer.
  const answer = vi.fn<() => unknown>(() => ({})).mockImplementationOnce(outOfOrder)
  const { requests, save } = show({}, answer)
  type('inputReprocurementLowerLimit', '60')
  field('optVatRateSourceUser').click()
  await save().catch(() => {})
  await save()
  await save()
  // Over three saves, the changed names are missing from the list in the first, which fails, and
  // in the second; once that has succeeded, the third lists them as untouched.
  const untouched = requests.map((fields) => JSON.parse(fields.untouched!) as string[])
  for (const name of ['inputReprocurementLowerLimit', 'optVatRateSource', 'inpVatRateByUser_D'])
    expect([name, ...untouched.map((names) => names.includes(name))]).toEqual([name, false, false, true])
  expect(untouched[0]).toEqual(expect.arrayContaining(['selLacquerMethod_D', 'jtePrintHeader', 'chkTooltipLeft']))
  // Going back to the first choice is a change again, since the comparison is with the last save
  // and not with the page as drawn.
  field('optVatRateSourceZav').click()
  await save()
  expect(JSON.parse(requests.at(-1)!.untouched!)).not.toContain('optVatRateSource')
})

// The page starts with limits of 70 and 100, so a lower limit of 150 breaks their order. 199,5
// lies above the highest pair value of 199, and a VAT rate of 100 above 99.99.
test.each([
  ['inputReprocurementLowerLimit', '150', 'The limit for red must lie between'],
  ['inputReprocurementHighLimit', '199,5', 'The limit for red must lie between'],
  ['inputReprocurementLowerLimit', '', 'Enter the limit for yellow'],
  ['inpVatRateByUser_D', '100', 'Germany: enter a VAT rate'],
  ['inpVatRateByUser_D', '', 'Germany: enter a VAT rate'],
])('%s "%s" is not saved, and its tab is shown', async (id, value, text) => {
  const { requests, save } = show()
  // VAT rates are required only with this choice; for the rows about limits it makes no
  // difference.
  field('optVatRateSourceUser').click()
  type(id, value)
  expect(await save()).toBe(false)
  // Nothing was sent, and the company's tab has been opened although it wasn't the one shown.
  expect([requests, field('customer').hidden]).toEqual([[], false])
  expect(panelText()).toContain(text)
})

test('dependent options follow their boxes', () => {
  show()
  expect(field('chkTooltipLeft').disabled).toBe(false)
  const separated = field('chkSparePartSurchargeSeparated')
  // The page starts with the other box ticked, so this click has to clear and disable it; the
  // second click frees it again.
  field('chkShowSparePartSurcharge').click()
  expect([separated.checked, separated.disabled]).toEqual([false, true])
  field('chkShowSparePartSurcharge').click()
  expect(separated.disabled).toBe(false)
})

test('a locked chapter can’t be changed by a user who is no administrator', async () => {
  const { requests, save } = show({ isAdmin: false, customer_generalPanel: true })
  // The locked chapter has no enabled field with a name, and no chapter at all offers the switch.
  expect(document.querySelectorAll('#customer_generalPanel :enabled[name], .chapterBtnEditRight')).toHaveLength(0)
  await save()
  expect(requests[0]).toHaveProperty('selLacquerMethod_D')
  // The print header belongs to the locked chapter and is left out, whereas the paint method of an
  // open chapter is sent.
  expect(requests[0]).not.toHaveProperty('jtePrintHeader')
})

test('the edit right shows what the server has answered', async () => {
  const { requests } = show({ customer_lacquerPanel: true }, () => ({ state: false }))
  // The chapter starts as kept from others, so its button carries the Off class.
  const button = field('customer_lacquerPanel .chapterBtnEditRightOff')
  button.click()
  await expect.poll(() => button.className).toBe('chapterBtnEditRight chapterBtnEditRightOn')
  // The request tells the state before the click, as text; the answer false is what turns the
  // button on.
  expect(requests).toMatchObject([{ action: 'toggleEditRight', chapterId: 'customer_lacquerPanel', state: 'true' }])
})

test('leaving asks: an invalid form comes back, a failed save stays, a good one goes on', async () => {
  // An invalid form sends no request, so this failure meets the second attempt, the first with
  // valid entries.
  const answer = vi.fn<() => unknown>().mockImplementationOnce(outOfOrder)
  const { page, requests } = show({}, answer)
  const leave = () => page.menuClick({ post: true, target: 'outboxPage' })
  type('inputReprocurementLowerLimit', '')
  leave()
  field('dlgBtnOk').click()
  // The dialog is gone and the message about the field can be seen.
  await expect.poll(() => [field('dlgBtnOk'), panelText().includes('limit for yellow')]).toEqual([null, true])

  type('inputReprocurementLowerLimit', '12')
  leave()
  field('dlgBtnOk').click()
  await expect.poll(panelText).toContain('Out of order')
  await expect.poll(() => page.formChanged).toBe(true)
  // After the failed save the dialog is still open, so the same button can try again without a new
  // menu step.
  await userEvent.click(field('dlgBtnOk'))
  await expect
    .poll(() => requests.map(({ action }) => action))
    .toEqual(['saveSettingData', 'saveSettingData', 'submit'])
})

test('a wrong entry doesn’t hold the user who discards it', async () => {
  const { page, requests } = show()
  type('inputReprocurementLowerLimit', '')
  page.menuClick({ post: true, target: 'outboxPage' })
  // Discarding sends the menu step alone: no save comes before it, and the empty limit doesn't
  // stop it.
  field('dlgBtnCancel').click()
  await expect.poll(() => requests).toMatchObject([{ action: 'submit', target: 'outboxPage' }])
})

test('settings that were not saved come back after the tab was ended, to the same user', async () => {
  // Kept entries lie in sessionStorage and would otherwise turn up in later tests.
  onTestFinished(() => sessionStorage.clear())
  const open = (login: string, printFooterContent?: string) =>
    show({ ...(printFooterContent && { printFooterContent }) }, undefined, login)
  const entered = () => [
    field('inputReprocurementLowerLimit').value,
    field('inpVatRateByUser_D').value,
    field('jtePrintFooter').value,
  ]
  open('anna')
  type('inputReprocurementLowerLimit', '60')
  field('optVatRateSourceUser').click()
  type('inpVatRateByUser_D', '17')
  field('customerTab').click()
  await expect.poll(() => document.querySelectorAll('.jodit-wysiwyg').length).toBe(2)
  await userEvent.fill(document.querySelectorAll('.jodit-wysiwyg')[1]!, 'New foot')
  // Plays the end of the tab, after which the page is opened anew.
  dispatchEvent(new Event('pagehide'))
  // The values as the server gives them; the rate 16 is shown with two decimals.
  const before = ['70,00', '16,00', '<p>Foot</p>']
  open('ben')
  expect(entered()).toEqual(before)
  const { save, page, requests } = open('anna')
  // Entries come back as they were typed, so "17" is not formatted like a rate from the server.
  expect(entered()).toEqual(['60', '17', expect.stringContaining('New foot')])
  await expect.poll(panelText).toContain('Your entries from last time')
  expect(page.formChanged).toBe(true)
  await save()
  // The header was never edited, so it still counts as untouched after the restoring.
  expect(JSON.parse(requests[0]!.untouched!)).toContain('jtePrintHeader')
  dispatchEvent(new Event('pagehide'))
  open('anna')
  // The save has settled the kept entries, so the same user now sees the server's values, which
  // show gives unchanged.
  expect(entered()).toEqual(before)
})
