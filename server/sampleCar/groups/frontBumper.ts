/*
 * Describes the front bumper group as a parts table and a list of drawings keyed by the table's
 * part numbers. Outlines that belong to the body come from `frontPanels`; the cover has openings
 * cut with them, and other parts fill those openings with the same outlines. Symmetric pieces are
 * often written for one side and completed by `half` or `mirrored`, or computed from a row of y
 * values. `put` then moves a shape to its spot on the page, while the cover and the clips are
 * drawn without it and keep their own coordinates. All of it is built once, when the module loads.
 */
import { across, front, level } from '../body.ts'
import { bolt, clip } from '../drawing/fixings.ts'
import { all, beam, mirrored, put, sheet, strip, turned } from '../drawing/shapes.ts'
import { frontPanels, half, slats } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * A row has seven columns split by `|`, and the last `|` stays even where nothing follows, as in
 * 1040. Commas separate the flags in the seventh column, which is why `includes 1050 1130` puts a
 * space between its numbers. Rows 1190, 1200 and 1210, marked `several` or `set`, have 0 in the
 * sixth. The flag `pair` does not settle how a part is drawn: 1070 and 1100 use `mirrored`, 1110
 * and 1150 are placed twice, and 1060 shows a single side. The 21 numbers all come back in
 * `drawn`, so a new row needs an entry there to be seen.
 */
const parts = catalogue(`
  1010 | Front bumper cover      | Stoßfängerverkleidung vorn | plastic   | 389.00 | 1.6 | paint 105, refit 1.1, includes 1050 1130
  1020 | Front spoiler lip       | Frontspoiler               | plastic   |  78.40 | 0.3 | paint 18
  1030 | Radiator grille         | Kühlergrill                | plastic   | 142.00 | 0.5 | refit 0.4
  1040 | Badge, front            | Emblem vorn                | plastic   |  27.90 | 0.1 |
  1050 | Lower grille            | Lüftungsgitter             | plastic   |  46.20 | 0.2 |
  1060 | Fog lamp surround       | Blende Nebelscheinwerfer   | plastic   |  28.60 | 0.1 | pair
  1070 | Fog lamp                | Nebelscheinwerfer          | glass     |  87.50 | 0.4 | pair, electric
  1080 | Energy absorber         | Pralldämpfer               | other     |  64.30 | 0.3 |
  1090 | Bumper beam             | Querträger vorn            | aluminium | 212.00 | 0.8 | refit 0.7
  1100 | Crash box               | Deformationselement        | hardSteel |  73.80 | 0.9 | pair
  1110 | Bumper side bracket     | Seitenhalter Stoßfänger    | plastic   |  17.90 | 0.2 | pair
  1120 | Bumper centre guide     | Mittelführung Stoßfänger   | plastic   |  23.50 | 0.2 |
  1130 | Towing eye cap          | Kappe Abschleppöse         | plastic   |   9.40 | 0.1 | paint 1
  1140 | Number plate holder     | Kennzeichenhalter          | plastic   |  18.70 | 0.1 |
  1150 | Parking sensor          | Parksensor                 | plastic   |  86.20 | 0.2 | pair, paint 1, electric
  1160 | Bumper wiring harness   | Leitungssatz Stoßfänger    | other     |  97.00 | 0.6 | electric
  1170 | Distance radar          | Abstandsradar              | other     | 642.00 | 1.1 | option, electric
  1180 | Front undertray         | Unterfahrschutz vorn       | plastic   |  92.30 | 0.3 | refit 0.2
  1190 | Beam bolt               | Schraube Querträger        | steel     |   2.10 | 0   | several
  1200 | Bumper clip             | Spreizniet                 | plastic   |   0.85 | 0   | several
  1210 | Fastening set, bumper   | Befestigungssatz Stoßfänger | other    |  24.80 | 0   | set
`)

/**
 * `grille`, `intake` and `fogLamp` serve twice: as `holes` in the cover 1010 and as outlines of
 * the parts that fill them, 1030, 1050 and 1060. A change in the panels module therefore moves
 * opening and insert together. It does not move the details inside, such as the grille's inner
 * ring, the slat limits 518 and 642 or the hole in the fog lamp surround, which are literal
 * numbers here. `fogLamp` is a function of the side: the cover cuts both 1 and -1, while the
 * surround takes -1, the side where y is negative.
 */
const { bumper, grille, intake, fogLamp } = frontPanels

/**
 * Beam 1090 gets its curve from a square, which treats both sides alike: x is 330 at the centre,
 * about 379 at y 400 and 440 at 600. Absorber 1080 starts from 250, so it lies 80 ahead in the
 * middle. The crash box flange starts at 414 and is 6 deep, ending at 420 where the tube begins.
 * In the `half` callbacks y values carry `sign`, while points on the centre line have y 0 and need
 * none. Brackets and sensors call `put` twice because their two sides go to separate page
 * positions. Set 1210 has a label but `undefined` as its shape.
 */
export const frontBumper: CarGroup = {
  key: 1,
  english: 'Front bumper',
  german: 'Stoßfänger vorn',
  zones: ['1-1'],
  view: { turn: 62, rise: 17, scale: 0.078, centre: [150, 0, 470], paper: [92, 108] },
  parts,
  drawn: [
    [
      1180,
      put(
        [62, 28],
        sheet(
          level(210),
          half((sign) => `120,${300 * sign}^40 230,${640 * sign}^50 620,${600 * sign}^40 640,0`),
          {
            tone: 'black',
            depth: [0, 0, 18],
            rings: ['330,-420^20 330,-120^20 520,-120^20 520,-420^20', '330,420^20 330,120^20 520,120^20 520,420^20'],
            lines: ['200,-560 160,0 200,560'],
          },
        ),
      ),
      [8, 8],
    ],
    [
      1100,
      put(
        [226, 72],
        mirrored(
          sheet(across(420), '-560,560! -430,560! -430,440! -560,440!', { tone: 'steel', depth: [150, 0, 0] }),
          sheet(across(414), '-590,585^8 -400,585^8 -400,415^8 -590,415^8', {
            tone: 'steel',
            depth: [6, 0, 0],
            rings: ['-575,570^5 -560,570^5 -560,555^5 -575,555^5', '-430,445^5 -415,445^5 -415,430^5 -430,430^5'],
          }),
        ),
        { guide: false },
      ),
      [216, 88],
    ],
    [
      1090,
      put(
        [190, 42],
        beam(
          [-600, -400, -200, 0, 200, 400, 600].map((y) => [330 + 110 * (y / 600) ** 2, y, 500]),
          60,
          105,
          { tone: 'aluminium', lines: 1 },
        ),
      ),
      [206, 22],
    ],
    [1190, all(put([140, 28], bolt([0, 0, 0], [-10, 0, 0])), put([240, 58], bolt([0, 0, 0], [-10, 0, 0]))), [128, 16]],
    [
      1170,
      put(
        [122, 47],
        sheet(across(180), '-70,560^10 70,560^10 70,450^10 -70,450^10', {
          tone: 'black',
          depth: [46, 0, 0],
          rings: ['-52,545^8 52,545^8 52,465^8 -52,465^8'],
        }),
        { size: 1.15 },
      ),
      [128, 38],
    ],
    [
      1080,
      put(
        [170, 66],
        beam(
          [-560, -380, -190, 0, 190, 380, 560].map((y) => [250 + 110 * (y / 560) ** 2, y, 500]),
          50,
          85,
          { tone: 'foam' },
        ),
      ),
      [186, 78],
    ],
    [
      1160,
      put(
        [112, 72],
        strip(front, '700,590 520,520 380,600 180,560 0,600 -180,560 -380,600 -520,520 -700,590', 12, 'black'),
      ),
      [70, 58],
    ],
    [
      1120,
      put(
        [66, 70],
        sheet(front, '-260,700^10 260,700^10 240,655^10 -240,655^10', {
          tone: 'black',
          depth: [40, 0, 0],
          fine: ['-150,695 -150,660', '0,695 0,660', '150,695 150,660'],
        }),
      ),
      [24, 60],
    ],
    [
      1110,
      all(
        put(
          [178, 96],
          sheet(front, '-845,650^8 -560,678^8 -560,640^8 -845,612^8', {
            tone: 'black',
            depth: [30, 0, 0],
            fine: ['-780,650 -780,625', '-700,660 -700,635', '-620,668 -620,645'],
          }),
        ),
        put(
          [30, 84],
          sheet(front, '845,650^8 560,678^8 560,640^8 845,612^8', {
            tone: 'black',
            depth: [30, 0, 0],
            fine: ['780,650 780,625', '700,660 700,635'],
          }),
        ),
      ),
      [186, 106],
    ],
    [
      1010,
      sheet(front, bumper, {
        holes: [grille, intake, fogLamp(1), fogLamp(-1)],
        depth: [26, 0, 0],
        lines: ['-845,560 -560,585 -420,690', '845,560 560,585 420,690', '-820,300 -500,265 0,258 500,265 820,300'],
        shade: ['-820,300 -500,265 0,258 500,265 820,300! 845,262^50 620,232 0,225 -620,232 -845,262^50'],
      }),
      [120, 84],
    ],
    [
      1200,
      all(clip([150, 300, 705], [0, 0, 190]), clip([150, 0, 712], [0, 0, 190]), clip([150, -300, 705], [0, 0, 190])),
    ],
    [
      1070,
      put(
        [212, 116],
        mirrored(turned([200, -640, 400], [-1, 0, 0], '30,-60:black 46,0:black 50,10:black 50,16:lamp 34,22:glass')),
        { size: 1.25 },
      ),
      [224, 122],
    ],
    [
      1060,
      put(
        [186, 120],
        sheet(front, fogLamp(-1), {
          tone: 'black',
          depth: [34, 0, 0],
          holes: ['-600,432 -650,446 -700,432 -712,395 -690,352 -645,340 -600,352 -584,395'],
        }),
      ),
      [176, 134],
    ],
    [
      1030,
      put(
        [98, 150],
        sheet(front, grille, {
          tone: 'black',
          depth: [24, 0, 0],
          rings: [half((sign) => `0,642 ${355 * sign},633^24 ${312 * sign},524^24 0,518`)],
          lines: slats(518, 642, 4, () => 335),
        }),
      ),
      [132, 158],
    ],
    [
      1040,
      put([62, 138], turned([30, 0, 580], [-1, 0, 0], '52,0 52,14 42,16:paint 20,17:steel', { tone: 'steel' })),
      [44, 128],
    ],
    [
      1050,
      put([46, 154], sheet(front, intake, { tone: 'black', depth: [20, 0, 0], lines: slats(290, 425, 3, () => 400) }), {
        guide: false,
      }),
      [8, 140],
    ],
    [
      1020,
      put(
        [196, 150],
        sheet(
          front,
          half((sign) => `0,232 ${500 * sign},240 ${800 * sign},270^12 ${820 * sign},225^16 ${500 * sign},180 0,172`),
          { tone: 'black', depth: [30, 0, 0], lines: ['-800,245 -500,212 0,204 500,212 800,245'] },
        ),
      ),
      [176, 163],
    ],
    [
      1130,
      put([146, 139], sheet(front, '-300,480^8 -250,482^8 -250,434^8 -300,432^8', { depth: [14, 0, 0] }), {
        size: 1.3,
      }),
      [152, 139],
    ],
    [
      1140,
      put(
        [24, 122],
        sheet(
          front,
          half((sign) => `0,470 ${260 * sign},470^10 ${260 * sign},365^10 0,365`),
          {
            tone: 'black',
            depth: [16, 0, 0],
            rings: [half((sign) => `0,460 ${245 * sign},460^8 ${245 * sign},375^8 0,375`)],
          },
        ),
        { guide: false },
      ),
    ],
    [
      1150,
      all(
        put(
          [170, 110],
          turned([150, -500, 500], [-1, 0, 0], '8,-40:black 16,-20:black 16,0:black 19,0:paint 19,8:paint'),
          { size: 1.7 },
        ),
        put(
          [34, 100],
          turned([150, 500, 500], [-1, 0, 0], '8,-40:black 16,-20:black 16,0:black 19,0:paint 19,8:paint'),
          { size: 1.7 },
        ),
      ),
    ],
    [1210, undefined, [234, 134]],
  ],
}
