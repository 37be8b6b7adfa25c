/*
 * Mounts the case list in a real browser and checks what the user can read and tap in it. One
 * table-driven test runs the same two rows at a phone's and a tablet's width; the other measures
 * the note on a stored case in two languages. Each test sets the viewport before it mounts, and
 * has the page closed when it finishes.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page as browser } from 'vitest/browser'
import type { OfflineCase } from '../offline/store/types.ts'
import { showPage } from '../testing/showPage.ts'
import CaseList from './CaseList.vue'

const columns = ['vehicle_foto', 'case_no', 'vehicle_plate_number', 'vehicle_owner', 'claim_number'].map((field) => ({
  field,
  title: field,
}))
/**
 * The second row has no vehicle fields at all, so it shows what stands in for a missing photo,
 * plate and owner.
 */
const rows = [
  {
    id: '1',
    case_no: 'HH-1',
    vehicle_foto: '/photos/7',
    vehicle_plate_number: 'HH-KW 214',
    vehicle_owner: 'Weidmann',
    claim_number: 'S-9',
  },
  { id: '2', case_no: 'HH-2', customer: 'Osei' },
]

test.each([
  ['cards of a phone', 390, ['HH-1', 'HH-KW 214', 'Weidmann', 'claim_number: S-9'], ['HH-2', 'No vehicle yet', 'Osei']],
  ['table of a tablet', 1180, ['HH-1', 'HH-KW 214', 'Weidmann', 'S-9'], ['HH-2', 'No vehicle yet']],
])('the %s show photo, vehicle and owner of each case, and a tap opens it', async (_, width, full, empty) => {
  await browser.viewport(width, 844)
  const onOpen = vi.fn()
  const shown = await showPage(CaseList, { props: { rows, columns, onOpen } })
  onTestFinished(shown.close)
  const items = [...shown.root.querySelectorAll('li')]
  // The query of the address is cut off and only its end is compared, so neither a prefix nor
  // parameters matter. A row without an img yields undefined.
  const photos = items.map((item) => item.querySelector('img')?.getAttribute('src')?.split('?')[0])
  expect(photos.map((address) => address?.endsWith('/photos/7'))).toEqual([true, undefined])
  const texts = items.map((item) => item.innerText.replaceAll(/\s+/g, ' '))
  for (const text of full) expect(texts[0]).toContain(text)
  for (const text of empty) expect(texts[1]).toContain(text)
  items[1]!.querySelector('button')!.click()
  // Exactly one call, with the row itself as its only argument.
  expect(onOpen.mock.calls).toEqual([[rows[1]]])
})

test.each(['de', 'en'] as const)('the table names a case on the device in full (%s)', async (language) => {
  await browser.viewport(1180, 820)
  const fields =
    'vehicle_foto case_no vehicle_plate_number vehicle_manufacturer vehicle_model vehicle_owner ordered case_state'
  const shown = await showPage(CaseList, {
    language,
    props: { rows, columns: fields.split(' ').map((field) => ({ field, title: field })), controls: 2 },
    // Whatever is asked for, one record is found, so the row counts as being on the device.
    prepare: ({ caseOffline }) => vi.spyOn(caseOffline, 'find').mockReturnValue([{}] as OfflineCase[]),
  })
  onTestFinished(shown.close)
  const note = shown.root.querySelector('.state-pill--stored')!
  expect(note.textContent.trim()).not.toBe('')
  // Text that is cut off would make the scroll width larger than the visible width.
  expect(note.scrollWidth).toBeLessThanOrEqual(note.clientWidth)
})
