/*
 * Runs the tab of invalid processes in a page with real dialogs, while the main event controller
 * is replaced by spies. Before each test three positions are loaded and the tab is initialized;
 * show then plays the part of a calculation result that reports certain entries. The tests read
 * the drawn rows, press their buttons or call the tab directly, and check the stored positions and
 * what the controller was told. The last two tables check the manual copy on its own, without the
 * tab.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { listenForActions } from '../../global/actions.ts'
import { load } from '../../modules.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, manual, standIn } from '../testing/positions.ts'
import { invalidProcesses as tab } from './invalidProcesses.ts'
import { manualCopyOf } from './invalidProcesses/conversion.ts'

const spies = () =>
  standIn('zod.controller.mainEventController', 'positionsModified', 'switchToTab', 'constructionGroupSelected')
let coordinator: ReturnType<typeof spies>

beforeEach(async () => {
  await openPageForDialogs()
  // Loaded beforehand so that the table is built within show, whose callers read the rows right
  // after it.
  await load('zod.util.dataTableHelper')
  listenForActions()
  coordinator = spies()
  // The tab only gives way to another one while it is the selected one.
  layoutData.selectedTab = 'invalidProcesses'
  loadPositions(
    graphical(1234, 'E', { processName: 'Door', price: 5 }),
    graphical(1234, 'M', { processName: 'Door' }),
    graphical(55, 'C', { processName: '<b>Lamp</b>', isManualName: true }),
  )
  tab.initialize(document.body.appendChild(document.createElement('div')))
})

/**
 * The first call builds the table through resize; on later ones only updateResult has an effect.
 */
function show(...entries: string[]): void {
  calculationResultData.invalidProcesses = entries
  tab.resize()
  tab.updateResult()
}
const rows = () => [...tab.element.querySelectorAll<HTMLTableRowElement>('tbody tr')]
const buttons = (): number[] => rows().map((row) => row.querySelectorAll('button').length)
/**
 * Takes the first match, which is the button of the topmost row that has one.
 */
const press = (label: string): void => tab.element.querySelector<HTMLElement>(`[aria-label="${label}"]`)!.click()

// No L is stored for 1234, so its M is listed instead, and 99E has no position and is skipped.
// Sorted by number, 55 comes before 1234. The name with tags has to appear as plain text. The row
// of 55 has three buttons, as code C gets no process information.
test('lists the stored positions by their number, and acts on M where L was reported', async () => {
  show('1234L', '99E', '55C')
  expect(rows().map((row) => row.cells[3]!.textContent)).toEqual(['<b>Lamp</b>', 'Door'])
  expect(buttons()).toEqual([3, 4])
  show('1234L')
  press('Delete')
  await expect.poll(() => positionsData.removedPositions.map(({ repairCode }) => repairCode)).toEqual(['M'])
  expect(coordinator.positionsModified).toHaveBeenCalledOnce()
})

test('a position that was stored without a name has that of its part', () => {
  selectablePartsData.partsByDvn[1234]!.desc = 'Tow bar'
  loadPositions(graphical(1234, 'E'))
  show('1234E')
  expect(rows()[0]!.cells[3]!.textContent).toBe('Tow bar')
})

// The spy redraws the list as a new result would, so after 55 is gone the second press hits the
// button of 1234.
test('a double tap removes one position, not also the one that moves up', () => {
  coordinator.positionsModified.mockImplementation(tab.updateResult)
  show('55C', '1234E')
  // On a busy machine the first one takes longer than a double tap.
  const clock = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(performance.now())
  press('Delete')
  press('Delete')
  clock.mockRestore()
  expect(positionsData.removedPositions.map(({ processNumber }) => processNumber)).toEqual([55])
})

test('the equipment check asks once for a double click, and offers what the process depends on', async () => {
  const answer = Promise.withResolvers<object>()
  const ajaxCall = vi.spyOn(zavInstance, 'ajaxCall').mockReturnValue(answer.promise as never)
  show('1234L')
  // Called directly, past the time check of the actions. The first call marks the element as busy
  // before it waits for anything, and so the second returns at once.
  const checks = [tab.showEquipmentSelection(1234, 'M'), tab.showEquipmentSelection(1234, 'M')]
  answer.resolve({ equipmentSelection: [{ av: 250, name: 'Heated windscreen', selected: false }] })
  await Promise.all(checks)
  expect(ajaxCall.mock.calls.map(([request]) => request)).toMatchObject([
    { action: 'checkEquipmentForProcesses', processes: ['1234M'], ignoreShownEquipment: true },
  ])
  expect(document.querySelector('dialog[open] .equipmentSelectionDialog')!.textContent).toContain('Heated windscreen')
})

test('a calculation that can only be viewed offers nothing that changes it', () => {
  configurationData.readOnly = true
  show('1234E')
  expect(buttons()).toEqual([1])
})

test('the tab stays until the result lists nothing, then shows the part that was dealt with', async () => {
  show('55C')
  tab.removePosition(55, 'C')
  // The position is gone but the result still reports 55C, so the note appears while the tab
  // stays.
  tab.updateResult()
  // Leaving is decided in a microtask. This lets it run, as otherwise the next check would pass
  // too early to mean anything.
  await Promise.resolve()
  expect(document.getElementById('zidAdNoInvalidProcesses')!.hidden).toBe(false)
  expect(coordinator.constructionGroupSelected).not.toHaveBeenCalled()
  show()
  await vi.waitFor(() => expect(coordinator.constructionGroupSelected).toHaveBeenCalledWith(10))
})

// Nothing was dealt with yet, so there is no part whose drawing could follow and the damage scope
// is opened. The first check runs before the microtask, the second waits for it.
test('as the start tab with nothing to list it gives way once the layout has shown it', async () => {
  show()
  expect(coordinator.switchToTab).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(coordinator.switchToTab).toHaveBeenCalledWith('damageScope'))
})

test('a conversion is one change: when it is reported the old position is gone, and its labour stays', async () => {
  await load('zod.dialog.positionEditDialog')
  vehicleDependentData.timeUnitsPerHour = 10
  answerDispatcher({ getWorkInformation: { workState: 'ok', workTime: 32 } })
  const reported: unknown[] = []
  // Records, at each report, the types of the positions with code E. A report made halfway would
  // show the graphical one, or both.
  coordinator.positionsModified.mockImplementation(() =>
    reported.push(
      positionsData.currentPositions.filter(({ repairCode }) => repairCode === 'E').map(({ type }) => type),
    ),
  )
  // Cancelling comes first and must change nothing, so that the single report can only stem from
  // OK.
  for (const button of ['btnExtSelCancel', 'btnExtSelOK']) {
    tab.convertToManual(1234, 'E')
    await expect.poll(() => document.querySelector('#btnExtSelOK:enabled')).not.toBeNull()
    document.getElementById(button)!.click()
  }
  expect(reported).toEqual([[inputTypes.MANUAL]])
  // The 32 units of the answer at 10 units per hour make 3.2 hours.
  expect(positionsData.newPositions).toMatchObject([{ processName: 'Door', price: 5, manualWorkTime: 1, time: 3.2 }])
  expect(positionsData.removedPositions.map(({ lnr }) => lnr)).toEqual([100])
})

test('the app, which has no server to ask for the labour, converts all the same', async () => {
  browserData.mobileMode = true
  const requests = answerDispatcher({})
  tab.convertToManual(1234, 'E')
  await expect.poll(() => document.querySelector('#btnExtSelOK:enabled')).not.toBeNull()
  document.getElementById('btnExtSelOK')!.click()
  expect(positionsData.newPositions).toMatchObject([{ type: inputTypes.MANUAL, processName: 'Door', price: 5 }])
  // Not a single request may have been sent, although the conversion went through.
  expect(requests).toEqual([])
})

// The paint has to survive both on its own and when it names as its parent the very replacement
// that the conversion removes.
test.each([{ lacquerLevel: 4 }, { lacquerLevel: 4, parentProcessNumber: 1234, parentRepairCode: 'E' }])(
  'a new part whose replacement is converted keeps its paint %j',
  async (paint) => {
    browserData.mobileMode = true
    loadPositions(graphical(1234, 'E', { price: 5 }), graphical(1234, 'L', paint))
    tab.convertToManual(1234, 'E')
    await expect.poll(() => document.querySelector('#btnExtSelOK:enabled')).not.toBeNull()
    document.getElementById('btnExtSelOK')!.click()
    expect(positionsData.currentPositions).toMatchObject([{ repairCode: 'L', ...paint }, { type: inputTypes.MANUAL }])
  },
)

test.each<[Partial<RepairPosition>, Partial<RepairPosition>]>([
  [
    { manualWorkTime: 1, time: 2 },
    { manualWorkTime: 1, time: 2 },
  ],
  [
    { manualWorkTime: 2, workFlatRate: 80 },
    { manualWorkTime: 2, workFlatRate: 80 },
  ],
  [
    { manualWorkTime: 3, time: 0.5 },
    { manualWorkTime: 1, time: 3.7 },
  ],
  [
    { manualWorkTime: 4, time: 4 },
    { manualWorkTime: 1, time: 0 },
  ],
  [
    { manualWorkTime: 5, supplementDifficulty: 0.3 },
    { manualWorkTime: 1, time: 3.5, supplementDifficulty: null },
  ],
])('work entered as %j becomes %j', (entered, converted) => {
  vehicleDependentData.timeUnitsPerHour = 10
  expect(manualCopyOf(graphical(1, 'E', entered), { dvnLeft: 1, workTimes: { EL: 32 } })).toMatchObject(converted)
})

// A name with @ holds one name for each side, and L or R picks its half. Grille becomes number 3
// because grille, whatever its case, and Grille (2) are taken for code E. Wing stays free, since
// it is only taken for code I.
test.each([
  ['Wing l. @ Wing r.', 'L|1|2|x', 'Wing l.'],
  ['Wing l. @ Wing r.', 'R|1|2|x', 'Wing r.'],
  ['Wing l.@Wing r.', '', 'Wing l. / Wing r.'],
  ['Wing', 'R|1|2|x', 'Wing right'],
  ['Wing', 'R|1||x', 'Wing'],
  ['Grille', '', 'Grille (3)'],
  [undefined, undefined, 'Unknown'],
])('"%s" with the side "%s" becomes "%s"', (processName, zodInfo, expected) => {
  loadPositions(manual('grille', 'E'), manual('Grille (2)', 'E'), manual('Wing', 'I'))
  expect(manualCopyOf(graphical(1, 'E', { processName, zodInfo })).processName).toBe(expected)
})
