/*
 * Describes the headlamps and the cooling parts as one group, a table plus drawings keyed by part
 * number. Larger shapes are composed first: a lamp from housing and lens, a heat exchanger from a
 * finned core with two side pieces, a fan from ring, blades and hub. The group calls `core` for
 * radiator and condenser and `fan` twice for one fan unit, then hands the results to `put` with a
 * page position. Larger x lies farther back, so the layers follow from their x values: condenser
 * 470, radiator 560, fan shroud 640.
 */
import { across, front } from '../body.ts'
import { bolt } from '../drawing/fixings.ts'
import { all, beam, moved, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { half } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * Pairs of y and height on the side where y is negative. The details in `headlamp` are absolute
 * points meant for this outline, which spans y -470 to -815 and height 648 to 768, so reshaping it
 * means adjusting them as well.
 */
const lampGlass = '-470,655^26 -800,648^22 -815,700 -790,758^20 -640,768 -500,760^24'

/**
 * Housing and lens are both laid out on `front`, with the housing shifted 150 back in x; the lens
 * is 50 deep, which leaves 100 between them. The two `rings` form separate chambers. The `shine`
 * lies in the first, and the short `fine` lines near 690, 710 and 728 lie in the second, so they
 * have to move with their chamber.
 */
const headlamp: Shape = all(
  moved(
    [150, 0, 0],
    sheet(front, '-500,690^20 -780,680^20 -770,745^20 -520,750^20', { tone: 'black', depth: [120, 0, 0] }),
  ),
  sheet(front, lampGlass, {
    tone: 'lamp',
    depth: [50, 0, 0],
    rings: ['-500,672^18 -660,668^18 -655,742^18 -520,742^18', '-680,668^14 -782,664^14 -778,742^14 -676,744^14'],
    fine: ['-484,664 -640,657 -800,656', '-690,690 -776,686', '-690,710 -776,706', '-688,728 -776,726'],
    shine: ['-540,672! -590,670! -560,742! -525,742!'],
  }),
)

/** Tubes and fins of a heat exchanger. */
const core = (x: number, width: number, low: number, high: number, depth: number): Shape =>
  all(
    sheet(across(x), `${-width},${high}! ${width},${high}! ${width},${low}! ${-width},${low}!`, {
      tone: 'aluminium',
      depth: [depth, 0, 0],
      fine: Array.from({ length: 13 }, (_, index) => low + ((high - low) * (index + 1)) / 14).map(
        (z) => `${-width},${z} ${width},${z}`,
      ),
    }),
    ...[-1, 1].map((sign) =>
      sheet(
        across(x - 4),
        `${sign * width - 16},${high + 8}^8 ${sign * width + 16},${high + 8}^8 ${sign * width + 16},${low - 8}^8 ${sign * width - 16},${low - 8}^8`,
        {
          tone: 'black',
          depth: [depth + 10, 0, 0],
        },
      ),
    ),
  )

/**
 * One of two fans, centred on `y` at height 480. The ring runs from x 640 to 628, the blades lie
 * flat at 622 and the hub runs from 628 to 610. `fan(-160)` reaches from y -278 to -42, just
 * inside the shroud's hole from -280 to -40. Those holes are literal points in 2100, so a new
 * centre or radius needs new holes.
 */
const fan = (y: number): Shape =>
  all(
    turned([640, y, 480], [-1, 0, 0], '118,0 118,12:gap', { tone: 'black' }),
    ...Array.from({ length: 7 }, (_, index) => (index / 7) * Math.PI * 2).map((angle) => {
      // Turns a radius and an angle in radians into the `y,height` text of an outline point,
      // rounded to whole numbers. For `y` 160 and `angle` 0, `spoke(110, 0)` gives `270,480` and
      // `spoke(34, -0.2)` gives `193,473`.
      const spoke = (radius: number, turn: number) =>
        `${Math.round(y + radius * Math.cos(angle + turn))},${Math.round(480 + radius * Math.sin(angle + turn))}`
      // The root at radius 34 falls within the hub's 36, and the tip at 112 stays clear of the
      // ring at 118. A blade covers 0.7 radians in all, less than the spacing of about 0.9, so
      // neighbours do not overlap.
      return sheet(across(622), `${spoke(34, -0.2)}! ${spoke(110, 0)} ${spoke(112, 0.42)}! ${spoke(34, 0.5)}!`, {
        tone: 'black',
        pen: 0.16,
      })
    }),
    turned([628, y, 480], [-1, 0, 0], '36,0 36,14 28,18', { tone: 'black' }),
  )

/**
 * `core` takes half the width: 330 gives the radiator y -330 to 330. Its 13 fins divide the height
 * into 14 equal gaps, so between 300 and 660 they run from about 325.7 to 634.3 and none falls on
 * an edge. The side pieces start 4 earlier and are 10 deeper, hence x 556 to 600 around a core of
 * 560 to 594. Parts built at [0, 0, 0], such as the washer pump, get their place from `put`. Row
 * 2020 is not drawn and names 2010 through `like`; coolant 2200 has a label but no shape.
 */
export const frontEnd: CarGroup = {
  key: 2,
  english: 'Headlamps and front end',
  german: 'Scheinwerfer und Frontend',
  zones: ['2-1', '1-2'],
  view: { turn: 62, rise: 17, scale: 0.078, centre: [300, 0, 520], paper: [120, 88] },
  parts: catalogue(`
    2010 | LED headlamp             | LED-Scheinwerfer           | glass     | 742.00 | 0.9 | pair, refit 0.7, family headlamp, electric
    2020 | Halogen headlamp         | Halogenscheinwerfer        | glass     | 318.00 | 0.8 | pair, refit 0.7, family headlamp, like 2010, version, electric
    2030 | Headlamp repair lug      | Reparaturlasche Scheinwerfer | plastic |  22.40 | 0.3 | pair
    2040 | LED control unit         | LED-Steuergerät            | other     | 164.00 | 0.3 | pair, electric
    2050 | Headlamp support         | Scheinwerferhalter         | plastic   |  31.60 | 0.4 | pair
    2060 | Lock carrier             | Schlossträger              | plastic   | 268.00 | 2.1 | refit 1.9, option
    2070 | Upper cross member       | Querträger oben            | steel     |  94.00 | 0.7 | paint 22
    2080 | Radiator                 | Kühler                     | aluminium | 231.00 | 1.4 | refit 1.2, mechanic
    2090 | Condenser                | Kondensator Klimaanlage    | aluminium | 198.00 | 1.6 | refit 1.4, mechanic
    2100 | Radiator fan             | Kühlerlüfter               | plastic   | 312.00 | 0.9 | refit 0.8, mechanic
    2110 | Coolant hose, upper      | Kühlmittelschlauch oben    | other     |  34.50 | 0.4 | mechanic
    2120 | Coolant hose, lower      | Kühlmittelschlauch unten   | other     |  36.10 | 0.5 | mechanic
    2130 | Radiator mount           | Kühlerlager                | other     |   6.20 | 0.1 | pair, mechanic
    2140 | Air duct                 | Luftführung                | plastic   |  21.30 | 0.2 | pair
    2150 | Horn                     | Signalhorn                 | other     |  29.80 | 0.2 | electric
    2160 | Expansion tank           | Ausgleichsbehälter         | plastic   |  47.40 | 0.3 | mechanic
    2170 | Washer fluid tank        | Wischwasserbehälter        | plastic   |  39.20 | 0.5 |
    2180 | Washer pump              | Wischwasserpumpe           | other     |  18.60 | 0.3 | electric
    2190 | Lock carrier bolt        | Schraube Schlossträger     | steel     |   1.60 | 0   | several
    2200 | Coolant                  | Kühlmittel                 | other     |  38.00 | 0   | set, mechanic
  `),
  drawn: [
    [
      2170,
      put(
        [226, 118],
        all(
          sheet(across(500), '-640,420^20 -560,520^14 -420,520^20 -430,300^24 -620,280^24', {
            tone: 'plastic',
            depth: [110, 0, 0],
            lines: ['-630,400 -430,400'],
          }),
          turned([540, -500, 515], [0, 0, 1], '26,0 26,60 32,60:black 32,84:black'),
        ),
        { size: 0.9 },
      ),
      [216, 136],
    ],
    [2180, put([246, 102], turned([0, 0, 0], [0, -0.4, -1], '20,0 20,70 10,74 10,96', { tone: 'black' })), [226, 92]],
    [
      2160,
      put(
        [218, 24],
        turned([560, 300, 640], [0, 0, 1], '74,0 80,30 80,70 60,100 28,104 28,116 34,116:black 34,140:black', {
          tone: 'plastic',
        }),
      ),
      [232, 18],
    ],
    [2110, put([204, 52], strip(across(560), '-420,640 -300,700 -180,660 -60,690 30,640', 34, 'rubber')), [214, 62]],
    [
      2100,
      put(
        [182, 86],
        all(
          sheet(across(640), '-330,660^30 330,660^30 330,300^30 -330,300^30', {
            tone: 'black',
            depth: [40, 0, 0],
            holes: [
              '-40,480 -75,565 -160,600 -245,565 -280,480 -245,395 -160,360 -75,395',
              '280,480 245,565 160,600 75,565 40,480 75,395 160,360 245,395',
            ],
          }),
          fan(-160),
          fan(160),
        ),
      ),
      [186, 112],
    ],
    [2080, put([146, 66], core(560, 330, 300, 660, 34)), [158, 36]],
    [2120, put([196, 146], strip(across(560), '-380,360 -260,300 -140,340 -40,280', 34, 'rubber')), [182, 156]],
    [2090, put([112, 52], core(470, 320, 320, 660, 18)), [100, 22]],
    [
      2130,
      all(
        put([152, 106], turned([0, 0, 0], [0, 0, 1], '26,0 26,20 14,20 14,40', { tone: 'rubber' })),
        put([128, 102], turned([0, 0, 0], [0, 0, 1], '26,0 26,20 14,20 14,40', { tone: 'rubber' })),
      ),
    ],
    [
      2060,
      put(
        [78, 92],
        sheet(
          across(330),
          half(
            (sign) =>
              `0,760^20 ${640 * sign},735^30 ${660 * sign},640^20 ${470 * sign},600^20 ${455 * sign},260^30 0,250`,
          ),
          {
            tone: 'black',
            depth: [70, 0, 0],
            holes: [half((sign) => `0,665 ${385 * sign},655^24 ${370 * sign},330^24 0,322`)],
            rings: ['-60,735^8 60,735^8 60,690^8 -60,690^8'],
            lines: ['-640,690 -430,682', '640,690 430,682'],
          },
        ),
      ),
      [22, 122],
    ],
    [
      2070,
      put(
        [64, 44],
        beam(
          [-560, -280, 0, 280, 560].map((y) => [330 + 50 * (y / 560) ** 2, y, 770]),
          60,
          40,
          { tone: 'steel', lines: 1 },
        ),
      ),
      [30, 24],
    ],
    [2190, all(put([22, 62], bolt([0, 0, 0], [-10, 0, 30])), put([98, 58], bolt([0, 0, 0], [-10, 0, 30])))],
    [
      2150,
      put([22, 84], turned([0, 0, 0], [-1, 0, 0], '20,-30 52,-10 56,0 56,10 40,14:gap 14,16', { tone: 'black' })),
      [8, 94],
    ],
    [
      2140,
      put(
        [136, 126],
        sheet(front, '-430,560^14 -520,560^14 -540,330^14 -430,320^14', {
          tone: 'black',
          depth: [90, 0, 0],
          fine: ['-480,555 -486,330'],
        }),
      ),
      [140, 142],
    ],
    [
      2050,
      put(
        [28, 142],
        moved(
          [60, 0, 0],
          sheet(front, '-470,690^14 -790,680^14 -800,640^10 -470,645^10', {
            tone: 'black',
            depth: [60, 0, 0],
            holes: ['-520,680^8 -600,677^8 -602,655^8 -520,657^8', '-660,674^8 -750,671^8 -752,652^8 -660,654^8'],
          }),
        ),
      ),
      [14, 154],
    ],
    [2010, put([74, 146], headlamp, { size: 1.25 }), [88, 160]],
    [
      2030,
      put(
        [112, 142],
        sheet(front, '-500,760^8 -560,764^8 -575,715^8 -540,700^8 -505,715^8', {
          tone: 'black',
          depth: [14, 0, 0],
          rings: ['-530,745 -540,735 -530,725 -520,735'],
        }),
        { size: 1.4 },
      ),
      [104, 128],
    ],
    [
      2040,
      put(
        [166, 150],
        sheet(across(300), '-80,60^8 80,60^8 80,0^8 -80,0^8', {
          tone: 'aluminium',
          depth: [80, 0, 0],
          fine: ['-76,45 76,45', '-76,30 76,30', '-76,15 76,15'],
        }),
      ),
      [150, 158],
    ],
    [2200, undefined, [236, 76]],
  ],
}
