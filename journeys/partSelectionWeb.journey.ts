/** The part selection on a web page: every change goes to the application server at once. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { offlineAccount } from '../server/offlineService.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import type * as ZavClass from '../www/zod/global/zavClass.ts'
import type * as Markup from '../www/zod/global/markup.ts'
import type * as Areas from '../www/zod/lang/areas.ts'
import type * as Tables from '../www/zod/lang/tables.ts'
import type * as Main from '../www/zod/zaziduvarureriv/main.ts'
import type * as Panel from '../www/zod/zaziduvarureriv/panel/vorAzUve.ts'
import { closeBrowser, loadSource, openDevice, startSystemOnSources } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystemOnSources()))
beforeEach(() => {
  createContract(system.world.store, '1')
  system.control.requests.length = 0
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Begins a conversation as the maker's server does it for its own pages. */
async function logIn(): Promise<string> {
  const { interfacePartnerSignature: signature, customerNumber: custNumber, customerLogin: login } = offlineAccount
  const query = new URLSearchParams({ signature, custNumber, login, ZEX: '<az>1</az>' })
  const answer = await (await fetch(`${system.address}/web/post.external?${query}`)).text()
  return /cid=([\w-]+)/.exec(answer)![1]!
}

/** Opens the drawing of the front doors. */
async function openDoors(): Promise<Page> {
  const page = await (await openDevice()).newPage()
  await page.goto(`${system.address}/vorAzUveMobile.html`)
  const sources = {
    pages: await loadSource<typeof ZavClass>(page, '/zod/global/zavClass.ts'),
    markup: await loadSource<typeof Markup>(page, '/zod/global/markup.ts'),
    areas: await loadSource<typeof Areas>(page, '/zod/lang/areas.ts'),
    tables: await loadSource<typeof Tables>(page, '/zod/lang/tables.ts'),
    panel: await loadSource<typeof Panel>(page, '/zod/zaziduvarureriv/panel/vorAzUve.ts'),
    main: await loadSource<typeof Main>(page, '/zod/zaziduvarureriv/main.ts'),
    cid: await logIn(),
  }
  await page.evaluate(async ({ pages, markup, areas, tables, panel, main, cid }) => {
    const messages = tables.messageTable(areas.areas, 'en_GB')
    pages.startPage(pages.ZavClass, { messages, cid, serverBasePath: '/web/' })
    markup.setMarkup(document.getElementById('zod_container')!, panel.vorAzUve)
    await main.main.initialize()
  }, sources)
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  return page
}

const touchDoor = (page: Page): Promise<void> =>
  page.locator('#zidAdMainSvg').getByText('Front door', { exact: true }).click()
const tick = (page: Page, work: string): Promise<void> =>
  page
    .getByRole('checkbox', { name: `${work}: select` })
    .first()
    .click()
const confirm = (page: Page): Promise<void> => page.getByRole('button', { name: 'OK', exact: true }).click()

const stored = () =>
  findContract(system.world.store, 1).positions.map(({ repairCode, price }) => [repairCode, price ?? null])
const saves = () => system.control.received('saveAndRecalculate')

test('a new part is checked, saved and calculated by itself, and a further change waits for the answer', async () => {
  const page = await openDoors()
  system.control.disturb('saveAndRecalculate', { kind: 'delay', milliseconds: 1500 })
  await touchDoor(page)
  await tick(page, 'Replace')
  await confirm(page)
  // The dialog of the same part opens at once, and shows its data when they are saved.
  await touchDoor(page)
  await page.getByLabel('Price (EUR)').fill('1.234,5')
  await confirm(page)

  await expect.poll(stored).toEqual([['E', 1234.5]])
  expect(system.control.received('checkEquipmentForProcesses')).toHaveLength(1)
  expect(saves()).toHaveLength(2)
  await page.getByText(/^1\.\d{3},\d\d EUR$/).waitFor()
})

test('what the server could not save is kept, and goes with the next change', async () => {
  const page = await openDoors()
  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  await touchDoor(page)
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Out of order').waitFor()
  expect(stored()).toEqual([])

  await touchDoor(page)
  await tick(page, 'Remove and refit')
  await confirm(page)
  await expect.poll(stored).toEqual([
    ['E', null],
    ['A', null],
  ])
})

test('a part is found by its name in another language, and comes with its number and price', async () => {
  const page = await openDoors()
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await page.getByLabel('Part to find').fill('türgriff')
  await page.getByLabel('Part to find').press('Enter')
  await page.getByRole('row', { name: '505 107 00' }).click()
  await page.getByRole('button', { name: 'Add manual position' }).click()
  await page.getByRole('combobox', { name: 'Part number' }).click()
  await page.getByRole('option', { name: '505 107 01' }).click()
  expect(await page.getByLabel('Price (EUR)').inputValue()).toBe('72,30')
})
