/*
 * Describes the bonnet's construction group as data: a catalogue of its parts and a list of how
 * and where each is drawn. The two are tied together by the DVN alone. The shapes are functions
 * that get the group's view only when the sheet is drawn, so nothing is drawn while this module
 * loads. Smaller shapes that are used twice or are long to write stand above the group; the rest
 * are written in place. Most parts are put at a spot of their own around the bonnet, which itself
 * stays where its coordinates lead.
 */
import { top, upright, level } from '../body.ts'
import { bolt, clip, plug } from '../drawing/fixings.ts'
import { all, beam, mirrored, put, sheet, strip, turned, type Shape } from '../drawing/shapes.ts'
import { half, topPanels } from '../panels.ts'
import { catalogue, type CarGroup } from '../parts.ts'

/**
 * One hinge, made of two steel plates on neighbouring upright planes, at y -690 and -680, and a
 * turned piece beside them at y -695. It is written for one side only: part 3020 uses it once as
 * it stands and once through `mirrored`, both at size 1.5, so a change here alters both hinges.
 * The three pieces share the car's coordinates and lie around x 1080 to 1290; if one is shifted,
 * the others need the same shift to stay together.
 */
const hinge: Shape = all(
  sheet(upright(-690), '1130,960^8 1290,955^8 1290,930^8 1180,930^10 1130,940^8', { tone: 'steel', depth: [0, 10, 0] }),
  sheet(upright(-680), '1080,985^8 1230,1000^10 1240,950^10 1200,945^8 1180,972^8 1080,965^8', {
    tone: 'steel',
    depth: [0, 10, 0],
  }),
  turned([1220, -695, 960], [0, -1, 0], '14,0 14,22'),
)

/**
 * The arm leads from y 0 to y -330, and the turned piece stands at y 0 as well, so both have to
 * move together to stay joined. The blade is not included: it is part 3150, with its own number,
 * price and caption, and is put on the page separately. It therefore doesn't follow when the arm
 * is moved or resized here, and its place in `drawn` must be adapted by hand.
 */
const wiperArm: Shape = all(
  beam('1240,0,1000 1210,-200,1010 1200,-330,1012', 16, 14, { tone: 'black' }),
  turned([1245, 0, 985], [0, 0, 1], '20,0 20,34 14,38', { tone: 'black' }),
)

/**
 * Each entry of `drawn` is a DVN, a shape and a place for the caption, and either of the last two
 * may be absent: clips and hinge bolts have no caption, the warning label has a caption but no
 * shape. Places are for a page 170 high, which `sheetOf` pulls apart to 260, so a caption at y 85
 * ends up at 130, while x stays. A DVN in `drawn` that no group's catalogue lists makes `partAt`
 * throw. The number 3010 also stands in the table of outside work, so it must change there too.
 */
export const bonnet: CarGroup = {
  key: 3,
  english: 'Bonnet',
  german: 'Motorhaube',
  zones: ['3-1'],
  view: { turn: 58, rise: 34, scale: 0.066, centre: [720, 0, 900], paper: [126, 84] },
  parts: catalogue(`
    3010 | Bonnet                | Motorhaube               | aluminium | 428.00 | 0.9 | paint 165, refit 0.5
    3020 | Bonnet hinge          | Haubenscharnier          | steel     |  38.20 | 0.5 | pair, paint 2
    3030 | Bonnet lock           | Haubenschloss            | steel     |  46.10 | 0.4 |
    3040 | Safety catch          | Fanghaken                | steel     |  18.30 | 0.2 |
    3050 | Release cable         | Haubenzug                | other     |  21.40 | 0.7 |
    3060 | Gas spring            | Gasdruckfeder            | steel     |  29.90 | 0.1 |
    3070 | Insulation mat        | Dämmmatte                | trim      |  52.30 | 0.2 | refit 0.2
    3080 | Front seal            | Dichtung vorn            | other     |  19.10 | 0.1 |
    3090 | Rear seal             | Dichtung hinten          | other     |  22.70 | 0.1 |
    3100 | Washer jet            | Wischwasserdüse          | plastic   |  12.60 | 0.2 | pair
    3110 | Washer hose           | Wischwasserschlauch      | other     |   8.90 | 0.2 |
    3120 | Rubber buffer         | Gummipuffer              | other     |   3.40 | 0   | pair
    3130 | Cowl panel            | Wasserkastenabdeckung    | plastic   |  88.00 | 0.5 | refit 0.4
    3140 | Wiper arm             | Wischerarm               | steel     |  34.60 | 0.1 | pair
    3150 | Wiper blade           | Wischerblatt             | other     |  18.90 | 0   | pair
    3160 | Wiper linkage         | Wischergestänge          | steel     |  96.00 | 0.8 |
    3170 | Wiper motor           | Wischermotor             | other     | 142.00 | 0.9 | electric
    3180 | Hinge bolt            | Scharnierschraube        | steel     |   1.90 | 0   | pair, several
    3190 | Mat clip              | Clip Dämmmatte           | plastic   |   0.55 | 0   | several
    3200 | Warning label         | Warnaufkleber            | other     |   4.20 | 0.1 |
  `),
  drawn: [
    [
      3160,
      put(
        [226, 62],
        all(
          beam('1260,420,930 1250,100,940 1260,-280,930', 22, 18),
          beam('1230,380,950 1225,-200,950', 12, 10),
          turned([1250, 420, 930], [0, 0, 1], '18,0 18,70'),
          turned([1250, -280, 930], [0, 0, 1], '18,0 18,70'),
        ),
      ),
      [222, 82],
    ],
    [
      3170,
      put(
        [200, 96],
        all(
          turned([1250, 0, 900], [0.5, -1, 0], '48,0 48,90 30,94', { tone: 'steel' }),
          turned([1250, 0, 900], [0, 0, 1], '54,-20 54,24 14,24 14,50', { tone: 'black' }),
        ),
      ),
      [204, 108],
    ],
    [
      3130,
      put(
        [196, 38],
        sheet(
          top,
          half(
            (sign) => `1215,0 1240,${500 * sign} 1290,${690 * sign}^20 1390,${660 * sign}^20 1340,${450 * sign} 1320,0`,
          ),
          {
            tone: 'black',
            depth: [0, 0, -40],
            rings: ['1235,-380^8 1290,-380^8 1290,-180^8 1235,-180^8', '1235,380^8 1290,380^8 1290,180^8 1235,180^8'],
            fine: [
              '1250,-378 1250,-182',
              '1265,-378 1265,-182',
              '1278,-378 1278,-182',
              '1250,378 1250,182',
              '1265,378 1265,182',
              '1278,378 1278,182',
            ],
          },
        ),
      ),
      [206, 16],
    ],
    [
      3070,
      put(
        [130, 132],
        sheet(
          level(800),
          half((sign) => `330,${380 * sign}^40 560,${560 * sign}^40 1080,${600 * sign}^50 1120,0`),
          {
            tone: 'cloth',
            depth: [0, 0, -22],
            rings: [half((sign) => `450,${300 * sign}^30 620,${450 * sign}^30 980,${480 * sign}^30 1000,0`)],
            fine: ['430,0 1100,0', '700,-540 700,540'],
          },
        ),
      ),
      [82, 152],
    ],
    [3190, all(put([110, 112], clip([0, 0, 0], [0, 0, 30])), put([152, 118], clip([0, 0, 0], [0, 0, 30])))],
    [3080, put([46, 116], strip(top, '330,-560 190,-300 160,0 190,300 330,560', 22)), [20, 130]],
    [
      3010,
      sheet(top, topPanels.bonnet, {
        depth: [0, 0, -26],
        lines: ['235,-330 600,-395 1190,-420', '235,330 600,395 1190,420'],
        shade: ['235,330! 600,395 1190,420! 1180,735^40 900,722 640,705 330,560!'],
        shine: ['420,-250! 1150,-290! 1150,-190! 400,-160!'],
      }),
      [96, 40],
    ],
    [3090, put([184, 60], strip(top, '1200,-640 1195,-300 1185,0 1195,300 1200,640', 20)), [156, 64]],
    [3020, all(put([212, 120], hinge, { size: 1.5 }), put([146, 34], mirrored(hinge), { size: 1.5 })), [220, 132]],
    [3180, all(put([196, 126], bolt([0, 0, 0], [0, -5, 30])), put([132, 26], bolt([0, 0, 0], [0, 5, 30])))],
    [
      3030,
      put(
        [34, 72],
        sheet(level(700), '120,-50^8 120,50^8 200,50^8 200,-50^8', {
          tone: 'steel',
          depth: [0, 0, -50],
          rings: ['145,-12^4 145,12^4 190,12^4 190,-12^4'],
        }),
        { size: 1.7 },
      ),
      [16, 56],
    ],
    [
      3040,
      put([58, 82], all(beam('0,0,60 0,0,0 30,0,-20', 14, 8, { up: [1, 0, 0] }), beam('-20,0,62 40,0,62', 34, 8)), {
        size: 1.7,
      }),
      [46, 96],
    ],
    [
      3050,
      put([40, 32], strip(level(750), '150,0 300,-150 420,-100 600,-260 800,-240 1000,-420', 12, 'black')),
      [22, 14],
    ],
    [
      3060,
      put(
        [28, 148],
        all(
          beam('0,0,0 0,190,70', 12, 12),
          beam('0,190,70 0,420,155', 24, 24, { tone: 'black' }),
          turned([0, 0, 0], [1, 0, 0], '16,-10 16,10'),
          turned([0, 420, 155], [1, 0, 0], '16,-10 16,10'),
        ),
      ),
      [42, 154],
    ],
    [
      3100,
      all(
        put([92, 22], sheet(level(0), '0,0^6 0,50^6 40,50^6 40,0^6', { tone: 'black', depth: [0, 0, -26] }), {
          size: 1.3,
        }),
        put([104, 26], sheet(level(0), '0,0^6 0,50^6 40,50^6 40,0^6', { tone: 'black', depth: [0, 0, -26] }), {
          size: 1.3,
        }),
      ),
      [92, 8],
    ],
    [3110, put([122, 18], strip(level(900), '1100,300 1060,100 1100,-60 1060,-260 1110,-400', 9, 'black')), [128, 6]],
    [3120, all(put([66, 112], plug([0, 0, 0], [0, 0, 30])), put([80, 118], plug([0, 0, 0], [0, 0, 30]))), [60, 130]],
    [3140, put([232, 104], wiperArm, { size: 1.1 }), [242, 98]],
    [
      3150,
      put([238, 120], beam('1190,-120,1016 1196,-420,1024 1190,-700,1012', 10, 20, { tone: 'rubber' })),
      [236, 128],
    ],
    [3200, undefined, [168, 150]],
  ],
}
