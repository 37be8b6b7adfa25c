/** Amounts, times and distances that are typed in another notation than the field's own reach the server as they were meant. */
import type { Locator } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract, listContracts } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import type { ServerClient } from '../server/samples/users.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'
import { goToPage, openContract, openPart, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => {
  system = await startSystem()
  // The contract must exist before the tests run, as they look it up by its name.
  createContract(system.world.store, '1', { name: 'German contract' })
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** With the keys, so that all that listens to them has its say. */
async function type(field: Locator, text: string): Promise<void> {
  await field.fill('')
  await field.pressSequentially(text)
  await field.blur()
}

// Both rows mean the same numbers: 1234.5 for wage and price, 41280 for the mileage and 1.5 hours.
// So "1,234.50 €" has its decimals after the point and "1 234,50 €" after the comma, "41.280" has
// a thousands separator, and "1:30" is one and a half hours.
test.each([
  ['German contract', { wage: '1,234.50 €', mileage: '41.280', price: '1 234,50 €', time: '1:30' }],
  ['WEB-101', { wage: "1'234,50", mileage: '41 280', price: 'CHF 1234,5', time: '1,5 h' }],
])('on the web, in the contract %s', async (name, typed) => {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find((contract) => contract.name === name)!
  const page = await signInOnWeb(system)
  await openContract(page, name, 'activityRelatedDataPage')
  await type(page.getByLabel('Bodywork, Level 1'), typed.wage)
  await goToPage(page, 'contractOpeningPage')
  await type(page.locator('#txtKilometer'), typed.mileage)
  await goToPage(page, 'graphicalPartSelectionPage')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  await openPart(page, 'Front door')
  await page.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await type(page.getByLabel(/^Price, net \(/).first(), typed.price)
  await type(page.locator('[id$="workTimeHours"]').first(), typed.time)
  await page.getByRole('button', { name: 'OK', exact: true }).click()

  const stored = () => findContract(store, id)
  // The part was added last, so it is the last position. It is also the last to be saved, so once
  // it is there the mileage and the wage from the earlier pages are checked without waiting.
  await expect.poll(() => stored().positions.at(-1)).toMatchObject({ price: 1234.5, time: 1.5 })
  expect(stored().vehicleDetails.mileage).toBe(41_280)
  expect(stored().costRateFactors.LabourCostFactor!.bodyWage1).toMatchObject({ value: 1234.5 })
})

test.each([
  ['DE', '41.280 km'],
  ['CH', '41,280'],
  ['GB', '41,280'],
])('in the app, with the numbers of %s', async (country, mileage) => {
  const { store } = system.world
  // The country is set before the sign-in, so that the app loads with its notation.
  store.collection<ServerClient>('client').update('nordlicht', (client) => (client.locale!.country = country))
  const caseId = sampleCaseId(2)
  const page = await (await openDevice()).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-vehicle-data/${caseId}`)
  await page.getByRole('tab', { name: 'Mileage', exact: true }).click()
  // The rows share one case, which holds 41280 after the first of them. Typing 7 in between gives
  // the field a different number to change from.
  await type(page.locator('#vehicle_mileage'), '7')
  await type(page.locator('#vehicle_mileage'), mileage)
  // Searches all values of the vehicle and not one named field. Number makes "41280" and 41280
  // equal, and other texts become NaN, which doesn't match.
  const stored = () => Object.values(store.collection<CaseRecord>('case').get(caseId)!.vehicle_data)
  await expect.poll(() => stored().map(Number)).toContain(41_280)
})
