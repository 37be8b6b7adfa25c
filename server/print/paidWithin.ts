/** What is in an amount that was agreed on for the repair, or for a vehicle that is lost. It is not paid once more. */
import { sum, isSameOrRounded } from '../calculation/money.ts'

/** What can be owed beside that. */
export type Beside = 'diminution' | 'costs' | 'lossOfUse'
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
  if ([...taxed, ...untaxed].some((whole) => isSameOrRounded(agreed, whole))) return []
  const names = (Object.keys(beside) as Beside[]).filter((name) => beside[name]!.gross > 0)
  const isAgreed = (within: Beside[]): boolean => {
    const [net, gross] = (['net', 'gross'] as const).map((side) => sum(within.map((name) => beside[name]![side])))
    return (
      taxed.some((whole) => isSameOrRounded(agreed, sum([whole, gross!]))) ||
      untaxed.some((whole) => [net!, gross!].some((more) => isSameOrRounded(agreed, sum([whole, more]), 1)))
    )
  }
  return combined(names).find((within) => within.length > 0 && isAgreed(within)) ?? []
}
