/** The amounts of a valuation stand without tax under their name, and with tax under the name with "_gross". Rates are in percent. */
import type { Amounts } from '../../www/app/valuation/types.ts'
import { preciseNet, taxedFrom } from '../../www/shared/taxFormula.ts'
import { numberIn } from '../results/amounts.ts'

export type Fields = Record<string, unknown>

/** Of whichever side is held. */
export function grossIn(fields: Fields, name: string, rate: number): number | undefined {
  const net = numberIn(fields[name])
  return numberIn(fields[`${name}_gross`]) ?? (net === undefined ? undefined : taxedFrom('net', net, rate).gross)
}

export const bothSides = <Name extends string>(amounts: Record<Name, number>, rate: number): Amounts<Name> =>
  Object.fromEntries(
    Object.entries<number>(amounts).flatMap(([name, amount]) => {
      const { net, gross } = taxedFrom('gross', amount, rate)
      return Object.entries({ [name]: net, [`${name}_gross`]: gross })
    }),
  ) as Amounts<Name>

/** Both sides of those amounts that were entered. */
export function completed(fields: Fields, names: readonly string[], rate: number): Fields {
  const sides = names.flatMap((name) => {
    const gross = grossIn(fields, name, rate)
    if (gross === undefined) return []
    return Object.entries({ [name]: numberIn(fields[name]) ?? preciseNet(gross, rate), [`${name}_gross`]: gross })
  })
  return Object.fromEntries(sides)
}

/** Only what was entered last is kept, so that the other side follows the tax rate. */
export function forgetOtherSides(fields: Fields, names: readonly string[], edited: string[]): void {
  for (const sides of names.map((name) => [name, `${name}_gross`])) {
    if (!sides.some((side) => edited.includes(side))) continue
    for (const side of sides) if (!edited.includes(side)) delete fields[side]
  }
}
