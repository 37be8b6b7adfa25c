/** Hail damage in Austria and Switzerland: the calculation comes to what the panel has said. */
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

// The two countries differ in the fields of the panel and in how amounts are written: "3.545,74"
// against "1'994.66". The total is that of the contract before the dents are entered.
test.each([
  ['W-0311', 'alpenblick', 'Alpenblick Sachverständige', '#pressnumDents20', '#presshasAluminium', '3.545,74 EUR'],
  ['BI-0142', 'seeland', 'Seeland Fahrzeugexpertisen', '#dentNumberLess', '#alloyLM', "1'994.66 CHF"],
])('the dents on the roof of %s cost what the comparison said', async (name, client, company, count, box, total) => {
  const page = await signInOnWeb(system, { email: 'carla@example.org', company })
  // The list writes amounts as the contract's country does, as the contract itself then will.
  await page.getByRole('row').filter({ hasText: name }).getByText(total).waitFor()
  await openContract(page, name)
  await page.locator('#btnHailGraphics').click()
  await page.locator('#zidAdHailSvg [data-trans="Roof panel"]').first().click()
  await page.locator(count).fill('30')
  await page.locator(box).check()
  // Dropping all but the digits makes both ways of writing alike: "1.234,50" and "1'234.50" each
  // give 123450 cents. This needs two decimals in the panel.
  const cents = (await page.locator('#zidAdHailPress').filter({ hasText: /\d/ }).innerText()).replaceAll(/\D/g, '')
  await page.locator('#btnExtSelOK').click()

  // Fetches the contract again at each call and takes the labour of its hail lines alone, so other
  // positions don't disturb the comparison.
  const costsOfHail = () =>
    calculate(listContracts(system.world.store, client).find((contract) => contract.name === name)!)
      .lines.filter(({ block }) => block === 'hail')
      .map(({ labor }) => labor)
  // One line is expected, so a second hail line would fail the test as well.
  await expect.poll(costsOfHail).toEqual([Number(cents) / 100])
})
