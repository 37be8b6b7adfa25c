/*
 * Draws a painted panel that fills the picture, with the damage on it and a ruler across the
 * bottom. The damage markup is made once at loading and is the same for every car; the car adds
 * only its colour, through the gradients that the markup refers to. The types come from the module
 * that calls this one, but a type import leaves no cycle at run time.
 */
import type { Damage, PhotographedCar } from '../photos.ts'
import { crumple, dent, hail, scratches } from './damage.ts'
import { gradients, paintOf, picture } from './scene.ts'

/**
 * Coordinates are those of the whole picture, 1200 by 900. Parts joined later lie on top, so
 * scratches cross the crumpled metal.
 */
const details: Record<Damage, string> = {
  frontLeft: crumple(520, 380, 640, 460) + scratches(180, 420, 820, 160, 26),
  rear: crumple(640, 400, 720, 400) + dent(220, 300, 130, 90) + scratches(260, 430, 760, 120, 22),
  side: dent(560, 360, 330, 180) + dent(900, 420, 150, 90) + scratches(160, 280, 900, 220, 34),
  hail: hail([80, 80, 1040, 560], 42, 44),
  scratch: scratches(110, 300, 980, 140, 26),
  heavy: crumple(420, 360, 760, 560) + crumple(880, 430, 480, 380) + scratches(80, 300, 1040, 260, 34),
  none: '',
}

/** A piece of the body from near by, with a ruler held beneath the damage. */
export function closeUp(car: Pick<PhotographedCar, 'colour'>, damage: Damage): string {
  const [light, main, dark] = paintOf(car.colour)
  // 61 marks, 16 apart, run from x 100 to 1060 and so stay within the yellow ruler, which reaches
  // from 76 to 1086.
  const marks = Array.from({ length: 61 }, (_, index) => {
    // The test for 10 must come first, as those marks are also multiples of 5. Mark 20 is 42 high
    // and labelled 2, mark 25 is 30 high, and mark 26 is 20 high.
    const height = index % 10 === 0 ? 42 : index % 5 === 0 ? 30 : 20
    const number = index % 10 === 0 ? `<text x="${104 + index * 16}" y="800" font-size="26">${index / 10}</text>` : ''
    return `<path d="M${100 + index * 16} 730 v${height}" stroke="#1c1e20" stroke-width="2.5"/>${number}`
  })
  return picture(`
    <defs>${gradients(car.colour)}
      <linearGradient id="panel" x2=".25" y2="1"><stop offset="0" stop-color="${main}"/><stop offset=".3" stop-color="${light}"/>
        <stop offset=".42" stop-color="${main}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    </defs>
    <rect width="1200" height="900" fill="url(#panel)"/>
    <path d="M1060 -10 C1040 300 1060 600 1110 910" fill="none" stroke="#0c0d0f" stroke-width="9"/>
    <path d="M1068 -10 C1048 300 1068 600 1118 910" fill="none" stroke="${light}" stroke-width="3"/>
    ${details[damage]}
    <g font-family="Arial, sans-serif" transform="rotate(-1.5 600 760)">
      <rect x="76" y="726" width="1010" height="92" rx="6" fill="#f3d34a" stroke="#8f7410" stroke-width="3"/>${marks.join('')}
    </g>`)
}
