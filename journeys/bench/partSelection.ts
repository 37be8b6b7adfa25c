/*
 * Measures the part selection with a large contract: opening, search, marks, dialog, wheel, pan,
 * zoom and result. createLargeContract has to put the contract into the store before
 * measurePartSelection runs. The steps share one page, and each relies on the screen that the one
 * before leaves, so their order matters. Most of the work happens inside the frame of the part
 * selection, with modules imported there by the paths in doors. At the end the wheel is measured
 * once more in a bare page for comparison.
 */
import { fileURLToPath } from 'node:url'
import type { Frame, JSHandle, Page } from 'playwright'
import type { RunningServer } from '../../server/app.ts'
import { offlineService } from '../../server/offlineService.ts'
import { accountOf, type CompanyAccount } from '../../server/offlineService/accounts.ts'
import { createContract } from '../../server/offlineService/contracts.ts'
import { largeCarKey, sampleCar } from '../../server/sampleCar/sampleCar.ts'
import type { Store } from '../../server/store.ts'
import type * as Modules from '../../www/zod/modules.ts'
import type { ZavMobilePartSelection } from '../../www/zod/zaziduvarureriv/mobile/zavMobilePartSelection.ts'
import type { Doors } from './build.ts'
import { note } from './figures.ts'
import { framesPerSecond, newDevice, reaction, wheelFrameTime, type Finger, type Gesture } from './timing.ts'

const contractId = 990_000

/** A contract for the large car, with all of its positions in the largest drawing. */
export function createLargeContract(store: Store): void {
  const { parts } = sampleCar('en', 'large').groups['1']!
  // The numbers run from 1 without gaps, so the count of positions is also the last number given:
  // 300 positions end with lnr 300.
  const positions = parts.slice(0, 300).map(({ dvnLeft }, index) => ({
    lnr: index + 1,
    type: 1 as const,
    processNumber: dvnLeft!,
    repairCode: 'E' as const,
    constructionGroupKey: 1,
  }))
  createContract(store, String(contractId), { vehicleKey: largeCarKey, positions, lastNumber: positions.length })
}

/** Starts the part selection as the app does. */
const start = (page: Page, { host }: Doors, account: CompanyAccount): Promise<JSHandle<ZavMobilePartSelection>> =>
  page.evaluateHandle(
    async ({ account, authURL, serviceURL, path }) => {
      // This function runs in the browser and can't see the variables of this module, so the path
      // comes in as an argument.
      const { initializeZidadOffline } = (await import(path)) as {
        initializeZidadOffline(): Promise<ZavMobilePartSelection>
      }
      const partSelection = await initializeZidadOffline()
      partSelection.initialize(
        account.customerNumber,
        account.customerLogin,
        account.password,
        account.interfacePartnerNumber,
        account.interfacePartnerSignature,
        'de',
        'en',
        'gb',
        location.origin + authURL,
        location.origin + serviceURL,
        'pellucor',
        '',
      )
      // The object stays in the page and the caller gets a handle to it. A reload makes that
      // handle useless, so the part selection has to be started again after one.
      return partSelection
    },
    { account, ...offlineService, path: host },
  )

/** The middle of a part that is not covered there by another one. */
const findPart = (frame: Frame): Promise<Finger> =>
  frame.evaluate(() => {
    for (const shape of document.querySelectorAll('#zidAdMainSvg polygon[pointer-events]')) {
      const { x: left, y: top, width, height } = shape.getBoundingClientRect()
      const [x, y] = [left + width / 2, top + height / 2]
      // Gives the topmost element at that point. A part that is covered there, or whose shape
      // leaves out the middle of its box, is passed over. A box from 100 with a width of 40 is
      // tried at 120.
      if (document.elementFromPoint(x, y) === shape) return { x, y }
    }
    throw new Error('No part can be tapped')
  })

/** Draws the marks of all positions after there were none. */
const drawMarks = (frame: Frame, { modules }: Doors): Promise<number> =>
  frame.evaluate(async (path) => {
    const { load, use } = (await import(path)) as typeof Modules
    const positions = await load('zod.model.positionsData')
    const viewer = use('zod.presenter.groupGraphics').svgHelper!
    const { getSelectedProcessNumbers } = positions
    // For one update the model reports no positions, so that the timed update has to draw every
    // mark anew.
    positions.getSelectedProcessNumbers = () => []
    viewer.updateHighlights()
    positions.getSelectedProcessNumbers = getSelectedProcessNumbers
    // Lets the browser draw the cleared state first, so that this work doesn't fall into the
    // measured time.
    await window.painted('#zidAdMainSvg')
    const from = performance.now()
    viewer.updateHighlights()
    // Covers the call itself, not the drawing of the frame after it.
    return performance.now() - from
  }, modules)

/** From the server's answer to the result on the screen. */
const drawResult = (frame: Frame, { modules }: Doors): Promise<number> =>
  frame.evaluate(async (path) => {
    const tab = ((await import(path)) as typeof Modules).use('zod.presenter.calcResult')
    const { updateCalcPreview } = tab
    return new Promise<number>((resolve) => {
      // The clock starts when the page calls this method and not at the click, which leaves out
      // the wait for the calculation. The original is called without its object, so it must not
      // need `this`. Later calls still draw, but the promise is settled by then.
      tab.updateCalcPreview = () => {
        const from = performance.now()
        updateCalcPreview()
        resolve(window.painted('#tblParts').then((end) => end - from))
      }
      document.getElementById('btnCalcResult')!.click()
    })
  }, modules)

/** The first search of the page, in all groups, for a word that some 300 parts have in their names. */
async function searchParts(frame: Frame): Promise<number> {
  // After a tap here, one on the button so soon would be dropped as the second half of a double tap.
  await frame.locator('#zidAdMainSearchInput').focus()
  await frame.locator('#zidAdSearchPanelText').pressSequentially('door', { delay: 150 })
  const search = () => frame.locator('#zidAdSearchPanelBtn').tap()
  const time = await reaction(frame, search, '#zidAdSearchAllGrps tr[data-rowid]')
  await frame.locator('#zidAdSearchPanelText').press('Escape')
  return time
}

const middle = { x: 590, y: 450 }
/**
 * Two full turns on a circle with a radius of 200 pixels: part 0 is at (790, 450), part 0.125 at
 * (590, 650), and part 0.5 is back at the start.
 */
const drag: Gesture = (part) => [
  { x: middle.x + 200 * Math.cos(4 * Math.PI * part), y: middle.y + 200 * Math.sin(4 * Math.PI * part) },
]
const pinch: Gesture = (part) => {
  // Closes from 400 to 100 pixels on each side at half the way and opens again: part 0 gives
  // fingers at x 190 and 990, part 0.5 at 490 and 690.
  const distance = 100 + 300 * Math.abs(1 - 2 * part)
  return [-distance, distance].map((side) => ({ x: middle.x + side, y: middle.y }))
}

/** What the wheel is measured against: the same drawing in an empty page, zoomed by a common library. */
async function measureBarePage(): Promise<void> {
  const device = await newDevice()
  const page = await device.newPage()
  const style = 'body { margin: 0 } svg { display: block; width: 100vw; height: 100vh }'
  await page.setContent(`<style>${style}</style>${sampleCar('en', 'large').groups['1']!.graphics}`)
  await page.addScriptTag({ path: fileURLToPath(import.meta.resolve('svg-pan-zoom/dist/svg-pan-zoom.min.js')) })
  // Has to follow both the drawing and the library, since the call looks for the svg at once.
  await page.addScriptTag({ content: "svgPanZoom('svg')" })
  // The first drawing of the shapes must be over, or it would count as a slow frame of the wheel.
  await page.evaluate(() => window.painted('svg'))
  note('bareWheel', await wheelFrameTime(page, middle))
  await device.close()
}

export async function measurePartSelection({ address, world }: RunningServer, doors: Doors): Promise<void> {
  const account = accountOf(world.store, 'nordlicht')
  const device = await newDevice()
  const page = await device.newPage()
  await page.goto(address)
  await (await start(page, doors, account)).evaluate((partSelection, id) => partSelection.saveContract(id), contractId)
  // Drops what the page holds in memory, so that the opening below starts from the contract stored
  // on the device.
  await page.reload()
  const partSelection = await start(page, doors, account)
  const frame = page.frame({ url: /vorAzUveMobile/ })!
  const open = partSelection.evaluate(async (api, id) => {
    const from = performance.now()
    api.showPartSelection(id)
    // Waits with the frame's own function, since the selector has to be searched in its document.
    // The time that it returns counts from the start of the frame, so both ends are read from the
    // clock of the outer page instead.
    await document.querySelector<HTMLIFrameElement>('#zidadIframe')!.contentWindow!.painted('#zidAdZoneGraphics svg')
    return performance.now() - from
  }, contractId)
  note('open', await open)
  note('search', await searchParts(frame))

  await frame.getByRole('button', { name: 'Front bumper', exact: true }).tap()
  await frame.locator('#zidAdMainSvg [data-selection=S]').first().waitFor()
  note('marks', await drawMarks(frame, doors))

  // One search is enough for all four taps, because the steps that move the drawing come later.
  // The point is measured within the frame but tapped in the page, so the frame has to begin at
  // the page's top left corner.
  const part = await findPart(frame)
  for (let time = 0; time < 4; time++) {
    note('dialog', await reaction(frame, () => page.touchscreen.tap(part.x, part.y), 'dialog[open]'))
    await frame.getByRole('button', { name: 'Cancel' }).tap()
    // A dialog that is still there would end the next measurement at once.
    await frame.locator('dialog').waitFor({ state: 'detached' })
  }

  note('wheel', await wheelFrameTime(page, middle))
  // The wheel leaves the drawing at some zoom; fitting it and going in three steps gives the pan a
  // fixed start.
  await frame.getByRole('button', { name: 'Fit to screen' }).tap()
  for (let step = 0; step < 3; step++) await frame.getByRole('button', { name: 'Zoom in' }).tap()
  note('pan', await framesPerSecond(page, drag))
  note('zoom', await framesPerSecond(page, pinch))
  note('result', await drawResult(frame, doors))
  await device.close()
  await measureBarePage()
}
