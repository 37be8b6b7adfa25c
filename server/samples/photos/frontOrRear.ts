/*
 * Draws a car from the front or from behind, standing in the yard. One outline, symmetrical about
 * x 0, serves both views; the lamps, the height of the plate and the damage tell them apart.
 * Heights are negative because y grows downwards in SVG and the ground is at 0, and the group's
 * transform moves and enlarges all of it into the picture.
 */
import type { Damage, PhotographedCar } from '../photos.ts'
import { crumple, dent, hail, scratches } from './damage.ts'
import { ground, plateMarkup, yard } from './scene.ts'

/** Damage seen from the front or from behind; the middle of the car is at 0. Its left is on the viewer's right from the front. */
const damages: Partial<Record<Damage, string>> = {
  frontLeft: crumple(232, -150, 190, 150) + scratches(120, -130, 200, 60, 12),
  rear: crumple(60, -130, 330, 130) + dent(-180, -150, 60, 40) + scratches(-240, -130, 480, 60, 16),
  hail: hail([-220, -286, 440, 60], 46, 8),
  heavy: crumple(190, -170, 300, 200) + crumple(-60, -190, 300, 160) + scratches(-200, -150, 480, 80, 20),
}

/**
 * Drawn after the body and windscreen, which would otherwise cover them.
 */
const lamps = {
  front: `<path d="M-292 -214 L-190 -196 L-206 -156 L-296 -168z M292 -214 L190 -196 L206 -156 L296 -168z" fill="#eef5fa" stroke="#272c31" stroke-width="5"/>
    <rect x="-168" y="-200" width="336" height="46" rx="12" fill="#15181b"/>
    <path d="M-160 -190 H160 M-160 -177 H160 M-160 -164 H160" stroke="#5c646b" stroke-width="4"/>
    <rect x="-200" y="-86" width="400" height="34" rx="14" fill="#15181b"/>`,
  rear: `<path d="M-296 -236 L-204 -228 L-214 -168 L-300 -176z M296 -236 L204 -228 L214 -168 L300 -176z" fill="#b3211b" stroke="#3b0f0d" stroke-width="5"/>
    <path d="M-220 -150 H220" stroke="#15181b" stroke-width="3"/>
    <rect x="-210" y="-84" width="420" height="30" rx="12" fill="#15181b"/>`,
}

/**
 * The damage is not compared with the side, so the caller has to pair them sensibly, as the photo
 * lists do. A kind without an entry, such as 'side', leaves the car intact.
 */
export function frontOrRear(car: PhotographedCar, side: 'front' | 'rear', damage?: Damage): string {
  // With the scale of 1.12 a van's roof at -500 ends up 560 above the ground line, at y 140.
  // Bodies other than van and estate get the last value.
  const roof = car.body === 'van' ? -500 : car.body === 'estate' ? -384 : -392
  // Half the width of the roof. The body below has fixed points, so a van rises almost straight
  // while the others narrow towards the top.
  const edge = car.body === 'van' ? 268 : 206
  const windowTop = roof + 26
  // The order is the stacking: shadow, wheels, body over their upper part, glass, mirrors, lamps,
  // plate, damage. The shadow lies outside the group and uses picture coordinates.
  return yard(
    car.colour,
    `<ellipse cx="600" cy="${ground + 6}" rx="350" ry="28" fill="#000" opacity=".5"/>
    <g transform="translate(600 ${ground}) scale(1.12)">
      <rect x="-292" y="-96" width="86" height="98" rx="18" fill="#1b1e21"/><rect x="206" y="-96" width="86" height="98" rx="18" fill="#1b1e21"/>
      <path d="M${-edge} ${roof} Q0 ${roof - 22} ${edge} ${roof} L286 -262 C312 -230 316 -120 304 -62 Q0 -30 -304 -62 C-316 -120 -312 -230 -286 -262z"
        fill="url(#paint)" stroke="#17191c" stroke-width="3"/>
      <path d="M${-edge + 16} ${windowTop} Q0 ${windowTop - 16} ${edge - 16} ${windowTop} L254 -266 Q0 -282 -254 -266z" fill="url(#glass)" stroke="#14171a" stroke-width="5"/>
      <path d="M-274 -262 q-66 -18 -60 22 q20 16 58 4z M274 -262 q66 -18 60 22 q-20 16 -58 4z" fill="url(#paint)" stroke="#15171a" stroke-width="3"/>
      ${lamps[side]}${plateMarkup(car.plate, 0, side === 'front' ? -114 : -120, 168)}
      ${damage ? (damages[damage] ?? '') : ''}
    </g>`,
  )
}
