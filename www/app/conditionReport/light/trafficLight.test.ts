/*
 * Drives the traffic light controller against an opened report and compares three things: the
 * state shown at once, the patches sent and the position as stored. Covered are the comment that
 * comes and goes with green, quick taps, refused changes and the rules that lock the light.
 */
import { expect, test } from 'vitest'
import { shallowReactive } from 'vue'
import { CheckPosition } from '../entities/checkPosition.ts'
import { openReport } from '../testing/openReport.ts'
import { TrafficLightController, type TrafficLightBindings } from './trafficLightController.ts'

async function openLight(qvType?: string) {
  const report = await openReport()
  const seats = report.position('Seats')
  // Shallow, so that a swapped position is noticed while the position itself stays the plain
  // object that the controller compares by identity.
  const bindings = shallowReactive<TrafficLightBindings>({
    position: seats,
    qvType,
    qvCommentGreen: report.tab.commentGreen(),
  })
  return {
    ...report,
    seats,
    bindings,
    light: TrafficLightController(report.services, bindings),
    // A state operation appears as its value and any other as its path, so a first switch to green
    // reads GREEN, comment, edited.
    sent: () =>
      report
        .patches('caseStateAssessmentItem')
        .map((operations) => operations.map(({ path, value }) => (path === 'state' ? value : path))),
  }
}

test('green adds its comment in every language, another state takes it out; a second tap on a box clears it', async () => {
  const { light, seats, sent, stored } = await openLight()
  seats.setProperty('comment', 'cleaned')
  const storedSeats = () => stored()!.positions.find(({ key }) => key === 'seats')
  await light.setState('GREEN')
  // English had a text and gets the addition after a comma; German was empty and gets it alone.
  const comment = { en_GB: 'cleaned, no defects found', de_DE: 'ohne Befund' }
  expect(storedSeats()).toMatchObject({ edited: true, comment })
  // Typed after the green text. Leaving green must cut out only its own words, which gives
  // "cleaned, dry".
  seats.setProperty('comment', `${seats.getProperty('comment')}, dry`)
  // The second YELLOW hits the ticked box and becomes NONE. The last tap then asks for the state
  // the position already has, so nothing is sent.
  for (const state of ['YELLOW', 'YELLOW', 'NONE'] as const) await light.setState(state)
  expect(sent()).toEqual([['GREEN', 'comment', 'edited'], ['YELLOW', 'comment'], ['NONE']])
  expect(storedSeats()!.comment).toEqual({ en_GB: 'cleaned, dry', de_DE: '' })
})

test('two quick taps on a tile both count, also when the light has moved on; then the position is not checked', async () => {
  const { light, bindings, seats, position, sent } = await openLight('tile')
  // Not awaited: the wish is set before the first request, so the second tap already sees GREEN
  // and turns it into NONE.
  const first = light.setState(light.selected.value)
  expect(light.selected.value).toBe('GREEN')
  const second = light.setState(light.selected.value)
  // Each tap keeps the position it was made on, so the saves still go to the seats.
  bindings.position = position('Left side')
  await Promise.all([first, second])
  expect(sent().map(([state]) => state)).toEqual(['GREEN', 'NONE'])
  // `edited` stays true after the tap is taken back, but with no light, amount, photo or comment
  // left the position does not count as checked.
  expect([seats.data.edited, seats.isChecked(), bindings.position.data.edited]).toEqual([true, false, false])
  seats.setProperty('comment', '  ')
  expect(seats.isChecked()).toBe(false)
  seats.setProperty('comment', 'torn')
  expect(seats.isChecked()).toBe(true)
})

// The second fault arrives with HTTP 200, so the status in the body has to be examined too.
test.each([
  { status: 500, body: {} },
  { status: 200, body: { status: 'FAIL' } },
])('a refused change (HTTP $status) is told, and leaves no trace', async (fault) => {
  const { light, seats, control, dialogs } = await openLight()
  control.disturb('caseStateAssessmentItem', { kind: 'fail', ...fault })
  await light.setState('GREEN')
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  // The comment was extended before the request was sent and must be restored; the state is
  // written only after a good answer.
  expect([light.selected.value, seats.data.edited, seats.getProperty('comment')]).toEqual(['NONE', false, ''])
})

// A zero is an entered amount and locks the light. Yellow and red lock it only on a tile, which
// can show no more than NONE and GREEN.
test.each([
  [{ repair_cost_total: 0 }, undefined, true],
  [{ value_red_there_of_above_average: 5 }, 'tile', true],
  [{ state: 'RED' }, undefined, false],
  [{ state: 'YELLOW' }, 'tile', true],
  [{ state: 'GREEN' }, 'tile', false],
] as const)('%o in the form %s is locked: %s', (record, qvType, isLocked) => {
  // Empty services will do, because `disabled` reads nothing but the bindings.
  const light = TrafficLightController({} as never, { position: new CheckPosition(record), qvType })
  expect(light.disabled()).toBe(isLocked)
})
