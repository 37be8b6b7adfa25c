import { placePicture } from './layout.ts'
import type { SvgHelper } from './viewer.ts'

/*
 * While the wheel turns, the container doesn't scroll and only the drawing's transform changes. A new place or scroll range would make
 * the browser go through all shapes at each step.
 */

export function startWheelZoom(viewer: SvgHelper): void {
  // The outline of an area selection follows the real scroll position.
  if (viewer.wheelScroll || !viewer.$svgElement || viewer.getCurrentSelectionMode()) return
  viewer.wheelScroll = { x: viewer.element.scrollLeft, y: viewer.element.scrollTop }
  viewer.endHover()
  placePicture(viewer, viewer.$svgElement)
  // Measuring makes the browser take over this transform at once; only the steps after it glide.
  viewer.$svgElement.getBoundingClientRect()
  viewer.element.classList.add('zidAdWheeling')
}

/** Lets the container scroll again, from where the wheel has led. */
export function endWheelZoom(viewer: SvgHelper): void {
  const scroll = viewer.wheelScroll
  if (!scroll) return
  viewer.wheelScroll = null
  viewer.element.classList.remove('zidAdWheeling')
  if (viewer.$svgElement) placePicture(viewer, viewer.$svgElement)
  viewer.element.scrollTo(scroll.x, scroll.y)
}
