/*
 * Draws the front wing with the parts around and behind it, and lists them for the catalogue. Much
 * of the geometry is in the car's own coordinates, measured from wheels.front, so the arches of
 * the different parts share one centre. Most shapes are then moved to a free spot on paper with
 * put, while the wing and its bolts stay where they are on the car. The two liners come from one
 * function, which bends a flat outline around the wheel.
 */
import { side, trace, upright } from '../body.ts'
import { bolt, clip, nut, plug } from '../drawing/fixings.ts'
import { all, beam, put, sheet, turned, type Shape, type Surface } from '../drawing/shapes.ts'
import { arch, sidePanels, wheels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/** A wheel arch liner is a piece of a drum around the wheel. */
const drum: Surface = (angle, y) => {
  // Angles come in degrees. 0 points towards larger x, 90 straight up and 180 towards smaller x,
  // so 90 gives the top of the drum at height 322 + 345 = 667.
  const turn = (angle * Math.PI) / 180
  return [wheels.front + 345 * Math.cos(turn), y, 322 + 345 * Math.sin(turn)]
}
/**
 * Takes both angles in degrees. The front liner runs from 178 down to 98 and the rear one from 92
 * down to 2, which leaves 6 degrees open between them at the top. Running downwards is fine, as
 * the steps below are then simply negative.
 */
const liner = (from: number, to: number): Shape => {
  // A path around the drum at a fixed y, used for the skin's inner edge and for the two lines on
  // it.
  const across = (y: number) => trace(from, to, 10, (angle) => [angle, y])
  // The second edge is traced from to back to from. In the same direction as the first, the
  // outline would cross itself like a bow tie. The lines at -680 and -740 lie between the edges at
  // -600 and -830.
  const skin = sheet(drum, `${across(-600)}! ${trace(to, from, 10, (angle) => [angle, -830])}!`, {
    tone: 'black',
    lines: [across(-680), across(-740)],
  })
  // Cuts the skin into ten narrow four-cornered pieces. From 178 to 98 each is -8 degrees wide:
  // they start at 178, 170 and so on to 106, and the last ends at 98. Only their bodies are used
  // below, so they need no tone or lines. Keep the ten in step with the count passed to trace, so
  // that the pieces follow the skin's edge.
  const strips = Array.from({ length: 10 }, (_, index) => from + ((to - from) * index) / 10).map((angle) => {
    const next = angle + (to - from) / 10
    return sheet(drum, `${angle},-600! ${next},-600! ${next},-830! ${angle},-830!`)
  })
  // A flat lip at y -830, the skin's outer edge. Its radii 352 and 338 lie 7 to either side of the
  // drum's 345, so a new drum radius has to be carried over here. The inner arc runs backwards to
  // close the band.
  const rim = sheet(
    upright(-830),
    `${arch(wheels.front, from, to, 10, 352)}! ${arch(wheels.front, to, from, 10, 338)}!`,
    { tone: 'black' },
  )
  // The skin folds over itself on paper, so its outline is that of its strips.
  return all((view) => ({ ...skin(view), bodies: all(...strips)(view).bodies }), rim)
}

/**
 * Here each catalogue row has its entry in drawn. The bolts of 4130 are given in car coordinates
 * to match the wing of 4010, and neither goes through put; moving one means moving the other. The
 * wing's shading and the moulding of 4080 both end at an arch radius of 368, so a change to the
 * wheel opening concerns both. The view's centre is a point on the car near the wing, not the
 * origin, because of these unmoved shapes.
 */
export const wing: CarGroup = {
  key: 4,
  english: 'Front wing',
  german: 'Kotflügel',
  zones: ['4-1'],
  view: { turn: 26, rise: 18, scale: 0.1, centre: [880, -800, 620], paper: [128, 84] },
  parts: catalogue(`
    4010 | Front wing                 | Kotflügel                  | steel     | 214.00 | 1.8 | pair, paint 62, refit 1.5
    4020 | Wheel arch liner, front    | Radhausschale vorn         | plastic   |  34.80 | 0.4 | pair, refit 0.3, mechanic
    4030 | Wheel arch liner, rear     | Radhausschale hinten       | plastic   |  39.60 | 0.4 | pair, refit 0.3, mechanic
    4040 | Wing bracket, front        | Kotflügelhalter vorn       | steel     |  12.40 | 0.2 | pair
    4050 | Wing bracket, rear         | Kotflügelhalter hinten     | steel     |  14.10 | 0.3 | pair
    4060 | Foam insert                | Schaumeinlage Kotflügel    | other     |  16.20 | 0.1 | pair
    4070 | Side indicator             | Seitliche Blinkleuchte     | other     |  17.30 | 0.1 | pair, electric
    4080 | Wheel arch moulding        | Radlaufleiste              | plastic   |  44.50 | 0.2 | pair, paint 9
    4090 | Wheelhouse                 | Radhaus                    | steel     | 486.00 | 9.5 | pair, paint 48, welded, risk
    4100 | Upper longitudinal member  | Längsträger oben           | hardSteel | 158.00 | 5.2 | pair, paint 16, welded
    4110 | Front longitudinal member  | Längsträger vorn           | hardSteel | 342.00 | 11.4 | pair, paint 22, welded
    4120 | Mud flap                   | Schmutzfänger              | plastic   |  18.40 | 0.2 | pair
    4130 | Wing bolt                  | Kotflügelschraube          | steel     |   1.10 | 0   | several
    4140 | Liner clip                 | Spreizniet Radhausschale   | plastic   |   0.75 | 0   | several
    4150 | Speed nut                  | Blechmutter                | steel     |   0.60 | 0   |
    4160 | Cover plug                 | Verschlussstopfen          | other     |   1.40 | 0   |
    4170 | Model badge                | Typenschild                | plastic   |  14.90 | 0.1 | pair
  `),
  drawn: [
    [
      4110,
      put([42, 74], beam('-100,0,0 500,0,0 760,0,-70 900,0,-90', 80, 110, { tone: 'steel', lines: 1 }), { size: 0.72 }),
      [24, 96],
    ],
    [
      4100,
      put([52, 28], beam('300,0,0 700,0,40 1150,0,90', 60, 80, { tone: 'steel', lines: 1 }), { size: 0.8 }),
      [34, 12],
    ],
    [
      4090,
      put(
        [118, 38],
        all(
          sheet(
            upright(-420),
            `400,340^20 ${arch(wheels.front, 168, 12, 10, 372)} 1280,360^20 1290,800^50 1080,870^40 560,860^60 400,640^30`,
            {
              tone: 'steel',
              depth: [0, 130, 0],
              rings: ['745,820^20 945,825^20 930,720^24 760,718^24'],
              lines: ['420,600 560,780 1080,800 1280,760'],
            },
          ),
          turned([845, -470, 842], [0, 0, 1], '92,0 92,26 36,30:gap', { tone: 'steel' }),
        ),
        { size: 0.84 },
      ),
      [146, 10],
    ],
    [
      4060,
      put(
        [196, 42],
        sheet(upright(-780), '1230,640^24 1310,640^24 1310,360^24 1250,360^24', { tone: 'foam', depth: [0, 70, 0] }),
      ),
      [208, 30],
    ],
    [
      4050,
      put(
        [180, 78],
        all(
          sheet(upright(-720), '1230,880^8 1310,880^8 1310,800^8 1230,800^8', {
            tone: 'steel',
            depth: [0, 8, 0],
            rings: ['1260,850 1270,840 1260,830 1250,840'],
          }),
          sheet((x, y) => [x, y, 800], '1231,-712! 1309,-712! 1309,-770! 1231,-770!', { tone: 'steel' }),
        ),
      ),
      [190, 68],
    ],
    [
      4010,
      sheet(side, sidePanels.wing, {
        depth: [0, 20, 0],
        lines: ['520,760 800,845 1320,868', `${arch(wheels.front, 150, 6, 12, 392)}`],
        shade: [`${arch(wheels.front, 150, 6, 12, 392)}! ${arch(wheels.front, 0, 155, 12, 368)}!`],
        shine: ['760,850! 1240,905! 1240,935! 820,885!'],
      }),
      [152, 118],
    ],
    [
      4040,
      put(
        [60, 108],
        all(
          sheet(upright(-700), '430,700^8 520,700^8 520,620^8 430,620^8', {
            tone: 'steel',
            depth: [0, 8, 0],
            rings: ['475,670 485,660 475,650 465,660'],
          }),
          sheet((x, y) => [x, y, 700], '430,-700! 520,-700! 520,-650! 430,-650!', { tone: 'steel' }),
        ),
      ),
      [60, 120],
    ],
    [
      4130,
      all(
        bolt([700, -700, 905], [0, 0, 130]),
        bolt([950, -715, 950], [0, 0, 130]),
        bolt([1180, -720, 985], [0, 0, 130]),
      ),
    ],
    [4150, all(put([196, 96], nut([0, 0, 0], [0, -10, 0])), put([206, 100], nut([0, 0, 0], [0, -10, 0]))), [214, 96]],
    [4020, put([46, 144], liner(178, 98), { size: 0.85 }), [10, 162]],
    [4030, put([112, 144], liner(92, 2), { size: 0.85 }), [86, 162]],
    [4140, all(put([76, 132], clip([0, 0, 0], [0, -10, 0])), put([84, 152], clip([0, 0, 0], [0, -10, 0])))],
    [
      4080,
      put(
        [184, 138],
        sheet(side, `${arch(wheels.front, 165, -2, 14, 398)}! ${arch(wheels.front, -2, 165, 14, 368)}!`, {
          depth: [0, 22, 0],
        }),
        { size: 0.9 },
      ),
      [164, 160],
    ],
    [
      4120,
      put(
        [236, 130],
        sheet(upright(-800), '1180,330^14 1260,330^14 1270,120^14 1200,130^14', {
          tone: 'black',
          depth: [0, 20, 0],
          lines: ['1195,290 1262,290'],
        }),
      ),
      [226, 146],
    ],
    [
      4070,
      put([222, 66], sheet(upright(-860), '0,0^14 70,6^14 70,-22^14 0,-28^14', { tone: 'amber', depth: [0, 20, 0] }), {
        size: 1.3,
      }),
      [224, 74],
    ],
    [4160, put([232, 108], plug([0, 0, 0], [0, -10, 0])), [226, 116]],
    [
      4170,
      put([224, 52], sheet(upright(-860), '0,0^8 150,8^8 150,-14^8 0,-22^8', { tone: 'steel', depth: [0, 8, 0] }), {
        size: 1.2,
      }),
      [224, 42],
    ],
  ],
}
