/*
 * Shows the overview drawing of the vehicle and turns pointer events on its zones into tints,
 * tooltips, menus and calls to the coordinator. resize calls display until a drawing is in the
 * panel; a mere reference is loaded first, and then the drawing is sized, prepared for tinting and
 * given its listeners. An event finds its zone through the id of the shape, and the zone leads to
 * its construction groups. The permanent tints come from the repair positions, those for hover and
 * selection from the pointer. State and operations form one object, through which the methods call
 * each other.
 */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { positionsData } from '../model/positionsData.ts'
import { layoutData } from '../model/layoutData.ts'
import type { CarSide, ConstructionGroup, Maybe, PanelPresenter } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { readDrawing } from '../util/svgHelper/cleanDrawing.ts'
import type { ContextMenuEntry } from '../util/contextMenuHelper.ts'
import { eventCoordinator } from '../util/svgHelper/neighbours.ts'
import { offerRetry } from '../util/svgHelper/waitingPanel.ts'
import { loadMissingParts } from './damageScope/missingParts.ts'
import { sidesOfPosition } from './zoneGraphics/sides.ts'
import { bothSides, createTints, tintZones, type TintedZones } from './zoneGraphics/tints.ts'

type Timer = ReturnType<typeof setTimeout>

/** Milliseconds in which a second click on the same zone counts as one with the first. */
const doubleClick = 500
/** Pixels right of and below the pointer. */
const tooltipOffset = 5

const state = {
  element: null as HTMLElement | null,
  /** The drawing was put into the panel; it stays there for the life of the page. */
  displayed: false,
  zoneGraphicsSvg: null as SVGSVGElement | null,
  /** With three digits. */
  selectedZone: null as string | null,
  mouseOverTimer: null as Timer | null,
  mouseOverDelay: 500,
  /** The zones are seen through their tints only; transparent shapes still take the pointer. */
  defaultAttributes: { stroke: '#000000', 'stroke-width': '0.1%', opacity: '0' },
}

/**
 * The click that still waits for a possible second one. Only the latest is remembered.
 */
let pendingClick: { zone: number | null; timer: Timer } | null = null

/**
 * Pads short numbers and cuts long ones from the left: 1 becomes "001", 12 becomes "012", and 1012
 * becomes "012" as well.
 */
const threeDigits = (zone: string | number): string => String(zone).padStart(3, '0').slice(-3)

/** A pair's zone has the side on which it is touched; the middle of the car has none, and a drawing need not tell. */
const sideAt = ({ target }: Event): CarSide | null =>
  ((target as Element).closest<SVGElement>('[data-side]')?.dataset.side as CarSide | undefined) ?? null

/**
 * Without a side the zone is marked on both sides.
 */
const oneZone = (zone: string, side: Maybe<CarSide>): TintedZones =>
  new Map([[zone, side ? new Set([side]) : bothSides]])

const groupsOf = (zone: number | null): ConstructionGroup[] =>
  zone === null ? [] : vehicleDependentData.getGroupsForZone(zone)

function cancelTooltip(): void {
  // Stops only a tooltip that is still waiting; one already on the screen has to be taken away
  // with hideTooltip.
  if (zoneGraphics.mouseOverTimer) clearTimeout(zoneGraphics.mouseOverTimer)
  zoneGraphics.mouseOverTimer = null
}

const operations = {
  initialize(element: HTMLElement): void {
    zoneGraphics.element = element
    // Makes the next resize draw into the new element, even if a drawing was displayed in a former
    // one.
    zoneGraphics.displayed = false
  },

  /** Once inserted, the drawing follows the size of its panel by itself. */
  resize(): void {
    if (!zoneGraphics.displayed) zoneGraphics.display()
  },

  display(): void {
    const { element } = zoneGraphics
    const graphic = graphicsData.zone
    // After a failed load the reference is null, so later resizes end here and don't ask for the
    // file again.
    if (zoneGraphics.displayed || !element || !graphic) return
    // Text that starts with "<" is the drawing itself; anything else, such as "zone.svg", is a
    // reference to load.
    if (!graphic.startsWith('<')) {
      setMarkup(element, use('zod.util.dialogHelper').createWaitHtml())
      use('zod.view.mainLayout').loadImage('zone', graphic, (loaded, error) => {
        // A resize during loading starts another load, since nothing is displayed yet. Whichever
        // answer comes after the drawing is in the panel is ignored.
        if (zoneGraphics.displayed) return
        // Storing the loaded text lets the second call of display take the direct path.
        graphicsData.zone = loaded ?? null
        if (loaded) {
          zoneGraphics.display()
          return
        }
        console.error('The zone drawing could not be loaded', error)
        offerRetry(element, () => {
          // The failure has cleared the reference, so it is put back before the new attempt.
          graphicsData.zone = graphic
          zoneGraphics.display()
        })
      })
      return
    }
    cancelTooltip()
    const drawing = readDrawing(graphic)
    // An unreadable drawing leaves displayed false, so the next resize tries again.
    if (!drawing) return
    // Must be set before updateHighlights below, which does nothing while it is false.
    zoneGraphics.displayed = true
    zoneGraphics.zoneGraphicsSvg = drawing
    element.replaceChildren(drawing)
    element.style.overflow = 'hidden'
    zoneGraphics.fixSvgAttributes()
    // Creates the tints, so it has to come before updateHighlights fills them.
    zoneGraphics.initializeZoneElements()
    zoneGraphics.updateHighlights()
    // Of what was marked on an earlier day the parts may not be known yet, and so neither their sides.
    if (drawing.querySelector('[data-side]')) void loadMissingParts().then(zoneGraphics.updateHighlights)
    element.style.visibility = 'visible'
    // Chosen once, when the drawing goes in; a later change of the mode doesn't exchange the
    // listeners.
    if (browserData.mobileMode) zoneGraphics.addMobileEvents()
    else zoneGraphics.addEvents()
  },

  fixSvgAttributes(): void {
    const drawing = zoneGraphics.zoneGraphicsSvg
    const picture = drawing?.querySelector('image')
    if (!drawing || !picture) return
    // The size of the picture becomes the viewBox, which lets the drawing scale with its panel:
    // 400 by 200 in a panel of 800 by 400 is shown at double size.
    const attributes = {
      'pointer-events': 'all',
      overflow: 'auto',
      'shape-rendering': 'geometric-precision',
      viewBox: `0 0 ${picture.getAttribute('width')} ${picture.getAttribute('height')}`,
      preserveAspectRatio: 'xMidYMid meet',
      width: '100%',
      height: '100%',
    }
    for (const [name, value] of Object.entries(attributes)) drawing.setAttribute(name, value)
  },

  initializeZoneElements(): void {
    const drawing = zoneGraphics.zoneGraphicsSvg
    if (!drawing) return
    for (const shape of drawing.querySelectorAll('g[id^="ZAVID_"], g[id^="ZAVID_"] path'))
      for (const [name, value] of Object.entries(zoneGraphics.defaultAttributes)) shape.setAttribute(name, value)
    createTints(drawing)
  },

  /** Tints the zones whose groups have repair positions. */
  updateHighlights(): void {
    if (!zoneGraphics.displayed) return
    // Collects the sides to tint for each zone. Several groups can lie in the same zone, so their
    // sides are merged: one group with L and another with R mark zone 012 on both.
    const zones = new Map<string, Set<CarSide>>()
    for (const { key, zones: ofGroup } of vehicleDependentData.constructionGroups ?? []) {
      const sides = (positionsData.positionsByGroup?.[key] ?? []).flatMap((position) => [...sidesOfPosition(position)])
      if (sides.length === 0) continue
      for (const zone of ofGroup ?? []) {
        // parseInt stops at the hyphen, so "12-2" gives 12 and then "012".
        const digits = threeDigits(Number.parseInt(zone, 10))
        zones.set(digits, new Set([...(zones.get(digits) ?? []), ...sides]))
      }
    }
    // Runs with an empty map too, which removes the tints once the last position is gone.
    tintZones(zoneGraphics.zoneGraphicsSvg, 'withPositions', zones)
  },

  setSelection(zone: string, side?: Maybe<CarSide>): void {
    tintZones(zoneGraphics.zoneGraphicsSvg, 'selected', oneZone(zone, side))
    zoneGraphics.selectedZone = zone
  },
  removeOldSelection(): void {
    tintZones(zoneGraphics.zoneGraphicsSvg, 'selected')
    zoneGraphics.selectedZone = null
  },

  addEvents(): void {
    listen('mouseover', zoneGraphics.onMouseMoveHandler)
    listen('mouseout', zoneGraphics.onMouseOutHandler)
    // Clicks take the way through onClick, which tells single from double ones before
    // onMouseClickHandler runs. The other events go straight to their handlers.
    listen('click', onClick)
    listen('contextmenu', zoneGraphics.onMouseRightClickHandler)
  },
  /** No tints and tooltips under a finger: that keeps the drawing light. */
  addMobileEvents(): void {
    listen('click', (shape, event) => zoneGraphics.onTouchHandler(shape, sideAt(event)))
  },

  // Bound to mouseover, so it runs when the pointer enters a shape and not at every movement.
  onMouseMoveHandler(shape: Element, event: MouseEvent): void {
    if (browserData.touch) return
    cancelTooltip()
    const digits = zoneGraphics.getZoneIdStr(shape.id)
    // An id without a zone passes undefined, which clears the tint of the zone left before.
    tintZones(zoneGraphics.zoneGraphicsSvg, 'mouseOver', digits ? oneZone(digits, sideAt(event)) : undefined)
    const groups = groupsOf(zoneGraphics.getZoneId(shape.id))
    if (groups.length === 0) return
    // The position is fixed now, although the tooltip appears only after the delay: a pointer at
    // 50, 60 puts it at 55, 65.
    const [left, top] = [event.clientX + tooltipOffset, event.clientY + tooltipOffset]
    zoneGraphics.mouseOverTimer = setTimeout(
      () => eventCoordinator().showTooltip(left, top, zoneGraphics.createTooltip(groups), 'zone'),
      zoneGraphics.mouseOverDelay,
    )
  },

  onMouseOutHandler(): void {
    if (browserData.touch) return
    cancelTooltip()
    tintZones(zoneGraphics.zoneGraphicsSvg, 'mouseOver')
    eventCoordinator().hideTooltip()
  },

  onMouseClickHandler(shape: Element, side: CarSide | null): void {
    // The selection is changed before onTouchHandler, which can return early. A zone without
    // groups is therefore marked as well, although it opens nothing.
    zoneGraphics.removeOldSelection()
    const digits = zoneGraphics.getZoneIdStr(shape.id)
    if (digits) zoneGraphics.setSelection(digits, side)
    zoneGraphics.onTouchHandler(shape, side)
  },

  onMouseRightClickHandler(shape: Element, event: MouseEvent): void {
    // Leaves the event untouched, so the web view shows its own menu.
    if (event.ctrlKey && event.shiftKey) return
    cancelTooltip()
    // Comes before the groups are looked up, so the web view's menu stays away from zones without
    // groups too.
    event.preventDefault()
    event.stopPropagation()
    const zone = zoneGraphics.getZoneId(shape.id)
    const groups = groupsOf(zone)
    if (zone !== null && groups.length > 0)
      eventCoordinator().showContextMenu(event.clientX, event.clientY, zoneGraphics.createMenu(groups, zone))
  },

  onTouchHandler(shape: Element, side: CarSide | null): void {
    const zone = zoneGraphics.getZoneId(shape.id)
    // A zone without groups leads nowhere; it leaves the coordinator alone and the current side as
    // it was.
    if (zone === null || groupsOf(zone).length === 0) return
    eventCoordinator().showZoneConstructionGroups(zone)
    layoutData.currentSide = side
  },

  createTooltip: (groups: readonly ConstructionGroup[]): Markup =>
    markup`${groups.map(({ name }, index) => (index === 0 ? markup`<p><b>${name}</b></p>` : markup`<p>${name}</p>`))}`,

  createMenu: (groups: readonly ConstructionGroup[], zone: number): ContextMenuEntry[] =>
    groups.map(({ key, name }, index) => ({
      label: markup`${name}`,
      // The coordinator is handed in when the entry is run, while key and zone are kept from the
      // time the menu was made.
      function: (coordinator) => coordinator.constructionGroupSelected(key, null, zone),
      dblClickDefault: index === 0,
    })),

  /** The zone that an element's id names, with three digits. */
  getZoneIdStr: (id: string): string | null => (id.length === 12 && id.includes('ZAVID_') ? id.slice(9) : null),
  getZoneId(id: string): number | null {
    // "ZAVID_001012" has 12 characters; from the tenth on it reads "012", which gives 12. An id of
    // another form gives NaN and so null.
    const zone = Number.parseInt(zoneGraphics.getZoneIdStr(id) ?? '', 10)
    return Number.isNaN(zone) ? null : zone
  },
}

/** A single click acts after a while, a double click at its second click, and only once. */
function onClick(shape: Element, event: MouseEvent): void {
  cancelTooltip()
  const side = sideAt(event)
  const zone = zoneGraphics.getZoneId(shape.id)
  // Only a second click on the same zone completes a double click. Its timer is stopped first, or
  // the zone would act twice.
  if (pendingClick && pendingClick.zone === zone) {
    clearTimeout(pendingClick.timer)
    pendingClick = null
    zoneGraphics.onMouseClickHandler(shape, side)
    return
  }
  const click = {
    zone,
    timer: setTimeout(() => {
      // Clicks on zone 12 and shortly after on zone 1 leave two timers running, and both act. When
      // the timer of 12 ends, the pending click is already that of 1 and must stay, or its second
      // click would no longer count as a double one.
      if (pendingClick === click) pendingClick = null
      zoneGraphics.onMouseClickHandler(shape, side)
    }, doubleClick),
  }
  pendingClick = click
}

/** Handles the events of the drawing on the element that belongs to a zone. */
function listen(
  type: 'mouseover' | 'mouseout' | 'click' | 'contextmenu',
  handler: (shape: Element, event: MouseEvent) => void,
): void {
  // One listener on the drawing serves all zones, and closest climbs from the touched path to the
  // element with the zone's id. Events on the background find none and are dropped, as are those
  // on ZAVID_000000.
  zoneGraphics.zoneGraphicsSvg?.addEventListener(type, (event) => {
    const shape = event.target instanceof Element ? event.target.closest('[id*="ZAVID"]') : null
    if (shape && shape.id !== 'ZAVID_000000') handler(shape, event)
  })
}

/** The overview of the whole vehicle, whose zones lead to the construction groups. */
export const zoneGraphics: typeof state & typeof operations & PanelPresenter = Object.assign(state, operations)

/**
 * Adds this presenter to the types of the module table under its name; it has no effect at run
 * time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.zoneGraphics': typeof zoneGraphics
  }
}
