/** The dialogs of a result: the app's preview with its risks, and another part in place of the maker's on the web. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { calculate } from '../server/calculation/calculate.ts'
import { changeContract, findContract, listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * Both tests share this server but work on different cases, HH-4102 and HH-4090, so neither finds
 * positions that the other has changed. Each calls prepare first, works the dialogs, and then
 * compares the page with what prepare's two functions read from the store.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** A new door, and a wheelhouse that may have to be replaced. */
function prepare(caseNumber: string) {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === caseNumber)!
  changeContract(store, id, (contract) => {
    // Replaces the whole list, so the expected sums don't depend on what the sample case held
    // before.
    contract.positions = [
      { lnr: 1, type: 1, processNumber: 5010, repairCode: 'E', constructionGroupKey: 5 },
      { lnr: 2, type: 1, processNumber: 4090, repairCode: 'R', withPart: true },
    ]
  })
  return {
    // Calculated anew from the stored positions at each call, so the moment of the call decides
    // which sum is expected. 1234.5 becomes "1.234,50". Only the minimum of decimals is set, so a
    // sum with a third decimal would show it.
    net: (): string => calculate(findContract(store, id)).net.toLocaleString('de', { minimumFractionDigits: 2 }),
    positions: () => findContract(store, id).positions,
  }
}

test('the preview takes a risk over, also after a failure, and shows the total of the toolbar, the result and the case', async () => {
  const { net, positions } = prepare('HH-4102')
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  const totals = parts.locator('#zidAdResultTable_SummaryTotals')
  await parts.getByRole('button', { name: 'More', exact: true }).tap()
  await parts.getByRole('menuitem', { name: 'Calculation preview' }).tap()
  await totals.getByText(net()).waitFor()

  await parts.getByRole('checkbox', { name: 'Wheelhouse left' }).tap()
  // Set before the recalculation below, which is the request that has to fail.
  system.control.disturb('getCalculationPreview', { kind: 'fail', status: 500, body: 'Out of order' })
  await parts.locator('#btnCalcPreviewRecalculate').tap()
  await parts.locator('#btnExtSelOK').tap()
  await parts.getByText('the new amounts are missing').waitFor()
  // The risk isn't ticked again. That the wheelhouse then appears among the parts shows that the
  // choice outlived the failure.
  await parts.locator('#btnCalcPreviewRecalculate').tap()
  await parts.locator('#zidAdResultTable_PartsCommon').getByText('Wheelhouse left').waitFor()
  // The texts are only collected here. They can't be compared yet, because the store still holds
  // the wheelhouse as a repair until "Done" is tapped.
  const shown = [await totals.innerText(), await parts.locator('#zidAdTbCalcResult').innerText()]

  await parts.locator('#zidAdResultTable_PartsCommon .dvn_5010').tap()
  await parts.locator('#zidAdMainSvg [data-trans^="Front door"]').first().waitFor()
  await parts.locator('#btnCalcResult').tap()
  shown.push(await parts.locator('#zidAdCalcResult .calcResultTotals').innerText())
  await parts.getByRole('button', { name: 'Done' }).tap()
  // The risk taken over turns 4090 from R into E in the case. Only after this wait does net()
  // below include the wheelhouse.
  await expect.poll(() => positions().map((own) => `${own.processNumber}${own.repairCode}`)).toEqual(['5010E', '4090E'])
  for (const text of shown) expect(text).toContain(net())
})

test('on the web a part number leads to other parts, and the maker’s own leads back', async () => {
  const { net, positions } = prepare('HH-4090')
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4090')
  await page.locator('#btnCalcResult').click()
  const tab = page.locator('#zidAdCalcResult')
  // Either the amounts or the button to calculate them appears. waitFor accepts a single match
  // only, so the two must not be there together. Without this wait the count below could be 0
  // simply because the tab is still loading.
  await tab.locator('.calcResultTotals, #zidAdExecuteCalculation').waitFor()
  if (await tab.locator('#zidAdExecuteCalculation').count()) await tab.locator('#zidAdExecuteCalculation').click()

  await tab.getByRole('link', { name: '505 101 00' }).click()
  await page.locator('#forPartTable').getByText('Rundkreis').click()
  await page.locator('#btnPartSearchOK').click()
  await expect
    .poll(() => positions()[0])
    .toMatchObject({ partNumber: 'RK-50510100', price: 336.6, partNumberOrigin: 4 })
  // net() is worked out once, when this line runs, so the poll above must have seen the new part
  // in the store first.
  await tab.locator('.calcResultTotals').getByText(net()).waitFor()

  await tab.getByRole('link', { name: 'RK-50510100' }).click()
  await page.getByRole('tab', { name: 'Search by number' }).click()
  // Typed with spaces, while the list of hits shows the same number without them.
  await page.locator('#searchPartNo').fill('505 101 00')
  await page.keyboard.press('Enter')
  await page.locator('#extSearchTable').getByText('50510100', { exact: true }).click()
  await page.locator('#price').press('Enter')
  // The store is read once on the next line, so the maker's number has to be back on the page
  // before.
  await tab.getByRole('link', { name: '505 101 00' }).waitFor()
  // An absent price and a null one count as the same here: the other part's 336.6 must be gone,
  // and the origin must be back from 4 to 0.
  expect([positions()[0]!.price ?? null, positions()[0]!.partNumberOrigin]).toEqual([null, 0])
  await tab.locator('.calcResultTotals').getByText(net()).waitFor()
})
