/*
 * Puts the closed car together from flat sheets and turned bodies and offers it as two lists of
 * shapes, one for each end. Both lists take in the same left-hand side and add a shadow, a wheel
 * on the far side and what is seen from that end alone. Each shape is a function that draws itself
 * once it gets a view, so the lists hold no finished drawing. Their order counts: zoneMarkup lays
 * the touch area of a zone where the zone occurs last, above those before it. Entries with zone 0
 * give a picture but no area.
 */
import {
  front,
  frontEdge,
  halfWidth,
  level,
  railHeight,
  railWidth,
  rear,
  rearEdge,
  side,
  top,
  trace,
  until,
  upright,
} from './body.ts'
import { all, moved, sheet, turned, type Shape } from './drawing/shapes.ts'
import { arch, frontPanels, half, rearPanels, sidePanels, slats, topPanels, wheels } from './panels.ts'

/** The closed car as the reader sees it from in front and from behind, with its left-hand side; a mirrored view shows the other one. */

/** A zone of the overview with what belongs to it, or 0 for what is only scenery. What a pair shows of its other half is far. */
export type Zoned = readonly [zone: number, shape: Shape, far?: 'far']

/** Zones that a car has on each side. */
export const pairedZones: ReadonlySet<number> = new Set([2, 4, 6, 7, 8, 9, 13, 14, 15, 16])

/**
 * Everything is laid out around the origin and moved to the axle at x in one go. The ten spokes
 * stand 36 degrees apart, on the same plane at -812 where the hub begins.
 */
const wheel = (x: number): Shape =>
  moved(
    [x, 0, wheels.height],
    turned([0, -620, 0], [0, -1, 0], '315,0 318,30 318,170 306,196 236,200:edge 228,190:gap', {
      tone: 'rubber',
      corners: 40,
    }),
    ...Array.from({ length: 10 }, (_, index) => (index * Math.PI) / 5).map((angle) => {
      // Turns a point by the angle of its spoke: radius runs along the spoke, aside across it. For
      // index 0 spot(40, 20) gives "40,20!", for index 5, half a turn on, "-40,-20!".
      const spot = (radius: number, aside: number) =>
        `${Math.round(radius * Math.cos(angle) - aside * Math.sin(angle))},${Math.round(radius * Math.sin(angle) + aside * Math.cos(angle))}!`
      return sheet(upright(-812), `${spot(40, 20)} ${spot(222, 26)} ${spot(222, -14)} ${spot(40, -14)}`, {
        tone: 'aluminium',
        pen: 0.12,
      })
    }),
    turned([0, -812, 0], [0, -1, 0], '58,0 58,8 30,8:steel', { tone: 'aluminium' }),
  )

/** Only the area that a finger meets; the wheel itself is drawn behind the body. */
const wheelFace =
  (x: number): Shape =>
  (view) => ({
    ...sheet(
      upright(-815),
      trace(0, 345, 23, (angle) => [
        x + 312 * Math.cos((angle * Math.PI) / 180),
        wheels.height + 312 * Math.sin((angle * Math.PI) / 180),
      ]),
    )(view),
    ink: [],
  })

/**
 * Stands before the wheels in the list of sides, as the wheels stand before the panels, so that
 * the dark arch lies behind both.
 */
const archShade = (x: number): Shape => sheet(side, `${arch(x, 196, -16, 24, 374)}!`, { tone: 'gap', pen: 0 })

/** The ends of the bumpers that reach round the corner to the wheels. */
const frontCorner: Shape = sheet(
  side,
  `${Math.round(frontEdge(645))},645! ${arch(wheels.front, 155, 196, 5)}! ${trace(270, 640, 6, (z) => [frontEdge(z), z])}!`,
)
/**
 * The counterpart of frontCorner. Its last stretch samples rearEdge between heights 250 and 630,
 * so that the corner follows the body when that curve is changed.
 */
const rearCorner: Shape = sheet(
  side,
  `${Math.round(rearEdge(640))},640! ${arch(wheels.rear, 22, -12, 5)}! ${trace(250, 630, 6, (z) => [rearEdge(z), z])}!`,
)
/**
 * The upper line follows railHeight back to front, from x 660 to 390. The front then comes down
 * from 730 to 648, 10 further forward than frontEdge gives.
 */
const lampCorner: Shape = sheet(
  side,
  `${Math.round(frontEdge(645))},648! ${trace(660, 390, 4, (x) => [x, railHeight(x)])}^20 ${trace(730, 648, 3, (z) => [frontEdge(z) - 10, z])}!`,
  { tone: 'lamp' },
)

/**
 * Takes the outline that sheet draws on the ground and keeps nothing but its ink, filled with the
 * shade and without a pen line. Bodies and holes are handed on empty.
 */
const shadow: Shape = (view) => {
  const { ink } = sheet(
    level(0),
    '350,-800 900,-900 2200,-910 3500,-900 4150,-800 4250,0 4100,800 2200,860 500,800 150,0',
  )(view)
  return { bodies: [], holes: [], ink: ink.map((one) => ({ ...one, fill: 'shade', pen: 0 })) }
}

/**
 * The point x, z is the upper front corner. The grip is 170 long and rises by 8 towards the rear:
 * handle(2130, 806) ends at x 2300, between heights 782 and 814.
 */
const handle = (x: number, z: number): Shape =>
  sheet(side, `${x},${z}^14 ${x + 170},${z + 8}^14 ${x + 170},${z - 24}^14 ${x},${z - 32}^14`, {
    pen: 0.14,
    shade: [`${x + 10},${z - 14}! ${x + 160},${z - 6}! ${x + 160},${z - 22}! ${x + 10},${z - 30}!`],
  })

/**
 * The housing stands at -1010 and its depth of 110 brings it back to the foot at -900. Both views
 * list the mirror last and under zone 6, that of the front door. Since a zone's area goes where
 * the zone occurs last, the whole area of the front door lies above all others.
 */
export const mirror: Shape = all(
  sheet(upright(-900), '1400,985^10 1460,1030^10 1490,985^10', { tone: 'black', depth: [0, 60, 0], pen: 0.16 }),
  sheet(upright(-1010), '1330,1020^40 1350,1120^40 1490,1128^36 1505,1005^36', {
    depth: [0, 110, 0],
    pen: 0.2,
    lines: ['1340,1050 1420,1060 1502,1050'],
  }),
)

/**
 * Both views share this list, so a change here shows at either end. Each window outline is used
 * twice, as a hole in its door and as glass of zone 16, which keeps the two edges together. The
 * wheel faces come after the panels, so that a finger on a wheel meets zone 13 or 14 rather than
 * the wing or the quarter panel. They leave no ink, only an area.
 */
export const sides: Zoned[] = [
  [1, frontCorner],
  [12, rearCorner],
  [2, lampCorner],
  [0, archShade(wheels.front)],
  [0, archShade(wheels.rear)],
  [0, wheel(wheels.front)],
  [0, wheel(wheels.rear)],
  [0, sheet(side, sidePanels.frame, { pen: 0.2 })],
  [9, sheet(side, sidePanels.sill, { tone: 'black', lines: ['1225,262 3090,262'] })],
  [
    4,
    sheet(side, sidePanels.wing, {
      lines: ['600,790 900,846 1320,872', arch(wheels.front, 150, 6, 12, 390)],
      shade: [`${arch(wheels.front, 150, 6, 12, 390)}! ${arch(wheels.front, 0, 155, 12, 368)}!`],
    }),
  ],
  [
    6,
    sheet(side, sidePanels.frontDoor, {
      holes: [sidePanels.frontWindow],
      lines: ['1328,872 1800,888 2340,905', '1338,430 1800,408 2341,430'],
      shade: ['1338,430 1800,408 2341,430! 2342,300^30 1336,300^30'],
    }),
  ],
  [
    7,
    sheet(side, sidePanels.rearDoor, {
      holes: [sidePanels.rearWindow],
      lines: ['2347,905 2800,922 3222,938', '2350,430 2700,410 3092,420'],
      shade: ['2350,430 2700,410 3092,420! 3085,302^20 2350,300^30'],
    }),
  ],
  [16, sheet(side, sidePanels.frontWindow, { tone: 'glass', shine: ['1640,1000! 1860,1290! 1930,1300! 1740,1003!'] })],
  [
    16,
    sheet(side, sidePanels.rearWindow, {
      tone: 'glass',
      shine: ['2520,1045! 2600,1350! 2680,1350! 2620,1048!'],
      lines: ['2905,1072! 2895,1345!'],
    }),
  ],
  [
    8,
    sheet(side, sidePanels.quarter, {
      lines: ['3238,938 3600,950 3900,946 4010,940', arch(wheels.rear, 112, 26, 10, 392)],
      shade: [`${arch(wheels.rear, 112, 26, 10, 392)}! ${arch(wheels.rear, 24, 114, 10, 368)}!`],
    }),
  ],
  [0, handle(2130, 806)],
  [0, handle(2990, 856)],
  [13, wheelFace(wheels.front)],
  [14, wheelFace(wheels.rear)],
]

/** The far end of a surface turns away from the reader; there it ends. */
const nearFront = until(front, 600)
/**
 * The sign picks the side of the middle line: lamp(-1) reaches from -470 to -822, lamp(1) from 470
 * to 822.
 */
export const lamp = (sign: number) =>
  `${470 * sign},655^26 ${800 * sign},648^22 ${822 * sign},700 ${800 * sign},765^20 ${640 * sign},772 ${500 * sign},758^24`

/**
 * The wheel on the other side is the front one moved across by 1560, and it is listed before the
 * sides that hide it. Zone 2 shows how entries are gathered: lampCorner, lamp(-1) and the far lamp
 * become three paths of one group, ZAVID_001002, the first two marked L and the last R. The far
 * lamp has a shorter outline of its own, which stops at 600 because nearFront ends there.
 */
export const fromFront: Zoned[] = [
  [0, shadow],
  [0, moved([0, 1560, 0], wheel(wheels.front))],
  ...sides,
  [10, sheet(top, topPanels.roof, { lines: ['1960,-420 2700,-440 3600,-410', '1960,420 2700,440 3600,410'] })],
  [
    0,
    sheet(
      top,
      half((sign) => `1195,0 1195,${745 * sign}! 1500,${680 * sign} 1900,${612 * sign}! 1900,0`),
      { tone: 'black', pen: 0 },
    ),
  ],
  [5, sheet(top, topPanels.windscreen, { tone: 'glass', shine: ['1330,-450! 1840,-330! 1840,-190! 1310,-280!'] })],
  [
    0,
    sheet(
      top,
      half((sign) => `1205,0 1200,${400 * sign} 1190,${700 * sign}^20 1295,${690 * sign}^10 1262,${450 * sign} 1235,0`),
      { tone: 'black', pen: 0.2 },
    ),
  ],
  [
    3,
    sheet(top, topPanels.bonnet, {
      lines: ['235,-330 600,-395 1190,-420', '235,330 600,395 1190,420'],
      shine: ['420,-250! 1150,-290! 1150,-190! 400,-160!'],
    }),
  ],
  [
    1,
    sheet(
      nearFront,
      half(
        (sign) =>
          `0,712 ${300 * sign},702 ${470 * sign},655^10 ${700 * sign},648 ${845 * sign},640^10 ${845 * sign},470 ${845 * sign},262^50 ${620 * sign},232 0,225`,
      ),
      { lines: ['-845,560 -560,585 -440,650', '-820,300 -500,265 0,258 500,265 650,280'] },
    ),
  ],
  [0, sheet(nearFront, frontPanels.grille, { tone: 'black', lines: slats(505, 655, 4, () => 345) })],
  [0, sheet(nearFront, frontPanels.intake, { tone: 'black', lines: slats(285, 430, 3, () => 400) })],
  [0, sheet(nearFront, frontPanels.fogLamp(-1), { tone: 'black' })],
  [0, turned([-6, 0, 585], [-1, 0, 0], '44,0 44,10 30,10:steel', { tone: 'steel' })],
  [
    0,
    sheet(
      nearFront,
      half((sign) => `0,495 ${255 * sign},495^8 ${255 * sign},385^8 0,385`),
      { tone: 'lamp', depth: [6, 0, 0] },
    ),
  ],
  [0, sheet(nearFront, '-440,645! -845,640! -845,805! -640,812 -440,775!', { tone: 'black', pen: 0.2 })],
  [
    2,
    sheet(nearFront, lamp(-1), {
      tone: 'lamp',
      rings: ['-500,672^18 -660,668^18 -655,742^18 -520,742^18', '-680,668^14 -782,664^14 -778,742^14 -676,744^14'],
    }),
  ],
  [2, sheet(nearFront, '470,655^20 600,655! 600,712! 500,725^20', { tone: 'lamp' }), 'far'],
  [6, mirror],
]

/**
 * Cut like nearFront, but at 660. The outline of the bumper in fromBehind runs from -845 to 658
 * and so stays just within it.
 */
const nearRear = until(rear, 660)
/** The quarter panel reaches round the corner to the tailgate. */
const rearPillar: Shape = sheet(
  rear,
  `-500,1370! -640,1080! -600,640! ${trace(640, 1345, 8, (z) => [-halfWidth(rearEdge(z) - 6, z) - 4, z])}!`,
)
/** The bonnet as it is seen past the windscreen. */
const bonnetBehind: Shape = sheet(
  top,
  half(
    (sign) =>
      `190,0 250,${420 * sign} 400,${600 * sign}^40 ${trace(640, 1180, 5, (x) => [x, railWidth(x) * sign])}^40 1205,${400 * sign}`,
  ),
)

/**
 * This list is shown through a mirrored view, so the same left-hand drawing stands for the right
 * side here and its paired zones are marked R. No entry is marked far. The bonnet comes before the
 * sides, since the body stands in front of it from here. Zone 8 has two entries, the quarter panel
 * and rearPillar, which share one group.
 */
export const fromBehind: Zoned[] = [
  [0, shadow],
  [0, moved([0, 1560, 0], wheel(wheels.rear))],
  [3, bonnetBehind],
  ...sides,
  [10, sheet(top, topPanels.roof, { lines: ['1960,-420 2700,-440 3600,-410', '1960,420 2700,440 3600,410'] })],
  [8, rearPillar],
  [
    11,
    sheet(nearRear, rearPanels.gate, {
      lines: ['-658,975 0,985 658,975', '-640,745 0,735 640,745'],
      rings: [half((sign) => `0,905 ${290 * sign},905^16 ${280 * sign},770^16 0,770`)],
    }),
  ],
  [11, sheet(nearRear, rearPanels.window, { tone: 'glass', shine: ['-380,1072! -290,1315! -180,1318! -280,1066!'] })],
  [
    12,
    sheet(
      nearRear,
      '-845,640^24 -690,640 0,628 560,632 654,636^16 658,440 654,275^40 560,236 0,230 -600,236 -840,262^50 -845,430',
      {
        lines: ['-845,520 -560,540 0,545 560,540 660,536'],
        shade: ['-835,330 -560,300 0,296 560,300 652,306! 652,285^30 560,236 0,230 -600,236 -840,262^50'],
      },
    ),
  ],
  [
    15,
    sheet(nearRear, '-690,965^20 -690,720^24 -845,700^16 -835,820 -800,960^20', {
      tone: 'red',
      lines: ['-692,880 -822,868', '-692,800 -838,788'],
    }),
  ],
  [6, mirror],
]
