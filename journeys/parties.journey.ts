/*
 * Plays through the recording of the parties to a case on a phone and compares the result with the
 * server's store. The first test fills in an owner from a suggestion, breaks the connection to see
 * a change survive a reload, adds an insurer from the address book and deletes the owner again.
 * The second adds a body shop to a case that is already calculated and takes over its rates. Both
 * use the same server but different cases, so neither depends on what the other stored.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('owner and insurer are recorded, by a suggestion and from the address book, and show in the overview', async () => {
  const caseId = sampleCaseId(12)
  // Looks the case up at each call, so that a poll sees later changes and not the state at the
  // start.
  const stored = () => system.world.store.collection<CaseRecord>('case').get(caseId)!.participants.participants
  const page = await (await openDevice(phone)).newPage()
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  // Fields of a page that is hidden but still in the document can carry the same label; without
  // the filter Playwright would find several and refuse to act.
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${caseId}`)

  await tap('Parties')
  await field('Vehicle owner').check()
  await tap('OK')
  await tap(/Enter name and address/)
  // Typed before the suggestion is taken, to show below that choosing a contact fills the mobile
  // number and the full name but leaves this entry alone.
  await field('Phone').fill('040 123')
  await field('Name').fill('osei')
  await page.getByRole('option', { name: /Daniel.*Schanzenstraße 88/ }).click()
  await expect.poll(() => field('Mobile').inputValue()).toBe('+49 176 04069 330')
  expect([await field('Name').inputValue(), await field('Phone').inputValue()]).toEqual(['Daniel Osei', '040 123'])
  // A request carries a list of changes, so the lists are joined into one. Exactly two are
  // expected, the phone number and the chosen contact; the half-typed name must not be sent.
  const paths = system.control.received('caseParticipantsPatch').flatMap(({ body }) => body as { path: string }[])
  expect(paths.map(({ path }) => path)).toEqual(['address/contacts', 'contact_id'])

  await field('Title').selectOption('Company')
  await field('Country').selectOption('Austria')
  await field('Deducts input tax').selectOption('No')
  await field('Flags').selectOption('Regular customer')
  await expect
    .poll(() => stored()[0])
    .toMatchObject({
      gender: null,
      is_company: true,
      address: { country: { code: 'AT', value: 'Austria' } },
      tax_deduction: false,
      tags: { REGULAR: 'Regular customer' },
    })

  // Infinity keeps the connection broken for repeated tries too, until heal() is called. The town
  // can therefore reach the store only after that, out of what outlasted the reload.
  system.control.disturb('caseParticipantsPatch', { kind: 'break' }, Infinity)
  await field('Town').fill('Wien')
  await field('Town').blur()
  await page.getByText('The server could not be reached').waitFor()
  system.control.heal()
  await page.reload()
  await expect.poll(() => stored()[0]!.address.city).toBe('Wien')

  await tap('All')
  await tap('Add a party')
  await field('Insurance company').check()
  await tap('OK')
  await tap(/Enter name and address/)
  await tap('Take from the address book')
  await field('Search the address book').fill('birken')
  await tap(/Birkental VVaG/)
  await expect.poll(() => field('Street').inputValue()).toBe('Domshof')

  await page.goto(`${system.address}/inner/case/view/${caseId}`)
  await tap('Open Daniel Osei')
  await tap('More for this party')
  await tap('Delete the party')
  await tap('Delete')
  await page.getByRole('button', { name: /Birkental VVaG/ }).waitFor()
  // The owner was the first in the list; after the deletion the insurer is the only one left.
  expect(stored().map(({ name1 }) => name1)).toEqual(['Birkental VVaG'])
})

test('whoever names a body shop after the calculation takes its rates over, and goes on to calculate anew', async () => {
  const caseId = sampleCaseId(4)
  const page = await (await openDevice(phone)).newPage()
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-participants-data/${caseId}`)
  await tap('Add a party')
  await page.getByLabel('Body shop', { exact: true }).check()
  await tap('OK')
  await tap(/Enter name and address/)
  await tap('Take from the address book')
  await page.getByLabel('Search the address book').fill('weser')
  await tap(/Autohaus Wesermann/)
  await tap('Show the rates')
  await tap('Use these rates')
  // The existing result was calculated with other rates, and this notice is what leads the user on
  // to calculate anew.
  await page.getByText('Changed since this calculation: rates or options.').waitFor()
  await page.goBack()
  await page.getByRole('heading', { name: 'Autohaus Wesermann' }).waitFor()
})
