/*
 * Checks where a tap on the hail drawing leads and how the drawing gets into its panel when the
 * places of its parts are missing. The tap cases call the presenter's handler directly and compare
 * the calls that reach the mocked dialogs. The loading case goes through a failed request, the
 * retry button and a second, successful answer.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { createPanel, drawing, prepareGroup } from '../../testing/vehicleDrawing.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import type { GraphicEntry } from '../model/records.ts'
import { standIn } from '../testing/positions.ts'
import { hailGraphics } from './hailGraphics.ts'

beforeEach(() => {
  prepareGroup()
  configurationData.resetToDefaults()
  browserData.mobileMode = false
  graphicsData.hail = [[drawing]]
  hailGraphics.initialize(createPanel())
})

// The last column is the part number passed on to the extended selection: null for a pair or for
// several entries, where the user still has to choose. Number 5 leads to manual entry from either
// side, and 999, which belongs to no part, leads nowhere.
test.each<[GraphicEntry[], isQuick: boolean, leadsTo: string, dvn?: number | null]>([
  [[{ dvn: 21 }], true, 'extended', 21],
  [[{ dvn: 11, dvn2: 12 }], true, 'extended', null],
  [[{ dvn: 21 }, { dvn: 41 }], false, 'extended', null],
  [[{ dvn: 21 }, { dvn: 41 }], true, 'quick'],
  [[{ dvn2: 5 }, { dvn: 21 }], true, 'manual'],
  [[{ dvn: 999 }], true, 'nothing'],
])('a tap on %j (quick selection %s) leads to: %s', (entries, isQuick, leadsTo, dvn) => {
  const { showAddDialog, showExtendedPartSelectionWithEntries } = standIn(
    'zod.controller.mainEventController',
    'showAddDialog',
    'showExtendedPartSelectionWithEntries',
    'constructionGroupSelected',
  )
  const { showQuickSelection } = standIn('zod.dialog.quickSelectionDialog', 'showQuickSelection')
  configurationData.quickSelection = isQuick
  hailGraphics.showSelection(0, 0, [], entries)
  const expected = {
    extended: ['hail', 0, entries, { dvn, repairCode: 'hail' }],
    quick: [0, entries, 'hail'],
    manual: ['man', 'hail'],
  }
  const calls = [showExtendedPartSelectionWithEntries, showQuickSelection, showAddDialog].map(({ mock }) => mock.calls)
  // The mocks are listed in the order of the keys of expected. The one named must have exactly one
  // call with these arguments and the others none; 'nothing' matches no key, so all three must be
  // empty.
  expect(calls).toEqual(Object.entries(expected).map(([name, call]) => (name === leadsTo ? [call] : [])))
})

test('the places of the parts are fetched where they are missing, and a failure offers another try', async () => {
  const answers = [
    outOfOrder(),
    { selectablePartsData: [], entriesByGroup: { 10000: {} }, positionsByGroup: { 10000: {} } },
  ]
  // Each request takes the next answer, so the first try fails and the second succeeds.
  answeringPage(() => answers.shift())
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const element = hailGraphics.element!
  hailGraphics.resize()
  expect(element.querySelector('#zidAdWaitHailGraphic')).not.toBeNull()
  // Until the failure has been handled there is no button, and the click on null throws. waitFor
  // repeats the callback until it no longer throws, so this both waits and clicks.
  await vi.waitFor(() => element.querySelector<HTMLElement>('.zidAdLoadFailed button')!.click())
  await expect.poll(() => element.querySelector('#ZAVID_001101')).not.toBeNull()
  hailGraphics.hide()
  expect(element.querySelector('#ZAVID_001101')).toBeNull()
})
