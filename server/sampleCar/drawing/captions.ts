import { distance, inside, type Point } from './geometry.ts'

/** The size of the names on a drawing, and where there is room for them. */

export const fontSize = 7.6
export const lineHeight = 8.6

/** Wide enough for the drawn text until the reader's own font is measured. */
export const widthOf = (text: string): number => text.length * fontSize * 0.52 + 0.4

/** A long name goes on two lines, cut at the blank nearest to its middle. */
export function captionLines(text: string): [first: string, ...second: string[]] {
  if (text.length < 13 || !text.includes(' ')) return [text]
  const blanks = [...text.matchAll(/ /g)].map((match) => match.index)
  const middle = text.length / 2
  const cut = blanks.reduce((best, blank) => (Math.abs(blank - middle) < Math.abs(best - middle) ? blank : best))
  return [text.slice(0, cut), text.slice(cut + 1)]
}

/** A translation has the lines of the drawn text, and leaves the second one empty if it fits into the first. */
function shownLines(drawn: string, shown: string): string[] {
  const [first, second] = captionLines(drawn)
  return second && shown.length > first.length ? captionLines(shown) : [shown]
}

export interface Size {
  width: number
  height: number
}

export function captionSize(drawn: string, shown = drawn): Size {
  const lines = shownLines(drawn, shown)
  return { width: Math.max(...lines.map(widthOf)), height: lines.length * lineHeight }
}

/** The point of a box that is nearest to another point. */
export const nearestIn = ([left, top]: Point, { width, height }: Size, [x, y]: Point): Point => [
  Math.min(Math.max(x, left), left + width),
  Math.min(Math.max(y, top), top + height),
]

interface WantedCaption {
  /** Where it would look best, if there is room. */
  near: Point
  drawn: string
  translated?: string
}

/** The paper is searched in squares of this size. */
const step = 2
const reach = 140
/** Kept free at the edges, since the width of a text is a guess. */
const margin = 3
const steps = (from: number, to: number): number[] =>
  Array.from({ length: Math.floor(to / step) - Math.floor(from / step) + 1 }, (_, at) => Math.floor(from / step) + at)

/** All moves on the paper, the shortest first. */
const moves = steps(-reach, reach)
  .flatMap((x) => steps(-reach, reach).map((y): Point => [x * step, y * step]))
  .toSorted((a, b) => distance(a, [0, 0]) - distance(b, [0, 0]))

function sizeInBoth({ drawn, translated }: WantedCaption): Size {
  const sizes = [captionSize(drawn), captionSize(drawn, translated)]
  return {
    width: Math.max(...sizes.map(({ width }) => width)),
    height: Math.max(...sizes.map(({ height }) => height)),
  }
}

/** Gives each caption the nearest place where it covers neither a shape nor another caption, translated or not. */
export function placeCaptions(
  captions: readonly (WantedCaption | undefined)[],
  shapes: readonly Point[][],
  paper: Size,
): (Point | undefined)[] {
  const taken = new Set<number>()
  const square = (column: number, row: number): number => row * 1000 + column
  const squaresOf = ([x, y]: Point, { width, height }: Size): number[] =>
    steps(y, y + height).flatMap((row) => steps(x, x + width).map((column) => square(column, row)))

  for (const shape of shapes) {
    const [xs, ys] = [shape.map(([x]) => x), shape.map(([, y]) => y)]
    for (const [x, y] of shape) taken.add(square(Math.floor(x / step), Math.floor(y / step)))
    for (const row of steps(Math.min(...ys), Math.max(...ys)))
      for (const column of steps(Math.min(...xs), Math.max(...xs)))
        if (inside([(column + 0.5) * step, (row + 0.5) * step], shape)) taken.add(square(column, row))
  }

  const places: (Point | undefined)[] = captions.map(() => undefined)
  const wanted = captions
    .flatMap((caption, index) => (caption ? [{ ...caption, index, size: sizeInBoth(caption) }] : []))
    // The longest names find room last.
    .toSorted((a, b) => b.size.width * b.size.height - a.size.width * a.size.height)
  for (const { near, drawn, index, size } of wanted) {
    const isFree = ([x, y]: Point): boolean =>
      Math.min(x, y, paper.width - x - size.width, paper.height - y - size.height) >= margin &&
      steps(y, y + size.height).every(
        (row) => !steps(x, x + size.width).some((column) => taken.has(square(column, row))),
      )
    const move = moves.find(([x, y]) => isFree([near[0] + x, near[1] + y]))
    if (!move) throw new Error(`No room for the caption "${drawn}"`)
    const [x, y] = [near[0] + move[0], near[1] + move[1]]
    // Names that touch would read as one.
    for (const used of squaresOf([x - step, y - step], {
      width: size.width + 2 * step,
      height: size.height + 2 * step,
    }))
      taken.add(used)
    places[index] = [x, y]
  }
  return places
}
