import type { Dvn, GroupKey, RepairCode } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { trades, type CarPart } from './parts.ts'
import { dvnsOf, isPair, partNumber } from './records.ts'

/** What work on a part costs in time and material, as a calculation looks it up. */
export interface PartWork {
  dvn: Dvn
  /** Absent for parts that are neither left nor right. */
  side?: 'L' | 'R'
  group: GroupKey
  english: string
  german: string
  partNumber: string
  /** Euros for a new part; absent where the maker names none. */
  price?: number
  /** Price and times are those of another model series. */
  isOtherSeries?: true
  /** Hours by repair code. A repair ("I") has none: it depends on the damage. */
  hours: Partial<Record<RepairCode, number>>
  /** Who does the listed work. Welding needs a body builder of the second level. */
  workType: number
  workLevel: number
  /** Its repair includes the protection of cavities. */
  isWelded: boolean
  /** Paint work by lacquer level: hours, and euros of material. */
  lacquer?: Record<number, LacquerWork>
}

interface LacquerWork {
  hours: number
  material: number
}

const rounded = (value: number, steps: number): number => Math.round(value * steps) / steps

/** Share of the full work that each level takes: surface, up to half of it repaired, more than half, new part, bare plastic. */
const levels = { 1: 0.8, 2: 1.1, 3: 1.35, 4: 1, 5: 1.15 }

/** Euros of paint for a surface in square decimetres. */
export const paintMaterialFor = (surface: number): number => 12 + surface * 0.62

function lacquerWork(part: CarPart): Record<number, LacquerWork> {
  const [hours, material] = [0.35 + part.paint * 0.0115, paintMaterialFor(part.paint)]
  return Object.fromEntries(
    Object.entries(levels)
      .filter(([level]) => part.material === 'plastic' || level !== '5')
      .map(([level, share]) => [
        level,
        { hours: rounded(hours * share, 10), material: rounded(material * share, 100) },
      ]),
  )
}

export function workOn(part: CarPart, group: GroupKey): PartWork[] {
  return dvnsOf(part).map((dvn, index) => ({
    dvn,
    ...(isPair(part) && { side: index ? ('R' as const) : ('L' as const) }),
    group,
    english: part.english,
    german: part.german,
    partNumber: partNumber(dvn),
    ...(!part.noPrice && { price: part.price }),
    ...(part.otherSeries && { isOtherSeries: true as const }),
    hours: {
      E: part.hours,
      ...(part.refit && { A: part.refit }),
      ...((part.welded || (part.paint && part.material !== 'plastic')) && { O: 0.2, B: 0.3 }),
    },
    workType: trades[part.trade],
    workLevel: part.welded ? 2 : 1,
    isWelded: part.welded,
    ...(part.paint && { lacquer: lacquerWork(part) }),
  }))
}
