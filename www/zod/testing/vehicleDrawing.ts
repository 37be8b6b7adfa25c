/**
 * A small construction group for tests of the vehicle drawings: 1000 by 500 units, shown in a panel of 810 by 810 pixels at
 * 0.8 pixels a unit, 5 from the left and 205 from the top.
 */
import { vi, type Mock } from 'vitest'
import { forgetModules, provide, type ModuleId } from '../modules.ts'
import { graphicsData } from '../zaziduvarureriv/model/graphicsData.ts'
import { layoutData } from '../zaziduvarureriv/model/layoutData.ts'
import { positionsData } from '../zaziduvarureriv/model/positionsData.ts'
import type { SelectablePart } from '../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../zaziduvarureriv/model/selectablePartsData.ts'
import { zodImageData } from '../zaziduvarureriv/model/zodImageData.ts'

export const group = 12

/**
 * Corners from the top left, clockwise: `box(100, 100)` gives "100,100 200,100 200,200 100,200".
 */
const box = (x: number, y: number, width = 100, height = 100): string =>
  `${x},${y} ${x + width},${y} ${x + width},${y + height} ${x},${y + height}`
const part = (id: string, points: string, inside = ''): string =>
  `<g id="ZAVID_${id}">${inside}<polygon points="${points}" fill="none" pointer-events="all" cursor="pointer"/></g>`

/**
 * The last three digits of an id are the position in the location data: 001107 and 002107 are two
 * pieces of 107, one below the other. The small 104 lies inside 105 and must come after it, or 105
 * would take its pointer events. 106 is a ring: its inner outline runs against the outer one,
 * which leaves a hole from 720 to 780 across that doesn't react.
 */
export const drawing = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:zav="urn:zav" viewBox="0 0 1000 500">
  <g id="Standardebene">
    <rect id="ZAVID_000000" width="1000" height="500" fill="#ffffff"/>
    ${part('001101', box(100, 100), '<metadata><zav:dvn>11</zav:dvn></metadata>')}
    ${part('001102', box(300, 100))}
    ${part('001105', box(500, 100))}
    ${part('001104', box(550, 150, 20, 20))}
    ${part('001106', '700,100 800,100 800,200 700,200 700,100 720,120 720,180 780,180 780,120 720,120 700,100')}
    ${part('001123', box(100, 300))}
    <g id="ZAVID_001107">
      <polygon points="${box(300, 300, 80, 20)}" fill="#ffffff" pointer-events="all"/>
      <text id="ZAVID_STNR_77" x="300" y="315" font-size="15" data-oritext="Halter">Bracket for the bumper</text>
    </g>
    <g id="ZAVID_002107">
      <polygon points="${box(300, 320, 80, 20)}" fill="#ffffff" pointer-events="all"/>
      <text id="ZAVID_STNR_77" x="300" y="332" font-size="15" data-oritext="Träger">Bracket for the bumper</text>
    </g>
  </g>
</svg>`

/**
 * `more` comes last, so it can replace any default. Without it the part has a left side only.
 */
const single = (dvn: number, more: Partial<SelectablePart> = {}): SelectablePart => ({
  dvnLeft: dvn,
  desc: `Part ${dvn}`,
  descId: dvn,
  rcsLeft: ['E', 'I'],
  ...more,
})
/**
 * The first part is a pair, 11 and 12, and includes 21.
 */
const parts: SelectablePart[] = [
  { ...single(11, { includedDvns: [21] }), dvnRight: 12, desc: 'Wing left@Wing right', rcsRight: ['E', 'I'] },
  ...[21, 41, 51, 61, 71, 81, 82].map((dvn) => single(dvn)),
]
const entry = (dvn: number) => ({ dvn, desc: `Part ${dvn}`, rcsLeft: ['E', 'I'] })

/** Fills the data objects and stands in for the modules around the drawings. */
export function prepareGroup() {
  forgetModules()
  for (const data of [selectablePartsData, positionsData, graphicsData, layoutData, zodImageData])
    data.resetToDefaults()
  layoutData.dragging = false
  selectablePartsData.addParts(parts, [group])
  // The first table leads from a position to its entries, the second from a number back to its
  // positions. Position 123 only refers to g7, where 82 has the pos 123 and 81 another one; so the
  // second table lists 82 but not 81.
  selectablePartsData.addLocationData(
    {
      [group]: {
        101: [{ dvn: 11, dvn2: 12, desc: 'Wing left@Wing right', rcsLeft: ['E', 'I'], rcsRight: ['E', 'I'] }],
        102: [entry(21)],
        104: [entry(41)],
        105: [entry(51)],
        106: [entry(61)],
        107: [entry(71)],
        123: [{ dvnGr: 'g7' }],
        g7: [
          { ...entry(81), pos: '200' },
          { ...entry(82), pos: '123' },
        ],
      },
    },
    {
      [group]: {
        11: ['101'],
        12: ['101'],
        21: ['102'],
        41: ['104'],
        51: ['105'],
        61: ['106'],
        71: ['107'],
        82: ['123'],
      },
    },
  )
  const coordinator: Record<string, Mock> = {}
  // A mock comes into being when its name is first read and is kept, so test and code share it.
  // This holds for `then` as well: awaiting the stub would never end.
  const stub = new Proxy(coordinator, { get: (members, name: string) => (members[name] ??= vi.fn()) })
  standIn('zod.controller.mainEventController', stub)
  return stub as Record<string, Mock>
}

/**
 * The cast accepts any text, so the compiler doesn't notice a misspelled id.
 */
export const standIn = (id: string, module: object): void => provide(id as ModuleId, module)

/** An empty panel in the corner of the window. */
export function createPanel(width = 810, height = 810): HTMLElement {
  // `at` counts on the default size: 1000 units take 800 of the 810 pixels, which leaves 5 on
  // either side, and 500 units take 400, which leaves 205 above and below.
  const panel = document.createElement('div')
  panel.style.cssText = `position: absolute; left: 0; top: 0; width: ${width}px; height: ${height}px`
  document.body.replaceChildren(panel)
  return panel
}

/** Window position of a point of the drawing while it is fitted into the panel. */
export const at = (x: number, y: number): { clientX: number; clientY: number } => ({
  clientX: 5 + x * 0.8,
  clientY: 205 + y * 0.8,
})
