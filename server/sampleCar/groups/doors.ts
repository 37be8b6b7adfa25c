/*
 * Builds the two door groups, each a parts table plus a list of drawings that refer to its rows by
 * number. Shapes that both doors need are made once in the front door's coordinates, and the rear
 * group can shift them back along x before placing them. `put` gives a shape its spot on the page;
 * the door panel itself goes without it. The groups are built while the module loads, so the
 * shared constants must stand above them.
 */
import { side, upright } from '../body.ts'
import { bolt, clip } from '../drawing/fixings.ts'
import { all, beam, moved, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { sidePanels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/** Both doors of a side are built alike; `back` is how far the things inside the rear door lie behind those of the front one. */
const inner = upright(-760)

/**
 * Modelled at height 0 and then moved, so one drawing serves the upper and lower hinge of both
 * doors. The leaves lie in the planes -700 and -740, with the pin between them at -720. The pin is
 * 80 long and starts at -5, so it sticks out 5 past the leaves at either end. `hinge(1000, 460)`
 * has its leaves at x 2270 to 2372 and height 460 to 530.
 */
const hinge = (back: number, height: number): Shape =>
  moved(
    [back, 0, height],
    sheet(upright(-700), '1270,70^6 1310,70^6 1310,0^6 1270,0^6', { tone: 'steel', depth: [0, 50, 0] }),
    turned([1322, -720, -5], [0, 0, 1], '12,0 12,80'),
    sheet(upright(-740), '1322,70^6 1372,66^6 1372,4^6 1322,0^6', {
      tone: 'steel',
      depth: [0, 10, 0],
      rings: ['1345,45 1355,35 1345,25 1335,35'],
    }),
  )

/**
 * Takes no height, unlike `hinge`, because its level is written into the points: the arm runs at
 * 650 and the black box spans 620 to 680. That is between the lower hinge, ending at 530, and the
 * upper one, starting at 760. New hinge heights in the groups do not carry over to it.
 */
const checkStrap = (back: number): Shape =>
  moved(
    [back, 0, 0],
    beam('1230,-690,650 1300,-700,650 1420,-705,650', 8, 26),
    sheet(upright(-712), '1320,680^6 1372,680^6 1372,620^6 1320,620^6', { tone: 'black', depth: [0, 20, 0] }),
  )

/**
 * Stands at the front door's position, x 2100 to 2310. The rear door moves it by 700 and lifts it
 * by 40, so its highest point goes from 822 to 862. An edit here changes both doors, and the
 * `fine` line must be moved along with the outline because its points are absolute too.
 */
const handle: Shape = sheet(
  upright(-900),
  '2100,800^26 2160,818 2250,822 2310,806^24 2300,776^20 2250,790 2160,786 2110,772^16',
  {
    depth: [0, 30, 0],
    fine: ['2120,794 2200,806 2296,796'],
  },
)

/**
 * A black case and a steel plate that overlap between x 2310 and 2330. The case's line at height
 * 780 stops at x 2328, exactly at the lower inner corner of the plate's notch, so the two must be
 * edited together. The rear door uses the same lock moved by 700, at x 2920 to 3045, without a
 * lift.
 */
const lock: Shape = all(
  sheet(inner, '2220,860^8 2330,860^8 2330,760^8 2290,690^10 2220,700^8', {
    tone: 'black',
    depth: [0, 46, 0],
    rings: ['2240,840^6 2280,840^6 2280,800^6 2240,800^6'],
    lines: ['2225,780! 2328,780!'],
  }),
  sheet(inner, '2310,850^6 2345,850^6 2345,720^6 2310,720^6', {
    depth: [0, 8, 0],
    tone: 'steel',
    lines: ['2345,800! 2328,800! 2328,780! 2345,780!'],
  }),
)

/**
 * One regulator rail with its black slider; `x` is the rail's centre at the top. The foot sits 5
 * farther back: for 1645 the rail runs from 1625 to 1665 at height 990 and from 1630 to 1670 at
 * 405. The slider is centred on `x + 2` to follow that lean. The strip drawn with the rails has
 * literal points, so it must be shifted by hand when a rail moves.
 */
const rail = (x: number): Shape =>
  all(
    sheet(inner, `${x - 20},990^8 ${x + 20},990^8 ${x + 25},405^8 ${x - 15},405^8`, {
      tone: 'steel',
      depth: [0, 12, 0],
      lines: [`${x - 2},970 ${x + 6},425`],
    }),
    sheet(inner, `${x - 38},765^8 ${x + 42},765^8 ${x + 42},715^8 ${x - 38},715^8`, {
      tone: 'black',
      depth: [0, 16, 0],
    }),
  )

/**
 * The slanted axis has length 1, since 0.36 + 0.64 = 1, so the cylinder's reach of 118 ends near x
 * 1709 and height 506. The disc points outwards along negative y, from -760 to -800. Both doors
 * use the shape without `moved`, so in the rear group it keeps front door coordinates and gets its
 * page position from `put`.
 */
const motor: Shape = all(
  turned([1780, -775, 600], [-0.6, 0, -0.8], '24,0 24,110 16,118', { tone: 'steel' }),
  turned([1820, -760, 640], [0, -1, 0], '52,0 52,30 30,30 30,40', { tone: 'black' }),
)

/**
 * The profile pairs a radius with a distance outwards from -760: it widens from 60 to 82, keeps
 * that rim up to 28, then ends at radius 26 on 22, which leaves the middle 6 below the rim. The
 * rear door moves the centre from x 1590 to 2490 and draws it at size 0.9.
 */
const speaker: Shape = turned([1590, -760, 500], [0, -1, 0], '60,0 82,20 82,28 66,28:gap 26,22:rubber', {
  tone: 'black',
})

/**
 * Shared by the mirror housing 5190 and the cap 5200, which differ in depth, 90 against 60, so
 * their edges keep matching when it changes. The glass has no such constant: its four points stand
 * in the housing's `rings` and again as the outline of 5210, and must be edited in both places.
 */
const mirrorHead = '1300,1010^45 1330,1130^45 1490,1140^40 1510,990^40'

/**
 * The numbers in `parts` and `drawn` are matched by hand, and the two lists are ordered
 * differently. Row 5230 has no drawing and names 5010 through `like`. The panel cuts its opening
 * from `sidePanels.frontWindow`, but the glass 5030 has a literal outline, so a new opening means
 * changing both. The lower crease at about 430 is also written twice, in `lines` and as the upper
 * edge of `shade`. Entries without a third element, such as 5120, give no label position.
 */
export const frontDoor: CarGroup = {
  key: 5,
  english: 'Front door',
  german: 'Tür vorn',
  zones: ['6-1'],
  view: { turn: 28, rise: 16, scale: 0.066, centre: [1840, -700, 850], paper: [126, 84] },
  parts: catalogue(`
    5010 | Front door            | Tür vorn               | steel   | 612.00 | 2.6 | pair, paint 118, refit 1.2
    5020 | Door seal             | Türdichtung            | other   |  58.40 | 0.4 | pair
    5030 | Front door window     | Türscheibe vorn        | glass   | 148.00 | 0.9 | pair, refit 0.8
    5040 | Window guide          | Fensterführung         | other   |  46.20 | 0.6 | pair
    5050 | Waist strip, outer    | Schachtleiste außen    | plastic |  39.90 | 0.2 | pair
    5060 | Door moulding         | Türschutzleiste        | plastic |  64.50 | 0.2 | pair, paint 8, finished
    5070 | Door handle           | Türgriff               | plastic |  72.30 | 0.5 | pair, paint 2, refit 0.4
    5080 | Lock cylinder cap     | Kappe Schließzylinder  | plastic |  11.80 | 0.1 | pair, paint 1
    5090 | Door lock             | Türschloss             | steel   | 118.00 | 0.8 | pair, refit 0.7
    5100 | Door hinge, upper     | Türscharnier oben      | steel   |  31.50 | 0.6 | pair, paint 2
    5110 | Door hinge, lower     | Türscharnier unten     | steel   |  31.50 | 0.6 | pair, paint 2
    5120 | Door check strap      | Türfeststeller         | steel   |  27.40 | 0.4 | pair
    5130 | Hinge bolt            | Scharnierschraube      | steel   |   1.90 | 0   | pair, several
    5140 | Window regulator      | Fensterheber           | steel   | 164.00 | 1.2 | pair
    5150 | Window motor          | Fensterhebermotor      | other   | 121.00 | 0.9 | pair, electric
    5160 | Door trim panel       | Türverkleidung         | trim    | 286.00 | 0.4 | pair, refit 0.4
    5170 | Loudspeaker           | Lautsprecher           | other   |  54.00 | 0.3 | pair, electric
    5180 | Trim clip             | Clip Türverkleidung    | plastic |   0.65 | 0   | pair, several
    5190 | Exterior mirror       | Außenspiegel           | plastic | 239.00 | 0.5 | pair, refit 0.4, includes 5200 5210
    5200 | Mirror cap            | Spiegelkappe           | plastic |  46.80 | 0.2 | pair, paint 6
    5210 | Mirror glass          | Spiegelglas            | glass   |  38.20 | 0.1 | pair
    5220 | Mirror indicator      | Blinkleuchte Spiegel   | other   |  29.60 | 0.3 | pair, electric
    5230 | Outer door skin       | Türaußenblech          | steel   | 268.00 | 5.8 | pair, paint 86, like 5010, otherSeries
  `),
  drawn: [
    [
      5020,
      put(
        [113, 71],
        strip(
          side,
          '1380,345^60 1366,965^50 1512,1100 1898,1342^60 2262,1385^40 2306,1000 2310,335^60',
          26,
          'rubber',
          true,
        ),
      ),
      [82, 26],
    ],
    [
      5010,
      sheet(side, sidePanels.frontDoor, {
        holes: [sidePanels.frontWindow],
        depth: [0, 50, 0],
        lines: ['1330,868 1800,886 2340,905', '1338,430 1800,408 2341,430'],
        shade: ['1338,430 1800,408 2341,430! 2342,300^30 1336,300^30'],
        rings: ['2150,800^14 2290,806^14 2290,760^14 2150,755^14'],
      }),
      [142, 146],
    ],
    [
      5030,
      put(
        [204, 36],
        sheet(side, '1402,930^10 1555,1108 1905,1332^40 2222,1362^25 2270,930^10', {
          tone: 'glass',
          depth: [0, 6, 0],
          shine: ['1640,950! 1880,1280! 1950,1290! 1740,950!'],
        }),
        { guide: true },
      ),
      [226, 16],
    ],
    [
      5040,
      put([162, 26], strip(side, '1420,1000 1560,1112 1905,1328 2218,1358^20 2258,1032 2264,760', 22, 'rubber')),
      [186, 4],
    ],
    [
      5050,
      put(
        [206, 69],
        sheet(side, '1385,1000^6 2285,1045^6 2285,1015^6 1385,968^6', {
          tone: 'black',
          depth: [0, 14, 0],
          fine: ['1390,985 2283,1030'],
        }),
        { guide: true },
      ),
      [236, 62],
    ],
    [5070, put([199, 91], handle, { size: 1.5, guide: true }), [204, 79]],
    [
      5080,
      put(
        [220, 95],
        sheet(upright(-900), '2100,800^14 2150,804^14 2150,768^14 2100,764^14', {
          depth: [0, 26, 0],
          fine: ['2110,784 2140,786'],
        }),
        { size: 1.6 },
      ),
      [230, 94],
    ],
    [
      5060,
      put(
        [204, 117],
        sheet(side, '1360,470^14 2335,478^14 2335,405^14 1360,395^14', {
          depth: [0, 20, 0],
          lines: ['1362,440 2333,448'],
        }),
        { guide: true },
      ),
      [212, 125],
    ],
    [5090, put([188, 142], lock, { size: 1.3 }), [200, 146]],
    [
      5140,
      put(
        [62, 36],
        all(
          strip(inner, '1650,420 1640,700 1660,960 1990,980 2010,700 2000,430 1820,640 1650,420', 9, 'black'),
          rail(1645),
          rail(2000),
        ),
        { guide: true },
      ),
      [70, 8],
    ],
    [5150, put([34, 46], motor, { size: 1.2 }), [10, 30]],
    [
      5160,
      put(
        [40, 108],
        sheet(inner, '1390,400^70 1380,990^20 1800,1010 2290,1045^30 2300,380^70', {
          tone: 'cloth',
          depth: [0, 34, 0],
          rings: [
            '1500,800^40 1800,830 2230,840^40 2200,720^30 1850,690 1500,690^30',
            '1430,560^40 1750,590^40 1740,430^30 1440,430^30',
          ],
          shade: ['1500,800^40 1800,830 2230,840^40 2200,720^30 1850,690 1500,690^30'],
          lines: ['1386,900 1800,925 2296,955'],
        }),
        { guide: true },
      ),
      [14, 142],
    ],
    [5170, put([62, 148], speaker), [72, 154]],
    [
      5180,
      all(put([74, 88], clip([1400, -700, 480], [-20, -5, 0])), put([76, 118], clip([1400, -700, 480], [-20, -5, 0]))),
    ],
    [5100, put([90, 92], hinge(0, 760), { size: 1.3 }), [58, 70]],
    [5120, put([90, 106], checkStrap(0), { size: 1.1 })],
    [5110, put([91, 120], hinge(0, 460), { size: 1.3 }), [84, 138]],
    [5130, all(put([80, 95], bolt([0, 0, 0], [-30, -25, 0])), put([81, 123], bolt([0, 0, 0], [-30, -25, 0])))],
    [
      5190,
      put(
        [222, 150],
        all(
          sheet(upright(-870), '1370,960^10 1480,1060^10 1500,955^10', { tone: 'black', depth: [0, 20, 0] }),
          sheet(upright(-1010), mirrorHead, {
            tone: 'black',
            depth: [0, 90, 0],
            rings: ['1322,1020^30 1345,1112^30 1475,1120^26 1490,1005^26'],
          }),
        ),
      ),
      [210, 163],
    ],
    [
      5200,
      put(
        [243, 136],
        sheet(upright(-1010), mirrorHead, { depth: [0, 60, 0], lines: ['1318,1060 1400,1075 1502,1065'] }),
      ),
      [242, 122],
    ],
    [
      5210,
      put(
        [246, 154],
        sheet(upright(-1010), '1322,1020^30 1345,1112^30 1475,1120^26 1490,1005^26', {
          tone: 'glass',
          depth: [0, 6, 0],
          shine: ['1380,1015! 1420,1110! 1440,1110! 1405,1015!'],
        }),
      ),
      [242, 163],
    ],
    [
      5220,
      put(
        [168, 150],
        sheet(upright(-1010), '1300,1040^8 1500,1055^8 1502,1035^8 1305,1018^8', { tone: 'amber', depth: [0, 12, 0] }),
      ),
      [152, 156],
    ],
  ],
}

/**
 * The view turns by -28 instead of 28 and the page layout is swapped: window and mouldings stand
 * on the left, trim, regulator and motor on the right, and the clips point the other way in x.
 * Borrowed shapes have different offsets, so no common one can replace them: 1000 for hinges and
 * strap, 900 for the speaker, 700 for handle and lock. The regulator strip is written out 800
 * behind the front one. The window is row 6230, listed between 6020 and 6040, and its drawing uses
 * that number.
 */
export const rearDoor: CarGroup = {
  key: 6,
  english: 'Rear door',
  german: 'Tür hinten',
  zones: ['7-1'],
  view: { turn: -28, rise: 16, scale: 0.068, centre: [2790, -700, 850], paper: [132, 86] },
  parts: catalogue(`
    6010 | Rear door             | Tür hinten             | steel   | 578.00 | 2.4 | pair, paint 104, refit 1.1
    6020 | Door seal             | Türdichtung            | other   |  56.10 | 0.4 | pair
    6230 | Rear door window      | Türscheibe hinten      | glass   | 132.00 | 0.9 | pair, refit 0.8
    6040 | Quarter window        | Dreieckscheibe         | glass   |  84.00 | 1.1 | pair
    6050 | Window guide          | Fensterführung         | other   |  44.70 | 0.6 | pair
    6060 | Waist strip, outer    | Schachtleiste außen    | plastic |  37.40 | 0.2 | pair
    6070 | Door moulding         | Türschutzleiste        | plastic |  59.80 | 0.2 | pair, paint 7
    6080 | Door handle           | Türgriff               | plastic |  68.90 | 0.4 | pair, paint 2, refit 0.4
    6090 | Door lock             | Türschloss             | steel   | 109.00 | 0.7 | pair, refit 0.6
    6100 | Door hinge, upper     | Türscharnier oben      | steel   |  29.80 | 0.6 | pair, paint 2
    6110 | Door hinge, lower     | Türscharnier unten     | steel   |  29.80 | 0.6 | pair, paint 2
    6120 | Door check strap      | Türfeststeller         | steel   |  26.30 | 0.4 | pair
    6130 | Hinge bolt            | Scharnierschraube      | steel   |   1.90 | 0   | pair, several
    6140 | Window regulator      | Fensterheber           | steel   | 152.00 | 1.1 | pair
    6150 | Window motor          | Fensterhebermotor      | other   | 121.00 | 0.8 | pair, electric
    6160 | Door trim panel       | Türverkleidung         | trim    | 264.00 | 0.4 | pair, refit 0.4
    6170 | Loudspeaker           | Lautsprecher           | other   |  46.00 | 0.3 | pair, electric
    6180 | Trim clip             | Clip Türverkleidung    | plastic |   0.65 | 0   | pair, several
    6190 | Outer door skin       | Türaußenblech          | steel   | 251.00 | 5.5 | pair, paint 78, like 6010, otherSeries
  `),
  drawn: [
    [
      6020,
      put(
        [146, 73],
        strip(
          side,
          '2395,340^50 2390,1000 2335,1380^45 2800,1384 3060,1325^50 3200,1070^40 3185,900 3105,700 3070,520 3050,340^30',
          26,
          'rubber',
          true,
        ),
      ),
      [160, 20],
    ],
    [
      6010,
      sheet(side, sidePanels.rearDoor, {
        holes: [sidePanels.rearWindow],
        depth: [0, 50, 0],
        lines: ['2347,905 2800,922 3222,938', '2350,430 2700,410 3092,420'],
        shade: ['2350,430 2700,410 3092,420! 3085,302^20 2350,300^30'],
        rings: ['3000,850^14 3140,856^14 3140,810^14 3000,805^14'],
      }),
      [112, 150],
    ],
    [
      6230,
      put(
        [62, 36],
        sheet(side, '2334,960^10 2296,1364^25 2780,1364^10 2900,1345^10 2910,960^10', {
          tone: 'glass',
          depth: [0, 6, 0],
          shine: ['2420,980! 2560,1350! 2620,1350! 2500,980!'],
        }),
        { guide: true },
      ),
      [30, 12],
    ],
    [
      6040,
      put(
        [96, 30],
        sheet(side, '2920,1060^10 2915,1340^10 3030,1316^30 3140,1086^25', { tone: 'glass', depth: [0, 6, 0] }),
      ),
      [78, 10],
    ],
    [
      6050,
      put([122, 28], strip(side, '2345,760 2348,1036 2312,1350^20 2780,1352 2905,1335^14 2912,800', 22, 'rubber')),
      [142, 6],
    ],
    [
      6060,
      put(
        [52, 66],
        sheet(side, '2350,1040^6 3150,1090^6 3150,1060^6 2350,1008^6', {
          tone: 'black',
          depth: [0, 14, 0],
          fine: ['2353,1025 3148,1075'],
        }),
        { guide: true },
      ),
      [20, 54],
    ],
    [6080, put([60, 90], moved([700, 0, 40], handle), { size: 1.5, guide: true }), [30, 80]],
    [
      6070,
      put(
        [52, 112],
        sheet(side, '2362,478^14 3080,484^14 3078,412^14 2362,405^14', {
          depth: [0, 20, 0],
          lines: ['2364,446 3078,452'],
        }),
        { guide: true },
      ),
      [20, 102],
    ],
    [6090, put([34, 140], moved([700, 0, 0], lock), { size: 1.3 }), [14, 156]],
    [
      6140,
      put(
        [204, 38],
        all(
          strip(inner, '2450,420 2440,700 2460,960 2790,980 2810,700 2800,430 2620,640 2450,420', 9, 'black'),
          rail(2445),
          rail(2800),
        ),
        { guide: true },
      ),
      [220, 10],
    ],
    [6150, put([236, 44], motor, { size: 1.2 }), [232, 56]],
    [
      6160,
      put(
        [214, 106],
        sheet(inner, '2390,400^60 2380,1020^20 2800,1040 3190,1075^30 3150,800 3080,560 3060,390^50', {
          tone: 'cloth',
          depth: [0, 34, 0],
          rings: [
            '2480,840^36 2800,870 3090,880^36 3060,760^30 2800,735 2480,730^30',
            '2430,590^36 2700,610^36 2690,450^30 2440,450^30',
          ],
          shade: ['2480,840^36 2800,870 3090,880^36 3060,760^30 2800,735 2480,730^30'],
          lines: ['2386,930 2800,955 3180,985'],
        }),
        { guide: true },
      ),
      [216, 146],
    ],
    [6170, put([196, 150], moved([900, 0, 0], speaker), { size: 0.9 }), [166, 158]],
    [
      6180,
      all(put([182, 86], clip([1400, -700, 480], [20, -5, 0])), put([180, 120], clip([1400, -700, 480], [20, -5, 0]))),
    ],
    [6100, put([88, 84], hinge(1000, 760), { size: 1.3 }), [66, 72]],
    [6120, put([88, 104], checkStrap(1000), { size: 1.1 })],
    [6110, put([88, 124], hinge(1000, 460), { size: 1.3 }), [70, 136]],
    [6130, all(put([76, 86], bolt([0, 0, 0], [-30, -25, 0])), put([76, 127], bolt([0, 0, 0], [-30, -25, 0])))],
  ],
}
