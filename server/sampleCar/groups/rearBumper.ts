/*
 * Describes the rear bumper and lamp group as a parts table and matching drawing entries. The
 * shared outlines and shapes come first because the group literal reads these constants while the
 * module loads, and a later declaration would throw. Most shapes are moved to their own spot with
 * put, but the cover and the clips above its upper edge stay in car coordinates and so keep their
 * true position relative to each other. Each table row has exactly one drawing entry, found by
 * part number.
 */
import { across, rear } from '../body.ts'
import { clip, bolt } from '../drawing/fixings.ts'
import { all, beam, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { half } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * Half of the cover outline in y and height, from the top centre out to 845 and back along the
 * bottom to the centre. The shading of 11010 repeats the lower corners as literals (840,262, then
 * 600,236 and 0,230, with their negatives), and its crease lines end at 845,520 on the side edge.
 * A change to this outline does not reach them, so they have to be edited along with it.
 */
const cover = half(
  (sign) =>
    `0,628 ${560 * sign},634^20 ${690 * sign},640 ${845 * sign},640^24 ${845 * sign},430 ${840 * sign},262^50 ${600 * sign},236 0,230`,
)
/**
 * Lies wholly on the negative y side, from -690 to -845, and is not passed through half, so it
 * describes a single lamp. Its lowest point is at height 700, which leaves 60 above the cover's
 * top corner at 640. The bulb holder drawn for 11070 has its own smaller outline, from -700 to
 * -820, that has to be adjusted separately.
 */
const lampOutline = '-690,965^20 -690,720^24 -845,700^16 -835,820 -800,960^20'

/**
 * The lines, shine and rings are literals fitted to the outline above. The slanted outer edge runs
 * from -835,820 to -800,960, so at height 868 it stands at -823, and the upper divider stops just
 * short of it at -822. Moving an outline corner would leave such details hanging outside the lamp
 * or floating within it. The negative x depth gives the lamp its thickness towards the front of
 * the car, since x grows to the rear.
 */
const tailLamp: Shape = sheet(rear, lampOutline, {
  tone: 'red',
  depth: [-70, 0, 0],
  lines: ['-692,880 -822,868', '-692,800 -838,788'],
  shine: ['-700,870! -820,858! -835,800! -700,810!'],
  rings: ['-702,950^12 -702,892^12 -808,882^12 -795,948^12'],
})

/**
 * The axis points along x, and the second number of each pair climbs from -40 to 8. The tag
 * changes from black to paint at 0, exactly where the first number steps from 16 to 19, so the
 * wider front is the painted part. The 11120 entry places this one shape twice, at size 1.7, and
 * an edit here alters both copies.
 */
const sensor: Shape = turned([4290, -500, 480], [1, 0, 0], '8,-40:black 16,-20:black 16,0:black 19,0:paint 19,8:paint')

/**
 * The beam and the foam absorber are bent by the same parabola. The beam's x is 4180 at the
 * centre, 4160 at y 290 and 4100 at 580; the absorber starts from 4240 and ends at 4160 for y 560.
 * The divisor has to equal the outermost y, or the ends no longer sit 80 back. The sill protector
 * uses a flat surface at height 640 whose outline pairs are y and then x. The clips and the beam
 * bolts have no closing position, and 11190 has a position but no shape. The cover's note names
 * 11100 and 11110, so renumbering those means editing it too.
 */
export const rearBumper: CarGroup = {
  key: 11,
  english: 'Rear bumper and rear lamps',
  german: 'Stoßfänger hinten und Heckleuchten',
  zones: ['12-1', '15-1'],
  view: { turn: -62, rise: 17, scale: 0.078, centre: [4200, 0, 450], paper: [166, 108] },
  parts: catalogue(`
    11010 | Rear bumper cover        | Stoßfängerverkleidung hinten | plastic | 346.00 | 1.4 | paint 98, refit 1.0, includes 11100 11110
    11020 | Rear diffuser            | Diffusor                    | plastic    |  92.00 | 0.3 |
    11030 | Energy absorber          | Pralldämpfer                | other      |  52.40 | 0.3 |
    11040 | Bumper beam              | Querträger hinten           | hardSteel  | 168.00 | 0.7 | refit 0.6, paint 18
    11050 | Bumper side bracket      | Seitenhalter Stoßfänger     | plastic    |  16.80 | 0.2 | pair
    11060 | Rear lamp                | Heckleuchte                 | brakeLight | 186.00 | 0.3 | pair, refit 0.2, electric
    11070 | Rear lamp bulb holder    | Lampenträger                | other      |  34.20 | 0.2 | pair, electric
    11080 | Rear panel               | Heckblech                   | steel      | 238.00 | 7.4 | paint 64, welded
    11090 | Rear longitudinal member | Längsträger hinten          | hardSteel  | 298.00 | 12.6 | pair, paint 18, welded
    11100 | Reflector                | Rückstrahler                | brakeLight |  13.90 | 0.1 | pair
    11110 | Towing eye cap           | Kappe Abschleppöse          | plastic    |   9.40 | 0.1 | paint 1
    11120 | Parking sensor           | Parksensor                  | plastic    |  86.20 | 0.2 | pair, paint 1, electric
    11130 | Tailpipe trim            | Endrohrblende               | steel      |  44.00 | 0.2 |
    11140 | Tow bar                  | Anhängekupplung             | steel      | 486.00 | 3.2 | noPrice
    11150 | Loading sill protector   | Ladekantenschutz            | plastic    |  58.00 | 0.2 |
    11160 | Wiring harness, bumper   | Leitungssatz Stoßfänger     | other      |  84.00 | 0.5 | electric
    11170 | Beam bolt                | Schraube Querträger         | steel      |   2.10 | 0   | several
    11180 | Bumper clip              | Spreizniet                  | plastic    |   0.85 | 0   | several
    11190 | Paint set for plastics   | Lacksatz Kunststoff         | other      |  46.00 | 0   | set
  `),
  drawn: [
    [
      11090,
      put([26, 78], beam('3200,-480,360 3700,-490,420 4150,-490,430', 80, 110, { tone: 'steel', lines: 1 })),
      [8, 50],
    ],
    [
      11080,
      put(
        [70, 32],
        sheet(
          across(4080),
          half((sign) => `0,640^20 ${620 * sign},660^30 ${700 * sign},560^30 ${640 * sign},330^30 0,320`),
          {
            tone: 'steel',
            depth: [-60, 0, 0],
            rings: [
              '-70,620^10 70,620^10 70,560^10 -70,560^10',
              '-560,520^30 -400,520^30 -400,420^30 -560,420^30',
              '560,520^30 400,520^30 400,420^30 560,420^30',
            ],
            lines: ['-660,610 0,596 660,610'],
          },
        ),
      ),
      [26, 10],
    ],
    [
      11040,
      put(
        [92, 62],
        beam(
          [-580, -290, 0, 290, 580].map((y) => [4180 - 80 * (y / 580) ** 2, y, 480]),
          56,
          100,
          { tone: 'steel', lines: 1 },
        ),
      ),
      [124, 40],
    ],
    [11170, all(put([46, 88], bolt([0, 0, 0], [10, 0, 0])), put([136, 54], bolt([0, 0, 0], [10, 0, 0])))],
    [
      11140,
      put(
        [50, 132],
        all(
          beam('4100,-420,400 4100,420,400', 60, 60, { tone: 'black' }),
          beam('4110,0,370 4200,0,300 4300,0,300 4320,0,380', 36, 36, { tone: 'steel', up: [0, 1, 0] }),
          turned([4320, 0, 380], [0, 0, 1], '18,0 25,14 30,30 25,46 14,54'),
        ),
        { size: 0.9 },
      ),
      [18, 148],
    ],
    [
      11030,
      put(
        [110, 80],
        beam(
          [-560, -280, 0, 280, 560].map((y) => [4240 - 80 * (y / 560) ** 2, y, 480]),
          46,
          84,
          { tone: 'foam' },
        ),
      ),
      [60, 90],
    ],
    [
      11160,
      put([170, 80], strip(rear, '-640,560 -450,500 -280,580 -90,530 90,580 280,530 450,580 640,520', 12, 'black')),
      [150, 70],
    ],
    [
      11050,
      all(
        put([100, 108], sheet(rear, '845,650^8 560,660^8 560,625^8 845,612^8', { tone: 'black', depth: [-30, 0, 0] })),
        put(
          [240, 92],
          sheet(rear, '-845,650^8 -560,660^8 -560,625^8 -845,612^8', { tone: 'black', depth: [-30, 0, 0] }),
        ),
      ),
      [82, 116],
    ],
    [
      11010,
      sheet(rear, cover, {
        depth: [-26, 0, 0],
        lines: ['-845,520 -560,540 0,545 560,540 845,520', '-835,330 -560,300 0,296 560,300 835,330'],
        shade: ['-835,330 -560,300 0,296 560,300 835,330! 840,262^50 600,236 0,230 -600,236 -840,262^50'],
        rings: [half((sign) => `0,500 ${290 * sign},500^14 ${280 * sign},372^14 0,372`)],
      }),
      [176, 134],
    ],
    [
      11180,
      all(clip([4230, 300, 640], [0, 0, 190]), clip([4240, 0, 640], [0, 0, 190]), clip([4230, -300, 640], [0, 0, 190])),
    ],
    [
      11150,
      put(
        [168, 52],
        sheet(
          (y, x) => [x, y, 640],
          half((sign) => `0,4090 ${480 * sign},4080^14 ${490 * sign},4180^14 0,4200`),
          { tone: 'black', depth: [0, 0, -14], fine: ['-470,4110 0,4120 470,4110', '-470,4140 0,4150 470,4140'] },
        ),
      ),
      [172, 62],
    ],
    [
      11020,
      put(
        [190, 148],
        sheet(
          rear,
          half((sign) => `0,300 ${480 * sign},300^16 ${560 * sign},215^20 ${300 * sign},190 0,186`),
          {
            tone: 'black',
            depth: [-30, 0, 0],
            lines: ['-300,296 -330,196', '-100,298 -110,190', '100,298 110,190', '300,296 330,196'],
          },
        ),
      ),
      [206, 158],
    ],
    [
      11130,
      put([236, 134], turned([0, 0, 0], [1, 0, 0], '34,-110 38,-90 44,0 38,0:gap', { tone: 'steel' }), { size: 1.2 }),
      [228, 146],
    ],
    [
      11100,
      all(
        put(
          [146, 142],
          sheet(rear, '-600,330^8 -760,338^8 -760,308^8 -600,300^8', { tone: 'red', depth: [-16, 0, 0] }),
        ),
        put([108, 132], sheet(rear, '600,330^8 760,338^8 760,308^8 600,300^8', { tone: 'red', depth: [-16, 0, 0] })),
      ),
      [128, 152],
    ],
    [
      11110,
      put([102, 146], sheet(rear, '300,480^8 250,482^8 250,434^8 300,432^8', { depth: [-14, 0, 0] }), { size: 1.3 }),
      [88, 156],
    ],
    [11120, all(put([236, 112], sensor, { size: 1.7 }), put([226, 118], sensor, { size: 1.7 })), [228, 122]],
    [11060, put([218, 34], tailLamp, { size: 1.35 }), [228, 54]],
    [
      11070,
      put(
        [196, 26],
        all(
          sheet(rear, '-700,950^12 -700,740^12 -820,730^12 -800,945^12', { tone: 'black', depth: [-20, 0, 0] }),
          ...[900, 840, 780].map((z) =>
            turned([4060, -760, z], [1, 0, 0], '12,0 12,16:lamp 8,26:lamp', { tone: 'black' }),
          ),
        ),
      ),
      [170, 12],
    ],
    [11190, undefined, [22, 112]],
  ],
}
