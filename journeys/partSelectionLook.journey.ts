/** What only the real style sheets show: that nothing is out of sight or out of reach, and nothing is offered twice. */
import type { FrameLocator } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem, tablet, uncaughtErrors } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Each test gets its own device, of the given size, with the damage list already open. Waiting for
 * the rear door makes sure that rows are there before anything is measured or tapped.
 */
async function openDamageList(size: typeof phone): Promise<FrameLocator> {
  const page = await (await openDevice(size)).newPage()
  await openCalculation(page, system.address, 'HB-2087', 'ben@example.org')
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#btnDamageScope').tap()
  await parts.locator('#workPosTable').getByText('Rear door right').waitFor()
  return parts
}

test.each([
  ['phone', phone],
  ['tablet', tablet],
])('on a %s every field of the damage list is in sight and in reach, however long a name is', async (_, size) => {
  const parts = await openDamageList(size)
  const names = parts.locator('.zidAdDSNameCell .zidAdTableText')
  // Two hundred letters without a blank cannot be wrapped between words, which makes them a hard
  // case for the layout of the table.
  await names.evaluateAll((all) => all.forEach((name) => name.append('x'.repeat(200))))

  const controls = parts.locator('#zidAdDamageScope tbody').locator('input:visible, select:visible, button:visible')
  // Without this check an empty list would pass, since no control would be found faulty.
  expect(await controls.count()).toBeGreaterThan(40)
  // The result is the ids or labels of the faulty controls instead of a count, so a failing run
  // names them.
  const faulty = await controls.evaluateAll((all) =>
    all
      .filter((control) => {
        // A control is faulty if it sticks out to the left or right of the frame, or if its
        // shorter side is below 44 pixels: one of 100 by 40 would be listed.
        const { left, right, width, height } = control.getBoundingClientRect()
        return left < 0 || right > innerWidth || Math.min(width, height) < 44
      })
      .map(({ id, ariaLabel }) => id || ariaLabel),
  )
  expect(faulty).toEqual([])

  // Asks which element lies 40 pixels above the lower edge of the button. It must be the button
  // itself, so a touch there is neither beside it nor caught by something on top.
  const takesTouchAbove = await parts.locator('#btnDelete').evaluate((button) => {
    const { left, bottom } = button.getBoundingClientRect()
    return document.elementFromPoint(left + 20, bottom - 40) === button
  })
  expect(takesTouchAbove).toBe(true)
})

test('the part dialog offers each work once, on both sides, and dropping the changes is named', async () => {
  const parts = await openDamageList(tablet)
  await parts.getByRole('button', { name: 'Zones' }).tap()
  await parts.getByRole('button', { name: 'Front bumper', exact: true }).tap()
  await parts.locator('#zidAdMainSvg [data-trans="Fog lamp"]').tap()
  const dialog = parts.getByRole('dialog')
  await dialog.getByText('Tick what is to be done with this part.').waitFor()
  // Two are expected because the fog lamp has a left and a right side, with the work offered once
  // for each. Hidden copies are not counted.
  expect(await dialog.getByText('Replace', { exact: true }).filter({ visible: true }).count()).toBe(2)
  const box = dialog.getByRole('checkbox', { name: 'Replace: select' }).first()
  expect((await box.boundingBox())!.width).toBeGreaterThanOrEqual(44)
  await box.tap()
  // Ticking one box brings up the fields for that work, and exactly three of them refer to the
  // catalogue.
  expect(await dialog.getByPlaceholder('as in the catalogue').filter({ visible: true }).count()).toBe(3)
  await dialog.getByRole('button', { name: 'OK' }).tap()

  // The rear door's group is not the one that is open.
  await parts.locator('#btnDamageScope').tap()
  // The position is edited from the list although another group is open. The dialog must still
  // offer both sides, as it does when opened from the drawing.
  await parts.locator('#workPosTable tr', { hasText: '6011' }).getByRole('button', { name: 'Edit position' }).tap()
  await dialog.getByLabel('Working time').waitFor()
  expect(await dialog.getByRole('checkbox', { name: 'Replace: select' }).count()).toBe(2)
  await dialog.getByRole('button', { name: 'Cancel' }).tap()

  // The first button asks to leave and the second, in the dialog, confirms that the changes are
  // dropped.
  await parts.getByRole('button', { name: 'Discard' }).tap()
  await dialog.getByRole('button', { name: 'Discard' }).tap()
  // The owner is the frame element in the page of the app, so this waits until the whole part
  // selection is out of view.
  await parts.owner().waitFor({ state: 'hidden' })
})

test('on a phone the groups are in reach, and the notice of a failure covers none of the bars', async () => {
  const parts = await openDamageList(phone)
  await parts.getByRole('button', { name: 'Zones' }).tap()
  await parts.locator('#zidAdConstructionGroupsDropdown').waitFor()
  // Both the list of groups and its close button must be at least 44 pixels in each direction to
  // be hit with a finger.
  for (const id of ['#zidAdConstructionGroupsDropdown', '#zidAdConstGrpsTopClose']) {
    const { width, height } = (await parts.locator(id).boundingBox())!
    expect(Math.min(width, height)).toBeGreaterThanOrEqual(44)
  }

  await parts.locator('#zidAdConstGrpsTopClose').tap()
  await parts.locator('#zidAdMainTitleDDArrow').tap()
  // After closing the zones, the groups must still be reachable through the arrow in the title.
  await parts.locator('#zidAdConstructionGroupsDropdownPopup').getByRole('button', { name: 'Front door' }).tap()
  await parts.locator('#zidAdMainSvg [data-trans="Front door"]').first().waitFor()
  const bar = (await parts.locator('#zidAdMainTitle').boundingBox())!
  // An error is raised on purpose inside the frame, in the way an uncaught one would be, to bring
  // up the notice.
  await parts.locator('body').evaluate(() => reportError(new Error('broken')))
  // The upper edge of the notice must lie below the lower edge of the title bar, so that the bar
  // can still be used.
  expect((await parts.locator('#failureNotice').boundingBox())!.y).toBeGreaterThan(bar.y + bar.height)
  // Taking the entries out of the shared list empties it, so the error raised here on purpose is
  // not left behind. It must be the only one.
  await expect.poll(() => uncaughtErrors.splice(0)).toEqual([expect.stringContaining('broken')])
})
