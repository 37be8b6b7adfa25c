/*
 * Drives the title and view toolbars in a rendered page, with the main layout real and the
 * controllers and target modules replaced by spies. Before each test some of the shared data is
 * reset or given fixed values; the test then changes that data, calls `open` to build both
 * toolbars, and checks what is visible or which spy was called. The toolbars read the data while
 * they are built, so settings that decide which buttons exist must be in place before `open`.
 * Changes made later need an explicit update, resize or refresh before they can be checked.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import { provide } from '../../modules.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { disableComponents } from '../controller/mobileController/session.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData, type ToolbarSwitches } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { tiresData } from '../model/tiresData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { titleToolbar } from './titleToolbar.ts'
import { viewToolbar } from './viewToolbar.ts'

/**
 * Both are created anew before each test, so a test may change their properties or return values
 * without affecting the next one.
 */
let coordinator: Spies
let calculation: Spies
let page: HTMLElement

/** Modules that the buttons lead to. */
const destinations = [
  ...['damageScope', 'manualTable', 'invalidProcesses', 'hailGraphics', 'maintenance', 'repairManualsPresenter'],
  ...['activityRelatedData', 'calcResult', 'calcResultSticky', 'constructionGroups', 'partSearch'],
].map((name) => `zod.presenter.${name}`)

beforeEach(() => {
  page = openPage().container
  for (const data of [calculationResultData, positionsData, tiresData, vehicleDependentData]) data.resetToDefaults()
  // Fixed separators make the expected amounts independent of defaults: 1234.5 has to read
  // 1.234,50.
  Object.assign(localizationData, { thousandsSeparator: '.', decimalSeparator: ',', currencyDecimals: 2 })
  browserData.mobileMode = false
  // Stubbed so that clicks which save the layout store nothing, while the call can still be
  // checked.
  vi.spyOn(layoutData, 'save').mockReturnValue()
  const commands = Object.fromEntries(
    ['addPosition', 'toggleImageGallery', 'showTireSelection'].map((name) => [name, vi.fn()]),
  )
  // Input is accepted unless a test says otherwise; with a plain spy the result would be
  // undefined, and printing would stop before it saves.
  coordinator = spyModule('zod.controller.mainEventController', { submitModifications: vi.fn(() => true), ...commands })
  calculation = spyModule('zod.controller.calculationController', { uncalculatedModifications: false })
  for (const id of [...destinations, 'zod.dialog.positionAddDialog', 'zod.dialog.editToolbarDialog']) spyModule(id)
  // The real layout is registered because the toolbars look it up by name, and the resize tests
  // depend on its measuring.
  provide('zod.view.mainLayout', mainLayout)
  tiresData.dvnPos = { 1: 4 }
})
afterEach(() => {
  vi.restoreAllMocks()
  // The layout's timer would go on running into the next test. It can be null, which the type of
  // `clearInterval` does not accept.
  clearInterval(mainLayout.resizeCheckTimer ?? undefined)
  localizationData.resetToDefaults()
})

/**
 * Builds both toolbars from the data as it stands. The resize listener is attached before
 * `initialize`, so a `panelResize` event sent during or after the building already reaches the
 * toolbar.
 */
function open(): void {
  for (const toolbar of [titleToolbar, viewToolbar]) {
    const panel = element(toolbar === titleToolbar ? 'zidAdTitleToolbar' : 'zidAdViewToolbar')
    panel.addEventListener('panelResize', () => toolbar.resize())
    toolbar.initialize(panel)
  }
  startPage()
}

/**
 * A button can be in the document and still be hidden by its own style or an ancestor's, so
 * presence alone is not enough.
 */
const isShown = (button: Element): boolean => button.checkVisibility()
/**
 * The ids come in document order, so the expected lists check the order of the buttons as well.
 */
const shown = (selector: string): string[] =>
  [...document.querySelectorAll(selector)].filter(isShown).map(({ id }) => id)
/**
 * The prefix matches both `selected` and `selectable`, but leaves out disabled buttons.
 */
const tabs = (): string[] => shown('#zidAdViewToolbar [data-status^="select"]')
/**
 * Looked up at each call, because a rebuild replaces the node and a kept reference would point to
 * a detached one.
 */
const total = (): HTMLElement => element('zidAdTbCalcResult')

/**
 * In the order in which they stand on the toolbar; the rows below filter this list and so keep
 * that order.
 */
const allTabs = [
  ...['btnDamageScope', 'btnZoneGraphics', 'btnGroupGraphics', 'btnHailGraphics', 'btnMaintenance'],
  ...['btnRepairManuals', 'btnCostRates', 'btnCalcResult'],
]

// Each row has a name, a change to the data and the tabs expected after it. The row without
// drawings is written out because it has a tab that `allTabs` lacks.
test.each<[string, () => void, string[]]>([
  ['on the web', () => {}, allTabs],
  [
    'in the basic edition',
    () => (configurationData.productVariant = 'brisklane'),
    allTabs.filter((id) => !/Hail|Maint/.test(id)),
  ],
  [
    'in the parts-information edition',
    () => (configurationData.productVariant = 'revudade'),
    ['btnZoneGraphics', 'btnGroupGraphics', 'btnCalcResult'],
  ],
  [
    'without drawings',
    () => (configurationData.manualMode = true),
    ['btnZidadManualTable', 'btnCostRates', 'btnCalcResult'],
  ],
  ['in a hosting product', () => (configurationData.zelkora = true), allTabs.filter((id) => id !== 'btnCostRates')],
  ['without zones', () => (graphicsData.zone = null), allTabs.filter((id) => id !== 'btnZoneGraphics')],
])('the tabs %s', (_, change, expected) => {
  // Switched on before `change` runs, so that a row can still override them and the web row shows
  // the full list.
  Object.assign(configurationData, { useRepairManuals: true, activityRelatedDataBtnActive: true })
  layoutData.calcResultPossible = true
  change()
  open()
  expect(tabs()).toEqual(expected)
})

test('the selected tab is marked, and each button opens its own', async () => {
  open()
  // The last case is a tab that has no button here, so nothing may stay marked from the case
  // before it.
  for (const [tab, marked] of [
    ['hail', ['btnHailGraphics']],
    ['group', ['btnGroupGraphics']],
    ['fillingQuantities', []],
  ] as const) {
    // Setting the tab does not redraw anything by itself; the marks move only with
    // `updateButtons`.
    layoutData.selectedTab = tab
    viewToolbar.updateButtons()
    expect(shown('[data-status="selected"]'), tab).toEqual(marked)
  }
  element('btnDamageScope').click()
  await vi.waitFor(() => expect(coordinator.showDamageScope).toHaveBeenCalled())
})

// Each row gives the saved choice, which `initialize` lays over the defaults. An empty choice
// therefore shows tyres and settings, and `tires: false` takes away just the one button.
test.each<[string, ToolbarSwitches, string[]]>([
  ['the usual buttons', {}, ['zidAdActBtn_tires', 'zidAdActBtn_toolbarSettings']],
  ['no tyres', { tires: false }, ['zidAdActBtn_toolbarSettings']],
  ['print, too', { print: true, tires: false }, ['zidAdActBtn_toolbarSettings', 'zidAdActBtn_print']],
])('the user chooses the action buttons: %s', (_, toolbar, expected) => {
  layoutData.toolbar = toolbar
  open()
  expect(shown('[id^="zidAdActBtn_"]')).toEqual(expected)
  // No row names these two switches, so their values prove that the defaults were merged into the
  // saved choice.
  expect(layoutData.toolbar).toMatchObject({ maintenance: true, rims: false })
})

// The switch for tyres is still on, but its entry needs drawings and is dropped; the settings
// entry does not need them and stays.
test('a vehicle without drawings has no buttons for tyres', () => {
  vehicleDependentData.isDisengaged = true
  open()
  expect(shown('[id^="zidAdActBtn_"]')).toEqual(['zidAdActBtn_toolbarSettings'])
})

test('only what was saved is printed: refused input stays on the screen', () => {
  layoutData.toolbar = { print: true }
  zavInstance.onPrint = vi.fn()
  // Runs the callback at once, as a finished save would, because printing is started from there.
  coordinator.save!.mockImplementation((callback) => callback())
  open()
  // Refuses once only: the first click ends before saving, and the second finds the default `true`
  // and prints.
  coordinator.submitModifications!.mockReturnValueOnce(false)
  element('zidAdActBtn_print').click()
  expect(zavInstance.onPrint).not.toHaveBeenCalled()
  element('zidAdActBtn_print').click()
  expect(zavInstance.onPrint).toHaveBeenCalledTimes(1)
})

test('the save button of the Italian edition works while there is something to save', () => {
  configurationData.productVariant = 'solvenra'
  // The cast is needed because the spies are typed as functions, while this member is a plain
  // value.
  calculation.unsavedModifications = false as never
  open()
  expect(element('zidAdTbSaveBtn').dataset.status).toBe('disabled')
  // The click has to be ignored on the strength of the status, without the command being called.
  element('zidAdTbSaveBtn').click()
  expect(coordinator.save).not.toHaveBeenCalled()
  calculation.unsavedModifications = true as never
  viewToolbar.updateButtons()
  expect(element('zidAdTbSaveBtn').dataset.status).toBeUndefined()
  element('zidAdTbSaveBtn').click()
  expect(coordinator.save).toHaveBeenCalledTimes(1)
})

test('a panel that was closed has a button that brings it back', () => {
  Object.assign(configurationData, { calculateImmediately: true })
  open()
  // Puts the flags back before each case, so that cases do not depend on each other, and returns
  // the visible ids from the spacer onwards.
  const check = (tab: 'zone' | 'group' | 'damageScope', hidden: object): string[] => {
    Object.assign(layoutData, {
      selectedTab: tab,
      constructionGroupsHidden: false,
      constructionGroupsHiddenZone: false,
      sideBySideEnabled: true,
    })
    // `hidden` is spread last and therefore wins over the values set here and just above.
    Object.assign(layoutData, { imageGalleryVisible: true, stickyCalcMinimized: false, ...hidden })
    viewToolbar.updateButtons()
    // The sibling selector takes only what follows the spacer, which leaves out the tabs and
    // action buttons in front of it.
    return shown('#zidAdShowBtnSpacer, #zidAdShowBtnSpacer ~ *')
  }
  expect(check('zone', {})).toEqual([])
  // The zone tab goes by its own flag, so hiding the groups elsewhere brings no button here.
  expect(check('zone', { constructionGroupsHidden: true })).toEqual([])
  expect(check('zone', { constructionGroupsHiddenZone: true })).toEqual(['zidAdShowBtnSpacer', 'btnZidadGroups'])
  expect(check('group', { constructionGroupsHidden: true })).toEqual(['zidAdShowBtnSpacer', 'btnZidadGroups'])
  expect(check('group', { sideBySideEnabled: false })).toEqual(['zidAdShowBtnSpacer', 'btnSideBySide'])
  // Neither of the two flags brings up a button on this tab, and without a button the spacer is
  // hidden too.
  expect(check('damageScope', { constructionGroupsHidden: true, stickyCalcMinimized: true })).toEqual([])
  expect(check('group', { imageGalleryVisible: false, stickyCalcMinimized: true })).toEqual([
    ...['zidAdShowBtnSpacer', 'btnImages', 'btnZidadInterimResult'],
  ])
})

test('menu, total and full screen stand in one toolbar at a time, whatever the size of the window', () => {
  configurationData.calculateImmediately = true
  vehicleDependentData.vehicleDesc = 'Norvan <Alva>'
  open()
  const places = (): (string | undefined)[] =>
    ['#btnZidadMainMenu, #btnZidadTitleMainMenu', '#zidAdTbCalcResult', '#zidAdFullscreen'].map((selector) => {
      // Gives the toolbar that holds the only match, or else the number of matches. A duplicate
      // thus shows up as "2" and a missing element as "0", instead of passing unnoticed.
      const found = document.querySelectorAll(selector)
      return found.length === 1 ? found[0]!.closest('[data-presenter]')!.id : `${found.length}`
    })
  expect(places()).toEqual(Array(3).fill('zidAdViewToolbar'))
  // The narrower page must move all three elements to the title toolbar, leaving no copy behind.
  page.style.width = '900px'
  mainLayout.resize()
  expect(places()).toEqual(Array(3).fill('zidAdTitleToolbar'))
  // The angle brackets have to arrive as text; parsed as markup, the second word would be missing.
  expect(element('zidAdTitleVehicle').textContent).toBe('Norvan <Alva>')
  const { right } = element('zidAdTitleVehicle').getBoundingClientRect()
  expect(right).toBeLessThanOrEqual(titleToolbar.rightElements!.getBoundingClientRect().left)
  // Clearing the inline width restores the full size, and the move has to be undone completely.
  page.style.width = ''
  mainLayout.resize()
  expect(places()).toEqual(Array(3).fill('zidAdViewToolbar'))
})

// The change of `calcResultDisplayed` has to reach `viewToolbar.resize`, which then rebuilds with
// or without the total.
test('the total comes and goes with the panel of the result', () => {
  configurationData.calculateImmediately = true
  open()
  expect(total().isConnected).toBe(true)
  layoutData.calcResultDisplayed = true
  mainLayout.resizePanels()
  expect(total()).toBeNull()
  layoutData.calcResultDisplayed = false
  mainLayout.resizePanels()
  expect(total().isConnected).toBe(true)
})

/**
 * Its content does not matter here: the cases only need a list that is empty or not.
 */
const position = {} as RepairPosition

// The columns are the name, the result data, whether changes are uncalculated, the positions, the
// expected type and the tooltip of the image. Level 2 picks the third colour, red, while 3 lies
// past the end of the colours and gives no light. In the last row the error has to win although
// the result is also out of date.
test.each<[string, object, boolean, RepairPosition[], string, string | null]>([
  ['the net total', { stickyTotalNet: 1234.5 }, false, [], 'sum', null],
  [
    'with a light',
    { stickyTotalNet: 1234.5, evalWarnLevel: 2, evalWarnDesc: 'Too "dear"' },
    false,
    [],
    'sum',
    'Too "dear"',
  ],
  ['without a light', { stickyTotalNet: 1234.5, evalWarnLevel: 3 }, false, [], 'sum', null],
  [
    'out of date',
    { stickyTotalNet: 1234.5 },
    true,
    [position],
    'icon',
    'Positions have changed since the last calculation',
  ],
  [
    'no positions',
    { hasCalcResult: false },
    false,
    [],
    'icon',
    'Nothing is marked yet. Choose a damaged part in the drawing.',
  ],
  ['no result', { hasCalcResult: false }, false, [position], 'icon', 'There is no result yet'],
  ['an error', { stickyError: 'No <rates>' }, true, [position], 'icon', 'No <rates>'],
])('the total tells the state of the calculation: %s', (_, result, isOld, positions, type, title) => {
  configurationData.calculateImmediately = true
  open()
  Object.assign(calculationResultData, result)
  calculation.uncalculatedModifications = isOld as never
  positionsData.currentPositions = positions
  // The data was changed after the toolbar was built, so the total has to be redrawn explicitly.
  viewToolbar.updateResult(viewToolbar)
  expect(total().dataset.type).toBe(type)
  expect(total().textContent!.trim()).toBe(type === 'sum' ? '1.234,50 EUR' : '')
  expect(total().querySelector('img')?.title ?? null).toBe(title)
})

test('processes that were left out are pointed at, until positions change', () => {
  configurationData.calculateImmediately = true
  open()
  calculationResultData.invalidProcesses = ['4711E']
  // There are two warnings, the button on the toolbar and the element kept in `$invalidProcesses`;
  // they have to appear and vanish together.
  const warnings = (): boolean[] => [element('btnInvalidProcesses'), viewToolbar.$invalidProcesses!].map(isShown)
  viewToolbar.updateResult(viewToolbar)
  expect(warnings()).toEqual([true, true])
  viewToolbar.$invalidProcesses!.click()
  expect(coordinator.switchToTab).toHaveBeenCalledExactlyOnceWith('invalidProcesses')
  calculation.uncalculatedModifications = true as never
  viewToolbar.updateResult(viewToolbar)
  expect(warnings()).toEqual([false, false])
})

// The click has to work even while the throbber is in place of the amount, and the new state must
// be saved.
test('a click on the total brings the floating result in or sends it away', () => {
  configurationData.calculateImmediately = true
  open()
  viewToolbar.showThrobber()
  expect(total().dataset.type).toBe('throbber')
  total().click()
  expect(layoutData.stickyCalcMinimized).toBe(true)
  expect(layoutData.save).toHaveBeenCalled()
})

test('the search opens with its box and searches with its button', async () => {
  open()
  // Registered again after `open` to get hold of the spy that the following clicks will reach.
  const search = spyModule('zod.presenter.partSearch')
  element('zidAdMainSearchInput').focus()
  // Focus opens the search without arguments, while the button passes `search`; the two calls are
  // told apart by that.
  await vi.waitFor(() => expect(search.open).toHaveBeenCalledWith())
  const button = element('zidAdMainSearchBtn') as HTMLButtonElement
  expect(button.disabled).toBe(true)
  // Enabled by hand, since the search module is only a spy and a disabled button would swallow the
  // click.
  button.disabled = false
  button.click()
  await vi.waitFor(() => expect(search.open).toHaveBeenCalledWith('search'))
  const clear = element('zidAdMainSearchTextClearBtn')
  Object.assign(element('zidAdMainSearchInput'), { value: 'door' })
  clear.style.visibility = 'visible'
  clear.click()
  await vi.waitFor(() => expect(search.searchText).toBe(''))
  expect(clear.style.visibility).toBe('hidden')
})

/**
 * Replaces the controller with one that has the given connection state but the real
 * `disableComponents`, then updates the buttons, which is when that state is read.
 */
const goOffline = (isOffline: boolean): void => {
  spyModule('zod.controller.mobileController', { isOffline, disableComponents })
  viewToolbar.updateButtons()
}

test('on the phone two buttons lead back, and tabs that ask the server wait for a connection', async () => {
  Object.assign(browserData, { mobileMode: true, touch: true })
  Object.assign(configurationData, { activityRelatedDataBtnActive: true })
  open()
  expect(shown('[id^="btnMobileBack"]')).toEqual(['btnMobileBackNoSave', 'btnMobileBack'])
  expect(document.querySelector('#zidAdFullscreen')).toBeNull()
  // The very same object is expected: on the phone no saved choice is merged in.
  expect(layoutData.toolbar).toBe(layoutData.toolbarDefaultsMobile)

  // Joins the status and the pointer events; the trailing space in `selectable ` means that no
  // inline pointer style is left.
  const states = (): (string | undefined)[] =>
    ['btnCostRates', 'btnCalcResult'].map((id) => `${element(id).dataset.status} ${element(id).style.pointerEvents}`)
  goOffline(true)
  expect(states()).toEqual(['disabled none', 'disabled none'])
  goOffline(false)
  expect(states()).toEqual(['selectable ', 'selectable '])
  element('btnMobileBack').click()
  await vi.waitFor(() => expect(coordinator.backMobile).toHaveBeenCalled())
})

test.each([
  [1180, 'zidAdViewToolbar'],
  [390, 'zidAdTitleToolbar'],
])("the phone's total, %i pixels wide, stands before the ways back", (width, toolbar) => {
  Object.assign(browserData, { mobileMode: true, touch: true })
  page.style.width = `${width}px`
  open()
  // Both toolbars are asked each time, so the test also shows that only one of them takes the
  // total.
  const refresh = (): void => {
    for (const each of [viewToolbar, titleToolbar]) each.refreshTbCalcResult()
  }
  calculationResultData.hasCalcResult = false
  viewToolbar.removeTbCalcResult()
  titleToolbar.removeTbCalcResult()
  refresh()
  expect(total()).toBeNull()
  // A total of zero is a result and has to be shown as 0,00 EUR, unlike the missing result above.
  Object.assign(calculationResultData, { hasCalcResult: true, stickyTotalNet: 0 })
  // Even when marked as not displayed, the title toolbar has to receive the total at 390 pixels.
  titleToolbar.displayed = false
  refresh()
  expect(document.querySelectorAll('#zidAdTbCalcResult')).toHaveLength(1)
  expect([total().textContent, total().closest('[data-presenter]')!.id]).toEqual(['0,00 EUR', toolbar])
  // The note on VAT is generated by the style sheet, so it is absent from `textContent` and has to
  // be read from the pseudo-element.
  expect(getComputedStyle(total().firstElementChild!, '::after').content).toBe('"without VAT"')
  expect(total().getBoundingClientRect().right).toBeLessThanOrEqual(
    element('btnMobileBackNoSave').getBoundingClientRect().left,
  )
})
