/*
 * Defines the car's glass group as a parts table and a list of shapes that draw those parts.
 * Everything is constant data, evaluated once on import by calling the imported shape and panel
 * helpers. A drawing entry is tied to its table row by part number, so the two lists have to be
 * kept in step by hand. The windscreen sheet lies directly on the top surface, while the other
 * shapes are given a sheet position of their own through put. One rear window outline and one
 * reversed surface serve the pane, its moulding and the film.
 */
import { across, rear, side, top, trace, upright, railWidth } from '../body.ts'
import { all, beam, put, sheet, strip, turned, type Surface } from '../drawing/shapes.ts'
import { half, sidePanels, slats, topPanels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * The callback writes one side of the outline for a given sign: with 1 the second point is
 * 400,1340 and with -1 it is -400,1340, while the two points at 0 stay on the centre line. Each
 * pair is y and then height, the order in which the surface below takes its arguments. The points
 * run from the top centre outwards, down the side and back to the bottom centre, so a new point
 * must be inserted at its place along that edge.
 */
const rearGlass = half(
  (sign) => `0,1345 ${400 * sign},1340 ${545 * sign},1325^36 ${640 * sign},1090^40 ${400 * sign},1062 0,1056`,
)
/** The rear window is shown from outside, like the windscreen. */
const outside: Surface = (y, z) => {
  // Negating x swaps front and back but keeps width and height, so a point [4000, 300, 1200]
  // becomes [-4000, 300, 1200]. The result no longer lies at the rear of the car, so the three
  // shapes built on this surface each need put to bring them to a place on the sheet. The
  // destructured across hides the imported helper of that name, which therefore cannot be called
  // inside this function.
  const [x, across, height] = rear(y, z)
  return [-x, across, height]
}

/**
 * 9020 refers to 44910 in its note and has no drawing entry, while 9130 has a position but
 * undefined as its shape. 10040, 5030 and 6230 are drawn here without a row in this table. The
 * number 44910 occurs in its row, in that note and in the drawing, so all three change together.
 * The two cover strips trace railWidth with opposite signs. For the fine lines of 10040 the
 * callback gives 597.6 at height 1090, where the outline reaches 640, and 513 at 1325, where it
 * reaches 545.
 */
export const glass: CarGroup = {
  key: 9,
  english: 'Glass',
  german: 'Verglasung',
  zones: ['5-1', '16-1', '11-2'],
  view: { turn: 48, rise: 26, scale: 0.062, centre: [1600, 0, 1220], paper: [76, 60] },
  parts: catalogue(`
    44910 | Windscreen              | Windschutzscheibe          | glass   | 389.00 | 2.2 | refit 2.0, option
    9020 | Windscreen, heated       | Windschutzscheibe beheizt  | glass   | 512.00 | 2.3 | refit 2.1, like 44910, version
    9190 | Windscreen moulding      | Rahmen Windschutzscheibe   | other   |  48.60 | 0.3 |
    9050 | Rear window moulding     | Rahmen Heckscheibe         | other   |  42.10 | 0.3 |
    9060 | Interior mirror          | Innenspiegel               | glass   |  86.00 | 0.1 |
    9070 | Mirror base              | Spiegelfuß                 | other   |  12.40 | 0.3 |
    9080 | Rain and light sensor    | Regen- und Lichtsensor     | other   |  64.00 | 0.3 | electric
    9090 | Front camera             | Frontkamera                | other   | 412.00 | 0.8 | option, electric
    9100 | Camera cover             | Abdeckung Kamera           | plastic |  18.70 | 0.1 |
    9110 | A-pillar trim            | Verkleidung A-Säule        | trim    |  46.30 | 0.2 | pair, refit 0.2
    9120 | Spacer block             | Distanzstück Scheibe       | other   |   1.30 | 0   | several
    9130 | Glass adhesive set       | Klebesatz Scheibe          | other   |  39.50 | 0   | set, several
    9140 | Heating contact          | Kontakt Heckscheibenheizung | other | 8.40 | 0.2 | electric
    9150 | Cover strip, windscreen  | Abdeckleiste Scheibe       | plastic |  26.90 | 0.2 | pair
    9180 | Tinted film, rear        | Tönungsfolie hinten        | other   |  94.00 | 1.6 |
  `),
  drawn: [
    [9190, put([108, 34], strip(top, topPanels.windscreen, 22, 'rubber', true), { size: 1.03 }), [130, 6]],
    [
      44910,
      sheet(top, topPanels.windscreen, {
        tone: 'glass',
        depth: [0, 0, -14],
        shine: ['1330,-450! 1840,-330! 1840,-190! 1310,-280!'],
        rings: ['1810,-70^14 1810,70^14 1905,70^14 1905,-70^14'],
      }),
      [40, 18],
    ],
    [
      9150,
      all(
        put(
          [30, 60],
          strip(
            top,
            trace(1290, 1890, 5, (x) => [x, railWidth(x)]),
            26,
            'black',
          ),
        ),
        put(
          [118, 82],
          strip(
            top,
            trace(1290, 1890, 5, (x) => [x, -railWidth(x)]),
            26,
            'black',
          ),
        ),
      ),
      [12, 80],
    ],
    [
      9120,
      all(
        put([60, 90], turned([0, 0, 0], [0, 0, 1], '20,0 20,18', { tone: 'rubber' })),
        put([74, 95], turned([0, 0, 0], [0, 0, 1], '20,0 20,18', { tone: 'rubber' })),
      ),
      [50, 102],
    ],
    [
      9070,
      put([138, 50], turned([0, 0, 0], [-0.4, 0, 0.6], '26,0 26,14 12,14 12,60', { tone: 'black' }), { size: 1.2 }),
      [146, 42],
    ],
    [
      9060,
      put(
        [158, 62],
        sheet(across(0), '-130,40^26 130,44^26 120,-36^26 -120,-36^26', {
          tone: 'black',
          depth: [46, 0, 0],
          rings: ['-118,32^22 118,35^22 109,-28^22 -109,-28^22'],
        }),
        { size: 1.2 },
      ),
      [168, 50],
    ],
    [
      9080,
      put([150, 84], turned([0, 0, 0], [-0.5, 0, 0.8], '30,0 30,22 24,26:glass', { tone: 'black' }), { size: 1.2 }),
      [158, 86],
    ],
    [
      9090,
      put(
        [136, 104],
        all(
          sheet(upright(0), '0,60^12 90,70^12 100,0^12 10,-10^12', { tone: 'black', depth: [0, 90, 0] }),
          turned([10, 0, 30], [-1, 0, 0], '20,-4 20,12 12,14:glass', { tone: 'black' }),
        ),
        { size: 1.2 },
      ),
      [146, 106],
    ],
    [
      9100,
      put(
        [118, 112],
        sheet(across(0), '-100,60^24 100,62^24 80,-60^30 -80,-62^30', {
          tone: 'black',
          depth: [60, 0, 0],
          rings: ['-30,20^10 30,20^10 30,-14^10 -30,-14^10'],
        }),
        { size: 1.1 },
      ),
      [134, 120],
    ],
    [
      9110,
      put(
        [28, 120],
        sheet(upright(-640), '1300,980^14 1370,985^14 1560,1130 1905,1372^14 1890,1388^10 1540,1165 1290,1020^14', {
          tone: 'cloth',
          depth: [0, 40, 0],
        }),
      ),
      [10, 146],
    ],
    [
      10040,
      put(
        [206, 34],
        sheet(outside, rearGlass, {
          tone: 'glass',
          depth: [-12, 0, 0],
          fine: slats(1060, 1335, 9, (height) => 990 - height * 0.36),
          shine: ['-420,1075! -330,1330! -250,1332! -310,1070!'],
        }),
      ),
      [216, 8],
    ],
    [9050, put([206, 80], strip(outside, rearGlass, 20, 'rubber', true)), [236, 102]],
    [9180, put([196, 112], sheet(outside, rearGlass, { tone: 'black' }), { size: 0.85 }), [212, 130]],
    [9140, put([252, 66], beam('0,0,0 40,0,30 40,0,70', 26, 6, { tone: 'copper' }), { size: 1.1 }), [228, 60]],
    [
      5030,
      put(
        [88, 138],
        sheet(side, sidePanels.frontWindow, {
          tone: 'glass',
          depth: [0, 10, 0],
          shine: ['1640,1000! 1880,1280! 1950,1290! 1740,1003!'],
        }),
        { size: 1.15 },
      ),
      [50, 164],
    ],
    [
      6230,
      put(
        [148, 142],
        sheet(side, sidePanels.rearWindow, {
          tone: 'glass',
          depth: [0, 10, 0],
          shine: ['2480,1045! 2560,1350! 2620,1350! 2560,1048!'],
        }),
        { size: 1.15 },
      ),
      [152, 160],
    ],
    [9130, undefined, [222, 150]],
  ],
}
