/*
 * Passes the commands for drawings, selection, menus and tooltips on to the presenter or view in
 * charge. The target is looked up anew on each call, so a zoom command follows the user from the
 * group drawing to the hail drawing. Nothing is stored here between calls.
 */
import { floatingHost } from '../../../global/floating.ts'
import { loaded, use, withModule } from '../../../modules.ts'
import { layoutData } from '../../model/layoutData.ts'
import { contextMenuHelper } from '../../util/contextMenuHelper.ts'
import type { MainEventController } from './types.ts'

type Drawing = ReturnType<typeof use<'zod.presenter.groupGraphics' | 'zod.presenter.hailGraphics'>>

/** The drawing that the commands are for. */
const drawing = (): Drawing =>
  (layoutData.selectedTab === 'hail' && loaded('zod.presenter.hailGraphics')) || use('zod.presenter.groupGraphics')

const layout = () => use('zod.view.mainLayout')

/** Menus lie inside the newest dialog, else inside the main panel. */
function placeForMenu(): HTMLElement {
  // The panel is taken when the host encloses it or is the panel itself. A missing panel also
  // leads to the host, so there is a parent for the menu in either case.
  const mainPanel = document.getElementById('zidAdMainPanel')
  const host = floatingHost()
  return mainPanel && host.contains(mainPanel) ? mainPanel : host
}

const fitZoneGraphics = (): void => use('zod.presenter.zoneGraphics').resize()

export const graphics = {
  graphicsZoomIn: () => drawing().zoomIn(),
  graphicsZoomOut: () => drawing().zoomOut(),
  graphicsFitToScreen: () => drawing().fitToScreen(),
  graphicsScrollToTop: () => drawing().scrollToTop(),
  graphicsScrollToBottom: () => drawing().scrollToBottom(),

  // Goes to the group drawing on the hail tab too, unlike the square and polygon selection below.
  toggleMultipleSelection: () => use('zod.presenter.groupGraphics').startMultipleSelection(),
  toggleSquareSelection: () => drawing().startSquareSelection(),
  togglePolygonSelection: () => drawing().startPolygonSelection(),
  graphicUpdateSelectableParts: () => use('zod.presenter.groupGraphics').updateSelectableParts(),
  graphicsEndSelection: () => use('zod.presenter.groupGraphics').endSelection(),
  graphicsRemoveSelection: () => drawing().closeSelection(),
  updateGraphicsToolbar: () => layout().redrawGraphicToolbar(),

  zoomZoneGraphics: fitZoneGraphics,
  resizeZoneGraphics: fitZoneGraphics,

  showContextMenu: (x, y, entries) => contextMenuHelper.createMenu(placeForMenu(), x, y, entries),
  hideContextMenu: () => layout().hideContextMenu(),
  showTooltip: (...args) => layout().showTooltip(...args),
  hideTooltip: () => layout().hideTooltip(),
  showMainMenu: () => withModule('zod.util.menuHelper', (menu) => menu.showMainMenu()),
} satisfies Partial<MainEventController>
