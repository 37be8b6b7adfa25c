/** The part selection in its frame, driven as the app drives it. The sources are served, since only they can be called from here. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { offlineService } from '../server/offlineService.ts'
import { accountOf } from '../server/offlineService/accounts.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import type * as Modules from '../www/zod/modules.ts'
import type * as Host from '../www/zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { closeBrowser, loadSource, openDevice, phone, startSystemOnSources } from './support.ts'

/**
 * These two variables live in the window of the app's page and not in the test's own process. The
 * declaration lets the functions that are sent to the page use them with types.
 */
declare global {
  interface Window {
    partSelection: Host.ZavMobilePartSelection
    /** What the app was told when the part selection closed. */
    closings: unknown[]
  }
}

/**
 * One server serves all tests here, and contract 1 on it keeps the position that the first test
 * adds. Each test opens a device of its own.
 */
let system: RunningServer
beforeAll(async () => {
  system = await startSystemOnSources()
  createContract(system.world.store, '1')
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Loads the app and lets it make the frame, as after every start of the device. */
async function startApp(page: Page): Promise<void> {
  // Loading the address again drops everything the page held in memory, including the list of
  // closings. What is still there afterwards was kept elsewhere.
  await page.goto(system.address)
  const host = await loadSource<typeof Host>(page, '/zod/zaziduvarureriv/mobile/initializeZidadOffline.ts')
  // The function runs in the browser and cannot see variables of the test. Account, paths and the
  // loaded module are therefore handed over as an argument.
  await page.evaluate(
    async ({ account, authURL, serviceURL, host: { initializeZidadOffline } }) => {
      window.partSelection = await initializeZidadOffline()
      window.closings = []
      // The values are taken out by name because initialize expects them one after another, where
      // an exchanged pair of strings would not be noticed by the types.
      const { customerNumber, customerLogin, password, interfacePartnerNumber, interfacePartnerSignature } = account
      window.partSelection.initialize(
        customerNumber,
        customerLogin,
        password,
        interfacePartnerNumber,
        interfacePartnerSignature,
        'de',
        'en',
        'gb',
        location.origin + authURL,
        location.origin + serviceURL,
        'pellucor',
        '',
      )
    },
    { account: accountOf(system.world.store, 'nordlicht'), ...offlineService, host },
  )
}

/**
 * Both callbacks write to the same list: success adds an array of all its arguments, failure adds
 * the word failed. A test can thus see which one was called and how often.
 */
const show = (page: Page): Promise<void> =>
  page.evaluate(() =>
    window.partSelection.showPartSelection(
      1,
      (...results) => window.closings.push(results),
      () => window.closings.push('failed'),
    ),
  )
const closings = (page: Page): Promise<unknown[]> => page.evaluate(() => window.closings)

test('work on a contract outlives the app and reaches the server', async () => {
  const page = await (await openDevice()).newPage()
  await startApp(page)
  const frame = page.frameLocator('#zidadIframe')
  // The contract has to be saved on the device before it can be shown. A later test leaves this
  // out and gets a failure.
  await page.evaluate(() => window.partSelection.saveContract(1))
  await show(page)
  await frame.locator('#zidAdZoneGraphics svg').first().waitFor()
  // The frame must cover the whole screen of the device, which is 1180 by 820 here.
  expect(await page.locator('#zidadIframe').boundingBox()).toMatchObject({ x: 0, y: 0, width: 1180, height: 820 })

  // A frame locator can only find elements. To run code inside the part selection the frame itself
  // is needed, and it is found by its address.
  const partSelection = page.frame({ url: /vorAzUveMobile/ })!
  const modules = await loadSource<typeof Modules>(partSelection, '/zod/modules.ts')
  await partSelection.evaluate(async ({ use }) => {
    // The position is added directly through the controller, without any dialog, so it exists only
    // in the part selection until something stores it.
    use('zod.controller.positionsController').addPosition({ type: 1, processNumber: 3010, repairCode: 'E' })
    // The user changes to another app, and the device ends this one.
    document.dispatchEvent(new Event('visibilitychange'))
    // The value read is not used. What matters is that the draft is asked for and awaited before
    // the app is started again.
    await use('zod.controller.mobileController').getGlobalData('draft')
  }, modules)

  // This second start does not save the contract again, so the position can only come from what
  // the device kept.
  await startApp(page)
  await show(page)
  await frame.locator('#zidAdZoneGraphics svg').first().waitFor()
  await page.evaluate(() => window.partSelection.closePartSelection(true))
  // The list must hold exactly one entry, made of the three arguments of the success callback. A
  // second call or a failure would make it longer.
  await expect.poll(() => closings(page)).toEqual([[true, false, []]])
  expect(await page.locator('#zidadIframe').isVisible()).toBe(false)
  // The position was added without an lnr, and on the server it has number 1.
  expect(findContract(system.world.store, 1).positions).toMatchObject([{ processNumber: 3010, lnr: 1 }])
})

test('no script runs that came into the frame as markup', async () => {
  const page = await (await openDevice()).newPage()
  await startApp(page)
  // The button would remove itself if its inline handler ran, leaving the body with no children
  // and the answer true. When the handler is refused, one child remains and the answer is false.
  const hasRun = await page.frame({ url: /vorAzUveMobile/ })!.evaluate(() => {
    document.body.innerHTML = '<button onclick="this.remove()"></button>'
    document.querySelector('button')!.click()
    return document.body.childElementCount === 0
  })
  expect(hasRun).toBe(false)
})

test('a contract that is not there gives the screen back', async () => {
  const page = await (await openDevice()).newPage()
  await startApp(page)
  // The device is new and saveContract was not called, so there is nothing to show. Failure must
  // be reported once, and the frame must not stay over the app.
  await show(page)
  await expect.poll(() => closings(page)).toEqual(['failed'])
  expect(await page.locator('#zidadIframe').isVisible()).toBe(false)
})

test('fingers zoom, move and choose in the drawing of a zone, however the phone is held', async () => {
  const device = await openDevice(phone)
  const page = await device.newPage()
  await startApp(page)
  await page.evaluate(() => window.partSelection.saveContract(1))
  await show(page)
  const frame = page.frameLocator('#zidadIframe')
  // The box is given in coordinates of the page, even for an element within a frame, so its centre
  // can be tapped with the touchscreen of the page.
  const wing = (await frame.locator('#zidAdZoneGraphics g[id$="004"]').first().boundingBox())!
  await page.touchscreen.tap(wing.x + wing.width / 2, wing.y + wing.height / 2)
  await frame.locator('#zidAdMainTitleText', { hasText: 'Front wing' }).waitFor()
  const drawing = frame.locator('#zidAdMainSvg > svg')
  // Widths on the screen can be fractions, so they are rounded before being compared with whole
  // numbers.
  const width = async (): Promise<number> => Math.round((await drawing.boundingBox())!.width)
  await expect.poll(width).toBe(378)

  // Playwright's touchscreen can only tap. Gestures with moving fingers are sent through the
  // DevTools protocol of Chromium.
  const hand = await device.newCDPSession(page)
  // A finger's id is its place in the list, so the same finger must keep its place from start to
  // move. No fingers at all, as at the end, means that all are lifted.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: [x: number, y: number][]) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map(([x, y], id) => ({ x, y, id })) })
  // The fingers start 60 pixels apart and end 120 apart. That is a factor of two, so the drawing
  // must grow from 378 to 756.
  await touch('touchStart', [160, 480], [220, 480])
  await touch('touchMove', [130, 480], [250, 480])
  await touch('touchEnd')
  await expect.poll(width).toBe(756)
  const before = (await drawing.boundingBox())!
  // One finger moves 50 pixels to the left, and the drawing must follow by just that much. The
  // starting place was measured after zooming, since zooming moves the edges too.
  await touch('touchStart', [200, 480])
  await touch('touchMove', [150, 480])
  await touch('touchEnd')
  await expect.poll(async () => (await drawing.boundingBox())!.x).toBe(before.x - 50)
  // Neither pinching nor dragging may count as a tap on a part, so no dialog may have opened.
  expect(await frame.getByRole('dialog').count()).toBe(0)

  // Width and height are exchanged, as when the phone is turned. The zoomed drawing of 756 must
  // shrink to fit again, and a tap on a part must still find it.
  await page.setViewportSize({ width: phone.height, height: phone.width })
  await expect.poll(width).toBeLessThan(400)
  await drawing.getByText('Wheelhouse').tap()
  await frame.getByRole('dialog').getByText('Wheelhouse').first().waitFor()
})

test('a part is found by its name, also without a connection, and what the car lacks is added by hand', async () => {
  const device = await openDevice(phone)
  const page = await device.newPage()
  await startApp(page)
  await page.evaluate(() => window.partSelection.saveContract(1))
  await show(page)
  const frame = page.frameLocator('#zidadIframe')
  // Goes the way through the search dialog: first the toolbar, then the button that opens the
  // dialog, then the kind, the text and Enter. Without a second argument it searches by name.
  const search = async (text: string, kind = 'Name'): Promise<void> => {
    await frame.locator('#zidAdMainSearchInput').click()
    await frame.locator('#zidAdSearchPanelDialog').click()
    await frame.getByLabel('Search by').selectOption(kind)
    await frame.getByLabel('Part to find').fill(text)
    await frame.getByLabel('Part to find').press('Enter')
  }
  // The keyboards of phones put a blank behind every word.
  await search('door handle ')
  await frame.getByRole('row', { name: 'Rear door' }).tap()
  await frame.getByRole('button', { name: 'Choose work' }).tap()
  await frame.getByRole('heading', { name: 'Door handle' }).waitFor()
  await frame.locator('#zidAdMainTitleText', { hasText: 'Rear door' }).waitFor()
  await frame.getByRole('button', { name: 'Cancel' }).tap()

  // Nothing in the car has this name. The searched text must be carried over to the manual
  // position, so that it need not be typed twice.
  await search('Roof box')
  await frame.getByRole('dialog').getByText('No part found').waitFor()
  await frame.getByRole('button', { name: 'Add manual position' }).tap()
  expect(await frame.getByLabel('Description').inputValue()).toBe('Roof box')
  await frame.getByRole('button', { name: 'Cancel' }).tap()

  await device.setOffline(true)
  // By number the search needs a connection. After the refusal the dialog keeps the number, so the
  // user can go on from there instead of starting over.
  await search('505 101', 'Part number')
  await frame.getByText('ETN search cannot be invoked in offline mode.').waitFor()
  await frame.getByRole('button', { name: 'OK', exact: true }).tap()
  expect(await frame.getByLabel('Part to find').inputValue()).toBe('505 101')
  await frame.getByLabel('Search by').selectOption('Name')
  await frame.getByLabel('Part to find').fill('tailgate')
  // More than one button can have this exact name, and the last one is used to start the search.
  // By name it must also work offline.
  await frame.getByRole('button', { name: 'Search', exact: true }).last().tap()
  await frame.getByRole('row', { name: 'Tailgate' }).first().waitFor()
})
