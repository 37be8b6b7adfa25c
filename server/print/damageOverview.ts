/** The damage report for the insurer, with its points of impact around the outline of a vehicle. */
import type { CanvasElement, Content } from 'pdfmake/interfaces.js'
import { heading, paragraph } from '../pdf/blocks.ts'
import { colours } from '../pdf/look.ts'
import type { PrintJob } from './printProduct.ts'

const texts = {
  en: {
    damage: 'Description of the damage',
    accident: 'Description of the accident',
    points: 'Points of impact (front at the top)',
    none: 'Not stated',
  },
  de: {
    damage: 'Schadenbeschreibung',
    accident: 'Unfallhergang',
    points: 'Anstoßpunkte (vorn ist oben)',
    none: 'Keine Angabe',
  },
}

const places = [1, 2, 3, 4, 5]
/**
 * The remainder is 1 for places 1 and 5 alone, so only the rim of a five by five grid stays: five
 * points each in rows 1 and 5, two each in rows 2 to 4, together 16.
 */
const border = places.flatMap((row) =>
  places.filter((column) => row % 4 === 1 || column % 4 === 1).map((column) => ({ row, column })),
)

const line = { lineWidth: 1, lineColor: colours.text }
/**
 * The canvas paints in this order, so the filled body has to come before the details that lie on
 * it. It takes up 24 to 100 across and 22 to 190 down, between the boxes of the rim, which end at
 * 12 or start at 112 across, or end at 12 or start at 200 down. The tip of the polyline has the
 * smaller y and so points to the top.
 */
const vehicle: CanvasElement[] = [
  { type: 'rect', x: 24, y: 22, w: 76, h: 168, r: 20, color: colours.shade, ...line },
  { type: 'rect', x: 32, y: 72, w: 60, h: 20, r: 5, color: colours.line, ...line },
  { type: 'rect', x: 34, y: 150, w: 56, h: 16, r: 5, color: colours.line, ...line },
  {
    type: 'polyline',
    points: [
      { x: 52, y: 52 },
      { x: 62, y: 38 },
      { x: 72, y: 52 },
    ],
    ...line,
  },
]

/** A point that was hit is filled, which also shows on a copy in black and white. */
const sketch = (hit: string[]): Content => ({
  unbreakable: true,
  marginBottom: 12,
  canvas: [
    ...vehicle,
    ...border.map(({ row, column }): CanvasElement => ({
      type: 'rect',
      x: (column - 1) * 28,
      y: (row - 1) * 50,
      w: 12,
      h: 12,
      ...line,
      ...(hit.includes(`chkBox_${row}_${column}`) && { color: colours.text }),
    })),
  ],
})

/**
 * Without a report the boxes stay empty and both texts read as not stated; an empty text does so
 * too.
 */
export function damageOverviewContent({ contract: { damageReport }, language }: PrintJob): Content[] {
  const say = texts[language]
  return [
    heading(say.points),
    sketch(damageReport?.selCheckBoxes ?? []),
    heading(say.damage),
    paragraph(damageReport?.damageDesc || say.none),
    heading(say.accident),
    paragraph(damageReport?.accidentDesc || say.none),
  ]
}
