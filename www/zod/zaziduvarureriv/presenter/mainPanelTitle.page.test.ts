/*
 * Drives the title bar on a test page with the layout module itself, while the controllers and
 * neighbouring presenters are spies. A test sets `layoutData` through show(), which has the panels
 * resized; the listener added there passes `panelResize` on to the bar. The outcome is then read
 * from the page as the title text and the ids of the visible buttons, and clicks are checked by
 * the spies they reach. The data modules are shared by all tests, so what a test relies on has to
 * be set in beforeEach or in the test itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { provide } from '../../modules.ts'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { mainPanelTitle } from './mainPanelTitle.ts'

/**
 * Made anew before each test, so that the calls counted in one test don't show up in the next.
 */
let coordinator: Spies
let calculation: Spies
let groups: Spies

beforeEach(() => {
  openPage()
  for (const data of [calculationResultData, vehicleDependentData]) data.resetToDefaults()
  browserData.mobileMode = false
  // Keeps the tests from storing their layout.
  vi.spyOn(layoutData, 'save').mockReturnValue()
  coordinator = spyModule('zod.controller.mainEventController')
  calculation = spyModule('zod.controller.calculationController', { unsavedModifications: false })
  groups = spyModule('zod.presenter.constructionGroups', { FILTER_NORMAL: 1, FILTER_HAIL: 2 })
  groups.getGroupCount!.mockReturnValue(3)
  // Answers around group 12: a step of -1 gives key 11 and "Group 11", a step of 1 gives key 13
  // and "Group 13".
  groups.getSkipGroup!.mockImplementation((places: number) => ({ key: 12 + places, name: `Group ${12 + places}` }))
  for (const name of ['constructionGroupsDropdown', 'graphicToolbar', 'damageScope', 'manualTable'])
    spyModule(`zod.presenter.${name}`)
  // The bar finds the layout through use(), so it has to be registered under this name before
  // show() builds the bar.
  provide('zod.view.mainLayout', mainLayout)
  // The angle brackets would vanish from the title if the name were set as markup. The pair of
  // numbers is expected to appear as "12/2007->12/2008".
  vehicleDependentData.groupNamesById = { 12: 'Door <left> 4560->4680' }
  configurationData.saveImmediately = true
})
afterEach(() => {
  vi.restoreAllMocks()
  // The timer of the layout would otherwise go on running during the next test.
  clearInterval(mainLayout.resizeCheckTimer ?? undefined)
})

/**
 * Can be called several times in a test: the bar is built only while its title is missing, and
 * later calls just change the layout. Side by side and both groups go back to their defaults each
 * time; other members, such as `selectionMode`, keep their value unless they are passed.
 */
function show(layout: Partial<typeof layoutData> = {}): void {
  if (!element('zidAdMainTitleText')) {
    const bar = element('zidAdMainTitle')
    bar.addEventListener('panelResize', () => mainPanelTitle.resize!())
    mainPanelTitle.initialize(bar)
    startPage()
  }
  Object.assign(layoutData, { sideBySideEnabled: false, currentGroup: 0, currentHailGroup: 0, ...layout })
  mainLayout.resizePanels()
}
const title = (): HTMLElement => element('zidAdMainTitleText')
/**
 * The ids come in document order, and the expected lists rely on that. Buttons inside a hidden
 * parent are left out as well.
 */
const buttons = (): string[] =>
  [...element('zidAdMainTitle').querySelectorAll('button')]
    .filter((button) => button.checkVisibility())
    .map(({ id }) => id)

const zoom = ['zidAdTitleZoomScreen', 'zidAdTitleZoomIn', 'zidAdTitleZoomOut']
const selection = ['btnMultiSel', 'btnRectSel', 'btnPolySel']
const chooser = 'zidAdMainTitleDDArrow'

// Each row holds a name, the layout to show, the expected title and the ids of the visible
// buttons. The arrows to the neighbouring groups are missing from the rows with a group, because
// the spy that decides on them has no answer there.
test.each<[string, Partial<typeof layoutData>, string, string[]]>([
  ['zones', { selectedTab: 'zone' }, 'Zones', []],
  ['no group yet', { selectedTab: 'group' }, 'Choose a construction group', []],
  [
    'a group',
    { selectedTab: 'group', currentGroup: 12 },
    'Door <left> 12/2007->12/2008',
    [chooser, ...zoom, ...selection],
  ],
  [
    'a group while the groups are listed',
    { selectedTab: 'group', currentGroup: 12, constructionGroupsHidden: false },
    'Door <left> 12/2007->12/2008',
    [...zoom, ...selection],
  ],
  ['hail', { selectedTab: 'hail', currentHailGroup: 10001 }, 'Hail damage', [chooser, ...zoom]],
  ['the damage list', { selectedTab: 'damageScope' }, 'Damage list', ['btnDelete', 'btnUndo', 'btnSave']],
  [
    'the manual table',
    { selectedTab: 'manualTable' },
    'Manual positions',
    ['btnCreateNewPosition', 'btnDelete', 'btnUndo', 'btnSave'],
  ],
  ['the result', { selectedTab: 'calcResult' }, 'Calculation preview', ['btnUndo', 'btnSave']],
])('the bar tells what is shown and offers what fits: %s', (_, layout, text, expected) => {
  // The groups count as hidden unless the row says otherwise; the row comes last so that it can
  // override this.
  show({ constructionGroupsHidden: true, ...layout })
  expect([title().textContent, buttons()]).toEqual([text, expected])
})

test('the phone saves only the cost rates and the result here, and goes on from there', () => {
  browserData.mobileMode = true
  show({ selectedTab: 'maintenance' })
  expect(buttons()).toEqual([])
  // The two saves lead to different places: from the cost rates to the zones, from the result to
  // the result view of the phone. Neither goes through the `save` of the coordinator.
  show({ selectedTab: 'activityRelatedData' })
  expect(buttons()).toEqual(['btnUndo', 'btnSave'])
  element('btnSave').click()
  expect(coordinator.showZoneGraphics).toHaveBeenCalled()
  show({ selectedTab: 'calcResult' })
  element('btnSave').click()
  expect(coordinator.showCalcResultMobile).toHaveBeenCalledWith(true)
  expect(coordinator.save).not.toHaveBeenCalled()
})

test('the arrows name the neighbouring groups and lead there', () => {
  groups.shouldShowGroupSkipButtons!.mockReturnValue(true)
  show({ selectedTab: 'group', currentGroup: 12 })
  const [previous, next] = ['zidAdTitlePrevGroup', 'zidAdTitleNextGroup'].map(element)
  expect([previous!.title, next!.title]).toEqual(['Group 11', 'Group 13'])
  next!.click()
  expect(coordinator.constructionGroupSelected).toHaveBeenCalledWith(13)
})

test('the mode in which parts are selected is marked', () => {
  // The mode "multiImg" belongs to none of the three buttons, so it marks as little as no mode at
  // all.
  const marked = (mode: typeof layoutData.selectionMode): string[] => {
    show({ selectedTab: 'group', currentGroup: 12, selectionMode: mode })
    return selection.filter((id) => element(id).dataset.status === 'selected')
  }
  expect([marked('poly'), marked('multi'), marked('multiImg'), marked(null)]).toEqual([
    ['btnPolySel'],
    ['btnMultiSel'],
    [],
    [],
  ])
})

test('a grey command does nothing, whoever clicks it', () => {
  // Taken before the bar is shown, so that the bar and the test share the same spies.
  const table = spyModule('zod.presenter.manualTable')
  show({ selectedTab: 'manualTable' })
  const commands = ['btnCreateNewPosition', 'btnDelete', 'btnUndo', 'btnSave'].map(element)
  // Clicks all four commands and counts how many of the four actions have ever been called. The
  // spies are not cleared in between, so the round that expects 0 has to come before the one that
  // expects 4.
  const act = (): number => {
    for (const command of commands) command.click()
    const acts = [table.createNewPosition, table.deleteSelected, table.undoModifications, coordinator.save]
    return acts.filter((spy) => spy!.mock.calls.length > 0).length
  }
  expect(commands.map(({ dataset }) => dataset.disabled)).toEqual(['1', '1', '1', '1'])
  expect(act()).toBe(0)
  for (const question of ['isNewPositionPossible', 'isDeletePossible', 'isUndoPossible', 'hasModifications'])
    table[question]!.mockReturnValue(true)
  // New answers of the spies change nothing on the page by themselves; the bar asks for them only
  // when it is updated.
  mainPanelTitle.updateButtons()
  expect(commands.map(({ dataset }) => dataset.disabled)).toEqual(Array(4).fill(undefined))
  expect(act()).toBe(4)
})

test('a hosting product saves itself, and offers that outside the full screen', () => {
  const host = Object.assign(document.createElement('div'), { id: 'graphicalPartSelection' })
  const saved = vi.fn()
  // The element with this id stands for the host. Saving from the bar must reach it as a `save`
  // event, and must not call the coordinator.
  host.addEventListener('save', saved)
  document.body.append(host)
  configurationData.zelkora = true
  calculation.unsavedModifications = true as never
  show({ selectedTab: 'damageScope' })
  expect(buttons()).not.toContain('btnSave')
  // Setting the field redraws nothing, so the update below is needed before the save button can be
  // clicked.
  mainLayout.isFullscreen = true
  mainPanelTitle.updateButtons()
  element('btnSave').click()
  expect([saved.mock.calls.length, coordinator.save!.mock.calls.length]).toEqual([1, 0])
})

test('the Italian result can be exchanged for that of the maker, and back', () => {
  // Has to be set before the first show(), because the buttons that switch the result are put into
  // the bar only when it is built.
  configurationData.productVariant = 'solvenra'
  show({ selectedTab: 'calcResult' })
  // Without a result nothing is offered. With "common" the button for the insurance result shows,
  // with "italyCommon" the one that leads back.
  const offered = (result: string | null): string[] => {
    calculationResultData.currentCalculationResult = result
    mainPanelTitle.updateButtons()
    return buttons().filter((id) => id.startsWith('btnItalia'))
  }
  expect([offered(null), offered('common'), offered('italyCommon')]).toEqual([
    ...[[], ['btnItaliaCalcInsurance'], ['btnItaliaCalcZAV']],
  ])
})

test('a title that is too long leaves room for the buttons, and opens a list of groups as wide as itself', () => {
  // 41 characters nine times make 369, meant to be far more than the bar can hold beside its
  // buttons.
  vehicleDependentData.groupNamesById[12] = 'A very long name of a construction group '.repeat(9)
  // The list itself is not opened; the spy only keeps the arguments, which are checked below.
  const open = vi.spyOn(mainLayout, 'showConstGroupDropdown').mockReturnValue()
  show({ selectedTab: 'group', currentGroup: 12, constructionGroupsHidden: true })
  const bar = element('zidAdMainTitle').getBoundingClientRect()
  const last = element('btnPolySel').getBoundingClientRect()
  expect(last.right).toBeLessThanOrEqual(bar.right)
  expect(title().getBoundingClientRect().right).toBeLessThanOrEqual(element(chooser).getBoundingClientRect().left)

  title().click()
  element(chooser).click()
  expect(open).toHaveBeenCalledTimes(2)
  // The title and the arrow open the same list, so the first call is enough. It starts at the left
  // edge, since no skip arrows stand before the title, and its filter is the 1 given as
  // `FILTER_NORMAL` above.
  const [left, top, width, filter] = open.mock.calls[0]!
  expect([left, top, filter]).toEqual([0, element('zidAdMainTitle').offsetTop + 35, 1])
  // The list spans the title and the arrow beside it, so it is wider than the title by less than
  // 36 pixels.
  expect(width).toBeGreaterThan(title().offsetWidth)
  expect(width).toBeLessThan(title().offsetWidth + 36)
})

test('the drawing beside a group can be closed, and only while it is there', () => {
  // The wish outlives the tab that it was made for.
  show({ selectedTab: 'zone', currentGroup: 12, sideBySideEnabled: true })
  // The flag for side by side is set, but the button also needs the hail tab.
  expect(buttons()).not.toContain('zidAdTitleClose')
  show({ selectedTab: 'hail', currentGroup: 12, sideBySideEnabled: true })
  expect(buttons()).toContain('zidAdTitleClose')
  element('zidAdTitleClose').click()
  // Both flags have to go; the one for hail alone would leave the general wish standing.
  expect(layoutData).toMatchObject({ sideBySideEnabled: false, sideBySideEnabledHail: false })
  expect(buttons()).not.toContain('zidAdTitleClose')
})
