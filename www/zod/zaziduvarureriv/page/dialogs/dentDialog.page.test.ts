/*
 * Runs the dent dialog in a real browser page against a simulated server. `open` installs a page
 * variant and opens the dialog, `answer` replies to its requests, and `handed` stands in for the
 * page method that receives the result. The tests steer the replies through `measurement` and
 * `held`, which are reset before each test, and then compare the fields, the recorded requests and
 * what was handed on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { extendPage } from '../../../global/zavClass.ts'
import { loadAll } from '../../../modules.ts'
import { answeringPage, outOfOrder, type Fields } from '../../../testing/answeringPage.ts'
import type { DentParameters, DentRequest } from '../mixin/dentHelp.ts'
import { selectionPage as page } from '../mixin/types.ts'
import { zaziduvarureriv } from '../zaziduvarureriv.ts'
import { toExtend } from '../zidadDialogs.ts'

/**
 * The `!` only quiets the type checker: a missing element still comes back as null, and several
 * tests rely on that to see that the dialog is closed.
 */
const field = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
/**
 * Both are functions, so each call looks the field up afresh; `area` gives the element, `time` the
 * text in its field.
 */
const [area, time] = [() => field('#bulgearea_input'), () => field('#worktime_input').value]
const units = { side: 'left', timeUnits: 'AW', timeUnitsPerHour: 10, timeUnitsDecimals: 1, isManualTimeInHours: false }
const handed = vi.fn()

let requests: Fields[]
/**
 * It may also be a promise, as `answer` awaits it.
 */
let measurement: unknown
/** By area: what the answer waits for, or is replaced by. */
let held: Record<string, Promise<Response | void>>
/**
 * The inputs of the time calculations alone, in the order they were requested.
 */
const computed = () =>
  requests.filter(({ action }) => action === 'calculateBulgeTime').map(({ data }) => JSON.parse(data!))

/**
 * An area that isn't in `held` gets its time at once, made up of area and level: area 12 at level
 * 1 gives "12x1". A held promise that resolves to nothing delays that same time, and one that
 * resolves to a response replaces it.
 */
async function answer({ action, data }: Fields): Promise<unknown> {
  if (action === 'putDentDataFromSoftEdgeToClient') return Response.json(await measurement)
  if (action !== 'calculateBulgeTime') return {}
  const { bulgeArea, dFactor } = JSON.parse(data!) as DentRequest
  return (await held[bulgeArea!]) ?? { bulgeTime: `${bulgeArea}x${dFactor}` }
}

async function open(parameters: DentParameters, variant: object = zaziduvarureriv): Promise<void> {
  extendPage(variant)
  page().updateBulgeTime = handed
  page().openBulgeHelpDialog({ ...units, ...parameters })
  // The field may appear only some time after the call, so the tests go on once it is there.
  await expect.poll(area).toBeTruthy()
}

beforeEach(async () => {
  await loadAll(['zod.util.formattingHelper'])
  requests = answeringPage(answer)
  ;[measurement, held] = [null, {}]
  handed.mockClear()
})

test('an area without a level waits for the user, and OK hands on what the server has worked out', async () => {
  await open({ bulgeArea: 12 })
  // Level 2 is preselected, yet nothing has been calculated, since the parameters named no level.
  expect([area().value, field('[name="level"]:checked').value, computed()]).toEqual(['12', '2', []])
  expect(requests[0]).toMatchObject({ action: 'setCalculationBulgeParameter', 'data[timeUnits]': 'AW' })
  field('#level1').click()
  await expect.poll(time).toBe('12x1')
  field('#dlgBtnOk').click()
  expect(handed).toHaveBeenCalledExactlyOnceWith({ ...units, bulgeArea: '12', dFactor: '1', workTime: '12x1' })
  expect(area()).toBeNull()
})

test('a late answer is dropped, and OK waits for the time of the last area', async () => {
  const [first, second] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  // The time for area 1 is held back until the one for 15 has been asked for, so the test decides
  // which answer arrives first.
  held = { 1: first.promise, 15: second.promise }
  await open({ bulgeArea: '1', dFactor: '3' })
  await userEvent.fill(area(), '15')
  field('#dlgBtnOk').click()
  first.resolve()
  // This click gives the released answer for area 1 time to arrive; the time must still be empty
  // after it.
  await userEvent.click(area())
  expect([time(), handed.mock.calls]).toEqual(['', []])
  second.resolve()
  await expect.poll(() => handed.mock.lastCall?.[0].workTime).toBe('15x3')
})

test('after a failure the old time is not stored with the new area', async () => {
  await open({ bulgeArea: '1', dFactor: 2 })
  await expect.poll(time).toBe('1x2')
  // The getter calls `outOfOrder` at each read, so the typing and the later OK both meet a
  // failure.
  Object.defineProperty(held, '9', { get: outOfOrder })
  await userEvent.fill(area(), '9')
  await expect.poll(() => field('#summaryValidation')?.textContent).toContain('Out of order')
  // With the first notice gone, the next one found can only come from the OK.
  field('#summaryValidation').remove()
  field('#dlgBtnOk').click()
  await expect.poll(() => field('#summaryValidation')).toBeTruthy()
  expect([time(), handed.mock.calls]).toEqual(['1x2', []])
  await userEvent.fill(area(), '8')
  await expect.poll(time).toBe('8x2')
  await expect.poll(() => field('#summaryValidation')?.checkVisibility() ?? false).toBe(false)
})

test('an emptied area empties the time without a request, and OK hands nothing on', async () => {
  await open({ bulgeArea: '4', dFactor: 1 })
  await expect.poll(time).toBe('4x1')
  await userEvent.clear(area())
  // The one calculation is that of the opening, for area 4.
  expect([time(), computed().length]).toEqual(['', 1])
  field('#dlgBtnOk').click()
  expect([area(), handed.mock.calls]).toEqual([null, []])
})

// A measured "3,5" replaces the 12 from the parameters, and a measured "0" leaves the field empty.
// One row ends with cancel and the other with OK, as the measurement has to be removed either way.
test.each([
  ['{"square":"3,5"}', '3,5', '#dlgBtnCancel'],
  ['{"square":"0"}', '', '#dlgBtnOk'],
])('the stored measurement %s takes the place of the area, and is not left to the next part', async (...row) => {
  const [stored, shown, button] = row
  measurement = stored
  await open({ bulgeArea: 12 })
  await expect.poll(() => area().value).toBe(shown)
  field(button).click()
  await expect.poll(() => requests.at(-1)!.action).toBe('removeDentDataFromSoftEdge')
})

test.each([
  ['older', zaziduvarureriv, false],
  ['newer', toExtend, true],
])('the %s page differs in measuring and in the flag for hours', async (_, variant, isNewer) => {
  await open({ bulgeArea: 2, dFactor: 2 }, variant)
  expect(field('#bulgearea_vi_softedge_input') !== null).toBe(isNewer)
  // The older page sends the flag with the calculation, the newer one leaves it out.
  expect('isManualTimeInHours' in computed()[0]).toBe(!isNewer)
})
