/*
 * Shows the hail drawing in its panel and passes the user's taps, menu requests and pointer moves
 * on to the hail selection and the tooltip. The first resize picks a group and displays it; if the
 * entries of that group are not there yet, a wait screen stands in until they are loaded. The
 * shared state object steers this: currentGroup tells whether a late answer is still wanted,
 * displayed opens the viewer to commands, and loading keeps a resize from starting over.
 */
import { setMarkup, type Markup } from '../../global/markup.ts'
import { loadGroup } from '../controller/mainEventController/groupLoading.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData } from '../model/layoutData.ts'
import type { GraphicEntry, GroupKey, PanelPresenter, SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { svgHelper, type SvgHelper } from '../util/svgHelper.ts'
import { eventCoordinator } from '../util/svgHelper/neighbours.ts'
import { offerRetry, waitingPanel } from '../util/svgHelper/waitingPanel.ts'
import { tooltipOf } from './groupGraphics/tooltip.ts'
import { viewerCommands } from './groupGraphics/viewerCommands.ts'
import { hailMenuOf, selectHailPart } from './hailGraphics/selection.ts'

const state = {
  element: null as HTMLElement | null,
  svgHelper: null as SvgHelper | null,
  /** The group that is shown or on its way. */
  currentGroup: null as GroupKey | null,
  /** A drawing was handed to the viewer and not hidden since. */
  displayed: false,
  /** A wait screen stands in place of the drawing. */
  loading: false,
}

/**
 * Null while a wait screen is up or the drawing is hidden, so toolbar commands do nothing then.
 */
const viewer = (): SvgHelper | null => (hailGraphics.displayed ? hailGraphics.svgHelper : null)

/** Where the parts lie in the drawing may have to be fetched first. */
function loadAndShow(group: GroupKey, element: HTMLElement): void {
  // Asked again when the answer arrives: if the user has moved on to another group meanwhile, the
  // late answer neither draws nor offers a retry.
  const isWanted = () => hailGraphics.currentGroup === group
  // Must come before the request, as it sets the currentGroup that isWanted compares with.
  hailGraphics.showWaitScreen(group)
  loadGroup(group)
    .then(() => isWanted() && hailGraphics.initializeHailGroup(group))
    .catch((error: unknown) => {
      console.error(`Error retrieving group ${group}`, error)
      // The retry gets past the early return in display, because the wait screen has cleared
      // displayed.
      if (isWanted()) offerRetry(element, () => hailGraphics.display(group))
    })
}

const operations = {
  initialize(element: HTMLElement): void {
    const { showSelection, showContextMenu, getMouseOverHtml } = hailGraphics
    // A new panel starts without a group, so its first resize chooses one afresh.
    Object.assign(hailGraphics, { element, currentGroup: null, displayed: false, loading: false })
    hailGraphics.svgHelper = svgHelper.getInstance(element, showSelection, showContextMenu, getMouseOverHtml)
  },

  display(group: GroupKey): void {
    const { element, displayed, loading, currentGroup } = hailGraphics
    // A group without a drawing leaves everything as it was, currentGroup included.
    if (!element || (displayed && !loading && currentGroup === group) || !graphicsData.drawingOf(group)) return
    hailGraphics.currentGroup = group
    if (selectablePartsData.entriesByGroup[group]) hailGraphics.initializeHailGroup(group)
    else loadAndShow(group, element)
  },

  initializeHailGroup(group: GroupKey): void {
    const drawing = graphicsData.drawingOf(group)
    if (drawing) hailGraphics.svgHelper?.initialize(group, drawing)
    else console.error(`Invalid hail group ${group}`)
    Object.assign(hailGraphics, { displayed: true, loading: false })
    // Has to follow displayed = true, since viewer() gives null before that and the highlights
    // would be skipped.
    hailGraphics.updateHighlights()
  },

  hide(): void {
    // Clean up before displayed is cleared; afterwards viewer() would be null and the drawing
    // would stay. currentGroup is kept, so a later resize brings the same group back.
    viewer()?.cleanup()
    hailGraphics.displayed = false
  },

  /** The first size that the panel gets brings its drawing. */
  resize(): void {
    const { displayed, loading, currentGroup } = hailGraphics
    // While loading, viewer() is null, so a resize leaves the wait screen and the running request
    // alone.
    if (displayed || loading) return viewer()?.resize()
    // The group shown before wins, then the one remembered in the layout, then the vehicle's first
    // hail group, then the configured default. A remembered 0 counts as none: '|| null' turns it
    // into null so that '??' goes on to the next source.
    const chosen = currentGroup ?? (layoutData.currentHailGroup || null)
    hailGraphics.display(chosen ?? vehicleDependentData.hailGroupIds[0] ?? configurationData.firstHailGroup)
  },

  showWaitScreen(group: GroupKey): void {
    // Hiding first lets the viewer clean up its drawing before the panel's content is replaced.
    hailGraphics.hide()
    Object.assign(hailGraphics, { currentGroup: group, loading: true })
    if (hailGraphics.element) setMarkup(hailGraphics.element, waitingPanel('zidAdWaitHailGraphic'))
  },

  showSelection: (_x: number, _y: number, _parts: SelectablePart[], entries: GraphicEntry[]): void =>
    selectHailPart(entries),
  // Unlike the tap and the tooltip, the menu is built from the parts, not from the entries.
  showContextMenu: (x: number, y: number, parts: SelectablePart[]): void =>
    eventCoordinator().showContextMenu(x, y, hailMenuOf(parts)),
  getMouseOverHtml: (_parts: SelectablePart[], entries: GraphicEntry[]): Markup | null => tooltipOf(entries),

  ...viewerCommands(viewer),
  startSquareSelection: (): void => viewer()?.startSquareSelection(),
  startPolygonSelection: (): void => viewer()?.startPolygonSelection(),
  closeSelection: (): void => viewer()?.closeSelection(),
}

/** Draws the panels that hail can dent; a tap on one leads to its dents. */
export const hailGraphics: typeof state & typeof operations & PanelPresenter = Object.assign(state, operations)

/**
 * Gives the module registry the type of this presenter under its name.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.hailGraphics': typeof hailGraphics
  }
}
