/** The Italian edition on the phone: the insurers' times of a part, then bench and additional work in the result. */
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { changeContract, findContract, listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, openDevice, phone, startSystem } from './support.ts'

/**
 * Started at the top level instead of in `beforeAll`, because `store` is taken from it right away
 * as a constant that the helper and both tests use.
 */
const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** On a phone of its own: the drawing of the front door, on which nothing is marked yet. */
async function openFrontDoor() {
  // Both tests work on the same contract, so its positions are emptied on each call, before the
  // page loads it. Without this, the second test would find the work that the first one left on
  // the door. The `void` keeps the callback from returning the assigned array.
  const { id } = listContracts(store, 'periti-adige').find(({ name }) => name === 'BZ-0518')!
  changeContract(store, id, (contract) => void (contract.positions = []))
  const page = await (await openDevice(phone)).newPage()
  await page.goto(system.address)
  await page.getByLabel('E-mail').fill('carla@example.org')
  await page.getByLabel('Password').fill('test')
  for (const name of ['Sign in', 'Continue', 'Periti Adige']) await page.getByRole('button', { name }).click()
  await page.getByText('BZ-0518').first().tap()
  await page.locator('main').getByRole('button', { name: 'Calculation 1' }).first().tap()
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  // The part can be tapped only in the drawing of its group, so the group is chosen first.
  await parts.locator('#zidAdConstructionGroupsDropdown').tap()
  await parts.getByRole('button', { name: 'Front door', exact: true }).tap()
  await parts.locator('#zidAdMainSvg [data-trans="Front door"]').first().tap()
  return { id, page, parts }
}

test('times, bench and additional work reach the case and its total', async () => {
  const { id, page, parts } = await openFrontDoor()
  await parts.getByRole('button', { name: '* Front door' }).tap()
  await parts.getByRole('button', { name: 'Hard, Avg.', exact: true }).tap()
  // The difference between the two widths is what would have to be scrolled sideways; 0 means that
  // the dialog fits the narrow screen.
  expect(await parts.locator('#italiaRcDialog').evaluate((own) => own.scrollWidth - own.clientWidth)).toBe(0)
  await parts.locator('#detailInfoModalOk').tap()

  // A row may carry its name in an input or as plain text, so both are searched. The first
  // selector needs the name at the start of the `value` attribute.
  const row = (name: string) =>
    parts.locator(`#italiaPositions [value^="${name}"], #italiaPositions :text("${name}")`).first()
  await parts.locator('#btnCalcResult').tap()
  // Being in the document is enough here; the row need not be visible on the small screen.
  await row('Front door').waitFor({ state: 'attached' })
  await parts.locator('#zidAdItaliaWorkbench').tap()
  await parts.getByRole('radio', { name: 'Front' }).tap()
  await parts.locator('#btnWbOK').tap()
  await row('Straightening bench').waitFor({ state: 'attached' })
  await parts.locator('#zidAdItaliaAddWorkTimes').tap()
  await parts.getByRole('textbox', { name: 'Seal a seam' }).fill('3')
  await parts.locator('#btnEqOK').tap()
  await row('Seal a seam').waitFor({ state: 'attached' })
  await parts.getByRole('button', { name: 'Done' }).tap()

  const contract = () => findContract(store, id)
  // Each position becomes its repair code and its work level, or its time if it has no level: code
  // L with level 3avg gives "L 3avg". Sorting makes the order of saving irrelevant. The list must
  // match as a whole, so a position too many fails as well.
  await expect
    .poll(() =>
      contract()
        .positions.map((own) => `${own.repairCode} ${own.italiaWorkLevel ?? own.time}`)
        .toSorted(),
    )
    .toEqual(['A 1.5', 'A 3avg', 'I 3avg', 'L 3avg', 'N 2.5'])
  // Worked out only after the poll has found all positions, since an earlier sum would lack some
  // of them.
  const gross = calculate(contract()).gross.toLocaleString('de', { minimumFractionDigits: 2 })
  await page.getByText(gross).first().waitFor()
})

test('the list behind the times shows the work that was chosen there', async () => {
  const { parts } = await openFrontDoor()
  // The locator is evaluated anew at each poll, so the same constant serves for the state after
  // choosing and for the one after taking back.
  const replaced = parts.getByRole('checkbox', { name: 'Replace: Front door' }).first()
  const openDetails = async () => {
    await parts.getByRole('button', { name: 'More for this part' }).first().tap()
    await parts.getByText('Extended selection').tap()
  }
  await openDetails()
  await parts.getByRole('button', { name: 'Replace', exact: true }).first().tap()
  await parts.locator('#detailInfoModalOk').tap()
  await expect.poll(() => replaced.getAttribute('aria-checked')).toBe('true')

  // By way of the times to the ordinary selection, where the replacement is taken back.
  await openDetails()
  await parts.locator('#btnCalculateZAV').tap()
  // The check mark is part of the option's label. The selection therefore succeeds only if this
  // list, too, marks the replacement as chosen.
  await parts.locator('#zidAdExtSelRcDropdown').selectOption({ label: '✓ Replace' })
  // Tapping the title of work that is already chosen takes it back, and OK carries that over to
  // the checkbox outside.
  await parts.locator('.zidAdExtSelMainTitle', { hasText: 'Replace' }).tap()
  await parts.locator('#btnExtSelOK').tap()
  await expect.poll(() => replaced.getAttribute('aria-checked')).toBe('false')
})
