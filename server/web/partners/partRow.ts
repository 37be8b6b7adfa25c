/*
 * Builds the display row of an ordered part: the returned function shares one writer and one set
 * of drawn groups, so a list of parts needs neither made again.
 */
import { writerFor } from '../../calculation/result/writer.ts'
import { textIn } from '../../language.ts'
import type { OrderedPart } from '../../contracts/contract.ts'
import { contractOf, type WebCall } from '../call.ts'
import { groupsByDvn } from '../startTarget.ts'

/** What the basket and the list of orders show alike of a part. */
export function partRowFor(call: WebCall) {
  const contract = contractOf(call)
  const [{ money, number }, drawn] = [writerFor(contract, call.language), groupsByDvn(contract)]
  // A part without dvn asks the drawn groups for 0.
  return ({ dvn, partNumber, name, quantity, price }: OrderedPart) => ({
    partNumber,
    description: textIn(call.language, name),
    quantity: number(quantity),
    listPrice: money(price),
    isSelected: true,
    isInCadv: drawn.has(dvn ?? 0),
  })
}
