/** What is taken off a new tyre for the wear of the old one, when its tread proves to be another. It stays, but is named. */
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { nameOf } from './catalogue.ts'
import { chargesNewPart, type Costs } from './costs.ts'

type Position = Contract['positions'][number]

const treadOf = ({ processNumber }: Position, { treads }: Contract): number | undefined =>
  treads?.[Number(processNumber)]

/** Keeps at which tread each share was typed, or at the first one that is measured after it. */
export function followTreads(before: Contract, contract: Contract): void {
  const typedAt = contract.positions.flatMap((position) => {
    const { lnr, nfaPercentage } = position
    if (!lnr || !nfaPercentage) return []
    const former = before.positions.find((own) => own.lnr === lnr)
    const isOlder = former?.nfaPercentage === nfaPercentage
    const then = isOlder ? (before.wearTypedAt?.[lnr] ?? treadOf(former, before)) : undefined
    const tread = then ?? treadOf(position, contract)
    return tread === undefined ? [] : [[lnr, tread] as const]
  })
  if (typedAt.length > 0) contract.wearTypedAt = Object.fromEntries(typedAt)
  else delete contract.wearTypedAt
}

/** In millimetres. Whoever measures again seldom gets quite the same. */
const leastChange = 0.5

export const wornOtherwise = ({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] =>
  lines
    .filter(chargesNewPart)
    .filter(({ position }) => {
      const then = contract.wearTypedAt?.[position.lnr ?? 0]
      const now = treadOf(position, contract)
      return then !== undefined && now !== undefined && Math.abs(now - then) >= leastChange
    })
    // All four can be meant, and their size and make would fill a phone.
    .map(({ position }) => textIn(language, nameOf(position)))
