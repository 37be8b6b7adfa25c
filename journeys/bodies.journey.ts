/*
 * Walks through the Bodies page of a van in a browser and compares what was entered with the
 * record in the server's store. The body comes first, then its equipment, then the auxiliary unit,
 * each step building on the one before. The last part cuts the connection for the unit, reloads
 * the page and expects the entry to arrive after all.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
// The void keeps the hook from returning anything, since vitest takes a function returned here for
// a clean-up.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a van gets a deep-freeze box with equipment and an aggregate', async () => {
  const van = sampleCaseId(5)
  const stored = () => system.world.store.collection<CaseRecord>('case').get(van)!.vehicle_data.vehicle_truck_bodies
  const page = await (await openDevice()).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Body and auxiliary unit share labels such as Manufacturer, so hidden fields are left out.
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  async function enter(label: string, text: string): Promise<void> {
    await field(label).first().fill(text)
    await field(label).first().blur()
  }
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-vehicle-data/${van}`)
  await page.getByRole('tab', { name: 'Bodies' }).click()

  await tap('Add body')
  await page.getByText('Unidentified body 1').waitFor()
  await field('Type of body').selectOption('Deep-freeze box')
  await field('Manufacturer').selectOption('Marnitz')
  await field('Submodel').selectOption('4.20 m, 8 pallets')
  await page.getByRole('heading', { name: 'Deep-freeze box, Marnitz, Kubus Frost, 4.20 m, 8 pallets' }).waitFor()
  await enter('First registration', '17.05.2022')

  await tap('Change descriptions')
  // The role tells this text field from the selection list with the same label.
  await page.getByRole('textbox', { name: 'Manufacturer' }).fill('Marnitz & Sons')
  await tap('OK')
  await page.getByRole('heading', { name: 'Marnitz & Sons' }).waitFor()

  await tap('Equipment (2)')
  await field('Side door').check()
  await page.getByRole('button', { name: 'Equipment (3)' }).waitFor()
  await tap('Additional equipment')
  await enter('Own entry', 'Meat rails')

  await tap('Auxiliary unit')
  await field('Manufacturer').selectOption('Isvind')
  await page.getByRole('button', { name: 'Change descriptions' }).waitFor()
  await field('Cooling').click()
  // The list must hold exactly one body, but inside it only the named fields are compared. The
  // date typed as 17.05.2022 is stored as 2022-05-17. The model was not entered here; only the
  // manufacturer was chosen.
  await expect.poll(stored).toMatchObject([
    {
      first_registration: '2022-05-17',
      equipment: { additional: [{ description: 'Meat rails' }] },
      aggregate: { locked: true, model: 'E-Cool 60', use_cooling: true },
    },
  ])

  // A date that the server did not get outlives a reload, and goes to the aggregate that it was typed for.
  system.control.disturb('vehicleBodyAggregate', { kind: 'break' }, Infinity)
  await enter('First registration', '01.02.2023')
  await page.getByText('Not saved').first().waitFor()
  system.control.heal()
  await page.reload()
  // Both objects have a first_registration, so the old date of the body is checked together with
  // the new one of the unit.
  await expect
    .poll(stored)
    .toMatchObject([{ first_registration: '2022-05-17', aggregate: { first_registration: '2023-02-01' } }])
})
