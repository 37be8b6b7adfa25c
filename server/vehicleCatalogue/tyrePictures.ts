/*
 * Draws a tyre as SVG text, without any image files. One table links each view's name to the
 * function that draws it; the same names give the file names in a tyre's details and decide which
 * views drawTyre accepts.
 */
import { escape } from '../escape.ts'
import type { Tyre } from './tyres.ts'

const repeated = (count: number, shape: (index: number) => string): string =>
  Array.from({ length: count }, (_, index) => shape(index)).join('')

/**
 * The rubber is one thick stroke, from radius 106 to 180 (143 with 37 to either side). The
 * lettering runs along two arcs inside it, the lower one drawn the other way round so that its
 * text is not upside down. Texts are escaped because they go straight into the markup.
 */
const side = ({ manufacturer, dimension, load_index, speed_index }: Tyre): string => `
  <circle cx="200" cy="200" r="143" fill="none" stroke="#272c30" stroke-width="74"/>
  <circle cx="200" cy="200" r="176" fill="none" stroke="#111" stroke-width="8" stroke-dasharray="5 13.4"/>
  <path id="above" d="M68 200a132 132 0 0 1 264 0" fill="none"/><path id="below" d="M52 200a148 148 0 0 0 296 0" fill="none"/>
  <g font-family="sans-serif" font-weight="700" font-size="24" fill="#d5dade" text-anchor="middle" letter-spacing="2">
    <text><textPath href="#above" startOffset="50%">${escape(manufacturer.toUpperCase())}</textPath></text>
    <text><textPath href="#below" startOffset="50%">${escape(`${dimension} ${load_index}${speed_index}`)}</textPath></text>
  </g>`

/**
 * Its edge reaches radius 107 and so overlaps the rubber by one unit, which leaves no gap. Five
 * spokes stand 72 degrees apart.
 */
const rim = `
  <circle cx="200" cy="200" r="102" fill="#4b5359" stroke="#c3cad0" stroke-width="10"/>
  ${repeated(5, (spoke) => `<path d="M186 200l3-100h22l3 100z" fill="#c3cad0" transform="rotate(${spoke * 72} 200 200)"/>`)}
  <circle cx="200" cy="200" r="26" fill="#dfe4e8"/>`

const tread = `
  <rect x="130" y="20" width="140" height="360" rx="34" fill="#30363b"/>
  <g stroke="#0e1012" fill="none">
    <path d="M168 21v358M200 20v360M232 21v358" stroke-width="7"/>
    ${repeated(14, (row) => `<path d="M132 ${66 + row * 22}l68 -16l68 16" stroke-width="3"/>`)}
  </g>`

const views: Record<string, (tyre: Tyre) => string> = {
  front_face: () => tread,
  full_view: (tyre) => side(tyre) + rim,
  sidewall: side,
}

/** The members of a tyre's details that name its pictures. */
export const pictureNames = ({ id }: Tyre): Record<string, string> =>
  Object.fromEntries(Object.keys(views).map((view) => [`image_${view}`, `${id}-${view}.svg`]))

export function drawTyre(tyre: Tyre, view: string): string | undefined {
  // An own member is required, as a name like "toString" would otherwise be found on the prototype
  // and called.
  if (!Object.hasOwn(views, view)) return undefined
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400">${views[view]!(tyre)}</svg>`
}
