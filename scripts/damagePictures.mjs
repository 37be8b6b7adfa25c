/**
 * Draws the vehicles of the damage selector from above, front at the top: `node scripts/damagePictures.mjs`. The fields that lie over
 * them are sized in server/handlers/vehicle/damageAreas.ts.
 */
import { mkdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'

/**
 * Ends with a slash, so a file name can follow directly.
 */
const folder = fileURLToPath(new URL('../www/public/img/damage-area-selector/', import.meta.url))
const fills = { body: '#ffffff', panel: '#e6ecef', glass: '#a9cbd8', tyre: '#33414b', lamp: '#ffe9a3', tail: '#e58a84' }

// The drawing is 600 by 800, and x counts from the vehicle's middle.
const shape = (fill, outline) => `<path fill="${fills[fill] ?? 'none'}" d="${outline}"/>`
/**
 * "none" is no key of `fills`, so `shape` falls back to no fill and only the stroke is seen. `box`
 * has no such fallback and needs a name from the table.
 */
const line = (outline) => shape('none', outline)
const box = (fill, [x, y, width, height], radius = 6) =>
  `<rect fill="${fills[fill]}" x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}"/>`
/**
 * Puts the box astride the middle: a width of 288 runs from -144 to 144. A radius left out falls
 * to the default of `box`, while 0 stays 0 and gives sharp corners.
 */
const centred = (fill, y, width, height, radius) => box(fill, [-width / 2, y, width, height], radius)
/**
 * Takes shapes for the side where x is positive and adds a mirrored copy, so a point at 66 appears
 * at -66 too. This works because x is 0 in the vehicle's middle.
 */
const bothSides = (...shapes) => `${shapes.join('')}<g transform="scale(-1 1)">${shapes.join('')}</g>`
/**
 * The x is the inner edge. The car's wheels run from 122 to 156 and its body reaches 144, so 12
 * units stick out once the body is painted over them.
 */
const wheels = (x, ...ys) => bothSides(...ys.map((y) => box('tyre', [x, y, 34, 96], 10)))
/**
 * The path is relative after its first point. At 140 it begins 4 units inside the car's edge of
 * 144, so the body hides the joint.
 */
const mirrors = (x, y) => bothSides(shape('body', `M${x} ${y}l34 6q8 4 4 20l-38 -6z`))

/**
 * Each key becomes a file name. The shapes are painted in the order of the list and later ones
 * cover earlier ones, so wheels and mirrors come before the body, and glass and panels after it.
 * The motorhome paints a second body over the rear of its cab.
 */
const pictures = {
  car: [
    wheels(122, 130, 560),
    mirrors(140, 270),
    shape('body', 'M0 30C90 30 140 44 144 140V660C142 750 110 770 0 770S-142 750 -144 660V140C-140 44 -90 30 0 30z'),
    bothSides(
      shape('lamp', 'M66 42Q118 48 132 92L84 72z'),
      shape('tail', 'M70 758Q122 752 134 712L84 734z'),
      line('M62 60Q104 130 118 250M144 262h-14M144 430h-14M144 572h-14'),
      shape('glass', 'M130 282L106 362V424H130zM130 436H106V570L130 620z'),
    ),
    shape('glass', 'M-118 250Q0 196 118 250L94 352Q0 332 -94 352z'),
    shape('panel', 'M-94 352Q0 332 94 352V590Q0 604 -94 590z'),
    shape('glass', 'M-94 590Q0 604 94 590L110 660Q0 690 -110 660z'),
  ],
  van: [
    wheels(126, 90, 560),
    mirrors(146, 190),
    shape('body', 'M0 26C100 26 146 36 148 120V752q0 22 -22 22H-126q-22 0 -22 -22V120C-146 36 -100 26 0 26z'),
    bothSides(
      shape('lamp', 'M76 36Q126 42 138 88L92 66z'),
      box('tail', [104, 756, 34, 14]),
      line('M70 52Q110 100 124 176M148 344h-32M148 520h-32'),
      shape('glass', 'M138 204L118 284V332H138z'),
    ),
    shape('glass', 'M-124 176Q0 136 124 176L106 276Q0 260 -106 276z'),
    shape('panel', 'M-106 276Q0 260 106 276V748H-106z'),
    bothSides(line('M24 350V720M68 350V720')),
    line('M0 748v26'),
  ],
  lorry: [
    wheels(128, 120, 520, 626),
    mirrors(142, 104),
    centred('tyre', 240, 110, 60, 0),
    centred('body', 40, 288, 222, 34),
    centred('panel', 26, 270, 26, 12),
    bothSides(box('lamp', [84, 31, 42, 16]), shape('glass', 'M136 136L120 196V232H136z')),
    shape('glass', 'M-126 116Q0 98 126 116L110 192Q0 182 -110 192z'),
    shape('panel', 'M-110 192Q0 182 110 192V250H-110z'),
    centred('body', 282, 304, 482, 6),
    centred('panel', 296, 276, 454, 2),
    line('M-138 386H138M-138 476H138M-138 566H138M-138 656H138'),
    bothSides(box('tail', [92, 764, 52, 14], 3)),
  ],
  motorhome: [
    wheels(112, 76),
    wheels(132, 540),
    mirrors(132, 166),
    shape('body', 'M0 26C90 26 132 36 134 110V290H-134V110C-132 36 -90 26 0 26z'),
    bothSides(shape('lamp', 'M68 36Q114 42 124 82L84 64z'), line('M62 52Q98 90 112 158')),
    shape('glass', 'M-112 158Q0 122 112 158L100 256H-100z'),
    shape('body', 'M0 238C110 238 154 250 154 330V750q0 24 -24 24H-130q-24 0 -24 -24V330C-154 250 -110 238 0 238z'),
    shape('panel', 'M0 262C90 262 124 270 124 340V746H-124V340C-124 270 -90 262 0 262z'),
    centred('glass', 340, 110, 84, 14),
    centred('body', 540, 130, 80, 18),
    box('glass', [-104, 660, 50, 50], 10),
    box('panel', [132, 380, 16, 300]),
    bothSides(box('tail', [104, 756, 36, 13])),
  ],
}

mkdirSync(folder, { recursive: true })
for (const [kind, shapes] of Object.entries(pictures)) {
  // The view box begins at -300, which puts x = 0 in the middle of the picture. Its 600 by 800
  // units become 900 by 1200 pixels, 1.5 for each unit, so a stroke of 3 is 4.5 pixels wide. The
  // shapes set no stroke and inherit this one.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="1200" viewBox="-300 0 600 800"
    stroke="#33414b" stroke-width="3" stroke-linejoin="round" stroke-linecap="round">${shapes.join('')}</svg>`
  // No background is drawn, so what lies around the vehicle stays transparent. A picture of the
  // same name is overwritten.
  await sharp(Buffer.from(svg)).png({ palette: true, colours: 32 }).toFile(`${folder}${kind}.png`)
}
