export type Point = readonly [x: number, y: number]
interface Size {
  width: number
  height: number
}
export interface Box extends Size {
  x: number
  y: number
}

/** A drawing, in its own units, and the area on screen that shows it, in pixels. */
export interface Stage {
  drawing: Box
  area: Size
}

/** What is seen: `centre` is the place of the drawing in the middle of the area. At zoom 1 the whole drawing fits. */
export interface Viewport {
  zoom: number
  centre: Point
}

const [minZoom, maxZoom] = [0.8, 3]
/** Pixels of the drawing that no pan takes out of the area. */
const gutter = 100

const within = (value: number, low: number, high: number): number => Math.min(Math.max(value, low), high)
const pixelsPerUnit = ({ drawing, area }: Stage, zoom: number): number =>
  Math.min(area.width / drawing.width, area.height / drawing.height) * zoom

export const fitted = ({ x, y, width, height }: Box): Viewport => ({ zoom: 1, centre: [x + width / 2, y + height / 2] })

export function panned(stage: Stage, { zoom, centre }: Viewport, by: Point): Viewport {
  const { drawing, area } = stage
  const scale = pixelsPerUnit(stage, zoom)
  function along(axis: 0 | 1, start: number, length: number, room: number): number {
    const beyond = (room / 2 - gutter) / scale
    return within(centre[axis] - by[axis] / scale, start - beyond, start + length + beyond)
  }
  const [x, y] = [along(0, drawing.x, drawing.width, area.width), along(1, drawing.y, drawing.height, area.height)]
  return { zoom, centre: [x, y] }
}

/** What lies at `around`, in pixels from the middle of the area, stays there. */
export function zoomed(stage: Stage, from: Viewport, wanted: number, around: Point = [0, 0]): Viewport {
  const zoom = within(wanted, minZoom, maxZoom)
  const share = 1 - zoom / from.zoom
  return panned(stage, { ...from, zoom }, [around[0] * share, around[1] * share])
}

export function viewBoxOf(drawing: Size, { zoom, centre }: Viewport): string {
  const [width, height] = [drawing.width / zoom, drawing.height / zoom]
  return `${centre[0] - width / 2} ${centre[1] - height / 2} ${width} ${height}`
}
