import { browserData } from '../../model/browserData.ts'
import { labelIdStart } from './drawingIds.ts'
import type { Point } from './geometry.ts'
import { leastWidth } from './state.ts'
import type { SvgHelper } from './viewer.ts'

/** A zoom centre: the point of the drawing, in drawing units from its corner, that is to stand at a place of the container. */
interface Anchor {
  place: Point
  point: Point
}

/** Inner size with the scroll bars, which come and go with the zoom. */
export const innerSize = (element: HTMLElement): { width: number; height: number } => ({
  width: element.offsetWidth - 2 * element.clientLeft,
  height: element.offsetHeight - 2 * element.clientTop,
})

/** From a window position to a place in the container. */
export function placeInContainer(viewer: SvgHelper, x: number, y: number): Point {
  const { left, top } = viewer.element.getBoundingClientRect()
  return { x: x - left - viewer.element.clientLeft, y: y - top - viewer.element.clientTop }
}

/** The point of the drawing that is shown at a place of the container. */
export function pointAt(viewer: SvgHelper, place: Point): Point {
  const scale = viewer.svgWidth / viewer.imgWidth
  const scroll = viewer.wheelScroll ?? { x: viewer.element.scrollLeft, y: viewer.element.scrollTop }
  return {
    x: (place.x + scroll.x - viewer.imgLeft) * scale,
    y: (place.y + scroll.y - viewer.imgTop) * scale,
  }
}

export const limitWidth = (viewer: SvgHelper, width: number): number =>
  Math.max(Math.min(width, viewer.maxWidth), viewer.minWidth)

/** The width at which the whole drawing is seen. */
export const fittingWidth = ({ elementWidth, elementHeight, svgWidth, svgHeight }: SvgHelper): number =>
  Math.floor(svgWidth * Math.min((elementWidth - 10) / svgWidth, (elementHeight - 10) / svgHeight))

/** Pixels of a letter that can be read beside a car. */
const leastLetter = 11
/** A drawing whose names are tiny is still shown nearly whole. */
const greatestExcess = 1.6

/** On a phone the drawing reaches beyond the screen rather than show names that nobody can read. */
export function keepReadable(viewer: SvgHelper): void {
  const name = browserData.mobileMode && viewer.$svgElement?.querySelector(`text[id^="${labelIdStart}"]`)
  if (!name || !viewer.svgWidth) return
  const letter = Number.parseFloat(getComputedStyle(name).fontSize)
  const readable = Math.ceil((leastLetter / letter) * viewer.svgWidth)
  viewer.minWidth = Math.max(leastWidth, Math.min(readable, greatestExcess * fittingWidth(viewer)))
}

/** Shows a picture of the drawing at the wanted width: centred where there is room, else scrolled to the anchor. */
export function layOut(viewer: SvgHelper, picture: HTMLElement | SVGElement, { place, point }: Anchor): void {
  const { element, elementWidth, elementHeight, svgWidth, svgHeight } = viewer
  const scale = viewer.currentWidth / svgWidth
  viewer.imgWidth = viewer.currentWidth
  viewer.imgHeight = svgHeight * scale
  viewer.imgLeft = Math.max(0, Math.floor((elementWidth - viewer.imgWidth) / 2))
  viewer.imgTop = Math.max(0, Math.floor((elementHeight - viewer.imgHeight) / 2))
  const scroll = {
    x: viewer.imgWidth <= elementWidth ? 0 : point.x * scale - place.x,
    y: viewer.imgHeight <= elementHeight ? 0 : point.y * scale - place.y,
  }
  viewer.wheelScroll &&= {
    x: Math.max(0, Math.min(scroll.x, viewer.imgWidth - elementWidth)),
    y: Math.max(0, Math.min(scroll.y, viewer.imgHeight - elementHeight)),
  }
  placePicture(viewer, picture)
  if (viewer.wheelScroll) return
  // The overlay of the area selection would keep the old scroll range open.
  Object.assign(overlayOf(viewer)?.style ?? {}, { left: '0', top: '0' })
  element.scrollTo(scroll.x, scroll.y)
  viewer.adjustSvgSelElementPos()
  if (picture === viewer.$svgElement && !viewer.zoomTimer) fitMarks(viewer)
}

/** Pixels of an outline that is seen in the sun, and of a flag that a finger hits. */
const least = { outline: 2, flag: 24 }
/** What they have as drawn, in drawing units. */
const drawn = { outline: 0.5, flag: 5 }

/**
 * A small drawing would show the outlines of marked parts as hairs, and their flags as dots. Not between the steps of a zoom,
 * since it draws them anew.
 */
export function fitMarks(viewer: SvgHelper): void {
  const drawing = viewer.$svgElement
  const pixels = viewer.imgWidth / viewer.svgWidth
  if (!drawing || !pixels) return
  drawing
    .querySelector<SVGElement>(`[id="selection${viewer.group}"]`)
    ?.style.setProperty('--outline', String(Math.max(drawn.outline, least.outline / pixels)))
  for (const flag of drawing.querySelectorAll<SVGElement>('.zidAdImgFlag'))
    flag.style.setProperty('--enlarged', String(Math.max(1, least.flag / pixels / drawn.flag)))
}

/** Scales a picture that always has the same size of its own, since a new size would lay out all shapes again. */
export function placePicture(viewer: SvgHelper, picture: HTMLElement | SVGElement): void {
  const { maxWidth: ownWidth, imgLeft, imgTop, wheelScroll } = viewer
  const shift = wheelScroll ? `translate(${imgLeft - wheelScroll.x}px, ${imgTop - wheelScroll.y}px) ` : ''
  Object.assign(picture.style, {
    left: `${wheelScroll ? 0 : imgLeft}px`,
    top: `${wheelScroll ? 0 : imgTop}px`,
    width: `${ownWidth}px`,
    height: `${(ownWidth * viewer.svgHeight) / viewer.svgWidth}px`,
    transform: `${shift}scale(${viewer.imgWidth / ownWidth})`,
  })
}

/** The overlay on which the outline of an area selection is drawn. */
export const overlayOf = (viewer: SvgHelper): HTMLElement | null =>
  viewer.element.querySelector<HTMLElement>(`[id="${viewer.selDivId}"]`)
