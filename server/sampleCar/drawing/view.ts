import { dot, type Point, type Space } from './geometry.ts'

/** How a car part gets onto the paper: parallel lines stay parallel, as in every parts drawing. */
export interface View {
  /** Drawing units per millimetre. */
  scale: number
  /** From the car towards the reader. */
  eye: Space
  at(place: Space): Point
}

export interface ViewSettings {
  /** 0 shows the left-hand side, 90 the front, -90 the rear, 180 the right-hand side. */
  turn: number
  /** Degrees above the horizon; 90 shows the car from above. */
  rise: number
  scale: number
  /** The place in the car that comes to the given point of the paper. */
  centre: Space
  paper: Point
}

export function viewOf({ turn, rise, scale, centre, paper }: ViewSettings): View {
  const [a, e] = [(turn * Math.PI) / 180, (rise * Math.PI) / 180]
  const right: Space = [Math.cos(a), -Math.sin(a), 0]
  const up: Space = [Math.sin(e) * Math.sin(a), Math.sin(e) * Math.cos(a), Math.cos(e)]
  const [middleX, middleY] = [dot(centre, right), dot(centre, up)]
  return {
    scale,
    eye: [-Math.sin(a) * Math.cos(e), -Math.cos(a) * Math.cos(e), Math.sin(e)],
    at: (place) => [paper[0] + (dot(place, right) - middleX) * scale, paper[1] - (dot(place, up) - middleY) * scale],
  }
}

export const movedView = (view: View, by: Space): View => ({
  ...view,
  at: ([x, y, z]) => view.at([x + by[0], y + by[1], z + by[2]]),
})

/** The same part on the other side of the car. */
export const mirroredView = (view: View): View => ({
  scale: view.scale,
  eye: [view.eye[0], -view.eye[1], view.eye[2]],
  at: ([x, y, z]) => view.at([x, -y, z]),
})
