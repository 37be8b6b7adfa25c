/** Paint comes by itself with a new part only for who has chosen so. All others can forget it. */
import { hasLevels } from '../../www/zod/zaziduvarureriv/model/commonFieldData/paintScalesFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { paintMethodOf } from '../costRates/rates.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { carPartOf, isOwnWork } from './catalogue.ts'
import { chargesNewPart, type Costs } from './costs.ts'
import { isPainting, paintRatesOf } from './paint.ts'
import { isPlastic } from './paintLevels.ts'

/** In square decimetres. Smaller parts are often black, or not to be seen. */
const leastOfPanel = 40

/** Who replaces the arch of a quarter panel, or the skin of a door, has the whole of it painted. */
export function panelOf(position: RepairPosition): number {
  const { dvn = 0, like = dvn } = carPartOf(position) ?? {}
  return like + Number(position.processNumber) - dvn
}

/** New parts of which nobody has said whether they are painted. */
export function unpaintedParts({ lines }: Pick<Costs, 'lines'>, contract: Contract, language: Language): string[] {
  const { positions, costRateFactors } = contract
  // A lump sum stands for all painting.
  if (positions.some(isOwnWork) || paintRatesOf(costRateFactors).flatWage !== undefined) return []
  const painted = new Set(
    [
      ...positions.filter(isPainting),
      ...lines.filter(({ paintHours }) => paintHours > 0).map(({ position }) => position),
    ].map(panelOf),
  )
  // Bumpers can be black, which only some paint methods let the user say. A used part may well have the colour of the vehicle.
  const needsPaint = (position: RepairPosition): boolean =>
    (carPartOf(position)?.paint ?? 0) >= leastOfPanel &&
    !position.signUsedPart &&
    (!isPlastic(position) || hasLevels(paintMethodOf(costRateFactors)))
  return lines
    .filter((line) => chargesNewPart(line) && needsPaint(line.position) && !painted.has(panelOf(line.position)))
    .map(({ name }) => textIn(language, name))
}
