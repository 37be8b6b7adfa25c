import { markup, noMarkup, setMarkup, type Markup } from '../../global/markup.ts'
import { use } from '../../modules.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn, GraphicEntry, GroupKey, Maybe, PanelPresenter, SelectablePart } from '../model/records.ts'
import { svgHelper, type SvgHelper } from '../util/svgHelper.ts'
import { eventCoordinator } from '../util/svgHelper/neighbours.ts'
import { waitingPanel } from '../util/svgHelper/waitingPanel.ts'
import { contextMenuOf, isDisabledEntry } from './groupGraphics/contextMenu.ts'
import { tooltipOf } from './groupGraphics/tooltip.ts'
import { viewerCommands } from './groupGraphics/viewerCommands.ts'

const state = {
  element: null as HTMLElement | null,
  svgHelper: null as SvgHelper | null,
  /** The group asked for last, also when it has no drawing. */
  currentGroup: null as GroupKey | null,
  /** A drawing was handed to the viewer and not hidden since. */
  displayed: false,
  /** A wait screen stands in place of the drawing. */
  loading: false,
}

/** The viewer, once a group was asked for. */
const viewer = (): SvgHelper | null => (groupGraphics.currentGroup === null ? null : groupGraphics.svgHelper)

const operations = {
  initialize(element: HTMLElement): void {
    groupGraphics.element = element
    groupGraphics.svgHelper = svgHelper.getInstance(
      element,
      groupGraphics.showSelection,
      groupGraphics.showContextMenu,
      groupGraphics.getMouseOverHtml,
    )
  },

  /** Shows the drawing of a group; a part given blinks in it. */
  display(group: GroupKey, animatePartDvn: Maybe<Dvn> = null): void {
    const { element, svgHelper: drawing, displayed, loading, currentGroup } = groupGraphics
    if (!element || !drawing) return
    if (displayed && !loading && currentGroup === group) {
      if (animatePartDvn) drawing.spotlightPart(animatePartDvn)
      return
    }
    groupGraphics.currentGroup = group
    const graphic = graphicsData.groups[group]
    if (!graphic) return
    layoutData.currentGroup = group
    drawing.initialize(group, graphic, animatePartDvn)
    groupGraphics.displayed = true
    groupGraphics.loading = false
  },

  hide(): void {
    if (groupGraphics.displayed) groupGraphics.svgHelper?.cleanup()
    groupGraphics.displayed = false
  },

  resize(): void {
    const { displayed, currentGroup } = groupGraphics
    if (!displayed && currentGroup && currentGroup > 0) groupGraphics.display(currentGroup)
    viewer()?.resize()
  },

  showWaitScreen(group: GroupKey): void {
    groupGraphics.currentGroup = group
    groupGraphics.loading = true
    // The drawing that goes must not answer any more.
    groupGraphics.svgHelper?.cleanup()
    if (groupGraphics.element) setMarkup(groupGraphics.element, waitingPanel('zidAdWaitGroupGraphic'))
  },

  showSelection(x: number, y: number, _parts: SelectablePart[], entries: GraphicEntry[], shift?: boolean): void {
    eventCoordinator().graphicsPartClicked(shownGroup(), entries, x, y, shift)
  },
  showContextMenu(x: number, y: number, _parts: SelectablePart[], entries: GraphicEntry[]): void {
    eventCoordinator().showContextMenu(x, y, contextMenuOf(entries, shownGroup()))
  },
  isDisabledEntry,
  getMouseOverHtml: (_parts: SelectablePart[], entries: GraphicEntry[]): Markup | null => tooltipOf(entries),

  /** Number and price of a part that has a position in which they count. */
  createOemInfo({ dvnLeft, dvnRight, partNo, price }: SelectablePart): Markup {
    const hasPosition = [dvnLeft, dvnRight].some(
      (dvn) => dvn && ['E', 'I', '/', 'R'].some((code) => positionsData.doesCommonPositionExist(dvn, code)),
    )
    if ((!partNo && !price) || !hasPosition) return noMarkup
    const { formatCurrency, formatString } = use('zod.util.formattingHelper')
    const indent = '\u00a0'.repeat(7)
    return markup`<br>${indent}${partNo ? formatString(partNo) : '-'} / ${price ? formatCurrency(price, true) : '-'}`
  },

  ...viewerCommands(viewer),

  startSquareSelection: (): void => groupGraphics.svgHelper?.startSquareSelection(),
  startPolygonSelection: (): void => groupGraphics.svgHelper?.startPolygonSelection(),
  startMultipleSelection: (): void => groupGraphics.svgHelper?.startMultipleSelection(),
  /** Asking for an image while another selection runs never just ends that one. */
  startMultipleImgSelection(imageId: number): void {
    groupGraphics.svgHelper?.closeSelection()
    groupGraphics.svgHelper?.startMultipleImgSelection(imageId)
  },
  getCurrentSelectionMode: (): ReturnType<SvgHelper['getCurrentSelectionMode']> =>
    groupGraphics.svgHelper?.getCurrentSelectionMode() ?? null,
  updateSelectableParts: (): void => groupGraphics.svgHelper?.updateSelectableParts(),
  endSelection: (): void => groupGraphics.svgHelper?.endSelection(),
  closeSelection: (): void => groupGraphics.svgHelper?.closeSelection(),

  spotlightPart: (dvn: Dvn): void => groupGraphics.svgHelper?.spotlightPart(dvn),
  removeSpotlight: (): void => groupGraphics.svgHelper?.removeSpotlight(),
}

/** The group of the drawing on the screen, which differs from the one asked for when that has no drawing. */
const shownGroup = (): GroupKey => groupGraphics.svgHelper!.group

/** Draws the construction groups in the main panel and turns what the user does there into calls of the event coordinator. */
export const groupGraphics: typeof state & typeof operations & PanelPresenter = Object.assign(state, operations)

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.groupGraphics': typeof groupGraphics
  }
}
