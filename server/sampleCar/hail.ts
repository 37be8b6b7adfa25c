import { rear, side, top } from './body.ts'
import { moved, sheet, turned, type Shape } from './drawing/shapes.ts'
import { rearPanels, sidePanels, topPanels, wheels } from './panels.ts'
import type { Placed } from './parts.ts'
import type { ViewSettings } from './drawing/view.ts'

/** The drawing for hail damage: only the panels that hail can dent, a little apart, on a pale car. */

export const hailGroup = 10_000
/** Stands for every panel that is not drawn here; the user names it by hand. */
export const furtherParts = {
  dvn: 5,
  polygon: 99,
  codes: ['E', 'I'],
  textNumber: 100_005,
  english: 'Further parts',
  german: 'Weitere Teile',
  /** Large enough for a finger. */
  button: { left: 209, top: 5, width: 48, height: 32 },
}

const wheel = (x: number): Shape =>
  turned([x, -620, wheels.height], [0, -1, 0], '315,0 315,180 230,186 220,180:steel 50,182:aluminium', {
    tone: 'rubber',
  })

const ghosts: Shape[] = [
  sheet(side, sidePanels.sill, { tone: 'black' }),
  wheel(wheels.front),
  wheel(wheels.rear),
  sheet(top, topPanels.windscreen, { tone: 'glass' }),
  sheet(side, sidePanels.frontWindow, { tone: 'glass' }),
  sheet(side, sidePanels.rearWindow, { tone: 'glass' }),
]

const drawn: Placed[] = [
  [
    3010,
    moved(
      [-120, 0, 160],
      sheet(top, topPanels.bonnet, {
        depth: [0, 0, -20],
        lines: ['235,-330 600,-395 1190,-420', '235,330 600,395 1190,420'],
      }),
    ),
    [22, 34],
  ],
  [
    8010,
    moved(
      [0, 0, 260],
      sheet(top, topPanels.roof, {
        depth: [0, 0, -20],
        lines: ['1960,-420 2700,-440 3600,-410', '1960,420 2700,440 3600,410'],
      }),
    ),
    [104, 10],
  ],
  [
    10010,
    moved([420, 0, 60], sheet(rear, rearPanels.gate, { holes: [rearPanels.window], depth: [-30, 0, 0] })),
    [226, 60],
  ],
  [4010, moved([-120, -160, 0], sheet(side, sidePanels.wing, { depth: [0, 20, 0] })), [16, 132]],
  [
    5010,
    moved(
      [-40, -160, 0],
      sheet(side, sidePanels.frontDoor, {
        holes: [sidePanels.frontWindow],
        depth: [0, 40, 0],
        lines: ['1330,868 1800,886 2340,905'],
      }),
    ),
    [78, 152],
  ],
  [
    6010,
    moved(
      [60, -160, 0],
      sheet(side, sidePanels.rearDoor, {
        holes: [sidePanels.rearWindow],
        depth: [0, 40, 0],
        lines: ['2347,905 2800,922 3222,938'],
      }),
    ),
    [126, 158],
  ],
  [7010, moved([180, -160, 0], sheet(side, sidePanels.quarter, { depth: [0, 30, 0] })), [214, 150]],
]

export const hailPage = {
  view: { turn: -24, rise: 40, scale: 0.05, centre: [2150, 0, 800], paper: [126, 92] } as ViewSettings,
  ghosts,
  drawn,
  /** Lies within the picture of the side panel, so that a touch there offers both. */
  undrawn: [7020],
}
