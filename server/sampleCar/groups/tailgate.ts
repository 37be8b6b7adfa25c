/*
 * Assembles the tailgate group from a parts table and shapes for the gate, its glass, trim, wiper,
 * hinges and badges. The gate is drawn in car coordinates and the other parts are laid out around
 * it with put, many of them modelled about a local origin. The gate's opening and the window pane
 * use the same rearPanels.window outline, so the two stay matched when that panel changes. Every
 * row has one drawing entry with the same number. The lettering and hinge constants are declared
 * ahead of the group because it reads them while the module loads.
 */
import { across, rear } from '../body.ts'
import { bolt, clip, plug } from '../drawing/fixings.ts'
import { all, beam, mirrored, moved, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { half, rearPanels, slats } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * One closed outline per character, in y and height, starting at 0 and 60 high. The array order is
 * the order on the car: the drawing shifts each outline by its index times 60 along y, so the
 * fourth starts at 180 and ends at 228. The outlines are 48 wide, or 44 for the second, which
 * leaves gaps of 12 and 16. A character wider than 60 would run into its neighbour, because the
 * step is fixed and takes no account of width. The first and last entries are the same outline
 * written out twice, so a correction to one must be repeated.
 */
const lettering = [
  '0,0! 10,0! 24,44! 38,0! 48,0! 28,60! 20,60!',
  '0,60! 10,60! 10,10! 44,10! 44,0! 0,0!',
  '0,60! 10,60! 24,14! 38,60! 48,60! 28,0! 20,0!',
  '0,0! 10,0! 24,44! 38,0! 48,0! 28,60! 20,60!',
]

/**
 * The arm runs along y 0 and ends at 3690,0,1360. The pin starts at y -30 and is 60 long along the
 * y axis, so it reaches from -30 to 30 and is centred on that end point. The two positions are
 * separate literals: moving the arm's last point without the pin pulls the joint apart. The group
 * draws this shape once as it is and once through mirrored, so both hinges follow any change made
 * here.
 */
const hinge: Shape = all(
  beam('3500,0,1390 3620,0,1400 3690,0,1360', 50, 14),
  turned([3690, -30, 1360], [0, 1, 0], '14,0 14,60'),
)

/**
 * The spoiler's outline pairs are y and x, and its surface bends them: at x 3600 the edge lies at
 * 3600 in the middle but at 3540 for y 560, and the height drops by 0.12 per unit of x, from 1400
 * to 1370 at 3850. That height uses the x before the bend. In the gas strut, the thin rod and the
 * thicker black tube meet at 0,170,90, and a joint sits on each outer end, so these shared points
 * must move together. The wiper motor's plate lies at x -10, within the motor's own length of -60
 * to 60.
 */
export const tailgate: CarGroup = {
  key: 10,
  english: 'Tailgate',
  german: 'Heckklappe',
  zones: ['11-1'],
  view: { turn: -58, rise: 16, scale: 0.076, centre: [4100, 0, 1010], paper: [120, 78] },
  parts: catalogue(`
    10010 | Tailgate                | Heckklappe               | steel      | 486.00 | 2.8 | paint 120, refit 1.4
    10020 | Rear spoiler            | Heckspoiler              | plastic    | 212.00 | 0.6 | paint 24, refit 0.5
    10030 | Third brake light       | Dritte Bremsleuchte      | brakeLight |  58.30 | 0.2 | electric
    10040 | Tailgate window         | Heckscheibe              | glass      | 264.00 | 1.9 | refit 1.8
    10050 | Tailgate lock           | Heckklappenschloss       | steel      |  62.40 | 0.4 |
    10060 | Release handle          | Griffleiste Heckklappe   | plastic    |  48.10 | 0.4 | paint 3
    10070 | Gas strut               | Gasdruckdämpfer          | steel      |  36.20 | 0.2 | pair
    10080 | Tailgate hinge          | Scharnier Heckklappe     | steel      |  27.60 | 0.9 | pair, paint 2
    10090 | Trim panel, lower       | Verkleidung unten        | trim       |  84.00 | 0.3 | refit 0.2
    10100 | Trim panel, upper       | Verkleidung oben         | trim       |  52.00 | 0.2 |
    10110 | Rear wiper motor        | Wischermotor hinten      | other      | 138.00 | 0.5 | electric
    10120 | Rear wiper arm          | Wischerarm hinten        | plastic    |  24.30 | 0.1 |
    10130 | Rear wiper blade        | Wischerblatt hinten      | other      |  15.90 | 0   |
    10140 | Badge, rear             | Emblem hinten            | plastic    |  29.40 | 0.1 |
    10150 | Model lettering         | Schriftzug               | plastic    |  22.60 | 0.1 |
    10160 | Number plate light      | Kennzeichenleuchte       | other      |  14.20 | 0.1 | pair, electric
    10170 | Tailgate seal           | Dichtung Heckklappe      | other      |  54.70 | 0.3 |
    10180 | Rubber buffer           | Anschlagpuffer           | other      |   4.60 | 0   | pair
    10190 | Hinge bolt              | Scharnierschraube        | steel      |   1.90 | 0   | several
    10200 | Trim clip               | Clip Verkleidung         | plastic    |   0.60 | 0   | several
  `),
  drawn: [
    [
      10170,
      put(
        [152, 66],
        strip(
          rear,
          half(
            (sign) =>
              `0,1370 ${400 * sign},1366 ${530 * sign},1350^40 ${646 * sign},1080^30 ${630 * sign},960 ${612 * sign},720^40 ${560 * sign},662^40 0,655`,
          ),
          26,
          'rubber',
          true,
        ),
      ),
      [167, 44],
    ],
    [
      10010,
      sheet(rear, rearPanels.gate, {
        holes: [rearPanels.window],
        depth: [-40, 0, 0],
        lines: ['-658,975 0,985 658,975', '-640,745 0,735 640,745'],
        rings: [half((sign) => `0,905 ${290 * sign},905^16 ${280 * sign},770^16 0,770`)],
        shade: ['-640,745 0,735 640,745! 590,640^40 0,632 -590,640^40'],
      }),
      [86, 136],
    ],
    [
      10040,
      put(
        [56, 44],
        sheet(rear, rearPanels.window, {
          tone: 'glass',
          depth: [-12, 0, 0],
          fine: slats(1060, 1310, 8, (height) => 989 - height * 0.4),
          shine: ['-380,1072! -290,1315! -210,1318! -270,1066!'],
        }),
        { guide: true },
      ),
      [14, 24],
    ],
    [
      10020,
      put(
        [92, 16],
        sheet(
          (y, x) => [x - 60 * (y / 560) ** 2, y, 1400 - (x - 3600) * 0.12],
          half((sign) => `0,3600 ${560 * sign},3600^30 ${590 * sign},3820^40 0,3850`),
          { depth: [0, 0, -36], lines: ['-570,3770 0,3800 570,3770'] },
        ),
      ),
      [112, 2],
    ],
    [
      10030,
      put(
        [50, 14],
        sheet(across(3860), '-160,30^10 160,30^10 160,0^10 -160,0^10', {
          tone: 'red',
          depth: [-30, 0, 0],
          fine: ['-100,28 -100,2', '-50,28 -50,2', '0,28 0,2', '50,28 50,2', '100,28 100,2'],
        }),
        { size: 1.3 },
      ),
      [24, 6],
    ],
    [10080, all(put([152, 14], hinge, { size: 1.1 }), put([172, 18], mirrored(hinge), { size: 1.1 })), [182, 10]],
    [10190, all(put([206, 16], bolt([0, 0, 0], [0, 0, 20])), put([214, 18], bolt([0, 0, 0], [0, 0, 20]))), [220, 22]],
    [
      10100,
      put(
        [224, 44],
        sheet(
          rear,
          half(
            (sign) =>
              `0,1365 ${430 * sign},1350^40 ${590 * sign},1090^20 ${540 * sign},1080^10 ${400 * sign},1310^40 0,1322`,
          ),
          { tone: 'cloth', depth: [-30, 0, 0] },
        ),
        { size: 0.72 },
      ),
      [216, 66],
    ],
    [
      10090,
      put(
        [216, 98],
        sheet(
          rear,
          half((sign) => `0,1030 ${590 * sign},1020^30 ${560 * sign},690^50 0,680`),
          {
            tone: 'cloth',
            depth: [-36, 0, 0],
            rings: [half((sign) => `0,760 ${110 * sign},760^14 ${110 * sign},715^14 0,715`)],
            lines: ['-585,940 0,950 585,940'],
          },
        ),
        { size: 0.86 },
      ),
      [204, 126],
    ],
    [10200, all(put([184, 82], clip([0, 0, 0], [-10, 0, 0])), put([186, 112], clip([0, 0, 0], [-10, 0, 0])))],
    [
      10050,
      put(
        [176, 130],
        sheet(across(4200), '-60,80^10 60,80^10 60,0^10 -60,0^10', {
          tone: 'steel',
          depth: [-50, 0, 0],
          rings: ['-16,80! 16,80! 12,40 -12,40'],
        }),
        { size: 1.2 },
      ),
      [166, 142],
    ],
    [
      10060,
      put(
        [112, 148],
        sheet(across(4230), '-300,50^14 300,50^14 290,0^14 -290,0^14', {
          depth: [-40, 0, 0],
          lines: ['-290,20 290,20'],
        }),
      ),
      [88, 158],
    ],
    [
      10160,
      all(
        put([140, 144], sheet(across(4230), '-40,20^6 40,20^6 40,0^6 -40,0^6', { tone: 'lamp', depth: [-30, 0, 0] }), {
          size: 1.3,
        }),
        put([152, 148], sheet(across(4230), '-40,20^6 40,20^6 40,0^6 -40,0^6', { tone: 'lamp', depth: [-30, 0, 0] }), {
          size: 1.3,
        }),
      ),
      [144, 156],
    ],
    [
      10110,
      put(
        [28, 84],
        all(
          turned([0, 0, 0], [1, 0, 0], '50,-60 50,0 16,0 16,60', { tone: 'black' }),
          sheet((y, z) => [-10, y, z], '-80,60^14 80,60^14 60,-50^14 -60,-50^14', {
            tone: 'steel',
            depth: [-14, 0, 0],
          }),
        ),
      ),
      [10, 98],
    ],
    [
      10120,
      put(
        [36, 112],
        all(
          beam('20,0,0 30,-140,20 20,-300,30', 20, 16, { tone: 'black' }),
          turned([0, 0, 0], [1, 0, 0], '26,0 26,30', { tone: 'black' }),
        ),
      ),
      [16, 120],
    ],
    [10130, put([62, 118], beam('0,0,0 8,-170,14 0,-340,20', 10, 18, { tone: 'rubber' })), [58, 126]],
    [
      10140,
      put([66, 86], turned([0, 0, 0], [1, 0, 0], '46,0 46,12 36,14:paint 18,15:steel', { tone: 'steel' })),
      [56, 96],
    ],
    [
      10150,
      put(
        [34, 138],
        all(
          ...lettering.map((letter, index) =>
            moved([0, index * 60, 0], sheet(across(0), letter, { tone: 'steel', depth: [-6, 0, 0], pen: 0.16 })),
          ),
        ),
      ),
      [20, 148],
    ],
    [
      10070,
      put(
        [232, 142],
        all(
          beam('0,0,0 0,170,90', 12, 12),
          beam('0,170,90 0,380,200', 24, 24, { tone: 'black' }),
          turned([0, 0, 0], [1, 0, 0], '16,-10 16,10'),
          turned([0, 380, 200], [1, 0, 0], '16,-10 16,10'),
        ),
      ),
      [216, 158],
    ],
    [10180, all(put([190, 148], plug([0, 0, 0], [10, 0, 0])), put([198, 152], plug([0, 0, 0], [10, 0, 0])))],
  ],
}
