/*
 * Sets out the roof group: a parts table, and shapes for the panel, its bows, frame, rails, lining
 * and fittings. The large pieces are cut from the curved top and side surfaces, whereas small
 * fittings are modelled around a local origin and get their place on the sheet from put. Only the
 * roof panel itself is drawn without put, so it alone stays where the car coordinates and the view
 * centre place it. Table and drawing meet by part number, and all of it is computed once, at
 * import, so the bow helper must be declared before the group that calls it.
 */
import { level, railWidth, side, top, trace, upright } from '../body.ts'
import { bolt, clip } from '../drawing/fixings.ts'
import { all, beam, mirrored, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { half, topPanels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * Takes the front edge and the depth along the car, both in x, and spans a fixed 560 to either
 * side of the centre. The creases sit at 30 and 70 per cent of the width, so they keep their
 * proportions when a bow is made wider: the front bow with 1960 and 110 covers x 1960 to 2070 and
 * has its creases at 1993 and 2037. They stop at 556, 4 short of the ends, and pass through a
 * middle point at y 0. The negative z depth puts the thickness below the roof surface rather than
 * above it.
 */
const bow = (x: number, width: number): Shape =>
  sheet(top, `${x},-560^8 ${x + width},-560^8 ${x + width},560^8 ${x},560^8`, {
    tone: 'steel',
    depth: [0, 0, -26],
    lines: [
      `${x + width * 0.3},-556 ${x + width * 0.3},0 ${x + width * 0.3},556`,
      `${x + width * 0.7},-556 ${x + width * 0.7},0 ${x + width * 0.7},556`,
    ],
  })

/**
 * 8020 is tied to 8010 by its note and has no drawing entry, and 8190 has a position without a
 * shape. The inner frame is a closed band: one trace runs from 1900 to 3600 at height 1385, the
 * next returns from 3600 to 1900 at 1320. Run both in the same direction and the outline would
 * cross itself. The mirrored copy repeats that outline but leaves out the crease line, so a change
 * of shape has to be made twice. The mouldings follow railWidth with opposite signs. The airbag's
 * cylinder begins at x 1720, 20 past its strip's end.
 */
export const roof: CarGroup = {
  key: 8,
  english: 'Roof',
  german: 'Dach',
  zones: ['10-1'],
  view: { turn: 32, rise: 34, scale: 0.058, centre: [2750, 0, 1440], paper: [112, 54] },
  parts: catalogue(`
    8010 | Roof panel              | Dachblech                 | steel     | 512.00 | 16.0 | paint 210, welded
    8020 | Roof panel with sunroof | Dachblech Schiebedach     | steel     | 648.00 | 17.5 | paint 150, welded, like 8010, version
    8030 | Roof bow, front         | Dachspriegel vorn         | steel     |  64.00 |  2.4 | paint 8, welded
    8040 | Roof bow, centre        | Dachspriegel Mitte        | steel     |  58.00 |  2.2 | paint 8, welded
    8050 | Roof bow, rear          | Dachspriegel hinten       | steel     |  61.00 |  2.6 | paint 8, welded
    8060 | Roof frame, inner       | Dachrahmen innen          | hardSteel | 132.00 |  8.8 | pair, paint 22, welded
    8070 | Roof moulding           | Dachzierleiste            | plastic   |  38.40 |  0.2 | pair
    8080 | Roof rail               | Dachreling                | aluminium | 146.00 |  0.5 | pair, refit 0.4
    8090 | Aerial                  | Antenne                   | plastic   |  42.70 |  0.4 | paint 2, electric
    8100 | Aerial gasket           | Dichtung Antenne          | other     |   3.10 |  0   |
    8110 | Headliner               | Dachhimmel                | trim      | 312.00 |  2.9 | refit 2.4
    8120 | Sun visor               | Sonnenblende              | trim      |  39.20 |  0.1 | pair
    8130 | Interior light          | Innenleuchte              | other     |  28.60 |  0.1 | electric
    8140 | Grab handle             | Haltegriff                | trim      |  14.30 |  0.1 | pair
    8150 | Curtain airbag          | Kopfairbag                | highVoltage | 384.00 | 1.2 | pair, electric
    8160 | Sunroof glass           | Glasdeckel Schiebedach    | glass     | 389.00 |  0.8 |
    8170 | Rail bolt               | Schraube Dachreling       | steel     |   1.80 |  0   | several
    8180 | Headliner clip          | Clip Dachhimmel           | plastic   |   0.60 |  0   | several
    8190 | Sealant, roof           | Nahtabdichtung Dach       | other     |  16.50 |  0   | set
  `),
  drawn: [
    [
      8110,
      put(
        [140, 142],
        sheet(
          top,
          half((sign) => `1990,0 2010,${480 * sign}^50 2700,${520 * sign} 3500,${480 * sign}^50 3540,0`),
          {
            tone: 'cloth',
            depth: [0, 0, -30],
            rings: ['2060,-120^30 2060,120^30 2240,120^30 2240,-120^30'],
            fine: ['2300,-500 2280,0 2300,500', '2900,-510 2900,0 2900,510'],
          },
        ),
        { size: 0.86 },
      ),
      [84, 162],
    ],
    [8180, all(put([92, 126], clip([0, 0, 0], [0, 0, 20])), put([176, 122], clip([0, 0, 0], [0, 0, 20])))],
    [
      8060,
      all(
        put(
          [212, 100],
          mirrored(
            sheet(side, `${trace(1900, 3600, 10, (x) => [x, 1385])}! ${trace(3600, 1900, 10, (x) => [x, 1320])}!`, {
              tone: 'steel',
              depth: [0, 60, 0],
            }),
          ),
          { size: 0.9 },
        ),
        put(
          [52, 112],
          sheet(side, `${trace(1900, 3600, 10, (x) => [x, 1385])}! ${trace(3600, 1900, 10, (x) => [x, 1320])}!`, {
            tone: 'steel',
            depth: [0, 60, 0],
            lines: ['1920,1352 2700,1352 3580,1352'],
          }),
          { size: 0.9 },
        ),
      ),
      [14, 134],
    ],
    [8030, put([74, 84], bow(1960, 110)), [100, 106]],
    [8040, put([112, 90], bow(2600, 70)), [118, 112]],
    [8050, put([150, 92], bow(3400, 100)), [140, 112]],
    [
      8010,
      sheet(top, topPanels.roof, {
        depth: [0, 0, -20],
        lines: ['1960,-420 2700,-440 3600,-410', '1960,420 2700,440 3600,410'],
        shine: ['2100,-300! 3300,-300! 3300,-200! 2080,-180!'],
      }),
      [64, 16],
    ],
    [
      8160,
      put(
        [212, 32],
        sheet(
          top,
          half((sign) => `2080,0 2090,${360 * sign}^50 2700,${370 * sign}^50 2710,0`),
          { tone: 'glass', depth: [0, 0, -20], shine: ['2160,-250! 2640,-120! 2640,-30! 2160,-170!'] },
        ),
      ),
      [222, 14],
    ],
    [
      8070,
      all(
        put(
          [44, 80],
          strip(
            top,
            trace(1920, 3600, 8, (x) => [x, -railWidth(x)]),
            20,
            'black',
          ),
        ),
        put(
          [184, 64],
          strip(
            top,
            trace(1920, 3600, 8, (x) => [x, railWidth(x)]),
            20,
            'black',
          ),
        ),
      ),
      [8, 96],
    ],
    [
      8080,
      put([42, 44], beam('2000,0,0 2080,0,60 2700,0,72 3400,0,60 3480,0,0', 30, 26, { tone: 'aluminium' })),
      [12, 24],
    ],
    [8170, all(put([18, 70], bolt([0, 0, 0], [0, 0, 20])), put([70, 24], bolt([0, 0, 0], [0, 0, 20])))],
    [
      8090,
      put([160, 14], sheet(upright(0), '0,0^6 40,70 130,30 190,0^6', { depth: [0, 40, 0] }), { size: 1.2 }),
      [174, 6],
    ],
    [
      8100,
      put([186, 20], sheet(level(0), '0,0 30,26 180,30 190,0 180,-30 30,-26', { tone: 'rubber', depth: [0, 0, -8] }), {
        size: 1.1,
      }),
    ],
    [
      8120,
      put(
        [222, 128],
        sheet(upright(0), '0,0^30 400,30^30 400,-120^30 20,-140^30', {
          tone: 'cloth',
          depth: [0, 20, 0],
          rings: ['120,-10^12 290,0^12 290,-80^12 120,-84^12'],
        }),
      ),
      [214, 142],
    ],
    [
      8130,
      put(
        [236, 62],
        sheet(level(0), '0,0^20 180,0^20 180,110^20 0,110^20', {
          tone: 'lamp',
          depth: [0, 0, -30],
          lines: ['60,4 60,106', '120,4 120,106'],
        }),
      ),
      [226, 72],
    ],
    [8140, put([208, 156], strip(upright(0), '0,0 20,40 110,52 200,40 220,0', 24, 'cloth')), [222, 156]],
    [
      8150,
      put(
        [46, 148],
        all(
          strip(upright(0), '0,0 500,40 1100,40 1700,0', 44, 'cloth'),
          turned([1720, 0, -4], [1, 0, -0.1], '26,0 26,180 14,190', { tone: 'steel' }),
        ),
        { size: 0.86 },
      ),
      [14, 160],
    ],
    [8190, undefined, [232, 110]],
  ],
}
