/*
 * Shows, hides and places the toolbars and the windows that float over the main panel. The toolbar
 * rows are placed at once, within the layout pass. A floating window instead describes when it is
 * wanted and how to show it; its presenter is loaded on demand and the window appears later, or is
 * hidden. Because of that delay, conditions are functions that are asked again, and areas are
 * either copied beforehand or measured when the window is shown.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { load, type ModuleId, type Modules } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { raise } from './boxes.ts'
import { byId, isShown } from './panels.ts'
import { boxInMainPanel } from './placement.ts'
import { mainLayout, type MainLayout, type Offsets, type Panel } from './types.ts'

interface FloatingWindow<Id extends ModuleId> {
  element: Panel
  presenter: Id
  isWanted(): boolean
  show(presenter: Modules[Id]): void
}

async function showOrHide<Id extends ModuleId>({
  element,
  presenter,
  isWanted,
  show,
}: FloatingWindow<Id>): Promise<void> {
  // The layout pass that asks for the window has to end first.
  await Promise.resolve()
  // A presenter whose window isn't wanted is not loaded for this.
  const module = isWanted() ? await load(presenter) : null
  // The user may have gone on while the module was loaded.
  if (module && isWanted()) show(module)
  else mainLayout.hidePanel(element)
}

/**
 * Doesn't make the caller wait. When loading fails, the failure is reported and the window stays
 * as it was, neither shown nor hidden.
 */
function update<Id extends ModuleId>(window: FloatingWindow<Id>): void {
  showOrHide(window).catch(reportFailure)
}

function placeGraphicToolbar(presenter: Modules['zod.presenter.graphicToolbar'], area: Offsets): void {
  // One pixel over the edge of the area on every side, so that the borders meet.
  const [width, height] = [presenter.getWidth() + 2, presenter.getHeight() + 2]
  mainLayout.positionFloatElement(mainLayout.jqGraphicToolbar, area, { width, height }, 'graphicTbPos', -1)
}

/**
 * The type admits null so that a missing tab can be looked up; it is not in the set, so there is
 * no sticky result then.
 */
const tabsWithResult = new Set<string | null>(['group', 'hail', 'zone', 'manualTable'])

function placeRow(toolbar: Panel, line: Panel, offsets: Offsets): void {
  mainLayout.preparePanel(toolbar)
  mainLayout.preparePanel(line)
  // The toolbar goes before its line, since both are placed from the top with the same offsets.
  // For the same reason `resizeToolbar` places the title row before the view row.
  mainLayout.positionElement(toolbar, offsets, 'top', mainLayout.getToolbarButtonSize())
  mainLayout.positionElement(line, offsets, 'top', mainLayout.borderSize)
  mainLayout.showPanel(toolbar)
  mainLayout.showPanel(line)
}

export const floatingWindows = {
  resizeToolbar(offsets) {
    const { jqTitleToolbar, jqTitleToolbarLine, jqViewToolbar, jqViewToolbarLine } = mainLayout
    if (layoutData.hideTitleBar) {
      mainLayout.hidePanel(jqTitleToolbar)
      mainLayout.hidePanel(jqTitleToolbarLine)
      // It drops its content, whose ids the view toolbar uses now.
      raise(jqTitleToolbar, 'panelResize')
    } else placeRow(jqTitleToolbar, jqTitleToolbarLine, offsets)
    placeRow(jqViewToolbar, jqViewToolbarLine, offsets)
  },

  resizeGraphicToolbar(offsets) {
    // The window is placed after the caller has gone on, and the caller's offsets may change by
    // then. The copy keeps them as they are now.
    const area = { ...offsets }
    update({
      element: mainLayout.jqGraphicToolbar,
      presenter: 'zod.presenter.graphicToolbar',
      // Also for a group beside the hail drawing: without the window nobody could end the selection with its OK.
      isWanted: () => isShown(mainLayout.jqMainGraphics) && Boolean(layoutData.selectionMode),
      show(presenter) {
        placeGraphicToolbar(presenter, area)
        presenter.display()
      },
    })
  },

  // For use outside a layout pass: there are no offsets to be handed over, so the area is measured
  // in the page. It doesn't ask whether the main graphics are shown, as `resizeGraphicToolbar`
  // does.
  redrawGraphicToolbar() {
    update({
      element: mainLayout.jqGraphicToolbar,
      presenter: 'zod.presenter.graphicToolbar',
      isWanted: () => Boolean(layoutData.selectionMode),
      show(presenter) {
        mainLayout.showPanel(mainLayout.jqGraphicToolbar)
        presenter.display()
        placeGraphicToolbar(presenter, mainLayout.calcOffsetsInMainPanel(byId('zidAdGraphicTbArea')))
      },
    })
  },

  resizeStickyCalcResult() {
    const element = mainLayout.jqStickyCalcResult
    update({
      element,
      presenter: 'zod.presenter.calcResultSticky',
      // The sticky result stands in for the full one, so it gives way when that is displayed. It
      // also needs immediate calculation, a window that isn't minimized and a tab from the set
      // above.
      isWanted: () =>
        !layoutData.calcResultDisplayed &&
        configurationData.calculateImmediately &&
        !layoutData.stickyCalcMinimized &&
        tabsWithResult.has(layoutData.selectedTab),
      show(presenter) {
        const area = mainLayout.calcOffsetsInMainPanel(byId('zidAdSideBySideArea'))
        mainLayout.preparePanel(element)
        // The result is filled in before the size is asked for, so the size is that of the new
        // content.
        presenter.updateResult()
        presenter.showResult()
        const width = Math.min(presenter.getWidth(), mainLayout.windowWidth)
        mainLayout.positionFloatElement(element, area, { width, height: presenter.getHeight() }, 'stickyCalcPos', 0)
      },
    })
  },

  // The window isn't left where it was dropped; it belongs to one of four corners. The upper left
  // corner of the window decides, not its middle. In an area at 0, 73 of 1200 by 717 the halves
  // meet at 600 and 431.5, so a window at 700, 100 gives `r,t`.
  dragStickyCalcResult(_event, { position }) {
    const { left, top, width, height } = boxInMainPanel(byId('zidAdSideBySideArea')!)
    const x = position.left <= left + width / 2 ? 'l' : 'r'
    const y = position.top <= top + height / 2 ? 't' : 'b'
    // Without this every step of a drag would run a whole layout pass, not just the one that
    // changes the corner.
    if (layoutData.stickyCalcPos === `${x},${y}`) return
    layoutData.stickyCalcPos = `${x},${y}`
    mainLayout.resizePanels()
  },

  // Hides it for the moment: the next `resizeStickyCalcResult` brings it back if its conditions
  // still hold.
  hideStickyCalcResult: () => mainLayout.hidePanel(mainLayout.jqStickyCalcResult),

  resizeImageAssignment() {
    const element = byId('zidAdImageAssign')
    update({
      element,
      presenter: 'zod.presenter.imageAssign',
      // Undefined and null both mean no image, while an id of 0 still counts as one.
      isWanted: () => (layoutData.previewImageId ?? null) !== null,
      show(presenter) {
        const area = mainLayout.calcOffsetsInMainPanel(mainLayout.jqImagePreview)
        // Comes before the height is read, which depends on the parts listed.
        presenter.display()
        // A long list of parts scrolls.
        const height = Math.min(presenter.height, mainLayout.windowHeight - area.top - area.bottom)
        mainLayout.positionFloatElement(element, area, { width: 250, height }, 'imageAssignPos', 0)
      },
    })
  },
} satisfies Partial<MainLayout>
