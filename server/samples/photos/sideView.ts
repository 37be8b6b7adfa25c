/*
 * Draws a car from the side in the yard, with outlines chosen by its body. Only the left side is
 * described; the right one is its mirror image, damage included. Damage functions receive the
 * chosen shape, since hail has to follow the roof, and their markup is clipped to the body. The
 * result goes to the yard, which adds the background and gradients.
 */
import type { Damage, PhotographedCar } from '../photos.ts'
import { crumple, dent, hail, scratches } from './damage.ts'
import { ground, yard } from './scene.ts'

/**
 * All parts of a shape share one set of coordinates, so a changed outline needs its windows, gaps,
 * wheels and roof moved with it.
 */
interface Shape {
  body: string
  windows: string
  gaps: string
  /**
   * Only the x positions; height and size of the wheels are the same for all bodies.
   */
  wheels: [front: number, rear: number]
  /**
   * The line along which hail falls on the roof: left end, height and length, without a depth.
   */
  roof: [x: number, y: number, width: number]
}

/** Outlines of the left side, front to the left, the ground at 0 and the car 1000 long. */
const shapes: Record<PhotographedCar['body'], Shape> = {
  hatchback: {
    body: 'M42 -78 C26 -100 28 -138 44 -166 C66 -192 150 -212 262 -222 C330 -272 400 -312 480 -320 C580 -330 700 -326 778 -308 C850 -290 900 -256 930 -214 C962 -200 972 -170 970 -130 C970 -100 962 -78 946 -70 L60 -62z',
    windows:
      'M304 -224 C356 -262 416 -292 484 -300 L556 -304 L560 -222z M576 -305 C650 -308 712 -304 752 -294 L772 -222 L576 -222z M768 -290 C820 -274 860 -250 884 -222 L788 -222z',
    gaps: 'M290 -220 C282 -170 286 -110 300 -72 M567 -316 L570 -80 M786 -222 C800 -180 790 -150 770 -140',
    wheels: [205, 800],
    roof: [400, -316, 380],
  },
  estate: {
    body: 'M36 -78 C20 -100 22 -138 40 -164 C64 -188 150 -206 258 -214 C326 -262 392 -296 470 -304 C600 -314 760 -312 868 -296 C920 -270 950 -230 962 -190 C976 -170 980 -120 972 -84 L950 -68 L60 -62z',
    windows:
      'M300 -216 C350 -252 410 -278 474 -285 L540 -289 L544 -214z M560 -290 L716 -290 L722 -214 L560 -214z M732 -290 C780 -288 826 -284 852 -276 L900 -214 L738 -214z',
    gaps: 'M286 -212 C278 -165 282 -110 296 -72 M551 -300 L554 -80 M728 -300 L734 -200 C744 -170 740 -150 716 -136',
    wheels: [200, 792],
    roof: [420, -300, 440],
  },
  van: {
    body: 'M30 -80 C16 -110 20 -160 40 -190 C66 -220 120 -236 172 -246 C212 -320 250 -390 300 -410 C420 -424 760 -424 944 -414 C966 -410 972 -380 974 -330 L976 -90 L950 -70 L50 -62z',
    windows: 'M206 -250 C238 -314 268 -368 306 -386 L392 -390 L396 -250z',
    gaps: 'M196 -246 C190 -190 196 -120 210 -72 M408 -414 L410 -78 M690 -416 L692 -78 M420 -240 L960 -240',
    wheels: [186, 806],
    roof: [330, -414, 600],
  },
}

/**
 * Tyre and rim are centred at -68 with a radius of 70, so the wheel reaches 2 below the ground
 * line and seems to rest on it. The five spokes are one path turned in steps of 72°.
 */
const wheel = (x: number): string => `
  <circle cx="${x}" cy="-72" r="86" fill="#15181b"/>
  <circle cx="${x}" cy="-68" r="70" fill="#24272a"/><circle cx="${x}" cy="-68" r="48" fill="#c9ced2"/>
  <circle cx="${x}" cy="-68" r="42" fill="#8b9298"/>
  ${[0, 72, 144, 216, 288].map((turn) => `<path d="M-7 -4 L-10 -44 L10 -44 L7 -4z" fill="#dde1e4" transform="translate(${x} -68) rotate(${turn})"/>`).join('')}
  <circle cx="${x}" cy="-68" r="10" fill="#5d646a"/>`

/**
 * Places count from the front of the car, so 'rear' lies near x 930 in either view. For a
 * hatchback, hail covers the area from x 400 to 780 just below the roof line, plus a fixed one on
 * the bonnet.
 */
const damages: Partial<Record<Damage, (shape: Shape) => string>> = {
  frontLeft: () => crumple(90, -140, 150, 130) + dent(240, -170, 46, 30) + scratches(60, -120, 240, 40, 10),
  rear: () => crumple(930, -140, 110, 130) + scratches(830, -130, 130, 50, 8),
  side: () => dent(480, -140, 110, 46) + dent(650, -130, 90, 40) + scratches(360, -165, 420, 70, 18),
  hail: ({ roof: [x, y, width] }) => hail([x, y + 4, width, 14], 26, 8) + hail([80, -206, 180, 40], 20, 8),
  scratch: () => scratches(340, -160, 470, 34, 16),
  heavy: () =>
    crumple(80, -150, 190, 170) +
    crumple(210, -200, 180, 90) +
    dent(360, -150, 70, 60) +
    scratches(60, -150, 420, 90, 16),
}

/**
 * Without a damage, or with a kind that has no entry here, the car is drawn intact.
 */
export function sideView(car: PhotographedCar, side: 'left' | 'right', damage?: Damage): string {
  const shape = shapes[car.body]
  const [front, rear] = shape.wheels
  // The bracket is left open on purpose: the markup below adds the ground and closes it, giving
  // 'translate(100 700)'. For the right side the negative scale turns x around, so the front at 0
  // lands at 1100 and the rear at 1000 lands at 100.
  const turned = side === 'left' ? 'translate(100' : 'translate(1100'
  // Damage comes after the paint, glass and gaps so that it shows on them, but before the wheels,
  // which stay undamaged. The clip path keeps dents near the edge from hanging in the air.
  return yard(
    car.colour,
    `<ellipse cx="600" cy="${ground + 4}" rx="520" ry="30" fill="#000" opacity=".45"/>
    <g transform="${turned} ${ground}) scale(${side === 'left' ? 1 : -1} 1)">
      <clipPath id="outline"><path d="${shape.body}"/></clipPath>
      <path d="${shape.body}" fill="url(#paint)" stroke="#17191c" stroke-width="2.5"/>
      <path d="M44 -96 L968 -96 L950 -66 L58 -60z" fill="#1d2023" opacity=".8" clip-path="url(#outline)"/>
      <path d="${shape.windows}" fill="url(#glass)" stroke="#14171a" stroke-width="5"/>
      <path d="${shape.gaps}" fill="none" stroke="#15171a" stroke-width="3" opacity=".75"/>
      <path d="M40 -166 C70 -184 110 -192 150 -196 L132 -164 L42 -146z" fill="#eef4f8" stroke="#30363b" stroke-width="3"/>
      <path d="M968 -190 L936 -196 L926 -150 L972 -140z" fill="#b3211b" stroke="#3b0f0d" stroke-width="3"/>
      <rect x="500" y="-196" width="48" height="10" rx="5" fill="#1a1d20" opacity=".7"/>
      <path d="M298 -226 q-12 -30 22 -30 l18 4 v26z" fill="url(#paint)" stroke="#15171a" stroke-width="3"/>
      <g clip-path="url(#outline)">${damage ? (damages[damage]?.(shape) ?? '') : ''}</g>
      ${wheel(front)}${wheel(rear)}
    </g>`,
  )
}
