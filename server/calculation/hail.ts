/** Hail damage: the dents by the method of the country, and the paint that follows. */
import type { Lookup, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { lightMetalSupplement } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/lightMetalFormula.ts'
import { calculatePressWage } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import { enteredOf } from '../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/enteredFormula.ts'
import { filled, withNote } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { nameOf } from './catalogue.ts'
import type { Amounts, CostLine } from './costs.ts'
import { austrian, swiss } from './hail/alpine.ts'
import { agreed, countedDentsOf, hailRatesOf, type DentMethod } from './hail/dentWork.ts'
import { germanMethodOf } from './hail/german.ts'
import { agreedPainting, paintingOf } from './paint.ts'

/** Of a method that has no tables here, only what the user has entered counts. */
const asEntered: DentMethod = {
  block: 'HailPrePress',
  price(position, contract) {
    const { time, flatWage } = enteredOf(position)
    if (flatWage !== null) return agreed(flatWage)
    const rates = hailRatesOf(contract)
    const labor = calculatePressWage(time, rates)
    return labor === null ? null : { hours: time!, wage: calculatePressWage(1, rates)!, labor }
  },
}

/** By the code of the country, since the same key means another method in each. All others count as Germany does. */
const ownMethods: Lookup<(position: RepairPosition) => DentMethod | undefined> = {
  A: () => austrian,
  CH: () => swiss,
}

export const dentMethodOf = (position: RepairPosition, contract: Contract): DentMethod =>
  (ownMethods[profileOf(contract).country.code] ?? germanMethodOf)(position) ?? asEntered

/** Neither the tables nor the user may say what pressing the dents costs. */
export const isPressingPriced = (position: RepairPosition, contract: Contract): boolean =>
  dentMethodOf(position, contract).price(position, contract) !== null

const withoutSupplement = Object.fromEntries(Object.keys(lightMetalSupplement).map((name) => [name, null]))

/**
 * Each method has its own member for the supplement, and none counts beside a flat amount. Two copies are compared, as what is paid once in a
 * repair counts for the position itself alone.
 */
function isPaidAsLightMetal(position: RepairPosition, contract: Contract): boolean {
  const laborOf = (own: RepairPosition) => dentMethodOf(own, contract).price(own, contract)?.labor
  return laborOf({ ...position }) !== laborOf({ ...position, ...withoutSupplement })
}

function remarkOn(position: RepairPosition, contract: Contract, isPriced: boolean): CostLine['remark'] {
  const dents = countedDentsOf(position)
  const pieces = [
    { en: 'Hail damage', de: 'Hagelschaden' },
    dents === 1 && { en: '1 dent', de: '1 Delle' },
    dents > 1 && { en: filled('{0} dents', dents), de: filled('{0} Dellen', dents) },
    isPaidAsLightMetal(position, contract) && { en: 'light metal', de: 'Leichtmetall' },
    !isPriced && { en: 'no price', de: 'Preis fehlt' },
  ].filter((piece) => !!piece)
  return { en: pieces.map(({ en }) => en).join(', '), de: pieces.map(({ de }) => de).join(', ') }
}

export function dentRepairOf(
  position: RepairPosition,
  contract: Contract,
): Partial<Amounts & Pick<CostLine, 'name' | 'remark'>> {
  const work = dentMethodOf(position, contract).price(position, contract)
  const { note, ...amounts } = work ?? {}
  const remark = remarkOn(position, contract, work !== null)
  return { ...amounts, remark, ...(note && { name: withNote(nameOf(position), note) }) }
}

/** Level 0 goes with a repair that needs no paint. A flat amount includes the material. */
export function hailPaintOf(position: RepairPosition, contract: Contract): Partial<Amounts>[] {
  if (position.lacquerLevel === 0) return []
  const { flatWage } = enteredOf(position)
  return [flatWage === null ? paintingOf(position, contract) : agreedPainting(position, flatWage)]
}
