/** Prices that were typed for a part, when another one is chosen afterwards, or one that brings it along. They stay, but are named. */
import { typedOver } from '../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { choiceFor } from '../sampleCar/fittedParts.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { fitListedParts } from './contractParts.ts'
import type { Costs } from './costs.ts'
import { comesWithAnother, isRefittedAsNew, isWanted } from './relatedWork.ts'
import { isOtherTyre, isTyre, tyreChoiceOf, typedTyrePrice } from './tyres.ts'

const plainPane = 0

/** What somebody has chosen for the part: the tyre of its axle, else the equipment. A pane without special equipment is the plain one. */
function choiceOf(position: RepairPosition, contract: Pick<Contract, 'tires' | 'equipment'>): number | undefined {
  if (isTyre(position)) return tyreChoiceOf(position, contract)
  const dvn = Number(position.processNumber)
  return choiceFor(dvn, contract.equipment) ?? (dvn === windscreenDvn ? plainPane : undefined)
}

const isOtherChoice = (position: RepairPosition, one: number, other: number): boolean =>
  isTyre(position) ? isOtherTyre(one, other) : one !== other

/** That of a tyre may be typed for its whole axle. */
const priceOf = (position: RepairPosition, contract: Contract): number | null =>
  typedOver(position, contract).price ?? position.price ?? typedTyrePrice(position, contract) ?? null

/** Of a tyre, the make may be chosen after its size and its price. */
function firstChoice(position: RepairPosition, own: number | undefined, now: number | undefined): number | undefined {
  const isOfSameSize = own !== undefined && own < 0 && now !== undefined && !isOtherChoice(position, own, now)
  return isOfSameSize ? now : (own ?? now)
}

/** Keeps for which choice each price was typed, or for the first one after it. */
export function followTypedPrices(before: Contract, contract: Contract): void {
  fitListedParts(contract)
  const typedFor = contract.positions.flatMap((position) => {
    const price = priceOf(position, contract)
    if (!position.lnr || price === null) return []
    const former = before.positions.find(({ lnr }) => lnr === position.lnr)
    const isOlder = former && priceOf(former, before) === price
    const ownChoice = isOlder ? (before.pricesTypedFor?.[position.lnr] ?? choiceOf(position, before)) : undefined
    const choice = firstChoice(position, ownChoice, choiceOf(position, contract))
    return choice === undefined ? [] : [[position.lnr, choice] as const]
  })
  if (typedFor.length > 0) contract.pricesTypedFor = Object.fromEntries(typedFor)
  else delete contract.pricesTypedFor
}

/** While nobody knows the tyre of an axle or the rims of the car, the price may well be theirs. */
export const pricesOfOthers = ({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] =>
  lines
    .filter(({ position, parts }) => {
      const typedFor = contract.pricesTypedFor?.[position.lnr ?? 0]
      if (typedFor === undefined || position.repairCode !== 'E' || parts === 0) return false
      const choice = choiceOf(position, contract)
      return choice !== undefined && isOtherChoice(position, typedFor, choice)
    })
    .map(({ name }) => textIn(language, name))

const replacedOrRepaired = ['E', 'I', '/']

const isPartOfWhole = (position: RepairPosition, contract: Contract): boolean =>
  isRefittedAsNew(position, contract) ||
  (replacedOrRepaired.includes(position.repairCode ?? '') && comesWithAnother(position, contract))

/** Such a part costs nothing more, is not repaired, and is refitted by whoever fits the new one. Somebody may have entered that before. */
export const paidBesideWhole = ({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] =>
  lines
    .filter(
      ({ position, parts, labor }) => parts + labor > 0 && isWanted(position) && isPartOfWhole(position, contract),
    )
    .map(({ name }) => textIn(language, name))
