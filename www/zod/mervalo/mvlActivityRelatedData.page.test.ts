/*
 * Checks how the cost rates page saves and what keeps a user there: wrong rates, a refusal by the
 * server, rates changed elsewhere, an open question. Most tests start with `typing`, which
 * provides a validator, shows one wage of 100, types 120 over it and returns the list of requests
 * that the page sends. Provided modules are forgotten after each test, so no validator reaches the
 * next one. The later tests show the page several times to follow typed entries across a reload.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { forgetModules, provide } from '../modules.ts'
import { asksBeforeUnload } from '../testing/unloading.ts'
import { showWebPage } from '../testing/webPage.ts'
import { enter, field, setOf, showRates, type RatesPage } from './costrates/testing/ratesPage.ts'
import { pageClass as framed } from './graphicalActivityRelatedData.ts'
import { pageClass } from './mvlActivityRelatedData.ts'
import { formAsText } from './mvlActivityRelatedData/saving.ts'
import { page } from './mvlActivityRelatedData/types.ts'
import { ifrWidget } from './widget/ifrWidget.ts'

afterEach(forgetModules)

const wageId = 'LabourCostFactor_mechanicWage1'
const notice = () => document.getElementById('summaryValidation')?.textContent ?? ''

/**
 * The validator is provided before the page is shown, and its fixed answer decides whether a save
 * gets as far as a request.
 */
async function typing(options: RatesPage, { isValid = true } = {}) {
  provide('vehicleRepair.costRates.validator', { validate: () => isValid })
  const requests = await showRates({ LabourCostFactor: { mechanicWage1: { value: 100, mode: 1 } } }, options)
  enter(wageId, '120,00')
  return requests
}

test('a menu step saves the form first', async () => {
  const redirect = vi.fn()
  const requests = await typing({ data: { contextLnr: 7 }, members: { redirect } })
  page().ardMenuClick({ target: 'globalBack' })
  await expect.poll(() => redirect).toHaveBeenCalledOnce()
  // Compared as text, so order and types count: '120,00' has to become the number 120, and the
  // mode must survive.
  const factors = JSON.stringify({ LabourCostFactor: { mechanicWage1: { value: 120, mode: 1 } } })
  expect(requests).toMatchObject([{ componentName: 'rates', action: 'onSaveFactors', contextLnr: '7', factors }])
  expect(notice()).toContain('Saved')
})

test('a double tap asks once whether another paint method is meant, and the question names what will be missing', async () => {
  // The repeated part has to appear once in the question.
  const losses = { missingRates: ['Scaffolding'], partsAtOtherLevel: ['Front bumper', 'Front bumper'] }
  const methodChange = () => ({ before: 'Euro', now: 'AZT', ...losses, undo: vi.fn() })
  const redirect = vi.fn()
  const requests = await typing({ members: { redirect, methodChange } })
  // Both taps come before the page can react to the first one, so the second must neither open
  // another dialog nor send another request.
  for (let tap = 0; tap < 2; tap++) page().ardMenuClick({ target: 'globalBack' })
  await expect.poll(() => document.querySelector('dialog')).not.toBeNull()
  const dialogs = [...document.querySelectorAll('dialog')]
  expect([...dialogs[0]!.querySelectorAll('li')].map(({ textContent }) => textContent)).toEqual([
    'Scaffolding',
    'Front bumper',
  ])
  dialogs[0]!.querySelector<HTMLButtonElement>('.btn_ok')!.click()
  await expect.poll(() => redirect).toHaveBeenCalledOnce()
  expect([dialogs.length, requests.length]).toEqual([1, 1])
})

// The columns after the name: the validator's verdict, the server's answer, the number of requests
// and the expected notice. Wrong rates send nothing; a normal answer with an `exception` counts as
// a refusal just like a status of 423.
test.each([
  ['wrong', false, () => ({}), 0, /^$/],
  ['refused in the answer', true, () => ({ exception: 'Set locked' }), 1, /Set locked/],
  ['held by somebody else', true, () => new Response('Ben has it', { status: 423 }), 1, /Leave without saving/],
])('rates that are %s keep the user on the page', async (_, isValid, answer, sent, told) => {
  const redirect = vi.fn()
  const requests = await typing({ answer, members: { redirect } }, { isValid })
  page().ardMenuClick({ target: 'globalBack' })
  // The callback falls back to null when the step has ended; only then does it mean something that
  // `redirect` was not called.
  await expect.poll(() => page().menuCallback).toBeNull()
  expect([requests.length, redirect.mock.calls.length, field(wageId).value]).toEqual([sent, 0, '120,00'])
  expect([notice(), document.getElementById('failureNotice')]).toEqual([expect.stringMatching(told), null])
})

test('rates changed elsewhere hold only a user who has changed something, and only once', async () => {
  provide('vehicleRepair.costRates.validator', { validate: () => true })
  // Each save takes the next answer; the fourth finds the list empty and gets {}.
  const answers = [
    { isOutdated: true, ratesVersion: 'b' },
    { isOutdated: true, ratesVersion: 'b' },
    { ratesVersion: 'c' },
  ]
  const requests = await showRates(
    { LabourCostFactor: { mechanicWage1: { value: 100, mode: 1 } } },
    { data: { ratesVersion: 'a' }, answer: () => answers.shift() ?? {} },
  )
  // Makes the form count as unchanged, so the first outdated answer holds nobody.
  page().savedFactors = formAsText()
  await page().doSave()
  enter(wageId, '120,00')
  // Now there is an entry to lose: the save is refused, and the typed value stays in its field.
  await expect(page().doSave()).rejects.toThrow()
  expect([notice(), field(wageId).value]).toEqual([expect.stringContaining('changed elsewhere'), '120,00'])
  await page().doSave()
  await page().doSave()
  // The first two saves send 'a', as an outdated answer does not replace the version while nothing
  // is changed. The second one holds the user and takes over 'b', which lets the third through;
  // its answer brings 'c' for the fourth.
  expect(requests.map(({ ratesVersion }) => ratesVersion)).toEqual(['a', 'a', 'b', 'c'])
})

test.each([
  ['saved', true, false, 1],
  ['invalid', false, false, 0],
  ['notSaved', true, true, 0],
])('inside the part selection a save ends as %s, without a notice', async (outcome, isValid, withoutSave, sent) => {
  // The members of the framed page take the place of the usual ones, which is what keeps the
  // notice empty.
  const requests = await typing({ members: framed.members }, { isValid })
  const told: string[] = []
  const [saved, invalid, notSaved] = ['saved', 'invalid', 'notSaved'].map((name) => () => void told.push(name))
  // An invalid form rejects the save; settling it here lets the test go on to compare all
  // outcomes. Exactly one of the three callbacks may run, and leaving out the save still fulfils
  // the promise.
  const [{ status }] = await Promise.allSettled([
    page().doSave(null, null, saved, invalid, withoutSave, false, notSaved),
  ])
  expect([told, requests.length, status === 'fulfilled', notice()]).toEqual([[outcome], sent, isValid, ''])
})

test('a rate that the server cannot read is marked when the garages are opened', async () => {
  const validate = vi.fn(() => false)
  await typing({ answer: () => new Response('Unreadable', { status: 400 }) })
  // Replaces the validator that `typing` provided. While it finds a wrong rate, the server's
  // refusal is explained and the call ends quietly; once it finds none, the failure has to come
  // through.
  provide('vehicleRepair.costRates.validator', { validate })
  await page().openRepDb()
  expect(validate).toHaveBeenCalledOnce()
  validate.mockReturnValue(true)
  await expect(page().openRepDb()).rejects.toThrow('Unreadable')
})

test('the browser asks before rates are left that are typed and not saved', async () => {
  provide('vehicleRepair.costRates.validator', { validate: () => true })
  await showWebPage(pageClass, setOf({ LabourCostFactor: { mechanicWage1: { value: 100, mode: 1 } } }))
  expect(asksBeforeUnload()).toBe(false)
  enter(wageId, '120,00')
  expect(asksBeforeUnload()).toBe(true)
  await page().doSave()
  expect(asksBeforeUnload()).toBe(false)
})

test('a new frame takes the place of the one before', () => {
  const added = vi.fn()
  document.addEventListener('iframeAdded', (event) => added((event as CustomEvent).detail))
  // The second frame has the same id and replaces the first. The empty `cid` adds no frame and
  // fires no event, so 'b' stays and only two events are counted.
  for (const cid of ['a', 'b', '']) ifrWidget(document.body, { cid, src: `about:blank#${cid}`, iframeId: 'rates' })
  expect([...document.querySelectorAll('iframe')].map(({ src }) => src)).toEqual(['about:blank#b'])
  expect(added.mock.calls).toEqual([[['rates']], [['rates']]])
})

test('rates that were typed come back after the tab was ended, over those that others have saved, until they are saved', async () => {
  // Runs even if an expectation fails, so kept entries can't turn up in another test.
  onTestFinished(() => sessionStorage.clear())
  provide('vehicleRepair.costRates.validator', { validate: () => true })
  const wages = (...values: number[]) => {
    const [mechanicWage1, bodyWage1] = values.map((value) => ({ value, mode: 1 }))
    // The same contract each time, so that the entries of one showing belong to the next.
    const openContract = { id: '7', name: 'WEB-7', vehicle: '' }
    return { ...setOf({ LabourCostFactor: { mechanicWage1, bodyWage1 } }), openContract }
  }
  const shown = () => [wageId, 'LabourCostFactor_bodyWage1'].map((id) => field(id).value)
  await showWebPage(pageClass, wages(100, 100))
  enter(wageId, '120,00')
  // Showing the page again stands for the reopened tab. The typed 120 wins over the stored 100,
  // while the untouched wage takes the new 90; as nobody changed the typed wage, there is no
  // warning.
  await showWebPage(pageClass, wages(100, 90))
  expect([shown(), notice()]).toEqual([['120,00', '90,00'], expect.stringContaining('Your entries from last time')])
  expect(notice()).not.toContain('changed elsewhere')
  expect(asksBeforeUnload()).toBe(true)
  // Now the wage under the entry has gone from 100 to 110, so the user is told, but the entry
  // still wins.
  await showWebPage(pageClass, wages(110, 90))
  expect([shown(), notice()]).toEqual([['120,00', '90,00'], expect.stringContaining('changed elsewhere')])
  await page().doSave()
  // The save has ended the keeping of entries, so the server's 130 is shown again.
  await showWebPage(pageClass, wages(130, 90))
  expect([shown(), notice()]).toEqual([['130,00', '90,00'], ''])
  // An entry that is no number comes back as it was typed.
  enter(wageId, '12x')
  await showWebPage(pageClass, wages(130, 90))
  expect(shown()).toEqual(['12x', '90,00'])
})
