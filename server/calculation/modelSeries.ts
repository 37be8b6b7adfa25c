/**
 * Of some parts the maker lists price and times for another model series only. They count once the user accepts that series, for a
 * position or for the whole calculation.
 */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../contracts/contract.ts'
import type { PartWork } from '../sampleCar/partWork.ts'
import { partOf } from './catalogue.ts'
import { inputTypes } from '../inputTypes.ts'

/** The other kinds of positions have no field to accept it. */
const kinds: readonly number[] = [inputTypes.GRAPHICAL, inputTypes.AUTOMATIC]

/** What the catalogue says for this position. Its number and name are known in any case. */
export function listedFor(
  position: RepairPosition,
  { costRateFactors }: Pick<Contract, 'costRateFactors'>,
  part: PartWork | undefined = partOf(position),
): PartWork | undefined {
  const isAccepted = Boolean(position.crossSeries) || costRateFactors.CalculationFactor?.crossSeries === 1
  if (!part?.isOtherSeries || isAccepted || !kinds.includes(position.type)) return part
  const { price: _, lacquer: __, ...known } = part
  return { ...known, hours: {} }
}
