/** The three dialogs behind the buttons of a repair, opened from its panel. */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { loadAll, use } from '../../modules.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { positionsController } from '../controller/positionsController.ts'
import { defaultCopies, isSelected } from '../controller/positionsController/workingCopies.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { PartPositions, RepairPosition } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, manual, standIn } from '../testing/positions.ts'
import { parkingDentsDialog } from './parkingDentsDialog.ts'
import { positionAddManualDialog } from './positionAddManualDialog.ts'
import { positionEditDialog } from './positionEditDialog.ts'

beforeEach(async () => {
  // Every request gets the same answer, so no test depends on a server.
  answeringPage(() => ({ workState: 'noTime' }))
  await openPageForDialogs()
  await loadAll([
    'zod.dialog.dentRemovalHelp',
    'zod.dialog.parkingDentsDialog',
    'zod.dialog.positionCavityUndercoatDialog',
  ])
  // The tests share these model objects, so each one starts from the defaults and may then choose
  // another paint method.
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  configurationData.dentRemovalTimes = [1, 3]
  // With 10 units to the hour, 32 units are 3.2 hours. The tests below count on 9 units for a dent
  // of size 30, 6 for size 20, 2 for the preparation and 3 for the edge.
  Object.assign(vehicleDependentData, {
    timeUnitsPerHour: 10,
    timeUnitsDecimals: 0,
    isManualTimeInHours: false,
    parkingDentTime: { 30: 9, 20: 6 },
    parkingDentOptions: [
      { id: 1, desc: 'Preparation', time: 2 },
      { id: 2, desc: 'Deduction', time: 50 },
      { id: 10, desc: '<b>Edge</b>', time: 3 },
    ],
  })
})

/**
 * The last dialog in the document counts as the top one; without a dialog it is the page with the
 * repair's panel. All lookups go through here, so the same find() reaches the panel again once the
 * dialogs are closed.
 */
const top = () => [...document.querySelectorAll('dialog')].at(-1) ?? document.body
const find = (id: string) => top().querySelector<HTMLInputElement>(`#${id}`)!
/**
 * Each id is looked up just before its click, so one call can open a dialog and go on pressing
 * inside it.
 */
const press = (...ids: string[]) => ids.forEach((id) => find(id).click())
const openDialogs = () => document.querySelectorAll('dialog').length
/**
 * Setting a value by script fires no event, hence the change event. It has to bubble, because the
 * dent dialog listens on its content and not on the field.
 */
function enter(id: string, text: string): void {
  const input = find(id)
  input.value = text
  input.dispatchEvent(new Event('change', { bubbles: true }))
}

function openRepair(repair: Partial<RepairPosition> = {}, ...others: RepairPosition[]) {
  loadPositions(graphical(1234, 'I', repair), ...others)
  const parts: PartPositions = {}
  const copies = defaultCopies(positionsController.createTemporaryPartPosition(parts, 1234))
  const element = document.body.appendChild(document.createElement('div'))
  // Stands in for the panel's owner and records which part it is told to refresh.
  const host = { updateRcSelections: vi.fn() }
  use('zod.presenter.positionDetails.commonPosDetails').getInstance(element, copies.I!, copies, null, 'p', true, host)
  return { copies, repair: copies.I!, host, commit: () => positionsController.handleTemporaryPartPositions(parts) }
}

// The expected units fit area × time of the level + 2: 10 × 3 + 2 = 32 and 12 × 1 + 2 = 14. Level
// 3 has no entry in the two configured times, and an area of 0 or less counts as none, so the
// field stays empty.
test.each([
  ['10', 'level2', '32'],
  ['12', 'level1', '14'],
  ['10', 'level3', ''],
  ['0', 'level2', ''],
  ['-5', 'level2', ''],
])('flattening an area of %s at %s takes "%s" units', (area, level, time) => {
  openRepair()
  press('pdentRemovalHelp', level)
  enter('area', area)
  expect(find('dentRemovalTime').value).toBe(time)
})

test.each([
  ['2,5', 'whole number'],
  ['-5', 'negative'],
])('an area of %s stays in its dialog, and the repair keeps its time', async (area, reason) => {
  const { repair } = openRepair({ bulge_area: 25, bulge_area_difficulty_factor: 1 })
  press('pdentRemovalHelp')
  await userEvent.fill(find('area'), '')
  await userEvent.type(find('area'), area)
  press('btnDentRemovalOK')
  // Two dialogs are open: the calculator and, on top of it, the message with the reason.
  expect([openDialogs(), top().textContent, repair.modified]).toEqual([2, expect.stringContaining(reason), false])
})

test('the time for a dent reaches the repair in hours, and only by OK with an area', () => {
  const { repair } = openRepair({ bulge_area: 25, bulge_area_difficulty_factor: 1 })
  press('pdentRemovalHelp')
  // The stored area and level are filled in on opening, and the time is there at once: 25 × 1 + 2
  // = 27.
  expect(find('dentRemovalTime').value).toBe('27')
  press('btnDentRemovalCancel', 'pdentRemovalHelp')
  // An empty area is no error. OK closes the dialog but stores nothing, so the repair is not even
  // marked as modified.
  enter('area', '')
  press('btnDentRemovalOK')
  expect([openDialogs(), repair.modified]).toEqual([0, false])

  press('pdentRemovalHelp', 'level2')
  enter('area', '10')
  press('btnDentRemovalOK')
  // The panel shows units while the repair holds hours: 32 units at 10 to the hour are 3.2.
  expect(find('pworkTimeUnits').value).toBe('32')
  expect([repair.time, repair.bulge_area, repair.bulge_area_difficulty_factor]).toEqual([3.2, 10, 2])
})

test('a repair that is flattened after all takes a typed time again', () => {
  const { repair } = openRepair()
  press('pparkingDents')
  enter('parkingDentSize0', '20')
  press('btnParkingDentsOK')
  // While parking dents determine the time, it cannot be typed. Flattening drops the dents and
  // unlocks the field.
  expect(find('pworkTimeUnits').readOnly).toBe(true)
  press('pdentRemovalHelp', 'level2')
  enter('area', '10')
  press('btnDentRemovalOK')
  expect([find('pworkTimeUnits').readOnly, repair.parkingDents, repair.time]).toEqual([false, [], 3.2])
})

// Both ways out of parking dents have to clean up the paint position of level 0 that the dents
// brought along.
test.each([
  ['removed again', ['pparkingDents', 'parkingDentsRemoveAll', 'btnParkingDentsOK']],
  ['flattened after all', ['pdentRemovalHelp', 'btnDentRemovalOK']],
])('a repair whose parking dents needed no paint does not look painted when they are %s', (_, presses) => {
  const { copies } = openRepair({ bulge_area: 10, bulge_area_difficulty_factor: 2 })
  press('pparkingDents')
  enter('parkingDentSize0', '20')
  press('btnParkingDentsOK')
  expect(copies.L).toMatchObject({ lacquerLevel: 0 })
  // The first id opens the dialog, and the area can be entered only after that. Without an area,
  // OK would change nothing.
  const [opening, ...others] = presses
  press(opening!)
  if (opening === 'pdentRemovalHelp') enter('area', '10')
  press(...others)
  expect(isSelected(copies.L)).toBe(false)
})

test('parking dents add up, each with its preparation, and can be taken out', () => {
  const { repair, copies } = openRepair()
  const times = () => [find('parkingDentTimeUnits').value, find('parkingDentTimeHours').value]
  press('pparkingDents', 'parkingDentOpt0_10')
  // The option's name contains markup on purpose: it has to appear as text.
  expect(find('parkingDentsTable').textContent).toContain('<b>Edge</b> (+3')
  enter('parkingDentSize0', '20')
  enter('parkingDentSize1', '30')
  // Size 20 with the edge takes 6 + 2 + 3 = 11 units and size 30 takes 9 + 2 = 11, together 22.
  // The deduction of 50 is not part of it.
  expect(times()).toEqual(['22', '2,20'])
  enter('parkingDentSize2', '30')
  press('parkingDentOpt2_10')
  // A size of 0 takes the second dent out and the button removes the first. The third is left with
  // 9 + 2 + 3 = 14 units, which is 1.4 hours.
  enter('parkingDentSize1', '0')
  top().querySelector<HTMLElement>('.zidAdParkingDentRemove')!.click()
  press('btnParkingDentsOK')
  expect([repair.parkingDents, repair.time]).toEqual([[{ size: 30, options: [10] }], 1.4])
  expect(copies.L?.lacquerLevel).toBe(0)

  press('pparkingDents', 'parkingDentsRemoveAll', 'btnParkingDentsOK')
  expect([repair.parkingDents, repair.repairType, repair.time]).toEqual([[], null, null])
  // With the dents gone, a typed time counts again, and OK on an empty list must not wipe it.
  enter('pworkTimeHours', '2')
  press('pparkingDents', 'btnParkingDentsOK')
  expect(find('pworkTimeHours').value).toBe('2')
})

test('a refused OK leaves nothing of the parking dents behind', () => {
  const dents = { parkingDents: [{ size: 20, options: [] }] }
  const { repair, copies } = openRepair(dents, graphical(1234, 'L', { lacquerLevel: 0 }))
  // Kept to prove further down that paint is changed in this same object and not replaced by a new
  // one.
  const lacquer = copies.L!
  press('pparkingDents', 'parkingDentOpt0_10')
  expect(find('parkingDentLacquerData').checkVisibility()).toBe(false)
  press('parkingDentLacquer')
  enter('parkingDentlacquerTimeHours', 'abc')
  // The text is no number, so OK is refused with a message. That is closed first, then the
  // calculator is cancelled and the loss of its changes confirmed.
  press('btnParkingDentsOK')
  expect(openDialogs()).toBe(2)
  press('btnExtSelOK', 'btnParkingDentsCancel', 'btnDelConfOk')
  expect([repair.parkingDents, lacquer.modified]).toEqual([[{ size: 20, options: [] }], false])

  press('pparkingDents', 'parkingDentLacquer', 'btnParkingDentsOK')
  expect(copies.L).toBe(lacquer)
  expect(lacquer.lacquerLevel).toBe(2)
})

// The size and option in the last row are unknown and add nothing, which leaves the 2 units of
// preparation. The row before takes 6 + 2 + 3 = 11 units, or 1.1 hours. No dents give null rather
// than 0.
test.each([
  [[], null],
  [[{ size: 20, options: [10] }], 1.1],
  [[{ size: 99, options: [77] }], 0.2],
])('the stored dents %j take %s hours', (parkingDents, hours) => {
  expect(parkingDentsDialog.calculateTotalTime(graphical(1, 'I', { parkingDents }))).toBe(hours)
})

/**
 * A position that is kept but no longer selected does not count as stored work.
 */
const storedCodes = () => positionsData.currentPositions.filter(isSelected).map(({ repairCode }) => repairCode)

// Without the tick, paint of another code stays as it was; with it, the paint of the dents takes
// the place of M.
test.each([
  ['M', [], ['I', 'M']],
  ['C', [], ['I', 'C']],
  ['M', ['parkingDentLacquer'], ['I', 'L']],
])('parking dents on a part painted by %s, with %j ticked, store %j', (code, ticks, codes) => {
  const { commit } = openRepair({}, graphical(1234, code, { lacquerLevel: 3 }))
  press('pparkingDents', ...ticks)
  enter('parkingDentSize0', '20')
  press('btnParkingDentsOK')
  commit()
  expect(storedCodes()).toEqual(codes)
})

test('unticked paint keeps nothing that would be paid for', () => {
  const { copies } = openRepair({}, graphical(1234, 'L', { lacquerLevel: 2, lacquerMaterial: 40, price: 90 }))
  // Stored paint of level 2 opens with the box ticked, so this press takes the tick away.
  press('pparkingDents', 'parkingDentLacquer')
  enter('parkingDentSize0', '20')
  press('btnParkingDentsOK')
  expect(copies.L).toMatchObject({ lacquerLevel: 0, lacquerMaterial: null, price: null })
})

test.each([3, 4, 6])(
  'a part whose parking dents need no paint does not look painted where paint method %i has no level for that',
  (selectedLacquerMethod) => {
    activityRelatedData.CalculationFactor = { selectedLacquerMethod }
    // Once without any paint and once with stored paint. The latter opens ticked, which is why the
    // box is pressed in that case alone.
    for (const stored of [[], [graphical(1234, 'L', { lacquerMaterial: 40 })]]) {
      const { copies } = openRepair({}, ...stored)
      press('pparkingDents')
      enter('parkingDentSize0', '20')
      if (stored.length > 0) press('parkingDentLacquer')
      press('btnParkingDentsOK')
      expect(isSelected(copies.L)).toBe(false)
    }
  },
)

// Under method 4 the level stays null, yet the paint has to count as selected.
test.each([
  [1, 2],
  [4, null],
])(
  'by paint method %i the paint of parking dents is of level %o, where that can be read',
  (selectedLacquerMethod, level) => {
    activityRelatedData.CalculationFactor = { selectedLacquerMethod }
    const { copies } = openRepair()
    press('pparkingDents')
    enter('parkingDentSize0', '20')
    press('parkingDentLacquer', 'btnParkingDentsOK')
    expect([isSelected(copies.L), copies.L?.lacquerLevel]).toEqual([true, level])
  },
)

// The level is 0 here too, but time and material were entered, so the position must not be taken
// for one that the dents may clear.
test('by Cesvimap, paint that was entered by hand stays when parking dents are added', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 4 }
  const entered = { lacquerLevel: 0, time: 2, manualWorkTime: 1, lacquerMaterial: 40 }
  const { copies } = openRepair({}, graphical(1234, 'L', entered))
  press('pparkingDents')
  enter('parkingDentSize0', '20')
  press('btnParkingDentsOK')
  expect(copies.L).toMatchObject(entered)
})

/**
 * A function, so that the position is read after the test has loaded it and not while the table is
 * built.
 */
const editLine = () => positionEditDialog.showDialog(positionsData.currentPositions[0]!)
test.each([
  ['edited', editLine, 'edit', 'editDesc', 'Box', ['Box I', 'Box L']],
  ['renamed', editLine, 'edit', 'editDesc', 'Lid', ['Lid I', 'Lid L']],
  ['added', () => positionAddManualDialog.showDialog('Cap'), 'addMan', 'manDesc', 'Lid', ['Box I', 'Lid I', 'Lid L']],
])(
  'the paint of parking dents is stored under the name of a line that is %s',
  (_, show, prefix, field, name, lines) => {
    loadPositions(manual('Box', 'I'))
    standIn('zod.controller.mainEventController', 'positionsModified')
    show()
    // A line that is being added has no repair code yet, and its parking dents belong to a repair
    // of code I.
    if (prefix === 'addMan') enter('manRc', 'I')
    press(`${prefix}parkingDents`, 'parkingDentLacquer')
    enter('parkingDentSize0', '20')
    enter('parkingDentlacquerTimeHours', '1,5')
    press('btnParkingDentsOK')
    // The name changes after the dents were confirmed, so the paint has to take the name that the
    // line has when it is stored.
    enter(field, name)
    press('btnExtSelOK')
    const stored = positionsData.currentPositions
    expect(stored.map(({ processName, repairCode }) => `${processName} ${repairCode}`).toSorted()).toEqual(lines)
    expect(stored.find(({ repairCode }) => repairCode === 'L')).toMatchObject({ time: 1.5, manualWorkTime: 1 })
  },
)

test('protection goes into the working copy, and is stored with it', () => {
  const { copies, host, commit } = openRepair({}, graphical(1234, 'O'))
  press('pCavityUndercoat', 'btnExtSelOK')
  // OK without a change creates no B and leaves the stored O selected.
  expect([copies.B, isSelected(copies.O)]).toEqual([undefined, true])

  press('pCavityUndercoat', 'extSelCavityselected', 'zidAdUndercoatTabTab', 'extSelUndercoatselected')
  enter('extSelUndercoatworkTimeHours', '0,5')
  press('btnExtSelOK')
  expect(host.updateRcSelections).toHaveBeenLastCalledWith(1234)
  expect(find('pCavityUndercoat').querySelector('b')?.textContent).toBe('Underbody coating')
  // The working copy has changed, but the stored positions still show O. It gives way to B only
  // with the commit.
  expect(storedCodes()).toEqual(['I', 'O'])
  commit()
  expect(storedCodes()).toEqual(['I', 'B'])
  expect(positionsData.newPositions).toMatchObject([{ time: 0.5, zodInfo: expect.stringMatching(/^L\|/) }])
})

test('a refused protection shows its tab and leaves nothing behind; one that is not chosen is not checked', () => {
  const { copies } = openRepair({}, graphical(1234, 'O', { price: 5 }))
  press('pCavityUndercoat', 'extSelUndercoatselected')
  // The cavity's price is valid, yet it must not be taken over while the other tab is refused: O
  // keeps its 5 until both pass.
  enter('extSelCavityprice', '7')
  enter('extSelUndercoatprice', 'abc')
  press('btnExtSelOK')
  expect(top().querySelectorAll('li')).toHaveLength(1)
  press('btnExtSelOK')
  expect(find('extSelUndercoatprice').checkVisibility()).toBe(true)
  expect([copies.O?.price, copies.B]).toEqual([5, undefined])

  // Without its tick the undercoat is not checked, although "abc" still stands in its field, and
  // the cavity's 7 goes through.
  press('extSelUndercoatselected', 'btnExtSelOK')
  expect([openDialogs(), copies.O?.price, copies.B]).toEqual([0, 7, undefined])
})
