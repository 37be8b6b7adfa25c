/** Parts are optimised, ordered by file, and the partner's prices come into the calculation. */
import { readFile } from 'node:fs/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { optimisedCostsOf } from '../server/calculation/optimisation.ts'
import { findContract, listContracts } from '../server/offlineService/contracts.ts'
import { workbookType } from '../server/web/partners/workbook.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test("the exported order comes back with the partner's prices; alternatives make a result of their own", async () => {
  const { store } = system.world
  // Each name becomes a function that reads the contract afresh, because its result changes during
  // the test. The id is looked up only once.
  const [ordered, optimised] = ['WEB-106', 'WEB-108'].map((name) => {
    const { id } = listContracts(store, 'nordlicht').find((own) => own.name === name)!
    return () => findContract(store, id)
  })
  // Writes an amount as the page does, so that it can be searched for in the text: 1234.5 becomes
  // 1.234,50.
  const written = (amount: number) => amount.toLocaleString('de', { minimumFractionDigits: 2 })
  const page = await signInOnWeb(system)
  const shown = () => page.locator('#calculationResultChapter').textContent()
  // Taken as a plain number before the order is sent, to compare with the result after the import.
  const before = ordered!().result!.gross

  await openContract(page, 'WEB-106', 'calculationResultPage')
  await page.locator('#btnOrders').click()
  await page.locator('#obPartnersSelect').selectOption({ label: 'Karosserieteile Oltmann' })
  // Listening for the download and clicking start together; a listener set after the click could
  // miss it.
  const [download] = await Promise.all([page.waitForEvent('download'), page.locator('#obSendBtn').click()])
  const name = download.suggestedFilename()
  expect(name).toBe(`${ordered!().orders[0]!.number}_export.xlsx`)
  await page.locator('#obOrderListTable input').check()
  await page.locator('#obStatusBtn').click()
  await page.getByRole('row').filter({ hasText: 'Answered' }).getByRole('checkbox').check()
  await page.locator('#obOpenBtn').click()
  await page.locator('#obFetchBtn').click()
  // The exported file is handed back unchanged and under its own name, in the place of the
  // partner's answer.
  const buffer = await readFile(await download.path())
  await page.locator('#obImportFile').setInputFiles({ name, mimeType: workbookType, buffer })
  await page.locator('#oImportOkBtn').click()
  await page.locator('#obCalculateBtn').click()
  await page.locator('#obMessageOkBtn').click()
  await expect.poll(() => ordered!().result!.gross).toBeLessThan(before)
  // The poll before has seen the lower amount in the store, so the text searched for here is made
  // from the new result and not the old one.
  await expect.poll(shown).toContain(written(ordered!().result!.gross))

  await page.locator('#menu_contractListPage').click()
  // Makes sure that the list is the current page before the next contract is looked for in it.
  await page.locator('#menu_contractListPage[aria-current]').waitFor()
  await openContract(page, 'WEB-108', 'calculationResultPage')
  await page.locator('#btnOptimize').click()
  await page.locator('#dlgBtnOk').click()
  await page.locator('#spoDlgBtnOk').click()
  await page.locator('#spoDialog').waitFor({ state: 'detached' })
  expect(optimised!().chosenAlternatives!.length).toBeGreaterThan(1)
  // The expected amount is worked out from the alternatives stored with the contract, not read
  // from its ordinary result.
  await expect.poll(shown).toContain(written(optimisedCostsOf(optimised!())!.gross))
})
