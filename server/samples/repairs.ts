import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import type { Damage } from './photos.ts'

/**
 * A part by its process number, and what is done with it: "E" replaces it, "I" repairs it in the hours given, "A" takes it off and
 * puts it back, "L" paints it on the level given.
 */
type Repair = readonly [part: number, code: 'E' | 'I' | 'A' | 'L', value?: number]

/** What has to be done after each kind of damage. */
const repairs: Record<Damage, readonly Repair[]> = {
  frontLeft: [
    [1010, 'E'],
    [1010, 'L', 4],
    [1060, 'E'],
    [2010, 'E'],
    [2050, 'E'],
    [4010, 'E'],
    [4010, 'L', 4],
    [4020, 'E'],
    [3010, 'L', 1],
  ],
  rear: [
    [11010, 'E'],
    [11010, 'L', 4],
    [11040, 'E'],
    [11120, 'E'],
    [10010, 'I', 2.5],
    [10010, 'L', 2],
  ],
  side: [
    [5011, 'E'],
    [5011, 'L', 4],
    [6011, 'I', 3.5],
    [6011, 'L', 2],
    [7011, 'I', 4],
    [7011, 'L', 2],
    [7121, 'E'],
  ],
  hail: [
    [3010, 'I', 4.5],
    [8010, 'I', 6],
    [10020, 'A'],
    [10010, 'I', 2],
  ],
  scratch: [
    [5010, 'I', 1],
    [5010, 'L', 1],
    [6010, 'I', 0.8],
    [6010, 'L', 1],
  ],
  heavy: [
    [1010, 'E'],
    [1010, 'L', 4],
    [1090, 'E'],
    [1100, 'E'],
    [1101, 'E'],
    [2010, 'E'],
    [2011, 'E'],
    [2060, 'E'],
    [2080, 'E'],
    [2090, 'E'],
    [3010, 'E'],
    [3010, 'L', 4],
    [4010, 'E'],
    [4010, 'L', 4],
    [4011, 'E'],
    [4011, 'L', 4],
    [4110, 'I', 6],
  ],
  none: [],
}

/** A part that the drawings show. Prices and times come from the catalogue. */
export const drawn = ([processNumber, repairCode, value]: Repair): RepairPosition => ({
  type: 1,
  processNumber,
  repairCode,
  constructionGroupKey: carWork.get(processNumber)!.group,
  ...(repairCode === 'I' && { time: value, manualWorkTime: 1 }),
  ...(repairCode === 'L' && { lacquerLevel: value }),
})

/** The same work on a car without drawings: everything is typed in, by somebody who speaks German. */
function typed([part, repairCode, value]: Repair, index: number): RepairPosition {
  const { german, side, price, hours, lacquer, workType, workLevel } = carWork.get(part)!
  const processName = side ? `${german} ${side === 'L' ? 'links' : 'rechts'}` : german
  const work = { repairCode, manualWorkTime: 1, workPositionNumber: String(1000 + index) }
  const line = { type: 2, processNumber: 0, processName, ...work } as const
  if (repairCode === 'L') {
    const { hours: time, material: lacquerMaterial } = lacquer![value!]!
    return { ...line, time, lacquerMaterial, isPaintedArea: false }
  }
  if (repairCode === 'I') return { ...line, time: value }
  return { ...line, workType, workLevel, time: hours[repairCode], ...(repairCode === 'E' && { price }) }
}

export function positionsFor(damage: Damage, hasDrawings: boolean, without?: number): RepairPosition[] {
  const positions = repairs[damage].filter(([part]) => part !== without).map(hasDrawings ? drawn : typed)
  return positions.map((position, index) => ({ ...position, lnr: index + 1 }))
}

const pressed = { type: 7, repairCode: 'I', manualWorkTime: 1, workType: 60 } as const

/** Hail as earlier versions stored it: two methods in one calculation, one of them under its old key. */
export const olderHailPositions = (): RepairPosition[] => [
  {
    ...drawn([3010, 'I', 4.5]),
    ...pressed,
    costComparision: 1,
    method: 2,
    partPosition: 'W',
    dentsCount: 60,
    dentsSize: 20,
  },
  { ...drawn([8010, 'I', 3]), ...pressed, costComparision: 3, method: 3, dents20Count: 90 },
  { ...drawn([8010, 'L', 2]), type: 7, costComparision: 3, method: 3 },
]

/** Something of every kind that a result shows apart. */
export const positionsOfEveryKind = (): RepairPosition[] => [
  ...positionsFor('frontLeft', true),
  { ...drawn([44910, 'E']), discountPercentage: 15, nfaPercentage: 10 },
  drawn([8010, 'E']),
  drawn([8010, 'L', 4]),
  { ...drawn([4090, 'E']), repairCode: 'R', withPart: true },
  {
    ...drawn([10010, 'I', 2]),
    ...pressed,
    costComparision: 1,
    method: 2,
    partPosition: 'S',
    dentsCount: 20,
    dentsSize: 20,
    // Without an entry the part selection proposes it.
    finishing: false,
  },
  { type: 3, processNumber: 99041, processName: 'Refill air conditioning', repairCode: 'A' },
  { type: 2, processNumber: 0, processName: 'Altteile entsorgen', repairCode: 'N', price: 24 },
  { type: 11, processName: 'Fahrzeugtransport', repairCode: 'A', manualWorkTime: 2, workFlatRate: 140 },
]
