import { textIn } from '../language.ts'
import type { SelectablePart } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { withFacts } from '../calculation/contractParts.ts'
import { looseParts } from '../sampleCar/looseParts.ts'
import type { Language } from '../sampleCar/sampleCar.ts'
import { carIn } from './contractData.ts'
import type { Contract } from './contracts.ts'

const partsOf = (contract: Contract, language: Language): SelectablePart[] =>
  withFacts(
    contract,
    Object.values(carIn(language, contract.vehicleKey).groups).flatMap(({ parts }) => parts),
  )

const numbersOf = ({ partNoLeft, partNoRight }: SelectablePart): string[] =>
  [partNoLeft, partNoRight].filter((number) => typeof number === 'string')

/** Part numbers are written with and without blanks. */
export const plain = (text: string): string => text.replaceAll(/\W/g, '').toLowerCase()

/** Whether a part is meant, by the kind of the search: 0 its name, 1 its process number, 2 its part number, -1 any of them. */
const matches: Record<string, (part: SelectablePart, text: string) => boolean> = {
  0: ({ desc }, text) => Boolean(desc?.toLowerCase().includes(text.toLowerCase())),
  1: ({ dvnLeft, dvnRight }, text) => [dvnLeft, dvnRight].includes(Number(text)),
  2: (part, text) => plain(text).length > 2 && numbersOf(part).some((number) => plain(number).includes(plain(text))),
  '-1': (part, text) => ['0', '1', '2'].some((kind) => matches[kind]!(part, text)),
}

/** Finds parts of all groups. Names are known in both languages, whichever of them the user sees. */
export function findParts(contract: Contract, language: Language, kind: string, text: string): object[] {
  const isMeant = matches[kind]
  const wanted = text.trim()
  if (!isMeant || !wanted) return []
  const names: Language[] = ['en', 'de']
  const found = new Set(
    names
      .flatMap((name) => partsOf(contract, name).filter((part) => isMeant(part, wanted)))
      .map((part) => part.dvnLeft),
  )
  // A part that is seen in several groups is found once.
  const parts = new Map(partsOf(contract, language).map((part) => [part.dvnLeft, part]))
  return [...parts.values()]
    .filter(({ dvnLeft }) => found.has(dvnLeft))
    .map((part) => ({
      desc: part.desc,
      dvnLeft: part.dvnLeft,
      dvnRight: part.dvnRight,
      group: part.constGrp,
      groups: part.constGrps,
      partNos: numbersOf(part).join(', '),
    }))
}

/** Finds what no drawing shows. */
export function findLooseParts(language: Language, kind: string, text: string): object[] {
  const wanted = text.trim()
  return looseParts
    .filter(
      ({ en, de, offer }) =>
        wanted && [en, de].some((desc) => matches[kind]?.({ desc, partNoLeft: offer?.partNo }, wanted)),
    )
    .map(({ offer, ...name }) => ({
      desc: textIn(language, name),
      group: 0,
      etn: offer?.partNo,
      partNos: offer?.partNo,
    }))
}

/** Prices by part number, of those numbers that the car has. */
export function pricesOf(contract: Contract, partNumbers: string): Record<string, number> {
  const wanted = partNumbers.split(',').map((number) => number.trim())
  const prices = partsOf(contract, 'en').flatMap(({ partNoLeft, partNoRight, priceLeft, priceRight }) => [
    [partNoLeft, priceLeft],
    [partNoRight, priceRight],
  ])
  prices.push(...looseParts.map(({ offer }) => [offer?.partNo, offer?.price]))
  return Object.fromEntries(prices.filter(([number, price]) => wanted.includes(String(number)) && price !== undefined))
}
