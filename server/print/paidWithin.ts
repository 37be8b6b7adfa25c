/** What is in an amount that was agreed on for the repair, or for a vehicle that is lost. It is not paid once more. */
import { sum, isSameOrRounded } from '../calculation/money.ts'

/** What can be owed beside that. */
export type Beside = 'diminution' | 'costs' | `accidentCost${number}` | 'lossOfUse' | 'replacementCar'
/** Those without tax have the same on both sides. */
export type AmountsBeside = Partial<Record<Beside, { net: number; gross: number }>>

/** What may have been agreed on alone. Somebody can have rounded it, but less for a repair without tax is mostly one that was cut. */
export interface Whole {
  taxed: number[]
  untaxed: number[]
}

/** The fewest first. */
const combined = <Item>([first, ...others]: Item[]): Item[][] => {
  if (first === undefined) return [[]]
  const without = combined(others)
  return [...without, ...without.map((own) => [first, ...own])].toSorted((a, b) => a.length - b.length)
}

/** Many insurers name one amount for all that they pay. More than the repair costs is only paid for that reason. */
export function paidWithin(agreed: number | undefined, { taxed, untaxed }: Whole, beside: AmountsBeside): Beside[] {
  if (agreed === undefined || [...taxed, ...untaxed].some((whole) => isSameOrRounded(agreed, whole))) return []
  const owed = (Object.keys(beside) as Beside[]).filter((name) => beside[name]!.gross > 0)
  // Each further one doubles the time that it takes to try them all.
  const names = owed.slice(0, 12)
  const totalsWith = (within: Beside[]): number[] => {
    const [net, gross] = (['net', 'gross'] as const).map((side) => sum(within.map((name) => beside[name]![side])))
    return [
      ...taxed.map((whole) => sum([whole, gross!])).filter((total) => isSameOrRounded(agreed, total)),
      ...untaxed
        .flatMap((whole) => [net!, gross!].map((more) => sum([whole, more])))
        .filter((total) => isSameOrRounded(agreed, total, 1)),
    ]
  }
  // A rounded amount can come from several of them.
  const found = combined(names)
    .filter((within) => within.length > 0)
    .flatMap((within) => totalsWith(within).map((total) => ({ within, roundedBy: Math.abs(agreed - total) })))
  return found.toSorted((one, other) => one.roundedBy - other.roundedBy)[0]?.within ?? []
}
