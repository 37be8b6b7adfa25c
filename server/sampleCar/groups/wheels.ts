/*
 * Draws the parts around one front wheel, set apart on paper, and pairs them with a parts list.
 * The constants are shapes built around their own origin; put gives them a spot on paper, and the
 * entries of drawn tie them to numbers in the catalogue text. They are evaluated from top to
 * bottom as the module loads, so out and spokes must stay above the shapes that use them, or the
 * import throws.
 */
import { upright } from '../body.ts'
import { bolt, nut } from '../drawing/fixings.ts'
import { all, beam, circle, put, sheet, strip, tube, turned, type Shape } from '../drawing/shapes.ts'
import type { Space } from '../drawing/geometry.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * Points away from the wheel's visible face, towards smaller y. Distances along it therefore run
 * against y: 100 along out is y -100, where the ring on the tyre lies. Upright parts such as the
 * strut take [0, 0, 1] instead.
 */
const out: Space = [0, -1, 0]

/**
 * Profile pairs are a radius and a distance along the axis. The ring at 246 runs midway between
 * the opening at 222 and the profile's inner edge at 270. The alloy's profile starts at the same
 * 222 and both are put at size 0.95, so change either value in both places.
 */
const tyre: Shape = all(
  turned([0, 0, 0], out, '270,-100 312,-88 318,-60 318,60 312,88 270,100', { tone: 'rubber', corners: 48 }),
  turned([0, 0, 0], out, '222,101:gap', { corners: 44 }),
  tube(circle([0, -100, 0], out, 246, 44), 5, 'rubber', true),
)

/**
 * Spreads the spokes evenly over the circle, beginning a quarter turn from the x axis: a count of
 * 5 gives 90, 162, 234, 306 and 378 degrees. Here wide is half the width at the hub end, and reach
 * is how far out the spoke goes.
 */
const spokes = (count: number, wide: number, reach: number, at: number): Shape[] =>
  Array.from({ length: count }, (_, index) => (index / count) * Math.PI * 2 + Math.PI / 2).map((angle) => {
    // Rotates a corner, given as a distance along the spoke and an offset to its side, through
    // angle. At 90 degrees, radius 50 and aside 30 give -30,50. Rounding can leave the sides a
    // unit apart: at radius 212, asides of 22.5 and -22.5 give x -22 and 23.
    const spot = (radius: number, aside: number) =>
      `${Math.round(radius * Math.cos(angle) - aside * Math.sin(angle))},${Math.round(radius * Math.sin(angle) + aside * Math.cos(angle))}`
    // The corners go out along one side and back along the other, so the outline does not cross
    // itself. With a wide of 30 the spoke narrows from 60 to 45.
    return sheet(
      upright(at),
      `${spot(50, wide)}! ${spot(reach, wide * 0.75)}! ${spot(reach, -wide * 0.75)}! ${spot(50, -wide)}!`,
      { tone: 'aluminium', depth: [0, 24, 0] },
    )
  })

/**
 * Both ends of a spoke must disappear into other metal. The inner corners lie about 58 from the
 * centre, within the centre piece's 62, and the outer end at 212 falls between the rim's 205 and
 * 228. A wide of 40 would bring the inner corners to about 64, where they stick out.
 */
const alloy: Shape = all(
  turned([0, 0, 0], out, '222,-90 228,-84 205,-60 205,60 228,88 228,100 210,100:gap', {
    tone: 'aluminium',
    corners: 44,
  }),
  ...spokes(5, 30, 212, -96),
  turned([0, -90, 0], out, '62,-10 62,12 34,12:gap', { tone: 'aluminium' }),
)

/**
 * The raised middle starts at y -12, which is the face of the disc, 12 along out. A thicker disc
 * needs both numbers changed, or the two pieces no longer meet.
 */
const disc: Shape = all(
  turned([0, 0, 0], out, '140,-12 140,12', { tone: 'steel', corners: 44 }),
  turned([0, -12, 0], out, '78,0 74,34 34,34:gap', { tone: 'steel', corners: 36 }),
)

/**
 * A helix climbing along z, sampled every 20.8 degrees. That is about 17 points a turn; far fewer
 * would make the coil look angular.
 */
const spring: Shape = tube(
  Array.from({ length: 90 }, (_, index): Space => {
    // The index ends at 89, so the coil stops at about 5.14 turns and a height of 302.6, not at
    // the full 5.2. One turn climbs about 59; index 45 is 2.6 turns round at height 153.
    const angle = (index / 90) * Math.PI * 2 * 5.2
    return [68 * Math.cos(angle), 68 * Math.sin(angle), index * 3.4]
  }),
  15,
  'steel',
)

/**
 * The catalogue rows 12020, 12230 and 12240 have no entry in drawn; each names a similar part
 * after "like". An entry takes a single shape, so parts of several pieces, such as the three bolts
 * of 12050, are joined with all. The shape may be undefined, as for 12220, which has just a point
 * on paper, and the point may be left out, as for 12200.
 */
export const wheelsAndAxle: CarGroup = {
  key: 12,
  english: 'Wheels and front axle',
  german: 'Räder und Vorderachse',
  zones: ['13-1', '14-1'],
  view: { turn: 38, rise: 18, scale: 0.09, centre: [0, 0, 0], paper: [60, 60] },
  parts: catalogue(`
    12010 | Alloy wheel              | Leichtmetallrad            | aluminium | 286.00 | 0.3 | pair, several, family wheel, mechanic
    12020 | Steel wheel 16 inch      | Stahlrad 16 Zoll           | steel     |  74.00 | 0.3 | pair, several, family wheel, like 12010, version, mechanic
    12030 | Tyre                     | Reifen                     | other     | 118.00 | 0.4 | pair, family tyre, mechanic
    12040 | Wheel centre cap         | Nabenkappe                 | plastic   |  12.80 | 0   | several
    12050 | Wheel bolt               | Radschraube                | steel     |   3.20 | 0   | several
    12060 | Tyre pressure sensor     | Reifendrucksensor          | other     |  52.00 | 0.3 | pair, several, electric
    12070 | Brake disc               | Bremsscheibe               | steel     |  68.40 | 0.7 | pair, mechanic
    12080 | Brake caliper            | Bremssattel                | steel     | 184.00 | 0.8 | pair, mechanic
    12090 | Brake pad set            | Satz Bremsbeläge           | other     |  79.00 | 0.6 | set, mechanic
    12100 | Brake hose               | Bremsschlauch              | other     |  24.60 | 0.5 | pair, mechanic
    12110 | Splash shield            | Schutzblech                | steel     |  21.70 | 0.9 | pair, mechanic
    12120 | Wheel hub                | Radnabe                    | steel     |  96.00 | 1.3 | pair, mechanic
    12130 | Steering knuckle         | Achsschenkel               | aluminium | 228.00 | 1.6 | pair, mechanic
    12140 | Suspension strut         | Federbein                  | steel     | 172.00 | 1.4 | pair, refit 1.1, mechanic
    12150 | Coil spring              | Schraubenfeder             | steel     |  64.00 | 1.4 | pair, mechanic
    12160 | Strut mount              | Federbeinlager             | other     |  38.50 | 1.4 | pair, mechanic
    12170 | Control arm              | Querlenker                 | steel     | 148.00 | 1.1 | pair, mechanic
    12180 | Tie rod end              | Spurstangenkopf            | steel     |  32.60 | 0.5 | pair, mechanic
    12190 | Drive shaft              | Antriebswelle              | steel     | 364.00 | 1.5 | pair, mechanic
    12200 | Hub nut                  | Nabenmutter                | steel     |   4.90 | 0.1 | pair, mechanic
    12210 | Stabiliser link          | Koppelstange               | steel     |  27.30 | 0.4 | pair, mechanic
    12220 | Wheel alignment kit      | Satz Achsvermessung        | other     |  18.00 | 0   | set, mechanic
    12230 | Rear tyre                | Reifen hinten              | other     | 118.00 | 0.4 | pair, family tyre, like 12030, mechanic
    12240 | Spare tyre               | Reservereifen              | other     | 118.00 | 0.4 | family tyre, like 12030, mechanic
  `),
  drawn: [
    [
      12190,
      put(
        [218, 50],
        turned(
          [0, 260, 0],
          out,
          '34,-40 46,-20 46,30 34,50:rubber 26,80:rubber 14,100 14,420 26,440:rubber 38,480:rubber 50,500 50,560 24,570 18,640',
        ),
      ),
      [232, 40],
    ],
    [
      12160,
      put([150, 14], turned([0, 0, 0], [0, 0, 1], '70,0 74,14 50,30 20,44 20,60', { tone: 'rubber' })),
      [166, 10],
    ],
    [12150, put([150, 46], spring), [164, 36]],
    [
      12140,
      put(
        [190, 46],
        all(
          turned([0, 0, 0], [0, 0, 1], '38,0 38,230 74,240 78,250 30,254 12,256 12,480', { tone: 'black' }),
          sheet(upright(-30), '-60,90^10 60,90^10 50,10^10 -50,10^10', { tone: 'steel', depth: [0, 30, 0] }),
        ),
      ),
      [198, 16],
    ],
    [
      12210,
      put(
        [230, 84],
        all(
          beam('0,0,0 0,0,220', 14, 14, { up: [1, 0, 0] }),
          turned([0, 0, 0], out, '22,-14 22,14'),
          turned([0, 0, 220], out, '22,-14 22,14'),
        ),
      ),
      [238, 74],
    ],
    [
      12170,
      put(
        [200, 132],
        all(
          sheet(
            (x, y) => [x, y, 0],
            '-170,190^20 190,210^20 200,140^20 60,40^30 40,-190^24 -40,-190^24 -50,20^30 -190,120^20',
            { tone: 'steel', depth: [0, 0, -26], holes: ['-70,130^16 70,136^16 20,60^14 -20,60^14'] },
          ),
          turned([0, -190, 0], [0, 0, 1], '30,-10 30,24 14,24 14,52'),
        ),
      ),
      [212, 152],
    ],
    [
      12180,
      put([240, 112], all(beam('0,0,0 0,190,0', 20, 20), turned([0, -10, 0], [0, 0, 1], '28,-12 28,18 12,18 12,46'))),
      [230, 124],
    ],
    [
      12130,
      put(
        [166, 92],
        all(
          sheet(upright(0), '-60,150^20 0,190^20 50,150^20 90,40 70,-60 30,-150^18 -30,-150^18 -80,-50 -90,50', {
            tone: 'aluminium',
            depth: [0, 60, 0],
            holes: ['0,52 -45,26 -45,-26 0,-52 45,-26 45,26'],
          }),
          beam('80,20,40 190,60,50', 34, 26, { tone: 'aluminium' }),
        ),
      ),
      [180, 106],
    ],
    [
      12120,
      put([138, 104], turned([0, 0, 0], out, '34,-70 34,-20 70,-14 70,6 34,6 34,40 20,40:gap', { tone: 'steel' })),
      [130, 122],
    ],
    [
      12110,
      put(
        [118, 74],
        sheet(upright(0), '0,160 -110,115 -160,0 -115,-110 -30,-150! 60,-90! 100,60! 60,145', {
          tone: 'steel',
          depth: [0, 8, 0],
          rings: ['0,56 -48,28 -48,-28 0,-56 48,-28 48,28'],
        }),
      ),
      [98, 48],
    ],
    [12070, put([98, 100], disc), [78, 78]],
    [
      12080,
      put(
        [120, 140],
        all(
          sheet(upright(-40), '-80,70^24 80,70^24 96,-20^20 60,-66^20 -60,-66^20 -96,-20^20', {
            tone: 'steel',
            depth: [0, 90, 0],
            rings: ['-50,44^14 50,44^14 50,-10^14 -50,-10^14'],
          }),
          turned([0, -40, 18], out, '26,0 26,10'),
        ),
      ),
      [128, 152],
    ],
    [
      12090,
      all(
        put(
          [154, 134],
          sheet(upright(0), '-70,40^14 70,40^14 78,-34^10 -78,-34^10', { tone: 'copper', depth: [0, 20, 0] }),
        ),
        put(
          [164, 140],
          sheet(upright(0), '-70,40^14 70,40^14 78,-34^10 -78,-34^10', { tone: 'copper', depth: [0, 20, 0] }),
        ),
      ),
      [158, 152],
    ],
    [12100, put([150, 118], strip(upright(0), '-150,40 -60,80 10,0 90,-50 160,10', 14, 'black')), [160, 120]],
    [12200, put([116, 112], nut([0, 0, 0], out, 1.4))],
    [12030, put([36, 44], tyre, { size: 0.95 }), [66, 14]],
    [12010, put([52, 112], alloy, { size: 0.95 }), [48, 146]],
    [
      12060,
      put(
        [84, 60],
        all(
          turned([0, 0, 0], [0, -0.4, 1], '8,0 8,60 11,60:black 11,80:black'),
          sheet(upright(0), '-40,6^8 40,6^8 40,-26^8 -40,-26^8', { tone: 'black', depth: [0, 24, 0] }),
        ),
      ),
      [76, 38],
    ],
    [
      12050,
      all(
        put([28, 142], bolt([0, 0, 0], out, 1.2)),
        put([36, 150], bolt([0, 0, 0], out, 1.2)),
        put([22, 151], bolt([0, 0, 0], out, 1.2)),
      ),
      [8, 158],
    ],
    [
      12040,
      put([84, 138], turned([0, 0, 0], out, '26,-20:black 32,0 32,8 22,10:black', { tone: 'aluminium' }), {
        size: 1.2,
      }),
      [76, 150],
    ],
    [12220, undefined, [224, 158]],
  ],
}
