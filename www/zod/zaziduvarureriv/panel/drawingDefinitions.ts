import { trustedMarkup, type Markup } from '../../global/markup.ts'

const grey = (level: number, alpha = 1): string =>
  `<feColorMatrix values="0 0 0 0 ${level} 0 0 0 0 ${level} 0 0 0 0 ${level} 0 0 0 ${alpha} 0"/>`

/** Darkens the drawn shape with what the filter has made so far. */
const multiplied = '<feBlend in="SourceGraphic" mode="multiply"/>'

/** Larger than the shape, for effects that reach far over its edges. */
const wide = 'x="-50%" y="-50%" width="200%" height="200%"'

const filter = (id: string, steps: string, region = ''): string =>
  `<filter id="${id}" color-interpolation-filters="sRGB" ${region}>${steps}</filter>`

/** The part of a coloured shape that a copy of the shape beside it leaves free, blurred. */
const edge = (name: string, color: string, opacity: number, x: number, y: number): string => `
  <feFlood flood-color="${color}" flood-opacity="${opacity}"/>
  <feComposite in2="SourceAlpha" operator="in" result="${name}"/>
  <feOffset in="SourceAlpha" dx="${x}" dy="${y}" result="${name}Copy"/>
  <feComposite in="${name}" in2="${name}Copy" operator="out"/>
  <feGaussianBlur stdDeviation="2.5" result="${name}"/>`

/** Patterns and effects that the vehicle drawings refer to by their ids. */
export const drawingDefinitions: Markup = trustedMarkup(`
<svg width="0" height="0" aria-hidden="true"><defs>
  <pattern id="unavailable" width="3" height="3" patternUnits="userSpaceOnUse">
    <rect width="3" height="3" fill="#eeeeee"/>
    <path d="M0 3 3 0M-1 1 1-1M2 4 4 2" stroke="#dddddd" stroke-width=".25"/>
  </pattern>
  ${filter(
    'mouseover',
    `<feMorphology in="SourceAlpha" operator="dilate" radius="1"/><feGaussianBlur stdDeviation="1"/>
    ${grey(0.4)}${multiplied}`,
  )}
  ${filter('included', `<feOffset in="SourceAlpha"/>${grey(0.5)}${multiplied}`)}
  ${filter('selectedLeft', `<feOffset in="SourceAlpha"/>${grey(0.6, 0.9)}${multiplied}`, wide)}
  ${filter(
    'bevel',
    `${edge('light', '#ffffee', 0.75, 1, 2)}${edge('shadow', '#000000', 0.2, -1, -2)}
    <feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="light"/><feMergeNode in="shadow"/></feMerge>
    <feComposite in2="SourceAlpha" operator="in"/>`,
  )}
  ${filter(
    'selectedZone',
    `<feMorphology in="SourceAlpha" operator="dilate" radius="10" result="band"/>
    <feFlood flood-color="#0000ff"/><feComposite in2="band" operator="in"/>
    <feComposite in2="SourceAlpha" operator="out"/>`,
    wide,
  )}
  ${filter(
    'mouseOverZone',
    `<feMorphology in="SourceAlpha" operator="erode" radius="1"/>
    <feColorMatrix values="0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 0 0 0 .6 0"/>
    <feGaussianBlur stdDeviation="5"/>`,
  )}
  ${filter('blacken', `<feMorphology in="SourceAlpha" operator="dilate" radius="1"/>`, wide)}
</defs></svg>`)
