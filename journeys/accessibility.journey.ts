/** Who uses a screen reader, a keyboard or large contrast finds names, labels and readable texts on every page. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/samples/buildCase.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const checker = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')
// The part selection is a page inside the page: its panels are no landmarks, and columns of buttons need no title.
const options = { iframes: false, rules: { region: { enabled: false }, 'empty-table-header': { enabled: false } } }

/** Looks at the page, or at the part selection when that covers it. What is still fading in gets another look. */
async function expectNoFaults(page: Page, where: string): Promise<void> {
  const frame = (await page.locator('#zidadIframe').isVisible()) ? page.frame({ url: /vorAzUveMobile/ })! : page
  await frame.evaluate(checker)
  const findFaults = async (): Promise<string[]> => {
    const { violations } = await frame.evaluate<AxeResults>(`axe.run(document, ${JSON.stringify(options)})`)
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  }
  await expect.poll(findFaults, { message: where }).toEqual([])
}

test.each([
  ['phone', phone],
  ['tablet', tablet],
])('on a %s', async (_, size) => {
  const page = await (await openDevice(size)).newPage()
  await page.goto(system.address)
  await page.getByLabel('E-mail').waitFor()
  await expectNoFaults(page, 'sign-in')
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').waitFor()
  await expectNoFaults(page, 'dashboard')
  for (const path of ['settings', 'support', 'information', `case/edit-admin-data/${sampleCaseId(1)}`]) {
    await page.goto(`${system.address}/inner/${path}`)
    await page.locator('main > *').first().waitFor()
    await expectNoFaults(page, path)
  }

  await page.getByRole('button', { name: 'Menu' }).click()
  await expectNoFaults(page, 'menu')
  await page.keyboard.press('Escape')
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Menu')

  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(1)}`)
  const calculation = page.locator('main').getByRole('button', { name: 'Calculation 1' }).first()
  await calculation.waitFor()
  await expectNoFaults(page, 'case')
  await calculation.click()
  await page.getByText('3.514,76').first().waitFor()
  await expectNoFaults(page, 'calculation')

  await page.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await expectNoFaults(page, 'zones')
  if (size === phone) await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.locator('#zidAdMainSvg [data-trans="Front door"]').click()
  await parts
    .getByRole('dialog')
    .getByRole(size === phone ? 'button' : 'checkbox', { name: 'Replace' })
    .first()
    .click()
  await expectNoFaults(page, 'part')
  await parts.getByRole('button', { name: 'OK', exact: true }).click()
  await parts.getByRole('button', { name: 'Damage', exact: true }).click()
  await parts.getByRole('heading', { name: 'Spare parts' }).waitFor()
  await expectNoFaults(page, 'damage list')
})
