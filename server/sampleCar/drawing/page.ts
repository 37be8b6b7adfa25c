import { escape } from '../../escape.ts'
import { captionLines, captionSize, fontSize, lineHeight, nearestIn, widthOf } from './captions.ts'
import { distance, inside, simplify, type Point } from './geometry.ts'
import { joinBorders, onGrid } from './outline.ts'
import { bordersOf, pens, type Ink, type Picture } from './shapes.ts'

/** A name on the drawing. A translation stands in for the drawn one where there is one. */
interface Caption {
  at: Point
  textNumber: number
  drawn: string
  translated?: string
}

export interface DrawnPart {
  /** Six digits: the last three are the polygon number. */
  id: string
  dvns: readonly number[]
  codes: readonly string[]
  drawing?: Drawing
  caption?: Caption
}

interface Page {
  /** Keeps the fills of two drawings on one page apart. */
  name: string
  width: number
  height: number
  /** What stands behind the parts for orientation only, pale unless `faint` is false. */
  ghosts?: Picture[]
  faint?: boolean
  parts: readonly DrawnPart[]
}

const tones: Record<NonNullable<Ink['fill']>, readonly [light: string, dark: string]> = {
  paint: ['#f4f7fa', '#cdd7e1'],
  steel: ['#eef0f2', '#c6ccd2'],
  aluminium: ['#f3f6f8', '#d3dbe1'],
  plastic: ['#e6e8ea', '#bdc4ca'],
  black: ['#a3abb3', '#747e87'],
  rubber: ['#88919a', '#626b74'],
  glass: ['#e6f2f8', '#adcbdb'],
  lamp: ['#fdfeff', '#cddde8'],
  red: ['#f3b0ab', '#d1665f'],
  amber: ['#f8ddab', '#e6ae55'],
  foam: ['#f5f3ec', '#dedacd'],
  cloth: ['#e0e3e6', '#bcc2c8'],
  copper: ['#e8c8ab', '#bd9068'],
  edge: ['#b9c3cd', '#a5b1bd'],
  gap: ['#5d666f', '#434b53'],
  shade: ['#24384d', '#24384d'],
  shine: ['#ffffff', '#ffffff'],
}
const veils: Partial<Record<NonNullable<Ink['fill']>, number>> = { shade: 0.09, shine: 0.5 }
const penColour = '#2b3138'

const short = (value: number): string => String(Math.round(value * 100) / 100)

/** Steps in a drawing unit: finer than a pen can show. */
const grain = 20

/** Short steps from point to point, since they pack to half the size of the points themselves. */
export const pathOf = (lines: readonly Point[][], closed: boolean, tolerance?: number): string =>
  lines
    .map((points) => {
      const kept = simplify(points, tolerance).map((point) => point.map((value) => Math.round(value * grain)))
      const [start, ...steps] = kept.map((point, index) =>
        point.map((value, axis) => (value - (kept[index - 1]?.[axis] ?? 0)) / grain).join(' '),
      )
      return `M${start}${steps.length > 0 ? 'l' : ''}${steps.join(' ')}${closed ? 'Z' : ''}`
    })
    .join('')
    .replaceAll(/\b0\./g, '.')
    .replaceAll(' -', '-')

function inkMarkup(ink: Ink, page: string): string {
  const d = pathOf(ink.points, ink.closed)
  if (ink.thick) {
    const core = Math.max(ink.thick - 2 * ink.pen, 0.2)
    const colour = tones[ink.fill ?? 'rubber'][0]
    return `<path d="${d}" stroke-width="${short(ink.thick)}"/><path d="${d}" stroke="${colour}" stroke-width="${short(core)}"/>`
  }
  if (!ink.fill) return `<path d="${d}" stroke-width="${ink.pen}"/>`
  const veil = veils[ink.fill] ? ` fill-opacity="${veils[ink.fill]}"` : ''
  const pen = ink.pen ? ` stroke-width="${ink.pen}"` : ' stroke="none"'
  return `<path d="${d}" fill="url(#${page}-${ink.fill})"${veil}${pen} fill-rule="evenodd"/>`
}

const pictureMarkup = (picture: Picture, page: string): string =>
  `<g fill="none" stroke="${penColour}" stroke-linejoin="round" stroke-linecap="round">${picture.ink
    .map((ink) => inkMarkup(ink, page))
    .join('')}</g>`

/** What a part looks like on its page, whatever the language. */
export interface Drawing {
  art: string
  borders: Point[][]
  /** All borders as the one polygon that answers to pointer and highlight. */
  outline: Point[]
  guides: Point[][]
}

export const tidied = (borders: readonly Point[][], tolerance: number, cells?: number): Point[][] =>
  borders
    .map((border) => onGrid(simplify([...border, ...border.slice(0, 1)], tolerance), cells))
    .filter((border) => border.length > 2)

export function drawingOf(picture: Picture, page: string): Drawing {
  const borders = tidied(bordersOf(picture), 0.08, 10)
  return { art: pictureMarkup(picture, page), borders, outline: joinBorders(borders), guides: picture.guides ?? [] }
}

function captionMarkup(
  { at: [x, y], textNumber, drawn, translated }: Caption,
  id: (line: number) => string,
  frame = 'stroke="none"',
): string {
  return captionLines(drawn)
    .map((text, index) => {
      const top = y + index * lineHeight
      const [right, bottom] = [short(x + widthOf(text)), short(top + lineHeight + 0.2)]
      const [left, upper] = [short(x - 0.2), short(top - 0.2)]
      const box = `<polygon points="${left},${upper} ${right},${upper} ${right},${bottom} ${left},${bottom} ${left},${upper}" fill="#fafaff" ${frame} pointer-events="all" cursor="pointer"/>`
      const original = translated === undefined ? '' : ` data-oritext="${escape(text)}"`
      return `<g${id(index)}>${box}<text id="ZAVID_STNR_${textNumber}" x="${short(x)}" y="${short(top + fontSize * 0.9)}" font-family="Arial, Helvetica, sans-serif" font-size="${fontSize}" fill="#1d2935"${original}>${escape(translated ?? text)}</text></g>`
    })
    .join('')
}

/** The line from a caption to its part ends just inside the part's outline. */
function leader(caption: Caption, polygon: Point[]): [from: Point, to: Point] {
  const middle = polygon.reduce<[number, number]>(
    ([sumX, sumY], [pointX, pointY]) => [sumX + pointX / polygon.length, sumY + pointY / polygon.length],
    [0, 0],
  )
  const start = nearestIn(caption.at, captionSize(caption.drawn, caption.translated), middle)
  const reach = distance(start, middle)
  for (let place = 0; place < reach; place += 0.25) {
    const at = (gone: number): Point => [
      start[0] + ((middle[0] - start[0]) * gone) / reach,
      start[1] + ((middle[1] - start[1]) * gone) / reach,
    ]
    if (!inside(at(place), polygon)) continue
    const deeper = at(Math.min(place + 1.6, reach))
    return [start, inside(deeper, polygon) ? deeper : at(place + 0.3)]
  }
  return [start, polygon.reduce((best, corner) => (distance(corner, start) < distance(best, start) ? corner : best))]
}

/** The shades that the pictures of a page refer to. */
export function fillsMarkup(page: string): string {
  const fills = Object.entries(tones)
    .map(
      ([tone, [light, dark]]) =>
        `<linearGradient id="${page}-${tone}" x1="0" y1="0" x2=".25" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`,
    )
    .join('')
  return `<defs>${fills}</defs>`
}

/**
 * A drawing: one element for each part, with its numbers, its picture, the outline that answers to the pointer, and its
 * name. Centre lines lie below the parts, the lines to the names above them; neither can be touched.
 */
export function pageMarkup(page: Page): string {
  const leaders: ReturnType<typeof leader>[] = []
  const guides: Point[][] = []
  const parts = page.parts.map((part) => {
    const facts = `<metadata>${part.dvns.map((dvn) => `<zav:dvn>${dvn}</zav:dvn>`).join('')}${part.codes
      .map((code) => `<zav:rc>${code}</zav:rc>`)
      .join('')}</metadata>`
    if (!part.drawing) {
      // A text stands for the part: each line is an element of the same polygon.
      const frame = 'stroke="#8d9aa7" stroke-width="0.22"'
      return captionMarkup(part.caption!, (line) => ` id="ZAVID_${line}${part.id.slice(1)}"`, frame).replaceAll(
        /(<g id="ZAVID_\d+">)/g,
        `$1${facts}`,
      )
    }
    const { art, outline } = part.drawing
    guides.push(...part.drawing.guides)
    // The name of a button stands on it.
    if (part.caption && !inside(part.caption.at, outline)) leaders.push(leader(part.caption, outline))
    const points = outline.map(([x, y]) => `${x},${y}`).join(' ')
    return `<g id="ZAVID_${part.id}">${facts}${art}<polygon points="${points}" fill="none" pointer-events="all" cursor="pointer"/>${part.caption ? captionMarkup(part.caption, () => '') : ''}</g>`
  })
  const dots = leaders.map(
    ([, [x, y]]) => `<circle cx="${short(x)}" cy="${short(y)}" r="0.7" fill="#4a5866" stroke="none"/>`,
  )
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:zav="urn:zav:parts" viewBox="0 0 ${page.width} ${page.height}" width="${page.width * 4}" height="${page.height * 4}">`,
    `${fillsMarkup(page.name)}<g id="Standardebene"><g id="ZAVID_000000" pointer-events="none">`,
    page.ghosts
      ? `<g${page.faint === false ? '' : ' opacity="0.35"'}>${page.ghosts.map((ghost) => pictureMarkup(ghost, page.name)).join('')}</g>`
      : '',
    guides.length
      ? `<path d="${pathOf(guides, false)}" fill="none" stroke="#6a7886" stroke-width="${pens.fine * 1.4}" stroke-dasharray="2.4 0.6 0.5 0.6"/>`
      : '',
    `</g>${parts.join('')}`,
    `<g pointer-events="none"><path d="${pathOf(leaders, false)}" fill="none" stroke="#4a5866" stroke-width="0.22"/>${dots.join('')}</g>`,
    '</g></svg>',
  ].join('')
}
