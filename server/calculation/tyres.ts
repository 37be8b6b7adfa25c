import { typedOver } from '../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import { textIn, type Language, type Text } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { fitsNewRim } from '../sampleCar/fittedParts.ts'
import { chosenTyre, dimensionOf, tyreDvns } from '../sampleCar/tyres.ts'
import { rimSizeFor } from '../vehicleCatalogue/tyres.ts'
import { carPartOf } from './catalogue.ts'
import { chargesNewPart, type Costs } from './costs.ts'
import { isFlatWithMaterial } from './work.ts'

interface TyreWork {
  /** These are absent while the axle has no size. */
  price?: number
  chosen?: { number: string; name: string; type?: Text }
  /** By repair code, beside those of the part. */
  hours: Record<string, number | undefined>
}

const hours = { W: 0.2, P: 0.1 }
const balancing = { en: 'Balance a wheel', de: 'Rad auswuchten' }

type OfPart = Pick<RepairPosition, 'processNumber'>

const wheelOf = ({ processNumber }: OfPart): string | undefined =>
  Object.entries(tyreDvns).find(([, dvn]) => dvn === Number(processNumber))?.[0]

export const isTyre = (position: OfPart): boolean => wheelOf(position) !== undefined

const axleOf = (wheel: string): string => wheel.split('_')[1]!

/** The tyres that nobody has chosen yet, by process number. Whoever replaces one is asked for the size. */
export const tyresWithoutSize = ({ tires }: Pick<Contract, 'tires'>): Record<number, true> =>
  Object.fromEntries(
    Object.entries(tyreDvns)
      .filter(([wheel]) => !tires[axleOf(wheel)]?.mreiLnr)
      .map(([, dvn]) => [dvn, true]),
  )

/** What was typed for the tyres of its axle. */
export function typedTyrePrice(position: OfPart, { tires }: Pick<Contract, 'tires'>): number | undefined {
  const wheel = wheelOf(position)
  return wheel === undefined ? undefined : valueOf(tires[axleOf(wheel)]?.priceMan)
}

/** What is chosen for its axle: the number of the make, else that of the size below zero. */
export function tyreChoiceOf(position: OfPart, { tires }: Pick<Contract, 'tires'>): number | undefined {
  const wheel = wheelOf(position)
  const axle = wheel === undefined ? undefined : tires[axleOf(wheel)]
  if (Number(axle?.brand) > 0) return Number(axle!.brand)
  return Number(axle?.mreiLnr) > 0 ? -Number(axle!.mreiLnr) : undefined
}

/** Whether it is another tyre. One without a make is any of its size. */
export const isOtherTyre = (one: number, other: number): boolean =>
  dimensionOf(Math.abs(one)) !== dimensionOf(Math.abs(other)) || (one > 0 && other > 0 && one !== other)

/** A tyre costs the price typed for its axle, else that of the brand, else the average of the size. */
export function tyreWorkOf(position: OfPart, { tires }: Pick<Contract, 'tires'>): TyreWork | undefined {
  const wheel = wheelOf(position)
  if (!wheel) return undefined
  const axle = tires[axleOf(wheel)]
  const chosen = axle && chosenTyre(axle)
  return { price: typedTyrePrice(position, { tires }) ?? chosen?.price ?? undefined, chosen, hours }
}

/** A winter tyre may well be on others than those of the equipment, as long as these are not damaged. */
function fitsNewRims(size: string, lines: Costs['lines'], { equipment }: Contract): boolean {
  const answers = lines
    .filter(chargesNewPart)
    .map(({ position }) => fitsNewRim(rimSizeFor(size), Number(position.processNumber), equipment))
  return answers.includes(true) || !answers.includes(false)
}

/** Whether the number that is ordered is that of a tyre for others than the new rims. Of a typed number nobody knows the size. */
export function isForOtherRims(
  { partNumber }: Costs['lines'][number],
  lines: Costs['lines'],
  contract: Contract,
): boolean {
  const size = dimensionOf(Number.parseInt(partNumber?.split(' ').at(-1) ?? ''))
  return size !== undefined && !fitsNewRims(size, lines, contract)
}

/** New ones of which nobody has told the price, nor a size that fits the new rims, so that what is charged may be another one. */
export function unpricedTyresOf({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] {
  return lines
    .filter((line) => {
      const { position } = line
      const typed = typedOver(position, contract).price ?? position.price ?? typedTyrePrice(position, contract) ?? null
      if (!chargesNewPart(line) || !isTyre(position) || typed !== null) return false
      const choice = tyreChoiceOf(position, contract)
      const size = choice && dimensionOf(Math.abs(choice))
      return !size || !fitsNewRims(size, lines, contract)
    })
    .map(({ name }) => textIn(language, name))
}

/**
 * A new tyre is balanced by a position of its own, and so is the old one on a new rim. Who has entered that for one of them has thought of the
 * others.
 */
export function missingBalancing({ lines }: Pick<Costs, 'lines'>): Text[] {
  const isOfWheel = ({ position }: Costs['lines'][number]) =>
    isTyre(position) || carPartOf(position)?.family === 'wheel'
  const isNeeded = lines.some((line) => isOfWheel(line) && chargesNewPart(line) && !isFlatWithMaterial(line.position))
  return isNeeded && !lines.some((line) => isOfWheel(line) && line.position.repairCode === 'W') ? [balancing] : []
}
