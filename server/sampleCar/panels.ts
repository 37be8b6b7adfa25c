import { bonnetEdge, frontEdge, railHeight, railWidth, rearEdge, trace } from './body.ts'

/** Outlines of the outer panels as they stand on the closed car; neighbours share their edges. */

export const wheels = { front: 845, rear: 3470, height: 315 }

export const arch = (middle: number, from: number, to: number, steps: number, radius = 368): string =>
  trace(from, to, steps, (angle) => [
    middle + radius * Math.cos((angle * Math.PI) / 180),
    322 + radius * Math.sin((angle * Math.PI) / 180),
  ])

const lampEnd = Math.round(frontEdge(640))
const bumperEnd = Math.round(rearEdge(640))

/** On the side: by place along the car and height. */
export const sidePanels = {
  wing: `${trace(1225, 640, 6, (x) => [x, railHeight(x)])}! ${lampEnd},650! ${arch(wheels.front, 155, -4, 12)}! 1330,300^14 1322,800 1318,955^20`,
  frontDoor: '1336,300^30 1328,800 1324,958^30 1500,1105 1890,1362^60 2285,1404^35 2338,1000 2342,300^30',
  frontWindow: '1398,985^20 1555,1108 1905,1332^40 2222,1362^25 2262,1030^20',
  rearDoor: `2350,300^30 2346,1000 2293,1404^35 2800,1404 3080,1345^50 3235,1070^40 3222,900 ${arch(wheels.rear, 118, 183, 6, 385)}^30`,
  rearWindow: '2330,1036^20 2296,1364^25 2780,1364 3030,1316^30 3140,1086^25',
  quarter: `3090,1345^30 3243,1070^40 3230,900 ${arch(wheels.rear, 116, 22, 8)}! ${bumperEnd},640! ${trace(640, 1330, 8, (z) => [rearEdge(z), z])}^20`,
  sill: '1216,296! 3086,296! 3100,205^20 1205,205^20',
  frame: `1225,960! ${trace(1230, 3640, 16, (x) => [x, railHeight(x)])}! 3640,1300! 3300,900! 3060,1300 2300,1370! 2340,300! 1500,300! 1325,940!`,
}

/** Both halves of an outline that is the same on the left and on the right. */
export const half = (points: (sign: number) => string): string =>
  `${points(1)} ${points(-1).split(' ').toReversed().join(' ')}`

/** Seen from above: by place along the car and across it. */
export const topPanels = {
  bonnet: half(
    (sign) =>
      `${trace(0, 560, 5, (y) => [bonnetEdge(y), y * sign])} ${trace(640, 1180, 5, (x) => [x, railWidth(x) * sign])}^40 1205,${400 * sign}`,
  ),
  windscreen: half(
    (sign) =>
      `1235,0 1262,${450 * sign} ${trace(1300, 1900, 5, (x) => [x, railWidth(x) * sign])}^50 1925,${300 * sign}`,
  ),
  roof: half(
    (sign) =>
      `1945,0 1925,${300 * sign} ${trace(1915, 3620, 8, (x) => [x, railWidth(x) * sign])}^50 3650,${300 * sign}`,
  ),
}

/** Seen from in front: by place across the car and height. */
export const frontPanels = {
  bumper: half(
    (sign) =>
      `0,712 ${300 * sign},702 ${560 * sign},668^30 ${700 * sign},648 ${845 * sign},640^25 ${845 * sign},470 ${845 * sign},262^50 ${620 * sign},232 0,225`,
  ),
  grille: half((sign) => `0,655 ${380 * sign},645^30 ${330 * sign},512^30 0,505`),
  intake: half((sign) => `0,430 ${430 * sign},430^22 ${390 * sign},290^26 0,285`),
  fogLamp: (sign: number): string =>
    `${545 * sign},455^24 ${745 * sign},470^30 ${735 * sign},330^34 ${530 * sign},318^24`,
}

/** Seen from behind: by place across the car and height. */
export const rearPanels = {
  gate: half(
    (sign) =>
      `0,1392 ${420 * sign},1388 ${560 * sign},1372^40 ${676 * sign},1080^30 ${660 * sign},960 ${640 * sign},720^40 ${590 * sign},640^40 0,632`,
  ),
  window: half(
    (sign) => `0,1330 ${380 * sign},1326 ${500 * sign},1312^40 ${590 * sign},1095^44 ${380 * sign},1062 0,1056`,
  ),
}

/** Level lines between two heights, as on a grille or a heated window; `width` is half their length. */
export const slats = (low: number, high: number, count: number, width: (height: number) => number): string[] =>
  Array.from({ length: count }, (_, index) => Math.round(low + ((high - low) * (index + 1)) / (count + 1))).map(
    (height) => {
      const end = Math.round(width(height))
      return `${-end},${height} 0,${height + 2} ${end},${height}`
    },
  )
