/*
 * Checks the dialogs that inform about a part or the vehicle, from the page method that opens them
 * to the text on the screen. `start` sets up one fixed answer for the requests of a test, installs
 * the page variant and returns the list of requests as it grows. Where the older and the newer
 * page differ, the same test runs with both. Texts with tags in them show that server text appears
 * literally and isn't read as markup.
 */
import { expect, test, vi } from 'vitest'
import { extendPage } from '../../../global/zavClass.ts'
import { answeringPage, type Fields } from '../../../testing/answeringPage.ts'
import { selectionPage as page } from '../mixin/types.ts'
import { zaziduvarureriv } from '../zaziduvarureriv.ts'
import { toExtend } from '../zidadDialogs.ts'

/**
 * Returns null for a missing element despite the `!`, which the tests use to show that nothing is
 * open.
 */
const element = (selector: string) => document.querySelector<HTMLElement>(selector)!
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.trim())

/**
 * The answer is the same whatever is asked, and the decimal comma is why 4.5 is expected as
 * "4,50".
 */
function start(answer: unknown, variant: object = zaziduvarureriv): Fields[] {
  const requests = answeringPage(() => answer, { decimalSeparator: ',' })
  extendPage(variant)
  return requests
}

test('prices are listed as text, with empty cells for what is missing', async () => {
  const requests = start({ prices: [{ avs: ['<b>A', 'B'], etn: '1 2', price: 4.5 }, null, { etn: '3' }] })
  // Something that isn't a list of parts must not cause a request: only the one for parts 1 and 2
  // is expected below.
  page().onDeterminePartPrice('no list' as never)
  page().onDeterminePartPrice({ a: { label: 'Door', dvn: 1 }, b: { label: 'Hinge', dvn: 2 } })
  // Three cells to a row: the entry null gives three empty ones, and the last entry has only its
  // number in the middle.
  await expect.poll(() => texts('#dlgPartPrice td')).toEqual(['<b>AB', '1 2', '4,50', '', '', '', '', '3', ''])
  expect([texts('dialog h2'), requests.map(({ dvns }) => dvns)]).toEqual([['DoorHinge'], ['[1,2]']])
})

// An error is shown in its own words, while a warning is a message key that is translated first.
test.each([
  [{ error: 'Broken' }, 'Broken'],
  [{ warning: 'vehicleRepair.message.noPartPrice' }, 'This part has no price.'],
])('the answer %o goes to the status panel, and opens nothing', async (answer, shown) => {
  start(answer)
  page().onFillQuantityInfo()
  await expect.poll(() => element('#summaryValidation')?.textContent).toContain(shown)
  expect(element('dialog')).toBeNull()
})

// The older page gets a text for the quantity and sends `showDialog`, which arrives as the text
// "true"; the newer one gets ranges of capacities and sends no such flag.
test.each([
  ['older', zaziduvarureriv, { equipmentInfo: 'Oil', fillQuantity: '4 l' }, '4 l', 'true'],
  ['newer', toExtend, { desc: 'Oil', capacities: [{ min: 4.5, max: '4,7', unit: 'l' }] }, '4,50 - 4,7 l', undefined],
])('the %s page asks for fill quantities in its own form', async (_, variant, oil, shown, showDialog) => {
  const requests = start({ oil }, variant)
  page().onFillQuantityInfo()
  await expect.poll(() => element('#dlgFillQuantities')?.textContent).toContain(shown)
  expect(requests[0]!.showDialog).toBe(showDialog)
})

test.each([
  [zaziduvarureriv, 'readNotIncludedDetails'],
  [toExtend, 'readItaliaPositionDetails'],
])('hidden work leaves the first lacquer rows, without captions (%#)', async (variant, action) => {
  const rows = (description: string) => ({ listData: [{ lacquerLevel: '2', description, lacuqerLevelDesc: 'Repair' }] })
  // Only "Door" may appear: "No" stands under the manufacturer's hours and "Hidden" under the
  // work.
  const lacquer = { EuroLacquer: { Units: rows('Door') }, ManufacturerSpecific: { IncludedMaterialHours: rows('No') } }
  const requests = start({ work: { Hours: rows('Hidden') }, lacquer }, variant)
  page().showItaliaInformation(5010)
  // The five cells are the lacquer columns in order; process number and time are empty, as the row
  // has neither. A caption would turn up as a further text.
  await expect.poll(() => texts('#italiaInfoDialog :is(td, h3)')).toEqual(['2', '', 'Door', 'Repair', ''])
  expect(requests).toMatchObject([{ action, dvn: '5010' }])
})

test('the valuation is shown in the open dialog, unless it is not to be', async () => {
  start({ html: '<div id="evalForm"></div><div id="evalResult" hidden></div>' })
  page().openEditEvalRelevantData()
  await expect.poll(() => element('#txtMileage')).toBeTruthy()
  const show = (Valuation: object) => page().showEvalResult({ Summary: { Valuation } })
  show({ _show: 'true', comparision_tc: 'x', comparision: '<b>No value' })
  // This call must change nothing, so the failure from the call before is still expected.
  show({ _show: 'false', comparision: 'Hidden' })
  await expect.poll(() => texts('#evalResult:not([hidden]) .error')).toEqual(['<b>No value'])
  // The success replaces the failure in the same area, down to the sentence below the table.
  show({ _show: 'true', comparision: 'Worth it', listData: [{ description: 'Value', total: '1,00' }] })
  await expect.poll(() => texts('#evalResult :is(td, p)')).toEqual(['Value', '1,00', 'Worth it'])
})

// The class follows the number of pictures received: a lone `bitmap2` gets the container for one.
// Without pictures nothing is requested, which `Number(hasBitmap)` turns into the expected count
// of 0.
test.each([
  [false, {}, ['visualDlgNoImage'], []],
  [true, { bitmap2: 'AAAA' }, ['visualBitmapContainer1'], ['bitmap2']],
  [true, { bitmap1: 'AAAA', bitmap2: 'AAAA' }, ['visualBitmapContainer2'], ['bitmap1', 'bitmap2']],
])('the maker’s note with pictures %s and the answer %o', async (hasBitmap, bitmaps, [className], names) => {
  const requests = start(bitmaps)
  page().additionalManufacturerInfoDialog('505', '<i>Note', hasBitmap)
  await expect.poll(() => texts('.visualFlagFootnote')).toEqual(['<i>Note'])
  expect(element(`.${className}`)).not.toBeNull()
  expect([[...document.images].map(({ alt }) => alt), requests.length]).toEqual([names, Number(hasBitmap)])
})

test('a choice in one selector closes all', () => {
  start({})
  page().openVisualEditor = vi.fn()
  // Two selectors are open at once; the choice is made in the last, for part 2, and the first has
  // to go as well.
  for (const dvn of [1, 2]) page().openVisualSelectorDialog('505', dvn, 'Note', false)
  element('.visualFlagDialog:last-of-type .attachmentOptionFlex').click()
  expect(page().openVisualEditor).toHaveBeenCalledExactlyOnceWith(2)
  expect(element('.visualFlagDialog')).toBeNull()
})
