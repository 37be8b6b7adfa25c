/** The images of a contract beside the drawing, and the comment on a part. */
import type { Page } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { findContract } from '../server/offlineService/contracts.ts'
import { imagesIn } from '../server/offlineService/images.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/**
 * Awaited while the module loads, so the constants below can use the running server at once.
 */
const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Reads the image's part numbers from the store at each call, so it can be polled.
 */
const partsOf = (id: string) => imagesIn(store).get(id)!.dvns
/**
 * Playwright gives null for an element that isn't visible, so callers need the panel to be shown.
 */
const boxOf = async (page: Page, id: string) => (await page.locator(`#${id}`).boundingBox())!
/**
 * The drawing may hold several shapes of this name, and a click needs exactly one.
 */
const bumper = (page: Page) => page.locator('#zidAdMainSvg [data-trans="Front bumper cover"]').first()

/** What still arrives lays the panels out anew, also under the hand that moves a divider. It then takes it again. */
async function dragUntil(page: Page, divider: string, panel: string, side: 'width' | 'height', size: number) {
  // Width is changed along x and height along y.
  const start = side === 'width' ? 'x' : 'y'
  await expect
    .poll(async () => {
      // Hovering waits until the divider stands still and can be reached by the mouse.
      await page.locator(`#${divider}`).hover({ position: { x: 3, y: 3 } })
      const [bar, box] = [await boxOf(page, divider), await boxOf(page, panel)]
      // A panel before the divider grows when the divider moves forward, one behind it when it
      // moves back. From 300 to 220, a panel on the left gives -80 and one on the right +80. At
      // the wanted size the way is 0.
      const way = (size - box[side]) * (box[start] < bar[start] ? 1 : -1)
      const target = { x: bar.x + 3, y: bar.y + 3 }
      await page.mouse.move(target.x, target.y)
      // The target starts at the point where the divider is held, so the 3 pixels of the grip
      // don't add to the way.
      target[start] += way
      await page.mouse.down()
      // Several steps give the page move events in between, as a hand does.
      await page.mouse.move(target.x, target.y, { steps: 3 })
      await page.mouse.up()
      // The size is measured afresh after letting go. If a new layout has changed it meanwhile,
      // the poll drags once more by what is then missing.
      return (await boxOf(page, panel))[side]
    })
    .toBe(size)
}

test('an image is looked at and assigned in three ways, and a part gets a comment', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-108')
  const panel = page.locator('#zidAdImageAssign')
  await page.locator('#imgGalleryCard124').click()
  await panel.getByRole('button', { name: 'Choose marked parts' }).click()
  await page.getByRole('dialog').getByRole('row', { name: 'Front bumper cover' }).getByRole('checkbox').click()
  await page.locator('#btnQuickSelOK').click()
  // This click waits for the assigned part to show in the panel, and the store is then read
  // without a poll.
  await panel.getByRole('button', { name: '1010 Front bumper cover' }).click()
  expect(partsOf('124')).toEqual([1010])
  await bumper(page).waitFor()

  await page.locator('#imgGalleryCard123').click()
  await panel.getByRole('button', { name: 'Choose in the drawing' }).click()
  await bumper(page).click()
  await page.locator('#zidAdGraphicToolbar').getByRole('button', { name: 'OK' }).click()
  await page.locator('#btnQuickSelOK').click()
  // Part 4010 was assigned before and must stay; the one chosen in the drawing is put behind it.
  await expect.poll(() => partsOf('123')).toEqual([4010, 1010])

  // With Shift, the click opens the details of the part, with images and comment at their side.
  await bumper(page).click({ modifiers: ['Shift'] })
  await page.locator('#zidAdOpenImgsLeft').click()
  const card = page.locator('#zidAdExtSelGallery #imgGalleryCard122')
  await card.click()
  await page.getByRole('menuitem', { name: 'Assigned to this part' }).click()
  // The card leaves the list of this part, while the image itself stays in the store with no
  // parts.
  await card.waitFor({ state: 'detached' })
  expect(partsOf('122')).toEqual([])

  await page.locator('#zidAdOpenCommentLeft').click()
  // The line break is sent as the Enter key, which must start a new line and not confirm the
  // dialog.
  await page.locator('#zidAdExtSelCommentText').pressSequentially('Torn\nClips too')
  system.control.disturb('saveComment', { kind: 'fail', status: 500 })
  await page.locator('#btnExtSelOK').click()
  await page.getByText('The comment on part 1010 was not saved').waitFor()
  // The text is not typed again. Opening the part and pressing OK must save what the failed
  // attempt left behind.
  await bumper(page).click({ modifiers: ['Shift'] })
  await page.locator('#zidAdOpenCommentLeft').click()
  await page.locator('#btnExtSelOK').click()
  await expect.poll(() => findContract(store, '600008').comments[1010]).toBe('Torn\nClips too')
})

test('the galleries are moved and resized, and the maker’s graphic names its owner', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'Manufacturer’s paint')
  await page.locator('#imgGalleryCard101').waitFor()
  await dragUntil(page, 'zidAdImageGalleryDividerHorizontal', 'zidAdImageGallery', 'width', 220)
  await page.locator('#zidAdImgMove').click()
  await page.getByRole('menuitem', { name: 'Down' }).click()
  // Below the drawing the gallery gets a new height, which is there only after the layout has
  // settled.
  await expect.poll(async () => (await boxOf(page, 'zidAdImageGallery')).height).toBe(114)
  await page.locator('#zidAdImgClose').click()
  await page.locator('#btnImages').click()

  await page.locator('#imgGalleryCard102').click()
  await page.getByRole('button', { name: '1010 Front bumper cover' }).click()
  await page.locator('#zidAdImgClose').click()
  await page.locator('#editorGalleryImg1').click()
  // The `s` flag lets the dot match line breaks, as owner and title may stand on different lines.
  await page.locator('#zidAdManufacturerGraphicsTm', { hasText: /©.*Beam and crash boxes/s }).waitFor()
  // Hidden elements may stay in the page, so only visible ones count: the graphic has to replace
  // both image panels.
  expect(await page.locator('#zidAdImageAssign:visible, #zidAdImgPreviewEditor:visible').count()).toBe(0)
  await dragUntil(page, 'zidAdEditorGalleryDivider', 'zidAdEditorGallery', 'height', 50)
})
