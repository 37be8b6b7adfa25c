/** Who chooses other work for a part than at first pays for what is chosen in the end. */
import type { Page } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openContract, openPart, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Dialogs can lie above each other with the same button; the last one is the topmost.
 */
const confirm = (page: Page) => page.locator('#btnExtSelOK').last().click()

/** How a repair goes that a replacement has extended until then. */
const waysToGiveUpRepair: Record<string, (page: Page) => Promise<void>> = {
  // Takes the tick away where it was set, while the dialog of the part is still open.
  async 'its box'(page) {
    await page.locator('#vorAzUveRc5010I').click()
    await confirm(page)
  },
  // Shows the fields of the repair first and takes the tick away there.
  async 'the title of its fields'(page) {
    await page.locator('#zidAdLabelActRc5010I').click()
    await page.locator('#extSelselected').click()
    await confirm(page)
  },
  // Here the part is confirmed with both works, and the repair is deleted afterwards from the
  // list. So the contract has been saved once with the repair in it.
  async 'the list of the damage'(page) {
    await confirm(page)
    await page.locator('#btnDamageScope').click()
    await page.locator('#workPosTable tr', { hasText: '5010' }).first().getByRole('checkbox').click()
    await page.getByRole('button', { name: 'Delete', exact: true }).click()
  },
}

test('a replacement that extended a repair counts as soon as the repair is given up', async () => {
  // Each way gets its own contract, named after it, so that none starts with what another has
  // left. All exist before the sign-in.
  const ways = Object.entries(waysToGiveUpRepair).map(([way, giveUp], index) => {
    const { id } = createContract(store, String(index + 1), { name: way, profile: 'maker' })
    return { way, giveUp, costs: () => calculate(findContract(store, id)) }
  })
  const page = await signInOnWeb(system)
  for (const { way, giveUp, costs } of ways) {
    await goToPage(page, 'contractListPage')
    await openContract(page, way)
    await page.getByRole('button', { name: 'Front door', exact: true }).click()
    await openPart(page, 'Front door')
    await page.locator('#vorAzUveRc5010I').click()
    // The two hours belong to the repair and are typed before the replacement is ticked, so there
    // is something to give up.
    await page.locator('#extSelworkTimeHours').fill('2')
    await page.locator('#vorAzUveRc5010E').click()
    await giveUp(page)
    // Parts and hours are compared as a pair, so a contract that is only half recalculated does
    // not pass. The message names the way that failed.
    await expect.poll(() => [costs().parts, costs().hours], { message: way }).toEqual([612, 2.6])
  }
})

test('a finger on the name of a work shows that work, and ticks none beside it', async () => {
  createContract(store, '1', { name: 'By touch' })
  const page = await signInOnWeb(system)
  await openContract(page, 'By touch')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  await openPart(page, 'Front door')
  const name = page.locator('#zidAdActRc5010L .zidAdRcName')
  const { width, height } = (await name.boundingBox())!
  // Touches the name close to its upper and its lower edge: at a height of 20 pixels, at 2 and at
  // 18. There a neighbouring box could most easily catch the finger.
  for (const y of [2, height - 2]) {
    // Moves to another work first, so that the touch after it has to switch the display in both
    // rounds.
    await page.locator('#zidAdActRc5010I .zidAdRcName').tap()
    await name.tap({ position: { x: width / 2, y } })
    await page.locator('#zidAdActRc5010L.zidAdRcTabAct').waitFor()
    // Counts the ticked boxes of the whole page, not just the one beside the name.
    expect(await page.locator('.zidAdExtSelCheckbox[aria-checked="true"]').count()).toBe(0)
  }
})
