/** The amounts of a valuation stand net under their name, and with tax under the name with "_gross". */
import type { Amounts } from '../../www/app/valuation/types.ts'
import { cents } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'

export type Fields = Record<string, unknown>

/** Of whichever side was entered. `factor` leads from net to gross. */
export function grossIn(fields: Fields, name: string, factor: number): number | undefined {
  const net = numberIn(fields[name])
  return numberIn(fields[`${name}_gross`]) ?? (net === undefined ? undefined : cents(net * factor))
}

export const bothSides = <Name extends string>(gross: Record<Name, number>, factor: number): Amounts<Name> =>
  Object.fromEntries(
    Object.entries<number>(gross).flatMap(([name, amount]) => [
      [name, cents(amount / factor)],
      [`${name}_gross`, cents(amount)],
    ]),
  ) as Amounts<Name>

/** Both sides of those amounts that were entered; the entered side stays as it is. */
export function completed(fields: Fields, names: readonly string[], factor: number): Fields {
  const sides = names.flatMap((name) => {
    const gross = grossIn(fields, name, factor)
    if (gross === undefined) return []
    return Object.entries({ [name]: numberIn(fields[name]) ?? cents(gross / factor), [`${name}_gross`]: gross })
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
