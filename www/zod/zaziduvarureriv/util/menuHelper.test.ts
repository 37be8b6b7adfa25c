import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { forgetModules, provide, type ModuleId } from '../../modules.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData, type Tab } from '../model/layoutData.ts'
import { menuData, type MenuContext, type MenuEntry } from '../model/menuData.ts'
import { menuHelper } from './menuHelper.ts'

/**
 * A shallow copy is enough as long as tests replace whole menus. An entry changed in place would
 * stay changed for the tests that follow.
 */
const menus = { ...menuData }
let layout: Spies

beforeEach(() => {
  // Panels provided by one test must not count as loaded in the next, since the commands behave
  // differently without them.
  forgetModules()
  layoutData.resetToDefaults()
  layout = spyModule('zod.view.mainLayout', { dragging: false })
  spyModule('zod.controller.calculationController')
})
afterEach(() => {
  Object.assign(menuData, menus)
  browserData.mobileMode = false
})

const hidden = (): boolean => false
const options = (entries: MenuEntry[]): unknown[] => entries.map((entry) => entry.option ?? '-')

test('a heading goes with its entries, and separators never double', () => {
  menuData.mainMenu = [
    { separator: true },
    { option: 'A' },
    { separator: true },
    { entries: 'zoom' },
    { separator: true },
  ]
  menuData.zoom = [{ option: 'C', display: hidden }]
  // With its only entry hidden, the zoom heading goes too. The separators around it then meet, and
  // the second is dropped: five entries become three. A separator at the start or end stays.
  expect(options(menuHelper.getVisibleEntries('mainMenu'))).toEqual(['-', 'A', '-'])
  menuData.zoom = [{ option: 'C', enabled: hidden }]
  const entries = menuHelper.getVisibleEntries('mainMenu')
  // A disabled entry is still visible, so the heading returns and keeps the separators apart.
  // Positions count the visible entries from 0.
  expect(entries.map(({ position }) => position)).toEqual([0, 1, 2, 3, 4])
  // The position is written to a copy; the menu table itself stays as it was.
  expect(menuData.mainMenu[1]).not.toHaveProperty('position')
})

test('each question gets a context of its own', () => {
  const contexts: MenuContext[] = []
  // push returns the new length, which is at least 1, so the entry is visible and its context is
  // noted in one step.
  const display = (context: MenuContext): boolean => contexts.push(context) > 0
  menuData.zoom = [{ display }, { display }]
  menuHelper.getVisibleEntries('zoom')
  // The matcher would look into the spies.
  expect([contexts[0] === contexts[1], contexts[0]!.layoutData === layoutData]).toEqual([false, true])
})

// Each row gives the remembered choice, what is changed about the entry "hail", and the actions
// expected. A hidden choice falls back to the first visible entry, but a disabled one does not:
// nothing runs then.
test.each([
  ['the chosen entry', 'hail', {}, ['hail']],
  ['the first one when the chosen one is hidden', 'hail', { display: hidden }, ['zone']],
  ['none when the chosen one is not possible now', 'hail', { enabled: hidden }, []],
  ['the first one when none was chosen', undefined, {}, ['zone']],
])('a drop-down button repeats %s', (_, chosen, hail, expected) => {
  const done: string[] = []
  menuData.sideBySideLeft = [
    { option: 'zone', action: () => done.push('zone') },
    { option: 'hail', action: () => done.push('hail'), ...hail },
  ]
  layoutData.dropDownDefault = chosen ? { sideBySideLeft: chosen } : {}
  menuHelper.executeDropdownDefault('sideBySideLeft')
  // The second call comes during a drag and must do nothing; otherwise the action would be noted
  // twice.
  layout.dragging = true as never
  menuHelper.executeDropdownDefault('sideBySideLeft')
  expect(done).toEqual(expected)
})

/** Panels that have everything to say yes to; their names are noted when they act. */
function openPanels(...names: string[]): string[] {
  // One list for all panels, so that it also shows the order in which they acted.
  const acted: string[] = []
  const yes = (): boolean => true
  for (const name of names) {
    const act = (what: string) => () => void acted.push(`${name} ${what}`)
    provide(
      `zod.presenter.${name}` as ModuleId,
      {
        ...{ hasModifications: yes, hasInputErrors: yes, isUndoPossible: yes },
        ...{ isDeletePossible: yes, isNewPositionPossible: yes },
        undoModifications: act('undo'),
        updateCalcPreview: act('preview'),
        deleteSelected: act('delete'),
        createNewPosition: act('new'),
      } as never,
    )
  }
  return acted
}
const questions = [
  'hasModifications',
  'hasInputErrors',
  'isUndoPossible',
  'isDeletePossible',
  'isCreateNewPositionPossible',
] as const
/**
 * The answers stand in the order of the questions above, which is also the order of the booleans
 * in the table below.
 */
const answers = (): boolean[] => questions.map((question) => menuHelper[question]())
const result = ['calcResult', 'calcResultPositions', 'calcResultSummary']

// The panels say yes to everything, so each false comes from the routing. The cost rates, for
// example, are never asked about input errors, and "maintenance" has no rows to delete or add.
// "zone" has no input of its own and no result beside it, so nothing acts.
test.each<[Tab, boolean[], string[]]>([
  ['damageScope', [true, true, true, true, false], ['damageScope undo', 'damageScope delete']],
  ['manualTable', [true, true, true, true, true], ['manualTable undo', 'manualTable delete', 'manualTable new']],
  ['maintenance', [true, true, true, false, false], ['maintenance undo']],
  ['activityRelatedData', [true, false, true, false, false], ['activityRelatedData undo']],
  ['calcResult', [true, true, true, false, false], result.map((name) => `${name} undo`)],
  ['zone', [false, false, false, false, false], []],
])('commands go to the presenter of the tab "%s", once it is loaded', (tab, expected, expectedActs) => {
  layoutData.selectedTab = tab
  // Before the panels are provided every answer is false, even on a tab that takes input.
  expect(answers()).toEqual([false, false, false, false, false])
  const acted = openPanels('damageScope', 'manualTable', 'maintenance', 'activityRelatedData', ...result)
  expect(answers()).toEqual(expected)
  menuHelper.undo()
  menuHelper.delete()
  menuHelper.createNewPosition()
  expect(acted).toEqual(expectedActs)
})

test('a result beside the drawing takes the commands, and on the phone undo draws it anew', () => {
  const acted = openPanels(...result)
  // calcResultPossible alone is enough to bring the result into view beside "group". It stays true
  // for "images", where the answer is nevertheless false because that tab fills the screen.
  Object.assign(layoutData, { selectedTab: 'group', calcResultPossible: true })
  expect(menuHelper.hasModifications()).toBe(true)
  layoutData.selectedTab = 'images'
  expect(menuHelper.hasModifications()).toBe(false)

  layoutData.selectedTab = 'calcResult'
  browserData.mobileMode = true
  menuHelper.undo()
  // Only the first panel is treated differently in mobile mode; the other two undo as usual.
  expect(acted).toEqual(['calcResult preview', 'calcResultPositions undo', 'calcResultSummary undo'])
})

test('the main menu opens where the toolbar button was, and not while the layout is dragged', () => {
  // No position is remembered yet, so there is nowhere to open the popup.
  menuHelper.showMainMenu()
  expect(layout.showPopupWindow).not.toHaveBeenCalled()
  layoutData.mainMenuPos = { left: 5, top: 6, width: 70, height: 52, pos: 'below' }
  menuHelper.showMainMenu()
  layout.dragging = true as never
  menuHelper.showMainMenu()
  // Three calls leave one popup: the first had no position and the last came during a drag.
  expect(vi.mocked(layout.showPopupWindow!).mock.calls).toEqual([['zod.presenter.mainMenu', 5, 6, 70, 52, 'below']])
})
