import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { raise, type Room } from './boxes.ts'
import { showFullscreenState } from './fullScreen.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** A web page can be scrolled to what lies below the window. */
const leastHeightOnWeb = 400
const bottomMargin = 10

function contentWidth(element: Element): number {
  const { paddingLeft, paddingRight } = getComputedStyle(element)
  return element.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
}

/** The height that the window leaves to the main panel. */
export function heightInWindow(): number {
  const footer = byId('footer')?.offsetHeight ?? 0
  const leastHeight = browserData.mobileMode ? 0 : leastHeightOnWeb
  return Math.max(leastHeight, innerHeight - footer - mainLayout.windowTop - bottomMargin)
}

function measure(panel: HTMLElement): Room {
  if (mainLayout.isFullscreen) return { width: innerWidth, height: innerHeight }
  const width = contentWidth(panel.parentElement!)
  // The head of a web page takes more lines in a narrower window, as when a tablet is turned.
  if (!browserData.mobileMode && width !== mainLayout.windowWidth + 2 * mainLayout.borderSize)
    mainLayout.windowTop = panel.getBoundingClientRect().top + scrollY
  return { width, height: heightInWindow() }
}

/** The keyboard of a phone takes room only for a while. The panels behind it stay, and the drawing keeps its zoom. */
function isKeyboardOpen(windowWidth: number, windowHeight: number): boolean {
  const isTyping = document.activeElement?.matches('input, textarea, [contenteditable]')
  const isLower = windowWidth === mainLayout.windowWidth && windowHeight < mainLayout.windowHeight
  return browserData.mobileMode && isTyping === true && isLower
}

function followFullscreen(panel: HTMLElement): void {
  const isFullscreen = document.fullscreenElement === panel
  if (isFullscreen === mainLayout.isFullscreen) return
  mainLayout.isFullscreen = isFullscreen
  showFullscreenState()
  eventCoordinator().updateButtons()
}

function loadStoredLayout(): void {
  const screenType = layoutData.getScreenType()
  if (mainLayout.screenType === screenType) return
  layoutData.load()
  if (!mainLayout.screenType && !layoutData.fromCookie) layoutData.save()
  mainLayout.screenType = screenType
}

/** They stand beside a control that moves now, and their locks cover the old room only. */
function closeMenus(): void {
  mainLayout.hidePopupWindow()
  mainLayout.hideConstGroupDropdown()
  mainLayout.hideContextMenu()
}

function layOut(panel: HTMLElement, { width, height }: Room): void {
  const borders = 2 * mainLayout.borderSize
  closeMenus()
  Object.assign(panel.style, { width: `${width}px`, height: `${height}px` })
  layoutData.sideBySideEnabledHail = null
  layoutData.sideBySideEnabledZone = null
  loadStoredLayout()
  mainLayout.windowWidth = width - borders
  mainLayout.windowHeight = height - borders
  layoutData.sideBySideDividerPos = null
  mainLayout.checkLimits()
  mainLayout.resizePanels()
  mainLayout.initializeDragging()
  eventCoordinator().updateButtons()
}

/** Into which open dialogs were fitted last. */
let dialogRoom = ''

function fitDialogs({ width, height }: Room): void {
  const room = `${width} ${height}`
  if (room === dialogRoom) return
  dialogRoom = room
  for (const dialog of document.querySelectorAll<HTMLElement>('.zidAdDialogAutoResize')) raise(dialog, 'panelResize')
}

export const resizing = {
  resize() {
    const panel = byId('zidAdMainPanel')
    if (document.hidden || !panel) return
    followFullscreen(panel)
    const room = measure(panel)
    const borders = 2 * mainLayout.borderSize
    const [windowWidth, windowHeight] = [room.width - borders, room.height - borders]
    // A frame that is not shown yet is a pixel wide. Limits found there would hide panels for good.
    if (windowWidth <= 0) return
    const isSameSize = windowWidth === mainLayout.windowWidth && windowHeight === mainLayout.windowHeight
    if (!isSameSize && !isKeyboardOpen(windowWidth, windowHeight)) layOut(panel, room)
    fitDialogs(room)
  },

  onResize: () => mainLayout.resize(),
} satisfies Partial<MainLayout>
