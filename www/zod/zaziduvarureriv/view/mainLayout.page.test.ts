/*
 * Checks in a real browser how the main layout sizes, shows and hides its panels, and how it
 * reacts to resizing, full screen, the keyboard and floating windows. The tests set the shared
 * model objects, start the page and then compare measured boxes, visibility or the events that
 * panels hear. As the layout and the models are single objects used by all tests, a new page is
 * opened before each test and spies, timers and the resize check are undone after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page as browserPage } from 'vitest/browser'
import { registerModalDialog, unregisterModalDialog } from '../../global/floating.ts'
import { provide, type ModuleId } from '../../modules.ts'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData, type Tab } from '../model/layoutData.ts'
import { mainLayout } from './mainLayout.ts'

let page: ReturnType<typeof openPage>
beforeEach(() => {
  page = openPage()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  // The layout outlives the test, so a check left running would call `resize` during the next one.
  clearInterval(mainLayout.resizeCheckTimer ?? undefined)
})

/**
 * Offsets count from the positioned ancestor and not from the page, so a panel that fills its area
 * starts at 0, 0 wherever that area lies.
 */
const box = (id: string): number[] => {
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = element(id)
  return [offsetLeft, offsetTop, offsetWidth, offsetHeight]
}
/** The panels in the main area that the user sees. */
const seen = (): string[] =>
  [...document.querySelectorAll<HTMLElement>('#zidAdMainPanel [data-presenter]')]
    .filter((panel) => panel.checkVisibility({ visibilityProperty: true }))
    .map((panel) => panel.id)
    .filter((id) => !['zidAdTitleToolbar', 'zidAdViewToolbar', 'zidAdMainTitle'].includes(id))

/**
 * Changes the model first, since `resizePanels` takes the tab and the group from there. Without a
 * second argument no group is chosen.
 */
function showTab(tab: Tab, currentGroup = 0): void {
  Object.assign(layoutData, { selectedTab: tab, currentGroup })
  mainLayout.resizePanels()
}

test('the start covers the page until the panels stand', () => {
  mainLayout.initializeLoad()
  // Asks what lies on top at a point in the page, which proves that the cover is really above the
  // panels and not merely present.
  expect(document.elementFromPoint(500, 300)!.closest('#zidAdWaiting')!.textContent).toContain('Please wait')
  expect(element('zidAdMainPanel').offsetHeight).toBe(innerHeight - 10)
  mainLayout.initialize()
  mainLayout.showMain()
  expect(element('zidAdWaiting').checkVisibility()).toBe(false)
  expect(element('zidAdZoneTitle').textContent).toBe('Zones')
})

test('toolbars and title stand above the area of the tab', () => {
  Object.assign(layoutData, { selectedTab: 'zone', constructionGroupsHiddenZone: true })
  startPage()
  // The layout leaves 2 pixels of the window's width and 12 of its height unused; the expected
  // boxes below are derived from these.
  const [width, height] = [innerWidth - 2, innerHeight - 12]
  expect(box('zidAdViewToolbar')).toEqual([0, 0, width, 36])
  // The toolbar is 36 high and a gap of 1 follows, so the title starts at 37. It is 36 high as
  // well, and the area of the tab begins at 73 without a gap.
  expect(box('zidAdMainTitle')).toEqual([0, 37, width, 36])
  expect(box('zidAdZoneMain')).toEqual([0, 73, width, height - 73])
  expect(box('zidAdZoneGraphics')).toEqual([0, 0, width, height - 73])

  browserData.touch = true
  layoutData.hideTitleBar = false
  mainLayout.resizePanels()
  expect(box('zidAdTitleToolbar')).toEqual([0, 0, width, 52])
  expect(box('zidAdViewToolbar')).toEqual([0, 53, width, 52])
  // With touch, both toolbars are 52 high: 52 + 1 puts the second at 53, it ends at 105, and the
  // same 37 for gap and title lead to 142.
  expect(box('zidAdZoneMain')[1]).toBe(142)
})

test.each<[Tab, number, string[]]>([
  ['zone', 0, ['zidAdZoneGraphics', 'zidAdConstructionGroupsList']],
  ['hail', 0, ['zidAdHailSvg']],
  ['group', 12, ['zidAdMainSvg']],
  ['group', 0, ['zidAdStartImage']],
  ['damageScope', 12, ['zidAdDamageScope']],
  ['invalidProcesses', 0, ['zidAdInvalidProcesses']],
  ['manualTable', 0, ['zidAdManualTable']],
  ['activityRelatedData', 0, ['zidAdActivityRelatedData']],
  ['maintenance', 0, ['zidAdMaintenance']],
  ['repairManuals', 0, ['repairManuals']],
  ['calcResult', 0, ['zidAdCalcResult']],
  ['fillingQuantities', 0, []],
])('the tab "%s" with group %i shows %s', (tab, group, panels) => {
  startPage()
  // Passes through other tabs first, so that a panel they leave visible would turn up in the list.
  for (const other of ['group', 'maintenance', 'zone'] as const) showTab(other, 12)
  showTab(tab, group)
  expect(seen()).toEqual(panels)
})

test('panels learn that they were placed or hidden, and only they', () => {
  startPage()
  // The listeners are added after the start, so the events of the first layout are not in the
  // list. The comparisons below also fix the order of the events, the outer graphics panel before
  // the drawing in it.
  const heard: string[] = []
  for (const id of ['zidAdMainSvg', 'zidAdMainGraphics', 'zidAdMaintenance'])
    for (const event of ['panelResize', 'panelHide'])
      element(id).addEventListener(event, () => heard.push(`${id} ${event}`))
  showTab('group', 12)
  expect(heard).toEqual(['zidAdMainGraphics panelResize', 'zidAdMainSvg panelResize', 'zidAdMaintenance panelHide'])
  // Empties the array in place, because the listeners hold on to this very one.
  heard.length = 0
  showTab('maintenance')
  expect(heard).toEqual(['zidAdMainSvg panelHide', 'zidAdMaintenance panelResize'])
})

test('the title toolbar is told when it is hidden, so that no button is there twice', () => {
  startPage()
  const resized = vi.fn()
  element('zidAdTitleToolbar').addEventListener('panelResize', resized)
  layoutData.hideTitleBar = true
  mainLayout.resizePanels()
  // The event must come although the toolbar is being hidden, and only once.
  expect(resized).toHaveBeenCalledTimes(1)
  expect(element('zidAdTitleToolbar').hidden).toBe(true)
})

test('the result of the Italian edition has a panel of its own', () => {
  startPage()
  browserData.mobileMode = false
  configurationData.productVariant = 'solvenra'
  // Outside the app, no result and the glass result use the side panel, while the common result
  // uses the ordinary one.
  for (const [result, panel] of [
    [null, 'zidAdCalcResultSide'],
    ['italyGlass', 'zidAdCalcResultSide'],
    ['common', 'zidAdCalcResult'],
  ] as const) {
    calculationResultData.currentCalculationResult = result
    showTab('calcResult')
    // The second argument names the result in the failure message, as the loop runs three cases
    // within one test.
    expect(element(panel).checkVisibility(), `${result}`).toBe(true)
  }
  browserData.mobileMode = true
  calculationResultData.currentCalculationResult = null
  showTab('calcResult')
  expect(element('zidAdCalcResultSide').checkVisibility(), 'in the app').toBe(true)
  expect(page.coordinator.updateResult).toHaveBeenCalled()
})

test('a new size of the window lays the panels out once', () => {
  startPage()
  const dialog = document.createElement('div')
  dialog.className = 'zidAdDialogAutoResize'
  document.body.append(dialog)
  const resized = vi.fn()
  dialog.addEventListener('panelResize', resized)

  page.container.style.width = '900px'
  dispatchEvent(new Event('resize'))
  dispatchEvent(new Event('resize'))
  // Both events report the same width, so the second one finds nothing new and must not reach the
  // dialog.
  expect(resized).toHaveBeenCalledTimes(1)
  expect([mainLayout.windowWidth, element('zidAdViewToolbar').offsetWidth]).toEqual([898, 898])
})

test('the panels fit a phone on its side, and the keyboard takes its room from dialogs only', async () => {
  // Resizes the real viewport, reports it as a browser would, and returns the height that the
  // layout has settled on.
  const turn = async (width: number, height: number): Promise<number> => {
    await browserPage.viewport(width, height)
    dispatchEvent(new Event('resize'))
    return mainLayout.windowHeight
  }
  startPage()
  // 390 less the 12 unused pixels gives 378; upright, 844 gives 832.
  expect(await turn(844, 390)).toBe(378)
  expect(await turn(390, 844)).toBe(832)
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.className = 'zidAdDialogAutoResize'
  dialog.innerHTML = '<input>'
  // A focused field is what makes a lower window of the same width count as an opened keyboard.
  dialog.querySelector('input')!.focus()
  const fitted = vi.fn()
  dialog.addEventListener('panelResize', fitted)
  // The width stays 390 while the height drops to 500, so the panels keep 832 and only the dialog
  // is told. The array is evaluated from left to right, so the calls are counted after the turn.
  expect([await turn(390, 500), fitted.mock.calls.length]).toEqual([832, 1])
  expect([await turn(390, 844), fitted.mock.calls.length]).toEqual([832, 2])
  // Here the width changes too, so it is a turn of the device and the new height counts in spite
  // of the focused field: 200 - 12 = 188.
  expect(await turn(844, 200)).toBe(188)
  dialog.remove()
  expect(await turn(844, 390)).toBe(378)
  browserData.mobileMode = false
  // Outside the app the layout does not shrink to 368 for a window of 380, but stays at 398.
  expect(await turn(844, 380)).toBe(398)
  // The viewport outlasts the test, and later ones measure against it.
  await browserPage.viewport(1180, 820)
})

test('a page in the background is laid out when it comes back', () => {
  startPage()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  page.container.style.width = '900px'
  dispatchEvent(new Event('resize'))
  // Still the width from the start: a resize in the background is put off until the page is
  // visible again.
  expect(mainLayout.windowWidth).toBe(innerWidth - 2)
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(mainLayout.windowWidth).toBe(898)
})

test('a frame that is not shown yet loses no panels, and is laid out when it is shown', () => {
  page.container.style.width = '1px'
  startPage()
  // With a container 1 pixel wide nothing fits, yet this must not be recorded in the model as the
  // user's choice to hide the groups.
  expect(layoutData).toMatchObject({ constructionGroupsHiddenZone: false, constructionGroupsTopZone: false })
  page.container.style.width = ''
  dispatchEvent(new Event('resize'))
  expect(mainLayout.windowWidth).toBe(innerWidth - 2)
  expect(seen()).toHaveLength(1)
})

test.each([
  ['web', false, 1],
  ['app', true, 0],
])('the room is checked every second: %s', (_, mobileMode, checks) => {
  // The fake clock has to be in place before the page starts, or the check would be set on the
  // real one and advancing the time would not reach it.
  vi.useFakeTimers()
  browserData.mobileMode = mobileMode
  vi.spyOn(layoutData, 'save').mockImplementation(() => {})
  startPage()
  mainLayout.showMain()
  // Spied on only now, so that calls made during the start are not counted.
  const resize = vi.spyOn(mainLayout, 'resize')
  vi.advanceTimersByTime(1000)
  expect(resize).toHaveBeenCalledTimes(checks)
})

test('entering and leaving full screen changes size and button', () => {
  startPage()
  const button = mainLayout.initTitleButton('zidAdSideClose', 'btnFullscreen', '*', () => {})!
  button.id = 'zidAdFullscreen'
  const picture = button.innerHTML
  // A page enters full screen only after a user's gesture, so the test fakes the element and sends
  // the event itself.
  const current = vi.spyOn(document, 'fullscreenElement', 'get').mockReturnValue(element('zidAdMainPanel'))
  document.dispatchEvent(new Event('fullscreenchange'))
  // In full screen only 2 pixels of the height stay unused instead of 12.
  expect(mainLayout).toMatchObject({ isFullscreen: true, windowHeight: innerHeight - 2 })
  expect(button.innerHTML).not.toBe(picture)
  expect(button.dataset.title).toBe('Leave full screen')

  current.mockReturnValue(null)
  document.dispatchEvent(new Event('fullscreenchange'))
  expect(mainLayout).toMatchObject({ isFullscreen: false, windowHeight: innerHeight - 12 })
  expect(button.innerHTML).toBe(picture)
  expect(button.dataset.title).toBe('Full screen')
})

test("the browser's own menu opens in fields, and elsewhere only with Ctrl and Shift", () => {
  startPage()
  // `dispatchEvent` returns false when a listener has cancelled the event, so true means that the
  // browser would open its own menu.
  const opens = (id: string, keys: MouseEventInit = {}): boolean =>
    element(id).dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, ...keys }))
  element('zidAdDamageScope').innerHTML = '<input id="field">'
  expect([opens('zidAdMainSvg'), opens('field'), opens('zidAdMainSvg', { ctrlKey: true, shiftKey: true })]).toEqual([
    false,
    true,
    true,
  ])
})

test('closing the overview beside a group keeps it closed', () => {
  startPage()
  element('zidAdSideClose').click()
  expect(layoutData).toMatchObject({ sideBySideEnabled: false, sideBySideEnabledZone: false })
})

test('the group selection opens the list of groups instead of its own', () => {
  startPage()
  const show = vi.spyOn(mainLayout, 'showConstGroupDropdown').mockImplementation(() => {})
  const hide = vi.spyOn(mainLayout, 'hideConstGroupDropdown').mockImplementation(() => {})
  mainLayout.showPanel(element('zidAdConstructionGroupsTop'))
  const select = element('zidAdConstructionGroupsDropdown')
  const { left, bottom, width } = select.getBoundingClientRect()
  const send = (event: Event): boolean => select.dispatchEvent(event)
  const options = { bubbles: true, cancelable: true }

  // Cancelling the press keeps the browser's list of the select shut. The own list opens with the
  // click that follows, not with the press.
  expect(send(new MouseEvent('mousedown', options))).toBe(false)
  expect(show).not.toHaveBeenCalled()
  select.click()
  // The list is placed 1 pixel left of and above the lower left corner of the select, and takes
  // its width. The last argument is the number of the list, 0 for this one.
  expect(show).toHaveBeenCalledWith(left - 1, bottom - 1, width, 0)
  // The list of hail groups is open.
  mainLayout.visibleConstGroupDropdown = 2
  // Another list being open does not count as this one being open, so the key shows list 0 instead
  // of closing something.
  send(new KeyboardEvent('keydown', { key: 'ArrowDown', ...options }))
  expect(show).toHaveBeenCalledTimes(2)
  // Now list 0 itself is open, and the same click hides it.
  mainLayout.visibleConstGroupDropdown = 0
  select.click()
  expect([show.mock.calls.length, hide.mock.calls.length]).toEqual([2, 1])
  mainLayout.visibleConstGroupDropdown = null
  // Tab is not cancelled, so the focus can leave the select.
  expect(send(new KeyboardEvent('keydown', { key: 'Tab', ...options }))).toBe(true)
})

test('only images of the case can be edited from the preview', () => {
  startPage()
  element('zidAdImgPreviewEditor').click()
  expect(page.coordinator.editImage).not.toHaveBeenCalled()
  // 0 is a valid image id, so the check must be for a missing id and not for a falsy one.
  layoutData.previewImageId = 0
  element('zidAdImgPreviewEditor').click()
  expect(page.coordinator.editImage).toHaveBeenCalledWith(0)
})

test('the wait screen lies over an open dialog and holds its keys', () => {
  startPage()
  const dialog = document.createElement('dialog')
  dialog.innerHTML = '<input>'
  document.body.append(dialog)
  // A modal dialog lies in the browser's top layer, above whatever the page itself contains. The
  // wait screen can cover it only from inside, which is why its text is looked for in the dialog.
  dialog.showModal()
  registerModalDialog(dialog)
  const press = (): boolean =>
    dialog.firstElementChild!.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
    )

  mainLayout.showWaitScreen('Saving')
  expect(dialog.textContent).toContain('Saving')
  // False means that the key was cancelled before it could act in the dialog.
  expect(press()).toBe(false)
  mainLayout.hideWaitScreen()
  expect(press()).toBe(true)
  // With the dialog no longer registered, the next wait screen must appear in the main panel
  // again.
  unregisterModalDialog(dialog)
  dialog.remove()

  mainLayout.showWaitScreen()
  expect(document.elementFromPoint(500, 300)!.closest('#zidAdMainPanel')!.textContent).toContain('Please wait')
  mainLayout.hideWaitScreen()
})

const toolbar = { display: vi.fn(), getWidth: () => 230, getHeight: () => 190 }

test('the selection window floats at the corner of the drawing while a mode is on', async () => {
  provide('zod.presenter.graphicToolbar' as ModuleId, toolbar as never)
  startPage()
  layoutData.selectionMode = 'square'
  showTab('group', 12)
  // The window is filled asynchronously, so its box is measured only once its presenter has been
  // asked to draw.
  await vi.waitFor(() => expect(toolbar.display).toHaveBeenCalled())
  const drawing = element('zidAdMainSvg').getBoundingClientRect()
  const floating = element('zidAdGraphicToolbar').getBoundingClientRect()
  // The window overlaps the drawing's edges by 1 pixel at the right and at the top. Its width is
  // the 230 that the presenter asks for, plus 2.
  expect([floating.right, floating.top, floating.width]).toEqual([drawing.right + 1, drawing.top - 1, 232])

  showTab('group', 0)
  // Lets work that is already queued as a promise step run before the window is looked at.
  await Promise.resolve()
  expect(element('zidAdGraphicToolbar').hidden).toBe(true)
})

test('the floating result never covers a window that waits for an answer', async () => {
  const result = { ...toolbar, updateResult: vi.fn(), showResult: vi.fn() }
  provide('zod.presenter.graphicToolbar' as ModuleId, toolbar as never)
  provide('zod.presenter.calcResultSticky' as ModuleId, result as never)
  provide('zod.presenter.imageAssign' as ModuleId, { display: vi.fn(), height: 190 } as never)
  configurationData.calculateImmediately = true
  // Both floating windows get the same corner, so that they overlap and their stacking can be
  // seen.
  const corner = 'r,t'
  Object.assign(layoutData, { selectionMode: 'square', stickyCalcPos: corner, graphicTbPos: corner })
  startPage()
  showTab('group', 12)
  const covered = async (id: string) => {
    await vi.waitFor(() => expect(element(id).checkVisibility({ visibilityProperty: true })).toBe(true))
    const { left, top } = element(id).getBoundingClientRect()
    // The hits come topmost first. A point 60 pixels inside the window lies well within both, as
    // each asks for 230 by 190.
    return document.elementsFromPoint(left + 60, top + 60).map((hit) => hit.id)
  }
  // Waits for the result to be visible first. Otherwise the next check could run before there is
  // anything to be covered.
  await covered('zidAdStickyCalcResult')
  expect((await covered('zidAdGraphicToolbar')).slice(0, 2)).toEqual(['zidAdGraphicToolbar', 'zidAdStickyCalcResult'])
  mainLayout.showImagePreview('image/png', '', null, 7)
  // The first hit must be the assignment window; the result may lie anywhere below, but has to be
  // there.
  const [top, ...below] = await covered('zidAdImageAssign')
  expect([top, below.includes('zidAdStickyCalcResult')]).toEqual(['zidAdImageAssign', true])
})

test('the floating result follows its edge, and goes with the tab', async () => {
  const result = { ...toolbar, updateResult: vi.fn(), showResult: vi.fn() }
  provide('zod.presenter.calcResultSticky' as ModuleId, result as never)
  configurationData.calculateImmediately = true
  Object.assign(layoutData, {
    selectedTab: 'zone',
    constructionGroupsHiddenZone: true,
    stickyCalcPos: `${innerWidth - 240},300`,
  })
  startPage()
  const floating = element('zidAdStickyCalcResult')
  await vi.waitFor(() => expect(floating.hidden).toBe(false))
  // The saved place is 240 pixels from the right edge, close enough for a window asking for 230 to
  // be tied to that edge. The model then holds "r" instead of a number.
  expect(layoutData.stickyCalcPos).toBe('r,300')
  page.container.style.width = '900px'
  dispatchEvent(new Event('resize'))
  // Tied to the edge, the window moves along when the container shrinks to 900.
  expect(floating.getBoundingClientRect().right).toBe(899)

  showTab('damageScope')
  await Promise.resolve()
  expect(floating.hidden).toBe(true)
})
