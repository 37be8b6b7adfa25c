/** The result tab of the part selection: rows are left out or taken over, and the total follows everywhere. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { calculate } from '../server/calculation/calculate.ts'
import { changeContract, findContract, listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * The phone test works on HH-4102 and the web test on HH-4090, so they share the server without
 * meeting each other's positions. Both follow the same path: prepare sets the positions, ticks are
 * made in the result tab, and amount and stored then tell what has reached the case.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** A new roof, which brings work on its rails, and a wheelhouse that may have to be replaced. */
function prepare(caseNumber: string) {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === caseNumber)!
  changeContract(store, id, (contract) => {
    contract.positions = [
      { lnr: 1, type: 1, processNumber: 8010, repairCode: 'E', constructionGroupKey: 8 },
      { lnr: 2, type: 1, processNumber: 4090, repairCode: 'R', withPart: true },
    ]
  })
  // Worked out from the stored positions at each call. It gives the new sum only once the ticks
  // are stored, so the tests wait for stored first.
  const amount = (name: 'net' | 'gross'): string =>
    calculate(findContract(store, id))[name].toLocaleString('de', { minimumFractionDigits: 2 })
  // Makes one short text of each position: type 1, number 8010 and code E give "1 8010E". The
  // order of the list is kept and compared too.
  const stored = () =>
    findContract(store, id).positions.map((own) => `${own.type} ${own.processNumber}${own.repairCode}`)
  return { amount, stored }
}

/**
 * On the phone the part selection sits in a frame and on the web in the page itself, so both kinds
 * are accepted.
 */
const totals = (page: Page | FrameLocator) => page.locator('#zidAdCalcResult .calcResultTotals')
const toolbarTotal = (page: Page | FrameLocator) => page.locator('#zidAdTbCalcResult')

test('on the phone the ticks go into the result, which a failure takes away, and into the case', async () => {
  const { amount, stored } = prepare('HH-4102')
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  // 0 when everything fits, otherwise the number of pixels that could only be reached by
  // scrolling. It runs in the browser and so can't use anything from outside its own body.
  const hiddenWidth = (bar: Element): number => bar.scrollWidth - bar.clientWidth
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await expect.poll(() => parts.locator('#zidAdViewToolbar > .zidAdScrollPanel').evaluate(hiddenWidth)).toBe(0)
  await parts.locator('#btnCalcResult').tap()
  await totals(parts).getByText(amount('gross')).waitFor()

  // "Calculation" stands last, so its tab is the open one when the rows are ticked below.
  for (const name of ['Protocol', 'Vehicle', 'Contract', 'Legend', 'Calculation']) {
    await parts.getByRole('tab', { name }).tap()
    const sideways = await parts
      .locator('.calcResultTabPanel:visible, #calcResultScroll:visible, #zidAdCalcResult .dataTables_zavScroll:visible')
      .evaluateAll((areas) => areas.filter((area) => area.scrollWidth > area.clientWidth).length)
    // The name is compared along with the count, so that a failure tells which tab is too wide.
    expect([name, sideways]).toEqual([name, 0])
  }

  await parts.locator('#deselwork8080A').tap()
  await parts.locator('#selPart4090').tap()
  system.control.disturb('getCalculationPreview', { kind: 'fail', status: 500, body: 'Out of order' })
  await parts.locator('#btnSave').tap()
  await parts.getByRole('button', { name: 'OK', exact: true }).tap()
  // After the failed preview neither the tab nor the toolbar may go on showing a sum that doesn't
  // fit the ticks.
  expect(await totals(parts).or(toolbarTotal(parts)).count()).toBe(0)
  await parts.locator('#zidAdExecuteCalculation').tap()
  const shown = await totals(parts).innerText()
  // Takes the first amount out of the toolbar's text, for instance "1.234,50" from "1.234,50 EUR",
  // so the words around it don't matter.
  expect(shown).toContain(/[\d.]+,\d\d/.exec(await toolbarTotal(parts).innerText())![0])
  // Once taken over, both rows are settled, and their boxes are no longer offered.
  expect(await parts.locator('#deselwork8080A, #selPart4090').count()).toBe(0)

  await parts.locator('#tblParts').getByRole('link', { name: '8010' }).tap()
  await parts.locator('#zidAdMainSvg [data-trans="Roof panel"]').first().waitFor()
  await parts.getByRole('button', { name: 'Done' }).tap()
  // The work left out is stored as type 4. The wheelhouse moves behind it, because its changed
  // position goes to the end of the list.
  await expect.poll(stored).toEqual(['1 8010E', '4 8080A', '1 4090E'])
  expect(shown).toContain(amount('gross'))
  await page.getByText(amount('gross')).first().waitFor()
})

test('on the web ticks outlive a new size of the window, and are saved by the button or by leaving the tab', async () => {
  const { amount, stored } = prepare('HH-4090')
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4090')
  await page.locator('#btnCalcResult').click()
  const tab = page.locator('#zidAdCalcResult')
  // count() below doesn't wait, so one of the two must be there before it is asked.
  await totals(page).or(tab.locator('#zidAdExecuteCalculation')).waitFor()
  if (await tab.locator('#zidAdExecuteCalculation').count()) await tab.locator('#zidAdExecuteCalculation').click()
  await tab.locator('#deselwork8080A').click()
  await page.setViewportSize({ width: 1400, height: 1000 })
  // Shows that the tab has been laid out anew for the larger window. Saving earlier wouldn't prove
  // that the tick outlives the change.
  await tab.locator('#calcResultNaviBig').waitFor()
  await page.locator('#btnSave').click()
  // Only the row left out has been added. The wheelhouse is still R, since its box hasn't been
  // ticked yet.
  await expect.poll(stored).toEqual(['1 8010E', '1 4090R', '4 8080A'])
  await totals(page).getByText(amount('net')).waitFor()

  await tab.locator('#selPart4090').click()
  // No save this time: leaving the tab has to store the tick by itself.
  await page.locator('#btnDamageScope').click()
  await expect.poll(stored).toEqual(['1 8010E', '4 8080A', '1 4090E'])
  await page.locator('#btnCalcResult').click()
  await totals(page).getByText(amount('net')).waitFor()
})
