/** SVG presentation attributes by name; an attribute that is not listed stays as it is or takes the normal look. */
export type SvgAttributes = Readonly<
  Partial<
    Record<
      'stroke' | 'stroke-width' | 'stroke-opacity' | 'stroke-dasharray' | 'fill' | 'fill-opacity' | 'opacity',
      string
    >
  >
>

const outline = (stroke: string, width: string): SvgAttributes => ({
  stroke,
  'stroke-width': width,
  'stroke-opacity': '1',
})
const dashedOutline = (stroke: string): SvgAttributes => ({ ...outline(stroke, '.5'), 'stroke-dasharray': '3,2' })

const svgMaterialAttributeColors: Readonly<Record<string, string>> = {
  /** Plastic. */
  8001: '#FFFF00',
  /** Glass fibre. */
  8002: '#FFD700',
  /** Carbon. */
  8003: '#1F1F1F',
  /** Plastic without a line in the legend. */
  8004: '#FFFF00',
  /** Hardened steel. */
  8005: '#E066FF',
  /** Light metal. */
  8006: '#90EE90',
  /** Aluminium. */
  8007: '#00B050',
  /** Magnesium. */
  8008: '#008B00',
  /** Titanium. */
  8009: '#E26B0A',
  /** Internal covers. */
  8010: '#EECFA1',
  /** High voltage. */
  8011: '#FF9922',
}

/** The looks of the vehicle drawings. Fixed: copy a set before changing it for one use. */
export const formattingData = {
  svgAttribsHover: { 'stroke-width': '0.9', 'stroke-opacity': '1' } as SvgAttributes,
  svgAttribsDefault: { ...outline('#000000', '0.12'), 'fill-opacity': '0.4' } as const,
  svgAttribsSelLeft: outline('#00dd00', '.5'),
  svgAttribsSelRight: outline('#dd0000', '.5'),
  svgAttribsSelBoth: outline('#1122ff', '.5'),
  svgAttribsSelSingle: outline('#1122ff', '.5'),
  svgAttribsSelHail: dashedOutline('#1122ff'),
  svgAttribsSelHailLeft: dashedOutline('#00ff00'),
  svgAttribsSelHailRight: dashedOutline('#ff0000'),
  svgAttribsSelNone: outline('#000000', '0.12'),
  /** The part that the user is choosing in an area or multiple selection. */
  svgAttribsSelection: outline('#AA3300', '.5'),
  svgAttribsHighlight1: outline('#770000', '1'),
  svgAttribsHighlight2: outline('#007700', '1'),
  svgAttribsNoParts: {
    stroke: '#777777',
    'stroke-width': '.12',
    fill: '#777777',
    'fill-opacity': '1',
    opacity: '.5',
  } as SvgAttributes,

  svgMaterialAttributeColors,
  /** Metal parts without a material code. */
  svgMetalColor: '#8F8F8F',
  svgGlassColor: '#0066FF',
  svgBrakeLightColor: '#FF0000',
} as const

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.formattingData': typeof formattingData
  }
}
