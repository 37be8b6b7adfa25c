/** A defect from the first word about it to the printed report. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { imagesOf, reportsIn } from '../server/conditionReport/report.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { closeBrowser, openDevice, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const report = () => reportsIn(system.world.store).get(caseId)!
const leftSide = () => report().positions.find(({ key }) => key === 'left')!
const photos = () => imagesOf(system.world.store.collection<CaseRecord>('case').get(caseId)!, leftSide())

/**
 * Taps the buttons in the given order. Only getByRole is needed, so a page, a part of it or a
 * frame will do. With several matches the last one is taken, and a pattern ignores exact.
 */
async function tap(where: Pick<Page, 'getByRole'>, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await where.getByRole('button', { name, exact: true }).last().click()
}

test('an assessor describes, photographs and calculates a defect, and loses nothing on a bad line', async () => {
  const page = await (await openDevice(tablet)).newPage()
  const editor = page.locator('.position-editor')
  const show = (name: string) => page.getByRole('tab', { name }).click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  async function dismiss(title: string): Promise<void> {
    // The message is found by its title, so the OK of another one is not tapped. It must be gone
    // before the test goes on, or it would cover the next button.
    const message = page.locator('ion-modal', { has: page.getByRole('heading', { name: title }) })
    await tap(message, 'OK')
    await message.waitFor({ state: 'detached' })
  }
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-state-assessment/${caseId}`)
  await field('Scheme').selectOption('Quick check for a trade-in')
  await tap(page, 'Start')
  await page.getByRole('tab', { name: 'Rates', selected: true }).waitFor()
  await show('General')
  await field('Relative vehicle value').fill('50')
  await show('Outside')
  await tap(page, /^Front bumper/, 'Next: Left side')

  // Neither the comment nor the photo reaches the server before the app is started again.
  system.control.disturb('caseStateAssessmentItem', { kind: 'fail', status: 500 }, Infinity)
  // Photo and comment travel in separate requests, so each needs its own disturbance.
  system.control.disturb('caseStateAssessmentItemImage', { kind: 'fail', status: 500 })
  await field('Comment').fill('Front door')
  await field('Comment').blur()
  await dismiss('The change was not saved')
  await show('Costs and photos')
  await tap(page, 'Add photos')
  // The wait has to begin before the tap, or the event could be over before anyone listens.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(page, 'Choose photos')])
  const picture = await testPhoto('door.jpg', { width: 2400, height: 1800 })
  await chooser.setFiles({ name: 'door.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(await picture.arrayBuffer()) })
  await dismiss('File not sent')
  // Registered before the reload, because the warning about unsaved work holds the page up until
  // it is answered.
  page.once('dialog', (warning) => void warning.accept())
  await page.reload()
  system.control.heal()
  await show('Outside')
  // The words in brackets are optional: the comment may have been sent again by now, while the
  // photo still waits for its own attempt.
  await tap(page, /^Left side( Not saved)? A photo is not sent/)
  await expect.poll(() => leftSide().comment.en_GB).toBe('Front door')
  // A double click adds the word only once and does not take it away again.
  await editor.getByRole('button', { name: 'dented', exact: true }).dblclick()
  await expect.poll(() => leftSide().comment.en_GB).toBe('Front door, dented')
  await tap(editor, 'Rename the position')
  // An emptied name is not kept as an empty one; the position goes back to its own name.
  await field('Name of the position').fill('')
  await field('Name of the position').blur()
  await editor.getByRole('heading', { name: 'Left side' }).waitFor()
  await show('Costs and photos')
  // Sends the photo that was refused before the reload.
  await tap(editor, 'Try again')

  await editor.locator('button.photo-tile').click()
  await tap(page, 'Edit', 'Draw')
  const canvas = (await page.locator('.photo-kit__photo').boundingBox())!
  await page.mouse.move(canvas.x + 100, canvas.y + 100)
  await page.mouse.down()
  // The intermediate steps give the stroke several points, as a moving hand would.
  await page.mouse.move(canvas.x + 300, canvas.y + 200, { steps: 3 })
  await page.mouse.up()
  await tap(page, 'Save', 'Save and close')
  await editor.getByRole('heading', { name: 'Left side' }).waitFor()
  // The changed address makes the browser fetch the picture with the drawing instead of showing
  // the one that it has already loaded.
  await expect.poll(() => editor.locator('.photo-tile img').getAttribute('src')).toContain('vs=2')
  await editor.locator('button.photo-tile').click()
  await tap(page, 'Delete', 'Undo')
  // Works only if Undo has brought the deleted photo back.
  await editor.locator('button.photo-tile').click()
  // The copy does not count among the photos of the position: one is expected at the end.
  await tap(page, 'Edit', 'Save', 'Save as a copy for salvage')
  await editor.getByText('The copy is saved').waitFor()

  await tap(editor, 'Mark damage on the car')
  // The selection of parts runs in a frame, which locators of the page do not look into.
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await parts.getByRole('button', { name: 'Front door', exact: true }).first().click()
  await parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
  await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await parts.getByText('612,00').waitFor()
  await tap(parts, 'OK', 'Done')
  // The part alone costs 612, so more than that means that the work is paid for as well.
  // Calculating may take longer than the usual wait.
  await expect.poll(() => leftSide().repair_cost_total, { timeout: 30_000 }).toBeGreaterThan(612)

  await editor.getByLabel('Repair costs').fill('1000')
  // The proposal follows from the relative vehicle value entered at the start: 50 percent of 1000
  // are 500, the sum checked at the end.
  await tap(editor, 'Propose', 'Take over', 'Create calculation report')
  await editor.getByRole('button', { name: /\.pdf/ }).waitFor()
  await editor.getByRole('tab', { name: '1.000,00 EUR / Photos: 1' }).waitFor()
  await tap(editor, 'Close')
  await editor.waitFor({ state: 'detached' })

  await show('Documents')
  await tap(page, 'Create documents')
  await page.getByRole('button', { name: /Condition report, English/ }).waitFor()
  const { bytes } = system.world.store.getFile(report().documents[0]!.id!)!
  const printed = (await readPdf(bytes)).join(' ')
  // The s flag lets the pattern run across line breaks. Either separator is accepted in the sums,
  // and the position must be named once more after them.
  expect(printed).toMatch(/Left side\s+Defect: Front door, dented.*1[.,]000[.,]00.*500[.,]00.*Left side/s)
  expect([photos().length, leftSide().dealer_proc_price_considered]).toEqual([1, 500])
})
