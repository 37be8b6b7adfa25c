/*
 * Brings the layout up in stages. initializeLoad gives the main panel a height and puts up the
 * wait screen; initialize finds the panels again, fills in labels and events and does a first
 * resize while the main panel is invisible; showMain lays everything out, takes the wait screen
 * away and starts to watch for changes of size. The stages share their state through mainLayout,
 * where the panels that were found are stored.
 */
import { browserData } from '../../model/browserData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { bindGroupSelection } from './groups.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId, findPanels } from './panels.ts'
import { heightInWindow } from './resizing.ts'
import { createTitleButtons } from './titleBars.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** Milliseconds after which a change of room is noticed that the window doesn't tell, as with the panels of a page around. */
const sizeCheck = 1000

/**
 * From the id of an element to the key of its message. An id that the page doesn't have is
 * skipped.
 */
const labels = {
  zidAdBtnShowAllGroups: 'zozavarudu.tt.btnShowAllConstructionGroupTooltip',
  zidAdTitlePositions: 'vehicleRepair.lbl.calculation.positions',
  zidAdTitleSummary: 'vehicleRepair.lbl.calculation.summary',
  zidAdConstructionGroupsTitle: 'vehicleRepair.lbl.constructionGroup',
  zidAdZoneTitle: 'vehicleRepair.lbl.zoneGraphics',
  zidAdImagesTitleText: 'vehicleRepair.lbl.images',
  zidAdImagePreviewTitleText: 'zozavarudu.lbl.imageView',
}

/** Fields keep the browser's own menu, and with Ctrl and Shift everything has it. */
const hasBrowserMenu = (event: MouseEvent): boolean =>
  (event.ctrlKey && event.shiftKey) || (event.target as Element).closest('input, textarea') !== null

function holdBrowserMenu(event: MouseEvent): void {
  if (!hasBrowserMenu(event)) event.preventDefault()
}

/**
 * Bound to the main panel in the bubbling phase: handlers on the elements inside have already run,
 * and those further out no longer get the event.
 */
function holdRightButton(event: MouseEvent): void {
  if (event.button !== 2 || hasBrowserMenu(event)) return
  event.preventDefault()
  event.stopPropagation()
}

function showAllGroups(event: MouseEvent): void {
  event.preventDefault()
  event.stopPropagation()
  eventCoordinator().showAllConstructionGroups()
}

export const start = {
  initializeLoad() {
    // Must come first, since the wait screen is one of the panels found here and showWaitScreen
    // does nothing without it.
    mainLayout.initializeElements()
    mainLayout.resizeMainPanelForInit()
    mainLayout.showWaitScreen()
  },

  resizeMainPanelForInit() {
    const mainPanel = byId('zidAdMainPanel')
    if (!mainPanel) return
    mainPanel.style.height = `${heightInWindow()}px`
    // An inline value that wins over the style sheet until showMain clears it.
    if (mainLayout.jqWaiting) mainLayout.jqWaiting.style.opacity = '1'
    mainLayout.showPanel(mainPanel)
  },

  initialize() {
    // No real window measures -1, so the stored size differs from whatever resize finds at the end
    // of this method.
    mainLayout.windowWidth = -1
    mainLayout.windowHeight = -1
    mainLayout.initializeElements()
    mainLayout.initializeLabelsAndEvents()
    mainLayout.initializeDragging()
    mainLayout.initializeEvents()
    // Invisible but in the layout, so that resize can measure while nothing is seen yet.
    mainLayout.preparePanel(byId('zidAdMainPanel'))
    mainLayout.resize()
  },

  showMain() {
    // Done while the wait screen still covers the panels, so the user doesn't see them move.
    mainLayout.resizePanels()
    mainLayout.hideWaitScreen()
    if (mainLayout.jqWaiting) mainLayout.jqWaiting.style.opacity = ''
    addEventListener('resize', mainLayout.onResize)
    document.addEventListener('fullscreenchange', mainLayout.onResize)
    // Nothing is laid out while the page is hidden, though the device may be turned.
    document.addEventListener('visibilitychange', mainLayout.onResize)
    if (browserData.mobileMode) return
    // A second call would otherwise leave the first timer running beside the new one. The
    // listeners above don't pile up in this way, as the same function is registered once.
    clearInterval(mainLayout.resizeCheckTimer ?? undefined)
    mainLayout.resizeCheckTimer = setInterval(mainLayout.onResize, sizeCheck)
  },

  initializeElements() {
    Object.assign(mainLayout, findPanels())
    const mainPanel = byId('zidAdMainPanel')
    const hasStatusBar = browserData.style === 'iOS' || browserData.style === 'Android'
    // Counted from the top of the page, not of the visible part: a panel seen at -30 after
    // scrolling by 100 has its top at 70.
    if (mainPanel) mainLayout.windowTop = mainPanel.getBoundingClientRect().top + scrollY
    else mainLayout.windowTop = hasStatusBar ? 20 : 0
  },

  initializeLabelsAndEvents() {
    const mainPanel = byId('zidAdMainPanel')
    mainPanel?.addEventListener('contextmenu', holdBrowserMenu)
    mainPanel?.addEventListener('mousedown', holdRightButton)
    mainPanel?.addEventListener('mouseup', holdRightButton)

    const label = (id: string, text: string | null): void => {
      const element = byId(id)
      if (element) element.textContent = text
    }
    for (const [id, key] of Object.entries(labels)) label(id, formattingHelper.formatMessage(key))
    mainLayout.selectConstructionGroup()
    // An empty title is passed over by the tooltips. fillSideTitle puts a text in when there is a
    // list to open.
    byId('zidAdSideTitleText')?.setAttribute('data-title', '')
    mainLayout.hidePanel(byId('zidAdZoneZoom'))
    createTitleButtons()
  },

  initializeEvents() {
    mainLayout.jqBtnShowAllGroups?.addEventListener('click', showAllGroups)
    bindGroupSelection()
  },
} satisfies Partial<MainLayout>
