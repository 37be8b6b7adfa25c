/*
 * Covers the quarter panel, sill, pillars and rear wheel arch as a parts table plus one drawing
 * entry for nearly every row. Body panels are cut from the side surface, and inner parts stand on
 * upright planes at negative y, the side on which the view is centred. The quarter panel is drawn
 * in car coordinates, while the other shapes are spread around it with put. Several outlines take
 * their curve from wheels.rear, so moving that wheel shifts those arcs, but the literal corner
 * points beside them stay where they are and need editing by hand.
 */
import { side, trace, upright } from '../body.ts'
import { clip, plug } from '../drawing/fixings.ts'
import { all, beam, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { arch, sidePanels, wheels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * All points are offsets from x, so the belt can be shifted along the car in one piece; the group
 * draws it once, with 0. The heights tie the three shapes together: the strap ends at 1100 and
 * 330, the middle of the upper plate (1070 to 1130) and of the lower block (280 to 380). The
 * plates start at y -720, 20 further out than the strap. The lower block is 60 deep and so reaches
 * in to -660 around the strap, while the upper plate, 12 deep, ends at -708 in front of it.
 */
const belt = (x: number): Shape =>
  all(
    strip(upright(-700), `${x},1100 ${x + 30},700 ${x - 10},330`, 40, 'cloth'),
    sheet(upright(-720), `${x - 45},380^12 ${x + 35},380^12 ${x + 35},280^12 ${x - 45},280^12`, {
      tone: 'black',
      depth: [0, 60, 0],
    }),
    sheet(upright(-720), `${x - 30},1130^10 ${x + 30},1130^10 ${x + 30},1070^10 ${x - 30},1070^10`, {
      tone: 'steel',
      depth: [0, 12, 0],
    }),
  )

/**
 * 7020 points to 7010 in its note and is not drawn. The wheel arch liner has a surface of its own,
 * whose first coordinate is an angle in degrees on a radius of 345 about the wheel: 90 gives
 * height 667 directly above wheels.rear, and 20 gives height 440 about 324 behind it. Its outline
 * goes from 20 to 110 at y -590 and returns at -830. The arch bands likewise go out along one arc
 * and back along another; the quarter panel's crease and shading share 394, so change both
 * together.
 */
export const sidePanel: CarGroup = {
  key: 7,
  english: 'Quarter panel and sill',
  german: 'Seitenwand und Schweller',
  zones: ['8-1', '9-1'],
  view: { turn: -26, rise: 16, scale: 0.062, centre: [3500, -750, 800], paper: [106, 66] },
  parts: catalogue(`
    7010 | Quarter panel           | Seitenwand                | steel     | 534.00 | 14.5 | pair, paint 140, welded
    7020 | Quarter panel, arch     | Seitenwand Radlauf        | steel     | 148.00 |  6.8 | pair, paint 44, welded, like 7010, version
    7030 | C-pillar reinforcement  | Verstärkung C-Säule       | hardSteel | 122.00 |  5.4 | pair, paint 12, welded
    7040 | Outer wheelhouse        | Radhaus außen             | steel     | 148.00 |  6.2 | pair, paint 30, welded
    7050 | Wheel arch liner, rear  | Radhausschale hinten      | plastic   |  46.30 |  0.4 | pair, refit 0.3, mechanic
    7060 | Sill panel              | Schweller außen           | steel     | 148.00 |  8.2 | pair, paint 40, welded
    7070 | Sill reinforcement      | Verstärkung Schweller     | hardSteel | 117.00 |  6.9 | pair, paint 20, welded
    7080 | B-pillar                | B-Säule                   | hardSteel | 236.00 |  9.8 | pair, paint 34, welded
    7090 | Fuel filler flap        | Tankklappe                | steel     |  32.40 |  0.3 | rightOnly, paint 3
    7100 | Fuel filler cup         | Tankmulde                 | plastic   |  18.20 |  0.5 |
    7110 | Fuel cap                | Tankdeckel                | plastic   |  24.90 |  0   |
    7120 | Sill moulding           | Schwellerleiste           | plastic   |  89.00 |  0.4 | pair, paint 24, refit 0.3
    7130 | Door sill trim          | Einstiegsleiste           | trim      |  24.10 |  0.1 | pair
    7140 | Air vent, rear          | Entlüftung hinten         | plastic   |   9.30 |  0.1 | pair
    7150 | Luggage compartment trim | Verkleidung Laderaum     | trim      |  98.00 |  0.5 | pair, refit 0.5
    7160 | Seat belt, front        | Sicherheitsgurt vorn      | other     | 138.00 |  0.6 | pair
    7170 | Wheel arch moulding     | Radlaufleiste hinten      | plastic   |  41.60 |  0.2 | pair, paint 8
    7180 | Moulding clip           | Clip Schwellerleiste      | plastic   |   0.70 |  0   | several
    7190 | Drain plug              | Ablaufstopfen             | other     |   1.20 |  0   |
  `),
  drawn: [
    [7160, put([240, 40], belt(0), { size: 0.8 }), [218, 12]],
    [
      7080,
      put(
        [206, 46],
        sheet(upright(-740), '60,1380^14 150,1380^14 175,900 190,420 330,250^16 -120,250^16 20,420 30,900', {
          tone: 'steel',
          depth: [0, 60, 0],
          lines: ['92,1360 105,900 105,300', '118,1360 135,900 140,300'],
          rings: ['70,760^10 140,760^10 142,690^10 70,690^10', '70,560^10 142,560^10 144,490^10 70,490^10'],
        }),
        { size: 0.95 },
      ),
      [186, 10],
    ],
    [
      7040,
      put(
        [176, 54],
        sheet(
          upright(-560),
          `2990,360^20 ${arch(wheels.rear, 172, 8, 12, 380)} 3950,360^20 3960,620^40 3760,820^40 3180,820^40 2990,620^30`,
          { tone: 'steel', depth: [0, 90, 0], lines: ['3010,600 3190,770 3750,770 3940,600'] },
        ),
        { size: 0.74 },
      ),
      [164, 26],
    ],
    [
      7030,
      put(
        [148, 24],
        sheet(upright(-640), '3080,1330^14 3280,1340^14 3420,1060 3460,760^20 3300,740^20 3280,1010', {
          tone: 'steel',
          depth: [0, 50, 0],
          lines: ['3140,1320 3330,1040 3370,760'],
          rings: ['3330,900^10 3390,905^10 3395,840^10 3335,835^10'],
        }),
      ),
      [116, 4],
    ],
    [
      7010,
      sheet(side, sidePanels.quarter, {
        depth: [0, 40, 0],
        lines: ['3238,938 3600,950 3900,946 4012,940', `${arch(wheels.rear, 112, 26, 10, 394)}`],
        shade: [`${arch(wheels.rear, 112, 26, 10, 394)}! ${arch(wheels.rear, 24, 114, 10, 368)}!`],
        shine: ['3330,1010! 3170,1310! 3260,1320! 3450,1015!'],
      }),
      [84, 14],
    ],
    [
      7150,
      put(
        [226, 104],
        sheet(
          upright(-600),
          '3150,900^40 3900,880^40 3980,560^40 3800,360! 3740,560 3600,640 3470,650 3330,620 3230,540 3160,400!',
          { tone: 'cloth', depth: [0, 40, 0], rings: ['3500,830^20 3800,822^20 3810,730^20 3500,735^20'] },
        ),
        { size: 0.82 },
      ),
      [204, 128],
    ],
    [
      7140,
      put(
        [152, 92],
        sheet(upright(-700), '0,90^8 140,90^8 140,0^8 0,0^8', {
          tone: 'black',
          depth: [0, 24, 0],
          fine: ['6,72 134,72', '6,54 134,54', '6,36 134,36', '6,18 134,18'],
        }),
      ),
      [142, 100],
    ],
    [
      7050,
      put(
        [34, 134],
        sheet(
          (angle, y) => [
            wheels.rear + 345 * Math.cos((angle * Math.PI) / 180),
            y,
            322 + 345 * Math.sin((angle * Math.PI) / 180),
          ],
          `${trace(20, 110, 10, (angle) => [angle, -590])}! ${trace(110, 20, 10, (angle) => [angle, -830])}!`,
          {
            tone: 'black',
            lines: [trace(20, 110, 10, (angle) => [angle, -680]), trace(20, 110, 10, (angle) => [angle, -740])],
          },
        ),
        { size: 1.1 },
      ),
      [14, 156],
    ],
    [
      7170,
      put(
        [84, 132],
        sheet(side, `${arch(wheels.rear, 165, 12, 14, 400)}! ${arch(wheels.rear, 12, 165, 14, 368)}!`, {
          depth: [0, 22, 0],
        }),
        { size: 0.95 },
      ),
      [66, 150],
    ],
    [
      7070,
      put([150, 118], beam('1250,-700,250 2100,-700,250 3050,-700,250', 70, 90, { tone: 'steel', lines: 1 }), {
        size: 0.8,
      }),
      [162, 108],
    ],
    [
      7060,
      put(
        [148, 134],
        sheet(side, '1230,330^14 3080,330^14 3095,205^24 1215,205^24', {
          depth: [0, 60, 0],
          lines: ['1225,250 3090,250'],
        }),
        { size: 0.8 },
      ),
      [120, 148],
    ],
    [
      7120,
      put(
        [206, 152],
        sheet(side, '1230,250^14 3080,250^14 3090,180^16 1220,180^16', {
          tone: 'black',
          depth: [0, 40, 0],
          lines: ['1226,222 3085,222'],
        }),
        { size: 0.8 },
      ),
      [222, 162],
    ],
    [
      7130,
      put(
        [148, 158],
        sheet(side, '1500,0^6 2250,0^6 2250,-36^6 1500,-36^6', { tone: 'aluminium', depth: [0, 30, 0] }),
        { size: 0.8 },
      ),
      [128, 164],
    ],
    [7180, all(put([196, 136], clip([0, 0, 0], [10, -10, 0])), put([214, 138], clip([0, 0, 0], [10, -10, 0])))],
    [7190, put([110, 156], plug([0, 0, 0], [0, -10, 0])), [84, 162]],
    [
      7100,
      put([24, 92], turned([0, 0, 0], [0, -1, 0], '70,-60 86,0 86,8 70,8:gap', { tone: 'black' }), { size: 1.1 }),
      [10, 106],
    ],
    [
      7110,
      put([46, 94], turned([0, 0, 0], [0, -1, 0], '30,-30 44,0 44,16 16,16 14,28', { tone: 'black' }), { size: 1.1 }),
      [44, 106],
    ],
    [
      7090,
      put([26, 64], sheet(upright(-800), '0,180^30 180,186^30 185,0^30 4,-6^30', { depth: [0, 14, 0] }), { size: 1.1 }),
      [12, 44],
    ],
  ],
}
