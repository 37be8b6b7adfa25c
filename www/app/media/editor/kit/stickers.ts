/** Outlines within 100 by 100, by category and name. */
export const stickers = {
  arrows: {
    arrow: 'M8 50H92M66 26L92 50L66 74',
    doubleArrow: 'M8 50H92M74 32L92 50L74 68M26 32L8 50L26 68',
  },
  shapes: {
    circle: 'M8 50A42 42 0 1 0 92 50A42 42 0 1 0 8 50Z',
    frame: 'M8 22H92V78H8Z',
    cross: 'M20 20L80 80M80 20L20 80',
    bar: 'M8 40H92V60H8Z',
  },
}

/** The bar covers what lies below it, such as a number plate. */
export const isSolid = (outline: string): boolean => outline === stickers.shapes.bar

/** One of them stands out on every paint. */
export const colours = { red: '#e5231b', yellow: '#ffd400', blue: '#1a73ff', white: '#ffffff', black: '#000000' }

/** In percent of the longer side of what is shown. */
export const brushWidths = { thin: 0.4, medium: 0.9, thick: 2 }
