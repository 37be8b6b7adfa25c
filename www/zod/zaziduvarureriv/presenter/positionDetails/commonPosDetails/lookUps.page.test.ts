/*
 * Checks in a real page what the panel asks the server for while it is drawn: the comparison of a
 * repair with a replacement, and the work information of the catalogue. Each test answers the
 * requests itself through `answeringPage`, draws panels with `show` and reads the texts of the
 * fields. The tests share the page element and the part within a run, because answers are kept on
 * the part and reused by later panels.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../../../../testing/answeringPage.ts'
import { controller } from '../../../controller/calculationController/controller.ts'
import type { RepairPosition, SelectablePart } from '../../../model/records.ts'
import { openPageForDialogs } from '../../../testing/dialogs.ts'
import { graphical } from '../../../testing/positions.ts'
import { commonPosDetails } from '../commonPosDetails.ts'

let part: SelectablePart
let holder: HTMLElement

beforeEach(async () => {
  await openPageForDialogs()
  // The two sides have different numbers, 1 and 2, so requests for them can be told apart.
  // `noDefPrice` must be exactly false, or no comparison is requested.
  part = { dvnLeft: 1, dvnRight: 2, constGrp: 10, noDefPrice: false }
  holder = document.body.appendChild(document.createElement('div'))
  // The controller is one object for all tests, so flags left by a former test would hold back
  // requests.
  Object.assign(controller, { activeBackendCall: false, modificationsDuringBackendCall: false })
})
afterEach(() => vi.useRealTimers())

const show = (position: RepairPosition) => commonPosDetails.getInstance(holder, position, {}, part, 'p')
/**
 * Null means that the field is hidden, an empty string that it is visible without text.
 */
const shownText = (name: string) => {
  const field = document.getElementById(`p${name}`)!
  return field.checkVisibility() ? field.textContent : null
}
const comparisons = (requests: Fields[]) => requests.filter(({ action }) => action === 'costComparePrePress')
const repairFor = (workFlatRate: number) => graphical(1, 'I', { manualWorkTime: 2, workFlatRate })

// The replacement costs 100 for parts plus 50 for work. A repair at exactly 150 already brings the
// warning; at 149.99 the field is hidden.
test.each([
  [150, expect.stringMatching(/150,00 EUR.*100,00.*50,00.*150,00 EUR/)],
  [149.99, null],
])('a repair for %s is compared with a replacement for 150', async (wage, warning) => {
  const requests = answeringPage(() => ({ parts: 100, work: 50 }))
  show(repairFor(wage))
  expect(shownText('workTimeWarning')).toContain('Comparing')
  await expect.poll(() => shownText('workTimeWarning')).toEqual(warning)
  expect(JSON.parse(comparisons(requests)[0]!.prepressWorkPos!)).toEqual({ type: 1, processNumber: 1, repairCode: 'E' })
})

test('a comparison waits for a save, and is given up with its panel', async () => {
  const requests = answeringPage(() => ({ parts: 100, work: 50 }))
  // Only `setTimeout` is faked, so promises still settle by themselves.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  controller.activeBackendCall = true
  show(repairFor(1))
  // Takes the place of the first panel while both comparisons would still be waiting.
  show(graphical(2, 'I'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(comparisons(requests)).toEqual([])
  controller.activeBackendCall = false
  await vi.advanceTimersByTimeAsync(500)
  await vi.waitFor(() => expect(part.replaceParts).toBe(100))
  // Gives the comparison of the first panel time to appear, if it were still pending; only number
  // 2 may have been asked for.
  await vi.advanceTimersByTimeAsync(1000)
  expect(comparisons(requests).map(({ prepressWorkPos }) => JSON.parse(prepressWorkPos!).processNumber)).toEqual([2])
})

test('what was changed during a comparison is saved after it, also when it fails', async () => {
  answeringPage(outOfOrder)
  const save = (controller.handleModifications = vi.fn())
  show(repairFor(1))
  // The flag is up as soon as the panel is drawn, before any answer.
  expect(controller.activeBackendCall).toBe(true)
  controller.modificationsDuringBackendCall = true
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce())
  expect(controller.activeBackendCall).toBe(false)
})

test('the catalogue is asked once for each side, and a late answer fills no other panel', async () => {
  // Holds back the answer for side 1 until the panel of side 2 is showing its own.
  const late = Promise.withResolvers<object>()
  const requests = answeringPage(({ dvn }) => (dvn === '1' ? late.promise : { workState: 'noTime' }))
  show(graphical(1, 'B'))
  show(graphical(2, 'B'))
  await expect.poll(() => shownText('noDefaultWorkTime')).toBe('None in the catalogue')
  late.resolve({ workState: 'ok', workTime: 3, workNumber: 'W1' })
  await expect.poll(() => part.workStates?.BL).toBe('ok')
  // The late answer was stored on the part, but the panel of side 2 still shows no work number.
  expect([shownText('defaultWorkNumber'), shownText('defaultWorkTime')]).toEqual(['', null])
  show(graphical(1, 'B'))
  // The work number now comes from the part: the third panel adds no request to the two before.
  expect([shownText('defaultWorkNumber'), requests.length]).toEqual(['W1', 2])
})

test('the button of a repair shows the protection that the work includes', async () => {
  answeringPage(({ rc }) => ({ workState: 'noTime', withCavityProtection: rc === 'I' }))
  // Switches the cost comparison off, so only the work information is asked for.
  part.noDefPrice = true
  show(repairFor(1))
  await expect.poll(() => holder.querySelector('[data-highlight="green"] i')?.textContent).toBe('Cavity protection')
})
